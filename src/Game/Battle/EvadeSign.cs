using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>
/// Around the player's fighter when something comes at him. A ring closes until the moment for a step aside is there; then arrows point to
/// both sides. They point forwards when a blow stops what cannot be evaded. What has come of a step is said in the same place.
/// </summary>
public sealed class EvadeSign(
    TeamManager team,
    BattleHudSoundPlayer sounds,
    CanvasGroup group,
    Image[] arrows,
    Image ring,
    Image call,
    Text words
) : Component
{
    private const float Reach = 36;

    /// <summary>Units: as wide as the ring is in the end, and how much wider for each second before.</summary>
    private const float Closed = 420,
        Wider = 430;

    /// <summary>Seconds in which the fight counts.</summary>
    private const float Phase = 1f / Constants.PhaseCountPerSecond;

    /// <summary>How much is seen of arrows that wait for the ring.</summary>
    private const float Dim = .4f;

    /// <summary>Seconds that a word stands about what has come of a step.</summary>
    private const float Tells = .9f;

    private bool isToStrike,
        isShown;
    private float untilMoment,
        tells;

    public static EvadeSign Build(UiKit ui, TeamManager team, BattleHudSoundPlayer sounds)
    {
        var root = ui.Node("evade", 900, 200);
        var group = root.Add(new CanvasGroup { Alpha = 0 });
        Image[] arrows =
        [
            ui.Picture(BattleLooks.Arrows(isToStrike: false), 150, 130),
            ui.Picture(BattleLooks.Arrows(isToStrike: false), 150, 130),
        ];
        var ring = ui.Picture(BattleLooks.EvadeRing);
        foreach (var part in arrows.Prepend(ring))
            UiKit.At(part, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        var call = ui.Picture(BattleLooks.Call(isGood: false));
        var words = ui.Label("", new TextStyle(78, 900) { Lean = .2f, Outline = 8 }, Tint.White, 600, Align.Center);
        UiKit.At(words, .5f, .5f).Owner.SetParent(call.Owner, keepWorld: false);
        UiKit.At(call, .5f, .5f).Owner.SetParent(root, keepWorld: false);
        return root.Add(new EvadeSign(team, sounds, group, arrows, ring, call, words));
    }

    /// <summary>It says in words what to do.</summary>
    public bool IsCalling => isToStrike && group.Alpha > 0;

    /// <summary>Something greater is said in the same place.</summary>
    public Func<bool> IsTaken { private get; set; } = static () => false;

    /// <summary>What has come of his step.</summary>
    public void Tell(TextId outcome, bool isGood)
    {
        tells = Tells;
        call.Owner.Active = true;
        Call(outcome, isGood);
    }

    private void Call(TextId what, bool isGood) => (words.Content, call.Sprite) = (Words.Of(World, what), BattleLooks.Call(isGood));

    /// <summary>
    /// An attack is on its way, and there is strength to evade it. Whoever has chosen a card already is about to play it: before his finger
    /// has moved it would be too late.
    /// </summary>
    public static bool IsDue(TeamManager team) => IsFighting(team) && Threat.CanBeEvaded(team) && !team.arts.HasReservedArts();

    private static bool IsFighting(TeamManager team) => team.inputSource == null && team.battle.currentFlowRole == FlowRole.Round;

    protected override void OnUpdate()
    {
        var mustStrike = IsFighting(team) && Threat.CanBeStopped(team);
        var canStep = !mustStrike && IsDue(team);
        var isDue = mustStrike || canStep;
        tells = isDue || IsTaken() ? 0 : tells - World.Clock.Delta;
        // It comes at once and leaves gently.
        group.Alpha = isDue || tells > 0 ? 1 : Math.Max(0, group.Alpha - World.Clock.Delta * 6);
        ring.Enabled = canStep;
        foreach (var arrow in arrows)
            arrow.Enabled = isDue;
        if (isDue)
            Show(mustStrike);
        isShown = isDue;
    }

    /// <summary>Films put a sign of their own into the picture, while that of the display is away.</summary>
    private bool IsSeen => Owner.Parent?.GetInParents<CanvasGroup>() is not { Alpha: <= 0 };

    private void Show(bool mustStrike)
    {
        isToStrike = mustStrike;
        // The fight counts in phases, and the ring closes evenly.
        var (wait, wasNow) = (mustStrike ? 0 : Threat.SecondsToMoment(team), isShown && untilMoment <= 0);
        untilMoment = isShown ? Math.Clamp(untilMoment - World.Clock.Delta, wait - Phase, wait) : wait;
        var isNow = untilMoment <= 0;
        // Eyes are on the fighters or on the cards.
        if (isNow && !wasNow && IsSeen)
            sounds.PlayCommonHudSound(mustStrike ? CommonHudCue.StrikeFirst : CommonHudCue.Evade);
        ring.Owner.Rect.SizeDelta = new(Closed + Wider * Math.Max(0, untilMoment));
        ring.Color = Color.Hex(isNow ? Tint.Lime : Tint.White);
        // Whoever has evaded some blows knows what the arrows mean.
        call.Owner.Active = isNow && (mustStrike || !Mastered.Swiping.IsKnown);
        Call(mustStrike ? Texts.Btl.StrikeFirst : Texts.Btl.SwipeNow, isGood: !mustStrike);
        var way = isNow ? Reach * (float)(World.Clock.Time * 3.2 % 1) : 0;
        for (var i = 0; i < arrows.Length; i++)
        {
            var side = i == 0 ? -1 : 1;
            arrows[i].Sprite = BattleLooks.Arrows(isToStrike);
            arrows[i].Color = Color.White with { A = isNow ? 1 : Dim };
            arrows[i].Transform.LocalRotation = Quaternion.CreateFromAxisAngle(
                Vector3.UnitZ,
                isToStrike ? MathF.PI / 2
                    : i == 0 ? MathF.PI
                    : 0
            );
            arrows[i].Owner.Rect.AnchoredPosition = isToStrike ? new(side * 400, way) : new(side * (330 + way), 0);
        }
    }
}
