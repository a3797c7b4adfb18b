/*
 * Shapes and paints the mouth for one expression. LipsOf gives the edges of both lips in units of
 * half the mouth's width, and DrawMouth picks that width, moves the canvas to mouth level and
 * stretches the edges. DrawLips then lays down the flesh, DrawInside fills an open mouth with
 * tongue and teeth, and brushed lines cover the seams last. Edges must run from the left corner to
 * the right one, since widths are taken as To.X - From.X.
 */
using SkiaSharp;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Lips, teeth and tongue.</summary>
public partial class FacePicture
{
    private const uint InsideMouth = 0x5A1530;

    /// <summary>
    /// The edges of both lips from corner to corner: x in half widths of the mouth, y in centimetres below its level. Closed lips
    /// share one edge.
    /// </summary>
    /// <param name="Teeth">How far down the upper teeth reach.</param>
    /// <param name="Tongue">Where the tongue lies; none = out of sight.</param>
    private readonly record struct Lips(Arc Upper, Arc Lower, float Teeth = 0, float? Tongue = null)
    {
        /// <summary>
        /// One edge used twice makes IsOpen false, and DrawMouth then skips the inside, so Teeth
        /// and Tongue can keep their defaults.
        /// </summary>
        public Lips(Arc edge)
            : this(edge, edge) { }

        public bool IsOpen => Upper != Lower;
    }

    /// <summary>
    /// Negative y is up: Frown has its corners at .50 and its inner points at -.22, so the corners
    /// hang. Teeth is a level too: 9 lies below the lower lip and shows both rows, -9 lies above
    /// the upper lip and shows none. Ache is lopsided and therefore spelled out instead of going
    /// through Open.
    /// </summary>
    private static Lips LipsOf(Mouth mouth) =>
        mouth switch
        {
            Mouth.Askew => new(new(new(-.95f, .38f), new(-.4f, -.30f), new(.1f, .42f), new(.95f, -.22f))),
            Mouth.Frown => new(new(new(-.85f, .50f), new(-.4f, -.22f), new(.4f, -.22f), new(.85f, .50f))),
            Mouth.Firm => new(new(new(-1, .16f), new(-.3f, -.14f), new(.3f, -.14f), new(1, .16f))),
            Mouth.Smirk => new(new(new(-.85f, .18f), new(-.1f, .34f), new(.6f, .22f), new(1.15f, -.52f))),
            Mouth.Laugh => Open(new(1.35f, -1.05f), new(.5f, -.65f), new(1.25f, 2.6f), -.02f, 1.55f),
            Mouth.Beam => Open(new(1.42f, -.98f), new(.6f, .18f), new(1.05f, 1.72f), 9),
            Mouth.Grin => Open(new(1.15f, -.62f), new(.4f, -.18f), new(.95f, 1.65f), .12f, 1.35f),
            // Higher than wide, and widest below: a grin is the other way round.
            Mouth.Shout => Open(new(.90f, -1.05f), new(.4f, -1.25f), new(2.35f, 3.25f), -.50f, 1.50f),
            Mouth.Grit => Open(new(1.08f, .34f), new(.62f, -.82f), new(.78f, 1.06f), 9),
            Mouth.Ache => new(
                new(new(-1.05f, .35f), new(-.6f, -1.15f), new(.5f, -1.05f), new(1, -.35f)),
                new(new(-1.05f, .35f), new(-.6f, 1.55f), new(1.1f, 1.35f), new(1, -.35f)),
                -.15f,
                1.3f
            ),
            Mouth.Open => Open(new(.80f, -.45f), new(.4f, -.72f), new(1, 1.25f), -.12f, 1.05f),
            Mouth.Round => Open(new(.80f, .20f), new(.80f, -1.07f), new(.80f, 1.47f), -9, .95f),
            _ => new(new(new(-.95f, -.10f), new(-.3f, .38f), new(.4f, .38f), new(1, -.22f))),
        };

    /// <summary>Alike on both sides.</summary>
    private static Lips Open(Vector2 corner, Vector2 upper, Vector2 lower, float teeth, float? tongue = null)
    {
        // Callers give the right half only; a corner at (1.15, -.62) also yields (-1.15, -.62).
        // Both edges get the same corners, so the lips meet there.
        static Vector2 Mirror(Vector2 at) => at with { X = -at.X };
        return new(new(Mirror(corner), Mirror(upper), upper, corner), new(Mirror(corner), Mirror(lower), lower, corner), teeth, tongue);
    }

    private void DrawMouth(Mouth mouth, bool isWide)
    {
        var lips = LipsOf(mouth);
        // Round ignores the fighter's own width: with w = 1 its numbers are plain centimetres, and
        // its corners lie .80 from the middle.
        var w = mouth == Mouth.Round ? 1 : style.MouthWidth / 2;
        canvas.Save();
        canvas.Translate(0, mouthLevel);
        // Only expressions other than the face at rest are widened, so a small mouth stays small
        // at rest.
        if (isWide && !lips.IsOpen)
            w = Math.Max(w, SmallestClosed / 2);
        if (isWide && lips.IsOpen && mouth != Mouth.Round)
        {
            // Also a small mouth opens wide when it matters.
            w = Math.Max(w, SmallestOpen / 2);
            // Enlarges lips, teeth and line widths together, around the mouth's level because the
            // shift came first. A MouthWidth of 2.4 gives w = 1.2, raised to 1.65, which looks
            // like 2.01 after scaling.
            canvas.Scale(Wide);
        }
        var (upper, lower) = (lips.Upper.Wider(w), lips.Lower.Wider(w));
        DrawLips(upper, lower);
        if (lips.IsOpen)
        {
            // Comes after the lips, whose inner borders it may overlap, and before the lines that
            // cover the joint.
            DrawInside(upper, lower, lips);
            Brush(lower, .24f, mouthLine, 220);
        }
        // On closed lips both edges are the same, so this single, slightly thicker line stands for
        // both.
        Brush(upper, lips.IsOpen ? .38f : .42f, mouthLine);
        canvas.Restore();
    }

    /// <summary>
    /// A Lips value of 0 means no colour of its own; the lips are then skin with a share of red.
    /// </summary>
    private uint LipColor => style.Lips != 0 ? style.Lips : MixHex(style.Skin, 0xA82E48, .38f);

    /// <summary>The upper lip lies in its own shade and has a dent in its middle; the lower one catches the light.</summary>
    private void DrawLips(Arc upper, Arc lower)
    {
        const int Steps = 20;
        var full = .62f + .42f * style.Fullness;
        // Lips without their own colour let more skin through: alpha runs from 160 to 210, and is
        // 185 at a Fullness of .5. More than 1 adds nothing.
        var alpha = (byte)(style.Lips != 0 ? 235 : 160 + 50 * Math.Min(1, style.Fullness));
        var (above, below) = (new Vector2[Steps + 1], new Vector2[Steps + 1]);
        for (var i = 0; i <= Steps; i++)
        {
            var t = i / (float)Steps;
            // Rounding can take the sine just below 0 at the last step; its root would be NaN and
            // spoil the path.
            var swell = MathF.Max(0, MathF.Sin(t * Pi));
            // Leaves .66 of the height in the middle, .87 at t = .6 and nearly all of it at t =
            // .7.
            var dent = 1 - .34f * MathF.Exp(-MathF.Pow((t - .5f) / .10f, 2));
            // The root keeps the upper lip full almost to its corners, where the lower one tapers
            // sooner. At Fullness 1 the middle rises .41 here and drops .87 below.
            above[i] = upper.At(t) - new Vector2(0, .60f * full * MathF.Sqrt(swell) * dent);
            below[i] = lower.At(t) + new Vector2(0, .84f * full * swell);
        }
        var middle = lower.At(.5f).Y;
        // What the lower lip shades, and the corners.
        Glow(0, middle + .84f * full + .42f, (upper.To.X - upper.From.X) * .20f, .20f, .26f, Hollow, 150);
        foreach (var corner in (Vector2[])[upper.From, upper.To])
            Glow(corner.X, corner.Y, .16f, .16f, .16f, Hollow, 170);
        // Runs along the outer border and returns along the edge of the mouth, which closes the
        // shape.
        using var upperLip = SKPath.ParseSvgPathData($"M {string.Join(" L ", above.Select(Point))} L {upper.Back} Z");
        using var lowerLip = SKPath.ParseSvgPathData($"M {string.Join(" L ", below.Select(Point))} L {lower.Back} Z");
        Paint(upperLip, Fill(MixHex(LipColor, 0x5A1A3A, .18f), alpha));
        Paint(lowerLip, Fill(LipColor, alpha));
        canvas.Save();
        // Keeps the soft highlight from spilling onto the skin or into the mouth.
        canvas.ClipPath(lowerLip, SKClipOperation.Intersect, true);
        Glow(
            -.18f,
            middle + .40f * full,
            (upper.To.X - upper.From.X) * .15f,
            .13f * full,
            .13f,
            MixHex(LipColor, 0xFFF4F0, .62f),
            (byte)(90 + 110 * full)
        );
        canvas.Restore();
    }

    private void DrawInside(Arc upper, Arc lower, Lips lips)
    {
        using var opening = SKPath.ParseSvgPathData($"M {upper} L {lower.Back} Z");
        var (top, bottom) = (upper.At(.5f).Y, lower.At(.5f).Y);
        Paint(opening, Gradient(top, bottom, (0x3E0C22, 255), (0x74203C, 255)));
        canvas.Save();
        // Tongue and teeth are drawn larger than the opening and get their outline from this clip,
        // which lasts until the Restore at the end.
        canvas.ClipPath(opening, SKClipOperation.Intersect, true);
        if (lips.Tongue is { } tongue)
        {
            using var path = SKPath.ParseSvgPathData(
                $"M -1.5 {tongue + 1} C -1.5 {tongue - .75f}, -.3 {tongue - .75f}, 0 {tongue - .42f} C .3 {tongue - .75f}, 1.5 {tongue - .75f}, 1.5 {tongue + 1} Z"
            );
            Paint(path, Gradient(tongue - .6f, tongue + .6f, (0xF58A8E, 255), (0xD9566A, 255)));
        }
        // Teeth may be far out of range, as 9 is, so the end stops 1 below the lower edge. That is
        // still deep enough for the curved rim to stay hidden.
        var (left, right, end) = (upper.From.X - 1, upper.To.X + 1, Math.Min(lips.Teeth, bottom + 1));
        // Fails for Round, whose -9 lies above the upper lip. Teeth come after the tongue and
        // cover it where they overlap.
        if (end > top)
        {
            // In the shade of the lip at the top, and rounded towards the corners.
            using var teeth = SKPath.ParseSvgPathData(
                $"M {left} -3 L {right} -3 L {right} {end - .55f} Q 0 {end + .30f} {left} {end - .55f} Z"
            );
            Paint(teeth, Gradient(top - .1f, top + .45f, (0xE2D6DE, 255), (0xFDF9F5, 255)));
        }
        // Both rows meet.
        if (lips.Teeth > bottom)
            Brush(Arc.Lerp(upper, lower, .56f), .12f, InsideMouth, 70);
        // The gap ends at the rim of the upper teeth, or where the rows meet. For Round it runs
        // upwards from -2, outside the opening, and the clip hides it.
        if (style.Marks.HasFlag(FaceMark.Gap))
            Stroke($"M 0 -2 L 0 {Math.Min(lips.Teeth, Mix(top, bottom, .56f))}", InsideMouth, lips.Teeth > bottom ? .15f : .26f);
        canvas.Restore();
    }
}
