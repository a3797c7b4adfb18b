using Microsoft.CodeAnalysis;

namespace Vortan.Generators;

internal enum Kind
{
    Record,
    Request,
    Response,
    Error,
}

/// <summary>A message or record as its constructor declares it. Compared by content, so that edits elsewhere generate nothing again.</summary>
internal sealed class Shape : IEquatable<Shape>
{
    public string Space { get; private set; } = "";
    public string Name { get; private set; } = "";
    public string Command { get; private set; } = "";
    public Kind Kind { get; private set; }
    public int Id { get; private set; }
    public Field[] Fields { get; private set; } = [];

    public static Shape Of(INamedTypeSymbol type, int? id)
    {
        var (kind, suffix) =
            id == null ? (Kind.Record, "")
            : type.Name.EndsWith("ErrorResponse") ? (Kind.Error, "ErrorResponse")
            : type.Name.EndsWith("Response") ? (Kind.Response, "Response")
            : (Kind.Request, "Request");
        var header = kind switch
        {
            Kind.Record => 0,
            Kind.Request => 1,
            _ => 2,
        };
        var parameters = type.InstanceConstructors.Single(constructor => constructor.DeclaringSyntaxReferences.Length > 0).Parameters;
        return new Shape
        {
            Space = type.ContainingNamespace.ToString(),
            Name = type.Name,
            Command = type.Name.Substring(0, type.Name.Length - suffix.Length),
            Kind = kind,
            Id = id ?? 0,
            Fields = parameters.Skip(header).Select(Field.Of).ToArray(),
        };
    }

    public bool Equals(Shape? other) =>
        other != null && (Space, Name, Id) == (other.Space, other.Name, other.Id) && Fields.SequenceEqual(other.Fields);

    public override bool Equals(object? other) => Equals(other as Shape);

    public override int GetHashCode() => (Space, Name).GetHashCode();
}

/// <summary>One field, with the expressions that read, write and fill it.</summary>
internal sealed record Field(string Name, string Type, string Read, string Write, string ToJson, string FromJson, string Empty)
{
    public string Property => char.ToUpperInvariant(Name[0]) + Name.Substring(1);

    private bool IsNumber => Type is "byte" or "short" or "int" or "long";

    /// <summary>The value in the answer of a server that has nothing: the numbers asked for come back, and the only page is the last one.</summary>
    public string Answer(Field[] asked)
    {
        if (Type == "Vortan.Api.CommonResponse")
            return "common";
        if (Name is "lastPage" or "totalPage")
            return "1";
        var same = asked.FirstOrDefault(field => field.Name == (Name == "currentPage" ? "page" : Name));
        return IsNumber && same is { IsNumber: true } ? $"({Type}){same.Property}" : Empty;
    }

    public static Field Of(IParameterSymbol parameter)
    {
        var (name, type) = (parameter.Name, parameter.Type);
        var (own, key) = ("_" + name, $"\"{name}\"");

        if (type is IArrayTypeSymbol)
        {
            var size = parameter.GetAttributes().Single().ConstructorArguments[0].Value;
            return new(
                name,
                "byte[]",
                $"ByteArrayHelper.Decode(reader, {size})",
                $"ByteArrayHelper.Encode(writer, {own}, {size})",
                $"ByteArrayHelper.JsonEncode({own}, {size})",
                $"ByteArrayHelper.FromJValue(obj.Require<JArray>({key}), {size})",
                $"new byte[{size}]"
            );
        }
        if (type is INamedTypeSymbol { Name: "List" } list)
        {
            var helper = (Number(list.TypeArguments[0]) ?? list.TypeArguments[0].Name) + "ListHelper";
            return new(
                name,
                $"List<{(list.TypeArguments[0] is { SpecialType: SpecialType.None } item ? item.Name : list.TypeArguments[0].ToString())}>",
                $"{helper}.Decode(reader)",
                $"{helper}.Encode(writer, {own})",
                $"{helper}.JsonEncode({own})",
                $"{helper}.FromJValue(obj.Require<JArray>({key}))",
                "[]"
            );
        }

        var full = type.ToString();
        if (type.TypeKind == TypeKind.Enum)
            return new(
                name,
                full,
                $"({full})reader.ReadByte()",
                $"writer.WriteByte((byte){own})",
                $"new JInt((byte){own})",
                $"({full})obj.Number({key})",
                "default"
            );
        if (Number(type) is { } number)
        {
            var order = number == "Byte" ? "" : "LE";
            return new(
                name,
                full,
                $"reader.Read{number}{order}()",
                $"writer.Write{number}{order}({own})",
                $"new JInt({own})",
                $"({full})obj.Number({key})",
                "0"
            );
        }
        return type.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "LimitAttribute")
            ? new(
                name,
                full,
                $"new {full}(reader)",
                $"{own}.Write(writer)",
                $"{own}.ToJValue()",
                $"new {full}(obj.Require<JString>({key}).Value)",
                $"new {full}(\"\")"
            )
            : new(
                name,
                full,
                $"new {full}(reader)",
                $"{own}.Write(writer)",
                $"{own}.ToJValue()",
                $"{full}.FromJValue(obj.Require<JObject>({key}))",
                $"new {full}()"
            );
    }

    private static string? Number(ITypeSymbol type) =>
        type.SpecialType switch
        {
            SpecialType.System_Boolean => "Boolean",
            SpecialType.System_Byte => "Byte",
            SpecialType.System_Int16 => "Short",
            SpecialType.System_Int32 => "Int",
            SpecialType.System_Int64 => "Long",
            _ => null,
        };
}
