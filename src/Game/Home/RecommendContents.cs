/*
 * Turns the table of recommended contents into a sorted list, shows it in a dialog and leads the
 * player to the chosen entry. ContentData joins one table row with its stage, its event and the
 * player's progress. RecommendContents keeps those that are listed now, and its OnSelected runs
 * the dialogs in a loop until the player leaves or enters a page. The dialogs only record a choice
 * (Selected, IsTrying), which OnSelected reads when they close. Setting has to run before Best or
 * OnSelected has anything to offer.
 */
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Game.Items;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

/// <summary>An event or a stage that home recommends for a time.</summary>
public sealed class ContentData
{
    public enum ContentType
    {
        /// <summary>
        /// The numbers are those of content_type in the table and count on from 1, so ScoutBattle
        /// is 2 and DopRaid is 6. A new entry in the middle would shift the ones after it.
        /// </summary>
        EventStory = 1,
        ScoutBattle,
        BonusBattle,
        Dop,
        SelectionBattle,
        DopRaid,
    }

    private enum DropTable
    {
        /// <summary>
        /// Matches drop_table_id. GetDropItemParams answers any value other than 1 or 2 with an
        /// empty list.
        /// </summary>
        None = -1,
        FirstDrop = 1,
        ItemDrop,
    }

    private readonly recommended_content.Data row;
    private readonly StoryFunction stories = StoryFunction.Mine;

    public ContentData(recommended_content.Data row)
    {
        this.row = row;
        // content_id is first tried as a stage. If there is none, it is taken as the key of an
        // event row, and both ways end in the event group.
        Number = stories.GetNumber(row.content_id);
        // An event that returns has a row for each time.
        var group = Number?.partId ?? Master.story_event.GetData(row.content_id)?.story_event_group_id;
        Event = group is { } tale ? stories.GetEventStoryData(tale) : null;
    }

    /// <summary>The stage; null when the content is a whole event.</summary>
    public StoryFunction.Number? Number { get; }
    /// <summary>
    /// Null when no event belongs to the content. IsListed refuses such a content, so the listed
    /// ones have an event.
    /// </summary>
    public story_event.Data? Event { get; }
    public int SortNo => row.sort_no;
    public ContentType Type => (ContentType)row.content_type;
    public int PanelColor => row.panel_color;
    /// <summary>
    /// Zero means on, here as in DisplayItemType.
    /// </summary>
    public bool IsEnableEffect => row.effect_flag == 0;

    /// <summary>The rewards are shown, not the overview.</summary>
    public bool DisplayItemType => row.display_item_type == 0;

    /// <summary>
    /// False without an event. IsListed tests this before it uses Event, so the order of its
    /// conditions matters.
    /// </summary>
    private bool IsNow => Event is { } tale && TimeFunction.IsNow(tale.event_display_begin_date, tale.event_display_end_date);

    /// <summary>Its event takes place now, and the player meets the event's opening condition.</summary>
    public bool IsListed =>
        Enum.IsDefined(Type)
        && IsNow
        && (
            stories.TriggerOf(Event!.story_event_group_id) is not { condition_id: >= 0 }
            || Player.Story.GetStoryInfoList(StoryType.Event).Exists(info => info.StoryGroupId == Event.story_event_group_id)
                && stories.GetPlayableType(Event.story_event_group_id) == StoryFunction.PlayableType.Archived
        );

    /// <summary>
    /// Scout and selection battles add up today's clears of all stages in the event group. With a
    /// daily limit of 3, clears of 2 and 1 on two stages complete it. A limit of 0 is raised to 1,
    /// because otherwise a sum of 0 would already count as completed. Bonus battles and both kinds
    /// of Dop never count as completed.
    /// </summary>
    public bool IsCompleted() =>
        Type switch
        {
            ContentType.EventStory => IsStageDone,
            ContentType.ScoutBattle or ContentType.SelectionBattle => Event is { } tale
                && Player.Story.Status.Where(stage => stage.GroupId == tale.story_event_group_id).Sum(static stage => stage.ClearCountToday)
                    >= Math.Max(1, (int)tale.clear_count_max_day),
            _ => false,
        };

    /// <summary>A stage with a daily limit is new again on the next day.</summary>
    private bool IsStageDone =>
        Master.story_master.GetData(row.content_id) is { clear_count_max_day: > 0 and var most }
            ? Player.Story.GetStatusData(row.content_id)?.ClearCountToday >= most
            : stories.IsCleared(row.content_id);

    /// <summary>
    /// A name in the row wins, and a negative id means that there is none. Then come the tandem
    /// title, the title of the stage's part and last the name of the event group.
    /// </summary>
    public string GetHomeTitle(World world) =>
        row.contents_name_id >= 0 ? Words.Of(world, Kind.REM, row.contents_name_id)
        : Type is ContentType.Dop or ContentType.DopRaid ? GetTandemTitle(world)
        : Number != null ? stories.GetPartTitleName(Number)
        : Words.Of(world, Kind.STORY_GROUP_NAME, Event?.story_event_group_name_id ?? 0);

    /// <summary>
    /// Adds the episode on a second line, but only for a story stage without a name of its own.
    /// Trim removes the line break when one of the two lines is empty.
    /// </summary>
    public string GetTitle(World world) =>
        row.contents_name_id < 0 && Type == ContentType.EventStory && Number != null
            ? $"{GetHomeTitle(world)}\n{stories.GetEpisodeNumberName(Number)}".Trim()
            : GetHomeTitle(world);

    private string GetTandemTitle(World world)
    {
        var group = Event?.story_event_group_id ?? -1;
        // The coop level is looked up by the id of the event group. Without a match, the group's
        // name stands in the second part of the title.
        var level = Master.coop_level.data.Find(level => level.coop_level_id == group);
        return StoryWords.Line(
            Words.Of(world, Texts.GameModeName.Tandem),
            level == null
                ? Words.Of(world, Kind.STORY_GROUP_NAME, Event?.story_event_group_name_id ?? 0)
                : DopUserData.TitleOf(world, level)
        );
    }

    /// <summary>The reward that home shows beside the title, if the stage really gives it.</summary>
    public ItemParamData? DisplayItem =>
        DisplayItemType
            ? GetDropItemParams()
                .Find(item => (item.ItemType, item.ItemId) == ((ItemCategory.Type)row.display_item_category_id, row.display_item_id))
            : null;

    public string GetDescription(World world) => Words.Of(world, Kind.REM, row.overview_id);

    /// <summary>
    /// Follows the row to the stage and from there to one of its two drop tables. A content that is
    /// a whole event has no stage and so gives an empty list, as does a stage whose table has no
    /// matching row.
    /// </summary>
    public List<ItemParamData> GetDropItemParams()
    {
        if (Master.story_master.GetData(row.content_id) is not { } stage)
            return [];
        return (DropTable)row.drop_table_id switch
        {
            DropTable.FirstDrop when Master.story_first_drop.GetData(stage.story_first_drop_table_id) is { } first =>
                StoryFunction.GetRewardItemParamsByStoryFirstDrop(first),
            DropTable.ItemDrop when Master.story_item_drop.GetData(stage.story_item_drop_table_win_id) is { } drops =>
                StoryFunction.GetRewardItemParamsByStoryItemDrop(drops),
            _ => [],
        };
    }

    /// <summary>The mode that is still locked; null when the player can enter.</summary>
    public Unlock? LockedMode
    {
        get
        {
            var events = StoryFunction.GetEventFastestUnlockTab();
            // The order decides which lock the player hears of first: events as a whole, then the
            // mode of this content. With both locked, only the first is returned.
            Unlock[] needed =
            [
                events,
                Type == ContentType.Dop ? Unlock.DOP : StoryFunction.GetEventTabUnlockType(Event?.story_event_tab_group_id ?? 0),
            ];
            foreach (var mode in needed)
                if (!Player.Tutorial.isGameModeUnlockClear(mode))
                    return mode;
            return null;
        }
    }

    /// <summary>The stage that has to be cleared first.</summary>
    public StoryFunction.Number? Before =>
        Number != null && !stories.GetIsUnlock(Number, enableDateCheck: false)
            ? stories.GetNumber(Master.story_master.GetData(row.content_id)!.story_unlock_param1)
            : null;

    /// <summary>
    /// A whole event is judged by its display dates, a stage by its unlock state with the dates
    /// included. Before leaves the dates out, so a stage still to be cleared can be told apart from
    /// one whose time has not come.
    /// </summary>
    public bool IsInTerm => Number == null ? IsNow : stories.GetIsUnlock(Number, enableDateCheck: true);

    /// <summary>The way back from a recommended page leads home, where the list opens again.</summary>
    internal static void Return(SceneBase page) => page.backSceneInfo = Home.ToRecommended;

    /// <summary>
    /// Expects a content that has an event, as the listed ones do, and does not test the locks
    /// itself. OnSelected does that first.
    /// </summary>
    public void Go(SceneRoot root)
    {
        var group = Event!.story_event_group_id;
        switch (Type)
        {
            case ContentType.EventStory:
                root.OpenStage(Master.story_master.GetData(row.content_id)!, Return);
                break;
            case ContentType.Dop:
                Open<DopEpisodeList>(list => list.Setting(group));
                break;
            case ContentType.SelectionBattle or ContentType.DopRaid:
                Open<SelectionStory>(map => map.Setting(group, DifficultyType.NORMAL));
                break;
            case ContentType.BonusBattle:
                Open<StoryList>(list => list.SettingEventsAt(group));
                break;
            // Of the listed types, only ScoutBattle gets here.
            default:
                Open<StoryList>(list => list.SettingEvent(group));
                break;
        }

        void Open<T>(Action<T> setup)
            where T : SceneBase =>
            root.Open<T>(page =>
            {
                // The page is set up first and given its way back last, so the way back to the
                // recommended list is the one that stands.
                setup(page);
                Return(page);
            });
    }
}

/// <summary>What home recommends now. The banner names the first, and a touch lists all.</summary>
public sealed class RecommendContents
{
    /// <summary>
    /// Sorted by completion and then by SortNo. False sorts before true, so an open content with
    /// SortNo 5 stands before a completed one with SortNo 1. The list is a snapshot: progress made
    /// later shows only after the next Setting.
    /// </summary>
    private List<ContentData> contentDatas = [];

    /// <summary>
    /// Null when nothing is listed. When all contents are completed, this is a completed one.
    /// </summary>
    public ContentData? Best => contentDatas.FirstOrDefault();

    /// <summary>Completed contents come last.</summary>
    public void Setting() =>
        contentDatas = [
            .. Master
                .recommended_content.data.Select(static row => new ContentData(row))
                .Where(static content => content.IsListed)
                .OrderBy(static content => content.IsCompleted())
                .ThenBy(static content => content.SortNo),
        ];

    /// <summary>Lists the contents and leads to the chosen one. After a refusal the list opens again.</summary>
    public IEnumerator OnSelected(SceneRoot root)
    {
        // Each refusal runs to the end of the body and so opens the list again. The loop ends when
        // the list is closed without a choice or when a page is opened.
        while (true)
        {
            ContentData? picked = null;
            yield return root.Ask<RecommendContentsDialog>(dialog => dialog.Setting(contentDatas), dialog => picked = dialog.Selected);
            if (picked == null)
                yield break;
            // The checks go from the widest obstacle to the narrowest, and the first one that
            // applies is explained. Before has to be tested ahead of IsInTerm, because a stage
            // that is still locked also fails the second test, and the player would only read that
            // it is not open yet.
            if (picked.LockedMode is { } mode)
                yield return root.OpenUnlockDialog(mode);
            else if (picked.Type == ContentData.ContentType.Dop && !DopMenuTutorial.IsTutorialDone(DopType.Normal))
                yield return root.Notice(Texts.Dop.LessonsFirst);
            else if (picked.Before is { } before)
            {
                var isTrying = false;
                yield return root.Ask<RecommendUnreleasedContentsDialog>(
                    dialog => dialog.SettingStoryData(before),
                    dialog => isTrying = dialog.IsTrying
                );
                // Declining the stage leads back to the list, not home.
                if (!isTrying)
                    continue;
                // The episode's own screen is preferred. Where there is none, the story list of
                // its event opens instead.
                var place = EpisodeRows.ScreenOf(before) ?? BackSceneInfo.To<StoryList>(list => list.SettingEvent(before.partId));
                // A changed copy of the place is used, while place itself keeps its own onLoad.
                // The new handler can therefore call the old one without calling itself.
                root.Go(
                    place with
                    {
                        onLoad = () =>
                        {
                            // The page is first prepared as usual. Only then does the active scene
                            // get its way back to the recommended list.
                            place.onLoad?.Invoke();
                            ContentData.Return(root.activeScene!);
                        },
                    }
                );
                yield break;
            }
            else if (!picked.IsInTerm)
                yield return root.Notice(Texts.Com.NotOpenYet);
            else
            {
                picked.Go(root);
                yield break;
            }
        }
    }
}

/// <summary>All recommended contents with their rewards.</summary>
public sealed class RecommendContentsDialog(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<ContentData> contentDatas = [];

    public required ThingList<ContentData> iconScrollList { get; init; }
    public ContentData? Selected { get; private set; }

    [Screen("RecommendContentsDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Filled in by the lambda given to Box further down. The list is built earlier, but its
        // lambdas capture the variable and read it only when a cell is filled or touched.
        RecommendContentsDialog dialog = null!;
        var list = ui.Things<ContentData>(
            () => RecommendContentsItem.Make(ui, i => dialog.iconScrollList[i]),
            content => dialog.Pick(content),
            width: BoxDialogs.Inner
        );
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(
            Texts.Hom.WorthPlaying,
            frame => dialog = new RecommendContentsDialog(frame) { iconScrollList = list, buttons = [close] },
            list,
            close
        );
    }

    public void Setting(IReadOnlyList<ContentData> datas)
    {
        (contentDatas, Selected) = (datas, null);
        // Contents belong to a day.
        isForceCommonCheck = true;
    }

    /// <summary>
    /// The text is what the list shows when there are no contents.
    /// </summary>
    protected override void Show() => iconScrollList.Show(contentDatas, Words.Of(World, Texts.Exc.NothingHere));

    private void Pick(ContentData content)
    {
        // Completed contents stay in the list to be seen, but choosing one does nothing.
        if (content.IsCompleted())
            return;
        // Must be set before Close, since OnSelected reads it when the dialog ends. Closing in any
        // other way leaves it null, which ends the loop there.
        Selected = content;
        Close();
    }
}

/// <summary>A recommended content in its colour: its title with its rewards or an overview, and a mark once it is completed.</summary>
public sealed class RecommendContentsItem : IconSelectableBase
{
    private const int Width = (int)BoxDialogs.Inner - 40,
        Height = 226,
        IconSize = 108;

    /// <summary>
    /// The position is the PanelColor of the table. Make builds one panel for each entry, so a
    /// further colour needs only a further pair here.
    /// </summary>
    private static readonly Blend2[] colors = [(0xFFF3B0, Tint.Gold), (0xC9F4FF, 0x6CC7E8), (0xDDF7B4, 0x9CCB5A)];

    public required Text title { get; init; }
    public required Text description { get; init; }
    public required FrameIcon[] rewardIconParents { get; init; }
    public required Image completed { get; init; }
    public required Image[] itemPanels { get; init; }
    public required SceneObject effectObj { get; init; }
    /// <summary>
    /// Gives the content for a row number. A cell is filled anew through UpdateItem, so it asks by
    /// number and keeps no content of its own.
    /// </summary>
    private Func<int, ContentData> ContentAt { get; init; } = null!;

    public static RecommendContentsItem Make(UiKit ui, Func<int, ContentData> contentAt)
    {
        // All coloured panels lie on top of each other at the same place, and UpdateItem enables
        // at most one.
        var panels = colors.Select((color, i) => ui.Surface(Surfaces.Side($"recommended {i}", color), Width, Height)).ToArray();
        var title = ui.Label("", new TextStyle(36, 900), Tint.Ink, Width - 260, height: 90);
        var description = ui.Label("", new TextStyle(28, 700), Tint.Ink, Width - 80, height: 90);
        title.Overflow = description.Overflow = Overflow.Wrap;
        title.VerticalAlign = description.VerticalAlign = 0;
        var rewards = Enumerable
            .Range(0, 3)
            .Select(_ =>
            {
                var icon = ui.FrameIcon(IconSize);
                // A touch on a reward goes to the cell and so chooses the content.
                icon.button!.raycastField!.IsTouchTarget = false;
                return icon;
            })
            .ToArray();
        var done = ui.Tag(Texts.Mis.Reached, (Tint.LimeHigh, Tint.Lime));
        var sparkle = ui.Icon("star", 64, Tint.White, Tint.GoldHigh).Owner;
        ui.States(sparkle, ("in", Move.Scale(.6f, 1.1f, .6f, Eases.InOutSine).Then(Move.Scale(1.1f, .6f, .6f, Eases.InOutSine)).Repeat()));
        return ui.Cell(
            new RecommendContentsItem
            {
                title = title,
                description = description,
                rewardIconParents = rewards,
                completed = done,
                itemPanels = panels,
                effectObj = sparkle,
                ContentAt = contentAt,
            },
            Width,
            Height,
            [
                .. panels.Select(static panel => (Element)UiKit.TopLeft(panel, 0, 0)),
                UiKit.TopLeft(title, 36, 18),
                UiKit.TopLeft(description, 36, 110),
                .. rewards.Select(static (icon, i) => (Element)UiKit.TopLeft(icon, 36 + i * (IconSize + 10), Height - IconSize - 8)),
                UiKit.At(done, 1, 1, -130, -40),
                UiKit.At(sparkle, 1, 1, -54, -50),
            ]
        );
    }

    /// <summary>
    /// Every property is set in both directions, on and off, because the same cell may have shown
    /// another content before.
    /// </summary>
    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var content = ContentAt(count);
        var isDone = content.IsCompleted();
        button!.raycastField!.IsTouchTarget = !isDone;
        look = isDone ? Surfaces.Cell.Locked : Surfaces.Cell.Normal;
        // A colour outside the table falls back to the first: with three colours, 0 to 2 are kept,
        // while -1 and 3 become 0.
        var color = content.PanelColor >= 0 && content.PanelColor < itemPanels.Length ? content.PanelColor : 0;
        // A completed content gets no coloured panel at all.
        foreach (var (i, panel) in itemPanels.Index())
            panel.Enabled = !isDone && i == color;
        title.Color = description.Color = Style.Color(isDone ? Tint.Mist : Tint.Ink);
        completed.Owner.Active = isDone;
        effectObj.Active = !isDone && content.IsEnableEffect;
        if (effectObj.Active)
            effectObj.Get<AnimationContller>()!.Play("in", isLoop: true);
        title.Content = content.GetTitle(World);
        // Description and rewards share the same place, 110 from the top (226 - 108 - 8 for the
        // icons), so only one of them may be filled.
        description.Content = content.DisplayItemType ? "" : content.GetDescription(World);
        var rewards = content.DisplayItemType ? content.GetDropItemParams() : [];
        foreach (var (i, icon) in rewardIconParents.Index())
        {
            // There are three icons. With two rewards the third is hidden, and a fourth reward
            // would not be shown.
            icon.Owner.Active = i < rewards.Count;
            if (i < rewards.Count)
                icon.ShowItem(rewards[i].ItemType, rewards[i].ItemId);
        }
    }
}

/// <summary>Names the stage that opens a locked content, and leads there.</summary>
public sealed class RecommendUnreleasedContentsDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required ArtView creativeImage { get; init; }
    public required Text condition { get; init; }
    public required ButtonExpansion tryButton { get; init; }
    public bool IsTrying { get; private set; }

    [Screen("RecommendUnreleasedContentsDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (picture, words) = (ui.Art(BoxDialogs.Inner, 270, 34), ui.Paragraph("", BoxDialogs.Inner, align: Align.Center));
        var (no, yes) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Hom.GoThere, width: 400, height: 112));
        return ui.Box(
            Texts.Hom.NotOpenYet,
            frame => new RecommendUnreleasedContentsDialog(frame)
            {
                creativeImage = picture,
                condition = words,
                tryButton = yes,
                buttons = [no, yes],
            },
            picture,
            words,
            ui.Answers(no, yes)
        );
    }

    /// <summary>
    /// Takes the stage to be cleared first, not the content that was chosen. It has to run each
    /// time before the dialog is shown.
    /// </summary>
    public void SettingStoryData(StoryFunction.Number before)
    {
        var stories = StoryFunction.Mine;
        creativeImage.Show(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Event, stories.GetCreativeId(before)));
        condition.Content = Words.Of(
            World,
            Texts.Hom.ClearTheseFirst,
            stories.GetPartTitleName(before),
            stories.GetDifficultyName(before.difficulty),
            stories.GetEpisodeNumberName(before)
        );
        // Clears an earlier answer, so that closing the dialog counts as a no.
        IsTrying = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Only this button sets the flag. OnSelected reads it after the dialog and then either
        // goes to the stage or shows the list again.
        tryButton.onClick += () => IsTrying = true;
    }
}
