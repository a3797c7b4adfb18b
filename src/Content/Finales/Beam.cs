/*
 * Stages a finishing attack with one long beam that strikes several times and ends in an
 * explosion. Body gathers and releases the energy, while Play sets off flash, sound, shaking and
 * shot around blow and returns the time at which it counts the attack as over. The cameras are
 * added only for a hit, and the first of them is the film declared here.
 */
using Vortan.Battle.Actions;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Finales;

/// <summary>Energy from both hands: first his face in its light, then the one who stands in it.</summary>
public sealed class Beam : Finale
{
    /// <summary>
    /// The first .22 equals Body's .14 + .08, the time it takes to reach Blast, and the quick swing
    /// to the side follows. Change one with the other.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "StreamCamera",
            // At his face, with the stream beyond it: whom he strikes has the next picture.
            [
                // From above: he draws his arms up before his chin.
                new(0, Vec(.95f, 1.12f, 1.10f), Vec(0, .72f, .06f), 44),
                new(.22f, Vec(1.10f, 1.06f, .95f), Vec(0, .74f, .10f), 44, -3),
                new(.08f, Vec(1.45f, .72f, .50f), Vec(0, .70f, .24f), 50, 4, Ease.Strike),
                new(.50f, Vec(1.55f, .70f, .45f), Vec(0, .70f, .26f), 50, 2),
            ]
        ),
    ];

    /// <summary>
    /// Both Gather poses need the same expression, or the face would change during the hold.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Gather with
            {
                Expression = temper.Resolve,
            },
            (.14f, Gather with { Expression = temper.Resolve }, Ease.Linear),
            (.08f, Blast, Ease.Strike),
            (1.15f, Blast, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + 48;
        // Seven hits, of which the last takes lastShare instead, so Before is divided by six:
        // count - 1, to be kept in step with count. The three cameras meet at blow + 8 and blow +
        // 30 and end at blow + 50, leaving no moment without a picture.
        action
            .Effect(blow, blow + 1, "MuzzleBig", Node.h_R_Middle1)
            .Sound(blow, 5)
            .Shake(blow, end - blow, 1.1f)
            .Shot(
                blow + 1,
                end + 22,
                "BeamHead",
                "DamageHF",
                power * Before / 6,
                count: 7,
                between: .08f,
                beam: "Beam",
                last: "DamageBlowFar",
                lastShare: power * Last,
                explosion: "BlastHuge"
            )
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("StreamCamera", at, blow + 8, cuts: true, alone: true)
                        .Camera("HitCamera", blow + 8, blow + 30, cuts: true)
                        .Camera("StruckCamera", blow + 30, end + 2, cuts: true)
            );
        return end;
    }
}
