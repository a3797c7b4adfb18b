using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

public sealed partial class FighterBuilder
{
    /// <summary>A gloved or bare hand with five fingers that can close to a fist or open for an energy shot.</summary>
    public void AddHand(Side side, int color, float plump = 1.12f)
    {
        var handBone = side.Hand;
        float scale = Height * Rig.Proportions.Hand;
        var hand = Rig.Bind[handBone];
        Vector3 InHand(float along, float up, float front) => Vector3.Transform(side.Mirror(along, up, front) * scale, hand);
        var up = Vector3.TransformNormal(Vector3.UnitY, hand);

        // palm: a rounded rectangle that widens towards the knuckles
        Add(
            new Loft
            {
                Path =
                [
                    InHand(-.012f, 0, 0),
                    InHand(.012f, 0, 0),
                    InHand(.045f, .001f, .001f),
                    InHand(.078f, .002f, .002f),
                    InHand(.096f, .002f, .001f),
                ],
                Up = up,
                Bone = handBone,
                Sides = 8,
                Rows = 4,
                Color = color,
                CapEnd = true,
                Section = (t, turns) =>
                {
                    var halfWidth = Mix(.027f, .043f, SmoothStep(0, .6f, t)) * plump * scale;
                    var halfHeight = Mix(.023f, .018f, t) * plump * scale * (t > .99f ? .75f : 1);
                    var round = Loft.Oval(turns, 1, 1);
                    var corner = MathF.Pow(MathF.Pow(MathF.Abs(round.X), 3) + MathF.Pow(MathF.Abs(round.Y), 3), -1 / 3f);
                    return round * corner * new Vector2(halfWidth, halfHeight);
                },
            }
        );

        for (var i = 0; i < Finger.All.Length; i++)
            AddFinger(handBone, side.Fingers[i], Finger.All[i].Radius * plump * scale, up, color);
    }

    private void AddFinger(int handBone, int firstBone, float radius, Vector3 up, int color)
    {
        var (root, middle, last) = (Joint(firstBone), Joint(firstBone + 1), Joint(firstBone + 2));
        var tip = last + (last - middle) * .95f;
        var joints = new Chain
        {
            Parent = handBone,
            FirstBone = firstBone,
            Rest = [root, middle, last, tip],
        };
        Add(
            new Loft
            {
                Path = [root - (middle - root) * .25f, root, middle, last, tip],
                Up = up,
                Chain = joints,
                Sides = 5,
                Rows = 5,
                Line = .8f,
                Color = color,
                CapEnd = true,
                Section = (t, turns) =>
                {
                    // Round at the tip, or it would be a cut stick.
                    var taper =
                        t > .99f ? .40f
                        : t > .75f ? .92f
                        : t > .55f ? .96f
                        : 1;
                    return Loft.Oval(turns + 1 / 12f, radius * taper, radius * taper);
                },
            }
        );
    }

    /// <summary>Long glove with a flared cuff and a plate on the back of the forearm.</summary>
    public void AddGauntlet(Side side, int color, int cuff, int plate = -1, float size = 1)
    {
        // Who wears none shows his arm, not a glove in the colour of his skin.
        if (IsBareHanded)
            AddBand(side, false, 4.42f, 1.06f, .002f, color, rows: 3);
        else
            AddBand(side, false, 4.42f, 1.06f, .010f * size, color, .012f * size, 3);
        AddBand(side, false, 3.86f, .15f, .020f * size, cuff);
        if (plate < 0)
            return;
        var station = ArmGuide(side).At(4.45f);
        var outwards = station.Direction(side == Side.Left ? .20f : -.20f);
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

    /// <summary>Rotation that brings +y to `up` and +z close to `front`.</summary>
    public static Quaternion TurnTo(Vector3 up, Vector3 front)
    {
        var y = Vector3.Normalize(up);
        var z = Perpendicular(front, y, Vector3.UnitX);
        var x = Vector3.Cross(y, z);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }
}
