/*
 * Writes lists of values into the numbered columns of a table row and reads them back by name. A
 * row passes its columns by reference to a visitor: Writer fills those that match a pattern, while
 * Copier collects values in a dictionary or puts them back. Fill and FillGoods use the first,
 * Goods and TakeFrom the second. Names reach the visitors with an underscore at the end, which
 * patterns leave out.
 */
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>So many of an item.</summary>
public readonly record struct Goods(Category Category, int Id, int Count = 1)
{
    /// <summary>
    /// The same values that FillGoods leaves in a free slot: category and id -1, count 0.
    /// </summary>
    public static readonly Goods None = new((Category)(-1), -1, 0);

    public static Goods Prisms(int count) => new(Category.STONE, 0, count);

    public static Goods Coins(int count) => new(Category.QUIB, 0, count);
}

/// <summary>Fills the columns of a row that stand under numbers, such as item1_id to item9_id.</summary>
internal static class Slots
{
    /// <param name="pattern">The name of the columns, with "#" for the number. Columns beyond the values become <paramref name="empty"/>.</param>
    public static TRow Fill<TRow>(this TRow row, string pattern, IReadOnlyList<int> values, int empty = -1)
        where TRow : MasterRow
    {
        // Values beyond the last numbered column are dropped without an error; only a pattern that
        // matches no column throws.
        var writer = new Writer(pattern, values, empty);
        row.Columns(writer);
        return writer.HasFound ? row : throw new ArgumentException($"{typeof(TRow).DeclaringType?.Name} has no columns like {pattern}.");
    }

    /// <summary>
    /// Columns with the same number belong together, so all lists keep the order of the goods. Pass
    /// null as count for tables without such columns.
    /// </summary>
    public static TRow FillGoods<TRow>(this TRow row, string category, string id, string? count, params IReadOnlyList<Goods> goods)
        where TRow : MasterRow
    {
        row.Fill(category, [.. goods.Select(g => (int)g.Category)]).Fill(id, [.. goods.Select(g => g.Id)]);
        return count == null ? row : row.Fill(count, [.. goods.Select(g => g.Count)], 0);
    }

    /// <summary>Reads what <see cref="FillGoods"/> wrote, without empty slots.</summary>
    public static IEnumerable<Goods> Goods(this MasterRow row, string category, string id)
    {
        var values = new Copier([]);
        row.Columns(values);
        // Ends at the first number without a column, not at an empty slot, so goods after a gap
        // are found. The casts unbox: the category column must be a short, the id column an int.
        for (var slot = 1; values.Values.TryGetValue(category.Replace("#", $"{slot}") + "_", out var kind); slot++)
            if ((short)kind >= 0)
                yield return new Goods((Category)(short)kind, (int)values.Values[id.Replace("#", $"{slot}") + "_"]);
    }

    /// <summary>Takes over the columns that both rows have: three tables describe opponents in the same words.</summary>
    public static TRow TakeFrom<TRow>(this TRow row, MasterRow other)
        where TRow : MasterRow
    {
        // The copy made by "with" shares the dictionary, so the second visit writes what the first
        // one collected.
        var values = new Copier([]);
        other.Columns(values);
        row.Columns(values with { IsWriting = true });
        return row;
    }

    private sealed record Copier(Dictionary<string, object> Values) : IColumns
    {
        public bool IsWriting { get; init; }

        public void Column(string name, ref int value) => Pass(name, ref value);

        public void Column(string name, ref short value) => Pass(name, ref value);

        public void Column(string name, ref string value) => Pass(name, ref value);

        public void Rows<TRow>(string name, ref List<TRow> rows)
            where TRow : MasterRow, new() { }

        private void Pass<T>(string name, ref T value)
            where T : notnull
        {
            // Add throws if a row reports a name twice. In writing, a column keeps its value if
            // the other row lacks the name or has it with another type.
            if (!IsWriting)
                Values.Add(name, value);
            else if (Values.TryGetValue(name, out var found) && found is T same)
                value = same;
        }
    }

    private sealed class Writer(string pattern, IReadOnlyList<int> values, int empty) : IColumns
    {
        private readonly string before = pattern[..pattern.IndexOf('#')],
            after = pattern[(pattern.IndexOf('#') + 1)..] + "_";

        public bool HasFound { get; private set; }

        public void Column(string name, ref int value)
        {
            if (Find(name) is { } found)
                value = found;
        }

        public void Column(string name, ref short value)
        {
            if (Find(name) is { } found)
                value = (short)found;
        }

        public void Column(string name, ref string value) { }

        public void Rows<TRow>(string name, ref List<TRow> rows)
            where TRow : MasterRow, new() { }

        private int? Find(string name)
        {
            // The length check keeps both ends from overlapping, which would give the span a
            // negative length. With "challenge#_param1", the column "challenge2_param1_" gives 2.
            if (
                name.Length <= before.Length + after.Length
                || !name.StartsWith(before, StringComparison.Ordinal)
                || !name.EndsWith(after, StringComparison.Ordinal)
                || !int.TryParse(name.AsSpan(before.Length, name.Length - before.Length - after.Length), out var number)
            )
                return null;
            // Set even if the slot becomes empty, so Fill with no values clears the columns
            // instead of throwing.
            HasFound = true;
            return number <= values.Count ? values[number - 1] : empty;
        }
    }
}
