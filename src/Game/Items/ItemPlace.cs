using System.Globalization;
using Vortan.Game.Shop;
using Vortan.Game.Stories;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>Somewhere an item comes from, and the way there. The player finds back by himself.</summary>
public sealed record ItemPlace(string Name, string Detail, Action<SceneRoot> Go)
{
    private const string Stage = "0", Stall = "4", Always = "-1";
    private const int MostOfKind = 2;

    private static OriginalMasterData Master => DataBaseRoot.Original;

    /// <summary>What the places depend on. Ask for it before they are shown.</summary>
    public static IEnumerator Load(SceneRoot root)
    {
        yield return root.DownloadStoryInfoList(StoryType.Main, isMaintenanceSkip: true);
        yield return root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
    }

    /// <summary>The best two stages that the player can play, and the two stalls that close first.</summary>
    public static List<ItemPlace> Of(World world, Category type, int id)
    {
        if (type == Category.STONE) return [new(Words.Of(world, Texts.Com.Shop), Words.Of(world, Texts.Shp.ChargesNothing), static root => root.Open<Shop.Shop>())];
        var rows = Master.item_get_correlation.data.Where(row => row.item_category == (int)type && row.item_id == id && IsInTime(row)).DistinctBy(static row => (row.mode, row.story_id)).ToArray();
        var stages = rows.Where(static row => row.mode == Stage).OrderByDescending(static row => row.advice_rate).ThenByDescending(static row => row.story_id).Select(row => StageAt(world, row.story_id));
        var stalls = rows.Where(static row => row.mode == Stall).OrderBy(static row => row.end_date, StringComparer.Ordinal).ThenByDescending(static row => row.story_id).Select(row => StallAt(world, row.story_id));
        return [.. stages.OfType<ItemPlace>().Take(MostOfKind), .. stalls.OfType<ItemPlace>().Take(MostOfKind)];
    }

    private static bool IsInTime(item_get_correlation.Data row) => row.begin_date == Always || row.end_date == Always
        || TimeFunction.GetUnixDateDateTime(row.begin_date, true) <= TimeFunction.NowDateTime && TimeFunction.NowDateTime < TimeFunction.GetUnixDateDateTime(row.end_date, true);

    private static ItemPlace? StageAt(World world, int id)
    {
        if (Master.story_master.GetData(id) is not { } stage || !IsOpen(stage)) return null;
        var difficulty = Words.Of(world, Kind.STR, 501 + stage.difficulty_type);
        void Go(SceneRoot root) => root.Open<StoryList>(list => list.Setting(stage));
        if (Master.story_main.data.Find(row => StagesOf(row).Contains(id)) is { } episode)
            return new($"{episode.story_chapter_id}-{episode.story_episode_id}  {Words.Of(world, Kind.STORY_EPISODE_NAME, episode.story_episode_name_id)}", difficulty, Go);
        if (Master.story_event_group.data.Find(row => StagesOf(row).Contains(id)) is not { } part || StoryFunction.GetEventStoryData(part.story_event_group_id) is not { } tale) return null;
        if (!UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(StoryFunction.GetEventTabUnlockType(tale.story_event_tab_group_id))) return null;
        return new(Words.Of(world, Kind.STORY_EPISODE_NAME, part.story_event_episode_name_id), $"{Words.Of(world, Kind.STORY_GROUP_NAME, tale.story_event_group_name_id)}   {difficulty}", Go);
    }

    private static ItemPlace? StallAt(World world, int id) => Master.medal_group_master.GetData(id) == null ? null
        : new(Words.Of(world, Kind.MEDAL_GROUP_NAME, id), Words.Of(world, Texts.Exc.ForPins), root => root.Open<ExchangeShop>(shop => shop.Setting(id)));

    private static int[] StagesOf(story_main.Data row) => [row.story_master_normal_id, row.story_master_hard_id, row.story_master_vortan_id, row.story_master_despair_id];
    private static int[] StagesOf(story_event_group.Data row) =>
        [row.story_event_story_master_normal_id, row.story_event_story_master_hard_id, row.story_event_story_master_vortan_id, row.story_event_story_master_despair_id];

    private static bool IsOpen(story_master.Data stage) => IsCleared(stage.story_unlock_param1) && IsCleared(stage.story_unlock_param2);
    private static bool IsCleared(int stage) => stage <= 0 || UserDataRoot.Instance.UserData.Story.GetStatusData(stage) is { IsClear: true };
}
