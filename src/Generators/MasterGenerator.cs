/*
 * Reads the schema in tables.txt and writes the C# classes of the master data from it while the
 * project compiles. Parse turns the text into groups, tables and columns. TableClass and RowClass
 * then write one class per table with its rows, and Families adds the list properties for numbered
 * columns. GroupClass and StoreClass write the classes through which the tables are reached. The
 * order of columns in the text matters: the first one is the key, and Columns visits them in that
 * order.
 */
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Vortan.Generators;

/// <summary>Turns the list of master tables into their classes: tables, rows, groups, and one property per table.</summary>
[Generator]
public sealed class MasterGenerator : IIncrementalGenerator
{
    /// <summary>
    /// Heading in the text for tables that belong to no group. They get a table class, with
    /// "RatingGroup" as their group constant, but no group class and no property in the store.
    /// </summary>
    private const string NoGroup = "(none)";

    /// <summary>The columns that all items have.</summary>
    private static readonly string[] item = ["item_id", "name_id", "detail_id", "num_limit"];

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // The schema travels as a plain string, which is compared by value, so the classes are
        // written again only when the text itself changes.
        var schema = context
            .AdditionalTextsProvider.Where(static file => Path.GetFileName(file.Path) == "tables.txt")
            .Select(static (file, stop) => file.GetText(stop)?.ToString() ?? "");
        context.RegisterSourceOutput(
            schema,
            static (output, text) =>
            {
                var groups = Parse(text);
                output.AddSource("MasterTables.g.cs", Source(groups.SelectMany(g => g.Tables.Select(t => TableClass(g, t)))));
                output.AddSource(
                    "MasterGroups.g.cs",
                    Source(groups.Where(g => g.Name != NoGroup).Select(GroupClass).Concat([StoreClass(groups)]))
                );
            }
        );
    }

    private sealed record Column(string Name, string Type);

    /// <summary>
    /// Entries holds the columns written between "[" and "]". If there are any, they become a
    /// second row class named Table, nested beside Data.
    /// </summary>
    private sealed record Table(string Name, List<Column> Columns, List<Column> Entries);

    private sealed record Group(string Name, List<Table> Tables);

    /// <summary>
    /// The indent decides what a line is: none starts a group, one to four spaces a table, five or
    /// more list columns of the latest table. A table therefore needs a group above it, and columns
    /// need a table. Blank lines and lines with "#" as their first character are skipped.
    /// </summary>
    private static List<Group> Parse(string text)
    {
        var groups = new List<Group>();
        var isEntry = false;
        foreach (var line in text.Split('\n').Where(l => l.Trim().Length > 0 && l[0] != '#'))
        {
            var words = line.Split([' ', '\r'], StringSplitOptions.RemoveEmptyEntries);
            if (line[0] != ' ')
                groups.Add(new Group(words[0], []));
            else if (!line.StartsWith("     "))
                groups.Last().Tables.Add(new Table(words[0], [], []));
            else
            {
                var table = groups.Last().Tables.Last();
                foreach (var word in words)
                {
                    if (word is "[" or "]")
                    {
                        // The state outlives the line, so entries may span several lines. The
                        // brackets must stand as separate words, and "]" must come before the next
                        // table, because a new table doesn't reset the state.
                        isEntry = word == "[";
                        continue;
                    }
                    var parts = word.Split(':');
                    // "item_id" becomes an int, "name:text" a string, and "rate:float" keeps the
                    // type as written.
                    var type =
                        parts.Length == 1 ? "int"
                        : parts[1] == "text" ? "string"
                        : parts[1];
                    (isEntry ? table.Entries : table.Columns).Add(new Column(parts[0], type));
                }
            }
        }
        return groups;
    }

    private static SourceText Source(IEnumerable<string> classes) =>
        SourceText.From(
            "// Generated from tables.txt.\n#nullable enable\nnamespace Vortan.Rules.Master;\n\n" + string.Join("\n", classes),
            Encoding.UTF8
        );

    private static string TableClass(Group group, Table table)
    {
        // The first column outside the brackets is the key, so a table needs at least one.
        var key = table.Columns[0].Type;
        var hasEntries = table.Entries.Count > 0;
        // In a raw string with two dollar signs, double braces insert a value and single braces
        // are text of the generated class.
        return $$"""
            public sealed partial class {{table.Name}} : MasterTable<{{key}}, {{table.Name}}.Data>
            {
                public const string group = "{{(group.Name == NoGroup ? "RatingGroup" : group.Name)}}", file = "{{table.Name}}";
                public override string Name => file;
            {{RowClass("Data", key, hasEntries ? $"MasterRow<{key}, {table.Name}.Table>" : $"MasterRow<{key}>", table.Columns)}}{{(
                hasEntries ? RowClass("Table", "int", "MasterRow<int>", table.Entries) : ""
            )}}}

            """;
    }

    private static string RowClass(string name, string idType, string basis, List<Column> columns)
    {
        var key = columns[0];
        // Only rows with all four shared columns implement IItemRow. Its members return int, so
        // these columns must have a type that converts to it.
        var isItem = item.All(shared => columns.Exists(c => c.Name == shared));
        var code = new StringBuilder($"\n    public sealed partial class {name} : {basis}{(isItem ? ", IItemRow" : "")}\n    {{\n");
        foreach (var c in columns)
        {
            // Strings start empty, because the constructors leave all columns but the key unset
            // and the type isn't nullable.
            code.Append($"        private {c.Type} {c.Name}_{(c.Type == "string" ? " = \"\"" : "")};\n");
            code.Append($"        public {c.Type} {c.Name} {{ get => {c.Name}_; init => {c.Name}_ = value; }}\n");
        }
        foreach (var shared in isItem ? item : [])
            code.Append($"        int IItemRow.{shared} => {shared}_;\n");
        foreach (var list in Families.Lists(columns.Select(c => (c.Name, c.Type)), "init"))
            code.Append($"        {list}\n");
        code.Append(
            $"\n        public {name}() {{ }}\n        public {name}({key.Type} key) => {key.Name}_ = key;\n        public override {idType} ID => {key.Name}_;\n"
        );
        code.Append("        public override void Columns(IColumns columns)\n        {\n");
        // Fields are passed by ref, so the receiver can set them as well as read them. They go
        // under their names with the underscore, in the order of the text.
        foreach (var c in columns)
            code.Append($"            columns.Column(\"{c.Name}_\", ref {c.Name}_);\n");
        return code.Append("            base.Columns(columns);\n        }\n    }\n").ToString();
    }

    private static string GroupClass(Group group) =>
        $$"""
            public sealed class {{group.Name}} : MasterGroup<{{group.Name}}.Data>
            {
                public const string file = "{{group.Name}}";
                public override string Name => file;

                public sealed class Data : MasterTables
                {
            {{Lines(group.Tables, t => $"        public {t.Name} {t.Name} {{ get; }} = new();")}}
                    protected override MasterSaveBase[] List() => [{{string.Join(", ", group.Tables.Select(t => t.Name))}}];
                }
            }

            """;

    /// <summary>
    /// Gives each group a property in lower case and each table a shortcut through it: item_master
    /// in ItemGroup becomes "item_master =&gt; itemgroup.data.item_master". The shortcuts share one
    /// class, so table names must differ across groups.
    /// </summary>
    private static string StoreClass(List<Group> groups)
    {
        var stored = groups.Where(g => g.Name != NoGroup).ToList();
        return $$"""
            public sealed partial class OriginalMasterData
            {
            {{Lines(stored, g => $"    public {g.Name} {g.Name.ToLowerInvariant()} {{ get; }} = new();")}}

            {{Lines(
                stored.SelectMany(g => g.Tables.Select(t => (Group: g, Table: t))),
                x => $"    public {x.Table.Name} {x.Table.Name} => {x.Group.Name.ToLowerInvariant()}.data.{x.Table.Name};"
            )}}
            }

            """;
    }

    private static string Lines<T>(IEnumerable<T> items, Func<T, string> line) => string.Join("\n", items.Select(line));
}
