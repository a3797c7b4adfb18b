/*
 * Paints a canvas's draw list with Skia on the CPU and writes it as a PNG. Save prepares the
 * canvas for the given size, then cuts each batch into runs of triangles that share a texture
 * layer; Triangles paints one run. Both map places alike: canvas units times Scale, y negated,
 * around the middle of the bitmap.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;

namespace Vortan.Tests;

/// <summary>Draws a canvas without OpenGL, so that a test's screen can be looked at.</summary>
internal static class UiPicture
{
    public static void Save(Canvas canvas, int width, int height, string file)
    {
        canvas.Prepare(new(width, height));
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var target = new SKCanvas(bitmap);
        target.Clear(new SKColor(0x2E, 0x1F, 0x54));
        target.Translate(width / 2f, height / 2f);
        var list = canvas.DrawList;
        foreach (var batch in list.Batches)
        {
            target.Save();
            // The canvas's y points up and Skia's down, so the upper edge becomes the top: Y 10
            // and Height 20 at scale 2 give top -60 and bottom -20.
            if (batch.Clip is { } clip)
                target.ClipRect(
                    new SKRect(
                        clip.X * canvas.Scale,
                        -(clip.Y + clip.Height) * canvas.Scale,
                        (clip.X + clip.Width) * canvas.Scale,
                        -clip.Y * canvas.Scale
                    )
                );
            var end = batch.FirstIndex + batch.IndexCount;
            // Layers are compared a triangle, that is three indices, at a time. Twelve indices
            // whose triangles lie on layers 0, 0, 1, 0 give the runs 0 to 6, 6 to 9 and 9 to 12,
            // so the order of painting is kept.
            for (var (first, next) = (batch.FirstIndex, 0); first < end; first = next)
            {
                var layer = list.LayerAt(first);
                for (next = first; next < end && list.LayerAt(next) == layer; )
                    next += 3;
                Triangles(target, canvas, batch.Textures[layer], first, next);
            }
            target.Restore();
        }
        using var data = SKImage.FromBitmap(bitmap).Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, data.ToArray());
    }

    private static void Triangles(SKCanvas target, Canvas canvas, Texture texture, int first, int end)
    {
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            texture.Pixels
        );
        using var shader = image.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear));
        var (points, uvs, colors) = (new List<SKPoint>(), new List<SKPoint>(), new List<SKColor>());
        foreach (var index in canvas.DrawList.Indices.AsSpan(first, end - first))
        {
            var v = canvas.DrawList.Vertices[index];
            points.Add(new(v.Position.X * canvas.Scale, -v.Position.Y * canvas.Scale));
            // Skia's image shader counts in texels, so the shares from 0 to 1 are stretched to the
            // texture's size.
            uvs.Add(new(v.Uv.X * texture.Width, v.Uv.Y * texture.Height));
            // Red lies in the lowest byte and alpha in the highest: 0x80FF0000 is a
            // half-transparent blue.
            colors.Add(new SKColor((byte)v.Color, (byte)(v.Color >> 8), (byte)(v.Color >> 16), (byte)(v.Color >> 24)));
        }
        using var paint = new SKPaint { Shader = shader };
        target.DrawVertices(SKVertexMode.Triangles, [.. points], [.. uvs], [.. colors], SKBlendMode.Modulate, null, paint);
    }
}
