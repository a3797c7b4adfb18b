/*
 * Turns curves and gradients into text and back, key by key, through small structs that
 * StoredFields writes as JSON. Each record ends with a bar, where Records cuts the text again; a
 * gradient has an equals sign between its two lists. Records hold only numbers under short names,
 * so neither sign occurs inside one. When a curve is read, repeated times are dropped before
 * sorting, so the key standing first in the text stays.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Core;

/// <summary>A curve as one line: each key as a small object, followed by a bar.</summary>
public static class CurveSerializer
{
    /// <summary>
    /// Here it and ot are the incoming and outgoing tangents, t is the time and v the value.
    /// </summary>
    private struct SerializableKeyframe
    {
        public float it,
            ot,
            t,
            v;
    }

    /// <summary>
    /// Null gives the same empty text as a curve without keys, so the two can't be told apart on
    /// reading.
    /// </summary>
    public static string Serialize(Curve? curve) =>
        string.Concat(
            (curve?.Keys ?? []).Select(k =>
                StoredFields.ToJson(
                    new SerializableKeyframe
                    {
                        it = k.InTangent,
                        ot = k.OutTangent,
                        t = k.Time,
                        v = k.Value,
                    }
                ) + "|"
            )
        );

    /// <summary>Keys are put in order; a second key at the same time is left out.</summary>
    /// <exception cref="JsonException"/>
    public static Curve Deserialize(string text) =>
        new([
            .. Records<SerializableKeyframe>(text)
                .Select(k => new CurveKey(k.t, k.v, k.it, k.ot))
                .DistinctBy(k => k.Time)
                .OrderBy(k => k.Time),
        ]);

    /// <summary>
    /// The piece after the last bar is dropped: "x|y|" gives x and y, and an empty text gives no
    /// records. Parsing waits until the result is walked, so a JsonException appears there.
    /// </summary>
    internal static IEnumerable<T> Records<T>(string text) => text.Split('|')[..^1].Select(StoredFields.FromJson<T>);
}

/// <summary>A gradient as one line: its colours, an equals sign, its alphas.</summary>
public static class GradientSerializer
{
    private struct Rgba
    {
        public float r,
            g,
            b,
            a;
    }

    private struct SerializableColorKey
    {
        public Rgba c;
        public float t;
    }

    private struct SerializableAlphaKey
    {
        public float a,
            t;
    }

    public static string Serialize(Gradient? gradient) =>
        gradient == null
            ? ""
            : string.Concat(
                gradient.Colors.Select(k =>
                    StoredFields.ToJson(
                        new SerializableColorKey
                        {
                            c = new Rgba
                            {
                                r = k.Color.R,
                                g = k.Color.G,
                                b = k.Color.B,
                                a = k.Color.A,
                            },
                            t = k.Time,
                        }
                    ) + "|"
                )
            )
                + "="
                + string.Concat(
                    gradient.Alphas.Select(k => StoredFields.ToJson(new SerializableAlphaKey { a = k.Alpha, t = k.Time }) + "|")
                );

    /// <exception cref="JsonException"/>
    public static Gradient Deserialize(string text)
    {
        // Exactly one equals sign is needed: "=" passes with two empty lists, while an empty text
        // is refused.
        if (text.Split('=') is not [var colors, var alphas])
            throw new JsonException("A gradient has colours and alphas.");
        return new Gradient(
            [.. CurveSerializer.Records<SerializableColorKey>(colors).Select(k => (k.t, new Color(k.c.r, k.c.g, k.c.b, k.c.a)))],
            [.. CurveSerializer.Records<SerializableAlphaKey>(alphas).Select(k => (k.t, k.a))]
        );
    }
}

/// <summary>Lets stored records hold curves and gradients in their text form.</summary>
internal sealed class TextFormConverter<T>(Func<T, string> write, Func<string, T> read) : JsonConverter<T>
{
    /// <summary>
    /// System.Text.Json handles null itself for reference types, since HandleNull isn't overridden,
    /// so a stored null stays null and doesn't reach the read function.
    /// </summary>
    public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options) => read(reader.GetString() ?? "");

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => writer.WriteStringValue(write(value));
}
