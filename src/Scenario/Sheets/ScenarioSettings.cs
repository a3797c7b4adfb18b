using Vortan.Engine;
using Vortan.Scenario.Commands;

namespace Vortan.Scenario.Sheets;

/// <summary>
/// All that the sheets of some chapters say, ready to be played. Sheets with one of these names hold settings, by the first
/// column of their rows; every other sheet is a scenario.
/// </summary>
public sealed class ScenarioSettings(CommandParser parser)
{
    public const string TextureSheet = "Texture",
        CharacterSheet = "Character",
        SoundSheet = "Sound",
        LayerSheet = "Layer";

    private readonly Dictionary<string, Dictionary<string, ScenarioRow>> settings = new()
    {
        [TextureSheet] = [],
        [CharacterSheet] = [],
        [SoundSheet] = [],
        [LayerSheet] = [],
    };
    private readonly Dictionary<string, ScenarioLabel> labels = [];

    public IEnumerable<ScenarioRow> Layers => settings[LayerSheet].Values;

    public ScenarioRow? Texture(string label) => settings[TextureSheet].GetValueOrDefault(label);

    public ScenarioRow? Sound(string label) => settings[SoundSheet].GetValueOrDefault(label);

    /// <summary>A character's look in one mood. Moods without a row use the character's first row.</summary>
    public ScenarioRow? Character(string label, string pattern) =>
        settings[CharacterSheet].GetValueOrDefault(CharacterKey(label, pattern))
        ?? settings[CharacterSheet].GetValueOrDefault(CharacterKey(label, ""));

    public ScenarioLabel? Label(string name) => labels.GetValueOrDefault(name);

    /// <summary>Settings first, because commands look things up while they are read.</summary>
    public ScenarioSettings Import(IEnumerable<ScenarioChapter> chapters)
    {
        var sheets = chapters.SelectMany(static chapter => chapter.books).SelectMany(static book => book.sheets).ToArray();
        foreach (var sheet in sheets)
            if (settings.TryGetValue(sheet.name, out var rows))
                foreach (var row in sheet.Rows)
                {
                    var label = row[sheet.columns[0]];
                    // A sound may be named by who speaks alone.
                    if (label == "" && sheet.name == SoundSheet)
                        label = row["Voice"];
                    if (sheet.name != CharacterSheet)
                    {
                        rows[label] = row;
                        continue;
                    }
                    rows[CharacterKey(label, row["Pattern"])] = row;
                    rows.TryAdd(CharacterKey(label, ""), row);
                }
        foreach (var sheet in sheets)
            if (!settings.ContainsKey(sheet.name))
                Read(sheet);
        return this;
    }

    private static string CharacterKey(string label, string pattern) => $"{label}/{pattern}";

    /// <summary>A row whose command begins with a star opens a label. A label that ends goes on in the next one.</summary>
    private void Read(ScenarioSheet sheet)
    {
        ScenarioLabel? label = null;
        foreach (var row in sheet.Rows)
        {
            if (row["Command"] is ['*', .. var name])
            {
                var next = labels[name] = new ScenarioLabel(name);
                label?.Next = next;
                label = next;
                continue;
            }
            if (label == null)
                continue;
            try
            {
                label.Add(parser.Create(row, this));
            }
            catch (ScenarioException error)
            {
                Log.Warning($"A row was left out. {error.Message}");
            }
        }
    }
}

/// <summary>A stretch of a scenario that can be played by its name, page after page. A page ends with the words that wait for the reader.</summary>
public sealed class ScenarioLabel(string name)
{
    private readonly List<List<ScenarioCommand>> pages = [];

    public string Name => name;
    public ScenarioLabel? Next { get; internal set; }
    public IReadOnlyList<IReadOnlyList<ScenarioCommand>> Pages => pages;

    /// <summary>The last page with spoken words, or the first page.</summary>
    public int LastTextPage => Math.Max(0, pages.FindLastIndex(static page => page.Exists(static command => command is TextCommand)));

    internal void Add(ScenarioCommand command)
    {
        if (pages.Count == 0 || pages[^1].LastOrDefault() is TextCommand { EndsPage: true })
            pages.Add([]);
        pages[^1].Add(command);
    }
}
