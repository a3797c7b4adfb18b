using Vortan.Api;
using Vortan.Data.Master;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Rules.Stories;

/// <summary>An episode on the map of an event.</summary>
/// <param name="Step">How many episodes lie before it at most: its line on the map.</param>
/// <param name="Place">From -1 at the left to 1 at the right of its line.</param>
/// <param name="Before">The panels from which ways lead here.</param>
/// <param name="IsReached">Some way to it is cleared.</param>
/// <param name="IsBan">The player went the other way.</param>
/// <param name="IsBranch">Whoever clears it closes the other way.</param>
/// <param name="Featured">Things for which it is worth going there.</param>
public sealed record StoryMapPanel(
    int PanelId,
    StoryListEpisode Episode,
    int Step,
    float Place,
    IReadOnlyList<int> Before,
    bool IsReached,
    bool IsBan,
    bool IsBranch,
    IReadOnlyList<Item> Featured
);

public sealed partial class StoryFunction
{
    /// <summary>The map of an event with all that it shows, from the first episode to the last. Empty for an event without a map.</summary>
    /// <param name="giantStage">Where a giant still stands: rounds that were won against him do not finish the stage.</param>
    public List<StoryMapPanel> CreateMap(int groupId, DifficultyType difficulty, int giantStage = None)
    {
        if (GetStoryEventMapData(groupId, difficulty) is not { } map || LayoutOf(map) is not { } layout)
            return [];
        var upcoming = GetSuggestEpisodeList(groupId, difficulty);
        var numbers = GetEventNumbers(facts.StoryInfosOf(StoryType.Event), isCheckUnlock: false, isCheckClear: false)
            .Where(number => number.partId == groupId && number.difficulty == difficulty)
            .Concat(upcoming)
            .DistinctBy(GetStoryMasterId)
            .ToDictionary(GetStoryMasterId);
        var routes = GetSelectionRootList(numbers.Values, map, layout);
        var rows = new StoryListEpisodeDataHelper(this);
        var steps = new Dictionary<int, int>();
        var shown = map.table.Where(panel => numbers.ContainsKey(panel.story_master_id)).OrderBy(static panel => panel.panel_id).ToList();
        var lines = shown
            .GroupBy(panel => StepOf(layout, panel.panel_id, steps))
            .ToDictionary(static line => line.Key, static line => line.Select(static panel => panel.panel_id).ToList());
        return shown.ConvertAll(panel =>
        {
            var number = numbers[panel.story_master_id];
            var step = steps[panel.panel_id];
            var line = lines[step];
            var place = line.Count == 1 ? 0 : line.IndexOf(panel.panel_id) * 2f / (line.Count - 1) - 1;
            var isBan = GetIsSelectionStoryBan(routes, panel.panel_id, map, layout);
            var parents = layout.table.Find(entry => entry.panel_id == panel.panel_id) is { } entry ? ParentsOf(entry).ToList() : [];
            var isReached = GetIsUnlock(number, enableDateCheck: true);
            var episode = rows.CreateEpisodeItemData(number, upcoming);
            return new StoryMapPanel(
                panel.panel_id,
                episode with
                {
                    isClear = episode.isClear && panel.story_master_id != giantStage,
                },
                step,
                place,
                parents,
                isReached,
                isBan,
                isReached
                    && !isBan
                    && !IsCleared(panel.story_master_id)
                    && parents.Exists(parent => IsFork(layout, parent, panel.panel_id)),
                FeaturedOf(panel.story_master_id)
            );
        });
    }

    private List<Item> FeaturedOf(int stage) =>
        Master.story_event_featured_reward.GetData(Master.story_master.GetData(stage)?.story_event_featured_reward_id ?? None) is { } row
            ? ItemSlots.Of(row.rewards_item_type, row.rewards_item_id)
            : [];

    /// <summary>What is played at a map: the tune of its newest episode or of the event; nothing for the usual one.</summary>
    public string? GetMapMusic(int groupId, DifficultyType difficulty)
    {
        const string none = "none";
        var reached = UnlockedEvents.FindAll(number => number.partId == groupId && number.difficulty == difficulty);
        var newest = GetLatestNumber(reached) is { } number ? GetEventStoryGroupData(groupId, number.episodeId)?.map_bgm_asset_name : none;
        return new[] { newest, GetEventStoryData(groupId)?.map_bgm_asset_name }.FirstOrDefault(static tune =>
            tune is not (null or "" or none)
        );
    }

    /// <summary>Layouts have no circles; one that had would end at its first repetition.</summary>
    private static int StepOf(story_event_map_layout.Data layout, int panel, Dictionary<int, int> known)
    {
        if (known.TryGetValue(panel, out var step))
            return step;
        known[panel] = 0;
        var parents = layout.table.Find(entry => entry.panel_id == panel) is { } entry ? ParentsOf(entry) : [];
        return known[panel] = parents.Select(parent => StepOf(layout, parent, known) + 1).DefaultIfEmpty().Max();
    }

    /// <summary>Several ways of different routes begin at the panel before.</summary>
    private static bool IsFork(story_event_map_layout.Data layout, int parent, int panel) =>
        RouteOf(layout, parent) != RouteOf(layout, panel) && ChildrenOf(layout, parent).Count > 1;

    private static int RouteOf(story_event_map_layout.Data layout, int panel) =>
        layout.table.Find(entry => entry.panel_id == panel)?.route_id ?? CommonRoute;
}
