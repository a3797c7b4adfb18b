using System.Diagnostics.CodeAnalysis;
using Vortan.Api;
using Vortan.Data.Items;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Results;
using Vortan.Game.Stories;

namespace Vortan.Game.Tower;

/// <summary>What a landing brought: its tasks, points and things. The way on leads up the same stair.</summary>
public sealed class TotalBattleResult(PageFrame frame) : MenuPage(frame), IToldOnce
{
    private const int Cleared = 550,
        Failed = 551,
        PodiumHeight = 470;

    /// <summary>Something that a landing counts beside the victory.</summary>
    public sealed record LandingTask(string Name, int Points, bool IsDone)
    {
        public void Show(RowCell row)
        {
            row.Show(Name, "", IsDone ? Surfaces.Cell.Selected : Surfaces.Cell.Normal).Count($"+{Points}");
            if (IsDone)
                row.Note(Words.Of(row.World, Texts.Btl.DoneBefore));
        }

        /// <summary>As one line among the tasks of a landing.</summary>
        public string InList(World world)
        {
            var line = $"{Name} +{Points}";
            return IsDone ? $"<color=#{Tint.LimeText:X6}>{line}  {Words.Of(world, Texts.Btl.DoneBefore)}</color>" : line;
        }

        /// <summary>Each fight on a landing counts anew.</summary>
        public TaskNews ToNews() => new(Name, null, IsDone, IsNew: IsDone, Points);
    }

    private total_battle_layer.Data? landing;
    private BattleOutcome? outcome;
    private BattleReport<GetResultTotalBattleResponse>? report;
    private IReadOnlyList<LandingTask> tasks = [];
    private int bestBefore;
    private bool isTold;

    public required SceneObject waiting { get; init; }
    public required TaskLine challengeItems { get; init; }
    public required SceneObject points { get; init; }

    /// <summary>Those who have won, or have to rest now.</summary>
    public required Podium podium { get; init; }

    /// <summary>After a defeat: what the fight has done to them all the same.</summary>
    public required LandingFoes enemies { get; init; }
    public required TextCountUp pointText { get; init; }
    public required Text bestText { get; init; }
    public required ThingList<RewardIconParam> rewardItems { get; init; }
    public required ButtonExpansion nextButton { get; init; }

    [Screen("TotalBattleResult")]
    private static SceneObject View(UiKit ui)
    {
        TotalBattleResult page = null!;
        var waiting = ui.WaitingKite(() => page.isSceneEnable);
        var (tasks, podium, enemies) = (TaskLine.Build(ui), Podium.Build(ui, PodiumHeight, isWhole: false), LandingFoes.Make(ui, 240));
        var gained = ui.CountUp(0, new TextStyle(84, 900) { Lean = .16f }, Tint.Gold, 560, Align.Right, "+{0:N0}");
        var best = ui.Label("", Style.Cell, Tint.LimeHigh, 620, Align.Right);
        var purse = ui.Surface(
            Surfaces.Glass(),
            1024,
            190,
            UiKit.TopLeft(ui.Label(Texts.Total.PointsWon, Style.Cell, Tint.White, 400), 36, 44),
            UiKit.TopLeft(gained, 428, 14),
            UiKit.TopLeft(best, 368, 124)
        );
        var rewards = ui.Icons<RewardIconParam>(static (reward, icon) => icon.ShowReward(reward), areNamed: true);
        var next = ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 658, 112, "next");
        next.onClick += () => page.GoBack();
        return ui.Page(
            PageKind.Actions,
            ui.Of(Kind.TOTAL, 0),
            frame =>
                page = new TotalBattleResult(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    waiting = waiting,
                    challengeItems = tasks,
                    points = purse.Owner,
                    podium = podium,
                    enemies = enemies,
                    pointText = gained,
                    bestText = best,
                    rewardItems = rewards,
                    nextButton = next,
                    isCheckReturnTitle = false,
                },
            waiting,
            podium,
            purse,
            enemies,
            rewards,
            tasks,
            next
        );
    }

    /// <param name="report">May still be under way.</param>
    /// <param name="bestBefore">The player's best on this stair until now.</param>
    public void Setting(
        total_battle_layer.Data landing,
        BattleOutcome outcome,
        BattleReport<GetResultTotalBattleResponse> report,
        IReadOnlyList<LandingTask> tasks,
        int bestBefore
    )
    {
        this.landing = landing;
        this.outcome = outcome;
        this.report = report;
        this.tasks = tasks;
        this.bestBefore = bestBefore;
    }

    [MemberNotNullWhen(true, nameof(landing), nameof(outcome))]
    private bool HasFought => landing != null && outcome != null;

    private bool IsLost => landing != null && outcome is { IsWon: false };

    /// <summary>They come while the page is still covered.</summary>
    protected override IEnumerator Load()
    {
        if (HasFought)
            yield return podium.Come(
                outcome.Manager.playerTeam.teamInfo.battleCharacters.Select(static fighter => (int)fighter.character_id),
                !IsLost
            );
    }

    protected override void Show()
    {
        if (landing != null)
            Title = TotalBattleFunction.GetLayerName(World, landing);
        Count = outcome == null ? "" : Words.Of(World, outcome.IsWon ? Texts.Total.LandingWon : Texts.Total.LandingHeld);
        Turn(isWaiting: report is { IsDone: false });
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            if (outcome != null)
                World.FindService<ISystemSound>()?.Play(outcome.IsWon ? Cleared : Failed);
            if (HasFought)
                PlayerEvents.Current.Raise(
                    new TowerBattleEnded(landing.total_battle_level_id, landing.total_battle_layer_id, outcome.IsWon)
                );
            while (report is { IsDone: false })
                yield return null;
            if (report is { Answer: null })
                yield return Root.Notice(Words.Of(World, Texts.Btl.NotHeardYet));
            // The victory counts among them. A landing that was not won has no tasks to tell of.
            challengeItems.Show(
                outcome is { IsWon: true } && report?.Answer is { } answer
                    ?
                    [
                        new(Words.Of(World, Texts.Total.LandingWon), null, true, true, answer.ClearPoint),
                        .. tasks.Select(static task => task.ToNews()),
                    ]
                    : []
            );
            Turn(isWaiting: false);
            if (outcome is { IsWon: true })
                podium.Cheer();
            yield return ShowPoints();
            yield return new ResultShow(this).Run(challengeItems.Step());
            if (challengeItems.Owner.Active && tasks is [.., { IsDone: true } all])
                yield return Root.Open<BattleResultChallengeComplete>(dialog => dialog.Setting(all.Points));
            isTold = nextButton.Owner.Active = true;
            Arrange();
        }
    }

    /// <summary>On, as the device's way back does, too.</summary>
    protected override void GoBack()
    {
        if (isTold)
            Leave();
    }

    private IEnumerator ShowPoints()
    {
        var answer = report?.Answer;
        var won = answer == null ? 0 : answer.ClearPoint + answer.ClearChallengePoint;
        bestText.Content = "";
        rewardItems.Show(
            answer == null
                ? []
                : answer
                    .FirstClearRewards.Rewards.Things(RewardItemType.First)
                    .Concat(answer.DropRewards.Rewards.Things(RewardItemType.Normal))
                    .Together(),
            Words.Of(World, outcome is { IsWon: true } ? Texts.Btl.NothingFound : Texts.Total.WoundsStay)
        );
        if (IsLost)
            yield return ShowWounds();
        else
            yield return new ResultShow(this).Run(new ResultShow.Step(done => pointText.Play(0, won, done), () => pointText.Setting(won)));
        if (answer == null)
            yield break;
        // The stair itself is celebrated where the player sees all of them.
        if (
            outcome is { IsWon: true }
            && landing != null
            && TotalBattleFunction
                .GetAllLayerInfo(landing.total_battle_level_id)
                .TrueForAll(other => other.total_battle_layer_id <= landing.total_battle_layer_id)
        )
            TowerMarks.SetClearId(TotalBattleFunction.OpenTower, landing.total_battle_level_id);
        bestText.Content =
            answer.BestPoint > bestBefore
                ? Words.Of(World, Texts.Total.NewBest)
                : Words.Of(World, Texts.Total.Points, Numbers.Grouped(answer.Point), Numbers.Grouped(answer.BestPoint));
        if (answer.ReachedPointRewards.Rewards.Count > 0)
            yield return Root.Open<TotalBattleRewardDialog>(dialog =>
                dialog.Setting(landing?.total_battle_level_id ?? -1, answer.Point, answer.ReachedPointRewards.Rewards)
            );
        yield return Root.ItemGetProc(ItemParameter.TAG_TOTAL_BATTLE_REWARD, isShown: true);
    }

    private IEnumerator ShowWounds()
    {
        yield return Root.DownloadTotalBattleLayerInfo(TotalBattleFunction.OpenTower, landing!.total_battle_level_id, isForce: true);
        enemies.Owner.Active = true;
        enemies.Show(landing);
        Arrange();
    }

    private void Leave()
    {
        if (landing == null)
            Root.Back();
        // The fight waits at home, and another one would take its place.
        else if (report is { Answer: null })
            Root.ComeHome();
        else
            Root.Open<TotalBattleTop>(top => top.Setting(landing.total_battle_level_id));
    }

    private void Turn(bool isWaiting)
    {
        waiting.Active = isWaiting;
        challengeItems.Owner.Active &= !isWaiting;
        rewardItems.Owner.Active = !isWaiting;
        points.Active = !isWaiting && !IsLost;
        podium.Owner.Active = HasFought;
        enemies.Owner.Active = false;
        isTold = nextButton.Owner.Active = false;
        Arrange();
    }
}
