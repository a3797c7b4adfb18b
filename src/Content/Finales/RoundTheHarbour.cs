/*
 * Stages a finishing attack in which the fighter vanishes into a streak that circles the opponent,
 * and a ferry then runs into them. Play hides the fighter for three laps of 20 frames, strikes
 * once in each, brings the ferry past behind her and then in from the side, and returns the frame
 * of the collision. Laps and Lap set the pace both there and in Body, which moves her in seconds.
 * Basin, Streak and Ferry build the shapes that Play calls up by the names in Things.
 */
using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>She runs three times round the harbour. The ferry racing her can't stop.</summary>
public sealed class RoundTheHarbour : Finale
{
    /// <summary>
    /// Lap is in frames, at 60 to the second, so the three laps take exactly one second. Play and
    /// Body both work from these two, which keeps the dash as long as the streak.
    /// </summary>
    private const int Laps = 3,
        Lap = 20;

    /// <summary>First, as always.</summary>
    private static readonly Pose breathes = Stand with
    {
        Hips = Vec(0, -.10f, -.08f),
        Pelvis = Vec(18, 0, 0),
        Spine = Vec(18, 0, 0),
        Head = Vec(-2, 0, 6),
        Expression = Expression.Joy,
        LeftArm = new(Vec(.14f, -.76f, .50f), Vec(1, .1f, -.2f), down, .4f),
        RightArm = new(Vec(.14f, -.76f, .50f), Vec(1, .1f, -.2f), down, .4f),
        LeftLeg = new(Vec(.26f, 0, .06f), Vec(.5f, 0, 1), 24),
        RightLeg = new(Vec(.26f, 0, -.04f), Vec(.5f, 0, 1), 24),
    };

    /// <summary>
    /// The ferry shot's .37 s is the 22 frames from turns to end, so its second key falls on the
    /// collision.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "HarbourLapsCamera",
            [
                Metres(0, Vec(1.0f, 2.7f, -.3f), Vec(.1f, 1.1f, 3.8f), 66, 5),
                Metres(1.2f, Vec(.7f, 2.9f, -.3f), Vec(.1f, 1.1f, 3.8f), 64, -4),
            ]
        ),
        (
            "HarbourFerryCamera",
            [
                Metres(0, Vec(-2.9f, .7f, .4f), Vec(1.0f, 1.8f, 4.0f), 68, -5),
                Metres(.37f, Vec(-2.9f, .7f, .4f), Vec(.8f, 1.8f, 4.0f), 68, 3),
                Metres(.7f, Vec(-2.8f, .9f, .5f), Vec(.6f, 1.8f, 4.6f), 66),
            ]
        ),
        Beat,
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [("HarbourBasin", Basin), ("HarbourStreak", Streak), ("HarbourFerry", Ferry)];

    /// <summary>
    /// The ferry shot in Play also stops at end + 2, so this continues the same camera without a
    /// cut.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("HarbourFerryCamera", end + 2);

    internal override (string Thing, float Metres) Keepsake => ("HarbourFerry", .9f);

    /// <summary>
    /// Dividing by 60f turns frames into seconds and keeps the fraction. After the laps she
    /// breathes for .08 + .22 s, or 18 frames, and is surprised well before the ferry turns at 30.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            RunStride,
            (.12f, RunPassing, Ease.Linear),
            (.07f, Dash, Ease.Strike),
            (Laps * Lap / 60f, Dash, Ease.Linear),
            (.08f, breathes, Ease.Sine),
            (.22f, breathes, Ease.Linear),
            (.10f, Surprised, Ease.Sine),
            (.90f, Surprised, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const float Large = .78f;
        // With blow at 100 the laps end at 160, the ferry turns at 190 and hits at 212.
        var arrived = blow + Laps * Lap;
        var (turns, end) = (arrived + 30, arrived + 52);
        // The streak stands in for the hidden fighter. Its linear 1080 degrees make one round
        // every 20 frames, in time with the lap blows, and the last 60 are slower as it shrinks
        // away. The ferry is placed twice: the first ends at turns, on the very frame where the
        // second begins and the camera changes, so the jump is not seen and there is never more
        // than one. Its run to end is linear so that it hits at full speed, and then it rolls back
        // a little.
        action
            .Thing("HarbourBasin", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Script(blow, arrived, new HideCharacter())
            .Effect(blow, blow + 1, "Vanish", Node.b_C_Chest)
            .Sound(blow, FighterCues.VanishStep)
            .Thing(
                "HarbourStreak",
                arrived + 6,
                [
                    new(blow, 0, 0, Apart, .6f),
                    new(arrived, 0, 0, Apart, Ease: Ease.Linear) { Turn = Vec(0, Laps * 360, 0) },
                    new(arrived + 6, 0, 0, Apart, .2f) { Turn = Vec(0, Laps * 360 + 60, 0) },
                ]
            )
            // The ferry comes round behind her, up the quay, and stops at the opponent.
            .Thing(
                "HarbourFerry",
                turns,
                [
                    new(arrived, -9, -.5f, -8) { Turn = Vec(-3, 90, 5) },
                    new(turns, 4, -.5f, -8, Ease: Ease.Linear) { Turn = Vec(-6, 90, -4) },
                ]
            )
            .Thing(
                "HarbourFerry",
                end + Over,
                [
                    new(turns, 7.5f, -.3f, Apart + .2f, Large) { Turn = Vec(-4, -90, 0) },
                    new(end, .6f, .1f, Apart + .2f, Large, Ease.Linear) { Turn = Vec(-9, -90, 0) },
                    new(end + 12, .85f, 0, Apart + .2f, Large) { Turn = Vec(3, -90, 4) },
                    new(end + Over, .95f, 0, Apart + .2f, Large) { Turn = Vec(0, -90, 0) },
                ]
            )
            .Thud(arrived + 6, ArtCues.Whistle)
            .Thud(end - 8, ArtCues.Splash)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Thud(end, ArtCues.Bell)
            .Shake(end, 30, 2)
            .Film(at, new("HarbourLapsCamera", arrived), new(Beat.Name, turns, Alone: true), new("HarbourFerryCamera", end + 2));
        // The blows land at blow + 12, 32 and 52, before she reappears at blow + 60, each 8 frames
        // after its dash sound. Left and right hit reactions alternate, and power * Before is
        // divided by Laps so that the number of laps doesn't change the total.
        for (var i = 0; i < Laps; i++)
            action
                .Blow(
                    blow + 12 + i * Lap,
                    i % 2 == 0 ? "DamageHL" : "DamageHR",
                    power * Before / Laps,
                    "Hit_Light",
                    CommonCues.HitLight,
                    Calls.Hurt
                )
                .Sound(blow + 4 + i * Lap, i % 2 == 0 ? FighterCues.Dash : FighterCues.DashBack);
        return end;
    }

    /// <summary>A round quay in the middle of everything that floats.</summary>
    private static void Basin(Prop prop)
    {
        Paint stone = new(0xE0AE78, Shines: true) { Light = Worlds.GroundLight },
            white = new(0xFFFFFF, Shines: true),
            red = new(0xF0584A, Shines: true),
            wood = new(0x9A5A3A, Shines: true);
        prop.Sky(0xFFF2B8, 0x2A9AF0, .6f)
            .Water(0x12A0A8, 0x8AF4E0)
            .Town(new(0xFFF4DC, 0xF0704A, 0x4A90C0), away: 14)
            .Ball(Vec(0, .02f, 1.2f), Vec(5.4f, .05f, 5.4f), stone, columns: 40, line: 0);
        // Nine boats stand in a ring of radius 11. Hulls and sails turn by different steps, 50 and
        // 40 degrees, so that no boat is a plain copy of its neighbour. The sail reaches from 1.3
        // to 4.1 and so stays below the top of its mast at 4.2.
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * Turn / 9 + .35f);
            var at = Vec(sin * 11, 0, cos * 11);
            prop.Ball(at + Vec(0, .3f, 0), Vec(1.2f, .5f, .6f), wood, Euler(0, i * 50, 0), roundness: .7f, line: 0)
                .Rod(at, at + Vec(0, 4.2f, 0), .06f, wood, line: 0)
                .Plate(
                    at + Vec(0, 2.5f, 0),
                    Euler(0, i * 40, 0),
                    [new(-.9f, -1.2f), new(1.1f, -1.2f), new(0, 1.6f)],
                    .02f,
                    i % 2 == 0 ? white : red,
                    line: 0
                );
        }
        // A tower of five sections. The top radius of each is the bottom radius of the next, .91
        // after the first, so the taper has no ledges. Change .09 and .91 together.
        for (var i = 0; i < 5; i++)
            prop.Turned(
                i % 2 == 0 ? red : white,
                Vec(-4.5f, i * 1.3f, 12.5f),
                Quaternion.Identity,
                [(1.0f - i * .09f, 0), (.91f - i * .09f, 1.3f)],
                16,
                line: 0
            );
        // The tower ends at 6.5, so a lamp of radius .7 centred at 7 sinks slightly into it and
        // leaves no gap.
        prop.Ball(Vec(-4.5f, 7, 12.5f), new Vector3(.7f), new(0xFFE060, Shines: true), columns: 16, line: 0);
    }

    /// <summary>What is visible of her: most of a circle, and the spray.</summary>
    private static void Streak(Prop prop)
    {
        // Being const, it can be read inside the static lambda below, which may not capture a
        // local variable.
        const float Round = 1.8f;
        prop.Surface(
            new(0xFFE24A, 0xFF5A1A, Shines: true),
            60,
            2,
            static (u, v) =>
            {
                // 4.4 radians is about 252 degrees; the open rest shows which way the streak runs.
                var (sin, cos) = MathF.SinCos(u * 4.4f);
                // The band grows slowly from nothing to about .79 high at u = .875, where the two
                // terms of Min meet, then closes quickly. That gives a long thin tail and a blunt
                // head.
                return Vec(sin, 0, cos) * Round + Vec(0, .55f + (v - .5f) * .9f * MathF.Min(u, (1 - u) * 7), 0);
            },
            static (u, _) => u,
            line: 0
        );
        // The drops lie .2 outside the band and grow from .04 to .16 towards its head. The last is
        // at 4.05 radians, so the spray ends before the band does.
        for (var i = 0; i < 16; i++)
        {
            var (sin, cos) = MathF.SinCos(i * .27f);
            prop.Ball(
                Vec(sin, 0, cos) * (Round + .2f) + Vec(0, .12f, 0),
                new Vector3(.04f + .008f * i),
                new(0x9AF0F6, Shines: true),
                columns: 12,
                line: 0
            );
        }
    }

    /// <summary>Its stem stands at the origin, and it has seen what is coming.</summary>
    private static void Ferry(Prop prop)
    {
        // The static functions and lambdas below can read these two only because they are
        // constants.
        const float Long = 7,
            Deck = 2.1f;
        Paint hull = new(0xF0503E, Shines: true) { Light = .4f },
            white = new(0xFFFFFF),
            yellow = new(0xFFC82E),
            dark = new(0x2A2A5E);
        // In all three functions u runs from 0 at the stern to 1 at the stem. The half width stays
        // near 1.45 for most of the length and closes to 0. Max keeps a rounding error near u = 1
        // from giving the root of a negative number.
        static float Half(float u) => 1.45f * MathF.Sqrt(MathF.Max(0, 1 - u * u * u));
        static float High(float u) => Deck + .9f * u * u * u;
        // The hull lies behind the origin, from -7 to 0, and the stem leans forward with height:
        // at the top, 3.0, it is 1.0 ahead of its foot. The white rod follows that same line, so
        // change them together.
        static float Front(float u, float high) => (u - 1) * Long + .7f * u * u * high / Deck;
        prop.Surface(
                hull,
                30,
                20,
                static (v, u) =>
                {
                    // The lambda takes v, across the hull, before u, along it. This angle goes
                    // from one rail under the keel to the other.
                    var (sin, cos) = MathF.SinCos((v - .5f) * Pi);
                    // The height is 0 at the keel and the deck's height at both rails. Max matters
                    // there: a cosine rounded just below zero, raised to .7, would not be a number
                    // and would tear the mesh.
                    var high = High(u) * (1 - MathF.Pow(MathF.Max(0, cos), .7f));
                    return Vec(sin * Half(u), high, Front(u, high));
                }
            )
            .Surface(white, 4, 20, static (v, u) => Vec((1 - v * 2) * Half(u), High(u) - .04f, Front(u, High(u))))
            .Rod(Vec(0, 0, .02f), Vec(0, Deck + .95f, 1.02f), .10f, white)
            .Box(Vec(0, Deck + .7f, -3.6f), Vec(.95f, .75f, 1.7f), white)
            .Box(Vec(0, Deck + 1.7f, -3.0f), Vec(.75f, .4f, .8f), white)
            .Box(Vec(0, Deck + 1.75f, -2.2f), Vec(.6f, .18f, .05f), dark, line: 0)
            .Turned(
                yellow,
                Vec(0, Deck + 1.9f, -4.2f),
                Quaternion.Identity,
                [(.36f, 0), (.36f, 1.5f), (.42f, 1.55f), (.42f, 1.9f), (.2f, 1.9f)],
                18
            );
        // Each side gets a round cover just outside the hull's 1.45 and an eye on the bow. The
        // dark pupil sits further forward and outward than the white, and both have the same turn,
        // so it lies on the surface instead of inside.
        foreach (var side in (float[])[-1, 1])
            prop.Ball(Vec(side * 1.5f, 1.3f, -3.4f), Vec(.25f, 1.15f, 1.15f), yellow)
                .Ball(Vec(side * .72f, 2.05f, -.45f), Vec(.16f, .36f, .34f), white, Euler(0, side * -38, 0))
                .Ball(Vec(side * .86f, 2.0f, -.28f), Vec(.09f, .17f, .16f), dark, Euler(0, side * -38, 0), line: 0);
    }
}
