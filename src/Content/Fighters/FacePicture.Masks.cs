/*
 * Draws the two kinds of face that have no skin, lids or lips. DrawFace calls DrawVisor when
 * VisorGlow is not 0, otherwise DrawStitches for a sack, and returns before it reaches eyes,
 * brows, nose or mouth. The sack takes its shape from the blended FaceMotion, while the visor
 * picks its own numbers from the Expression. Both work in centimetres on a canvas already moved to
 * the middle of the cell, and paint from back to front.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Faces that are none: a sewn sack, and a visor with two lit shapes.</summary>
public partial class FacePicture
{
    private void DrawStitches(FaceMotion motion)
    {
        foreach (var side in (int[])[-1, 1])
        {
            // Size never falls below 1.1 for a shut eye, so the cross stays visible; at Open = 1
            // it reaches 1.8.
            var (x, y, size) = (side * style.EyeDistance, style.EyeLevel, 1.1f + motion.Open * .7f);
            Stroke($"M {x - size} {y - size} L {x + size} {y + size} M {x + size} {y - size} L {x - size} {y + size}", style.Lash, .75f);
        }
        // y grows downwards, so 1.4 lifts the ends of the seam above its middle and -1 lets them
        // hang.
        var bend = motion.Mouth is Mouth.Soft or Mouth.Grin or Mouth.Laugh or Mouth.Smirk ? 1.4f : -1;
        Stroke($"M -4.6 {mouthLevel - bend} Q 0 {mouthLevel + bend} 4.6 {mouthLevel - bend}", style.Lash, .42f);
        for (var i = -3; i <= 3; i++)
        {
            // The half bends cancel, leaving mouthLevel - bend * i * i * .155: the middle stitch
            // sits at mouth level, and with bend 1.4 the outermost two sit 1.95 higher.
            var y = mouthLevel + bend * (.5f - i * i * .155f) - .5f * bend;
            Stroke($"M {i * 1.35f - .15f} {y - .75f} L {i * 1.35f + .15f} {y + .75f}", style.Lash, .38f);
        }
        using var patch = SKPath.ParseSvgPathData("M 4.4 -8.2 L 9.2 -7.4 L 8.6 -3.6 L 4.8 -4.3 Z");
        Paint(patch, Fill(MixHex(style.Skin, 0xD06A4A, .55f)));
        Stroke("M 4.4 -8.2 L 9.2 -7.4 L 8.6 -3.6 L 4.8 -4.3 Z", line, .3f);
    }

    private void DrawVisor(Expression expression)
    {
        // Scales the height of the lit shapes and of their white cores. Closed keeps .10, so a
        // slit still glows.
        float open = expression switch
        {
            Expression.Fierce => .72f,
            Expression.Shout => 1.25f,
            Expression.Pain => .40f,
            Expression.Closed => .10f,
            Expression.Smile => .62f,
            Expression.Grit => .50f,
            Expression.Surprise => 1.45f,
            Expression.Sad => .48f,
            Expression.Joy => .34f,
            _ => .92f,
        };
        // Above 0 the outer end of each eye rises, below 0 it droops. At .9 the inner corner lies
        // at y = .94 and the outer at -.95; at -.5 they lie at .03 and .53.
        var tilt =
            expression is Expression.Pain or Expression.Surprise or Expression.Sad ? -.5f
            : expression is Expression.Smile or Expression.Joy ? .1f
            : .9f;
        using var visor = SKPath.ParseSvgPathData(
            "M -10.6 -3.4 C -6 -5.0, 6 -5.0, 10.6 -3.4 C 10.8 .6, 6.5 2.9, 0 2.3 C -6.5 2.9, -10.8 .6, -10.6 -3.4 Z"
        );
        using (
            var dark = Gradient(
                -4.8f,
                2.6f,
                (MixHex(style.VisorColor, 0x000000, .35f), 255),
                (MixHex(style.VisorColor, style.VisorGlow, .16f), 255)
            )
        )
        {
            canvas.DrawPath(visor, dark);
        }
        using (var edge = Line(MixHex(style.VisorColor, 0x000000, .4f), .35f))
        {
            canvas.DrawPath(visor, edge);
        }
        // Plates over the jaws, and what holds them.
        foreach (var side in new[] { -1, 1 })
        {
            Stroke(
                FormattableString.Invariant($"M {side * 8.6f} 2.4 C {side * 7.4f} 5.2, {side * 4.9f} 7.2, {side * 3.6f} 11"),
                style.VisorColor,
                .34f,
                120
            );
            using var rivet = Fill(style.VisorColor, 130);
            canvas.DrawCircle(side * 7.9f, 5.6f, .42f, rivet);
            canvas.DrawCircle(side * 5.9f, 8.4f, .42f, rivet);
        }
        // Slots to breathe through, and to speak.
        var light = expression is Expression.Speak or Expression.Surprise ? .80f : .12f;
        // HasSlots is part of the loop condition, so without slots nothing is drawn here.
        for (var i = -1; i <= 1 && style.HasSlots; i++)
            Stroke($"M {i * 1.7f + .25f} 5.2 L {i * 1.7f - .25f} 7.4", MixHex(style.VisorColor, style.VisorGlow, light), .62f);
        foreach (int side in new[] { -1, 1 })
        {
            canvas.Save();
            canvas.Translate(side * 4.5f, -1.0f);
            // Mirrors the left side, so x grows outwards on both and one outline serves for two
            // eyes.
            canvas.Scale(side, 1);
            if (expression == Expression.Pain)
            {
                // Screwed up: without a mouth the eyes have to say it.
                Stroke("M 2.2 -1.9 L -1.5 0 L 2.2 1.9", style.VisorGlow, 1.5f, 120);
                Stroke("M 2.2 -1.9 L -1.5 0 L 2.2 1.9", style.VisorGlow, .95f);
                // The continue skips the Restore at the end of the loop; without this one the next
                // eye would inherit this shift and mirroring.
                canvas.Restore();
                continue;
            }
            using var eye = SKPath.ParseSvgPathData(
                $"M -2.5 {.35f + tilt * .65f} C -1.2 {-open * 1.2f}, 1.3 {-open * 1.5f - tilt * .6f}, 2.9 {-tilt * 1.05f} C 1.7 {open * 1.2f}, -.9 {open * 1.5f}, -2.5 {.35f + tilt * .65f} Z"
            );
            // Halo, glow and core go on in this order: the solid shape covers the middle of the
            // blur and leaves only its rim, and the white core lies on top.
            using (var halo = Fill(style.VisorGlow, 120))
            using (var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, .7f))
            {
                halo.MaskFilter = blur;
                canvas.DrawPath(eye, halo);
            }
            using (var glow = Fill(style.VisorGlow))
            {
                canvas.DrawPath(eye, glow);
            }
            using (var core = Fill(0xFFFFFF, 225))
            {
                canvas.DrawOval(.1f, -.15f, 1.15f, .42f * open, core);
            }
            canvas.Restore();
        }
    }
}
