using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>Something that is drawn inside a rectangle.</summary>
public abstract class Graphic : Component
{
    private Color color = Color.White;
    private Material? material;
    private bool isMeshOld = true;
    private Box meshArea;
    private int meshGeneration;
    private List<IMeshEffect>? effects;
    private UiMesh? mesh;

    public Color Color
    {
        get => color;
        set
        {
            if (color != value)
            {
                color = value;
                MarkMesh();
            }
        }
    }
    public float Alpha
    {
        get => color.A;
        set => Color = color.WithAlpha(value);
    }

    /// <summary>The plain UI shader when null. It can be shared: to change one element alone, give it a copy.</summary>
    public Material? Material
    {
        get => material;
        set
        {
            if (material != value)
            {
                material = value;
                MarkMesh();
            }
        }
    }

    /// <summary>Touches stop here. Off for decoration.</summary>
    public bool IsTouchTarget { get; set; }

    /// <summary>Refuses touches at places (in the rectangle's coordinates) that do not belong to the shape.</summary>
    public Func<Vector2, bool>? HitFilter { get; set; }

    /// <summary>Effects apply in the order in which they were added.</summary>
    public void AddEffect(IMeshEffect effect)
    {
        (effects ??= []).Add(effect);
        MarkMesh();
    }

    /// <summary>The triangles must be made again, for example because an effect has moved on.</summary>
    public void MarkMesh()
    {
        isMeshOld = true;
        MarkCanvas();
    }

    protected abstract void Build(UiMesh mesh, Box area, AtlasSet atlas);

    protected internal override void OnCloned() => mesh = null;

    protected internal override void OnEnable() => MarkCanvas();

    protected internal override void OnDisable() => MarkCanvas();

    /// <summary>Texts are drawn on whole pixels, so that they stay sharp.</summary>
    internal virtual bool IsPixelExact => false;

    /// <summary>Whether everything is drawn near the rectangle, so that it can be skipped when that is out of sight.</summary>
    internal virtual bool StaysInside => effects == null;

    /// <summary>Pixels per unit for which the triangles were made, if it matters.</summary>
    internal virtual void SetPixelScale(float scale) { }

    /// <summary>Whether it loses nothing by being as wide as the window, where that is wider than the canvas.</summary>
    internal virtual bool GoesOn => false;

    internal bool IsInvisible => color.A <= .002f && effects == null;

    internal UiMesh Prepare(AtlasSet atlas, Box area)
    {
        if (mesh != null && !isMeshOld && meshArea == area && meshGeneration == atlas.Generation)
            return mesh;
        mesh ??= new UiMesh();
        mesh.Clear();
        Build(mesh, area, atlas);
        Paint(mesh);
        if (material != null)
            mesh.SetPlaces(area);
        if (effects != null)
            foreach (var effect in effects)
                if (effect.Enabled)
                    effect.Modify(mesh, area);
        (isMeshOld, meshArea, meshGeneration) = (false, area, atlas.Generation);
        return mesh;
    }

    /// <summary>Brings the element's colour into triangles that were made white.</summary>
    private protected virtual void Paint(UiMesh mesh)
    {
        var packed = color.Packed;
        foreach (ref var vertex in mesh.Vertices)
            vertex.Color = packed;
    }

    private void MarkCanvas()
    {
        if (IsAttached)
            Owner.Transform.MarkOrderChanged();
    }
}
