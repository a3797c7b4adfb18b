using Vortan.Content.Fighters;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Motions;

/// <summary>One arm. Fist in arm lengths from the own shoulder (x outwards, y up, z towards the enemy); Elbow and Palm are directions.</summary>
/// <param name="Touch">Where the hand lies; Fist and Palm then only lead there.</param>
/// <param name="Firm">How much of the way to that place is done.</param>
/// <param name="Points">How far the first finger stays out of the fist.</param>
public record struct ArmPose(
    Vector3 Fist,
    Vector3 Elbow,
    Vector3 Palm,
    float Grip = 1,
    float Bend = 0,
    Touch Touch = Touch.None,
    float Firm = 1,
    float Points = 0
);

/// <summary>One leg. Ankle in leg lengths from the ground under the hips; Yaw outwards; Pitch > 0 = toes down.</summary>
public record struct LegPose(Vector3 Ankle, Vector3 Knee, float Yaw = 0, float Pitch = 0);

/// <summary>Targets instead of joint angles, so that one library of poses fits every build.</summary>
public sealed record Pose
{
    public Vector3 Hips; // offset in leg lengths
    public Vector3 Pelvis; // Euler degrees: x forwards, y left, z tilt to the right
    public Vector3 Spine;
    public Vector3 Head; // in the fighter's frame: the head keeps watching the enemy
    public Vector3 Whole; // turns the whole body about the hips, in the air
    public ArmPose LeftArm;
    public ArmPose RightArm;
    public LegPose LeftLeg;
    public LegPose RightLeg;
    public Expression Expression;

    /// <param name="steps">Feet that change their place on the ground are lifted on the way instead of sliding.</param>
    public static Pose Blend(Pose a, Pose b, float t, bool steps) =>
        new()
        {
            Hips = Vector3.Lerp(a.Hips, b.Hips, t),
            Pelvis = Vector3.Lerp(a.Pelvis, b.Pelvis, t),
            Spine = Vector3.Lerp(a.Spine, b.Spine, t),
            Head = Vector3.Lerp(a.Head, b.Head, t),
            Whole = Vector3.Lerp(a.Whole, b.Whole, t),
            LeftArm = Blend(a.LeftArm, b.LeftArm, t),
            RightArm = Blend(a.RightArm, b.RightArm, t),
            LeftLeg = Blend(a.LeftLeg, b.LeftLeg, t, steps),
            RightLeg = Blend(a.RightLeg, b.RightLeg, t, steps),
            Expression = t < .5f ? a.Expression : b.Expression,
        };

    private static ArmPose Blend(ArmPose a, ArmPose b, float t)
    {
        // From one place to another, a hand is free half way.
        var (touch, firm) =
            a.Touch == b.Touch ? (a.Touch, Mix(a.Firm, b.Firm, t))
            : b.Touch == Touch.None ? (a.Touch, a.Firm * (1 - t))
            : a.Touch == Touch.None ? (b.Touch, b.Firm * t)
            : t < .5f ? (a.Touch, a.Firm * (1 - 2 * t))
            : (b.Touch, b.Firm * (2 * t - 1));
        return new(
            OnArc(a.Fist, b.Fist, t),
            Vector3.Lerp(a.Elbow, b.Elbow, t),
            Vector3.Lerp(a.Palm, b.Palm, t),
            Mix(a.Grip, b.Grip, t),
            Mix(a.Bend, b.Bend, t),
            touch,
            firm,
            Mix(a.Points, b.Points, t)
        );
    }

    private static LegPose Blend(LegPose a, LegPose b, float t, bool steps)
    {
        var ankle = Vector3.Lerp(a.Ankle, b.Ankle, t);
        var way = new Vector2(b.Ankle.X - a.Ankle.X, b.Ankle.Z - a.Ankle.Z).Length();
        var onGround = 1 - SmoothStep(.05f, .2f, MathF.Max(a.Ankle.Y, b.Ankle.Y));
        if (steps)
            ankle.Y += MathF.Min(way * .45f, .16f) * MathF.Sin(t * Pi) * onGround;
        return new(ankle, Vector3.Lerp(a.Knee, b.Knee, t), Mix(a.Yaw, b.Yaw, t), Mix(a.Pitch, b.Pitch, t));
    }

    /// <summary>Fists travel around the shoulder, not through it.</summary>
    private static Vector3 OnArc(Vector3 a, Vector3 b, float t)
    {
        float lengthA = a.Length();
        float lengthB = b.Length();
        if (lengthA < .05f || lengthB < .05f)
            return Vector3.Lerp(a, b, t);
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(a / lengthA, b / lengthB), -1, 1));
        if (angle is < .02f or > 3)
            return Vector3.Lerp(a, b, t);
        var direction = (a / lengthA * MathF.Sin((1 - t) * angle) + b / lengthB * MathF.Sin(t * angle)) / MathF.Sin(angle);
        return direction * Mix(lengthA, lengthB, t);
    }

    /// <summary>The whole body elsewhere, in leg lengths to its left, up and front.</summary>
    public Pose Moved(Vector3 way) =>
        this with
        {
            Hips = Hips + way,
            LeftLeg = LeftLeg with { Ankle = LeftLeg.Ankle + way },
            RightLeg = RightLeg with { Ankle = RightLeg.Ankle + way * Vec(-1, 1, 1) },
        };

    public Pose Mirrored()
    {
        static Vector3 Flip(Vector3 degrees) => Vec(degrees.X, -degrees.Y, -degrees.Z);
        return this with
        {
            Hips = Vec(-Hips.X, Hips.Y, Hips.Z),
            Pelvis = Flip(Pelvis),
            Spine = Flip(Spine),
            Head = Flip(Head),
            Whole = Flip(Whole),
            LeftArm = RightArm,
            RightArm = LeftArm,
            LeftLeg = RightLeg,
            RightLeg = LeftLeg,
        };
    }
}
