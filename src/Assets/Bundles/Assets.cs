using System.Text;
using Vortan.Engine;
using Vortan.Engine.Animation;

namespace Vortan.Assets.Bundles;

/// <summary>An asset as it came out of a bundle. Screens look assets up by this name, letter by letter.</summary>
public sealed record LoadedAsset(string Name, object Value);

public sealed record TextAsset(string Name, byte[] Bytes)
{
    public string Text => Encoding.UTF8.GetString(Bytes);
}

/// <summary>The movements of one body.</summary>
public sealed record MotionSet(string Name, IReadOnlyList<MotionClip> Clips);

/// <summary>Ways in which a battle films one body.</summary>
public sealed record CameraSet(string Name, IReadOnlyList<CameraClip> Clips);

/// <summary>
/// An object that the program knows how to build. A bundle names only the builder and what to tell it, so that nothing
/// that was downloaded decides which code runs.
/// </summary>
public sealed record Template(string Name, string Factory = "", params IReadOnlyList<string> Arguments)
{
    /// <summary>A template whose builder is missing gives an empty object, and the log names it.</summary>
    public SceneObject Create(SceneObject? parent = null)
    {
        if (Factory != "" && World.Current.FindService<TemplateFactories>()?.Find(Factory) is { } build) return build(this, parent);
        if (Factory != "") Log.Warning($"Nobody builds {Factory} for the template {Name}.");
        return new SceneObject(Name, parent);
    }
}

/// <summary>The builders of a world, by the names that templates use.</summary>
public sealed class TemplateFactories
{
    private readonly Dictionary<string, Func<Template, SceneObject?, SceneObject>> builders = [];

    public void Add(string name, Func<Template, SceneObject?, SceneObject> build) => builders[name] = build;
    public Func<Template, SceneObject?, SceneObject>? Find(string name) => builders.GetValueOrDefault(name);
}
