using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Points, ranks and the weeks in which they count. The tables tell dates and borders.</summary>
internal static class Seasons
{
    /// <summary>A new season lowers everyone by one band of ranks.</summary>
    private const int RanksPerBand = 10;
    private const long ShownAgain = 60_000;

    public static readonly (short Min, short Max, int Prisms, int Coins)[] RankLadder =
    [
        (1, 9, 10, 5_000),
        (10, 19, 30, 10_000),
        (20, 29, 60, 20_000),
        (30, 39, 100, 40_000),
        (40, 49, 160, 70_000),
        (50, 50, 250, 120_000),
    ];

    public static readonly (short Min, short Max, int Prisms, int Coins)[] RankingLadder =
    [
        (1, 1, 300, 0),
        (2, 3, 200, 0),
        (4, 10, 120, 0),
        (11, 50, 60, 0),
        (51, 100, 30, 0),
    ];

    /// <summary>Limits of strength by rank, in some seasons.</summary>
    private static readonly (int Min, int Max, int Level)[] limits = [(1, 19, 300), (20, 50, 600)];
    private const int SeasonsBetweenLimits = 3,
        None = -1;

    /// <summary>In every second season with limits, all ranks fight with the same fighters. Two bands would make unequal players meet.</summary>
    private const int SameLevel = 600,
        SameClass = 5,
        SameStars = 7;

    public static List<BattleLimit> Limits(rating_battle_season.Data season)
    {
        var (begin, end) = (Dates.Begin(season.begin_date), Dates.End(season.end_date));
        return (season.season_id % (2 * SeasonsBetweenLimits)) switch
        {
            1 => [new(SameLevel, SameClass, begin, end, 1, limits[^1].Max, SameStars, 1)],
            1 + SeasonsBetweenLimits =>
            [
                .. limits.Select(band => new BattleLimit(band.Level, None, begin, end, band.Min, band.Max, None, 0)),
            ],
            _ => [],
        };
    }

    /// <summary>With what players of a rank fight now; null when every fighter counts as raised.</summary>
    public static BattleLimit? LimitOf(Turn turn, int rank) =>
        Now(turn) is { } season ? Limits(season).Find(band => band.Battle_rank_lower <= rank && rank <= band.Battle_rank_upper) : null;

    public static rating_battle_season.Data? Now(Turn turn) => At(turn, turn.Now);

    public static rating_battle_season.Data? At(Turn turn, long time) =>
        turn.Master.rating_battle_season.data.Find(season => Dates.Begin(season.begin_date) <= time && time < Dates.End(season.end_date));

    public static int PointsFor(Turn turn, int rank) =>
        turn.Master.rating_battle_rank.GetData(rank)?.rank_up_point ?? Highest(turn)?.rank_up_point ?? 0;

    /// <summary>A rank is held a little longer than it takes to reach it.</summary>
    public static short RankFor(Turn turn, int points, short before)
    {
        var reached = turn
            .Master.rating_battle_rank.data.Where(row => row.rank_up_point <= points)
            .Select(row => row.battle_rank)
            .DefaultIfEmpty(1)
            .Max();
        var held = turn
            .Master.rating_battle_rank.data.Where(row => row.rank_down_point <= points)
            .Select(row => row.battle_rank)
            .DefaultIfEmpty(1)
            .Max();
        return (short)Math.Max(1, Math.Clamp((int)before, reached, Math.Max(reached, held)));
    }

    public static List<SeasonReward> Table((short Min, short Max, int Prisms, int Coins)[] ladder) =>
        [.. ladder.Select(step => new SeasonReward(step.Min, step.Max, Items(step)))];

    /// <summary>
    /// Closes the player's last season when a new one runs. What it brought is given at once, and told as long as an answer may
    /// have got lost.
    /// </summary>
    /// <returns>A new season begins for the player.</returns>
    public static bool Turn(Turn turn)
    {
        var versus = turn.Player.Versus;
        if (versus.News is { ShownAt: not 0 } old && turn.Now - old.ShownAt > ShownAgain)
            versus.News = null;
        if (Now(turn) is not { } season || versus.Season == season.season_id)
            return versus.News != null;
        // A season comes again after the clock was ahead once: it is paid only once.
        if (versus.Season != 0 && season.season_id > versus.Season && !versus.Past.Exists(past => past.Season == versus.Season))
        {
            var place = Ladder.PlaceOf(turn, versus.Season);
            versus.Past.Add(
                new PastSeason
                {
                    Season = versus.Season,
                    Points = versus.RankingPoints,
                    Rank = versus.Rank,
                    Ranking = place,
                }
            );
            versus.News = new SeasonNews
            {
                Season = versus.Season,
                RankRewards = turn.Give(Step(RankLadder, versus.Rank)),
                RankingRewards = turn.Give(Step(RankingLadder, place)),
            };
            versus.Rank = versus.ToldRank = (short)Math.Max(1, versus.Rank - RanksPerBand);
            (versus.Points, versus.IsIdle) = (PointsFor(turn, versus.Rank), true);
            versus.News.HeadStart = (short)(versus.Rank - 1);
            versus.News.HeadStartRewards = turn.Give(Step(RankLadder, versus.News.HeadStart));
            versus.Streak = 0;
        }
        versus.Season = season.season_id;
        return true;
    }

    /// <summary>The client doesn't know yet that a new season runs, and would send fighters above its limits.</summary>
    public static bool IsUntold(Turn turn) =>
        turn.Player.Versus is var versus
        && (versus.News is { ShownAt: 0 } || versus.Season != 0 && Now(turn) is { } season && season.season_id != versus.Season);

    private static IEnumerable<Item> Step((short Min, short Max, int Prisms, int Coins)[] ladder, int place) =>
        ladder.Where(step => step.Min <= place && place <= step.Max).SelectMany(Items);

    private static List<Item> Items((short Min, short Max, int Prisms, int Coins) step)
    {
        var items = new List<Item> { new((short)Category.STONE, 0, step.Prisms) };
        if (step.Coins > 0)
            items.Add(new((short)Category.QUIB, 0, step.Coins));
        return items;
    }

    private static rating_battle_rank.Data? Highest(Turn turn) => turn.Master.rating_battle_rank.data.MaxBy(row => row.battle_rank);
}
