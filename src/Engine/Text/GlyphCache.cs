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
    public const int Phases = 4;

    private readonly Dictionary<(SKTypeface, ushort Glyph, int Size, int Lean, int Outline, int Phase), Glyph> known = [];
    private int generation;

    public Glyph Get(SKFont font, ushort glyph, float outline, int phase)
    {
        if (generation != atlas.Generation) { known.Clear(); generation = atlas.Generation; }
        var key = (font.Typeface, glyph, (int)(font.Size * 16), (int)(font.SkewX * 100), (int)(outline * 16), phase);
        if (known.TryGetValue(key, out var found)) return found;
        found = Rasterise(font, glyph, outline, phase / (float)Phases);
        // Placing may have emptied the atlas; then this letter is the first of the new age.
        if (generation != atlas.Generation) { known.Clear(); generation = atlas.Generation; }
        return known[key] = found;
    }

    private Glyph Rasterise(SKFont font, ushort glyph, float outline, float shift)
    {
        using var path = font.GetGlyphPath(glyph);
        if (path == null || path.IsEmpty) return default;
        var bounds = path.TightBounds;
        bounds.Inflate(outline + 1, outline + 1);
        var (left, top) = (MathF.Floor(bounds.Left), MathF.Floor(bounds.Top));
        var (width, height) = ((int)(MathF.Ceiling(bounds.Right + shift) - left) + 1, (int)(MathF.Ceiling(bounds.Bottom) - top) + 1);
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear(SKColors.Transparent);
            canvas.Translate(shift - left, -top);
            using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
            if (outline > 0) { paint.Style = SKPaintStyle.StrokeAndFill; paint.StrokeWidth = outline * 2; paint.StrokeJoin = SKStrokeJoin.Round; }
            canvas.DrawPath(path, paint);
        }
        return new Glyph(atlas.Place(width, height, bitmap.GetPixelSpan()), left, -(top + height), width, height);
    }

    public static GlyphCache Of(World world)
    {
        if (world.FindService<GlyphCache>() is { } cache) return cache;
        world.AddService(cache = new GlyphCache(AtlasSet.Of(world)));
        return cache;
    }
}
