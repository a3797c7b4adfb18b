/*
 * Flattens a team's state into an ordered list of names and integers, so that two battles can be
 * compared field by field. The constructor writes a few values of the battle and team by hand,
 * then lets Reader walk the control info and team status. For each type, Reader builds an
 * expression tree from the fields, compiles it once and keeps the delegate. The compiled code
 * calls back into Put, PutBoth, Add, AddAll and AddNumbers, which append to the one list.
 * FirstDifference compares by position, so the order of writing is part of the result.
 */
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Coop;
using Vortan.Battle.Formulas;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Tests.Plain;

/// <summary>
/// The whole state of one team as a list of named numbers: all fields, so that no new one can be forgotten. Tests compare it after each
/// phase; the names tell where two machines part.
/// </summary>
public sealed class BattleDigest
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Classes that hold a team's state. Others, such as figures and abilities, are passed over; records never are.</summary>
    private static readonly HashSet<Type> states =
    [
        typeof(TeamHealth),
        typeof(TeamBlows),
        typeof(VarTeamStatus),
        typeof(VarDopTeamStatus),
        typeof(VarCharaStatus),
        typeof(VarCharaFormStatus),
        typeof(CharaStatusPack),
        typeof(ConditionVariationManager),
        typeof(ConditionElement),
        typeof(StatusVariationManager),
        typeof(VariationElement),
    ];

    private readonly List<(string Name, int Value)> fields = new(2048);

    /// <summary>
    /// Asking for PlayerSub requires a battle that has such a team; a side not named in the switch
    /// gives the player's team.
    /// </summary>
    public BattleDigest(BattleSession session, TeamSide side)
    {
        var battle = session.Manager;
        var team = side switch
        {
            TeamSide.Enemy => battle.enemyTeam,
            TeamSide.PlayerSub => battle.playerSubTeam!,
            _ => battle.playerTeam,
        };
        Add(nameof(battle.elapsedBattleTime), battle.elapsedBattleTime);
        Add(nameof(DopDokabakiInfo.askedStep), battle.sequenceManager.currentDopDokabakiInfo?.askedStep ?? 0);
        Add(nameof(BattleRandom.draws), team.battleRandomObj.draws);
        Add(nameof(BattleRandom.snapshot), team.battleRandomObj.snapshot);
        Add(nameof(team.activeCharaIndex), team.activeCharaIndex);
        Add(nameof(team.distanceState), team.distanceState);
        AddAll(nameof(team.teamFormIndexQueue), team.teamFormIndexQueue);
        AddAll(nameof(team.charaFormInfo), team.charaFormInfo.Select(static info => info.currentForm));
        // Fields is called directly because neither class is listed in states, and Whole would
        // write nothing for them.
        Reader<Sequence.ControlInfo>.Fields(this, "", team.control);
        Reader<TeamStatus>.Fields(this, "", team.status);
    }

    /// <summary>The first field that differs, with both values; null when the two agree.</summary>
    public string? FirstDifference(BattleDigest other)
    {
        // Compares only the common length; if all of that agrees, the counts decide below.
        for (var i = 0; i < Math.Min(fields.Count, other.fields.Count); i++)
        {
            var (mine, theirs) = (fields[i], other.fields[i]);
            if (mine == theirs)
                continue;
            // Values are also shown as singles because a float is stored by its bits: 1065353216
            // reads as 1. Different names at one position mean that one side wrote more entries
            // before it, for instance for a longer list.
            return mine.Name == theirs.Name
                ? $"{mine.Name}: {mine.Value} against {theirs.Value} (as singles {BitConverter.Int32BitsToSingle(mine.Value)}, {BitConverter.Int32BitsToSingle(theirs.Value)})"
                : $"{mine.Name} against {theirs.Name}";
        }
        return fields.Count == other.fields.Count ? null : $"{fields.Count} fields against {other.fields.Count}";
    }

    private void Put(string name, int value) => fields.Add((name, value));

    /// <summary>
    /// Low half first: 1UL &lt;&lt; 32 is written as 0 and then 1.
    /// </summary>
    private void PutBoth(string name, ulong value)
    {
        Put(name, (int)value);
        Put(name, (int)(value >> 32));
    }

    /// <summary>
    /// Also called from compiled code for nested state objects. Their reader is looked up only when
    /// it runs, so types that refer to each other do not make the building of expressions endless.
    /// </summary>
    private void Add<T>(string name, T value) => Reader<T>.Whole(this, name, value);

    private void AddAll<T>(string name, IEnumerable<T> items)
    {
        var place = 0;
        foreach (var item in items)
        {
            // Counts empty places too. For objects the place is written before the contents, so
            // [a, null, b] gives 1, a, 3, b and differs from [a, b].
            place++;
            if (item == null)
                continue;
            if (!typeof(T).IsValueType)
                Put(name, place);
            Reader<T>.Whole(this, name, item);
        }
    }

    /// <summary>
    /// The list arrives by value, so the reference handed on points at this copy and not at the
    /// team's field.
    /// </summary>
    private void AddNumbers<T>(string name, T list)
        where T : unmanaged
    {
        foreach (var number in Numbers<T>.Of(ref list))
            Put(name, number);
    }

    /// <summary>Code for each type, made once: looking up the fields each time takes longer than the battles.</summary>
    private static class Reader<T>
    {
        /// <summary>
        /// Static fields are set in the order they are written, and Compile uses these parameters,
        /// so they must stand before Whole and Fields.
        /// </summary>
        private static readonly ParameterExpression digest = Expression.Parameter(typeof(BattleDigest)),
            name = Expression.Parameter(typeof(string)),
            value = Expression.Parameter(typeof(T));

        /// <summary>
        /// A state class is opened here behind a null check. Sent through Read it would only
        /// produce another call to Add, which comes back to this delegate without end.
        /// </summary>
        public static readonly Action<BattleDigest, string, T> Whole = Compile(
            !states.Contains(typeof(T)) && !states.Contains(typeof(T).DeclaringType!)
                ? Read(name, value)
                : Expression.IfThen(Expression.NotEqual(value, Expression.Constant(null)), ReadFields(name, value))
        );
        public static readonly Action<BattleDigest, string, T> Fields = Compile(ReadFields(name, value));

        private static Action<BattleDigest, string, T> Compile(Expression body) =>
            Expression.Lambda<Action<BattleDigest, string, T>>(body, digest, name, value).Compile();

        /// <summary>
        /// Chooses by type how a value is written. The order matters: ulong must come before the
        /// other primitives, whose branch stores a single hash, and inline arrays before other
        /// value types, since their one declared field stands only for the first element.
        /// </summary>
        private static Expression Read(Expression name, Expression value)
        {
            var type = value.Type;
            if (type.IsEnum)
                return Read(name, Expression.Convert(value, type.GetEnumUnderlyingType()));
            if (type == typeof(int))
                return Expression.Call(digest, nameof(Put), null, name, value);
            // 64 flags can change without another hash: one in each half.
            if (type == typeof(ulong))
                return Expression.Call(digest, nameof(PutBoth), null, name, value);
            // The hash of a shorter number is made of its bits: a difference in the last place is a difference.
            if (type.IsPrimitive)
                return Expression.Call(digest, nameof(Put), null, name, Expression.Call(value, nameof(GetHashCode), null));
            // An empty nullable writes nothing, and the shift shows as a different name or count.
            if (Nullable.GetUnderlyingType(type) != null)
                return Expression.IfThen(Expression.Property(value, "HasValue"), Read(name, Expression.Property(value, "Value")));
            if (type.IsDefined(typeof(InlineArrayAttribute)))
                return Expression.Call(digest, nameof(AddNumbers), [type], name, value);
            if (type.IsValueType)
                return ReadFields(name, value);
            // A string is a sequence of characters as well, so it is excluded here; it falls
            // through and is not recorded.
            if (type != typeof(string) && type.GetInterface("IEnumerable`1") is { } list)
                return Expression.Call(digest, nameof(AddAll), list.GenericTypeArguments, name, Expression.Convert(value, list));
            return states.Contains(type) || states.Contains(type.DeclaringType!)
                ? Expression.Call(digest, nameof(Add), [type], name, value)
                : Expression.Empty();
        }

        private static Expression ReadFields(Expression name, Expression value)
        {
            var fields = value.Type.GetFields(Own).Where(field => !IsLocal(field)).ToArray();
            // A type with one field keeps the name of the place that holds it, which says more
            // than the name inside a wrapper. With several fields each gives its own name, and the
            // empty expression at the end gives the block a body even if no field is left.
            return fields.Length == 1
                ? Read(name, Expression.Field(value, fields[0]))
                : Expression.Block(
                    typeof(void),
                    fields
                        .Select(field => Read(Expression.Constant(NameOf(field)), Expression.Field(value, field)))
                        .Append(Expression.Empty())
                );
        }

        /// <summary>
        /// An attribute on an automatic property is not found on the field behind it, so the
        /// property of that name is looked up as well.
        /// </summary>
        private static bool IsLocal(FieldInfo field) =>
            field.IsDefined(typeof(NotStateAttribute))
            || field.DeclaringType!.GetProperty(NameOf(field), Own)?.IsDefined(typeof(NotStateAttribute)) == true;

        /// <summary>An automatic property keeps its value in a field called "&lt;name&gt;k__BackingField".</summary>
        private static string NameOf(FieldInfo field) => field.Name[0] == '<' ? field.Name[1..field.Name.IndexOf('>')] : field.Name;
    }
}
