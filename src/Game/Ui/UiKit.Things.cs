/*
 * Builds lists and grids whose cells are filled from a ThingList. Rows, Icons and Cards each
 * supply a kind of cell and go through Things, which makes the scrolling view, wires the presses
 * and adds the words for an empty list. Cells know only an index; each callback looks up the thing
 * at that index when it runs, so presses follow the present order and filter. ListTools works on
 * the same list's Model: its buttons change the order there, and the Model's Changed event brings
 * their words up to date.
 */
namespace Vortan.Game.Ui;

// Lists of things that know their order, their filter and what is chosen. On a page they take the room that is left.
public sealed partial class UiKit
{
    /// <summary>
    /// The view and the node around it both start with this height, so they have to use the same
    /// value.
    /// </summary>
    private const float AnyHeight = 800;

    /// <summary>
    /// Things with words, one below the other: <c>ui.Rows&lt;Notice&gt;((notice, row) => row.Show(notice.Title), Open)</c>.
    /// Fill it by <c>list.Show(notices, "Nothing new.")</c>.
    /// </summary>
    /// <param name="action">What the button of a row does, for rows that have one.</param>
    public ThingList<T> Rows<T>(
        Action<T, RowCell> show,
        Action<T>? press = null,
        Action<T>? action = null,
        float height = 156,
        float width = 1024,
        Action<T>? hold = null
    )
        where T : notnull
    {
        // Declared before it is made, because the callbacks below need the list that they belong
        // to. They capture the variable, not its value, so they work once Things has returned;
        // none of them may run before that.
        ThingList<T> things = null!;
        return things = Things<T>(
            () =>
            {
                // The row is handed to show together with its thing, so a row can serve another
                // index later without new wiring.
                var cell = RowCell(width, height, (i, row) => show(things[i], row));
                // Tells the row whether a press leads anywhere. The press itself is wired in
                // Things.
                cell.onPress = press != null;
                // Always wired, as a row can't know whether the caller has an action. Without one
                // the button does nothing.
                cell.SetOnActionEvent(i => action?.Invoke(things[i]));
                return cell;
            },
            press,
            hold,
            width: width + 56
        );
    }

    /// <summary>A grid of pictures in frames: <c>ui.Icons&lt;Unit&gt;((unit, icon) => icon.ShowFighter(unit.id, unit.level, 0), Choose)</c></summary>
    /// <param name="areNamed">Things say below their pictures what they are.</param>
    public ThingList<T> Icons<T>(
        Action<T, FrameIcon> show,
        Action<T>? press = null,
        Action<T>? hold = null,
        int columns = 5,
        int size = 180,
        float width = 1080,
        bool areNamed = false,
        ButtonExpansion.SeType sound = ButtonExpansion.SeType.Deside
    )
        where T : notnull
    {
        // A label reaches a little below its icon.
        const float NameHeight = 68,
            Below = 14;
        // Fill and the press callbacks read this variable later, as in Rows.
        ThingList<T> things = null!;
        things = Things(
            () =>
            {
                var icon = FrameIcon(size, Fill);
                icon.button!.seType = sound;
                if (areNamed)
                {
                    // The label hangs from the icon's lower edge. Its middle lies 34 + 14 = 48
                    // below, so it reaches from 14 to 82 below the icon.
                    icon.Name = At(
                        Label("", new TextStyle(26, 700) { Outline = 4 }, Tint.White, size + 2, Align.Center, NameHeight),
                        .5f,
                        0,
                        0,
                        -NameHeight / 2 - Below
                    );
                    icon.Name.Owner.SetParent(icon.Owner);
                    (icon.Name.Overflow, icon.Name.VerticalAlign) = (Overflow.Wrap, 0);
                }
                return icon;
            },
            press,
            hold,
            columns,
            gap: 26,
            width: width
        );
        // Makes each cell 68 - 16 + 14 = 66 taller, although the label reaches 82 down. The other
        // 16 come out of the gap of 26, which leaves 10 before the next icon. It has to wait until
        // Things has made the List.
        if (areNamed)
            things.List.ItemSize += new Vector2(0, NameHeight - 16 + Below);
        return things;

        // Sets the mark of the choice, then lets the screen show the thing. An icon that still
        // looks selected but whose thing isn't chosen goes back to Normal; another look stays as
        // it is. Where nothing can be chosen, the look isn't touched at all.
        void Fill(int i, FrameIcon icon)
        {
            // What the screen shows, it lays over the mark of the choice.
            if (things.Model.MostChosen > 0)
                icon.look =
                    things.Model.IsChosen(things[i]) ? Surfaces.Cell.Selected
                    : icon.look == Surfaces.Cell.Selected ? Surfaces.Cell.Normal
                    : icon.look;
            show(things[i], icon);
        }
    }

    /// <summary>A grid of large cards of fighters.</summary>
    public ThingList<T> Cards<T>(Action<T, FighterCard> show, Action<T>? press = null, Action<T>? hold = null)
        where T : notnull
    {
        // Assigned late for the same reason as in Rows.
        ThingList<T> things = null!;
        return things = Things(() => FighterCard((i, card) => show(things[i], card)), press, hold, columns: 3);
    }

    /// <summary>Things in cells of a screen's own.</summary>
    public ThingList<T> Things<T>(
        Func<IconSelectableBase> cell,
        Action<T>? press = null,
        Action<T>? hold = null,
        int columns = 1,
        float gap = 18,
        float width = 1080
    )
        where T : notnull
    {
        ThingList<T> things = null!;
        var (view, list) = List(
            width,
            AnyHeight,
            () =>
            {
                // Handlers are attached once, when a cell is made. They get the index that the
                // cell has at the time of the press, so refilling a cell needs no new handler.
                var made = cell();
                // Without a callback nothing is attached, here and for the long press.
                if (press != null)
                    made.SetOnButtonPressEvent(i => press(things[i]));
                if (hold != null)
                    made.SetOnLongPressEvent(i => hold(things[i]));
                return made;
            },
            columns,
            gap
        );
        // Leaves 110 free on each side and stays off until the list has nothing to show.
        var empty = Paragraph("", width - 220, align: Align.Center);
        empty.Enabled = false;
        return things = Node("things", width, AnyHeight, view, empty)
            .Add(
                new ThingList<T>
                {
                    View = view,
                    List = list,
                    Empty = empty,
                }
            );
    }

    /// <summary>The cell of <see cref="Rows{T}"/>, also alone.</summary>
    public RowCell RowCell(float width, float height, Action<int, RowCell>? fill = null)
    {
        // The column at the right that note, count and action share. The gauge below has to leave
        // it free.
        const float RightWidth = 240;
        // With a height of 156 the icon measures 122 and has 17 above and below.
        var icon = FrameIcon((int)height - 34);
        // The icon would otherwise catch the touch that is meant for the whole row.
        icon.button!.raycastField!.IsTouchTarget = false;
        TopLeft(icon, 16, 17);
        // Letters grow with the row, but within limits: a height of 156 gives 39, held at 38, and
        // below 128 they stay at 32. The detail reaches its limit of 29 at a height of 145.
        var title = Label("", new TextStyle(Math.Clamp(height * .25f, 32, 38), 800), Tint.Text, 100);
        var detail = Label("", new TextStyle(Math.Clamp(height * .2f, 28, 29), 700), Tint.Soft, 100);
        var note = Label("", new TextStyle(26, 700), Tint.Soft, RightWidth, Align.Right);
        var count = Label("", new TextStyle(40, 900) { Lean = .12f }, Tint.Text, RightWidth, Align.Right);
        foreach (var text in new[] { title, detail, note, count })
            text.Overflow = Overflow.Fit;
        // What is left between the icon's square and the right column: 1024 - 156 - 240 - 60 = 568
        // for a row of usual size.
        var gauge = GaugeBar(width - height - RightWidth - 60, 20, (Tint.LimeHigh, Tint.Lime));
        var action = Button("", out var actionWords, ButtonLook.Night, RightWidth, 84);
        var tagWords = Label("", new TextStyle(22, 900), Tint.White, 120, Align.Center);
        tagWords.Overflow = Overflow.Fit;
        var tag = Surface(Widgets.RowCell.TagGround(), 148, Widgets.RowCell.TagHeight, tagWords);
        var placeWords = Label("", new TextStyle(32, 900), Tint.Ink, 60, Align.Center);
        placeWords.Overflow = Overflow.Fit;
        var place = Surface(Widgets.RowCell.PlaceGround(), 76, Widgets.RowCell.PlaceHeight, placeWords);
        // A portrait that is 6 less than the row and stands 3 from its edges. It starts inactive,
        // so a plain row shows only its icon.
        var (portrait, wind, face) = this.RowPortrait((int)height - 6);
        TopLeft(portrait, 3, 3);
        portrait.Active = false;
        // One plain colour needs no more than 8 by 8 points; the picture is stretched to the 12 by
        // height - 6 given here.
        var band = Picture(
            Surfaces.Paint("row band", 8, 8, default, 0, static (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, Tint.White)),
            12,
            height - 6
        );
        var next = At(Picture(Widgets.RowCell.Sign(Surfaces.Cell.Normal)), 1, .5f, -48);
        // The object gets the references, the arguments after it are the children. Portrait and
        // band come first so that the rest lies over them. The words of action, tag and place are
        // missing among the children because they already hang in their fields.
        return Cell(
            new RowCell
            {
                icon = icon,
                title = title,
                detail = detail,
                note = note,
                count = count,
                gauge = gauge,
                action = action,
                actionWords = actionWords,
                tag = tag,
                tagWords = tagWords,
                place = place,
                placeWords = placeWords,
                next = next,
                portrait = portrait,
                wind = wind,
                face = face,
                band = band,
                Kit = this,
                Filling = fill,
            },
            width,
            height,
            portrait,
            band,
            icon,
            title,
            detail,
            note,
            count,
            gauge,
            action,
            tag,
            place,
            next
        );
    }

    /// <summary>Leads to a filter, and says how many wishes it has.</summary>
    public (ButtonExpansion Button, Badge Count) FilterButton()
    {
        var sieve = IconButton("filter", size: 84);
        sieve.Owner.Add(new LastFocus());
        return (sieve, CountBadge(sieve.Owner));
    }

    /// <summary>In the corner of something that leads to several others. It is hidden at 0.</summary>
    public Badge CountBadge(SceneObject on)
    {
        // The kit's method Badge makes the picture; the component of the same name is added below.
        // The middle of the sign lies 8 inside the upper right corner.
        var sign = At(Badge("0", 40), 1, 1, -8, -8);
        sign.Owner.SetParent(on);
        // Finds the label that the method Badge has put into the field, so that field must keep a
        // Text among its children.
        var badge = sign.Owner.Add(new Badge { numberText = sign.Owner.GetInChildren<Text>()! });
        // Replaces the "0" that the label was made with by the component's own state for nothing
        // to count.
        badge.SetNumber(0);
        return badge;
    }

    /// <summary>The order of a list and its direction, above the list that they serve.</summary>
    /// <param name="keep">Hears of every change, to remember it for the next visit.</param>
    public SceneObject ListTools<T>(ThingList<T> list, IReadOnlyList<ListOrder<T>> orders, Action? keep = null, float width = 1024)
        where T : notnull
    {
        // There must be at least one order, since the first one labels the button and sorts the
        // list. The button takes what the square one and the gap leave: 1024 - 84 - 16 = 924.
        const int Height = 84;
        // Orders can be older than the present language.
        var order = Button(
            orders[0].Words with
            {
                Text = orders[0].Words.Now(World),
            },
            out var orderWords,
            ButtonLook.Light,
            width - Height - 16,
            Height,
            "sort"
        );
        var turn = IconButton("swap", size: Height);
        var model = list.Model;
        // Done before anyone listens and without keep, so opening a page doesn't count as a change
        // by the player. It also replaces an order that the model had before; a remembered one has
        // to be set after this call.
        model.Sort(orders[0]);
        order.onClick += () => list.Run(Choose());
        // Keeps the order and turns only its direction.
        turn.onClick += () => Sort(model.Order, !model.IsTurnedRound);
        // Listens to the model and not to the buttons, so a change from elsewhere, such as a
        // restored order, shows here too. Without an order the button has no words.
        model.Changed += () =>
        {
            orderWords.Show(model.Order?.Words.Now(World) ?? "");
            // Finds the button's icon by its node name, so that name must stay "sign". It stands
            // on its head while the direction is turned round.
            order.Owner.FindDeep("sign")!.Transform.LocalRotation = Turn.Degrees(0, 0, model.IsTurnedRound ? 180 : 0);
        };
        var tools = Row(16, order, turn);
        // Keys begin at the list.
        tools.Add(new LastFocus());
        return tools;

        IEnumerator Choose()
        {
            // The words are looked up at each opening, in the language of that moment. If the
            // present order isn't among the orders, FirstOrDefault yields an empty pair and so
            // index 0, which marks the first. A choice keeps the direction.
            yield return SceneRoot.Instance.Open<SortPopup>(dialog =>
                dialog.Setting(
                    [.. orders.Select(order => order.Words.Now(World))],
                    orders.Index().FirstOrDefault(pair => pair.Item == model.Order).Index,
                    index => Sort(orders[index], model.IsTurnedRound)
                )
            );
        }

        void Sort(ListOrder<T>? chosen, bool isTurnedRound)
        {
            // Choosing what already holds neither sorts again nor calls keep.
            if ((chosen, isTurnedRound) == (model.Order, model.IsTurnedRound))
                return;
            // Sorts before keep is called, so that keep finds the new order and direction in the
            // model.
            model.Sort(chosen, isTurnedRound);
            keep?.Invoke();
        }
    }
}
