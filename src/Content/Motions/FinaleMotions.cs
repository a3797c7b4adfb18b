/*
 * Builds the body movement that ends a fighter's great art, picked by the finale set in their
 * temper. Each arm lists steps of duration, pose and easing, played in order from a starting pose.
 * Naming a pose twice in a row holds it, and the last step of each movement leads back to the
 * guard.
 */
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>How somebody's great arts end: a stream of energy, the ground that breaks, shots that open like a flower, a sun from above, or cuts that nobody sees.</summary>
public enum Finale
{
    /// <summary>
    /// Has no arm of its own in Of and is served by the default one, so a new value without an arm
    /// would also play as a stream.
    /// </summary>
    Stream,
    Quake,
    Bloom,
    Meteor,
    Rush,
}

/// <summary>The body's part in it. The last blow of each movement is the one that counts.</summary>
internal static class FinaleMotions
{
    public static Motion Of(Temper temper)
    {
        var g = temper.Guard;
        // Only the default arm uses this copy, as start and first step, so the face is held for
        // .14 before the blast.
        var gather = Gather with { Expression = temper.Resolve };
        // Step lengths add up: in Quake the hammer is down after .14 + .10 + .22 + .08 + .09 =
        // .63, and changing an earlier step shifts that moment.
        return temper.Finale switch
        {
            Finale.Quake => Motion.Of(
                "Finale",
                g,
                (.14f, Landing, Ease.Sine),
                (.10f, Leap, Ease.Strike),
                (.22f, HammerWindUp, Ease.Sine),
                (.08f, HammerWindUp, Ease.Linear),
                (.09f, Hammer, Ease.Strike),
                (.95f, Hammer, Ease.Linear),
                (.34f, g, Ease.Sine)
            ),
            Finale.Bloom => Motion.Of(
                "Finale",
                Focus,
                (.22f, Summon, Ease.Sine),
                (.52f, Summon, Ease.Linear),
                (.08f, temper.Shot, Ease.Strike),
                (.95f, temper.Shot, Ease.Linear),
                (.34f, g, Ease.Sine)
            ),
            Finale.Meteor => Motion.Of(
                "Finale",
                g,
                (.12f, Landing, Ease.Sine),
                (.10f, Leap, Ease.Strike),
                (.16f, Summon, Ease.Sine),
                (.46f, Summon, Ease.Linear),
                (.08f, Blast, Ease.Strike),
                (.70f, Blast, Ease.Linear),
                (.16f, Landing, Ease.Fall),
                (.30f, g, Ease.Sine)
            ),
            Finale.Rush => Motion.Of(
                "Finale",
                temper.Finish.WindUp,
                (.07f, Dash, Ease.Strike),
                (.42f, Dash, Ease.Linear),
                (.06f, CutThrough, Ease.Strike),
                (1.05f, CutThrough, Ease.Linear),
                (.34f, g, Ease.Sine)
            ),
            _ => Motion.Of(
                "Finale",
                gather,
                (.14f, gather, Ease.Linear),
                (.08f, Blast, Ease.Strike),
                (1.15f, Blast, Ease.Linear),
                (.34f, g, Ease.Sine)
            ),
        };
    }
}
