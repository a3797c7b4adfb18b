/*
 * Lifts the opponent on nine balloons and has a bird burst them one after another until the fall.
 * Play counts from blow: the launch comes 6 frames later, the first pop 44 later, and then a pop
 * every 7 frames, so end follows from Toys * Pops. The balloons' paths and the bird's flight are
 * separate lists that share only those frames, and a new count or pace has to fit both. Things
 * gives the names under which Play finds the shapes from Toy, Swallow and Sky.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>Nine small balloons lift the opponent, until a swallow bursts them.</summary>
public sealed class DoNotLookDown : Finale
{
    private static readonly Pose ties = Stand with
    {
        Hips = Vec(0, -.04f, .02f),
        Spine = Vec(10, 0, 0),
        Head = Vec(8, 0, 5),
        Expression = Expression.Smile,
        LeftArm = new(Vec(-.06f, -.20f, .54f), Vec(1, -.7f, 0), inwards, .8f),
        RightArm = new(Vec(-.02f, -.12f, .56f), Vec(1, -.7f, 0), inwards, .8f),
    };

    /// <summary>One hand over her eyes.</summary>
    private static readonly Pose looksAway = Stand with
    {
        Hips = Vec(0, -.05f, -.03f),
        Spine = Vec(-6, -10, 4),
        Head = Vec(-4, -30, 6),
        Expression = Expression.Closed,
        LeftArm = new(Vec(.40f, .66f, .46f), Vec(.8f, -1, 0), forwards, .9f, Points: 1),
        RightArm = OnHip,
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "HeightUpCamera",
            [
                Metres(0, Vec(2.7f, 1.0f, .2f), Vec(0, 2.0f, 4.0f), 64, 3),
                Metres(.6f, Vec(2.7f, 2.2f, .4f), Vec(0, 3.6f, 4.7f), 64, -2),
                Metres(.8f, Vec(2.7f, 2.9f, .7f), Vec(0, 3.4f, 4.8f), 62, 2),
                Metres(.9f, Vec(2.7f, 2.4f, .8f), Vec(0, 2.4f, 5.0f), 64),
            ]
        ),
    ];

    internal override (string Film, int From) Ending(int end) => ("HeightUpCamera", end + 2);

    /// <summary>
    /// The colour is fixed when a balloon is built, so each colour is a thing of its own. Play
    /// picks among the three names by i % 3, and they must match its list.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("HeightSky", Sky),
        ("HeightRose", static prop => Toy(prop, 0xF0607A)),
        ("HeightGold", static prop => Toy(prop, 0xFFC23A)),
        ("HeightBlue", static prop => Toy(prop, 0x5AA8F0)),
        ("HeightBird", Swallow),
    ];

    internal override (string Thing, float Metres) Keepsake => ("HeightBird", .46f);

    /// <summary>
    /// The fighter is turned away after .94 and stays so for 2.2, the longest step by far; the rest
    /// of the scene runs without her.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            ties,
            (.80f, ties, Ease.Linear),
            (.14f, looksAway, Ease.Strike),
            (2.2f, looksAway, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Pops is the number of frames from one pop to the next, not a count of pops.
        const int Toys = 9,
            Pops = 7;
        string[] colors = ["HeightRose", "HeightGold", "HeightBlue"];
        var (lifts, first) = (blow + 6, blow + 44);
        // With blow at 100 the lift is at 106 and the pops run from 144 to 200. The fall comes at
        // 207, one more step of 7 frames after the ninth pop.
        var end = first + Toys * Pops;
        // Damage comes in two shares, at the launch and at end. The pops between them add only
        // sound and a puff.
        action
            .Thing("HeightSky", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thud(blow, ArtCues.Rope)
            .Thud(lifts, ArtCues.Wind)
            // One long launch, because each new one begins on the ground.
            .Blow(lifts, "DamageLaunch", power * Before, "", CommonCues.KnockDown, Calls.Hurt)
            .LeadsOn();
        for (var i = 0; i < Toys; i++)
        {
            // Turning about 137.5 degrees for each balloon, with a radius that grows by the square
            // root, fills the bunch evenly from the middle outward and keeps the balloons from
            // forming rows.
            var ((sin, cos), pops) = (MathF.SinCos(i * 2.39996f), first + i * Pops);
            // The + 1 keeps the first balloon off the centre; the sideways radius grows from .19
            // to .57, before Hangs widens it by 1.5. Heights 2.0, 2.28 and 2.56 go with the three
            // colours, since both follow i % 3.
            var (x, z, up) = (sin * .19f * MathF.Sqrt(i + 1), cos * .17f * MathF.Sqrt(i + 1), 2.0f + .28f * (i % 3));
            // Adds the bunch's common movement, high and back, to this balloon's own place. The
            // place is near the lower end of the string, as Toy is built upward from there. The
            // sideways turn leans the top outward by up to 14 degrees, so the strings draw
            // together below.
            Waypoint Hangs(int frame, float high, float back) =>
                new(frame, x * 1.5f, up + high, Apart + back + z, .9f) { Turn = Vec(-8 * cos, 0, -14 * sin) };
            // Each balloon starts 2.2 lower and 3 frames after the one before, the ninth at at +
            // 28, so blow must be more than 32 after at to keep the frames in order. After the
            // lift to 1.4 the bunch sinks slowly: the first bursts at 1.35, the ninth at .95. The
            // thing ends in the frame of its pop, where the puff covers its going.
            action
                .Thing(
                    colors[i % 3],
                    pops,
                    [
                        Hangs(at + 4 + i * 3, -2.2f, 0),
                        Hangs(blow - 4, 0, 0),
                        Hangs(lifts, .1f, 0),
                        Hangs(lifts + 30, 1.4f, 1.0f),
                        Hangs(pops, 1.35f - .05f * i, 1.1f),
                    ]
                )
                .Thud(pops, ArtCues.Pop)
                .Effect(pops, pops + 1, "Puff_FFFFFF")
                .Offset(x * 1.5f, up + 1.9f, Apart + 1.1f);
        }
        // The second angle counts on past -360 so that the bird keeps turning the same way. -450
        // is the same heading as -90, but going from -330 to -90 would swing it back through 240
        // degrees. It crosses from side to side among the balloons between first and end, without
        // a waypoint for each pop.
        action
            .Thing(
                "HeightBird",
                end + 20,
                [
                    new(first - 26, -4.5f, 6.4f, Apart + 3) { Turn = Vec(0, -70, 0) },
                    new(first, -.7f, 4.3f, Apart + 1.0f, Ease: Ease.Linear) { Turn = Vec(0, -90, 20) },
                    new(first + 18, .8f, 4.1f, Apart + 1.6f) { Turn = Vec(0, -200, -20) },
                    new(first + 36, -.6f, 4.4f, Apart + 1.2f) { Turn = Vec(0, -330, 20) },
                    new(end, .4f, 4.0f, Apart + .8f) { Turn = Vec(0, -450, 0) },
                    new(end + 20, 4.5f, 6.2f, Apart, Ease: Ease.Linear) { Turn = Vec(0, -450, 0) },
                ]
            )
            .Thud(first - 20, ArtCues.Whistle)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 28, 2)
            .Film(at, new(Beat.Name, blow - 6, Alone: true), new("HeightUpCamera", end + 2));
        return end;
    }

    /// <summary>
    /// One balloon stands for all nine here, found by its name in Things.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "HeightRose", blow, 1.2f, rests: 1.9f);

    /// <summary>Above the clouds, and a few islands that are too small to land on.</summary>
    private static void Sky(Prop prop)
    {
        prop.Sky(0xFFF0C8, 0x3A8AE8, .5f).Floor(0xA8CCF4, 0xF4D0C4);
        Paint cloud = new(0xDCE8FA, Shines: true),
            rosy = new(0xF8CCC0, Shines: true);
        for (var i = 0; i < 46; i++)
        {
            // The clouds spread by the same turn as the balloons. Their distance runs from 2.6 to
            // about 14.3, which leaves the middle open, and their height grows with it from .48 to
            // 1.07, so the far ones rise above the near.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 2.6f + 1.75f * MathF.Sqrt(i);
            prop.Ball(
                Vec(sin * away, -.15f, cos * away),
                Vec(1.5f, .35f + .05f * away, 1.3f),
                i % 3 == 0 ? rosy : cloud,
                columns: 12,
                line: 0
            );
        }
        Street street = new(0xFFF6E0, 0xE8605A, 0x5A6AA8, 0x8AD86A);
        prop.Island(Vec(-8.5f, 4.2f, 9), 1.1f, 0x7AC85A, 0x9A7AA8, street)
            .Island(Vec(7.5f, 5.6f, 10), .9f, 0x7AC85A, 0x9A7AA8, street)
            .Island(Vec(-9, 6.5f, -6), .8f, 0x7AC85A, 0x9A7AA8, street);
    }

    /// <summary>A balloon with a string to the opponent's hands.</summary>
    private static void Toy(Prop prop, uint color) =>
        prop.Ball(Vec(0, 1.35f, 0), Vec(.34f, .42f, .34f), new(color, Gloss: .8f), columns: 18)
            .Ball(Vec(-.11f, 1.50f, -.27f), Vec(.06f, .10f, .04f), new(0xFFFFFF, Shines: true), columns: 8, line: 0)
            .Ball(Vec(0, .92f, 0), Vec(.06f, .05f, .06f), color, columns: 8)
            .Rod(Vec(0, -.2f, 0), Vec(0, .90f, 0), .012f, new(0xFFFFFF, Shines: true), line: 0);

    /// <summary>It has seen nothing.</summary>
    private static void Swallow(Prop prop)
    {
        Paint back = new(0x2E4A9A),
            belly = new(0xFFF4E4);
        // The head is toward +z, with the beak at .56, and the two tail feathers run back to -.92.
        prop.Ball(default, Vec(.20f, .18f, .42f), back, columns: 16)
            .Ball(Vec(0, -.06f, .05f), Vec(.16f, .14f, .34f), belly, columns: 12, line: 0)
            .Ball(Vec(0, .06f, .38f), new Vector3(.16f), back, columns: 14)
            .Ball(Vec(0, .02f, .56f), Vec(.035f, .035f, .12f), 0xF4A03A, columns: 8);
        // The turn of -90 degrees lays the wing flat and sends the outline's +y toward the tail,
        // so the tip at .95 is swept back by .30. Only x is multiplied by side, which mirrors
        // wing, feather and eye.
        foreach (var side in (float[])[-1, 1])
            prop.Plate(
                    Vec(side * .10f, .06f, 0),
                    Euler(-90, 0, 0),
                    [new(0, -.16f), new(side * .95f, .30f), new(side * .50f, -.10f), new(0, .16f)],
                    .02f,
                    back
                )
                .Rod(Vec(side * .05f, 0, -.30f), Vec(side * .26f, .02f, -.92f), .03f, back)
                .Ball(Vec(side * .085f, .11f, .50f), new Vector3(.032f), new(0xFFFFFF, Shines: true), columns: 8, line: 0);
    }
}
