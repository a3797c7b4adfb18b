/*
 * Builds and runs the page of one stage, from which the player fights it, settles it with
 * shortcuts or changes the party. Setting stores the stage's id, Load brings the story list up to
 * date, and Show looks up number and stage, on which nearly everything else here rests. DoneStart
 * then turns the player away from a closed event or prepares the scene before the fight. Both big
 * buttons go through StartBattleFlow, which hands a fight over to StoryBattle.
 */
using Vortan.Assets.Holders;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Game.Fighters;
using Vortan.Game.Growth;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Scenario;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Stories;

/// <summary>One stage before its battle: who waits there, what it asks for, what it gives, and who shall go.</summary>
public sealed partial class StoryDetail(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// The tab numbers follow the order in which View names the tabs to ui.TabGroup. They also pick
    /// the tab button that carries the task count, so both places must change together.
    /// </summary>
    private const int Enemies = 3,
        FeaturedTab = 0,
        RewardTab = 1,
        TaskTab = 2;

    /// <summary>Something to know about the stage.</summary>
    /// <param name="More">Tells more when it is touched.</param>
    private sealed record Fact(string Title, string Words, Action? More = null);

    /// <summary>
    /// Stays 0 until Setting is called; Behind then opens the plain story list instead of the place
    /// of a stage.
    /// </summary>
    private int storyMasterId;

    /// <summary>How the box for the level limit stands whenever the page opens.</summary>
    private bool isLevelLimit;
    /// <summary>
    /// Fetched anew by each Show and unset before the first one. Load and Behind therefore ask
    /// StoryFunction.Mine themselves.
    /// </summary>
    private StoryFunction stories = null!;
    /// <summary>
    /// Null until Show has found the stage. DoneStart and the stamina listener test it before they
    /// use the other fields.
    /// </summary>
    private StoryFunction.Number? number;
    /// <summary>
    /// Set together with number, so it can be used wherever number isn't null.
    /// </summary>
    private story_master.Data stage = null!;

    public required FrameIcon[] enemyIcons { get; init; }
    public required Text totalPowerText { get; init; }
    public required Text limitText { get; init; }
    public required WindSigns favoriteAttributes { get; init; }
    public required CheckBoxExpansion playDemoCheck { get; init; }
    public required CheckBoxExpansion levelLimitCheckBox { get; init; }
    public required TabButtonGroup tabGroup { get; init; }
    public required UIStoryPanelChallenge challenge { get; init; }
    /// <summary>
    /// Holds Fact rows, but as objects: Fact is private, and C# doesn't let a public property
    /// expose a private type. View casts them back.
    /// </summary>
    public required ThingList<object> facts { get; init; }
    public required ThingList<RewardIconParam> rewards { get; init; }
    public required ThingList<TaskLine> tasks { get; init; }
    public required PartyBase partyDetail { get; init; }
    public required Text partyName { get; init; }
    public required ButtonExpansion skipButton { get; init; }
    public required Text skipWords { get; init; }
    public required ButtonExpansion battleButton { get; init; }
    public required Text battleWords { get; init; }

    /// <summary>
    /// Made anew at each reading, with the box as it stands at that moment. A hidden box counts as
    /// off even when it is checked, which matters because ShowLevelLimit can check it on a stage
    /// that has no level limit.
    /// </summary>
    private StoryBattle Battle => new(Root, stage) { IsLevelLimit = levelLimitCheckBox is { Owner.Active: true, Checked: true } };

    /// <summary>The list opens where this stage stands, also after battles.</summary>
    protected override BackSceneInfo Behind =>
        storyMasterId > 0 && StoryFunction.Mine.GetNumber(storyMasterId) is { } place && EpisodeRows.ScreenOf(place) is { } own ? own
        : Master.story_master.GetData(storyMasterId) is { } row ? BackSceneInfo.To<StoryList>(list => list.Setting(row))
        : BackSceneInfo.To<StoryList>();

    [Screen("StoryDetail")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned when ui.Page calls the factory at the end. The handlers capture the variable,
        // so they must not run before that.
        StoryDetail screen = null!;
        FrameIcon[] enemies = [.. Enumerable.Range(0, Enemies).Select(_ => ui.FrameIcon(176))];
        var power = ui.Label("", Style.Number, Tint.White, 360, Align.Right);
        power.Overflow = Overflow.Fit;
        var limit = ui.Label("", Style.Caption, Tint.Gold, 360, Align.Right);
        var scenes = ui.Check(Texts.Com.ReplayScenes, size: 52);
        scenes.CheckBoxChanged += isOn =>
        {
            StoryScenes.Of(ui.World).Choose(screen.storyMasterId, isOn);
            // Facts has a row for the scene before the fight, so a visible list is made again
            // after the choice. A hidden one needs nothing, as ShowTab fills it when its tab is
            // opened.
            if (screen.facts.Owner.Active)
                screen.facts.Update(screen.Facts());
        };
        var winds = WindSigns.Make(ui, 52, Texts.Dop.WeakTo);
        // Three icons of 176, placed 192 apart, end at 2 * 192 + 176 = 560 and so fit the node of
        // 568. The scenes box is placed by its own width, so its right edge stays at 990 whatever
        // the length of its words.
        var opponents = ui.Surface(
            Surfaces.Glass(),
            1024,
            284,
            UiKit.TopLeft(
                ui.Node("enemies", 568, 176, [.. enemies.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, i * 192, 0))]),
                28,
                24
            ),
            UiKit.TopLeft(ui.Label(Texts.Str.StrengthThere, Style.Caption, Tint.Mist, 360, Align.Right), 630, 20),
            UiKit.TopLeft(power, 630, 54),
            UiKit.TopLeft(limit, 630, 122),
            UiKit.TopLeft(winds, 28, 214),
            UiKit.TopLeft(scenes, 990 - scenes.Owner.Rect.Width, 214)
        );
        var sync = ui.Check(Texts.Str.SameLevel, size: 52);
        var tabs = ui.TabGroup(1024, 84, Texts.Str.StageTab, Texts.Str.RewardTab, Texts.Str.TaskTab);
        // On the tab, so that it is always seen.
        var challenge = UIStoryPanelChallenge.Make(ui);
        UiKit.TopLeft(challenge, 272, 22).SetParent(tabs.tabButtons[TaskTab].Owner);
        // A touch on a fact without More does nothing; Show also marks such a row as one to read.
        var facts = ui.Rows<object>(
            (thing, row) => Show((Fact)thing, row),
            press: static thing => ((Fact)thing).More?.Invoke(),
            height: 130
        );
        var rewards = ui.Icons<RewardIconParam>(static (reward, icon) => icon.ShowReward(reward), areNamed: true);
        var tasks = ui.Rows<TaskLine>(TaskLine.Show, height: 96);

        var before = ui.IconButton("back", size: 84);
        var after = ui.IconButton("next", size: 84);
        var name = ui.Label("", Style.Cell, Tint.White, 568, Align.Center);
        name.Overflow = Overflow.Fit;
        var edit = ui.Button(Texts.Cha.Edit, ButtonLook.Light, 230, 84, "party");
        var bar = ui.Node(
            "party bar",
            1024,
            84,
            UiKit.TopLeft(before, 0, 0),
            UiKit.TopLeft(name, 96, 16),
            UiKit.TopLeft(after, 676, 0),
            UiKit.TopLeft(edit, 794, 0)
        );
        // A touch on any fighter opens the whole party for editing, while dress needs the place to
        // find out which fighter is meant.
        var party = ui.PartyRow(
            press: _ => screen.EditParty(),
            turn: step => screen.TurnParty(step),
            dress: place => screen.Run(screen.Root.DressParty(Player.party.activePartyIndex, screen.partyDetail.icons[place].characterId))
        );
        // The label comes out separately because ShowSkip rewrites it with the number of tickets
        // or the reason for the lock.
        var skip = ui.Button(ui.Of(Texts.Str.Shortcuts, 10), out var skipWords, ButtonLook.Light, 420, 112, "fast");
        var battle = ui.Button(ui.Of(Texts.Str.FightFor, 10), out var battleWords, ButtonLook.Primary, 584, 112, "duel");
        skip.SetPaying();
        foreach (var words in new[] { skipWords, battleWords })
            words.Overflow = Overflow.Fit;
        before.onClick += () => screen.TurnParty(-1);
        after.onClick += () => screen.TurnParty(1);
        edit.onClick += () => screen.EditParty();
        skip.onClick += () =>
        {
            // The lock is tested first, so a player without tickets on a locked stage hears about
            // the stage and not about the tickets. Null means that nothing stands in the way. The
            // cast gives the whole expression a nullable type.
            var refusal =
                skip.isLock ? Texts.Str.MasterFirst
                : Things.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0) == 0 ? Texts.Str.NoShortcuts
                : (TextId?)null;
            screen.Run(refusal is { } words ? screen.Root.Notice(words) : screen.StartBattleFlow(isTicket: true));
        };
        battle.onClick += () => screen.Run(screen.StartBattleFlow(isTicket: false));
        return ui.Page(
            PageKind.Actions,
            "",
            frame =>
                screen = new StoryDetail(frame)
                {
                    bgmState = (int)MenuSounds.BgmState.Skip,
                    enemyIcons = enemies,
                    totalPowerText = power,
                    limitText = limit,
                    favoriteAttributes = winds,
                    playDemoCheck = scenes,
                    levelLimitCheckBox = sync,
                    tabGroup = tabs,
                    challenge = challenge,
                    facts = facts,
                    rewards = rewards,
                    tasks = tasks,
                    partyDetail = party,
                    partyName = name,
                    skipButton = skip,
                    skipWords = skipWords,
                    battleButton = battle,
                    battleWords = battleWords,
                },
            opponents,
            sync,
            tabs,
            facts,
            rewards,
            tasks,
            bar,
            party,
            ui.Row(20, skip, battle)
        );
    }

    /// <param name="isLevelLimit">Whether the last fight kept the stage's level limit. Null leaves it as it was.</param>
    public void Setting(int storyMasterId, bool? isLevelLimit = false) =>
        (this.storyMasterId, this.isLevelLimit) = (storyMasterId, isLevelLimit ?? this.isLevelLimit);

    /// <summary>The event waits for something that the player doesn't have.</summary>
    private bool IsClosed =>
        number is { storyType: StoryType.Event }
        && stories.GetPlayableType(number.partId) == StoryFunction.PlayableType.NotArchivedSpecialCondition;

    protected override void OnCreate()
    {
        base.OnCreate();
        tabGroup.SetOnTabChangeEvent(_ => ShowTab());
        // Stamina can come with shortcuts.
        PlayerEvents.Current.On(
            this,
            (StaminaChanged _) =>
            {
                // Stamina can change before Show has found the stage, and ShowSkip needs both
                // number and stories.
                if (number != null)
                    ShowSkip();
            }
        );
    }

    /// <summary>
    /// Sets the first tab and the level limit box from the values of this opening. ShowLevelLimit
    /// may still overrule the box when Show runs.
    /// </summary>
    protected override IEnumerator Load()
    {
        tabGroup.Setup(FeaturedTab);
        levelLimitCheckBox.SetupCheckBox(isLevelLimit);
        // A stage that isn't known yet is taken for one of the main story. While stories are
        // closed, the page goes on with what is known instead of leading the player home.
        yield return Root.DownloadStoryInfoList(
            StoryFunction.Mine.GetNumber(storyMasterId)?.storyType ?? StoryType.Main,
            isMaintenanceSkip: true
        );
        // Looks the number up again, as the download may have brought it. If there still is none,
        // the menu's music plays.
        General.Sounds.PlayStoryMusic(StoryFunction.Mine.GetNumber(storyMasterId));
    }

    /// <summary>The scene before the fight isn't needed any more.</summary>
    protected override void GoBack()
    {
        AssetHolderRoot.Instance.StoryDemoLoader.ReleaseStoryDemoAll();
        base.GoBack();
    }

    /// <summary>The first stage that opens without the guide shows what a battle costs, and how it begins.</summary>
    protected override IEnumerator TutorialProc()
    {
        // The hint about stamina belongs to the first story lesson; the hint to tap the button
        // follows in every case. Its last argument turns true once a scene is opening or the next
        // scene is a different one. The button's place is passed as a function, so it is read when
        // asked for.
        if (FirstTutorial.Stage == Group.STORY1)
            yield return TutorialFunction.PlayNaviAndMask(Texts.Trl.BattlesCostStamina, PositionType.Center, () => battleButton.Owner.Rect);
        yield return TutorialFunction.PlayNaviAndMask(
            Texts.Trl.ReadyTapFight,
            () => battleButton.Owner.Rect,
            PositionType.Center,
            () => Root.isOpenSceneNow || Root.nextSceneTag != sceneTag
        );
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // Show found no such stage, so there is nothing to announce or prepare.
            if (number == null)
                yield break;
            if (IsClosed)
            {
                // Show has hidden the contents of a closed event, so after the dialog the player
                // is taken to the list of events. The steps end there: the stage isn't reported as
                // seen, and no scene is prepared.
                yield return Root.Open<StorySpecialConditionsNotAchieved>(dialog => dialog.Setup(number.partId));
                Root.Open<StoryList>(static list => list.Setting(StoryType.Event));
                yield break;
            }
            PlayerEvents.Current.Raise(new StageSeen(storyMasterId));
            // The scene before the fight comes while the player still reads and chooses; that of another stage is not needed any more.
            var (scenes, scene) = (AssetHolderRoot.Instance.StoryDemoLoader, StoryScenes.Of(World).Before(stage));
            // Scenes are released when the wanted one isn't among them. Coming back to the same
            // stage thus keeps what is already loaded.
            if (!scenes.IsLoadedStoryDemo(scene))
                scenes.ReleaseStoryDemoAll();
            scenes.Prepare(scene);
            yield return Root.CappedProc();
        }
    }

    protected override void Show()
    {
        stories = StoryFunction.Mine;
        // Both the number and the master row are needed. If either is lacking, the fields keep
        // their last values, which on a first showing leaves number null.
        if (stories.GetNumber(storyMasterId) is not { } place || Master.story_master.GetData(storyMasterId) is not { } row)
            return;
        (number, stage) = (place, row);
        // Of a closed event, only the dialog about it is seen.
        ShowContents(!IsClosed);
        // Number and stage are already set here, because IsClosed reads the number and DoneStart
        // passes it to the dialog.
        if (IsClosed)
            return;
        var heading = stories.GetHeading(number);
        Title = heading;
        // Outside the main story, the part's title is left out when the heading already says the
        // same, and the episode's number stands alone.
        var where =
            number.storyType == StoryType.Main
                ? stories.GetStoryTitle(number)
                : StoryWords.Line(
                    stories.GetPartTitleName(number) is var part && part != heading ? part : "",
                    stories.GetEpisodeNumberName(number)
                );
        Count = StoryWords.Line(where, stories.GetDifficultyName(number.difficulty));
        // OpponentsOf has already dropped empty places and unknown ids, so the icons fill from the
        // left without gaps.
        var opponents = StoryBattle.OpponentsOf(stage).ToArray();
        for (var i = 0; i < enemyIcons.Length; i++)
        {
            // Switched both ways, since Show can run again for a stage with more opponents. With
            // one opponent, the second and third icons are hidden.
            enemyIcons[i].Owner.Active = i < opponents.Length;
            if (i < opponents.Length)
                enemyIcons[i]
                    .ShowFighter(
                        opponents[i].base_character_id,
                        opponents[i].story_character_level,
                        opponents[i].story_character_star,
                        opponents[i].attribute_id
                    )
                    .Explains(NpcTable.Story, opponents[i].story_character_id, opponents[i].form_id);
        }
        totalPowerText.Content = StoryWords.StrengthOf(World, stage);
        // Tells StoryScenes whether the player comes back from one of the two named screens or
        // enters in another way. This comes before the box, the facts and DoneStart ask
        // StoryScenes about this stage.
        StoryScenes.Of(World).Enter(storyMasterId, Root.IsReturning && Root.beforeSceneTag is "CharacterSelect" or "Select6_3");
        playDemoCheck.Owner.Active = StoryScenes.HasAny(stage);
        playDemoCheck.SetupCheckBox(StoryScenes.Of(World).IsPlayDemo(storyMasterId));
        limitText.Content = StoryWords.Line(
            new StoryListEpisodeDataHelper(stories).IsHighDifficulty(number) ? Words.Of(World, Texts.Str.Tough) : "",
            StoryWords.LimitsOf(World, stories.UsageOf(number).TodayWithinTotal())
        );
        favoriteAttributes.Show(stories.GetFavoriteAttributes(storyMasterId));
        // The cost comes from the same call that StoryBattle.Start uses when it asks for stamina,
        // so the button names what is then demanded.
        battleWords.Content = Words.Of(World, Texts.Str.FightFor, stories.GetCostStamina(number, stage));
        // A stage without tasks may have no progress at all, and counts as 0 of 0.
        var tasksDone = stories.GetChallengeProgress(storyMasterId);
        challenge.Setup(tasksDone?.clearCount ?? 0, tasksDone?.maxCount ?? 0, isViewChallengeCount: false);
        ShowSkip();
        ShowLevelLimit();
        // Comes before ShowParty, so that the row has its stage when it draws the fighters.
        partyDetail.SetPlace(stage);
        Arrange();
        ShowParty();
        // Fills the open list, for which number, stage and the choice of scenes must already be
        // settled.
        ShowTab();
    }

    private static long Tickets => Things.GetItemNum(ItemCategory.Type.SKIP_TICKET, 0);

    /// <summary>The number of shortcuts, or why the stage can't be settled with them.</summary>
    private void ShowSkip()
    {
        // The caller must have made sure of number: Show has just set it, and the stamina listener
        // checks it.
        var skip = stories.GetSkipType(number!);
        skipButton.Owner.Active = skip != StoryFunction.SkipType.NotOffered;
        if (skip == StoryFunction.SkipType.NotMastered)
        {
            // The locked button still takes touches, because its click handler reads isLock and
            // answers with a notice.
            skipButton.Disable(isForce: true, isRayActive: true, isLock: true);
            // A stage that is cleared but not mastered still has tasks open; any other has to be
            // won first.
            skipWords.Content = Words.Of(World, stories.IsCleared(storyMasterId) ? Texts.Str.TasksFirst : Texts.Str.ClearFirst);
        }
        else
        {
            // Also runs when shortcuts aren't offered. The button is hidden then, and a lock from
            // an earlier showing is taken off.
            skipButton.Active(isForce: true);
            skipWords.Content = Words.Of(World, Texts.Str.Shortcuts, Numbers.Grouped(Tickets));
        }
    }

    private IEnumerator StartBattleFlow(bool isTicket)
    {
        // CANCEL holds unless the flow reports something else, so a flow that ends without an
        // answer starts no battle.
        var (result, run) = (BattleStartFlow.Result.CANCEL, (SkipRun?)null);
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateStory(storyMasterId, isTicket, isLevelLimit: Battle.IsLevelLimit),
            flow => (result, run) = (flow.result, flow.RunOf(stage))
        );
        // The order decides. A finished run of shortcuts opens its result page whatever the result
        // says, then a lesson goes on with its own battle, then an ordinary battle begins.
        // Everything else, CANCEL included, goes to Follow.
        if (run != null)
            Root.Open<SkipTicketResult>(page => page.Setting(run));
        else if (result == BattleStartFlow.Result.BATTLE && isTaught)
            yield return new FirstTutorial(Root).Finish(FirstTutorial.Stage);
        else if (result == BattleStartFlow.Result.BATTLE)
            Battle.Begin();
        else
            BattleStartFlow.Follow(Root, result, storyMasterId);
    }

    /// <summary>The first time, it can't be switched off.</summary>
    private void ShowLevelLimit()
    {
        levelLimitCheckBox.Owner.Active = stories.IsLevelLimit(stage);
        // Once the lesson about the level limit is done, the box keeps the state that Load or the
        // player gave it. Before that it is checked and locked, even while hidden.
        if (Player.Tutorial.isStepClear(Step.LEVEL_SYNC_PLAY))
        {
            levelLimitCheckBox.Active(isForce: true);
            return;
        }
        levelLimitCheckBox.SetupCheckBox(true);
        levelLimitCheckBox.Disable(isForce: true);
    }

    /// <summary>
    /// Shows the list of the open tab and hides the other two. Just the visible one is filled, and
    /// anew each time, so a change made meanwhile appears when its tab is opened again.
    /// </summary>
    private void ShowTab()
    {
        facts.Owner.Active = tabGroup.currentIndex == FeaturedTab;
        rewards.Owner.Active = tabGroup.currentIndex == RewardTab;
        tasks.Owner.Active = tabGroup.currentIndex == TaskTab;
        Arrange();
        if (facts.Owner.Active)
            facts.Show(Facts());
        if (rewards.Owner.Active)
            rewards.Show(stories.GetRewards(storyMasterId), Words.Of(World, Texts.Str.NothingToWin));
        if (tasks.Owner.Active)
            tasks.Show(TaskLine.Of(stories.GetChallengeProgress(storyMasterId)), Words.Of(World, Texts.Str.NoTasks));
    }

    /// <summary>
    /// Made lazily, row by row, from the state at the time of reading. A row whose subject the
    /// stage lacks is left out, except that a stage without conditions for the party says that
    /// anyone may come.
    /// </summary>
    private IEnumerable<Fact> Facts()
    {
        // In the lesson about Finishers no one can be knocked out.
        var isFinisherLesson = storyMasterId == FirstTutorial.TUTORIAL2_STORY && !Player.Tutorial.isEndFirstTutorial;
        // The lesson replaces the stage's own goal by landing a Finisher. An empty goal gives no
        // row.
        if (
            (isFinisherLesson ? Words.Of(World, Texts.Str.LandFinisher) : stories.GetClearConditionName(storyMasterId)) is
            { Length: > 0 } goal
        )
            yield return new(Words.Of(World, Texts.Str.ToWin), goal);
        if (StoryBattle.AlliesOf(stage).ToArray() is { Length: > 0 } allies)
            yield return new(
                Words.Of(World, Texts.Btl.FightsBesideYou),
                Words.OfFighters(World, allies.Select(static ally => (int)ally.base_character_id))
            );
        // Whether the party fits is only told before the fight.
        if (stories.GetSortieData(storyMasterId) is { IsEmpty: false } sortie)
            foreach (var (title, words) in StoryWords.LinesOf(sortie))
                yield return new(title, words);
        else
            yield return new(Words.Of(World, Texts.Str.WhoMayCome), Words.Of(World, Texts.Str.AnyoneMayCome));
        // The one row with More: a touch opens the details about the favoured fighters.
        if (StageFavour.OfStory(storyMasterId) is { Count: > 0 } favours)
            yield return new(
                Words.Of(World, Texts.Str.StrongerHere),
                Words.OfFighters(World, favours.Select(static favour => favour.Fighter)),
                More: () => Root.Open<SpecialFeatureDialog>(dialog => dialog.Setting(SpecialFeatureDialog.Category.SpecialFeature, number!))
            );
        if (stories.IsLevelLimit(stage))
            yield return new(Words.Of(World, Texts.Str.SameLevel), stories.GetLevelLimitText(stage));
        if (stories.ExtraDropOf(stage.story_item_drop_table_win_id) is { } extra)
            yield return new(
                $"{Words.Of(World, Texts.Str.ForNow)}  {StoryWords.RestOf(World, Period.Of(extra.begin_date, extra.end_date).End)}",
                Words.Listed(
                    World,
                    StoryFunction
                        .GetRewardItemParamsByStoryItemDropEx(extra)
                        .Select(static item => Things.GetItemName(item.ItemType, item.ItemId))
                )
            );
        // Every type of story other than an event takes the bonuses of the main story.
        var mode = number!.storyType == StoryType.Event ? BuffFunction.GameMode.EventStory : BuffFunction.GameMode.MainStory;
        if (BuffFunction.GetBuffNameList(World, mode) is { Count: > 0 } bonuses)
            yield return new(Words.Of(World, Texts.Str.ForNow), Words.Listed(World, bonuses));
        // A negative number means that there is no scene to play before the fight, as in
        // StoryBattle.Begin.
        if (StoryScenes.Of(World).Before(stage) >= 0)
            yield return new(Words.Of(World, Texts.Str.Scene), Words.Of(World, Texts.Str.SceneFirst));
    }

    private static void Show(Fact fact, RowCell row) => row.Show(fact.Title, fact.Words).OnlyRead(fact.More == null);

    private void ShowParty()
    {
        partyName.Content = Player.party.Active.NameIn(World);
        partyDetail.Show(Player.party.Active);
    }

    private void TurnParty(int by)
    {
        // The active party changes first, because its name and then ShowParty read it. The name
        // changes at once, while the fighters are left to ShowParty, which is handed to the
        // turning animation.
        Player.party.Turn(by);
        partyName.Content = Player.party.Active.NameIn(World);
        partyDetail.turn.Play(by, ShowParty);
    }

    private void EditParty() => BattleStartFlow.OpenParty(Root, storyMasterId);
}
