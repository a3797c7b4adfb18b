using SkiaSharp;
using Vortan.Engine.Drawing;
using Vortan.Look;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Stages;

/// <summary>
/// The sky around a stage as one picture: five colours from the zenith to the depths, the sun that lights the edges of
/// everything, clouds in three distances, far islands and wind.
/// </summary>
public sealed record StageSky(uint Zenith, uint High, uint Low, uint Horizon, uint Depths)
{
    /// <summary>A festival's evening: the last of the sun below, the first stars above.</summary>
    public static readonly StageSky Dusk = new(0x1E1C5E, 0x563F98, 0xCE6490, 0xFFA968, 0x74508E)
    {
        Sun = 0xFFD88E,
        CloudLight = 0xFFBE9C,
        CloudShade = 0xC06A9A,
        CloudDeep = 0x6E4A94,
        Clouds = .8f,
        Stars = 160,
        IslandLight = 0xB4789E,
    };

    /// <summary>What is left of daylight then, and what of it in the shade.</summary>
    public const uint DuskLight = 0xF4CDAA,
        DuskShade = 0x8A74BE;

    private const int PixelsWide = 3072,
        PixelsHigh = 1536;

    /// <summary>The picture shows 360 degrees by 120; on a ground of these measures circles are round.</summary>
    private const int Width = 4608,
        Height = 1536;

    private const int HighCloudCount = 22;

    public uint CloudLight { get; init; } = 0xEDF1FB;
    public uint CloudShade { get; init; } = 0xBFC6EE;
    public uint CloudDeep { get; init; } = 0x9C9CDC;
    public uint Sun { get; init; } = 0xFFF8DC;

    /// <summary>Where the sun stands, in degrees: around the ring, and above the horizon. Usually it is the light behind the fighters.</summary>
    public (float Around, float Up) SunPlace { get; init; } = (128.7f, 18.6f);

    /// <summary>Share of the usual number of clouds.</summary>
    public float Clouds { get; init; } = 1;
    public int Islands { get; init; } = 9;

    /// <summary>Multiplied with the islands' own colours.</summary>
    public uint IslandLight { get; init; } = 0xFFFFFF;
    public int Stars { get; init; }

    /// <param name="isWindy">Whether the wind is visible.</param>
    public Texture Draw(string name, int seed, bool isWindy)
    {
        using var painter = new Painter(PixelsWide, PixelsHigh);
        painter.Canvas.Scale(PixelsWide / (float)Width, 1);
        using (var whole = Shapes.Build(path => path.AddRect(Shapes.Area(0, 0, Width, Height))))
        using (
            var shader = SKShader.CreateLinearGradient(
                new(0, 0),
                new(0, Height),
                [.. ((uint[])[Zenith, High, Low, Horizon, Depths]).Select(c => Painter.Color(c))],
                [0, .26f, .43f, .53f, .75f],
                SKShaderTileMode.Clamp
            )
        )
        using (var paint = new SKPaint { Shader = shader })
            painter.Canvas.DrawPath(whole, paint);

        var (sunX, sunY) = (Width * (SunPlace.Around / 360 + .5f), Height * (.5f - SunPlace.Up / 120));
        var random = new Random(seed);
        float Between(float low, float high) => Mix(low, high, random.NextSingle());
        for (var i = 0; i < Stars; i++)
            painter.Disc(Between(0, Width), Between(0, Height * .46f), Between(.9f, 3.2f), Tint.White, Between(.25f, .9f));

        Around(
            x =>
            {
                painter.Orb(x, sunY, Height * .50f, Sun, .34f, mode: SKBlendMode.Screen);
                painter.Rays(x, sunY, Height * .62f, 15, .14f, Sun, soft: 9);
                painter.Orb(x, sunY, 108, Sun, .95f);
                painter.Disc(x, sunY, 52, MixHex(Sun, 0xFFFFFF, .5f));
            },
            sunX,
            Height
        );

        for (var i = 0; isWindy && i < 20; i++)
        {
            var (y, length, thickness, alpha, curl) = (
                Height * Between(.10f, .42f),
                Between(420, 900),
                Between(4, 11),
                Between(.14f, .36f),
                Between(-.06f, .10f)
            );
            Around(x => painter.Wind(x, y, length, thickness, alpha, curl), Between(0, Width), 900);
        }

        HighClouds();

        // The farther, the paler and the nearer to the horizon.
        Bank(20, .500f, 210, .50f);
        using var evening = SKColorFilter.CreateBlendMode(Painter.Color(IslandLight), SKBlendMode.Modulate);
        using var lit = new SKPaint { ColorFilter = evening };
        painter.Canvas.SaveLayer(lit);
        for (var i = 0; i < Islands; i++)
            Around(
                place => painter.Island(place, Height * (.385f + i * 5 % 4 * .026f), 105 + i * 7 % 5 * 26, seed + i, .30f + i % 3 * .16f),
                (i + .35f) / Islands * Width,
                160
            );
        painter.Canvas.Restore();
        Bank(15, .530f, 330, .22f);
        Bank(12, .585f, 520, 0);
        // From the ring, the lower edge of the clouds is visible: it has the colour of the depths, not white.
        using (var below = Shapes.Build(path => path.AddRect(Shapes.Area(0, Height * .47f, Width, Height * .53f))))
        using (
            var shader = SKShader.CreateLinearGradient(
                new(0, Height * .47f),
                new(0, Height * .64f),
                [Painter.Color(Tint.White), Painter.Color(MixHex(Depths, 0xFFFFFF, .12f))],
                SKShaderTileMode.Clamp
            )
        )
        using (var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Multiply })
            painter.Canvas.DrawPath(below, paint);
        return new Texture(name, PixelsWide, PixelsHigh, painter.ToTexture(name).Pixels) { Repeat = true };

        // Low cameras see little else than sky above the fighters' heads. These clouds lie flat, the higher the nearer, and have some of
        // the sky's own colour, so that white clothes stand out before them.
        void HighClouds()
        {
            const float Flat = .5f;
            var way = new Random(seed);
            var count = (int)(HighCloudCount * MathF.Sqrt(Clouds));
            for (var i = 0; i < count; i++)
            {
                var (shape, up) = (way.Next(), (i * 3 % 5 + way.NextSingle()) / 5);
                var (x, y, width) = ((i + way.NextSingle() * .6f) * Width / count, Height * Mix(.375f, .17f, up), Mix(230, 620, up));
                uint Thin(uint color) => MixHex(color, MixHex(Low, High, up), .32f);
                painter.Canvas.Save();
                painter.Canvas.Translate(0, y);
                painter.Canvas.Scale(1, Flat);
                Around(
                    place => painter.Cloud(place, 0, width, shape, (Thin(CloudLight), Thin(CloudShade)), Thin(CloudShade), .5f),
                    x,
                    width * .75f
                );
                painter.Canvas.Restore();
            }
        }

        void Bank(int count, float level, float width, float haze)
        {
            count = (int)(count * Clouds);
            uint Far(uint color) => MixHex(color, Horizon, haze);
            for (var i = 0; i < count; i++)
            {
                var (shape, size, y) = (random.Next(), width * Between(.8f, 1.35f), Height * level + Between(-14, 14));
                Around(
                    place => painter.Cloud(place, y, size, shape, (Far(CloudLight), Far(CloudShade)), Far(CloudDeep), .35f),
                    (i + Between(-.25f, .25f)) * Width / count,
                    size * .75f
                );
            }
        }

        // The picture closes around the viewer: what leaves on one side comes in on the other.
        static void Around(Action<float> paint, float x, float reach)
        {
            paint(x);
            if (x < reach)
                paint(x + Width);
            if (x > Width - reach)
                paint(x - Width);
        }
    }
}
