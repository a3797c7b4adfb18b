namespace Vortan.Engine;

/// <summary>
/// A rectangle of the UI: +x right, +y up. Anchors are places in the parent's rectangle (0..1); the size is
/// what the anchors span plus <see cref="SizeDelta"/>; the pivot is the point that position, turn and scale refer to.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(.5f),
        anchorMax = new(.5f),
        pivot = new(.5f),
        anchoredPosition,
        sizeDelta = new(100);

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set
        {
            anchorMin = value;
            MarkLayout();
        }
    }
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set
        {
            anchorMax = value;
            MarkLayout();
        }
    }
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            pivot = value;
            MarkLayout();
        }
    }

    /// <summary>From the anchors' reference point to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            if (anchoredPosition != value)
            {
                anchoredPosition = value;
                MarkChanged();
            }
        }
    }
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set
        {
            if (sizeDelta != value)
            {
                sizeDelta = value;
                MarkLayout();
            }
        }
    }

    private RectTransform? ParentRect => Owner?.Parent?.Transform as RectTransform;

    public Vector2 Size
    {
        get => (ParentRect?.Size ?? Vector2.Zero) * (anchorMax - anchorMin) + sizeDelta;
        set => SizeDelta = value - (ParentRect?.Size ?? Vector2.Zero) * (anchorMax - anchorMin);
    }

    public float Width
    {
        get => Size.X;
        set => Size = Size with { X = value };
    }
    public float Height
    {
        get => Size.Y;
        set => Size = Size with { Y = value };
    }

    /// <summary>The rectangle around the local origin, which is the pivot.</summary>
    public Box Box
    {
        get
        {
            var size = Size;
            return new Box(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }

    /// <summary>What it covers of its canvas.</summary>
    public Box Area
    {
        get
        {
            var box = Box;
            Vector3 a = TransformPoint(new(box.Min, 0)),
                b = TransformPoint(new(box.Max, 0));
            return Box.Between(new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y)), new(Math.Max(a.X, b.X), Math.Max(a.Y, b.Y)));
        }
    }

    /// <summary>Fills the parent, leaving margins.</summary>
    public RectTransform Stretch(float left = 0, float right = 0, float top = 0, float bottom = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        sizeDelta = new Vector2(-left - right, -top - bottom);
        anchoredPosition = new Vector2(left - right, bottom - top) * .5f + sizeDelta * (pivot - new Vector2(.5f));
        MarkLayout();
        return this;
    }

    /// <summary>Fixes the rectangle to one point of the parent. The pivot is that same point of this rectangle.</summary>
    public RectTransform Pin(Vector2 point, Vector2 position, Vector2 size)
    {
        (anchorMin, anchorMax, pivot, anchoredPosition, sizeDelta) = (point, point, point, position, size);
        MarkLayout();
        return this;
    }

    protected override Vector3 Place
    {
        get
        {
            var z = LocalPosition.Z;
            if (ParentRect is not { } parent)
                return new Vector3(anchoredPosition, z);
            var box = parent.Box;
            var reference = anchorMin + (anchorMax - anchorMin) * pivot;
            return new Vector3(box.Min + box.Size * reference + anchoredPosition, z);
        }
    }

    protected override void SetPlace(Vector3 place)
    {
        anchoredPosition += new Vector2(place.X, place.Y) - new Vector2(Place.X, Place.Y);
        LocalPosition = new Vector3(0, 0, place.Z);
    }

    protected override void OnChanged() => MarkOrderChanged();

    // A new size moves the children too, whether or not this rectangle's own matrix was read since.
    private void MarkLayout()
    {
        MarkChanged();
        if (Owner == null)
            return;
        var children = Owner.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Transform is RectTransform child)
                child.MarkLayout();
    }

    /// <summary>What the canvas above has drawn is out of date.</summary>
    protected internal override void MarkOrderChanged()
    {
        for (var at = Owner; at != null; at = at.Parent)
            if (at.Canvas is { } canvas)
            {
                canvas.IsDirty = true;
                return;
            }
    }
}

public readonly record struct Box(float X, float Y, float Width, float Height)
{
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(X + Width, Y + Height);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public bool Contains(Vector2 p) => p.X >= X && p.Y >= Y && p.X < X + Width && p.Y < Y + Height;

    public static Box Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    /// <summary>So many times as wide around the same middle.</summary>
    public Box Widen(float times) => times == 1 ? this : this with { X = Center.X - Width * times / 2, Width = Width * times };

    public Box Intersect(Box other) =>
        Between(Vector2.Max(Min, other.Min), Vector2.Max(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max)));
}
