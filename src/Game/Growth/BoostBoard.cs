/*
 * Shows a fighter's board as panels and lines on a content node that scrolls and zooms inside a
 * masked window. Make builds the window once, and Show then takes the whole state at every call.
 * Show calls Build for new panels and lines when the board's panel ids differ from those in place,
 * and otherwise only updates what is there. It also remembers the last fighter, board and
 * readiness of the core, to tell a change on the same board from a board that has just come into
 * view. Centre and PlaceOf find panels only after a Show has built them.
 */
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;
using StateType = Vortan.Game.Growth.SoulBoostPanel.StateType;

namespace Vortan.Game.Growth;

/// <summary>A board that can be moved and scaled. It shows what is open, what is chosen and what can be chosen.</summary>
public sealed class BoostBoard : Component
{
    /// <summary>
    /// The size of the window, not of the board, which is BoardShape's. BoardWind.Sky paints its
    /// picture to the same size.
    /// </summary>
    public const float Width = 1024,
        WindowHeight = 980;
    private const float Smallest = .84f;

    /// <summary>
    /// Fighter and board of the last Show. A different pair makes the next Show a still one.
    /// </summary>
    private (int Fighter, int Class) shown;
    /// <summary>
    /// Whether the core was ready at the last Show, so that it opens up once and not at every
    /// refresh.
    /// </summary>
    private bool canRiseNow;

    /// <summary>
    /// By boost_id. The keys also tell Show whether the objects in place fit the board.
    /// </summary>
    private readonly Dictionary<int, SoulBoostPanel> panels = [];
    /// <summary>
    /// Both ends are kept with each line, because Show colours it by the state of the two panels.
    /// </summary>
    private readonly List<(int From, int To, Image Line)> lines = [];

    public required Func<int, SoulBoostPanel> make { get; init; }
    public required Func<Image> makeLine { get; init; }
    public required SceneObject content { get; init; }
    public required ScrollView scroll { get; init; }
    public required PinchControll pinch { get; init; }

    /// <summary>The colour of the fighter's wind, and the arms that carry the panels.</summary>
    public required (Image Sky, Image Arms) wind { get; init; }

    public static BoostBoard Make(UiKit ui, Action<int> press)
    {
        var content = ui.Node("board", BoardShape.Width, BoardShape.Height);
        content.Rect.Pin(new(0, 1), default, new(BoardShape.Width, BoardShape.Height));
        content.Add(new FirstFocus());
        var (sky, arms) = (Part("sky", Width, WindowHeight), Part("arms", BoardShape.Width, BoardShape.Height));
        // The arms belong to the content and move and scale with the panels, while the sky belongs
        // to the window and stays where it is.
        arms.Owner.SetParent(content);
        var window = ui.Surface(Surfaces.Glass(), Width, WindowHeight, sky.Owner, content);
        window.Owner.Add(new TouchArea());
        window.Owner.Add(new RectMask());
        var scroll = window.Owner.Add(new ScrollView { Content = content.Rect, Horizontal = true });
        var pinch = window.Owner.Add(
            new PinchControll
            {
                target = content.Transform,
                Scroll = scroll,
                zoomMin = Smallest,
                zoomMax = 1.5f,
                zoomRate = .004f,
            }
        );
        return window.Owner.Add(
            new BoostBoard
            {
                make = panel => SoulBoostPanel.Make(ui, panel, press),
                makeLine = () => ui.Node("line", 10, 8).Add(new Image()),
                content = content,
                scroll = scroll,
                pinch = pinch,
                wind = (sky, arms),
            }
        );

        Image Part(string name, float width, float height) => UiKit.At(ui.Node(name, width, height), .5f, .5f).Add(new Image());
    }

    /// <param name="words">What stands on panels, where it isn't what a core still needs.</param>
    /// <param name="looked">The panel that was touched last.</param>
    /// <param name="isReached">The fighter has this board already.</param>
    /// <param name="canRise">The core can open the next board.</param>
    public void Show(
        int fighter,
        BoardPlan board,
        IReadOnlyDictionary<int, string> words,
        IReadOnlyCollection<int> chosen,
        int looked,
        bool isReached,
        bool canRise,
        bool isPassed
    )
    {
        // Ids are compared as a set: 1, 2, 3 against 3, 1, 2 builds nothing. Another fighter or
        // board with equal ids keeps the panels, and they only get new states below.
        if (!board.Panels.Select(static panel => panel.boost_id).ToHashSet().SetEquals(panels.Keys))
            Build(board);
        // An awakening core that is only chosen opens nothing behind it, because it is bought alone.
        var future = board.With(chosen.Where(static panel => panel != BoardPlan.AwakeningCore));
        // The comparison needs the old value of shown, so it must come before the next line
        // overwrites it.
        var (isStill, opensUp) = (shown != (fighter, board.Class), false);
        shown = (fighter, board.Class);
        // Without a wind for the fighter, the sprites stay as they were.
        if (Winds.Of(fighter) is { } name)
            (wind.Sky.Sprite, wind.Arms.Sprite) = (BoardWind.Sky(name), BoardWind.Arms(name));
        // A board may lack the awakening core, so it is looked up with care. The core of the next
        // line must exist on each board, or the indexer throws.
        if (panels.TryGetValue(BoardPlan.AwakeningCore, out var awakening))
            awakening.effectPattern = board.Panels.First(static panel => panel.boost_id == BoardPlan.AwakeningCore).effect_pattern;
        var core = panels[BoardPlan.ClassUp];
        // The core of the last board opens nothing.
        core.IsTouchable = board.Next != null;
        // The board isn't asked about its core: that one counts as open when the caller says the
        // board is passed.
        bool IsOpen(int id) => id == BoardPlan.ClassUp ? isPassed : board.IsOpen(id);
        foreach (var (id, panel) in panels)
        {
            // The first match wins: open before chosen, chosen before free to choose. Since &&
            // binds tighter than ||, isReached holds back ordinary panels only. CanOpen asks the
            // board with the chosen panels added, so a panel behind a chosen one already looks
            // active.
            var state =
                IsOpen(id) ? StateType.completed
                : chosen.Contains(id) ? StateType.selected
                // Cores always look as if they could be opened.
                : id is BoardPlan.ClassUp or BoardPlan.AwakeningCore || isReached && future.CanOpen(id) ? StateType.active
                : StateType.inactive;
            // Only a core that is still shut has a count. The default of 0 of 0 means none, and
            // the panel then shows its words and gets no fill. A core with 3 of 8 gets a fill of
            // .375 and the text 3/8.
            var (have, needed) =
                IsOpen(id) ? default
                : id == BoardPlan.ClassUp ? PanelsOf(board)
                : id == BoardPlan.AwakeningCore ? RibbonsOf(fighter, board)
                : default;
            panel.Fill(needed > 0 ? have / (float)needed : null, isStill);
            // The operator |= doesn't short-circuit, so each panel is updated even after an
            // earlier one has returned true.
            opensUp |= panel.Show(
                (ParamType)(board.WorthOf(id)?.boost_status1_id ?? 0),
                state,
                needed > 0 ? $"{have}/{needed}" : words.GetValueOrDefault(id, ""),
                id == looked,
                isStill
            );
        }
        // The core opens up when the board has just come into view, or when it wasn't ready at the
        // last Show. Only the second case asks for the sound.
        if (canRise && !isPassed && (isStill || !canRiseNow))
        {
            core.OpenUp();
            opensUp |= !isStill;
        }
        canRiseNow = canRise && !isPassed;
        // One sound for the whole update, however many panels have opened.
        if (opensUp)
            World.Play(SystemCue.sys_soulboost_boosting);
        // White at .9 when both ends are open, and at .5 when only the first is. From a chosen
        // panel the line is lime, and from any other it is faint.
        foreach (var (from, to, line) in lines)
            line.Color = IsOpen(from)
                ? Style.Color(Tint.White, IsOpen(to) ? .9f : .5f)
                : Style.Color(chosen.Contains(from) ? Tint.Lime : Tint.White, chosen.Contains(from) ? .9f : .18f);
    }

    /// <summary>The panels that open the core. The last board has none.</summary>
    private static (int Have, int Needed) PanelsOf(BoardPlan board) =>
        board.Next == null ? default : (board.NeededPanels - board.MissingPanels, board.NeededPanels);

    /// <summary>
    /// What is held is capped at the cost: 120 held for a cost of 100 reads 100/100. Without a cost
    /// the result is 0 of 0, which Show takes as no count.
    /// </summary>
    private static (int Have, int Needed) RibbonsOf(int fighter, BoardPlan board)
    {
        var needed = board.WorthOf(BoardPlan.AwakeningCore)?.awaken_cost ?? 0;
        return (Math.Min(needed, Player.Item.GetPlentyShard(fighter)?.count ?? 0), needed);
    }

    /// <summary>For the guide, who points at it.</summary>
    public SceneObject? PlaceOf(int panel) => panels.GetValueOrDefault(panel)?.Owner;

    /// <summary>The core lies in the middle.</summary>
    public void Centre(int panel = BoardPlan.ClassUp)
    {
        // Places count from the middle of the board, and the scroll position from 0 to 1. A panel
        // at the middle gives .5 and .5; one a quarter of the width to the right and a quarter of
        // the height up gives .75 and .25. An unknown panel moves nothing.
        if (PlaceOf(panel)?.Rect.AnchoredPosition is { } place)
            scroll.NormalizedPosition = new(.5f + place.X / BoardShape.Width, .5f - place.Y / BoardShape.Height);
    }

    /// <summary>As the player first sees a board.</summary>
    public void Reset()
    {
        // The zoom goes back first, so that the position set by Centre is the one that stays.
        pinch.Default();
        Centre();
    }

    /// <summary>
    /// Replaces all panels and lines. The old objects are destroyed before the collections are
    /// cleared, since these hold the references to them.
    /// </summary>
    private void Build(BoardPlan board)
    {
        foreach (var (_, _, line) in lines)
            line.Owner.Destroy();
        foreach (var panel in panels.Values)
            panel.Owner.Destroy();
        lines.Clear();
        panels.Clear();
        var shape = new BoardShape(board.Panels);
        foreach (var (from, to) in shape.Lines)
        {
            var line = makeLine();
            // A line lies at the midpoint of its two panels, as long as their distance and turned
            // along it. From (0, 0) to (30, 40) it sits at (15, 20), is 50 long and turned by
            // about 53 degrees.
            var way = shape.Places[to] - shape.Places[from];
            line.Owner.SetParent(content);
            UiKit.At(line, .5f, .5f, (shape.Places[from].X + shape.Places[to].X) / 2, (shape.Places[from].Y + shape.Places[to].Y) / 2);
            line.Owner.Rect.SizeDelta = new(way.Length(), 8);
            line.Owner.Transform.LocalRotation = Turn.Degrees(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
            lines.Add((from, to, line));
        }
        foreach (var (id, place) in shape.Places)
        {
            var panel = panels[id] = make(id);
            panel.Owner.SetParent(content);
            UiKit.At(panel, .5f, .5f, place.X, place.Y);
        }
    }
}
