using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Vortan.Engine.Animation;

namespace Vortan.Core;

/// <summary>
/// Objects as JSON by their fields: private ones too, in order of declaration, under exactly their names (an automatic
/// property goes by its own name). A missing key keeps the value that a new object has, and so does null for a text or an
/// object. Unknown keys are ignored, enumerations are numbers. Fields marked [NonSerialized], delegates and scene objects stay out.
/// </summary>
public static class StoredFields
{
    private static readonly JsonSerializerOptions plain = new()
    {
        TypeInfoResolver = new FieldContracts(),
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        Converters =
        {
            new TextFormConverter<Curve>(CurveSerializer.Serialize, CurveSerializer.Deserialize),
            new TextFormConverter<Gradient>(GradientSerializer.Serialize, GradientSerializer.Deserialize),
            new OpenRecord.Converter(),
            new StoredPictures.Converter(),
        },
    };
    private static readonly JsonSerializerOptions indented = new(plain) { WriteIndented = true };

    public static string ToJson(object value, bool isIndented = false) =>
        JsonSerializer.Serialize(value, value.GetType(), isIndented ? indented : plain);

    /// <exception cref="JsonException">The text is not JSON or does not fit the type.</exception>
    public static T FromJson<T>(string json) => (T)FromJson(json, typeof(T));

    public static object FromJson(string json, Type type) =>
        JsonSerializer.Deserialize(json, type, plain) ?? throw new JsonException($"No {type.Name} in the text.");

    /// <summary>Gives an existing object the stored fields of a text. When the text does not fit, the object stays as it was.</summary>
    public static void Fill(object target, string json) => Copy(FromJson(json, target.GetType()), target);

    /// <summary>Gives an object all stored fields of another one of its class. Lists and records are shared, not copied.</summary>
    public static void Copy(object source, object target)
    {
        foreach (var field in Of(target.GetType()))
            field.SetValue(target, field.GetValue(source));
    }

    /// <summary>The stored fields of a class, those of its bases first.</summary>
    public static IEnumerable<FieldInfo> Of(Type type)
    {
        if (type.BaseType is { } parent && parent != typeof(object) && parent != typeof(ValueType))
            foreach (var field in Of(parent))
                yield return field;
        foreach (
            var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        )
            if (!field.IsDefined(typeof(NonSerializedAttribute)) && IsStorable(field.FieldType))
                yield return field;
    }

    private static bool IsStorable(Type type) =>
        !type.IsPointer
        && !type.IsByRefLike
        && !typeof(Delegate).IsAssignableFrom(type)
        && type != typeof(object)
        && type != typeof(nint)
        && !type.IsInterface
        && !typeof(Engine.Component).IsAssignableFrom(type)
        && type != typeof(Engine.SceneObject)
        && type != typeof(Engine.World);

    internal static string NameOf(FieldInfo field) => field.Name[0] == '<' ? field.Name[1..field.Name.IndexOf('>')] : field.Name;

    private sealed class FieldContracts : DefaultJsonTypeInfoResolver
    {
        public override JsonTypeInfo GetTypeInfo(Type type, JsonSerializerOptions options)
        {
            var contract = JsonTypeInfo.CreateJsonTypeInfo(type, options);
            if (contract.Kind != JsonTypeInfoKind.Object)
            {
                contract = base.GetTypeInfo(type, options);
                // Readers of lists expect no empty entries: with one, the game would not start.
                if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
                    contract.OnDeserialized = static list => DropNulls((IList)list);
                return contract;
            }
            contract.CreateObject = Creator(type);
            foreach (var kind in type.GetCustomAttributes<JsonDerivedTypeAttribute>(inherit: false))
                (contract.PolymorphismOptions ??= new()).DerivedTypes.Add(
                    new JsonDerivedType(kind.DerivedType, (string)kind.TypeDiscriminator!)
                );
            foreach (var field in Of(type))
            {
                var property = contract.CreateJsonPropertyInfo(field.FieldType, NameOf(field));
                property.Get = field.GetValue;
                property.Set = (target, value) =>
                {
                    if (value != null)
                        field.SetValue(target, value);
                };
                contract.Properties.Add(property);
            }
            return contract;
        }

        private static void DropNulls(IList list)
        {
            for (var i = list.Count - 1; i >= 0; i--)
                if (list[i] == null)
                    list.RemoveAt(i);
        }

        private static Func<object> Creator(Type type)
        {
            if (type.IsValueType)
                return () => RuntimeHelpers.GetUninitializedObject(type);
            var constructor = type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []);
            return constructor != null ? () => constructor.Invoke(null) : () => RuntimeHelpers.GetUninitializedObject(type);
        }
    }
}
