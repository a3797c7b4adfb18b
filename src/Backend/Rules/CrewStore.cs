using System.Runtime.CompilerServices;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Master;
using Vortan.Data.Rules;

namespace Vortan.Backend.Rules;

/// <summary>What one member has done in a season.</summary>
readonly record struct CrewPoints(long Battles, long Activity, long Finds)
{
    public long All => Battles + Activity + Finds;
    public static CrewPoints operator +(CrewPoints one, CrewPoints two) => new(one.Battles + two.Battles, one.Activity + two.Activity, one.Finds + two.Finds);
    public long Of(int category) => category switch { 1 => Battles, 2 => Activity, 3 => Finds, _ => All };
}

/// <summary>
/// All crews: those of players, and those of the harbour's made-up people, whose numbers are negative. What made-up members do is a
/// function of time that only rises, so nobody has to work while nobody looks.
/// </summary>
static class CrewStore
{
    /// <summary>Clients mean "my own" by small negative numbers.</summary>
    const long FirstOfResidents = -1000;
    const int PerFounder = 1000, ResidentsPerCrew = 8, MostResidentCrews = 40, DailyMost = 90;
    const long Day = 86_400_000, FirstVisit = 120_000;
    public const byte Open = 0, OnRequest = 1;

    static readonly string[] names =
        ["Gullwing", "Low Tide", "Knots", "Tailwind", "Lanterns", "Salt Post", "High Kites", "Nine Bells", "Driftwood", "Old Rope", "Sundogs", "Night Mail", "Foglight", "Anchors", "Breeze", "Paper Sea"];

    static readonly ConditionalWeakTable<OriginalMasterData, long[]> people = [];

    public static int Most(Turn turn) => turn.Master.guild_common_setting.Number("guild_member_max_num", 30);

    public static IEnumerable<long> All(Turn turn)
    {
        for (var i = 0; i < ResidentCrews(turn); i++) yield return FirstOfResidents - i;
        foreach (var founder in turn.Game.Owners(nameof(Crews)))
            for (var i = 0; i < turn.Game.Find(founder).Crews.All.Count; i++)
                if (!turn.Game.Find(founder).Crews.All[i].HasEnded) yield return founder * PerFounder + i;
    }

    public static long Add(Turn turn, Crew crew)
    {
        turn.Player.Crews.All.Add(crew);
        return turn.Player.Uid * PerFounder + turn.Player.Crews.All.Count - 1;
    }

    /// <summary>Null for a number that no crew has.</summary>
    public static Crew? Find(Turn turn, long id)
    {
        if (id < 0) return id <= FirstOfResidents && id > FirstOfResidents - ResidentCrews(turn) ? OfResidents(turn, id) : null;
        return id < PerFounder || turn.Game.Accounts.Find(id / PerFounder) == null ? null : turn.Game.Find(id / PerFounder).Crews.All.ElementAtOrDefault((int)(id % PerFounder));
    }

    public static List<long> PlayersOf(Turn turn, long id) => [.. turn.Game.Owners(nameof(CrewLife)).Append(turn.Player.Uid).Distinct().Where(uid => turn.Game.Find(uid).CrewLife.Crew == id)];

    public static List<long> ResidentsOf(Turn turn, long id)
    {
        if (id < 0)
        {
            var (number, crews) = (FirstOfResidents - id, ResidentCrews(turn));
            return [.. People(turn).Where((_, place) => place % crews == number).Take(ResidentsPerCrew)];
        }
        return Find(turn, id) is not { } crew ? [] : crew.Entry == Open ? [.. crew.Residents, .. Visitors(turn, id)] : crew.Residents;
    }

    /// <summary>Made-up people who would like to join: the first soon, then one a day.</summary>
    public static List<long> Visitors(Turn turn, long id)
    {
        if (id < 0 || Find(turn, id) is not { } crew || turn.Now < crew.FoundedAt + FirstVisit) return [];
        var due = Math.Min(15, 1 + (int)((turn.Now - crew.FoundedAt) / Day));
        return [.. People(turn).Skip((int)(id % 37)).Take(due).Where(resident => !crew.Residents.Contains(resident) && !crew.Refused.Contains(resident))];
    }

    public static CrewPoints PointsOf(Turn turn, long member, int season)
    {
        if (member > 0)
            return turn.Game.Find(member).CrewLife.Seasons.GetValueOrDefault(season) is { } own ? new(own.Battles, own.Activity, own.Finds) : default;
        // Everybody has his own pace, and another one every week.
        var random = new Random(unchecked((int)(member * 7919 + season * 31)));
        var passed = Math.Clamp(turn.Now - CrewWeek.Begin(season), 0, CrewWeek.Length);
        long Earned() => random.Next(10, DailyMost) * passed / Day;
        return new(Earned(), Earned(), Earned());
    }

    /// <summary>Who is aboard now counts, and who was in that season.</summary>
    public static CrewPoints TotalOf(Turn turn, long id, int season)
    {
        var sum = ResidentsOf(turn, id).Aggregate(default(CrewPoints), (all, member) => all + PointsOf(turn, member, season));
        return turn.Game.Owners(nameof(CrewLife)).Append(turn.Player.Uid).Distinct().Where(uid => turn.Game.Find(uid).CrewLife.Seasons.GetValueOrDefault(season)?.Crew == id)
            .Aggregate(sum, (all, member) => all + PointsOf(turn, member, season));
    }

    public static Dictionary<long, CrewPoints> Totals(Turn turn, int season)
    {
        var totals = All(turn).ToDictionary(static id => id, id => ResidentsOf(turn, id).Aggregate(default(CrewPoints), (all, member) => all + PointsOf(turn, member, season)));
        foreach (var uid in turn.Game.Owners(nameof(CrewLife)).Append(turn.Player.Uid).Distinct())
            if (turn.Game.Find(uid).CrewLife.Seasons.GetValueOrDefault(season) is { } own && totals.TryGetValue(own.Crew, out var sum)) totals[own.Crew] = sum + PointsOf(turn, uid, season);
        return totals;
    }

    /// <summary>All crews by what they have reached, the first ahead. Who has nothing has no place.</summary>
    public static List<(long Crew, long Points)> Ranking(Dictionary<long, CrewPoints> totals, int category) =>
        [.. totals.Select(total => (Crew: total.Key, Points: total.Value.Of(category))).Where(static place => place.Points > 0).OrderByDescending(static place => place.Points).ThenBy(static place => place.Crew)];

    /// <summary>Another crew of about the same size, a new one every week.</summary>
    public static long RivalOf(Turn turn, long id, int season)
    {
        var others = All(turn).Where(other => other < 0 && other != id).ToArray();
        return others.Length == 0 ? 0 : others[(int)((Math.Abs(id) + season) % others.Length)];
    }

    public static GuildBasicInfo CardOf(Turn turn, long id)
    {
        var crew = Find(turn, id) ?? throw new Refusal(Status.CrewGone);
        var (players, residents) = (PlayersOf(turn, id), ResidentsOf(turn, id));
        var rank = (residents.Sum(static resident => Residents.RankOf(resident)) + players.Sum(uid => turn.Game.Find(uid).Versus.Rank)) / Math.Max(1, players.Count + residents.Count);
        var tier = turn.Master.guild_tier.data.Where(row => row.average_rank <= rank).MaxBy(static row => row.average_rank)?.tier_id ?? 1;
        return new GuildBasicInfo(id, crew.Code, crew.Name, crew.EmblemKind, crew.Emblem, tier, crew.Policy, players.Count + residents.Count, Most(turn), rank, crew.Entry, crew.Text, 0, (byte)(crew.HasEnded ? 0 : 1));
    }

    static long[] People(Turn turn) => people.GetValue(turn.Master, _ => [.. Residents.All(turn)]);
    static int ResidentCrews(Turn turn) => Math.Clamp(People(turn).Length / ResidentsPerCrew, 1, MostResidentCrews);

    static Crew OfResidents(Turn turn, long id)
    {
        var number = (int)(FirstOfResidents - id);
        var icons = turn.Master.guild_icon.data;
        var icon = icons.Count == 0 ? new() : icons[number * 5 % icons.Count];
        return new Crew
        {
            Name = names[number % names.Length] + (number < names.Length ? "" : $" {number / names.Length + 1}"), Code = $"HARB{number:0000}", EmblemKind = (byte)icon.icon_category_id, Emblem = icon.icon_id,
            Policy = number % 4, Entry = number % 3 == 0 ? OnRequest : Open, Captain = ResidentsOf(turn, id).FirstOrDefault(),
        };
    }
}
