using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing;

/// <summary>The stored form of a <see cref="FigureModel"/>.</summary>
public static class FigureFile
{
    private const uint Mark = 0x47_49_46_4F;   // "OFIG"
    private const int Version = 1;

    public static byte[] Write(FigureModel model)
    {
        using var file = new PackedWriter(Mark, Version);
        file.Text(model.Name);
        file.Number(model.Skeleton.Count);
        for (var i = 0; i < model.Skeleton.Count; i++)
        {
            file.Text(model.Skeleton.Names[i]);
            file.Number(model.Skeleton.Parents[i]);
        }
        file.Raw<Matrix4x4>([.. model.Skeleton.Bind]);
        file.Number(model.Parts.Length);
        foreach (var part in model.Parts) WriteMesh(file, part);
        file.Number(model.Palettes.Length);
        foreach (var palette in model.Palettes) WriteTexture(file, palette);
        WriteTexture(file, model.FacePicture);
        file.Number(model.Chains.Count);
        foreach (var chain in model.Chains)
        {
            file.Raw([chain.Parent, chain.FirstBone]);
            file.Raw<Vector3>(chain.Rest);
            file.Raw([chain.Stiffness, chain.Gravity, chain.Wind, chain.Outwards.X, chain.Outwards.Y, chain.Outwards.Z]);
            file.Flag(chain.IsHair);
            file.Flag(chain.JoinsNext);
        }
        file.Number(model.Body.Count);
        foreach (var part in model.Body)
        {
            file.Raw([part.From, part.To]);
            file.Float(part.Radius);
            file.Flag(part.StopsHair);
            file.Flag(part.StopsCloth);
        }
        return file.ToArray();
    }

    public static FigureModel Read(ReadOnlySpan<byte> data)
    {
        var file = new PackedReader(data, Mark, Version);
        var name = file.Text();
        var (names, parents) = (new string[file.Count()], new List<int>());
        for (var i = 0; i < names.Length; i++)
        {
            names[i] = file.Text();
            parents.Add(file.Number());
            PackedReader.Check(parents[i] >= -1 && parents[i] < i);
        }
        var bind = file.Raw<Matrix4x4>();
        PackedReader.Check(bind.Length == names.Length && names.Length is > 0 and <= 256);
        var parts = new Mesh[file.Count()];
        PackedReader.Check(parts.Length == Enum.GetValues<FigurePart>().Length);
        for (var i = 0; i < parts.Length; i++) parts[i] = ReadMesh(file, names.Length);
        var palettes = new Texture[file.Count()];
        PackedReader.Check(palettes.Length > 0);
        for (var i = 0; i < palettes.Length; i++) palettes[i] = ReadTexture(file);
        var face = ReadTexture(file);
        var chains = new HangingChain[file.Count()];
        for (var i = 0; i < chains.Length; i++) chains[i] = ReadChain(file, names.Length);
        PackedReader.Check(chains.Length == 0 || !chains[^1].JoinsNext);
        var body = new BodyCapsule[file.Count()];
        for (var i = 0; i < body.Length; i++)
        {
            var ends = file.Raw<int>();
            PackedReader.Check(ends.Length == 2 && (uint)ends[0] < names.Length && (uint)ends[1] < names.Length);
            body[i] = new BodyCapsule(ends[0], ends[1], file.Float(), file.Flag(), file.Flag());
        }
        return new FigureModel { Name = name, Skeleton = new Skeleton(names, [.. parents], bind), Parts = parts, Palettes = palettes, FacePicture = face, Chains = chains, Body = body };
    }

    private static void WriteMesh(PackedWriter file, Mesh mesh)
    {
        file.Text(mesh.Name);
        file.Vectors<Vector3>(mesh.Positions);
        file.Vectors<Vector3>(mesh.Normals);
        file.Vectors<Vector3>(mesh.Outlines);
        file.Vectors<Vector2>(mesh.Uvs);
        file.Raw<uint>(mesh.Colors);
        file.Raw<uint>([.. mesh.Weights.Select(w => (uint)(w.Bone0 | w.Bone1 << 8 | w.Bone2 << 16 | w.Bone3 << 24))]);
        file.Vectors<Vector4>([.. mesh.Weights.Select(w => w.Shares)]);
        // Neighbouring triangles use neighbouring vertices: the differences are small and compress well.
        file.Raw<int>([.. mesh.Indices.Select((index, i) => index - (i > 0 ? mesh.Indices[i - 1] : 0))]);
    }

    private static Mesh ReadMesh(PackedReader file, int bones)
    {
        var mesh = new Mesh
        {
            Name = file.Text(), Positions = file.Vectors<Vector3>(), Normals = file.Vectors<Vector3>(), Outlines = file.Vectors<Vector3>(),
            Uvs = file.Vectors<Vector2>(), Colors = file.Raw<uint>(),
        };
        var carriers = file.Raw<uint>();
        var shares = file.Vectors<Vector4>();
        var indices = file.Raw<int>();
        var count = mesh.Positions.Length;
        PackedReader.Check(mesh.Normals.Length == count && mesh.Outlines.Length == count && mesh.Uvs.Length == count && mesh.Colors.Length == count
            && carriers.Length == count && shares.Length == count && indices.Length % 3 == 0);
        mesh.Weights = new BoneWeights[count];
        for (var i = 0; i < count; i++)
        {
            var (c, s) = (carriers[i], shares[i]);
            var weights = new BoneWeights((byte)c, (byte)(c >> 8), (byte)(c >> 16), (byte)(c >> 24), s / (s.X + s.Y + s.Z + s.W));
            PackedReader.Check(Math.Max(Math.Max(weights.Bone0, weights.Bone1), Math.Max(weights.Bone2, weights.Bone3)) < bones);
            mesh.Weights[i] = weights;
        }
        for (var i = 0; i < indices.Length; i++)
        {
            if (i > 0) indices[i] += indices[i - 1];
            PackedReader.Check((uint)indices[i] < count);
        }
        mesh.Indices = indices;
        return mesh;
    }

    private static HangingChain ReadChain(PackedReader file, int bones)
    {
        var links = file.Raw<int>();
        var rest = file.Raw<Vector3>();
        var v = file.Raw<float>();
        PackedReader.Check(links.Length == 2 && rest.Length > 1 && v.Length == 6);
        PackedReader.Check((uint)links[0] < bones && links[1] > 0 && links[1] <= bones - (rest.Length - 1));
        return new HangingChain(links[0], links[1], rest, v[0], v[1], v[2], new Vector3(v[3], v[4], v[5]), file.Flag(), file.Flag());
    }

    private static void WriteTexture(PackedWriter file, Texture texture)
    {
        file.Text(texture.Name);
        file.Number(texture.Width);
        file.Number(texture.Height);
        file.Flag(texture.Smooth);
        file.Flag(texture.Mipmaps);
        file.Raw<byte>(texture.Pixels);
    }

    private static Texture ReadTexture(PackedReader file)
    {
        var (name, width, height, smooth, mipmaps, pixels) = (file.Text(), file.Number(), file.Number(), file.Flag(), file.Flag(), file.Raw<byte>());
        PackedReader.Check(width > 0 && height > 0 && (long)width * height * 4 == pixels.Length);
        return new Texture(name, width, height, pixels) { Smooth = smooth, Mipmaps = mipmaps };
    }
}
