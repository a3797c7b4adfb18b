/*
 * Stages a finishing move in which a wall slides up behind the opponent and a pebble then throws
 * them against it. Play writes the timetable: it sets props, blows, sounds and camera cuts on
 * frames counted from at and blow, while Body gives the fighter's own movement. Evening, Target
 * and Crack build shapes that Play asks for by the names listed in Things, so a name has to match
 * in both places. WallAt and Middle tie the wall, its rings, the crack and the dust to one spot,
 * and Ending picks up the camera where Play's film list stops.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;

namespace Vortan.Content.Finales;

/// <summary>The fighter pulls up a wall with a target on it, measures twice, and flicks a pebble.</summary>
public sealed class BringTheWall : Finale
{
    /// <summary>Where the flying opponent arrives.</summary>
    private const float WallAt = 6.9f,
        Middle = 2.3f;

    /// <summary>
    /// Body swings between this pose and nearer to make the beckoning gesture, so the two should
    /// differ in the arms alone.
    /// </summary>
    private static readonly Pose beckons = Stand with
    {
        Spine = Vec(-4, 0, 0),
        Head = Vec(-6, 0, 0),
        Expression = Expression.Serious,
        LeftArm = new(Vec(.56f, .34f, .40f), Vec(1, -.6f, 0), up, .1f),
        RightArm = new(Vec(.56f, .34f, .40f), Vec(1, -.6f, 0), up, .1f),
    };

    /// <summary>
    /// The hands come back from .40 to .14 in depth and rise from .34 to .44, which reads as a pull
    /// towards the chest. Spine, head and face are inherited from beckons.
    /// </summary>
    private static readonly Pose nearer = beckons with
    {
        LeftArm = new(Vec(.40f, .44f, .14f), Vec(1, -.6f, 0), up, .5f),
        RightArm = new(Vec(.40f, .44f, .14f), Vec(1, -.6f, 0), up, .5f),
    };

    /// <summary>A thumb, and one eye.</summary>
    private static readonly Pose measures = Stand with
    {
        Hips = Vec(0, -.08f, 0),
        Spine = Vec(6, 14, 6),
        Head = Vec(4, -8, 10),
        Expression = Expression.Wink,
        LeftArm = OnHip,
        RightArm = new(Vec(.34f, -.02f, .84f), Vec(.9f, -.8f, 0), inwards, .9f),
    };

    /// <summary>
    /// Built on measures, so the left hand stays on the hip and the head keeps its angle while the
    /// right hand shoots forward from .84 to .98.
    /// </summary>
    private static readonly Pose flicks = measures with
    {
        Hips = Vec(0, -.12f, .08f),
        Spine = Vec(8, 24, 0),
        Expression = Expression.Triumph,
        RightArm = new(Vec(.10f, -.10f, .98f), Vec(.8f, -1, 0), up, .7f, Points: 1),
    };

    /// <summary>
    /// TargetHitCamera starts at the very position where TargetCamera ends, (.9, 1.4, .6), so the
    /// handover between them does not jump. ThumbCamera's keys do not go through Metres, so their
    /// numbers can't be compared with those of the other films.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "WallCamera",
            // From behind the fighter: the wall comes nearer.
            [Metres(0, Vec(1.5f, 1.0f, -3.4f), Vec(0, 2.0f, 4), 58, 3), Metres(.85f, Vec(1.3f, .8f, -3.0f), Vec(0, 2.8f, 4), 62, -2)]
        ),
        (
            "ThumbCamera",
            [
                new(0, Vec(-.30f, .86f, 1.55f), Vec(-.06f, .82f, .1f), 44, -3),
                new(.7f, Vec(-.22f, .86f, 1.40f), Vec(-.06f, .84f, .1f), 42, 1),
            ]
        ),
        (
            "TargetCamera",
            [Metres(0, Vec(.9f, 1.5f, .5f), Vec(0, 1.9f, 5), 56, 3), Metres(.2f, Vec(.9f, 1.4f, .6f), Vec(0, 2.0f, 5), 58, -2)]
        ),
        (
            "TargetHitCamera",
            [Metres(0, Vec(.9f, 1.4f, .6f), Vec(0, 2.1f, 5), 60, -4), Metres(.75f, Vec(.6f, 1.2f, 1.2f), Vec(0, 1.9f, 6), 62, 2)]
        ),
    ];

    /// <summary>
    /// Play's last shot, TargetCamera, also stops at end + 2; move both together, or the handover
    /// gets a gap or an overlap.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("TargetHitCamera", end + 2);

    /// <summary>
    /// Play, Answer and Keepsake refer to these props by string, so a renamed entry has to be
    /// renamed there too.
    /// </summary>
    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("WallEvening", Evening),
        ("WallTarget", Target),
        ("WallPebble", static prop => prop.Ball(default, Vec(.13f, .10f, .15f), 0xFFE08A, roundness: .4f, columns: 12)),
        ("WallCrack", Crack),
        ("WallBrick", static prop => prop.Box(default, Vec(.24f, .11f, .14f), brick)),
    ];

    /// <summary>
    /// Shared by the wall's stones and the loose bricks, so that what breaks off matches what it
    /// came from.
    /// </summary>
    private static readonly Paint brick = new(0xF2DCB0, Shines: true) { Light = .7f };

    internal override (string Thing, float Metres) Keepsake => ("WallBrick", .34f);

    /// <summary>
    /// A pose listed twice in a row with Ease.Linear is a hold. The three visits to nearer go with
    /// the wall's three steps in Play, and the flick is reached after 1.71 of the total 3.15. The
    /// changed head and spine on the second measuring tilt the fighter to the other side.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            beckons,
            (.16f, nearer, Ease.Sine),
            (.16f, beckons, Ease.Sine),
            (.16f, nearer, Ease.Sine),
            (.16f, beckons, Ease.Sine),
            (.14f, nearer, Ease.Sine),
            (.18f, measures, Ease.Sine),
            (.26f, measures, Ease.Linear),
            (.12f, measures with { Head = Vec(4, -8, -6), Spine = Vec(8, 14, -4) }, Ease.Sine),
            (.30f, measures with { Head = Vec(4, -8, -6), Spine = Vec(8, 14, -4) }, Ease.Linear),
            (.07f, flicks, Ease.Strike),
            (1.10f, flicks, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The wall's approach counts from at and ends at at + 48, while the measuring sound and the
    /// pebbles count from blow. The scene therefore keeps its order only if blow comes well after
    /// at + 48; the sound at blow - 26 already needs at + 74.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // With blow at 100, the test pebble flies from 104 to 114 and the real one from 120 to
        // 132. The opponent meets the wall at end + 16, which is 148: recoil, crack, dust and
        // loose bricks all start there and must move together.
        var (knocks, end) = (blow + 14, blow + 32);
        action
            .Thing("WallEvening", end + Over, [new(at, 0, 0, 2)], isSky: true)
            .Thing(
                "WallTarget",
                end + Over,
                // The wall moves one step each time the fighter beckons.
                [
                    new(at, 0, 0, 16),
                    new(at + 12, 0, 0, 13, Ease: Ease.Strike),
                    new(at + 20, 0, 0, 13),
                    new(at + 30, 0, 0, 9.8f, Ease: Ease.Strike),
                    new(at + 38, 0, 0, 9.8f),
                    new(at + 48, 0, 0, WallAt, Ease: Ease.Strike),
                    new(end + 16, 0, 0, WallAt),
                    new(end + 20, 0, 0, WallAt + .16f, Ease: Ease.Strike) { Turn = Vec(1.5f, 0, 0) },
                    new(end + Over, 0, 0, WallAt),
                ]
            )
            .Thud(at + 4, ArtCues.Stone)
            .Thud(at + 22, ArtCues.Stone)
            .Thud(at + 40, ArtCues.Stone)
            .Shake(at + 4, 50, .8f)
            .Thud(at + 48, CommonCues.WallBreak)
            .Thud(blow - 26, ArtCues.Ding)
            // A small pebble to test, then the real one.
            .Thing("WallPebble", knocks, Flies(blow + 4, knocks, 1.1f))
            .Blow(knocks, "DamageHF", power * Before, "Hit_Light", CommonCues.HitMedium, Calls.Hurt)
            .Thud(knocks, ArtCues.Knock)
            .Thing("WallPebble", end, Flies(end - 12, end, 1.5f))
            .Thud(blow, ArtCues.Pop)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Heavy", CommonCues.HitHeavy, Calls.Fall)
            .Thing(
                "WallCrack",
                end + Over,
                [new(end + 16, 0, Middle, WallAt - .22f, .3f), new(end + 20, 0, Middle, WallAt - .22f, Ease: Ease.Strike)]
            )
            .Thud(end + 16, ArtCues.Stamp)
            .Shake(end + 16, 18, 1.9f)
            .Effect(end + 16, end + 17, "Puff_FFF0D0")
            .Offset(0, Middle, WallAt - .6f)
            .Film(at, new("WallCamera", at + 54), new("ThumbCamera", blow + 4, Alone: true), new("TargetCamera", end + 2));
        // Five bricks burst from the wall at the moment of impact, swing out sideways and drop to
        // the floor in front of it.
        for (var i = 0; i < 5; i++)
        {
            // Sides alternate and heights cycle through 2.9, 3.4 and 3.9, so brick 4 starts on the
            // right at 3.4. The unequal 1.5 and -1.4 keep the two sides from mirroring each other.
            var (side, high) = (i % 2 == 0 ? 1.5f : -1.4f, 2.9f + i % 3 * .5f);
            action.Thing(
                "WallBrick",
                end + Over,
                [
                    new(end + 16, side * .6f, high, WallAt - .3f, .6f),
                    new(end + 22, side * 1.0f, high + .3f, WallAt - .8f, 1, Ease.Strike) { Turn = Vec(i * 40, i * 60, 0) },
                    new(end + Over, side * 1.5f, .1f, WallAt - 1.5f, 1, Ease.Fall) { Turn = Vec(i * 90, i * 130, 60) },
                ]
            );
        }
        // The frame of the heavy blow, not of the impact on the wall 16 frames later.
        return end;

        // Both pebbles take the same path, from beside the fighter's hand to just short of the
        // opponent; the caller sets timing and size alone.
        static Waypoint[] Flies(int from, int to, float size) =>
            [new(from, -.2f, 1.5f, 1.4f, size), new(to, 0, 1.35f, Apart - .1f, size, Ease.Linear) { Turn = Vec(400, 0, 0) }];
    }

    internal override void Answer(ActionBuilder action, int blow) => Drop(action, "WallBrick", blow);

    /// <summary>A crimson evening on a building site.</summary>
    private static void Evening(Prop prop)
    {
        prop.Sky(0xFF8A5A, 0x8A1E5E, .55f).Floor(0x6A2A5A, 0xB04A5E).Paved(0x521E4C).Hills(0xB04A5E, 0x7A2458, 0xB83A60, 1.3f);
        // Half sizes of 2.3, 2.3 and .2 make a flat disc that faces the fighters.
        prop.Ball(Vec(-6, 4.6f, 13.5f), Vec(2.3f, 2.3f, .2f), new(0xFFE08A, Shines: true), columns: 32, line: 0);
        // Two clouds hang ahead and two behind, because ThumbCamera looks back past the fighter
        // while the other films look towards the wall.
        foreach (var (x, y, z) in ((float, float, float)[])[(6, 7, 11), (-7, 9, 9), (7, 8, -11), (-6, 7, -11)])
            prop.Ball(Vec(x, y, z), Vec(3, .3f, .8f), new(0xFFB87A, Shines: true), columns: 14, line: 0);
    }

    /// <summary>The fighter's best stones, with the rings of a target.</summary>
    private static void Target(Prop prop)
    {
        // The spacing of the stones. Their half sizes are taken from it less .015, which leaves a
        // joint of .03 between neighbours.
        const float Tall = .62f,
            Wide = 1.15f;
        Paint other = new(0xE0C08A, Shines: true) { Light = .7f };
        for (var row = 0; row < 13; row++)
        for (var i = -4; i <= 4; i++)
        {
            // The top row keeps the even places alone, five stones with gaps between them, which
            // gives the wall its battlements.
            if (row == 12 && i % 2 != 0)
                continue;
            // Odd rows shift by half a stone so that the joints don't line up. The colour test
            // moves sideways from row to row: row 0 has the other paint at -4, 0 and 4, row 1 at
            // -3 and 1. A negative remainder does no harm, as it is compared with zero.
            prop.Ball(
                Vec((i + row % 2 * .5f) * Wide, (row + .5f) * Tall, 0),
                Vec(Wide / 2 - .015f, Tall / 2 - .015f, .30f),
                (i * 3 + row * 5) % 4 == 0 ? other : brick,
                roundness: .08f,
                columns: 8
            );
        }
        uint[] rings = [0xE8384A, 0xFFFFFF, 0xE8384A, 0xFFFFFF, 0xE8384A];
        // Radii shrink from 1.9 to .3, and each smaller disc sits .012 nearer to the fighter; at
        // equal depth the discs would fight for the same pixels.
        for (var ring = 0; ring < rings.Length; ring++)
            prop.Ball(
                Vec(0, Middle, -.30f - ring * .012f),
                Vec(1.9f - ring * .40f, 1.9f - ring * .40f, .02f),
                new(rings[ring], Shines: true) { Light = .7f },
                columns: 40,
                line: 0
            );
    }

    /// <summary>
    /// Play sets this .22 in front of the wall and the plates add .18, so at a size of 1 they lie
    /// at 6.50, just before the innermost ring's face at about 6.53.
    /// </summary>
    private static void Crack(Prop prop)
    {
        for (var i = 0; i < 9; i++)
        {
            // Odd arms turn 9 degrees further, giving 0, 49, 80, 129 and so on, so the star looks
            // broken rather than regular.
            var turn = Euler(0, 0, i * 40 + i % 2 * 9);
            // Lengths cycle through 1.3, 1.8 and 2.3; the longest run past the outer ring's radius
            // of 1.9.
            var far = 1.3f + i % 3 * .5f;
            prop.Plate(
                Vec(0, 0, -.18f),
                turn,
                [
                    new(-.05f, 0),
                    new(.05f, 0),
                    new(.01f, far * .5f),
                    new(.09f, far * .55f),
                    new(.02f, far),
                    new(-.01f, far * .62f),
                    new(-.08f, far * .5f),
                ],
                .01f,
                new(0x8A4A4A, Shines: true),
                line: 0
            );
        }
    }
}
