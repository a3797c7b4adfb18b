using Vortan.Engine.Drawing;

namespace Vortan.Engine.UI;

/// <summary>
/// The root of a UI tree. Canvases are drawn over the 3D cameras in the order of their layer, then of
/// <see cref="SortingOrder"/>. Its rectangle has the reference size, widened or heightened to the window's shape.
/// </summary>
public sealed class Canvas : Component
{
    private int preparedGeneration;

    public int SortingOrder { get; set; }
    public Vector2 Reference { get; init; } = new(1080, 1920);

    /// <summary>What to draw; up to date after <see cref="Prepare"/>.</summary>
    public DrawList DrawList { get; } = new();

    /// <summary>Pixels per unit.</summary>
    public float Scale { get; private set; } = 1;
    public Vector2 Size => Owner.Rect.SizeDelta;

    /// <summary>How much wider the window is. What is as wide as the canvas then goes on to the window's edges.</summary>
    public float Spread { get; private set; } = 1;

    internal bool IsDirty { get; set; } = true;

    protected internal override void OnCreate() => Owner.Canvas = this;

    protected internal override void OnEnable()
    {
        CanvasList.Of(World).Add(this);
        IsDirty = true;
    }

    protected internal override void OnDisable() => CanvasList.Of(World).Remove(this);

    /// <summary>Fits the canvas to the picture's size in pixels and fills the draw list again if anything changed.</summary>
    public void Prepare(Vector2 screen, float spread = 1)
    {
        Fit(screen, spread);
        var atlas = AtlasSet.Of(World);
        if (!IsDirty && preparedGeneration == atlas.Generation)
            return;
        atlas.MakeRoom();
        preparedGeneration = atlas.Generation;
        Layout.ArrangeAll(Owner);
        DrawList.Clear();
        Draw(Owner, atlas, new State(1, null));
        DrawList.Flush();
        IsDirty = false;
    }

    /// <summary>A place of the window in this canvas's units.</summary>
    public Vector2 FromScreen(Vector2 pixel, Vector2 screen) => (pixel - screen / 2) / Scale;

    /// <summary>Where a place of this canvas lies in the window.</summary>
    public Vector2 ToScreen(Vector2 place, Vector2 screen) => place * Scale + screen / 2;

    private void Fit(Vector2 screen, float spread)
    {
        var scale = Math.Min(screen.X / Reference.X, screen.Y / Reference.Y);
        if (Scale == scale && Spread == spread && Owner.Rect.SizeDelta == screen / scale)
            return;
        (Scale, Spread) = (scale, spread);
        Owner.Rect.SizeDelta = screen / scale;
        IsDirty = true;
    }

    private readonly record struct State(float Alpha, Box? Clip);

    private void Draw(SceneObject at, AtlasSet atlas, State state)
    {
        if (!at.ActiveInHierarchy || (at != Owner && at.Canvas != null))
            return;
        var components = at.Components;
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case CanvasGroup group:
                    state = state with { Alpha = state.Alpha * group.Alpha };
                    break;
                case RectMask { IsActiveAndEnabled: true } mask:
                    var area = mask.KeepsWidth ? at.Rect.Area : GoOn(at.Rect.Area, 1);
                    state = state with { Clip = state.Clip is { } outer ? outer.Intersect(area) : area };
                    break;
            }
        }
        if (state.Alpha <= 0 || state.Clip is { Width: <= 0 } or { Height: <= 0 })
            return;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Graphic { IsActiveAndEnabled: true } graphic)
                Emit(graphic, atlas, state);
        var children = at.Children;
        for (var i = 0; i < children.Count; i++)
            Draw(children[i], atlas, state);
    }

    private void Emit(Graphic graphic, AtlasSet atlas, State state)
    {
        if (graphic.IsInvisible)
            return;
        var place = graphic.Owner.Rect.WorldMatrix;
        if (state.Clip is { } clip && graphic.StaysInside && IsFarFrom(clip, graphic.Owner.Rect.Box, place))
            return;
        graphic.SetPixelScale(Scale);
        var mesh = graphic.Prepare(atlas, graphic.GoesOn ? GoOn(graphic.Owner.Rect.Box, place.M11) : graphic.Owner.Rect.Box);
        if (mesh.IndexCount == 0)
            return;
        if (graphic.IsPixelExact && place.M12 == 0 && MathF.Abs(place.M11 - 1) < 1e-4f)
            place.Translation = Snap(place.Translation);

        for (var part = 0; part < mesh.Parts.Count; part++)
        {
            var (texture, firstVertex, firstIndex) = mesh.Parts[part];
            var vertices = mesh.Vertices[firstVertex..mesh.VertexEnd(part)];
            var indices = mesh.Indices[firstIndex..mesh.IndexEnd(part)];
            var room = DrawList.Add(texture.Stack, graphic.Material, state.Clip, vertices.Length, indices.Length);
            vertices.CopyTo(room.Vertices);
            var (x, y, shift) = (new Vector2(place.M11, place.M12), new Vector2(place.M21, place.M22), new Vector2(place.M41, place.M42));
            foreach (ref var vertex in room.Vertices)
            {
                vertex.Layer = texture.Layer;
                vertex.Position = x * vertex.Position.X + y * vertex.Position.Y + shift;
                if (state.Alpha < 1)
                    vertex.Color = vertex.Color & 0xFFFFFF | (uint)((vertex.Color >> 24) * vertex.Faded(state.Alpha) + .5f) << 24;
            }
            var added = room.FirstVertex - firstVertex;
            for (var i = 0; i < indices.Length; i++)
                room.Indices[i] = indices[i] + added;
        }
    }

    /// <summary>Grounds, shades and covers don't end where the canvas does.</summary>
    private Box GoOn(Box area, float scale)
    {
        const float Least = 1;
        return Spread == 1 || area.Width * scale < Size.X - Least ? area : area.Widen(Spread);
    }

    /// <summary>Rows of a long list that are scrolled out of sight cost nothing. The margin is for shadows and glows.</summary>
    private static bool IsFarFrom(Box clip, Box area, in Matrix4x4 place)
    {
        const float Margin = 100;
        var middle = Vector2.Transform(area.Center, place);
        var reach = Vector2.TransformNormal(area.Size / 2, place).Length() + Margin;
        return middle.X + reach < clip.X
            || middle.X - reach > clip.X + clip.Width
            || middle.Y + reach < clip.Y
            || middle.Y - reach > clip.Y + clip.Height;
    }

    private Vector3 Snap(Vector3 position)
    {
        // Half a pixel decides between two rows when the picture has an odd size.
        var half = new Vector3(Size.X * Scale / 2 % 1, Size.Y * Scale / 2 % 1, 0);
        var pixel = position * Scale + half;
        return (new Vector3(MathF.Round(pixel.X), MathF.Round(pixel.Y), pixel.Z) - half) / Scale;
    }
}

/// <summary>Fades a whole branch and decides whether touches reach it.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                if (IsAttached)
                    Owner.Transform.MarkOrderChanged();
            }
        }
    } = 1;
    public bool BlocksTouches { get; set; } = true;

    /// <summary>Comes or goes a little further.</summary>
    /// <param name="step">Added to the opacity, which stays between 0 and 1.</param>
    public void Fade(float step) => Alpha = Math.Clamp(Alpha + step, 0, 1);
}

/// <summary>Cuts off what its children draw, and receive, outside its rectangle.</summary>
public sealed class RectMask : Component
{
    /// <inheritdoc cref="Image.KeepsWidth"/>
    public bool KeepsWidth { get; init; }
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
            for (var j = i; j > 0 && Compare(all[j - 1], all[j]) > 0; j--)
                (all[j - 1], all[j]) = (all[j], all[j - 1]);
            return all;
        }
    }

    public static CanvasList Of(World world)
    {
        if (world.FindService<CanvasList>() is { } list)
            return list;
        world.AddService(list = new CanvasList());
        return list;
    }

    internal void Add(Canvas canvas) => all.Add(canvas);

    internal void Remove(Canvas canvas) => all.Remove(canvas);

    internal static int Compare(Canvas a, Canvas b) =>
        a.Owner.Layer != b.Owner.Layer ? a.Owner.Layer.CompareTo(b.Owner.Layer) : a.SortingOrder.CompareTo(b.SortingOrder);
}
