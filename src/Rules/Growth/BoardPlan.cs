using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>
/// A fighter's boost board of one class, with the panels that are open on it. It knows in which order others can be opened, what
/// they cost, and when the next board opens. Screens choose by it, and the server checks by it.
/// </summary>
public sealed class BoardPlan(IReadOnlyList<boost_panel_master.Table> panels, UInt128 open)
{
    /// <summary>The core, which opens the next board.</summary>
    public const int ClassUp = 0;

    /// <summary>The core of the awakening. It and all panels above it belong to awakened fighters.</summary>
    public const int AwakeningCore = 61;

    /// <summary>The rank from which a fighter can awaken.</summary>
    public const int AwakeningRank = 7;

    /// <summary>The first lesson opens these panels and the core. The guide pays for them.</summary>
    public const int LessonPanels = 10;

    /// <summary>What the lesson says that a panel and the core cost.</summary>
    private static readonly BoardPrice panelInLesson = new(5000, new Dictionary<int, int> { [SmallJar] = 3 }, 0),
        coreInLesson = new(32500, new Dictionary<int, int> { [SmallJar] = 10, [LargeJar] = 1 }, 0);

    /// <summary>Jars of Leaf, the hero's wind.</summary>
    private const int SmallJar = 41,
        LargeJar = 43;
    private const int NeedsAll = 1;

    public IReadOnlyList<boost_panel_master.Table> Panels => panels;
    public int Class { get; private init; }

    /// <summary>Null on the last board.</summary>
    public boost_class_up_master.Table? Next { get; private init; }

    private bool IsLesson { get; init; }
    private boost_class_up_master.Table? Row { get; init; }
    private IReadOnlyList<boost_param_master.Table> Worths { get; init; } = [];

    /// <param name="isAwakened">Shows the panels of the awakening, too.</param>
    /// <returns>Null when the fighter has no such board.</returns>
    /// <param name="isLesson">The player has not learnt yet how boards work.</param>
    public static BoardPlan? Of(
        OriginalMasterData master,
        int fighter,
        int boardClass,
        UInt128 open,
        bool isAwakened,
        bool isLesson = false
    )
    {
        if (master.character_spec_master.GetData(fighter) is not { } spec)
            return null;
        var classes = Levels.BoardsOf(master, fighter);
        if (classes.Find(row => row.character_class_id == boardClass) is not { } own)
            return null;
        if (master.boost_panel_master.GetData(own.boost_panel_master_id) is not { } board)
            return null;
        return new([.. board.table.Where(panel => isAwakened || panel.show_condition == 0)], open)
        {
            IsLesson = isLesson && boardClass == 1,
            Class = boardClass,
            Row = own,
            Next = classes.Find(row => row.character_class_id == boardClass + 1),
            Worths =
                master.boost_param_master.GetData(spec.boost_param_master_id)?.table.FindAll(row => row.character_class_id == boardClass)
                ?? [],
        };
    }

    public bool IsOpen(int panel) => panel is >= 0 and < 128 && (open >> panel & 1) != 0;

    /// <summary>Panels that count towards the next board: neither the core nor awakening panels.</summary>
    public int OpenCount => panels.Count(panel => IsNormal(panel.boost_id) && IsOpen(panel.boost_id));

    /// <summary>With the core, which leads to the next board.</summary>
    public int CountWithCore => PanelCount + (Next == null ? 0 : 1);
    public int PanelCount => panels.Count(static panel => IsNormal(panel.boost_id));

    /// <summary>How much of the board is open, of a hundred; the panels of an awakening can add another hundred.</summary>
    /// <param name="isPassed">The core has opened the next board.</param>
    public int Progress(bool isPassed)
    {
        var awakening = panels.Where(static panel => panel.boost_id >= AwakeningCore).ToList();
        var (open, all) = (OpenCount + (isPassed ? 1 : 0), Math.Max(1, CountWithCore));
        var (awakened, most) = (awakening.Count(panel => IsOpen(panel.boost_id)), Math.Max(1, awakening.Count));
        return (open * most + awakened * all) * 100 / (all * most);
    }

    /// <summary>How many panels must be open before the next board can open.</summary>
    public int NeededPanels => Row?.base_unlock_condition ?? 0;
    public int MissingPanels => Math.Max(0, NeededPanels - OpenCount);

    /// <summary>A purchase over several boards goes on to the next one only with more panels than it needs.</summary>
    public bool HasMoreThanNeeded => OpenCount > NeededPanels;

    /// <summary>The level from which the next board can open.</summary>
    public int NeededLevel => Row?.base_unlock_level ?? 0;

    public bool CanRise(int level) => Next != null && MissingPanels == 0 && (IsLesson || level >= NeededLevel);

    /// <summary>What a panel gives and costs.</summary>
    public boost_param_master.Table? WorthOf(int panel) => Worths.FirstOrDefault(row => row.boost_id == panel);

    /// <summary>The same board after a purchase.</summary>
    public BoardPlan With(IEnumerable<int> more) =>
        new(panels, more.Aggregate(open, static (all, panel) => all | UInt128.One << panel))
        {
            IsLesson = IsLesson,
            Class = Class,
            Row = Row,
            Next = Next,
            Worths = Worths,
        };

    /// <summary>How many panels are missing before one that needs all its neighbours.</summary>
    public int MissingNeeds(int panel) =>
        panels.FirstOrDefault(row => row.boost_id == panel) is { condition_type: NeedsAll } found
            ? Needs(found).Count(need => !IsOpen(need))
            : 0;

    public bool CanOpen(int panel) =>
        !IsOpen(panel) && panels.FirstOrDefault(row => row.boost_id == panel) is { } found && IsReached(found, open);

    /// <summary>
    /// The wanted panels in an order in which each can be opened: first those without a predecessor, then those next to open ones,
    /// then the others. Panels that are open already or can't be reached are left out.
    /// </summary>
    public List<int> Order(IEnumerable<int> wanted)
    {
        var order = new List<int>();
        var reached = open;
        var rest = wanted
            .Distinct()
            .Where(panel => !IsOpen(panel))
            .Select(panel => panels.FirstOrDefault(row => row.boost_id == panel))
            .OfType<boost_panel_master.Table>()
            .OrderBy(panel =>
                Needs(panel).Count == 0 ? 0
                : IsReached(panel, open) ? 1
                : 2
            )
            .ToList();
        while (rest.Find(panel => IsReached(panel, reached)) is { } next)
        {
            rest.Remove(next);
            order.Add(next.boost_id);
            reached |= UInt128.One << next.boost_id;
        }
        return order;
    }

    /// <summary>As many panels as the purse allows, pass by pass in the order of their numbers. The cores are left out.</summary>
    public List<int> Route(Func<BoardPrice, bool> isPayable)
    {
        var route = new List<int>();
        int before;
        do
        {
            before = route.Count;
            foreach (var panel in panels.Select(static row => row.boost_id).Order())
                if (
                    panel is not ClassUp and not AwakeningCore
                    && !route.Contains(panel)
                    && With(route).CanOpen(panel)
                    && isPayable(PriceOf([.. route, panel]))
                )
                    route.Add(panel);
        } while (route.Count > before);
        return route;
    }

    /// <summary>The panels of the lesson that are still closed.</summary>
    public List<int> LessonRoute => IsLesson ? Order(Enumerable.Range(1, LessonPanels)) : [];

    private bool IsGiven(int panel) => IsLesson && panel <= LessonPanels;

    /// <summary>What the player pays.</summary>
    public BoardPrice PriceOf(IEnumerable<int> chosen) =>
        BoardPrice.Of(chosen.Where(panel => !IsGiven(panel)).Select(WorthOf).OfType<boost_param_master.Table>());

    /// <summary>What the guide pays in the lesson.</summary>
    public BoardPrice GiftFor(IEnumerable<int> chosen) =>
        chosen
            .Where(IsGiven)
            .Aggregate(BoardPrice.Of([]), static (sum, panel) => sum.Plus(panel == ClassUp ? coreInLesson : panelInLesson));

    public static bool IsNormal(int panel) => panel is > ClassUp and < AwakeningCore;

    /// <summary>The panels on which one hangs.</summary>
    public static IReadOnlyList<int> Needs(boost_panel_master.Table panel) =>
        Array.FindAll(panel.boost_unlock_conditions, static need => need >= 0);

    private static bool IsReached(boost_panel_master.Table panel, UInt128 open)
    {
        var needs = Needs(panel);
        bool IsMet(int need) => (open >> need & 1) != 0;
        return needs.Count == 0 || (panel.condition_type == NeedsAll ? needs.All(IsMet) : needs.Any(IsMet));
    }
}
