using System.Text.Json.Nodes;

namespace Glyphset.Runtime;

/// <summary>
/// Declares a message by its constructor: parameter names are the names on the wire, their order is the order of the
/// bytes. Codecs, properties, decoder entries and empty answers are generated from it.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageAttribute(ushort id) : Attribute { public ushort Id { get; } = id; }

/// <summary>Declares a record that stands inside messages.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RecordAttribute : Attribute;

/// <summary>Most characters of a text on the wire.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class MaxAttribute(int characters) : Attribute { public int Characters { get; } = characters; }

/// <summary>Bytes of an array without a count.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class SizeAttribute(int bytes) : Attribute { public int Bytes { get; } = bytes; }

public abstract class Message
{
    public abstract short CmdId { get; }

    /// <summary>The request's number; an answer repeats it.</summary>
    public long Timestamp { get; set; }

    public byte[] ToBytes() { var writer = new ByteWriter(); Write(writer); return writer.ToArray(); }

    /// <summary>Header and fields.</summary>
    public virtual void Write(ByteWriter writer)
    {
        writer.Short(CmdId);
        writer.Long(Timestamp);
    }

    /// <summary>For people; the wire is binary.</summary>
    public virtual JsonObject ToJValue() => new() { ["timestamp"] = Timestamp, ["cmdid"] = CmdId };
}

public abstract class Request : Message
{
    /// <summary>The answer that a server gives before anybody has written its rules: success and nothing in it. Null when the command has no answer.</summary>
    public virtual Response? EmptyAnswer() => null;
}

public abstract class Request<TResponse> : Request where TResponse : Response;

public abstract class Response : Message
{
    /// <summary>0 for success; otherwise why the server refused.</summary>
    public short ResultStatus { get; set; }

    public override void Write(ByteWriter writer)
    {
        base.Write(writer);
        writer.Short(ResultStatus);
    }

    public override JsonObject ToJValue() { var json = base.ToJValue(); json["resultStatus"] = ResultStatus; return json; }
}

/// <summary>Answers whose common part the request pipeline applies to the player state.</summary>
public interface IHasCommon<out TCommon> { TCommon Common { get; } }

/// <summary>Readers for the JSON form, with the errors that name the field.</summary>
public static class Json
{
    public static long Number(JsonObject json, string key) => Find<JsonValue>(json, key) is var value && value.TryGetValue(out long number) ? number : throw Invalid(key);
    public static string Text(JsonObject json, string key) => Find<JsonValue>(json, key) is var value && value.TryGetValue(out string? text) ? text : throw Invalid(key);
    public static JsonObject Object(JsonObject json, string key) => Find<JsonObject>(json, key);

    public static byte[] Bytes(JsonObject json, string key, int count)
    {
        var bytes = new byte[count];
        var array = Find<JsonArray>(json, key);
        for (var i = 0; i < Math.Min(count, array.Count); i++) bytes[i] = array[i] == null ? (byte)0 : (byte)Item(array[i]);
        return bytes;
    }

    public static List<T> List<T>(JsonObject json, string key, Func<JsonNode?, T> read) => [.. Find<JsonArray>(json, key).Select(read)];

    public static long Item(JsonNode? node) => node is JsonValue value && value.TryGetValue(out long number) ? number : throw new ProtocolException("Invalid JSON type");
    public static string TextItem(JsonNode? node) => node is JsonValue value && value.TryGetValue(out string? text) ? text : throw new ProtocolException("Invalid JSON type");
    public static bool BoolItem(JsonNode? node) => node is JsonValue value && value.TryGetValue(out bool flag) ? flag : throw new ProtocolException("Invalid JSON type");
    public static JsonObject ObjectItem(JsonNode? node) => node as JsonObject ?? throw new ProtocolException("Invalid JSON type");

    public static JsonArray Array<T>(IEnumerable<T> items, Func<T, JsonNode?> write) => new([.. items.Select(write)]);

    private static T Find<T>(JsonObject json, string key) where T : JsonNode =>
        !json.TryGetPropertyValue(key, out var node) ? throw new ProtocolException($"parameter {key} not found") : node as T ?? throw Invalid(key);

    private static ProtocolException Invalid(string key) => new($"Invalid JSON type for {key}");
}
