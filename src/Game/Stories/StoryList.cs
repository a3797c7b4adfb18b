using System.Globalization;
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Menus;
using Vortan.Game.Missions;
using Vortan.Game.Shop;
using Vortan.Game.Tandem;
using Vortan.Game.Tower;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Stories;

/// <summary>The parts of the main story or the events of a tab, and the episodes of one of them: the next one stands first.</summary>
public sealed partial class StoryList(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    private const int AllParts = -1,
        LatestPart = -2,
        NoStage = -1;

    private StoryFunction stories = null!;
    private int partId = LatestPart;

    /// <summary>Of this stage's episode the list shows the chosen difficulty first.</summary>
    private int wanted = NoStage;

    /// <summary>The list of parts or events begins at the one that was opened last.</summary>
    private int openedLast = AllParts;
    private DifficultyType difficulty;

    /// <summary>The common giant, as the player last saw it. Its map tells what has happened since.</summary>
    private RaidBoss giant = RaidBoss.None;

    /// <summary>The screen of its own that shows the event where the player was.</summary>
    private BackSceneInfo? ownScreen;

    public required TabButtonGroup categories { get; init; }

    /// <summary>The tabs of the events, and the way to their missions.</summary>
    public required SceneObject categoryBar { get; init; }
    public required UIDifficultyTab difficulties { get; init; }

    /// <summary>The difficulties, and beside those of the main story the way to its past scenes.</summary>
    public required SceneObject difficultyBar { get; init; }
    public required ButtonExpansion archiveButton { get; init; }
    public required EventHeader header { get; init; }
    public required PartHeader partHeader { get; init; }

    /// <summary>From the episodes of the main story to its parts.</summary>
    public required ButtonExpansion partButton { get; init; }
    public required DopBannerObject dopBannerObject { get; init; }

    /// <summary>All parts or events in turn, while none is chosen.</summary>
    public required UICreativeBannerView topCreativeBanner { get; init; }
    public required ThingList<StoryListPart> parts { get; init; }
    public required ThingList<StoryListEpisode> episodes { get; init; }

    private static readonly TextId[] kinds = [Texts.Str.Trials, Texts.Str.Tales, Texts.Str.Harvests, Texts.Str.Specials];

    public StoryType storyType { get; private set; }

    /// <summary>The kind of events that the player chose last, also on another day.</summary>
    private static EventCategory category
    {
        get => Saved.storyCash.SelectEventCategory;
        set => Saved.storyCash.SetSelectEventCategory(value);
    }

    private bool IsPartList => partId == AllParts;

    public override string TutorialImageName =>
        (storyType, IsPartList) switch
        {
            (StoryType.Main, true) => "StoryList_1",
            (StoryType.Main, false) => "StoryList_10",
            (StoryType.Event, true) => "StoryList_2",
            (StoryType.Event, false) => "StoryList_20",
            _ => "",
        };

    [Screen("StoryList", "StoryTop")]
    private static SceneObject View(UiKit ui)
    {
        StoryList screen = null!;
        const int ArchiveWidth = 330,
            MissionWidth = 88,
            Gap = 14;
        var categories = ui.TabGroup(1024 - MissionWidth - Gap, 88, [.. kinds.Select(static kind => (Phrase)kind)]);
        var missions = ui.IconButton("mission", size: MissionWidth);
        missions.onClick += () => screen.Root.Open<MissionList>(static list => list.Setting(MissionType.Event));
        var categoryBar = ui.Node(
            "category bar",
            1024,
            88,
            UiKit.TopLeft(categories, 0, 0),
            UiKit.TopLeft(missions, 1024 - MissionWidth, 0)
        );
        var difficulties = ui.Difficulties(1024 - ArchiveWidth - Gap);
        var archive = ui.Button(ui.Of(Kind.GAME_MODE_NAME, (int)Unlock.STORY_ARCHIVE), ButtonLook.Light, ArchiveWidth, 88, "book");
        archive.onClick += () =>
        {
            var part = screen.partId;
            screen.Run(
                screen.Root.Enter<ArchiveList>(archive =>
                    archive.backSceneInfo = BackSceneInfo.To<StoryList>(list => (list.storyType, list.partId) = (StoryType.Main, part))
                )
            );
        };
        var bar = ui.Node("difficulty bar", 1024, 88, UiKit.TopLeft(difficulties, 0, 0), UiKit.TopLeft(archive, 1024 - ArchiveWidth, 0));
        var (header, partHeader) = (EventHeader.Build(ui), PartHeader.Build(ui));
        var allParts = ui.Button(Texts.Str.AllParts, ButtonLook.Light, 232, 76, "book");
        allParts.onClick += () => screen.Run(screen.Change(AllParts, isBack: true));
        UiKit.TopLeft(allParts, 396, 6).SetParent(partHeader.Owner);
        var tandem = DopBannerObject.Make(ui);
        var parts = ui.Things<StoryListPart>(() => StoryPartCell.Build(ui, i => screen.parts[i]), part => screen.Run(screen.Choose(part)));
        var episodes = ui.Rows<StoryListEpisode>(
            (episode, row) => row.Show(episode),
            episode => screen.Run(screen.Root.OpenEpisode(episode)),
            height: 168
        );
        // Keys begin at the lists, where the next episode stands first.
        parts.Owner.Add(new FirstFocus());
        episodes.Owner.Add(new FirstFocus());
        var banner = UICreativeBannerView.Build(ui);
        return ui.Page(
            [.. PageGround.Make(ui)],
            PageKind.Menu,
            Texts.Com.MainStory,
            frame =>
                screen = new StoryList(frame)
                {
                    categories = categories,
                    categoryBar = categoryBar,
                    difficulties = difficulties,
                    difficultyBar = bar,
                    archiveButton = archive,
                    header = header,
                    partHeader = partHeader,
                    partButton = allParts,
                    dopBannerObject = tandem,
                    parts = parts,
                    episodes = episodes,
                    topCreativeBanner = banner,
                },
            categoryBar,
            tandem,
            banner,
            header,
            partHeader,
            bar,
            parts,
            episodes
        );
    }

    /// <summary>Opens the newest part of the main story that the player has reached. A list without another wish begins so.</summary>
    public void SettingMainStoryLatest()
    {
        Setting(StoryType.Main);
        (partId, difficulty) = (LatestPart, DifficultyType.NORMAL);
    }

    /// <summary>Opens the parts of the main story, or the events.</summary>
    public void Setting(StoryType storyType)
    {
        this.storyType = storyType;
        partId = AllParts;
        wanted = NoStage;
    }

    /// <summary>Opens the list of an episode that was just played. The first time, it may have opened a new part.</summary>
    public void SettingAfter(StoryFunction.Number episode, bool isFirst)
    {
        if (isFirst && episode is { storyType: StoryType.Main, difficulty: DifficultyType.NORMAL })
            SettingMainStoryLatest();
        else
        {
            Setting(episode.storyType);
            (partId, difficulty) = (episode.partId, episode.difficulty);
        }
    }

    /// <summary>Opens a tab of the events.</summary>
    public void SettingEventCategory(EventCategory category)
    {
        Setting(StoryType.Event);
        StoryList.category = category;
    }

    /// <summary>Opens the tab of an event, where the list begins at it.</summary>
    public void SettingEventsAt(int group)
    {
        Setting(StoryType.Event);
        if (StoryFunction.Mine.GetEventStoryData(group) is { } tale)
            category = (EventCategory)tale.story_event_tab_group_id;
        openedLast = group;
    }

    /// <summary>Opens the stages of an event.</summary>
    public void SettingEvent(int group)
    {
        Setting(StoryType.Event);
        (partId, difficulty) = (group, DifficultyType.NORMAL);
    }

    /// <summary>Opens the list at a stage.</summary>
    public void Setting(story_master.Data stage)
    {
        if (StoryFunction.Mine.GetNumber(stage.story_master_id) is not { } number)
            return;
        storyType = number.storyType;
        partId = number.partId;
        difficulty = number.difficulty;
        wanted = stage.story_master_id;
    }

    /// <param name="place">1 is the parts of the main story, 2 the events, 10 and 20 a stage of either; then the stage, or the number of a
    /// kind of events.</param>
    public void Setting(string[] place)
    {
        var hasNumber = int.TryParse(place.ElementAtOrDefault(1), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number);
        switch (place)
        {
            case ["10" or "20", _, ..] when hasNumber && Master.story_master.GetData(number) is { } stage:
                Setting(stage);
                break;
            case ["10"]:
                SettingMainStoryLatest();
                break;
            case ["2", _, ..] when hasNumber:
                SettingEventCategory((EventCategory)(number - 1));
                break;
            case ["2" or "20", ..]:
                Setting(StoryType.Event);
                break;
            case ["1", ..]:
                Setting(StoryType.Main);
                break;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        categories.SetOnTabChangeEvent(ChooseCategory);
        difficulties.SetOnTabChangeEvent(chosen =>
        {
            difficulty = chosen;
            Show();
        });
    }

    protected override IEnumerator Load()
    {
        // Older tables wouldn't know what the servers tell now.
        if (Player.Story.isStoryInfoRequest(storyType))
            yield return Server.RescanVersion();
        if (!Player.IsDataDue)
            yield return Root.DownloadStoryInfoList(storyType);
        stories = StoryFunction.Mine;
        if (partId == LatestPart || !Player.Tutorial.isEndFirstTutorial)
            partId = Latest;
        if (storyType == StoryType.Event && !Player.IsDataDue)
        {
            yield return ExchangeShopTop.RefreshPins();
            yield return Root.DownloadTotalBattleLevelListAll();
            yield return LoadGiant();
            yield return dopBannerObject.Load();
        }
        if (storyType == StoryType.Event && partId != AllParts && stories.GetEventStoryData(partId) is { } tale)
        {
            category = (EventCategory)tale.story_event_tab_group_id;
            ownScreen = EpisodeRows.ScreenOf(stories.GetNumber(wanted) ?? StoryFunction.Number.CreateEvent(partId, NoStage, difficulty));
            if (ownScreen != null || stories.GetEventEnd(partId) <= stories.Now)
                partId = AllParts;
        }
        if (storyType == StoryType.Event && stories.GetEventTabFixedCategory((int)category) is >= 0 and var open)
            category = (EventCategory)open;
    }

    /// <summary>
    /// Asks for a giant that the player has never seen, and whether another one has followed a caught one. Without an answer the event of
    /// a new one is shown like all others.
    /// </summary>
    private IEnumerator LoadGiant()
    {
        giant = RaidBoss.None;
        var memory = Saved.storyCash;
        var giants = stories
            .GetNumbers(StoryType.Event, Player.Story.GetStoryInfoList(StoryType.Event), isUnlock: false, isClear: false)
            .Select(stories.NumberToMasterData)
            .OfType<story_master.Data>()
            .Where(static stage => StoryFunction.GetSpecialBattleType(stage) == StoryFunction.SpecialBattleType.DopRaid)
            .ToArray();
        var known = Array.Find(giants, stage => stage.story_master_id == memory.GetRaidBossStoryMasterId());
        // The remembered giant is gone. Forget its health, or it would count as caught when it comes again.
        if (known == null)
            memory.UpdateRaidBoss(NoStage, 0);
        var health = memory.GetRaidBossHealth();
        if (health <= 0 && (known ?? giants.FirstOrDefault()) is { } stage)
            yield return Server.Request(
                new GetCoopRaidBossHealthRequest(0, stage.story_master_id),
                answer =>
                {
                    health = answer.RaidBossHealth;
                    // The event's map shows how a giant makes its entrance, or follows the caught one that is remembered. So one whose episode
                    // is still locked isn't remembered yet.
                    if (
                        known == null
                        && stories.GetNumber(stage.story_master_id) is { } number
                        && stories.GetIsUnlock(number, enableDateCheck: true)
                    )
                        memory.UpdateRaidBoss(stage.story_master_id, health);
                    known = stage;
                },
                static _ => false
            );
        if (known != null)
            giant = new(known.story_master_id, health, DopUserData.Rounds.GetRaidBossMaxHp(known.coop_level_id));
    }

    protected override void Show()
    {
        if (stories == null)
            return;
        stories = StoryFunction.Mine;
        categoryBar.Active = storyType == StoryType.Event && IsPartList;
        dopBannerObject.Show(storyType == StoryType.Event && IsPartList);
        topCreativeBanner.Setup(
            storyType == StoryType.Event ? StoryHolder.Type.Event : StoryHolder.Type.Main,
            IsPartList && !dopBannerObject.Owner.Active ? CreativesHere() : [],
            CreativesOfTowers
        );
        header.Owner.Active = storyType == StoryType.Event && !IsPartList;
        partHeader.Owner.Active = storyType == StoryType.Main && !IsPartList;
        parts.Owner.Active = IsPartList;
        episodes.Owner.Active = !IsPartList;
        if (IsPartList)
            partHeader.difficulty.Initialize(DifficultyType.NORMAL);
        ShowDifficulties();
        Arrange();
        if (IsPartList)
            ShowParts();
        else
        {
            openedLast = partId;
            ShowEpisodes();
        }
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (!isTaught)
            Run(Steps());

        IEnumerator Steps()
        {
            // Battles and shortcuts lead through here, and need no words about this list.
            Func<IEnumerator>[] aboutList = ownScreen == null ? [AskOpinion] : [];
            foreach (var tell in (Func<IEnumerator>[])[.. aboutList, TellOpened, Root.CappedProc])
            {
                yield return tell();
                if (Root.isChange)
                    yield break;
            }
            if (ownScreen is not { } place)
                yield break;
            ownScreen = null;
            Root.Go(place);
        }
    }

    /// <summary>Only after the main story was played. Home tells what has opened by other ways.</summary>
    private IEnumerator TellOpened()
    {
        var isAfterPlay = storyType == StoryType.Main && Root.beforeSceneTag is "BattleResultStory" or "MainDemoPlay" or "Battle";
        if (!isAfterPlay || !GameModeLockFlow.IsDue)
            yield break;
        yield return GameModeLockFlow.Announce(isHome: false);
        // With a mode may open what is shown here as closed.
        if (!Root.isChange)
            Show();
    }

    /// <summary>Players who have come this far can judge the game.</summary>
    private IEnumerator AskOpinion()
    {
        if (stories.LatestMainStory is { StoryChapterId: 4, StoryEpisodeId: 1 })
            yield return ReviewDialog.OpenReview(Root);
    }

    /// <summary>The newest part and the list of events lie before home.</summary>
    protected override Action? ViewBefore =>
        IsPartList == (storyType == StoryType.Event) ? null : () => Run(Change(IsPartList ? Latest : AllParts, isBack: true));

    /// <summary>The newest part of the main story that the player has reached.</summary>
    private int Latest =>
        stories
            .GetNumbers(StoryType.Main, Player.Story.GetStoryInfoList(StoryType.Main), isUnlock: true, isClear: false)
            .Select(static number => number.partId)
            .DefaultIfEmpty(AllParts)
            .Max();

    private IEnumerator Change(int part, bool isBack)
    {
        yield return ListChange.Play(
            this,
            () => Contents,
            () =>
            {
                (partId, wanted) = (part, NoStage);
                if (part == AllParts)
                    difficulty = DifficultyType.NORMAL;
                Show();
            },
            isBack
        );
        yield return TutorialImagePopupOpener.TellOnce(this);
    }

    /// <summary>The first tutorial leads to the next stage twice, and then to the first draw.</summary>
    protected override IEnumerator TutorialProc()
    {
        switch (FirstTutorial.Stage)
        {
            case Group.STORY1:
                yield return TutorialFunction.PlayNavi(Texts.Trl.FirstStageWon, PositionType.Down);
                yield return TutorialFunction.PlayNavi(Texts.Trl.WinsOpenStages, PositionType.Down);
                yield return LeadTo(Texts.Trl.NextStageIsHere);
                break;
            case Group.STORY2:
                yield return LeadTo(Texts.Trl.OnToNextStage);
                break;
            case Group.GASHA:
                yield return TutorialFunction.PlayNaviAndMask(
                    Texts.Trl.FindSomeFriends,
                    () => General.UIFooter.keys.First(static key => key.SceneTag == "GachaTop").Button.Owner.Rect,
                    PositionType.Up,
                    HasLeft
                );
                break;
        }

        IEnumerator LeadTo(TextId words) =>
            TutorialFunction.PlayNaviAndMask(
                words,
                () => Next is { } next ? episodes.CellOf(next).Owner.Rect : null,
                PositionType.Down,
                HasLeft
            );

        bool HasLeft() => Root.nextSceneTag != sceneTag;
    }

    private void ChooseCategory(int chosen)
    {
        if (stories.GetClosedEventMode(chosen) is { } mode)
        {
            Run(Root.OpenUnlockDialog((Unlock)mode));
            return;
        }
        category = (EventCategory)chosen;
        difficulty = DifficultyType.NORMAL;
        Show();
    }

    private void ShowDifficulties()
    {
        var unlocked = stories.GetNumbers(storyType, Player.Story.GetStoryInfoList(storyType), isUnlock: true, isClear: false);
        // Without a part there is nothing to choose: its number is none.
        difficulty = difficulties.Setup(unlocked.Where(number => number.partId == partId), difficulty);
        archiveButton.Owner.Active = storyType == StoryType.Main;
        if (Root.IsShut<ArchiveList>())
            archiveButton.Disable(isForce: true, isRayActive: true, isLock: true);
        else
            archiveButton.Active(isForce: true);
        difficultyBar.Active = difficulties.Owner.Active || archiveButton.Owner.Active;
    }

    private void ShowParts()
    {
        categories.SetLockTab(Enumerable.Range(0, categories.tabButtons.Count).Where(tab => stories.GetClosedEventMode(tab) != null));
        categories.Setup((int)category);
        var shown = PartsOf(category);
        Title = Words.Of(World, storyType == StoryType.Event ? Texts.GameModeName.Events : Texts.Com.MainStory);
        Count = "";
        parts.Show(shown, Words.Of(World, Texts.Str.NoEventsNow));
        var first =
            shown.Find(part => part.number.partId == openedLast)
            ?? (storyType == StoryType.Main ? shown.Find(static part => !part.isLock) : null);
        if (first != null)
            parts.ScrollTo(first);
    }

    private static int[] CreativesOfTowers =>
        [.. StoryFunction.TowerGroups.Select(static tower => StoryFunction.Mine.GetEventStoryData(tower)!.creative_image_id)];

    private int[] CreativesHere() =>
        [
            .. new StoryListDataHelper(stories)
                .CreateEnableStoryNumbers(storyType, Player.Story.GetStoryInfoList(storyType))
                .Select(stories.GetCreativeId)
                .Concat(storyType == StoryType.Event ? CreativesOfTowers : [])
                .Where(static id => id >= 0)
                .Distinct(),
        ];

    private List<StoryListPart> PartsOf(EventCategory kind)
    {
        var parts = new StoryListDataHelper(stories).CreatePartDataList(storyType, difficulty, kind, giant);
        if (storyType == StoryType.Event)
        {
            parts.AddRange(TowerDoor.PartsOf(World, stories, kind));
            parts.Sort(new StoryListPartDataHelper(stories).SortEventPartItem);
        }
        return parts;
    }

    private void ShowEpisodes()
    {
        var shown = new StoryListDataHelper(stories).CreateEpisodeDataList(new stStoryListInfo(storyType, difficulty, partId, category));
        var all = stories
            .GetNumbers(storyType, Player.Story.GetStoryInfoList(storyType), isUnlock: false, isClear: false)
            .FindAll(number => number.partId == partId && number.difficulty == difficulty);
        if (storyType == StoryType.Event)
        {
            Title = Words.Of(World, Texts.GameModeName.Events);
            header.Setting(stories, partId, stories.UsageOf(partId), shown.Select(static episode => episode.storyMasterId));
        }
        else
        {
            Title = Words.Of(World, Texts.Com.MainStory);
            partHeader.Setting(stories, all);
            if (all is [var first, ..])
                LieBefore(PageHolder.GetChapter(stories.GetCreativeId(first)));
        }
        Count = "";
        // Some opponents leave once they are beaten.
        var isOver = all.Count > 0 && all.TrueForAll(number => stories.IsCleared(stories.GetStoryMasterId(number)));
        episodes.Show(shown, Words.Of(World, isOver ? Texts.Str.AllHaveSailed : Texts.Str.NothingOpenYet));
        var chosen = stories.GetNumber(wanted);
        // An event's announced episodes stand above all others.
        var place =
            shown.Find(episode =>
                chosen != null && episode.number?.chapterId == chosen.chapterId && episode.number.episodeId == chosen.episodeId
            ) ?? (storyType == StoryType.Event ? shown.ElementAtOrDefault(stories.GetSuggestEpisodeList(partId, difficulty).Count) : null);
        if (place != null)
            episodes.ScrollTo(place);
    }

    /// <summary>The next stage to play: the oldest one not cleared, on the easiest difficulty.</summary>
    private StoryListEpisode? Next =>
        episodes
            .Model.Shown.Reverse()
            .Where(static episode => episode is { number: not null, isClear: false, isLock: false, isLimitOver: false })
            .MinBy(static episode => episode.number!.difficulty);

    private IEnumerator Choose(StoryListPart part)
    {
        var group = part.number.partId;
        if (part.number.storyType == StoryType.Main)
        {
            if (part.isLock)
                yield return Root.Notice(WhatOpens(part.number));
            else
                yield return Change(group, isBack: false);
        }
        else if (part.usageLimit.IsOver)
            yield return Root.Notice(StoryWords.UsedUp(World, part.usageLimit));
        else if (part.isLock && stories.GetPlayableType(group) == StoryFunction.PlayableType.NotArchivedSpecialCondition)
            yield return Root.Open<StorySpecialConditionsNotAchieved>(dialog => dialog.Setup(group));
        else if (stories.GetIsSelectionStory(part.number))
            Root.Open<SelectionStory>(map => map.Setting(group, DifficultyType.NORMAL));
        else if (part.isLock)
            yield return Root.Notice(part.playableCondition != "" ? part.playableCondition : Words.Of(World, Texts.Com.ClearStageBefore));
        else if (StoryFunction.TowerGroups.Contains(group))
        {
            openedLast = group;
            Root.Open<TotalBattleListDetail>(tower => tower.Setting(group));
        }
        else
        {
            difficulty = DifficultyType.NORMAL;
            yield return Change(group, isBack: false);
        }
    }

    private string WhatOpens(StoryFunction.Number part) =>
        stories.NumberToMasterData(part) is { } stage && stories.GetNumber(stage.story_unlock_param1) is { } before
            ? Words.Of(World, Texts.Com.ClearStoryFirst, stories.GetPartNumberName(part), before.partId, before.chapterId, before.episodeId)
            : Words.Of(World, Texts.Com.ClearStageBefore);
}
