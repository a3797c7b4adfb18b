using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>
/// Weight 1 starts at the pelvis and flows outwards; at every joint a smooth step hands it on to the child bone.
/// It depends on the place only, so skin, shirt and jacket move alike and never cut into each other.
/// </summary>
public sealed class SkinWeights(Rig rig)
{
    private static readonly int[] trunk = [Rig.Pelvis, Rig.Spine1, Rig.Spine2, Rig.Chest, Rig.Neck, Rig.Head];

    private readonly float height = rig.Proportions.Height;
    private readonly float[] amount = new float[Rig.Count];

    public static void Fix(ref Vertex vertex, int bone)
    {
        vertex.Bones = new Vector4(bone, 0, 0, 0);
        vertex.Weights = new Vector4(1, 0, 0, 0);
    }

    public void Set(ref Vertex vertex, Vector3 point, Limb part)
    {
        Array.Clear(amount);
        var onArm = part is Limb.LeftArm or Limb.RightArm;
        var side = part == Limb.LeftArm || (part != Limb.RightArm && point.X >= 0) ? Side.Left : Side.Right;

        if (onArm)
            amount[Rig.Chest] = 1;
        else
        {
            amount[Rig.Pelvis] = 1;
            FlowUpTheTrunk(point);
        }
        FlowIntoShoulder(point, side, onArm);
        if (onArm)
            FlowDownTheArm(point, side);
        else if (point.Y < rig.BindPosition(Rig.Spine1).Y)
            FlowDownTheLegs(point);
        KeepFourLargest(ref vertex);
    }

    private void FlowUpTheTrunk(Vector3 point)
    {
        for (var i = 1; i < trunk.Length; i++)
        {
            var neck = i >= 4;
            // Shoulders don't turn with the head.
            var follows = neck ? SmoothStep(.09f * height, .06f * height, MathF.Abs(point.X)) : 1;
            float joint = rig.BindPosition(trunk[i]).Y;
            var halfWidth = (neck ? .025f : .045f) * height;
            Flow(trunk[i - 1], null, trunk[i], follows * SmoothStep(joint - halfWidth, joint + halfWidth, point.Y));
        }
    }

    private void FlowIntoShoulder(Vector3 point, Side side, bool onArm)
    {
        var joint = rig.BindPosition(side.Arm1);
        var jointX = MathF.Abs(joint.X);
        var x = MathF.Abs(point.X);
        var outside = SmoothStep(jointX, jointX + .04f * height, x);
        if (!onArm)
        {
            // In the armpit jacket and sleeve must agree; below it the flank stays where it is.
            var near = SmoothStep(joint.Y - .25f * height, joint.Y - .17f * height, point.Y);
            TakeToChest(near * SmoothStep(jointX - .06f * height, jointX, x));
            outside *= near;
        }
        var high = MathF.Max(outside, SmoothStep(joint.Y - .13f * height, joint.Y - .06f * height, point.Y));
        Flow(Rig.Chest, null, side.Shoulder, SmoothStep(.05f * height, jointX * .85f, x) * high);
        var across = SmoothStep(jointX - .055f * height, jointX + .05f * height, x) * high;
        Flow(side.Shoulder, side.ArmHelper, side.Arm1, across);
    }

    private void TakeToChest(float share)
    {
        foreach (var bone in trunk[..3])
        {
            amount[Rig.Chest] += amount[bone] * share;
            amount[bone] *= 1 - share;
        }
    }

    private void FlowDownTheArm(Vector3 point, Side side)
    {
        var shoulder = rig.BindPosition(side.Arm1);
        var elbow = rig.BindPosition(side.Arm2);
        var hand = rig.BindPosition(side.Hand);
        float pastElbow = Vector3.Dot(point - elbow, Vector3.Normalize(hand - shoulder));
        var forearm = hand - elbow;
        float along = Vector3.Dot(point - elbow, forearm) / forearm.LengthSquared();
        // In the crease both halves meet at once: softly bent, it would sink in, and one could look through under thick muscles.
        var axis = pastElbow < 0 ? Vector3.Lerp(elbow, shoulder, -pastElbow / Vector3.Distance(elbow, shoulder)) : elbow + forearm * along;
        var inCrease = SmoothStep(0, .03f, (point.Z - axis.Z) / height);
        Flow(side.Arm1, side.Elbow, side.Arm2, Bend(pastElbow / height, Mix(.062f, .038f, inCrease)));
        Flow(side.Arm2, null, side.ArmRoll, SmoothStep(.25f, .8f, along));
        Flow(side.ArmRoll, null, side.Hand, ShareOfHand(along));
    }

    /// <summary>
    /// Knees and elbows turn by more than a right angle. What lies on the joint itself goes with the helper bone: without a flat piece in the
    /// middle both halves would meet in a spike.
    /// </summary>
    private static float Bend(float past, float reach)
    {
        const float Cap = .012f;
        return .5f + MathF.CopySign(.5f * SmoothStep(Cap, reach, MathF.Abs(past)), past);
    }

    /// <summary>Of a place at the wrist; 0 is the elbow, 1 the joint of the hand. Sleeve, glove and hand bend there as one.</summary>
    public static float ShareOfHand(float along) => SmoothStep(.90f, 1.05f, along);

    private void FlowDownTheLegs(Vector3 point)
    {
        var pelvis = Rig.Pelvis;
        float total = amount[pelvis];
        float kept = 0;
        var rightShare = SmoothStep(.015f * height, -.015f * height, point.X);
        foreach (var side in Side.Both)
        {
            float share = side == Side.Left ? 1 - rightShare : rightShare;
            if (share <= 0)
                continue;
            amount[pelvis] = total * share;
            var hip = rig.BindPosition(side.Leg1);
            var knee = rig.BindPosition(side.Leg2);
            var ankle = rig.BindPosition(side.Foot);
            var toe = rig.BindPosition(side.Toe);
            var hipPlane = Vector3.Normalize(side.Mirror(.35f, -1, 0));
            float pastHip = Vector3.Dot(point - hip, hipPlane);
            Flow(Rig.Pelvis, side.LegHelper, side.Leg1, SmoothStep(-.075f * height, .055f * height, pastHip));
            Flow(side.Leg1, side.Knee, side.Leg2, Bend((knee.Y - point.Y) / height, .072f));
            Flow(side.Leg2, null, side.Foot, SmoothStep(-.04f * height, .02f * height, ankle.Y - point.Y));
            Flow(side.Foot, null, side.Toe, SmoothStep(-.02f * height, .02f * height, point.Z - toe.Z));
            kept += amount[pelvis];
        }
        amount[pelvis] = kept;
    }

    /// <summary>Hands the share of the parent's weight to the child; the middle of the way belongs to the helper bone.</summary>
    private void Flow(int parent, int? helper, int child, float share)
    {
        float weight = amount[parent];
        if (weight <= 0 || share <= 0)
            return;
        if (helper is not { } between)
        {
            amount[parent] = weight * (1 - share);
            amount[child] += weight * share;
            return;
        }
        if (share < .5f)
        {
            amount[parent] = weight * (1 - 2 * share);
            amount[between] += weight * 2 * share;
        }
        else
        {
            amount[parent] = 0;
            amount[between] += weight * (2 - 2 * share);
            amount[child] += weight * (2 * share - 1);
        }
    }

    private void KeepFourLargest(ref Vertex vertex)
    {
        Span<int> bones = stackalloc int[4];
        Span<float> weights = stackalloc float[4];
        for (var bone = 0; bone < amount.Length; bone++)
        {
            float weight = amount[bone];
            if (weight <= .004f || weight <= weights[3])
                continue;
            var place = 3;
            while (place > 0 && weights[place - 1] < weight)
            {
                weights[place] = weights[place - 1];
                bones[place] = bones[place - 1];
                place--;
            }
            weights[place] = weight;
            bones[place] = bone;
        }
        float sum = weights[0] + weights[1] + weights[2] + weights[3];
        vertex.Bones = new Vector4(bones[0], bones[1], bones[2], bones[3]);
        vertex.Weights = new Vector4(weights[0], weights[1], weights[2], weights[3]) / sum;
    }
}
