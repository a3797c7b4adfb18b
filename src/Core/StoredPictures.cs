using System.Text.Json;
using System.Text.Json.Serialization;
using Vortan.Engine.Drawing;

namespace Vortan.Core;

/// <summary>Keeps the pictures of stored objects beside them, by name.</summary>
public interface IPictureShelf
{
    string NameOf(Sprite picture);
    Sprite? Find(string name);
}

/// <summary>Pictures in the fields of stored objects. Only their names are written; without a shelf they stay out.</summary>
public static class StoredPictures
{
    [ThreadStatic]
    private static IPictureShelf? current;

    /// <summary>Writes or reads stored objects whose pictures lie on this shelf.</summary>
    public static T With<T>(IPictureShelf shelf, Func<T> work)
    {
        var before = current;
        current = shelf;
        try
        {
            return work();
        }
        finally
        {
            current = before;
        }
    }

    internal sealed class Converter : JsonConverter<Sprite>
    {
        public override Sprite? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.GetString() is { } name ? current?.Find(name) : null;

        public override void Write(Utf8JsonWriter writer, Sprite picture, JsonSerializerOptions options) =>
            writer.WriteStringValue(current?.NameOf(picture));
    }
}
