using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>
/// A shield beside the opponent's head while he is on his guard: it has the colour of the cards that he answers. When it stops one, it
/// stands there large and says so, and it flies apart when another card gets through.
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

    /// <summary>Seconds for which it is seen that a blow has met it, and how many of them it takes to grow and to shrink.</summary>
    private const float Meets = .8f,
        Grows = .06f,
        Shrinks = .2f;

    /// <summary>How much larger it is then, and how much farther from his face.</summary>
    private const float Large = .7f,
        Aside = 50;

    /// <summary>Units: the star behind it, and the word above it or, where there is no room, below.</summary>
    private const int Star = 300,
        WordWidth = 380,
        WordAway = 150;

    /// <summary>From the moment in which a card begins until it hits.</summary>
    private const float Lands = 2;

    private readonly BattleRing ring;
    private readonly TeamManager player;
    private readonly Image shield,
        star;
    private readonly Text word;
    private readonly CanvasGroup group;
    private ArtsType played;
    private float age,
        met = Lands,
        down = Lands,
        wordAt = WordAway;

    private GuardSign(BattleRing ring, TeamManager player, Image star, Image shield, Text word, CanvasGroup group) =>
        (this.ring, this.player, this.star, this.shield, this.word, this.group) = (ring, player, star, shield, word, group);

    public static GuardSign Build(UiKit ui, BattleRing ring, TeamManager player)
    {
        var root = ui.Node("guard", 1080, 1920);
        root.Rect.Stretch();
        var star = ui.Icon("burst", Star, Tint.White, Tint.White);
        var shield = ui.Picture(BattleLooks.Guard(ArtsType.Strike), Width, Height);
        var word = ui.Label(
            Texts.Btl.ShieldStops,
            new TextStyle(68, 900) { Lean = .2f, Outline = 10 },
            width: WordWidth,
            align: Align.Center
        );
        word.Overflow = Overflow.Fit;
        var all = ui.Node("shield", Width, Height, UiKit.At(star, .5f, .5f), UiKit.At(shield, .5f, .5f), UiKit.At(word, .5f, .5f));
        all.SetParent(root, keepWorld: false);
        var sign = root.Add(new GuardSign(ring, player, star, shield, word, all.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false })));
        ring.Hit += (_, target, _, _) => sign.Break(target);
        player.onInterrupted += sign.MeetOwnColour;
        return sign;
    }

    /// <summary>The colour that the player has seen last.</summary>
    public ArtsType Against { get; private set; } = ArtsType.Strike;

    public bool IsPlayedAgainst => played == Against;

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
    public void Meet()
    {
        if (met < Meets)
            return;
        met = 0;
        if (player.inputSource == null)
            ring.ViewOf(player.OpponentTeam)?.Sounds.PlayCommonSound(BattleRing.GuardSound);
    }

    /// <summary>Also where he has struck by himself: whoever has just played a card against its own colour sees why it is lost.</summary>
    private void MeetOwnColour()
    {
        if (IsPlayedAgainst && down < Lands)
            Meet();
    }

    protected override void OnLateUpdate()
    {
        var delta = World.Clock.Delta;
        (met, age, down) = (met + delta, age + delta, Threat.MeetsGuard(player) ? 0 : down + delta);
        if (player.status.currentConditionFlag.Has(Condition.Arts))
            played = Threat.KindOf(player);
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
        var shock = Math.Clamp(MathF.Min(met / Grows, (Meets - met) / Shrinks), 0, 1);
        var size = isUp ? 1 + MathF.Max(Leap * Math.Max(0, 1 - age * 5), Large * shock) : 1 + Bursts * (1 - group.Alpha);
        shield.Transform.LocalScale = star.Transform.LocalScale = new(new Vector2(size), 1);
        star.Alpha = shock * (1 - met / Meets);
        if (!isUp)
            return;
        if (Threat.GuardOf(player.OpponentTeam) is not ArtsType._Invalid and var against)
            shield.Sprite = BattleLooks.Guard(Against = against);
        word.Color = Color.Hex(BattleLooks.ColorOfGuard(Against)).WithAlpha(shock);
        var half = Owner.Rect.Size / 2;
        var beside = Beside + Aside * shock;
        var place = Vector2.Clamp(
            (new Vector2(seen.X, seen.Y) * 2 - Vector2.One) * half + new Vector2(seen.X < Turns ? beside : -beside, 0),
            new(Edge - half.X, 0),
            new(half.X - Edge, half.Y - Top)
        );
        group.Owner.Rect.AnchoredPosition = place;
        // The whole word stays in the picture, and off his face if it can.
        var room = half.X - WordWidth / 2;
        if (met <= Grows)
            wordAt = place.Y + WordAway < half.Y - Top ? WordAway : -WordAway;
        word.Owner.Rect.AnchoredPosition = new(Math.Clamp(place.X, -room, room) - place.X, wordAt);
    }

    // After the camera has moved.
    public override int Stage => Engine.Stage.Cameras + 1;
}
