using System.Collections.Concurrent;
using Vortan.Battle.Facts;
using Vortan.Core;

namespace Vortan.Battle.Abilities;

/// <summary>
/// What the master tables of abilities call by name: when effects act, what they do, their conditions and their targets.
/// Content writes it; a battle finds it in its <see cref="BattleContent"/>.
/// </summary>
public sealed class AbilityAssets
{
    public static readonly AbilityAssets None = new();

    private static readonly Dictionary<string, Type> kinds = typeof(AbilityEffectBase)
        .Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(AbilityEffectBase)) && !type.IsAbstract)
        .ToDictionary(static type => type.Name);

    private readonly Dictionary<string, AbilityTriggerBase> triggers = [];
    private readonly Dictionary<string, Fact> conditions = [];
    private readonly Dictionary<string, FighterKind> targets = [];

    /// <summary>The class and its fields.</summary>
    private readonly Dictionary<string, string> effects = [];

    [NonSerialized]
    private readonly ConcurrentDictionary<string, AbilityEffectBase?> made = new();

    public AbilityTriggerBase? Trigger(string name) => triggers.GetValueOrDefault(name);

    public Fact? Condition(string name) => conditions.GetValueOrDefault(name);

    public FighterKind? Target(string name) => targets.GetValueOrDefault(name);

    /// <summary>Shared by all abilities that name it: copy it before use.</summary>
    public AbilityEffectBase? Effect(string name) => made.GetOrAdd(name, Make);

    public void Add(string name, AbilityTriggerBase trigger) => triggers.Add(name, trigger);

    public void Add(string name, Fact condition) => conditions.Add(name, condition);

    public void Add(string name, FighterKind target) => targets.Add(name, target);

    public void Add(string name, AbilityEffectBase effect) => effects.Add(name, $"{effect.GetType().Name} {StoredFields.ToJson(effect)}");

    private AbilityEffectBase? Make(string name)
    {
        if (!effects.TryGetValue(name, out var stored) || stored.Split(' ', 2) is not [var kind, var fields])
            return null;
        return kinds.TryGetValue(kind, out var type) ? (AbilityEffectBase)StoredFields.FromJson(fields, type) : null;
    }
}
