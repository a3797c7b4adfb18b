/*
 * Builds the sprites for buttons, panels, frames, signs and lights by drawing them with a Painter.
 * Each public factory picks colours and sizes and ends in Paint, PaintFrom or PaintWide, which
 * look in a cache first and run the drawing delegate only on a miss. The cache key is name, width
 * and height alone, so whatever else changes the picture must be told by the name. PaintNew adds
 * the margin around the element and turns the canvas into a sprite. Within a drawing the order is
 * mostly glow, shadow, Cut, fill, edge, since later strokes cover earlier ones.
 */
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Look;

/// <summary>
/// A new look needs its own case in Colors, or it takes the colours of Night, which is the default
/// there. The value is also part of the name under which a button is cached.
/// </summary>
public enum ButtonLook
{
    Primary,
    Light,
    Night,
    Gold,
    Danger,
}

/// <summary>
/// Button caches a separate picture for each state. The state decides face, lip, shadow and gloss,
/// but not the size, so the three can be exchanged in the same place.
/// </summary>
public enum ButtonState
{
    Normal,
    Pressed,
    Disabled,
}

/// <summary>
/// Everything that UI elements are made of, as stretchable pictures at the reference size. Each is painted once per
/// height: leaning edges cannot be stretched upwards.
/// </summary>
public static class Surfaces
{
    /// <summary>Face, lip and the colour of words on it.</summary>
    public static (Blend2 Face, uint Lip, uint Words, uint Accent) Colors(ButtonLook look) =>
        look switch
        {
            ButtonLook.Primary => ((Tint.LimeHigh, Tint.Lime), Tint.LimeLip, Tint.Ink, 0x4F7A00),
            ButtonLook.Light => ((0xFFFFFF, 0xECE5F5), 0xB5A5CF, Tint.Text, 0x8F6BE0),
            ButtonLook.Gold => ((0xFFF0A8, 0xFFC22E), 0xBE7408, 0x3A1E08, 0xA85A06),
            ButtonLook.Danger => ((0xF2506A, 0xD42648), 0x8E1538, Tint.White, 0xFFD0D8),
            _ => ((0x5B4394, 0x3B2868), 0x1D1238, Tint.White, Tint.Lime),
        };

    public const uint DisabledWords = 0xD9D1E8;

    /// <summary>A worded action: left edge and streaked right end stay, the middle stretches.</summary>
    public static Sprite Button(ButtonLook look, ButtonState state, int height)
    {
        // The lip is the strip of darker colour that shows below the face; it is also the distance
        // by which a pressed button sinks, less one.
        var lip = height >= 88 ? 8 : 6;
        var (face, lipColor, _, _) = Colors(look);
        if (state == ButtonState.Disabled)
            (face, lipColor) = ((0x8E82A6, 0x776B92), 0x564A70);
        // The face moves towards its lip colour, a little more at the bottom. For Danger the top
        // goes from 0xF2506A to 0xE04561: red is 242 + (142 - 242) * .18 = 224, and green and blue
        // follow in the same way.
        if (state == ButtonState.Pressed)
            face = (Tint.Mix(face.Top, lipColor, .18f), Tint.Mix(face.Bottom, lipColor, .22f));
        // Both ends grow with the height, because the lean and the streaks do. A height of 88
        // gives 35 on the left and 92 on the right, and with the 8 between them that stretch a
        // picture 135 wide.
        var (left, right) = ((int)(height * .4f), (int)(height * 1.05f));
        return Paint(
            $"button {look} {state} {height}",
            left + right + 8,
            height,
            new(left, 4, right, 4),
            margin: 24,
            (p, box) =>
            {
                // Moves the face down to where the lip was, leaving one unit. The box is a struct,
                // so this changes only the copy of this drawing. It must come before the slats are
                // built, as they take their place from it.
                if (state == ButtonState.Pressed)
                    box.Offset(0, lip - 1);
                using var top = Shapes.Slat(box, height * .17f);
                using var under = Shapes.Slat(Shapes.Area(box.Left, box.Top + lip, box.Width, box.Height), height * .17f);
                // A raised button throws its shadow from the lip, the lower of the two shapes. The
                // other states get a smaller one from the face, so that they seem to lie flat.
                if (state == ButtonState.Normal)
                    p.Shadow(under, 6, 9, .36f);
                else
                    p.Shadow(top, 2, 5, .35f);
                // A pressed button has no lip left to show.
                if (state != ButtonState.Pressed)
                    p.Fill(under, lipColor);
                p.Fill(top, face);
                p.Streaks(
                    top,
                    box,
                    state == ButtonState.Disabled ? .05f
                        : look == ButtonLook.Night ? .07f
                        : .26f
                );
                // The last number lets the rim fade out towards the bottom, where the lip begins.
                p.Edge(
                    top,
                    3,
                    Tint.White,
                    state == ButtonState.Disabled ? .18f
                        : look == ButtonLook.Night ? .28f
                        : .85f,
                    0
                );
            }
        );
    }

    /// <summary>For reading.</summary>
    public static Sprite Paper(int corner = 40) =>
        Panel($"paper {corner}", corner, (Tint.Paper, 0xF4EFF9), 1, edge: (Tint.White, .9f, .9f), shadow: (14, 20, .42f));

    /// <summary>Over pictures and 3D scenes.</summary>
    public static Sprite Glass(int corner = 34, float alpha = .84f) =>
        Panel(
            $"glass {corner} {alpha}",
            corner,
            (Tint.Night700, Tint.Night900),
            alpha,
            edge: (Tint.White, .26f, .06f),
            shadow: (8, 12, .32f)
        );

    /// <summary>The tinted box for facts inside paper.</summary>
    public static Sprite Facts(int corner = 24) =>
        Panel($"facts {corner}", corner, Tint.Paper2, 1, edge: (Tint.Paper3, 1, 1), shadow: default);

    public enum Cell
    {
        Normal,
        Selected,
        Locked,

        /// <summary>Something rare.</summary>
        Golden,
    }

    /// <summary>
    /// Each kind has a prefix of its own in the name, because kinds with the same corner have the
    /// same size and would otherwise share one cached picture. Normal and any unknown value take
    /// the last case.
    /// </summary>
    public static Sprite ListCell(Cell kind, int corner = 32) =>
        kind switch
        {
            Cell.Selected => Panel(
                $"cell selected {corner}",
                corner,
                (Tint.Paper, 0xF0E9F8),
                1,
                edge: (Tint.Lime, 1, 1),
                shadow: (8, 12, .36f),
                edgeWidth: 6,
                glow: true
            ),
            Cell.Locked => Panel(
                $"cell locked {corner}",
                corner,
                (Tint.Night700, Tint.Night800),
                1,
                edge: (Tint.White, .18f, .08f),
                shadow: (8, 12, .36f)
            ),
            Cell.Golden => Panel(
                $"cell golden {corner}",
                corner,
                (0xFFF8DC, 0xFFE08A),
                1,
                edge: (Tint.Gold, 1, 1),
                shadow: (8, 12, .36f),
                edgeWidth: 4
            ),
            _ => Panel($"cell {corner}", corner, (Tint.Paper, 0xF0E9F8), 1, edge: (Tint.White, 1, 1), shadow: (8, 12, .36f)),
        };

    /// <summary>A panel in a side's colour, for what stands against each other.</summary>
    public static Sprite Side(string name, Blend2 color) =>
        Panel($"side {name}", 40, color, .92f, edge: (Tint.White, .5f, .1f), shadow: (14, 20, .42f));

    /// <summary>
    /// Draws the shared shape of paper, glass, facts, cells and sides. Only the name and the size
    /// that follows from the corner reach the cache key; colour, alpha, edge, shadow and glow do
    /// not. A caller must therefore use one name for one set of these values, or it gets the
    /// picture that was painted first. A default shadow has alpha 0, which means none.
    /// </summary>
    private static Sprite Panel(
        string name,
        int corner,
        Blend2 color,
        float alpha,
        (uint Color, float Alpha, float AlphaBelow) edge,
        (float Down, float Blur, float Alpha) shadow,
        float edgeWidth = 2.5f,
        bool glow = false
    )
    {
        // The border takes in the whole corner and 8 units more, so that stretching leaves the
        // corners alone. A corner of 40 gives a border of 48 and a picture of 112 by 144, of which
        // 16 by 48 in the middle stretch.
        var border = corner + 8;
        // Tall enough that the gradient's middle, which stretches, is quiet.
        return Paint(
            name,
            border * 2 + 16,
            border * 2 + 48,
            new(border, border, border, border),
            margin: shadow.Alpha > 0 || glow ? 44 : 2,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, corner);
                // Glow and shadow come first, as they must lie behind the surface.
                if (glow)
                    p.Glow(shape, 12, Tint.Lime, .5f);
                if (shadow.Alpha > 0)
                    p.Shadow(shape, shadow.Down, shadow.Blur, shadow.Alpha);
                // An opaque fill hides the shadow below it anyway, so only see-through panels need
                // the cut. It must stand between shadow and fill: earlier it would remove nothing
                // of the shadow, later it would remove the fill.
                if (alpha < 1)
                    Cut(p, shape);
                // The bottom is a little denser than the top, but at most opaque: .84 becomes .92,
                // and .92 becomes 1.
                p.Fill(shape, color, alpha, Math.Min(1, alpha + .08f));
                p.Edge(shape, edgeWidth, edge.Color, edge.Alpha, edge.AlphaBelow);
            }
        );
    }

    /// <summary>The dark head of a dialog with its lime line.</summary>
    public static Sprite TitleBand(int corner = 56) =>
        Paint(
            $"title band {corner}",
            corner * 2 + 16,
            132,
            new(corner, 8, corner / 4 + 8, 8),
            2,
            (p, box) =>
            {
                using var rounded = new SKRoundRect();
                // The radii go clockwise from the top left: a large one, a quarter of it, and two
                // square corners below, where the lime line runs from side to side. The borders of
                // the sprite follow the same proportion; a corner of 56 has 14 on the right and a
                // border of 22 there.
                rounded.SetRectRadii(box, [new(corner, corner), new(corner / 4, corner / 4), default, default]);
                using var shape = Shapes.Build(path => path.AddRoundRect(rounded));
                p.Fill(shape, (Tint.Night600, Tint.Night800));
                p.Box(box.Left, box.Bottom - 6, box.Width, 6, Tint.Lime);
            }
        );

    /// <summary>A square action without words.</summary>
    public static Sprite IconButton(int size = 108, bool pressed = false) =>
        Paint(
            $"icon button {size} {pressed}",
            size,
            size,
            default,
            24,
            (p, box) =>
            {
                // A pressed button sinks by 4 and its shadow comes nearer by the same 4, from 6 to
                // 2, so that the shadow stays in its place while the button moves.
                if (pressed)
                    box.Offset(0, 4);
                using var shape = Shapes.Kite(box, size * .31f, size * .1f);
                p.Shadow(shape, pressed ? 2 : 6, 9, .38f);
                p.Fill(shape, pressed ? (Tint.Night700, Tint.Night900) : (Tint.Night600, Tint.Night800), .94f);
                p.Edge(shape, 2.5f, Tint.White, .40f, .08f);
            }
        );

    /// <summary>A plain leaning bar: tabs, tags, gauges, pips, header fields. White ones take any tint.</summary>
    public static Sprite Slat(string name, int height, Blend2 color, float alpha = 1, float edge = 0, float shadow = 0, float radius = .2f)
    {
        // Each end has to hold the lean over the full height and the rounding, plus 4 to spare.
        // Only the 4 units between the ends stretch.
        var end = (int)(height * (Painter.Lean + radius)) + 4;
        // Colour, alpha, edge, shadow and radius are missing from the key, so a name must stand
        // for one set of them at a given height.
        return Paint(
            $"slat {name} {height}",
            end * 2 + 4,
            height,
            new(end, 0, end, 0),
            shadow > 0 ? 20 : 2,
            (p, box) =>
            {
                using var shape = Shapes.Slat(box, height * radius);
                if (shadow > 0)
                    p.Shadow(shape, 5, 8, shadow);
                // Without a shadow nothing has been painted yet, and there is nothing to cut.
                if (alpha < 1 && shadow > 0)
                    Cut(p, shape);
                p.Fill(shape, color, alpha);
                if (edge > 0)
                    p.Edge(shape, 2.5f, Tint.White, edge, edge * .3f);
            }
        );
    }

    public static Sprite White(int height) => Slat("white", height, Tint.White);

    /// <summary>A red number field with a white rim.</summary>
    public static Sprite Badge(int height = 44) =>
        Paint(
            $"badge {height}",
            height + 4,
            height,
            new(height / 2f, 0, height / 2f, 0),
            14,
            (p, box) =>
            {
                // The rim takes its outline from the box before that shrinks. At a height of 44
                // the picture is 48 wide; the field inside becomes 40 by 36 and leaves 4 of white
                // all around.
                using var rim = Shapes.Pill(box);
                p.Shadow(rim, 3, 4, .4f);
                p.Fill(rim, Tint.White);
                box.Inflate(-4, -4);
                using var field = Shapes.Pill(box);
                p.Fill(field, (0xF2506A, Tint.CoralDeep));
            }
        );

    /// <summary>Gold, with more light around it the further a fighter has awakened.</summary>
    /// <param name="grade">From 0 to 3.</param>
    public static Sprite AwakenedFrame(int grade, int size = 200) =>
        Paint(
            $"awakened {grade} {size}",
            size,
            size,
            default,
            20,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                // Grade 0 has no glow. Grades 1, 2 and 3 have sizes of 9, 13 and 17 and strengths
                // of .6, .75 and .9, and the last turns from gold to white.
                if (grade > 0)
                    p.Glow(shape, 5 + 4 * grade, grade > 2 ? Tint.White : Tint.Gold, .45f + .15f * grade);
                p.Shadow(shape, 5, 7, .36f);
                // Nothing is filled afterwards, so this leaves the middle empty and whatever lies
                // behind the frame shows through.
                Cut(p, shape);
                p.Edge(shape, size * .06f, (Tint.GoldHigh, Tint.GoldLow));
                p.Edge(shape, 2, Tint.White, .9f, .5f);
            }
        );

    /// <summary>Light around an icon's frame, without the frame.</summary>
    public static Sprite FrameGlow(int size) =>
        Paint(
            $"frame glow {size}",
            size,
            size,
            new(size * .07f),
            24,
            (p, box) =>
            {
                // The same corners as in AwakenedFrame and RarityFrame, so that the light follows
                // their outline at an equal size.
                using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                p.Glow(shape, 16, Tint.GoldHigh, .9f);
                // Takes away the glow inside the outline and leaves only the light around it.
                Cut(p, shape);
            }
        );

    /// <summary>A round light with soft edges.</summary>
    public static Sprite Spot(int size, uint color) =>
        Paint(
            $"spot {size} {color:X6}",
            size,
            size,
            default,
            size / 2,
            (p, box) =>
            {
                // The glow reaches past the element, hence a margin of half the size: a spot of
                // 100 is painted on a canvas of 200. The white core comes second, to lie on the
                // coloured light.
                using var wide = Shapes.Circle(box.MidX, box.MidY, size * .32f);
                using var core = Shapes.Circle(box.MidX, box.MidY, size * .16f);
                p.Glow(wide, size * .22f, color, .8f);
                p.Glow(core, size * .08f, Tint.White, 1);
            }
        );

    /// <summary>A star of four thin rays.</summary>
    public static Sprite Sparkle(int size) =>
        Paint(
            $"sparkle {size}",
            size,
            size,
            default,
            4,
            (p, box) =>
            {
                // Tips and inner corners alternate clockwise from the top. At a size of 100 the
                // tips are 50 from the middle, while the inner corners are only 9 away on each
                // axis, which makes the rays thin.
                var (x, y, far, near) = (box.MidX, box.MidY, size * .5f, size * .09f);
                using var star = Shapes.Polygon(
                    0,
                    new(x, y - far),
                    new(x + near, y - near),
                    new(x + far, y),
                    new(x + near, y + near),
                    new(x, y + far),
                    new(x - near, y + near),
                    new(x - far, y),
                    new(x - near, y - near)
                );
                p.Glow(star, 3, Tint.Gold, .8f);
                p.Fill(star, Tint.White);
            }
        );

    /// <summary>The frame and ground of a fighter or item icon, by its rarity.</summary>
    public static Sprite RarityFrame(int rarity, int size = 200) =>
        RarityFrame($"rarity {rarity} {size}", Emblem.Rarities[rarity], rarity >= 2, false, size);

    /// <param name="isMasterwork">It has golden corners.</param>
    public static Sprite PieceFrame(int rarity, bool isMasterwork, int size) =>
        RarityFrame(
            $"piece rarity {rarity} {isMasterwork} {size}",
            Emblem.PieceRarities[Math.Clamp(rarity, 0, Emblem.PieceRarities.Length - 1)],
            rarity >= 4,
            isMasterwork,
            size
        );

    /// <summary>
    /// Draws the frame for both public versions. The one for fighters and items uses the rarity as
    /// an index without a check, so it takes 0 to 2 and throws for others; PieceFrame limits its
    /// own to 0 to 5. The glow starts at 2 there and at 4 for pieces. As in Panel, the name must
    /// tell apart all that differs at one size.
    /// </summary>
    private static Sprite RarityFrame(string name, uint[] colors, bool glows, bool hasCorners, int size) =>
        Paint(
            name,
            size,
            size,
            default,
            16,
            (p, box) =>
            {
                using var shape = Shapes.Kite(box, size * .2f, size * .06f);
                if (glows)
                    p.Glow(shape, 7, Tint.Violet, .5f);
                p.Shadow(shape, 5, 7, .36f);
                Cut(p, shape);
                p.Canvas.Save();
                // A stroke lies half on each side of its path. The clip removes the outer half, so
                // at a size of 200 the stroke of 18 shows 9 inside the outline.
                p.Canvas.ClipPath(shape, SKClipOperation.Intersect, true);
                // Runs from the top left to the bottom right. Without positions the colours are
                // spread evenly, so three or five of them work alike.
                using var shader = SKShader.CreateLinearGradient(
                    new(box.Left, box.Top),
                    new(box.Right, box.Bottom),
                    [.. colors.Select(c => Painter.Color(c))],
                    SKShaderTileMode.Clamp
                );
                using var paint = new SKPaint
                {
                    IsAntialias = true,
                    Style = SKPaintStyle.Stroke,
                    StrokeWidth = size * .09f,
                    Shader = shader,
                };
                p.Canvas.DrawPath(shape, paint);
                // Without golden corners the list is empty and the loop does nothing.
                foreach (var (x, y) in hasCorners ? [(box.Left, box.Top), (box.Right, box.Bottom)] : Array.Empty<(float, float)>())
                {
                    using var corner = Shapes.Circle(x, y, size * .3f);
                    // Clips only ever narrow. Without this inner Save and Restore the second
                    // circle would be intersected with the first, which it does not touch, and the
                    // bottom right corner would stay without gold.
                    p.Canvas.Save();
                    p.Canvas.ClipPath(corner, SKClipOperation.Intersect, true);
                    p.Edge(shape, size * .09f, (Tint.GoldHigh, Tint.GoldLow));
                    p.Canvas.Restore();
                }
                // Ends the clip to the outline before the thin rim is drawn over everything.
                p.Canvas.Restore();
                p.Edge(shape, 2, Tint.White, .8f, .2f);
            }
        );

    /// <summary>One sign as a picture.</summary>
    public static Sprite Icon(string name, int size, uint color = Tint.White, uint accent = Tint.Lime) =>
        Paint(
            $"icon {name} {size} {color:X6} {accent:X6}",
            size,
            size,
            default,
            4,
            (p, box) => p.Icon(name, box.MidX, box.MidY, size, color, accent)
        );

    public static Sprite AttributeSign(string attribute, int size, bool plus = false) =>
        Paint(
            $"attribute {attribute} {size} {plus}",
            size,
            size,
            default,
            12,
            (p, box) => p.AttributeSign(attribute, box.MidX, box.MidY, size, plus)
        );

    /// <summary>Paints an element with room for its shadow around it. The same name and size give the same picture again.</summary>
    public static Sprite Paint(string name, int width, int height, Vector4 border, int margin, Action<Painter, SKRect> paint) =>
        painted.GetOrAdd((name, width, height), _ => new(() => PaintNew(name, width, height, border, margin, paint))).Value;

    /// <summary>The same for what shows another picture: it is forgotten together with that one.</summary>
    public static Sprite PaintFrom(Sprite source, string name, int width, int height, int margin, Action<Painter, SKRect> paint) =>
        paintedFrom
            .GetOrCreateValue(source)
            .GetOrAdd((name, width, height), _ => new(() => PaintNew(name, width, height, default, margin, paint)))
            .Value;

    /// <summary>Paints a page of this height with everything that a wide window shows at its sides, at the resolution of a usual screen.</summary>
    internal static Sprite PaintWide(string name, int height, Action<Painter> paint)
    {
        const int Width = 1080;
        const float Scale = .6f;
        // Shares its cache with Paint, so a name used here must not be used there for a picture
        // 1080 wide and of the same height.
        return painted.GetOrAdd((name, Width, height), _ => new(Make)).Value;

        Sprite Make()
        {
            using var painter = new Painter(Width, height, Scale, Grounds.Beside);
            paint(painter);
            // Unlike PaintNew this sets neither border nor overhang: the page has no margin and is
            // not cut into stretching parts.
            return new Sprite(name, painter.ToTexture(name));
        }
    }

    /// <summary>Skies are cached too: half a megabyte each, but half a second to paint.</summary>
    private static readonly ConcurrentDictionary<(string, int, int), Lazy<Sprite>> painted = new();
    /// <summary>
    /// Holds its keys weakly and compares them by reference, so the pictures made from a source can
    /// go once that sprite is no longer used. In both caches the Lazy lets one thread paint while
    /// others that ask for the same key wait. If painting throws, the Lazy keeps the exception and
    /// throws it again on later calls.
    /// </summary>
    private static readonly ConditionalWeakTable<Sprite, ConcurrentDictionary<(string, int, int), Lazy<Sprite>>> paintedFrom = [];

    /// <summary>
    /// Runs on a cache miss only. The canvas is larger than the element by the margin on each side,
    /// and the drawing gets the element's own box inside it; glow and shadow may run out into the
    /// margin but are lost beyond it.
    /// </summary>
    private static Sprite PaintNew(string name, int width, int height, Vector4 border, int margin, Action<Painter, SKRect> paint)
    {
        using var painter = new Painter(width + margin * 2, height + margin * 2);
        paint(painter, Shapes.Area(margin, margin, width, height));
        var m = new Vector4(margin);
        // Borders count from the edge of the picture, so they grow by the margin: 35 on the left
        // of a button with a margin of 24 becomes 59. A default border stays default, which keeps
        // a picture without stretching parts that way. The overhang tells how far the picture
        // reaches past its element.
        return new Sprite(name, painter.ToTexture(name)) { Border = border == default ? default : border + m, Overhang = m };
    }

    // A shadow must not darken the see-through surface that throws it.
    private static void Cut(Painter p, SKPath shape) => p.Fill(shape, Tint.White, mode: SKBlendMode.DstOut);
}
