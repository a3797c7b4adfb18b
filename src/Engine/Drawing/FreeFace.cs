namespace Vortan.Engine.Drawing;

/// <summary>Keeps flying hair and cloth away from a face, from wherever it is seen.</summary>
internal sealed class FreeFace : Component
{
    /// <summary>The middle of a head, some way above the bone that turns it.</summary>
    private const string Middle = "g_C_Head";

    /// <summary>Against that way: where a face ends, and where nothing near it shrinks any more.</summary>
    private const float Size = 1.15f,
        Margin = 1.5f;

    private SkinnedMeshRenderer? face;
    private int bone;

    protected internal override void OnEnable()
    {
        face ??= Get<SkinnedMeshRenderer>()!;
        bone = face.Skeleton.IndexOf(Middle);
        if (bone >= 0)
            SceneView.Of(World).Faces.Add(this);
    }

    protected internal override void OnDisable() => SceneView.Of(World).Faces.Remove(this);

    /// <summary>How much of an object between two places can be drawn: nothing in front of the face, all of it next to or behind it.</summary>
    public float Leaves(Vector3 eye, Vector3 from, Vector3 to, float width)
    {
        if (!face!.Enabled)
            return 1;
        var head = face.Bones[bone];
        var (middle, size) = (head.Position, Vector3.Distance(head.Position, head.Parent!.Position));
        var sight = middle - eye;
        var distance = sight.Length();
        // A head that looks away shows only hair.
        if (distance < 1e-3f || Vector3.Dot(head.Forward, sight) > .2f * distance)
            return 1;
        sight /= distance;
        var (a, b) = (Onto(from), Onto(to));
        if (a.Depth > distance && b.Depth > distance)
            return 1;
        var way = b.Place - a.Place;
        var nearest = a.Place + way * Math.Clamp(-Vector3.Dot(a.Place, way) / Math.Max(way.LengthSquared(), 1e-8f), 0, 1);
        return Math.Clamp(((nearest.Length() - width / 2) / size - Size) / (Margin - Size), 0, 1);

        // Where the eye sees the point next to the head, in metres there.
        (Vector3 Place, float Depth) Onto(Vector3 point)
        {
            var depth = Math.Max(.05f, Vector3.Dot(point - eye, sight));
            return ((point - eye - sight * depth) * (distance / depth), depth);
        }
    }
}
