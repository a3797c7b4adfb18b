/*
 * Reads and writes runs of numbered properties through reflection, so that callers treat them as
 * one list. Each access resolves its name pattern through Fields, which remembers the properties
 * for each pair of row type and pattern. Items reads up to three such columns and joins them by
 * position.
 */
using System.Collections.Concurrent;
using System.Reflection;
using Vortan.Api;

namespace Vortan.Data.Master;

/// <summary>Lists that tables and messages hold as numbered fields: <c>item1_id, item2_id …</c> is <c>item#_id</c>.</summary>
public static class Numbered
{
    /// <summary>
    /// Shared by all threads. Two of them may resolve the same key at once, which does no harm
    /// because both find the same properties.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, string), PropertyInfo[]> fields = new();

    public static long[] Column(object row, string name) =>
        Array.ConvertAll(Fields(row, name), field => Convert.ToInt64(field.GetValue(row)));

    public static void Fill(object row, string name, IEnumerable<long> values)
    {
        // Zip ends with the shorter side: surplus values are dropped, and surplus fields keep what
        // they held.
        foreach (var (field, value) in Fields(row, name).Zip(values))
            field.SetValue(row, Convert.ChangeType(value, field.PropertyType));
    }

    /// <summary>Items in their order; slots without a category are empty.</summary>
    public static List<Item> Items(MasterRow row, string category, string id, string? count = null)
    {
        // Slots are matched by position, so the id and count columns need a field for each used
        // category.
        var (categories, ids, counts) = (Column(row, category), Column(row, id), count == null ? null : Column(row, count));
        return
        [
            .. categories
                .Index()
                .Where(slot => slot.Item > 0)
                .Select(slot => new Item((short)slot.Item, (int)ids[slot.Index], (int)(counts?[slot.Index] ?? 1))),
        ];
    }

    private static PropertyInfo[] Fields(object row, string name) =>
        fields.GetOrAdd(
            (row.GetType(), name),
            static wanted =>
            {
                var (type, name) = wanted;
                // item#_id tries item1_id to item10_id; numbers without a property are left out.
                var names = name.Contains('#') ? Enumerable.Range(1, 10).Select(number => name.Replace("#", $"{number}")) : [name];
                return [.. names.Select(type.GetProperty).OfType<PropertyInfo>()];
            }
        );
}
