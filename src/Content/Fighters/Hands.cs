/*
 * Builds a fighter's hands, the gauntlets over the forearms and the nails, and adds them to the
 * mesh that the builder's parts share. AddHand takes one hand model to either side: it mirrors,
 * scales and places each point by the bind matrix of the hand, sets bones and weights, and calls
 * AddNails where skin shows. AddGauntlet works on the arm and asks Body where its surface lies, so
 * Body must hold the arm by then. Plate and nails get their rotation from TurnTo.
 */
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

public sealed partial class FighterBuilder
{
    /// <summary>A gloved or bare hand that can close to a fist, lie flat or open for an energy shot.</summary>
    /// <param name="fingers">Their colour from the first joint on, if they look out of the glove.</param>
    public void AddHand(Side side, int color, float plump = 1.08f, int? fingers = null)
    {
        var isBare = IsBareHanded || color == Palette.Skin;
        var shape = HandShape.Of(isBare ? 1 : plump);
        var scale = Height * Rig.Proportions.Hand;
        var (hand, forearm) = (Rig.Bind[side.Hand], Rig.Offsets[side.Hand].Length());
        var first = Mesh.Vertices.Count;
        foreach (var point in shape.Skin.Points)
        {
            var outwards = shape.Skin.Normal(point, .0015f);
            var normal = Vector3.TransformNormal(side.Mirror(outwards), hand);
            var index = AddVertex(
                Vector3.Transform(side.Mirror(point) * scale, hand),
                normal,
                normal,
                color,
                0,
                .8f,
                ArmOf(side),
                side.Hand
            );
            var (finger, shares) = shape.Carriers(point);
            var bone = side.Fingers[finger];
            // The argument is 1 at the hand joint and falls towards the elbow: a point .05 behind
            // the joint of a forearm of .25 gives .8.
            var ofHand = SkinWeights.ShareOfHand(1 + point.X * scale / forearm);
            // Below a full share the rest goes to the roll bone of the arm and no finger takes
            // part. Otherwise three finger bones, which must be numbered in a row, share with the
            // hand.
            Mesh.Vertices[index] = Mesh.Vertices[index] with
            {
                Bones = ofHand < 1 ? new(side.Hand, side.ArmRoll, 0, 0) : new(side.Hand, bone, bone + 1, bone + 2),
                Weights = ofHand < 1 ? new(ofHand, 1 - ofHand, 0, 0) : shares,
                Occlusion = shape.Shade(point, outwards),
            };
        }
        foreach (var corners in shape.Triangles)
        {
            int[] at = [.. corners.Select(corner => first + corner)];
            // Mirroring turns triangles inside out, so the other side swaps two corners: 4, 5, 6
            // becomes 4, 6, 5.
            if (side == Side.Left)
                Mesh.Triangle(at[0], at[1], at[2]);
            else
                Mesh.Triangle(at[0], at[2], at[1]);
        }
        if (fingers is { } free)
            Mesh.Recolor(first, [.. shape.Skin.Points.Select(shape.PastGlove)], free);
        if (isBare || fingers == Palette.Skin)
            AddNails(side, fingers ?? color);
    }

    /// <summary>Long glove with a flared cuff and a plate on the back of the forearm.</summary>
    public void AddGauntlet(Side side, int color, int cuff, int plate = -1, float size = 1)
    {
        // Without gloves the skin itself shows.
        if (IsBareHanded)
            AddBand(side, false, 4.42f, 1.06f, .002f, color, rows: 3);
        else
            AddBand(side, false, 4.42f, 1.06f, .010f * size, color, .012f * size, 3);
        AddBand(side, false, 3.86f, .15f, .020f * size, cuff);
        // Colour 0 still gives a plate: only a negative value means none.
        if (plate < 0)
            return;
        var station = ArmGuide(side).At(4.45f);
        var outwards = station.Direction(side == Side.Left ? .20f : -.20f);
        // Shot from the arm's axis, so that the plate's centre lies on the surface of Body and its
        // inner half is sunk.
        var distance = Body.Shoot(station.Origin, outwards, .018f * Height, .2f * Height);
        var turn = TurnTo(outwards, station.Axis);
        var bone = side.ArmRoll;
        var centre = station.Origin + outwards * distance;
        Add(
            new Blob
            {
                Centre = centre,
                Radii = Vec(.036f, .016f, .066f) * Height * size,
                Turn = turn,
                Color = plate,
                Bone = bone,
                Roundness = .7f,
                Columns = 10,
            }
        );
        // Its top lies .013 + .008 = .021 above the surface against .016 for the plate, so a ridge
        // of .005 shows.
        Add(
            new Blob
            {
                Centre = centre + outwards * .013f * Height * size,
                Radii = Vec(.009f, .008f, .038f) * Height * size,
                Turn = turn,
                Color = cuff,
                Bone = bone,
                Columns = 8,
                Rows = 4,
                Line = 0,
            }
        );
    }

    private void AddNails(Side side, int color)
    {
        var scale = Height * Rig.Proportions.Hand;
        var hand = Rig.Bind[side.Hand];
        // The index also picks the bones, so Finger.All and side.Fingers must keep the same order,
        // thumb first.
        foreach (var (i, finger) in Finger.All.Index())
        {
            // The thumb's nail looks away from the other fingers.
            var up = i == 0 ? Vector3.Normalize(Vec(-.25f, .75f, .60f)) : Vector3.UnitY;
            var outwards = Perpendicular(up, finger.Way, Vector3.UnitY);
            var place = finger.Joints[3] + outwards * finger.Radius * .70f + finger.Way * .0005f;
            var first = Mesh.Vertices.Count;
            Add(
                new Blob
                {
                    Centre = Vector3.Transform(side.Mirror(place) * scale, hand),
                    Radii = Vec(.52f, .26f, .66f) * finger.Radius * scale,
                    Turn = TurnTo(
                        Vector3.TransformNormal(side.Mirror(outwards), hand),
                        Vector3.TransformNormal(side.Mirror(finger.Way), hand)
                    ),
                    Color = color,
                    Bone = side.Fingers[i] + 2,
                    Columns = 7,
                    Rows = 3,
                    Line = 0,
                }
            );
            // Add has just appended the nail, so its vertices run from `first` to the end of the
            // list.
            for (var vertex = first; vertex < Mesh.Vertices.Count; vertex++)
                Mesh.Vertices[vertex] = Mesh.Vertices[vertex] with { TipShare = 1 };
        }
    }

    /// <summary>Rotation that brings +y to `up` and +z close to `front`.</summary>
    public static Quaternion TurnTo(Vector3 up, Vector3 front)
    {
        var y = Vector3.Normalize(up);
        var z = Perpendicular(front, y, Vector3.UnitX);
        var x = Vector3.Cross(y, z);
        // System.Numerics multiplies row vectors, so the rows are the images of x, y and z. With
        // up (0, 0, 1) and front (0, 1, 0), x becomes (-1, 0, 0).
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }
}
