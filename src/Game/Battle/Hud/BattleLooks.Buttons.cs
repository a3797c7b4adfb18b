/*
 * Paints the pictures for the battle controls beside the cards, and the cover for a fighter who
 * can't be called yet. Each member hands Surfaces.Paint a name, a size and a callback, which draws
 * into the rectangle r from back to front: shadow or glow, ground, then signs and edges. A flag
 * that changes the picture goes into the name as well as into the callback, so its states don't
 * share a name. Finisher and FinisherGlow use the same kite, and Ability, AbilityRing and
 * AbilityGlow the same centre and radii, so they fit when laid on each other; change such numbers
 * together.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

// What the hand presses beside the cards.
internal static partial class BattleLooks
{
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

    /// <summary>
    /// The flag is part of the name, so the two states are called "battle auto True" and "battle
    /// auto False".
    /// </summary>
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
                // One arm is a pair of colours and the other a single colour; both become what
                // Fill takes for its ground.
                p.Fill(slat, isOn ? (Tint.LimeHigh, Tint.Lime) : Tint.Ink, isOn ? 1 : .85f);
                p.Edge(slat, 2.5f, Tint.White, .5f, .3f);
                // A triangle pointing right, 28 wide and 30 high. It ends 56 from the left, which
                // leaves 134 of the 190 free beside it.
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
                // FinisherGlow builds its kite from the same 52 and 14. If only one of them
                // changes, the light no longer follows the outline.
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

    /// <summary>The same while the partner's Finisher can be joined: one kite for each player.</summary>
    public static Sprite DoubleFinisher =>
        Surfaces.Paint(
            "battle double finisher",
            160,
            160,
            default,
            40,
            (p, r) =>
            {
                using SKPath back = Shapes.Kite(Shapes.Area(r.Left - 14, r.Top - 14, 132, 132), 44, 12),
                    front = Shapes.Kite(Shapes.Area(r.Left + 28, r.Top + 28, 132, 132), 44, 12);
                // The back kite overhangs r by 14 at the top left and ends at 118, while the front
                // one runs from 28 to 160. They overlap between 28 and 118, so the back one must
                // be finished before the front one is begun.
                p.Glow(back, 20, Tint.Gold, .8f);
                p.Fill(back, (0xFFF0A0, 0xFF9A1E));
                p.Edge(back, 5, Tint.White);
                // This shadow has to fall on the back kite, edge included, or the two would run
                // into one shape.
                p.Shadow(front, 4, 8, .5f);
                p.Fill(front, (Tint.LimeHigh, Tint.Lime));
                p.Edge(front, 5, Tint.White);
                // Centred on the front kite and not on r: the front area has its middle at 94, r
                // at 80.
                p.Icon("burst", front.Bounds.MidX, front.Bounds.MidY, 84, Tint.White, Tint.White);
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
                // The wide gold light goes first and the narrow white one over it, so the light is
                // brightest near the rim.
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
                // A line of 14 on radius 69 covers 62 to 76 from the middle. AbilityRing lies in
                // this groove with a line of 12, from 63 to 75, so a dark rim of 1 stays on both
                // sides. The sign, 84 across, stays within the groove.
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
                // Painted as a full circle; how much of it is seen is not settled here. The radius
                // must stay that of the groove in Ability.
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
                // The radius of Ability's disc, so that the light starts at its rim.
                using var disc = Shapes.Circle(r.MidX, r.MidY, 80);
                p.Glow(disc, 30, Tint.Aqua, 1);
                p.Glow(disc, 12, Tint.White, .7f);
            }
        );

    /// <summary>Carries the name of an ability in the colours of the fighter's wind.</summary>
    public static Sprite AbilitySail(string? attribute, bool isRight) =>
        Surfaces.Paint(
            $"battle ability sail {attribute} {isRight}",
            900,
            190,
            default,
            20,
            (p, r) =>
            {
                // A null attribute is passed on as it is, and leaves its place in the name empty.
                var color = Emblem.GroundOf(attribute);
                // The sail takes 840 of the 900 and leaves a strip of 60 free, on the left if
                // isRight, else on the right. The slat goes there.
                using var sail = Shapes.Slat(Shapes.Area(r.Left + (isRight ? 60 : 0), r.Top + 20, 840, 150), 20);
                p.Shadow(sail, 12, 20, .45f);
                // The colours trade places with isRight just as the sail and slat do, so one side
                // mirrors the other.
                p.FillAcross(
                    sail,
                    isRight ? Tint.Mix(color.Bottom, Tint.Night900, .45f) : color.Top,
                    isRight ? color.Top : Tint.Mix(color.Bottom, Tint.Night900, .45f)
                );
                p.Edge(sail, 4, Tint.White, .7f, .2f);
                // It laps over the sail: from 20 to 80 where the sail starts at 60, or from 822 to
                // 882 where the sail ends at 840. Drawn last, it hides the sail's edge there.
                using var slat = Shapes.Slat(Shapes.Area(isRight ? r.Left + 20 : r.Left + 822, r.Top + 20, 60, 150), 8);
                p.Fill(slat, isRight ? Tint.Coral : Tint.Lime);
            }
        );

    /// <summary>Over the face of a fighter who can't be changed in yet.</summary>
    public static Sprite CoolTime =>
        Surfaces.Paint(
            "battle cool time",
            78,
            78,
            default,
            2,
            static (p, r) =>
            {
                using var cell = Shapes.Kite(r, 15, 4);
                // Only partly opaque, so the face below can still be made out.
                p.Fill(cell, Tint.Night900, .7f);
            }
        );
}
