using Vortan.Api;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Engine.Animation;
using Vortan.Game.Avatar;
using Vortan.Game.Battle;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Items;
using Vortan.Game.Moments;
using Vortan.Game.Party;
using Vortan.Game.Selection;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Vortan.Rules;

namespace Vortan.Game.Results;

/// <summary>
/// What a battle of a story brought, all on one page that fills itself: who has grown, coins and things, and the stage's tasks.
/// </summary>
public sealed class BattleResultStory(PageFrame frame) : MenuPage(frame), IGoesOn, IGreat, IToldOnce
{
    private const int CoinsAtLimit = 11007,
        WentToGifts = 9028,
        RewardsCame = 555,
        ChangesOnHerPage = 7017;
    private const float CountTime = .35f;

    private story_master.Data? stage;
    private BattleReport<GetResultStoryBattleResponse>? report;
    private BattleOutcome? outcome;
    private Action? onNext;
    private Func<IEnumerator>? onAgain;
    private avatar_form_change.Data? newForm;
    private bool hasBegun;

    public required SceneObject waiting { get; init; }
    public required SceneObject sky { get; init; }
    public required Podium podium { get; init; }

    public required AnimationContller quib { get; init; }
    public required TextCountUp quibText { get; init; }
    public required LootSpread rewardItemScrollList { get; init; }
    public required TaskLine challengeItems { get; init; }

    public required SceneObject answers { get; init; }
    public required ButtonExpansion rematchButton { get; init; }

    /// <summary>Where the way on leads.</summary>
    public required TextExpansion nextWords { get; init; }

    bool IGreat.IsGreatNow => !answers.Active;

    private bool IsLevelLimit => outcome?.Manager?.battleSetting.spec.isLevelLimit == true;

    private IEnumerable<RewardResult> Rewards =>
        report?.Answer is { } answer
            ?
            [
                .. answer.StoryBattleFirstReward.Rewards,
                .. answer.StoryBattleBasicExReward.Rewards,
                .. answer.StoryBattleBasicReward.Rewards,
            ]
            : [];

    /// <summary>From opponents, and whatever lay among the things.</summary>
    private long CoinsGained =>
        (report?.Answer?.QuibGainInfo.QuibExpect ?? 0)
        + Rewards.Coins()
        + FriendsGifts.Coins()
        + TasksGifts.Where(static gift => gift.ItemType == ItemCategory.Type.QUIB).Sum(static gift => gift.Count);

    /// <summary>For what this fight has fulfilled.</summary>
    private IEnumerable<ItemParamData> TasksGifts =>
        Tasks()
            .Where(static task => task.IsNew)
            .Select(static task => task.Reward)
            .OfType<ItemParamData>()
            .Where(static gift => gift.ItemType > 0);

    /// <summary>Fighters thank for each new level of friendship.</summary>
    private IEnumerable<RewardResult> FriendsGifts => report?.Answer?.FriendshipPoint.SelectMany(static friend => friend.Reawrds) ?? [];

    [Screen("BattleResultStory")]
    private static SceneObject View(UiKit ui)
    {
        BattleResultStory page = null!;
        var waiting = ui.WaitingKite(() => page.isSceneEnable);
        var podium = Podium.Build(ui);
        var coins = ui.CountUp(0, new TextStyle(64, 900) { Lean = .16f }, Tint.Gold, 560, Align.Right, "+{0:N0}");
        var purse = ui.ResultLine(Texts.Btl.CoinsGained, coins, 88);
        var rewards = LootSpread.Build(ui);
        rewards.Owner.Add(new CanvasGroup());
        var tasks = TaskLine.Build(ui);
        var again = ui.Button(Texts.Btl.Again, ButtonLook.Light, 330, 112, "swap");
        var next = ui.Button(Texts.Btl.Continue, out var nextWords, ButtonLook.Primary, 658, 112, "next");
        again.onClick += () => page.Run(page.Again());
        next.onClick += () => page.GoBack();
        var answers = ui.Answers(again, next);
        var sky = Podium.Sky(ui);
        return ui.Page(
            [ui.Backdrop(Grounds.Indoors), sky],
            PageKind.Actions,
            "",
            frame =>
                page = new BattleResultStory(frame)
                {
                    waiting = waiting,
                    sky = sky,
                    podium = podium,
                    quib = ui.States(
                        purse.Owner,
                        ("wait", Move.Fade(0, 0, .01f)),
                        ("come", Move.Scale(1.25f, 1, .24f, Eases.OutBack).With(Move.Fade(0, 1, .1f)))
                    ),
                    quibText = coins,
                    rewardItemScrollList = rewards,
                    challengeItems = tasks,
                    answers = answers,
                    rematchButton = again,
                    nextWords = nextWords,
                    isCheckReturnTitle = false,
                    bgmState = (int)MenuSounds.BgmState.Skip,
                },
            [podium, waiting, purse, rewards, tasks, ui.Node("foot", 1024, 112, UiKit.At(answers, .5f, .5f))]
        );
    }

    /// <param name="report">May still be under way. Null for somebody who has given up.</param>
    /// <param name="newForm">The hero has won it there.</param>
    /// <param name="onAgain">Begins the same battle once more, or comes back when the player changes his mind.</param>
    public void Setting(
        story_master.Data stage,
        BattleOutcome outcome,
        BattleReport<GetResultStoryBattleResponse>? report,
        Action onNext,
        Func<IEnumerator>? onAgain,
        avatar_form_change.Data? newForm = null
    )
    {
        this.newForm = newForm;
        this.stage = stage;
        this.outcome = outcome;
        this.report = report;
        this.onNext = onNext;
        this.onAgain = onAgain;
    }

    /// <summary>Those who fought. The player's own come first; whoever the stage has lent stands beside them.</summary>
    private IReadOnlyList<int> Fighters()
    {
        var own = Gains.Select(static gain => (int)gain.Id).ToArray();
        var ring = outcome?.Manager?.playerTeam.teamInfo.battleCharacters.Select(static fighter => (int)fighter.character_id);
        return ring == null ? own : [.. ring.OrderBy(fighter => !own.Contains(fighter))];
    }

    private List<ExperienceInfo> Gains => report?.Answer?.StoryBattleBasicReward.ExperienceInfoList ?? [];

    /// <summary>They come while the page is still covered.</summary>
    protected override IEnumerator Load()
    {
        if (outcome != null)
            yield return podium.Come(Fighters(), outcome.IsWon);
    }

    protected override void Show()
    {
        var stories = StoryFunction.Mine;
        if (stage != null && stories.GetNumber(stage.story_master_id) is { } number)
        {
            Title = stories.GetEpisodeTitleName(number);
            Count = StoryWords.Line(
                stories.GetEpisodeNumberName(number),
                stories.GetDifficultyName(number.difficulty),
                outcome is { Seconds: > 0 } ? Words.Of(World, Texts.Btl.Seconds, outcome.Seconds) : ""
            );
        }
        if (!hasBegun)
            ShowParts();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            while (report is { IsDone: false })
                yield return null;
            hasBegun = true;
            if (stage == null || report?.Answer is not { } answer)
            {
                if (report != null)
                    yield return Root.Notice(Words.Of(World, Texts.Btl.NotHeardYet));
                ShowParts();
                // Another fight would take the place of the one that waits at home.
                if (onAgain != null)
                {
                    onNext = () => Root.ComeHome();
                    rematchButton.Owner.Active = false;
                }
                answers.Active = true;
                yield break;
            }
            // Whoever still learns goes straight back to his lesson.
            if (!outcome!.IsWon && !UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial)
            {
                Leave(onNext);
                yield break;
            }
            var lists = Root.Run(
                Root.DownloadStoryInfoList(StoryFunction.Mine.GetNumber(stage.story_master_id)?.storyType ?? StoryType.Main)
            );
            Root.NoteCapped(Gains);
            yield return SceneRoot.NoteOffers(answer.ConditionStoryShopItemEndTime);
            yield return Tell(answer);
            yield return Root.ItemGetProc(ItemParameter.TAG_STORY_REWARD, isShown: true);
            yield return Root.ItemGetProc(ItemParameter.TAG_CHALLENGE_REWARD, isShown: true);
            if (answer.QuibGainInfo.ResultCode == CoinsAtLimit)
                yield return Root.Notice(
                    Words.Of(World, Kind.COM, WentToGifts, UserDataRoot.Instance.ItemParameter.GetItemName(ItemCategory.Type.QUIB, 0))
                );
            yield return ShowNewForm();
            yield return lists;
            ShowAnswers();
        }
    }

    /// <summary>First whom it has changed, then what it has brought, then what of the stage is done. A touch hurries on what is running.</summary>
    private IEnumerator Tell(GetResultStoryBattleResponse answer)
    {
        var steps = answer
            .FriendshipPoint.SelectMany(
                static friend => Friendship.Reached(DataBaseRoot.Original, friend),
                static (friend, step) => (Fighter: (int)friend.CharacterId, Step: step)
            )
            .ToArray();
        var tasks = Tasks();
        challengeItems.Show(tasks);
        ShowParts();
        var learning = podium.Tell(
            Gains,
            answer.FriendshipPoint,
            steps.ToLookup(static reached => reached.Fighter, static reached => reached.Step)
        );
        rewardItemScrollList.Show(Things(answer), Words.Of(World, Texts.Btl.NothingFound));
        var show = new ResultShow(this);
        if (outcome!.IsWon)
        {
            World.FindService<ISystemSound>()?.Play(RewardsCame);
            podium.Cheer();
            yield return show.Run(UnitExpElement.Step(learning));
        }
        if (quib.Owner.Active)
        {
            quib.Play("come");
            World.FindService<ISystemSound>()?.Play(SystemSound.sys_count_up);
            yield return show.Run(
                new ResultShow.Step(done => quibText.Play(0, CoinsGained, done, CountTime), () => quibText.Setting(CoinsGained))
            );
        }
        if (rewardItemScrollList.Owner.Active)
            yield return show.Run(rewardItemScrollList.Step());
        yield return show.Run(challengeItems.Step());
        if (tasks is [.., { IsNew: true }])
            podium.Cheer();
        yield return BattleResultFriendshipUp.Celebrate(Root, answer.FriendshipPoint);
    }

    private IReadOnlyList<RewardIconParam> Things(GetResultStoryBattleResponse answer)
    {
        (RewardItemType Why, IEnumerable<RewardResult> Rewards)[] rewards =
        [
            (RewardItemType.First, answer.StoryBattleFirstReward.Rewards),
            (RewardItemType.LimitedTime, answer.StoryBattleBasicExReward.Rewards),
            (RewardItemType.Normal, answer.StoryBattleBasicReward.Rewards.Concat(FriendsGifts)),
        ];
        var things = rewards
            .SelectMany(static group => group.Rewards.Where(static reward => !reward.IsCoins()).Things(group.Why))
            .Concat(
                TasksGifts
                    .Where(static gift => gift.ItemType != ItemCategory.Type.QUIB)
                    .Select(static gift => new RewardIconParam(
                        RewardItemType.Normal,
                        new ItemParamData(gift.ItemType, gift.ItemId, gift.Count)
                    ))
            )
            .Together();
        things.Select(static thing => thing.itemParam).MarkBonus(answer.RewardItemBonusInfo.Concat(answer.ExRewardItemBonusInfo));
        return things;
    }

    /// <summary>She wears it from now on; the player can change it back.</summary>
    private IEnumerator ShowNewForm()
    {
        if (newForm == null)
            yield break;
        yield return (HeroLook.Now with { Form = newForm.form_change_id }).Save(static () => { });
        yield return Root.Open<GreatMoment>(moment =>
            moment.Setting(
                Words.Of(World, Kind.COM, newForm.change_text_id),
                Words.Of(World, Kind.COM, ChangesOnHerPage),
                // With something to look at the moment stays until the player has read it.
                things: [new(ItemCategory.Type.FORM_CHANGE, newForm.form_change_id, 1)],
                fighters: [new(CharacterID.Ondri_01_9000)],
                place: MomentPlace.Gate
            )
        );
    }

    /// <summary>On, as the device's way back does, too.</summary>
    protected override void GoBack()
    {
        if (answers.Active)
            Leave(onNext);
    }

    private IEnumerator Again()
    {
        if (answers.Active && onAgain != null)
            yield return onAgain();
    }

    /// <param name="way">Nobody has named one when no battle led here.</param>
    private void Leave(Action? way)
    {
        answers.Active = false;
        if (way == null)
            Root.Back();
        else
            way();
    }

    private IReadOnlyList<TaskNews> Tasks()
    {
        if (
            stage == null
            || outcome is not { IsWon: true }
            || report?.Answer is not { } answer
            || DataBaseRoot.Original.story_challenge_master.GetData(stage.story_challenge_master_id) is not { } row
        )
            return [];
        return TaskNews.Between(
            World,
            new StoryFunction.ChallengeProgress(row, answer.StoryModeStatus.BeforeChallengeDetailIdList.ToString()),
            new StoryFunction.ChallengeProgress(row, answer.StoryModeStatus.CurrentChallengeDetailIdList.ToString())
        );
    }

    /// <summary>Everything has its place from the beginning, so that nothing jumps while the page fills.</summary>
    private void ShowParts()
    {
        var isTold = hasBegun && report?.Answer != null;
        waiting.Active = !hasBegun;
        podium.Owner.Active = outcome != null && (isTold || !hasBegun);
        podium.ShowWords(isTold && outcome is { IsWon: true });
        sky.Active = podium.Owner.Active && outcome is { IsWon: true };
        rewardItemScrollList.Owner.Active = isTold;
        quib.Owner.Active = isTold && CoinsGained > 0;
        quib.Play("wait");
        challengeItems.Owner.Active &= isTold;
        // Fingers that still fight, or hurry on what is told, open nothing.
        answers.Active = rewardItemScrollList.Owner.Get<CanvasGroup>()!.BlocksTouches = false;
        Arrange();
    }

    private void ShowAnswers()
    {
        answers.Active = rewardItemScrollList.Owner.Get<CanvasGroup>()!.BlocksTouches = true;
        var start = StoryFunction.Mine.GetStartType(stage!.story_master_id);
        // Old stages open together with a mode that the list is still to announce.
        rematchButton.Owner.Active = onAgain != null && start != StoryFunction.StartType.TooEarly;
        var staysHere = outcome is { IsWon: false } && start == StoryFunction.StartType.Open;
        nextWords.Show(staysHere ? Texts.Btl.ToTheStage : Texts.Btl.Continue);
        if (start == StoryFunction.StartType.Open)
            rematchButton.Active(isForce: true);
        else
            rematchButton.Disable(isForce: true);
        Arrange();
    }
}
