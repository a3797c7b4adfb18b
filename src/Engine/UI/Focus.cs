using System.Diagnostics.CodeAnalysis;
using Vortan.Engine.Input;

namespace Vortan.Engine.UI;

/// <summary>A focused element that uses arrows, Enter or Back itself.</summary>
public interface IKeyHandler
{
    /// <summary>True when the key is used up and no other element shall see it.</summary>
    bool OnKey(Key key);
}

/// <summary>
/// Where keys begin on a screen: what a player most likely wants, or the list whose first row that is. Screens without one begin at their
/// top left.
/// </summary>
public sealed class FirstFocus : Component
{
    /// <summary>Enter presses it without showing it first, as where a touch anywhere goes on.</summary>
    public bool ActsAtOnce { get; init; }
}

/// <summary>Several things of which one is chosen already, such as tabs. Keys begin at that one.</summary>
public interface IChoice
{
    SceneObject? Chosen { get; }
}

/// <summary>
/// What Enter doesn't press unasked, such as prices, bars around a page, the way back and Skip. Keys begin elsewhere, and arrows lead here.
/// </summary>
public sealed class LastFocus : Component;

/// <summary>Keys don't come here: something beside it leads to the same place.</summary>
public sealed class NoFocus : Component;

/// <summary>
/// What begins a fight, gives something away or leads far. Keys may begin there, but Enter presses it only after a pause or an arrow: the player
/// may still be pressing it for what was here before.
/// </summary>
public sealed class EnterAfterPause : Component;

// Keys: arrows move a focus between everything that a finger could press, Enter presses what has it.
public partial class PointerInput
{
    private static readonly (Key Key, Vector2 Way)[] arrows =
    [
        (Key.Left, -Vector2.UnitX),
        (Key.Right, Vector2.UnitX),
        (Key.Up, Vector2.UnitY),
        (Key.Down, -Vector2.UnitY),
    ];

    /// <summary>Screens of a list at once; a very large number reaches its end.</summary>
    private static readonly (Key Key, float Screens)[] pageKeys =
    [
        (Key.PageUp, -.9f),
        (Key.PageDown, .9f),
        (Key.Home, -1e5f),
        (Key.End, 1e5f),
    ];

    /// <param name="Hider">The list that has to scroll before a finger could press it.</param>
    private readonly record struct Target(SceneObject Owner, Vector2 Place, Vector2 Half, ScrollView? Hider);

    /// <summary>Seconds to look at a new page before Enter presses anything there.</summary>
    private const float Look = .3f;

    /// <summary>Seconds without Enter before it presses what has <see cref="EnterAfterPause"/>.</summary>
    private const float Pause = .8f;

    private readonly List<Target> targets = [];
    private PointerEvent? keyPress;

    /// <summary>When a new page gets its mark, in <see cref="Clock.HandTime"/>. Null where the player has seen it.</summary>
    private double? marksAt;

    private double lastEnter = double.MinValue;
    private bool isHasty;

    public SceneObject? Focus { get; set; }

    /// <summary>A list has the focus itself once it was moved on without choosing anything in it.</summary>
    internal ScrollView? ScrolledList => Focus.Exists() ? Focus.Get<ScrollView>() : null;

    /// <summary>True while keys move the focus: elements then show it. A touch ends it.</summary>
    public bool IsFocusVisible { get; private set; }

    /// <summary>Off while the game itself wants the arrows, as in a battle.</summary>
    public bool UsesKeys { get; set; } = true;

    /// <summary>Keys have chosen something in this part of the page. It should wait for Enter, and not change by itself.</summary>
    public bool IsChoosingIn(SceneObject part) => IsFocusVisible && Focus.Exists() && ScrolledList == null && IsInside(Focus, part);

    /// <summary>
    /// While keys are in use, marks the <see cref="FirstFocus"/> of what has come, or the only thing to press, so that the first Enter presses it.
    /// Where Enter must not press that unasked, it marks the answer beside it.
    /// </summary>
    public void ShowFirst()
    {
        marksAt = null;
        if (!IsFocusVisible || Focus.Exists())
            return;
        FindUseful();
        var isOnly = targets.Count == 1;
        targets.RemoveAll(target =>
            target.Hider != null
            || (target.Owner.Get<FirstFocus>() is { } first ? first.ActsAtOnce : !isOnly && !IsBesideLast(target.Owner))
        );
        FocusFirst(isPressed: true);
    }

    /// <summary>Pictures that only show something get no mark by themselves, as Enter would do nothing there.</summary>
    private void FindUseful()
    {
        FindTargets();
        targets.RemoveAll(static target => target.Owner.Get<IPressHandler>() is { LeadsNowhere: true });
    }

    /// <summary>Also where the other answer is grey.</summary>
    private static bool IsBesideLast(SceneObject answer) =>
        answer.Parent?.Children.Any(static other => other.Active && other.Get<LastFocus>() != null) == true;

    /// <summary>
    /// A page or dialog can be pressed from now on. While keys are in use, it gets its mark after a <see cref="Look"/>, where an Enter would
    /// show it. Until then, Enter only goes on where a touch anywhere does: the player may still be pressing it to leave the page before.
    /// </summary>
    public void BeginPage() => marksAt = IsFocusVisible && !HasFocus ? World.Clock.HandTime + Look : null;

    /// <summary>A touch anywhere goes on, so what can be pressed meanwhile gets no mark by itself.</summary>
    public void ShowNone() => marksAt = null;

    private void MarkNewPage()
    {
        if (!(World.Clock.HandTime >= marksAt))
            return;
        FindUseful();
        // Something covers the page for a moment, or its buttons are still to come.
        if (targets.Count == 0)
        {
            marksAt += Look;
            return;
        }
        marksAt = null;
        if (HasFocus)
            return;
        // A text doesn't scroll by itself to a link or button at its end.
        targets.RemoveAll(static target => target.Hider != null);
        FocusFirst(isPressed: true);
        if (ActsAtOnce)
            Focus = null;
    }

    [MemberNotNullWhen(true, nameof(Focus))]
    private bool HasFocus => Focus.Exists() && Focus.ActiveInHierarchy;

    private bool ActsAtOnce => Focus.Exists() && Focus.Get<FirstFocus>() is { ActsAtOnce: true };

    /// <summary>Enter presses what a finger would press here.</summary>
    public void Aim(Vector2 place) => Focus = HandlerOf<IPressHandler>(Hit(place)?.Target);

    private void HandleKeys()
    {
        // Strokes also tell of those that something else has used up.
        if (Input.Strokes.Contains(new(Key.Enter)))
        {
            var now = World.Clock.HandTime;
            (isHasty, lastEnter) = (now < lastEnter + Pause, now);
        }
        if (!UsesKeys)
        {
            marksAt = null;
            return;
        }
        MarkNewPage();
        if (Input.WasPressed(Key.Back))
            Offer(Key.Back);
        foreach (var (key, way) in arrows)
            if (Input.WasPressed(key) && !Offer(key))
            {
                lastEnter = double.MinValue;
                MoveFocus(way);
                // What can't be pressed yet still gets its mark.
                if (HasFocus)
                    marksAt = null;
            }
        // In a text these keys belong to the caret.
        if (!IsWriting)
            foreach (var (key, screens) in pageKeys)
                if (ViewFor(key) is { } list)
                {
                    list.ScrollPages(screens);
                    if (list.IsGliding)
                        LeaveChoice(list.Owner);
                }
        if (Input.WasPressed(Key.Enter) && !Offer(Key.Enter))
            PressFocus();
        if (Input.WasReleased(Key.Enter))
            ReleaseFocus();
    }

    /// <summary>What a page key moves now. Held, it goes on through a list, but turns only one page of those that lie side by side.</summary>
    private ScrollView? ViewFor(Key pageKey) =>
        Input.WasPressed(pageKey) ? ViewInUse(Vector2.UnitY) ?? ViewInUse(Vector2.UnitX)
        : Input.IsHeld(pageKey) && ViewInUse(Vector2.UnitY) is { IsGliding: false } list ? list
        : null;

    private bool IsWriting => Focus.Exists() && Focus.Get<InputField>() is { IsEditing: true };

    /// <summary>
    /// The list moves on without what was chosen in it, whose row may soon show something else. The next arrow or Enter chooses from what is
    /// seen there then.
    /// </summary>
    private void LeaveChoice(SceneObject list)
    {
        if (!IsWriting && IsInside(Focus, list))
            Focus = list;
    }

    private bool Offer(Key key)
    {
        if (!HasFocus || Focus.Get<IKeyHandler>() is not { } handler || !handler.OnKey(key))
            return false;
        Input.Consume(key);
        return true;
    }

    private void PressFocus()
    {
        FindTargets();
        var at = targets.FindIndex(t => t.Owner == Focus);
        var isThere = at >= 0;
        // Between two pages nothing can be pressed, and the choice stays.
        if (targets.Count == 0 || !isThere && IsTurning)
            return;
        IsFocusVisible = true;
        // A dialog may have opened above the old focus: show first what the key will press.
        if (!isThere)
            FocusFirst(isPressed: true);
        var isNew = !isThere || marksAt != null;
        if (isNew && !ActsAtOnce)
            return;
        // The page itself has scrolled away from it.
        if (!isNew && targets[at].Hider is { IsGliding: false })
        {
            Reveal();
            return;
        }
        if (isHasty && Focus!.Get<EnterAfterPause>() is { IsActiveAndEnabled: true })
            return;
        var pointer = keyPress = new PointerEvent { Pressed = Focus, Hovered = Focus };
        Send<IPressHandler>(Focus, h => h.OnPointerDown(pointer));
    }

    private void ReleaseFocus()
    {
        if (keyPress is not { } pointer)
            return;
        keyPress = null;
        // What a dialog has covered meanwhile isn't clicked, as with a finger.
        FindTargets();
        End(pointer, isReleased: targets.Exists(t => t.Owner == pointer.Pressed));
    }

    /// <summary>Pages that turn answer nothing, and the choice among them waits for the end.</summary>
    private bool IsTurning => Focus.Exists() && Focus.GetInParents<ScrollView>() is { IsGliding: true };

    private void FocusFirst(bool isPressed)
    {
        // What can no longer be pressed leaves its mark to the card on which it stands.
        if (Focus.Exists() && ScrolledList == null && CardUnder(Focus) is { } card)
        {
            Focus = card.Owner;
            return;
        }
        if (targets.Exists(IsSeenInFocus))
            targets.RemoveAll(target => !IsSeenInFocus(target));
        // Where Enter may press nothing of a list, it stays there.
        Focus = ScrolledList?.Owner;
        var best = float.MinValue;
        foreach (var (owner, place, _, hider) in targets)
        {
            var isLast = owner.GetInParents<LastFocus>() != null;
            if (isLast && isPressed)
                continue;
            // On a button it doesn't count for the small ones that stand there, too.
            var isFirst =
                hider == null
                && owner.GetInParents<FirstFocus>()?.Owner is { } first
                && (first == owner || !targets.Exists(target => target.Owner == first));
            var order =
                isLast ? (isFirst ? -3 : -4)
                : owner.Get<IPressHandler>() is { LeadsNowhere: true } ? -2
                : isFirst ? 1
                : 0;
            // Of its kind, what is in sight comes first.
            if (hider != null)
                order--;
            // The left counts more than a little height: a card comes before the small button in its corner.
            var rank = order * 1e6f + place.Y - place.X * .5f;
            if (rank > best)
                (best, Focus) = (rank, owner);
        }
        if (Focus?.GetInParents<IChoice>()?.Chosen is { } chosen && targets.Exists(target => target.Owner == chosen))
            Focus = chosen;
        Reveal();
    }

    /// <summary>To the nearest target on the way, preferring what lies straight ahead. Where none is left, the page scrolls.</summary>
    private void MoveFocus(Vector2 direction)
    {
        FindTargets();
        IsFocusVisible = true;
        // Of a text that was scrolled, nothing can be chosen. It is read on, and left at its end.
        if (ScrolledList is { Owner: var text } && !targets.Exists(IsSeenInFocus) && text.GetInParents<Canvas>() is { } canvas)
            targets.Add(TargetOf(text, canvas));
        // A button that has turned grey keeps its mark, and leads on.
        else if (!IsTurning && FocusCanvas is { } page && !targets.Exists(t => t.Owner == Focus))
            targets.Add(TargetOf(Focus!, page));
        var at = targets.FindIndex(t => t.Owner == Focus);
        if (at < 0 && targets.Count > 0)
        {
            if (IsTurning)
                return;
            FocusFirst(isPressed: false);
            // What fills the window has no mark, so the arrow would seem to do nothing. But a stray arrow doesn't make Enter skip anything.
            at = targets.FindIndex(t => t.Owner == Focus);
            if (at >= 0 && OnWindow(targets[at]) is { } seen && seen.GetInParents<LastFocus>() == null)
                Focus = seen;
            return;
        }
        // A list isn't left before its end.
        var list = ListAround(Focus, direction);
        while (at >= 0)
        {
            if ((Nearest(targets[at], direction, list) ?? OnWindow(targets[at])) is { } next)
            {
                Focus = next;
                Reveal();
                return;
            }
            if (list == null)
                break;
            // It makes its rows as it scrolls, so the next one may not exist before it has caught up with the focus.
            if (list.IsGliding && targets[at].Hider != null)
                return;
            // What a guide covers stays where it is.
            if (list.HasMore(direction) && CanScroll(list, direction))
            {
                list.ScrollBy(direction);
                return;
            }
            list = ListAround(list.Owner.Parent, direction);
        }
        // A list with something to choose waits until an arrow has led into it. To a link further down in a text, none leads.
        if (
            ViewInUse(direction) is { Owner: var view } last
            && (IsInside(Focus, view) || !targets.Exists(target => target.Hider == null && IsInside(target.Owner, view)))
        )
            last.ScrollBy(direction);
    }

    private Target TargetOf(SceneObject at, Canvas canvas) => new(at, MiddleOf(at, canvas), at.Rect.Size * canvas.Scale / 2, Hider: null);

    private bool IsSeenInFocus(Target target) =>
        target.Hider == null && ScrolledList is { Owner: var list } && IsInside(target.Owner, list);

    /// <summary>The nearest one that scrolls this way.</summary>
    private static ScrollView? ListAround(SceneObject? at, Vector2 direction)
    {
        var list = at?.GetInParents<ScrollView>();
        while (list != null && !Scrolls(list, direction))
            list = list.Owner.Parent?.GetInParents<ScrollView>();
        return list;
    }

    private static bool Scrolls(ScrollView list, Vector2 direction) => direction.X == 0 ? list.Vertical : list.Horizontal;

    /// <param name="list">Null for the whole window.</param>
    private SceneObject? Nearest(Target from, Vector2 direction, ScrollView? list)
    {
        var (best, next) = ((float.MaxValue, float.MaxValue), (SceneObject?)null);
        foreach (var to in targets)
        {
            if (
                list != null && !IsInside(to.Owner, list.Owner)
                || to.Hider != null && !IsInside(from.Owner, to.Hider.Owner)
                || Cost(from, to, direction) is not { } own
            )
                continue;
            // What stands on a card is as near as the card. Of both, the nearer comes first from above and below, and the card from the side.
            var card = CardUnder(to.Owner) is { } under && !IsInside(from.Owner, under.Owner) ? Cost(from, under, direction) : null;
            var cost = (card ?? own, card != null && direction.X != 0 ? float.MaxValue : own);
            if (cost.CompareTo(best) < 0)
                (best, next) = (cost, to.Owner);
        }
        return next;
    }

    /// <summary>What a small button stands on, if that can be pressed, too.</summary>
    private Target? CardUnder(SceneObject small)
    {
        var at = targets.FindLastIndex(target => target.Owner != small && IsInside(small, target.Owner));
        return at < 0 ? null : targets[at];
    }

    /// <summary>What lies on something that fills the window may all stand on one side of its middle. Every arrow leads there.</summary>
    private SceneObject? OnWindow(Target from) =>
        from.Half.Y * 2 < Input.ScreenSize.Y - 1
            ? null
            : arrows.Select(arrow => Nearest(from, arrow.Way, list: null)).FirstOrDefault(static next => next != null);

    /// <summary>How far a target is for the eye that looks this way; null if it lies elsewhere.</summary>
    private float? Cost(Target from, Target to, Vector2 direction)
    {
        var way = to.Place - from.Place;
        var (ahead, width, height) = (Vector2.Dot(way, direction), Math.Abs(way.X), Math.Abs(way.Y));
        if (ahead <= 1)
            return null;
        // Lines of a page are read from side to side: whatever stands in the same one is beside, not above or below.
        var isBeside = height < width && height < 1.6f * Math.Min(from.Half.Y, to.Half.Y);
        // Otherwise a part of it must stand in the line, and its middle beyond the edge: over a wide row, what stands at its end is above.
        if (direction.X != 0)
            return isBeside ? ahead + 3 * height
                : height > ahead || height > from.Half.Y + to.Half.Y - 1 || ahead < from.Half.X ? null
                : ahead + 10 * height;
        if (isBeside)
            return null;
        // Below a wide row, "Agree" and "Not now" are equally near. Keys began at one of them.
        var first = to.Owner.Get<FirstFocus>() != null ? 1 : 0;
        // The further ahead, the wider the eye looks.
        var gap = Math.Max(0, GapAside(from, to) - .2f * ahead);
        // Below a row's button stands that of the next row, though the row itself may be nearer.
        var isColumn = width < 2 && to.Owner.GetInParents<ScrollView>() is { Owner: var list } && IsInside(from.Owner, list);
        return (isColumn ? .7f : 1) * ahead + 2.5f * gap + .26f * Math.Max(0, width - to.Half.X) - first;
    }

    /// <summary>
    /// None where elements lie partly above each other, however wide they are. A list counts as a whole, as its first row may be short.
    /// </summary>
    private float GapAside(Target from, Target to)
    {
        var (middle, half) = (to.Place.X, to.Half.X);
        if (to.Owner.GetInParents<ScrollView>() is { Owner: var list } && !IsInside(from.Owner, list))
        {
            var canvas = list.GetInParents<Canvas>()!;
            (middle, half) = (MiddleOf(list, canvas).X, list.Rect.Width * canvas.Scale / 2);
        }
        return Math.Max(0, Math.Abs(middle - from.Place.X) - from.Half.X - half);
    }

    /// <summary>
    /// The list around the focus, or else the largest that scrolls this way, as texts have nothing to choose. To the side, only pages in the
    /// middle of the window turn.
    /// </summary>
    private ScrollView? ViewInUse(Vector2 direction)
    {
        var middle = Hit(Input.ScreenSize / 2)?.Target;
        if (HasFocus && ListAround(Focus, direction) is { } around && CanScroll(around, direction))
            return around;
        return CanvasList
            .Of(World)
            .InOrder.SelectMany(static canvas => canvas.Owner.AllInChildren<ScrollView>())
            .Where(list => Scrolls(list, direction) && (direction.X == 0 || IsInside(middle, list.Owner)) && CanScroll(list, direction))
            .MaxBy(static list => list.Owner.Rect.Width * list.Owner.Rect.Height);
    }

    /// <summary>False for what fits into its window, and for what a finger couldn't reach.</summary>
    private bool CanScroll(ScrollView list, Vector2 direction) =>
        (list.MovementType == MovementType.Unrestricted || Math.Abs(Vector2.Dot(list.Room, direction)) > 0)
        && IsInside(Hit(MiddleOf(list.Owner, list.Owner.GetInParents<Canvas>()!))?.Target, list.Owner);

    private void Reveal()
    {
        if (!Focus.Exists())
            return;
        for (var view = Focus.Parent?.GetInParents<ScrollView>(); view != null; view = view.Owner.Parent?.GetInParents<ScrollView>())
            view.Reveal(Focus.Rect);
    }

    /// <summary>What a finger could press, now or after scrolling there.</summary>
    private void FindTargets()
    {
        targets.Clear();
        foreach (var canvas in CanvasList.Of(World).InOrder)
            FindTargets(canvas.Owner, canvas, window: null);
    }

    private void FindTargets(SceneObject at, Canvas canvas, ScrollView? window)
    {
        if (
            !at.ActiveInHierarchy
            || (at != canvas.Owner && at.Canvas != null)
            || at.Get<CanvasGroup>() is { BlocksTouches: false } or { Alpha: <= 0 }
        )
            return;
        window = at.Get<ScrollView>() ?? window;
        foreach (var component in at.Components)
            if (
                component is Graphic { IsTouchTarget: true, IsActiveAndEnabled: true }
                && HandlerOf<IPressHandler>(at) is { } owner
                && owner.Get<NoFocus>() == null
                && targets.FindIndex(t => t.Owner == owner) < 0
            )
            {
                var place = MiddleOf(at, canvas);
                var hider =
                    window != null && !Contains(window.Owner.Rect, canvas.FromScreen(place, Input.ScreenSize), out _) ? window : null;
                var (seen, part) = hider != null ? (MiddleOf(hider.Owner, canvas), hider.Owner) : (place, owner);
                if (IsInside(Hit(seen)?.Target, part))
                    targets.Add(new Target(owner, place, at.Rect.Size * canvas.Scale / 2, hider));
            }
        foreach (var child in at.Children)
            FindTargets(child, canvas, window);
    }

    /// <summary>Where the focus is in sight, whether or not it can be pressed now. Null otherwise, and for a list that was scrolled.</summary>
    internal Canvas? FocusCanvas =>
        HasFocus && ScrolledList == null && IsInSight(Focus) && Focus.GetInParents<Canvas>() is { } canvas && !IsCovered(Focus, canvas)
            ? canvas
            : null;

    /// <summary>False where a group around the element has faded out, or a list was scrolled away from it.</summary>
    private static bool IsInSight(SceneObject element)
    {
        for (var at = element; at != null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { Alpha: <= 0 } || at != element && at.Get<ScrollView>()?.Shows(element.Rect) == false)
                return false;
        return true;
    }

    /// <summary>A guide or a dialog lies over it. Clear covers only hold touches back for a moment, as while a page turns.</summary>
    private bool IsCovered(SceneObject element, Canvas canvas)
    {
        var middle = MiddleOf(element, canvas);
        List<SceneObject> hits = [];
        foreach (var above in CanvasList.Of(World).InOrder.Where(above => CanvasList.Compare(above, canvas) > 0))
            Collect(above.Owner, above.FromScreen(middle, Input.ScreenSize), isRoot: true, hits, onlyFirst: false);
        return hits.Exists(static hit => hit.Get<Graphic>() is { Alpha: > 0 });
    }

    private Vector2 MiddleOf(SceneObject at, Canvas canvas)
    {
        var middle = at.Rect.TransformPoint(new(at.Rect.Box.Center, 0));
        return canvas.ToScreen(new(middle.X, middle.Y), Input.ScreenSize);
    }
}

/// <summary>Lies around what the keys have chosen. Its object carries a picture, and its canvas follows just above that of the choice.</summary>
public sealed class FocusMark : Component
{
    public float Margin { get; init; } = 10;

    protected internal override void OnLateUpdate()
    {
        if (Get<Graphic>() is not { } picture || World.FindService<PointerInput>() is not { } input)
            return;
        var from = input.IsFocusVisible ? input.FocusCanvas : null;
        picture.Enabled = from != null;
        if (from == null || Owner.GetInParents<Canvas>() is not { } own)
            return;
        own.Owner.SetLayer(from.Owner.Layer);
        own.SortingOrder = from.SortingOrder + 1;
        var (rect, scale) = (input.Focus!.Rect, from.Scale / own.Scale);
        var (min, max) = (rect.TransformPoint(new(rect.Box.Min, 0)) * scale, rect.TransformPoint(new(rect.Box.Max, 0)) * scale);
        var edge = InputQueue.Of(World).ScreenSize / own.Scale / 2 - new Vector2(Margin);
        // What is as wide as the page goes on to the edges of a wide window, but its mark doesn't.
        if (max.X - min.X >= own.Reference.X)
            edge.X = own.Reference.X / 2 - 2 * Margin;
        var (low, high) = (Vector2.Max(new(min.X, min.Y), -edge), Vector2.Min(new(max.X, max.Y), edge));
        // Something wider than the window is marked inside of it, but not what fills all of it.
        picture.Enabled = low.X < high.X && low.Y < high.Y && (low != -edge || high != edge);
        Owner.Rect.AnchoredPosition = (low + high) / 2;
        Owner.Rect.Size = high - low + new Vector2(2 * Margin);
    }
}
