using Vortan.Battle;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

/// <summary>Speed towards a place of the picture, 0..1 from its bottom left.</summary>
public readonly record struct SRadialFilterParam(bool isEnable, float blurPower, Vector2 blurCenter);

/// <summary>Colours that lie around a place of the picture, or across it.</summary>
public readonly record struct SGradientFilterParam(
    bool isEnable, Gradient? gradient, BlendMode blendMode, ColorFadeGradationFilter.CalcMode calcMode, float start, float end, Vector2 center, float fade, float rotation);

/// <summary>
/// The one camera of a fight. It shows the player's view until an action takes the picture over for a moment; shakes and
/// filters lie on top of both.
/// </summary>
public sealed class KelvoCamera : Component
{
    private sealed class FilterEntry
    {
        public SRadialFilterParam radialParam;
        public SGradientFilterParam gradientParam;
    }

    private const float Calming = 6, BlurFading = 60, Lowest = .12f;

    private readonly FilterEntry normalCameraEntry = new(), motionCameraEntry = new();
    private readonly RadialFilter radialFilter = new() { Enabled = false };
    private readonly ColorFadeGradationFilter gradientFilter = new() { Enabled = false, _colorMode = ColorFadeGradationFilter.ColorMode.GRADATION };
    private SpeedLines lines = null!;
    private FighterView? owner;
    private CameraFrame frame;
    private Vector3 blend;
    private float shake, impact;
    private Vector3 impactPlace;

    public required BattleRing Ring { get; init; }
    public required PlayerCamera defaultCameraController { get; init; }
    public Camera sceneCamera { get; private set; } = null!;
    /// <summary>Degrees by which the picture looks lower, so that people stand above what covers its lower half.</summary>
    public float Lift { get; set; }
    public bool isMotionCameraEnabled => owner != null;
    public override int Stage => Engine.Stage.Cameras;

    /// <summary>What is seen meanwhile ends with it, so each kind of view keeps filters of its own.</summary>
    private FilterEntry currentEntry => isMotionCameraEnabled ? motionCameraEntry : normalCameraEntry;

    /// <summary>0..1 from the bottom left of the picture.</summary>
    public Vector3 Place(Vector3 point) => sceneCamera.WorldToViewport(point);

    /// <param name="offset">Moves the film, in its camera's own directions.</param>
    /// <param name="blend">How far the film covers the usual view: place, turn and lens.</param>
    public void ActivateMotionCamera(FighterView by, string clip, float seconds, Vector3 offset, Vector3 blend)
    {
        // A picture that jumps while the opponent plays his part would hide the player's own.
        if (Find(by, clip) is not { } movement || (owner != null && owner != by && owner.Chara.teamManager.isLocalTeam)) return;
        if (owner == null) normalCameraEntry.radialParam = default;
        (owner, this.blend) = (by, blend);
        frame = movement.Frames[(int)Math.Clamp(seconds * 60, 0, movement.Frames.Count - 1)];
        frame = frame with { Position = frame.Position + Vector3.Transform(offset, frame.Rotation) };
    }

    public void DeactivateMotionCamera(FighterView by)
    {
        if (owner != by) return;
        owner = null;
        (motionCameraEntry.radialParam, motionCameraEntry.gradientParam) = (default, default);
    }

    public void SetRadialFilter(in SRadialFilterParam param) => currentEntry.radialParam = param;
    public void SetGradientFilter(in SGradientFilterParam param) => currentEntry.gradientParam = param;

    public void Shake(float degrees) => shake = Math.Max(shake, degrees);

    /// <summary>A heavy blow: for a breath everything flies away from it.</summary>
    public void Strike(Vector3 place, float power) => (impactPlace, impact) = (place, MathF.Max(impact, power));

    protected override void OnCreate()
    {
        sceneCamera = Owner.Add(new Camera { Background = Lighting.Of(World).HazeColor });
        sceneCamera.Filters.Add(new Material("Bloom").Set("_threshold", .86f).Set("_gain", .35f));
        Owner.Add(radialFilter);
        Owner.Add(gradientFilter);
        lines = new SceneObject("speed lines", Owner).Add(new SpeedLines { Inner = .62f, Enabled = false });
    }

    protected override void OnLateUpdate()
    {
        if (Ring.Session == null) return;
        var seen = defaultCameraController.CalcCameraParam(Ring.Delta, Ring.HasBeam);
        var (place, turn, lens) = (seen.Position, seen.Rotation, seen.FieldOfView);
        if (owner != null)
        {
            var body = owner.Body.Transform;
            place = Vector3.Lerp(place, body.TransformPoint(frame.Position), Math.Clamp(blend.X, 0, 1));
            turn = Quaternion.Slerp(turn, body.Rotation * frame.Rotation, blend.Y);
            lens = float.Lerp(lens, frame.FieldOfView, Math.Clamp(blend.Z, 0, 1));
        }
        turn *= Turn.Degrees(Lift, 0, 0);
        if (shake > .01f)
        {
            var time = (float)(World.Clock.Time % 100);
            turn *= Turn.Degrees(MathF.Sin(time * 71) * shake, MathF.Cos(time * 57) * shake, MathF.Sin(time * 43) * shake * .5f);
        }
        shake = MathF.Max(0, shake - World.Clock.Delta * Calming);
        place.Y = MathF.Max(place.Y, Lowest);
        (Transform.Position, Transform.Rotation, sceneCamera.FieldOfView) = (place, turn, ForScreen(lens));
        ApplyFilters();
    }

    /// <summary>A taller screen shows more above and below, not less at the sides.</summary>
    private float ForScreen(float lens)
    {
        var stretch = Math.Clamp(1 / sceneCamera.Aspect, 16 / 9f, 7 / 3f) / (16 / 9f);
        return float.RadiansToDegrees(2 * MathF.Atan(MathF.Tan(float.DegreesToRadians(lens) / 2) * stretch));
    }

    private void ApplyFilters()
    {
        var radial = currentEntry.radialParam;
        if (impact > (radial.isEnable ? radial.blurPower : .5f)) radial = new(true, impact, Place(impactPlace) is var at ? new(at.X, at.Y) : default);
        impact = MathF.Max(0, impact - World.Clock.Delta * BlurFading);
        radialFilter.Enabled = lines.Enabled = radial is { isEnable: true, blurPower: > .5f };
        if (radialFilter.Enabled) (radialFilter._blurPower, radialFilter._blurCenter, lines.Focus) = (radial.blurPower, radial.blurCenter, radial.blurCenter);

        var colors = currentEntry.gradientParam;
        gradientFilter.Enabled = colors is { isEnable: true, gradient: not null };
        if (!gradientFilter.Enabled) return;
        if (gradientFilter._gradient != colors.gradient) gradientFilter._gradient = colors.gradient!;
        (gradientFilter._mode, gradientFilter._calcMode, gradientFilter._start, gradientFilter._end) = (colors.blendMode, colors.calcMode, colors.start, colors.end);
        (gradientFilter._center, gradientFilter._fade, gradientFilter._rotate) = (colors.center, colors.fade, colors.rotation);
    }

    private static CameraClip? Find(FighterView by, string clip)
    {
        foreach (var movement in by.Cast.Cameras)
            if (movement.Name == clip) return movement;
        return null;
    }
}
