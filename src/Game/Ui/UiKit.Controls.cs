/*
 * Builds the controls that the player sets: a small tree of painted surfaces and labels, with a
 * component on it that receives the parts it works with. Check box, chip and switch bring their
 * own field and their own animation between on and off, and meet in Switching, which adds words,
 * touch area and press states. Search is built upon Field, and Toggle upon a tab group. Where a
 * control starts in a given state, that state is set last, after its component has been given its
 * parts. Sizes follow from the width or height that the caller passes.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Ui;

// What the player sets: boxes, switches, sliders, words.
public sealed partial class UiKit
{
    /// <summary>A box with words next to it, which belong to the touch area.</summary>
    public CheckBoxExpansion Check(Phrase words, bool isOn = false, int size = 60, uint color = Tint.White)
    {
        // The lit face carries the icon as its child, so the icon grows together with it. At size
        // 60 the icon is 39, since the cast cuts 39.6 down.
        var mark = Surface(
            Surfaces.Paint(
                $"check on {size}",
                size,
                size,
                default,
                4,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, size * .28f, size * .1f);
                    p.Fill(shape, (Tint.LimeHigh, Tint.Lime));
                }
            ),
            size,
            size,
            Icon("check", (int)(size * .66f), Tint.Ink)
        );
        // The dark field holds the mark as its child and takes no part in the animation, so an
        // empty box remains when the mark has faded.
        var field = Surface(
            Surfaces.Paint(
                $"check off {size}",
                size,
                size,
                default,
                4,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, size * .28f, size * .1f);
                    p.Fill(shape, Tint.Night800);
                    p.Edge(shape, 3, Tint.White, .4f, .3f);
                }
            ),
            size,
            size,
            mark
        );
        // White words stand on pictures.
        var text = Label(words, new TextStyle(size * .56f, 700) { Outline = color == Tint.White ? 4 : 0 }, color);
        // Going on, the mark fades in within .12 while it grows from .4 and shoots a little past
        // its full size, as OutBack does. Going off only fades: the scale needs no way back,
        // because the next "on" starts at .4 again.
        return Switching(
            States(mark.Owner, ("on", Move.Fade(0, 1, .12f).With(Move.Scale(.4f, 1, .24f, Eases.OutBack))), ("off", Move.Fade(1, 0, .12f))),
            isOn,
            field,
            text,
            size
        );
    }

    /// <summary>The same as a line of a dialog: boxes below each other stand in one column.</summary>
    public CheckBoxExpansion CheckLine(Phrase words, float width = BoxDialogs.Inner)
    {
        // Check makes root and touch area only as wide as box and words. Both are widened here, so
        // that a tap far right of a short text still counts.
        var check = Check(words, color: Tint.Text);
        check.Owner.Rect.Width = check.raycastField!.Owner.Rect.Width = width;
        var text = check.Owner.GetInChildren<Text>()!;
        // Switching tied the words to the right edge, which has just moved, so they are tied to
        // the left one instead. 80 is the box of 60 and the gap of 20: words 200 wide get their
        // middle at 180 and begin at 80, whatever their length.
        At(text, 0, .5f, 80 + text.Owner.Rect.Width / 2);
        return check;
    }

    /// <summary>One wish among many, as in filters: lime while it is on.</summary>
    public CheckBoxExpansion Chip(Phrase words, bool isOn = false, float width = 240, int height = 66)
    {
        var style = new TextStyle(height * .38f, 800);
        // The dark words lie on the light field and come and go with it.
        var (off, on) = (Label(words, style, Tint.Mist, width - 24, Align.Center), Label(words, style, Tint.Ink, width - 24, Align.Center));
        foreach (var text in new[] { off, on })
            text.Overflow = Overflow.Fit;
        // Smaller than the field by 16 and 12, so that a dark rim of 8 at the sides and 6 above
        // and below stays visible while the chip is on.
        var light = Surface(Surfaces.Slat("tab", height - 12, (Tint.LimeHigh, Tint.Lime)), width - 16, height - 12, on);
        // The group sits on the object that is faded below, and the dark words are a child of that
        // object.
        light.Owner.Add(new CanvasGroup());
        // The pale words come before the light, which therefore covers them when it is on; the
        // other way round both words would show on top of each other.
        var field = Surface(Surfaces.Slat("tabs", height, Tint.Night800, edge: .24f), width, height, off, light);
        // No words are passed on, because both labels already lie inside the field. The root thus
        // stays exactly as wide as the chip.
        return Switching(States(light.Owner, ("on", Move.Fade(0, 1, .12f)), ("off", Move.Fade(1, 0, .12f))), isOn, field, null, height);
    }

    /// <summary>Two words of which the second means on.</summary>
    public ToggleGroup Toggle(float width, int height, Phrase off, Phrase on, bool isOn = false)
    {
        var tabs = TabGroup(width, height, off, on);
        // The toggle shares the object of its tabs and needs them before SetupChange, which puts
        // it into its first state.
        var toggle = tabs.Owner.Add(new ToggleGroup { TabButtonGroup = tabs });
        toggle.SetupChange(isOn);
        return toggle;
    }

    /// <summary>The action that a screen leads to: <c>decide.Disable();</c> until everything is chosen.</summary>
    public DecideButton DecideButton(Phrase words, float width = 420, int height = 108)
    {
        // Painted three times as wide as high, 324 by 108 at the default height, and shown at the
        // width asked for. The drawing does not depend on that width, so the name holds the height
        // alone.
        var halo = Surface(
            Surfaces.Paint(
                $"decide halo {height}",
                height * 3,
                height,
                new(height, 4, height, 4),
                34,
                (p, box) =>
                {
                    using var slat = Shapes.Slat(box, height * .17f);
                    p.Glow(slat, 15, Tint.LimeHigh, .9f);
                }
            ),
            width,
            height
        );
        // One round takes 1.6: up from .45 to 1 and back again. It ends on the value with which
        // the next one starts, so the glow does not jump when it repeats.
        var burning = halo
            .Owner.Add(new Animator())
            .AddState("burn", Move.Fade(.45f, 1, .8f, Eases.InOutSine).Then(Move.Fade(1, .45f, .8f, Eases.InOutSine)).Repeat());
        burning.Play("burn");
        var button = Button(words, ButtonLook.Primary, width, height);
        // The halo comes first and so lies behind the button. The component gets the halo's object
        // too, not just the button.
        return Node("decide", width, height, halo, button).Add(new DecideButton { button = button, effect = [halo.Owner] });
    }

    /// <summary>One of several wishes that exclude each other: <c>choices[i].UpdateItem(i == chosen, isAnimation: true);</c></summary>
    public LevelSyncButton Choice(Phrase words, float width, int height = 96)
    {
        // Leaves room for the mark. At height 96 the text starts 34.56 from the left and ends
        // about 71 before the right edge; the mark's place is 48 wide around a point 48 from that
        // edge, so it begins at 72.
        var text = Label(words, new TextStyle(height * .36f, 800), Tint.Text, width - height * 1.1f);
        text.Overflow = Overflow.Fit;
        var mark = Picture(
            Surfaces.Paint(
                $"choice mark {height}",
                height / 2,
                height / 2,
                default,
                2,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, height * .15f, height * .05f);
                    p.Fill(shape, (Tint.LimeHigh, Tint.Lime));
                    p.Icon("check", box.MidX, box.MidY, height * .34f, Tint.Ink, Tint.Ink);
                }
            )
        );
        // The empty outline stays visible, chosen or not, and shows where the mark will appear.
        var place = Picture(
            Surfaces.Paint(
                $"choice place {height}",
                height / 2,
                height / 2,
                default,
                2,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, height * .15f, height * .05f);
                    p.Edge(shape, 4, 0xB9A9D2);
                }
            )
        );
        // As a child of its place the mark is moved along with it, so only the place has to be
        // positioned below.
        mark.Owner.SetParent(place.Owner);
        At(text, 0, .5f, text.Owner.Rect.Width / 2 + height * .36f);
        var surface = Surface(Surfaces.ListCell(Surfaces.Cell.Normal), width, height, text, At(place, 1, .5f, -height * .5f));
        // Unlike a check box, the mark goes off in no time: its fade runs from 0 to 0 and lasts 0.
        // When the choice changes, the old mark is gone at once while the new one grows.
        var choice = surface.Owner.Add(
            new LevelSyncButton
            {
                button = Pressable(surface),
                surface = surface,
                checkMark = States(
                    mark.Owner,
                    ("on", Move.Fade(0, 1, .12f).With(Move.Scale(0, 1, .24f, Eases.OutBack))),
                    ("off", Move.Fade(0, 0, 0))
                ),
            }
        );
        // Starts as not chosen, without a visible change. Nothing here ties choices to each other,
        // so the caller has to update the old one as well as the new one.
        choice.UpdateItem(isSelect: false, isAnimation: false);
        return choice;
    }

    /// <summary>A field that finds: <c>search.onSearch += Show;</c></summary>
    public TextSearchComponent Search(Phrase hint, float width, int height = 84)
    {
        // The button takes the height as its size and the row puts 14 between the two. Width 600
        // and height 84 give a field of 502, and 502 + 14 + 84 is 600 again.
        var (field, button) = (Field(hint, width - height - 14, height), IconButton("search", size: height));
        return Row(14, field, button).Add(new TextSearchComponent { textInputField = field, searchButton = button });
    }

    /// <summary>A code or number that the player may need elsewhere.</summary>
    /// <param name="caption">Says what it is where nothing else does.</param>
    public TextCopyComponent CopyText(string words, float width, int height = 84, Phrase? caption = null)
    {
        var size = (int)(height * .58f);
        // 56 less than the field below, which leaves 28 on either side of the text.
        var text = Label(words, new TextStyle(height * .4f, 800), Tint.Text, width - height - 70);
        text.Overflow = Overflow.Fit;
        var field = Surface(Surfaces.Facts(), width - height - 14, height, text);
        // With a caption the field holds two lines: the text sinks by 14 and the caption stands 26
        // above the middle. Without one the text is left where the surface put it.
        if (caption != null)
        {
            var room = width - height - 70;
            At(text, .5f, .5f, 0, -14);
            At(Label(caption, new TextStyle(24, 700), Tint.Soft, room), .5f, .5f, 0, 26).Owner.SetParent(field.Owner);
        }
        var button = IconButton("copy", size: height);
        // Relies on the icon being the button's first child. Its present sprite is kept as
        // copySign next to the check mark, so that both signs can be shown by this one image.
        var sign = button.Owner.Children[0].Get<Image>()!;
        return Row(14, field, button)
            .Add(
                new TextCopyComponent
                {
                    textExpansion = text,
                    button = button,
                    sign = sign,
                    copySign = sign.Sprite!,
                    doneSign = Surfaces.Icon("check", size, Tint.Lime),
                }
            );
    }

    /// <summary>On or off: a leaning knob that slides from side to side.</summary>
    public CheckBoxExpansion Switch(bool isOn = false, int height = 60)
    {
        var width = height * 1.9f;
        // How far the knob's middle moves from the centre to either side. Height 60 gives a width
        // of 114 and a way of 27.
        var way = (width - height) / 2;
        var light = Surface(Surfaces.Slat("switch on", height, (0x9BD01A, Tint.Lime), radius: .24f), width, height);
        var knob = Surface(
            Surfaces.Slat("switch knob", height - 12, (Tint.White, 0xE6DDF4), shadow: .3f, radius: .24f),
            height * 1.06f,
            height - 12
        );
        var field = Surface(
            Surfaces.Slat("switch off", height, (Tint.Night600, Tint.Night500), edge: .2f, radius: .24f),
            width,
            height,
            light,
            knob
        );
        // One move drives two parts. The states sit on the field, and On picks the child by the
        // name of its object: the knob slides while the light fades over the same .16. For "on" at
        // height 60 the knob goes from -27 to 27 and the light from 0 to 1; "off" is the exact
        // reverse.
        Move Slide(float from, float to, float lightFrom, float lightTo) =>
            Move.Between(new(from * way, 0), new(to * way, 0), .16f)
                .On(knob.Owner.Name)
                .With(Move.Fade(lightFrom, lightTo, .16f).On(light.Owner.Name));
        return Switching(States(field.Owner, ("on", Slide(-1, 1, 0, 1)), ("off", Slide(1, -1, 1, 0))), isOn, field, null, height);
    }

    /// <summary>
    /// The common end of check box, chip and switch. The field goes to the left, the words, if
    /// there are some, to the right with 20 between: a box of 60 and words of 200 make a root of
    /// 280.
    /// </summary>
    private CheckBoxExpansion Switching(AnimationContller mark, bool isOn, Image field, Text? words, int height)
    {
        var width = field.Owner.Rect.Width + (words == null ? 0 : 20 + words.Owner.Rect.Width);
        // Fingers need more room than eyes.
        var touch = Math.Max(120, height);
        var root = Node("check", width, height, field);
        At(field, 0, .5f, field.Owner.Rect.Width / 2);
        if (words != null)
            At(words, 1, .5f, -words.Owner.Rect.Width / 2).Owner.SetParent(root);
        // At least 120 both ways, so it can reach beyond the root, whose size stays that of the
        // visible parts. A switch of 114 by 60 gets an area of 120 by 120.
        var area = Node("touch", Math.Max(width, touch), touch).Add(new TouchArea());
        area.Owner.SetParent(root);
        var box = root.Add(
            new CheckBoxExpansion
            {
                mark = mark,
                raycastField = area,
                animator = PressStates(root),
            }
        );
        // Comes last, when mark, touch area and press states are already known to the box.
        box.SetupCheckBox(isOn);
        return box;
    }

    /// <summary>A value on a line, with a step to either side.</summary>
    public (SceneObject Root, Slider Slider, ButtonExpansion Less, ButtonExpansion More) Slider(
        float width,
        float min = 0,
        float max = 1,
        bool wholeNumbers = false
    )
    {
        const int Height = 28,
            Key = 84;
        // Takes off a key of 84 and a gap of 46 on both sides: a width of 800 leaves a line of
        // 540.
        var line = width - 2 * (Key + 46);
        // Lies inside the track with 2 to spare at the ends and 4 above and below. The sprite is
        // the same 32 by 20 for any width and is stretched, so its name needs no size.
        var fill = Node("fill", line - 4, Height - 8)
            .Add(
                new Image
                {
                    Sprite = Surfaces.Paint(
                        "slider fill",
                        32,
                        Height - 8,
                        default,
                        0,
                        (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, (Tint.LimeHigh, Tint.Lime))
                    ),
                    Type = ImageType.Filled,
                    FillLean = Painter.Lean,
                }
            );
        var handle = Surface(Surfaces.Slat("slider handle", 64, (Tint.White, 0xE6DDF4), shadow: .4f, radius: .24f), 52, 64);
        var track = Surface(Surfaces.Slat("slider", Height, Tint.Night900, .9f, edge: .3f), line, Height, fill);
        // 96 high although the track has only 28, so that a finger beside the thin line still
        // takes hold. The handle belongs to the body, not to the track, and follows it in order to
        // lie on top.
        var body = Node("slider", line, 96, track, handle);
        body.Add(new TouchArea());
        var slider = body.Add(
            new Slider
            {
                Fill = fill,
                Handle = handle.Owner.Rect,
                Min = min,
                Max = max,
                WholeNumbers = wholeNumbers,
            }
        );
        // The side is both the anchor and the direction: 0 stands at the left edge and counts
        // down, 1 at the right edge and counts up. Half a key inwards puts the button just inside
        // the row.
        ButtonExpansion Step(string icon, float side)
        {
            var button = At(IconButton(icon, size: Key), side, .5f, side == 0 ? Key / 2f : -Key / 2f);
            // Whole numbers go by 1, others by a twentieth of the range: .05 from 0 to 1, or .5
            // from 0 to 10. The limits are not looked at here; the slider is given the plain sum.
            button.onClick += () => slider.Value += (side == 0 ? -1 : 1) * (wholeNumbers ? 1 : (max - min) / 20);
            return button;
        }
        var (less, more) = (Step("minus", 0), Step("plus", 1));
        return (Node("slider row", width, 96, less, body, more), slider, less, more);
    }

    /// <summary>A line to type into.</summary>
    public InputField Field(Phrase hint, float width, int height = 84, string? icon = null, int mostCharacters = 100, bool isSecret = false)
    {
        // Where the text begins. With an icon at height 84 that is 75.6, beyond the icon, which is
        // 38 wide around 42.
        var left = icon == null ? 28 : height * .9f;
        var style = new TextStyle(height * .4f, 600);
        var (label, placeholder) = (Label("", style, Tint.Text, width - left - 24), Label(hint, style, 0x8C7FA8, width - left - 24));
        var caret = Node("caret", 3, height * .56f).Add(new Image { Color = Style.Color(0x7A4FD0) });
        var selection = Node("selection", 10, height * .6f).Add(new Image { Color = Style.Color(Tint.Lime, .6f) });
        // Caret, selection and arrows hang on the label, so their places are counted from it and
        // they move when it moves.
        caret.Owner.SetParent(label.Owner);
        var field = Surface(
            Surfaces.Paint(
                $"field {height}",
                height * 2,
                height,
                new(height / 2f, 4, height / 2f, 4),
                16,
                (p, box) =>
                {
                    using var shape = Shapes.Kite(box, height * .24f);
                    p.Shadow(shape, 4, 7, .32f);
                    p.Fill(shape, (Tint.Paper, Tint.Paper2));
                    p.Edge(shape, 3, Tint.Paper3);
                }
            ),
            width,
            height,
            placeholder,
            label
        );
        // Hint and typed text get the same left edge and the same middle, so the words do not jump
        // when one takes the place of the other.
        foreach (var text in new[] { placeholder, label })
            TopLeft(text, left, (height - text.Owner.Rect.Height) / 2);
        selection.Owner.SetParent(label.Owner);
        // Whole numbers, so multiplying comes first: 84 * 3 / 10 is 25, while 3 / 10 alone would
        // be 0.
        var (arrow, between) = (height * 3 / 10, height * 3 / 4);
        var arrows = Surface(
            Surfaces.Paint(
                $"field arrows {height}",
                arrow,
                between,
                default,
                2,
                static (p, box) =>
                {
                    // Two triangles that point away from each other: one has its tip at the top
                    // and its foot half a width lower, the other is its mirror image at the
                    // bottom.
                    foreach (var (tip, foot) in new[] { (box.Top, box.Top + box.Width / 2), (box.Bottom, box.Bottom - box.Width / 2) })
                    {
                        using var arrow = Shapes.Polygon(2, new(box.MidX, tip), new(box.Right, foot), new(box.Left, foot));
                        p.Fill(arrow, 0x7A4FD0);
                    }
                }
            ),
            arrow,
            between
        );
        arrows.Owner.SetParent(label.Owner);
        if (icon != null)
            At(Icon(icon, (int)(height * .46f), Tint.Soft, 0x7A4FD0), 0, .5f, height * .5f).Owner.SetParent(field.Owner);
        field.IsTouchTarget = true;
        // Letters is a function and not a text, so the words are looked up when the field asks for
        // them, not when it is built.
        return field.Owner.Add(
            new InputField
            {
                Label = label,
                Placeholder = placeholder,
                Caret = caret,
                Selection = selection,
                Arrows = arrows,
                Letters = () => Words.Of(World, Texts.Com.Letters),
                MostCharacters = mostCharacters,
                IsSecret = isSecret,
            }
        );
    }
}
