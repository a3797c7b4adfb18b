using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

/// <summary>
/// A shield beside the opponent's head while he is on his guard: it has the colour of the cards that he answers. It leaps when he does, so
/// that one sees what the blow has met, and flies apart when another card gets through.
/// </summary>
public sealed class GuardSign : Component
{
    private const int Width = 130,
        Height = 140;

    /// <summary>Units: beside his hair, where neither his face nor AUTO is, and from the picture's edges.</summary>
    private const float Beside = 150,
        Edge = 90,
        Top = 590;

    /// <summary>Share of the picture's width. Whoever stands farther to the right has it on his other side.</summary>
    private const float Turns = .64f;

    private const float Comes = 9,
        Leaves = 4,
        Leap = .5f,
        Bursts = .6f;

    /// <summary>Seconds for which it is seen that a blow has met it.</summary>
    private const float Meets = .7f;

    /// <summary>From the moment in which a card begins until it hits.</summary>
    private const float Lands = 2;

    private readonly BattleRing ring;
    private readonly TeamManager player;
    private readonly Image shield;
    private readonly CanvasGroup group;
    private float age,
        met = Lands,
        down = Lands;

    private GuardSign(BattleRing ring, TeamManager player, Image shield, CanvasGroup group) =>
        (this.ring, this.player, this.shield, this.group) = (ring, player, shield, group);

    public static GuardSign Build(UiKit ui, BattleRing ring, TeamManager player)
    {
        var root = ui.Node("guard", 1080, 1920);
        root.Rect.Stretch();
        var shield = ui.Picture(BattleLooks.Guard(ArtsType.Strike), Width, Height);
        shield.Owner.SetParent(root, keepWorld: false);
        var sign = root.Add(new GuardSign(ring, player, shield, shield.Owner.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false })));
        ring.Hit += (_, target, _, _) => sign.Break(target);
        return sign;
    }

    /// <summary>The colour that the player has seen last.</summary>
    public ArtsType Against { get; private set; } = ArtsType.Strike;

    /// <summary>The player has found a card that gets through.</summary>
    public event Action? Passed;

    private void Break(FighterView target)
    {
        if (target.Chara.teamManager != player.OpponentTeam || down >= Lands || met < Lands)
            return;
        down = Lands;
        ring.OnArmorBroken(target.Chara);
        if (player.inputSource == null && player.status.currentConditionFlag.Has(Condition.Arts))
            Passed?.Invoke();
    }

    /// <summary>A blow of the player's was answered.</summary>
    public void Meet() => (met, age) = (0, 0);

    protected override void OnLateUpdate()
    {
        var delta = World.Clock.Delta;
        (met, age, down) = (met + delta, age + delta, Threat.MeetsGuard(player) ? 0 : down + delta);
        var seen = ring.ViewOf(player.OpponentTeam) is { Body.Active: true } view ? ring.Camera.Place(view.Crown) : default;
        // Nobody needs it who only watches.
        var isThere =
            player is { inputSource: null, battle: { currentFlowRole: FlowRole.Round, IsContestActive: false } }
            && seen.Z > 0
            && !ring.IsShow
            && !ring.Camera.isMotionCameraEnabled;
        var isUp = isThere && (Threat.MeetsGuard(player) || met < Meets);
        if (isUp && group.Alpha <= 0)
            age = 0;
        group.Alpha = isThere ? Math.Clamp(group.Alpha + (isUp ? Comes : -Leaves) * delta, 0, 1) : 0;
        var size = isUp ? 1 + Leap * Math.Max(0, 1 - age * 5) : 1 + Bursts * (1 - group.Alpha);
        shield.Transform.LocalScale = new(new Vector2(size), 1);
        if (!isUp)
            return;
        if (Threat.GuardOf(player.OpponentTeam) is not ArtsType._Invalid and var against)
            shield.Sprite = BattleLooks.Guard(Against = against);
        var half = Owner.Rect.Size / 2;
        shield.Owner.Rect.AnchoredPosition = Vector2.Clamp(
            (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) * half + new Vector2(seen.X < Turns ? Beside : -Beside, 0),
            new(Edge - half.X, 0),
            new(half.X - Edge, half.Y - Top)
        );
    }

    // After the camera has moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
