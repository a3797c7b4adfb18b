/*
 * Fills master tables with test values and lists them as text, so that two tables can be compared
 * without knowing their columns. Both classes are handed to a table's Columns method, which calls
 * back for each column; Rows passes the same visitor on to the rows.
 */
using Vortan.Rules.Master;

namespace Vortan.Tests.Master;

/// <summary>Fills tables with rows in which every column has a value of its own.</summary>
internal sealed class Filler(int rows) : IColumns
{
    /// <summary>
    /// One counter serves numbers and texts alike, so swapped columns show up.
    /// </summary>
    private int next;

    public void Column(string name, ref int value) => value = ++next;

    /// <summary>
    /// The remainder keeps the value within a short: 32768 becomes 1.
    /// </summary>
    public void Column(string name, ref short value) => value = (short)(++next % short.MaxValue);

    public void Column(string name, ref string value) => value = $"{name} ü {++next}";

    public void Rows<TRow>(string name, ref List<TRow> list)
        where TRow : MasterRow, new()
    {
        list = [];
        for (var i = 0; i < rows; i++)
        {
            var row = new TRow();
            row.Columns(this);
            list.Add(row);
        }
    }
}

/// <summary>All values of a table in order, to compare two of them.</summary>
internal sealed class Lister : IColumns
{
    private readonly List<string> values = [];

    public static string Of(MasterSaveBase table)
    {
        var lister = new Lister();
        table.Columns(lister);
        return string.Join("|", lister.values);
    }

    public void Column(string name, ref int value) => values.Add($"{name}={value}");

    /// <summary>
    /// The "s" tells a short from an int of the same value.
    /// </summary>
    public void Column(string name, ref short value) => values.Add($"{name}={value}s");

    public void Column(string name, ref string value) => values.Add($"{name}='{value}'");

    public void Rows<TRow>(string name, ref List<TRow> rows)
        where TRow : MasterRow, new()
    {
        // The count shows missing rows even if they have no columns.
        values.Add($"{name}:{rows.Count}");
        foreach (var row in rows)
            row.Columns(this);
    }
}
