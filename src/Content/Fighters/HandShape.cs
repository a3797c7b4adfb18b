using System.Collections.Concurrent;
using Vortan.Content.Geometry;
using static Vortan.Content.Geometry.Maths;

namespace Vortan.Content.Fighters;

/// <summary>
/// The form of a hand of factor 1 with spread fingers: x along them, y out of its back, z to the thumb. One skin goes from the
/// wrist over balls and knuckles into every finger.
/// </summary>
public sealed class HandShape
{
    private const int MostTriangles = 900;

    private static readonly ConcurrentDictionary<float, Lazy<HandShape>> made = new();

    private readonly Solid palm = new();
    private readonly Solid[] fingers;

    /// <summary>All fighters share the few that there are: making one took a third of the time in which a fighter is built.</summary>
    /// <param name="plump">Factor on the thickness: gloves are thicker than hands.</param>
    public static HandShape Of(float plump) => made.GetOrAdd(plump, static plump => new(() => new HandShape(plump))).Value;

    private HandShape(float plump)
    {
        MakePalm(plump);
        fingers = [.. Finger.All.Select(finger => MakeFinger(finger, plump))];
        Skin = new SurfaceNet(Distance, Vec(-.016f, -.056f, -.062f), Vec(.205f, .030f, .100f), Vec(.0066f, .0052f, .0052f));
        var carriers = Skin.Points.Select(Carriers).ToArray();
        int[][] all =
        [
            .. Skin.Quads.SelectMany(static q =>
                (int[][])
                    [
                        [q.A, q.B, q.C],
                        [q.A, q.C, q.D],
                    ]
            ),
        ];
        // Where joints bend, more is needed than the form at rest shows.
        Triangles =
        [
            .. Thinning.To(MostTriangles, Skin.Points, all, (a, b) => 1e-6f * (carriers[a].Shares - carriers[b].Shares).LengthSquared()),
        ];
    }

    public SurfaceNet Skin { get; }

    public IReadOnlyList<int[]> Triangles { get; }

    private float Distance(Vector3 point)
    {
        var nearest = palm.Distance(point);
        var ofPalm = nearest;
        for (var i = 0; i < fingers.Length; i++)
            // Each grows softly out of the palm, but none into its neighbour.
            nearest = MathF.Min(nearest, SoftMin(ofPalm, fingers[i].Distance(point), i == 0 ? .020f : .009f));
        return nearest;
    }

    private static float SoftMin(float a, float b, float width)
    {
        var overlap = MathF.Max(width - MathF.Abs(a - b), 0) / width;
        return MathF.Min(a, b) - overlap * overlap * width * .25f;
    }

    private void MakePalm(float plump)
    {
        palm.Blend = .012f;
        palm.Capsule(Vec(-.03f, 0, .006f), Vec(.010f, -.001f, .006f), .0185f * plump, .0170f * plump);
        palm.Capsule(Vec(-.03f, 0, -.006f), Vec(.010f, -.001f, -.006f), .0185f * plump, .0170f * plump);
        foreach (var finger in Finger.All.Skip(1))
            palm.Capsule(Vec(.012f, -.001f, finger.Root.Z * .45f), finger.Root - Vec(.004f, .001f, 0), .0150f * plump, .0116f * plump);
        // The balls of the thumb and of the little finger.
        palm.Ellipsoid(Vec(.036f, -.011f, .022f), Vec(.030f, .0135f, .0165f) * plump, .014f, Euler(0, -28, 0));
        palm.Ellipsoid(Vec(.036f, -.008f, -.021f), Vec(.032f, .0125f, .0120f) * plump, .014f);
    }

    private static Solid MakeFinger(Finger finger, float plump)
    {
        var solid = new Solid { Blend = .005f };
        var radius = finger.Radius * plump;
        var joints = finger.Joints;
        solid.Capsule(joints[0], joints[1], radius * 1.06f, radius * .97f);
        solid.Capsule(joints[1], joints[2], radius * .98f, radius * .88f);
        solid.Capsule(joints[2], joints[3], radius * .90f, radius * .74f);
        return solid;
    }

    /// <summary>How dark it is between two fingers that lie together: what keeps a closed hand from being a mitten.</summary>
    public float Shade(Vector3 point, Vector3 normal)
    {
        var own = Enumerable.Range(0, fingers.Length).MinBy(i => fingers[i].Distance(point));
        if (own == 0)
            return 0;
        var beside = normal.Z > 0 ? own - 1 : own + 1;
        var along = Vector3.Dot(point - Finger.All[own].Joints[0], Finger.All[own].Way);
        return beside is 0 or 5 ? 0 : SmoothStep(.45f, .85f, MathF.Abs(normal.Z)) * SmoothStep(.004f, .016f, along);
    }

    /// <summary>How far a place lies beyond the edge of a glove without fingertips; below 0 it is in the glove.</summary>
    public float PastGlove(Vector3 point)
    {
        var nearest = Enumerable.Range(0, fingers.Length).MinBy(i => fingers[i].Distance(point));
        var finger = Finger.All[nearest];
        var past = Vector3.Dot(point - finger.Joints[1], finger.Way);
        return MathF.Min(past, finger.Radius * .6f - fingers[nearest].Distance(point));
    }

    /// <summary>The finger that carries a place, and its shares in it: of the palm and of the three bones.</summary>
    public (int Finger, Vector4 Shares) Carriers(Vector3 point)
    {
        var nearest = Enumerable.Range(0, fingers.Length).MinBy(i => fingers[i].Distance(point));
        var finger = Finger.All[nearest];
        float Beyond(int joint, float width) =>
            SmoothStep(-width, width, Vector3.Dot(point - finger.Joints[joint], finger.Way) / finger.Radius);
        // The thumb begins inside the palm, whose back stays where it is.
        var first = Beyond(0, .9f) * SmoothStep(.018f, .003f, fingers[nearest].Distance(point));
        var (second, third) = (Beyond(1, .62f), Beyond(2, .55f));
        return (nearest, new Vector4(1 - first, first * (1 - second), first * second * (1 - third), first * second * third));
    }
}
