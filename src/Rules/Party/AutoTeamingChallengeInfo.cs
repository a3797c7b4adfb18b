using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>
/// The tasks of a stage that depend on the party, as keys that a number of members must have: a tag, a wind, a fighter, an art.
/// Meeting one task is enough; without tasks all fighters fit.
/// </summary>
public sealed class AutoTeamingChallengeInfo
{
    public enum eBattleContentsMode
    {
        Story,
        TotalBattle,
        Dop,
        DopRaid,
    }

    private enum ElementCheckType
    {
        ALL = -1,
        ElementID = 1,
        CharacterGroupID = 2,
        SpecialArtsCharacter = 3,
    }

    private enum eCountType
    {
        Over,
        Under,
        Equal,
    }

    public const int CHARACTER_GROUP_ID_START = 50000,
        FREE = int.MaxValue;
    private const int ULTIMATE_ARTS_CHARACTER_ELEMENT_ID = -100,
        AROUSAL_ARTS_CHARACTER_ELEMENT_ID = -101,
        AwakenedCategory = 101,
        FromTask = -1;

    private readonly OriginalMasterData master;

    /// <summary>A need with fewer fighters left takes no more. In the Tower, a need that has just been met takes one further fighter.</summary>
    private readonly int leastOpen;
    private readonly int? exactly;
    private readonly (int Key, int Count)[] needs;
    private (int Key, int Count)[] open;

    /// <param name="tasks">Open tasks: kind, number, and the fighter or tag they are about.</param>
    /// <param name="rules">What each kind of task asks of a team, if not in the usual table.</param>
    public AutoTeamingChallengeInfo(
        OriginalMasterData master,
        eBattleContentsMode mode,
        IEnumerable<(int Kind, int Target, int About)> tasks,
        IEnumerable<battle_auto_organization.Data>? rules = null
    )
    {
        this.master = master;
        leastOpen = mode == eBattleContentsMode.TotalBattle ? 0 : 1;
        battle_auto_organization.Data[] known = [.. rules ?? master.battle_auto_organization.data];
        (int Kind, int Target, int About)[] asked = [.. tasks.Where(static task => task.Kind >= 0)];
        var found = known
            .Where(row => row.mode == (int)mode)
            .SelectMany(row => asked.Where(task => task.Kind == row.challenge_id).Select(task => (Row: row, Task: task)))
            .ToArray();
        needs = [.. found.Select(static pair => (KeyOf(pair.Row, pair.Task.About), CountOf(pair.Row, pair.Task.Target)))];
        // The Tower adds up what several of its tasks ask of the same people.
        if (mode == eBattleContentsMode.TotalBattle)
        {
            needs = [.. needs.GroupBy(static need => need.Key).Select(static group => (group.Key, group.Sum(static need => need.Count)))];
            exactly = found
                .Where(static pair => pair.Row.count_type is (int)eCountType.Under or (int)eCountType.Equal)
                .Select(static pair => (int?)CountOf(pair.Row, pair.Task.Target))
                .LastOrDefault();
        }
        open = [.. needs];
    }

    public bool IsAllServed => open.Length == 0;
    public bool IsSucess => open.Length < needs.Length || IsAllServed;

    public int CalculateBattleMemberCount(int usual) => exactly is { } count ? Math.Min(usual, count) : usual;

    public bool IsHit(int fighter) => KeysOf(fighter) is var keys && needs.Any(need => keys.Contains(need.Key));

    /// <summary>
    /// Goes through the candidates, those who meet the most tasks first, and offers those who still help. Each one that <paramref
    /// name="takes"/> accepts counts.
    /// </summary>
    /// <returns>The candidates in the order in which they were asked.</returns>
    public List<int> ChallengeSucessCheck(IEnumerable<int> candidates, Func<int, bool> takes)
    {
        var asked = candidates
            .Select(id => (Id: id, Keys: KeysOf(id)))
            .OrderByDescending(pair => open.Count(need => pair.Keys.Contains(need.Key)))
            .ToArray();
        var counts = open.Select(static need => need.Count).ToArray();
        foreach (var (fighter, keys) in asked)
        {
            if (counts.All(static count => count < 1))
                break;
            int[] served = [.. Enumerable.Range(0, open.Length).Where(i => counts[i] >= leastOpen && keys.Contains(open[i].Key))];
            if (served.Length == 0 || !takes(fighter))
                continue;
            foreach (var i in served)
                counts[i]--;
        }
        open = [.. open.Zip(counts, static (need, count) => (need.Key, count)).Where(static need => need.count > 0)];
        return [.. asked.Select(static pair => pair.Id)];
    }

    private HashSet<int> KeysOf(int fighter)
    {
        HashSet<int> keys = [FREE];
        foreach (var row in master.character_element_correlation_master.Rows(static row => row.character_id, fighter))
            if (row.form_id == 0)
                keys.Add(row.element_id);
        if (master.character_property_master.GetData(fighter) is { } person)
            keys.Add(CHARACTER_GROUP_ID_START + person.character_group_id);
        if (master.character_spec_master.GetData(fighter)?.ultimate_artscard_id is { } card and not -1)
        {
            keys.Add(
                master.artscard_master.GetData(card)?.artscard_category == AwakenedCategory
                    ? AROUSAL_ARTS_CHARACTER_ELEMENT_ID
                    : ULTIMATE_ARTS_CHARACTER_ELEMENT_ID
            );
        }
        return keys;
    }

    private static int KeyOf(battle_auto_organization.Data row, int about)
    {
        var id = row.element_id == FromTask ? about : row.element_id;
        return (ElementCheckType)row.check_type switch
        {
            ElementCheckType.ALL => FREE,
            ElementCheckType.ElementID => id,
            ElementCheckType.CharacterGroupID => CHARACTER_GROUP_ID_START + id,
            ElementCheckType.SpecialArtsCharacter => row.element_id == AwakenedCategory
                ? AROUSAL_ARTS_CHARACTER_ELEMENT_ID
                : ULTIMATE_ARTS_CHARACTER_ELEMENT_ID,
            _ => 0,
        };
    }

    private static int CountOf(battle_auto_organization.Data row, int target) =>
        row.character_count == FromTask ? target : row.character_count;
}
