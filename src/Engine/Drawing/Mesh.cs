using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing;

/// <summary>Triangles of a 3D surface. Arrays that a mesh does not need stay empty.</summary>
public sealed class Mesh
{
    public string Name { get; init; } = "";
    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];

    /// <summary>Toon meshes: on heads the place in a face of the face picture (outside 0..1 nothing is drawn), elsewhere x = share of the tip colour.</summary>
    public Vector2[] Uvs { get; set; } = [];

    /// <summary>Packed rgba. The toon shader reads r as light that reaches the place, g as head, b as outline width, a as column of the palette (0..15, not a share).</summary>
    public uint[] Colors { get; set; } = [];

    /// <summary>Where the outline pass pushes each vertex; along the normals when empty. Rims need it, or lines break at their edges.</summary>
    public Vector3[] Outlines { get; set; } = [];
    public BoneWeights[] Weights { get; set; } = [];
    public int[] Indices { get; set; } = [];
    public BlendShape[] Shapes { get; set; } = [];

    /// <summary>Rises when the arrays were changed after the first draw.</summary>
    public int Version { get; private set; } = 1;

    public void MarkChanged() => Version++;
}

/// <summary>Another shape of a surface: the way of each of its points to there.</summary>
public sealed record BlendShape(string Name, Vector3[] Ways);

/// <summary>
/// Names of the toon shader and its properties. The palette has 16 columns and 3 rows: base colour with gloss in alpha,
/// shade with hair sheen, tip with own light. The face picture holds 5 × 3 expressions.
/// </summary>
public static class Toon
{
    public const string Shader = "Toon",
        Palette = "_ColorTblTex",
        FacePicture = "_FaceTex",
        Expression = "_Expression",
        Mouth = "_Mouth",
        StatusColor = "_StatusColor",
        OutlineWidth = "_Outline",
        OutlineBias = "_OutlineBias",
        LightDirection = "_LitDir",
        RimColor = "_RimColor",
        SoftShadow = "_SoftShadow",
        EnableInline = "_EnableInline";

    /// <summary>Lines only around a figure, or within it too.</summary>
    public const int InlineOff = 6,
        InlineOn = 8;
    public const int PaletteSize = 16,
        FaceColumns = 5,
        FaceRows = 3;

    /// <summary>Green of a vertex colour: which picture, if any, is drawn on the surface.</summary>
    public const uint IsFace = 255,
        IsSewn = 100;
}

/// <summary>Four bones and their shares, which sum to 1.</summary>
public readonly record struct BoneWeights(byte Bone0, byte Bone1, byte Bone2, byte Bone3, Vector4 Shares)
{
    /// <summary>The bone with the largest share.</summary>
    public byte Main
    {
        get
        {
            var first = Shares.X >= Shares.Y ? (Bone: Bone0, Share: Shares.X) : (Bone: Bone1, Share: Shares.Y);
            var second = Shares.Z >= Shares.W ? (Bone: Bone2, Share: Shares.Z) : (Bone: Bone3, Share: Shares.W);
            return (first.Share >= second.Share ? first : second).Bone;
        }
    }

    public Matrix4x4 Blend(Matrix4x4[] bones)
    {
        if (Shares.X > .999f)
            return bones[Bone0];
        var matrix = bones[Bone0] * Shares.X;
        if (Shares.Y > 0)
            matrix += bones[Bone1] * Shares.Y;
        if (Shares.Z > 0)
            matrix += bones[Bone2] * Shares.Z;
        if (Shares.W > 0)
            matrix += bones[Bone3] * Shares.W;
        return matrix;
    }
}

/// <summary>The rest pose that skinned meshes were built in.</summary>
public sealed class Skeleton(string[] names, int[] parents, Matrix4x4[] bind)
{
    public IReadOnlyList<string> Names { get; } = names;

    /// <summary>Index of the parent bone, always before its children; -1 for the root.</summary>
    public IReadOnlyList<int> Parents { get; } = parents;

    /// <summary>World matrices of the bones in the pose in which the mesh was built.</summary>
    public IReadOnlyList<Matrix4x4> Bind { get; } = bind;
    public int Count => Names.Count;

    public int IndexOf(string name)
    {
        for (var i = 0; i < Names.Count; i++)
            if (Names[i] == name)
                return i;
        return -1;
    }

    /// <summary>Where all bones are at a moment of a movement, relative to the figure's place.</summary>
    public Vector3[] PlacesIn(MotionClip clip, float seconds)
    {
        var frame = Math.Clamp((int)MathF.Round(seconds * clip.Rate), 0, clip.Frames - 1);
        var world = new Matrix4x4[Count];
        for (var i = 0; i < Count; i++)
        {
            var parent = Parents[i];
            var local = Bind[i];
            if (parent >= 0 && Matrix4x4.Invert(Bind[parent], out var above))
                local *= above;
            if (clip.IndexOf(Names[i]) is >= 0 and var moved)
                local =
                    Matrix4x4.CreateFromQuaternion(clip.Rotation(frame, moved))
                    * Matrix4x4.CreateTranslation(moved == 0 ? clip.Hips(frame) : local.Translation);
            world[i] = parent >= 0 ? local * world[parent] : local;
        }
        return [.. world.Select(static bone => bone.Translation)];
    }
}
