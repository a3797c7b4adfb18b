using System.Text;

namespace Glyphset.Runtime;

/// <summary>A message as a tree that can be printed and read back. It serves logs and stored records; nothing parses text into it.</summary>
public class JValue
{
    public virtual JField? FindDirect(string name) => null;

    public virtual string ToJsonString() => "";
}

public sealed class JNull : JValue
{
    public override string ToJsonString() => "null";
}

public sealed class JBool(bool v) : JValue
{
    public bool Value => v;

    public override string ToJsonString() => v ? "true" : "false";
}

public abstract class JNumber : JValue
{
    public abstract long IntValue { get; }
}

public sealed class JInt(long v) : JNumber
{
    public override long IntValue => v;

    public override string ToJsonString() => v.ToString(System.Globalization.CultureInfo.InvariantCulture);
}

public sealed class JString(string? v) : JValue
{
    public string? Value => v;

    public override string ToJsonString() => v is null ? "null" : $"\"{Escape(v)}\"";

    public static string Escape(string str)
    {
        var text = new StringBuilder(str.Length);
        foreach (var c in str)
            _ = c switch
            {
                '"' => text.Append("\\\""),
                '\\' => text.Append(@"\\"),
                '\b' => text.Append("\\b"),
                '\t' => text.Append("\\t"),
                '\n' => text.Append("\\n"),
                '\f' => text.Append("\\f"),
                '\r' => text.Append("\\r"),
                < ' ' or (>= '\u0080' and < '\u00A0') or (>= '\u2000' and < '\u2100') => text.Append($"\\u{(int)c:X4}"),
                _ => text.Append(c),
            };
        return text.ToString();
    }
}

public sealed class JField(string name, JValue v) : JValue
{
    public string Name => name;
    public JValue Value => v;

    public override string ToJsonString() => $"\"{name}\":{v.ToJsonString()}";
}

public sealed class JArray(List<JValue> v) : JValue
{
    public List<JValue> Values => v;

    public override string ToJsonString() => $"[{string.Join(',', v.Select(value => value.ToJsonString()))}]";

    /// <summary>The elements, each of the kind asked for.</summary>
    public IEnumerable<T> Each<T>()
        where T : JValue => v.Select(value => value as T ?? throw new ProtocolException("Invalid JSON type"));
}

public sealed class JObject(List<JField> fields) : JValue
{
    public JObject()
        : this([]) { }

    public List<JField> Fields => fields;

    public override string ToJsonString() => $"{{{string.Join(',', fields.Select(field => field.ToJsonString()))}}}";

    public override JField? FindDirect(string name) => fields.Find(field => field.Name == name);

    public JObject Add(string name, JValue value)
    {
        fields.Add(new JField(name, value));
        return this;
    }

    /// <summary>The value of a member that has to be there and of the kind asked for.</summary>
    public T Require<T>(string name)
        where T : JValue =>
        (FindDirect(name) ?? throw new ProtocolException($"parameter {name} not found")).Value as T
        ?? throw new ProtocolException($"Invalid JSON type for {name}");

    public long Number(string name) => Require<JNumber>(name).IntValue;
}

/// <summary>Data that breaks the rules of the protocol.</summary>
public sealed class ProtocolException(string message) : Exception(message);
