using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing.Effects;

public enum Space
{
    Local,
    World,
}

public struct Particle
{
    public Vector3 Position,
        Velocity;

    /// <summary>Radians on the screen, and their change per second.</summary>
    public float Rotation,
        Spin;

    /// <summary>The picture turns around this axis of the space instead of on the screen; zero for none.</summary>
    public Vector3 AxisOfRotation;
    public float Size,
        Age,
        Life;
    public Color Color;
}

/// <summary>From one number to another; each particle gets its own between them.</summary>
public readonly record struct Range(float From, float To)
{
    public static implicit operator Range(float value) => new(value, value);

    public float Pick(Random random) => From + (To - From) * random.NextSingle();
}

/// <summary>Many small pictures with a short life. Its pool is as large as <see cref="MostParticles"/> and never grows.</summary>
public sealed class ParticleSystem : Effect
{
    /// <summary>Metres in which particles shrink that come too near to the lens.</summary>
    private const float Fading = .2f;

    private Particle[] particles = [];
    private float due;

    public int MostParticles { get; init; } = 64;

    /// <summary>Particles per second while it runs.</summary>
    public float Rate { get; set; }

    /// <summary>Particles at its begin.</summary>
    public int Burst { get; set; }
    public Range Life { get; set; } = .6f;
    public Range StartSpeed { get; set; } = 2;
    public Range StartSize { get; set; } = .1f;
    public Range StartRotation { get; set; }
    public Range Spin { get; set; }

    /// <summary>Particles begin inside a ball of this radius and leave it outwards.</summary>
    public float Radius { get; set; } = .05f;

    /// <summary>0 flies along +z only, 1 in every direction.</summary>
    public float Spread { get; set; } = 1;
    public Vector3 Gravity { get; set; }

    /// <summary>Share of the speed that is lost in a second.</summary>
    public float Drag { get; set; }
    public Color StartColor { get; set; } = Color.White;
    public Gradient? ColorOverLife { get; set; }
    public Curve? SizeOverLife { get; set; }
    public Space Space { get; set; } = Space.World;

    /// <summary>Light that is added instead of covering.</summary>
    public float Light { get; set; } = 1;
    public Edge Edge { get; set; } = Edge.Disc;

    /// <summary>What the particles show instead of a plain spot.</summary>
    public TextureSheet? Sheet
    {
        get;
        init
        {
            field = value;
            if (value is { } sheet)
                Materials = [sheet.ToMaterial()];
        }
    }

    /// <summary>Above 0 particles are drawn out along their way: this many seconds of it.</summary>
    public float Stretch { get; set; }

    /// <summary>So many metres before the lens none is seen: in a close-up it would cover a face.</summary>
    public float Clear { get; set; }

    public int Count { get; private set; }
    public override bool IsPlaying => IsRunning || Count > 0;

    /// <summary>Its particles do; new ones would be too many.</summary>
    protected override bool PlaysOut => false;

    public override void Stop(bool clear = false)
    {
        base.Stop(clear);
        if (clear)
            Count = 0;
    }

    /// <summary>Copies the living particles and returns their number.</summary>
    public int GetParticles(Span<Particle> into)
    {
        var count = Math.Min(Count, into.Length);
        particles.AsSpan(0, count).CopyTo(into);
        return count;
    }

    public void SetParticles(ReadOnlySpan<Particle> from)
    {
        Count = Math.Min(from.Length, MostParticles);
        EnsurePool();
        from[..Count].CopyTo(particles);
    }

    public override void Build(FreeMesh mesh, Camera camera)
    {
        var brush = new Brush(mesh, camera);
        var faces = SceneView.Of(World).Faces;
        for (var i = 0; i < Count; i++)
        {
            ref readonly var p = ref particles[i];
            var share = p.Age / p.Life;
            var size = p.Size * (SizeOverLife?.Evaluate(share) ?? 1) / 2;
            var color = ColorOverLife == null ? p.Color : p.Color * ColorOverLife.Evaluate(share);
            var place = Space == Space.Local ? Transform.TransformPoint(p.Position) : p.Position;
            if (Clear > 0)
                size *= Math.Clamp((Vector3.Distance(place, brush.Eye) - Clear) / Fading, 0, 1);
            var way = (Space == Space.Local ? Transform.TransformVector(p.Velocity) : p.Velocity) * Stretch;
            foreach (var face in faces)
                size *= face.Leaves(brush.Eye, place - way, place, size);
            if (size <= 0)
                continue;
            if (Stretch > 0)
            {
                brush.Band([new(place - way, 0, color), new(place - way * .3f, size, color), new(place, 0, color)], Light);
                continue;
            }
            var (right, up) = p.AxisOfRotation == default ? (brush.Right, brush.Up) : (Vector3.UnitX, Vector3.UnitY);
            var turn = Quaternion.CreateFromAxisAngle(
                p.AxisOfRotation == default ? Vector3.Cross(right, up) : Vector3.Normalize(p.AxisOfRotation),
                p.Rotation
            );
            brush.Square(place, Vector3.Transform(right, turn) * size, Vector3.Transform(up, turn) * size, color, Light, Edge);
        }
    }

    protected override void OnPlay()
    {
        due = 0;
        for (var i = 0; i < Burst; i++)
            Emit();
    }

    protected override void Advance(float seconds)
    {
        var wasRunning = IsRunning;
        base.Advance(seconds);
        var slowing = MathF.Exp(-Drag * seconds);
        for (var i = 0; i < Count; i++)
        {
            ref var p = ref particles[i];
            if ((p.Age += seconds) >= p.Life)
            {
                particles[i--] = particles[--Count];
                continue;
            }
            p.Velocity = (p.Velocity + Gravity * seconds) * slowing;
            p.Position += p.Velocity * seconds;
            p.Rotation += p.Spin * seconds;
        }
        if (!wasRunning)
            return;
        for (due += Rate * seconds; due >= 1; due--)
            Emit();
    }

    private void Emit()
    {
        EnsurePool();
        if (Count == MostParticles)
            return;
        var random = World.Random;
        var way =
            Vector3.UnitZ
            + Spread * new Vector3(random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1 - Spread);
        way = way.LengthSquared() > 1e-6f ? Vector3.Normalize(way) : Vector3.UnitY;
        var (place, velocity) = (way * Radius * random.NextSingle(), way * StartSpeed.Pick(random));
        if (Space == Space.World)
            (place, velocity) = (Transform.TransformPoint(place), Transform.TransformDirection(velocity));
        particles[Count++] = new Particle
        {
            Position = place,
            Velocity = velocity,
            Rotation = StartRotation.Pick(random),
            Spin = Spin.Pick(random),
            Size = StartSize.Pick(random),
            Life = Math.Max(.01f, Life.Pick(random)),
            Color = StartColor,
        };
    }

    private void EnsurePool()
    {
        if (particles.Length != MostParticles)
            particles = new Particle[MostParticles];
    }
}
