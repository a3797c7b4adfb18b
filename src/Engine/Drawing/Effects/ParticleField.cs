/*
 * Bends the flight and turn of living particles by swirling, pushing, speeding up and shaking
 * them. Once a frame, each ParticleSystem that was found at the start and has particles becomes
 * the current one; its particles are copied into a shared buffer, changed there step by step and
 * written back. Steps that need a place or an axis first bring it into the current system's space,
 * so that it can be compared with the particles directly. Velocities changed here move the
 * particles when ParticleSystem.Advance next runs.
 */
namespace Vortan.Engine.Drawing.Effects;

/// <summary>
/// Forces on the living particles of the systems on the same object, in their own time. Places and axes belong to
/// the object, or with a field's attach flag off, to the space in which the particles fly.
/// </summary>
public sealed class ParticleField : Component
{
    /// <summary>
    /// Working copy, used for one system after another. It can be longer than the current system's
    /// count, so the steps get only the span that was filled.
    /// </summary>
    private Particle[] particles = [];
    private ParticleSystem[] systems = [];
    /// <summary>
    /// The system being worked on. OnLateUpdate sets it before Apply, and Place and Axis read its
    /// space.
    /// </summary>
    private ParticleSystem system = null!;

    /// <summary>Swirls around the axis, and is drawn towards it.</summary>
    public bool vortex_enable { get; init; }
    public Vector3 vortex_position { get; init; }
    public Vector3 vortex_axis { get; init; } = Vector3.UnitY;
    /// <summary>
    /// Below 0 both parts turn round: the swirl runs the other way and particles are driven from
    /// the axis.
    /// </summary>
    public float vortex_magnitude { get; init; } = 1;
    public bool vortex_attach_root_translate { get; init; } = true;
    public bool vortex_attach_root_rotate { get; init; } = true;

    /// <summary>Pushes away from the place, or with less than nothing towards it.</summary>
    public bool radial_enable { get; init; }
    public Vector3 radial_position { get; init; }
    public float radial_magnitude { get; init; } = 1;

    /// <summary>How fast the push becomes weak with the distance; 0 for never.</summary>
    public float radial_attenuation { get; init; }
    public bool radial_attach_root_translate { get; init; } = true;

    /// <summary>Speeds up away from the place.</summary>
    public bool drag_enable { get; init; }
    public Vector3 drag_position { get; init; }
    /// <summary>
    /// Speed gained per second, the same at every distance; below 0 it points towards the place.
    /// </summary>
    public float drag_magnitude { get; init; } = 1;
    public bool drag_attach_root_translate { get; init; } = true;

    /// <summary>Trembles along the axes that are on.</summary>
    public bool noise_enable { get; init; }
    public bool noise_axisX { get; init; } = true;
    public bool noise_axisY { get; init; } = true;
    public bool noise_axisZ { get; init; } = true;
    public float noise_magnitude { get; init; } = 1;
    public bool noise_attach_root_rotate { get; init; } = true;

    /// <summary>Each picture faces the way that its particle flies.</summary>
    public bool moving_direction_enable { get; init; }

    /// <summary>All pictures turn around one axis.</summary>
    public bool fix_rotation_axis_enable { get; init; }
    public Vector3 fix_rotation_axis { get; init; } = Vector3.UnitY;

    /// <summary>
    /// Holds back only these forces; the particle systems themselves don't read it.
    /// </summary>
    private bool m_pause;

    public void SetPause(bool isPaused) => m_pause = isPaused;

    /// <summary>
    /// The list is taken once, so a system added to the object later is not affected.
    /// </summary>
    protected internal override void OnStart() => systems = [.. Owner.Components.OfType<ParticleSystem>()];

    protected internal override void OnLateUpdate()
    {
        if (
            m_pause
            || !(vortex_enable || radial_enable || drag_enable || noise_enable || moving_direction_enable || fix_rotation_axis_enable)
        )
            return;
        foreach (var each in systems)
            if (each.Count > 0)
            {
                system = each;
                Apply();
            }
    }

    private void Apply()
    {
        // Made as large as the pool, which Count never exceeds, so that a growing count needs no
        // new array each time.
        if (particles.Length < system.Count)
            particles = new Particle[system.MostParticles];
        var living = particles.AsSpan(0, system.GetParticles(particles));
        var seconds = (system.Clock?.Invoke() ?? World.Clock.Delta) * system.Speed;
        if (vortex_enable)
            ApplyVortex(living, seconds);
        if (radial_enable)
            ApplyRadial(living, seconds);
        if (drag_enable)
            ApplyDrag(living, seconds);
        if (noise_enable)
            ApplyNoise(living, seconds);
        // After vortex and drag, because it reads the velocity that they have just changed.
        if (moving_direction_enable)
            ApplyMovingDirection(living);
        // Comes last: with moving direction on as well, it replaces the axis but keeps that angle.
        // A zero axis becomes +y, since ParticleSystem.Build takes zero to mean a turn on the
        // screen.
        if (fix_rotation_axis_enable)
            foreach (ref var p in living)
                p.AxisOfRotation = fix_rotation_axis == default ? Vector3.UnitY : fix_rotation_axis;
        // The steps changed only copies. The span has as many particles as were read, so Count
        // stays the same.
        system.SetParticles(living);
    }

    private void ApplyVortex(Span<Particle> living, float seconds)
    {
        var (place, axis) = (
            Place(vortex_position, vortex_attach_root_translate),
            Axis(Normalized(vortex_axis), vortex_attach_root_rotate)
        );
        foreach (ref var p in living)
        {
            // At right angles to the axis and the offset; crossed with the axis again it points
            // straight at the axis. With axis (0, 1, 0) and offset (2, 0, 0), around is (0, 0, -2)
            // and the pull (-2, 0, 0). Both grow with the distance and vanish on the axis.
            var around = Vector3.Cross(axis, p.Position - place);
            p.Velocity += vortex_magnitude * seconds * (around + Vector3.Cross(axis, around));
        }
    }

    private void ApplyRadial(Span<Particle> living, float seconds)
    {
        var place = Place(radial_position, radial_attach_root_translate);
        foreach (ref var p in living)
        {
            var way = p.Position - place;
            // The floor of .01 keeps the push finite near the place: at most 100 times the
            // unweakened one. With attenuation 2, a distance of .05 would give .0025 and is raised
            // to .01.
            var push = radial_magnitude * seconds / MathF.Max(MathF.Pow(way.Length(), radial_attenuation), .01f);
            // What is drawn in ends at the place. Beyond it, it would be flung out again.
            p.Position += Normalized(way) * MathF.Max(push, -way.Length());
        }
    }

    private void ApplyDrag(Span<Particle> living, float seconds)
    {
        var place = Place(drag_position, drag_attach_root_translate);
        foreach (ref var p in living)
        {
            var push = Normalized(p.Position - place) * (drag_magnitude * seconds);
            // Half of acceleration times time squared, for the speed gained within this step.
            // Magnitude 4 over .5 seconds adds 2 to the speed and .5 to the position.
            p.Position += push * (seconds * .5f);
            p.Velocity += push;
        }
    }

    private void ApplyNoise(Span<Particle> living, float seconds)
    {
        var axis =
            Axis(new(noise_axisX ? 1 : 0, noise_axisY ? 1 : 0, noise_axisZ ? 1 : 0), noise_attach_root_rotate)
            * (noise_magnitude * seconds);
        var random = World.Random;
        // Moves the position only, so the trembling builds up no speed and leaves the flight
        // direction alone.
        foreach (ref var p in living)
            p.Position += new Vector3(random.NextSingle() - .5f, random.NextSingle() - .5f, random.NextSingle() - .5f) * axis;
    }

    private static void ApplyMovingDirection(Span<Particle> living)
    {
        foreach (ref var p in living)
        {
            var way = Normalized(p.Velocity);
            // The turn that brings +z onto the way: for a flight along +x, the axis is +y and the
            // angle a quarter turn. The clamp is needed because rounding can push Z just past 1,
            // where Acos gives NaN.
            p.AxisOfRotation = Vector3.Cross(Vector3.UnitZ, way);
            p.Rotation = MathF.Acos(Math.Clamp(way.Z, -1, 1));
        }
    }

    /// <summary>
    /// Shifts by the object's position only. With the object at (5, 0, 0), an attached (1, 0, 0)
    /// becomes (6, 0, 0) for particles in the world; a detached one becomes (-4, 0, 0) for local
    /// particles.
    /// </summary>
    private Vector3 Place(Vector3 place, bool isAttached) =>
        system.Space == Space.Local
            ? isAttached
                ? place
                : place - Transform.Position
            : isAttached
                ? place + Transform.Position
                : place;

    /// <summary>
    /// A local system with an attached axis, or a world system with a detached one, already agrees.
    /// Otherwise the object's rotation is applied for the world, or undone for local particles.
    /// </summary>
    private Vector3 Axis(Vector3 axis, bool isAttached)
    {
        var isLocal = system.Space == Space.Local;
        return isLocal == isAttached
            ? axis
            : Vector3.Transform(axis, isLocal ? Quaternion.Inverse(Transform.Rotation) : Transform.Rotation);
    }

    /// <summary>
    /// Zero for anything not longer than .00001, where dividing by the length could give NaN and
    /// spoil the particle for good.
    /// </summary>
    private static Vector3 Normalized(Vector3 way) => way.LengthSquared() > 1e-10f ? Vector3.Normalize(way) : default;
}
