/*
 * Shortens the list in an answer to one page, finding the list and the page fields by reflection.
 * Cut measures the encoded answer, works out where each page starts by bytes and by count, removes
 * the entries outside the requested page and writes the page fields back. It changes the answer in
 * place and overwrites the fields from which it read the request, so a second run would page an
 * already shortened list.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using Glyphset.Runtime;
using Vortan.Engine;

namespace Vortan.Backend.Wire;

/// <summary>
/// Rules give whole lists of their own; this cuts out the page that was asked for. A page holds as much as clients take in one answer, and
/// never more entries than the rule names as its size.
/// </summary>
internal static class Pages
{
    /// <summary>A client counts the frame inside the outer one too.</summary>
    public const int MostBytes = 4996;

    private sealed record Layout(PropertyInfo? List, PropertyInfo? Page, PropertyInfo? Last, PropertyInfo? Size, PropertyInfo? HasNext);

    private static readonly ConcurrentDictionary<Type, Layout> layouts = new();

    public static void Cut(Response answer)
    {
        var layout = layouts.GetOrAdd(answer.GetType(), Read);
        var length = answer.ToByteString().Length;
        // An answer with a page field goes on even when it fits: its size field may ask for fewer
        // entries, and its page fields must be filled.
        if (layout.List?.GetValue(answer) is not IList all || length <= MostBytes && layout.Page == null)
            return;

        var sizes = all.Cast<object>().Select(SizeOf).ToArray();
        // What is not an entry comes off the limit first: 6000 bytes, 5900 of them entries, leave
        // 4896 for each page.
        var (room, most) = (MostBytes - (length - sizes.Sum()), Number(answer, layout.Size));
        var starts = new List<int> { 0 };
        for (int i = 0, used = 0; i < sizes.Length; i++)
        {
            // A page closes only when it holds something, so an entry larger than the room still
            // gets a page. With room for 100, sizes 60, 50 and 30 start pages at 0 and 1. A size
            // of 0 sets no limit on the count.
            if (used > 0 && (used + sizes[i] > room || i - starts[^1] == most))
                (used, _) = (0, Add(starts, i));
            used += sizes[i];
        }
        if (layout.Page == null)
            Log.Warning($"{answer.GetType().Name} has no pages and lost entries: {all.Count} are too many");

        var page = Math.Max(1, Number(answer, layout.Page));
        // Past the last page both ends lie at the end of the list, and the answer goes out empty.
        var from = page <= starts.Count ? starts[page - 1] : all.Count;
        var to = page < starts.Count ? starts[page] : all.Count;
        for (var i = all.Count - 1; i >= 0; i--)
            if (i < from || i >= to)
                all.RemoveAt(i);
        Set(answer, layout.Page, page);
        Set(answer, layout.Last, starts.Count);
        // Must follow the removal: all.Count is now the number of entries on this page.
        Set(answer, layout.Size, most > 0 ? most : all.Count);
        Set(answer, layout.HasNext, page < starts.Count ? 1 : 0);
    }

    private static int Add(List<int> starts, int start)
    {
        starts.Add(start);
        return start;
    }

    private static int SizeOf(object item) =>
        item switch
        {
            IWritable record => ByteStringWriter.Encode(record).Length,
            long => 8,
            int => 4,
            short => 2,
            _ => 1,
        };

    private static int Number(Response answer, PropertyInfo? property) => Convert.ToInt32(property?.GetValue(answer) ?? 0);

    private static void Set(Response answer, PropertyInfo? property, int value) =>
        property?.SetValue(answer, Convert.ChangeType(value, property.PropertyType));

    private static Layout Read(Type type)
    {
        var list = type.GetProperties()
            .FirstOrDefault(p => p.PropertyType.IsGenericType && p.PropertyType.GetGenericTypeDefinition() == typeof(List<>));
        return new(
            list,
            type.GetProperty("Page") ?? type.GetProperty("CurrentPage"),
            type.GetProperty("LastPage") ?? type.GetProperty("TotalPage"),
            type.GetProperty("PageSize"),
            type.GetProperty("IsNextPage") ?? type.GetProperty("ExistNextPage")
        );
    }
}
