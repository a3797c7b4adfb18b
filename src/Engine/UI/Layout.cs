namespace Vortan.Engine.UI;

public enum Direction
{
    Horizontal,
    Vertical,
}

/// <summary>Sets sizes and places before a canvas is drawn. Inner groups come first, because outer ones ask for their size.</summary>
internal static class Layout
{
    public static void ArrangeAll(SceneObject at)
    {
        var children = at.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].ActiveInHierarchy)
                ArrangeAll(children[i]);
        var components = at.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is LayoutGroup { IsActiveAndEnabled: true } group)
                group.Arrange();
    }
}

/// <summary>
/// Sets its active children side by side or below each other. With <see cref="FitsContent"/> its own rectangle takes
/// the size that they need.
/// </summary>
public sealed class LayoutGroup : Component
{
    public Direction Direction { get; set; }
    public float Spacing { get; set; }

    /// <summary>Left, bottom, right, top.</summary>
    public Vector4 Padding { get; set; }

    /// <summary>Where the children stand across the direction, and along it when room is left: 0 left or top, 1 right or bottom.</summary>
    public Vector2 Align { get; set; } = new(.5f);
    public bool FitsContent { get; set; }

    internal void Arrange()
    {
        var rect = Owner.Rect;
        var (along, count) = (0f, 0);
        var children = Owner.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (!children[i].Active)
                continue;
            var size = children[i].Rect.Size;
            along += Along(size);
            count++;
        }
        if (count == 0)
            return;
        along += Spacing * (count - 1);
        var (before, after) = Direction == Direction.Horizontal ? (Padding.X, Padding.Z) : (Padding.W, Padding.Y);
        var (low, high) = Direction == Direction.Horizontal ? (Padding.Y, Padding.W) : (Padding.X, Padding.Z);
        if (FitsContent)
            Resize(
                rect,
                Direction == Direction.Horizontal ? new(along + before + after, rect.Height) : new(rect.Width, along + before + after)
            );

        var box = rect.Box;
        var room = Along(box.Size) - before - after;
        var at = before + (room - along) * (Direction == Direction.Horizontal ? Align.X : Align.Y);
        for (var i = 0; i < children.Count; i++)
        {
            if (!children[i].Active)
                continue;
            var child = children[i].Rect;
            var size = child.Size;
            var min =
                Direction == Direction.Horizontal
                    ? new Vector2(box.X + at, box.Y + low + (box.Height - low - high - size.Y) * (1 - Align.Y))
                    : new Vector2(box.X + low + (box.Width - low - high - size.X) * Align.X, box.Y + box.Height - at - size.Y);
            Place(child, min, size);
            at += Along(size) + Spacing;
        }
    }

    private float Along(Vector2 size) => Direction == Direction.Horizontal ? size.X : size.Y;

    private static void Resize(RectTransform rect, Vector2 size)
    {
        if ((rect.Size - size).LengthSquared() > .01f)
            rect.Size = size;
    }

    /// <summary>Puts the lower left corner of a child at a place of the parent's rectangle, whatever its anchors are.</summary>
    private static void Place(RectTransform child, Vector2 min, Vector2 size)
    {
        var parent = child.Owner.Parent!.Rect.Box;
        var reference = parent.Min + parent.Size * (child.AnchorMin + (child.AnchorMax - child.AnchorMin) * child.Pivot);
        var target = min + size * child.Pivot - reference;
        if ((child.AnchoredPosition - target).LengthSquared() > .01f)
            child.AnchoredPosition = target;
    }
}
