namespace Vortan.Scenario.Sheets;

/// <summary>A table as authors fill it: a head of columns and rows of cells. Cells at a row's end may be missing.</summary>
public sealed class ScenarioSheet
{
    public string name = "";
    public string[] columns = [];
    public List<string[]> rows = [];

    public IEnumerable<ScenarioRow> Rows => rows.Select((cells, i) => new ScenarioRow(this, cells, i + 1));
}

/// <summary>The sheets of one cut-scene, or the settings that all share.</summary>
public sealed class ScenarioBook
{
    public List<ScenarioSheet> sheets = [];
}

public sealed class ScenarioChapter
{
    public string name = "";
    public List<ScenarioBook> books = [];

    /// <summary>Books may be added to the copy.</summary>
    public ScenarioChapter Copy() => new() { name = name, books = [.. books] };
}
