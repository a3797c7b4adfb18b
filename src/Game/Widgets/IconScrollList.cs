namespace Vortan.Game.Widgets;

/// <summary>Decides what the cells of a list show. It stands on the list's own object.</summary>
public interface ScrollListSetup
{
    /// <summary>An item comes into sight. The number runs below 0 and beyond the last item at the list's ends.</summary>
    void OnUpdateItem(int itemCount, IconBase obj);
    void OnPostSetupItems();
}

/// <summary>
/// A list or grid of any length that owns only as many cells as fit into the window. It lies on the content of a
/// scroll view; a line of cells that has left the window comes back at the other end with the next items.
/// </summary>
public sealed class IconScrollList : Component
{
    public enum Direction
    {
        Horizon,
        Vertical,
    }

    /// <summary>The sound of a new page.</summary>
    public enum SeType
    {
        None,
        Flick,
    }

    /// <summary>Seconds from one line that slides in to the next.</summary>
    private const float EntranceStep = .03f;

    private IconBase[] cells = [];
    private ScrollListSetup? _controller;
    private Action? pageChangeEvent;

    /// <summary>Makes one cell.</summary>
    public required Func<IconBase> ItemBase { get; set; }

    /// <summary>Cells that exist; whole lines.</summary>
    public required int instantCount { get; set; }

    /// <summary>Cells side by side in one line.</summary>
    public int row { get; init; } = 1;
    public Direction direction { get; init; } = Direction.Vertical;

    /// <summary>From one cell to the next, gap included.</summary>
    public required Vector2 ItemSize { get; set; }

    /// <summary>The gap that is part of <see cref="ItemSize"/>.</summary>
    public Vector2 padding { get; init; }

    /// <summary>Where the first cell's top left corner lies: to the right and down, so y is negative.</summary>
    public Vector2 offset { get; init; }

    /// <summary>The offset counts as a margin at the beginning only.</summary>
    public bool isOffsetOneEnd { get; init; }

    /// <summary>Further lines that stay beyond the window's edge.</summary>
    public int scrollOffsetCount { get; init; }

    public bool isLoop { get; set; }
    public bool isSnap { get; init; }
    public bool isAuto { get; set; }
    public float autoTime { get; init; } = 4;

    /// <summary>Only code moves the list.</summary>
    public bool invalidScroll { get; set; }
    public SeType seType { get; init; }
    public int startPage { get; init; }

    /// <summary>The first item stands at the very end and later ones above it, as in a conversation.</summary>
    public bool VerticalReverseFlag { get; set; }

    public int iconCount { get; private set; }
    public int page { get; private set; }
    public bool IsSetup { get; private set; }

    /// <summary>The item of the first cell.</summary>
    public int currentItemNo { get; private set; }

    public float ItemDistance => direction == Direction.Horizon ? ItemSize.X : ItemSize.Y;

    /// <summary>Free room before the first line.</summary>
    public float Margin => direction == Direction.Horizon ? offset.X : -offset.Y;
    public ScrollListSetup controller => _controller ??= Get<ScrollListSetup>() ?? Owner.Add(new ItemController());

    /// <summary>The cells in the order of their items.</summary>
    public IEnumerable<IconBase> ItemList => Enumerable.Range(currentItemNo, cells.Length).Select(CellOf);

    /// <summary>How far the list has moved; later items make it smaller.</summary>
    public float AnchoredPosition
    {
        get => direction == Direction.Horizon ? Owner.Rect.AnchoredPosition.X : -Owner.Rect.AnchoredPosition.Y;
        set => Owner.Rect.AnchoredPosition = direction == Direction.Horizon ? new(value, 0) : new(0, -value);
    }

    // After the scroll view, so that a fast throw never shows an empty line.
    public override int Stage => 1;

    private ScrollView? ParentScroll => Owner.Parent?.Get<ScrollView>();

    /// <summary>The window has grown. Without further cells its lower part would stay empty.</summary>
    /// <param name="count">Whole lines.</param>
    public void MakeRoom(int count)
    {
        var isShort = IsSetup && count > cells.Length;
        instantCount = count;
        if (isShort)
            ItemSetup(false);
    }

    public void IconSetting(int max) => iconCount = max;

    public void SetPage(int page) => this.page = page;

    public void SetPageChangeEvent(Action? changed) => pageChangeEvent = changed;

    internal void PageChanged() => pageChangeEvent?.Invoke();

    /// <summary>Shows the items: the last step of filling a list, and all that is needed when they have changed.</summary>
    public void ItemSetup(bool isPositionReset)
    {
        if (cells.Length < instantCount)
            CreateIcons();
        if (isPositionReset)
            PositionReset();
        controller.OnPostSetupItems();
        if (isPositionReset && VerticalReverseFlag && ParentScroll is { } scroll)
            scroll.NormalizedPosition = Vector2.One;
        StayInside();
        currentItemNo = FirstItem();
        for (var i = 0; i < cells.Length; i++)
            Show(currentItemNo + i);
        if (isPositionReset && !IsSetup && Owner.ActiveInHierarchy)
            foreach (var (place, cell) in ItemList.Index())
                if (cell.IsActiveAndEnabled)
                    cell.Enter(place / row * EntranceStep);
        IsSetup = true;
    }

    /// <summary>A new set of items that comes in as if the screen had just opened.</summary>
    public void Fill(int count)
    {
        IsSetup = false;
        IconSetting(count);
        ItemSetup(true);
    }

    public void Initialize()
    {
        ItemSetup(true);
        page = startPage;
        AnchoredPosition = -ItemDistance * startPage;
    }

    public void PositionReset()
    {
        if (ParentScroll is { } scroll)
            scroll.NormalizedPosition = default;
        AnchoredPosition = 0;
        page = 0;
    }

    /// <summary>Brings the line of an item to the beginning.</summary>
    public void PageSetting(int page, bool isAuto)
    {
        (this.isAuto, this.page) = (isAuto, page);
        AnchoredPosition = -ItemDistance * (page / Math.Max(1, row));
        StayInside();
    }

    /// <summary>The same, but near the end the last items still fill the window.</summary>
    public void CorrectPageSetting(int page, bool isAuto) => CorrectPageSetting(instantCount, page, isAuto);

    public void CorrectPageSetting(int correctCount, int page, bool isAuto) =>
        PageSetting(Math.Max(0, Math.Min(page, iconCount - correctCount)), isAuto);

    /// <summary>Gives the lines that have left the window to the items that came in.</summary>
    public void ItemUpdate()
    {
        var (before, now) = (currentItemNo, FirstItem());
        if (now == before)
            return;
        currentItemNo = now;
        for (var item = now; item < now + cells.Length; item++)
            if (item < before || item >= before + cells.Length)
                Show(item);
    }

    protected override void OnLateUpdate()
    {
        if (IsSetup)
            ItemUpdate();
    }

    /// <summary>A line changes ends only when it is a whole line out of sight, so that small movements cost nothing.</summary>
    private int FirstItem()
    {
        var scrolled = (-AnchoredPosition - Margin) / ItemDistance - scrollOffsetCount;
        var line = currentItemNo / row;
        if (scrolled > line + 2)
            line = (int)MathF.Ceiling(scrolled) - 2;
        else if (scrolled < line)
            line = (int)MathF.Floor(scrolled);
        return line * row;
    }

    // The window always holds consecutive items, so an item's cell follows from its number.
    public IconBase CellOf(int item) => cells[(item % cells.Length + cells.Length) % cells.Length];

    private void Show(int item)
    {
        var cell = CellOf(item);
        var line = (int)MathF.Floor((float)item / row);
        var slot = item - line * row;
        var corner =
            offset
            + (
                direction == Direction.Horizon
                    ? new Vector2(ItemSize.X * line, -ItemSize.Y * slot)
                    : new Vector2(ItemSize.X * slot, -ItemSize.Y * line)
            );
        var rect = cell.Owner.Rect;
        cell.PlaceAt(corner + rect.Size * new Vector2(rect.Pivot.X, rect.Pivot.Y - 1));
        controller.OnUpdateItem(item, cell);
    }

    private void CreateIcons()
    {
        var before = cells.Length;
        Array.Resize(ref cells, instantCount);
        for (var i = before; i < cells.Length; i++)
        {
            var cell = cells[i] = ItemBase();
            cell.Owner.Name = i.ToString();
            cell.Owner.Rect.AnchorMin = cell.Owner.Rect.AnchorMax = new(0, 1);
            cell.Owner.SetParent(Owner);
        }
    }

    /// <summary>A list that has become shorter, or was moved to one of its last items, must not stand beyond its end.</summary>
    private void StayInside()
    {
        if (isLoop || ParentScroll is not { MovementType: not MovementType.Unrestricted } scroll)
            return;
        var room = scroll.Room;
        scroll.Offset = new(Math.Clamp(scroll.Offset.X, -room.X, 0), Math.Clamp(scroll.Offset.Y, 0, room.Y));
    }
}

/// <summary>
/// What nearly every list needs: cells beyond the ends are hidden, an endless list begins again, and the content is
/// as long as all items.
/// </summary>
public class ItemController : Component, ScrollListSetup
{
    private IconScrollList iconScrollList => Get<IconScrollList>()!;

    public virtual void OnUpdateItem(int itemCount, IconBase obj)
    {
        var count = iconScrollList.iconCount;
        if (iconScrollList.isLoop && count > 0)
            itemCount = (itemCount % count + count) % count;
        if (iconScrollList.VerticalReverseFlag)
            itemCount = count - 1 - itemCount;
        var isItem = itemCount >= 0 && itemCount < count;
        if (obj.display != isItem)
            obj.display = isItem;
        if (isItem)
            obj.UpdateItem(itemCount);
    }

    public virtual void OnPostSetupItems()
    {
        var list = iconScrollList;
        var lines = (list.iconCount + list.row - 1) / list.row + (list.isLoop && list.isSnap ? 1 : 0);
        var margins = list.isOffsetOneEnd ? 1 : 2;
        if (list.direction == IconScrollList.Direction.Vertical)
            list.Owner.Rect.Height = Math.Max(0, lines * list.ItemSize.Y - list.padding.Y + margins * list.Margin);
        else
            list.Owner.Rect.Width = Math.Max(0, lines * list.ItemSize.X - list.padding.X + margins * list.Margin);
    }
}
