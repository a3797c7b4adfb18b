using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Rules;

namespace Vortan.Data.Characters;

/// <summary>How strong a party is, whoever shows it.</summary>
/// <param name="Power">Of those who fight, with what they wear. Nobody who waits behind them makes a party weaker.</param>
/// <param name="OfPieces">As much of it comes from equipment.</param>
/// <param name="Bonus">What equipment and the members' abilities add, in percent.</param>
/// <param name="Each">The same for one member, on average.</param>
/// <param name="Abilities">Pieces and abilities that strengthen the member at each place.</param>
public sealed record PartyPower(int Power, int OfPieces, float Bonus, float Each, IReadOnlyList<int> Abilities)
{
    /// <summary>An ability that reaches a member, and by how much.</summary>
    public readonly record struct Reach(int AbilityId, int OwnerId, int TargetId, float Percent);

    public static PartyPower Of(IReadOnlyList<PartyMember> members, bool isTournament = false)
    {
        int[] fighters = [.. members.Where(static member => !member.IsEmpty).Select(static member => member.Fighter)];
        int[] ring = [.. fighters.Take(PartyDraft.InRing)];
        var reaches = Reaches(fighters, isTournament);
        UserData.OwnItemInfo.EquipItem[][] pieces =
        [
            .. members.Select(static member =>
                member.Pieces.Select(PartyFighters.PieceOf).OfType<UserData.OwnItemInfo.EquipItem>().ToArray()
            ),
        ];
        var parameter = UserDataRoot.Instance.characterParameter;
        var fighting = members
            .Zip(pieces)
            .Where(place => ring.Contains(place.First.Fighter))
            .Select(place =>
                (
                    Own: parameter.GetUserUnitParameter(place.First.Fighter, isTournament).TotalPower,
                    Gain: GainOf(place.First.Fighter, place.Second, isTournament)
                )
            )
            .ToArray();
        var bonus = pieces.SelectMany(static worn => worn).Sum(EquipFunction.GetEquipBuff) + reaches.Sum(static reach => reach.Percent);
        return new(
            fighting.Sum(static member => member.Own + member.Gain),
            fighting.Sum(static member => member.Gain),
            bonus,
            bonus / Math.Max(1, fighters.Length),
            [
                .. members.Select(
                    (member, place) =>
                        pieces[place].Length
                        + reaches.Where(reach => reach.TargetId == member.Fighter).Select(static reach => reach.OwnerId).Distinct().Count()
                ),
            ]
        );
    }

    /// <summary>For battles where the player chooses the three fighters later: counts the strongest ones.</summary>
    public static int OfStrongest(IEnumerable<PartyMember> members, bool isTournament = false) =>
        members
            .Where(static member => !member.IsEmpty)
            .Select(member => Of([member], isTournament).Power)
            .OrderDescending()
            .Take(PartyDraft.InRing)
            .Sum();

    /// <summary>By how much these pieces raise the strength of one of the player's fighters.</summary>
    private static int GainOf(int id, UserData.OwnItemInfo.EquipItem[] worn, bool isTournament)
    {
        if (worn.Length == 0 || UserDataRoot.Instance.UserData.unit.GetUnit(id) is not { } unit)
            return 0;
        var parameter = UserDataRoot.Instance.characterParameter;
        var fighter = new CharacterMasterProxy(id, unit, parameter.GetRank(id), parameter.GetPlentyRank(id));
        if (isTournament)
            fighter.ApplyLimitedBattle(OriginalMasterCharacter.SynchronizationType.Tournament);
        return WornStats.GainOf(fighter, worn.Select(static piece => piece.ToBattle()));
    }

    /// <summary>The abilities that ranks and awakening give, with all members they affect.</summary>
    public static List<Reach> Reaches(IReadOnlyCollection<int> fighters, bool isTournament = false)
    {
        var elements = fighters.ToDictionary(static id => id, PartyFighters.ElementsOf);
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
