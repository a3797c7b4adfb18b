using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Rules.Master;

namespace Vortan.Data.Characters;

/// <summary>The two numbers that every screen shows of a party or a team.</summary>
/// <param name="Power">Of all members together, without equipment: the more there are, the less each counts.</param>
/// <param name="Bonus">What equipment and the members' abilities add, in percent.</param>
/// <param name="Helpers">Whose abilities reach the member at each place.</param>
public sealed record PartyPower(int Power, float Bonus, IReadOnlyList<IReadOnlySet<int>> Helpers)
{
    /// <summary>An ability that reaches a member, and by how much.</summary>
    public readonly record struct Reach(int AbilityId, int OwnerId, int TargetId, float Percent);

    private readonly record struct Owner(int Id, int ZAbility, int PAbility);

    /// <summary>A party of the player.</summary>
    /// <param name="reached">How many places abilities count for, from the first.</param>
    public static PartyPower Of(IReadOnlyList<PartyMember> members, bool isTournament = false, int reached = int.MaxValue)
    {
        int[] fighters = [.. members.Where(static member => !member.IsEmpty).Select(static member => member.Fighter)];
        return Of(
            UserDataRoot.Instance.characterParameter.GetPartyPower(fighters, isTournament),
            [.. members.Select(static member => member.Fighter)],
            members
                .Where(static member => !member.IsEmpty)
                .SelectMany(static member => member.Pieces)
                .Select(PartyFighters.PieceOf)
                .OfType<UserData.OwnItemInfo.EquipItem>()
                .Where(piece => !isTournament || !EquipmentModes.CheckNoEffectEquip(Here.Master, piece.equipId, BattleMode.Tournament))
                .Select(static piece => piece.ToBattle()),
            Reaches(
                fighters.Select(id => OwnerOf(id, isTournament)),
                members.Take(reached).Where(static member => !member.IsEmpty).Select(static member => member.Fighter)
            )
        );
    }

    /// <summary>Any team as it goes into a battle, also another player's.</summary>
    public static PartyPower Of(IReadOnlyList<CharacterMasterProxy> members)
    {
        var parameter = UserDataRoot.Instance.characterParameter;
        int[] fighters = [.. members.Select(static member => member.character_id)];
        return Of(
            parameter.GetPartyPower(
                members.Sum(member =>
                    parameter
                        .GetUnitParameter(member.character_id, member.level, member.rank, member.plentyRank, member.boostSkills)
                        .TotalPower
                ),
                members.Count
            ),
            fighters,
            members.SelectMany(static member => member.equipments),
            Reaches(members)
        );
    }

    private static PartyPower Of(int power, IEnumerable<int> places, IEnumerable<SEquipmentInfo> pieces, List<Reach> reaches) =>
        new(
            power,
            pieces.Sum(EquipFunction.GetEquipBuff) + reaches.Sum(static reach => reach.Percent),
            [.. places.Select(id => reaches.Where(reach => reach.TargetId == id).Select(static reach => reach.OwnerId).ToHashSet())]
        );

    /// <summary>The abilities that ranks and awakening give to the player's fighters, with all members they affect.</summary>
    /// <param name="formOf">The form in which a fighter is judged; the first one if missing.</param>
    /// <param name="rank">The rank that a stage gives to everyone; null if each has their own.</param>
    public static List<Reach> Reaches(
        IReadOnlyCollection<int> fighters,
        bool isTournament = false,
        Func<int, int>? formOf = null,
        int? rank = null
    ) => Reaches(fighters.Select(id => OwnerOf(id, isTournament, rank)), fighters, formOf);

    /// <summary>The same for a team with the ranks that its battle gives.</summary>
    public static List<Reach> Reaches(IReadOnlyList<CharacterMasterProxy> members, Func<int, int>? formOf = null) =>
        Reaches(
            members.Select(static member => new Owner(member.character_id, member.z_ability_id, member.p_ability_id)),
            members.Select(static member => (int)member.character_id),
            formOf
        );

    private static List<Reach> Reaches(IEnumerable<Owner> owners, IEnumerable<int> targets, Func<int, int>? formOf = null)
    {
        var reached = targets.Select(id => (Id: id, Tags: PartyFighters.ElementsOf(id, formOf?.Invoke(id) ?? 0))).ToArray();
        var found = new List<Reach>();
        foreach (var owner in owners)
        foreach (var ability in AbilitiesOf(owner))
        foreach (var (id, tags) in reached)
            if (PercentOf(ability, owner.Id, id, tags) is { } percent)
                found.Add(new(ability.ability_id, owner.Id, id, percent));
        return found;
    }

    /// <summary>What the abilities of one fighter would add to others, whose tags are known.</summary>
    public static float BonusOf(int owner, IReadOnlyDictionary<int, HashSet<int>> targets) =>
        AbilitiesOf(OwnerOf(owner)).Sum(ability => targets.Sum(target => PercentOf(ability, owner, target.Key, target.Value) ?? 0));

    /// <summary>Whether an ability of the fighter is meant for a tag.</summary>
    public static bool IsFor(int owner, int tag) =>
        AbilitiesOf(OwnerOf(owner))
            .SelectMany(static ability => ability.ability_effects_id)
            .Select(static id => Here.Master.ability_effect_master.GetData(id))
            .OfType<ability_effect_master.Data>()
            .Any(effect =>
                effect.target_cond_element_id_a.Contains(tag)
                || effect.target_cond_element_id_b.Contains(tag)
                || effect.target_cond_element_id_c.Contains(tag)
            );

    private static Owner OwnerOf(int fighter, bool isTournament = false, int? rank = null) =>
        Here.Player.unit.GetUnit(fighter) is { } unit
            ? new(
                fighter,
                unit.z_ability_id(rank ?? (isTournament && OriginalMasterCharacter.TornamentRank is var cup and not -1 ? cup : null)),
                unit.p_ability_id()
            )
            : new(fighter, -1, -1);

    private static IEnumerable<ability_master.Data> AbilitiesOf(Owner owner) =>
        new[] { owner.ZAbility, owner.PAbility }.Select(static id => Here.Master.ability_master.GetData(id)).OfType<ability_master.Data>();

    /// <summary>Null when no effect reaches the fighter.</summary>
    private static float? PercentOf(ability_master.Data ability, int owner, int target, HashSet<int> elements)
    {
        float? sum = null;
        foreach (var (id, value) in ability.ability_effects_id.Zip(ability.effects_param))
            if (Here.Master.ability_effect_master.GetData(id) is { } effect && TargetCondition.Reaches(effect, owner, target, elements))
                sum = (sum ?? 0) + (value == -1 ? 0 : value / 10000f * 100f);
        return sum;
    }
}
