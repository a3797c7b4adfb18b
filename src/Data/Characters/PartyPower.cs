using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;

namespace Vortan.Data.Characters;

/// <summary>The two numbers that every screen shows of a party.</summary>
/// <param name="Power">Of all members together, without equipment: the more there are, the less each counts.</param>
/// <param name="Bonus">What equipment and the members' abilities add, in percent.</param>
/// <param name="Helpers">Whose abilities reach the member at each place.</param>
public sealed record PartyPower(int Power, float Bonus, IReadOnlyList<IReadOnlySet<int>> Helpers)
{
    /// <summary>An ability that reaches a member, and by how much.</summary>
    public readonly record struct Reach(int AbilityId, int OwnerId, int TargetId, float Percent);

    public static PartyPower Of(IReadOnlyList<PartyMember> members, bool isTournament = false)
    {
        int[] fighters = [.. members.Where(static member => !member.IsEmpty).Select(static member => member.Fighter)];
        var reaches = Reaches(fighters, isTournament);
        return new(
            UserDataRoot.Instance.characterParameter.GetPartyPower(fighters, isTournament),
            members
                .Where(static member => !member.IsEmpty)
                .SelectMany(static member => member.Pieces)
                .Select(PartyFighters.PieceOf)
                .OfType<UserData.OwnItemInfo.EquipItem>()
                .Sum(EquipFunction.GetEquipBuff) + reaches.Sum(static reach => reach.Percent),
            [
                .. members.Select(member =>
                    reaches.Where(reach => reach.TargetId == member.Fighter).Select(static reach => reach.OwnerId).ToHashSet()
                ),
            ]
        );
    }

    /// <summary>The abilities that ranks and awakening give, with all members they affect.</summary>
    /// <param name="formOf">The form in which a fighter is judged; the first one if missing.</param>
    public static List<Reach> Reaches(IReadOnlyCollection<int> fighters, bool isTournament = false, Func<int, int>? formOf = null)
    {
        var elements = fighters.ToDictionary(static id => id, id => PartyFighters.ElementsOf(id, formOf?.Invoke(id) ?? 0));
        var found = new List<Reach>();
        foreach (var owner in fighters)
        foreach (var ability in AbilitiesOf(owner, isTournament))
        foreach (var target in fighters)
            if (PercentOf(ability, owner, target, elements[target]) is { } percent)
                found.Add(new(ability.ability_id, owner, target, percent));
        return found;
    }

    /// <summary>What the abilities of one fighter would add to others, whose tags are known.</summary>
    public static float BonusOf(int owner, IReadOnlyDictionary<int, HashSet<int>> targets) =>
        AbilitiesOf(owner, isTournament: false)
            .Sum(ability => targets.Sum(target => PercentOf(ability, owner, target.Key, target.Value) ?? 0));

    /// <summary>Whether an ability of the fighter is meant for a tag.</summary>
    public static bool IsFor(int owner, int tag) =>
        AbilitiesOf(owner, isTournament: false)
            .SelectMany(static ability => ability.ability_effects_id)
            .Select(static id => DataBaseRoot.Original.ability_effect_master.GetData(id))
            .OfType<ability_effect_master.Data>()
            .Any(effect =>
                effect.target_cond_element_id_a.Contains(tag)
                || effect.target_cond_element_id_b.Contains(tag)
                || effect.target_cond_element_id_c.Contains(tag)
            );

    private static IEnumerable<ability_master.Data> AbilitiesOf(int fighter, bool isTournament)
    {
        if (UserDataRoot.Instance.UserData.unit.GetUnit(fighter) is not { } unit)
            return [];
        int[] ids =
        [
            unit.z_ability_id(isTournament && OriginalMasterCharacter.TornamentRank is var rank and not -1 ? rank : null),
            unit.p_ability_id(),
        ];
        return ids.Select(static id => DataBaseRoot.Original.ability_master.GetData(id)).OfType<ability_master.Data>();
    }

    /// <summary>Null when no effect reaches the fighter.</summary>
    private static float? PercentOf(ability_master.Data ability, int owner, int target, HashSet<int> elements)
    {
        float? sum = null;
        foreach (var (id, value) in ability.ability_effects_id.Zip(ability.effects_param))
            if (
                DataBaseRoot.Original.ability_effect_master.GetData(id) is { } effect
                && TargetCondition.Reaches(effect, owner, target, elements)
            )
                sum = (sum ?? 0) + (value == -1 ? 0 : value / 10000f * 100f);
        return sum;
    }
}
