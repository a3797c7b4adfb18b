/*
 * Sums up a fighter's body as overlapping ellipsoids and capsules in one Solid, placed from the
 * joints of the rig's bind pose. Make adds the trunk once, then a chest half, an arm and a leg for
 * each side. Offsets and radii are shares of body height, so .1 is 18 cm on a fighter of 1.80 m,
 * and the proportions scale the girths on top of that. +Z is the front: breasts and belly move
 * that way, shoulder blades and buttocks the other.
 */
using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>The body in the bind pose as softly blended, rounded volumes. Skin and clothes are shot onto it.</summary>
public static class BodySolid
{
    public static Solid Make(Rig rig)
    {
        var p = rig.Proportions;
        float height = p.Height;
        var solid = new Solid { Blend = .04f * height };
        AddTrunk(solid, rig, p, height);
        foreach (var side in Side.Both)
        {
            AddChestHalf(solid, rig, side, p, height);
            AddArm(solid, rig, side, p, height);
            AddLeg(solid, rig, side, p, height);
        }
        return solid;
    }

    private static void AddTrunk(Solid solid, Rig rig, Proportions p, float height)
    {
        var pelvis = rig.BindPosition(Rig.Pelvis);
        var spine = rig.BindPosition(Rig.Spine1);
        var chest = rig.BindPosition(Rig.Chest);
        var neck = rig.BindPosition(Rig.Neck);
        var head = rig.BindPosition(Rig.Head);

        solid.Ellipsoid(pelvis + Vec(0, -.015f, -.004f) * height, Vec(.140f * p.HipWidth, .105f, .102f * p.Depth) * height);
        var bellyRadii = Vec((.110f + p.Belly * .05f) * p.Waist, .125f, (.086f + p.Belly * .06f) * p.Depth);
        // The centre moves forward as the belly deepens, so it grows mostly to the front: from
        // Belly 0 to 1, at Depth 1, the front goes from .090 to .180 but the back only from .082
        // to .112.
        solid.Ellipsoid(spine + Vec(0, .035f, .004f + p.Belly * .03f) * height, bellyRadii * height, .06f * height);
        solid.Ellipsoid(chest + Vec(0, -.015f, -.002f) * height, Vec(.146f * p.Chest, .148f, .110f * p.Depth) * height, .06f * height);
        solid.Ellipsoid(chest + Vec(0, .060f, -.010f) * height, Vec(.146f * p.Chest, .085f, .090f * p.Depth) * height);
        // The root of the neck widens with UpperArm, so that strong arms get shoulders to match.
        // The upper end keeps .050, the radius the next capsule starts with.
        solid.Capsule(
            chest + Vec(0, .10f, -.02f) * height,
            neck + Vec(0, .02f, -.004f) * height,
            .07f * height * p.UpperArm,
            .050f * height,
            .05f * height
        );
        solid.Capsule(neck, head + Vec(0, .03f, 0) * height, .050f * height, .046f * height, .02f * height);
    }

    private static void AddChestHalf(Solid solid, Rig rig, Side side, Proportions p, float height)
    {
        var spine = rig.BindPosition(Rig.Spine1);
        var chest = rig.BindPosition(Rig.Chest);
        var neck = rig.BindPosition(Rig.Neck);
        var arm = rig.BindPosition(side.Arm1);

        var breastRadii = Vec(.076f * p.Chest, .055f, .034f + .010f * p.Muscle) * height;
        solid.Ellipsoid(chest + side.Mirror(.066f * p.Chest, .034f, .068f * p.Depth) * height, breastRadii, .035f * height);
        // Bust scales all three radii, so at 0 the volume would have no size and is left out.
        if (p.Bust > 0)
        {
            var bustRadii = Vec(.062f, .060f, .050f) * p.Bust * height;
            solid.Ellipsoid(chest + side.Mirror(.060f * p.Chest, .012f, .076f * p.Depth) * height, bustRadii, .04f * height);
        }
        var blade = chest + side.Mirror(.092f * p.Chest, .05f, -.035f) * height;
        var loin = spine + side.Mirror(.06f * p.Waist, .05f, -.02f) * height;
        // Min lets a narrow chest thin this strand but a broad one not thicken it: Chest .8 gives
        // .048, while 1.2 stays at .060 and only moves the blade further out. The waist does the
        // same at the lower end.
        solid.Capsule(blade, loin, .060f * height * MathF.Min(1, p.Chest), .04f * height * MathF.Min(1, p.Waist), .05f * height);
        var yokeStart = neck + side.Mirror(.02f, .012f, -.02f) * height;
        solid.Capsule(
            yokeStart,
            arm + side.Mirror(-.015f, .008f, -.006f) * height,
            .036f * height,
            .043f * height * MathF.Min(1, p.UpperArm),
            .045f * height
        );
    }

    private static void AddArm(Solid solid, Rig rig, Side side, Proportions p, float height)
    {
        var shoulder = rig.BindPosition(side.Arm1);
        var elbow = rig.BindPosition(side.Arm2);
        var hand = rig.BindPosition(side.Hand);
        var along = Vector3.Normalize(elbow - shoulder);
        // Turns the long X axis of the ellipsoids to the slope of the arm. The angle is fixed,
        // while the capsules run from joint to joint, so it has to agree with the bind pose.
        var slope = Euler(0, 0, -48 * side.Sign);
        float upper = height * p.UpperArm;
        float fore = height * p.Forearm;

        var round = .050f + .010f * p.Muscle;
        solid.Ellipsoid(shoulder + along * .026f * height, Vec(.078f, round, round) * upper, .03f * height, slope);
        solid.Capsule(shoulder + along * .03f * height, elbow, .048f * upper, .036f * upper);
        var muscle = Vec(.080f, .034f + .006f * p.Muscle, .034f + .006f * p.Muscle) * upper;
        solid.Ellipsoid(Vector3.Lerp(shoulder, elbow, .52f) + Vec(0, 0, .012f * upper), muscle, .05f * height, slope);
        solid.Ellipsoid(Vector3.Lerp(shoulder, elbow, .50f) - Vec(0, 0, .012f * upper), muscle, .05f * height, slope);
        solid.Capsule(elbow, hand, .037f * fore, .029f * fore, .02f * height);
        // A thicker capsule over the upper forearm: at Forearm 1 it stands out by about .006 at
        // its start and .002 at its end.
        solid.Capsule(Vector3.Lerp(elbow, hand, .12f), Vector3.Lerp(elbow, hand, .50f), .042f * fore, .035f * fore);
    }

    private static void AddLeg(Solid solid, Rig rig, Side side, Proportions p, float height)
    {
        var pelvis = rig.BindPosition(Rig.Pelvis);
        var hip = rig.BindPosition(side.Leg1);
        var knee = rig.BindPosition(side.Leg2);
        var ankle = rig.BindPosition(side.Foot);
        float thigh = height * p.Thigh;
        float calf = height * p.Calf;

        solid.Capsule(hip + side.Mirror(.006f, .005f, 0) * height, knee, .084f * thigh, .054f * thigh, .05f * height);
        solid.Ellipsoid(Vector3.Lerp(hip, knee, .45f) + Vec(0, 0, .014f * height), Vec(.064f, .15f, .062f) * thigh, .04f * height);
        // Placed by HipWidth but sized by Thigh, so wide hips alone set the buttocks apart without
        // making them larger.
        solid.Ellipsoid(pelvis + side.Mirror(.065f * p.HipWidth, -.055f, -.042f) * height, Vec(.078f, .078f, .066f) * thigh, .04f * height);
        solid.Capsule(knee, ankle, .050f * calf, .036f * calf, .02f * height);
        // The calf muscle: at Calf 1 its back lies .064 behind the line of the bone, against about
        // .046 for the capsule alone.
        solid.Ellipsoid(
            Vector3.Lerp(knee, ankle, .30f) + side.Mirror(.004f, 0, -.018f) * height,
            Vec(.048f, .105f, .046f) * calf,
            .03f * height
        );
    }
}
