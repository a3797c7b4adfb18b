/*
 * Lays out one row of a delivery list and lets a delegate fill it. UpdateItem passes the index and
 * the cell to Filling, which starts with Show and then chains Slip, ShowFighters, ShowGains or
 * Action for whatever the entry has. Show has to come first, because it hides the place, the mark,
 * the button and the faces that the later calls bring back. The sizes below depend on each other,
 * so a change to one can make the parts overlap.
 */
namespace Vortan.Game.Couriers;

/// <summary>A delivery in a list: its slip and its place, its words, the fighters on the road and what they brought.</summary>
public sealed class DeliveryCell : IconSelectableBase
{
    private const int MostFighters = 5,
        MostGains = 5;

    /// <summary>
    /// Words and icons begin at Left, beside the picture; note and button share the right column.
    /// Title and detail get what lies between: 1024 - 186 - 260 - 40 = 538.
    /// </summary>
    private const float Width = 1024,
        Left = 186,
        RightWidth = 260;

    /// <summary>
    /// Gains start 8 above the end of the plain height, at 254, and being 128 high they end at 382,
    /// inside the 416 of the taller cell.
    /// </summary>
    public const int Height = 262,
        WithGains = 416;

    public required ArtView place { get; init; }
    public required FrameIcon slip { get; init; }
    public required DeliveryMark mark { get; init; }
    public required Text title { get; init; }
    public required Text detail { get; init; }
    public required Text note { get; init; }
    /// <summary>
    /// Moves the note's node, so the word for the grade belongs in note.
    /// </summary>
    public required AnimationContller grades { get; init; }

    /// <summary>Who is on the road.</summary>
    public required FrameIcon[] small { get; init; }
    public required FrameIcon[] gains { get; init; }
    public required ButtonExpansion action { get; init; }
    public required Text actionWords { get; init; }
    public required Action<int, DeliveryCell> Filling { get; init; }

    /// <param name="act">What its button does; without it the same as a press on the cell.</param>
    public static DeliveryCell Make(UiKit ui, Action<int, DeliveryCell> fill, bool withGains = false, Action<int>? act = null)
    {
        var height = withGains ? WithGains : Height;
        // Picture and mark are measured from the plain Height, so they stay 246 high in a cell
        // with gains too.
        var place = ui.Art(Left - 26, Height - 16, 28);
        var slip = UiKit.TopLeft(ui.FrameIcon(140), 18, 24).Get<FrameIcon>()!;
        var mark = DeliveryMark.Make(ui, Left - 34, Height - 16, place: 180);
        var title = ui.Label("", Style.Cell, Tint.Text, Width - Left - RightWidth - 40);
        var detail = ui.Label("", Style.Caption, Tint.Soft, Width - Left - RightWidth - 40, height: 76);
        var note = ui.Label("", new TextStyle(30, 800), Tint.Soft, RightWidth, Align.Right);
        foreach (var text in new[] { title, detail, note })
            text.Overflow = Overflow.Fit;
        var action = ui.Button("", out var words, ButtonLook.Night, RightWidth, 84);
        // Five faces of 96 with gaps of 12 end at x 714, just before the button at 732. From 150
        // down they end at 246, within 262.
        var small = Icons(ui, MostFighters, 96, 150);
        // Without gains the array is empty, and ShowGains then has nothing to fill.
        var gains = Icons(ui, withGains ? MostGains : 0, 128, Height - 8);
        Element[] parts =
        [
            UiKit.TopLeft(place, 8, 8),
            slip,
            UiKit.TopLeft(mark, 12, 8),
            UiKit.TopLeft(title, Left, 22),
            UiKit.TopLeft(detail, Left, 70),
            UiKit.TopLeft(note, Width - RightWidth - 32, 28),
            UiKit.TopLeft(action, Width - RightWidth - 32, Height - 84 - 36),
            .. small.Select(static icon => (Element)icon),
            .. gains.Select(static icon => (Element)icon),
        ];
        var cell = ui.Cell(
            new DeliveryCell
            {
                place = place,
                slip = slip,
                mark = mark,
                title = title,
                detail = detail,
                note = note,
                grades = ui.States(note.Owner, Delivered.GradeMoves),
                small = small,
                gains = gains,
                action = action,
                actionWords = words,
                Filling = fill,
            },
            Width,
            height,
            parts
        );
        // The lambda reads m_count at the press, not when the cell is made, so act gets the value
        // the cell holds at that time.
        action.onClick += act == null ? cell.OnButtonPressed : () => act(cell.m_count);
        // A tap on a picture is one on the cell; holding a price or a gain tells its name.
        foreach (var picture in gains.Prepend(slip))
        {
            // Icons made the gains untouchable, so they are switched on again here. The faces stay
            // off.
            picture.button!.raycastField!.IsTouchTarget = true;
            picture.SetOnButtonPressEvent(_ => cell.OnButtonPressed());
        }
        return cell;
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        Filling(count, this);
    }

    /// <summary>Begins the cell; whatever is not asked for afterwards stays away.</summary>
    public DeliveryCell Show(string title, string detail, string note = "")
    {
        this.title.Content = title;
        this.detail.Content = detail;
        this.note.Content = note;
        // Slip brings the place back; the mark returns only through its own Show.
        place.Owner.Active = mark.Owner.Active = false;
        slip.Owner.Active = true;
        slip.ShowEmpty();
        action.Owner.Active = false;
        ShowFighters([]);
        return this;
    }

    /// <summary>
    /// Call after Show, which empties the slip's frame and hides the picture behind it.
    /// </summary>
    public DeliveryCell Slip(int job)
    {
        slip.ShowThing(ItemCategory.Type.DISPATCH, job);
        place.Owner.Active = true;
        place.Replace(DispatchFunction.PictureOf(job));
        return this;
    }

    /// <summary>Without fighters below them, the words have room for more lines.</summary>
    public DeliveryCell ShowFighters(IReadOnlyList<short> ids)
    {
        // The words start at 70. With 76 they end at 146, above the faces at 150; without faces
        // they may reach 184.
        detail.Owner.Rect.Height = ids.Count > 0 ? 76 : 114;
        // Placed again after the change of height, so that the upper edge is at 70 either way.
        UiKit.TopLeft(detail, Left, 70);
        return Fill(small, ids, static (icon, id) => icon.ShowFace(id));
    }

    /// <summary>The word for how well the delivery went comes in, the better the larger.</summary>
    public AnimationContller PlayGrade(Delivered.ResultType grade)
    {
        // The name must match a state from Delivered.GradeMoves, which is built from the same enum
        // names.
        grades.Play($"{grade}");
        return grades;
    }

    public DeliveryCell ShowGains(IReadOnlyList<ItemParamData> things) => Fill(gains, things, Items.ItemIcons.ShowItem);

    /// <summary>
    /// Shows as many things as there are icons and hides the icons left over: two things leave
    /// three of five hidden, and of seven only the first five appear.
    /// </summary>
    private DeliveryCell Fill<T>(FrameIcon[] icons, IReadOnlyList<T> things, Action<FrameIcon, T> show)
    {
        foreach (var (i, icon) in icons.Index())
        {
            icon.Owner.Active = i < things.Count;
            if (i < things.Count)
                show(icon, things[i]);
        }
        return this;
    }

    public DeliveryCell Action(string words, bool isEnabled = true)
    {
        action.Owner.Active = true;
        action.Enable(isEnabled);
        actionWords.Content = words;
        return this;
    }

    protected override void OnLookChanged(Surfaces.Cell look)
    {
        // A locked cell changes only the colours of title and detail here.
        var isLocked = look == Surfaces.Cell.Locked;
        title.Color = Style.Color(isLocked ? 0xC9BCE4 : Tint.Text);
        detail.Color = Style.Color(isLocked ? Tint.Mist : Tint.Soft);
    }

    private static FrameIcon[] Icons(UiKit ui, int count, int size, float top) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(i =>
                {
                    var icon = ui.FrameIcon(size);
                    // For faces of 96 the left edges are 186, 294, 402 and so on.
                    UiKit.TopLeft(icon, Left + i * (size + 12), top);
                    icon.button!.raycastField!.IsTouchTarget = false;
                    return icon;
                }),
        ];
}
