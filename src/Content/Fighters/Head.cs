using Vortan.Content.Geometry;
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>Head measures are metres for a head of factor 1, from the middle of the skull: +x left, +y up, +z forward.</summary>
public sealed partial class FighterBuilder
{
    /// <summary>Width and height of the part of the face that the face picture covers, and how far its middle lies below the skull's.</summary>
    public const float FaceSize = .22f;
    public const float FaceDrop = .028f;

    private static readonly float[] faceRows = [-87, -76, -68, -61, -54, -47, -41, -35, -30, -25, -20, -15, -9, -1, 10, 26, 47, 68, 89.9f];

    public Solid HeadSolid { get; private set; } = new();
    public Vector3 SkullCentre { get; private set; }
    public float HeadScale { get; private set; }
    public int HeadBone { get; } = Rig.Head;

    public Vector3 OnHead(Vector3 local) => SkullCentre + local * HeadScale;

    public Vector3 OnHead(float x, float y, float z) => OnHead(Vec(x, y, z));

    private void ShapeHead(HeadShape shape)
    {
        HeadScale = Height * Rig.Proportions.Head;
        // A long face sits higher: every chin needs the same room above collars and scarves.
        var depth = .106f * shape.Length + .013f * shape.Chin;
        SkullCentre = Joint(Rig.Head) + Vec(0, .112f + MathF.Max(0, depth - .119f), .010f) * HeadScale;
        var (solid, nose) = (new Solid { Blend = .045f * HeadScale }, shape.Nose);
        solid.Ellipsoid(OnHead(0, .012f, -.004f), Vec(.110f * shape.Width, .122f, .116f) * HeadScale);
        var chin = Vec(0, -.106f * shape.Length, .056f + .01f * shape.ChinOut);
        solid.Capsule(
            OnHead(0, -.045f, .026f),
            OnHead(chin),
            .080f * shape.Jaw * HeadScale,
            (.012f + .013f * shape.Chin) * HeadScale,
            .06f * HeadScale
        );
        foreach (var side in Side.Both)
        {
            void Round(float size, float x, float y, float z, float radius, float blend)
            {
                if (size > 0)
                    solid.Ellipsoid(OnHead(side.Mirror(x, y, z)), new Vector3(radius * HeadScale), blend * HeadScale);
            }
            // What is round or square below runs on to the chin: alone it would be a lump on the outline.
            void Jaw(float size, float x, float y, float z, float radius)
            {
                if (size > 0)
                    solid.Capsule(
                        OnHead(side.Mirror(x, y, z)),
                        OnHead(chin),
                        radius * HeadScale,
                        (.012f + .013f * shape.Chin) * HeadScale,
                        .03f * HeadScale
                    );
            }
            Jaw(shape.Cheeks, .044f + .008f * shape.Cheeks, -.066f, .048f, .036f + .007f * shape.Cheeks);
            Jaw(shape.Corners, .042f + .020f * shape.Corners, -.084f * shape.Length, .026f, .019f + .009f * shape.Corners);
            Round(shape.Bones, .070f, -.028f, .052f, .026f + .007f * shape.Bones, .02f);
            Round(nose.Width - 1, .0085f * nose.Width, shape.NoseTip + .004f, .104f + .006f * nose.Out, .0055f * nose.Width, .008f);
        }
        if (shape.Ridge > 0)
            solid.Capsule(
                OnHead(-.046f, .020f, .094f),
                OnHead(.046f, .020f, .094f),
                .012f * shape.Ridge * HeadScale,
                .012f * shape.Ridge * HeadScale,
                .02f * HeadScale
            );

        // Bridge, hump and tip: the profile.
        var breadth = .0058f + .0030f * nose.Width;
        var tip = Vec(0, shape.NoseTip, .1190f + .01f * nose.Out - breadth);
        var hump = Vec(0, Mix(-.016f, tip.Y, .5f), Mix(.100f, tip.Z, .5f) + .01f * nose.Hook);
        solid.Capsule(OnHead(0, -.012f, .098f), OnHead(hump), .006f * HeadScale, breadth * .8f * HeadScale, .012f * HeadScale);
        solid.Capsule(OnHead(hump), OnHead(tip), breadth * .8f * HeadScale, breadth * HeadScale, .012f * HeadScale);
        HeadSolid = solid;
    }

    public void AddHead()
    {
        var centre = OnHead(0, -.010f, .010f);
        var limit = .25f * HeadScale;
        var guide = new Guide();
        // Rows lie close together where a profile is decided, and far apart under the hair.
        foreach (var tilt in faceRows)
            guide.Add(centre, Vector3.UnitY, Vector3.UnitZ, tilt, limit);
        Wear(
            new Grid
            {
                Solid = HeadSolid,
                Guide = guide,
                Limb = Limb.Loose,
                Bone = HeadBone,
                Columns = 30,
                Rows = guide.LastRow,
                Map = (u, v) => new Vector2(DenserInFront(u, .30f), v * guide.LastRow),
                Normal = FaceNormal,
                FacePoint = FacePoint,
                LineAt = LineOnFace,
                Part = FigurePart.Face,
            }
        );
        foreach (var side in Side.Both)
        {
            Add(
                new Blob
                {
                    Centre = SkullCentre + side.Mirror(.106f * headShape.Width + .004f * headShape.Ears, -.024f, -.008f) * HeadScale,
                    Radii = Vec(.014f, .030f * headShape.Ears, .021f * headShape.Ears) * HeadScale,
                    Turn = Euler(-10, 22 * side.Sign, 8 * side.Sign),
                    Color = Palette.Skin,
                    Bone = HeadBone,
                    Columns = 8,
                    Rows = 4,
                    Line = .7f,
                    Part = FigurePart.Face,
                }
            );
        }
        Wear(
            new Grid
            {
                Solid = Body,
                Guide = NeckGuide(),
                Limb = Limb.Loose,
                Columns = 14,
                Rows = 4,
                ToRow = 1,
                SolidNormals = true,
            }
        );
    }

    /// <summary>
    /// What a drawn face cannot do: the jaw falls forward (F) in a shout, is pressed back (B) in pain, and a blow pushes it to a
    /// side (L, R). The drawing goes along.
    /// </summary>
    public void ShapeFace(Mesh face)
    {
        face.Shapes =
        [
            Shape("Jaw.F", static (jaw, _) => Vec(0, -.015f, .004f) * jaw),
            Shape("Jaw.B", static (jaw, at) => Vec(at.X * .16f, .012f, -.007f) * jaw),
            Shape("Jaw.L", static (jaw, _) => Vec(.024f, .003f, -.004f) * jaw),
            Shape("Jaw.R", static (jaw, _) => Vec(-.024f, .003f, -.004f) * jaw),
        ];

        BlendShape Shape(string name, Func<float, Vector3, Vector3> way) =>
            new(
                name,
                [
                    .. face.Positions.Select(position =>
                    {
                        var at = (position - SkullCentre) / HeadScale;
                        return way(SmoothStep(-.045f, -.105f, at.Y) * SmoothStep(-.03f, .05f, at.Z), at) * HeadScale;
                    }),
                ]
            );
    }

    private static float DenserInFront(float u, float spacing = .62f)
    {
        float a = u * 2 - 1;
        return .5f * (spacing * a + (1 - spacing) * a * a * a);
    }

    /// <summary>Calm light on faces: the true normal is mixed with that of a plain egg, except under the jaw.</summary>
    private Vector3 FaceNormal(Vector3 point)
    {
        var local = (point - SkullCentre) / HeadScale;
        var egg = Vector3.Normalize(Vec(local.X / .0121f, (local.Y + .005f) / .0196f, (local.Z + .01f) / .0140f));
        var share = SmoothStep(-.03f, .05f, local.Z) * .80f * (1 - .85f * SmoothStep(-.100f, -.124f, local.Y));
        return Vector3.Normalize(Vector3.Lerp(HeadSolid.Normal(point, .006f * HeadScale), egg, share));
    }

    /// <summary>Seen from above, a line under the nose would lie on the mouth like a moustache.</summary>
    private float LineOnFace(Vector3 point)
    {
        var local = (point - SkullCentre) / HeadScale;
        var below = headShape.NoseTip + .006f - local.Y;
        return below is > 0 and < .05f && MathF.Abs(local.X) < .035f && local.Z > .07f ? 0 : 1;
    }

    /// <summary>
    /// Straight projection from the front. Behind the ears the picture coordinate runs on outwards, beyond the picture; long chins keep
    /// its lowest row, or a beard would end on them.
    /// </summary>
    private Vector2 FacePoint(Vector3 point, float u)
    {
        var local = (point - SkullCentre) / HeadScale;
        float x = local.X;
        if (local.Z < 0)
            x = (u < .5f ? 1 : -1) * MathF.Max(FaceSize - MathF.Abs(local.X), MathF.Abs(local.X));
        return new Vector2(.5f + x / FaceSize, MathF.Min(.5f - (local.Y + FaceDrop) / FaceSize, .98f));
    }
}
