using Vortan.Battle.Actors;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Game.Battle;

/// <summary>
/// Stands behind the player's fighter and looks past him at the opponent; an action may take the picture over for a
/// moment. Shakes and blurs lie on top of both.
/// </summary>
public sealed class BattleCamera : Component
{
    private const float SideLimit = 1, Nearest = 2, Softness = 7, FieldOfView = 50;
    /// <summary>From the fighter's feet, when both stand close together and far apart: height and distance behind him.</summary>
    private static readonly Vector2 near = new(1.66f, 2.5f), far = new(1.9f, 2.9f);

    private readonly Material blur = new("RadialBlur");
    private readonly Material bloom = new Material("Bloom").Set("_threshold", .86f).Set("_gain", .35f);
    private Vector3 eye, lookAt;
    private float side = -SideLimit, shake, orbit;
    private bool isPlaced;
    private FighterView? filmed;
    private CameraFrame frame;
    private Vector3 blend;
    private SpeedLines lines = null!;

    public required BattleRing Ring { get; init; }
    public Camera Lens { get; private set; } = null!;
    /// <summary>Strength of the blur towards the middle, 0 to 100.</summary>
    public float Blur { get; set; }
    public override int Stage => Engine.Stage.Cameras;
    public bool IsFilming => filmed != null;
    /// <summary>Degrees by which the picture looks lower, so that people stand above what covers its lower half.</summary>
    public float Lift { get; set; }

    public void Film(FighterView by, string clip, float seconds, Vector3 blend)
    {
        if (Find(by, clip) is not { } movement) return;
        // A picture that jumps while the opponent plays his part would hide the player's own.
        if (filmed != null && filmed != by && filmed.Chara.teamManager.isLocalTeam) return;
        filmed = by;
        this.blend = blend;
        var at = Math.Clamp(seconds * 60, 0, movement.Frames.Count - 1);
        frame = movement.Frames[(int)at];
    }

    public void Release(FighterView by) { if (filmed == by) filmed = null; }

    public void Shake(float degrees) => shake = Math.Max(shake, degrees);

    /// <summary>0..1 from the bottom left of the picture.</summary>
    public Vector3 Place(Vector3 point) => Lens.WorldToViewport(point);

    protected override void OnCreate()
    {
        Lens = Owner.Add(new Camera { FieldOfView = FieldOfView, Background = Lighting.Of(World).HazeColor });
        lines = new SceneObject("speed lines", Owner).Add(new SpeedLines { Inner = .62f });
        lines.Enabled = false;
        Lens.Filters.Add(bloom);
    }

    protected override void OnLateUpdate()
    {
        if (Ring.Player is not { } player || Ring.Enemy is not { } enemy) return;
        Follow(player.Chara, enemy.Chara);
        var (place, turn, lens) = (eye, Turn.Towards(lookAt - eye), FieldOfView);
        if (filmed != null)
        {
            var body = filmed.Body.Transform;
            place = Vector3.Lerp(place, body.TransformPoint(frame.Position), blend.X);
            turn = Quaternion.Slerp(turn, body.Rotation * frame.Rotation, blend.Y);
            lens = float.Lerp(lens, frame.FieldOfView, blend.Z);
        }
        turn *= Turn.Degrees(Lift, 0, 0);
        if (shake > .01f)
        {
            var (time, range) = ((float)(World.Clock.Time % 100), shake);
            turn *= Turn.Degrees(MathF.Sin(time * 71) * range, MathF.Cos(time * 57) * range, MathF.Sin(time * 43) * range * .5f);
        }
        shake = MathF.Max(0, shake - World.Clock.Delta * 6);
        place.Y = MathF.Max(place.Y, .12f);
        (Transform.Position, Transform.Rotation, Lens.FieldOfView) = (place, turn, lens);
        ShowSpeed(enemy.Chara);
    }

    private void Follow(CharacterBase own, CharacterBase other)
    {
        var role = Ring.Battle.currentFlowRole;
        var (from, to) = (own.position with { Y = 0 }, other.position with { Y = 0 });
        var way = to - from;
        var distance = way.Length();
        var towards = distance > .5f ? way / distance : Vector3.Transform(Vector3.UnitZ, own.rotation);
        // Whoever steps aside keeps his opponent in sight on the other side.
        var wanted = own.kelvoEngine.currentAction?.name switch { "LeftStep" or "LeftVanish" => SideLimit, "RightStep" or "RightVanish" => -SideLimit, _ => MathF.CopySign(SideLimit, side) };
        var seconds = World.Clock.Delta;
        side = float.Lerp(side, wanted, 1 - MathF.Exp(-2.2f * seconds));
        var share = Math.Clamp(distance / 7.5f, 0, 1);
        var offset = Vector2.Lerp(near, far, share);
        var aside = Vector3.Cross(Vector3.UnitY, towards);
        // Close together they stand side by side in the picture, far apart one behind the other.
        var beside = side * float.Lerp(1.75f, .8f, MathF.Min(1, share * 1.6f));
        var wantedEye = from - towards * offset.Y * float.Lerp(.8f, 1, share) + aside * beside + Vector3.UnitY * offset.X;
        var wantedLook = from + towards * Math.Max(distance * .62f, .9f) + Vector3.UnitY * float.Lerp(.86f, .78f, share) + aside * beside * float.Lerp(.10f, .3f, share);
        // A beam is seen from aside, where it crosses the picture.
        if (Ring.HasBeam)
        {
            wantedEye = from - towards * 3.1f + aside * MathF.CopySign(2.3f, side) + Vector3.UnitY * 1.1f;
            wantedLook = from + towards * (1 + distance * .12f) + Vector3.UnitY * 1.1f;
        }
        if (role is Vortan.Battle.Btl.FlowRole.Finish or Vortan.Battle.Btl.FlowRole.Result)
        {
            orbit += seconds;
            wantedEye += aside * MathF.Sin(orbit * .25f) * .6f;
        }
        var ease = isPlaced ? 1 - MathF.Exp(-Softness * seconds) : 1;
        (eye, lookAt, isPlaced) = (Vector3.Lerp(eye, wantedEye, ease), Vector3.Lerp(lookAt, wantedLook, ease), true);
        // Who is thrown back must not fly into the picture.
        var room = eye - (own.position with { Y = eye.Y });
        if (room.Length() is > .01f and < Nearest) eye = own.position with { Y = eye.Y } + room * (Nearest / room.Length());
    }

    private void ShowSpeed(CharacterBase other)
    {
        var isFast = Blur > .5f;
        if (isFast != Lens.Filters.Contains(blur)) { if (isFast) Lens.Filters.Add(blur); else Lens.Filters.Remove(blur); }
        if (lines.Enabled != isFast) lines.Enabled = isFast;
        if (isFast)
        {
            var focus = Place(other.chest);
            blur.Set("_blurPower", Blur).Set("_blurCenter", new Vector4(focus.X, focus.Y, 0, 0));
            lines.Focus = new(focus.X, focus.Y);
        }
        Blur = MathF.Max(0, Blur - World.Clock.Delta * 60);
    }

    private static CameraClip? Find(FighterView by, string clip)
    {
        foreach (var movement in by.Cast.Cameras)
            if (movement.Name == clip) return movement;
        return null;
    }
}
