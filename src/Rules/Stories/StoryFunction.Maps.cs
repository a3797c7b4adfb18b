/*
 * Decides, for events laid out on a map, which routes a player has taken and which that choice has
 * closed. Two tables work together: the map ties stages to panels, and the layout gives a panel
 * its route and the panels before it. Nothing is stored; answers are derived anew from the stages
 * that IsCleared reports. A single stage is judged by the forks right before its panel, while the
 * list of closed routes also spreads to what lies behind such panels.
 */
using Vortan.Rules.Master;

namespace Vortan.Rules.Stories;

// Events on a map: at a fork, the way that is taken first closes the others.
public sealed partial class StoryFunction
{
    /// <summary>
    /// Panels on this route belong to no branch: they are never banned, and the route is left out
    /// of the closed ones.
    /// </summary>
    private const int CommonRoute = 0;

    /// <summary>The routes that the player has taken.</summary>
    public List<int> GetSelectionRootList(
        IEnumerable<Number> enableEpisodes,
        story_event_map.Data map,
        story_event_map_layout.Data layout
    ) =>
        [
            .. enableEpisodes
                .Select(GetStoryMasterId)
                .Where(IsCleared)
                .Select(stage => PanelOf(map, layout, stage))
                .OfType<story_event_map_layout.Table>()
                .Select(static panel => (int)panel.route_id)
                .Distinct(),
        ];

    /// <summary>The routes that can no longer be taken.</summary>
    public List<int> GetSelectionBanRootList(
        IReadOnlyList<Number> enableEpisodes,
        story_event_map.Data map,
        story_event_map_layout.Data layout
    )
    {
        var taken = GetSelectionRootList(enableEpisodes, map, layout);
        // A ban shows only at panels right behind a fork, so GetBranchRootIds carries it on to the
        // routes further back. The common route is dropped, as a closed branch may lead back into
        // it.
        return
        [
            .. enableEpisodes
                .Select(number => PanelOf(map, layout, GetStoryMasterId(number)))
                .OfType<story_event_map_layout.Table>()
                .Where(panel => GetIsSelectionStoryBan(taken, panel.panel_id, map, layout))
                .SelectMany(panel => GetBranchRootIds(panel.panel_id, layout))
                .Where(static route => route != CommonRoute)
                .Distinct(),
        ];
    }

    /// <summary>Whether the player went another way than the one to this stage.</summary>
    public bool GetIsSelectionStoryBan(Number number)
    {
        if (GetStoryEventMapData(number.partId, number.difficulty) is not { } map || LayoutOf(map) is not { } layout)
            return false;
        if (PanelOf(map, layout, GetStoryMasterId(number)) is not { } panel)
            return false;
        var routes = GetSelectionRootList(EpisodesOf(number.partId, number.difficulty), map, layout);
        return GetIsSelectionStoryBan(routes, panel.panel_id, map, layout);
    }

    /// <summary>
    /// Say panel 3 leads to panel 4 on route 1 and panel 5 on route 2. Once the stage on 4 is
    /// cleared, rootList is [1]: 4 answers false, and 5 answers true because its sibling is taken.
    /// </summary>
    public bool GetIsSelectionStoryBan(
        IReadOnlyCollection<int> rootList,
        int panelId,
        story_event_map.Data map,
        story_event_map_layout.Data layout
    )
    {
        if (layout.table.Find(entry => entry.panel_id == panelId) is not { } panel)
            return false;
        // A taken route stays open even if another way from the same fork is cleared too, so this
        // test must come before the look at the forks.
        if (panel.route_id == CommonRoute || rootList.Contains(panel.route_id))
            return false;
        foreach (var fork in ParentsOf(panel))
        {
            var ways = ChildrenOf(layout, fork);
            if (ways.Count >= 2 && ways.Exists(IsTaken))
                return true;
        }
        return false;

        // The way from a panel to its stage leads through the map; a panel without a place there
        // counts as not taken.
        bool IsTaken(story_event_map_layout.Table way) =>
            map.table.Find(entry => entry.panel_id == way.panel_id) is { } place && IsCleared(place.story_master_id);
    }

    /// <summary>The routes of a panel and of all panels behind it.</summary>
    public static List<int> GetBranchRootIds(int panelId, story_event_map_layout.Data layout)
    {
        var routes = new List<int>();
        var seen = new HashSet<int>();
        Add(panelId);
        return routes;

        // Walks depth first. The set of seen ids stops it on loops and where branches meet again;
        // an id missing from the layout adds nothing.
        void Add(int id)
        {
            if (!seen.Add(id) || layout.table.Find(entry => entry.panel_id == id) is not { } panel)
                return;
            if (!routes.Contains(panel.route_id))
                routes.Add(panel.route_id);
            foreach (var next in ChildrenOf(layout, id))
                Add(next.panel_id);
        }
    }

    /// <summary>The closed routes of an event at one difficulty; nothing for an event without a map.</summary>
    public List<int>? GetSelectionBanRouteList(int groupId, DifficultyType difficulty, IEnumerable<Number> enabled)
    {
        if (GetStoryEventMapData(groupId, difficulty) is not { } map || LayoutOf(map) is not { } layout)
            return null;
        return GetSelectionBanRootList(
            [.. enabled.Where(number => number.partId == groupId && number.difficulty == difficulty)],
            map,
            layout
        );
    }

    public int GetSelectionRouteId(int groupId, DifficultyType difficulty, Number number) =>
        GetStoryEventMapData(groupId, difficulty) is { } map && LayoutOf(map) is { } layout
            ? PanelOf(map, layout, GetStoryMasterId(number))?.route_id ?? None
            : None;

    /// <summary>How the panels of a map lie and which lines join them.</summary>
    public story_event_map_layout.Data? LayoutOf(story_event_map.Data map) =>
        map.table is [var first, ..] ? Master.story_event_map_layout.GetData(first.layout_id) : null;

    private IEnumerable<Number> EpisodesOf(int groupId, DifficultyType difficulty) =>
        tables.OfGroup(groupId).Where(episode => episode.Stages[(int)difficulty] >= 0).Select(episode => NumberOf(episode, difficulty));

    /// <summary>
    /// Goes from stage to panel_id in the map, then from panel_id to route and parents in the
    /// layout. Null when either step finds nothing.
    /// </summary>
    private static story_event_map_layout.Table? PanelOf(story_event_map.Data map, story_event_map_layout.Data layout, int stage) =>
        map.table.Find(entry => entry.story_master_id == stage) is { } place
            ? layout.table.Find(entry => entry.panel_id == place.panel_id)
            : null;

    /// <summary>
    /// Parents are read from the front of the array; the first negative id ends them.
    /// </summary>
    private static IEnumerable<int> ParentsOf(story_event_map_layout.Table panel) =>
        panel.line_base_ids.TakeWhile(static parent => parent >= 0);

    private static List<story_event_map_layout.Table> ChildrenOf(story_event_map_layout.Data layout, int panel) =>
        layout.table.FindAll(entry => entry.line_base_ids.Contains(panel));
}
