using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>
/// A shield beside the opponent's head while he is on his guard and answers whatever comes. It leaps when he does, so that one sees what
/// the blow has met, and flies apart when he is open.
/// </summary>
public sealed class GuardSign : Component
{
    private const int Size = 110;

    /// <summary>Units: beside his hair, where neither his face nor AUTO is, and from the picture's edges.</summary>
    private const float Beside = 150,
        Edge = 90,
        Top = 400;

    /// <summary>Share of the picture's width. Whoever stands farther to the right has it on his other side.</summary>
    private const float Turns = .64f;

    private const float Comes = 9,
        Leaves = 4,
        Leap = .5f,
        Bursts = .6f;

    /// <summary>Seconds for which it is seen that a blow has met it.</summary>
    private const float Meets = .7f;

    private readonly BattleRing ring;
    private readonly TeamManager player;
    private readonly SceneObject shield;
    private readonly CanvasGroup group;
    private float age,
        met = Meets;

    private GuardSign(BattleRing ring, TeamManager player, SceneObject shield, CanvasGroup group) =>
        (this.ring, this.player, this.shield, this.group) = (ring, player, shield, group);

    public static GuardSign Build(UiKit ui, BattleRing ring, TeamManager player)
    {
        var root = ui.Node("guard", 1080, 1920);
        root.Rect.Stretch();
        var shield = ui.Picture(BattleLooks.Guard, Size, Size).Owner;
        shield.SetParent(root, keepWorld: false);
        return root.Add(new GuardSign(ring, player, shield, shield.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false })));
    }

    /// <summary>A blow of the player's was answered.</summary>
    public void Meet() => met = 0;

    protected override void OnLateUpdate()
    {
        var delta = World.Clock.Delta;
        (met, age) = (met + delta, age + delta);
        var seen = ring.ViewOf(player.OpponentTeam) is { Body.Active: true } view ? ring.Camera.Place(view.Crown) : default;
        // Nobody needs it who only watches.
        var isThere =
            player is { inputSource: null, battle: { currentFlowRole: FlowRole.Round, IsContestActive: false } }
            && seen.Z > 0
            && !ring.IsShow
            && !ring.Camera.isMotionCameraEnabled;
        var isUp = isThere && (Threat.MeetsGuard(player) || met < Meets);
        if (isUp && group.Alpha <= 0 || met == delta)
            age = 0;
        group.Alpha = isThere ? Math.Clamp(group.Alpha + (isUp ? Comes : -Leaves) * delta, 0, 1) : 0;
        var size = isUp ? 1 + Leap * Math.Max(0, 1 - age * 5) : 1 + Bursts * (1 - group.Alpha);
        shield.Transform.LocalScale = new(new Vector2(size), 1);
        if (!isUp)
            return;
        var half = Owner.Rect.Size / 2;
        shield.Rect.AnchoredPosition = Vector2.Clamp(
            (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) * half + new Vector2(seen.X < Turns ? Beside : -Beside, 0),
            new(Edge - half.X, 0),
            new(half.X - Edge, half.Y - Top)
        );
    }

    // After the camera has moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
