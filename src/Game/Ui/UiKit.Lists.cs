/*
 * Builds lists that scroll, pages that are turned, and the icons and cards that stand in them. A
 * list or a row of pages is a content object inside a Window, which cuts it off at its edges; an
 * IconScrollList on the content gets a function that makes cells, and a scroll component on the
 * window moves the content. Cells are tied to their button through Bind before they join their
 * object. Icons and cards are built with empty texts and hidden marks, and hand references to
 * these parts to their component. The static painters at the end give the sprites for the steps of
 * rarity.
 */
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

// Lists of any length, their cells, and pages that are turned.
public sealed partial class UiKit
{
    /// <summary>
    /// A long list. The cells are made once, as many as fit, and show whatever comes into sight:
    /// <c>var (view, list) = ui.List(1024, 1400, () => ui.RowCell(1024, 128, (i, row) => row.Show(names[i])));</c>
    /// and, whenever the items are known, <c>list.Fill(names.Length);</c>
    /// </summary>
    public (ScrollView View, IconScrollList List) List(
        float width,
        float height,
        Func<IconBase> cell,
        int columns = 1,
        float gap = 18,
        float margin = 14
    )
    {
        // Made ahead of the others because its size decides how many are needed. It is not thrown
        // away: FirstAnd hands it to the list as the first cell. The function must therefore
        // return a cell that already has its size.
        var first = cell();
        var size = first.Owner.Rect.Size;
        var content = Node("content");
        content.Rect.Pin(new(0, 1), default, new(width, 0));
        // Two lines may wait above the window; one below lets the keys walk on.
        var lines = (int)MathF.Ceiling(height / (size.Y + gap)) + 3;
        // A height of 1400 with cells of 128 and a gap of 18 gives 1400 / 146, rounded up to 10,
        // and 3 more: 13 lines, times the columns. ItemSize is the step from cell to cell and so
        // includes the gap. The offset centres the columns: five of 180 take 972 with their gaps,
        // which leaves 26 on either side of 1024.
        var list = content.Add(
            new IconScrollList
            {
                ItemBase = FirstAnd(first, cell),
                instantCount = lines * columns,
                row = columns,
                ItemSize = size + new Vector2(gap),
                padding = new(gap),
                offset = new((width - columns * size.X - (columns - 1) * gap) / 2, -margin),
            }
        );
        // Shorter by the margin at both ends: 1372 for a window of 1400.
        var bar = ScrollBar(height - 2 * margin);
        At(bar, 1, .5f, -6);
        var window = Window(content, width, height);
        // The bar belongs to the window and not to the content, or it would scroll away with the
        // cells. It is added after the content and so lies above it.
        bar.Owner.SetParent(window);
        return (window.Add(new ScrollView { Content = content.Rect, VerticalBar = bar }), list);
    }

    /// <summary>
    /// Pages that are turned by a finger, by arrows or by themselves, with a dot for each. A page is as large as the
    /// window: <c>var pages = ui.Pages(1024, 400, () => banner, isLoop: true); pages.List.Fill(5);</c>
    /// </summary>
    public (SceneObject Root, FixedScrollRect View, IconScrollList List, DotPagenation Dots, FeedPager Pager) Pages(
        float width,
        float height,
        Func<IconBase> page,
        bool isLoop = false,
        float autoTime = 0,
        bool hasArrows = true
    )
    {
        var content = Node("content");
        // Unlike in a list the size of a cell is known from the start, so no page has to be made
        // for measuring.
        content.Rect.Pin(new(0, 1), default, new(width, height));
        // Pages touch each other: the step is exactly the width of the window, so one page fills
        // it when the list snaps. An autoTime of 0 leaves the turning to the player; more than 0
        // turns on isAuto and also takes away the sound.
        var list = content.Add(
            new IconScrollList
            {
                ItemBase = page,
                // Keys lead to the pages on both sides, which have to exist for that.
                instantCount = 5,
                scrollOffsetCount = 1,
                ItemSize = new(width, height),
                direction = IconScrollList.Direction.Horizon,
                isLoop = isLoop,
                isAuto = autoTime > 0,
                autoTime = autoTime,
                // Pages that turn by themselves are silent.
                seType = autoTime > 0 ? IconScrollList.SeType.None : IconScrollList.SeType.Flick,
                isSnap = true,
            }
        );
        var window = Window(content, width, height);
        // Only sideways, so that a finger moving up or down does not shift the page.
        var view = window.Add(
            new FixedScrollRect
            {
                Content = content.Rect,
                Horizontal = true,
                Vertical = false,
            }
        );
        var dots = Dots();
        ButtonExpansion Arrow(string icon, float side, float x)
        {
            var arrow = IconButton(icon, size: 84);
            arrow.seType = ButtonExpansion.SeType.Arrow;
            return At(arrow, side, .5f, x);
        }
        // The dots have their middle 34 below the lower edge, outside the given height, so the
        // caller has to leave room there. They and the arrows hang on the root, because the window
        // would cut them off.
        var root = Node("pages", width, height, window, At(dots, .5f, 0, 0, -34));
        // Without arrows both are null. The loop below then skips them, and the pager is given
        // null for both buttons.
        var (back, next) = hasArrows ? (Arrow("back", 0, 30), Arrow("next", 1, -30)) : default;
        foreach (var arrow in new[] { back, next })
            arrow?.Owner.SetParent(root);
        var pager = root.Add(
            new FeedPager
            {
                backButton = back,
                forwardButton = next,
                fixedScrollRect = view,
                dots = dots,
            }
        );
        return (root, view, list, dots, pager);
    }

    /// <summary>
    /// Starts with no width and no dots, since the number of pages is not known yet. The template
    /// makes one dot of 34 by 20 at each call, and the layout keeps 10 between them.
    /// </summary>
    public DotPagenation Dots()
    {
        var row = Node("dots", 0, 20);
        row.Add(new LayoutGroup { Spacing = 10 });
        return row.Add(new DotPagenation { elementTemplate = () => Surface(Surfaces.White(20), 34, 20) });
    }

    /// <summary>Turns parts into the cell of a list, which can be pressed and held.</summary>
    public T Cell<T>(T cell, float width, float height, params ReadOnlySpan<Element> children)
        where T : IconSelectableBase
    {
        // The surface comes first because it is both what is pressed and the object that the cell
        // joins. Bind goes before Add, so the cell has its button when it becomes part of the
        // object.
        var surface = Surface(Surfaces.ListCell(Surfaces.Cell.Normal), width, height, children);
        cell.Bind(Pressable(surface), surface);
        return surface.Owner.Add(cell);
    }

    /// <summary>
    /// A fighter or thing in its frame, alone or as a cell: <c>ui.FrameIcon(180, (i, icon) => icon.ShowFighter(ids[i], levels[i], stars[i]))</c>.
    /// </summary>
    public FrameIcon FrameIcon(int size = 200, Action<int, FrameIcon>? fill = null)
    {
        var ground = Picture(Widgets.FrameIcon.NightGround(size), size, size);
        var art = this.Art(size, size);
        // Darkens the lower 38 percent, growing from clear to .85, so that the numbers can be read
        // on any picture: at size 200 it begins at 124. Drawing inside the shape keeps it out of
        // the cut corners.
        var shade = Picture(
            Surfaces.Paint(
                $"icon shade {size}",
                size,
                size,
                default,
                0,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                    p.Inside(shape, () => p.Box(0, size * .62f, size, size * .38f, Tint.Night900, 0, .85f));
                }
            ),
            size,
            size
        );
        var frame = Node("frame", size, size).Add(new Image { Sprite = Surfaces.RarityFrame(0, size) });
        // Texts shrink with the icon, but not below Style.Least, so on small icons they take up a
        // larger share.
        var style = new TextStyle(MathF.Max(Style.Least, size * .15f), 900) { Outline = 3 };
        var (left, right) = (Label("", style), Label("", style, align: Align.Right));
        foreach (var number in new[] { left, right })
        {
            // A second line stands above the first.
            number.Owner.Rect.Height = number.PreferredSize.Y;
            // The box stays one line high, measured while it is empty. Aligned this way, the
            // lowest line keeps its place and further lines grow out of the box upwards.
            number.VerticalAlign = 1;
        }
        // In the upper left corner and switched off, as it has no sprite yet. At size 200 it is 50
        // wide around 26, so it begins 1 from the edge.
        var sign = At(Node("sign", size / 4f, size / 4f).Add(new Image { Enabled = false }), 0, 1, size * .13f, -size * .13f);
        var veil = Picture(
            Surfaces.Paint(
                $"icon veil {size}",
                size,
                size,
                default,
                0,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                    p.Fill(shape, Tint.Night800, .72f);
                }
            ),
            size,
            size
        );
        var lockSign = Icon("lock", size / 3, Tint.Mist, Tint.Night800);
        var barSign = Icon("close", size / 2, Tint.Coral, Tint.Night800);
        // These three are single pictures, so disabling the image is enough. Label, dot and crown
        // further down carry texts as children, which is why their whole objects are made inactive
        // instead.
        veil.Enabled = lockSign.Enabled = barSign.Enabled = false;
        var cursor = Cursor(size);
        var numbers = At(Node("numbers", size, size * .2f, left, right), .5f, 0, 0, size * .13f);
        var words = Label("", new TextStyle(MathF.Max(Style.Least, size * .125f), 900), Tint.Ink, size * .86f, Align.Center);
        words.Overflow = Overflow.Fit;
        // Never lower than 28: size 200 gives 40, but size 100 gives 28 and not 20. It covers part
        // of the numbers, and comes after them in the icon for that reason.
        var label = At(Surface(Surfaces.White(Math.Max(28, size / 5)), size * .98f, Math.Max(28, size / 5), words), .5f, 0, 0, size * .07f);
        // Must stand out among many icons.
        var dot = Tag(Texts.Hom.New, (Tint.Coral, Tint.CoralDeep), Tint.White, Math.Max(24, (int)(size * .2f)));
        // Reaches 4 beyond the right edge whatever its words measure, because half its own width
        // is taken off.
        At(dot, 1, 1, 4 - dot.Owner.Rect.Width / 2, -size * .06f);
        var crown = At(Icon("crown", (int)(size * .28f), Tint.Gold, Tint.White), .5f, 1, 0, -size * .03f);
        var awakenings = Label(
            "",
            new TextStyle(MathF.Max(Style.Least, size * .14f), 900) { Outline = 3 },
            width: size * .2f,
            align: Align.Center
        );
        // Hangs on the crown, so that it is hidden and shown together with it.
        At(awakenings, .5f, .5f, 0, -size * .03f).Owner.SetParent(crown.Owner);
        foreach (var mark in new[] { label, dot, crown })
            mark.Owner.Active = false;
        // The children go from back to front: the veil darkens picture and shade but leaves frame,
        // locks and numbers bright, and the cursor is on top. The clear image on the root takes
        // the touches for the full square.
        var touch = Node("icon", size, size, ground, art, shade, veil, frame, lockSign, barSign, numbers, sign, label, dot, crown, cursor)
            .Add(new Image { Color = Color.White.WithAlpha(0), IsTouchTarget = true });
        var icon = new FrameIcon
        {
            size = size,
            ground = ground,
            art = art,
            frame = frame,
            sign = sign,
            veil = veil,
            barSign = barSign,
            numbers = numbers,
            left = left,
            right = right,
            lockSign = lockSign,
            cursor = cursor,
            label = label,
            labelWords = words,
            newSign = dot,
            crown = crown,
            awakenings = awakenings,
            Kit = this,
            Filling = fill,
        };
        icon.Bind(Pressable(touch));
        return touch.Owner.Add(icon);
    }

    /// <summary>
    /// Shared by the card and by CardFrame, so that a frame painted for another rarity fits the
    /// same card without moving its parts.
    /// </summary>
    private const int CardWidth = 330,
        CardHeight = 410;

    /// <summary>A fighter of a team: <c>card.ShowFighter(id, level, stars, "LEADER")</c>.</summary>
    public FighterCard FighterCard(Action<int, FighterCard>? fill = null)
    {
        // 2 smaller on each side, so that the picture's border is hidden under the frame's edge.
        // The corner of 44 is the one that CardFrame uses.
        var art = this.Art(CardWidth - 4, CardHeight - 4, 44);
        var frame = Picture(CardFrame(0), CardWidth, CardHeight);
        var sign = At(Node("sign", 64, 64).Add(new Image { Enabled = false }), 0, 1, 48, -48);
        // The array is needed: the ticks are walked through twice, for the row and for the card. A
        // bare query would build new ones the second time, and the card would hold ticks that are
        // not in the scene.
        var ticks = Enumerable
            .Range(0, 3)
            .Select(_ => Surface(Surfaces.Slat("card tick", 26, (0xFFE98A, 0xFFB81F), radius: .12f), 22, 26))
            .ToArray();
        // Three ticks of 22 with gaps of 2 take 70 of the 104.
        var rarity = Surface(Surfaces.Slat("card ticks", 40, Tint.Ink, .9f), 104, 40, Row(2, [.. ticks.Select(t => (Element)t)]));
        At(rarity, 1, 1, -68, -36);
        var (name, level) = (
            Label("", new TextStyle(44, 900) { Lean = .2f, Outline = 3 }, width: CardWidth - 40),
            Label("", new TextStyle(36, 900) { Outline = 3 }, width: 120)
        );
        var stars = Label("", new TextStyle(26, 800) { Outline = 3 }, Tint.Gold, 170, Align.Right);
        At(name, .5f, 0, 4, 78);
        // Places count from the middle of a text: 120 wide around 84 begins at 24. The stars are
        // measured the same way from the right and end 19 before that edge.
        At(level, 0, 0, 84, 34);
        At(stars, 1, 0, -104, 32);
        var word = Label("", new TextStyle(27, 900), Tint.Ink, 130, Align.Center);
        word.VerticalAlign = .5f;
        var tag = At(Surface(Surfaces.White(40), 150, 40, word), 0, 0, 83, 130);
        var cursor = Cursor(CardWidth, CardHeight);
        var root = Node("card", CardWidth, CardHeight, art, frame, sign, rarity, name, level, stars, tag, cursor)
            .Add(new Image { Color = Color.White.WithAlpha(0), IsTouchTarget = true });
        var card = new FighterCard
        {
            art = art,
            frame = frame,
            sign = sign,
            ticks = ticks,
            nameText = name,
            levelText = level,
            starText = stars,
            tag = tag,
            tagText = word,
            cursor = cursor,
            Filling = fill,
        };
        // The root itself is what is pressed; it also carries the component afterwards, just as
        // the icon does.
        card.Bind(Pressable(root));
        return root.Owner.Add(card);
    }

    /// <summary>Of a detailed card, for its width.</summary>
    internal const float CardCorner = .1f;

    /// <summary>A fighter to fall in love with: <c>card.Setup(id);</c></summary>
    /// <param name="edge">Units of white around the picture.</param>
    public SimpleDetailedCreate DetailedCard(float width, float height, float edge = 6)
    {
        // A share of the width, used for the picture and for its shade, so both are cut alike at
        // any size: a width of 600 gives 60.
        var corner = width * CardCorner;
        var art = this.Art(width, height, corner);
        // The drawing depends on width, height and edge, so the name holds all three. The corner
        // needs no mention, as it follows from the width.
        var shade = Picture(
            Surfaces.Paint(
                $"detailed shade {width} {height} {edge}",
                (int)width,
                (int)height,
                default,
                0,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, corner);
                    p.Inside(shape, () => p.Box(box.Left, box.Top + height * .6f, width, height * .4f, Tint.Night900, 0, .9f));
                    p.Edge(shape, edge, Tint.White, .9f, .4f);
                }
            )
        );
        var (name, second) = (
            Label("", new TextStyle(width * .13f, 900) { Lean = .2f, Outline = 4 }, width: width - 60),
            Label("", new TextStyle(width * .062f, 800) { Outline = 3 }, Tint.LimeHigh, width - 60)
        );
        // The block of 160 has its middle 92 above the lower edge and so reaches from 12 to 172.
        // The name then stands at 72 and the smaller second line above it at 142, both within the
        // shade on cards of the usual upright form.
        var words = Node("words", width, 160, At(second, .5f, 1, 0, -30), At(name, .5f, 0, 0, 60));
        var limited = At(Tag(this.Of(Texts.ElementName.Limited), Tint.Gold, height: 50), 1, 1, -86, -44).Owner;
        limited.Active = false;
        return Node("detailed card", width, height, art, shade, At(words, .5f, 0, 0, 92), limited)
            .Add(
                new SimpleDetailedCreate
                {
                    character = art,
                    mainName = name,
                    subName = second,
                    limitedLabel = limited,
                }
            );
    }

    /// <summary>One slat for each step of rarity.</summary>
    internal static Sprite RarityTicks(int rarity) =>
        Surfaces.Paint($"rarity ticks {rarity}", 110, 34, default, 4, (p, box) => p.RarityTicks(box, rarity));

    /// <summary>The same on a dark field, for bright rows.</summary>
    internal static Sprite RarityField(int rarity, int width, int height) =>
        Surfaces.Paint(
            $"rarity field {rarity} {width}",
            width,
            height,
            default,
            2,
            (p, box) =>
            {
                // The field is filled before the ticks are drawn, or it would cover them.
                using var shape = Shapes.Slat(box, height * .2f);
                p.Fill(shape, Tint.Ink, .9f);
                p.RarityTicks(box, rarity);
            }
        );

    /// <summary>The edge in the rarity's colours and the shade on which the name stands.</summary>
    internal static Sprite CardFrame(int rarity, bool isAwakened = false) =>
        Surfaces.Paint(
            $"card frame {rarity} {isAwakened}",
            CardWidth,
            CardHeight,
            default,
            16,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, 44, 12);
                // Starts 56 percent down and reaches .9 at the bottom. It is painted before the
                // edge, so the colours of the edge are not dulled by it.
                p.Inside(shape, () => p.Box(box.Left, box.Top + CardHeight * .56f, CardWidth, CardHeight * .44f, Tint.Night900, 0, .9f));
                using var edge = Shapes.Kite(box, 44, 12);
                // An awakened card has the wider golden edge whatever its rarity. Otherwise the
                // rarity picks the colours and must be a valid index into Emblem.Rarities.
                if (isAwakened)
                    p.Edge(edge, 12, (Tint.GoldHigh, Tint.GoldLow));
                else
                    p.EdgeAcross(edge, 8, Emblem.Rarities[rarity]);
            }
        );

    /// <summary>
    /// Takes over the content as its child. The touch area covers the whole window, so a drag can
    /// also begin in a gap between cells, and the mask hides what lies outside.
    /// </summary>
    private static SceneObject Window(SceneObject content, float width, float height)
    {
        var window = new SceneObject("window", null, new RectTransform { SizeDelta = new(width, height) });
        content.SetParent(window);
        window.Add(new TouchArea());
        window.Add(new RectMask());
        return window;
    }

    /// <summary>
    /// The colour is part of the sprite's name, as it is part of the drawing. The handle's
    /// rectangle is handed to the bar, which has the full height while the handle starts at 40.
    /// </summary>
    private ScrollBar ScrollBar(float height, uint color = Tint.White)
    {
        var handle = Surface(
            Surfaces.Paint(
                $"scroll handle {color:X6}",
                10,
                40,
                new(0, 8, 0, 8),
                1,
                (p, box) =>
                {
                    using var bar = Shapes.Pill(box);
                    p.Fill(bar, color, .55f);
                }
            ),
            10,
            40
        );
        return Node("scroll bar", 10, height, handle).Add(new ScrollBar { Handle = handle.Owner.Rect });
    }

    /// <summary>
    /// Wraps a function so that its first call returns the cell that was already made and later
    /// calls make new ones. With A made before, three calls give A, B and C.
    /// </summary>
    private static Func<IconBase> FirstAnd(IconBase made, Func<IconBase> more)
    {
        IconBase? first = made;
        return () =>
        {
            var next = first ?? more();
            // Forgets the cell once it is handed out; otherwise the same one would be given for
            // several places in the list.
            first = null;
            return next;
        };
    }
}
