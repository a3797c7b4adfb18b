using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vortan.Battle.Formulas;

/// <summary>
/// Sums and scales status records that consist of 4-byte numbers only. Battle statuses have dozens of fields that all
/// follow the same rule; this reads from the record itself which are whole numbers, and what they are called.
/// </summary>
public static class Numbers<T>
    where T : unmanaged
{
    private static readonly (string Name, bool IsFloat)[] words = [.. Words(typeof(T), "")];

    /// <summary>By name; the name of a record or a list means its first number.</summary>
    private static readonly Dictionary<string, int> places = Places();

    public static int IndexOf(string field) => places.GetValueOrDefault(field, -1);

    private static Dictionary<string, int> Places()
    {
        var found = new Dictionary<string, int>();
        foreach (var (index, word) in words.Index())
            for (var end = word.Name.Length; end > 0; end = word.Name.LastIndexOf('.', end - 1))
                found.TryAdd(word.Name[..end], index);
        return found;
    }

    public static Span<int> Of(ref T record) => MemoryMarshal.Cast<T, int>(new Span<T>(ref record));

    /// <summary>A list has a number for each of its values: <c>ailmentTolerance.2</c>.</summary>
    public static void Set(ref T record, string field, float value)
    {
        var word = IndexOf(field);
        if (word < 0)
            throw new ArgumentException($"{typeof(T).Name} has no {field}.", nameof(field));
        Of(ref record)[word] = words[word].IsFloat ? Bits(value) : (int)value;
    }

    /// <summary>Adds the first <paramref name="count"/> numbers of another record.</summary>
    public static void Add(ref T to, in T other, int count)
    {
        Span<int> a = Of(ref to),
            b = Of(ref Unsafe.AsRef(in other));
        for (var i = 0; i < count; i++)
            a[i] = words[i].IsFloat ? Bits(Single(a[i]) + Single(b[i])) : a[i] + b[i];
    }

    /// <summary>Whole numbers lose what is behind the point.</summary>
    public static void Scale(ref T record, float factor, int count)
    {
        var a = Of(ref record);
        for (var i = 0; i < count; i++)
            a[i] = words[i].IsFloat ? Bits(Single(a[i]) * factor) : (int)(a[i] * factor);
    }

    private static float Single(int bits) => BitConverter.Int32BitsToSingle(bits);

    private static int Bits(float value) => BitConverter.SingleToInt32Bits(value);

    private static IEnumerable<(string, bool)> Words(Type type, string name)
    {
        if (type == typeof(float))
            return [(name, true)];
        if (type == typeof(int) || type.IsEnum)
            return [(name, false)];
        var fields = type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .OrderBy(f => f.MetadataToken)
            .ToArray();
        if (type.GetCustomAttribute<InlineArrayAttribute>() is { } array)
            return Enumerable.Range(0, array.Length).SelectMany(i => Words(fields[0].FieldType, $"{name}.{i}"));
        if (fields.Length == 1 && name != "")
            return Words(fields[0].FieldType, name);
        return fields.SelectMany(f => Words(f.FieldType, name == "" ? f.Name : $"{name}.{f.Name}"));
    }
}
