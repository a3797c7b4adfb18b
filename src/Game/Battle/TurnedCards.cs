/*
 * Reads the team's ClosedCard ailment on each update, turns its remaining time into whole seconds,
 * and rewrites the slat only when that number changes. Build puts the component on an outer node
 * and switches only the slat inside it, so hiding the words does not switch off the component's
 * own node.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>Says across cards that lie face down who has turned them, and for how long; the first times also that they still go.</summary>
public sealed class TurnedCards : Component
{
    private const int Width = 1000,
        Height = 76,
        LongTimes = 2;

    private readonly TeamManager team;
    private readonly Func<BattleCast> opponent;
    private readonly SceneObject slat;
    private readonly Text words;
    /// <summary>
    /// The seconds last drawn, with -1 for no ailment and a hidden slat.
    /// </summary>
    private int shown = -1;
    private TextId said;
    private string by = "";

    private TurnedCards(TeamManager team, Func<BattleCast> opponent, SceneObject slat, Text words) =>
        (this.team, this.opponent, this.slat, this.words) = (team, opponent, slat, words);

    public static SceneObject Build(UiKit ui, TeamManager team, Func<BattleCast> opponent)
    {
        var words = ui.Label("", new TextStyle(36, 800), Tint.White, Width - 70, Align.Center);
        words.Overflow = Overflow.Fit;
        var slat = ui.Surface(
            Surfaces.Slat("turned cards", Height, (Tint.Night600, Tint.Night900), edge: .6f),
            Width,
            Height,
            UiKit.At(words, .5f, .5f)
        ).Owner;
        slat.Add(new CanvasGroup { BlocksTouches = false });
        slat.Active = false;
        return ui.Node("turned cards", Width, Height, UiKit.At(slat, .5f, .5f)).Add(new TurnedCards(team, opponent, slat, words)).Owner;
    }

    protected override void OnUpdate()
    {
        var state = team.status.condVariationMgr.GetAilment(TeamAilment.ClosedCard);
        // Rounded up: 5 seconds with 3.2 elapsed leave 1.8, shown as 2. Overrun time stops at 0,
        // which still counts as visible.
        var left = state == null ? -1 : (int)MathF.Ceiling(Math.Max(0, state.timeCount - state.elapsedTimeCount));
        if (left == shown)
            return;
        // The slat was hidden until now, so name and sentence are chosen once per ailment and
        // Count is not called again each second.
        if (shown < 0)
        {
            by = opponent().Name;
            said = UserDataRoot.Instance.localSaveData.toldTips.Count(Texts.Btl.CardsTurnedLong.Id, LongTimes)
                ? Texts.Btl.CardsTurnedLong
                : Texts.Btl.CardsTurned;
        }
        shown = left;
        slat.Active = left >= 0;
        if (left >= 0)
            words.Content = Words.Of(World, said, by, left);
    }
}
