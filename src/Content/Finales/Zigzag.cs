/*
 * Plays a finale in which the runner is hidden from the blow's frame until she arrives, while
 * strips of light draw her way. Play picks the short or the long way, lays a strip along each leg,
 * spreads light blows over the legs from the third on, and ends with a heavy one 22 frames after
 * the arrival. Films and Things hold the cameras and the strip, which Play and Ending ask for by
 * name, so the names have to agree.
 */
using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Finales.Shapes;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>She runs so fast that only her zigzag track is visible, through the opponent.</summary>
public sealed class Zigzag : Finale
{
    private static readonly Paint light = new(0xFFD21A, Shines: true),
        core = new(0xFFFFFF, Shines: true);

    /// <summary>Corners of her way in metres: to her left, and ahead.</summary>
    private static readonly Vector2[] across =
    [
        new(0, .3f),
        new(1.5f, 1.3f),
        new(-1.7f, 2.3f),
        new(1.9f, 3.3f),
        new(-1.8f, 4.2f),
        new(1.5f, 5.1f),
        new(-.2f, 3.8f),
    ];

    /// <summary>The same, and once round the harbour.</summary>
    private static readonly Vector2[] around =
    [
        .. across[..^1],
        .. Enumerable
            .Range(0, 9)
            .Select(static i =>
            {
                // Nine points for eight steps: the last equals the first, which closes the circle.
                // It begins at (1.49, 4.98), next to the corner (1.5, 5.1) before it. Static
                // fields are set in the order of the text, so across has to stay above this one.
                var (sin, cos) = MathF.SinCos(i * Turn / 8 + .9f);
                return new Vector2(sin * 1.9f, 3.8f + cos * 1.9f);
            }),
        across[^1],
    ];

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "ZigzagCamera",
            // As gulls see it.
            [
                Metres(0, Vec(.2f, 3.8f, -2.2f), Vec(0, .2f, 2.2f), 66, 8),
                Metres(.60f, Vec(-.2f, 4.0f, -1.9f), Vec(0, .2f, 2.4f), 66, -6, Ease.Linear),
            ]
        ),
        (
            "ArrivedCamera",
            [Metres(0, Vec(2.7f, .8f, 3.4f), Vec(0, .85f, .65f), 52, 3), Metres(.60f, Vec(2.5f, .8f, 3.3f), Vec(0, .9f, .65f), 50)]
        ),
        (
            "SentCamera",
            // From behind her, after the flying opponent.
            [Metres(0, Vec(-.9f, 1.8f, -2.5f), Vec(0, .9f, 3.0f), 54), Metres(.70f, Vec(-.9f, 1.8f, -2.6f), Vec(0, .9f, 3.2f), 54)]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        // One metre long and wide, from its beginning to +z.
        ("LightPath", Path),
    ];

    /// <summary>
    /// Begins in the frame in which Play's ArrivedCamera stops, so the shots join without a gap.
    /// </summary>
    internal override (string Film, int From) Ending(int end) => ("SentCamera", end + 2);

    /// <summary>
    /// The turn by 90 degrees lays the outline's length along +z. The narrower white core lies .03
    /// m higher, or the yellow would hide it.
    /// </summary>
    private static void Path(Prop prop) =>
        prop.Plate(Vec(0, .02f, 0), Euler(90, 0, 0), Bolt(.20f), .01f, light, line: 0)
            .Plate(Vec(0, .05f, 0), Euler(90, 0, 0), Bolt(.09f), .01f, core, line: 0);

    /// <summary>Pointed at both ends.</summary>
    private static Vector2[] Bolt(float half) =>
        [new(0, -.06f), new(half, .12f), new(half * .8f, .9f), new(0, 1.06f), new(-half * .8f, .9f), new(-half, .12f)];

    /// <summary>
    /// The numbers are durations, not points in time. Repeating a pose with Ease.Linear holds it.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            RunStride,
            (.10f, RunPassing, Ease.Linear),
            (.07f, Dash, Ease.Strike),
            // She stands there when she is visible again.
            (.40f, Dash, Ease.Linear),
            (.10f, Signal, Ease.Sine),
            (1.06f, Signal, Ease.Linear),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // The short way has 6 legs of 5 frames, 30 in all; the long one 15 legs of 3 frames, 45 in
        // all.
        var way = isGreatest ? around : across;
        var (legs, leg) = (way.Length - 1, isGreatest ? 3 : 5);
        var arrived = blow + legs * leg;
        // Later, the opponent would have turned around.
        var end = arrived + 22;
        action
            .Script(blow, arrived, new HideCharacter())
            .Script(at, end + 39, new HomingCut())
            .Effect(blow, blow + 1, "Vanish", Node.b_C_Chest)
            .Sound(blow, FighterCues.VanishStep);
        for (var i = 0; i < legs; i++)
        {
            // Y of a corner is the way ahead and becomes z, hence the order in Atan2. The first
            // leg, (1.5, 1), gives 56 degrees and a length of 1.8 m. As the strip is one metre
            // long, its stretch is that length, kept above 0.
            var (from, start, towards) = (blow + i * leg, way[i], way[i + 1] - way[i]);
            var turn = Vec(0, MathF.Atan2(towards.X, towards.Y) / Degree, 0);
            Waypoint At(int frame, float length, float width) =>
                new(frame, start.X, 0, start.Y, Ease: Ease.Linear) { Turn = turn, Stretch = Vec(width, 1, MathF.Max(length, .01f)) };
            // A strip grows during its own leg and then waits, so the whole track is visible at
            // the arrival. All of them narrow away together by arrived + 9.
            action
                .Thing(
                    "LightPath",
                    arrived + 9,
                    [
                        At(from, 0, 1.5f),
                        At(from + leg, towards.Length(), 1.5f),
                        At(arrived + 2, towards.Length(), 1.2f),
                        At(arrived + 9, towards.Length(), .01f),
                    ]
                )
                .Sound(from, i % 2 == 0 ? FighterCues.Dash : FighterCues.DashBack);
            // The first two legs only lead up to the opponent. The other 4 or 13 share power *
            // Before equally, so the longer way adds blows but no damage. On the short way they
            // fall at blow + 13, 18, 23 and 28.
            if (i >= 2)
                action.Blow(
                    from + 3,
                    i % 2 == 0 ? "DamageHL" : "DamageHR",
                    power * Before / (legs - 2),
                    "Hit_Energy",
                    CommonCues.HitLight,
                    Calls.Hurt
                );
        }
        action
            .Blow(end, "DamageBlowFar", power * Last, "Blast", CommonCues.HitHeavy, Calls.Fall)
            .Thud(arrived + 4, ArtCues.Whistle)
            .Sound(end, FighterCues.Clash)
            .Shake(end, 26, 1.6f)
            .WhenHit(
                at,
                end + 2,
                show => show.Camera("ZigzagCamera", at, arrived).Camera("ArrivedCamera", arrived, end + 2).Behind(arrived, end - 1, 1.3f)
            );
        return end;
    }

    /// <summary>
    /// The effect starts one frame before the character is hidden, and the hiding ends 4 frames
    /// ahead of the blow.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) =>
        action.Script(9, blow - 4, new HideCharacter()).Effect(8, 9, "Vanish", Node.b_C_Chest).Sound(8, FighterCues.VanishStep);
}
