/*
 * Books a leaping finale on a frame timeline: the fighter rises, the Sun effect hangs on her until
 * blow, and a volley of shots then carries the damage. Play schedules movement, effects, sounds,
 * hits and cameras on the ActionBuilder and returns its end frame, while Body supplies the poses
 * as steps in seconds. The names in Films are the keys by which Play asks for its own cameras.
 * Answer is a lower leap that books no damage.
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

/// <summary>High above the ring somebody lifts a sun, and lets it fall.</summary>
public sealed class Meteor : Finale
{
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "MeteorCamera",
            [
                new(0, Vec(.5f, .10f, 1.9f), Vec(0, .7f, 0), 50),
                new(.24f, Vec(.5f, -.9f, 1.7f), Vec(0, .9f, 0), 58, 5, Ease.Fall),
                new(.70f, Vec(.35f, -1.1f, 1.5f), Vec(0, 1.0f, 0), 62, 7),
            ]
        ),
        (
            "MeteorFallCamera",
            // From the ground beside whom it strikes, up at who lets it fall.
            [
                new(0, Vec(.9f, -1.5f, 3.6f), Vec(.04f, -.8f, 1.6f), 56, -4),
                new(.60f, Vec(.85f, -1.5f, 3.5f), Vec(.04f, -.8f, 1.6f), 56, -2),
            ]
        ),
    ];

    /// <summary>
    /// The steps up to the first Blast add up to .12 + .10 + .16 + .46 + .08 = .92 s, about 55
    /// frames. Play counts its frames separately, so a changed step here does not move anything
    /// there.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Guard,
            (.12f, Landing, Ease.Sine),
            (.10f, Leap, Ease.Strike),
            (.16f, Summon, Ease.Sine),
            (.46f, Summon, Ease.Linear),
            (.08f, Blast, Ease.Strike),
            (.70f, Blast, Ease.Linear),
            (.16f, Landing, Ease.Fall),
            (.30f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        var end = blow + 38;
        // The path starts and finishes at zero, so she is down again by end + 20. Six shots are
        // counted but Before is divided by 5: five share it, and the last, DamageBlowFar, takes
        // Last instead. The three cameras meet at blow and blow + 10, so no gap opens between
        // them, and the slow motion lies inside the second one.
        action
            .Go(at + 6, end + 20, [(0, 0, 0), (.18f, 0, 2.9f), (.55f, 0, 3.2f), (.85f, 0, 2.9f), (1, 0, 0)])
            .Effect(at + 6, at + 7, "DustBig")
            .Sound(at + 6, 18)
            .Effect(at + 14, blow, "Sun", Node.b_C_Base, attached: true)
            .Offset(0, 2.9f * design.Proportions.Height, -.1f)
            .Sound(at + 14, 9)
            .Sound(blow, 5)
            .Shake(blow + 10, 50, 1.6f)
            .Shot(
                blow + 1,
                end + 24,
                "ShotHuge",
                "DamageHF",
                power * Before / 5,
                count: 6,
                between: .06f,
                last: "DamageBlowFar",
                lastShare: power * Last,
                explosion: "BlastHuge"
            )
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("MeteorCamera", at, blow, cuts: true, alone: true)
                        .Camera("MeteorFallCamera", blow, blow + 10, cuts: true)
                        .Camera("StruckCamera", blow + 10, end + 2, cuts: true)
                        .Slow(blow + 2, blow + 9, .28f)
            );
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow)
    {
        action
            .Go(12, blow + 8, [(0, 0, 0), (.4f, 0, .9f), (.7f, 0, .7f), (1, 0, 0)])
            .Effect(12, 13, "DustBig")
            .EffectOnOpponent(blow, blow + 1, "MuzzleBig", Node.b_C_Chest);
    }
}
