/*
 * Plays the outcome of a tower battle as a fixed sequence and then picks the next page. Setting
 * stores the landing, the outcome, the report, the tasks and the former best, and it has to run
 * before Tell and GoOn, which use the landing without a null check. Show writes the heading and
 * copes with missing data. The report may still be under way at that point, so Outcome, IsReported
 * and Gains read the fields afresh on every call. Tell goes through tasks, points and rewards, and
 * GoOn opens a page according to victory and IsClimbed.
 */
using Vortan.Api;
using Vortan.Game.Battle;
using Vortan.Game.Results;
using Vortan.Game.Versus;
using Vortan.Matches;

namespace Vortan.Game.Tower;

/// <summary>What a landing brought: its tasks, then points and rewards. The way on leads up the same stair.</summary>
public sealed class TotalBattleResult(PageFrame frame) : GainsResult(frame)
{
    /// <summary>The servers' word for a victory that opens the next stair.</summary>
    private const int NextStairOpens = 2;

    /// <summary>Something that a landing counts beside the victory.</summary>
    public sealed record LandingTask(string Name, int Points, bool IsDone)
    {
        /// <summary>
        /// Points are written with a plus whether or not the task is done; only the selected look
        /// and the stamp tell the two apart.
        /// </summary>
        public void Show(RowCell row)
        {
            row.Show(Name, "", IsDone ? Surfaces.Cell.Selected : Surfaces.Cell.Normal).Count($"+{Points}");
            if (IsDone)
                row.Done(isStamped: true);
        }

        /// <summary>Each fight on a landing starts at 0.</summary>
        public TaskNews ToNews() => new(Name, null, IsDone, IsNew: IsDone, Points);
    }

    /// <summary>
    /// Null until Setting has run. Show checks for that, while Tell, IsClimbed and GoOn rely on a
    /// value.
    /// </summary>
    private total_battle_layer.Data? landing;
    private BattleOutcome? outcome;
    private BattleReport<GetResultTotalBattleResponse>? report;
    private IReadOnlyList<LandingTask> tasks = [];
    /// <summary>
    /// Compared with the best in the server's answer, which already includes this battle.
    /// </summary>
    private int bestBefore;

    protected override BattleOutcome? Outcome => outcome;
    /// <summary>
    /// A missing report counts as reported. Only a report that exists and is not done gives false.
    /// </summary>
    protected override bool IsReported => report is not { IsDone: false };
    /// <summary>
    /// Stays null as long as the report has no answer, so gains exist only together with the answer
    /// that Tell reads.
    /// </summary>
    protected override Gains? Gains => report?.Answer is { } answer ? Gains.Of(answer) : null;

    public required SceneObject points { get; init; }

    /// <summary>The points of the victory and of its tasks.</summary>
    public required Text partText { get; init; }
    public required TextCountUp pointText { get; init; }
    public required Text totalText { get; init; }
    public required Text bestText { get; init; }

    /// <summary>A new best comes like a new rank.</summary>
    public required AnimationContller bestAnimation { get; init; }

    [Screen("TotalBattleResult")]
    private static SceneObject View(UiKit ui)
    {
        // The three sections of the format cover positive, negative and zero: 1200 shows as
        // +1,200, -50 as -50, and 0 without a sign. Gain uses the same format for the parts.
        var gained = ui.CountUp(0, new TextStyle(84, 900) { Lean = .16f }, Tint.Gold, 400, Align.Right, "{0:+#,0;-#,0;0}");
        var (part, total, best) = (
            ui.Label("", Style.Caption, Tint.White, 520),
            ui.Label("", Style.Cell, Tint.White, 460),
            ui.Label("", Style.Cell, Tint.LimeHigh, 320, Align.Center)
        );
        part.Overflow = total.Overflow = best.Overflow = Overflow.Fit;
        var purse = ui.Surface(
            Surfaces.Glass(),
            1024,
            190,
            UiKit.TopLeft(ui.Label(Texts.Total.PointsWon, Style.Cell, Tint.White, 400), 36, 14),
            UiKit.TopLeft(part, 36, 66),
            UiKit.TopLeft(gained, 588, 10),
            UiKit.TopLeft(total, 36, 126),
            UiKit.TopLeft(best, 668, 126)
        );
        return Build(
            ui,
            ui.Of(Texts.Total.Tower),
            (frame, parts) =>
                new TotalBattleResult(frame)
                {
                    parts = parts,
                    isCheckReturnTitle = false,
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    points = purse.Owner,
                    partText = part,
                    pointText = gained,
                    totalText = total,
                    bestText = best,
                    bestAnimation = VersusParts.RankStates(ui, best.Owner),
                },
            parts => [parts.Podium, purse, parts.Things, parts.Tasks]
        );
    }

    /// <param name="report">May still be under way.</param>
    /// <param name="bestBefore">The player's best on this stair before the battle.</param>
    public void Setting(
        total_battle_layer.Data landing,
        BattleOutcome outcome,
        BattleReport<GetResultTotalBattleResponse> report,
        IReadOnlyList<LandingTask> tasks,
        int bestBefore
    )
    {
        (this.landing, this.outcome, this.report) = (landing, outcome, report);
        (this.tasks, this.bestBefore) = (tasks, bestBefore);
    }

    /// <summary>
    /// Without a landing the title from the base stays, and without an outcome the line below it is
    /// empty.
    /// </summary>
    protected override void Show()
    {
        base.Show();
        if (landing != null)
            Title = TotalBattleFunction.GetRushTitleName(World, landing);
        Count = outcome == null ? "" : Words.Of(World, outcome.IsWon ? Texts.Total.LandingWon : Texts.Total.LandingHeld);
    }

    protected override IEnumerator Tell(Gains gains)
    {
        // Needs a finished report with an answer. A missing outcome is treated like a defeat.
        var (answer, hasWon) = (report!.Answer!, outcome is { IsWon: true });
        // Raised before the first wait and for defeats too, so listeners hear of the battle even
        // if the rest of the show is never played.
        PlayerEvents.Current.Raise(new TowerBattleEnded(landing!.total_battle_level_id, landing.total_battle_layer_id, hasWon));
        // The player may close the game here. Then the stamp falls the next time.
        if (IsClimbed)
        {
            // The last argument is true only for an answer of 2, the value of NextStairOpens. The
            // mark is set and saved before anything is shown.
            TowerMarks.SetClearId(
                TotalBattleFunction.TowerOf(landing.total_battle_level_id),
                landing.total_battle_level_id,
                answer.NextReleaseKbn == NextStairOpens
            );
            yield return Saved.newParam.SaveProc();
        }
        yield return TellTasks([.. tasks.Select(static task => task.ToNews())], ItemParameter.TAG_CHALLENGE_REWARD);
        yield return WaitForNext();

        // The counter runs to the sum while the line beside it names both parts: 300 for the
        // victory and 50 for tasks give +350 next to +300 and +50.
        var won = answer.ClearPoint + answer.ClearChallengePoint;
        // Total and best are emptied here and filled only after the count, so they don't give the
        // result away early.
        yield return Change(() =>
        {
            View(parts.Podium.Owner, points, parts.Things.Owner);
            partText.Content = Words.Of(World, Texts.Total.PointParts, Gain(answer.ClearPoint), Gain(answer.ClearChallengePoint));
            (totalText.Content, bestText.Content) = ("", "");
            parts.Things.Show(gains.Things, Words.Of(World, hasWon ? Texts.Btl.NothingFound : Texts.Total.WoundsStay));
        });
        // The step has two forms, a count from 0 and a jump straight to the end. Both have to
        // finish on the same number.
        yield return Play(new ResultShow.Step(done => pointText.Play(0, won, done), () => pointText.Setting(won)));
        totalText.Content = Words.Of(World, Texts.Total.Points, Numbers.Grouped(answer.Point), Numbers.Grouped(answer.BestPoint));
        // Strictly greater, so repeating the old best brings no fanfare: 1200 against 1200 stays
        // silent, 1250 against 1200 plays it.
        if (answer.BestPoint > bestBefore)
        {
            bestText.Content = Words.Of(World, Texts.Total.NewBest);
            World.Play(SystemCue.sys_result_pvp_rankup);
            bestAnimation.Play(VersusParts.RankUp);
        }
        yield return Play(parts.Things.Step());
        // The dialog opens only if there is a reward to list. It gets the total points of the
        // answer, not the points won in this battle.
        if (answer.ReachedPointRewards.Rewards.Count > 0)
            yield return Root.Open<TotalBattleRewardDialog>(dialog => dialog.Setting(answer.Point, answer.ReachedPointRewards.Rewards));
        yield return Root.TellItems(gains, ItemParameter.TAG_TOTAL_BATTLE_REWARD);
        yield return WaitForNext();
    }

    private static string Gain(int points) => $"{points:+#,0;-#,0;0}";

    /// <summary>This was a victory on the last landing.</summary>
    private bool IsClimbed =>
        outcome is { IsWon: true }
        && TotalBattleFunction
            .GetAllLayerInfo(landing!.total_battle_level_id)
            .TrueForAll(other => other.total_battle_layer_id <= landing.total_battle_layer_id);

    /// <summary>The same landing after a defeat, the next one after a victory, and the list of stairs when the stair is climbed.</summary>
    protected override IEnumerator GoOn()
    {
        // Read once, because both destinations need the stair of this landing.
        var stair = landing!.total_battle_level_id;
        // Marks the opponents as already seen. TotalBattleTop shows them only if it can add the
        // landing to this same set, so after a defeat they are not introduced again.
        if (outcome is not { IsWon: true })
            Player.Total.PlayedCutins.Add(landing.id);
        // Needs a victory on the landing with the highest id of the stair. With ids 11, 12 and 13,
        // a victory on 12 leads back to the stair's page, and one on 13 leads to the list.
        if (IsClimbed)
            yield return Root.Open<TotalBattleListDetail>(list => list.Setting(TotalBattleFunction.TowerOf(stair)));
        else
            yield return Root.Open<TotalBattleTop>(top => top.Setting(stair));
    }
}
