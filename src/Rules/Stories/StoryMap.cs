using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

/// <summary>What waits at a panel of a map.</summary>
public enum StoryMapLook
{
    Scenario,
    Normal,
    BossTop,
    BossMiddle,
    DopRaid,
    DopAI,
    Normal2,
}

/// <summary>Why a panel can't be played.</summary>
public enum StoryMapLock
{
    None,
    NotPlayable,
    LimitCountOver,
    OutPeriod,
    RaidBossComplete,
}

/// <summary>An episode on the map of an event.</summary>
/// <param name="Step">The number of episodes on the longest way to it: its line on the map.</param>
/// <param name="Place">From -1 at the left to 1 at the right of its line.</param>
/// <param name="Before">The panels from which lines lead here.</param>
/// <param name="IsBan">The player has chosen the other way.</param>
/// <param name="IsBranch">Clearing it closes the other way.</param>
/// <param name="Face">The fighter on the panel.</param>
/// <param name="Featured">Rewards for which the episode is known.</param>
public sealed record StoryMapPanel(
    int PanelId,
    StoryListEpisode Episode,
    int Step,
    float Place,
    IReadOnlyList<int> Before,
    StoryMapLook Look,
    StoryMapLock Lock,
    bool IsBan,
    bool IsBranch,
    int Face,
    string Name,
    bool HasEffect,
    IReadOnlyList<Item> Featured
)
{
    public bool IsOpen => !IsBan && Lock == StoryMapLock.None;

    /// <summary>A caught giant keeps its marks.</summary>
    public bool HasMarks => !IsBan && Lock is StoryMapLock.None or StoryMapLock.RaidBossComplete;
}

/// <summary>The giant on a map, as the server last told.</summary>
public readonly record struct MapGiant(int Stage, long Health);

public sealed partial class StoryFunction
{
    /// <summary>The unlocked and the announced episodes of an event's map, in the order of their panels. Empty for an event without a map.</summary>
    public List<StoryMapPanel> CreateMap(int groupId, DifficultyType difficulty, MapGiant? giant = null)
    {
        if (GetStoryEventMapData(groupId, difficulty) is not { } map || LayoutOf(map) is not { } layout)
            return [];
        var upcoming = GetSuggestEpisodeList(groupId, difficulty);
        var numbers = UnlockedOf(groupId, difficulty).Concat(upcoming).DistinctBy(GetStoryMasterId).ToDictionary(GetStoryMasterId);
        var routes = GetSelectionRootList(numbers.Values, map, layout);
        var rows = new StoryListEpisodeDataHelper(this);
        var steps = new Dictionary<int, int>();
        // A panel keeps its place while others are still hidden.
        var lines = map
            .table.OrderBy(static panel => panel.panel_id)
            .GroupBy(panel => StepOf(layout, panel.panel_id, steps))
            .ToDictionary(static line => line.Key, static line => line.Select(static panel => panel.panel_id).ToList());
        return
        [
            .. map
                .table.Where(panel => numbers.ContainsKey(panel.story_master_id))
                .OrderBy(static panel => panel.panel_id)
                .Select(Describe),
        ];

        StoryMapPanel Describe(story_event_map.Table panel)
        {
            var (stage, number, step) = (panel.story_master_id, numbers[panel.story_master_id], steps[panel.panel_id]);
            var line = lines[step];
            var parents = layout.table.Find(entry => entry.panel_id == panel.panel_id) is { } entry ? ParentsOf(entry).ToList() : [];
            var episode = rows.CreateWithEventLimit(number, upcoming);
            var health = giant is { } here && here.Stage == stage ? here.Health : (long?)null;
            var reason =
                health <= 0 ? StoryMapLock.RaidBossComplete
                : upcoming.Exists(soon => Number.Equal(soon, number)) ? StoryMapLock.OutPeriod
                : episode.isLimitOver ? StoryMapLock.LimitCountOver
                : GetPlayableProgress(stage) is { isAchived: false } ? StoryMapLock.NotPlayable
                : StoryMapLock.None;
            return new StoryMapPanel(
                panel.panel_id,
                // Battles that were won against a standing giant don't finish the stage.
                episode with
                {
                    isClear = episode.isClear && health is null or <= 0,
                    isNew = !facts.HasSeen(stage),
                },
                step,
                line.Count == 1 ? 0 : line.IndexOf(panel.panel_id) * 2f / (line.Count - 1) - 1,
                parents,
                episode.isDemoStory ? StoryMapLook.Scenario : (StoryMapLook)(panel.panel_type + 1),
                reason,
                GetIsSelectionStoryBan(routes, panel.panel_id, map, layout),
                reason == StoryMapLock.None && !IsCleared(stage) && parents.Exists(parent => IsFork(layout, parent, panel.panel_id)),
                panel.character_icon_id,
                panel.panel_number_name_id < 0 ? "" : Word(LanguageMasterData.Kind.STORY_EPISODE_NAME, panel.panel_number_name_id),
                panel.panel_effect == 1,
                FeaturedOf(stage)
            );
        }
    }

    /// <summary>The last panel that the player can play, or 0.</summary>
    public int GetLatestEpisodePanelID(int groupId, DifficultyType difficulty)
    {
        var open = UnlockedOf(groupId, difficulty).Where(IsPlayableOnMap).Select(GetStoryMasterId).ToHashSet();
        return GetStoryEventMapData(groupId, difficulty)
                ?.table.Where(panel => open.Contains(panel.story_master_id))
                .MaxBy(static panel => panel.display_order)
                ?.panel_id
            ?? 0;
    }

    public bool IsPlayableOnMap(Number number) =>
        GetIsPlayable(number)
        && !GetIsSelectionStoryBan(number)
        && !GetSuggestEpisodeList(number.partId, number.difficulty).Exists(soon => Number.Equal(soon, number));

    private IEnumerable<Number> UnlockedOf(int groupId, DifficultyType difficulty) =>
        UnlockedEvents.Where(number => number.partId == groupId && number.difficulty == difficulty);

    private List<Item> FeaturedOf(int stage) =>
        Master.story_event_featured_reward.GetData(Master.story_master.GetData(stage)?.story_event_featured_reward_id ?? None) is { } row
            ? ItemSlots.Of(row.rewards_item_type, row.rewards_item_id)
            : [];

    /// <summary>The music of a map: that of its newest episode or of the event; null for the usual one.</summary>
    public string? GetMapMusic(int groupId, DifficultyType difficulty)
    {
        const string none = "none";
        var newest = GetLatestNumber([.. UnlockedOf(groupId, difficulty)]) is { } number
            ? GetEventStoryGroupData(groupId, number.episodeId)?.map_bgm_asset_name
            : none;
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
