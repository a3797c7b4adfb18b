/*
 * Stages a storm under an apple that is eaten in three flashes. Play derives everything from the
 * three flash steps: when one cloud shape gives way to the next, when the cameras change, and when
 * each blow lands. It finds films and things by their names, which therefore have to match the two
 * lists. Apple draws three of the four shapes, depending on the number of bites, and Core the
 * last; Storm, Rain, Flash and Leaf build the rest. The final blow comes well after the step
 * handed in as blow, and Play returns that later step.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>An apple as large as a cloud, or the other way round. Each flash takes a bite, and only one of two has an umbrella.</summary>
public sealed class AppleWeather : Finale
{
    /// <summary>Metres up to the cloud's middle.</summary>
    private const float High = 4.7f;

    /// <summary>Metres from there to a head.</summary>
    private const float Long = 1.95f;

    /// <summary>Degrees by which it looks down.</summary>
    private const float Nods = -32;

    /// <summary>A drop?</summary>
    private static readonly Pose feels = Stand with
    {
        Spine = Vec(-6, -4, -4),
        Head = Vec(-16, 0, -6),
        Expression = Expression.Calm,
        RightArm = new(Vec(.42f, -.20f, .56f), Vec(.8f, -1, -.2f), up, .06f),
    };

    /// <summary>
    /// The leaf hangs on a bone of the right hand, so this arm also decides where the umbrella is.
    /// </summary>
    private static readonly Pose shelters = Stand with
    {
        Spine = Vec(-2, 4, 3),
        Head = Vec(0, 0, 6),
        Expression = Expression.Smile,
        RightArm = new(Vec(.42f, .08f, .34f), Vec(.8f, -1, 0), inwards),
    };

    /// <summary>
    /// The time of a key counts from the key before it: FlashCamera takes .8 and then .7, 1.5
    /// seconds in all.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "WeatherCamera",
            [
                Metres(0, Vec(1.7f, 1.5f, -2.9f), Vec(.2f, 2.4f, 3.8f), 64, 3),
                Metres(.9f, Vec(1.6f, 1.2f, -2.7f), Vec(.2f, 2.6f, 3.8f), 64, -2),
            ]
        ),
        Beat,
        (
            "FlashCamera",
            [
                Metres(0, Vec(-1.9f, .5f, .1f), Vec(0, 2.8f, 3.9f), 68, -4),
                Metres(.8f, Vec(-1.8f, .5f, 0), Vec(0, 2.6f, 3.9f), 68, 2),
                Metres(.7f, Vec(-1.7f, .7f, .2f), Vec(0, 2.3f, 4.6f), 64),
            ]
        ),
    ];

    /// <summary>
    /// One method draws the three stages of the apple. Play lists these names in the order in which
    /// they are eaten.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("WeatherStorm", Storm),
        ("WeatherRain", Rain),
        ("WeatherApple0", static prop => Apple(prop, bites: 0)),
        ("WeatherApple1", static prop => Apple(prop, bites: 1)),
        ("WeatherApple2", static prop => Apple(prop, bites: 2)),
        ("WeatherCore", Core),
        ("WeatherFlash", Flash),
        ("WeatherLeaf", Leaf),
    ];

    /// <summary>
    /// Goes on with the film that Play shows last, at the very step at which Play lets go of it.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("FlashCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("WeatherApple0", .3f);

    /// <summary>
    /// The strike into the shelter ends at .60 seconds, the pose is held until 2.70, and the guard
    /// is back at 3.04.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            feels,
            (.50f, feels, Ease.Linear),
            (.10f, shelters, Ease.Strike),
            (2.1f, shelters, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Only the first flash is close to the blow; the others follow 48 and 32 steps later. The
        // last one is the end of the finale, so end is blow + 94.
        int[] flashes = [blow + 14, blow + 62, blow + 94];
        var end = flashes[^1];
        // The close film runs from blow + 22 to blow + 56 and so fits between two flashes: the
        // wide camera is back six steps before the second one at blow + 62.
        var (smiles, back) = (flashes[0] + 8, flashes[0] + 42);
        // Entry i is what remains after i flashes, so there must be exactly one more entry than
        // flashes.
        string[] clouds = ["WeatherApple0", "WeatherApple1", "WeatherApple2", "WeatherCore"];
        // The rain is one block about 42 metres high that slides down by 34, so drops still reach
        // 8 metres up when it ends. Linear keeps their speed even. The leaf sits at zero because
        // its node carries it; it springs open to 1.1 and settles at its normal size.
        action
            .Thing("WeatherStorm", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("WeatherRain", end + Over, [new(at, 0, 0, 2), new(end + Over, 0, -34, 2, Ease: Ease.Linear)], isSky: true)
            .Thing(
                "WeatherLeaf",
                end + Over,
                [new(blow - 4, 0, 0, 0, .1f), new(blow + 3, 0, 0, 0, 1.1f, Ease.Strike), new(blow + 9, 0, 0, 0)],
                node: Node.h_R_Middle1
            )
            .Thud(at + 4, ArtCues.Wind)
            .Thud(blow, ArtCues.Cloth);
        for (var i = 0; i < clouds.Length; i++)
        {
            // A shape stays until three steps after its flash, the same step at which the next
            // appears, so the sky is never empty and the flash covers the exchange. The second
            // apple, for example, hangs there from blow + 17 to blow + 65.
            var (from, until) = (i == 0 ? at : flashes[i - 1] + 3, i < flashes.Length ? flashes[i] + 3 : end + Over);
            // The first apple drifts in from the side. Each later shape starts squashed,
            // overshoots to a slightly tall one and comes to rest 14 steps after it appeared, as
            // if the bite had shaken it.
            action.Thing(
                clouds[i],
                until,
                i == 0
                    ?
                    [
                        new(at, 2.2f, High + .5f, Apart + 1.2f) { Turn = Vec(Nods, 0, -14) },
                        new(blow + 6, 0, High, Apart + .5f) { Turn = Vec(Nods, 0, 5) },
                        new(until, 0, High, Apart + .5f) { Turn = Vec(Nods, 0, 0) },
                    ]
                    :
                    [
                        new(from, 0, High, Apart + .5f) { Stretch = Vec(1.25f, .75f, 1.25f), Turn = Vec(Nods, 0, 0) },
                        new(from + 7, 0, High, Apart + .5f) { Stretch = Vec(.94f, 1.08f, .94f), Turn = Vec(Nods, 0, 5 - i * 3) },
                        new(from + 14, 0, High, Apart + .5f) { Turn = Vec(Nods, 0, 0) },
                    ]
            );
        }
        foreach (var (i, flash) in flashes.Index())
        {
            var (isLast, wide) = (i == flashes.Length - 1, i == flashes.Length - 1 ? 1.9f : 1.2f);
            // Flash is one metre long and hangs from its origin, so the stretch in y is its length
            // in metres: from 3.6 it reaches down to 1.65. It shoots out within three steps and
            // vanishes by getting thin, not short.
            action
                .Thing(
                    "WeatherFlash",
                    flash + (isLast ? 14 : 10),
                    [
                        new(flash - 3, 0, High - 1.1f, Apart) { Stretch = Vec(wide, .1f, 1) },
                        new(flash, 0, High - 1.1f, Apart, Ease: Ease.Linear) { Stretch = Vec(wide, Long, 1) },
                        new(flash + 6, 0, High - 1.1f, Apart) { Stretch = Vec(wide * 1.15f, Long, 1) },
                        new(flash + (isLast ? 14 : 10), 0, High - 1.1f, Apart) { Stretch = Vec(.05f, Long, 1) },
                    ]
                )
                .Thud(flash, ArtCues.Firework)
                .Shake(flash, isLast ? 30 : 12, isLast ? 2.2f : 1.3f);
            // The 2 is the number of flashes before the last. Whoever adds a flash has to change
            // it too, or the early blows will add up to more than their share.
            if (!isLast)
                action.Blow(flash, "DamageHF", power * Before / 2, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt);
        }
        // Each camera starts at the step at which the one before ends. A gap or an overlap would
        // come from changing only one of the two.
        action
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end + 4, ArtCues.Pop)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Face(at, end - 1, Apart)
                        .Camera("WeatherCamera", at, smiles)
                        .Camera(Beat.Name, smiles, back, alone: true)
                        .Camera("FlashCamera", back, end + 2)
            );
        return end;
    }

    /// <summary>A late autumn storm.</summary>
    private static void Storm(Prop prop)
    {
        prop.Sky(0x5AA89A, 0x0E2A4A, .45f)
            .Floor(0x2E6E66, 0x4A9488)
            .Hills(0x4A9488, 0x1E5058, 0x357874, 1.3f)
            .Grove(0x2E7A6A, 0x164A50, 0x123A40);
        for (var i = 0; i < 13; i++)
        {
            // Thirteen clouds in a ring, about 28 degrees apart, at three heights in turn: 8.8,
            // 10.1 and 11.4 metres.
            var (sin, cos) = MathF.SinCos(i * Turn / 13 + .2f);
            prop.Cloud(
                Vec(sin * 12.5f, 8.8f + i % 3 * 1.3f, cos * 12.5f),
                2.9f,
                new(i % 2 == 0 ? 0x24506Au : 0x1A3C58u, Shines: true),
                line: 0
            );
        }
        // Puddles have the colour of what falls into them.
        for (var i = 0; i < 26; i++)
        {
            // The golden angle again, now with a steadily growing distance of 1.9 to 9.4 metres,
            // which gives an even spiral. Puddles grow with the distance, so the far ones still
            // show.
            var (sin, cos) = MathF.SinCos(i * 2.39996f);
            var away = 1.9f + .30f * i;
            prop.Ball(
                Vec(sin * away, .04f, cos * away),
                Vec(.30f + .035f * away, .008f, .14f + .02f * away),
                new(0xE8B84A, Shines: true) { Light = Worlds.GroundLight },
                columns: 14,
                line: 0
            );
        }
    }

    /// <summary>Cider.</summary>
    private static void Rain(Prop prop)
    {
        const int Drops = 480;
        for (var i = 0; i < Drops; i++)
        {
            // Every third drop falls behind, between −4 and −10, the others in front, between 1
            // and 9. The band between them stays free, since the wearer and the cameras of this
            // finale are there. Each use of Chance has its own first number, so that a drop's
            // place and height aren't tied together.
            var at = Vec(Chance.At(1, i) * 12 - 6, Chance.At(2, i) * 42, i % 3 == 0 ? -4 - 6 * Chance.At(3, i) : 1 + 8 * Chance.At(3, i));
            prop.Plate(
                at,
                Euler(0, Chance.At(4, i) * 40 - 20, 6),
                [new(-.012f, 0), new(0, -.22f), new(.012f, 0), new(0, .24f)],
                .004f,
                new(0xFFD878, Shines: true),
                line: 0
            );
        }
    }

    /// <summary>Around its own middle, 3 m wide, lying on clouds, with its face towards the opponent.</summary>
    private static void Apple(Prop prop, int bites)
    {
        // The second colour of the skin is the flesh, which the surface uses wherever a bite has
        // cut it. With bites 1 the first pair of spheres is taken, with 2 both; with 0 the second
        // count is −2, and Take gives nothing for that.
        Paint skin = new(0xE0283E, 0xFFF2C8, Gloss: .5f),
            dark = new(0x3A1430);
        // Radius and height from the bottom to the top, turned around the y axis below. The widest
        // point, 1.52, gives the three metres.
        Vector3[] outline =
        [
            Vec(.02f, -1.05f, 0),
            Vec(.55f, -1.22f, 0),
            Vec(1.12f, -.75f, 0),
            Vec(1.52f, .10f, 0),
            Vec(1.36f, .92f, 0),
            Vec(.72f, 1.22f, 0),
            Vec(.02f, .98f, 0),
        ];
        (Vector3 Middle, float Radius)[] bitten =
        [
            .. new[] { (Vec(-1.50f, .62f, -.50f), .78f), (Vec(-1.46f, -.42f, -.62f), .66f) }.Take(bites * 2),
            .. new[] { (Vec(.25f, 1.32f, -.95f), .68f), (Vec(-.55f, -1.0f, -1.10f), .62f) }.Take((bites - 1) * 2),
        ];
        (Vector3 Place, bool IsFlesh) At(float u, float v)
        {
            // Finds a place on the whole apple first and then pulls it in towards the middle along
            // the same line, as far as the nearest bite demands. The grid keeps its shape this
            // way, and no hole has to be cut.
            var ((sin, cos), point) = (MathF.SinCos(u * Turn), CatmullRom(outline, v));
            var place = Vec(sin * point.X, point.Y, cos * point.X);
            var (way, far, isFlesh) = (Vector3.Normalize(place), place.Length(), false);
            foreach (var (middle, radius) in bitten)
            {
                // The ray from the middle of the apple against a sphere: along is how far the ray
                // runs to the point nearest the sphere's centre, inside the square of half the
                // stretch within it. Their difference, after the root, is where the ray enters.
                // Aimed straight at the first bite, that is 1.70 − .78, so .92 metres. The apple's
                // middle must lie outside every sphere, or this would be negative.
                var along = Vector3.Dot(way, middle);
                var inside = along * along - middle.LengthSquared() + radius * radius;
                // Skips a sphere that lies behind, one that the ray misses, and one that begins
                // beyond the surface. As far shrinks with each bite, the deepest one wins in
                // whatever order they come.
                if (along <= 0 || inside <= 0 || along - MathF.Sqrt(inside) >= far)
                    continue;
                (far, isFlesh) = (along - MathF.Sqrt(inside), true);
            }
            return (way * far, isFlesh);
        }
        // The colour is either skin or flesh with nothing between, so the fine grid is what keeps
        // the edge of a bite sharp.
        prop.Surface(skin, 96, 54, (u, v) => At(u, v).Place, (u, v) => At(u, v).IsFlesh ? 1 : 0);
        // Seven balls from −1.74 to 1.74; the middle one is lowest and largest, the outer ones
        // rise by .10 and shrink by .07 at each step. Odd negative numbers leave −1 as remainder,
        // so testing for 0 colours both halves alike.
        for (var i = -3; i <= 3; i++)
            prop.Ball(
                Vec(i * .58f, -.85f + .10f * MathF.Abs(i), .62f),
                new Vector3(.62f - .07f * MathF.Abs(i)),
                i % 2 == 0 ? 0x8CB8DCu : 0xB4D4F0u,
                columns: 16
            );
        StemOf(prop, 1.15f);
        // The face is on the −z side, and a negative turn about x makes it look down. Pupils sit
        // in front of the eyes, lower and closer together, and the brows fall towards the middle,
        // which makes it glare.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .42f, .20f, -1.40f), Vec(.21f, .26f, .12f), 0xFFFFFF)
                .Ball(Vec(side * .38f, .10f, -1.50f), Vec(.10f, .13f, .06f), dark, line: 0)
                .Box(Vec(side * .44f, .54f, -1.42f), Vec(.30f, .065f, .06f), dark, Euler(0, 0, side * 22), line: 0);
    }

    /// <summary>
    /// For the apple and its core alike; top is about where the body ends. The stem starts .2 below
    /// that, so no gap shows.
    /// </summary>
    private static void StemOf(Prop prop, float top) =>
        prop.Rod(Vec(0, top - .2f, 0), Vec(.16f, top + .75f, 0), .10f, 0x8A5A3A)
            .Ball(Vec(.72f, top + .52f, 0), Vec(.62f, .14f, .30f), new(0x6AC83A, 0xB4F06A), Euler(0, 0, 22));

    /// <summary>All that is left of the weather.</summary>
    private static void Core(Prop prop)
    {
        // Radius and height again, moved down by a metre so that the core is centred like the
        // apple and can take its place without a jump. The profile is open at both ends, where the
        // red remains sit.
        prop.Turned(
                0xFFF2C8,
                Vec(0, -1.0f, 0),
                Quaternion.Identity,
                [(.80f, 0), (.42f, .45f), (.30f, 1.0f), (.42f, 1.55f), (.80f, 2.0f)],
                24
            )
            .Ball(Vec(0, 1.05f, 0), Vec(.95f, .30f, .85f), new(0xC8243E, 0xFF6A5A))
            .Ball(Vec(0, -1.05f, 0), Vec(.80f, .26f, .72f), new(0xC8243E, 0xFF6A5A));
        // The pips lie on the side where the apple had its face, at the depth of the narrowest
        // place, so they are half sunk in.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .13f, .02f, -.30f), Vec(.07f, .15f, .05f), 0x5A2E2A, Euler(0, 0, side * 14), columns: 12);
        StemOf(prop, 1.2f);
    }

    /// <summary>From the origin down, one metre long.</summary>
    private static void Flash(Prop prop)
    {
        Vector2[] way = [new(.12f, 0), new(-.30f, -.42f), new(.14f, -.40f), new(-.16f, -.74f), new(.10f, -.72f), new(0, -1)];
        // Drawn twice: a wide yellow bolt and a narrow white one, which lies .05 towards −z so
        // that the two don't share a plane.
        foreach (var (half, colour, nearer) in ((float, uint, float)[])[(.21f, 0xFFC81E, 0), (.10f, 0xFFFFFF, -.05f)])
            for (var i = 0; i + 1 < way.Length; i++)
            {
                // Half widths at both ends of a piece. The end of one equals the start of the
                // next, so the bolt tapers without steps: the yellow one from .231 to .056.
                var (from, to) = (half * (1.1f - i / (float)way.Length), half * (1.1f - (i + 1f) / way.Length));
                var middle = (way[i] + way[i + 1]) / 2;
                // The corners are relative to the middle of the piece, where the plate is put.
                // Each piece reaches .03 beyond its two points, which closes the joints of the
                // zigzag.
                prop.Plate(
                    new(middle, nearer),
                    Quaternion.Identity,
                    [
                        way[i] + new Vector2(-from, .03f) - middle,
                        way[i + 1] + new Vector2(-to, -.03f) - middle,
                        way[i + 1] + new Vector2(to, -.03f) - middle,
                        way[i] + new Vector2(from, .03f) - middle,
                    ],
                    .02f,
                    new(colour, Shines: true),
                    line: 0
                );
            }
    }

    /// <summary>A large leaf: its stem runs through the origin.</summary>
    private static void Leaf(Prop prop)
    {
        Paint green = new(0x5AC83A, 0xB8F06A),
            vein = new(0xE4FFB0);
        // Gives a place on the leaf: turns goes once around, away from 0 at the stem to 1 at the
        // rim. Inside this method the name means this function and not the number of steps that
        // Play adds to the end.
        static Vector3 Over(float turns, float away)
        {
            var (sin, cos) = MathF.SinCos(turns * Turn);
            // Nine soft lobes, which let the rim swing between .95 and 1.09.
            var wide = 1.02f + .07f * MathF.Sin(turns * 9 * Turn);
            // The square makes a dome: 1.12 high in the middle, about 1.02 halfway out and .70 at
            // the rim.
            return Vec(sin * away * wide, 1.12f - .42f * away * away, cos * away * wide);
        }
        // The underside is the same surface run round the other way, so that it faces down, and
        // .03 lower, so that the two don't coincide. The stem ends at 1.1, between them.
        prop.Rod(Vec(0, -.35f, 0), Vec(0, 1.1f, 0), .030f, vein)
            .Surface(green, 54, 8, static (u, v) => Over(u, v), static (_, v) => v)
            .Surface(new(0x3E9A3A), 54, 8, static (u, v) => Over(1 - u, v) - Vec(0, .03f, 0), line: 0);
        // The quarter puts each vein on the tip of a lobe, where the sine is 1. Three straight
        // pieces follow the dome closely enough, raised by .01 to lie on top of it.
        for (var i = 0; i < 9; i++)
        for (var k = 0; k < 3; k++)
            prop.Rod(
                Over((i + .25f) / 9, k / 3f) + Vec(0, .01f, 0),
                Over((i + .25f) / 9, (k + 1) / 3f) + Vec(0, .01f, 0),
                .016f,
                vein,
                line: 0
            );
    }
}
