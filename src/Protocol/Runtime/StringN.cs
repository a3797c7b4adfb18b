using System.Text;

namespace Glyphset.Runtime;

/// <summary>A text with a limit, in UTF-16 units, that holds on the wire only: in memory it stays whole.</summary>
public abstract class StringN : IWritable
{
    public abstract int Limit { get; }
    public abstract string? Str { get; set; }

    public void Write(ByteStringWriter writer) => writer.WriteText(Str, Limit);

    public ByteString ToByteString() => ByteStringWriter.Encode(this);

    public JValue ToJValue() => new JString(Str);

    public override string ToString() => Str ?? "";

    public static string Decode(ByteStringReader reader, int limit)
    {
        var count = (int)VLong._decode(reader);
        if (count == 0)
            return "";
        var text = Encoding.UTF8.GetString(reader.ReadSpan(count));
        return text.Length > limit ? text[..limit] : text;
    }
}
