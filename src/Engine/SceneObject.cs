namespace Vortan.Engine;

/// <summary>A named node of the scene tree that carries components.</summary>
public sealed class SceneObject
{
    private readonly List<Component> components = [];
    private readonly List<SceneObject> children = [];
    private bool active = true;

    public SceneObject(string name, SceneObject? parent = null, Transform? transform = null)
    {
        Name = name;
        World = World.Current;
        Transform = transform ?? new Transform();
        Transform.Attach(this);
        SetParent(parent);
        if (parent == null)
            World.Scenes.Active.Add(this);
    }

    public string Name { get; set; }
    public World World { get; }
    public Transform Transform { get; }

    /// <summary>The rectangle of a UI object; fails on others.</summary>
    public RectTransform Rect => Transform as RectTransform ?? throw new InvalidOperationException($"{Path} is not a UI object.");
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// <summary>The scene of the root object.</summary>
    public Scene? Scene
    {
        get => Parent == null ? field : Parent.Scene;
        internal set;
    }
    public bool IsAlive { get; private set; } = true;
    public bool ActiveInHierarchy { get; private set; } = true;

    /// <summary>The canvas on this very object, if any: UI changes look for it on their way up.</summary>
    internal UI.Canvas? Canvas { get; set; }

    /// <summary>Cameras choose by layer what they draw. Children inherit it when they are created.</summary>
    public int Layer { get; set; }

    public bool Active
    {
        get => active;
        set
        {
            if (active != value)
            {
                active = value;
                RefreshActive();
            }
        }
    }

    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? Scene?.Roots.IndexOf(this) ?? 0;
        set
        {
            var siblings = Parent?.children ?? Scene?.Roots;
            if (siblings == null)
                return;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Transform.MarkOrderChanged();
        }
    }

    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    public T Add<T>(T component)
        where T : Component
    {
        components.Add(component);
        component.Attach(this);
        return component;
    }

    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    public T GetOrAdd<T>()
        where T : Component, new() => Get<T>() ?? Add(new T());

    public T? GetInParents<T>()
        where T : class
    {
        for (var at = this; at != null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    public T? GetInChildren<T>(bool inactive = false)
        where T : class
    {
        if (!inactive && !ActiveInHierarchy)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetInChildren<T>(inactive) is { } found)
                return found;
        return null;
    }

    /// <summary>This object first, then children in their order.</summary>
    public List<T> AllInChildren<T>(bool inactive = false)
        where T : class
    {
        var found = new List<T>();
        Collect(found, inactive);
        return found;
    }

    // One list for the whole tree: an iterator for each of a figure's hundred bones is dear.
    private void Collect<T>(List<T> found, bool inactive)
        where T : class
    {
        if (!inactive && !ActiveInHierarchy)
            return;
        foreach (var component in components)
            if (component is T match)
                found.Add(match);
        foreach (var child in children)
            child.Collect(found, inactive);
    }

    /// <summary>A descendant by its path ("Body/Head"), also an inactive one.</summary>
    public SceneObject? Find(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
            if ((at = at.children.Find(c => c.Name == name)) == null)
                return null;
        return at;
    }

    /// <summary>The first object of this name at any depth, also an inactive one.</summary>
    public SceneObject? FindDeep(string name)
    {
        if (Name == name)
            return this;
        foreach (var child in children)
            if (child.FindDeep(name) is { } found)
                return found;
        return null;
    }

    public void SetParent(SceneObject? parent, bool keepWorld = false)
    {
        for (var at = parent; at != null; at = at.Parent)
            if (at == this)
                throw new InvalidOperationException($"{Path} cannot become a child of {parent!.Path}.");
        var place = keepWorld ? Transform.WorldMatrix : default;
        if (Parent != null)
            Parent.children.Remove(this);
        else
            Scene?.Roots.Remove(this);
        Parent = parent;
        if (parent != null)
        {
            parent.children.Add(this);
            Layer = parent.Layer;
        }
        Transform.MarkChanged();
        Transform.MarkOrderChanged();
        if (keepWorld)
            Transform.SetWorldMatrix(place);
        if (parent == null && Scene != null && IsAlive)
            Scene.Roots.Add(this);
        RefreshActive();
    }

    /// <summary>
    /// A copy of this object with its children and components. References among them lead to the copies;
    /// pictures, materials and everything outside stay shared.
    /// </summary>
    public SceneObject Clone(SceneObject? parent = null) => Cloner.Clone(this, parent);

    public void SetLayer(int layer)
    {
        Layer = layer;
        foreach (var child in children)
            child.SetLayer(layer);
    }

    /// <summary>The object reads as gone at once and is freed when the frame ends.</summary>
    public void Destroy()
    {
        if (!IsAlive)
            return;
        MarkDestroyed();
        World.FreeAtFrameEnd(this);
    }

    public override string ToString() => Path;

    internal void Forget(Component component) => components.Remove(component);

    internal void Free()
    {
        if (Parent != null)
            Parent.children.Remove(this);
        else
            Scene?.Roots.Remove(this);
        Transform.MarkOrderChanged();
    }

    private void MarkDestroyed()
    {
        IsAlive = false;
        ActiveInHierarchy = false;
        foreach (var component in components.ToArray())
            component.End();
        foreach (var child in children.ToArray())
            child.MarkDestroyed();
    }

    private void RefreshActive()
    {
        var now = IsAlive && active && (Parent == null || Parent.ActiveInHierarchy);
        if (now == ActiveInHierarchy)
            return;
        ActiveInHierarchy = now;
        Transform.MarkOrderChanged();
        for (var i = 0; i < components.Count; i++)
        {
            if (!now)
                World.Routines.StopAll(components[i]);
            components[i].Refresh();
        }
        for (var i = 0; i < children.Count; i++)
            children[i].RefreshActive();
    }
}
