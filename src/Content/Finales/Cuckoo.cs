/*
 * Builds a room and a clock and times the bird that shoots from it over the bowed fighter into the
 * opponent. Things pairs each name with a builder that shapes the thing around its own origin;
 * Play then places, stretches and turns those names by frame. The bells count from at, the bird's
 * flight from blow, and Play returns the frame of the last blow. Ending takes over the camera two
 * frames after end, just where Play's film stops. Body's durations are written apart from Play's
 * frames, so a change to one timing must be checked against the other.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>A cuckoo clock appears above the fighter's bow, and its bird hits the opponent.</summary>
public sealed class Cuckoo : Finale
{
    /// <summary>Metres from the ground to the bird's door, over a bowed bell.</summary>
    private const float Door = 1.85f;

    private static readonly Pose waits = Planted with
    {
        LeftArm = new(Vec(.10f, -.62f, .34f), Vec(.8f, -.3f, -.6f), inwards, .5f),
        RightArm = new(Vec(.10f, -.62f, .34f), Vec(.8f, -.3f, -.6f), inwards, .5f),
    };

    /// <summary>
    /// The back must be low before the bird leaves. Where the bird passes z 0 its reach is 2.1, so
    /// its middle is at 1.85 - 2.1 * .07, about 1.70.
    /// </summary>
    private static readonly Pose bows = Bow with { Hips = Vec(0, -.24f, -.16f), Pelvis = Vec(40, 0, 0), Spine = Vec(44, 0, 0) };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "ParlourCamera",
            // Past the opponent, up at the clock.
            [
                Metres(0, Vec(1.9f, 1.5f, 9.0f), Vec(-.5f, 2.1f, -1), 50, 3),
                Metres(1.2f, Vec(1.8f, 1.3f, 8.4f), Vec(-.4f, 2.2f, -1), 50, -2),
            ]
        ),
        (
            "CuckooCamera",
            // The bird and the opponent; the fighter is still bowing.
            [Metres(0, Vec(3.2f, 1.6f, .8f), Vec(0, 1.5f, 2.7f), 58, 3), Metres(.6f, Vec(3.0f, 1.5f, .9f), Vec(0, 1.5f, 2.8f), 55, -2)]
        ),
        Away,
    ];

    internal override (string Film, int From) Ending(int end) => (Away.Name, end + 2);

    /// <summary>
    /// Hand and pendulum have their pivot at the origin, because a waypoint's Turn swings a thing
    /// about that point. The pendulum hangs down to its bob at -1.35; the hand points up, so a Turn
    /// of zero shows twelve.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("CuckooParlour", Parlour),
        ("CuckooClock", Clock),
        (
            "CuckooHand",
            static prop => prop.Plate(default, Quaternion.Identity, [new(-.06f, -.1f), new(.06f, -.1f), new(0, .8f)], .03f, 0x3A1E2A)
        ),
        (
            "CuckooPendulum",
            static prop =>
                prop.Rod(Vec(0, 0, 0), Vec(0, -1.2f, 0), .035f, 0xFFC83D).Ball(Vec(0, -1.35f, 0), Vec(.30f, .30f, .08f), 0xFFC83D)
        ),
        ("CuckooArm", Arm),
        ("CuckooBird", Bird),
    ];

    internal override (string Thing, float Metres) Keepsake => ("CuckooClock", .44f);

    /// <summary>
    /// A step to the pose already held is a pause: the fighter stands still for .92, then drops
    /// into the bow in .14. The last step leads to this temper's own guard.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            waits,
            (.92f, waits, Ease.Linear),
            (.14f, bows, Ease.Strike),
            (1.15f, bows, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Depth of the clock's hands, from which the bird's reach is measured too. The clock
        // itself stands .6 farther back and its face ends .50 + .08 before its middle, so hands at
        // this depth are just .02 in front of the face.
        const float Back = -2.1f;
        const int Strokes = 3,
            Between = 14;
        // With blow at 100 the door opens at 98, the bird hits at 104 and the camera changes at
        // 108, so the first hit is still seen from the parlour.
        var (opens, first, met) = (blow - 2, blow + 4, blow + 8);
        // The 34 frames must hold the hop at first + 14 and the draw back at end - 8. With 22 or
        // fewer the two waypoints would meet or change order.
        var end = first + 34;
        // Both hands are one shape. The stretch makes the hour hand broad and short, .8 * .65 =
        // .52 long; the minute hand keeps its length, lies .04 in front and turns from 50 degrees
        // to zero. The pendulum's nine waypoints are 18 frames apart and alternate between 24 and
        // -24 degrees, the last at at + 144.
        action
            .Thing("CuckooParlour", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing("CuckooClock", end + LooksRound, [new(at, 0, 0, Back - .6f)])
            // A minute to twelve, and twelve.
            .Thing("CuckooHand", end + LooksRound, [new(at, 0, 3.35f, Back) { Turn = Vec(0, 0, 0), Stretch = Vec(1.5f, .65f, 1) }])
            .Thing(
                "CuckooHand",
                end + LooksRound,
                [new(at, 0, 3.35f, Back + .04f) { Turn = Vec(0, 0, 50) }, new(at + 12, 0, 3.35f, Back + .04f, Ease: Ease.Strike)]
            )
            .Thing(
                "CuckooPendulum",
                end + LooksRound,
                [
                    .. Enumerable
                        .Range(0, 9)
                        .Select(i => new Waypoint(at + i * 18, 0, 1.55f, Back + .1f) { Turn = Vec(0, 0, i % 2 == 0 ? 24 : -24) }),
                ]
            );
        // Strokes fall at at + 12, at + 26 and at + 40. The first is the frame in which the minute
        // hand reaches twelve, so both 12s must change together.
        for (var i = 0; i < Strokes; i++)
            action.Thud(at + 12 + i * Between, ArtCues.Bell).Shake(at + 12 + i * Between, 8, .9f);
        // The bird looks at the opponent, and strikes twelve.
        foreach (var (thing, isBird) in ((string, bool)[])[("CuckooArm", false), ("CuckooBird", true)])
        {
            // The bird's way: over the fighter's bent back to the opponent's head.
            Waypoint Reach(int frame, float far, float hops = 0, Ease ease = Ease.Sine) =>
                isBird
                    ? new(frame, 0, Door + hops - far * .07f, Back + far, Ease: ease) { Turn = Vec(hops > 0 ? -14 : 4, 0, 0) }
                    : new(frame, 0, Door, Back, Ease: ease) { Turn = Vec(4, 0, 0), Stretch = Vec(1, 1, far) };
            // Reach keeps arm and bird joined, since both pass the same frames and eases. The arm
            // stays at the door and is stretched by far, while the bird travels that distance; a
            // pitch of 4 degrees lowers the arm's tip by about .07 a metre, the slope the bird
            // follows. A far of 5.05 puts the bird at z 2.95 and height 1.50. Only the bird uses
            // hops, to rise and tip back.
            action.Thing(
                thing,
                end + 16,
                [
                    Reach(opens, .3f),
                    Reach(first, 5.05f, ease: Ease.Strike),
                    Reach(first + 8, 4.7f),
                    Reach(first + 14, 4.7f, hops: .08f),
                    Reach(end - 8, 4.1f),
                    Reach(end, 5.15f, ease: Ease.Strike),
                    Reach(end + 16, .3f),
                ]
            );
        }
        // The two blows fall in the frames where Reach is farthest, 5.05 at first and 5.15 at end,
        // and Before and Last set their shares of power.
        action
            .Thud(opens, ArtCues.Lever)
            .Thud(first, ArtCues.Knock)
            .Blow(first, "DamageHF", power * Before, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Shake(first, 12, 1.3f)
            .Thud(first + 12, ArtCues.Whistle)
            .Thud(end - 8, ArtCues.Pop)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Bell)
            .Film(at, new("ParlourCamera", met), new("CuckooCamera", end + 2));
        return end;
    }

    /// <summary>Striped paper, a lamp's light, and a carpet as large as a ring.</summary>
    private static void Parlour(Prop prop)
    {
        const float Wall = 12,
            High = 12;
        // Takes u once round the circle from 0 to 1, beginning at +z, with away as the distance
        // from the room's middle.
        Vector3 Around(float u, float away, float up)
        {
            var (sin, cos) = MathF.SinCos(u * Turn);
            return Vec(sin * away, up, cos * away);
        }
        // A stripe is two of the 96 columns wide, so its edges fall on column edges. Panel and
        // rail stand .1 and .2 inside the wall to keep clear of its depth. The ceiling uses 1 - u
        // because plain u would make its faces point the opposite way from the wall's.
        prop.Surface(
                new(0x3E8A6A, 0x6AB88A, Shines: true),
                96,
                1,
                (u, v) => Around(u, Wall, v * High),
                static (u, _) => (int)(u * 48) % 2,
                line: 0
            )
            .Surface(new(0x8A4E34, 0xB87A4A, Shines: true), 96, 1, (u, v) => Around(u, Wall - .1f, v * 1.5f), static (_, v) => v, line: 0)
            .Surface(new(0xF0C88A, Shines: true), 96, 1, (u, v) => Around(u, Wall - .2f, 1.5f + v * .16f), line: 0)
            .Surface(new(0xF6E4C0, Shines: true), 48, 2, (u, v) => Around(1 - u, Wall * v, High), line: 0)
            .Floor(0xB06A3E, 0x8A4A30);
        uint[] rings = [0xF4D8A0, 0xC23A4A, 0xF4D8A0, 0x9A2A44, 0xE8A04A, 0xC23A4A];
        // Each disc is .85 smaller and .008 higher than the one before, from radius 5.6 down to
        // 1.35, so a band of each stays visible.
        for (var ring = 0; ring < rings.Length; ring++)
            prop.Ball(
                Vec(0, .03f + .008f * ring, 0),
                Vec(5.6f - ring * .85f, .014f, 5.6f - ring * .85f),
                new(rings[ring], Shines: true) { Light = Worlds.GroundLight },
                columns: 44,
                line: 0
            );
        // Relatives.
        for (var i = 0; i < 7; i++)
        {
            // Steps of 51 degrees spread seven pictures almost evenly, as 360 / 7 is about 51.4.
            // The heights repeat as 4.2, 5.3 and 6.4.
            var (turn, high) = (Euler(0, i * 51 + 24, 0), 4.2f + i % 3 * 1.1f);
            // Places a point in the picture's own directions, with before leading into the room,
            // and then turns it round the room. The rising values of before keep frame, ground,
            // body and face in that order.
            Vector3 Hung(float left, float up, float before) => Vector3.Transform(Vec(left, high + up, Wall - .2f - before), turn);
            prop.Box(Hung(0, 0, 0), Vec(1.05f, 1.3f, .08f), new(0xE8B04A, Shines: true), turn, line: 0)
                .Box(Hung(0, 0, .06f), Vec(.85f, 1.1f, .08f), new(0x4A3A5A, Shines: true), turn, line: 0)
                .Ball(Hung(0, -.9f, .12f), Vec(.62f, .62f, .07f), new(0x8A5AB0, Shines: true), turn, line: 0)
                .Ball(Hung(0, .1f, .14f), Vec(.36f, .52f, .07f), new(0xF3E9D8, Shines: true), turn, line: 0);
        }
    }

    /// <summary>A clock like a chalet, with its door above the fighter's head.</summary>
    private static void Clock(Prop prop)
    {
        prop.Box(Vec(0, 2.9f, 0), Vec(1.45f, 1.6f, .45f), 0xA85E34)
            .Plate(Vec(0, 4.3f, 0), Quaternion.Identity, [new(-1.45f, 0), new(1.45f, 0), new(0, 1.5f)], .45f, 0xA85E34)
            .Ball(Vec(0, 3.35f, .44f), Vec(1.02f, 1.02f, .10f), 0xE8A83E, columns: 36)
            .Ball(Vec(0, 3.35f, .50f), Vec(.88f, .88f, .08f), 0xFFF6DC, columns: 36, line: 0)
            .Box(Vec(0, Door, .42f), Vec(.46f, .42f, .06f), 0x2A1626)
            .Box(Vec(0, 1.25f, 0), Vec(1.7f, .12f, .7f), 0x7A3E28);
        for (var hour = 0; hour < 12; hour++)
        {
            // Clockwise from the top: hour 3 gives sin 1 and cos 0, a mark at x .72, and its turn
            // of -90 degrees lays it along the radius.
            var (sin, cos) = MathF.SinCos(hour * Turn / 12);
            prop.Box(Vec(sin * .72f, 3.35f + cos * .72f, .58f), Vec(.04f, .10f, .02f), 0x3A1E2A, Euler(0, 0, -hour * 30), line: 0);
        }
        foreach (var side in (float[])[-1, 1])
        {
            // The 46 degrees follow the gable, which rises 1.5 over 1.45. For the weights side
            // also changes the height: the chains end at .35 and .75, and each weight's top is .05
            // above its chain's end, so no gap shows.
            prop.Box(Vec(side * .95f, 5.0f, 0), Vec(1.35f, .13f, .75f), 0x4A7A3E, Euler(0, 0, side * -46))
                // Shutters that stand open.
                .Box(Vec(side * .66f, Door, .55f), Vec(.22f, .42f, .04f), 0xE0484E, Euler(0, side * -30, 0))
                .Rod(Vec(side * .8f, 1.2f, .2f), Vec(side * .8f, .55f + side * .2f, .2f), .02f, 0xFFC83D)
                .Turned(
                    0x6A4A2E,
                    Vec(side * .8f, .05f + side * .2f, .2f),
                    Quaternion.Identity,
                    [(0, 0), (.15f, .1f), (.17f, .3f), (.08f, .52f), (0, .55f)]
                );
            for (var leaf = 0; leaf < 4; leaf++)
                prop.Ball(
                    Vec(side * (1.25f + .12f * (leaf % 2)), 1.7f + leaf * .72f, .46f),
                    Vec(.30f, .14f, .08f),
                    leaf % 2 == 0 ? 0x5A9A4Au : 0x7AB85Au,
                    Euler(0, 0, side * (50 - leaf * 30))
                );
        }
    }

    /// <summary>Lazy tongs, one metre long, for stretching.</summary>
    private static void Arm(Prop prop)
    {
        // Each cross is two rods over one ninth of the length, so the whole runs from z 0 to 1.
        // Play relies on this, because its stretch is then the reach in metres. The cast to float
        // keeps the division from being cut to zero.
        const int Crosses = 9;
        for (var i = 0; i < Crosses; i++)
            foreach (var side in (float[])[-1, 1])
                prop.Rod(Vec(0, side * .17f, i / (float)Crosses), Vec(0, side * -.17f, (i + 1f) / Crosses), .03f, 0xD8DCE8);
    }

    private static void Bird(Prop prop)
    {
        // The bird looks along +z. Its beak is shaped upward and tipped 90 degrees forward, which
        // puts the tip .84 ahead of the origin; at a far of 5.05 that is about z 3.8.
        prop.Ball(Vec(0, 0, .05f), Vec(.36f, .36f, .46f), 0x3FA0E0)
            .Ball(Vec(0, -.10f, .16f), Vec(.29f, .27f, .38f), 0xFFE9B0, line: 0)
            .Ball(Vec(0, .30f, .32f), new Vector3(.27f), 0x3FA0E0)
            .Turned(0xFF9A2A, Vec(0, .27f, .54f), Euler(90, 0, 0), [(.10f, 0), (.08f, .10f), (0, .30f)], 12)
            .Ball(Vec(0, .62f, .24f), Vec(.05f, .16f, .07f), 0xE0484E, Euler(-20, 0, 0));
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * .16f, .37f, .50f), new Vector3(.085f), 0xFFFFFF, columns: 12)
                .Ball(Vec(side * .17f, .37f, .57f), new Vector3(.045f), 0x201A40, columns: 10, line: 0)
                .Ball(Vec(side * .40f, .04f, -.05f), Vec(.08f, .22f, .36f), 0x2A78C4, Euler(14, side * -16, 0));
    }
}
