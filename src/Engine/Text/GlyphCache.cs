/*
 * Turns letter outlines into white pictures in the atlas and remembers where each one lies. Text
 * asks Get for each letter it draws; on a miss, Rasterise draws the path and places it. Remembered
 * places hold for one atlas generation only, so Get compares generations before it looks anything
 * up.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.Text;

/// <summary>A letter's picture in the atlas, in pixels relative to the pen (+y up).</summary>
internal readonly record struct Glyph(AtlasPlace Place, float Left, float Bottom, int Width, int Height);

/// <summary>
/// Rasterises letters for the real size on the screen, once. Quarter-pixel positions have pictures of their own, so
/// words keep their rhythm although every letter lies on whole pixels.
/// </summary>
internal sealed class GlyphCache(AtlasSet atlas)
{
    /// <summary>
    /// Must stay a power of two, because Text finds the phase with the mask Phases - 1.
    /// </summary>
    public const int Phases = 4;

    /// <summary>
    /// Size and outline count in sixteenths and lean in hundredths, cut off: sizes 20 and 20.03
    /// both give 320 and share the picture of whichever came first.
    /// </summary>
    private readonly record struct Key(SKTypeface Typeface, ushort Glyph, int Size, int Lean, int Outline, int Phase);

    private readonly Dictionary<Key, Glyph> known = [];
    private int generation;

    public Glyph Get(SKTypeface typeface, ushort glyph, float size, float lean, float outline, int phase)
    {
        if (generation != atlas.Generation)
        {
            known.Clear();
            generation = atlas.Generation;
        }
        var key = new Key(typeface, glyph, (int)(size * 16), (int)(lean * 100), (int)(outline * 16), phase);
        if (known.TryGetValue(key, out var found))
            return found;
        return known[key] = Rasterise(typeface, glyph, size, lean, outline, phase / (float)Phases);
    }

    private Glyph Rasterise(SKTypeface typeface, ushort glyph, float size, float lean, float outline, float shift)
    {
        using var font = new SKFont(typeface, size)
        {
            SkewX = -lean,
            Hinting = SKFontHinting.None,
            Subpixel = true,
        };
        using var path = font.GetGlyphPath(glyph);
        // Width 0 tells Text to draw nothing; the empty glyph is remembered like the others.
        if (path == null || path.IsEmpty)
            return default;
        var bounds = path.TightBounds;
        // The outline reaches this far beyond the path, and one more pixel holds the soft edge.
        bounds.Inflate(outline + 1, outline + 1);
        var (left, top) = (MathF.Floor(bounds.Left), MathF.Floor(bounds.Top));
        // Left is floored without the shift, so only the right side needs room for it.
        var (width, height) = ((int)(MathF.Ceiling(bounds.Right + shift) - left) + 1, (int)(MathF.Ceiling(bounds.Bottom) - top) + 1);
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Translate(shift - left, -top);
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
            if (outline > 0)
            {
                paint.Style = SKPaintStyle.StrokeAndFill;
                // A stroke lies half inside its path, so twice the width shows the full outline
                // outside.
                paint.StrokeWidth = outline * 2;
                paint.StrokeJoin = SKStrokeJoin.Round;
            }
            canvas.DrawPath(path, paint);
        }
        // Skia's y runs down and Glyph's runs up: top -12 and height 15 give a bottom of -3.
        return new Glyph(atlas.Place(width, height, bitmap.GetPixelSpan()), left, -(top + height), width, height);
    }

    public static GlyphCache Of(World world)
    {
        if (world.FindService<GlyphCache>() is { } cache)
            return cache;
        world.AddService(cache = new GlyphCache(AtlasSet.Of(world)));
        return cache;
    }
}
