using Vortan.Engine.Animation;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Motions;

/// <summary>
/// Quick steps in a guard, to all four sides. On the ground a foot moves against the way at even speed and returns through the
/// air, so it stands still in the world while the figure moves at the speed of a battle.
/// </summary>
public static class Gaits
{
    private const int Frames = 14;
    private const float Seconds = .46f,
        LegLength = .85f;

    /// <summary>Way of one round in leg lengths.</summary>
    private const float Stride = WalkClip.Pace * Seconds / LegLength;

    /// <summary>Share of a round that a foot is on the ground. Sideways the feet follow each other closely, or they would cross.</summary>
    private const float OnGround = .36f,
        SideOffset = .22f;

    /// <param name="front">1 forwards, -1 back.</param>
    /// <param name="left">1 to the left, -1 to the right.</param>
    public static Motion Of(string name, Pose guard, float front, float left)
    {
        var keys = Enumerable
            .Range(0, Frames + 1)
            .Select(i => new Key(i * Seconds / Frames, At(guard, front, left, i / (float)Frames), Ease.Linear));
        return new Motion(name, [.. keys], Loops: true);
    }

    private static Pose At(Pose guard, float front, float left, float phase)
    {
        var isSide = left != 0;
        // Both feet leave the ground twice in a round, or once when they follow each other.
        var bounce = isSide ? MathF.Cos((phase - OnGround - SideOffset / 2) * Turn) : MathF.Cos((phase - OnGround / 2) * Turn * 2);
        var swing = MathF.Sin((phase - OnGround / 2) * Turn);
        return guard with
        {
            Hips = guard.Hips + Vec(0, .03f - .035f * bounce * (isSide ? -1 : 1), .05f * front),
            Pelvis = guard.Pelvis * Vec(1, isSide ? .6f : .35f, 1) + Vec(front * 9, front * 9 * swing, left * -5),
            Spine = guard.Spine + Vec(front * 5, front * -14 * swing, left * -7),
            LeftArm = guard.LeftArm with { Fist = guard.LeftArm.Fist + Vec(0, .03f * bounce, -.10f * front * swing) },
            RightArm = guard.RightArm with { Fist = guard.RightArm.Fist + Vec(0, .03f * bounce, .10f * front * swing) },
            LeftLeg = Step(guard.LeftLeg, 1, phase),
            RightLeg = Step(guard.RightLeg, -1, phase + (isSide ? SideOffset * left : .5f)),
        };

        LegPose Step(LegPose leg, float sign, float at)
        {
            at -= MathF.Floor(at);
            var air = (at - OnGround) / (1 - OnGround);
            var swing = at < OnGround ? .5f - at / OnGround : -.5f + air * air * (3 - 2 * air);
            var lift = at < OnGround ? 0 : MathF.Sin(air * Pi);
            var way = Vec(left * sign, 0, front) * swing * Stride * OnGround;
            // A run sets its feet down below the body, however wide the guard stands.
            var place = leg.Ankle * (isSide ? Vec(1.15f, 0, .6f) : Vec(.75f, 0, .30f));
            return leg with
            {
                Ankle = place + way + Vec(0, lift * (isSide ? .10f : .22f), 0),
                Pitch = leg.Pitch * .4f + (at < OnGround ? Math.Max(0, -swing) * 34 : (1 - air) * 30) * Math.Abs(front),
                Yaw = leg.Yaw * .5f,
            };
        }
    }
}
