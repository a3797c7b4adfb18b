using System.Linq.Expressions;
using System.Reflection;

namespace Vortan.Battle;

/// <summary>A field that may differ between two machines: it only concerns this one, or what is shown.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
internal sealed class NotStateAttribute(string reason) : Attribute
{
    public string Reason { get; } = reason;
}

/// <summary>
/// The whole state of one team as a list of named numbers. Tests compare it after each phase; the names tell where two machines part. The list is
/// reused, so reading it costs no memory.
/// </summary>
public sealed class BattleDigest
{
    private readonly List<(string Name, int Value)> fields = [];

    public int Count => fields.Count;

    public void Clear() => fields.Clear();

    public void Add(string name, int value) => fields.Add((name, value));

    public void Add(string name, bool value) => fields.Add((name, value ? 1 : 0));

    /// <summary>By its bits: a difference in the last place is a difference.</summary>
    public void Add(string name, float value) => fields.Add((name, BitConverter.SingleToInt32Bits(value)));

    public void Add(string name, ulong value)
    {
        fields.Add((name, (int)value));
        fields.Add((name, (int)(value >> 32)));
    }

    /// <summary>Every number, flag and choice in an object, so that no new field can be forgotten.</summary>
    public void AddFields<T>(in T record) => FieldsOf<T>.Read(this, in record);

    public void AddNumbers<T>(ref T record)
        where T : unmanaged
    {
        var words = Formulas.Numbers<T>.Of(ref record);
        for (var i = 0; i < words.Length; i++)
            fields.Add((Formulas.Numbers<T>.NameOf(i), words[i]));
    }

    /// <summary>The first field that differs, with both values; null when the two agree.</summary>
    public string? FirstDifference(BattleDigest other)
    {
        for (var i = 0; i < Math.Min(Count, other.Count); i++)
        {
            var (mine, theirs) = (fields[i], other.fields[i]);
            if (mine == theirs)
                continue;
            return mine.Name == theirs.Name
                ? $"{mine.Name}: {mine.Value} against {theirs.Value} (as singles {BitConverter.Int32BitsToSingle(mine.Value)}, {BitConverter.Int32BitsToSingle(theirs.Value)})"
                : $"{mine.Name} against {theirs.Name}";
        }
        return Count == other.Count ? null : $"{Count} fields against {other.Count}";
    }

    private static class FieldsOf<T>
    {
        public delegate void Reader(BattleDigest digest, in T record);

        public static readonly Reader Read = Build();

        private static Reader Build()
        {
            var digest = Expression.Parameter(typeof(BattleDigest));
            var record = Expression.Parameter(typeof(T).MakeByRefType());
            var reads = new List<Expression>();
            foreach (
                var field in typeof(T)
                    .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                    .OrderBy(f => f.MetadataToken)
            )
            {
                // An automatic property keeps its value in a field called "<name>k__BackingField".
                var name = field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;
                var isLocal =
                    field.IsDefined(typeof(NotStateAttribute))
                    || typeof(T)
                        .GetProperty(name, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
                        ?.IsDefined(typeof(NotStateAttribute)) == true;
                var type =
                    field.FieldType.IsEnum ? typeof(int)
                    : field.FieldType == typeof(Btl.ConditionFlag) ? typeof(ulong)
                    : field.FieldType;
                if (isLocal || typeof(BattleDigest).GetMethod(nameof(Add), [typeof(string), type]) is not { } add)
                    continue;
                reads.Add(
                    Expression.Call(digest, add, Expression.Constant(name), Expression.Convert(Expression.Field(record, field), type))
                );
            }
            return Expression.Lambda<Reader>(Expression.Block(reads), digest, record).Compile();
        }
    }
}
