/*
 * Displays the shared chain's points with a bar for the phases that remain. OnUpdate reads both
 * values from the battle, and compares the points with the last ones shown to choose an animation
 * and a sound. Two events add what polling can't see: hits at the full count, and a chain that
 * ends with a bonus. The chain is open while its timer is above zero, and the first frame of an
 * open chain is handled apart from later changes.
 */
using Vortan.Battle;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle.Together;

/// <summary>Points of the chain that both players build, and the time left to continue it.</summary>
public sealed class LinkCount : Component
{
    private const int RunsOut = 5,
        Full = 100;

    /// <summary>Points from which the count has the next colour.</summary>
    private static readonly int[] ranks = [40, 70];
    /// <summary>
    /// Indexed by RankOf, so it needs one entry more than ranks.
    /// </summary>
    private static readonly uint[] colors = [Tint.GoldHigh, Tint.Aqua, Tint.LimeHigh];

    private readonly BattleManager battle;
    private readonly BattleHudSoundPlayer sounds;
    private readonly CanvasGroup group;
    private readonly Text count;
    private readonly Image time;
    private readonly Animator pop;
    private int shown;
    private bool isOpen;

    private LinkCount(BattleManager battle, BattleHudSoundPlayer sounds, CanvasGroup group, Text count, Image time, Animator pop)
    {
        (this.battle, this.sounds, this.group, this.count, this.time, this.pop) = (battle, sounds, group, count, time, pop);
        battle.chainPoints.onAddDopChainPointAttack += () =>
        {
            // At 100 the number no longer changes and OnUpdate stays silent, so the event supplies
            // the pop for further hits.
            if (shown == Full)
                pop.Play("more");
        };
        battle.chainPoints.onResetDopChainPoint += bonus =>
        {
            if (bonus > 0)
                pop.Play("complete");
        };
    }

    public static SceneObject Build(UiKit ui, BattleManager battle, BattleHudSoundPlayer sounds)
    {
        var root = ui.Node("link", 280, 170);
        var count = ui.Label(
            "",
            new TextStyle(92, 900)
            {
                Lean = .2f,
                Spacing = -.03f,
                Outline = 8,
            },
            Tint.GoldHigh,
            280,
            Align.Right
        );
        var word = ui.Label(Texts.Btl.Link, new TextStyle(36, 900) { Lean = .2f, Outline = 6 }, Tint.Gold, 280, Align.Right);
        var (bar, time, lost) = ui.Gauge(200, 18, (Tint.GoldHigh, Tint.Gold));
        lost.Enabled = false;
        UiKit.TopLeft(count, 0, 0).SetParent(root);
        UiKit.TopLeft(word, 0, 100).SetParent(root);
        UiKit.TopLeft(bar, 80, 146).SetParent(root);
        var pop = root.Add(new Animator());
        pop.AddState("more", Move.Scale(1.3f, 1, .16f, Eases.OutCubic));
        pop.AddState("rank", Move.Scale(2, 1, .34f, Eases.OutBack).With(Move.Slide(new(0, 50), default, .2f, Eases.OutCubic)));
        pop.AddState("less", Move.Scale(.8f, 1, .16f, Eases.OutCubic));
        pop.AddState("complete", Move.Scale(1, 1.7f, .4f, Eases.OutCubic));
        return root.Add(new LinkCount(battle, sounds, root.Add(new CanvasGroup { Alpha = 0 }), count, time, pop)).Owner;
    }

    protected override void OnUpdate()
    {
        var points = battle.chainPoints.dopChainPoint;
        var left = battle.chainPoints.dopChainablePhaseTimer;
        group.Fade((left > 0 ? 8 : -4) * World.Clock.Delta);
        // The cast keeps the division from being cut to a whole number, which would leave the bar
        // either full or empty.
        time.FillAmount = left / (float)battle.param.dopChainTimeLimitPhase;
        // In the last phases the count flashes for .12 of every .3 seconds.
        var isUrgent = left < RunsOut && World.Clock.Time % .3f < .12f;
        count.Color = Color.Hex(isUrgent ? Tint.Coral : colors[RankOf(shown)]);
        var wasOpen = isOpen;
        isOpen = left > 0;
        // The last count stays while the chain disappears.
        if (!isOpen || wasOpen && points == shown)
            return;
        // Opening is tested first, because shown still belongs to the previous chain and says
        // nothing about this one. Later, 35 to 42 crosses 40 and plays "rank", 42 to 50 plays
        // "more", and 75 to 60 plays "less".
        pop.Play(
            !wasOpen ? "more"
            : RankOf(points) > RankOf(shown) ? "rank"
            : points < shown ? "less"
            : "more"
        );
        if (!wasOpen)
            sounds.PlayCommonHudSound(CommonHudCue.DopChainStart);
        else if (RankOf(points) > RankOf(shown))
            sounds.PlayCommonHudSound(CommonHudCue.DopChainRankUpLv1 + RankOf(points));
        shown = points;
        count.Content = points.ToString();
    }

    /// <summary>
    /// Counts the thresholds reached: 39 gives 0, 40 gives 1 and 70 gives 2.
    /// </summary>
    private static int RankOf(int points) => ranks.Count(rank => rank <= points);
}
