/*
 * Builds the moving parts of a screen: running numbers, gauges, clocks, tickers, an exchange box
 * and marks that flash or pulse. Nearly all methods go the same way: they make labels and pictures
 * with the kit's helpers, place them by anchor and offset, then hang a component on a node that
 * holds references to them. That component is returned, and the caller drives it from then on,
 * while the methods here only assemble and set the start. GaugeBar serves ExpGauge, and CountUp
 * serves PowerUp three times. SunFlash, Cursor and DifficultyBadge hand over something that shows
 * nothing yet.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

// What moves by itself: numbers, gauges, times, news.
public sealed partial class UiKit
{
    /// <summary>A number that can run: <c>score.Play(0, 128_400);</c></summary>
    public TextCountUp CountUp(
        long value,
        TextStyle? style = null,
        uint color = Tint.LimeHigh,
        float width = 400,
        Align align = Align.Left,
        string format = "{0:N0}",
        Ease? curve = null
    )
    {
        // The component sits on the label's own node, so whoever holds the returned counter also
        // reaches the text through its Owner. Without a curve it takes OutCubic.
        var count = Label("0", style ?? Style.Number, color, width, align)
            .Owner.Add(new TextCountUp { format = format, curve = curve ?? Eases.OutCubic });
        // Comes after format and curve are set, so that the first value is already written in the
        // caller's format and not as the bare "0" of the label.
        count.Setting(value);
        return count;
    }

    /// <summary>A number whose changed digits fall into place.</summary>
    public NumberSprite Digits(
        long value,
        TextStyle style,
        uint color = Tint.White,
        float width = 300,
        Align align = Align.Center,
        NumberSprite.VariableNumberStatus state = NumberSprite.VariableNumberStatus.Normal,
        int slots = 3
    ) =>
        Label("", style, color, width, align)
            .Owner.Add(
                new NumberSprite
                {
                    variableNumberState = state,
                    slots = slots,
                    value = value,
                }
            );

    /// <summary>A gauge that can lose, fill and, with parts, be counted.</summary>
    public CommonGage GaugeBar(float width, int height, Blend2 color, float share = 1, int parts = 0)
    {
        // Gauge gets no share here and so starts full. The share that was asked for is set by
        // Setup below, once the component knows both images.
        var (root, fill, lost) = Gauge(width, height, color);
        // Begins at 1 because only the borders between parts get a line. With 4 parts there are
        // three, at .25, .5 and .75 of the width; with 0 or 1 there is none.
        for (var i = 1; i < parts; i++)
        {
            // The name carries the height because size and lean of the line follow from it.
            // Anything else that the drawing comes to depend on belongs in the name too.
            var line = Picture(
                Surfaces.Paint(
                    $"gauge part {height}",
                    (int)(height * Painter.Lean) + 4,
                    height - 4,
                    default,
                    1,
                    (p, box) =>
                    {
                        using var cut = Shapes.Slat(box, 1);
                        p.Fill(cut, Tint.Night900);
                    }
                )
            );
            // The cast comes before the division. As whole numbers 1 / 4 would be 0, and the lines
            // would all stand at the left end.
            At(line, (float)i / parts, .5f).Owner.SetParent(root);
        }
        var gauge = root.Add(new CommonGage { filledImage = fill, lostImage = lost });
        gauge.Setup(share);
        return gauge;
    }

    /// <summary>A fighter's experience: a pale gauge for what a training would bring, the gauge itself, and what is missing.</summary>
    public CharacterExpGageController ExpGauge(float width, uint wordColor = Tint.White)
    {
        // The gauges leave 240 at the right for the words, which take 220 of it. At a width of 600
        // the gauges reach from 0 to 360 and the words from 380 to 600.
        const int Height = 30;
        var text = Label("", Style.Caption, wordColor, 220, Align.Right);
        var (gain, gauge) = (
            GaugeBar(width - 240, Height, (0xEBFF86, 0xCBF52F), 0),
            GaugeBar(width - 240, Height, (0x8CF0FF, 0x1F9FE6), 0)
        );
        // Both gauges lie on the same spot. The upper one loses its dark ground, which is the
        // image on its root, or it would cover the pale gauge beneath.
        gauge.Get<Image>()!.Enabled = false;
        // The offset counts to the middle of a part, so half the width puts its left edge at 0.
        // The words use the same rule from the right: -110 is half of 220.
        At(gain, 0, .5f, (width - 240) / 2);
        At(gauge, 0, .5f, (width - 240) / 2);
        At(text, 1, .5f, -110);
        return Node("experience", width, 44, gain, gauge, text)
            .Add(
                new CharacterExpGageController
                {
                    gauge = gauge,
                    addExpGauge = gain,
                    expGaugeText = text,
                }
            );
    }

    /// <summary>A clock and the time that is left.</summary>
    public UIRestDayView RestTime(float width = 260, int height = 48)
    {
        // Room for the clock is kept at the left. With 260 by 48 the words are 183 wide and move
        // 21.6 to the right, so they begin at 60, while the clock ends at about 49.
        var text = Label("", new TextStyle(height * .56f, 800), width: width - height * 1.6f);
        At(text, .5f, .5f, height * .45f);
        var field = Surface(
            Surfaces.Slat("rest time", height, Tint.Night900, .82f, edge: .2f),
            width,
            height,
            At(Icon("clock", (int)(height * .66f)), 0, .5f, height * .7f),
            text
        );
        return field.Owner.Add(new UIRestDayView { eventLimitTimeText = text });
    }

    /// <summary>Bonuses that are active now, one after the other.</summary>
    /// <param name="size">Of the letters, which may then take two lines. Unless told, one line has half the height.</param>
    public BuffController Ticker(float width, int height = 56, float size = 0)
    {
        // Two lines stay close together and clear of the edges, and a third never fits.
        var style = new TextStyle(size > 0 ? size : height * .5f, 800) { LineHeight = 1.2f };
        // Only a given size fixes the height of the text box: .8 of the strip, so 44.8 for 56.
        var text = Label("", style, Tint.Ink, width - height * 1.8f, height: size > 0 ? height * .8f : 0);
        At(text, .5f, .5f, height * .5f);
        var field = Surface(
            Surfaces.Slat("ticker", height, (Tint.GoldHigh, Tint.Gold), shadow: .3f),
            width,
            height,
            At(Icon("up", (int)(height * .6f), Tint.Ink, 0xA85A06), 0, .5f, height * .8f),
            text
        );
        return field.Owner.Add(new BuffController { buffText = text });
    }

    /// <summary>News that run through a strip when they are long.</summary>
    public AnnounceTextComponent News(float width, int height = 56)
    {
        // Starts at the left edge of the strip and gets no width, as news may be longer than the
        // strip. Overflow.Free lets it run on, and the mask on the strip cuts off what sticks out.
        var text = At(Label("", new TextStyle(height * .5f, 700)), 0, .5f);
        text.Overflow = Overflow.Free;
        // Narrower than the field and moved right, to stay clear of the icon. With 1000 by 56 it
        // spans about 67 to 978, and the icon ends at 56.
        var strip = Node("strip", width - height * 1.6f, height, text);
        strip.Add(new RectMask());
        At(strip, .5f, .5f, height * .4f);
        var field = Surface(
            Surfaces.Slat("news", height, Tint.Night900, .82f, edge: .2f),
            width,
            height,
            At(Icon("info", (int)(height * .62f)), 0, .5f, height * .7f),
            strip
        );
        // The component gets the strip's rectangle as well as the text, so that it can compare the
        // two.
        return field.Owner.Add(new AnnounceTextComponent { announceTextRoot = strip.Rect, announceText = text });
    }

    /// <summary>How often? A slider over the box that says what the player will have then.</summary>
    public ItemChangeSlider Exchange(float width, string gainWords, string costWords)
    {
        var (row, slider, less, more) = Slider(width, 1, 2, wholeNumbers: true);
        var (least, most) = (Label("", Style.Caption, Tint.Soft, 300), Label("", Style.Caption, Tint.Soft, 300, Align.Right));
        // The labels are 300 wide, so offsets of 150 put them flush with both ends of the slider:
        // the least count at the left, the most at the right.
        var chooser = Column(0, row, Node("ends", width, 40, At(least, 0, .5f, 150), At(most, 1, .5f, -150)));
        var count = Label("1", new TextStyle(72, 900) { Lean = .2f }, Tint.Text, 400, Align.Center);
        (Element Words, Text Number, ArtView Thing) Line(string words)
        {
            // One line of the box: words at the left, the number at the right. Both methods of the
            // pair below differ in nothing but their words, so a change here moves both lines
            // alike.
            var (name, number) = (
                Label(words, Style.Body, Tint.Soft, 300),
                Label("", new TextStyle(36, 800), Tint.Text, width - 420, Align.Right)
            );
            var thing = this.Art(ItemChangeSlider.PictureSize, ItemChangeSlider.PictureSize);
            // Hidden at first, so a line without a picture shows its words and number alone.
            thing.Owner.Active = false;
            // Half the width of 300 plus 36, so the words begin 36 from the left edge. The number
            // ends ItemChangeSlider.Margin before the right edge in the same way.
            At(name, 0, .5f, 150 + 36);
            At(number, 1, .5f, -(width - 420) / 2 - ItemChangeSlider.Margin);
            return (Node(words, width, 56, name, number, thing), number, thing);
        }
        var (gain, cost) = (Line(gainWords), Line(costWords));
        // Two lines of 56 and the gap of 4 take 116 of the 148, which leaves 32 for the space
        // above and below.
        var facts = Surface(Surfaces.Facts(), width, 148, Column(4, gain.Words, cost.Words));
        var notice = Label("", Style.Caption, Tint.CoralDeep, width, Align.Center);
        return Column(16, count, chooser, facts, notice)
            .Add(
                new ItemChangeSlider
                {
                    sliderViewObject = chooser,
                    tradeMinCountText = least,
                    tradeMaxCountText = most,
                    slider = slider,
                    sliderLeftButton = less,
                    sliderRightButton = more,
                    tradeSelectCountText = count,
                    changingItemNumText = gain.Number,
                    usingItemNumText = cost.Number,
                    changingItemImage = gain.Thing,
                    usingItemImage = cost.Thing,
                    shardNotificationText = notice,
                }
            );
    }

    /// <summary>Power before, after and the gain.</summary>
    public CombatUpWindow PowerUp(float width)
    {
        // The old power slows down towards its end, by the default curve, while the new one runs
        // evenly.
        var (before, after) = (
            CountUp(0, new TextStyle(42, 900) { Lean = .2f }, Tint.Mist, 220, Align.Right),
            CountUp(0, Style.Name with { Size = 62 }, Tint.White, 300, curve: Eases.Linear)
        );
        var gain = CountUp(0, new TextStyle(38, 900) { Lean = .2f }, Tint.LimeHigh, 210, Align.Right, format: "+{0:N0}");
        // Sits on the node of the gain alone, so that it can fade without the rest of the window.
        var group = gain.Owner.Add(new CanvasGroup());
        var name = Label(Texts.Com.Power, Style.Caption, Tint.Mist, 300);
        // The offsets go with the widths given above. The old power spans 22 to 242, the arrow 252
        // to 288, the new power 300 to 600, and the gain the last 239 to 29 before the right edge.
        // Below a width of 839 the boxes of new power and gain overlap.
        At(name, 0, .5f, 190, 36);
        At(before, 0, .5f, 132, -16);
        At(after, 0, .5f, 450, -12);
        At(gain, 1, .5f, -134, -12);
        var field = Surface(Surfaces.Glass(), width, 132, name, before, At(Icon("next", 36), 0, .5f, 270, -16), after, gain);
        return field.Owner.Add(
            new CombatUpWindow
            {
                beforeNum = before,
                afterNum = after,
                addNum = gain,
                addNumGroup = group,
            }
        );
    }

    /// <summary>Rays behind something splendid. They begin hidden: <c>light.PlayStart();</c></summary>
    public SunFlash SunFlash(int size, uint color = Tint.GoldHigh)
    {
        var rays = Picture(
            Surfaces.Paint(
                $"sun rays {size} {color:X6}",
                size,
                size,
                default,
                0,
                (p, box) =>
                {
                    // An even count, so that broad and narrow rays still alternate where the
                    // circle closes.
                    const int Rays = 14;
                    for (var i = 0; i < Rays; i++)
                    {
                        // A point on the rim, where part is a share of the step between two rays.
                        // Inside the painter it hides the kit's own At, which places nodes.
                        SkiaSharp.SKPoint At(float part)
                        {
                            var (sin, cos) = MathF.SinCos((i + part) * MathF.Tau / Rays);
                            return new(box.MidX + sin * size / 2, box.MidY + cos * size / 2);
                        }
                        // A triangle from the middle to the rim. A step is about 25.7 degrees, of
                        // which even rays fill half and odd ones .3, so about 12.9 and 7.7
                        // degrees.
                        using var ray = Shapes.Polygon(0, new(box.MidX, box.MidY), At(0), At(i % 2 == 0 ? .5f : .3f));
                        p.Fill(ray, color, .5f);
                    }
                    p.Orb(box.MidX, box.MidY, size * .34f, Tint.White, .9f);
                    // Rays end in the air, not at an edge.
                    using var shader = SkiaSharp.SKShader.CreateRadialGradient(
                        new(box.MidX, box.MidY),
                        size / 2f,
                        [SkiaSharp.SKColors.White, SkiaSharp.SKColors.Transparent],
                        [.35f, 1],
                        SkiaSharp.SKShaderTileMode.Clamp
                    );
                    // DstIn keeps what is already painted only as far as the gradient is opaque:
                    // fully up to .35 of the radius, then less and less until nothing is left at
                    // the rim. It therefore has to come after rays and orb.
                    using var paint = new SkiaSharp.SKPaint { Shader = shader, BlendMode = SkiaSharp.SKBlendMode.DstIn };
                    p.Canvas.DrawRect(box, paint);
                }
            )
        );
        rays.Material = new Material("UiTurning");
        // Turns the picture, while fading and scaling act on the root around it, so the two
        // movements don't disturb each other.
        rays.Owner.Add(new Rotate { rotate = new(0, 0, -20) });
        var root = Node("sun flash", size, size, rays);
        root.Add(new CanvasGroup());
        // The "update" state swells by 6 percent and returns to 1, where it began, so it repeats
        // without a jump. "in" also ends at scale 1, where "update" and "out" begin.
        var animator = States(
            root,
            ("in", Move.Fade(0, 1, .2f).With(Move.Scale(.2f, 1, .4f, Eases.OutBack))),
            ("out", Move.Fade(1, 0, .25f).With(Move.Scale(1, 1.3f, .25f))),
            ("update", Move.Scale(1, 1.06f, .8f, Eases.InOutSine).Then(Move.Scale(1.06f, 1, .8f, Eases.InOutSine)).Repeat())
        );
        var flash = root.Add(new SunFlash { animationContller = animator });
        flash.display = false;
        return flash;
    }

    /// <summary>Marks the chosen one among icons of this size.</summary>
    public CursorAnimationController Cursor(int width, int? height = null)
    {
        // The smaller side sets the corners, so that they suit a long frame as well.
        var size = Math.Min(width, height ?? width);
        // Larger than the icon by 16, so 8 on each side. A missing height leaves its place in the
        // name empty, which keeps Cursor(180) apart from Cursor(180, 180): their corners differ.
        var frame = Picture(
            Surfaces.Paint(
                $"cursor {width} {height}",
                width + 16,
                (height ?? width) + 16,
                default,
                12,
                (p, box) =>
                {
                    // What counts is whether a height was given, not whether the sides are equal.
                    // Cursor(180) cuts 43.2, Cursor(180, 180) 28.8.
                    using var shape = Shapes.Kite(box, size * (height == null ? .24f : .16f), size * .08f);
                    p.Glow(shape, 8, Tint.Lime, .5f);
                    // DstOut clears the inside, glow included, so that the icon below stays
                    // visible. The edge has to follow, or its inner half would be cleared too.
                    p.Fill(shape, Tint.White, mode: SkiaSharp.SKBlendMode.DstOut);
                    p.Edge(shape, 7, Tint.Lime);
                }
            )
        );
        var animator = States(
            frame.Owner,
            ("in", Move.Scale(1.3f, 1, .2f, Eases.OutBack)),
            ("on", Move.Scale(1, 1.03f, .5f, Eases.InOutSine).Then(Move.Scale(1.03f, 1, .5f, Eases.InOutSine)).Repeat())
        );
        var cursor = frame.Owner.Add(new CursorAnimationController { CursorImage = frame, animator = animator });
        cursor.SetActive(false);
        return cursor;
    }

    /// <summary>The badge of a difficulty; it changes with <c>ChangeDifficulty</c>.</summary>
    public UIDifficultyAnimationObject DifficultyBadge(Func<DifficultyType, string> nameOf, int height = 48)
    {
        var words = Label("", new TextStyle(height * .56f, 900), Tint.White, 200, Align.Center);
        // White, because the colour comes later from Look.
        var field = Surface(Surfaces.White(height), 220, height, words);
        // No difficulty is known yet, so neither field nor words may show.
        field.Enabled = words.Enabled = false;
        var animator = States(
            field.Owner,
            ("in", Move.Fade(0, 1, .2f).With(Move.Scale(0, 1, .24f, Eases.OutBack))),
            ("out", Move.Fade(1, 0, .14f))
        );
        // Look runs when the component asks, not here, so nameOf is called anew for each
        // difficulty. A difficulty without a case of its own gets the dark colour.
        return field.Owner.Add(
            new UIDifficultyAnimationObject
            {
                animator = animator,
                image = field,
                words = words,
                Look = difficulty =>
                    (
                        Style.Color(
                            difficulty switch
                            {
                                DifficultyType.HARD => Tint.CoralDeep,
                                DifficultyType.VORTAN => 0x8A3FE8,
                                _ => Tint.Night900,
                            }
                        ),
                        nameOf(difficulty)
                    ),
            }
        );
    }
}
