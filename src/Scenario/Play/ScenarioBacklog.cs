namespace Vortan.Scenario.Play;

/// <summary>Something that was said.</summary>
/// <param name="Voice">Label of the sound; empty for words that are only written.</param>
public sealed record BacklogEntry(string Name, string Text, string CharacterLabel, string Voice);

/// <summary>All that was said in a scene, in order.</summary>
public sealed class ScenarioBacklog
{
    private readonly List<BacklogEntry> entries = [];

    public IReadOnlyList<BacklogEntry> Entries => entries;

    public void Clear() => entries.Clear();

    internal void Add(BacklogEntry entry) => entries.Add(entry);
}
