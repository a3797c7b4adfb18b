using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>
/// The root of a UI tree. Canvases are drawn over the 3D cameras in the order of <see cref="Layer"/>, then of
/// <see cref="SortingOrder"/>. Its rectangle has the reference size, widened or heightened to the window's shape.
/// </summary>
public sealed partial class Canvas : Component
{
    public int SortingOrder { get; set; }
    public Vector2 Reference { get; init; } = new(1080, 1920);
    /// <summary>0 keeps the reference width when the window's shape differs, 1 the height.</summary>
    public float Match { get; init; }
    /// <summary>The window when null.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>Brought up to date by <see cref="Prepare"/>.</summary>
    public DrawList DrawList { get; } = new();

    protected internal override void OnEnable() => CanvasList.Of(World).Add(this);
    protected internal override void OnDisable() => CanvasList.Of(World).Remove(this);
}

/// <summary>The canvases of a world that are switched on, in drawing order.</summary>
public sealed class CanvasList
{
    private readonly List<Canvas> all = [];

    public IReadOnlyList<Canvas> InOrder
    {
        get
        {
            // Orders change while screens pile up; the list is short and nearly sorted.
            for (var i = 1; i < all.Count; i++)
                for (var j = i; j > 0 && Compare(all[j - 1], all[j]) > 0; j--) (all[j - 1], all[j]) = (all[j], all[j - 1]);
            return all;
        }
    }

    public static CanvasList Of(World world)
    {
        if (world.FindService<CanvasList>() is { } list) return list;
        world.AddService(list = new CanvasList());
        return list;
    }

    internal void Add(Canvas canvas) => all.Add(canvas);
    internal void Remove(Canvas canvas) => all.Remove(canvas);

    private static int Compare(Canvas a, Canvas b) =>
        a.Owner.Layer != b.Owner.Layer ? a.Owner.Layer.CompareTo(b.Owner.Layer) : a.SortingOrder.CompareTo(b.SortingOrder);
}
