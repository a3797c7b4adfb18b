/*
 * Moves an IconScrollList along one axis and sets it down on whole pages. Positions fall as pages
 * rise: with a Distance of 300, page 2 rests at -600. A released drag ends in Glide, while
 * buttons, wheel, keys and the idle timer go through Step; both routines move by MoveTo, which
 * reports page changes, and finish in End. isDrag and isScroll tell what moves the list: Step
 * refuses while either is set, but a new drag stops a running routine and takes over.
 */
namespace Vortan.Game.Widgets;

/// <summary>
/// A scroll view that always comes to rest on a page of its list: after a drag, a flick, a step by code or by itself
/// when its time is over.
/// </summary>
public sealed class FixedScrollRect : ScrollView
{
    public enum ScrollType
    {
        Back,
        Next,
    }

    /// <summary>Share of the way that a glide covers in a second, and the time of a forced step.</summary>
    private const float POWER = 8,
        StepTime = .3f;
    /// <summary>
    /// Released sooner than FlickTime, a drag of more than FlickWay turns the page; a slower one
    /// needs TurningShare of a page, such as 90 of 300.
    /// </summary>
    private const float FlickTime = .2f,
        FlickWay = 10,
        TurningShare = .3f;

    private IconScrollList? _infinityScroll;
    private float idleTime,
        dragTime;

    public IconScrollList infinityScroll =>
        _infinityScroll ??= Content.Owner.Get<IconScrollList>() ?? throw new InvalidOperationException($"{this} has no list.");
    public bool isDrag { get; private set; }
    public bool isScroll { get; private set; }
    public bool isMoving => isDrag || isScroll;
    public override bool IsGliding => isScroll;
    public int nowPage
    {
        get => infinityScroll.page;
        set => infinityScroll.SetPage(value);
    }

    public float AnchoredPosition => infinityScroll.AnchoredPosition;

    private float Distance => infinityScroll.ItemDistance;
    private int Pages => infinityScroll.iconCount;
    private bool IsHorizon => infinityScroll.direction == IconScrollList.Direction.Horizon;

    public void ForceNext() => Step(ScrollType.Next);

    public void ForceBack() => Step(ScrollType.Back);

    /// <summary>Ends every movement where it is.</summary>
    public void Clear()
    {
        StopAll();
        (isDrag, isScroll, idleTime) = (false, false, 0);
        ButtonEnable(true);
    }

    /// <summary>Buttons on the pages answer no touches while the pages move.</summary>
    public void ButtonEnable(bool flag)
    {
        var group = Content.Owner.GetOrAdd<CanvasGroup>();
        group.BlocksTouches = flag;
    }

    protected override void OnCreate()
    {
        MovementType = MovementType.Unrestricted;
        Inertia = false;
    }

    public override bool TakesDrag(Vector2 way) => !infinityScroll.invalidScroll && base.TakesDrag(way);

    public override void OnBeginDrag(PointerEvent pointer)
    {
        // A drag that nothing takes still comes to what was touched.
        if (infinityScroll.invalidScroll)
            return;
        // A glide or step still running would go on setting the position against the finger.
        StopAll();
        base.OnBeginDrag(pointer);
        (isDrag, isScroll, dragTime) = (true, false, 0);
    }

    public override void OnDrag(PointerEvent pointer)
    {
        if (!isDrag)
            return;
        base.OnDrag(pointer);
        if (!infinityScroll.isLoop)
            infinityScroll.AnchoredPosition = Inside(AnchoredPosition);
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        if (!isDrag)
            return;
        base.OnEndDrag(pointer);
        isDrag = false;
        if (Pages == 0)
            return;
        // Later pages lie to the right and below, so a finger that brings them moves to the left and up.
        var moved = pointer.Position - pointer.PressPosition;
        var forward = IsHorizon ? -moved.X : moved.Y;
        var isTurning = MathF.Abs(forward) >= TurningShare * Distance || (dragTime < FlickTime && MathF.Abs(forward) > FlickWay);
        var lines = -AnchoredPosition / Distance;
        // With a Distance of 300, a drag forward by 100 from page 1 gives 1.33 lines and goes up
        // to page 2; back by 100 gives 0.67 and goes down to page 0. A drag too short to turn goes
        // to the nearest page.
        var target =
            !isTurning ? MathF.Round(lines)
            : forward > 0 ? MathF.Ceiling(lines)
            : MathF.Floor(lines);
        Run(Glide(Inside(-target * Distance)));
    }

    public override void OnScroll(PointerEvent pointer) => Step(pointer.Wheel < 0 ? ScrollType.Next : ScrollType.Back);

    public override void ScrollPages(float count) => Step(count > 0 ? ScrollType.Next : ScrollType.Back);

    public override void ScrollBy(Vector2 steps)
    {
        var way = IsHorizon ? steps.X : -steps.Y;
        if (way != 0)
            Step(way > 0 ? ScrollType.Next : ScrollType.Back);
    }

    /// <summary>The keys have reached something on a neighbouring page.</summary>
    public override void Reveal(RectTransform element)
    {
        var (place, window) = (Owner.Rect.InversePoint(element.TransformPoint(new(element.Box.Center, 0))), Owner.Rect.Box);
        if (IsHorizon ? place.X > window.Max.X : place.Y < window.Y)
            ForceNext();
        else if (IsHorizon ? place.X < window.X : place.Y > window.Max.Y)
            ForceBack();
    }

    protected override void OnUpdate()
    {
        if (isDrag)
            dragTime += World.Clock.Delta;
        if (isMoving || !infinityScroll.isAuto || Pages < 2)
            return;
        // The time begins again while the input is choosing in this view, so that the page does
        // not turn away meanwhile.
        idleTime = World.FindService<PointerInput>()?.IsChoosingIn(Owner) == true ? 0 : idleTime + World.Clock.Delta;
        if (idleTime <= infinityScroll.autoTime)
            return;
        // At the last page of a list without a loop, Step does nothing and the pages stay there.
        ForceNext();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (!isMoving)
            return;
        // After an interrupted movement, the page that was last reported is shown.
        infinityScroll.AnchoredPosition = -nowPage * Distance;
        Clear();
    }

    private void Step(ScrollType type)
    {
        var isAtEnd = !infinityScroll.isLoop && (type == ScrollType.Next ? nowPage >= Pages - 1 : nowPage <= 0);
        if (isMoving || Pages < 2 || isAtEnd)
            return;
        Run(Steps());

        IEnumerator Steps()
        {
            // Pages that turn by themselves interrupt nothing else.
            using var held = !infinityScroll.isAuto && GeneralRoot.IsExist ? GeneralRoot.Instance.UIRay.ActiveScope() : null;
            isScroll = true;
            ButtonEnable(false);
            var start = AnchoredPosition;
            // Counts from the nearest page line: at -310 with a Distance of 300, Next gives (-1 -
            // 1) * 300 = -600. In a loop the end may lie beyond the last page, and PageUpdate
            // wraps the number.
            var end = (MathF.Round(start / Distance) + (type == ScrollType.Next ? -1 : 1)) * Distance;
            for (var time = 0f; time < StepTime; time += World.Clock.Delta)
            {
                var t = time / StepTime;
                // Fast at first and slow at the end: half the time covers 0.75 of the way.
                MoveTo(start + (end - start) * (2 - t) * t);
                yield return null;
            }
            End(end);
        }
    }

    private IEnumerator Glide(float end)
    {
        isScroll = true;
        ButtonEnable(false);
        while (MathF.Abs(end - AnchoredPosition) > 1)
        {
            // At 60 frames a second, a frame covers about 0.13 of what is left. The limit of 1
            // keeps a frame longer than 0.125 seconds from overshooting.
            MoveTo(AnchoredPosition + (end - AnchoredPosition) * Math.Min(1, POWER * World.Clock.Delta));
            yield return null;
        }
        End(end);
    }

    private void End(float end)
    {
        // isScroll is still set here, so a step asked for in answer to the page change is refused.
        MoveTo(end);
        isScroll = false;
        idleTime = 0;
        ButtonEnable(true);
    }

    private void MoveTo(float position)
    {
        infinityScroll.AnchoredPosition = position;
        PageUpdate();
    }

    /// <summary>
    /// OnDrag does not come here, so a new page is reported during the glide that follows, not
    /// under the finger.
    /// </summary>
    private void PageUpdate()
    {
        if (Pages == 0)
            return;
        var page = (int)MathF.Round(-AnchoredPosition / Distance);
        // In a loop of 5 pages, -1 becomes 4 and 7 becomes 2; Pages is added because % keeps the
        // minus sign.
        page = infinityScroll.isLoop ? (page % Pages + Pages) % Pages : Math.Clamp(page, 0, Pages - 1);
        if (page == nowPage)
            return;
        nowPage = page;
        infinityScroll.PageChanged();
        if (infinityScroll.seType == IconScrollList.SeType.Flick && IsHorizon)
            World.Play(SystemCue.sys_scroll_side);
    }

    /// <summary>
    /// Four pages at 300 allow -900 to 0. Max matters for an empty list, where Pages - 1 would put
    /// the lower limit above the upper one and Math.Clamp would throw.
    /// </summary>
    private float Inside(float position) => infinityScroll.isLoop ? position : Math.Clamp(position, -Distance * Math.Max(0, Pages - 1), 0);
}
