/*
 * Paints one eye at a time on a Skia canvas, around the origin, with y growing downwards, the
 * inner corner at -w and the outer one at +w. DrawEye builds the open eye in layers from the lids
 * up to the lashes; DrawButton, DrawClosedEye and DrawSqueezedEye paint whole eyes of other kinds.
 * Later layers cover earlier ones, so the order of the calls is part of the picture. The canvas,
 * the style and the line colour are shared state, and a Save needs its Restore before the next
 * part is drawn.
 */
using SkiaSharp;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Eyes, lids and lashes.</summary>
public partial class FacePicture
{
    private bool IsBeaming => style.Eyes == EyeKind.Beaming;

    private void DrawButton(FaceMotion motion, int side)
    {
        // The clamp keeps the oval from vanishing or stretching: with EyeHeight 5, Open 1 gives ry
        // 2.3, and Open 0 still gives .69. This method therefore can't show a shut eye.
        var (rx, ry) = (style.EyeWidth * .29f, style.EyeHeight * .46f * Math.Clamp(motion.Open, .3f, 1.15f));
        var (x, y) = (side * motion.Glance, style.EyeHeight * .04f);
        using (var dark = Gradient(y - ry * .2f, y + ry * 1.5f, (MixHex(style.Iris, 0x10081A, .86f), 255), (style.Iris, 255)))
            canvas.DrawOval(x, y, rx, ry, dark);
        using (var shine = Fill(0xFFFFFF))
            canvas.DrawOval(x - side * rx * .32f, y - ry * .42f, rx * .36f, ry * .24f, shine);
        using (var reflection = Fill(0xFFFFFF, 200))
            canvas.DrawOval(x + side * rx * .36f, y + ry * .44f, rx * .18f, ry * .11f, reflection);
        // The curve's middle lies at 1.065 ry above the centre, just clear of the oval's top at 1.
        // The last line is the flick at the outer corner.
        Stroke(
            $"M {x - rx * 1.05f} {y - ry * .70f} Q {x} {y - ry * 1.42f} {x + rx * 1.15f} {y - ry * .72f} L {x + rx * 1.65f} {y - ry * .92f}",
            style.Lash,
            .30f + .25f * style.Lashes
        );
    }

    private void DrawEye(FaceMotion motion, int side)
    {
        var (w, h, tilt, flat) = (style.EyeWidth / 2, style.EyeHeight / 2, style.Tilt, style.Flat);
        // Open scales the upper lid fully, but the lower one only in part, and an Open above 1
        // doesn't push it further down. With EyeHeight 5, Open .8 and LowerLid .2, top is 2 and
        // bottom is 2.5 × .8 × .91 = 1.82.
        var top = h * motion.Open;
        var bottom = h * (1 - motion.LowerLid) * Math.Min(1, .55f + .45f * motion.Open);
        // A positive Peak moves the highest point of the lid towards the outer corner. The first
        // control point takes only .6 of the shift, so the curve leans over instead of sliding
        // along.
        var (under, shift) = (bottom * style.Under, .32f * w * style.Peak);

        // The upper lid: both corners and what bends the way between them.
        var lid = new Arc(
            new(-w, bottom * .20f - top * .40f * flat),
            new(-w * .80f + shift * .6f, -top * (1.02f - .08f * flat)),
            new(w * .20f + shift, -top * (1.38f - .38f * flat) - tilt * .9f),
            new(w * 1.02f, -top * (.38f + .30f * flat) - tilt)
        );
        // A negative Tilt lowers the outer corner, perhaps below the lower lid. Low stays at least
        // .25 beneath that corner: with top 2, Flat 0 and Tilt -3 the corner is at 2.24, so low is
        // 2.49 or more.
        var low = Math.Max(under, lid.To.Y + .25f);
        using var eye = SKPath.ParseSvgPathData(
            $"M {lid} C {w * .92f} {low * .72f}, {w * .22f} {under * 1.14f}, {-w * .30f} {under}"
                + $" C {-w * .70f} {under * .92f}, {-w * .92f} {under * .62f}, {Point(lid.From)} Z"
        );
        // The crease is the lid's edge moved up, by 1.52 for Lashes 1 and Fold 0. Its corners rise
        // by only .35 and .55 of that, so the lid narrows towards both ends.
        var up = new Vector2(0, -style.Lashes * .9f - .62f - .9f * style.Fold);
        DrawLid(
            lid,
            new(lid.From + new Vector2(w * .10f, up.Y * .35f), lid.First + up, lid.Second + up, lid.To + new Vector2(w * .14f, up.Y * .55f))
        );
        // Must come before the white: it fills the eye's own shape a little lower down, and the
        // white then hides all but a crescent under the eye.
        DrawLowerLid(eye);
        Paint(eye, Gradient(-top, under, (0xE6DEF2, 255), (0xFFFDFF, 255), (0xF4EEF8, 255)));
        canvas.Save();
        // From here to the matching Restore everything is cut off at the eye's outline. The lashes
        // reach beyond it and so wait until after that.
        canvas.ClipPath(eye, SKClipOperation.Intersect, true);
        // An eye is a ball: its white darkens towards both corners, and is red in the inner one.
        Glow(-w, under * .2f, w * .26f, top + under, .5f, 0x8E7CB4, 90);
        Glow(w, under * .1f, w * .22f, top + under, .5f, 0x8E7CB4, 100);
        Glow(-w * .98f, lid.From.Y, .34f, .38f, .16f, 0xE0707C, 170);
        // Both eyes wander to the same side, and this canvas is mirrored for one of them.
        canvas.Translate(side * motion.Glance, (top - h) * -.12f);
        // The shift above also sinks the iris as the lid comes down: with h 2.5 and top 1.5 it
        // moves by .12.
        DrawIris(motion.Pupil, h);
        // Takes back only the sideways part, as the lid's shadow must not wander with the gaze.
        // The small shift in height stays until the outer Restore.
        canvas.Translate(-side * motion.Glance, 0);
        // The lid throws a shadow with an edge, as everything here does.
        canvas.Save();
        // The lid's own curve, moved down by .34 of top and filled upwards far past the eye; the
        // clip leaves just the band below the lid. Its ends are pulled out to 1.3 w so that the
        // band reaches both corners.
        canvas.Translate(0, top * .34f);
        var shadow = lid with { From = lid.From with { X = -w * 1.3f }, To = lid.To with { X = w * 1.3f } };
        using (var underLid = SKPath.ParseSvgPathData($"M {shadow} L {w * 1.3f} {-top * 3} L {-w * 1.3f} {-top * 3} Z"))
            Paint(underLid, Fill(0x5A3A86, 88));
        canvas.Restore();
        canvas.Translate(side * motion.Glance, 0);
        // Drawn after the shadow, which would dim them otherwise. The last argument puts the limit
        // at .80 of top above the centre; its .12 term cancels the shift in height that is still
        // on the canvas.
        DrawLights(motion.Pupil, side, h, -.80f * top + .12f * (top - h));
        canvas.Restore();
        DrawLashes(lid, top);
        Brush(
            new(
                new(-w * .62f, under * .98f),
                new(-w * .1f, under * 1.16f),
                new(w * .62f, low * .98f),
                new(w * .99f, Mix(lid.To.Y, under, .45f))
            ),
            .30f,
            MixHex(style.Lash, style.Skin, .18f),
            heavy: .72f
        );
    }

    /// <summary>
    /// The upper lid lies over the eyeball, up to the crease under the brow: light in its middle, and darker where it turns away.
    /// </summary>
    private void DrawLid(Arc edge, Arc crease)
    {
        // The heights of both curves at their middles set the range of the gradient, so it fits an
        // open and a shut lid alike.
        var (top, low) = (crease.At(.5f).Y, edge.At(.5f).Y);
        // The edge is walked backwards, from the outer corner to the inner; forwards, the outline
        // would cross itself.
        using (var lid = SKPath.ParseSvgPathData($"M {crease} L {edge.Back} Z"))
        {
            // A Shadow of 0 means no make-up, and Hollow is used. Its alpha grows with Fold, from
            // 105 at 0 to 255 at 2.5, which is as much as a byte holds.
            var color = style.Shadow != 0 ? style.Shadow : Hollow;
            var alpha = style.Shadow != 0 ? 225 : 105 + 60 * style.Fold;
            Paint(lid, Gradient(top, low, (color, (byte)alpha), (color, (byte)(alpha * .72f)), (color, (byte)alpha)));
            canvas.Save();
            canvas.ClipPath(lid, SKClipOperation.Intersect, true);
            Glow(-.1f * style.EyeWidth, Mix(top, low, .45f), style.EyeWidth * .20f, .30f + .2f * style.Fold, .34f, Light, 150);
            canvas.Restore();
        }
        // Comes after Restore because the crease is the border of the clip, which would cut its
        // stroke in half.
        Brush(crease, .26f + .06f * style.Fold, line, 225, heavy: .62f);
    }

    /// <summary>Skin that bulges under the eye, and the soft furrow below it.</summary>
    private void DrawLowerLid(SKPath eye)
    {
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, .22f);
        // The darker furrow lies .95 down and goes first; the light bulge at .52 covers its upper
        // part, so the dark shows only beneath.
        foreach (var (down, color, alpha) in ((float, uint, byte)[])[(.95f, Hollow, 92), (.52f, Light, 150)])
        {
            canvas.Save();
            canvas.Translate(0, down);
            using var paint = Fill(color, alpha);
            paint.MaskFilter = blur;
            canvas.DrawPath(eye, paint);
            canvas.Restore();
        }
    }

    /// <summary>A wedge that grows outwards and ends in two flicks.</summary>
    private void DrawLashes(Arc lid, float top)
    {
        var (w, lash, flick, tilt) = (style.EyeWidth / 2, style.Lashes, style.Flicks, style.Tilt);
        var (inner, first, second, outer) = lid;
        // Flicks scales how far both tips reach out. At 0 they fall back to the corner, and a
        // plain wedge is left.
        var end = outer + new Vector2(w * .10f * flick, -top * .20f * flick - lash * .70f);
        // The lift grows along the lid, .62 of lash at the first control point and 1.25 at the
        // second. The start lies slightly below the corner, and the way back ends on the same
        // point, which makes the wedge sharp there.
        var upper = new Arc(
            inner + new Vector2(-w * .08f, top * .10f),
            first + new Vector2(-w * .04f, -top * .08f - lash * .62f),
            second + new Vector2(w * .02f, -top * .06f - lash * 1.25f),
            end
        );
        var wedge =
            $"M {upper} L {Point(end + new Vector2(w * .30f, -top * .18f - tilt * .4f - lash * .15f) * flick)} L {Point(outer + new Vector2(w * .18f * flick, -lash * .15f))}"
            + $" L {Point(outer + new Vector2(w * .34f * flick, top * .14f - tilt * .2f))} L {Point(outer + new Vector2(w * .03f, top * .30f))}"
            + $" C {Point(second + new Vector2(w * .10f, top * .16f))}, {Point(first + new Vector2(w * .08f, top * .10f))}, {Point(inner + new Vector2(-w * .08f, top * .10f))} Z";
        using var path = SKPath.ParseSvgPathData(wedge);
        // Pale hair would leave grey lids on dark skin.
        var soft = Brightness(style.Brow) > .45f ? MixHex(style.Lash, style.Skin, .25f) : MixHex(style.Lash, style.Brow, .55f);
        Paint(path, Gradient(-top * 1.6f - lash, top * .2f, (style.Lash, 255), (soft, 255)));
    }

    /// <summary>
    /// DrawIris and DrawLights both measure from here, so the lights stay on the iris when its size
    /// changes. For size 1, IrisSize 1 and half height 2.5, rx is 2.06 and ry is the larger of 2.35
    /// and 2.55. The half height is the style's and not the opening's: a falling lid covers the
    /// iris but doesn't squash it.
    /// </summary>
    private (float X, float Y, float Rx, float Ry) Iris(float size, float halfHeight)
    {
        var rx = 2.06f * size * style.IrisSize;
        return (-.10f, -.10f, rx, Math.Max(rx * 1.14f, halfHeight * 1.02f * size * Math.Min(1, style.IrisSize)));
    }

    /// <summary>The iris is taller than the open eye: only frightened people show white all around.</summary>
    private void DrawIris(float size, float halfHeight)
    {
        var (x, y, rx, ry) = Iris(size, halfHeight);
        var dark = MixHex(style.Iris, 0x140A2A, .62f);
        // A full oval, of which the next one, at .87 and .90 of its size, leaves only a dark rim.
        using (var ring = Fill(MixHex(style.Iris, 0x140A22, .80f)))
            canvas.DrawOval(x, y, rx, ry, ring);
        using (var iris = Gradient(y - ry * .9f, y + ry * .95f, (dark, 255), (style.Iris, 255), (MixHex(style.Iris, 0xFFFFFF, .42f), 255)))
            canvas.DrawOval(x, y + .05f, rx * .87f, ry * .90f, iris);
        DrawRays(x, y + .05f, rx * .84f, ry * .87f);
        // light that fell in from above leaves through the lower rim
        using (
            var pool = SKPath.ParseSvgPathData(
                $"M {x - rx * .66f} {y + ry * .30f} C {x - rx * .4f} {y + ry * .98f}, {x + rx * .4f} {y + ry * .98f}, {x + rx * .66f} {y + ry * .30f}"
                    + $" C {x + rx * .3f} {y + ry * .62f}, {x - rx * .3f} {y + ry * .62f}, {x - rx * .66f} {y + ry * .30f} Z"
            )
        )
            Paint(pool, Fill(MixHex(style.Iris, 0xFFFFFF, .68f), 215));
        // Covers the inner ends of the rays, which start at .50 × .84 = .42 of rx, within the
        // round pupil's .46. A cat's slit is only .20 wide, so they show beside it.
        using (var pupil = Fill(MixHex(style.Iris, 0x0C0616, .92f)))
            canvas.DrawOval(
                x,
                y - .10f,
                rx * (style.Eyes == EyeKind.Cat ? .20f : .46f),
                ry * (style.Eyes == EyeKind.Cat ? .66f : .46f),
                pupil
            );
    }

    /// <summary>Fine threads from the pupil to the rim, as in every eye that one looks into from near.</summary>
    private void DrawRays(float x, float y, float rx, float ry)
    {
        // Even, so that light and dark threads go on alternating where the circle closes.
        const int Count = 22;
        for (var i = 0; i < Count; i++)
        {
            // Each thread strays by at most .35 of a step, so neighbours never cross. The sine
            // makes it look random but gives the same eye at every drawing.
            var (sin, cos) = MathF.SinCos((i + .35f * MathF.Sin(i * 5.1f)) * Geometry.Maths.Turn / Count);
            var (from, to) = (.50f, .80f + .16f * MathF.Sin(i * 2.3f));
            var isLight = i % 2 == 0;
            // Sin is positive downwards, so the light threads go from alpha 35 at the top to 155
            // at the bottom, where the iris is brightest.
            Stroke(
                $"M {x + cos * rx * from} {y + sin * ry * from} L {x + cos * rx * to} {y + sin * ry * to}",
                isLight ? MixHex(style.Iris, 0xFFFFFF, .60f) : MixHex(style.Iris, 0x140A2A, .50f),
                .13f,
                (byte)(isLight ? 95 + 60 * sin : 90)
            );
        }
    }

    /// <summary>The light comes from one side, so both eyes shine on the same side.</summary>
    /// <param name="lid">How far down the upper lid reaches: under it an eye would be blank.</param>
    private void DrawLights(float size, int side, float halfHeight, float lid)
    {
        var (x, y, rx, ry) = Iris(size, halfHeight);
        using var shine = Fill(0xFFFFFF);
        // The larger y is the lower one, so Max pushes the light down when the lid falls. Adding
        // its own radius keeps its upper edge at the lid: with ry 2.5 and lid -.98 the centre
        // moves from -.95 to -.305.
        canvas.DrawOval(x - side * rx * .38f, MathF.Max(y - ry * .34f, lid + ry * .27f), rx * .34f, ry * .27f, shine);
        using var reflection = Fill(0xFFFFFF, 215);
        canvas.DrawOval(x + side * rx * .42f, y + ry * .36f, rx * .19f, ry * .15f, reflection);
        canvas.DrawOval(x + side * rx * .10f, MathF.Max(y - ry * .62f, lid + ry * .12f), rx * .10f, ry * .08f, reflection);
    }

    private void DrawClosedEye(bool isLaughing)
    {
        var (w, tilt, thick) = (style.EyeWidth / 2, style.Tilt * .6f, .50f + .50f * style.Lashes);
        // With y downwards, the negative control points arch the laughing eye up, and the positive
        // ones let the sleeping one sag.
        var edge = isLaughing
            ? new Arc(new(-w * .98f, 1.0f), new(-w * .50f, -1.80f), new(w * .45f, -1.90f - tilt), new(w * 1.08f, .75f - tilt))
            : new Arc(new(-w, .55f), new(-w * .40f, 1.75f), new(w * .50f, 1.65f - tilt), new(w * 1.08f, .05f - tilt));
        if (isLaughing)
            // The cheek is pushed up against the eye.
            Glow(0, 1.3f, w * .62f, .50f, .42f, Light, 150);
        // There is no opening to measure, so the crease follows the style's full height: EyeHeight
        // 5 and Fold 0 give -1.7.
        var high = -.34f * style.EyeHeight - .4f * style.Fold;
        DrawLid(
            edge,
            new(
                new(-w * .90f, isLaughing ? .1f : 0),
                new(-w * .50f, high - .6f),
                new(w * .45f, high - .7f - tilt),
                new(w * 1.10f, -.5f - tilt)
            )
        );
        Brush(edge, thick, style.Lash, heavy: .62f);
        // Only the flick follows; anything that every shut eye needs has to be drawn before this.
        if (style.Flicks < .3f)
            return;
        // The flick goes on in the direction of the edge: upwards for a laugh, downwards for
        // sleep. Control points on the line between its ends keep it straight.
        var from = isLaughing ? new Vector2(w * .94f, .30f - tilt) : new Vector2(w * .72f, .95f - tilt * .6f);
        var to = isLaughing ? new Vector2(w * 1.40f, -.05f - tilt) : new Vector2(w * 1.26f, 1.22f - tilt * .6f);
        Brush(new(from, Vector2.Lerp(from, to, .3f), Vector2.Lerp(from, to, .6f), to), .50f * style.Flicks, style.Lash, heavy: .2f);
    }

    private void DrawSqueezedEye()
    {
        var w = style.EyeWidth / 2;
        // An angle with its tip towards the nose; mirrored for the other eye, the pair looks like
        // > <. Open, Tilt and the glance play no part.
        Stroke($"M {w * .95f} {-w * .42f} L {-w * .55f} {.25f} L {w * .90f} {w * .50f}", style.Lash, .40f + .40f * style.Lashes);
        Stroke($"M {-w * 1.05f} -.7 L {-w * .75f} .1 L {-w * 1.02f} .9", line, .24f, 200);
    }
}
