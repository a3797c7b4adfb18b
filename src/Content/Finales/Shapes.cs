using Vortan.Content.Motions;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Finales;

/// <summary>What more than one finale brings along, and how films tell where it is.</summary>
internal static class Shapes
{
    /// <summary>A film's key in metres, with the opponent at 3.8 m ahead.</summary>
    public static CameraKey Metres(float seconds, Vector3 eye, Vector3 target, float lens = 50, float roll = 0, Ease ease = Ease.Sine) =>
        new(seconds, eye, target, lens, roll, ease) { IsMetric = true };

    /// <summary>Follows the opponent, from the fighter's side: the things that hit them are still there, but never in between.</summary>
    public static readonly (string Name, CameraKey[] Keys) Away = (
        "AwayCamera",
        [
            Metres(0, Vec(1.6f, .7f, .9f), Vec(0, 1.5f, 4.0f), 56, -3),
            Metres(.35f, Vec(1.5f, .6f, 1.3f), Vec(0, 1.9f, 4.8f), 54, 2),
            Metres(.40f, Vec(1.5f, .6f, 1.5f), Vec(0, 1.7f, 5.2f), 52),
        ]
    );

    /// <summary>The same from further up, over something large that still stands between them.</summary>
    public static (string Name, CameraKey[] Keys) AwayOver(string name, Vector3 eye, Vector3 target) =>
        (
            name,
            [
                Metres(0, eye, target, 58, -3),
                Metres(.35f, eye + Vec(-.1f, -.1f, .4f), target + Vec(0, .5f, .6f), 56, 2),
                Metres(.4f, eye + Vec(-.1f, -.1f, .6f), target + Vec(0, .2f, 1), 54),
            ]
        );

    /// <summary>The opponent's face just before the hit.</summary>
    public static readonly (string Name, CameraKey[] Keys) Beat = (
        "BeatCamera",
        [new(0, Vec(.62f, .80f, 1.20f), Vec(0, .74f, 0), 42, 3), new(.60f, Vec(.52f, .82f, 1.08f), Vec(0, .76f, 0), 41, 1)]
    );

    /// <summary>Something flat to stand on.</summary>
    public static Prop Deck(this Prop prop, Vector3 middle, float wide, float along, float half, Paint paint, float roll = 0) =>
        prop.Plate(
            middle,
            Euler(0, 0, roll) * Euler(-90, 0, 0),
            [new(-wide, -along), new(wide, -along), new(wide, along), new(-wide, along)],
            half,
            paint
        );

    /// <summary>Of rubber, looking towards +z.</summary>
    public static Prop Duck(this Prop prop, Vector3 foot, float size = 1, Quaternion? turn = null)
    {
        var way = turn ?? Quaternion.Identity;
        Prop Part(Vector3 middle, Vector3 half, Paint paint, int columns = 20, float line = 1) =>
            prop.Ball(foot + Vector3.Transform(middle * size, way), half * size, paint, way, columns: columns, line: line);
        Part(Vec(0, .16f, 0), Vec(.24f, .18f, .32f), 0xFFD23E);
        Part(Vec(0, .42f, .16f), new(.17f), 0xFFD23E);
        Part(Vec(0, .39f, .34f), Vec(.08f, .035f, .09f), 0xFF9A3A, 8);
        Part(Vec(.08f, .47f, .29f), new(.025f), 0x2E1F54, 6, 0);
        return Part(Vec(-.08f, .47f, .29f), new(.025f), 0x2E1F54, 6, 0);
    }

    /// <summary>A boulder around its own middle: blocks that grew into each other.</summary>
    public static Prop Rock(this Prop prop, Vector3 middle, float radius, Paint paint, int seed, float line = 1)
    {
        for (var i = 0; i < 3; i++)
        {
            float Any(int k) => Chance.At(seed + i * 7, k);
            prop.Ball(
                middle + (Vec(Any(1), Any(2), Any(3)) - new Vector3(.5f)) * radius * .5f,
                Vec(.72f + .2f * Any(4), .62f + .2f * Any(5), .70f + .2f * Any(6)) * radius,
                paint,
                Euler(Any(7) * 90, Any(8) * 90, Any(9) * 90),
                roundness: .34f,
                columns: 16,
                line
            );
        }
        return prop;
    }
}
