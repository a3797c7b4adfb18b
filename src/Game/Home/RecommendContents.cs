using Vortan.Assets.Holders;
using Vortan.Game.Items;

namespace Vortan.Game.Home;

/// <summary>Something that is worth playing these days: what it is, what it brings, whether it is done, and where it is.</summary>
public sealed class ContentData
{
    public enum ContentType
    {
        EventStory = 1,
        ScoutBattle,
        BonusBattle,
        Dop,
        SelectionBattle,
        DopRaid,
    }

    private enum DropTable
    {
        None = -1,
        FirstDrop = 1,
        ItemDrop,
    }

    private readonly recommended_content.Data row;
    private readonly StoryFunction stories = StoryFunction.Mine;

    public ContentData(recommended_content.Data row)
    {
        this.row = row;
        Number = stories.GetNumber(row.content_id);
        // An event that returns has a row for each time.
        var group = Number?.partId ?? DataBaseRoot.Original.story_event.GetData(row.content_id)?.story_event_group_id;
        Event = group is { } tale ? stories.GetEventStoryData(tale) : null;
    }

    /// <summary>The stage, where it is one and not a whole event.</summary>
    public StoryFunction.Number? Number { get; }
    public story_event.Data? Event { get; }
    public int SortNo => row.sort_no;
    public ContentType Type => (ContentType)row.content_type;

    /// <summary>Its event goes on now, and nothing keeps the whole of it closed.</summary>
    public bool IsOpen =>
        Enum.IsDefined(Type)
        && Event is { } tale
        && TimeFunction.IsNow(tale.event_display_begin_date, tale.event_display_end_date)
        && (Type == ContentType.Dop || stories.GetPlayableType(tale.story_event_group_id) == StoryFunction.PlayableType.Archived);

    public bool IsCompleted() =>
        Type switch
        {
            ContentType.EventStory => IsStageDone,
            ContentType.ScoutBattle or ContentType.SelectionBattle => Event is { } tale
                && UserDataRoot
                    .Instance.UserData.Story.Status.Where(stage => stage.GroupId == tale.story_event_group_id)
                    .Sum(static stage => stage.ClearCountToday) >= Math.Max(1, (int)tale.clear_count_max_day),
            _ => false,
        };

    /// <summary>What can be done so many times a day is new again tomorrow.</summary>
    private bool IsStageDone =>
        DataBaseRoot.Original.story_master.GetData(row.content_id) is { clear_count_max_day: > 0 and var most }
            ? UserDataRoot.Instance.UserData.Story.GetStatusData(row.content_id)?.ClearCountToday >= most
            : stories.IsCleared(row.content_id);

    public string GetTitle(World world) =>
        row.contents_name_id >= 0 ? Words.Of(world, Kind.REM, row.contents_name_id)
        : Number != null ? $"{stories.GetPartTitleName(Number)} {stories.GetEpisodeNumberName(Number)}".Trim()
        : Words.Of(world, Kind.STORY_GROUP_NAME, Event?.story_event_group_name_id ?? 0);

    /// <summary>What home shows beside the title: the chosen reward, if it is among those that can be won.</summary>
    public ItemParamData? DisplayItem =>
        row.display_item_type != 0
            ? null
            : GetDropItemParams()
                .Find(item => (item.ItemType, item.ItemId) == ((ItemCategory.Type)row.display_item_category_id, row.display_item_id));

    public string GetDescription(World world) => Words.Of(world, Kind.REM, row.overview_id);

    public List<ItemParamData> GetDropItemParams()
    {
        if (DataBaseRoot.Original.story_master.GetData(row.content_id) is not { } stage)
            return [];
        return (DropTable)row.drop_table_id switch
        {
            DropTable.FirstDrop when DataBaseRoot.Original.story_first_drop.GetData(stage.story_first_drop_table_id) is { } first =>
                StoryFunction.GetRewardItemParamsByStoryFirstDrop(first),
            DropTable.ItemDrop when DataBaseRoot.Original.story_item_drop.GetData(stage.story_item_drop_table_win_id) is { } drops =>
                StoryFunction.GetRewardItemParamsByStoryItemDrop(drops),
            _ => [],
        };
    }

    /// <summary>The first of the stages that still have to be cleared before this one.</summary>
    public StoryFunction.Number? Before()
    {
        int? first = null;
        for (var stage = stories.StageBefore(row.content_id); stage != null; stage = stories.StageBefore(stage.Value))
            first = stage;
        return first == null ? null : stories.GetNumber(first.Value);
    }

    /// <summary>As banners name it.</summary>
    public string Place =>
        Type switch
        {
            ContentType.Dop or ContentType.DopRaid => "DopHub",
            ContentType.SelectionBattle => $"SelectionStory_{Event?.story_event_group_id}",
            _ => Number != null ? PlaceOf(Number) : "StoryList_2",
        };

    public static string PlaceOf(StoryFunction.Number stage) => $"StoryList_20_{StoryFunction.Mine.GetStoryMasterId(stage)}";
}

/// <summary>What is worth playing now. Home names the best, and a touch lists all of it and leads to the one that the player picks.</summary>
public sealed class RecommendContents
{
    private List<ContentData> contentDatas = [];

    /// <summary>Null for somebody who has done all of it.</summary>
    public ContentData? Best => contentDatas is [var first, ..] && !first.IsCompleted() ? first : null;

    /// <summary>What is not done yet comes first.</summary>
    public void Setting() =>
        contentDatas = [
            .. DataBaseRoot
                .Original.recommended_content.data.Select(static row => new ContentData(row))
                .Where(static content => content.IsOpen)
                .OrderBy(static content => content.IsCompleted())
                .ThenBy(static content => content.SortNo),
        ];

    /// <summary>Ends when the player has gone there, or does not want to.</summary>
    public IEnumerator OnSelected(SceneRoot root)
    {
        while (true)
        {
            ContentData? picked = null;
            yield return root.Ask<RecommendContentsDialog>(dialog => dialog.Setting(contentDatas), dialog => picked = dialog.Selected);
            if (picked == null)
                yield break;
            if (picked.Before() is not { } before)
            {
                yield return root.EventActionProc(SceneRoot.ActionType.ChangeScene, picked.Place);
                yield break;
            }
            var isTrying = false;
            yield return root.Ask<RecommendUnreleasedContentsDialog>(
                dialog => dialog.SettingStoryData(picked, before),
                dialog => isTrying = dialog.IsTrying
            );
            if (!isTrying)
                continue;
            yield return root.EventActionProc(SceneRoot.ActionType.ChangeScene, ContentData.PlaceOf(before));
            yield break;
        }
    }
}

/// <summary>All that is worth playing now, with what it brings.</summary>
public sealed class RecommendContentsDialog(BoxFrame frame) : BoxDialog(frame)
{
    private IReadOnlyList<ContentData> contentDatas = [];

    public required ThingList<ContentData> iconScrollList { get; init; }
    public ContentData? Selected { get; private set; }

    [Screen("RecommendContentsDialog")]
    private static SceneObject View(UiKit ui)
    {
        RecommendContentsDialog dialog = null!;
        var list = ui.Rows<ContentData>(
            (content, row) => dialog.Fill(content, row),
            content => dialog.Pick(content),
            height: 190,
            width: BoxDialogs.Inner - 56
        );
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(
            Texts.Hom.WorthPlaying,
            frame => dialog = new RecommendContentsDialog(frame) { iconScrollList = list, buttons = [close] },
            list,
            close
        );
    }

    public void Setting(IReadOnlyList<ContentData> datas) => (contentDatas, Selected) = (datas, null);

    protected override void Show() => iconScrollList.Show(contentDatas, Words.Of(World, Texts.Exc.NothingHere));

    private void Fill(ContentData content, RowCell row)
    {
        var isDone = content.IsCompleted();
        var things = content.GetDropItemParams();
        var words = string.Join(" · ", things.Select(static thing => RewardWords.Of(thing.ItemType, thing.ItemId, thing.Count)));
        row.Show(
                content.GetTitle(World),
                $"{content.GetDescription(World)}\n{words}".Trim(),
                isDone ? Surfaces.Cell.Locked : Surfaces.Cell.Normal
            )
            .Tag(isDone ? Words.Of(World, Texts.Mis.Reached) : "", isGood: true);
        if (things is [var first, ..])
            row.Picture(icon => icon.ShowItem(first));
    }

    private void Pick(ContentData content)
    {
        if (content.IsCompleted())
            return;
        Selected = content;
        Close();
    }
}

/// <summary>Something good is still locked: which stage opens it, and the way there.</summary>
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

    public void SettingStoryData(ContentData content, StoryFunction.Number before)
    {
        var stories = StoryFunction.Mine;
        creativeImage.Show(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Event, content.Event!.creative_image_id));
        condition.Content = Words.Of(
            World,
            Kind.HOM,
            2507,
            stories.GetPartTitleName(before),
            stories.GetEpisodeNumberName(before),
            stories.GetDifficultyName(before.difficulty)
        );
        IsTrying = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tryButton.onClick += () => IsTrying = true;
    }
}
