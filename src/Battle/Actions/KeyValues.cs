/*
 * Turns key records into flat lists of numbers and back by reflection over their public fields.
 * Write appends a name, a text and a number for each field, and puts strings, vectors, colours and
 * curves into the holder's tables. Read goes over the same fields and fills a record that already
 * holds its defaults, so a value missing from the document leaves the default in place. Both rely
 * on FieldsOf for one common field order.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using Vortan.Battle.Actions.Keys;
using Vortan.Core;
using Vortan.Core.Dom;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Battle.Actions;

/// <summary>
/// A key's record as numbers: one for each field, in their order. Whatever is not a number lies in the document's side
/// table, and the number is its place there.
/// </summary>
internal static class KeyValues
{
    /// <summary>
    /// Reflection is slow, so the fields of a type are looked up once and kept. Properties are not
    /// included and so are never stored.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> fields = new();

    public static FieldInfo[] FieldsOf(Type type) =>
        fields.GetOrAdd(type, static t => t.GetFields(BindingFlags.Instance | BindingFlags.Public));

    public static void Write(KeyImplBase record, TimelineKey into, ReferenceHolder holder)
    {
        foreach (var field in FieldsOf(record.GetType()))
        {
            var value = field.GetValue(record);
            // The text form also decides what is stored: names of enums, actions and nodes go into
            // the string table as this text, and resources are registered by it.
            var text = value switch
            {
                null => "",
                Vector2 v => string.Create(CultureInfo.InvariantCulture, $"({v.X:F5}, {v.Y:F5})"),
                Vector3 v => string.Create(CultureInfo.InvariantCulture, $"({v.X:F5}, {v.Y:F5}, {v.Z:F5})"),
                Color c => string.Create(CultureInfo.InvariantCulture, $"RGBA({c.R:F3}, {c.G:F3}, {c.B:F3}, {c.A:F3})"),
                Curve c => CurveSerializer.Serialize(c),
                Gradient g => GradientSerializer.Serialize(g),
                AnimationClipReference r => r.reference ?? "",
                SceneObjectReference r => r.reference ?? "",
                KelvoCurveReference r => r.reference == null ? "" : ActionAssets.NameOf(r.reference),
                KelvoScriptReference r => r.reference == null ? "" : ActionAssets.NameOf(r.reference),
                IFormattable f => f.ToString(null, CultureInfo.InvariantCulture),
                _ => value.ToString()!,
            };
            into._keyList.Add(field.Name);
            into._strValueList.Add(text);
            // The list holds floats, which are exact for whole numbers up to 16,777,216. A Vector2
            // goes into the vector table with a Z of 0, and an empty resource name becomes -1.
            into._valueList.Add(
                value switch
                {
                    bool b => b ? 1 : 0,
                    Enum or string or null or ActionReference or CharacterNodeReference => Place(holder.strings, text),
                    int n => n,
                    float f => f,
                    Vector2 v => Place(holder.vectors, new Vector3(v, 0)),
                    Vector3 v => Place(holder.vectors, v),
                    Color c => Place(holder.colors, c),
                    Curve c => Place(holder.curves, c, static (a, b) => a.Keys.SequenceEqual(b.Keys)),
                    Gradient g => Place(
                        holder.gradients,
                        g,
                        static (a, b) => a.Colors.SequenceEqual(b.Colors) && a.Alphas.SequenceEqual(b.Alphas)
                    ),
                    _ => text == "" ? -1 : holder.SerializeResourceReference(text),
                }
            );
        }
    }

    public static void Read(KeyImplBase record, TimelineKey from, DocumentRoot root)
    {
        var holder = root.referenceHolder;
        var all = FieldsOf(record.GetType());
        for (var i = 0; i < all.Length; i++)
        {
            // Binary documents have no names: there the place counts.
            var at = from._keyList.Count == 0 ? i : from._keyList.IndexOf(all[i].Name);
            // A field that the document doesn't know keeps its default. If a binary document has 3
            // values for a type with 5 fields, the last 2 are left alone.
            if (at < 0 || at >= from._valueList.Count)
                continue;
            var value = from._valueList[at];
            var n = (int)value;
            var type = all[i].FieldType;
            // Enums are stored by name, so members may be reordered or renumbered but not renamed.
            // An empty name keeps the default.
            if (type.IsEnum)
            {
                var name = holder.DeserializeString(n);
                if (name != "")
                    all[i].SetValue(record, Enum.TryParse(type, name, out var member) ? member : Enum.ToObject(type, n));
                continue;
            }
            // The field's present value picks the case, not its declared type. A curve, gradient
            // or reference field must therefore start with an instance, because null falls through
            // to the default case and is read as a string.
            switch (all[i].GetValue(record))
            {
                case int:
                    all[i].SetValue(record, n);
                    break;
                case float:
                    all[i].SetValue(record, value);
                    break;
                case bool:
                    all[i].SetValue(record, n == 1);
                    break;
                case Vector2:
                    all[i].SetValue(record, holder.DeserializeVector(n) is var flat ? new Vector2(flat.X, flat.Y) : default);
                    break;
                case Vector3:
                    all[i].SetValue(record, holder.DeserializeVector(n));
                    break;
                case Color:
                    all[i].SetValue(record, holder.DeserializeColor(n));
                    break;
                case Curve:
                    all[i].SetValue(record, holder.DeserializeCurve(n));
                    break;
                case Gradient:
                    all[i].SetValue(record, holder.DeserializeGradient(n));
                    break;
                // References are filled in place, so the record keeps the instance it was created
                // with.
                case ActionReference action:
                    action.actionName = holder.DeserializeString(n);
                    break;
                // One wrong name must not cost the whole document.
                case CharacterNodeReference node:
                    // When the name is unknown, the failed parse leaves the enum's zero value in
                    // nodeId.
                    Enum.TryParse(holder.DeserializeString(n), out node.nodeId);
                    break;
                case AnimationClipReference clip:
                    clip.OnDeserializeReference(root, n);
                    break;
                case SceneObjectReference template:
                    template.OnDeserializeReference(root, n);
                    break;
                case KelvoCurveReference curve:
                    curve.OnDeserializeReference(root, n);
                    break;
                case KelvoScriptReference script:
                    script.OnDeserializeReference(root, n);
                    break;
                default:
                    all[i].SetValue(record, holder.DeserializeString(n));
                    break;
            }
        }
    }

    /// <summary>Equal values share a place: thousands of keys say much the same.</summary>
    private static int Place<T>(List<T> table, T value, Func<T, T, bool>? isEqual = null)
    {
        // Returns the place of an equal value, or appends it. With "a" and "b" in the table, "b"
        // gives 1 and "c" is added as 2. Curves and gradients bring their own comparison, by
        // content.
        var known = isEqual == null ? table.IndexOf(value) : table.FindIndex(v => isEqual(v, value));
        if (known >= 0)
            return known;
        table.Add(value);
        return table.Count - 1;
    }
}
