/*
 * Stages a finishing attack as camera films, a body motion and cues set on frames. Play writes the
 * cues into the ActionBuilder, counting the quick cuts from at but the reappearance and the last
 * blow from blow, and returns the frame of that last blow. Ending names the film that takes over
 * from those Play has shown, and both rely on Seen for the frame of the change. Answer is a
 * shorter form on fixed frames that adds sights and a sound but no blow.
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

/// <summary>Gone; cuts from everywhere; and he stands there with his back turned before the other one knows.</summary>
public sealed class Rush : Finale
{
    internal override IReadOnlyList<(string Name, CameraKey[] Keys)> Films { get; } =
    [
        (
            "RushCamera",
            [
                new(0, Vec(.7f, .55f, .3f), Vec(0, .60f, 2.2f), 52),
                new(.06f, Vec(.5f, .5f, .5f), Vec(0, .62f, 2.2f), 50, 6, Ease.Strike),
                new(.50f, Vec(.3f, .45f, .7f), Vec(0, .62f, 2.2f), 46, -4),
            ]
        ),
        (
            "RushEndCamera",
            // Past him at the one behind his back: both faces can be seen.
            [new(0, Vec(1.55f, .42f, .90f), Vec(0, .52f, -.36f), 50, -3), new(.60f, Vec(1.45f, .46f, .82f), Vec(0, .53f, -.38f), 50)]
        ),
        (
            "RushBurstCamera",
            // After whom he has struck, who flies away behind his back.
            [new(0, Vec(1.5f, .40f, -.70f), Vec(0, .70f, -1.5f), 48, 3), new(.50f, Vec(1.9f, .42f, -1.0f), Vec(0, .76f, -1.9f), 45, -2)]
        ),
    ];

    /// <summary>Frames after the last cut in which both are still in one picture.</summary>
    private const int Seen = 8;

    // He has turned his back, and is seen beside the one whom he strikes.
    internal override (string Film, int From) Ending(int end) => ("RushBurstCamera", end + Seen);

    /// <summary>
    /// Each row gives the seconds taken to reach a pose, so a pose named twice in a row is held.
    /// CutThrough is reached after .07 + .42 + .06 = .55 s and then kept for 1.05 s.
    /// </summary>
    internal override Motion Body(Temper temper) =>
        Motion.Of(
            "Finale",
            temper.Finish.WindUp,
            (.07f, Dash, Ease.Strike),
            (.42f, Dash, Ease.Linear),
            (.06f, CutThrough, Ease.Strike),
            (1.05f, CutThrough, Ease.Linear),
            (.34f, temper.Guard, Ease.Sine)
        );

    internal override int Play(ActionBuilder action, FighterDesign design, int at, int blow, float power, bool isGreatest)
    {
        const int Cuts = 5;
        var end = blow + 26;
        action
            .Script(at, blow - 2, new HideCharacter())
            .Script(at, end + 39, new HomingCut())
            .Sound(at, 16)
            .Effect(blow - 2, blow - 1, "Vanish", Node.b_C_Chest)
            .Sound(blow, 1);
        // The cuts land at at + 8, 12, 16, 20 and 24, each two frames after its sound, and share
        // power * Before equally. He is hidden only until blow - 2, so blow has to be later than
        // at + 26 for him to stay unseen through them all.
        for (var i = 0; i < Cuts; i++)
            action
                .Blow(at + 8 + i * 4, i % 2 == 0 ? "DamageHL" : "DamageHR", power * Before / Cuts, "Slash", 10, Calls.Hurt)
                .Sound(at + 6 + i * 4, 2);
        // RushEndCamera stops at end + Seen, just where Ending starts its film, so the two must
        // change together. His back stays turned until end - 1, one frame short of the blow.
        action
            .Blow(end, "DamageBlowFar", power * Last, "Blast", 12, Calls.Fall)
            .Sound(end, 21)
            .Shake(end, 30, 1.6f)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("RushCamera", at, blow - 2, cuts: true)
                        .Camera("RushEndCamera", blow - 2, end + Seen, cuts: true)
                        .TurnBack(blow - 2, end - 1, 1.4f)
                        .Slow(blow, blow + 10, .45f)
                        .EffectOnOpponent(end - 4, end - 3, "SlashHuge", Node.b_C_Chest)
            );
        return end;
    }

    internal override void Answer(ActionBuilder action, int blow)
    {
        action
            .Script(9, blow - 4, new HideCharacter())
            .Effect(8, 9, "Vanish", Node.b_C_Chest)
            .Effect(blow - 4, blow - 3, "Vanish", Node.b_C_Chest)
            .Sound(8, 16);
        // The cuts start at blow - 6, blow - 3 and blow: the first while he is still hidden, the
        // last on the blow itself.
        for (var i = 0; i < 3; i++)
            action.EffectOnOpponent(blow - 6 + i * 3, blow - 5 + i * 3, "Slash", Node.b_C_Chest);
    }
}
