/*
 * Paints the cards of the hand, their lights, covers and empty places, and the small signs laid on
 * them. KindOf and NameOf turn an ArtsType into one of the names in CardKinds, and Card looks up
 * its colours by that name. Card, CardBack, CardLight, CardOver and CardPlace all draw the same
 * leaning outline, so at equal size they lie exactly on each other. Every picture goes through
 * Surfaces.Paint, with a callback that draws from back to front. ShowAbility is the one member
 * that changes something on screen: it switches an Image on or off and gives it its sprite.
 */
using SkiaSharp;
using Vortan.Battle.Teams;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

// The cards in the hand, and what lies on them.
internal static partial class BattleLooks
{
    /// <summary>
    /// How far the top of a card is shifted to the right, as a share of its height: 30.8 for a
    /// height of 308. Card and CardShape both use it, which keeps the covers and lights in line
    /// with the card.
    /// </summary>
    private const float CardLean = .10f;

    /// <summary>
    /// The dark colour of the lip under a card and of its foot. Card reads it by kind without a
    /// check, so a kind that is missing here throws; a new name in CardKinds needs an entry.
    /// </summary>
    private static readonly Dictionary<string, uint> lips = new()
    {
        ["strike"] = 0x96260E,
        ["shot"] = 0x0A4F96,
        ["special"] = 0x45159A,
        ["extra"] = 0x08664E,
        ["ultimate"] = 0xA05A04,
        ["awakening"] = 0x8A0C4E,
    };

    /// <summary>
    /// The order matters, since KindOf gives a place in this list. Types below ArtsType._Ultimate
    /// use their own number; those from _Ultimate on follow after the first _Num places. For
    /// _Ultimate to land on "ultimate", at place 4, _Num has to be 4.
    /// </summary>
    public static readonly string[] CardKinds = ["strike", "shot", "special", "extra", "ultimate", "awakening"];

    /// <summary>The place of a card's kind among them.</summary>
    public static int KindOf(ArtsType type) => type >= ArtsType._Ultimate ? type - ArtsType._Ultimate + (int)ArtsType._Num : (int)type;

    /// <summary>
    /// A type whose place lies beyond the six names throws instead of getting a name by default.
    /// </summary>
    public static string NameOf(ArtsType type) => CardKinds[KindOf(type)];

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
                // The outline of CardShape, moved down by the given amount. If the corners change
                // in one, they must change in the other too.
                SKPath Shape(float down) =>
                    Shapes.Polygon(
                        width * .09f,
                        new(r.Left + lean, r.Top + down),
                        new(r.Right, r.Top + down),
                        new(r.Right - lean, r.Bottom + down),
                        new(r.Left, r.Bottom + down)
                    );
                // The same shape 12.5 lower at a width of 250. Drawn before the face, it shows
                // only as a lip along the bottom, and the shadow is cast from it.
                using var under = Shape(width * .05f);
                using var card = Shape(0);
                p.Shadow(under, 8, 12, .45f);
                p.Fill(under, lip);
                p.Fill(card, face);
                // Rays, picture and boxes are larger than the leaning card, so they are drawn
                // within its outline.
                p.Inside(
                    card,
                    () =>
                    {
                        // The rays start at 42% of the height, the middle of the large sign, so
                        // they seem to come from it.
                        p.Rays(r.MidX, r.Top + height * .42f, height, 12, .18f, Tint.White, 0, 360, 3);
                        // A band parallel to the leaning sides, as its top is shifted by the same
                        // lean. At 250 by 308 it runs from 155 to 215 at the bottom and from 185.8
                        // to 245.8 at the top, just inside the right side.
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
                            // Over the picture, to tint it with the colour of the kind, but under
                            // the disc and the sign, which must stay clear.
                            p.Box(r.Left, r.Top, width, height, face, .34f, .8f);
                            // At 250 by 308 the disc has its middle at 190 and 58.5 and a radius
                            // of 55. The sign on it is 90 across and leaves a rim of the disc
                            // free.
                            p.Disc(r.Right - width * .24f, r.Top + height * .19f, width * .22f, face.Bottom, .92f);
                            p.Icon(kind, r.Right - width * .24f, r.Top + height * .19f, width * .36f, Tint.White, Tint.Gold);
                        }
                        // Starts at 74% of the height and is 1% taller than the rest of the card,
                        // so no gap can show at the bottom; the outline cuts off what is too much.
                        p.Box(r.Left, r.Bottom - height * .26f, width, height * .27f, lip, .92f);
                    }
                );
                // Drawn last and outside the callback of Inside, so that neither the foot nor the
                // outline cuts into the line.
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
                // The outline of Card's face, but without a lip: here the shadow comes from the
                // card itself.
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

    /// <summary>The light around a card of this kind, in which it also glows when it is chosen. Most have none of their own.</summary>
    public static uint? LightOf(ArtsType type) => type == ArtsType._Ultimate ? Tint.Gold : null;

    /// <summary>Layers of a card's own light, from the narrowest to the widest.</summary>
    public const int LightLayers = 3;

    /// <summary>
    /// Layer 0 is a white line, 1 a narrow glow of 12, and any other number the wide glow of 24.
    /// The colour has no effect on layer 0, though it is still part of the name. Layers run from 0
    /// to LightLayers - 1.
    /// </summary>
    public static Sprite CardLight(int layer, uint color) =>
        Surfaces.Paint(
            $"battle card light {layer} {color:X6}",
            250,
            308,
            default,
            44,
            (p, r) =>
            {
                using var card = CardShape(r);
                // Takes the card's own area out of the canvas, so that all that follows falls only
                // outside it. Of the line in layer 0, just the outer half remains.
                p.Canvas.ClipPath(card, SKClipOperation.Difference, antialias: true);
                if (layer == 0)
                    p.Line(card, 10, Tint.White);
                else
                    p.Glow(card, layer == 1 ? 12 : 24, color, 1);
            }
        );

    /// <summary>Laid over a card that cannot be played, and around one that will be.</summary>
    public static Sprite CardOver(bool isChosen, int width = 250, int height = 308, uint color = Tint.Lime) =>
        Surfaces.Paint(
            $"battle card over {isChosen} {color:X6}",
            width,
            height,
            default,
            26,
            (p, r) =>
            {
                using var card = CardShape(r);
                // The two states share only the outline. The cover for a card that can't be played
                // is a plain dark veil and pays no heed to the colour.
                if (!isChosen)
                {
                    p.Fill(card, Tint.Night900, .52f);
                    return;
                }
                // The light lies around the card: over it, its picture would be lost.
                p.Canvas.Save();
                p.Canvas.ClipPath(card, SKClipOperation.Difference, antialias: true);
                p.Glow(card, 16, color, .9f);
                p.Canvas.Restore();
                // After Restore, as the clip would cut away whatever part of the edge lies on the
                // card.
                p.Edge(card, 10, color);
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
                if (isComing)
                {
                    // Without an edge, unlike the empty place, whose outline it shares and over
                    // which it can lie.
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
                // A radius of 29 in a square of 62 leaves 2 on each side, room for the outer half
                // of the edge. The number itself is not painted here.
                using var disc = Shapes.Circle(r.MidX, r.MidY, 29);
                p.Shadow(disc, 3, 5, .5f);
                p.Fill(disc, (Tint.LimeHigh, Tint.Lime));
                p.Edge(disc, 4, Tint.Ink);
            }
        );

    /// <summary>On what can't be used for now. Its dark ground sets it off from the white signs below.</summary>
    public static Sprite Lock(int size, uint accent = Tint.Coral) =>
        Surfaces.Paint(
            $"battle lock {size} {accent}",
            size,
            size,
            default,
            0,
            (p, r) =>
            {
                // Divided as a float, so an odd size keeps its half: 35 gives a radius of 17.5.
                // The disc fills the whole square, and the sign takes 66% of it.
                p.Disc(r.MidX, r.MidY, size / 2f, Tint.Night900, .88f);
                p.Icon("lock", r.MidX, r.MidY, size * .66f, Tint.White, accent);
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

    public static void ShowAbility(this Image sign, ArtsAbilityIconType type)
    {
        // Sets Enabled and tests the same value. For None the image is switched off and keeps its
        // former sprite; ArtsAbility is not asked, which would paint its default sign for None.
        if (sign.Enabled = type > ArtsAbilityIconType.None)
            sign.Sprite = ArtsAbility(type);
    }

    /// <summary>What a card does besides its blow.</summary>
    public static Sprite ArtsAbility(ArtsAbilityIconType type) =>
        Surfaces.Paint(
            $"battle card ability {type}",
            56,
            56,
            default,
            10,
            (p, r) =>
            {
                Blend2 gain = (0x4FD8B0, 0x0E7A78),
                    loss = (0xFF8A6A, 0xB02A4A);
                using var disc = Shapes.Circle(r.MidX, r.MidY, 26);
                p.Shadow(disc, 3, 5, .5f);
                // Only Debuff gets the red ground. Its sign is "up", as for each type not named in
                // the switch below, so the colour alone sets it apart.
                p.Fill(disc, type == ArtsAbilityIconType.Debuff ? loss : gain);
                p.Edge(disc, 3, Tint.White, .95f, .7f);
                p.Icon(
                    type switch
                    {
                        ArtsAbilityIconType.Recovery => "heart",
                        ArtsAbilityIconType.Support => "shield",
                        _ => "up",
                    },
                    r.MidX,
                    r.MidY,
                    36,
                    Tint.White,
                    Tint.White
                );
            }
        );

    /// <summary>
    /// The outline shared by the card's back, lights, covers and places. For 250 by 308 the corners
    /// are (30.8, 0), (250, 0), (219.2, 308) and (0, 308), counted from the top left of r. Every
    /// call makes a new path, which the caller must dispose of.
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

    /// <summary>
    /// Only the ground: neither the name nor the picture holds a cost, so the same tag serves for
    /// any number.
    /// </summary>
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
}
