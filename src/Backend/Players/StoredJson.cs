/*
 * Defines the JSON form in which Player reads, writes and compares its drawers. LeaveOutEmpty
 * gives collection and StringN properties a test of their own while a type's metadata is built,
 * and Texts makes a Text converter for each StringN type. Player compares fresh bytes with stored
 * ones, so other rules here can make untouched drawers count as changed.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Glyphset.Runtime;

namespace Vortan.Backend.Players;

/// <summary>How drawers are written: the wire's own records as they are, and nothing that is empty.</summary>
internal static class StoredJson
{
    public static readonly JsonSerializerOptions Options = new()
    {
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        Converters = { new Texts() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutEmpty } },
    };

    private static void LeaveOutEmpty(JsonTypeInfo type)
    {
        // A string is an IEnumerable, too, and must be excluded here. A property that was left out
        // keeps its initializer on reading, for example an empty list.
        foreach (var property in type.Properties)
            if (property.PropertyType != typeof(string) && typeof(IEnumerable).IsAssignableFrom(property.PropertyType))
                property.ShouldSerialize = static (_, value) => value is not (null or ICollection { Count: 0 });
            else if (typeof(StringN).IsAssignableFrom(property.PropertyType))
                property.ShouldSerialize = static (_, value) => value is StringN { Str.Length: > 0 };
    }

    private sealed class Texts : JsonConverterFactory
    {
        public override bool CanConvert(Type type) => typeof(StringN).IsAssignableFrom(type);

        public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
            (JsonConverter)Activator.CreateInstance(typeof(Text<>).MakeGenericType(type))!;
    }

    private sealed class Text<T> : JsonConverter<T>
        where T : StringN
    {
        /// <summary>
        /// Needs a constructor of the concrete type that takes one string.
        /// </summary>
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            (T)Activator.CreateInstance(type, reader.GetString())!;

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(value.Str);
    }
}
