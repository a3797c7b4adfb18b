/*
 * Completes partial classes marked as messages or records with properties, constructors and codecs
 * for bytes and JSON. Read reduces each class to a Declared, whose fields come from the parameters
 * of its primary constructor. Write then puts all classes into one source, with WriteClass joining
 * the snippets that Default, Reading, Writing, ToJson and FromJson choose by the kind of each
 * field. Messages also get a decoder per namespace, which picks the class by id. The order of the
 * parameters is the order of the bytes, so moving one changes the protocol.
 */
using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using System.Threading;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Text;

namespace Vortan.Generators;

/// <summary>
/// Completes message declarations: properties, binary and JSON codecs, empty answers, and one decoder per protocol.
/// </summary>
[Generator]
public sealed class MessageGenerator : IIncrementalGenerator
{
    private const string Space = "Glyphset.Runtime.";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        // Collected into one array, because the classes share one source and a decoder has to know
        // all messages of its namespace.
        var messages = context.SyntaxProvider.ForAttributeWithMetadataName(Space + "MessageAttribute", IsClass, Read).Collect();
        var records = context.SyntaxProvider.ForAttributeWithMetadataName(Space + "RecordAttribute", IsClass, Read).Collect();
        context.RegisterSourceOutput(messages, (output, all) => { Write(output, all, "Messages"); WriteDecoders(output, all); });
        context.RegisterSourceOutput(records, (output, all) => Write(output, all, "Records"));
    }

    private static bool IsClass(SyntaxNode node, CancellationToken _) => node is ClassDeclarationSyntax;

    /// <summary>
    /// Kind selects the snippet for a field. Element is filled only for lists and holds the kind
    /// and type of an item, such as "Int int". Limit is 0 when the parameter has neither a
    /// MaxAttribute nor a SizeAttribute.
    /// </summary>
    private sealed record Field(string Name, string Type, string Kind, string Element, int Limit)
    {
        public string Property => char.ToUpperInvariant(Name[0]) + Name.Substring(1);
        public string Store => "_" + Name;
    }

    /// <summary>
    /// Id is -1 for classes whose attribute has no argument, which are written as records. Answer
    /// is the first type argument of the base class, or empty if the base isn't generic.
    /// </summary>
    private sealed record Declared(string Namespace, string Name, string Access, int Id, string Answer, EquatableFields Fields)
    {
        public bool IsRequest => Name.EndsWith("Request");
        /// <summary>
        /// Cuts the ending off, so CooperateRequest, CooperateResponse and CooperateErrorResponse
        /// all give "Cooperate". ErrorResponse is tested first, because it ends with Response as
        /// well. Names without one of these endings lose their last eight letters.
        /// </summary>
        public string Command => Name.EndsWith("ErrorResponse") ? Name.Substring(0, Name.Length - 13) : IsRequest ? Name.Substring(0, Name.Length - 7) : Name.Substring(0, Name.Length - 8);
    }

    /// <summary>Compared by content, so that an edit elsewhere generates nothing again.</summary>
    private sealed record EquatableFields(ImmutableArray<Field> Items)
    {
        /// <summary>
        /// An ImmutableArray by itself is equal only if it is the same array, and each run of Read
        /// makes a new one.
        /// </summary>
        public bool Equals(EquatableFields? other) => other != null && Items.SequenceEqual(other.Items);
        /// <summary>
        /// Equal lists have equal lengths, which is all a hash must ensure; different lists with
        /// the same hash are told apart by Equals.
        /// </summary>
        public override int GetHashCode() => Items.Length;
    }

    /// <summary>
    /// Copies what is needed out of the compiler's symbols into strings and numbers, which can be
    /// compared between runs and don't keep an old compilation in memory.
    /// </summary>
    private static Declared Read(GeneratorAttributeSyntaxContext context, CancellationToken _)
    {
        var type = (INamedTypeSymbol)context.TargetSymbol;
        // A primary constructor is the one whose syntax is the class declaration itself. Without
        // one, the class has no fields.
        var constructor = type.InstanceConstructors.FirstOrDefault(c => c.DeclaringSyntaxReferences.Any(r => r.GetSyntax() is ClassDeclarationSyntax));
        var fields = (constructor?.Parameters ?? ImmutableArray<IParameterSymbol>.Empty).Select(ReadField).ToImmutableArray();
        // The value is boxed, so it must be unboxed as exactly ushort before it is widened. As an
        // int, ids above 32767 stay positive and -1 is free to mean none.
        var id = context.Attributes[0].ConstructorArguments is { Length: > 0 } arguments ? (int)(ushort)arguments[0].Value! : -1;
        var answer = type.BaseType is { IsGenericType: true } request ? request.TypeArguments[0].ToDisplayString() : "";
        return new Declared(type.ContainingNamespace.ToDisplayString(), type.Name, "public", id, answer, new EquatableFields(fields));
    }

    private static Field ReadField(IParameterSymbol parameter)
    {
        var limit = parameter.GetAttributes().FirstOrDefault(a => a.AttributeClass?.Name is "MaxAttribute" or "SizeAttribute")?.ConstructorArguments[0].Value as int? ?? 0;
        var type = parameter.Type;
        // A list is recognised by the type name List alone. An element that is neither an enum, an
        // array nor a simple type counts as a record and needs the generated codec too.
        var element = type is INamedTypeSymbol { Name: "List" } list ? list.TypeArguments[0] : null;
        return new Field(parameter.Name, type.ToDisplayString(), element != null ? "list" : Kind(type), element == null ? "" : Kind(element) + " " + element.ToDisplayString(), limit);
    }

    /// <summary>
    /// The capitalised kinds are pasted into the generated code as method names of ByteReader and
    /// ByteWriter, so a new one needs a method of that name in both. The lower-case kinds have
    /// their own cases in the snippets.
    /// </summary>
    private static string Kind(ITypeSymbol type) => type switch
    {
        { TypeKind: TypeKind.Enum } => "enum",
        IArrayTypeSymbol => "bytes",
        _ => type.SpecialType switch
        {
            SpecialType.System_Byte => "Byte", SpecialType.System_Int16 => "Short", SpecialType.System_Int32 => "Int", SpecialType.System_Int64 => "Long",
            SpecialType.System_Boolean => "Bool", SpecialType.System_String => "text", _ => "record",
        },
    };

    private static void Write(SourceProductionContext output, ImmutableArray<Declared> all, string name)
    {
        var code = new StringBuilder("// Generated from the declarations of the messages.\n#nullable enable\nusing System.Text.Json.Nodes;\nusing Glyphset.Runtime;\n");
        foreach (var group in all.GroupBy(d => d.Namespace))
        {
            code.Append("\nnamespace ").Append(group.Key).Append("\n{\n");
            foreach (var declared in group) WriteClass(code, declared);
            code.Append("}\n");
        }
        output.AddSource(name + ".g.cs", SourceText.From(code.ToString(), Encoding.UTF8));
    }

    private static void WriteClass(StringBuilder code, Declared d)
    {
        var fields = d.Fields.Items;
        var isMessage = d.Id >= 0;
        var common = fields.FirstOrDefault(f => f.Name == "common");
        code.Append("    partial class ").Append(d.Name).Append(common != null ? $" : IHasCommon<{common.Type}>" : "").Append("\n    {\n");
        // For a parameter friendCode this writes the field _friendCode, set from the parameter,
        // and the property FriendCode.
        foreach (var f in fields)
            code.Append($"        private {f.Type} {f.Store} = {Escape(f.Name)};\n        public {f.Type} {f.Property} {{ get => {f.Store}; set => {f.Store} = value; }}\n");

        // Without fields the primary constructor already takes no arguments, and a second one like
        // it wouldn't compile.
        if (fields.Length > 0)
            code.Append($"\n        public {d.Name}() : this({string.Join(", ", fields.Select(Default))}) {{ }}\n");
        // C# evaluates arguments from left to right, so the fields are read in the order of the
        // parameters, the same order in which Writing puts them out.
        code.Append($"        public static {d.Name} Read(ref ByteReader reader) => new({string.Join(", ", fields.Select(Reading))});\n");

        if (isMessage)
        {
            // CmdId is a short, so large ids wrap around: 36865 becomes -28671. Without unchecked
            // the compiler would refuse such a constant. The decoders cast back to ushort.
            code.Append($"        public override short CmdId => unchecked((short){d.Id});\n");
            // A message without fields keeps the inherited Write, and likewise ToJValue.
            if (fields.Length > 0) code.Append($"        public override void Write(ByteWriter writer)\n        {{\n            base.Write(writer);\n{Writing(fields)}        }}\n");
            if (fields.Length > 0) code.Append($"        public override JsonObject ToJValue()\n        {{\n            var json = base.ToJValue();\n{ToJson(fields)}            return json;\n        }}\n");
            // The answer takes its fields from Default and its timestamp from the request.
            if (d.IsRequest && d.Answer != "") code.Append($"        public override Response? EmptyAnswer() => new {d.Answer} {{ Timestamp = Timestamp }};\n");
            // Requests have no result status, so a 0 fills its place and isn't used below.
            code.Append($"        public static {d.Name} FromJValue(JsonObject json)\n        {{\n            var (timestamp, status) = (Json.Number(json, \"timestamp\"), {(d.IsRequest ? "0L" : "Json.Number(json, \"resultStatus\")")});\n");
            code.Append($"            return new({string.Join(", ", fields.Select(FromJson))}) {{ Timestamp = timestamp{(d.IsRequest ? "" : ", ResultStatus = (short)status")} }};\n        }}\n");
        }
        else
        {
            code.Append($"        public void Write(ByteWriter writer)\n        {{\n{Writing(fields)}        }}\n");
            code.Append($"        public JsonObject ToJValue()\n        {{\n            var json = new JsonObject();\n{ToJson(fields)}            return json;\n        }}\n");
            code.Append($"        public static {d.Name} FromJValue(JsonObject json) => new({string.Join(", ", fields.Select(FromJson))});\n");
        }
        code.Append("    }\n");
    }

    /// <summary>
    /// With "@" a parameter may be named like a C# keyword.
    /// </summary>
    private static string Escape(string name) => "@" + name;

    /// <summary>Values of an empty answer. A list always has a last page, or its reader would never end.</summary>
    private static string Default(Field f) => f.Kind switch
    {
        "text" => "\"\"",
        "list" => "[]",
        "bytes" => $"new byte[{f.Limit}]",
        "record" => $"new {f.Type}()",
        "enum" => "default",
        _ => f.Name is "lastPage" or "totalPage" ? "1" : "0",
    };

    /// <summary>
    /// Must mirror Writing kind by kind, with the same method and limit, or all later fields are
    /// read from the wrong place. An enum takes one byte, so its values must lie between 0 and 255.
    /// In a list of texts the limit holds for each item.
    /// </summary>
    private static string Reading(Field f) => f.Kind switch
    {
        "text" => $"reader.Text({f.Limit})",
        "bytes" => $"reader.Fixed({f.Limit})",
        "record" => $"{f.Type}.Read(ref reader)",
        "enum" => $"({f.Type})reader.Byte()",
        "list" => "reader.List(" + Item(f, (kind, type) => kind switch
        {
            "text" => $"static (ref ByteReader r) => r.Text({f.Limit})",
            "record" => $"static (ref ByteReader r) => {type}.Read(ref r)",
            _ => $"static (ref ByteReader r) => r.{kind}()",
        }) + ")",
        _ => $"reader.{f.Kind}()",
    };

    /// <summary>
    /// A switch binds more tightly than "+", so it looks at f.Kind alone, and the indent and line
    /// end are added to its result.
    /// </summary>
    private static string Writing(ImmutableArray<Field> fields) => string.Concat(fields.Select(f => "            " + f.Kind switch
    {
        "text" => $"writer.Text({f.Store}, {f.Limit});",
        "bytes" => $"writer.Fixed({f.Store}, {f.Limit});",
        "record" => $"{f.Store}.Write(writer);",
        "enum" => $"writer.Byte((byte){f.Store});",
        "list" => $"writer.List({f.Store}, " + Item(f, (kind, _) => kind switch
        {
            "text" => $"static (w, item) => w.Text(item, {f.Limit})",
            "record" => "static (w, item) => item.Write(w)",
            _ => $"static (w, item) => w.{kind}(item)",
        }) + ");",
        _ => $"writer.{f.Kind}({f.Store});",
    } + "\n"));

    /// <summary>
    /// The keys are the parameter names, not the capitalised properties, and FromJson looks for the
    /// same ones. Bytes become an array of at most Limit numbers.
    /// </summary>
    private static string ToJson(ImmutableArray<Field> fields) => string.Concat(fields.Select(f => $"            json[\"{f.Name}\"] = " + f.Kind switch
    {
        "bytes" => $"Json.Array({f.Store}.Take({f.Limit}), static b => JsonValue.Create(b))",
        "record" => $"{f.Store}.ToJValue()",
        "enum" => $"(byte){f.Store}",
        "list" => $"Json.Array({f.Store}, " + Item(f, (kind, _) => kind == "record" ? "static item => item.ToJValue()" : "static item => JsonValue.Create(item)") + ")",
        _ => f.Store,
    } + ";\n"));

    private static string FromJson(Field f) => f.Kind switch
    {
        "text" => $"Json.Text(json, \"{f.Name}\")",
        "bytes" => $"Json.Bytes(json, \"{f.Name}\", {f.Limit})",
        "record" => $"{f.Type}.FromJValue(Json.Object(json, \"{f.Name}\"))",
        "list" => $"Json.List(json, \"{f.Name}\", " + Item(f, (kind, type) => kind switch
        {
            "text" => "Json.TextItem",
            "Bool" => "Json.BoolItem",
            "record" => $"static item => {type}.FromJValue(Json.ObjectItem(item))",
            _ => $"static item => ({type})Json.Item(item)",
        }) + ")",
        _ => $"({f.Type})Json.Number(json, \"{f.Name}\")",
    };

    /// <summary>
    /// Splits Element at the space and lets the caller build the snippet for one item. Only the
    /// first two parts are used, so the type's name must not contain a space.
    /// </summary>
    private static string Item(Field f, System.Func<string, string, string> write)
    {
        var parts = f.Element.Split(' ');
        return write(parts[0], parts[1]);
    }

    private static void WriteDecoders(SourceProductionContext output, ImmutableArray<Declared> all)
    {
        foreach (var protocol in all.GroupBy(d => d.Namespace))
        {
            // The class name is also the name of the source, which must be unique. So only one
            // namespace with "Login" in its name and one without it can hold messages.
            var name = protocol.Key.Contains("Login") ? "LoginProtocolDecoder" : "ProtocolDecoder";
            var code = new StringBuilder("// Generated from the declarations of the messages.\n#nullable enable\nusing Glyphset.Runtime;\n\n");
            code.Append($"namespace {protocol.Key};\n\npublic sealed class {name} : IDecoder\n{{\n    public static readonly {name} Instance = new();\n\n");
            code.Append("    public Request? ReadRequest(short id, ref ByteReader reader) => (ushort)id switch\n    {\n");
            foreach (var d in protocol.Where(d => d.IsRequest)) code.Append($"        {d.Id} => {d.Name}.Read(ref reader),\n");
            code.Append("        _ => null,\n    };\n\n    public Response? ReadResponse(short id, short status, ref ByteReader reader) => (ushort)id switch\n    {\n");
            // Arms are tried in order, so errors must precede the normal answers with the same id.
            // An error is created empty, without reading the body. With status 0, or where no
            // error class is declared, the arm written next reads the answer.
            foreach (var d in protocol.Where(d => d.Name.EndsWith("ErrorResponse"))) code.Append($"        {d.Id} when status != 0 => new {d.Name}(),\n");
            foreach (var d in protocol.Where(d => !d.IsRequest && !d.Name.EndsWith("ErrorResponse"))) code.Append($"        {d.Id} => {d.Name}.Read(ref reader),\n");
            code.Append("        _ => null,\n    };\n\n    public string NameOf(short id) => (ushort)id switch\n    {\n");
            // A request and its answers share an id, and a second arm for the same number wouldn't
            // compile. So each id gets one arm, named after its first message. Unknown ids are
            // shown as hex, 255 as "0x00FF".
            foreach (var d in protocol.GroupBy(d => d.Id)) code.Append($"        {d.Key} => \"{d.First().Command}\",\n");
            code.Append("        _ => $\"0x{(ushort)id:X4}\",\n    };\n}\n");
            output.AddSource(name + ".g.cs", SourceText.From(code.ToString(), Encoding.UTF8));
        }
    }
}
