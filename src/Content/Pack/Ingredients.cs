using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Vortan.Content.Fighters;
using Vortan.Content.Pictures;
using Vortan.Content.Stages;
using Vortan.Content.World;

namespace Vortan.Content.Pack;

/// <summary>
/// What a recipe is made from: the code that it can reach and the values that it holds. Both together give a key that changes
/// exactly when the result may change, so that no sources are listed by hand, and all programs of a machine can share what
/// one of them made.
/// </summary>
/// <remarks>
/// People and places are found by name in tables that hold all of them. Code or a value that says such a name uses
/// that entry alone; the tables themselves do not count.
/// </remarks>
public sealed partial class Ingredients
{
    private static readonly Type[] tables = [typeof(Roster), typeof(Cast), typeof(Person), typeof(StageDesign), typeof(Studio)];

    /// <summary>Each is read once, as most recipes name several.</summary>
    private static readonly Dictionary<string, Lazy<Reading>> named = Cast
        .All.Select(static member => member.Name)
        .Concat(Roster.Forms.Concat(Roster.Dressed).Select(static form => form.Name))
        .Distinct()
        .ToDictionary(static name => name, static name => (object[])[Roster.Get(name), .. Cast.All.Where(member => member.Name == name)])
        .Concat(StageDesign.All.ToDictionary(static stage => stage.Name, static stage => (object[])[stage, Studio.Views[stage.Name]]))
        .ToDictionary(static entry => entry.Key, static entry => new Lazy<Reading>(() => new Reading(entry.Value)));

    private static readonly Dictionary<short, OpCode> opCodes = typeof(OpCodes)
        .GetFields()
        .Select(static field => (OpCode)field.GetValue(null)!)
        .ToDictionary(static code => code.Value);

    private static readonly ConcurrentDictionary<(Module, int), Code?> codes = [];

    private readonly IncrementalHash hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
    private readonly HashSet<Code> reached = new(ReferenceEqualityComparer.Instance);
    private readonly HashSet<string> names = [];
    private readonly Queue<Code> waiting = new();

    /// <summary>The people and places that are in it.</summary>
    public IEnumerable<string> Names => names;

    public string Key { get; }

    public static string KeyOf(Delegate make) => new Ingredients(make).Key;

    public Ingredients(Delegate make)
    {
        Take(new Reading(make));
        while (waiting.TryDequeue(out var code))
        {
            hash.AppendData(code.Digest);
            Follow(code.Calls);
            Meet(code.Names);
        }
        Key = Convert.ToHexStringLower(hash.GetHashAndReset().AsSpan(0, 16));
    }

    private void Take(Reading reading)
    {
        hash.AppendData(reading.Digest);
        Follow(reading.Calls);
        Meet(reading.Names);
    }

    private void Follow(IEnumerable<Code> calls)
    {
        foreach (var code in calls)
            if (reached.Add(code))
                waiting.Enqueue(code);
    }

    /// <summary>Looks the names up as the code will.</summary>
    private void Meet(IEnumerable<string> found)
    {
        foreach (var name in found)
            if (names.Add(name))
                Take(named[name].Value);
    }

    private static IEnumerable<string> NamesIn(string text) => named.Keys.Where(text.Contains);

    /// <summary>Null for methods of the platform and of packages. One body serves all types that a generic method is used with.</summary>
    private static Code? CodeOf(MethodBase method) =>
        codes.GetOrAdd(
            (method.Module, method.MetadataToken),
            static (place, isOurs) => isOurs ? new Code(place.Item1.ResolveMethod(place.Item2)!) : null,
            IsOurs(method)
        );

    private static bool IsOurs(MemberInfo member) => member.Module.Assembly.GetName().Name!.StartsWith("Vortan.", StringComparison.Ordinal);

    /// <summary>An object's own methods may run in place of those of its base.</summary>
    private static IEnumerable<MethodInfo> Overrides(Type type) =>
        type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .Where(static method => method.IsVirtual && !method.IsAbstract && !method.IsDefined(typeof(CompilerGeneratedAttribute)));

    /// <summary>The compiler numbers its own names through, so that a new neighbour would change them.</summary>
    private static string Plain(string name) => name.Contains('<') ? Numbers().Replace(name, "") : name;

    [GeneratedRegex(@"(?<=__[\w<>]*)\d+(_\d+)?")]
    private static partial Regex Numbers();

    /// <summary>The content of a value with all that it holds, and the methods and names in it.</summary>
    private sealed class Reading
    {
        private readonly IncrementalHash hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        private readonly HashSet<object> objects = new(ReferenceEqualityComparer.Instance);
        private readonly List<Code> calls = [];
        private readonly HashSet<string> names = [];

        public Reading(object value)
        {
            Add(value);
            Digest = hash.GetHashAndReset();
            objects.Clear();
        }

        public byte[] Digest { get; }
        public IEnumerable<Code> Calls => calls;
        public IEnumerable<string> Names => names;

        private void Add(object? value)
        {
            switch (value)
            {
                case null:
                    Say("null");
                    return;
                case string text:
                    Say(text);
                    names.UnionWith(NamesIn(text));
                    return;
                case Delegate call:
                    if (CodeOf(call.Method) is { } code)
                        calls.Add(code);
                    Add(call.Target);
                    return;
                case MemberInfo member:
                    Say(member.Name);
                    return;
            }
            var type = value.GetType();
            if (type.IsPrimitive || type.IsEnum || value is decimal)
            {
                Say(FormattableString.Invariant($"{value}"));
                return;
            }
            if (!type.IsValueType && !objects.Add(value))
                return;
            Say(Plain(type.Name));
            if (value is IEnumerable many)
            {
                foreach (var one in many)
                    Add(one);
                return;
            }
            for (var level = type; level != null && level != typeof(object); level = level.BaseType)
                foreach (
                    var field in level.GetFields(
                        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                    )
                )
                    Add(field.GetValue(value));
        }

        private void Say(string text)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(text));
            hash.AppendData([0]);
        }
    }

    /// <summary>The content of a method, without numbers that change with its neighbours, and the methods it calls.</summary>
    private sealed class Code
    {
        private readonly List<MethodBase> calls = [];

        public Code(MethodBase method)
        {
            var text = new StringBuilder(Plain($"{method.DeclaringType?.Name}.{method.Name}"));
            var names = new List<string>();

            if (method is ConstructorInfo { IsStatic: false })
                calls.AddRange(Overrides(method.DeclaringType!));
            if (method.DeclaringType?.TypeInitializer is { } first && !tables.Contains(method.DeclaringType))
                calls.Add(first);

            var body = method.GetMethodBody()?.GetILAsByteArray() ?? [];
            var types = method.DeclaringType is { IsGenericType: true } owner ? owner.GetGenericArguments() : null;
            var own = method.IsGenericMethod ? method.GetGenericArguments() : null;
            for (var at = 0; at < body.Length; )
            {
                short value = body[at++];
                if (value == 0xFE)
                    value = (short)(0xFE00 | body[at++]);
                var code = opCodes[value];
                text.Append(' ').Append(code.Value);
                var size = code.OperandType switch
                {
                    OperandType.InlineNone => 0,
                    OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                    OperandType.InlineVar => 2,
                    OperandType.InlineI8 or OperandType.InlineR => 8,
                    OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(body, at),
                    _ => 4,
                };
                switch (code.OperandType)
                {
                    case OperandType.InlineString:
                        var literal = method.Module.ResolveString(BitConverter.ToInt32(body, at));
                        text.Append(literal);
                        names.AddRange(NamesIn(literal));
                        break;
                    case OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok:
                        var member = method.Module.ResolveMember(BitConverter.ToInt32(body, at), types, own)!;
                        text.Append(Plain($"{member.DeclaringType?.Name}.{member.Name}"));
                        if (member is MethodBase call)
                        {
                            calls.Add(call);
                            // Another version of a package may paint differently.
                            if (!IsOurs(call))
                                text.Append(call.Module.Assembly.FullName);
                        }
                        if (
                            member is FieldInfo { IsStatic: true, IsLiteral: false, DeclaringType: { } holder }
                            && !tables.Contains(holder)
                            && holder.TypeInitializer is { } start
                        )
                            calls.Add(start);
                        break;
                    case OperandType.InlineSig:
                        break;
                    default:
                        text.Append(Convert.ToHexString(body, at, size));
                        break;
                }
                at += size;
            }
            Digest = SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString()));
            Names = [.. names];
        }

        public byte[] Digest { get; }
        public string[] Names { get; }
        public Code[] Calls => field ??= [.. calls.Select(CodeOf).OfType<Code>()];
    }
}
