using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Party;

/// <summary>What a team is needed for.</summary>
public sealed record TeamWish
{
    public int InRing { get; init; } = PartyDraft.InRing;
    public int InReserve { get; init; } = PartyDraft.Places - PartyDraft.InRing;

    /// <summary>How many members get new equipment, from the first.</summary>
    public int Dressed { get; init; } = PartyDraft.Places;

    /// <summary>The ring as it is, where the player does not want another one.</summary>
    public IReadOnlyList<PartyMember>? Ring { get; init; }

    /// <summary>Reserves never move up: places of the ring stay empty when there are too few fighters.</summary>
    public bool HasFixedRing { get; init; }

    /// <summary>Leaves out fighters who are tired.</summary>
    public Func<Unit, bool>? IsFree { get; init; }

    /// <summary>The player's own choice of tag or wind for the ring.</summary>
    public Func<Unit, bool>? Filter { get; init; }

    /// <summary>Other fighters take the places that the filter leaves free.</summary>
    public bool IsFilledUp { get; init; }
    public int MinLevel { get; init; }
    public bool IsWeakestFirst { get; init; }

    /// <summary>How much the place strengthens a fighter. Strengthened fighters come first.</summary>
    public Func<Unit, int>? Favour { get; init; }

    /// <summary>The winds of the opponents. Fighters who are strong against them stand ahead.</summary>
    public IReadOnlyList<int> Opponents { get; init; } = [];

    /// <summary>Fighters who are strong against the opponents are chosen before stronger ones.</summary>
    public bool IsAgainstWinds { get; init; } = true;

    /// <summary>The tasks of the place, of which the ring has to serve one.</summary>
    public AutoTeamingChallengeInfo? Tasks { get; init; }

    /// <summary>The ring has to serve all tasks.</summary>
    public bool NeedsAllTasks { get; init; }

    /// <summary>Reserves help the ring by their abilities; otherwise the strongest stand there.</summary>
    public bool IsReserveForBonus { get; init; } = true;
    public bool IsLeastHelpFirst { get; init; }

    /// <summary>Who may fight at this place.</summary>
    public Func<Unit, bool>? IsAdmitted { get; init; }

    /// <summary>The ring needs one fighter of each list.</summary>
    public IReadOnlyList<int[]> OneEachOf { get; init; } = [];

    /// <summary>Whether these fighters can go together, as far as the team has grown.</summary>
    public Func<IReadOnlyList<int>, bool>? Allows { get; init; }
}

public enum TeamOutcome
{
    Done,

    /// <summary>None of the player's fighters meets what the stage asks for.</summary>
    NobodyAllowed,

    /// <summary>The chosen settings leave no fighters or no equipment.</summary>
    NobodyFits,
    TasksUnmet,
    NobodyFree,
    NoEquipment,
}

/// <summary>Builds teams from the player's fighters and equipment.</summary>
public static class TeamMaker
{
    private const int Plain = 100;

    /// <summary>The members by their places: the ring first, then the reserve.</summary>
    public static (TeamOutcome Outcome, IReadOnlyList<PartyMember> Team) Make(TeamWish wish)
    {
        var free = ByPower(Player.unit.unitInfo.Where(wish.IsFree ?? (static _ => true)));
        List<int> team = [.. (wish.Ring ?? []).Where(static member => !member.IsEmpty).Select(static member => member.Fighter)];
        if (wish.Ring == null && MakeRing(team, free, wish) is var outcome and not TeamOutcome.Done)
            return (outcome, []);
        var ring = team.Count;
        AddReserve(team, free, wish);
        PartyMember[] members = wish is { Ring: { } kept, InReserve: 0 }
            ? [.. kept.Select(static member => member.Copy())]
            : [.. team.Select(id => wish.Ring?.FirstOrDefault(member => member.Fighter == id)?.Copy() ?? new PartyMember(id))];
        var dressed = wish.Dressed > 0 ? MakeEquip([.. members.Take(wish.Dressed)]) : TeamOutcome.Done;
        if (dressed != TeamOutcome.Done)
            return (dressed, []);
        foreach (var id in team.Where(id => wish.Ring?.Any(member => member.Fighter == id) != true))
            Player.Item.newParam.RemoveUnitId(id);
        var empty = wish.HasFixedRing && members.Length > ring ? Math.Max(0, wish.InRing - ring) : 0;
        return (
            dressed,
            [.. members.Take(ring), .. Enumerable.Range(0, empty).Select(static _ => new PartyMember()), .. members.Skip(ring)]
        );
    }

    /// <summary>
    /// The strongest three with a tag or wind, and three reserves: first those whose abilities are meant for that tag, then for the tag that
    /// the ring has most often, then the strongest. With too few fighters of the tag others join.
    /// </summary>
    /// <param name="element">-1 for any.</param>
    public static IReadOnlyList<PartyMember> MakeQuick(int element)
    {
        var all = ByPower(Player.unit.unitInfo);
        List<int> team =
        [
            .. all.OrderByDescending(unit => PartyFighters.ElementsOf(unit.id).Contains(element))
                .Take(PartyDraft.InRing)
                .Select(static unit => (int)unit.id),
        ];
        if (element >= 0)
        {
            var ring = team.ToDictionary(static id => id, static id => PartyFighters.ElementsOf(id));
            foreach (var tag in CommonTag(team, element).Prepend(element))
                team.AddRange(
                    all.Where(unit => !team.Contains(unit.id) && PartyPower.IsFor(unit.id, tag))
                        .Select(unit => (Id: (int)unit.id, Bonus: PartyPower.BonusOf(unit.id, ring)))
                        .Where(helper => helper.Bonus > 0 || IsHelped(helper.Id, ring.Keys))
                        .OrderByDescending(static helper => helper.Bonus)
                        .Select(static helper => helper.Id)
                        .Take(PartyDraft.Places - team.Count)
                );
        }
        AddReserve(team, all, new TeamWish { IsReserveForBonus = element < 0 });
        return [.. team.Select(static id => new PartyMember(id))];

        static bool IsHelped(int fighter, IEnumerable<int> owners)
        {
            var target = new Dictionary<int, HashSet<int>> { [fighter] = PartyFighters.ElementsOf(fighter) };
            return owners.Any(owner => PartyPower.BonusOf(owner, target) > 0);
        }
    }

    /// <summary>The tag or wind that a ring has most often, counted in all forms of its fighters; none if there is no other than the given one.</summary>
    private static IEnumerable<int> CommonTag(IReadOnlyCollection<int> ring, int except)
    {
        var shown = ring.SelectMany(static id => Master.character_element_correlation_master.Rows(static row => row.character_id, id))
            .Select(static row => row.element_id)
            .Where(static tag => Master.character_element_master.GetData(tag)?.show_flag == 1)
            .CountBy(static tag => tag)
            .ToDictionary();
        return shown
            .Keys.Select(static tag => (Tag: tag, IsWind: false))
            .Concat(
                ring.Select(static id => (Tag: CharacterInfo.CharacterAttributeToElementId((CharacterAttribute)WindOf(id)), IsWind: true))
            )
            .Where(tag => tag.Tag != except)
            .OrderByDescending(tag => shown.GetValueOrDefault(tag.Tag))
            .ThenBy(static tag => tag.IsWind)
            .ThenBy(static tag => tag.Tag)
            .Select(static tag => tag.Tag)
            .Take(1);
    }

    /// <summary>Gives each member in turn the pieces that add most and that fit. The members lose what they wore.</summary>
    public static TeamOutcome MakeEquip(IReadOnlyList<PartyMember> members)
    {
        foreach (var member in members)
            Array.Fill(member.Pieces, PartyMember.Nothing);
        var pieces = EquipPiece
            .All.Where(static piece => piece.Kind != null)
            .OrderByDescending(static piece => EquipFunction.GetEquipBuff(piece.Item.ToBattle()))
            .ToList();
        if (pieces.Count == 0)
            return TeamOutcome.NobodyFits;
        var outcome = TeamOutcome.NoEquipment;
        foreach (var member in members.Where(static member => !member.IsEmpty))
        {
            var wearer = PartyFighters.WearerOf(member.Fighter);
            var worn = new List<item_equipment.Data>();
            for (var slot = 0; slot < Math.Min(wearer.Slots, PartyMember.Slots); slot++)
            {
                var best = pieces.FindIndex(piece =>
                    WearCondition.Allows(piece.Kind!, wearer) && WearCondition.IsOnlyOne(piece.Kind!, worn)
                );
                if (best < 0)
                    break;
                member.Pieces[slot] = pieces[best].Id;
                worn.Add(pieces[best].Kind!);
                pieces.RemoveAt(best);
                outcome = TeamOutcome.Done;
            }
        }
        return outcome;
    }

    private static Unit[] ByPower(IEnumerable<Unit> units, bool isWeakestFirst = false) =>
        [
            .. units
                .OrderBy(unit => isWeakestFirst ? unit.totalPower : -unit.totalPower)
                .ThenByDescending(static unit => unit.level)
                .ThenBy(static unit => unit.id),
        ];

    private static TeamOutcome MakeRing(List<int> team, Unit[] free, TeamWish wish)
    {
        if (free.Length == 0)
            return TeamOutcome.NobodyFree;
        var candidates = ByPower(free, wish.IsWeakestFirst)
            .Where(unit => unit.level >= wish.MinLevel && wish.Filter?.Invoke(unit) != false)
            .ToList();
        if (candidates.Count == 0)
            return TeamOutcome.NobodyFits;
        candidates.RemoveAll(unit => wish.IsAdmitted?.Invoke(unit) == false);
        if (candidates.Count == 0)
            return TeamOutcome.NobodyAllowed;

        var size = wish.Tasks?.CalculateBattleMemberCount(wish.InRing) ?? wish.InRing;
        // The needed fighters have to do the tasks only if they leave no place for others.
        var isFull = wish.OneEachOf.Count >= size;
        foreach (var choice in wish.OneEachOf.Where(choice => !team.Exists(choice.Contains)))
        {
            var named = candidates.FindAll(unit => choice.Contains(unit.id));
            if ((named.Find(unit => isFull && wish.Tasks?.IsHit(unit.id) == true) ?? named.FirstOrDefault()) is not { } forced)
                return TeamOutcome.NobodyAllowed;
            team.Add(forced.id);
        }
        List<int> serving = [];
        if (wish.Tasks is { } tasks)
        {
            tasks.ChallengeSucessCheck([.. team], static _ => true);
            serving = tasks.ChallengeSucessCheck(
                ByPower(candidates.Where(unit => tasks.IsHit(unit.id))).Select(static unit => (int)unit.id),
                id => team.Count < size && Join(team, id, wish)
            );
            if (!(wish.NeedsAllTasks ? tasks.IsAllServed : tasks.IsSucess))
                return TeamOutcome.TasksUnmet;
        }

        // Fighters who meet the most tasks come first, then those who are stronger here.
        var pool = candidates
            .Where(unit => !team.Contains(unit.id))
            .OrderBy(unit => serving.IndexOf(unit.id) is >= 0 and var place ? place : int.MaxValue)
            .ThenByDescending(unit => wish.Favour?.Invoke(unit) ?? 0)
            .ToList();
        var winds = wish.IsAgainstWinds ? WantedWinds(wish) : [];
        foreach (var id in team)
            winds.Remove(WindOf(id));
        Fill(pool);
        if (wish.IsFilledUp)
            Fill([.. ByPower(free, wish.IsWeakestFirst).Where(unit => unit.level >= wish.MinLevel && !team.Contains(unit.id))]);
        if (team.Count == 0 && size > 0)
            return TeamOutcome.NobodyAllowed;

        // Those who are strong against the opponents stand ahead.
        List<int> others = [.. team];
        team.Clear();
        foreach (var wind in WantedWinds(wish))
        {
            if (others.FindIndex(id => WindOf(id) == wind) is not (>= 0 and var place))
                continue;
            team.Add(others[place]);
            others.RemoveAt(place);
        }
        team.AddRange(others);
        return TeamOutcome.Done;

        void Fill(List<Unit> pool)
        {
            while (team.Count < size && pool.Count > 0)
            {
                var next = pool.Find(unit => winds.Contains(unit.attribute)) ?? pool[0];
                pool.Remove(next);
                if (Join(team, next.id, wish))
                    winds.Remove(next.attribute);
            }
        }
    }

    /// <summary>First those whose abilities help a chosen fighter, then the strongest.</summary>
    private static void AddReserve(List<int> team, Unit[] free, TeamWish wish)
    {
        // Free places in the ring go to the reserve.
        var most = wish.InReserve == 0 ? team.Count : wish.InRing + wish.InReserve;
        var ring = team.ToDictionary(static id => id, static id => PartyFighters.ElementsOf(id));
        var helpers = free.Select(unit => (Unit: unit, Bonus: wish.IsReserveForBonus ? PartyPower.BonusOf(unit.id, ring) : 0))
            .Where(static helper => helper.Bonus > 0)
            .OrderBy(helper => wish.IsLeastHelpFirst ? helper.Bonus : -helper.Bonus)
            .Select(static helper => helper.Unit);
        foreach (var unit in helpers.Concat(free))
            if (team.Count < most)
                Join(team, unit.id, wish);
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

    /// <summary>Winds that do more damage to the opponents, without the stronger kinds, which no player's fighter has.</summary>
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

    /// <summary>Winds that are strong against the opponents, at least three entries. Dusk is never preferred.</summary>
    private static List<int> WantedWinds(TeamWish wish)
    {
        List<int> winds = [.. Advantages(wish.Opponents).Where(static wind => wind != (int)CharacterAttribute.Drk)];
        while (winds.Count is > 0 and < 3)
            winds.Add(winds[0]);
        return winds;
    }
}
