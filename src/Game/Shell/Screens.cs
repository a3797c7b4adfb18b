using System.Reflection;

namespace Vortan.Game.Shell;

/// <summary>
/// Marks the method that builds a screen's object tree. Its tag is the name under which the whole game asks for it.
/// </summary>
/// <param name="others">Further names by which tables, banners and missions may ask for the same screen.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ScreenAttribute(string tag, params string[] others) : Attribute
{
    public string Tag { get; } = tag;
    public IReadOnlyList<string> Others { get; } = others;

    /// <summary>Stays loaded and hidden after it was left, because the player returns to it all the time.</summary>
    public bool Pool { get; init; }

    /// <summary>What the header shows here.</summary>
    public Header.Type Header { get; init; } = Shell.Header.Type.Full;
}

/// <summary>All screens of the game, found by their builders.</summary>
public sealed class Screens
{
    private readonly Dictionary<string, (ScreenAttribute Marks, Func<UiKit, SceneObject> Build)> builders = [];
    private readonly Dictionary<Type, string> tags = [];
    private readonly Dictionary<string, string> others = [];

    public static Screens Of(params Assembly[] assemblies)
    {
        var screens = new Screens();
        foreach (var type in assemblies.SelectMany(a => a.GetTypes()))
        foreach (
            var method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        )
            if (method.GetCustomAttribute<ScreenAttribute>() is { } marks)
            {
                screens.Add(marks, method.CreateDelegate<Func<UiKit, SceneObject>>());
                screens.tags.TryAdd(type, marks.Tag);
            }
        return screens;
    }

    public IEnumerable<string> Tags => builders.Keys;

    /// <summary>All that can be asked for: a screen may have several names, and bears the one by which it was opened.</summary>
    public IEnumerable<string> Names => [.. builders.Keys, .. others.Keys];

    /// <summary>The first name of a screen that may have been opened by another.</summary>
    public string Tag(string name) => others.GetValueOrDefault(name, name);

    /// <summary>The tag of the screen that this class builds.</summary>
    public string TagOf<T>()
        where T : SceneBase =>
        tags.TryGetValue(typeof(T), out var tag)
            ? tag
            : throw new InvalidOperationException($"{typeof(T).Name} has no builder of its own.");

    /// <summary>Null where several screens share a class.</summary>
    public Type? TypeOf(string tag) => tags.FirstOrDefault(screen => screen.Value == Tag(tag)).Key;

    public bool Contains(string tag) => builders.ContainsKey(Tag(tag));

    public IEnumerable<string> Where(Func<ScreenAttribute, bool> condition) =>
        builders.Values.Where(b => condition(b.Marks)).Select(b => b.Marks.Tag);

    public void Add(ScreenAttribute marks, Func<UiKit, SceneObject> build)
    {
        if (!builders.TryAdd(marks.Tag, (marks, build)) || !marks.Others.All(name => others.TryAdd(name, marks.Tag)))
            throw new InvalidOperationException($"Two screens are called {marks.Tag}, or by one of its other names.");
    }

    public ScreenAttribute? Marks(string tag) => builders.TryGetValue(Tag(tag), out var found) ? found.Marks : null;

    /// <summary>A tag without a builder gets a page that says so and leads back.</summary>
    public SceneObject Build(string tag, UiKit ui)
    {
        if (builders.TryGetValue(Tag(tag), out var found))
            return found.Build(ui);
        Log.Warning($"There is no screen '{tag}'.");
        return MissingScreen.View(ui);
    }
}
