/*
 * Writes shapes straight into the fighter's shared Mesh as grids of vertices: superellipsoids from
 * a Blob, and tubes swept along a closed path. Each shape notes the vertex count, adds its
 * vertices row by row through AddVertex, then has Mesh.Net join them, so nothing else may add
 * vertices in between. The first column or side is repeated at the end to close the seam. An open
 * blob also sends its lowest ring through AddClosedTube, the routine AddRing ends in as well.
 */
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>A ball, dome, pad or rounded box, made directly from its formula. Used for everything hard: plates, buckles, lenses, pouches.</summary>
public record Blob
{
    public required Vector3 Centre;
    public required Vector3 Radii;
    public required int Color;
    public required int Bone;
    public FigurePart Part;
    public Quaternion Turn = Quaternion.Identity;

    /// <summary>1 = ball, towards 0 = box.</summary>
    public float Roundness = 1;

    /// <summary>Elevation in degrees where the shell starts: -90 = closed, 0 = half shell.</summary>
    public float From = -90;
    /// <summary>
    /// A colour for the edge of an open shell. Below 0 the edge takes Color and a thinner tube; on
    /// a closed blob it has no effect.
    /// </summary>
    public int Rim = -1;
    public int Columns = 12;
    public int Rows = 5;
    public float Line = 1;
}

public sealed partial class FighterBuilder
{
    public void Add(Blob blob)
    {
        float from = blob.From * Degree;
        var open = blob.From > -89;
        var first = Mesh.Vertices.Count;
        for (var row = 0; row <= blob.Rows; row++)
        {
            float elevation = Mix(from, Pi / 2, row / (float)blob.Rows);
            for (var column = 0; column <= blob.Columns; column++)
            {
                Surface(blob, column * Turn / blob.Columns, elevation, out Vector3 position, out Vector3 normal);
                var index = AddVertex(position, normal, normal, blob.Color, 0, blob.Line, Limb.Loose, blob.Bone, blob.Part);
                if (blob.Part != FigurePart.Hair)
                    continue;
                // Strands lie around a ball of hair: that makes it a curl. A spiral would break where it begins.
                var vertex = Mesh.Vertices[index];
                // Grows from 0 on the lowest row to one strand per .0085 of head scale at the top:
                // a Y radius of .034 at HeadScale 1 gives 4, so each of 5 rows adds .8.
                vertex.Strand = blob.Radii.Y / (.0085f * HeadScale) * row / blob.Rows;
                Mesh.Vertices[index] = vertex;
            }
        }
        Mesh.Net(first, blob.Columns, blob.Rows);
        if (open)
            AddBlobEdge(blob, from);
    }

    /// <summary>A rounded edge around the opening of a shell, in the rim colour.</summary>
    private void AddBlobEdge(Blob blob, float elevation)
    {
        var thickness = blob.Rim >= 0 ? .012f * Height : .008f * Height;
        var color = blob.Rim >= 0 ? blob.Rim : blob.Color;
        var path = new Vector3[blob.Columns + 1];
        for (var column = 0; column <= blob.Columns; column++)
            Surface(blob, column * Turn / blob.Columns, elevation, out path[column], out _);
        AddClosedTube(path, Vector3.Transform(Vector3.UnitY, blob.Turn), thickness, thickness, color, blob.Bone, Limb.Loose, blob.Line);
    }

    /// <summary>
    /// Exponents below 1 push sine and cosine towards 1 and so square the shape: at Roundness .5 a
    /// cosine of .25 becomes .5. The normal takes the exponent 2 - round and is divided by the
    /// radii, as the gradient of the same formula, so no radius may be 0.
    /// </summary>
    private static void Surface(Blob blob, float angle, float elevation, out Vector3 position, out Vector3 normal)
    {
        float round = blob.Roundness;
        Vector3 Shape(float exponent) =>
            Vec(
                SignedPower(MathF.Cos(elevation), exponent) * SignedPower(MathF.Sin(angle), exponent),
                SignedPower(MathF.Sin(elevation), exponent),
                SignedPower(MathF.Cos(elevation), exponent) * SignedPower(MathF.Cos(angle), exponent)
            );
        position = blob.Centre + Vector3.Transform(Shape(round) * blob.Radii, blob.Turn);
        normal = Vector3.Transform(NormalizeOr(Shape(2 - round) / blob.Radii, Vector3.UnitY), blob.Turn);
    }

    /// <summary>An oval ring: scarf rolls, headbands, cuffs on hard parts.</summary>
    public void AddRing(
        Vector3 centre,
        Quaternion turn,
        float radiusX,
        float radiusZ,
        float thickness,
        float tallness,
        int color,
        int bone,
        int columns = 20,
        float wave = 0
    )
    {
        var path = new Vector3[columns + 1];
        for (var i = 0; i <= columns; i++)
        {
            float angle = i * Turn / columns;
            // Three whole waves fit into the ring, so its last point meets its first.
            var local = Vec(MathF.Sin(angle) * radiusX, wave * MathF.Sin(angle * 3 + 1), MathF.Cos(angle) * radiusZ);
            path[i] = centre + Vector3.Transform(local, turn);
        }
        AddClosedTube(path, Vector3.Transform(Vector3.UnitY, turn), thickness, thickness * tallness, color, bone, Limb.Trunk, 1);
    }

    /// <param name="facing">Where each point looks, for a strap that lies flat on what it crosses.</param>
    public void AddClosedTube(
        Vector3[] path,
        Vector3 up,
        float halfWidth,
        float halfHeight,
        int color,
        int bone,
        Limb part,
        float line,
        Vector3[]? facing = null,
        Func<Vector3, Vector3>? carrier = null
    )
    {
        const int sides = 6;
        var count = path.Length - 1;
        var first = Mesh.Vertices.Count;
        for (var i = 0; i <= count; i++)
        {
            // The path must end with a copy of its first point. Neighbours are taken modulo count,
            // so with 20 columns points 0 and 20 both use path[1] - path[19] and get the same
            // section.
            var along = path[(i + 1) % count] - path[(i + count - 1) % count];
            // With facing given, up comes to lie across the strap and outwards follows facing, so
            // halfWidth is the thickness and halfHeight half the breadth. Where along and facing
            // are parallel, the previous up is kept.
            if (facing != null)
                up = NormalizeOr(Vector3.Cross(along, facing[i]), up);
            var outwards = NormalizeOr(Vector3.Cross(up, along), Vector3.UnitX);
            for (var side = 0; side <= sides; side++)
            {
                float angle = side * Turn / sides;
                var offset = outwards * MathF.Cos(angle) * halfWidth + up * MathF.Sin(angle) * halfHeight;
                // Dividing by the half sizes, where the offset multiplies, gives the true normal
                // of an oval; both must be above 0.
                var normal = Vector3.Normalize(outwards * MathF.Cos(angle) / halfWidth + up * MathF.Sin(angle) / halfHeight);
                AddVertex(path[i] + offset, normal, normal, color, 0, line, part, bone, carrier: carrier?.Invoke(path[i]));
            }
        }
        Mesh.Net(first, sides, count);
    }
}
