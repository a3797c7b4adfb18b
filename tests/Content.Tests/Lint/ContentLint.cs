/*
 * Reads rules of the form "this column points to that target" from an embedded resource and
 * reports the values in the master tables that point to nothing. The constructor first flattens
 * the tables into rows of named columns by way of RowReader, and gathers their keys and the
 * English text ids. Run then takes one rule after another: sounds, effects, triggers, conditions
 * and pictures go to HasAsset, ids of rows, texts and items to Exists. Gaps are collected, not
 * thrown, so one run shows them together.
 */
using System.Globalization;
using System.Reflection;
using System.Text.RegularExpressions;
using Vortan.Content;
using Vortan.Content.Battle;
using Vortan.Content.Pictures;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Tests.Lint;

/// <summary>Checks that everything a table refers to exists. What refers to what stands in References.txt.</summary>
public sealed partial class ContentLint
{
    /// <param name="Item">For items: the column with the category of those that <paramref name="Column"/> names.</param>
    private sealed record Reference(string Table, string? Item, string Column, string Target, int Added);

    private readonly Dictionary<string, Row[]> tables;
    private readonly Dictionary<string, HashSet<int>> keys;
    private readonly Dictionary<Kind, HashSet<int>> texts;

    private readonly OriginalMasterData master;
    private readonly PictureBook pictures;

    private ContentLint(OriginalMasterData master, PictureBook pictures)
    {
        (this.master, this.pictures) = (master, pictures);
        var all = master.saveTargetList.SelectMany(group => group.Tables.All).ToArray();
        tables = all.ToDictionary(table => table.Name, Rows);
        // The key of a row is the first number it reports, so this counts on Numbers yielding its
        // entries in the order they were added. Rows of nested lists stay out unless their list is
        // a key list too.
        keys = tables.ToDictionary(
            table => table.Key,
            table => table.Value.Where(row => row.IsKey && row.Numbers.Count > 0).Select(row => row.Numbers.First().Value).ToHashSet()
        );
        var language = ContentPack.Texts(LanguageKind.English);
        texts = language.Kinds.ToDictionary(kind => kind, kind => language.GetData(kind).info.Select(text => text.id).ToHashSet());
    }

    /// <returns>One line for each gap, without repetitions.</returns>
    public static IReadOnlyList<string> Check(OriginalMasterData master, PictureBook pictures) => new ContentLint(master, pictures).Run();

    private List<string> Run()
    {
        // Many rows can share one gap; the set keeps it once, and ordinal order makes the result
        // the same under any culture.
        var gaps = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var reference in References())
        {
            if (!tables.TryGetValue(reference.Table, out var rows))
            {
                gaps.Add($"There is no table {reference.Table}.");
                continue;
            }
            if (reference.Target is "sound" or "effect" or "trigger" or "condition" || reference.Target.Contains('/'))
            {
                foreach (var name in rows.SelectMany(row => Names(row, reference.Column)).Distinct())
                    if (!HasAsset(reference.Target, name))
                        gaps.Add(
                            $"{reference.Table}.{reference.Column}: no {(reference.Target.Contains('/') ? reference.Target.Replace("{0}", name) : $"{reference.Target} {name}")}"
                        );
                continue;
            }
            // A table without rows cannot show which columns it has, so its columns pass as known.
            // Otherwise one row with the column is enough, since nested rows have columns of their
            // own.
            var isKnown = rows.Length == 0;
            foreach (var row in rows)
            foreach (var (column, value) in Columns(row, reference.Column))
            {
                isKnown = true;
                // With Item "type_#" and Column "id_#", the column id_3 takes its category from
                // type_3. The item column must stand in the same row, or the indexer throws.
                var category = reference.Item == null ? 0 : row.Numbers[reference.Item.Replace("#", NumberIn(reference.Column, column))];
                // A negative value or category means that nothing is referred to. Added shifts the
                // id: a value of 5 under a rule ending in "+ 100" looks for 105.
                if (value >= 0 && category >= 0 && !Exists(reference, category, value + reference.Added))
                    gaps.Add(
                        $"{reference.Table}.{column}: no {(reference.Item == null ? reference.Target : $"row or picture of {(Category)category}")} {value + reference.Added}"
                    );
            }
            if (!isKnown)
                gaps.Add($"{reference.Table} has no column {reference.Column}.");
        }
        return [.. gaps];
    }

    /// <summary>Either a bundle for each picture, or one bundle in which it has a name.</summary>
    private bool HasAsset(string target, string name)
    {
        if (target == "sound")
            return ContentPack.CueSheets.ContainsKey(name);
        if (target == "effect")
            return AbilityBook.AllAssets.Effect(name) != null;
        if (target == "trigger")
            return AbilityBook.AllAssets.Trigger(name) != null;
        if (target == "condition")
            return AbilityBook.AllAssets.Condition(name) != null;
        // For the name 7, "icons/{0}" asks bundle icons/7 for the picture 7, while "icons/all:{0}"
        // asks bundle icons/all for it.
        var path = target.Replace("{0}", name);
        if (path.Split(':') is [var bundle, var within])
            return pictures.Has(bundle, within);
        return pictures.Has(path, path[(path.LastIndexOf('/') + 1)..]);
    }

    /// <summary>
    /// Empty text, "-1" and negative numbers name nothing. A row that has the column neither as
    /// text nor as number throws.
    /// </summary>
    private static IEnumerable<string> Names(Row row, string column) =>
        row.Texts.TryGetValue(column, out var text)
            ? text is "" or "-1"
                ? []
                : [text]
            : row.Numbers[column] < 0
                ? []
                : [row.Numbers[column].ToString(CultureInfo.InvariantCulture)];

    /// <summary>
    /// The order decides what a target means: an item rule ignores its target, then a Kind name
    /// wins over a table name, then "table.column" searches that column, and what is left is a
    /// table whose keys are searched. A table name that does not exist throws here.
    /// </summary>
    private bool Exists(Reference reference, int category, int id) =>
        reference.Item != null ? Exists((Category)category, id) && HasPicture((Category)category, id)
        : Enum.TryParse<Kind>(reference.Target, out var kind) ? texts[kind].Contains(id)
        : reference.Target.Split('.') is [var table, var column] ? tables[table].Any(row => row.Numbers[column] == id)
        : keys[reference.Target].Contains(id);

    private bool HasPicture(Category category, int id)
    {
        var (bundle, name) = PictureBundles.Icon(category, id, () => master);
        return pictures.Has(bundle, name);
    }

    /// <summary>
    /// The first four categories have no row to look up and count as existing; their icon is still
    /// demanded by the caller.
    /// </summary>
    private bool Exists(Category category, int id) =>
        category switch
        {
            Category.STONE or Category.QUIB or Category.FLARION_POINT or Category.MISSIONPLAN_POINT => true,
            Category.CREATE_UNIT => keys["character_property_master"].Contains(id),
            Category.DISPATCH => keys["dispatch_master"].Contains(id),
            Category.FORM_CHANGE => keys["avatar_form_change"].Contains(id),
            _ => ItemTables.Find(master, category, id) != null,
        };

    /// <summary>
    /// A # stands for the numbers 1 to 10, and those without a column in this row are skipped.
    /// </summary>
    private static IEnumerable<(string Column, int Value)> Columns(Row row, string pattern)
    {
        if (!pattern.Contains('#'))
            return row.Numbers.TryGetValue(pattern, out var value) ? [(pattern, value)] : [];
        return Enumerable
            .Range(1, 10)
            .Select(n => pattern.Replace("#", $"{n}"))
            .Where(row.Numbers.ContainsKey)
            .Select(column => (column, row.Numbers[column]));
    }

    /// <summary>
    /// Cuts out what the # stood for by counting the characters after it from the end, so two
    /// digits work: "reward#_id" has three after it, and "reward10_id"[6..^3] is "10".
    /// </summary>
    private static string NumberIn(string pattern, string column) =>
        pattern.Contains('#') ? column[pattern.IndexOf('#')..^(pattern.Length - 1 - pattern.IndexOf('#'))] : "";

    private static IEnumerable<Reference> References()
    {
        using var reader = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("References")!);
        while (reader.ReadLine() is { } line)
        {
            if (line is "" or ['#', ..])
                continue;
            var match = Line().Match(line);
            // A line that does not parse stops the check, since a skipped rule would go unnoticed.
            if (!match.Success)
                throw new InvalidDataException($"References: {line}");
            string Part(string name) => match.Groups[name].Value;
            yield return new Reference(
                Part("table"),
                Part("item") is { Length: > 0 } item ? item : null,
                Part("column"),
                Part("target"),
                int.TryParse(Part("added"), out var added) ? added : 0
            );
        }
    }

    /// <summary>
    /// Two words before the arrow after the table are item and column, as in "quest type_# id_#
    /// -&gt; item"; a single one is the column, because the item group then gives its match back.
    /// </summary>
    [GeneratedRegex(@"^(?<table>\w+)\s+((?<item>[\w#]+) )?(?<column>[\w#]+) -> (?<target>[\w./:{}]+)( \+ (?<added>\d+))?$")]
    private static partial Regex Line();

    private static Row[] Rows(MasterSaveBase table)
    {
        var rows = new RowReader();
        table.Columns(rows);
        // Only rows of lists are returned; columns that a table reports outside a list are
        // dropped.
        return [.. rows.All];
    }

    private sealed record Row(bool IsKey, Dictionary<string, int> Numbers, Dictionary<string, string> Texts);

    /// <summary>Collects the numbers of all rows, those of nested entries too.</summary>
    private sealed class RowReader : IColumns
    {
        private readonly Dictionary<string, int> numbers = [];
        private readonly Dictionary<string, string> texts = [];
        public List<Row> All { get; } = [];

        /// <summary>
        /// The trailing underscore goes, so rules name columns without it. Add throws if one row
        /// reports a name twice.
        /// </summary>
        public void Column(string name, ref int value) => numbers.Add(name.TrimEnd('_'), value);

        public void Column(string name, ref short value) => numbers.Add(name.TrimEnd('_'), value);

        public void Column(string name, ref string value) => texts.Add(name.TrimEnd('_'), value);

        public void Rows<TRow>(string name, ref List<TRow> rows)
            where TRow : MasterRow, new()
        {
            foreach (var row in rows)
            {
                // A fresh reader for each row keeps its columns apart. Lists inside the row land
                // in that reader's All and are lifted up behind the row itself.
                var reader = new RowReader();
                row.Columns(reader);
                All.Add(new Row(name == "data_", reader.numbers, reader.texts));
                All.AddRange(reader.All);
            }
        }
    }
}
