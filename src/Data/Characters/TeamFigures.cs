using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Rules;

namespace Vortan.Data.Characters;

/// <summary>The two numbers beside a team before its battle.</summary>
public static class TeamFigures
{
    /// <summary>The sum of all members, also of those behind the ring: the more there are, the less each counts.</summary>
    public static int PowerOf(IReadOnlyCollection<CharacterMasterProxy> members)
    {
        var parameter = UserDataRoot.Instance.characterParameter;
        return parameter.GetPartyPower(
            members.Sum(member =>
                parameter.GetUnitParameter(member.character_id, member.level, member.rank, member.plentyRank, member.boostSkills).TotalPower
            ),
            members.Count
        );
    }

    /// <summary>What equipment and abilities add for all members together, in percent.</summary>
    /// <param name="targets">How many of them, from the first, abilities count for.</param>
    public static float BonusOf(IReadOnlyCollection<CharacterMasterProxy> members, int targets = int.MaxValue)
    {
        var master = DataBaseRoot.Original;
        var sum = members
            .SelectMany(static member => member.equipments)
            .SelectMany(static piece => piece.Abilities)
            .Sum(ability =>
                master.ability_master.GetData(ability.abilityId) is { } row
                    ? row.ability_effects_id.Zip(ability.Levels, static (id, level) => EquipFunction.GetEquipAbilityParam(id, level)).Sum()
                    : 0
            );
        foreach (var owner in members)
        foreach (var ability in new[] { owner.z_ability_id, owner.p_ability_id }.Select(id => master.ability_master.GetData(id)))
        foreach (var (id, value) in ability?.ability_effects_id.Zip(ability.effects_param) ?? [])
            if (value > 0 && master.ability_effect_master.GetData(id) is { } effect)
                sum +=
                    value
                    / 100f
                    * members
                        .Take(targets)
                        .Count(target =>
                            TargetCondition.Reaches(
                                effect,
                                owner.character_id,
                                target.character_id,
                                PartyFighters.ElementsOf(target.character_id)
                            )
                        );
        return sum;
    }
}
