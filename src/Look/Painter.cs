/*
 * Paints with Skia into a bitmap in memory and hands the pixels over as a texture. Painter owns
 * the bitmap and the canvas, and its methods share that canvas, so a shift, scale or clip holds
 * for what follows until it is restored. Shapes builds paths, which belong to whoever asks for
 * them. Colour decides between a plain colour and a gradient, Blurred makes soft shapes, and
 * Inside limits painting to a shape. ToTexture has to be called before Dispose.
 */
using SkiaSharp;
using Vortan.Engine.Drawing;

namespace Vortan.Look;

/// <summary>
/// Draws the game's pictures: skies, panels, icons, words. It paints into memory once; what moves on the screen
/// is then drawn by the engine from the result.
/// </summary>
public sealed class Painter : IDisposable
{
    /// <summary>How far actions lean, as a share of their height.</summary>
    public const float Lean = .2f;

    private readonly SKBitmap bitmap;

    /// <param name="beside">Extra space to the left and right of the picture, for wide windows.</param>
    public Painter(int width, int height, float scale = 1, float beside = 0)
    {
        bitmap = new SKBitmap(
            new SKImageInfo(
                (int)MathF.Ceiling((width + 2 * beside) * scale),
                (int)MathF.Ceiling(height * scale),
                SKColorType.Rgba8888,
                SKAlphaType.Premul
            )
        );
        Canvas = new SKCanvas(bitmap);
        Canvas.Clear(SKColors.Transparent);
        // Scaling comes before the shift, so beside counts in picture units. With width 100,
        // beside 20 and scale 2 the bitmap is 280 pixels wide and x = 0 falls on pixel 40;
        // painting may run from -20 to 120.
        Canvas.Scale(scale);
        Canvas.Translate(beside, 0);
        (Width, Height, Beside) = (width, height, beside);
    }

    public float Width { get; }
    public float Height { get; }
    public float Beside { get; }

    /// <summary>From the left edge to the right one.</summary>
    public SKRect Whole => new(-Beside, 0, Width + Beside, Height);
    public SKCanvas Canvas { get; }

    /// <summary>
    /// Takes 0xRRGGBB, and the casts keep the low byte of each shift. Alpha is a share that is
    /// rounded and clamped: .5 becomes 128, and 1.2 becomes 255.
    /// </summary>
    public static SKColor Color(uint rgb, float alpha = 1) =>
        new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb, (byte)Math.Clamp(alpha * 255 + .5f, 0, 255));

    /// <summary>
    /// The pixels are copied, so the texture outlives the painter and later painting doesn't reach
    /// it. They are premultiplied RGBA at the scaled size, side space included.
    /// </summary>
    public Texture ToTexture(string name, bool mipmaps = false)
    {
        Canvas.Flush();
        return new Texture(name, bitmap.Width, bitmap.Height, bitmap.GetPixelSpan().ToArray()) { Mipmaps = mipmaps, IsStill = true };
    }

    public void Dispose()
    {
        Canvas.Dispose();
        bitmap.Dispose();
    }

    // Surfaces

    public void Fill(
        SKPath shape,
        Blend2 color,
        float alpha = 1,
        float? alphaBelow = null,
        bool sideways = false,
        SKBlendMode mode = SKBlendMode.SrcOver
    )
    {
        using var paint = new SKPaint { IsAntialias = true, BlendMode = mode };
        // A gradient spans the path's bounds, which in Skia take in the control points of curves.
        // On a curved shape its end colours can therefore lie outside what is seen.
        Colour(paint, shape.Bounds, color, alpha, alphaBelow, sideways);
        Canvas.DrawPath(shape, paint);
    }

    /// <summary>Several colours from one corner to the other.</summary>
    public void FillAcross(SKPath shape, params uint[] colors)
    {
        var b = shape.Bounds;
        using var shader = SKShader.CreateLinearGradient(
            new(b.Left, b.Top),
            new(b.Right, b.Bottom),
            [.. colors.Select(c => Color(c))],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint { IsAntialias = true, Shader = shader };
        Canvas.DrawPath(shape, paint);
    }

    public void Line(SKPath shape, float width, Blend2 color, float alpha = 1, float? alphaBelow = null)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            StrokeCap = SKStrokeCap.Round,
            StrokeJoin = SKStrokeJoin.Round,
        };
        Colour(paint, shape.Bounds, color, alpha, alphaBelow, sideways: false);
        Canvas.DrawPath(shape, paint);
    }

    /// <summary>An edge that stays inside the shape.</summary>
    public void Edge(SKPath shape, float width, Blend2 color, float alpha = 1, float? alphaBelow = null) =>
        Inside(shape, () => Line(shape, width * 2, color, alpha, alphaBelow));

    /// <summary>The same in several colours from one corner to the other.</summary>
    public void EdgeAcross(SKPath shape, float width, params uint[] colors)
    {
        var b = shape.Bounds;
        using var shader = SKShader.CreateLinearGradient(
            new(b.Left, b.Top),
            new(b.Right, b.Bottom),
            [.. colors.Select(c => Color(c))],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width * 2,
            Shader = shader,
        };
        // Half of the doubled stroke falls outside the shape and is clipped away: for a width of
        // 4, 8 is drawn and 4 is left. Edge works the same way.
        Inside(shape, () => Canvas.DrawPath(shape, paint));
    }

    public void Shadow(SKPath shape, float down = 10, float blur = 14, float alpha = .35f)
    {
        Canvas.Save();
        Canvas.Translate(0, down);
        Blurred(shape, blur, Tint.Night900, alpha, SKBlendMode.SrcOver);
        Canvas.Restore();
    }

    public void Glow(SKPath shape, float blur, uint color, float alpha = .8f) => Blurred(shape, blur, color, alpha, SKBlendMode.Plus);

    /// <summary>
    /// Runs the action under a clip. The restore drops the clip together with any shift or scale
    /// the action made, as long as the action's own saves are balanced.
    /// </summary>
    public void Inside(SKPath shape, Action paint)
    {
        Canvas.Save();
        Canvas.ClipPath(shape, SKClipOperation.Intersect, true);
        paint();
        Canvas.Restore();
    }

    public void Box(float x, float y, float width, float height, Blend2 color, float alpha = 1, float? alphaBelow = null)
    {
        using var shape = Shapes.Build(path => path.AddRect(Shapes.Area(x, y, width, height)));
        Fill(shape, color, alpha, alphaBelow);
    }

    public void Disc(float x, float y, float radius, uint color, float alpha = 1)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Color(color, alpha) };
        Canvas.DrawCircle(x, y, radius, paint);
    }

    /// <summary>A soft light that fades towards its rim.</summary>
    public void Orb(float x, float y, float radius, uint color, float alpha, uint? rim = null, SKBlendMode mode = SKBlendMode.SrcOver)
    {
        // The rim is fully transparent, but its colour still tints the way there: halfway out the
        // light has half its alpha and a colour midway between the two.
        using var shader = SKShader.CreateRadialGradient(
            new(x, y),
            radius,
            [Color(color, alpha), Color(rim ?? color, 0)],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Shader = shader,
            BlendMode = mode,
        };
        Canvas.DrawCircle(x, y, radius, paint);
    }

    public void Ring(float x, float y, float radius, float width, uint color, float alpha = 1)
    {
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = width,
            Color = Color(color, alpha),
        };
        Canvas.DrawCircle(x, y, radius, paint);
    }

    /// <summary>A sky or any other run of colours from top to bottom.</summary>
    public void Backdrop(params (float At, uint Color)[] stops)
    {
        // Places run from 0 at the top to 1 at the bottom and must be given in rising order. The
        // rectangle takes in the side space, so a wide picture is covered to its edges.
        using var shader = SKShader.CreateLinearGradient(
            new(0, 0),
            new(0, Height),
            [.. stops.Select(s => Color(s.Color))],
            [.. stops.Select(s => s.At)],
            SKShaderTileMode.Clamp
        );
        using var paint = new SKPaint { Shader = shader };
        Canvas.DrawRect(Whole, paint);
    }

    public void Picture(Texture texture, SKRect area, float alpha = 1, bool mirrored = false)
    {
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            texture.Pixels
        );
        using var paint = new SKPaint { Color = Color(Tint.White, alpha) };
        Canvas.Save();
        // The flip is about the middle of the area, so the picture stays within it: for an area
        // from 10 to 30, x = 10 lands on 30.
        if (mirrored)
            Canvas.Scale(-1, 1, area.MidX, 0);
        Canvas.DrawImage(image, area, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        Canvas.Restore();
    }

    /// <summary>A light around a cut-out figure, so that it stands out from a ground of its own colours.</summary>
    public void Halo(Texture figure, SKRect area, float blur, uint color = Tint.White, float alpha = 1)
    {
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(figure.Width, figure.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            figure.Pixels
        );
        // This filter paints the shadow and leaves the figure out, so the figure itself has to be
        // drawn on top afterwards. With no offset the light spreads evenly around it.
        using var filter = SKImageFilter.CreateDropShadowOnly(0, 0, blur, blur, Color(color, alpha));
        using var paint = new SKPaint { ImageFilter = filter };
        Canvas.DrawImage(image, area, new SKSamplingOptions(SKFilterMode.Linear), paint);
    }

    // House marks

    /// <summary>Small slats: before a heading, and one for each step of rarity.</summary>
    public void Ticks(
        float x,
        float middle,
        float height,
        int count,
        Blend2 color,
        float gap = .62f,
        float thickness = .34f,
        float alpha = 1
    )
    {
        for (var i = 0; i < count; i++)
        {
            // The outer box adds the lean to the thickness, and gap is the step from one tick to
            // the next, not the space between them. At height 50 a tick is 17 thick and the next
            // starts 31 further on, which leaves 14 free.
            using var tick = Shapes.Slat(
                Shapes.Area(x + i * height * gap, middle - height / 2, height * (thickness + Lean), height),
                height * .1f
            );
            Fill(tick, color, alpha);
        }
    }

    /// <summary>White streaks near the right end of everything that can be pressed.</summary>
    public void Streaks(SKPath face, SKRect area, float alpha) =>
        Inside(
            face,
            () =>
            {
                var h = area.Height;
                for (var i = 0; i < 2; i++)
                {
                    // The slats overshoot the area by 4 above and below, so the face cuts off
                    // their rounded ends. The second one starts further right and is thinner.
                    using var streak = Shapes.Slat(
                        Shapes.Area(area.Right - h * (1 - .34f * i), area.Top - 4, h * (.46f - .1f * i), h + 8),
                        2
                    );
                    Fill(streak, Tint.White, alpha);
                }
            }
        );

    private void Blurred(SKPath shape, float blur, uint color, float alpha, SKBlendMode mode)
    {
        // blur is the deviation of a Gaussian, so the soft rim reaches well beyond that many
        // units.
        using var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = Color(color, alpha),
            MaskFilter = filter,
            BlendMode = mode,
        };
        Canvas.DrawPath(shape, paint);
    }

    private static void Colour(SKPaint paint, SKRect bounds, Blend2 color, float alpha, float? alphaBelow, bool sideways)
    {
        // Equal ends need no shader. One colour whose alpha goes from .55 to 0 does, which is why
        // alpha is compared as well as colour.
        if (color.Top == color.Bottom && (alphaBelow ?? alpha) == alpha)
        {
            paint.Color = Color(color.Top, alpha);
            return;
        }
        // The shader holds its own reference; the paint releases it.
        paint.Shader = SKShader.CreateLinearGradient(
            new(bounds.Left, bounds.Top),
            sideways ? new(bounds.Right, bounds.Top) : new(bounds.Left, bounds.Bottom),
            [Color(color.Top, alpha), Color(color.Bottom, alphaBelow ?? alpha)],
            SKShaderTileMode.Clamp
        );
    }
}

/// <summary>Actions lean, things have kite corners.</summary>
public static class Shapes
{
    public static SKRect Area(float x, float y, float width, float height) => new(x, y, x + width, y + height);

    /// <summary>A leaning bar; the area is its outer box.</summary>
    public static SKPath Slat(SKRect area, float radius, float lean = Painter.Lean)
    {
        // For an area 100 wide and 50 high the shift is 10: the top runs from 10 to 100 and the
        // bottom from 0 to 90. The area must be wider than the shift, or the sides cross.
        var shift = area.Height * lean;
        return Polygon(
            radius,
            new(area.Left + shift, area.Top),
            new(area.Right, area.Top),
            new(area.Right - shift, area.Bottom),
            new(area.Left, area.Bottom)
        );
    }

    /// <summary>Two large and two small corners.</summary>
    public static SKPath Kite(SKRect area, float large, float? small = null)
    {
        var little = small ?? large / 4;
        using var rounded = new SKRoundRect();
        // Radii go clockwise from the upper left, so the large corners are the upper left and the
        // lower right. Without small, a large radius of 16 gives 4 for the other two.
        rounded.SetRectRadii(area, [new(large, large), new(little, little), new(large, large), new(little, little)]);
        return Build(path => path.AddRoundRect(rounded));
    }

    public static SKPath Pill(SKRect area) => Build(path => path.AddRoundRect(new SKRoundRect(area, area.Height / 2)));

    public static SKPath Polygon(float radius, params SKPoint[] corners)
    {
        static SKPoint Middle(SKPoint a, SKPoint b) => new((a.X + b.X) / 2, (a.Y + b.Y) / 2);
        return Build(path =>
        {
            // Starts in the middle of the last edge, because ArcTo rounds a corner between two
            // straight runs; starting on a corner would leave that one sharp. An empty list of
            // corners throws here.
            path.MoveTo(Middle(corners[^1], corners[0]));
            for (var i = 0; i < corners.Length; i++)
                path.ArcTo(corners[i], corners[(i + 1) % corners.Length], radius);
            path.Close();
        });
    }

    public static SKPath Circle(float x, float y, float radius) => Build(path => path.AddCircle(x, y, radius));

    /// <summary>
    /// Detach moves the path out of the builder, so it survives the builder's disposal and the
    /// caller has to dispose it.
    /// </summary>
    public static SKPath Build(Action<SKPathBuilder> draw)
    {
        using var builder = new SKPathBuilder();
        draw(builder);
        return builder.Detach();
    }
}
