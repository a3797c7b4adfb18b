/*
 * Tells what a battle of a story brought, as views that follow each other on one page. Setting
 * stores the stage, the outcome, the report and the way out. The base page waits until IsReported
 * is true and hands Gains to Tell, which goes through experience, friendship, coins and things,
 * then tasks, a new form and a lesson, and at last offers the buttons. When the page closes, GoOn
 * passes the player's choice to the stored leave. Setting must run before that, as Tell and GoOn
 * read these fields without a check.
 */
using Vortan.Api;
using Vortan.Game.Avatar;
using Vortan.Game.Battle;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Matches;

namespace Vortan.Game.Results;

/// <summary>What a battle of a story brought: experience and rewards, then the stage's tasks.</summary>
public sealed class BattleResultStory(PageFrame frame) : GainsResult(frame)
{
    private story_master.Data? stage;
    private BattleReport<GetResultStoryBattleResponse>? report;
    private BattleOutcome? outcome;
    /// <summary>
    /// Null until Setting has run. Without an outcome the base page goes back by itself and never
    /// reaches GoOn, so nothing calls it then.
    /// </summary>
    private Func<bool, IEnumerator> leave = null!;
    private avatar_form_change.Data? newForm;
    private bool isFirstClear;

    protected override BattleOutcome? Outcome => outcome;
    /// <summary>
    /// Also true without any report, or a page opened without a battle would wait forever.
    /// </summary>
    protected override bool IsReported => report is not { IsDone: false };

    /// <summary>
    /// Built anew at each read, and null as long as there is no answer. The answer doesn't mark the
    /// coins of a first victory, so they are added up from the stage's own table.
    /// </summary>
    protected override Gains? Gains =>
        report?.Answer is { } answer ? Gains.Of(answer) with { FirstCoins = isFirstClear ? FirstCoinsOf(stage!) : 0 } : null;

    /// <summary>First lessons have neither tasks nor another try.</summary>
    private static bool IsLearning => !Player.Tutorial.isEndFirstTutorial;

    /// <summary>
    /// An event stage that can be played only once is closed after a victory, but stays open for
    /// another try after a defeat or a draw.
    /// </summary>
    private bool CanRepeat =>
        !IsLearning
        && StoryFunction.Mine.GetStartType(stage!.story_master_id) == StoryFunction.StartType.Open
        && !(
            outcome is { IsWon: true }
            && StoryFunction.Mine.GetNumber(stage.story_master_id) is { storyType: StoryType.Event } number
            && StoryFunction.Mine.IsOnceOnly(number)
        );

    /// <summary>
    /// The title is empty here because it depends on the stage, which only Show can read. The
    /// contents stand in the order from top to bottom.
    /// </summary>
    [Screen("BattleResultStory")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            "",
            static (frame, parts) =>
                new BattleResultStory(frame)
                {
                    parts = parts,
                    isCheckReturnTitle = false,
                    bgmState = (int)MenuSounds.BgmState.Skip,
                },
            static parts => [parts.Podium, parts.Fighters, parts.Coins, parts.Things, parts.Tasks]
        );

    /// <param name="report">May still be under way.</param>
    /// <param name="leave">Opens the next screen; hears whether the player wants to fight again. The page stays when it opens none.</param>
    /// <param name="isFirstClear">The stage was won for the first time.</param>
    /// <param name="newForm">The form that the hero has won there.</param>
    public void Setting(
        story_master.Data stage,
        BattleOutcome outcome,
        BattleReport<GetResultStoryBattleResponse> report,
        Func<bool, IEnumerator> leave,
        bool isFirstClear = false,
        avatar_form_change.Data? newForm = null
    )
    {
        (this.stage, this.outcome, this.report, this.leave) = (stage, outcome, report, leave);
        (this.isFirstClear, this.newForm) = (isFirstClear, newForm);
    }

    protected override void Show()
    {
        base.Show();
        var stories = StoryFunction.Mine;
        // Without a stage or its number, the page keeps its empty title.
        if (stage == null || stories.GetNumber(stage.story_master_id) is not { } number)
            return;
        Title = stories.GetHeading(number);
        Count = StoryWords.Line(stories.GetEpisodeNumberName(number), stories.GetDifficultyName(number.difficulty));
    }

    protected override IEnumerator Tell(Gains gains)
    {
        // The base calls this only when Gains isn't null, and that needs both a report and an
        // answer.
        var answer = report!.Answer!;
        // Starts now and is waited for further down, so that the download runs while the player
        // looks at the rewards. A stage without a number counts as one of the main story.
        var lists = Root.Run(
            Root.DownloadStoryInfoList(
                StoryFunction.Mine.GetNumber(stage!.story_master_id)?.storyType ?? StoryType.Main,
                isMaintenanceSkip: true
            )
        );
        Root.NoteCapped(answer.StoryBattleBasicReward.ExperienceInfoList);
        Root.Run(Root.TellOffers(answer.ConditionStoryShopItemEndTime));

        // Tasks are left out here. They get a view of their own in TellTasks.
        View(parts.Podium.Owner, parts.Fighters.Owner, parts.Coins.Owner, parts.Things.Owner);
        // A guest of the stage can be among the player's helpers, too. Those haven't fought.
        parts.Fighters.Show(
            gains.Fighters,
            [.. Fighters.Except(StoryBattle.AlliesOf(stage).Select(static ally => (int)ally.base_character_id))]
        );
        parts.Coins.Show(gains);
        // View has arranged the page already, but before the fighters and coins were filled in.
        Arrange();
        parts.Things.Show(gains.Things, Words.Of(World, outcome is { IsWon: true } ? Texts.Btl.NothingFound : Texts.Str.GrowFirst));
        // The hero wears the new form from now on, even if the player closes the game here. It can be changed back.
        if (newForm != null)
            yield return (HeroLook.Now with { Form = newForm.form_change_id }).Save(static () => { });
        yield return Play(parts.Fighters.Step());
        // Waits for all friendship dialogs, so that coins and things don't start to move behind
        // them.
        yield return BattleResultFriendshipUp.Celebrate(Root, gains.Friends);
        yield return Play(parts.Things.Step(), parts.Coins.Step());
        yield return Root.TellItems(gains, ItemParameter.TAG_STORY_REWARD);
        // The list has to be complete before the player can leave for the next screen.
        yield return lists;
        var tasks = Tasks(answer);
        if (tasks.Count > 0)
        {
            // Offers only the way on, as the view of the tasks still follows. Another try is
            // offered by the last wait alone.
            yield return WaitForNext();
            yield return TellTasks(tasks, ItemParameter.TAG_CHALLENGE_REWARD);
        }
        else
            yield return Root.ItemGetProc(ItemParameter.TAG_CHALLENGE_REWARD, isShown: true);
        if (newForm != null)
            yield return Root.Ask<CommonRewardDialog>(dialog =>
                dialog.Setting(Kind.COM, newForm.change_text_id, Texts.Com.ChangesOnHerPage)
            );
        // Before the last wait, as its buttons close the page.
        yield return Teach();
        yield return WaitForNext(CanRepeat);
    }

    protected override IEnumerator GoOn() => leave(IsAgain);

    /// <summary>Nothing after a defeat, and where all tasks were done before.</summary>
    private IReadOnlyList<TaskNews> Tasks(GetResultStoryBattleResponse answer)
    {
        // The last condition also ends it for a stage that has no row of tasks.
        if (
            outcome is not { IsWon: true }
            || IsLearning
            || Master.story_challenge_master.GetData(stage!.story_challenge_master_id) is not { } row
        )
            return [];
        // Both are read from the same row and differ only in the ids that were done, so the two
        // can be compared task by task.
        var before = new StoryFunction.ChallengeProgress(row, answer.StoryModeStatus.BeforeChallengeDetailIdList.ToString());
        var after = new StoryFunction.ChallengeProgress(row, answer.StoryModeStatus.CurrentChallengeDetailIdList.ToString());
        // With three tasks, 3 done before gives an empty list and Tell skips the view; 2 done
        // before shows it, even if this victory added none.
        return before.clearCount >= before.maxCount ? [] : TaskNews.Between(World, before, after);
    }

    /// <summary>The first tutorial explains experience after its first stage, and ribbons after its last one.</summary>
    private IEnumerator Teach()
    {
        // Once the first tutorial is over, or after a defeat, no lesson comes. A stage that
        // matches neither id below passes without one, too.
        if (!IsLearning || outcome is not { IsWon: true })
            yield break;
        if (stage!.story_master_id == FirstTutorial.TUTORIAL1_STORY)
            yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.CharaExp);
        else if (stage.story_master_id == FirstTutorial.TUTORIAL3_STORY)
        {
            yield return TutorialFunction.PlayNavi(Texts.Trl.RibbonsEarnStars, UIMenuMask.Navi.PositionType.Up);
            yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.ZPower);
        }
    }

    /// <summary>
    /// Adds up only the coins among the first rewards: entries of 500 coins, 3 of some other thing
    /// and 200 coins give 700. A stage without a row in the table gives 0.
    /// </summary>
    private static long FirstCoinsOf(story_master.Data stage) =>
        Master.story_first_drop.GetData(stage.story_first_drop_table_id) is { } first
            ? StoryFunction
                .GetRewardItemParamsByStoryFirstDrop(first)
                .Where(static item => item.ItemType == ItemCategory.Type.QUIB)
                .Sum(static item => (long)item.Count)
            : 0;
}
