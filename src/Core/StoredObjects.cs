/*
 * Parses the text into a JsonDocument and walks it recursively, with the target type choosing the
 * way at each element. Simple values are read directly, lists entry by entry, and classes by a
 * cached plan of their fields; other types go to the general serialiser. Plans take fields and
 * names from StoredFields, so both ways of reading agree on them. Members that are missing or null
 * leave what the new object already holds.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;

namespace Vortan.Core;

/// <summary>
/// Reads objects with plain fields. The general serialiser compiles code for every class that it meets, which takes longer than
/// reading most files; it still does whatever is not named here.
/// </summary>
internal static class StoredObjects
{
    private static readonly JsonDocumentOptions lenient = new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };
    /// <summary>
    /// The key is the type alone, so the converters in the options of the first reading also decide
    /// for later ones. Null is cached too and means that the general serialiser reads the type.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, (byte[] Name, FieldInfo Field)[]?> plans = new();

    /// <exception cref="JsonException"/>
    public static object? Read(string json, Type type, JsonSerializerOptions general)
    {
        try
        {
            using var document = JsonDocument.Parse(json, lenient);
            return Read(document.RootElement, type, general);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException or OverflowException)
        {
            // Gives callers one exception type to handle: a text where a number belongs raises
            // InvalidOperationException, and 1.5 for an int raises FormatException.
            throw new JsonException($"The text does not fit {type.Name}: {error.Message}", error);
        }
    }

    private static object? Read(JsonElement json, Type type, JsonSerializerOptions general)
    {
        if (json.ValueKind == JsonValueKind.Null)
            return null;
        // Must come before the type code, because an enumeration reports the code of its
        // underlying integer and would be returned as that integer.
        if (type.IsEnum)
            return Enum.ToObject(type, json.GetInt64());
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Boolean:
                return json.GetBoolean();
            case TypeCode.Byte:
                return json.GetByte();
            case TypeCode.Int16:
                return json.GetInt16();
            case TypeCode.Int32:
                return json.GetInt32();
            case TypeCode.Int64:
                return json.GetInt64();
            case TypeCode.UInt64:
                return json.GetUInt64();
            case TypeCode.String:
                return json.GetString();
            case TypeCode.Object:
                break;
            default:
                // Takes float, double and the other remaining codes, so the general options decide
                // on forms such as named numbers.
                return json.Deserialize(type, general);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            var list = (IList)Activator.CreateInstance(type)!;
            var item = type.GenericTypeArguments[0];
            // Readers of lists expect no empty entries: with one, the game would not start.
            foreach (var entry in json.EnumerateArray())
                if (Read(entry, item, general) is { } value)
                    list.Add(value);
            return list;
        }
        if (plans.GetOrAdd(type, Plan, general) is not { } fields)
            return json.Deserialize(type, general);

        // Held as object, so a struct stays in one box and SetValue fills that same box.
        var target = Create(type);
        var next = 0;
        foreach (var member in json.EnumerateObject())
        {
            // Members mostly stand in the order of the fields.
            var at =
                next < fields.Length && member.NameEquals(fields[next].Name)
                    ? next
                    : Array.FindIndex(fields, field => member.NameEquals(field.Name));
            if (at < 0)
                continue;
            // Guesses the following field for the next member. With fields a, b, c and a text of
            // a, c, the guess b fails, the search finds c at 2, and next becomes 3, past the end.
            // Unknown members leave the guess as it was.
            next = at + 1;
            if (Read(member.Value, fields[at].Field.FieldType, general) is { } value)
                fields[at].Field.SetValue(target, value);
        }
        return target;
    }

    /// <summary>The fields by their stored names; nothing for classes that have a form of their own.</summary>
    private static (byte[] Name, FieldInfo Field)[]? Plan(Type type, JsonSerializerOptions general)
    {
        if (
            type.IsArray
            || type.IsAbstract
            || type.IsAssignableTo(typeof(IEnumerable))
            || type.Namespace?.StartsWith("System", StringComparison.Ordinal) == true
        )
            return null;
        if (general.Converters.Any(converter => converter.CanConvert(type)))
            return null;
        // Names are kept as UTF-8 so that NameEquals can compare them without making a string for
        // each member.
        return [.. StoredFields.Of(type).Select(static field => (Encoding.UTF8.GetBytes(StoredFields.NameOf(field)), field))];
    }

    private static object Create(Type type)
    {
        if (type.IsValueType)
            return RuntimeHelpers.GetUninitializedObject(type);
        // A constructor without parameters, even a private one, is run so that field initialisers
        // supply the defaults for missing members. Without one, fields start as zero or null.
        return type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) != null
            ? Activator.CreateInstance(type, nonPublic: true)!
            : RuntimeHelpers.GetUninitializedObject(type);
    }
}
