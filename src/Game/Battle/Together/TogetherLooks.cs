/*
 * Paints the surfaces of the Tandem display and provides the beat that its elements share. Each
 * property or method hands Surfaces.Paint a name, a size and a callback that draws into the given
 * rectangle. The callbacks draw from back to front, with glow or shadow first and the edge or
 * symbol late, and dispose their shapes at the end.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle.Together;

/// <summary>Pictures of the display in Tandem, and how they beat.</summary>
internal static class TogetherLooks
{
    /// <summary>Its state "beat" lasts until "rest".</summary>
    public static Animator Beat(Graphic element)
    {
        var beating = element.Owner.Add(new Animator());
        // Grows by 16 percent and shrinks back within one second. It ends at the size where it
        // began, so the loop has no jump.
        beating.AddState("beat", Move.Scale(1, 1.16f, .5f, Eases.InOutSine).Then(Move.Scale(1.16f, 1, .5f, Eases.InOutSine)).Repeat());
        // Takes no time and sets the size back to 1; otherwise an element stopped in the middle of
        // a beat would stay enlarged.
        beating.AddState("rest", Move.Scale(1, 1, 0));
        return beating;
    }

    /// <summary>Marks the opponent's target.</summary>
    public static Sprite Mark =>
        Surfaces.Paint(
            "together mark",
            70,
            62,
            default,
            16,
            (p, r) =>
            {
                using var tag = Shapes.Kite(r, 20, 5);
                p.Glow(tag, 10, Tint.Coral, .7f);
                p.Fill(tag, (0xFF8C84, Tint.CoralDeep));
                p.Edge(tag, 4, Tint.White, 1, .8f);
            }
        );

    /// <summary>Behind the plate of a partner who is being struck.</summary>
    public static Sprite Alert =>
        Surfaces.Paint(
            "together alert",
            380,
            112,
            default,
            24,
            (p, r) =>
            {
                using var slat = Shapes.Slat(r, 12);
                p.Glow(slat, 16, Tint.White, .7f);
                p.FillAcross(slat, Tint.Coral, Tint.CoralDeep);
                p.Edge(slat, 4, Tint.White, .95f, .6f);
            }
        );

    /// <summary>
    /// The round help button. Icon and state are both part of the name, so a chosen "heart" and a
    /// plain one don't share a name.
    /// </summary>
    public static Sprite Help(string icon, bool isChosen) =>
        Surfaces.Paint(
            $"together help {icon} {isChosen}",
            136,
            136,
            default,
            18,
            (p, r) =>
            {
                // 128 wide in a square of 136, which leaves 4 on each side. Rest uses the same
                // measures, so its shade fits this disc exactly.
                using var disc = Shapes.Circle(r.MidX, r.MidY, 64);
                if (isChosen)
                    p.Glow(disc, 16, Tint.Lime, .9f);
                else
                    p.Shadow(disc, 6, 9, .4f);
                p.Fill(disc, isChosen ? (Tint.LimeHigh, Tint.Lime) : (0xFF8A6A, 0xB02A4A));
                p.Icon(icon, r.MidX, r.MidY, 72, isChosen ? Tint.Ink : Tint.White, isChosen ? Tint.Ink : Tint.GoldHigh);
                p.Edge(disc, 4, Tint.White, .9f, .5f);
            }
        );

    /// <summary>The remaining time until a button can be used again.</summary>
    public static Sprite Rest =>
        Surfaces.Paint(
            "together rest",
            136,
            136,
            default,
            4,
            (p, r) =>
            {
                using var disc = Shapes.Circle(r.MidX, r.MidY, 64);
                // Partly transparent, so what lies below stays readable. PartnerPlate lays it over
                // the portrait and uncovers it with a radial fill.
                p.Fill(disc, Tint.Night900, .72f);
            }
        );

    /// <summary>A large arrow upwards.</summary>
    public static Sprite Step =>
        Surfaces.Paint(
            "together step",
            240,
            240,
            default,
            30,
            (p, r) =>
            {
                using var disc = Shapes.Circle(r.MidX, r.MidY, 116);
                p.Glow(disc, 24, Tint.Lime, .7f);
                p.Fill(disc, (Tint.Night600, Tint.Night900), .92f);
                p.Edge(disc, 6, Tint.Lime, 1, 1);
                var (x, y) = (r.MidX, r.MidY);
                // Here y grows downwards, so y - 84 is the tip. The head is 144 wide and the shaft
                // 60. The arrow has to point up, because HoldPrompt counts its angles from there.
                using var arrow = Shapes.Polygon(
                    8,
                    new(x, y - 84),
                    new(x + 72, y - 4),
                    new(x + 30, y - 4),
                    new(x + 30, y + 76),
                    new(x - 30, y + 76),
                    new(x - 30, y - 4),
                    new(x - 72, y - 4)
                );
                p.Fill(arrow, (Tint.LimeHigh, Tint.Lime));
            }
        );

    public static Sprite Ground =>
        Surfaces.Paint(
            "together ground",
            1040,
            360,
            default,
            20,
            (p, r) =>
            {
                using var plate = Shapes.Slat(r, 20);
                // Drawn before the plate, so only the part beyond its outline stays clearly
                // visible under the nearly opaque fill.
                p.Shadow(plate, 8, 14, .5f);
                p.Fill(plate, (Tint.Night600, Tint.Night900), .97f);
                p.Edge(plate, 4, Tint.White, .6f, .2f);
            }
        );
}
