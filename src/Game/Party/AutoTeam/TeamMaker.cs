using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Unit = Vortan.Data.Player.UserData.UserUnit.UnitInfo;

namespace Vortan.Game.Party;

/// <summary>What a team is needed for.</summary>
public sealed record TeamWish
{
    public int InRing { get; init; } = 3;
    public int InReserve { get; init; } = 3;
    /// <summary>Whoever is strong against the opponents comes first, where they are known.</summary>
    public bool PrefersAdvantage { get; init; }
    /// <summary>The winds of those who wait there.</summary>
    public IReadOnlyList<int> Opponents { get; init; } = [];
    /// <summary>Tags or winds that the fighters in the ring must have.</summary>
    public Func<Unit, bool>? Filter { get; init; }
    public int MinLevel { get; init; }
    /// <summary>Reserves help the ring by their abilities; otherwise the strongest stand there.</summary>
    public bool IsReserveForBonus { get; init; } = true;
    public bool WithEquipment { get; init; } = true;
    /// <summary>Lists of fighters of whom one each has to come.</summary>
    public IReadOnlyList<int[]> OneEachOf { get; init; } = [];
    /// <summary>Whether these fighters can go together, as far as the team has grown.</summary>
    public Func<IReadOnlyList<int>, bool>? Allows { get; init; }
    /// <summary>Who serves a task comes before all others.</summary>
    public Func<Unit, int>? Serves { get; init; }
}

public enum TeamOutcome
{
    Done,
    /// <summary>The player's own wishes leave nobody.</summary>
    NobodyFits,
    /// <summary>Nobody of his meets what the stage asks for.</summary>
    NobodyAllowed,
}

/// <summary>Builds teams from the player's fighters and equipment.</summary>
public static class TeamMaker
{
    private static UserData UserData => UserDataRoot.Instance.UserData;

    /// <summary>The members in the party's order: the ring first, then the reserve.</summary>
    public static (TeamOutcome Outcome, IReadOnlyList<PartyMember> Team) Make(TeamWish wish)
    {
        Unit[] all = [.. UserData.unit.unitInfo.OrderByDescending(static unit => unit.totalPower).ThenByDescending(static unit => unit.level).ThenBy(static unit => unit.id)];
        Unit[] fitting = [.. all.Where(unit => unit.level >= wish.MinLevel && wish.Filter?.Invoke(unit) != false)];
        if (fitting.Length == 0) return (TeamOutcome.NobodyFits, []);

        var team = new List<int>();
        foreach (var choice in wish.OneEachOf.Where(static choice => choice.Length > 0 && choice[0] >= 0))
        {
            if (team.Exists(choice.Contains)) continue;
            if (fitting.FirstOrDefault(unit => choice.Contains(unit.id)) is not { } forced) return (TeamOutcome.NobodyAllowed, []);
            team.Add(forced.id);
        }
        var ring = fitting.OrderByDescending(unit => wish.Serves?.Invoke(unit) ?? 0).ThenByDescending(unit => wish.Opponents.Sum(wind => Strength(unit.attribute, wind)));
        Fill(team, ring, wish.InRing, wish);
        if (team.Count == 0) return (TeamOutcome.NobodyAllowed, []);

        var fighting = team.ToDictionary(static id => id, PartyFighters.ElementsOf);
        var reserve = wish.IsReserveForBonus ? all.OrderByDescending(unit => PartyPower.BonusOf(unit.id, fighting)) : all.AsEnumerable();
        Fill(team, reserve, team.Count + wish.InReserve, wish);
        PartyMember[] members = [.. team.Select(static id => new PartyMember(id))];
        if (wish.WithEquipment) MakeEquip(members);
        return (TeamOutcome.Done, members);
    }

    /// <summary>Gives each member in turn the best pieces that he can wear. Says whether there were any.</summary>
    public static bool MakeEquip(IReadOnlyList<PartyMember> members)
    {
        var pieces = UserData.Item.equipItems.OrderByDescending(EquipFunction.GetEquipBuff)
            .Select(static piece => (piece.id, Kind: DataBaseRoot.Original.item_equipment.GetData(piece.equipId))).Where(static piece => piece.Kind != null).ToList();
        var isAny = false;
        foreach (var member in members.Where(static member => !member.IsEmpty))
        {
            var wearer = PartyFighters.WearerOf(member.Fighter);
            var worn = new List<item_equipment.Data>();
            Array.Fill(member.Pieces, PartyMember.Nothing);
            for (var slot = 0; slot < Math.Min(wearer.Slots, PartyMember.Slots); slot++)
            {
                var best = pieces.FindIndex(piece => WearCondition.Allows(piece.Kind!, wearer) && WearCondition.IsOnlyOne(piece.Kind!, worn));
                if (best < 0) break;
                member.Pieces[slot] = pieces[best].id;
                worn.Add(pieces[best].Kind!);
                pieces.RemoveAt(best);
                isAny = true;
            }
        }
        return isAny;
    }

    /// <summary>The best fighters for a job away from home: first those with a wind and a tag that it favours, then fewer of both.</summary>
    public static int[] MakeDispatch(IReadOnlyCollection<int> attributes, IReadOnlyCollection<int> elements, int count, Func<Unit, bool> isFree) =>
    [
        .. UserData.unit.unitInfo.Where(isFree)
            .OrderByDescending(unit => elements.Count > 0 && PartyFighters.ElementsOf(unit.id).Overlaps(elements)).ThenByDescending(unit => attributes.Contains(unit.attribute))
            .ThenByDescending(static unit => unit.totalPower).ThenBy(static unit => unit.id).Take(count).Select(static unit => unit.id),
    ];

    private static void Fill(List<int> team, IEnumerable<Unit> candidates, int most, TeamWish wish)
    {
        foreach (var unit in candidates)
        {
            if (team.Count >= most) return;
            if (team.Contains(unit.id)) continue;
            team.Add(unit.id);
            if (wish.Allows?.Invoke(team) == false) team.RemoveAt(team.Count - 1);
        }
    }

    /// <summary>How much more one wind does to another, in percent.</summary>
    private static int Strength(int attacker, int defender) =>
        (DataBaseRoot.Original.character_attribute_correlation_master.data.Find(row => row.atk_attribute_id == attacker && row.def_attribute_id == defender)?.damage_param ?? 100) - 100;
}
