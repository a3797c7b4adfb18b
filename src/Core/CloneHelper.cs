/*
 * Copies an object graph by reflection. CloneDeep starts a table of copies for one call, and Copy
 * passes it down as it walks the graph. Each object is first copied flat by MemberwiseClone; then
 * only the fields found by Links, or the items of an array, are replaced by copies of their own.
 * Field lists are cached by type and shared between calls.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Vortan.Core;

public static class CloneHelper
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> links = new();
    private static readonly Func<object, object> shallow = typeof(object)
        .GetMethod("MemberwiseClone", BindingFlags.Instance | BindingFlags.NonPublic)!
        .CreateDelegate<Func<object, object>>();

    /// <summary>
    /// Copies an object with everything it refers to. What was one object twice is one object twice in the copy.
    /// Fields marked [NonSerialized] start empty; texts and delegates are shared.
    /// </summary>
    public static T CloneDeep<T>(T target) =>
        target is null ? target : (T)Copy(target, new Dictionary<object, object>(ReferenceEqualityComparer.Instance));

    private static object Copy(object value, Dictionary<object, object> copies)
    {
        var type = value.GetType();
        if (IsPlain(type) || value is Delegate or MemberInfo)
            return value;
        if (value is Engine.Component or Engine.SceneObject)
            throw new InvalidOperationException($"{value} lives in a scene and has no place in copied data.");
        if (copies.TryGetValue(value, out var known))
            return known;

        var copy = shallow(value);
        // Entered before its fields are followed, so that an object referring back to itself finds
        // its copy instead of recursing without end.
        if (!type.IsValueType)
            copies.Add(value, copy);
        if (copy is Array array)
        {
            if (array.Length == 0 || IsPlain(type.GetElementType()!))
                return copy;
            var at = new int[array.Rank];
            do
            {
                if (array.GetValue(at) is { } item)
                    array.SetValue(Copy(item, copies), at);
            } while (Next(array, at));
            return copy;
        }
        // Setting null gives a value-type field its default: a [NonSerialized] int of 5 becomes 0.
        // A struct is changed inside its box, which the caller then stores.
        foreach (var field in links.GetOrAdd(type, Links))
            field.SetValue(
                copy,
                field.IsDefined(typeof(NonSerializedAttribute)) ? null
                    : field.GetValue(value) is { } part ? Copy(part, copies)
                    : null
            );
        return copy;
    }

    /// <summary>
    /// Counts like an odometer, last dimension fastest: in a 2 by 3 array {0, 2} becomes {1, 0},
    /// and after {1, 2} it returns false.
    /// </summary>
    private static bool Next(Array array, int[] at)
    {
        for (var rank = at.Length - 1; rank >= 0; rank--)
        {
            if (++at[rank] < array.GetLength(rank))
                return true;
            at[rank] = 0;
        }
        return false;
    }

    private static bool IsPlain(Type type) =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || (type.IsValueType && links.GetOrAdd(type, Links).Length == 0);

    /// <summary>Only fields that refer to something, or must start empty, need more than the plain copy.</summary>
    private static FieldInfo[] Links(Type type)
    {
        var found = new List<FieldInfo>();
        // GetFields leaves out private fields of base classes, so each level is asked for its own.
        for (var at = type; at != null && at != typeof(object); at = at.BaseType)
            found.AddRange(
                at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    .Where(f => !f.FieldType.IsPointer && (f.IsDefined(typeof(NonSerializedAttribute)) || !IsPlain(f.FieldType)))
            );
        return [.. found];
    }
}
