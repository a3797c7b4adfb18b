/*
 * Stores meshes and textures as runs of fields in a packed file and rebuilds them from it. Writer
 * and reader of a kind must go through the same fields in the same order, as nothing here marks
 * where a field begins. The readers also undo the packing of bones and indices, and pass lengths
 * and ranges through Check before they return a result.
 */
namespace Vortan.Engine.Drawing;

/// <summary>Meshes and textures as parts of stored files.</summary>
internal static class PackedDrawing
{
    public static void Mesh(this PackedWriter file, Mesh mesh)
    {
        file.Text(mesh.Name);
        file.Vectors<Vector3>(mesh.Positions);
        file.Vectors<Vector3>(mesh.Normals);
        file.Vectors<Vector3>(mesh.Outlines);
        file.Vectors<Vector2>(mesh.Uvs);
        file.Raw<uint>(mesh.Colors);
        // Four bone numbers share one uint, Bone0 in the lowest byte: bones 1, 2, 0, 0 become
        // 0x0201.
        file.Raw<uint>([.. mesh.Weights.Select(w => (uint)(w.Bone0 | w.Bone1 << 8 | w.Bone2 << 16 | w.Bone3 << 24))]);
        file.Vectors<Vector4>([.. mesh.Weights.Select(w => w.Shares)]);
        // Neighbouring triangles use neighbouring vertices: the differences are small and compress well.
        file.Raw<int>([.. mesh.Indices.Select((index, i) => index - (i > 0 ? mesh.Indices[i - 1] : 0))]);
    }

    /// <summary>
    /// With bones left at 0, only a mesh without weights passes the checks.
    /// </summary>
    public static Mesh Mesh(this PackedReader file, int bones = 0)
    {
        var mesh = new Mesh
        {
            Name = file.Text(),
            Positions = file.Vectors<Vector3>(),
            Normals = file.Vectors<Vector3>(),
            Outlines = file.Vectors<Vector3>(),
            Uvs = file.Vectors<Vector2>(),
            Colors = file.Raw<uint>(),
        };
        var carriers = file.Raw<uint>();
        var shares = file.Vectors<Vector4>();
        var indices = file.Raw<int>();
        var count = mesh.Positions.Length;
        // Each of these arrays has one entry per position or is empty.
        foreach (var length in (int[])[mesh.Normals.Length, mesh.Outlines.Length, mesh.Uvs.Length, mesh.Colors.Length, carriers.Length])
            PackedReader.Check(length == count || length == 0);
        PackedReader.Check(carriers.Length == shares.Length && indices.Length % 3 == 0);
        mesh.Weights = new BoneWeights[carriers.Length];
        for (var i = 0; i < carriers.Length; i++)
        {
            var (c, s) = (carriers[i], shares[i]);
            // Dividing by the sum makes the shares add up to 1: 2, 1, 1, 0 become .5, .25, .25, 0.
            var weights = new BoneWeights((byte)c, (byte)(c >> 8), (byte)(c >> 16), (byte)(c >> 24), s / (s.X + s.Y + s.Z + s.W));
            // All four numbers must name a bone, even those whose share is 0.
            PackedReader.Check(Math.Max(Math.Max(weights.Bone0, weights.Bone1), Math.Max(weights.Bone2, weights.Bone3)) < bones);
            mesh.Weights[i] = weights;
        }
        for (var i = 0; i < indices.Length; i++)
        {
            // The entry before is already a full index here, so the sums must run upwards.
            if (i > 0)
                indices[i] += indices[i - 1];
            // As uint, a negative index becomes huge and fails the same comparison.
            PackedReader.Check((uint)indices[i] < count);
        }
        mesh.Indices = indices;
        return mesh;
    }

    public static void Texture(this PackedWriter file, Texture texture)
    {
        file.Text(texture.Name);
        file.Number(texture.Width);
        file.Number(texture.Height);
        file.Flag(texture.Smooth);
        file.Flag(texture.Mipmaps);
        file.Flag(texture.Repeat);
        file.Raw<byte>(texture.Pixels);
    }

    public static Texture Texture(this PackedReader file)
    {
        var (name, width, height, smooth, mipmaps, repeat, pixels) = (
            file.Text(),
            file.Number(),
            file.Number(),
            file.Flag(),
            file.Flag(),
            file.Flag(),
            file.Raw<byte>()
        );
        // Four bytes per pixel; without long, 65536 × 65536 would wrap to 0 and match an empty
        // array.
        PackedReader.Check(width > 0 && height > 0 && (long)width * height * 4 == pixels.Length);
        return new Texture(name, width, height, pixels)
        {
            Smooth = smooth,
            Mipmaps = mipmaps,
            Repeat = repeat,
            IsStill = true,
        };
    }
}
