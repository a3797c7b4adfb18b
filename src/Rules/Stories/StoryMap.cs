using System.Numerics;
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
/// <param name="Place">Up and to the right.</param>
/// <param name="Before">The panels from which lines lead here, and in which direction.</param>
/// <param name="IsBan">The player has chosen the other way.</param>
/// <param name="IsBranch">Clearing it closes the other way.</param>
/// <param name="Face">The fighter on the panel.</param>
/// <param name="Featured">Rewards for which the episode is known.</param>
public sealed record StoryMapPanel(
    int PanelId,
    StoryListEpisode Episode,
    Vector2 Place,
    IReadOnlyList<(int PanelId, MapDirection Direction)> Before,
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
    /// <param name="places">Null when its file could not be had. Then the map is a column.</param>
    public List<StoryMapPanel> CreateMap(int groupId, DifficultyType difficulty, SelectionStoryLayoutData? places, MapGiant? giant = null)
    {
        if (GetStoryEventMapData(groupId, difficulty) is not { } map || LayoutOf(map) is not { } layout)
            return [];
        var upcoming = GetSuggestEpisodeList(groupId, difficulty);
        var numbers = UnlockedOf(groupId, difficulty).Concat(upcoming).DistinctBy(GetStoryMasterId).ToDictionary(GetStoryMasterId);
        var routes = GetSelectionRootList(numbers.Values, map, layout);
        var rows = new StoryListEpisodeDataHelper(this);
        return
        [
            .. map
                .table.Where(panel => numbers.ContainsKey(panel.story_master_id))
                .OrderBy(static panel => panel.panel_id)
                .Select(Describe),
        ];

        StoryMapPanel Describe(story_event_map.Table panel)
        {
            const int Column = 330;
            var (stage, number) = (panel.story_master_id, numbers[panel.story_master_id]);
            var parents = layout.table.Find(entry => entry.panel_id == panel.panel_id) is { } entry ? ParentsOf(entry).ToList() : [];
            var place = places?.PanelData.ElementAtOrDefault(panel.panel_id);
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
                place is { position: var at } ? new(at.X, at.Y) : new(0, -Column * panel.panel_id),
                [.. (place?.Parents ?? []).Select(static parent => (parent.id, (MapDirection)parent.set_type))],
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

    /// <summary>Several ways of different routes begin at the panel before.</summary>
    private static bool IsFork(story_event_map_layout.Data layout, int parent, int panel) =>
        RouteOf(layout, parent) != RouteOf(layout, panel) && ChildrenOf(layout, parent).Count > 1;

    private static int RouteOf(story_event_map_layout.Data layout, int panel) =>
        layout.table.Find(entry => entry.panel_id == panel)?.route_id ?? CommonRoute;
}
