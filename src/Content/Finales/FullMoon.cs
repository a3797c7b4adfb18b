/*
 * Stages a tide: the fighter waits in a boat on sand, the sea rises, a whale tips over behind the
 * opponent, and its tail gives the last hit. Play counts from blow: comes is 12 frames after it,
 * falls 52 and slaps 78, and slaps is also the end that it returns. Shore, sea, boat, whale and
 * tail are separate models because they move differently, and they meet through the keys in Play
 * alone. Whoever moves a key has to move the splash, hit or camera that belongs to it.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>She waits in a boat on dry sand. Then the tide comes in, with a whale.</summary>
public sealed class FullMoon : Finale
{
    private static readonly Pose waits = Stand with
    {
        Spine = Vec(2, -4, 0),
        Head = Vec(14, 8, 0),
        Expression = Expression.Calm,
        LeftArm = new(Vec(.02f, -.26f, .54f), Vec(.8f, -1, 0), up, .35f),
        RightArm = new(Vec(.30f, -.86f, .12f), Vec(.6f, 0, -1), inwards, .5f),
    };

    /// <summary>
    /// Takes the left arm from waits and hands its own right arm on to floats, so a change in one
    /// pose shows in the later ones.
    /// </summary>
    private static readonly Pose now = waits with
    {
        Spine = Vec(-4, 6, 0),
        Head = Vec(-2, 0, 5),
        Expression = Expression.Wink,
        RightArm = new(Vec(.40f, .62f, .34f), Vec(.9f, -.6f, 0), forwards, 1, Points: 1),
    };

    private static readonly Pose floats = now with { Spine = Vec(-4, 6, 5), Expression = Expression.Smile };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Beat,
        (
            "EbbCamera",
            // No water anywhere, and a moon that is much too near.
            [
                Metres(0, Vec(-3.2f, .7f, -3.2f), Vec(-.6f, 2.0f, 3.2f), 58, 2),
                Metres(.8f, Vec(-2.9f, .5f, -3.4f), Vec(-.6f, 2.3f, 3.2f), 60),
            ]
        ),
        (
            "WhaleCamera",
            // Over her hat at the opponent.
            [
                Metres(0, Vec(-1.7f, 1.5f, -1.7f), Vec(-.6f, 2.0f, 4.4f), 60, -2),
                Metres(.7f, Vec(-1.6f, 1.0f, -1.2f), Vec(-.5f, 2.6f, 4.6f), 66, 2),
                Metres(.5f, Vec(-1.5f, .9f, -.4f), Vec(-.3f, 1.9f, 4.2f), 62),
            ]
        ),
        Away,
    ];

    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("MoonShore", Shore),
        ("MoonSea", static prop => prop.Water(0x8A4AA0, 0xFFB8A8)),
        ("MoonBoat", Boat),
        ("MoonWhale", Whale),
        ("MoonTail", Tail),
    ];

    /// <summary>
    /// The whale reaches 1.2 below its own origin, and Leave raises it by that times the scale so
    /// that it doesn't sink in. Its height of about 7.3 sets the scale: .44 / 7.3 = .06.
    /// </summary>
    internal override (string Thing, float Metres) Keepsake => ("MoonWhale", .44f);

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            waits,
            (.62f, waits, Ease.Linear),
            (.10f, now, Ease.Strike),
            (.30f, now, Ease.Linear),
            (.25f, floats, Ease.Sine),
            (1.10f, floats, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Three hits share .6 of the power when the whale falls, and the tail brings the other .4. The
    /// Beat shot runs from blow - 10 to comes, around the strike into the pose now, so blow must
    /// lie more than 10 frames after at.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Depth of the whale, 4.4 beyond the opponent at 3.8. It tips over by turning about Z,
        // which keeps this depth: it falls across the picture and not onto the opponent.
        const float Behind = 8.2f;
        // The whale starts at -7, where its top of 6.1 is still .9 below the ground, and lies
        // almost flat at falls + 6, the frame of the first light hit. The tail starts up at falls
        // + 8, while the whale sinks until falls + 14, so the one passes into the other. At slaps
        // the fluke tips, 3.45 up the model and tilted by 54 degrees, come from 6.9 to about 4.1
        // deep and 1.7 high, right at the opponent.
        var (comes, falls, slaps) = (blow + 12, blow + 52, blow + 78);
        var end = slaps;
        action
            .Thing("MoonShore", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("MoonSea", end + Over, [new(comes, 0, -.1f, 2), new(comes + 18, 0, .14f, 2)])
            .Thing(
                "MoonBoat",
                end + Over,
                [
                    new(at, 0, 0, .1f) { Turn = Vec(0, 0, 4) },
                    new(comes + 4, 0, 0, .1f) { Turn = Vec(0, 0, 4) },
                    new(comes + 18, 0, .05f, .1f) { Turn = Vec(-4, 0, -3) },
                    new(falls + 6, 0, .05f, .1f) { Turn = Vec(3, 0, 2) },
                    new(end + Over, 0, .05f, .1f) { Turn = Vec(-2, 0, -2) },
                ]
            )
            .Thud(at + 8, ArtCues.Wind)
            .Thud(blow, ArtCues.Ding)
            .Thud(comes, ArtCues.Splash)
            .Thing(
                "MoonWhale",
                falls + 14,
                [
                    new(comes, 1.2f, -7, Behind) { Turn = Vec(0, 40, 0) },
                    new(comes + 22, .9f, -.2f, Behind, Ease: Ease.Strike) { Turn = Vec(0, 0, 4) },
                    new(falls - 8, .9f, -.1f, Behind) { Turn = Vec(0, -14, -14) },
                    new(falls + 6, 1.1f, -.9f, Behind, Ease: Ease.Fall) { Turn = Vec(0, -20, -84) },
                    new(falls + 14, 1.2f, -3.4f, Behind) { Turn = Vec(0, -20, -92) },
                ]
            )
            .Thud(falls + 4, ArtCues.Splash)
            .Shake(falls + 4, 18, 1.7f)
            .Effect(falls + 4, falls + 5, "Burst_E8FBFF")
            .Offset(2.6f, .6f, Behind - 1)
            .Blow(falls + 6, "DamageHF", power * Before / 3, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt, count: 3, between: .07f)
            // The whale's tail waves, and hits the opponent.
            .Thing(
                "MoonTail",
                end + 14,
                [
                    new(falls + 8, 0, -3.6f, 6.9f),
                    new(slaps - 8, 0, -.2f, 6.9f) { Turn = Vec(16, 0, 0) },
                    new(slaps, 0, -.3f, 6.9f, Ease: Ease.Fall) { Turn = Vec(-54, 0, 0) },
                    new(slaps + 3, 0, -.4f, 6.9f) { Turn = Vec(-46, 0, 0) },
                    new(end + 14, 0, -4, 7.2f) { Turn = Vec(20, 0, 0) },
                ]
            )
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Splash)
            .Effect(end, end + 1, "Burst_FFF4D0")
            .Offset(0, .5f, 4.2f)
            .Film(at, new("EbbCamera", blow - 10), new(Beat.Name, comes, Alone: true), new("WhaleCamera", end + 2));
        return end;
    }

    /// <summary>What the sea leaves behind, under a moon that fills the evening.</summary>
    private static void Shore(Prop prop)
    {
        // Two flattened balls make the moon: the pale one is .4 smaller and .15 nearer, so the
        // other shows as a rim around it. The spots sit another .15 nearer and stick out by less
        // than a tenth. With much less offset they would vanish inside the disc.
        var moon = Vec(3.4f, 5.6f, 12.8f);
        prop.Sky(0xFF9A8A, 0x4A2A8E, .5f).Stars(26).Floor(0xF2C07A, 0xE07A8A).Hills(0xE07A8A, 0x9A4A8E, 0xC0607E, .7f);
        prop.Ball(moon, Vec(4.9f, 4.9f, .2f), new(0xFFE0A8, Shines: true), columns: 44, line: 0)
            .Ball(moon - Vec(0, 0, .15f), Vec(4.5f, 4.5f, .2f), new(0xFFF8E0, Shines: true), columns: 44, line: 0);
        foreach (
            var (left, high, half) in ((float, float, float)[])
                [(-1.9f, 1.7f, .85f), (1.5f, 2.3f, .5f), (2.4f, -.4f, .7f), (-.3f, -1.6f, 1.0f), (-2.7f, -1.1f, .45f), (.7f, .6f, .35f)]
        )
            prop.Ball(moon + Vec(left, high, -.3f), Vec(half, half * .9f, .1f), new(0xF4DCB4, Shines: true), columns: 20, line: 0);
        // Ripples in wet sand, and beach animals.
        for (var i = 0; i < 46; i++)
        {
            // 2.39996 radians is the golden angle, about 137.5 degrees, so the ripples spread
            // without lining up in spokes. Distance grows from 1.6 to 12.4 and half-width from .4
            // to 1.75, so that the far ones still show.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 1.6f + .24f * i;
            prop.Ball(
                Vec(sin * away, .04f, cos * away),
                Vec(.4f + .03f * i, .012f, .05f + .002f * i),
                new(i % 3 == 0 ? 0xFFE2B0u : 0xD8986Au, Shines: true),
                columns: 8,
                line: 0
            );
        }
        // star * 37 % 5 gives 0, 2, 4, 1, 3, so the five stars lie in different rows and not on
        // one slanting line. Place and turn use the same angle, so an arm points away from the
        // centre, and its half-length of .16 exceeds the offset of .13, which joins the arms in
        // the middle.
        for (var star = 0; star < 5; star++)
        for (var arm = 0; arm < 5; arm++)
            prop.Ball(
                Vec(-1.7f + star * 1.1f, .08f, -1.2f + star * 37 % 5 * 1.1f) + Vector3.Transform(Vec(0, 0, .13f), Euler(0, arm * 72, 0)),
                Vec(.035f, .04f, .16f),
                new(0xF0506A, Shines: true),
                Euler(0, arm * 72, 0),
                columns: 8,
                line: 0
            );
    }

    /// <summary>Long enough for one who stands.</summary>
    private static void Boat(Prop prop)
    {
        Vector3 At(float u, float v, float wide)
        {
            // Width follows the root of v and height its square, so the floor is broad and flat
            // and the sides are steep. The cubed cosine is 1 at bow and stern and 0 amidships: the
            // rim is .02 + .40 = .42 high at the sides and .64 at the ends.
            var ((sin, cos), deep) = (MathF.SinCos(u * Turn), MathF.Sqrt(v));
            var end = MathF.Pow(MathF.Abs(cos), 3);
            return Vec(sin * wide * deep, .02f + .40f * v * v + .22f * end * v, cos * (wide + .75f) * deep);
        }
        // The inner skin is narrower and .03 higher. It runs through u backwards, which turns its
        // faces inwards.
        prop.Surface(new(0xF4F0E8), 32, 8, (u, v) => At(u, v, .66f))
            .Surface(new(0xC8844A), 32, 8, (u, v) => At(1 - u, v, .62f) + Vec(0, .03f, 0), line: 0);
        // Planks over the water that is below them by then.
        prop.Ball(Vec(0, .23f, 0), Vec(.55f, .03f, 1.12f), 0xE0A868, columns: 28, line: 0);
        // As many rods as the hull has columns, so that they follow its edge. The last one ends at
        // u = 1, the same place as u = 0, and closes the rim.
        for (var i = 0; i < 32; i++)
            prop.Rod(At(i / 32f, 1, .66f), At((i + 1) / 32f, 1, .66f), .045f, 0xE8484E);
    }

    /// <summary>Upright, with its belly towards the shore.</summary>
    private static void Whale(Prop prop)
    {
        // X is the radius and Y the height, from below upwards. Radius 0 at the end closes the
        // head, while the bottom stays open at .35, below the water.
        Vector3[] outline =
        [
            Vec(.35f, -1.2f, 0),
            Vec(.95f, .4f, 0),
            Vec(1.45f, 2.2f, 0),
            Vec(1.55f, 3.8f, 0),
            Vec(1.20f, 5.1f, 0),
            Vec(.60f, 5.9f, 0),
            Vec(0, 6.1f, 0),
        ];
        prop.Surface(
            new(0x2C4A9E, 0xFFF4EA, Gloss: .5f),
            48,
            30,
            (u, v) =>
            {
                var ((sin, cos), point) = (MathF.SinCos(u * Turn), CatmullRom(outline, v));
                return Vec(sin * point.X, point.Y, cos * point.X * .9f);
            },
            static (u, v) =>
            {
                // u = .5 faces the shore, and front is the distance from there. Up to .17 on
                // either side is belly, except in the lowest fifth. There, whole hundredths that
                // leave 4 when divided by 5 become grooves: .045 gives 4 and a shade of .6, .065
                // gives 6 % 5 = 1 and the full shade.
                var front = MathF.Abs(u - .5f);
                return front > .17f || v < .2f ? 0
                    : (int)(front * 100) % 5 == 4 ? .6f
                    : 1;
            }
        );
        // side mirrors the places and also the turns of the flippers, so both droop by the same 34
        // degrees. The pupil is .13 nearer to the shore than the white, or it would be hidden
        // inside.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * 1.32f, 4.4f, -.55f), new Vector3(.17f), 0xFFFFFF, columns: 14)
                .Ball(Vec(side * 1.36f, 4.42f, -.68f), new Vector3(.10f), 0x201A40, columns: 12, line: 0)
                .Ball(Vec(side * 2.2f, 2.5f, -.3f), Vec(1.1f, .34f, .12f), 0x2C4A9E, Euler(0, side * 14, side * -34));
    }

    private static void Tail(Prop prop)
    {
        // Set 1 lower, so that the stalk's tip at 3.3 comes to 2.3, the height at which the flukes
        // are fixed.
        prop.Turned(
            new(0x2C4A9E, Gloss: .5f),
            Vec(0, -1, 0),
            Quaternion.Identity,
            [(.75f, 0), (.55f, 1.2f), (.34f, 2.3f), (.24f, 3.1f), (0, 3.3f)]
        );
        Vector2[] fluke =
        [
            new(-.1f, -.5f),
            new(.7f, -.15f),
            new(1.5f, .45f),
            new(2.0f, 1.15f),
            new(1.2f, .95f),
            new(.5f, .80f),
            new(-.1f, .42f),
        ];
        // Mirroring X turns the winding of the corners round, so that list is reversed first and
        // both plates face the same way. The inner corners at -.1 reach past the middle, which
        // makes the halves overlap without a gap.
        foreach (var side in (float[])[-1, 1])
            prop.Plate(
                Vec(0, 2.3f, 0),
                Quaternion.Identity,
                [.. (side > 0 ? fluke : fluke.Reverse()).Select(corner => new Vector2(corner.X * side, corner.Y))],
                .09f,
                new(0x2C4A9E, Gloss: .5f)
            );
    }
}
