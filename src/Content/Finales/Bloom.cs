/*
 * Plays a finale of curved shots: petals gather at the fighter's chest, seven shots fan out at
 * once, and a straight heavier one follows. Play books effects, shots and cameras in frames around
 * blow, while Body has the matching poses. Answer is a short version with effects alone and no
 * shots.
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

/// <summary>Shots that open around the fighter like a flower, and close around the opponent.</summary>
public sealed class Bloom : Finale
{
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [("BloomCamera", [new(0, Vec(.5f, .30f, 1.5f), Vec(0, .80f, 0), 48, 3), new(.80f, Vec(.25f, .42f, 1.9f), Vec(0, .86f, 0), 50, -2)])];

    /// <summary>
    /// Summon is reached at .22 and held to .74, and the shot pose strikes at .82.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            Focus,
            (.22f, Summon, Ease.Sine),
            (.52f, Summon, Ease.Linear),
            (.08f, temper.Shot, Ease.Strike),
            (.95f, temper.Shot, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// Returns blow + 22, ten frames after the last shot is fired; the shake and the end of the
    /// cameras hang on that frame.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const int Petals = 7;
        var end = blow + 22;
        action
            .Effect(at + 6, blow, "Petals", Node.b_C_Chest, attached: true)
            .Sound(at + 6, 22)
            .Sound(blow, 4)
            .Effect(blow, blow + 1, "Muzzle", Node.h_R_Middle1);
        for (var i = 0; i < Petals; i++)
        {
            // The half step keeps the angles inside the upper half circle, from about 13 to 167
            // degrees, so each shot bows upwards. The middle one, i = 3, gets exactly 90 degrees
            // and a bow of (0, 2.3); the first gets about (2.53, .67).
            var (sin, cos) = MathF.SinCos((i + .5f) * MathF.PI / Petals);
            action.Shot(
                blow + 1,
                blow + 60,
                "ShotBig",
                i % 2 == 0 ? "DamageHF" : "DamageBF",
                power * Before / Petals,
                bow: new(cos * 2.6f, .2f + sin * 2.1f, 0),
                voice: Calls.Hurt
            );
        }
        // Each camera starts on the frame where the one before it stops, so move their borders in
        // pairs. The slow motion starts with the seven shots and ends at the cut to StruckCamera.
        action
            .Shot(blow + 12, blow + 70, "ShotBig", "DamageBlowFar", power * Last, voice: Calls.Fall, explosion: "BlastHuge")
            .Shake(end, 30, 1.5f)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("BloomCamera", at, blow - 4, cuts: true, alone: true)
                        .Camera("HitCamera", blow - 4, blow + 6, cuts: true)
                        .Camera("StruckCamera", blow + 6, end + 2, cuts: true)
                        .Slow(blow + 1, blow + 6, .2f)
            );
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow)
    {
        action.Effect(2, blow, "Petals", Node.b_C_Chest, attached: true).EffectOnOpponent(blow, blow + 1, "Blast", Node.b_C_Chest);
    }
}
