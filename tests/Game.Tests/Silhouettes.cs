/*
 * Draws two fighters in software into small depth grids and counts how much of the first one the
 * second one covers. Hidden has Draw fill one grid per fighter and then compares them cell by
 * cell; Draw poses the enabled skinned meshes and hands their triangles to Fill. The grids and the
 * posed mesh are reused by later calls, so two calls must not run on one instance at the same
 * time.
 */
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;

namespace Vortan.Tests;

/// <summary>Which places of the picture two people take, with hair, clothes and all that they carry, and which of them is in front.</summary>
internal sealed class Silhouettes
{
    private const int Columns = 90,
        Rows = 160;

    private readonly float[] far = new float[Columns * Rows],
        near = new float[Columns * Rows];
    private readonly Mesh posed = new();

    /// <summary>Share of a fighter's picture that the other one hides, 0 to 1.</summary>
    public float Hidden(Camera camera, FighterView person, FighterView before)
    {
        Draw(camera, person, far);
        Draw(camera, before, near);
        var (all, hidden) = (0, 0);
        // A cell that a fighter doesn't touch keeps float.MaxValue: it isn't counted for person,
        // and for before it hides nothing.
        for (var i = 0; i < far.Length; i++)
            if (far[i] < float.MaxValue)
                (all, hidden) = (all + 1, hidden + (near[i] < far[i] ? 1 : 0));
        return (float)hidden / Math.Max(1, all);
    }

    private void Draw(Camera camera, FighterView person, float[] depths)
    {
        Array.Fill(depths, float.MaxValue);
        foreach (var part in person.Body.AllInChildren<SkinnedMeshRenderer>())
        {
            if (!part.Enabled || part.Mesh == null)
                continue;
            part.BakeMesh(posed);
            var places = Array.ConvertAll(posed.Positions, camera.WorldToViewport);
            for (var i = 0; i + 2 < posed.Indices.Length; i += 3)
                Fill(places[posed.Indices[i]], places[posed.Indices[i + 1]], places[posed.Indices[i + 2]], depths);
        }
    }

    private static void Fill(Vector3 a, Vector3 b, Vector3 c, float[] depths)
    {
        // A triangle with a corner behind the camera or closer than .1 is dropped whole, as its
        // projected corners would be of no use.
        if (MathF.Min(a.Z, MathF.Min(b.Z, c.Z)) < .1f)
            return;
        Vector3 grid = new(Columns, Rows, 1);
        (a, b, c) = (a * grid, b * grid, c * grid);
        Vector3 low = Vector3.Min(a, Vector3.Min(b, c)),
            high = Vector3.Max(a, Vector3.Max(b, c));
        var size = Cross(b - a, c - a);
        for (var y = Math.Max(0, (int)low.Y); y <= Math.Min(Rows - 1, (int)high.Y); y++)
        for (var x = Math.Max(0, (int)low.X); x <= Math.Min(Columns - 1, (int)high.X); x++)
        {
            var at = new Vector3(x + .5f, y + .5f, 0);
            // Multiplying by size accepts triangles of either winding. The whole triangle gets the
            // depth of its nearest corner.
            if (Cross(b - a, at - a) * size >= 0 && Cross(c - b, at - b) * size >= 0 && Cross(a - c, at - c) * size >= 0)
                depths[y * Columns + x] = MathF.Min(depths[y * Columns + x], low.Z);
        }
    }

    private static float Cross(Vector3 a, Vector3 b) => a.X * b.Y - a.Y * b.X;
}
