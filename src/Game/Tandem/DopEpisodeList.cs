/*
 * Lists the stages of one event, split into tabs by difficulty, and opens a stage's detail page
 * when its row is chosen. Setting picks event and difficulty; Load then checks the event against
 * those running and reads how far the lessons have come. Show turns this state into the banner,
 * tabs, medals and rows, and runs again when a tab is chosen. If no event is left, the page stays
 * empty and DoneStart leads away from it.
 */
using Vortan.Game.Shop;
using Vortan.Game.Stories;

namespace Vortan.Game.Tandem;

/// <summary>The stages of one Tandem event, all of them open. During the first lessons, the stages for these.</summary>
public sealed class DopEpisodeList(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Before Load it asks for the first running event; after Load it means that none is running.
    /// </summary>
    private const int NoGroup = -1;

    private int groupId = NoGroup;
    private DifficultyType difficulty;
    /// <summary>
    /// Read in Load and used by every Show after it, so progress made later counts only after
    /// another Load.
    /// </summary>
    private DopMenuTutorial.eTutorialPart part;

    public required DopBannerObject BannerObject { get; init; }
    public required UIMedalGroup medalGroup { get; init; }
    public required ButtonExpansion stallButton { get; init; }
    public required TabButtonGroup difficulties { get; init; }
    public required ButtonExpansion codeButton { get; init; }
    public required ThingList<coop_level.Data> episodes { get; init; }

    /// <summary>
    /// Relies on the order of the enum's values: any part before Part3After counts as a lesson.
    /// </summary>
    private bool IsForLessons => part < DopMenuTutorial.eTutorialPart.Part3After;

    protected override BackSceneInfo Behind =>
        TandemExtensions.HasChoice ? BackSceneInfo.To<DopHub>() : BackSceneInfo.To<StoryList>(static list => list.Setting(StoryType.Event));

    [Screen("DopEpisodeList")]
    private static SceneObject View(UiKit ui)
    {
        DopEpisodeList page = null!;
        var banner = DopBannerObject.Make(ui, isOnlySeen: true);
        var medals = UIMedalGroup.Build(ui);
        var difficulties = ui.TabGroup(1024, 88, Texts.Str.Normal, Texts.Str.Hard, Texts.Str.Extreme, Texts.Str.Tempest);
        var episodes = ui.Rows<coop_level.Data>((level, row) => page.Fill(level, row), level => page.Choose(level), height: 168);
        episodes.Owner.Add(new FirstFocus());
        var (popular, stall, code) = (
            ui.IconButton("star", Texts.Str.Popular, size: 100),
            ui.Button(Texts.Str.ToTheStall, ButtonLook.Light, 286, 100, "bag"),
            ui.Button(Texts.Dop.EnterCode, ButtonLook.Light, 286, 100, "search")
        );
        popular.onClick += () =>
            page.Root.Open<SpecialFeatureDialog>(dialog =>
                dialog.Setting(SpecialFeatureDialog.Category.Triend, StoryFunction.Number.CreateEvent(page.groupId, 1, page.difficulty))
            );
        // If no stall is found for this medal, the shop is opened with 0.
        stall.onClick += () =>
            page.Root.Open<ExchangeShop>(static shop => shop.Setting(ExchangeOffer.StallOf(DopFunction.BONDS_MEDAL_ID) ?? 0));
        code.onClick += () => page.Root.Open<DopCodeEntry>(static entry => entry.Setting(DopType.Normal));
        return ui.Page(
            Texts.GameModeName.Tandem,
            frame =>
                page = new DopEpisodeList(frame)
                {
                    BannerObject = banner,
                    medalGroup = medals,
                    stallButton = stall,
                    codeButton = code,
                    difficulties = difficulties,
                    episodes = episodes,
                },
            banner,
            ui.Node(
                "ways",
                1024,
                152,
                UiKit.TopLeft(medals, 0, 8),
                UiKit.TopLeft(popular, 316, 0),
                UiKit.TopLeft(stall, 432, 0),
                UiKit.TopLeft(code, 738, 0)
            ),
            difficulties,
            episodes
        );
    }

    /// <param name="groupId">The event, or -1 for the first one.</param>
    public void Setting(int groupId = NoGroup, DifficultyType difficulty = DifficultyType.NORMAL) =>
        (this.groupId, this.difficulty) = (groupId, difficulty);

    protected override void OnCreate()
    {
        base.OnCreate();
        // The tab's number is cast straight to a difficulty, which works because Show sets up the
        // tabs with the same numbers.
        difficulties.SetOnTabChangeEvent(chosen =>
        {
            difficulty = (DifficultyType)chosen;
            Show();
        });
    }

    protected override IEnumerator Load()
    {
        // The story data is downloaded first, and the list of events is read only after that.
        yield return Root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
        yield return BannerObject.Load();
        // If the wanted event 7 is over while 8 and 9 run, the page moves to 8, the first in the
        // list. With none running it falls back to NoGroup.
        var running = DopUserData.Rounds.GetStoryEventList();
        // The chosen event may be over by now.
        if (!running.Any(row => row.story_event_group_id == groupId))
            groupId = running.FirstOrDefault()?.story_event_group_id ?? NoGroup;
        part = DopMenuTutorial.GetTutorialPart(DopType.Normal);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // Waits until the page has started before leaving, as the outcome of Load is known by
        // then.
        if (groupId == NoGroup)
            Run(Root.LeaveClosedTandem());
    }

    protected override void Show()
    {
        ShowContents(groupId != NoGroup);
        var rounds = DopUserData.Rounds;
        // Without an event the list is empty; this case comes first, so lesson stages don't show
        // either. During the lessons their stages replace those of the event.
        List<coop_level.Data> levels =
            groupId == NoGroup ? []
            : IsForLessons ? [.. rounds.GetTutorialLevels()]
            : rounds.GetLevels(groupId);
        BannerObject.Show([.. rounds.GetStoryEventList().Where(row => row.story_event_group_id == groupId)]);
        // The difficulties that occur, each once and in rising order. If 3 was chosen but only 1
        // and 2 are offered, the page switches to 1. An empty list leaves the choice as it is.
        int[] offered = [.. levels.Select(static level => (int)level.difficulty_type).Distinct().Order()];
        if (offered.Length > 0 && !offered.Contains((int)difficulty))
            difficulty = (DifficultyType)offered[0];
        // A single difficulty leaves nothing to choose, so the tabs are hidden.
        difficulties.Owner.Active = offered.Length > 1;
        difficulties.SetupActiveTabButton([.. offered]);
        difficulties.Setup((int)difficulty);
        // Stricter than the test for the list above: stall, code and medals need exactly Done,
        // while the event's stages appear from Part3After on.
        var isTaught = part == DopMenuTutorial.eTutorialPart.Done;
        stallButton.Owner.Active = isTaught;
        codeButton.Enable(isTaught);
        // The bonds medal comes first and is shown even if no stage gives it. Medals come from all
        // difficulties, not just the chosen tab.
        medalGroup.Setup(isTaught ? levels.SelectMany(MedalsOf).Prepend(DopFunction.BONDS_MEDAL_ID) : []);
        // Placed after the stall and the tabs are switched on or off, so that the layout reckons
        // with the visible ones.
        Arrange();
        episodes.Show(levels.Where(level => level.difficulty_type == (int)difficulty));
    }

    /// <summary>
    /// Only rewards of the exchange category count as medals; the rest are dropped.
    /// </summary>
    private static IEnumerable<int> MedalsOf(coop_level.Data level) =>
        DopUserData
            .Rounds.GetRewards(level.id)
            .Where(static reward => reward.itemParam.ItemType == ItemCategory.Type.EXCHANGE)
            .Select(static reward => reward.itemParam.ItemId);

    private void Choose(coop_level.Data level) => Root.Open<DopBattleDetail>(detail => detail.Setting(level.id));

    private void Fill(coop_level.Data level, RowCell row)
    {
        var (opponent, tasks) = (DopUserData.OpponentOf(level), DopUserData.GetChallengeProgress(level));
        // A line that doesn't apply is an empty string. The Trim after the join removes the line
        // break it leaves, so a stage with only the second line doesn't begin with a blank one.
        string[] lines =
        [
            tasks is { maxCount: > 0 } ? Words.Of(World, Texts.Dop.TasksDone, tasks.clearCount, tasks.maxCount) : "",
            DopUserData.Rounds.HasAnyLimitedReward(level) ? "" : Words.Of(World, Texts.Dop.NoRewards),
        ];
        row.Show(DopUserData.TitleOf(World, level), string.Join('\n', lines).Trim());
        var stories = StoryFunction.Mine;
        // Stays null when the stage has no story number, and the plate then becomes "-1".
        var episode = stories.GetNumber(level.id) is { } number ? stories.GetEventStoryGroupData(number.partId, number.episodeId) : null;
        var plate = episode?.story_event_episode_creative ?? "-1";
        // The first match wins: a plate of its own, then a portrait with level for difficulty 1,
        // then the fighter's icon. Plates "-1" and "1" have no picture here. Without an opponent
        // the row gets none of these.
        if (plate is not ("-1" or "1"))
            row.Portrait(PictureBundles.Large(plate));
        else if (opponent != null && episode?.story_event_episode_difficult == 1)
            row.Portrait(opponent.base_character_id).Note(Words.Of(World, Texts.Com.Lv, Numbers.Grouped(opponent.coop_character_level)));
        else if (opponent != null)
            row.Picture(icon =>
                icon.ShowFighter(
                    opponent.base_character_id,
                    opponent.coop_character_level,
                    opponent.coop_character_star,
                    opponent.attribute_id
                )
            );
        if (level.coop_beginner_type == 1)
            row.Note(Words.Of(World, Texts.Dop.Beginner));
        // Only its first way is for practice.
        if (plate == "1" && level.coop_beginner_type == 1)
            row.Band(Tint.Lime);
        // Cleared is tested first, so a stage that is both cleared and new shows only as done.
        if (DopUserData.IsCleared(level))
            row.Count(Words.Of(World, Texts.Str.Done));
        else if (DopUserData.IsNew(level))
            row.Tag(Words.Of(World, Texts.Str.New));
    }
}
