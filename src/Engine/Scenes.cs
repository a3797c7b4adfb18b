namespace Vortan.Engine;

/// <summary>Root objects that are loaded and unloaded together.</summary>
public sealed class Scene(string name)
{
    public string Name { get; } = name;
    public List<SceneObject> Roots { get; } = [];

    /// <summary>From now on this root object goes with this scene, whatever scene it came with.</summary>
    public void Add(SceneObject root)
    {
        root.Scene?.Roots.Remove(root);
        root.Scene = this;
        Roots.Add(root);
    }
}

public sealed class SceneList
{
    private readonly List<Scene> all = [];

    public IReadOnlyList<Scene> All => all;

    /// <summary>New root objects belong to this scene.</summary>
    public Scene Active
    {
        get => field ??= Create("Initialize");
        set;
    }

    public Scene Create(string name)
    {
        var scene = new Scene(name);
        all.Add(scene);
        return scene;
    }

    /// <summary>Builds a scene next to the loaded ones; the active scene stays the same.</summary>
    public Scene Load(string name, Action build)
    {
        var (scene, before) = (Create(name), Active);
        Active = scene;
        try
        {
            build();
        }
        finally
        {
            Active = before;
        }
        return scene;
    }

    public void Unload(Scene scene)
    {
        foreach (var root in scene.Roots.ToArray())
            root.Destroy();
        all.Remove(scene);
        if (Active == scene)
            Active = all.Count > 0 ? all[0] : Create("Initialize");
    }

    /// <summary>The first component of this kind in all loaded scenes.</summary>
    public T? FindFirst<T>(bool inactive = false)
        where T : class
    {
        foreach (var scene in all)
        foreach (var root in scene.Roots)
            if (root.GetInChildren<T>(inactive) is { } found)
                return found;
        return null;
    }
}
