/*
 * Lets the fighter leap, come down on the frame blow and send a row of spikes forward, before a
 * run of small hits and a last heavy one. Body sets the poses in seconds and Play the path,
 * effects and hits in frames, while the film is cut to Body's steps. Answer uses the crater and
 * the spikes again in a shorter form.
 */
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Finales;

/// <summary>Down from above with the whole weight; the ground carries the blow on.</summary>
public sealed class Quake : Finale
{
    /// <summary>
    /// Cut to Body: the moves end at .24, .54 and .63 s, just as Leap, the held HammerWindUp and
    /// Hammer do. A duration changed in one has to change in the other, or the camera misses the
    /// strike.
    /// </summary>
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "QuakeCamera",
            [
                new(0, Vec(.35f, .14f, 1.8f), Vec(0, .6f, 0), 50),
                // The fighter bends back for the blow: from below, the chest would hide the face.
                new(.24f, Vec(.5f, .60f, 1.75f), Vec(0, .70f, 0), 50, 5, Ease.Fall),
                new(.30f, Vec(.45f, .74f, 1.50f), Vec(0, .76f, 0), 50, 7),
                new(.09f, Vec(.35f, .22f, 2.0f), Vec(0, .40f, .2f), 54, -4, Ease.Strike),
                new(.20f, Vec(.35f, .26f, 2.1f), Vec(0, .42f, .2f), 52, -3),
            ]
        ),
    ];

    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.14f, Landing, Ease.Sine),
            (.10f, Leap, Ease.Strike),
            (.22f, HammerWindUp, Ease.Sine),
            (.08f, HammerWindUp, Ease.Linear),
            (.09f, Hammer, Ease.Strike),
            (.95f, Hammer, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    /// <summary>
    /// The path is back at 0 when its share of time reaches 1, so the fighter lands on the frame of
    /// the crater. The small hits share power * Before, so the divisor 5 has to stay equal to
    /// count.
    /// </summary>
    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + 42;
        action
            .Go(at + 8, blow, [(0, 0, 0), (.35f, 0, 1.9f), (.8f, 0, 2.1f), (1, 0, 0)])
            .Effect(at + 8, at + 9, "DustBig")
            .Sound(at + 8, FighterCues.Jump)
            .Effect(blow, blow + 1, "Crater")
            .Offset(0, .1f, .7f)
            .Sound(blow, FighterCues.Finisher)
            .Shake(blow, end - blow, 1.5f)
            .Blow(blow + 18, "DamageHF", power * Before / 5, "Hit_Energy", CommonCues.HitMedium, Calls.Hurt, count: 5, between: .06f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", CommonCues.HitHeavy, Calls.Fall)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("QuakeCamera", at, blow + 3, alone: true)
                        .Camera("HitCamera", blow + 3, blow + 24)
                        .Camera("StruckCamera", blow + 24, end + 2)
                        .EffectOnOpponent(end, end + 1, "Pillar")
            );
        // Spikes come 3 frames and .62 m apart, from 1.1 to 3.58 m. The last one rises at blow +
        // 17, one frame before the first small hit.
        for (var i = 0; i < 5; i++)
            action
                .Effect(blow + 5 + i * 3, blow + 6 + i * 3, "Spike")
                .Offset(i % 2 == 0 ? .22f : -.22f, 0, 1.1f + i * .62f)
                .Thud(blow + 5 + i * 3, CommonCues.KnockDown);
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow)
    {
        action.EffectOnOpponent(blow, blow + 1, "Crater").Thud(blow, CommonCues.WallBreak);
        // Quicker and shorter than in Play: four spikes within 6 frames, from 1 to 2.5 m.
        for (var i = 0; i < 4; i++)
            action.Effect(blow + i * 2, blow + i * 2 + 1, "Spike").Offset(i % 2 == 0 ? .3f : -.3f, 0, 1 + i * .5f);
    }
}
