using Vortan.Content.Fighters;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Motions;

/// <summary>Turns pose targets into joint rotations. Works in the fighter's own frame, +z towards the enemy.</summary>
public sealed class PoseSolver
{
    private const float OnGround = .04f;

    /// <summary>Height of the hips in leg lengths below which a body sits, kneels or lies: its hands may rest on the ground.</summary>
    private const float Down = -.4f;

    /// <summary>In hand sizes: the height of a wrist whose hand lies on the ground, and the way from there to the fingertips.</summary>
    private const float OnHand = .03f,
        HandLength = .17f;

    /// <summary>Corrections of an arm whose hand would be in the head.</summary>
    private const int MostTries = 6;

    private readonly Rig rig;
    private readonly Quaternion[] local = new Quaternion[Rig.Count];
    private readonly Quaternion[] world = new Quaternion[Rig.Count];
    private readonly Vector3[] positions = new Vector3[Rig.Count];
    private readonly Vector3 pelvisOffset;

    private PoseSolver(Rig rig, Pose pose)
    {
        this.rig = rig;
        pelvisOffset = pose.Hips * rig.LegLength;
        Array.Fill(local, Quaternion.Identity);
        Array.Fill(world, Quaternion.Identity);
    }

    public static Quaternion[] Solve(Rig rig, Pose pose, out Vector3 pelvisOffset)
    {
        var solver = new PoseSolver(rig, pose);
        solver.SolveTrunk(pose);
        // Half way between two poses each hand may lie on the other arm: the first one finds that where it hangs.
        foreach (var side in Side.Both)
        foreach (var bone in (ReadOnlySpan<int>)[side.Shoulder, side.Arm1, side.Arm2, side.Hand])
            solver.Update(bone);
        // A hand that lies on the other arm goes where that arm is.
        var leftIsFirst = pose.LeftArm.Touch < Touch.Arm;
        if (leftIsFirst)
            solver.SolveArm(Side.Left, pose.LeftArm);
        solver.SolveArm(Side.Right, pose.RightArm);
        if (!leftIsFirst)
            solver.SolveArm(Side.Left, pose.LeftArm);
        solver.SolveLeg(Side.Left, pose.LeftLeg);
        solver.SolveLeg(Side.Right, pose.RightLeg);
        Rig.TurnHelpers(solver.local);
        solver.local[Rig.Pelvis] = Combine(solver.local[Rig.Pelvis], Euler(pose.Whole.X, pose.Whole.Y, pose.Whole.Z));
        pelvisOffset = solver.pelvisOffset;
        return solver.local;
    }

    private void SolveTrunk(Pose pose)
    {
        Update(0);
        SetLocal(Rig.Pelvis, Euler(pose.Pelvis.X, pose.Pelvis.Y, pose.Pelvis.Z));
        var spine = pose.Spine;
        SetLocal(Rig.Spine1, Euler(spine.X * .30f, spine.Y * .25f, spine.Z * .30f));
        SetLocal(Rig.Spine2, Euler(spine.X * .35f, spine.Y * .35f, spine.Z * .35f));
        SetLocal(Rig.Chest, Euler(spine.X * .35f, spine.Y * .40f, spine.Z * .35f));

        var wanted = Euler(pose.Head.X, pose.Head.Y, pose.Head.Z);
        var fromChest = Combine(wanted, Quaternion.Conjugate(world[Rig.Chest]));
        SetLocal(Rig.Neck, Quaternion.Slerp(Quaternion.Identity, fromChest, .4f));
        SetLocal(Rig.Head, Combine(wanted, Quaternion.Conjugate(world[Rig.Neck])));
    }

    private void SolveArm(Side side, ArmPose arm)
    {
        var (upper, lower, hand) = (side.Arm1, side.Arm2, side.Hand);
        float upperLength = rig.Offsets[lower].Length();
        float lowerLength = rig.Offsets[hand].Length();
        var fist = side.Mirror(arm.Fist) * rig.ArmLength;
        Vector3 towards,
            pole,
            upperWay,
            lowerWay;
        float bend;
        var (free, spot) = (fist, arm.Touch == Touch.None ? default : SpotOn(side, arm.Touch));
        for (var tries = 0; ; tries++)
        {
            var reach = fist.Length();
            towards = NormalizeOr(fist, Vector3.UnitZ);
            TurnShoulder(side, towards, Math.Clamp(reach / rig.ArmLength, 0, 1));
            Update(upper);
            pole = Perpendicular(side.Mirror(arm.Elbow), towards, -Vector3.UnitY);
            BendLimb(towards, pole, upperLength, lowerLength, reach, out upperWay, out lowerWay, out bend);
            if (arm.Touch != Touch.None)
            {
                if (tries == MostTries)
                    break;
                // The curled fingers of a fist lie between it and the body.
                var wrist = spot.Place + (spot.Normal * Mix(.014f, .050f, arm.Grip) - Lying(lowerWay, spot) * .065f) * HandSize;
                fist = Vector3.Lerp(free, wrist - positions[upper], arm.Firm);
                continue;
            }
            var reached = positions[upper] + upperWay * upperLength + lowerWay * (lowerLength + .065f * HandSize);
            var aside = OutOfHead(reached) + OutOfGround(positions[upper] + upperWay * upperLength + lowerWay * lowerLength);
            if (tries == MostTries || aside == Vector3.Zero)
                break;
            fist += aside;
        }

        // the arm lies along +-x and the tip of the elbow points to -z
        var x = upperWay * side.Sign;
        var elbowTip = bend < .02f ? pole : Perpendicular(upperWay - towards * Vector3.Dot(upperWay, towards), upperWay, pole);
        var z = Perpendicular(-elbowTip, x, Vector3.UnitZ);
        var y = Vector3.Cross(z, x);
        SetWorld(upper, FromAxes(x, y, z));

        var foreX = lowerWay * side.Sign;
        var foreY = Perpendicular(y, foreX, y);
        SetWorld(lower, FromAxes(foreX, foreY, Vector3.Cross(foreX, foreY)));

        // the hand twists until the palm (-y) faces the wanted way
        var palm = Perpendicular(side.Mirror(arm.Palm), foreX, -foreY);
        var twist = MathF.Atan2(Vector3.Dot(Vector3.Cross(-foreY, palm), foreX), Vector3.Dot(-foreY, palm));
        var twisted = Quaternion.CreateFromAxisAngle(Vector3.UnitX, Math.Clamp(twist, -2, 2));
        local[hand] = Combine(Euler(0, 0, -side.Sign * arm.Bend), twisted);
        Update(hand);
        if (arm.Touch != Touch.None)
        {
            var handX = Lying(lowerWay, spot) * side.Sign;
            var back = Perpendicular(spot.Normal, handX, foreY);
            SetWorld(hand, Quaternion.Slerp(world[hand], FromAxes(handX, back, Vector3.Cross(handX, back)), arm.Firm));
        }
        else if (IsDown)
            LayOnGround(hand, side.Sign);
        // A resting hand hangs loosely, with hardly bent fingers; only a fist stays one.
        var loosely = Mix(Mix(.45f, 1, SmoothStep(.8f, 1, arm.Grip)), 1, SmoothStep(-.5f, -.2f, arm.Fist.Y));
        CloseFingers(side, arm.Grip * (arm.Touch == Touch.None ? loosely : 1), arm.Points);
    }

    /// <summary>The way that fingers take on a place: on from the forearm, flat on what is there.</summary>
    private static Vector3 Lying(Vector3 forearm, Spot spot) => Perpendicular(forearm, spot.Normal, -Vector3.UnitY);

    /// <summary>The place in the fighter's own frame.</summary>
    private Spot SpotOn(Side side, Touch touch)
    {
        var size = rig.Proportions.Height;
        var other = side == Side.Left ? Side.Right : Side.Left;
        Spot OnArm(int from, int to, float share, float radius)
        {
            var along = Vector3.Normalize(positions[to] - positions[from]);
            var normal = Perpendicular(Vector3.Transform(other.Mirror(.35f, 0, 1), world[Rig.Chest]), along, Vector3.UnitY);
            return new(from, Vector3.Lerp(positions[from], positions[to], share) + normal * radius * size, normal);
        }
        switch (touch)
        {
            case Touch.Arm:
                return OnArm(other.Arm1, other.Arm2, .62f, .046f * rig.Proportions.UpperArm + .022f);
            case Touch.Elbow:
                return OnArm(other.Arm2, other.Hand, .12f, .042f * rig.Proportions.Forearm + .014f);
            case Touch.Hand:
                var (way, back) = (
                    Vector3.Transform(other.Mirror(1, 0, 0), world[other.Hand]),
                    Vector3.Transform(Vector3.UnitY, world[other.Hand])
                );
                return new(other.Hand, positions[other.Hand] + (way * .060f + back * .016f) * HandSize, back);
            default:
                var spot = rig.Touches.On(touch, side);
                return new(
                    spot.Bone,
                    positions[spot.Bone] + Vector3.Transform(spot.Place, world[spot.Bone]),
                    Vector3.Transform(spot.Normal, world[spot.Bone])
                );
        }
    }

    private float HandSize => rig.Proportions.Height * rig.Proportions.Hand;

    /// <summary>How far a hand must still go to lie on a head: large heads come where others have only air.</summary>
    private Vector3 OutOfHead(Vector3 palm)
    {
        var size = rig.Proportions.Height * rig.Proportions.Head;
        var away = palm - positions[Rig.Head] - Vector3.Transform(Vec(0, .098f, .006f) * size, world[Rig.Head]);
        var (distance, least) = (away.Length(), .122f * size + .078f * HandSize);
        return distance >= least || distance < 1e-4f ? Vector3.Zero : away * (least / distance - 1);
    }

    private bool IsDown => pelvisOffset.Y < Down * rig.LegLength;

    private Vector3 OutOfGround(Vector3 wrist) => IsDown ? Vec(0, MathF.Max(0, OnHand * HandSize - wrist.Y), 0) : Vector3.Zero;

    /// <summary>A wrist bends back until the fingertips are on the ground instead of in it.</summary>
    private void LayOnGround(int hand, float sign)
    {
        var way = Vector3.Transform(Vector3.UnitX * sign, world[hand]);
        var lowest = -Math.Clamp((positions[hand].Y / HandSize - OnHand) / HandLength, 0, 1);
        if (way.Y >= lowest)
            return;
        var back = Vector3.Transform(Vector3.UnitY, world[hand]);
        var along = Perpendicular(way + back * .5f, Vector3.UnitY, Vector3.UnitZ);
        var free = along * MathF.Sqrt(1 - lowest * lowest) + Vector3.UnitY * lowest;
        SetWorld(hand, Combine(world[hand], Between(way, free)));
    }

    /// <summary>The collar bone follows a raised or far reaching fist.</summary>
    private void TurnShoulder(Side side, Vector3 towards, float reach)
    {
        var fromChest = Vector3.Transform(towards, Quaternion.Conjugate(world[Rig.Chest]));
        var forwards = Math.Clamp(fromChest.Z, -.5f, 1) * 20 * reach;
        var upwards = Math.Clamp(fromChest.Y + .25f, -.1f, 1) * 22 * reach;
        SetLocal(side.Shoulder, Euler(0, -side.Sign * forwards, side.Sign * upwards));
    }

    private void CloseFingers(Side side, float grip, float points)
    {
        // Only an open hand spreads them: one that lies somewhere keeps them together.
        var together = SmoothStep(0, .22f, grip) * .7f + .3f;
        for (var i = 1; i < Finger.All.Length; i++)
        {
            var (finger, bone) = (Finger.All[i], side.Fingers[i]);
            var hinge = Vector3.Cross(finger.Way, -Vector3.UnitY);
            // Resting fingers bend one after the other; in a fist they are all alike.
            var close = grip * Mix(finger.Curl, 1, grip) * (i == 1 ? 1 - points : 1);
            Quaternion Bent(float degrees) => Quaternion.CreateFromAxisAngle(hinge, degrees * Degree);
            local[bone] = side.Mirror(Combine(Bent(4 + 83 * close), Euler(0, finger.Aside * together, 0)));
            local[bone + 1] = side.Mirror(Bent(5 + 106 * close));
            local[bone + 2] = side.Mirror(Bent(3 + 66 * close * close));
        }
        BendThumb(side, grip);
    }

    /// <summary>Where the three bones of a thumb point: away from an open hand, along a resting one, across the fingers of a fist.</summary>
    private static readonly Vector3[][] thumbs =
    [
        [Vec(.74f, -.28f, .62f), Vec(.84f, -.18f, .50f), Vec(.90f, -.12f, .42f)],
        [Vec(.84f, -.42f, .36f), Vec(.95f, -.28f, .14f), Vec(.97f, -.22f, -.02f)],
        [Vec(.70f, -.66f, .30f), Vec(.62f, -.50f, -.42f), Vec(.40f, -.22f, -.86f)],
    ];

    private void BendThumb(Side side, float grip)
    {
        const float Resting = .4f;
        var (from, to, share) = grip < Resting ? (0, 1, grip / Resting) : (1, 2, (grip - Resting) / (1 - Resting));
        var (carried, way) = (Quaternion.Identity, Finger.All[0].Way);
        for (var i = 0; i < 3; i++)
        {
            var towards = Vector3.Normalize(Vector3.Lerp(thumbs[from][i], thumbs[to][i], share));
            var turn = Between(way, Vector3.Transform(towards, Quaternion.Conjugate(carried)));
            local[side.Fingers[0] + i] = side.Mirror(turn);
            carried = Combine(turn, carried);
        }
    }

    private static Quaternion Between(Vector3 from, Vector3 to) =>
        Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + Vector3.Dot(from, to)));

    private void SolveLeg(Side side, LegPose leg)
    {
        Update(side.Leg1);
        // A foot on the ground keeps its sole level; the higher it is, the more it follows the shin.
        var lifted = SmoothStep(OnGround, .20f, leg.Ankle.Y);

        var ankle = side.Mirror(leg.Ankle) * rig.LegLength;
        ankle.Y += rig.AnkleHeight;
        if (leg.Pitch > 0)
        {
            // a lifted heel turns around the ball of the foot
            var pitch = leg.Pitch * Degree;
            ankle.Y += (1 - lifted) * (MathF.Sin(pitch) * rig.Offsets[side.Toe].Z - (1 - MathF.Cos(pitch)) * rig.AnkleHeight * .6f);
        }
        var way = ankle - positions[side.Leg1];
        var towards = Vector3.Normalize(way);
        var pole = Perpendicular(side.Mirror(leg.Knee), towards, Vector3.UnitZ);
        BendLimb(
            towards,
            pole,
            rig.Offsets[side.Leg2].Length(),
            rig.Offsets[side.Foot].Length(),
            way.Length(),
            out var thighWay,
            out var shinWay,
            out _
        );

        // the leg lies along -y and the knee points to +z
        var y = -thighWay;
        var z = Perpendicular(pole, y, Vector3.UnitZ);
        var x = Vector3.Cross(y, z);
        SetWorld(side.Leg1, FromAxes(x, y, z));
        var shinY = -shinWay;
        var shinX = Perpendicular(x, shinY, x);
        SetWorld(side.Leg2, FromAxes(shinX, shinY, Vector3.Cross(shinX, shinY)));

        var level = Combine(Euler(leg.Pitch, leg.Yaw * side.Sign, 0), Quaternion.Conjugate(world[side.Leg2]));
        local[side.Foot] = Quaternion.Slerp(level, Euler(leg.Pitch, 0, 0), lifted);
        local[side.Toe] = Euler(-MathF.Max(leg.Pitch, 0) * .9f * (1 - lifted), 0, 0);
    }

    /// <summary>Two bones and a target: cosine rule, bent towards the pole.</summary>
    private static void BendLimb(
        Vector3 towards,
        Vector3 pole,
        float first,
        float second,
        float distance,
        out Vector3 firstWay,
        out Vector3 secondWay,
        out float bend
    )
    {
        var reach = Math.Clamp(distance, MathF.Abs(first - second) + .03f, (first + second) * .996f);
        float cos = (first * first + reach * reach - second * second) / (2 * first * reach);
        bend = MathF.Sqrt(MathF.Max(0, 1 - cos * cos));
        firstWay = Vector3.Normalize(towards * cos + pole * bend);
        secondWay = Vector3.Normalize(towards * reach - firstWay * first);
    }

    private void SetLocal(int bone, Quaternion rotation)
    {
        local[bone] = rotation;
        Update(bone);
    }

    private void SetWorld(int bone, Quaternion rotation)
    {
        local[bone] = Combine(rotation, Quaternion.Conjugate(world[Rig.Parents[bone]]));
        Update(bone);
    }

    private void Update(int bone)
    {
        var parent = Rig.Parents[bone];
        world[bone] = parent < 0 ? local[bone] : Combine(local[bone], world[parent]);
        positions[bone] = parent < 0 ? Vector3.Zero : positions[parent] + Vector3.Transform(rig.Offsets[bone], world[parent]);
        if (bone == Rig.Pelvis)
            positions[bone] += pelvisOffset;
    }

    /// <summary>First `inner`, then `outer` (the parent).</summary>
    private static Quaternion Combine(Quaternion inner, Quaternion outer) => Quaternion.Concatenate(inner, outer);

    private static Quaternion FromAxes(Vector3 x, Vector3 y, Vector3 z) =>
        Quaternion.Normalize(
            Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1))
        );
}
