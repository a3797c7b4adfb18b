/*
 * Builds the objects of a screen bottom up: a factory makes a node with a size, adds its
 * components and hands back the one a caller goes on with. Rows, columns and scroll lists add up
 * their children's sizes at the moment they are built, so a child needs its final size before it
 * is passed in. Placing is a separate step, which sets anchors and offset on an element that may
 * not have a parent yet. Buttons combine these parts with an animator whose clips reach children
 * by name, so names given here are part of how the animations work.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

/// <summary>Anything that can stand inside a container.</summary>
public readonly struct Element(SceneObject sceneObject)
{
    public SceneObject Object { get; } = sceneObject;

    public static implicit operator Element(SceneObject sceneObject) => new(sceneObject);

    /// <summary>
    /// A component stands for the object that owns it, so an Image or a button from the factories
    /// below can be passed straight to a container.
    /// </summary>
    public static implicit operator Element(Component component) => new(component.Owner);
}

/// <summary>
/// Builds screens from the game's own parts. Elements are made first and then put into containers, so that a screen
/// reads from its parts to its whole. Looks live in <see cref="Surfaces"/>, words' styles in <see cref="Style"/>.
/// </summary>
public sealed partial class UiKit(World world)
{
    public World World => world;

    // Plain things

    public SceneObject Node(string name, float width = 0, float height = 0, params ReadOnlySpan<Element> children)
    {
        // The node starts without a parent; children are attached in the order given, which layout
        // groups and sibling indices then build on.
        var node = new SceneObject(name, null, new RectTransform { SizeDelta = new(width, height) });
        foreach (var child in children)
            child.Object.SetParent(node);
        return node;
    }

    /// <summary>
    /// A width or height of zero or less takes the sprite's own measure, each axis by itself. A
    /// sprite of 64 × 32 with width 100 becomes 100 × 32; its proportions are not kept.
    /// </summary>
    public Image Picture(Sprite sprite, float width = 0, float height = 0, ImageType type = ImageType.Simple) =>
        Node(sprite.Name, width > 0 ? width : sprite.Size.X, height > 0 ? height : sprite.Size.Y)
            .Add(new Image { Sprite = sprite, Type = type });

    public Image Icon(string name, int size = 48, uint color = Tint.White, uint accent = Tint.Lime) =>
        Picture(Surfaces.Icon(name, size, color, accent));

    /// <summary>
    /// Width 0 leaves the text free to be as wide as its words, through a FitsUpTo without a real
    /// limit; any other width holds it. Height 0 becomes 1.3 times the type size, so size 30 gives
    /// 39.
    /// </summary>
    public TextExpansion Label(
        Phrase words,
        TextStyle style,
        uint color = Tint.White,
        float width = 0,
        Align align = Align.Left,
        float height = 0
    )
    {
        // Words of 1 to 29 characters name the object; empty or longer ones give "text". Buttons
        // rename the object later, since their clips look for fixed names.
        var text = Node(words.Text.Length is > 0 and < 30 ? words.Text : "text", width, height > 0 ? height : style.Size * 1.3f)
            .Add(
                new TextExpansion
                {
                    Style = style,
                    Color = Style.Color(color),
                    Align = align,
                    FitsUpTo = width == 0 ? float.MaxValue : 0,
                }
            );
        // Style, colour and limit are set in the initializer above, so they already hold when the
        // words are shown.
        text.Show(words);
        text.Owner.Rect.AnchoredPosition = default;
        return text;
    }

    /// <summary>Several lines, as high as they need.</summary>
    public TextExpansion Paragraph(Phrase content, float width, TextStyle? style = null, uint color = Tint.Text, Align align = Align.Left)
    {
        // Starts as a label of the given width, then switches to wrapping before the height is
        // measured for that width. Half a type size is added: 120 measured at size 30 gives 135.
        var text = Label(content, style ?? Style.Body, color, width, align);
        text.Overflow = Overflow.Wrap;
        text.Owner.Rect.Height = text.PreferredHeight(width) + text.Style.Size * .5f;
        return text;
    }

    /// <summary>What a page has to explain. It lies on glass, since behind pages are houses and people.</summary>
    /// <param name="lines">So many have room, for words that change.</param>
    public Image Note(Phrase words, int lines = 0, float width = 1024)
    {
        // Taken from the width on both sides but added to the height once: a note of 1024 has text
        // 968 wide, with 14 above and 14 below it.
        const float Air = 28;
        var style = Style.Caption with { Size = 30 };
        var text = Paragraph(words, width - 2 * Air, style, Tint.White, Align.Center);
        // With a number of lines the measured height gives way to a fixed one, and the words are
        // fitted into it: 3 lines are 3 × 30 × 1.4 = 126, so the note is 154 high however long the
        // words become.
        if (lines > 0)
            (text.Owner.Rect.Height, text.Overflow) = (lines * style.Size * 1.4f, Overflow.Fit);
        text.VerticalAlign = .5f;
        return Surface(Surfaces.Glass(28), width, text.Owner.Rect.Height + Air, At(text, .5f, .5f));
    }

    // Containers

    public SceneObject Row(float spacing = 20, params ReadOnlySpan<Element> children) => Group(Direction.Horizontal, spacing, children);

    public SceneObject Column(float spacing = 20, params ReadOnlySpan<Element> children) => Group(Direction.Vertical, spacing, children);

    /// <summary>
    /// Measures the children along the direction and takes the largest across it. A child that
    /// grows afterwards does not change the size found here; Scroll therefore switches on
    /// FitsContent for its list.
    /// </summary>
    private SceneObject Group(Direction direction, float spacing, ReadOnlySpan<Element> children)
    {
        var size = Vector2.Zero;
        foreach (var child in children)
        {
            var s = child.Object.Rect.Size;
            size =
                direction == Direction.Horizontal
                    ? new(size.X + s.X + spacing, Math.Max(size.Y, s.Y))
                    : new(Math.Max(size.X, s.X), size.Y + s.Y + spacing);
        }
        // The loop adds a spacing after each child, and the one after the last comes off again:
        // widths 100, 50 and 80 with spacing 20 make 290, then 270.
        size -= direction == Direction.Horizontal ? new(spacing, 0) : new(0, spacing);
        var group = Node(direction == Direction.Horizontal ? "row" : "column", size.X, size.Y, children);
        group.Add(new LayoutGroup { Direction = direction, Spacing = spacing });
        return group;
    }

    /// <summary>A surface with something in its middle. The surface stretches, its shadow reaches beyond.</summary>
    public Image Surface(Sprite sprite, float width, float height, params ReadOnlySpan<Element> children)
    {
        // A sprite without a border is stretched as a whole; one with a border is sliced, so that
        // its corners keep their shape at any size. No layout group is added, so children stand
        // where their own anchors put them.
        var image = Node(sprite.Name, width, height, children)
            .Add(new Image { Sprite = sprite, Type = sprite.Border == default ? ImageType.Simple : ImageType.Sliced });
        return image;
    }

    /// <summary>A list that scrolls; its content grows with its children.</summary>
    public ScrollView Scroll(float width, float height, float spacing, params ReadOnlySpan<Element> children)
    {
        var content = Group(Direction.Vertical, spacing, children);
        content.Name = "content";
        // Group adds a LayoutGroup in each case, which is what the "!" rests on.
        content.Get<LayoutGroup>()!.FitsContent = true;
        // The list takes the window's width instead of that of its widest child, and hangs from
        // the top middle, so it grows downwards.
        content.Rect.Pin(new(.5f, 1), default, new(width, content.Rect.Height));
        var window = Node("scroll", width, height, content);
        window.Add(new TouchArea());
        window.Add(new RectMask());
        return window.Add(new ScrollView { Content = content.Rect });
    }

    // Places: where an element stands in its parent

    /// <summary>Fixes an element to a point of its parent: (0, 1) is the top left corner, y runs upwards.</summary>
    public static T At<T>(T element, float anchorX, float anchorY, float x = 0, float y = 0)
        where T : Component
    {
        // Hands back the component it was given, so that placing can be nested in the call that
        // builds the parent.
        Place(element.Owner, anchorX, anchorY, x, y);
        return element;
    }

    public static SceneObject At(SceneObject element, float anchorX, float anchorY, float x = 0, float y = 0)
    {
        Place(element, anchorX, anchorY, x, y);
        return element;
    }

    private static void Place(SceneObject element, float anchorX, float anchorY, float x, float y)
    {
        // Both anchors meet in one point, so the element keeps its size when the parent's changes.
        // The pivot is left as it is, and it is the pivot that lands on the point. Callers often
        // place an element before it has a parent, so attaching it must leave these values alone.
        var rect = element.Rect;
        rect.AnchorMin = rect.AnchorMax = new(anchorX, anchorY);
        rect.AnchoredPosition = new(x, y);
    }

    /// <summary>Two texts share the width of a line as their words need it, and shrink alike where it is too short.</summary>
    public static void ShareLine(Text first, Text second, float width)
    {
        // Each text gets the same part of its preferred width. 300 and 100 in a line of 200 give a
        // share of .5, so 150 and 50; in a line of 800 they grow to 600 and 200. The floor of 1
        // keeps two empty texts from dividing by zero; both then get width 0.
        var (one, other) = (first.PreferredSize.X, second.PreferredSize.X);
        var share = width / Math.Max(1, one + other);
        (first.Owner.Rect.Width, second.Owner.Rect.Width) = (one * share, other * share);
    }

    /// <summary>In reference pixels from the top left, as layouts are drawn: the element's own top left corner goes there.</summary>
    public static SceneObject TopLeft(Element element, float x, float y)
    {
        // The offset moves the pivot so that the corner lands on (x, y). An element of 100 × 40
        // with its pivot in the middle, put at (10, 20), gets (10 + 50, -20 - 20) = (60, -40). The
        // size is read here, so it must be final.
        var rect = element.Object.Rect;
        rect.AnchorMin = rect.AnchorMax = new(0, 1);
        rect.AnchoredPosition = new Vector2(x, -y) + rect.Size * new Vector2(rect.Pivot.X, rect.Pivot.Y - 1);
        return element.Object;
    }

    // Actions

    public ButtonExpansion Button(
        Phrase words,
        ButtonLook look = ButtonLook.Primary,
        float width = 420,
        int height = 108,
        string? icon = null
    ) => Button(words, out _, look, width, height, icon);

    /// <summary>
    /// Makes the label, sets a sign beside it if there is an icon, lays both on a painted surface
    /// and then describes each state as a clip. The label also goes out to callers who need to
    /// reach the words afterwards.
    /// </summary>
    public ButtonExpansion Button(
        Phrase words,
        out TextExpansion label,
        ButtonLook look = ButtonLook.Primary,
        float width = 420,
        int height = 108,
        string? icon = null
    )
    {
        var colors = Surfaces.Colors(look);
        // Room is left at the sides in proportion to the height: 420 × 108 leaves 322.8 for the
        // words, and 268.8 when a sign needs its half height as well.
        var text = Label(
            words,
            Style.Button(height),
            colors.Words,
            align: Align.Center,
            width: width - height * .9f - (icon == null ? 0 : height * .5f)
        );
        label = text;
        var face = text.Owner;
        Image? signImage = null;
        if (icon != null)
        {
            // The clips below find these two as "face/sign" and "face/words", so the names have to
            // change together.
            signImage = Icon(icon, (int)(height * .5f), colors.Words, colors.Accent);
            (signImage.Owner.Name, label.Owner.Name) = ("sign", "words");
            // The width granted so far becomes the limit, and the rectangle is fitted to the
            // words. This has to come before Row, which reads the label's size just once.
            text.FitsUpTo = text.Owner.Rect.Width;
            text.FitRect();
            face = Row(height * .12f, signImage, text);
        }
        // Either the label itself or the row of sign and words. Both answer to the same name, so
        // the moving clips need not know which it is.
        face.Name = "face";
        var root = Surface(Surfaces.Button(look, ButtonState.Normal, height), width, height, face);
        root.Owner.Name = words.Text.Length > 0 ? words.Text : "button";
        root.IsTouchTarget = true;
        if (look == ButtonLook.Primary)
        {
            AddSheen(root, height);
            root.Owner.Add(new FirstFocus());
        }
        // The normal sprite is the one the surface already carries; the other two are painted for
        // the same look and height.
        var (normal, pressed, disabled) = (
            root.Sprite!,
            Surfaces.Button(look, ButtonState.Pressed, height),
            Surfaces.Button(look, ButtonState.Disabled, height)
        );
        var down = new Vector2(0, -7);
        // The sprite changes at once on the button itself, while the movement runs on its child
        // "face". Sunk by 7, the words follow the pressed surface.
        Move Face(Sprite sprite, Vector2 from, Vector2 to, float seconds) =>
            Move.Frames([sprite], 0).With(Move.Between(from, to, seconds).On("face"));
        var words1 = Style.Color(colors.Words);
        var grey = Style.Color(Surfaces.DisabledWords);
        // The sign's colours are painted into its sprite, so a disabled sign needs a sprite of its
        // own, with both colours grey.
        var greySign = icon == null ? null : Surfaces.Icon(icon, (int)(height * .5f), Surfaces.DisabledWords, Surfaces.DisabledWords);
        // Without a sign the face is the label and can be tinted directly. With one, the label
        // lies a level deeper, and the sign changes by its sprite.
        Move Words(Color color, Sprite? sign) =>
            sign == null
                ? Move.Tint(color, color, 0).On("face")
                : Move.Tint(color, color, 0).On("face/words").With(Move.Frames([sign], 0).On("face/sign"));
        // A press that the state ends has changed the size.
        Move Rest(Sprite sprite, Color color, Sprite? sign) =>
            Face(sprite, default, default, 0).With(Words(color, sign)).With(Move.Scale(1, 1, 0));
        // Compares the phrase's identity, not its shown text, so another phrase that happens to
        // read the same does not count as closing.
        var isClosing = (words.Kind, words.Id) == (Texts.Com.Close.Kind, Texts.Com.Close.Id);
        // "out" and "decide" both bring the face back up, but from different scales and at
        // different speed. The resting states set sprite, colour, place and size in no time, so
        // they hold whatever state came before.
        return root.Owner.Add(
            new ButtonExpansion
            {
                raycastField = root,
                seType = isClosing ? ButtonExpansion.SeType.Close : ButtonExpansion.SeType.Deside,
                animator = States(
                    root.Owner,
                    ("in", Face(pressed, default, down, .08f)),
                    ("out", Face(normal, down, default, .12f).With(Move.Scale(.98f, 1, .12f, Eases.OutBack))),
                    ("none", Rest(normal, words1, signImage?.Sprite)),
                    ("decide", Face(normal, down, default, .12f).With(Move.Scale(.97f, 1, .16f, Eases.OutBack))),
                    ("inactive", Rest(disabled, grey, greySign)),
                    ("lock", Rest(disabled, grey, greySign)),
                    ("empty", Rest(disabled, grey, greySign))
                ),
            }
        );
    }

    private void AddSheen(Image button, int height)
    {
        // Both measures follow from the button's height alone, so the height is enough to tell
        // these sprites apart by name. A button of 108 gets a light of 97 × 102.
        var light = Picture(
            Surfaces.Paint(
                $"sheen {height}",
                (int)(height * .9f),
                height - 6,
                default,
                1,
                (p, box) =>
                {
                    using var slat = Shapes.Slat(box, 1);
                    p.Fill(slat, Tint.White);
                }
            )
        );
        // Starts unseen and is handed to Sheen, which holds it from here on. The sibling index is
        // set after the parent, since it counts among that parent's children; index 0 puts the
        // light before the face.
        light.Enabled = false;
        light.Owner.SetParent(button.Owner);
        light.Owner.SiblingIndex = 0;
        button.Owner.Add(new Sheen { Light = light });
    }

    /// <summary>A square action: a sign with its name below and, if there is news, a number.</summary>
    public ButtonExpansion IconButton(string icon, Phrase? caption = null, uint accent = Tint.Lime, int size = 108, uint color = Tint.White)
    {
        var root = Surface(Surfaces.IconButton(size), size, size, Icon(icon, (int)(size * .58f), color, accent));
        root.Owner.Name = caption?.Text ?? icon;
        // Without a caption the surface takes the touch itself; with one, a larger area below
        // takes its place.
        Graphic touched = root;
        if (caption == null)
            root.IsTouchTarget = true;
        else
        {
            const int Captioned = 52;
            // At size 108 the area is 108 × 160. Moved down by 26, its upper edge meets that of
            // the button, and it reaches 52 below it, over the caption, whose middle lies at that
            // same 26 below the button's edge.
            touched = Node("touch", size, size + Captioned).Add(new TouchArea());
            At(touched, .5f, .5f, 0, -Captioned / 2f).Owner.SetParent(root.Owner);
            At(Label(caption, Style.OnPicture, width: size + 60, align: Align.Center), .5f, 0, 0, -Captioned / 2f)
                .Owner.SetParent(root.Owner);
        }
        var (normal, pressed) = (root.Sprite!, Surfaces.IconButton(size, pressed: true));
        return root.Owner.Add(
            new ButtonExpansion
            {
                raycastField = touched,
                animator = States(
                    root.Owner,
                    ("in", Move.Frames([pressed], .08f).With(Move.Scale(1, .96f, .08f))),
                    ("out", Move.Frames([normal], 0).With(Move.Scale(.96f, 1, .12f, Eases.OutBack))),
                    ("none", Rest(1)),
                    ("inactive", Rest(.45f)),
                    ("lock", Rest(.45f)),
                    ("empty", Rest(.3f))
                ),
            }
        );

        // Sets sprite, alpha and scale together, because any of them may have been left changed by
        // the state before. The alpha alone tells the resting states apart.
        Move Rest(float alpha) => Move.Frames([normal], 0).With(Move.Fade(alpha, alpha, 0)).With(Move.Scale(1, 1, 0));
    }

    /// <summary>Makes any surface an action: cells, cards, tiles.</summary>
    public ButtonExpansion Pressable(Image surface)
    {
        // The surface keeps its sprite in each state and answers by scale alone, so this suits
        // surfaces of any look.
        surface.IsTouchTarget = true;
        return surface.Owner.Add(new ButtonExpansion { raycastField = surface, animator = PressStates(surface.Owner) });
    }

    /// <summary>A touch anywhere on what it lies upon goes on.</summary>
    public ButtonExpansion TouchAnywhere()
    {
        // A colourless image of no size, stretched over its parent; it covers something only after
        // the caller has put it into one.
        var touch = Node("touch").Add(new Image { Color = Color.Clear });
        touch.Owner.Rect.Stretch();
        touch.Owner.Add(new FirstFocus { ActsAtOnce = true });
        return Pressable(touch);
    }

    /// <summary>How a surface gives way to the finger.</summary>
    private AnimationContller PressStates(SceneObject surface) =>
        States(
            surface,
            ("in", Move.Scale(1, .975f, .08f)),
            ("out", Move.Scale(.975f, 1, .12f, Eases.OutBack)),
            ("none", Move.Scale(1, 1, 0)),
            ("decide", Move.Scale(.975f, 1, .16f, Eases.OutBack)),
            ("inactive", Move.Scale(1, 1, 0)),
            ("lock", Move.Scale(1, 1, 0)),
            ("empty", Move.Scale(1, 1, 0))
        );

    /// <summary>Named movements of an element, played through the controller that comes back.</summary>
    public AnimationContller States(SceneObject element, params (string Name, Clip Clip)[] states)
    {
        // Adds a new animator and controller on each call, so it is meant to run once per element.
        // Paths in the clips, such as "face/words", start at this element.
        var animator = element.Add(new Animator());
        foreach (var (name, clip) in states)
            animator.AddState(name, clip);
        return element.Add(new AnimationContller { animator = animator });
    }
}
