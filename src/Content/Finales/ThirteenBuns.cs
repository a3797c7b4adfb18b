/*
 * Builds a finale in which twelve buns and the opponent are counted on a tray and then tossed into
 * the air. The list places holds the twelve spots: five rows of 3, 2, 3, 2 and 3 make thirteen,
 * and the middle is left out because the opponent stands there. Play turns the spots into counting
 * hops, a toss at blow and a last burst at end, which it returns. Body runs beside it in steps of
 * its own, so the hammer pose has to be timed by hand to meet blow. Props and cameras are looked
 * up by the names given in Things and Films.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>The fighter counts the buns on the tray: twelve, and the opponent is the thirteenth. All are tossed.</summary>
public sealed class ThirteenBuns : Finale
{
    /// <summary>Frames from one bun to the next while the fighter counts.</summary>
    private const int Beat = 4;

    private static readonly Pose counts = Explain with { Expression = Expression.Joy };

    /// <summary>Wonders about the number.</summary>
    private static readonly Pose wonders = Think with { Expression = Expression.Doubt, Head = Vec(6, -10, -8) };

    /// <summary>Three, two, three, two, three; the middle is taken.</summary>
    private static readonly Vector2[] places =
    [
        .. from row in Enumerable.Range(-2, 5)
        from column in row % 2 == 0 ? new[] { -1f, 0, 1 } : [-.5f, .5f]
        where row != 0 || column != 0
        select new Vector2(column * 1.12f, row * .78f),
    ];

    /// <summary>
    /// The shared camera is written as Shapes.Beat because the frame constant Beat in this class
    /// hides the imported name.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        Shapes.Beat,
        (
            "DozenCountCamera",
            // As one looks into a tray.
            [Metres(0, Vec(.9f, 4.3f, -1.5f), Vec(0, .5f, 3.5f), 54, 4), Metres(1.1f, Vec(.2f, 3.9f, -1.0f), Vec(0, .6f, 3.6f), 52, -2)]
        ),
        (
            "DozenTossCamera",
            [
                Metres(0, Vec(1.5f, 1.2f, -1.7f), Vec(0, 1.2f, 3.2f), 58, -4),
                Metres(.5f, Vec(1.4f, .8f, -1.6f), Vec(0, 1.9f, 3.5f), 62, 3),
                Metres(.6f, Vec(1.3f, .9f, -1.4f), Vec(0, 1.7f, 4.0f), 58),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("DozenTable", Table), ("DozenTray", Tray), ("DozenBun", Bun)];

    /// <summary>
    /// Starts where the last film part in Play stops, at end + 2, with the same camera, so the
    /// picture carries on without a cut to another view.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("DozenTossCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("DozenBun", .32f);

    /// <summary>
    /// Both wonders and HammerWindUp are held for a moment before the next pose. Without the .08
    /// hold the strike would start while the hammer is still being raised.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            counts,
            (.96f, counts, Ease.Linear),
            (.16f, wonders, Ease.Sine),
            (.42f, wonders, Ease.Linear),
            (.20f, HammerWindUp, Ease.Sine),
            (.08f, HammerWindUp, Ease.Linear),
            (.09f, Hammer, Ease.Strike),
            (.50f, Hammer, Ease.Linear),
            (.20f, Happy, Ease.Sine),
            (.60f, Happy, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var (first, end) = (at + 8, blow + 34);
        // Twelve buns at 4 frames take 48, and 4 more leave a small pause: the last bun is counted
        // at first + 44 and the opponent at first + 52, which is at + 60. The count camera runs to
        // at + 66 and the next part to blow - 10, so the film parts stay in order if blow comes
        // later than at + 76.
        var thirteenth = first + places.Length * Beat + 4;
        // The tray's second key repeats the first, so it lies still until blow and then tips
        // within 4 frames. Damage is shared out as a third of power * Before when the opponent is
        // counted and two thirds at the toss, which adds up to one full Before, and power * Last
        // follows at end.
        action
            .Thing("DozenTable", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "DozenTray",
                end + Over,
                [
                    new(at, 0, .05f, Apart),
                    new(blow, 0, .05f, Apart),
                    new(blow + 4, 0, .45f, Apart, Ease: Ease.Strike) { Turn = Vec(-16, 0, 0) },
                    new(blow + 22, 0, .05f, Apart, Ease: Ease.Fall),
                ]
            )
            // The opponent is a little taller than the buns, but counts.
            .Blow(thirteenth, "DamageHF", power * Before / 3, "Hit_Light", CommonCues.HitLight, Calls.Hurt)
            .Thud(thirteenth, ArtCues.Ding)
            .Blow(blow + 3, "DamageLaunch", power * Before * 2 / 3, "Hit_Energy", CommonCues.KnockDown, Calls.Hurt)
            .Thud(blow, ArtCues.Lever)
            .Shake(blow, 24, 1.8f)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 24, 1.6f)
            .Film(
                at,
                new("DozenCountCamera", thirteenth + 6),
                new(Shapes.Beat.Name, blow - 10, Alone: true),
                new("DozenTossCamera", end + 2)
            );
        foreach (var (i, place) in places.Index())
        {
            // Steps of 2.4 radians scatter the buns without a visible pattern, yet give the same
            // flight each time. Bun 0 has sin 0 and cos 1 and lies at (-1.12, -1.56), so it rises
            // to 3.7 + .6 = 4.3 and drifts out to x = -1.68.
            var (counted, (sin, cos)) = (first + i * Beat, MathF.SinCos(i * 2.4f));
            // Buns between the opponent and the camera fly higher.
            var (x, z, high) = (place.X, Apart + place.Y, (place.Y < 0 ? 3.7f : 2.5f) + .6f * cos);
            // A hop takes 10 frames and the count moves on after 4, so up to three buns are moving
            // at once. The key at blow + 1 repeats the resting place; without it a bun would creep
            // upwards from the end of its hop until blow + 22.
            action
                .Thud(counted, ArtCues.Pop)
                .Thing(
                    "DozenBun",
                    end + Over,
                    [
                        new(at, x, .12f, z),
                        new(counted, x, .12f, z) { Stretch = Vec(1.12f, .7f, 1.12f) },
                        new(counted + 5, x, .50f, z) { Stretch = Vec(.92f, 1.15f, .92f) },
                        new(counted + 10, x, .12f, z),
                        new(blow + 1, x, .12f, z),
                        new(blow + 22, x * 1.5f + sin * .3f, high, z + place.Y * .4f, Ease: Ease.Strike)
                        {
                            Turn = Vec(160 + i * 20, 0, i * 31),
                        },
                        new(end, x * 1.5f + sin * .3f, high - .2f, z + place.Y * .4f) { Turn = Vec(200 + i * 20, 0, i * 31) },
                        // The last blow sends them up and away, so that the opponent stays visible.
                        new(end + 24, x * 2.6f + sin, high + 4, z + place.Y, Ease: Ease.Strike) { Turn = Vec(360, 0, 0) },
                    ]
                );
        }
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "DozenBun", blow);

    /// <summary>A giant breakfast table with a chequered cloth.</summary>
    private static void Table(Prop prop)
    {
        // The plate corners at .6 are half of Square, so a change of one needs the other.
        const float Square = 1.2f;
        const int Half = 11;
        // Taking its light from Worlds.GroundLight lets the cloth be lit as ground.
        Paint cloth = new(0xE8545A, Shines: true) { Light = Worlds.GroundLight };
        prop.Sky(0xFFE9A8, 0x6AC8E0, .6f).Floor(0xFFF8EA, 0xFFF0C8).Hills(0xFFF0C8, 0xF4C87A, 0xFFDF9E, .9f);
        // Squares with an even x + z are laid and the floor shows through as the light ones.
        // Comparing the remainder with 0 also works for negative sums, where it can be -1. The
        // second test trims the cloth to a circle of 11 * 1.2 = 13.2.
        for (var x = -Half; x <= Half; x++)
        for (var z = -Half; z <= Half; z++)
            if ((x + z) % 2 == 0 && x * x + z * z < Half * Half)
                prop.Plate(
                    Vec(x * Square, .04f, z * Square),
                    Euler(90, 0, 0),
                    [new(-.6f, -.6f), new(.6f, -.6f), new(.6f, .6f), new(-.6f, .6f)],
                    .002f,
                    cloth,
                    line: 0
                );
        // Twelve things stand at radius 12, and i % 3 deals them out in turn as milk, jam and
        // bread, four of each.
        for (var i = 0; i < 12; i++)
        {
            // The extra .2 radians turns the whole circle a little, so nothing stands exactly on
            // the z axis.
            var (sin, cos) = MathF.SinCos(i * Turn / 12 + .2f);
            var foot = Vec(sin * 12, 0, cos * 12);
            if (i % 3 == 0)
                // Milk.
                prop.Turned(
                        new(0xFFFFFF, Shines: true),
                        foot,
                        Quaternion.Identity,
                        [(1.1f, 0), (1.5f, 1.2f), (1.3f, 2.6f), (.7f, 3.8f), (.8f, 4.8f), (1.0f, 5.2f)],
                        line: 0
                    )
                    .Turned(new(0x4A9CE0, Shines: true), foot + Vec(0, 1.5f, 0), Quaternion.Identity, [(1.52f, 0), (1.50f, .5f)], line: 0);
            else if (i % 3 == 1)
                // Jam, under a cap of the same cloth.
                prop.Turned(
                        new(0xC8305A, 0xF0607A, Shines: true),
                        foot,
                        Quaternion.Identity,
                        [(1.2f, 0), (1.4f, .3f), (1.4f, 2.3f), (1.1f, 2.7f)],
                        line: 0
                    )
                    .Turned(
                        new(0xFFF4DC, Shines: true),
                        foot + Vec(0, 2.6f, 0),
                        Quaternion.Identity,
                        [(1.5f, 0), (1.2f, .3f), (0, .6f)],
                        line: 0
                    );
            else
                for (var loaf = 0; loaf < 3; loaf++)
                    prop.Ball(
                        foot + Vec(0, .6f + loaf * 1.1f, 0),
                        Vec(1.9f - loaf * .3f, .7f, 1.0f),
                        new(0xD8853A, Shines: true),
                        Euler(0, i * 30 + loaf * 50, 0),
                        line: 0
                    );
        }
    }

    private static void Tray(Prop prop)
    {
        // Half sizes, since a box reaches this far to both sides of its middle. The outer buns
        // reach 1.12 + .46 = 1.58 across and 1.56 + .40 = 1.96 along, so they fit inside the rim;
        // wider spots in places would need a larger tray.
        const float Wide = 1.85f,
            Long = 2.15f;
        Paint steel = new(0x5A6A8E, Gloss: .5f),
            rim = new(0x8A9CC0, Gloss: .5f);
        prop.Box(Vec(0, .02f, 0), Vec(Wide, .03f, Long), steel);
        // One pass sets a long rim and a short one, and the second pass mirrors both.
        foreach (var side in (float[])[-1, 1])
            prop.Box(Vec(side * Wide, .08f, 0), Vec(.06f, .09f, Long), rim).Box(Vec(0, .08f, side * Long), Vec(Wide, .09f, .06f), rim);
    }

    /// <summary>Well slept.</summary>
    private static void Bun(Prop prop)
    {
        // The top of the bun is at .26 + .30 = .56, and the two bars of the cross at .55 just
        // break through it.
        prop.Ball(Vec(0, .26f, 0), Vec(.46f, .30f, .40f), new(0xE89A45, 0xFFD08A), roundness: .9f)
            .Box(Vec(0, .55f, 0), Vec(.26f, .03f, .05f), 0xFFF4DC, line: 0)
            .Box(Vec(0, .55f, 0), Vec(.05f, .03f, .22f), 0xFFF4DC, line: 0);
        // Eyes and cheeks sit on the -z side, which faces the fighter and the two tray cameras.
        // Put on the other side, they would be hidden during the count.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .14f, .34f, -.37f), Vec(.035f, .055f, .03f), 0x4A2A3A, columns: 8, line: 0)
                .Ball(Vec(side * .25f, .25f, -.34f), Vec(.055f, .035f, .03f), 0xF07A6A, columns: 8, line: 0);
    }
}
