using Vortan.Engine.Drawing;

namespace Vortan.Tests;

/// <summary>What stands around a ring, as a camera in it meets it.</summary>
internal sealed class Surroundings
{
    private const int Columns = 9,
        Rows = 12;

    /// <summary>What is no higher than a step, or beyond the first houses, never hides a fight.</summary>
    private const float Step = .3f,
        Far = 12;

    private readonly record struct Face(Vector3 Corner, Vector3 A, Vector3 B, Vector3 Middle, float Radius);

    private readonly Face[] faces;

    public Surroundings(StageModel stage) => faces = [.. stage.Surroundings.SelectMany(FacesOf)];

    private static IEnumerable<Face> FacesOf(Mesh mesh) =>
        mesh
            .Indices.Chunk(3)
            .Select(corners => corners.Select(i => mesh.Positions[i]).ToArray())
            .Where(static at => at.Any(static corner => corner.Y > Step) && at.Any(static corner => corner.Length() < Far))
            .Select(static at =>
            {
                var middle = (at[0] + at[1] + at[2]) / 3;
                return new Face(at[0], at[1] - at[0], at[2] - at[0], middle, at.Max(corner => Vector3.Distance(corner, middle)));
            });

    /// <summary>The share of the picture in which something stands nearer than so many metres.</summary>
    public float Before(Camera camera, float metres)
    {
        var (eye, ahead) = (camera.Transform.Position, camera.Transform.Forward);
        var near = faces
            .Where(face =>
                Vector3.Distance(face.Middle, eye) < metres + face.Radius && Vector3.Dot(face.Middle - eye, ahead) > -face.Radius
            )
            .ToArray();
        var hidden = 0;
        for (var i = 0; i < Columns * Rows; i++)
        {
            var way = camera.ViewportToWorld(new((i % Columns + .5f) / Columns, (i / Columns + .5f) / Rows, 1)) - eye;
            if (near.Any(face => Meets(face, eye, Vector3.Normalize(way)) < metres))
                hidden++;
        }
        return (float)hidden / (Columns * Rows);
    }

    /// <summary>How far the way leads until it meets the face.</summary>
    private static float Meets(in Face face, Vector3 from, Vector3 way)
    {
        var across = Vector3.Cross(way, face.B);
        var size = Vector3.Dot(face.A, across);
        if (MathF.Abs(size) < 1e-8f)
            return float.MaxValue;
        var start = from - face.Corner;
        var u = Vector3.Dot(start, across) / size;
        var beside = Vector3.Cross(start, face.A);
        var v = Vector3.Dot(way, beside) / size;
        var distance = Vector3.Dot(face.B, beside) / size;
        return u >= 0 && v >= 0 && u + v <= 1 && distance > 0 ? distance : float.MaxValue;
    }
}
