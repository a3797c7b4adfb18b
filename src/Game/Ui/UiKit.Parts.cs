using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Ui;

// Signs, gauges, fields and headings that many screens share.
public sealed partial class UiKit
{
    /// <summary>A number in a red field, with room for two digits.</summary>
    public Image Badge(string number, int height = 44)
    {
        var text = Label(number, new TextStyle(height * .6f, 800), align: Align.Center);
        var width = Math.Max(height + 2, text.Owner.Rect.Width + height * .6f);
        text.Owner.Rect.Width = width - 10;
        return Surface(Surfaces.Badge(height), width, height, text);
    }

    /// <summary>The foot of a page grows dark, so that words stand out. In a high window the dark goes on below the page.</summary>
    public SceneObject ShadeBelow(int height = 840) =>
        Node("shade", 1080, height, TopLeft(Surface(Tiles.ShadeFromBelow, 1080, height), 0, 0), TopLeft(DarkBelow(), 0, height));

    /// <summary>What a high window shows below a page.</summary>
    public SceneObject DarkBelow() => Node("foot", 1080, 1920).Add(new Image { Color = Style.Color(0x2A1858, .92f) }).Owner;

    /// <summary>A small word on a leaning field.</summary>
    public Image Tag(Phrase words, Blend2 color, uint wordColor = Tint.Ink, int height = 42)
    {
        var text = Label(words, new TextStyle(MathF.Max(Style.Least, height * .56f), 900), wordColor, align: Align.Center);
        return Surface(
            Surfaces.Slat($"tag {color.Top:X6} {color.Bottom:X6}", height, color, shadow: .36f),
            text.Owner.Rect.Width + height * 1.1f,
            height,
            text
        );
    }

    /// <summary>Lies between two bright lines, from edge to edge of the window.</summary>
    public Image Band(int height, Blend2 color, uint line = Tint.Lime)
    {
        // Dialogs begin a little smaller than the page. The band has to reach its edges then, too.
        const int Width = 1200,
            Columns = 8,
            Line = 6;
        return Picture(
            Surfaces.Paint(
                $"band {height} {color.Top:X6} {color.Bottom:X6} {line:X6}",
                Columns,
                height,
                default,
                0,
                (p, box) =>
                {
                    p.Box(box.Left, box.Top, box.Width, box.Height, color, .94f);
                    foreach (var y in new[] { box.Top, box.Bottom - Line })
                        p.Box(box.Left, y, box.Width, Line, line);
                }
            ),
            Width,
            height
        );
    }

    public enum WordLook
    {
        Lime,
        Gold,
        Silver,
        Prism,
    }

    /// <summary>A word that fills the screen for a moment: victory, a great success, a level.</summary>
    public TextExpansion BigWord(Phrase words, WordLook look = WordLook.Lime, float width = 1000, float size = 176)
    {
        var text = Label(words, Style.Result with { Size = size, Outline = size * .09f }, width: width, align: Align.Center);
        text.Overflow = Overflow.Fit;
        var (block, colors) = look switch
        {
            WordLook.Gold => (0x8A3D0Cu, (uint[])[0xC9780E, Tint.Gold, 0xFFF6C8, Tint.Gold]),
            WordLook.Silver => (0x4A5688u, [0x7C8BB4, 0xE4E8FF, Tint.White, 0xC9D2F0]),
            WordLook.Prism => (0x5A2A9Cu, Emblem.Rarities[2]),
            _ => (0x3F7A12u, [0x9FD40F, Tint.Lime, Tint.LimeHigh, Tint.White]),
        };
        // Before the gradient, which colours only the top layer.
        text.Owner.Add(new FillingShadow { effectColor = Style.Color(block), effectDistance = new(0, size * -.055f) });
        text.Owner.Add(
            new GradationMesh
            {
                gradationType = look == WordLook.Prism ? GradationMesh.GradationType.Horizontal : GradationMesh.GradationType.Vertical,
                gradient = new([.. colors.Select(color => Style.Color(color))]),
            }
        );
        return text;
    }

    /// <summary>Tells what a touch does while the screen waits for one.</summary>
    public TapHint TapHint(Phrase words, float width = 900)
    {
        var text = Label(words, Style.TapOn, Tint.White, width, Align.Center);
        var group = text.Owner.Add(new CanvasGroup { Alpha = 0 });
        var states = States(
            text.Owner,
            ("in", Move.Fade(0, 1, .2f).With(Move.Scale(.8f, 1, .25f, Eases.OutBack))),
            ("wait", Move.Fade(1, .4f, .9f, Eases.InOutSine).Then(Move.Fade(.4f, 1, .9f, Eases.InOutSine)).Repeat()),
            ("out", Move.Fade(1, 0, .15f))
        );
        return text.Owner.Add(new TapHint { tapAnimation = states, group = group });
    }

    /// <summary>The house mark before a heading, and a fine line behind it.</summary>
    public SceneObject Heading(Phrase words, float width, uint color = Tint.White, uint ticks = Tint.Lime)
    {
        var mark = Picture(
            Surfaces.Paint($"ticks {ticks:X6}", 30, 30, default, 2, (p, box) => p.Ticks(box.Left, box.MidY, 26, 2, ticks, .46f, .28f))
        );
        var text = Label(words, new TextStyle(30, 800), color);
        var used = 44 + text.Owner.Rect.Width + 16;
        var line = Node("line", Math.Max(0, width - used), 2).Add(new Image { Color = Style.Color(color, .16f) });
        var heading = Node(words, width, 40, mark, text, line);
        TopLeft(mark, 0, 5);
        TopLeft(text, 44, (40 - text.Owner.Rect.Height) / 2);
        TopLeft(line, used, 19);
        return heading;
    }

    /// <summary>A leaning gauge; the fill shows the share, a paler one what was just lost.</summary>
    public (SceneObject Root, Image Fill, Image Lost) Gauge(float width, int height, Blend2 color, float share = 1)
    {
        var back = Surface(Surfaces.Slat("gauge back", height, Tint.Night900, .9f, edge: .3f), width, height);
        var (lost, fill) = (GaugePart("lost", width, height, (0xFFD9D0, 0xFF8C84)), GaugePart("fill", width, height, color));
        lost.Owner.SetParent(back.Owner);
        fill.Owner.SetParent(back.Owner);
        lost.FillAmount = fill.FillAmount = share;
        return (back.Owner, fill, lost);
    }

    /// <summary>A layer of a gauge of this size.</summary>
    public Image GaugePart(string name, float width, int height, Blend2 color)
    {
        var inner = height - Math.Max(4, height / 5);
        return Node(name, width - (height - inner) - 2, inner)
            .Add(
                new Image
                {
                    Sprite = GaugeSprite(name, color, inner),
                    Type = ImageType.Filled,
                    FillLean = Painter.Lean,
                }
            );
    }

    /// <summary>The same in another colour.</summary>
    /// <param name="height">Of the layer itself.</param>
    public static Sprite GaugeSprite(string name, Blend2 color, int height) =>
        Surfaces.Paint(
            $"gauge {name} {color.Top:X6} {color.Bottom:X6} {height}",
            64,
            height,
            default,
            0,
            (p, box) =>
            {
                p.Box(box.Left, box.Top, box.Width, box.Height, color);
                p.Box(box.Left, box.Top, box.Width, box.Height * .38f, Tint.White, .28f);
            }
        );

    /// <summary>Ten leaning pips, as for stamina.</summary>
    public (SceneObject Root, Image[] Pips) Pips(int count, int height, float step)
    {
        var root = Node("pips", count * step, height);
        var pips = new Image[count];
        for (var i = 0; i < count; i++)
        {
            pips[i] = Surface(Surfaces.Slat("pip", height, (0xFFE98A, 0xFFB81F), radius: .12f), step + height * Painter.Lean - 4, height);
            TopLeft(pips[i], i * step, 0);
            pips[i].Owner.SetParent(root);
        }
        return (root, pips);
    }

    /// <summary>A currency with its count and, if it can be bought, a plus.</summary>
    public (SceneObject Root, Text Count, ButtonExpansion? Plus) Currency(string icon, string count, float width, bool canBuy = true)
    {
        var field = Surface(Surfaces.Slat("header field", 68, (Tint.Night700, Tint.Night900), .9f, edge: .28f, shadow: .3f), width, 68);
        var sign = Icon(icon, 64);
        var text = Label(count, new TextStyle(33, 800), width: width - (canBuy ? 142 : 92), align: Align.Right);
        TopLeft(sign, -6, 2);
        TopLeft(text, 62, 12);
        sign.Owner.SetParent(field.Owner);
        text.Owner.SetParent(field.Owner);
        if (!canBuy)
            return (field.Owner, text, null);
        var plus = Surface(Surfaces.Slat("plus", 52, (Tint.LimeHigh, Tint.Lime)), 56, 52, Icon("plus", 30, Tint.Ink));
        TopLeft(plus, width - 66, 8);
        plus.Owner.SetParent(field.Owner);
        return (field.Owner, text, Pressable(plus));
    }

    /// <summary>Parts of one dark slat; the chosen one is lime.</summary>
    public (SceneObject Root, ButtonExpansion[] Tabs, Action<int> Choose) Tabs(float width, int height, params Phrase[] words)
    {
        var group = TabGroup(width, height, words);
        return (group.Owner, [.. group.tabButtons], group.Setup);
    }

    /// <summary>The same with all that tabs can do: <c>tabs.SetOnTabChangeEvent(Show); tabs.Setup(0);</c></summary>
    public TabButtonGroup TabGroup(float width, int height, params Phrase[] words)
    {
        var root = Surface(Surfaces.Slat("tabs", height, Tint.Night800, edge: .24f), width, height);
        var part = (width - 16) / words.Length;
        var tabs = words
            .Select(
                (word, i) =>
                {
                    var text = Label(word, new TextStyle(height * .38f, 800), width: part - 24, align: Align.Center);
                    text.Overflow = Overflow.Fit;
                    var sign = At(Icon("lock", height / 2, Tint.Mist, Tint.Night800), 0, .5f, height * .6f);
                    sign.Enabled = false;
                    var field = Surface(Surfaces.Slat("tab", height - 12, (Tint.LimeHigh, Tint.Lime)), part, height - 12, text, sign);
                    field.IsTouchTarget = true;
                    TopLeft(field, 8 + i * part, 6);
                    field.Owner.SetParent(root.Owner);
                    return field.Owner.Add(
                        new TabButtonExpansion
                        {
                            field = field,
                            words = text,
                            lockSign = sign,
                            raycastField = field,
                            seType = ButtonExpansion.SeType.Tab,
                            animator = PressStates(field.Owner),
                        }
                    );
                }
            )
            .ToArray();
        var group = root.Owner.Add(new TabButtonGroup { tabButtons = tabs });
        group.Setup(0);
        return group;
    }

    /// <summary>Says that something is on its way.</summary>
    public SceneObject FlyingKite()
    {
        var kite = Picture(
            Surfaces.Paint("loading kite", 150, 270, default, 4, (p, box) => p.Kite(box.MidX, box.Top + 78, 70, Tint.Lime, Tint.Coral))
        ).Owner;
        var animator = kite.Add(new Animator());
        animator.AddState(
            "fly",
            Move.Turn(-14, 14, .9f, Eases.InOutSine)
                .With(Move.Slide(new(-16, 0), new(16, 18), .9f, Eases.InOutSine))
                .Then(Move.Turn(14, -14, .9f, Eases.InOutSine).With(Move.Slide(new(16, 18), new(-16, 0), .9f, Eases.InOutSine)))
                .Repeat()
        );
        animator.Play("fly");
        // It flies around the middle of its node, which can stand anywhere.
        return Node("kite", 150, 270, At(kite, .5f, .5f));
    }

    /// <summary>Who waits may play: flicks in an empty sky are answered by as many small kites.</summary>
    public void AnswerFlicks(SceneObject sky)
    {
        sky.Add(new TouchArea());
        sky.Add(
            new FlickEffect
            {
                parent = sky,
                effect = () =>
                    Picture(
                        Surfaces.Paint(
                            "small kite",
                            96,
                            160,
                            default,
                            4,
                            static (p, box) => p.Kite(box.MidX, box.Top + 50, 44, Tint.Gold, Tint.Aqua)
                        )
                    ),
                effectDuration = .25f,
                effectFadeTime_In = .2f,
                effectFadeTime_Out = .5f,
            }
        );
    }

    /// <summary>Something that a player has asked for takes its time, and nothing else on the screen says so.</summary>
    public SceneObject WaitingKite(Func<bool> isWaiting, float patience = LateSign.Patience)
    {
        var sign = At(Node("waiting", 200, 300, At(FlyingKite(), .5f, .5f)), .5f, .5f);
        sign.Add(
            new LateSign
            {
                IsWaiting = isWaiting,
                After = patience,
                group = sign.Add(new CanvasGroup { Alpha = 0 }),
            }
        );
        return sign;
    }
}
