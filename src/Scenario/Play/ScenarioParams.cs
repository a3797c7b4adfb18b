namespace Vortan.Scenario.Play;

/// <summary>Values that scripts and the program tell each other by name.</summary>
public sealed class ScenarioParams
{
    private readonly Dictionary<string, object> values = [];

    public void Set<T>(string name, T value)
        where T : notnull => values[name] = value;

    public void Remove(string name) => values.Remove(name);

    /// <summary>The type's empty value when nobody has set it, or as something else. A whole number is also a fraction.</summary>
    public T? Get<T>(string name) =>
        values.GetValueOrDefault(name) switch
        {
            T value => value,
            int whole when (float)whole is T value => value,
            _ => default,
        };
}

/// <summary>How the reader likes to be told.</summary>
public sealed class ScenarioConfig
{
    /// <summary>Pages turn by themselves.</summary>
    public bool IsAutoPage { get; set; }

    /// <summary>Seconds that each letter gives to read before a page turns by itself; signs that say a syllable or a word give twice as much.</summary>
    public float AutoPageSpeed { get; set; } = .05f;

    /// <summary>Letters that appear in a second.</summary>
    public float TextSpeed { get; set; } = 90;
}
