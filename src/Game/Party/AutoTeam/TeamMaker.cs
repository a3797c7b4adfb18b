using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Party;

/// <summary>What a team is needed for.</summary>
public sealed record TeamWish
{
    public int InRing { get; init; } = 3;
    public int InReserve { get; init; } = 3;

    /// <summary>The ring as it is, where the player does not want another one.</summary>
    public IReadOnlyList<PartyMember>? Ring { get; init; }

    /// <summary>The party so far. Whoever stays in it keeps what he wears, unless the player wants something else for him too.</summary>
    public IReadOnlyList<PartyMember> Present { get; init; } = [];

    /// <summary>Who can come at all; others are away or tired.</summary>
    public Func<Unit, bool>? IsFree { get; init; }

    /// <summary>Tags or winds that the fighters in the ring must have.</summary>
    public Func<Unit, bool>? Filter { get; init; }
    public int MinLevel { get; init; }

    /// <summary>Nobody else completes the ring: the player spares those whom he has not wished for.</summary>
    public bool IsExact { get; init; }

    /// <summary>For an easy battle that somebody shall learn from.</summary>
    public bool IsWeakestFirst { get; init; }

    /// <summary>The strength that each one in the ring needs. Whoever has less comes only when nobody else is there.</summary>
    public int Needed { get; init; }

    /// <summary>How much the place helps somebody. Those come first.</summary>
    public Func<Unit, int>? Favour { get; init; }

    /// <summary>The winds of the opponents, against whom others are strong.</summary>
    public IReadOnlyList<int> Opponents { get; init; } = [];

    /// <summary>The tasks of the place, of which the ring has to serve one.</summary>
    public AutoTeamingChallengeInfo? Tasks { get; init; }

    /// <summary>Reserves help the ring by their abilities; otherwise the strongest stand there.</summary>
    public bool IsReserveForBonus { get; init; } = true;
    public bool WithEquipment { get; init; } = true;

    /// <summary>Nobody knows yet where they will fight, so pieces that do nothing in some places come last.</summary>
    public bool IsForAnyPlace { get; init; } = true;

    /// <summary>Lists of fighters of whom one each has to come.</summary>
    public IReadOnlyList<int[]> OneEachOf { get; init; } = [];

    /// <summary>The same where it is enough that he waits in reserve.</summary>
    public IReadOnlyList<int[]> OneEachInTeam { get; init; } = [];

    /// <summary>Whether these fighters can go together, as far as the team has grown.</summary>
    public Func<IReadOnlyList<int>, bool>? Allows { get; init; }
}

public enum TeamOutcome
{
    Done,

    /// <summary>Nobody of his meets what the stage asks for.</summary>
    NobodyAllowed,

    /// <summary>The player's own wishes leave nobody.</summary>
    NobodyFits,
    TasksUnmet,
    NobodyFree,
    NoEquipment,
}

/// <summary>Builds teams from the player's fighters and equipment.</summary>
public static class TeamMaker
{
    private const int Plain = 100;

    private static UserData UserData => UserDataRoot.Instance.UserData;
    private static OriginalMasterData Master => DataBaseRoot.Original;

    /// <summary>The members in the party's order: the ring first, then the reserve.</summary>
    public static (TeamOutcome Outcome, IReadOnlyList<PartyMember> Team) Make(TeamWish wish)
    {
        Unit[] free = [.. UserData.unit.unitInfo.Where(wish.IsFree ?? (static _ => true))];
        free =
        [
            .. free.OrderByDescending(static unit => unit.totalPower)
                .ThenByDescending(static unit => unit.level)
                .ThenBy(static unit => unit.id),
        ];
        List<int> team = [.. (wish.Ring ?? []).Where(static member => !member.IsEmpty).Select(static member => member.Fighter)];
        if (wish.Ring == null && MakeRing(team, free, wish) is var outcome and not TeamOutcome.Done)
            return (outcome, []);

        var fighting = team.ToDictionary(static id => id, PartyFighters.ElementsOf);
        var reserve = wish.IsReserveForBonus ? free.OrderByDescending(unit => PartyPower.BonusOf(unit.id, fighting)) : free.AsEnumerable();
        var most = team.Count + wish.InReserve;
        foreach (var choice in wish.OneEachInTeam.Where(choice => choice.Length > 0 && !team.Exists(choice.Contains)))
            if (free.FirstOrDefault(unit => choice.Contains(unit.id)) is { } needed && team.Count < most)
                team.Add(needed.id);
        Fill(team, reserve, most, wish);
        PartyMember[] members = [.. team.Select(static id => new PartyMember(id))];
        // A new team is worth having without equipment too.
        var isAsked = wish.Ring != null && wish.InReserve == 0;
        return (
            wish.WithEquipment && !MakeEquip(members, wish.IsForAnyPlace) && isAsked ? TeamOutcome.NoEquipment : TeamOutcome.Done,
            members
        );
    }

    /// <summary>Gives each member in turn the best pieces that he can wear. Says whether there were any.</summary>
    public static bool MakeEquip(IReadOnlyList<PartyMember> members, bool isForAnyPlace = true)
    {
        var pieces = UserData
            .Item.equipItems.Select(static piece =>
                (piece.id, Kind: Master.item_equipment.GetData(piece.equipId), Value: EquipFunction.GetEquipBuff(piece))
            )
            .Where(static piece => piece.Kind != null)
            .OrderBy(piece => isForAnyPlace && EquipmentModes.DisabledModes(Master, piece.Kind!.item_id).Any())
            .ThenByDescending(static piece => piece.Value)
            .ToList();
        var isAny = false;
        foreach (var member in members.Where(static member => !member.IsEmpty))
        {
            var wearer = PartyFighters.WearerOf(member.Fighter);
            var worn = new List<item_equipment.Data>();
            Array.Fill(member.Pieces, PartyMember.Nothing);
            for (var slot = 0; slot < Math.Min(wearer.Slots, PartyMember.Slots); slot++)
            {
                var best = pieces.FindIndex(piece =>
                    WearCondition.Allows(piece.Kind!, wearer) && WearCondition.IsOnlyOne(piece.Kind!, worn)
                );
                if (best < 0)
                    break;
                member.Pieces[slot] = pieces[best].id;
                worn.Add(pieces[best].Kind!);
                pieces.RemoveAt(best);
                isAny = true;
            }
        }
        return isAny;
    }

    private static TeamOutcome MakeRing(List<int> team, Unit[] free, TeamWish wish)
    {
        if (free.Length == 0)
            return TeamOutcome.NobodyFree;
        var fitting = free.Where(unit => unit.level >= wish.MinLevel && wish.Filter?.Invoke(unit) != false).ToLookup(IsAble);
        // Whose wind is only in his way comes last.
        var able = (wish.IsWeakestFirst ? fitting[true].Reverse() : fitting[true])
            .OrderBy(unit => Standing(unit.attribute, wish.Opponents) is (Good: 0, Weak: > 0, _))
            .ThenByDescending(Favour)
            .ToList();
        List<Unit> candidates = [.. able, .. fitting[false]];
        if (candidates.Count == 0)
            return TeamOutcome.NobodyFits;

        foreach (var choice in wish.OneEachOf.Where(static choice => choice.Length > 0 && choice[0] >= 0))
        {
            if (team.Exists(choice.Contains))
                continue;
            if (candidates.Find(unit => choice.Contains(unit.id)) is not { } forced)
                return TeamOutcome.NobodyAllowed;
            team.Add(forced.id);
        }
        var size = wish.Tasks?.CalculateBattleMemberCount(wish.InRing) ?? wish.InRing;
        if (wish.Tasks is { } tasks)
        {
            tasks.ChallengeSucessCheck([.. team], static _ => true);
            tasks.ChallengeSucessCheck(candidates.Select(static unit => (int)unit.id), id => team.Count < size && Join(team, id, wish));
            if (!tasks.IsSucess)
                return TeamOutcome.TasksUnmet;
        }
        // For each opponent somebody who is strong against him, as far as there are some.
        var wanted = ThreeOf(Advantages(wish.Opponents));
        foreach (var id in team)
            wanted.Remove(WindOf(id));
        foreach (var wind in wanted)
            if (team.Count < size)
                able.Find(unit => unit.attribute == wind && Join(team, unit.id, wish));
        Fill(team, candidates, size, wish);
        // Where too few are as the player wishes, others complete the ring.
        if (team.Count > 0 && !wish.IsExact)
            Fill(team, free, size, wish);
        if (team.Count == 0 && size > 0)
            return TeamOutcome.NobodyAllowed;

        // They also stand ahead.
        List<int> others = [.. team];
        team.Clear();
        foreach (var wind in ThreeOf(Advantages(wish.Opponents)))
        {
            if (others.FindIndex(id => WindOf(id) == wind) is not (>= 0 and var place))
                continue;
            team.Add(others[place]);
            others.RemoveAt(place);
        }
        team.AddRange(others);
        return TeamOutcome.Done;

        bool IsAble(Unit unit) => unit.totalPower >= wish.Needed;

        // Where the strongest are spared, it is enough that the place helps somebody at all.
        int Favour(Unit unit) => Math.Min(wish.Favour?.Invoke(unit) ?? 0, wish.IsWeakestFirst ? 1 : int.MaxValue);
    }

    private static void Fill(List<int> team, IEnumerable<Unit> candidates, int most, TeamWish wish)
    {
        foreach (var unit in candidates)
        {
            if (team.Count >= most)
                return;
            Join(team, unit.id, wish);
        }
    }

    private static bool Join(List<int> team, int fighter, TeamWish wish)
    {
        if (team.Contains(fighter))
            return false;
        team.Add(fighter);
        if (wish.Allows?.Invoke(team) != false)
            return true;
        team.RemoveAt(team.Count - 1);
        return false;
    }

    private static int WindOf(int fighter) => Master.character_property_master.GetData(fighter)?.character_attribute_id ?? -1;

    /// <summary>Winds that do more to the opponents. Their stronger kinds belong to nobody whom the player can have.</summary>
    public static IEnumerable<int> Advantages(IEnumerable<int> opponents) =>
        opponents
            .SelectMany(static wind =>
                Master.character_attribute_correlation_master.data.Where(row =>
                    row.def_attribute_id == wind && row.damage_param > 100 && row.atk_attribute_id is not ((>= 10 and <= 14) or 71 or 73)
                )
            )
            .Select(static row => (int)row.atk_attribute_id);

    /// <summary>Against how many of the opponents a wind is good, against how many weak, and with how many it is both: they hurt each other.</summary>
    public static (int Good, int Weak, int Both) Standing(int wind, IEnumerable<int> opponents)
    {
        var (good, weak, both) = (0, 0, 0);
        foreach (var other in opponents)
        {
            var (given, taken) = (Damage(wind, other), Damage(other, wind));
            if (given > Plain && taken > Plain)
                both++;
            else if (given > taken)
                good++;
            else if (given < taken)
                weak++;
        }
        return (good, weak, both);
    }

    /// <summary>What a wind does to another, in percent.</summary>
    public static int Damage(int by, int to) =>
        Master
            .character_attribute_correlation_master.data.Find(row => row.atk_attribute_id == by && row.def_attribute_id == to)
            ?.damage_param
        ?? Plain;

    private static List<int> ThreeOf(IEnumerable<int> some)
    {
        List<int> winds = [.. some];
        while (winds.Count is > 0 and < 3)
            winds.Add(winds[0]);
        return winds;
    }
}
