using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>Colours a text or picture with a gradient. Outlines and shadows keep their own colour.</summary>
public sealed class GradationMesh : Component, IMeshEffect
{
    public enum GradationType
    {
        /// <summary>Four corner colours over the whole element.</summary>
        Rect,

        /// <summary>The same over each single letter.</summary>
        Sprite,
        Vertical,
        Horizontal,
    }

    public GradationType gradationType { get; init; }
    public Color topLeftColor { get; init; } = Color.White;
    public Color topRightColor { get; init; } = Color.White;
    public Color bottomLeftColor { get; init; } = Color.White;
    public Color bottomRightColor { get; init; } = Color.White;

    /// <summary>From below, or from the left.</summary>
    public Gradient gradient { get; init; } = new(Color.White, Color.White);

    protected internal override void OnCreate() => Get<Graphic>()?.AddEffect(this);

    protected internal override void OnEnable() => Get<Graphic>()?.MarkMesh();

    protected internal override void OnDisable() => Get<Graphic>()?.MarkMesh();

    void IMeshEffect.Modify(UiMesh mesh, Box area)
    {
        var first = mesh.VertexCount - mesh.VertexCount / mesh.Layers;
        var (isAlong, axis) = (gradationType >= GradationType.Vertical, gradationType == GradationType.Vertical ? 1 : 0);
        if (isAlong && gradient.Colors.Count > 2)
        {
            Split(mesh, area, first, axis);
            return;
        }
        for (var i = first; i < mesh.VertexCount; i++)
        {
            ref var vertex = ref mesh.Vertices[i];
            var place = (vertex.Position - area.Min) / area.Size;
            // Corners of a quad run from the bottom left against the clock.
            if (gradationType == GradationType.Sprite)
                place = new(i % 4 is 1 or 2 ? 1 : 0, i % 4 >= 2 ? 1 : 0);
            vertex.Color = Painted(vertex.Color, isAlong ? gradient.Evaluate(place[axis]) : At(place));
        }
    }

    private Color At(Vector2 place) =>
        Color.Lerp(Color.Lerp(bottomLeftColor, bottomRightColor, place.X), Color.Lerp(topLeftColor, topRightColor, place.X), place.Y);

    /// <summary>A fading element fades with its colours.</summary>
    private static uint Painted(uint before, Color color) => color.WithAlpha(color.A * (before >> 24) / 255f).Packed;

    /// <summary>Between two corners colours run evenly, so that each quad is cut where the gradient has a key.</summary>
    private void Split(UiMesh mesh, Box area, int firstPainted, int axis)
    {
        var (from, size) = (area.Min[axis], area.Size[axis]);
        var cuts = gradient.Colors.Select(c => from + c.Time * size).ToArray();
        var (quad, painted) = (0, firstPainted / 4);
        mesh.ChangeTriangles(corners =>
        {
            var source = corners.ToArray();
            corners.Clear();
            for (var i = 0; i < source.Length; i += 6, quad++)
            {
                // Of six corners the first, second, third and fifth are those of the quad.
                var (a, b, c, d) = (source[i], source[i + 1], source[i + 2], source[i + 4]);
                if (quad < painted)
                {
                    Add(a, b, c, d);
                    continue;
                }
                // Ends of the two edges that run along the gradient.
                var (low1, high1, low2, high2) = axis == 1 ? (a, d, b, c) : (a, b, d, c);
                var (start, end) = (low1.Position[axis], high1.Position[axis]);
                var last = 0f;
                foreach (var cut in cuts.Append(end))
                {
                    var share = end == start ? 1 : Math.Clamp((cut - start) / (end - start), 0, 1);
                    if (share <= last)
                        continue;
                    var (p, q, r, s) = (Mix(low1, high1, last), Mix(low2, high2, last), Mix(low2, high2, share), Mix(low1, high1, share));
                    if (axis == 1)
                        Add(p, q, r, s);
                    else
                        Add(p, s, r, q);
                    last = share;
                }
            }

            void Add(in UiVertex a, in UiVertex b, in UiVertex c, in UiVertex d) => corners.AddRange([a, b, c, c, d, a]);
        });

        UiVertex Mix(in UiVertex a, in UiVertex b, float t)
        {
            var corner = new UiVertex(Vector2.Lerp(a.Position, b.Position, t), Vector2.Lerp(a.Uv, b.Uv, t), a.Color)
            {
                Extra = Vector2.Lerp(a.Extra, b.Extra, t),
            };
            corner.Color = Painted(a.Color, gradient.Evaluate((corner.Position[axis] - from) / size));
            return corner;
        }
    }
}
