/*
 * Shows a flat rabbit on a lit sheet, then swaps it for a solid one that jumps on the opponent
 * several times. Play works out the landings first, since the rabbit's waypoints, the hits, the
 * shakes and the returned last frame all follow from them. Both rabbits come from the method
 * Rabbit, which differs by depth and by whether there is a face. Body, in seconds, only has to
 * hold the hands up and then startle the fighter.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter's hands throw a rabbit's shadow on a sheet, and it attacks.</summary>
public sealed class RabbitOnTheWall : Finale
{
    private static readonly Pose startles = Surprised with { Hips = Vec(0, -.10f, -.10f) };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "ShadePlayCamera",
            // Past the fighter's hands to the sheet.
            [
                Metres(0, Vec(1.0f, 1.5f, -1.3f), Vec(-.1f, 1.75f, 3.4f), 56, 3),
                Metres(.9f, Vec(.9f, 1.3f, -1.0f), Vec(-.1f, 1.95f, 3.8f), 54, -1),
            ]
        ),
        (
            "ShadeHopCamera",
            [
                Metres(0, Vec(2.9f, 1.7f, -1.2f), Vec(.2f, 2.3f, 4.0f), 62, -4),
                Metres(.9f, Vec(2.8f, 1.5f, -1.1f), Vec(.2f, 1.9f, 4.0f), 60, 3),
                Metres(.8f, Vec(2.7f, 1.4f, -.9f), Vec(.2f, 1.8f, 4.6f), 60),
            ]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("ShadeHopCamera", end + 2);

    /// <summary>
    /// The flat one shines fully and so shows no shade. The solid one has just .45 of its light
    /// from itself, which leaves room for shadows that show its shape.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("ShadeRoom", Room),
        ("ShadeOnSheet", static prop => Rabbit(prop, new(0x4A3A78, Shines: true), .02f, isAwake: false)),
        ("ShadeRabbit", static prop => Rabbit(prop, new(0x7A66C0, Shines: true) { Light = .45f }, 1, isAwake: true)),
    ];

    internal override (string Thing, float Metres) Keepsake => ("ShadeRabbit", .46f);

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            ShadowPlay,
            (.95f, ShadowPlay, Ease.Linear),
            (.10f, startles, Ease.Strike),
            (1.50f, startles, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const int Hop = 17;
        // The room stands at z = 2 and its sheet at 5 within it, so the sheet is at 7. At 6.4 the
        // shadow hangs clearly in front of it.
        const float Sheet = 6.4f;
        var hops = isGreatest ? 4 : 3;
        var (first, size) = (blow + 18, isGreatest ? 1 : .82f);
        // The frame of the last landing, which comes 8 frames later than the rhythm of 17 would
        // have it. Three hops give blow + 60, four give blow + 77.
        var end = first + (hops - 1) * Hop + 8;
        action
            .Thing("ShadeRoom", end + Over, [new(at, 0, 0, 2)], isSky: true)
            // It grows as the fighter's hands come nearer to the flame.
            .Thing(
                "ShadeOnSheet",
                blow,
                [
                    new(at, -.9f, .9f, Sheet, .5f),
                    new(at + 22, -.9f, .7f, Sheet, .9f) { Turn = Vec(0, 0, 6) },
                    new(at + 40, -.7f, .5f, Sheet, 1.15f) { Turn = Vec(0, 0, -5) },
                    new(blow, -.5f, .3f, Sheet, 1.4f),
                ]
            );
        // Starts on the frame and at the place where ShadeOnSheet ends, pressed to a tenth of its
        // depth, so it seems to peel off the sheet and fill out within 8 frames.
        var way = new List<Waypoint>
        {
            new(blow, -.5f, .3f, Sheet, 1.2f) { Stretch = Vec(1, 1, .1f) },
            new(blow + 8, -.3f, 3.4f, Apart + 1, size, Ease.Strike) { Turn = Vec(-10, 0, 0) },
        };
        for (var i = 0; i < hops; i++)
        {
            // With three hops the rabbit lands at blow + 18, blow + 35 and blow + 60. The extra 8
            // frames make the last value equal to end, where the heavy blow falls.
            var lands = first + i * Hop + (i == hops - 1 ? 8 : 0);
            way.Add(new(lands, 0, 1.5f, Apart, size, Ease.Fall));
            way.Add(new(lands + 3, 0, 1.3f, Apart, size) { Stretch = Vec(1.25f, .62f, 1.25f) });
            // The leap before the last landing goes up to 3.9 instead of 2.9 and uses the extra 8
            // frames to come down. After the last landing the rabbit springs back by 1.6 m,
            // towards the fighter.
            way.Add(
                new(
                    lands + (i == hops - 1 ? 16 : 10),
                    0,
                    i == hops - 2 ? 3.9f : 2.9f,
                    Apart + (i == hops - 1 ? -1.6f : 0),
                    size,
                    Ease.Strike
                )
                {
                    Stretch = Vec(.9f, 1.15f, .9f),
                }
            );
            action.Thud(lands, ArtCues.Wool).Shake(lands, 12, i == hops - 1 ? 2.2f : 1);
            // Landings before the last share power * Before, so two hits get half each and three
            // get a third. The last one is left out because its blow is added below with power *
            // Last.
            if (i < hops - 1)
                action.Blow(lands, "DamageHF", power * Before / (hops - 1), "Hit_Light", CommonCues.HitLight, Calls.Hurt);
        }
        // Comes down beside the middle and gets a second waypoint at the same place, so that it
        // sits still until it is taken away.
        way.Add(new(end + 30, -1.5f, .05f, Apart - .6f, size, Ease.Fall));
        way.Add(new(end + Over, -1.5f, .05f, Apart - .6f, size));
        action
            .Thing("ShadeRabbit", end + Over, [.. way])
            .Thud(at + 20, ArtCues.Cloth)
            .Thud(blow, ArtCues.Pop)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Film(at, new("ShadePlayCamera", blow - 2), new("ShadeHopCamera", end + 2));
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "ShadeRabbit", blow);

    /// <summary>A dark room with a sheet and benches.</summary>
    internal static void Room(Prop prop)
    {
        prop.Sky(0x6A4A88, 0x2E2458, .8f).Floor(0xC88A6A, 0x5A3E78).Paved(0xA86A5A);
        Paint sheet = new(0xFFE2B0, Shines: true),
            line = new(0xB87A4A, Shines: true),
            peg = new(0xF4A04A, Shines: true);
        // The top edge sags from 2.8 to 2.55 in the middle. Plate fans its triangles out from the
        // middle, so a dent is fine as long as the middle still sees all corners.
        prop.Plate(
            Vec(0, 3.0f, 5.0f),
            Quaternion.Identity,
            [new(-4.6f, -2.7f), new(4.6f, -2.9f), new(4.6f, 2.8f), new(0, 2.55f), new(-4.6f, 2.8f)],
            .02f,
            sheet,
            line: 0
        );
        // The light of one candle.
        prop.Ball(Vec(0, 2.9f, 4.97f), Vec(3.0f, 2.35f, .01f), new(0xFFF4D8, Shines: true), columns: 30, line: 0);
        // The poles stand at 4.8, just outside the sheet's 4.6. The pegs at 4.3 have the height of
        // the sagging edge there, about 5.78, so they have to move if the sheet does.
        foreach (var side in (float[])[-1, 1])
        {
            prop.Rod(Vec(side * 4.8f, 0, 5), Vec(side * 4.8f, 6.3f, 5), .09f, line, line: 0);
            prop.Box(Vec(side * 4.3f, 5.78f, 4.9f), Vec(.06f, .18f, .06f), peg, line: 0);
            for (var row = 0; row < 3; row++)
                prop.Box(Vec(side * (6.5f + row), .55f, 1 - row * 2.2f), Vec(.5f, .08f, 1.6f), line, Euler(0, side * 18, 0), line: 0);
        }
        for (var i = 0; i < 16; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 11 + i % 3;
            prop.House(Vec(sin * away, 0, cos * away), 2.2f, 2.0f + i % 4 * .6f, new(0x4A3878, 0x3A2C64, 0xFFC87A));
        }
    }

    /// <summary>Sitting up, its face towards us.</summary>
    private static void Rabbit(Prop prop, Paint fur, float deep, bool isAwake)
    {
        // Scales depth alone. The body's middles are multiplied by deep as well, or the parts of
        // the flat rabbit would float in front of each other.
        Vector3 Half(float x, float y, float z) => Vec(x, y, z * deep);
        prop.Ball(Vec(0, .62f, 0), Half(.72f, .66f, .62f), fur, columns: 20)
            .Ball(Vec(0, 1.48f, -.08f * deep), Half(.52f, .46f, .46f), fur, columns: 18);
        foreach (var side in (float[])[-1, 1])
        {
            prop.Ball(Vec(side * .24f, 2.25f, 0), Half(.155f, .62f, .10f), fur, Euler(0, 0, side * -11), columns: 12)
                .Ball(Vec(side * .42f, .12f, -.42f * deep), Half(.22f, .13f, .42f), fur, columns: 12);
            // What follows has fixed depths that deep does not shrink: on the flat rabbit, the
            // eyes would hang half a metre before the head.
            if (!isAwake)
                continue;
            // The lining reaches to z = -.125 and the ear just to -.10, so it shows on the side of
            // the face, which is -z here.
            prop.Ball(Vec(side * .25f, 2.28f, -.075f), Vec(.07f, .42f, .05f), 0xF4A0B8, Euler(0, 0, side * -11), columns: 8, line: 0)
                .Ball(Vec(side * .20f, 1.56f, -.48f), Vec(.105f, .135f, .05f), new(0xFFE9A0, Shines: true), columns: 12, line: 0)
                .Box(Vec(side * .045f, 1.18f, -.52f), Vec(.042f, .085f, .02f), new(0xFFFFFF, Shines: true), line: 0);
        }
        if (isAwake)
            prop.Ball(Vec(0, 1.37f, -.53f), Vec(.06f, .045f, .04f), 0xF4A0B8, columns: 8, line: 0);
    }
}
