/*
 * Turns a figure model into bytes and back. Write and Read are mirror images: nothing in the data
 * names a field, so each value is known only by its place in the sequence, and lists are preceded
 * by their counts or carry their own length. Read also checks the relations between bones, parts,
 * chains and capsules that building a figure relies on, and ReadChain does so for a single chain.
 */
using Vortan.Engine.Animation;

namespace Vortan.Engine.Drawing;

/// <summary>The stored form of a <see cref="FigureModel"/>.</summary>
public static class FigureFile
{
    private const uint Mark = 0x47_49_46_4F; // "OFIG"
    /// <summary>
    /// Goes to both writer and reader. Give it a new number whenever the order or the kind of the
    /// stored values changes.
    /// </summary>
    private const int Version = 5;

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
        // Parts without triangles are written too, since a part is found by its position and Read
        // expects one for each FigurePart.
        foreach (var part in model.Parts)
        {
            file.Mesh(part);
            file.Number(part.Shapes.Length);
            foreach (var shape in part.Shapes)
            {
                file.Text(shape.Name);
                file.Vectors<Vector3>(shape.Ways);
            }
        }
        // The flag tells Read whether a mesh and a picture follow or the grip comes next.
        file.Flag(model.BrokenBody != null);
        if (model.BrokenBody is { } broken)
        {
            file.Mesh(broken.Mesh);
            file.Texture(broken.ClothesPicture);
        }
        file.Raw([model.Grip]);
        file.Number(model.Palettes.Length);
        foreach (var palette in model.Palettes)
            file.Texture(palette);
        file.Texture(model.FacePicture);
        file.Flag(model.LaughsWithOpenEyes);
        file.Texture(model.ClothesPicture);
        file.Number(model.Chains.Count);
        foreach (var chain in model.Chains)
        {
            file.Raw([chain.Parent, chain.FirstBone]);
            file.Raw<Vector3>(chain.Rest);
            // Six floats in one block; ReadChain takes them apart by index, with Outwards in the
            // last three.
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
            file.Float(part.Thickness.X);
            file.Float(part.Thickness.Y);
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
            // A parent must come before its children, because FigureModel fills its bone arrays in
            // one pass and looks up bones[parent] on the way. Bone 0 can therefore only have -1,
            // which means no parent.
            PackedReader.Check(parents[i] >= -1 && parents[i] < i);
        }
        var bind = file.Raw<Matrix4x4>();
        PackedReader.Check(bind.Length == names.Length && names.Length is > 0 and <= 256);
        var parts = new Mesh[file.Count()];
        PackedReader.Check(parts.Length == Enum.GetValues<FigurePart>().Length);
        for (var i = 0; i < parts.Length; i++)
        {
            parts[i] = file.Mesh(names.Length);
            parts[i].Shapes = new BlendShape[file.Count()];
            for (var shape = 0; shape < parts[i].Shapes.Length; shape++)
            {
                parts[i].Shapes[shape] = new BlendShape(file.Text(), file.Vectors<Vector3>());
                // A shape holds one way for each vertex of its mesh.
                PackedReader.Check(parts[i].Shapes[shape].Ways.Length == parts[i].Positions.Length);
            }
        }
        var broken = file.Flag() ? new FigureBody(file.Mesh(names.Length), file.Texture()) : null;
        var grip = file.Raw<FigureGrip>();
        PackedReader.Check(grip.Length == 1);
        var palettes = new Texture[file.Count()];
        // Building clamps the side to the last palette, and IsPolished reads the first, so there
        // must be at least one.
        PackedReader.Check(palettes.Length > 0);
        for (var i = 0; i < palettes.Length; i++)
            palettes[i] = file.Texture();
        // C# evaluates the elements of a tuple from left to right, which keeps these reads in the
        // order of Write. The same holds for the constructor arguments below.
        var (face, laughsWithOpenEyes, clothes) = (file.Texture(), file.Flag(), file.Texture());
        var chains = new HangingChain[file.Count()];
        for (var i = 0; i < chains.Length; i++)
            chains[i] = ReadChain(file, names.Length);
        // JoinsNext refers to the chain that follows, so the last one may not have it set.
        PackedReader.Check(chains.Length == 0 || !chains[^1].JoinsNext);
        var body = new BodyCapsule[file.Count()];
        for (var i = 0; i < body.Length; i++)
        {
            var ends = file.Raw<int>();
            // As uint a negative index becomes huge, -1 for example 4294967295, so one comparison
            // rules out both ends of the range.
            PackedReader.Check(ends.Length == 2 && (uint)ends[0] < names.Length && (uint)ends[1] < names.Length);
            body[i] = new BodyCapsule(ends[0], ends[1], file.Float(), file.Flag(), file.Flag(), new(file.Float(), file.Float()));
        }
        return new FigureModel
        {
            Name = name,
            Skeleton = new Skeleton(names, [.. parents], bind),
            Parts = parts,
            Palettes = palettes,
            FacePicture = face,
            LaughsWithOpenEyes = laughsWithOpenEyes,
            ClothesPicture = clothes,
            BrokenBody = broken,
            Grip = grip[0],
            Chains = chains,
            Body = body,
        };
    }

    private static HangingChain ReadChain(PackedReader file, int bones)
    {
        var links = file.Raw<int>();
        var rest = file.Raw<Vector3>();
        var v = file.Raw<float>();
        PackedReader.Check(links.Length == 2 && rest.Length > 1 && v.Length == 6);
        // A chain owns one bone fewer than it has rest points. With 60 bones and 5 points it
        // covers 4 bones, so FirstBone may be 56 at most, for bones 56 to 59.
        PackedReader.Check((uint)links[0] < bones && links[1] > 0 && links[1] <= bones - (rest.Length - 1));
        return new HangingChain(links[0], links[1], rest, v[0], v[1], v[2], new Vector3(v[3], v[4], v[5]), file.Flag(), file.Flag());
    }
}
