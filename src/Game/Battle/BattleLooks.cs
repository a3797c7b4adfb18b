/*
 * Paints the pictures of the battle display and hands them out as sprites. Each painter gives
 * Surfaces.Paint a name, a size and a callback that draws within the area r; the name carries
 * choices such as kind or readiness. The order of calls in a callback is the order of layers:
 * shadow or glow, then fill, then sign and edge. Guards, calls, arrows and winds are held in
 * static fields and picked from there, while the others go through Paint whenever they are asked
 * for. Pictures that lie on each other share their measures, so change those together.
 */
using SkiaSharp;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The painted parts of the battle display.</summary>
internal static class BattleLooks
{
    /// <summary>
    /// Part of the height by which the top of a card stands to the right of its foot: 30.8 for a
    /// height of 308. Card and CardShape both use it, so that covers and places fit the card.
    /// </summary>
    private const float CardLean = .10f;

    /// <summary>
    /// Colours of the thick lower rim and of the foot behind the name. Card looks its kind up here
    /// and in Emblem.Arts, so a new kind needs an entry in both, or the lookup throws.
    /// </summary>
    private static readonly Dictionary<string, uint> lips = new()
    {
        ["strike"] = 0x96260E,
        ["shot"] = 0x0A4F96,
        ["special"] = 0x45159A,
        ["extra"] = 0x08664E,
        ["ultimate"] = 0xA05A04,
    };

    /// <summary>
    /// The order follows the numbers of ArtsType, because KindOf uses the number as the index.
    /// Numbers above 4 are held at 4, so a type of 6 also becomes "ultimate". A kind put in between
    /// would shift those after it.
    /// </summary>
    public static readonly string[] CardKinds = ["strike", "shot", "special", "extra", "ultimate"];

    /// <summary>The place of a card's kind among them; the great arts share the last.</summary>
    public static int KindOf(ArtsType type) => Math.Min((int)type, CardKinds.Length - 1);

    /// <summary>A leaning playing card with rays, its sign, and a dark foot for the name.</summary>
    /// <param name="ground">A picture of the player's own choice behind the sign.</param>
    public static Sprite Card(string kind, int width = 250, int height = 308, Sprite? ground = null) =>
        Surfaces.Paint(
            $"battle card {kind} {ground?.Name}",
            width,
            height,
            default,
            26,
            (p, r) =>
            {
                var (face, lip, lean) = (Emblem.Arts[kind], lips[kind], height * CardLean);
                // The outline of the card, moved down by the given amount. With 0 it must stay
                // equal to CardShape, which the covers use: for 250 by 308 the top runs from 30.8
                // to 250 and the foot from 0 to 219.2.
                SKPath Shape(float down) =>
                    Shapes.Polygon(
                        width * .09f,
                        new(r.Left + lean, r.Top + down),
                        new(r.Right, r.Top + down),
                        new(r.Right - lean, r.Bottom + down),
                        new(r.Left, r.Bottom + down)
                    );
                // The lower copy is 12.5 further down at a width of 250. It is filled first, and
                // the face then hides all but a strip at the bottom, which makes the card look
                // thick.
                using var under = Shape(width * .05f);
                using var card = Shape(0);
                p.Shadow(under, 8, 12, .45f);
                p.Fill(under, lip);
                p.Fill(card, face);
                // What follows is drawn in plain rectangles and wide rays that reach past the
                // leaning sides; Inside keeps it within the card.
                p.Inside(
                    card,
                    () =>
                    {
                        // Rays and sign share one centre, 129 below the top at a height of 308.
                        // That is above the middle at 154, because the foot takes the lowest 80.
                        p.Rays(r.MidX, r.Top + height * .42f, height, 12, .18f, Tint.White, 0, 360, 3);
                        // A pale stripe between 62 and 86 percent of the width. Its upper corners
                        // are moved by the same lean as the card's, so it runs parallel to the
                        // sides.
                        using var streak = Shapes.Polygon(
                            1,
                            new(r.Left + width * .62f + lean, r.Top),
                            new(r.Left + width * .86f + lean, r.Top),
                            new(r.Left + width * .86f, r.Bottom),
                            new(r.Left + width * .62f, r.Bottom)
                        );
                        p.Fill(streak, Tint.White, .14f);
                        if (ground == null)
                            p.Icon(kind, r.MidX, r.Top + height * .42f, width * .58f, Tint.White, Tint.Gold);
                        else
                        {
                            // The kind must still be seen at a glance: by its colour all around, and by its sign in the corner.
                            p.Picture(ground.Texture, r);
                            // The veil in the kind's colour has to come after the picture, or the
                            // picture would cover it. It is thin at the top, .34, and dense at the
                            // bottom, .8.
                            p.Box(r.Left, r.Top, width, height, face, .34f, .8f);
                            // The sign goes to the upper right since the lean cuts the upper left
                            // corner away, while at the top right the card reaches the full width.
                            // Its centre is 60 from the right and about 58 from the top at the
                            // usual size.
                            p.Disc(r.Right - width * .24f, r.Top + height * .19f, width * .22f, face.Bottom, .92f);
                            p.Icon(kind, r.Right - width * .24f, r.Top + height * .19f, width * .36f, Tint.White, Tint.Gold);
                        }
                        // Drawn last inside the card, so that rays, stripe and picture do not
                        // disturb the name. It begins 26 percent above the bottom but is 27
                        // percent high; the small surplus leaves no gap at the lower edge.
                        p.Box(r.Left, r.Bottom - height * .26f, width, height * .27f, lip, .92f);
                    }
                );
                // Outside of Inside, so that the line is not cut along the outline, and after
                // everything else, so that it covers the seam between the face and what was drawn
                // in it.
                p.Edge(card, width * .022f, Tint.White, .95f, .5f);
            }
        );

    /// <summary>Of a card that lies face down.</summary>
    public static Sprite CardBack =>
        Surfaces.Paint(
            "battle card back",
            250,
            308,
            default,
            26,
            static (p, r) =>
            {
                // The size is fixed to the usual one of Card, and the outline is the same, so a
                // card can be turned over without a change of shape.
                using var card = CardShape(r);
                p.Shadow(card, 14, 12, .45f);
                p.Fill(card, (Tint.Night600, Tint.Night900));
                p.Inside(
                    card,
                    () =>
                    {
                        p.Rays(r.MidX, r.MidY, r.Height, 12, .1f, Tint.White, 0, 360, 3);
                        p.Icon("kite", r.MidX, r.MidY, r.Width * .5f, 0x8F7CE0, 0x5A44B4);
                    }
                );
                p.Edge(card, 6, 0xB9A4FF, .95f, .5f);
            }
        );

    /// <summary>Laid over a card that cannot be played, and around one that will be.</summary>
    public static Sprite CardOver(bool isChosen, int width = 250, int height = 308) =>
        Surfaces.Paint(
            $"battle card over {isChosen}",
            width,
            height,
            default,
            26,
            (p, r) =>
            {
                // Two covers with one outline: a dark veil over the whole card when it is not
                // chosen, a light around it when it is. Width and height should be those of the
                // card below.
                using var card = CardShape(r);
                if (!isChosen)
                {
                    p.Fill(card, Tint.Night900, .52f);
                    return;
                }
                // The light lies around the card: over it, its picture would be lost.
                p.Canvas.Save();
                // Takes the card's own area out of what can be painted, so that only the outer
                // part of the glow remains. Save before and Restore after keep this limit from
                // reaching the edge below.
                p.Canvas.ClipPath(card, SKClipOperation.Difference, antialias: true);
                p.Glow(card, 16, Tint.Lime, .9f);
                p.Canvas.Restore();
                // Comes after Restore, because the line runs along the outline, and the part of it
                // that lies on the card would otherwise be lost.
                p.Edge(card, 10, Tint.Lime);
            }
        );

    /// <summary>Where a card was, and what grows there until the next one comes.</summary>
    public static Sprite CardPlace(bool isComing, int width = 250, int height = 308) =>
        Surfaces.Paint(
            $"battle card place {isComing}",
            width,
            height,
            default,
            4,
            (p, r) =>
            {
                using var card = CardShape(r);
                // The growing light is a fill alone; the edge belongs to the empty place. Both
                // have the same outline, so the one can cover the other exactly.
                if (isComing)
                {
                    p.Fill(card, (Tint.White, 0xB9A4FF), .34f);
                    return;
                }
                p.Fill(card, Tint.Night900, .34f);
                p.Edge(card, 3, Tint.White, .34f, .14f);
            }
        );

    /// <summary>Carries the number of a card in the order of play.</summary>
    public static Sprite CardOrder =>
        Surfaces.Paint(
            "battle card order",
            62,
            62,
            default,
            10,
            (p, r) =>
            {
                using var disc = Shapes.Circle(r.MidX, r.MidY, 29);
                p.Shadow(disc, 3, 5, .5f);
                p.Fill(disc, (Tint.LimeHigh, Tint.Lime));
                p.Edge(disc, 4, Tint.Ink);
            }
        );

    /// <summary>On cards that bring a pennant.</summary>
    public static Sprite CardSign =>
        Surfaces.Paint(
            "battle card sign",
            66,
            66,
            default,
            10,
            (p, r) =>
            {
                using var disc = Shapes.Circle(r.MidX, r.MidY, 30);
                p.Shadow(disc, 3, 5, .5f);
                p.Fill(disc, (0xFFF0A0, 0xFF9A1E));
                p.Edge(disc, 3, Tint.White, .95f, .7f);
                p.Icon("pennant", r.MidX + 1, r.MidY, 42, Tint.Ink, Tint.Ink);
            }
        );

    /// <summary>Beside somebody who answers one kind of cards now: the shield has their colour, and their sign.</summary>
    public static Sprite Guard(ArtsType against) => guards[against == ArtsType.Shot ? 1 : 0];

    /// <summary>Of words about such a shield.</summary>
    public static uint ColorOfGuard(ArtsType against) => Emblem.Arts[against == ArtsType.Shot ? "shot" : "strike"].Top;

    /// <summary>
    /// The places are fixed by Guard, which takes 1 for Shot and 0 for any other type. A third
    /// shield therefore needs a change there too, and in ColorOfGuard, which makes the same choice
    /// for the words.
    /// </summary>
    private static readonly Sprite[] guards = [PaintGuard("strike"), PaintGuard("shot")];

    /// <summary>
    /// The kind serves three times: in the name, as the key of the colour in Emblem.Arts, and as
    /// the name of the icon. It must be known to both of the latter.
    /// </summary>
    private static Sprite PaintGuard(string kind) =>
        Surfaces.Paint(
            $"battle guard {kind}",
            130,
            140,
            default,
            14,
            (p, r) =>
            {
                using var outline = new SKPathBuilder();
                // The sides run straight down to half the height, 70 of 140; from there two curves
                // meet in a point 4 above the bottom. Their control points lie 34 above the bottom
                // and mirror each other.
                var (low, point) = (r.Top + r.Height * .5f, r.Bottom - 4);
                outline.MoveTo(r.Left + 6, r.Top + 16);
                outline.LineTo(r.MidX, r.Top + 4);
                outline.LineTo(r.Right - 6, r.Top + 16);
                outline.LineTo(r.Right - 6, low);
                outline.QuadTo(r.Right - 10, r.Bottom - 34, r.MidX, point);
                outline.QuadTo(r.Left + 10, r.Bottom - 34, r.Left + 6, low);
                // Draws the left side from half height back up to the first corner. Without it the
                // two edges below would leave that side open.
                outline.Close();
                using var shield = outline.Detach();
                p.Shadow(shield, 5, 9, .5f);
                p.Fill(shield, Emblem.Arts[kind]);
                // The dark line is wider than the white one drawn over it, 9 against 5, so a rim
                // of ink stays visible beside the white.
                p.Edge(shield, 9, Tint.Ink);
                p.Edge(shield, 5, Tint.White);
                p.Icon(kind, r.MidX, r.MidY - 4, 78, Tint.White, Tint.White);
            }
        );

    /// <summary>One of the seven that make the finisher ready.</summary>
    public static Sprite Pennant(bool isThere) =>
        Surfaces.Paint(
            $"battle pennant {isThere}",
            26,
            24,
            default,
            10,
            (p, r) =>
            {
                // Both states share this outline, so a pennant that is won takes the place of the
                // empty one without a jump. Only the won one glows; the other gets a shadow and
                // paler colours.
                using var key = Shapes.Slat(r, 7);
                if (isThere)
                    p.Glow(key, 8, Tint.Gold, .8f);
                else
                    p.Shadow(key, 2, 4, .4f);
                p.Fill(key, isThere ? (0xFFF4B0, 0xFF9A1E) : (Tint.Night600, Tint.Night900), isThere ? 1 : .85f);
                p.Edge(key, 2.5f, Tint.White, isThere ? 1 : .4f, isThere ? .8f : .2f);
            }
        );

    /// <summary>
    /// The outline for everything that covers a card or stands in for it. It repeats the numbers in
    /// Card, a lean of a tenth of the height and .09 of the width; if one is changed alone, the
    /// covers no longer meet the card's edges.
    /// </summary>
    private static SKPath CardShape(SKRect r)
    {
        var lean = r.Height * CardLean;
        return Shapes.Polygon(
            r.Width * .09f,
            new(r.Left + lean, r.Top),
            new(r.Right, r.Top),
            new(r.Right - lean, r.Bottom),
            new(r.Left, r.Bottom)
        );
    }

    public static Sprite CostTag =>
        Surfaces.Paint(
            "battle cost",
            100,
            66,
            default,
            12,
            (p, r) =>
            {
                using var tag = Shapes.Slat(r, 12);
                p.Shadow(tag, 3, 5, .45f);
                p.Fill(tag, Tint.Ink);
                p.Edge(tag, 2.5f, Tint.White, .9f);
            }
        );

    /// <summary>The end of a clash's gauge.</summary>
    public static Sprite FullPart(int width, int height) =>
        Surfaces.Paint(
            "battle clash full",
            width,
            height,
            default,
            10,
            (p, r) =>
            {
                // The slant is worked out from the height, so parts of different heights lean at
                // the same angle. The cast drops the fraction.
                using var part = Shapes.Slat(r, (int)(height * Painter.Lean));
                p.Fill(part, Tint.Gold, .35f);
                p.Edge(part, 5, Tint.Gold);
            }
        );

    /// <summary>Where a touch has met a clash's gauge too early.</summary>
    public static Sprite EarlyMark(int height) =>
        Surfaces.Paint(
            "battle clash early",
            20 + (int)(height * Painter.Lean),
            height,
            default,
            6,
            (p, r) =>
            {
                // The slant is added to the width of the picture as well, so the mark itself stays
                // 20 thick however high the gauge is. If the slant came to 9, the picture would be
                // 29 wide.
                using var mark = Shapes.Slat(r, (int)(height * Painter.Lean));
                p.Fill(mark, Tint.Coral);
                p.Edge(mark, 4, Tint.White);
            }
        );

    /// <summary>Carries the seconds of a choice.</summary>
    public static Sprite TimeDisc =>
        Surfaces.Paint(
            "battle time disc",
            150,
            150,
            default,
            14,
            (p, r) =>
            {
                // The radius of 72 leaves room for TimeRing, which has the same size of 150 and a
                // line from 55 to 69 around the same centre. A thin dark rim of 3 remains outside
                // it.
                using var disc = Shapes.Circle(r.MidX, r.MidY, 72);
                p.Shadow(disc, 5, 8, .45f);
                p.Fill(disc, (Tint.Night600, Tint.Night900), .95f);
            }
        );

    /// <summary>Closes around them. White, for its colour says how much time is left.</summary>
    public static Sprite TimeRing =>
        Surfaces.Paint(
            "battle time ring",
            150,
            150,
            default,
            4,
            (p, r) =>
            {
                // A line of 14 around a radius of 62 covers 55 to 69 and so stays on the disc. It
                // is painted plain white, so that a tint gives it the colour wanted.
                using var ring = Shapes.Circle(r.MidX, r.MidY, 62);
                p.Line(ring, 14, Tint.White);
            }
        );

    /// <summary>Opens under the finger: four sails around it.</summary>
    public static Sprite TouchRing =>
        Surfaces.Paint(
            "battle touch",
            160,
            160,
            default,
            14,
            (p, r) =>
            {
                for (var i = 0; i < 4; i++)
                {
                    // Each sail is the same figure, turned by a further quarter. At takes a point
                    // along the sail's direction and across it: in the second round sin is 1 and
                    // cos 0, so (72, -6) lands 6 to the right of the centre and 72 below it.
                    var (sin, cos) = MathF.SinCos(i * MathF.PI / 2);
                    SKPoint At(float along, float across) => new(r.MidX + cos * along - sin * across, r.MidY + sin * along + cos * across);
                    using var sail = Shapes.Polygon(4, At(72, -6), At(46, 34), At(52, -22));
                    // The ink goes first and the fill covers its inner half, so only a dark rim
                    // around the sail is left.
                    p.Line(sail, 8, Tint.Ink, .6f);
                    p.Fill(sail, (Tint.LimeHigh, Tint.Lime));
                }
            }
        );

    /// <summary>Behind words that must be read in the middle of a fight: what to do, or how it went.</summary>
    public static Sprite Call(bool isGood) => isGood ? goodCall : badCall;

    /// <summary>
    /// Static fields, so the two plates are prepared once and Call merely picks one. PaintCall
    /// builds its picture from its arguments alone and does not depend on which of these fields is
    /// set first.
    /// </summary>
    private static readonly Sprite goodCall = PaintCall("good", (0x9AD82A, 0x2E9A3C)),
        badCall = PaintCall("bad", (0xFF8A5C, 0xD92B3A));

    /// <summary>Closes around whoever is about to be struck.</summary>
    public static Sprite EvadeRing =>
        Surfaces.Paint(
            "battle evade ring",
            600,
            600,
            default,
            4,
            (p, r) =>
            {
                using var ring = Shapes.Circle(r.MidX, r.MidY, 286);
                // The dark line is 26 wide and the white one over it 15, which leaves 5.5 of ink
                // on either side. So the ring can be seen before a bright scene as well as a dark
                // one.
                p.Line(ring, 26, Tint.Ink, .55f);
                p.Line(ring, 15, Tint.White);
            }
        );

    private static Sprite PaintCall(string name, Blend2 color) =>
        Surfaces.Paint(
            $"battle call {name}",
            640,
            140,
            default,
            16,
            (p, r) =>
            {
                using var plate = Shapes.Slat(r, 34);
                p.Shadow(plate, 6, 10, .5f);
                p.Fill(plate, color);
                p.Edge(plate, 6, Tint.White, 1, .8f);
            }
        );

    /// <summary>Three arrowheads that point to the right.</summary>
    public static Sprite Arrows(bool isToStrike) => isToStrike ? strikeArrows : stepArrows;

    private static readonly Sprite stepArrows = PaintArrows("step", (Tint.LimeHigh, Tint.Lime)),
        strikeArrows = PaintArrows("strike", (0xFFC0A0, Tint.Coral));

    private static Sprite PaintArrows(string name, Blend2 color) =>
        Surfaces.Paint(
            $"battle arrows {name}",
            150,
            130,
            default,
            14,
            (p, r) =>
            {
                for (var i = 0; i < 3; i++)
                {
                    // Heads begin at 8, 52 and 96. A head's tip lies 56 from its start and its
                    // notch 30, so the first tip at 64 points into the second notch at 82, and the
                    // gap of 18 is the same along the whole side.
                    var (x, wide) = (r.Left + 8 + i * 44, 26f);
                    using var head = Shapes.Polygon(
                        3,
                        new(x, r.Top + 14),
                        new(x + wide, r.Top + 14),
                        new(x + wide + 30, r.MidY),
                        new(x + wide, r.Bottom - 14),
                        new(x, r.Bottom - 14),
                        new(x + 30, r.MidY)
                    );
                    p.Line(head, 12, Tint.Ink);
                    // The strength rises from .45 over .725 to 1, so the row grows brighter in the
                    // direction in which it points.
                    p.Fill(head, color, .45f + i * .275f);
                }
            }
        );

    public static Sprite Portrait(BattleCast cast, int size) =>
        Surfaces.Paint(
            $"battle portrait {cast.Portrait.Name} {size}",
            size,
            size,
            default,
            16,
            (p, r) =>
            {
                // The measures of the cell are parts of the size, so small and large portraits
                // have the same shape.
                using var cell = Shapes.Kite(r, size * .2f, size * .06f);
                p.Shadow(cell, 5, 7, .4f);
                var color = Emblem.Attributes[cast.Attribute];
                // Fills the cell before the portrait is laid in, so the colour of the attribute
                // shows wherever the portrait is transparent.
                p.Fill(cell, (Tint.Mix(color.Top, Tint.White, .45f), color.Bottom));
                p.Inside(cell, () => p.Picture(cast.Portrait.Texture, r));
                p.Edge(cell, size * .04f, Tint.Mix(color.Top, Tint.White, .35f), 1, 1);
                // Below 100 the sign is left out: at .28 of the size it would be smaller than 28
                // and hard to read. The colours of the cell must then tell the attribute alone.
                if (size >= 100)
                    p.AttributeSign(cast.Attribute, r.Left + size * .15f, r.Top + size * .15f, size * .28f);
            }
        );

    /// <summary>An arrow up for the stronger wind, down for the weaker one; two where it decides the fight.</summary>
    /// <param name="rise">Percent of damage more, or less.</param>
    public static Sprite Wind(int rise) => winds[(rise > 0 ? 0 : 2) + (Math.Abs(rise) > Decisive ? 1 : 0)];

    /// <summary>
    /// Wind asks for more than this, up or down: 50 still gives one arrow, 51 gives two.
    /// </summary>
    private const int Decisive = 50;
    /// <summary>
    /// The order must match the sum in Wind: 0 for stronger, 2 for weaker, plus 1 when decisive. A
    /// rise of 60 takes place 1, one of -60 place 3. Zero is not above zero and takes place 2.
    /// </summary>
    private static readonly Sprite[] winds =
    [
        PaintWind(true, false),
        PaintWind(true, true),
        PaintWind(false, false),
        PaintWind(false, true),
    ];

    private static Sprite PaintWind(bool isUp, bool isDecisive) =>
        Surfaces.Paint(
            $"battle wind {isUp} {isDecisive}",
            46,
            46,
            default,
            8,
            (p, r) =>
            {
                using var disc = Shapes.Circle(r.MidX, r.MidY, 21);
                p.Shadow(disc, 2, 4, .5f);
                p.Fill(disc, isUp ? (Tint.LimeHigh, Tint.Lime) : (0xFF8C84, Tint.CoralDeep));
                p.Edge(disc, 3, Tint.Ink);
                // On the canvas y grows downwards, so -1 turns the arrow up. The shapes are
                // written as if they pointed down, and Point multiplies only the part along the
                // arrow: the tip at 12 lands 12 above the middle.
                var way = isUp ? -1 : 1;
                // Two flat heads at -6 and 7, or one arrow with a shaft in the middle. The offsets
                // are not turned with the direction, so the pair stands alike in both pictures.
                foreach (var at in isDecisive ? [-6f, 7f] : new[] { 0f })
                {
                    SKPoint Point(float x, float along) => new(r.MidX + x, r.MidY + at + along * way);
                    using var arrow = isDecisive
                        ? Shapes.Polygon(2, Point(0, 9), Point(12, -2), Point(0, 2), Point(-12, -2))
                        : Shapes.Polygon(
                            2,
                            Point(0, 12),
                            Point(12, 0),
                            Point(5, 0),
                            Point(5, -10),
                            Point(-5, -10),
                            Point(-5, 0),
                            Point(-12, 0)
                        );
                    p.Fill(arrow, isUp ? Tint.Ink : Tint.White);
                }
            }
        );

    /// <summary>What lies on a fighter. Colour and arrow say whether he likes it.</summary>
    public static Sprite Status(SStatusIcon icon)
    {
        Blend2 gain = (0x4FD8B0, 0x0E7A78),
            loss = (0xFF8A6A, 0xB02A4A),
            illness = (0xD070F0, 0x6A1E9A);
        // The distance between the numbers of a rise and of the fall that belongs to it. The
        // remainder makes them one: 3 and 10003 both give 3. This is done for Variation alone.
        // Ailments and enhancements end in a sign for all the rest, so the lines below those are
        // reached only by other kinds.
        const int twin = 10_000;
        // What makes a value fall shows the same thing as what makes it rise.
        var sign = (icon.kind, icon.kind == StatusIconKind.Variation ? icon.type % twin : icon.type) switch
        {
            (StatusIconKind.Ailment, (int)CharacterAilment.Paralyze) => "YEL",
            (StatusIconKind.Ailment, (int)CharacterAilment.Faint or (int)CharacterAilment.BlowFaint) => "special",
            (StatusIconKind.Ailment, (int)CharacterAilment.Poison) => "BLU",
            (StatusIconKind.Ailment, (int)CharacterAilment.Bleeding) => "burst",
            (StatusIconKind.Ailment, (int)CharacterAilment.Bind) => "lock",
            (StatusIconKind.Ailment, _) => "eye",
            (StatusIconKind.Enhancement, (int)CharacterEnhancement.Regeneration) => "heart",
            (StatusIconKind.Enhancement, (int)CharacterEnhancement.Count_Immortal) => "crown",
            (StatusIconKind.Enhancement, _) => "star",
            (_, (int)StatusIconType.StrikeAtkUp) => "fist",
            (_, (int)StatusIconType.ShotAtkUp) => "shot",
            (_, (int)StatusIconType.AtkUp) => "up",
            (_, (int)StatusIconType.CriticalProbUp) => "burst",
            (_, (int)StatusIconType.SendingDmgUp) => "duel",
            (_, (int)StatusIconType.EnergyRecoveryUp) => "bolt",
            (_, (int)StatusIconType.VanishRecoveryUp) => "cloak",
            (_, (int)StatusIconType.ArtsCardDrawSpeedUp) => "fast",
            (_, (int)StatusIconType.ReceivingHealthRecoveryUp) => "heart",
            _ => "shield",
        };
        // Sign, isGood and isChange are all that the picture depends on, and all three stand in
        // its name. Different icons that agree in them therefore look the same.
        var (isGood, isChange) = (icon.isGood, icon.kind == StatusIconKind.Variation);
        return Surfaces.Paint(
            $"battle status {sign} {isGood} {isChange}",
            56,
            56,
            default,
            12,
            (p, r) =>
            {
                using var cell = Shapes.Kite(r, 15, 4);
                p.Shadow(cell, 4, 6, .45f);
                // Good comes first, whatever the kind: a welcome enhancement and a welcome change
                // share one colour. Only what is bad is split, into changed values and everything
                // else.
                p.Fill(
                    cell,
                    isGood ? gain
                        : isChange ? loss
                        : illness
                );
                p.Icon(sign, r.MidX - (isChange ? 4 : 0), r.MidY - 3, 38, Tint.White, Tint.White);
                if (isChange)
                {
                    // A change gets a small arrow at the right, for which the sign above has moved
                    // 4 to the left. The factor up turns it over: with y at 20, a good change has
                    // its tip at 11 and its foot at 27, a bad one its tip at 29 and its foot at
                    // 13. It follows isGood, not the direction of the value.
                    var (x, y, up) = (r.Right - 12, r.MidY - 8, isGood ? 1 : -1);
                    using var arrow = Shapes.Polygon(2, new(x - 10, y + 7 * up), new(x, y - 9 * up), new(x + 10, y + 7 * up));
                    p.Fill(arrow, isGood ? Tint.LimeHigh : Tint.Gold);
                    p.Line(arrow, 2.5f, Tint.Night900, .8f);
                }
                p.Edge(cell, 3, Tint.White, .9f, .4f);
            }
        );
    }

    public static Sprite Clock =>
        Surfaces.Paint(
            "battle clock",
            144,
            112,
            default,
            20,
            (p, r) =>
            {
                using var plate = Shapes.Slat(r, 18);
                p.Shadow(plate, 6, 10, .45f);
                p.Fill(plate, (Tint.Night600, Tint.Night900), .97f);
                p.Edge(plate, 3, Tint.White, .55f, .1f);
            }
        );

    public static Sprite Auto(bool isOn) =>
        Surfaces.Paint(
            $"battle auto {isOn}",
            190,
            80,
            default,
            14,
            (p, r) =>
            {
                using var slat = Shapes.Slat(r, 14);
                if (isOn)
                    p.Glow(slat, 10, Tint.Lime, .6f);
                else
                    p.Shadow(slat, 3, 6, .4f);
                p.Fill(slat, isOn ? (Tint.LimeHigh, Tint.Lime) : Tint.Ink, isOn ? 1 : .85f);
                p.Edge(slat, 2.5f, Tint.White, .5f, .3f);
                // The triangle takes the left part of the plate, 28 to 56, so a label has to be
                // set to the right of the middle.
                using var sign = Shapes.Polygon(3, new(r.Left + 28, r.MidY - 15), new(r.Left + 56, r.MidY), new(r.Left + 28, r.MidY + 15));
                p.Fill(sign, isOn ? Tint.Ink : Tint.Mist);
            }
        );

    public static Sprite Finisher(bool isReady) =>
        Surfaces.Paint(
            $"battle finisher {isReady}",
            160,
            160,
            default,
            40,
            (p, r) =>
            {
                // The same outline and size as in FinisherGlow. If the kite is changed here, the
                // light there must follow, or it will no longer fit the button.
                using var key = Shapes.Kite(r, 52, 14);
                if (isReady)
                    p.Glow(key, 26, Tint.Gold, .8f);
                else
                    p.Shadow(key, 6, 9, .4f);
                p.Fill(key, isReady ? (0xFFF0A0, 0xFF9A1E) : (Tint.Night600, Tint.Night900), isReady ? 1 : .9f);
                p.Edge(key, isReady ? 5 : 3, Tint.White, isReady ? 1 : .35f, isReady ? 1 : .1f);
                p.Icon(
                    "burst",
                    r.MidX,
                    r.MidY - (isReady ? 12 : 8),
                    92,
                    isReady ? Tint.White : Tint.Mist,
                    isReady ? Tint.White : Tint.Night500
                );
            }
        );

    /// <summary>Light around the finisher while it waits to be used.</summary>
    public static Sprite FinisherGlow =>
        Surfaces.Paint(
            "battle finisher glow",
            160,
            160,
            default,
            90,
            (p, r) =>
            {
                using var key = Shapes.Kite(r, 52, 14);
                // The wide golden light comes first and the narrow white one over it, so it is
                // brightest close to the button. There is no body in this picture, only light.
                p.Glow(key, 34, Tint.Gold, 1);
                p.Glow(key, 14, Tint.White, .7f);
            }
        );

    public static Sprite Ability(bool isReady) =>
        Surfaces.Paint(
            $"battle ability {isReady}",
            168,
            168,
            default,
            16,
            (p, r) =>
            {
                using var disc = Shapes.Circle(r.MidX, r.MidY, 80);
                p.Shadow(disc, 6, 9, .4f);
                p.Fill(disc, isReady ? (0x7FF4EA, 0x12809A) : (Tint.Night600, Tint.Night900), isReady ? 1 : .9f);
                // A dark track from 62 to 76 around the centre. AbilityRing is a little slimmer
                // and runs from 63 to 75, so the charge lies within the track and leaves a fine
                // dark line on both sides.
                using var groove = Shapes.Circle(r.MidX, r.MidY, 69);
                p.Line(groove, 14, Tint.Night900, .55f);
                p.Icon("special", r.MidX, r.MidY, 84, Tint.White, Tint.White);
                p.Edge(disc, 3, Tint.White, isReady ? 1 : .5f, isReady ? .8f : .2f);
            }
        );

    /// <summary>The charge, which grows around the ability's sign.</summary>
    public static Sprite AbilityRing =>
        Surfaces.Paint(
            "battle ability ring",
            168,
            168,
            default,
            16,
            (p, r) =>
            {
                // Radius and picture size must stay those of the groove in Ability, or the charge
                // leaves its track.
                using var ring = Shapes.Circle(r.MidX, r.MidY, 69);
                p.Line(ring, 12, Tint.Aqua);
            }
        );

    public static Sprite AbilityGlow =>
        Surfaces.Paint(
            "battle ability glow",
            168,
            168,
            default,
            90,
            (p, r) =>
            {
                // Has the radius of the disc in Ability, so the light begins at the button's rim.
                // Wide aqua lies below, narrow white above.
                using var disc = Shapes.Circle(r.MidX, r.MidY, 80);
                p.Glow(disc, 30, Tint.Aqua, 1);
                p.Glow(disc, 12, Tint.White, .7f);
            }
        );

    /// <summary>Carries the name of an ability in the colours of the fighter's wind.</summary>
    public static Sprite AbilitySail(string attribute, bool isRight) =>
        Surfaces.Paint(
            $"battle ability sail {attribute} {isRight}",
            900,
            190,
            default,
            20,
            (p, r) =>
            {
                var color = Emblem.Attributes[attribute];
                // The two sides mirror each other. On the right the sail covers 60 to 900 and the
                // slat 20 to 80; on the left they cover 0 to 840 and 822 to 882. The slat thus
                // sits at the inner end and laps a little over the sail.
                using var sail = Shapes.Slat(Shapes.Area(r.Left + (isRight ? 60 : 0), r.Top + 20, 840, 150), 20);
                p.Shadow(sail, 12, 20, .45f);
                // The colours are swapped with the side, so that the bright end is always the
                // outer one and the dark end meets the slat.
                p.FillAcross(
                    sail,
                    isRight ? Tint.Mix(color.Bottom, Tint.Night900, .45f) : color.Top,
                    isRight ? color.Top : Tint.Mix(color.Bottom, Tint.Night900, .45f)
                );
                p.Edge(sail, 4, Tint.White, .7f, .2f);
                using var slat = Shapes.Slat(Shapes.Area(isRight ? r.Left + 20 : r.Left + 822, r.Top + 20, 60, 150), 8);
                p.Fill(slat, isRight ? Tint.Coral : Tint.Lime);
            }
        );

    /// <summary>The band that carries VICTORY: a sail from coral to violet with two slats in its wake.</summary>
    public static Sprite Sail(bool isWon) =>
        Surfaces.Paint(
            $"battle sail {isWon}",
            1120,
            160,
            default,
            20,
            (p, r) =>
            {
                // Begins 40 to the left of the area, so its slanted start lies outside and the
                // band seems to come in from the edge. It ends at 970, where the first slat, from
                // 950, laps over it.
                using var sail = Shapes.Slat(Shapes.Area(r.Left - 40, r.Top + 14, 1010, 132), 20);
                p.Shadow(sail, 12, 20, .45f);
                if (isWon)
                    p.FillAcross(sail, 0xFF5C8A, 0x8A3FE0);
                else
                    p.FillAcross(sail, 0x5B6AA8, 0x2E1F54);
                p.Edge(sail, 4, Tint.White, .6f, .1f);
                using var wide = Shapes.Slat(Shapes.Area(r.Left + 950, r.Top + 14, 60, 132), 8);
                using var slim = Shapes.Slat(Shapes.Area(r.Left + 1000, r.Top + 14, 40, 132), 6);
                p.Fill(wide, isWon ? Tint.Lime : Tint.Mist);
                p.Fill(slim, Tint.White, .8f);
            }
        );

    public static Sprite Tick(bool isReached) =>
        Surfaces.Paint(
            $"battle tick {isReached}",
            38,
            38,
            default,
            2,
            (p, r) =>
            {
                using var box = Shapes.Slat(r, 7);
                p.Fill(box, isReached ? (0x3ED87A, 0x0E9A4E) : (Tint.Night700, Tint.Night900));
                // A reached tick has its check and no edge; an open one has the edge alone, since
                // its dark fill would hardly stand out by itself.
                if (isReached)
                    p.Icon("check", r.MidX, r.MidY, 30, Tint.White);
                else
                    p.Edge(box, 3, Tint.Soft, 1, 1);
            }
        );

    /// <summary>Dark behind the bars above. Where the scene goes on at the sides, it ends softly.</summary>
    public static Sprite Shade(bool isWide) =>
        Band("battle shade", 330, isWide, (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, Tint.Night900, .66f, 0));

    /// <summary>The same behind the cards.</summary>
    public static Sprite Ground(bool isWide) =>
        Band("battle ground", 620, isWide, (p, r) => p.Box(r.Left, r.Top, r.Width, r.Height, (0x4A3490, Tint.Night800), 0, .9f));

    /// <summary>
    /// Makes one of two pictures to be stretched: a strip 8 wide at full height, alike all along
    /// its width, or one of 270 by a quarter of the height whose sides fade out. For 330 that
    /// quarter is 82, the fraction being dropped. The given paint must take its measures from r,
    /// since the height differs between the two.
    /// </summary>
    private static Sprite Band(string name, int height, bool isWide, Action<Painter, SkiaSharp.SKRect> paint)
    {
        // With these numbers the outer 5.4 units on either side are empty, and the band has its
        // full strength from 32.4 inwards.
        const int SoftWidth = 270;
        const float Soft = .12f,
            Nothing = .02f;
        return isWide
            ? Surfaces.Paint(
                name,
                SoftWidth,
                height / 4,
                default,
                0,
                (p, r) =>
                {
                    paint(p, r);
                    // A mask, of which only the alpha counts: clear at both sides, solid between.
                    // Its colours and its four places belong together in pairs, and the places
                    // must rise.
                    using var shader = SkiaSharp.SKShader.CreateLinearGradient(
                        new(r.Left, 0),
                        new(r.Right, 0),
                        [
                            SkiaSharp.SKColors.Transparent,
                            SkiaSharp.SKColors.White,
                            SkiaSharp.SKColors.White,
                            SkiaSharp.SKColors.Transparent,
                        ],
                        [Nothing, Soft, 1 - Soft, 1 - Nothing],
                        SkiaSharp.SKShaderTileMode.Clamp
                    );
                    // DstIn keeps what is already painted in the measure of the mask's alpha, so
                    // the band has to be painted before it. Where the mask is half clear, a
                    // strength of .66 becomes .33.
                    using var sides = new SkiaSharp.SKPaint { Shader = shader, BlendMode = SkiaSharp.SKBlendMode.DstIn };
                    p.Canvas.DrawRect(r, sides);
                }
            )
            : Surfaces.Paint(name, 8, height, default, 0, paint);
    }
}
