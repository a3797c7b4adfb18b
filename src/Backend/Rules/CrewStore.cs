using System.Runtime.CompilerServices;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>
/// All crews: those of players, and made-up ones, whose numbers are negative. What made-up members do is a function of time that only
/// rises, so nothing has to run in the background.
/// </summary>
internal static class CrewStore
{
    /// <summary>Clients mean "my own" by small negative numbers.</summary>
    private const long FirstOfResidents = -1000;
    private const int PerFounder = 1000,
        PlacesPerCrew = 8,
        FewestResidents = 2,
        MostResidentCrews = 40;

    /// <summary>About as many as made-up crews have, so that players decide the race. Once there were more.</summary>
    private const int MostVisitors = 7,
        MostVisitorsOnce = 15;
    private const long Day = 86_400_000,
        FirstVisit = 120_000;

    /// <summary>The kind of a crew's sign that shows a fighter.</summary>
    internal const byte Fighter = 255;

    public const byte Open = 0,
        OnRequest = 1;

    private static readonly string[] names =
    [
        "Late Post",
        "Nine Buns",
        "Loose Ends",
        "Low Tide",
        "Two Knots",
        "Mill Mice",
        "Soft Rope",
        "Wide Hats",
        "Tea at Six",
        "Duck Club",
        "Gullwing",
        "Knots",
        "Tailwind",
        "Lanterns",
        "Salt Post",
        "High Kites",
        "Nine Bells",
        "Driftwood",
        "Old Rope",
        "Sundogs",
        "Night Mail",
        "Foglight",
        "Anchors",
        "Paper Sea",
        "Fair Winds",
        "Lost Socks",
        "Kite Tails",
        "Red Apples",
        "Hot Ginger",
        "Snail Mail",
        "Grey Geese",
        "Tin Whales",
        "Moon Moths",
        "Sea Legs",
        "Half Moon",
        "Wet Boots",
        "Old Maps",
        "Loud Bells",
        "Quick Oars",
        "Last Ferry",
    ];

    private static readonly (string English, string Japanese)[] words =
    [
        ("Tea first, then the race.", "まずはお茶、それからレース。"),
        ("Latecomers bring the buns.", "遅れた人はパン係。"),
        ("We wave at everybody.", "だれにでも手をふります。"),
        ("No shouting before breakfast.", "朝ごはん前は静かに。"),
        ("Knots held since last spring.", "去年の春からほどけていない結び目。"),
        ("Come as you are, wet or dry.", "ぬれていても、そのままどうぞ。"),
        ("The cook decides where we sail.", "行き先は料理番が決める。"),
        ("We lost the map and kept the snacks.", "地図はなくした。おやつはある。"),
        ("Slow boat, quick hands.", "船はのんびり、手はすばやく。"),
        ("Bring a hat. Somebody will need it.", "帽子を持ってきて。だれかが使うから。"),
        ("First one up rings the bell.", "早起きした人が鐘を鳴らす。"),
        ("We read every postcard aloud.", "絵はがきは全部読み上げます。"),
        ("Nobody rows alone.", "ひとりではこがせない。"),
        ("Ask the goose. She is in charge.", "ガチョウに聞いて。責任者だから。"),
        ("Last week we were almost first.", "先週はもう少しで一位だった。"),
        ("Quiet people welcome. Loud ones too.", "静かな人も、にぎやかな人も歓迎。"),
        ("We mend what we break.", "こわしたら直します。"),
    ];

    private static readonly ConditionalWeakTable<OriginalMasterData, long[]> people = [],
        ashore = [];

    /// <summary>Earlier results have been told.</summary>
    private static readonly int firstToGiveUp = CrewWeek.Of(
        new DateTimeOffset(2027, 1, 5, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds()
    );

    public static int Most(Turn turn) => turn.Master.guild_common_setting.Number("guild_member_max_num", 30);

    /// <param name="since">Also crews that ended after this time.</param>
    public static IEnumerable<long> All(Turn turn, long since = long.MaxValue)
    {
        for (var i = 0; i < ResidentCrews(turn); i++)
            yield return FirstOfResidents - i;
        foreach (var founder in turn.Game.Owners(nameof(Crews)).Append(turn.Player.Uid).Distinct())
            for (var i = 0; i < turn.Game.Find(founder).Crews.All.Count; i++)
                if (turn.Game.Find(founder).Crews.All[i] is var crew && (!crew.HasEnded || crew.EndedAt >= since))
                    yield return founder * PerFounder + i;
    }

    public static long Add(Turn turn, Crew crew)
    {
        // The next number belongs to another founder's first crew.
        Refusal.Unless(turn.Player.Crews.All.Count < PerFounder);
        turn.Player.Crews.All.Add(crew);
        return turn.Player.Uid * PerFounder + turn.Player.Crews.All.Count - 1;
    }

    /// <summary>Null for a number that no crew has.</summary>
    public static Crew? Find(Turn turn, long id)
    {
        if (id < 0)
            return IsOfResidents(turn, id) ? OfResidents(turn, id) : null;
        return id < PerFounder || !turn.Game.Exists(id / PerFounder)
            ? null
            : turn.Game.Find(id / PerFounder).Crews.All.ElementAtOrDefault((int)(id % PerFounder));
    }

    // Who is aboard

    /// <summary>All players who have ever been in a crew or asked to join one.</summary>
    public static IEnumerable<long> Sailors(Turn turn) => turn.Game.Owners(nameof(CrewLife)).Append(turn.Player.Uid).Distinct();

    public static List<long> PlayersOf(Turn turn, long id) => [.. Sailors(turn).Where(uid => turn.Game.Find(uid).CrewLife.Crew == id)];

    public static List<long> ResidentsOf(Turn turn, long id) =>
        [.. StaysOf(turn, id).Where(stay => stay.Until == 0 && stay.From <= turn.Now).Select(static stay => stay.Who)];

    /// <summary>The times of all made-up members, including those who have left. In open crews, visitors stay.</summary>
    public static List<CrewStay> StaysOf(Turn turn, long id)
    {
        if (id < 0)
            return [.. PeopleOf(turn, id).Select(static who => new CrewStay(who, 0))];
        if (Find(turn, id) is not { } crew)
            return [];
        return crew.Entry != Open
            ? crew.Stays
            : [.. crew.Stays, .. Visits(turn, id, crew).Select(visit => visit with { From = Math.Max(visit.From, crew.OpenSince) })];
    }

    /// <summary>Made-up people who would like to join and have not been answered.</summary>
    public static List<long> Visitors(Turn turn, long id) =>
        id < 0 || Find(turn, id) is not { } crew
            ? []
            : [.. Visits(turn, id, crew).Where(static visit => visit.Until == 0).Select(static visit => visit.Who)];

    /// <summary>The first comes soon, then one a day.</summary>
    private static IEnumerable<CrewStay> Visits(Turn turn, long id, Crew crew)
    {
        if (crew.IsForPlayers)
            yield break;
        var ashore = PeopleAshore(turn);
        for (var i = 0; i < Math.Min(MostVisitorsOnce, ashore.Length); i++)
        {
            var (who, from) = (ashore[(int)((Chance.Of(id) % ashore.Length + i) % ashore.Length)], crew.FoundedAt + FirstVisit + i * Day);
            // Visitors above today's limit have left, but their work still counts.
            var until = i < MostVisitors ? 0 : crew.FewVisitorsSince;
            if (
                from <= turn.Now
                && (until == 0 || from < until)
                && !crew.Refused.Contains(who)
                && !crew.Stays.Exists(stay => stay.Who == who)
            )
                yield return new CrewStay(who, from, until);
        }
    }

    /// <summary>The last places are for players: visitors who are aboard stay, and no others come.</summary>
    public static void KeepPlacesForPlayers(Turn turn, long id)
    {
        if (id > 0 && Find(turn, id) is { } crew && PlayersOf(turn, id).Count >= Most(turn) - MostVisitors)
            (crew.Stays, crew.IsForPlayers) = (StaysOf(turn, id), true);
    }

    /// <summary>Called when a player leaves: if there is room for made-up members again, they come from now on.</summary>
    public static void LetVisitorsReturn(Turn turn, long id)
    {
        if (id > 0 && Find(turn, id) is { IsForPlayers: true } crew && PlayersOf(turn, id).Count <= Most(turn) - MostVisitors)
            (crew.OpenSince, crew.IsForPlayers) = (turn.Now, false);
    }

    // What they have done

    /// <summary>What a member of the crew has made for it. Made-up mates begin on the day on which they come.</summary>
    public static CrewPoints PointsOf(Turn turn, long member, long crew, int season)
    {
        if (member < 0)
            return StaysOf(turn, crew).Find(stay => stay.Who == member && stay.Until == 0) is { } stay
                ? PointsOf(turn, stay, season)
                : default;
        return turn.Game.Find(member).CrewLife.WorkIn(season).FirstOrDefault(work => work.Crew == crew) is { } own
            ? CrewPoints.Of(own)
            : default;
    }

    /// <summary>Each member has their own pace, and another one every week.</summary>
    private static CrewPoints PointsOf(Turn turn, CrewStay stay, int season)
    {
        var end = Math.Min(turn.Now, Math.Min(CrewWeek.End(season), stay.Until == 0 ? long.MaxValue : stay.Until));
        var time = Math.Max(0, end - Math.Max(CrewWeek.Begin(season), stay.From));
        long Earned(int kind) => PaceOf(stay.Who, season, kind) * time / Day;
        // Enough for the missions about certain things, also in small crews.
        long Met(int kind, int most) => (2 + Chance.Of(stay.Who, season, kind) % most) * time / Day;
        return new(Earned(1), Earned(2), Earned(3), Stages: Met(4, 3), Things: Met(5, 6));
    }

    private static long PaceOf(long who, int season, int kind) => 10 + Chance.Of(who, season, kind) % 80;

    /// <summary>
    /// The points of all crews in a season, from the members of that time. An ended race also counts for crews that have ended since.
    /// </summary>
    public static Dictionary<long, CrewPoints> Totals(Turn turn, int season)
    {
        CrewSeason[] done = [.. Sailors(turn).SelectMany(uid => turn.Game.Find(uid).CrewLife.WorkIn(season))];
        var isOver = season < CrewWeek.Of(turn.Now);
        var raced = isOver ? done.Select(static work => work.Crew).Where(id => Find(turn, id) != null) : [];
        var totals = All(turn, since: isOver ? CrewWeek.End(season) : long.MaxValue)
            .Union(raced)
            .ToDictionary(
                static id => id,
                id => StaysOf(turn, id).Aggregate(default(CrewPoints), (all, stay) => all + PointsOf(turn, stay, season))
            );
        foreach (var work in done)
            if (totals.TryGetValue(work.Crew, out var sum))
                totals[work.Crew] = sum + CrewPoints.Of(work);
        return totals;
    }

    /// <summary>The same for rankings: the winner of an ended race has a little more.</summary>
    public static Dictionary<long, CrewPoints> Standings(Turn turn, int season)
    {
        var totals = Totals(turn, season);
        if (season >= CrewWeek.Of(turn.Now))
            return totals;
        var prize = turn.Master.guild_season.data.Find(row => row.id == season)?.win_reward_point ?? 0;
        var neighbours = Neighbours(turn, season).ToArray();
        return totals.ToDictionary(
            static crew => crew.Key,
            crew =>
                crew.Value.All
                > (HasRivalGivenUp(turn, crew.Key, season) ? 0 : totals.GetValueOrDefault(RivalOf(turn, crew.Key, season, neighbours)).All)
                    ? crew.Value with
                    {
                        Bonus = crew.Value.Bonus + prize,
                    }
                    : crew.Value
        );
    }

    /// <summary>A few times a year the rival gives up on Saturday. What crews still do counts in the rankings.</summary>
    public static bool HasRivalGivenUp(Turn turn, long id, int season) =>
        season >= firstToGiveUp && Chance.Of(id, season, 21) % 12 == 0 && turn.Now >= CrewWeek.Begin(season) + 5 * Day;

    /// <summary>All crews with points, the best first.</summary>
    public static List<(long Crew, long Points)> Ranking(Dictionary<long, CrewPoints> totals, int category) =>
        [
            .. totals
                .Select(total => (Crew: total.Key, Points: total.Value.In(category)))
                .Where(static place => place.Points > 0)
                .OrderByDescending(static place => place.Points)
                .ThenBy(static place => place.Crew),
        ];

    /// <summary>
    /// Another crew that makes as much as this one does without its players, or somewhat more, so that they decide the race. Never the
    /// rival of the week before or after, which may be known sooner. 0 when there is none.
    /// </summary>
    public static long RivalOf(Turn turn, long id, int season) => RivalOf(turn, id, season, Neighbours(turn, season));

    private static long RivalOf(Turn turn, long id, int season, IEnumerable<(long Id, Crew Crew, long Week)> neighbours)
    {
        var crew = Find(turn, id);
        if (crew == null)
            return 0;
        if (crew.Rivals.TryGetValue(season, out var known))
            return known;
        var target = WeekOf(turn, id, season) * (94 + Chance.Of(id, season) % 37) / 100;
        var rival = neighbours
            .Where(other =>
                other.Id != id
                && other.Id != crew.Rivals.GetValueOrDefault(season - 1)
                && other.Id != crew.Rivals.GetValueOrDefault(season + 1)
            )
            // Two with one emblem could not be told apart in the race.
            .OrderBy(other => IsSameEmblem(crew, other.Crew))
            .ThenBy(other => Math.Abs(other.Week - target))
            .Select(static other => other.Id)
            .FirstOrDefault();
        // Mates may come and go; the race stays the same. Other players see it when it's over, perhaps before any mate does.
        var week = CrewWeek.Of(turn.Now);
        var isFixed = season < week ? CrewWeek.End(season) > crew.FoundedAt : season == week && id == turn.Player.CrewLife.Crew;
        if (id > 0 && isFixed && season >= week - CrewSeasonRules.Kept)
            crew.Rivals[season] = rival;
        return rival;
    }

    /// <summary>All made-up crews. Looking them up takes long: do it once for a whole ranking.</summary>
    private static IEnumerable<(long Id, Crew Crew, long Week)> Neighbours(Turn turn, int season) =>
        Enumerable
            .Range(0, ResidentCrews(turn))
            .Select(static number => FirstOfResidents - number)
            .Select(id => (id, OfResidents(turn, id), WeekOf(turn, id, season)));

    private static bool IsSameEmblem(Crew one, Crew other) => (one.EmblemKind, one.Emblem) == (other.EmblemKind, other.Emblem);

    /// <summary>What the made-up members make in a whole week.</summary>
    private static long WeekOf(Turn turn, long id, int season) =>
        (id < 0 ? PeopleOf(turn, id) : ResidentsOf(turn, id)).Sum(who =>
            PaceOf(who, season, 1) + PaceOf(who, season, 2) + PaceOf(who, season, 3)
        );

    /// <summary>The players of all crews. Looks at each player once, where <see cref="PlayersOf"/> would do so for each crew.</summary>
    public static ILookup<long, long> Players(Turn turn) => Sailors(turn).ToLookup(uid => turn.Game.Find(uid).CrewLife.Crew);

    public static GuildBasicInfo CardOf(Turn turn, long id) => CardOf(turn, id, PlayersOf(turn, id));

    public static GuildBasicInfo CardOf(Turn turn, long id, IEnumerable<long> players)
    {
        var crew = Find(turn, id) ?? throw new Refusal(Status.CrewGone);
        var residents = ResidentsOf(turn, id);
        var count = players.Count() + residents.Count;
        var rank =
            (residents.Sum(static resident => Residents.RankOf(resident)) + players.Sum(uid => turn.Game.Find(uid).Versus.Rank))
            / Math.Max(1, count);
        var tier =
            turn.Master.guild_tier.data.Where(row => row.average_rank <= rank).MaxBy(static row => row.average_rank)?.tier_id
            ?? turn.Master.guild_common_setting.Number("guild_default_tier_id", 1);
        return new GuildBasicInfo(
            id,
            crew.Code,
            crew.Name,
            crew.EmblemKind,
            crew.Emblem,
            tier,
            crew.Policy,
            count,
            Most(turn),
            rank,
            crew.Entry,
            crew.Text,
            0,
            (byte)(crew.HasEnded ? 0 : 1)
        );
    }

    // The harbour's own crews. Neighbours in rank sail together, and some stay ashore.

    private static bool IsOfResidents(Turn turn, long id) => id <= FirstOfResidents && id > FirstOfResidents - ResidentCrews(turn);

    private static long[] People(Turn turn) => people.GetValue(turn.Master, _ => [.. Residents.All(turn)]);

    private static int ResidentCrews(Turn turn) => Math.Clamp(People(turn).Length / PlacesPerCrew, 1, MostResidentCrews);

    private static int SizeOf(long number) => FewestResidents + (int)(Chance.Of(number) % (PlacesPerCrew - FewestResidents + 1));

    private static IEnumerable<long> PeopleOf(Turn turn, long id)
    {
        var number = (int)(FirstOfResidents - id);
        return People(turn).Skip(number * PlacesPerCrew).Take(SizeOf(number));
    }

    private static long[] PeopleAshore(Turn turn) =>
        ashore.GetValue(
            turn.Master,
            _ => [.. People(turn).Where(static (_, place) => place % PlacesPerCrew >= SizeOf(place / PlacesPerCrew))]
        );

    private static Crew OfResidents(Turn turn, long id)
    {
        var number = (int)(FirstOfResidents - id);
        var fighters = turn.Collection().ToList();
        return new Crew
        {
            Name = names[number % names.Length],
            Code = $"HARB{number:0000}",
            EmblemKind = Fighter,
            Emblem = fighters.Count == 0 ? 0 : fighters[(int)(Chance.Of(number, 5) % fighters.Count)].character_id,
            Text = turn.IsJapanese ? words[number % words.Length].Japanese : words[number % words.Length].English,
            Policy = number % 4,
            Entry = number % 3 == 2 ? OnRequest : Open,
            Captain = PeopleOf(turn, id).FirstOrDefault(),
        };
    }
}

/// <summary>What one member, or a whole crew, has made in a season.</summary>
/// <param name="Stages">Not points, but victories on the stages that a mission names.</param>
/// <param name="Things">Things that a mission names.</param>
internal readonly record struct CrewPoints(long Battles, long Activity, long Finds, long Bonus = 0, long Stages = 0, long Things = 0)
{
    public long Earned => Battles + Activity + Finds;
    public long All => Earned + Bonus;

    public static CrewPoints Of(CrewSeason season) =>
        new(season.Battles, season.Activity, season.Finds, season.Bonus, season.Stages, season.Things);

    public static CrewPoints operator +(CrewPoints one, CrewPoints two) =>
        new(
            one.Battles + two.Battles,
            one.Activity + two.Activity,
            one.Finds + two.Finds,
            one.Bonus + two.Bonus,
            one.Stages + two.Stages,
            one.Things + two.Things
        );

    public long In(int category) =>
        category switch
        {
            1 => Battles,
            2 => Activity,
            3 => Finds,
            _ => All,
        };
}

/// <summary>Numbers that look like luck and are always the same for the same things.</summary>
internal static class Chance
{
    public static long Of(params ReadOnlySpan<long> things)
    {
        var mix = 0x9E3779B97F4A7C15UL;
        foreach (var thing in things)
        {
            mix = (mix ^ (ulong)thing) * 0xBF58476D1CE4E5B9UL;
            mix = (mix ^ mix >> 27) * 0x94D049BB133111EBUL;
            mix ^= mix >> 31;
        }
        return (long)(mix >> 1);
    }
}
