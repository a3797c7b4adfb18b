using Vortan.Api;
using Vortan.Game.Avatar;
using Vortan.Game.Battle;
using Vortan.Game.Items;
using Vortan.Game.Moments;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Vortan.Rules;

namespace Vortan.Game.Results;

/// <summary>What a battle of a story brought: first experience, friendship, coins and things, then the stage's tasks.</summary>
public sealed class BattleResultStory(PageFrame frame) : MenuPage(frame), IGoesOn
{
    private const int CoinsAtLimit = 11007,
        Coins = 9029,
        RewardsCame = 555,
        ChangesOnHerPage = 7017;
    private const float CountTime = .8f;

    private sealed record StageTask(string Name, ItemParamData Reward, bool IsDone, bool IsNew);

    /// <summary>What may help somebody who has lost.</summary>
    private sealed record Advice(string Sign, string Title, string Why, Func<IEnumerator> Way);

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
    public required SceneObject quib { get; init; }
    public required TextCountUp quibText { get; init; }

    /// <summary>What of the coins came once only, and what the party's abilities added.</summary>
    public required Text quibBonusText { get; init; }
    public required LootSpread rewardItemScrollList { get; init; }
    public required ThingList<object> challengeItems { get; init; }

    /// <summary>What may help after a defeat, and its heading.</summary>
    public required ThingList<object> advices { get; init; }
    public required SceneObject help { get; init; }
    public required SceneObject answers { get; init; }
    public required ButtonExpansion rematchButton { get; init; }

    private bool isAtTasks;

    /// <summary>Nothing was won, so there is room for advice.</summary>
    private bool IsAdvised => outcome is { IsWon: false } && report?.Answer != null && !Rewards.Any();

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
    private long CoinsGained => (report?.Answer?.QuibGainInfo.QuibExpect ?? 0) + Rewards.Coins();

    [Screen("BattleResultStory")]
    private static SceneObject View(UiKit ui)
    {
        BattleResultStory page = null!;
        var waiting = ui.Node(
            "waiting",
            1024,
            360,
            UiKit.At(ui.FlyingKite(), .5f, .5f),
            UiKit.At(ui.Label(Texts.Onl.Counting, Style.Cell, Tint.White, 900, Align.Center), .5f, 0, 0, 20)
        );
        var podium = Podium.Build(ui);
        var coins = ui.CountUp(0, new TextStyle(64, 900) { Lean = .16f }, Tint.Gold, 560, Align.Right, "+{0:N0}");
        var bonus = ui.Label("", Style.Caption, Tint.White, 380);
        bonus.Overflow = Overflow.Fit;
        var purse = ui.Surface(
            Surfaces.Glass(),
            1024,
            104,
            UiKit.TopLeft(ui.Label(Texts.Btl.CoinsGained, Style.Cell, Tint.White, 200), 36, 28),
            UiKit.TopLeft(bonus, 190, 38),
            UiKit.TopLeft(coins, 428, 14)
        );
        var rewards = LootSpread.Build(ui);
        var tasks = ui.Rows<object>(static (task, row) => Show((StageTask)task, row), height: 118);
        var help = ui.Heading(Texts.Btl.WhatHelps, 1024);
        var advices = ui.Rows<object>(
            static (thing, row) =>
            {
                var advice = (Advice)thing;
                row.Show(advice.Title, advice.Why)
                    .Picture(icon => icon.ShowPainted(FrameIcon.Ground(icon.size, (Tint.Night500, Tint.Night700), advice.Sign)));
            },
            press: thing =>
            {
                if (page.answers.Active)
                    page.Run(((Advice)thing).Way());
            },
            height: 200
        );
        var again = ui.Button(Texts.Btl.Again, ButtonLook.Light, 330, 112, "swap");
        var next = ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 658, 112, "next");
        again.onClick += () => page.Run(page.Again());
        next.onClick += () => page.GoBack();
        var answers = ui.Answers(again, next);
        var dawn = Surfaces.Paint("dawn", 1080, 1920, default, 0, static (p, _) => p.Dawn());
        var sky = ui.Node("sky", 0, 0, ui.Backdrop(dawn), Shade(ui));
        sky.Rect.Stretch();
        return ui.Page(
            [ui.Backdrop(Surfaces.Paint("indoors", 1080, 1920, default, 0, (p, _) => p.Indoors())), sky],
            PageKind.Actions,
            "",
            frame =>
                page = new BattleResultStory(frame)
                {
                    waiting = waiting,
                    sky = sky,
                    podium = podium,
                    quib = purse.Owner,
                    quibText = coins,
                    quibBonusText = bonus,
                    rewardItemScrollList = rewards,
                    challengeItems = tasks,
                    advices = advices,
                    help = help,
                    answers = answers,
                    rematchButton = again,
                    isCheckReturnTitle = false,
                },
            [waiting, podium, purse, rewards, tasks, help, advices, ui.Node("foot", 1024, 112, UiKit.At(answers, .5f, .5f))]
        );
    }

    /// <summary>Below the fighters it is dark, so that gold and words shine.</summary>
    private static Image Shade(UiKit ui)
    {
        const int Height = 1230,
            Fades = 330;
        var shade = ui.Picture(
            Surfaces.Paint(
                "spoils ground",
                8,
                Height,
                default,
                0,
                static (p, r) =>
                {
                    p.Box(r.Left, r.Top, r.Width, Fades, (Tint.Night600, Tint.Night700), 0, .94f);
                    p.Box(r.Left, r.Top + Fades, r.Width, Height - Fades, (Tint.Night700, Tint.Night900), .94f);
                }
            )
        );
        var place = shade.Owner.Rect;
        (place.AnchorMin, place.AnchorMax) = (default, new(1, 0));
        (place.SizeDelta, place.AnchoredPosition) = (new(0, Height), new(0, Height / 2));
        return shade;
    }

    /// <param name="report">May still be under way.</param>
    /// <param name="newForm">The hero has won it there.</param>
    /// <param name="onAgain">Begins the same battle once more, or comes back when the player changes his mind.</param>
    public void Setting(
        story_master.Data stage,
        BattleOutcome outcome,
        BattleReport<GetResultStoryBattleResponse> report,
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

    /// <summary>The player's own come first; whoever the stage has lent stands beside them.</summary>
    private IReadOnlyList<int> Fighters()
    {
        var own = Gains.Select(static gain => (int)gain.Id).ToArray();
        var team = outcome?.Manager?.playerTeam.teamInfo.battleCharacters.Select(static fighter => (int)fighter.character_id) ?? [];
        return [.. own, .. team.Except(own)];
    }

    private List<ExperienceInfo> Gains => report?.Answer?.StoryBattleBasicReward.ExperienceInfoList ?? [];

    /// <summary>They come while the page is still covered.</summary>
    protected override IEnumerator Load()
    {
        if (outcome != null)
            yield return podium.Come(Fighters());
    }

    protected override void Show()
    {
        var stories = StoryFunction.Mine;
        if (stage != null && stories.GetNumber(stage.story_master_id) is { } number)
        {
            var tasks = Tasks().SkipLast(1).ToArray();
            Title = stories.GetEpisodeTitleName(number);
            Count = StoryWords.Line(
                stories.GetEpisodeNumberName(number),
                stories.GetDifficultyName(number.difficulty),
                tasks.Length > 0 ? Words.Of(World, Texts.Btl.TasksDone, tasks.Count(static task => task.IsDone), tasks.Length) : ""
            );
        }
        if (!hasBegun)
            Turn(isAtTasks: false);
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
                Turn(isAtTasks: false);
                answers.Active = true;
                Arrange();
                yield break;
            }
            yield return Root.DownloadStoryInfoList(StoryFunction.Mine.GetNumber(stage.story_master_id)?.storyType ?? StoryType.Main);
            // Whoever still learns goes straight back to his lesson.
            if (!outcome!.IsWon && !UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial)
            {
                Leave(onNext);
                yield break;
            }
            Show();
            Turn(isAtTasks: false);
            Root.NoteCapped(Gains);
            Root.NoteOffers(answer.ConditionStoryShopItemEndTime);
            var learning = podium.Tell(Gains, answer.FriendshipPoint);
            RewardIconParam[] found = [.. Found(RewardItemType.Normal, answer.StoryBattleBasicReward.Rewards)];
            found.Select(static reward => reward.itemParam).MarkBonus(answer.RewardItemBonusInfo);
            RewardIconParam[] extras = [.. Found(RewardItemType.LimitedTime, answer.StoryBattleBasicExReward.Rewards)];
            extras.Select(static reward => reward.itemParam).MarkBonus(answer.ExRewardItemBonusInfo);
            rewardItemScrollList.Show(
                [.. Found(RewardItemType.First, answer.StoryBattleFirstReward.Rewards), .. extras, .. found],
                Words.Of(World, Texts.Btl.NothingFound)
            );
            if (IsAdvised)
                advices.Show(Advices());
            quibBonusText.Content = ExtraCoins(answer);
            if (outcome.IsWon)
            {
                World.FindService<ISystemSound>()?.Play(RewardsCame);
                podium.Cheer();
            }
            // First whom it has changed, then what it has brought.
            yield return new ResultShow(this).Run(UnitExpElement.Step(learning));
            yield return UnitExpElement.Celebrate(Root, learning);
            foreach (var friend in answer.FriendshipPoint)
                if (Friendship.Reached(DataBaseRoot.Original, friend) is { Count: > 0 } steps)
                    yield return Root.Open<BattleResultFriendshipUp>(dialog => dialog.Setting(friend.CharacterId, steps));
            var counted = World.Clock.Time;
            if (quib.Active)
            {
                quibText.Play(0, CoinsGained);
                counted += CountTime;
            }
            yield return new ResultShow(this).Run(rewardItemScrollList.Step());
            // A touch that came for the last things must not turn the page on them.
            yield return Wait.Until(() => World.Clock.Time >= counted);
            yield return Root.ItemGetProc(ItemParameter.TAG_STORY_REWARD, isShown: true);
            if (answer.QuibGainInfo.ResultCode == CoinsAtLimit)
                yield return Root.Notice(
                    Words.Of(World, Kind.COM, Coins, UserDataRoot.Instance.ItemParameter.GetItemName(ItemCategory.Type.QUIB, 0))
                );
            if (!HasTaskPage)
                yield return ShowNewForm();
            yield return FirstTutorial.ExplainResult();
            ShowAnswers();
        }
    }

    private string ExtraCoins(GetResultStoryBattleResponse answer)
    {
        var first = answer.StoryBattleFirstReward.Rewards.Coins();
        var (bonus, words) = (answer.QuibGainInfo.QuibExpect - answer.QuibGainInfo.QuibBase, new List<string>());
        if (first > 0)
            words.Add(Words.Of(World, Texts.Btl.FirstCoins, Numbers.Grouped(first)));
        if (bonus > 0)
            words.Add(Words.Of(World, Texts.Btl.BonusCoins, Numbers.Grouped(bonus)));
        return string.Join("   ", words);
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
                fighters: [new(CharacterID.Ondri_01_9000)]
            )
        );
    }

    private static IEnumerable<RewardIconParam> Found(RewardItemType why, IEnumerable<RewardResult> rewards) =>
        rewards
            .Where(static reward => !reward.IsCoins())
            .Select(reward => new RewardIconParam(
                why,
                new ItemParamData((ItemCategory.Type)reward.Item.CategoryId, reward.Item.ItemId, reward.Item.ItemCount)
            ));

    /// <summary>On, as the device's way back does, too.</summary>
    protected override void GoBack()
    {
        if (!answers.Active)
            return;
        if (!isAtTasks && HasTaskPage)
            Run(ShowTasks([.. Tasks()]));
        else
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

    /// <summary>Only what this fight has fulfilled is worth a page. Whoever is still to learn what tasks are sees it once.</summary>
    private bool HasTaskPage => Tasks().Any(static task => task.IsNew) || FirstTutorial.ExplainsTasks && Tasks().Any();

    /// <summary>A stage whose tasks were all done before has nothing more to tell.</summary>
    private IEnumerable<StageTask> Tasks()
    {
        if (
            stage == null
            || outcome is not { IsWon: true }
            || report?.Answer is not { } answer
            || DataBaseRoot.Original.story_challenge_master.GetData(stage.story_challenge_master_id) is not { } row
        )
            yield break;
        var before = new StoryFunction.ChallengeProgress(row, answer.StoryModeStatus.BeforeChallengeDetailIdList.ToString());
        var after = new StoryFunction.ChallengeProgress(row, answer.StoryModeStatus.CurrentChallengeDetailIdList.ToString());
        if (before.isAllClear)
            yield break;
        foreach (var (was, task) in before.infoList.Zip(after.infoList))
            if (task.id >= 0)
                yield return new(
                    StoryFunction.Mine.GetChallengeName(task.id, task.param1, task.param2),
                    task.rewardItem,
                    task.isClear,
                    task.isClear && !was.isClear
                );
        yield return new(Words.Of(World, Texts.Btl.AllTasks), after.infoList[^1].rewardItem, after.isAllClear, after.isAllClear);
    }

    private IEnumerator ShowTasks(IReadOnlyList<StageTask> tasks)
    {
        Turn(isAtTasks: true);
        // What is new comes first, then what is left to do. The prize for all of them stands below them.
        challengeItems.Show(
            tasks.OrderBy(task =>
                task.IsNew ? 0
                : task == tasks[^1] ? 3
                : task.IsDone ? 2
                : 1
            )
        );
        podium.Cheer();
        if (tasks[^1].IsNew)
            yield return Root.Open<BattleResultChallengeComplete>(dialog => dialog.Setting(tasks[^1].Reward, isFirstReward: false));
        yield return Root.ItemGetProc(ItemParameter.TAG_CHALLENGE_REWARD, isShown: true);
        yield return ShowNewForm();
        yield return FirstTutorial.ExplainResult(challengeItems.Owner.Rect);
        ShowAnswers();
    }

    private static void Show(StageTask task, RowCell row)
    {
        row.Show(task.Name, "", task.IsDone ? Surfaces.Cell.Selected : Surfaces.Cell.Normal)
            .OnlyRead(true)
            .Picture(icon => icon.ShowItem(task.Reward));
        if (task.IsDone)
            row.Count(Words.Of(row.World, task.IsNew ? Texts.Btl.NewlyDone : Texts.Btl.DoneBefore));
    }

    private IEnumerable<Advice> Advices()
    {
        Advice Of(string sign, TextId title, TextId why, Func<IEnumerator> way) =>
            new(sign, Words.Of(World, title), Words.Of(World, why), way);
        yield return Of(
            "party",
            Texts.Btl.ChangeParty,
            Texts.Btl.ChangePartyWhy,
            () => BattleStartFlow.Follow(Root, BattleStartFlow.Result.PARTY_CHANGE, stage!.story_master_id)
        );
        yield return Of("up", Texts.Btl.GetStronger, Texts.Btl.GetStrongerWhy, () => Root.Visit("CharacterTop"));
    }

    private void Turn(bool isAtTasks)
    {
        this.isAtTasks = isAtTasks;
        waiting.Active = !hasBegun;
        podium.Owner.Active = hasBegun && report?.Answer != null;
        podium.ShowWords(!isAtTasks && outcome is { IsWon: true });
        sky.Active = podium.Owner.Active && outcome is { IsWon: true };
        rewardItemScrollList.Owner.Active = hasBegun && !isAtTasks && !IsAdvised;
        quib.Active = rewardItemScrollList.Owner.Active && CoinsGained > 0;
        challengeItems.Owner.Active = isAtTasks;
        advices.Owner.Active = help.Active = hasBegun && !isAtTasks && IsAdvised;
        answers.Active = false;
        Arrange();
    }

    private void ShowAnswers()
    {
        answers.Active = true;
        var start = StoryFunction.Mine.GetStartType(stage!.story_master_id);
        // Old stages open together with a mode that the list is still to announce.
        // Nobody may miss what his tasks have brought.
        var isLast = isAtTasks || !HasTaskPage;
        rematchButton.Owner.Active = isLast && onAgain != null && start != StoryFunction.StartType.TooEarly;
        if (start == StoryFunction.StartType.Open)
            rematchButton.Active(isForce: true);
        else
            rematchButton.Disable(isForce: true);
        Arrange();
    }
}
