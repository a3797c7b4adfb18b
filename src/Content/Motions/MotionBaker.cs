using Vortan.Content.Fighters;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Content.Motions;

/// <summary>
/// Solves motions on a fighter's own bones: feet stand and fists meet for every build.
/// All of one fighter's motions take less time than reading shared ones and mending them would.
/// </summary>
public static class MotionBaker
{
    /// <summary>Raised when a blow arrives.</summary>
    public const string BlowEvent = "Blow";

    /// <summary>Heights in leg lengths: a foot that was lifted so high is heard when it is back so low.</summary>
    private const float Lifted = .05f,
        OnGround = .015f,
        Lying = -.5f;

    /// <summary>Seconds by which the effect of a loop begins earlier, while the fighter still moves.</summary>
    private const float SignBefore = .16f;

    private static readonly int[] moved =
    [
        Rig.Pelvis,
        .. Enumerable
            .Range(0, Rig.Count)
            .Where(i => i != Rig.Pelvis && (Rig.Names[i].StartsWith("b_") || Rig.Names[i].StartsWith("h_")) && Rig.Parents[i] >= 0),
    ];
    private static readonly string[] names = [.. moved.Select(i => Rig.Names[i])];

    public static IReadOnlyList<MotionClip> Bake(this Fighter fighter) =>
        [.. MotionLibrary.For(fighter.Design.Temper).Select(m => Bake(m, fighter.Rig))];

    public static MotionClip Bake(Motion motion, Rig rig)
    {
        // Blows need every frame of the game, anything softer half of them.
        var rate = motion.Blows.Any() ? 60 : 30;
        var frames = (int)MathF.Round(motion.Length * rate) + (motion.Loops ? 0 : 1);
        var rotations = new Quaternion[frames * moved.Length];
        var hips = new Vector3[frames];
        var events = motion.Blows.Select(t => new ClipEvent(t, BlowEvent)).ToList();
        if (motion.Sign != null)
            events.Add(new ClipEvent(motion.LoopsFrom - SignBefore, motion.Sign));
        Expression? face = null;
        bool isLeftUp = false,
            isRightUp = false;
        for (var frame = 0; frame < frames; frame++)
        {
            var time = frame / (float)rate;
            var pose = motion.At(time);
            if (pose.Expression != face)
                events.Add(new ClipEvent(time, Figure.ExpressionEvent, face = pose.Expression));
            // Both feet of a landing make one sound. Lying bodies make none.
            if ((ComesDown(pose.LeftLeg, ref isLeftUp) | ComesDown(pose.RightLeg, ref isRightUp)) && pose.Hips.Y > Lying)
                events.Add(new ClipEvent(time, MotionClip.FootEvent));
            var solved = PoseSolver.Solve(rig, pose, out var offset);
            for (var i = 0; i < moved.Length; i++)
                rotations[frame * moved.Length + i] = solved[moved[i]];
            hips[frame] = rig.Offsets[Rig.Pelvis] + offset;
        }
        return new MotionClip(motion.Name, names, rotations, hips, rate)
        {
            Loops = motion.Loops,
            LoopsFrom = MathF.Round(motion.LoopsFrom * rate) / rate,
            Events = [.. events.OrderBy(e => e.Time)],
        };
    }

    private static bool ComesDown(in LegPose leg, ref bool isUp)
    {
        var wasUp = isUp;
        isUp = leg.Ankle.Y > (wasUp ? OnGround : Lifted);
        return wasUp && !isUp;
    }
}
