using SkiaSharp;
using Vortan.Engine.Drawing;
using Vortan.Look;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>
/// The sky around a stage as one picture: five colours from the zenith to the depths, round clouds in layers.
/// </summary>
public sealed record StageSky(uint Zenith, uint High, uint Low, uint Horizon, uint Depths)
{
    private const int Width = 2048, Height = 1024;

    public uint CloudLight { get; init; } = 0xFFFDF8;
    public uint CloudShade { get; init; } = 0xD3CFF2;
    public uint CloudDeep { get; init; } = 0xB6A9E6;
    /// <summary>Share of the usual number of clouds.</summary>
    public float Clouds { get; init; } = 1;
    public int Stars { get; init; }

    public Texture Draw(string name, int seed)
    {
        using var painter = new Painter(Width, Height);
        var canvas = painter.Canvas;
        SKColor[] colors = [Painter.Color(Zenith), Painter.Color(High), Painter.Color(Low), Painter.Color(Horizon), Painter.Color(Depths)];
        using (var shader = SKShader.CreateLinearGradient(new(0, 0), new(0, Height), colors, [0, .26f, .43f, .53f, .75f], SKShaderTileMode.Clamp))
        using (var paint = new SKPaint { Shader = shader }) canvas.DrawRect(0, 0, Width, Height, paint);
        if (Stars > 0) painter.Stars(Stars, .46f, seed);

        var random = new Random(seed);
        for (var i = 0; i < 9 * Clouds; i++) Cloud(canvas, random, random.Next(Width), Height * Between(random, .16f, .34f), Between(random, 16, 34), .75f);
        // Banks towards the horizon: the nearer, the larger and the lower.
        for (var layer = 0; layer < 3; layer++)
        {
            var count = (int)((26 - layer * 5) * Clouds);
            for (var i = 0; i < count; i++)
            {
                var x = (i + Between(random, -.3f, .3f)) * Width / count;
                var y = Height * (.50f + layer * .045f) + Between(random, -8, 8);
                Cloud(canvas, random, x, y, Between(random, 26, 46) * (1 + layer * .45f), 1);
            }
        }
        return new Texture(name, Width, Height, painter.ToTexture(name).Pixels) { Repeat = true };
    }

    private static float Between(Random random, float low, float high) => Mix(low, high, random.NextSingle());

    private void Cloud(SKCanvas canvas, Random random, float x, float y, float size, float alpha)
    {
        var count = 6 + random.Next(4);
        var balls = new (float X, float Y, float Radius)[count];
        for (var i = 0; i < count; i++)
        {
            var t = i / (count - 1f) * 2 - 1;
            var radius = size * (1 - t * t * .6f) * Between(random, .6f, 1);
            balls[i] = (x + t * size * 1.9f, y - radius * .4f, radius);
        }
        // The picture closes around the viewer: what leaves on one side comes in on the other.
        foreach (var wrap in (int[])[-Width, 0, Width])
            foreach (var (ballX, ballY, radius) in balls)
            {
                if (ballX + wrap + radius < 0 || ballX + wrap - radius > Width) continue;
                // Every ball is lit from the upper left, like the fighters.
                using var shader = SKShader.CreateRadialGradient(new(ballX + wrap - radius * .28f, ballY - radius * .34f), radius * 1.36f,
                    [Painter.Color(CloudLight, alpha), Painter.Color(CloudLight, alpha), Painter.Color(CloudShade, alpha), Painter.Color(CloudDeep, alpha)], [0, .28f, .60f, 1], SKShaderTileMode.Clamp);
                using var paint = new SKPaint { IsAntialias = true, Shader = shader };
                canvas.DrawCircle(ballX + wrap, ballY, radius, paint);
            }
    }
}
