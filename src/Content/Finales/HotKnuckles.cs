/*
 * Throws a row of giant fists, two or, for the greatest form, four, and then a larger one that
 * ends the move. Play spaces them in frames and sends each through Strike, which flies one
 * GiantFist from the fighter to the opponent; Answer uses Strike for a single fist. Body does not
 * learn which form is played, so the fighter bows, punches once and apologises again however many
 * fists fly.
 */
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

/// <summary>The fighter apologises in advance, then hits with a glowing fist as large as a cart.</summary>
public sealed class HotKnuckles : Finale
{
    private static readonly Paint skin = new(0xFF7A34, 0xFFC04A),
        between = new(0xB02838),
        glow = new(0xFFE27A, 0xFFFFFF, Shines: true),
        cuff = new(0x57D6C2);

    /// <summary>
    /// Both arms have the same numbers, and the negative x brings each hand inwards to the other.
    /// Body also uses Sorry with a capital, which is another pose and comes after the punch.
    /// </summary>
    private static readonly Pose sorry = Bow with
    {
        Head = Vec(26, 0, 0),
        LeftArm = new(Vec(-.20f, -.30f, .50f), Vec(1, -.7f, -.1f), inwards, .05f),
        RightArm = new(Vec(-.20f, -.30f, .50f), Vec(1, -.7f, -.1f), inwards, .05f),
    };

    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "SorryCamera",
            [new(0, Vec(1.35f, .50f, 1.05f), Vec(0, .60f, .12f), 44, 2), new(.60f, Vec(1.15f, .50f, 1.10f), Vec(0, .62f, .12f), 43)]
        ),
        (
            "FistCamera",
            // Past the opponent at the fist.
            [
                Metres(0, Vec(1.7f, 1.5f, 6.6f), Vec(.25f, 1.15f, 2.6f), 50, -5),
                Metres(.20f, Vec(1.8f, 1.0f, 6.7f), Vec(.25f, 1.2f, 2.8f), 52, -2, Ease.Strike),
                Metres(.60f, Vec(1.9f, 1.0f, 6.6f), Vec(.25f, 1.2f, 2.9f), 52),
            ]
        ),
    ];

    internal override IReadOnlyList<(string Name, Action<Prop> Build)> Things { get; } =
    [
        ("GiantFist", Fist),
        (
            "EmberField",
            static prop =>
                prop.Sky(0xFF8A3A, 0x3A0E34, .45f)
                    .Floor(0x4A1A38, 0xC0502E)
                    .Paved(0xFFA83A)
                    .Hills(0xFF9A4A, 0x5A1A38, 0x9A3238, 2.2f)
                    .Stars(40, 0xFFB04A)
        ),
    ];

    /// <summary>A metre wide, knuckles ahead, and they glow.</summary>
    private static void Fist(Prop prop)
    {
        // The second ball lies behind the fingers in a darker paint, and it shows through the
        // slits between them.
        prop.Ball(Vec(0, .02f, -.16f), Vec(.46f, .36f, .42f), skin, roundness: .5f)
            .Ball(Vec(0, -.02f, .16f), Vec(.42f, .30f, .22f), between, roundness: .4f);
        for (var finger = 0; finger < 4; finger++)
        {
            // The fingers stand at .36, .12, -.12 and -.36. Each is .216 wide at a distance of
            // .24, which leaves slits of .024. The outer two are a tenth shorter.
            var (left, tall) = (.36f - .24f * finger, finger is 0 or 3 ? .9f : 1);
            prop.Ball(Vec(left, .20f, .16f), Vec(.108f, .15f * tall, .26f), skin, roundness: .55f)
                .Ball(Vec(left, -.02f, .36f), Vec(.106f, .27f * tall, .13f), skin, roundness: .55f)
                .Ball(Vec(left, .27f * tall, .38f), Vec(.082f, .085f, .085f), glow);
        }
        prop.Ball(Vec(.16f, -.27f, .42f), Vec(.34f, .11f, .12f), skin, Euler(0, -10, 16), roundness: .7f)
            .Ball(Vec(0, .02f, -.66f), Vec(.40f, .34f, .16f), cuff, roundness: .4f);
    }

    internal override (string Thing, float Metres) Keepsake => ("GiantFist", .36f);

    /// <summary>
    /// The punch is reached after .16 + .26 + .16 + .08 = .66 and then held for .70 while the fists
    /// fly.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Stand with
            {
                Expression = Expression.Sad,
            },
            (.16f, sorry, Ease.Sine),
            (.26f, sorry, Ease.Linear),
            (.16f, PunchWindUp, Ease.Sine),
            (.08f, Punch, Ease.Strike),
            (.70f, Punch, Ease.Linear),
            (.20f, Sorry, Ease.Sine),
            (.50f, Sorry, Ease.Linear),
            (.24f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        // Left, right, and once more with full force.
        var before = isGreatest ? 4 : 2;
        // Each small fist takes 9 frames, then come 6 frames of rest and 14 for the large one. The
        // last blow so falls at blow + 38, or at blow + 56 for the greatest form.
        var end = blow + before * 9 + 20;
        for (var i = 0; i < before; i++)
        {
            // One fist starts on the frame where the one before it lands, so the row has no pause.
            var (from, side) = (blow + i * 9, i % 2 == 0 ? -1 : 1);
            Strike(action, from, from + 9, side * 1.5f, 1.0f);
            // Divided by the number of small fists: two or four of them together spend the same
            // power * Before, and the greatest form gains no power from its longer row.
            action
                .Blow(from + 9, side < 0 ? "DamageHL" : "DamageHR", power * Before / before, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt)
                .Sound(from, FighterCues.StrikeHeavy);
        }
        // Its side is 0, so it comes straight on, without the tilt that Strike gives to the
        // others.
        Strike(action, end - 14, end, 0, isGreatest ? 2.8f : 2.3f);
        if (isGreatest)
            action.Thing("EmberField", end + Over, [new(at, 0, 0, 2)], isSky: true);
        // The ball of light stays on the hand until blow, when the first fist starts. SorryCamera
        // gives way to FistCamera at blow - 4, so the cut is over before that. The slow stretch
        // from end - 4 to end + 1 lies round the last blow.
        action
            .Effect(at + 8, blow, "Ball", Node.h_R_Middle1, attached: true)
            .Sound(end - 14, FighterCues.ShotBig)
            .Blow(end, "DamageBlowFar", power * Last, "BlastHuge", CommonCues.HitHeavy, Calls.Fall)
            .Shake(end, 30, 2)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("SorryCamera", at, blow - 4, alone: true)
                        .Camera("FistCamera", blow - 4, end + 2)
                        .Slow(end - 4, end + 1, .4f)
            );
        return end;
    }

    /// <summary>
    /// Flies from near the fighter, at .3 of the size, to the opponent at full size. Tilt and swing
    /// grow with left: 1.5 gives -45 degrees at the start and -21 at the end. A larger fist stops
    /// its middle sooner, at 2.82 for size 1 but about 2.32 for size 2.8, to make room for its
    /// bulk. The last key pushes it .1 further for one frame, and then it is gone.
    /// </summary>
    private static void Strike(ActionBuilder action, int from, int end, float left, float size) =>
        action.Thing(
            "GiantFist",
            end + 1,
            [
                new(from, left * 1.2f, 1.25f, .8f, size * .3f) { Turn = Vec(0, 0, left * -30) },
                new(end, left * .12f, 1.2f, 3.1f - size * .28f, size, Ease.Fall) { Turn = Vec(0, left * -14, 0) },
                new(end + 1, 0, 1.2f, 3.2f - size * .28f, size, Ease.Linear),
            ]
        );

    /// <summary>
    /// Max keeps the start from falling before frame 0. With blow = 5 the fist has five frames for
    /// its way instead of eight.
    /// </summary>
    internal override void Answer(ActionBuilder action, int blow) => Strike(action, Math.Max(0, blow - 8), blow, 0, 1.4f);
}
