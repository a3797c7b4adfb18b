using System.Text.Json;
using System.Text.Json.Serialization;
using Vortan.Engine;

namespace Vortan.Core;

/// <summary>
/// A member of a stored object whose class belongs to a project above. It is stored like any other member, and gets its class when it
/// is first read.
/// </summary>
public sealed class OpenRecord
{
    private object? value;
    private string? json;

    /// <summary>Nothing when the record is empty or does not fit the class.</summary>
    public T? Get<T>()
    {
        if (json != null)
        {
            try
            {
                value = StoredFields.FromJson<T>(json);
            }
            catch (JsonException error)
            {
                Log.Warning($"Left out a stored {typeof(T).Name}: {error.Message}");
            }
            json = null;
        }
        return value is T found ? found : default;
    }

    public void Set(object? value) => (this.value, json) = (value, null);

    /// <summary>Takes the present content of an object that goes on changing.</summary>
    public void SetCopy(object value) => (this.value, json) = (null, StoredFields.ToJson(value));

    internal sealed class Converter : JsonConverter<OpenRecord>
    {
        public override OpenRecord Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            using var text = JsonDocument.ParseValue(ref reader);
            return new OpenRecord { json = text.RootElement.GetRawText() };
        }

        public override void Write(Utf8JsonWriter writer, OpenRecord record, JsonSerializerOptions options)
        {
            if (record.json != null)
                writer.WriteRawValue(record.json);
            else if (record.value != null)
                writer.WriteRawValue(StoredFields.ToJson(record.value));
            else
                writer.WriteNullValue();
        }
    }
}
