/*
 * Answers the client's requests about the weekly crew race: rankings, past podiums, match history,
 * tier, prize lists and the payout of finished weeks. Points, rivals and cards come from
 * CrewStore, prizes from CrewPrizes. PlaceOf finds a crew in the standings, MatchOf judges it
 * against its rival, and Records turns a ranking into rows. Places rest on Standings, which add
 * the winner's prize once a week is over, while matches rest on Totals without that prize. The
 * class keeps no state, but a payout marks the season on the player, and looking up a rival may
 * store it on the crew.
 */
using Vortan.Api;
using Vortan.Rules;

namespace Vortan.Backend.Rules;

/// <summary>The weekly race: places, the rival, what has been, and what it pays.</summary>
internal static class CrewSeasonRules
{
    /// <summary>Past seasons that pages show.</summary>
    private const int Remembered = 8;

    /// <summary>Past seasons whose work is kept. A result is told from the work of all mates, however late each of them comes.</summary>
    public const int Kept = 52;

    /// <summary>
    /// None stands for a missing place, band or season. AroundOwn is the RankingType that asks for
    /// the own crew's neighbours. PastTops can't usefully exceed Remembered, because Past yields no
    /// more seasons than that.
    /// </summary>
    private const int RankPage = 20,
        None = -1,
        AroundOwn = 1,
        PastTops = 4,
        Podium = 3,
        Bands = 10,
        PrizePage = 30;
    /// <summary>
    /// Match results as the client receives them, except IsCounted, which is a flag on podium rows.
    /// NoMatch also tells the history to leave a week out.
    /// </summary>
    private const byte Lost = 0,
        Won = 1,
        Draw = 2,
        WonByDefault = 3,
        NoMatch = 99,
        IsCounted = 1;

    private static void Answer(GetGuildRankingRequest request, GetGuildRankingResponse answer, Turn turn)
    {
        var (crew, season) = (OwnCrew(turn), CrewWeek.Of(turn.Now));
        // The week is still running, so these are plain totals without a winner's prize. They are
        // worked out once and ranked four times below, as each calculation goes through all
        // players.
        var standings = CrewStore.Standings(turn, season);
        var (card, points) = (CrewStore.CardOf(turn, crew), standings.GetValueOrDefault(crew));
        (answer.GuildId, answer.GuildName, answer.IconCategory, answer.IconId) = (crew, card.GuildName, card.IconCategory, card.IconId);
        (answer.TierId, answer.AverageRank, answer.SeasonId) = (card.TierId, card.AverageRank, season);
        (answer.PointOverall, answer.PointBonus) = (points.All, points.Bonus);
        (answer.PointBattle, answer.PointActive, answer.PointCollector) = (points.Battles, points.Activity, points.Finds);
        (answer.RankingOverall, answer.RankIdOverall) = PlaceOf(standings, crew, 0);
        (answer.RankingBattle, answer.RankIdBattle) = PlaceOf(standings, crew, 1);
        (answer.RankingActive, answer.RankIdActive) = PlaceOf(standings, crew, 2);
        (answer.RankingCollector, answer.RankIdCollector) = PlaceOf(standings, crew, 3);
    }

    private static void Answer(GetGuildCategoryRankingRequest request, GetGuildCategoryRankingResponse answer, Turn turn)
    {
        // A negative season means the running one.
        var season = request.SeasonId < 0 ? CrewWeek.Of(turn.Now) : request.SeasonId;
        var ranking = CrewStore.Ranking(CrewStore.Standings(turn, season), request.RankingCategory);
        (answer.PageSize, answer.PrevSeasonId) = (RankPage, season - 1);
        // Rows are made only when the list is built at the end, so a page around the own crew
        // makes no cards for the others.
        var records = Records(turn, ranking);
        if (request.RankingType == AroundOwn)
        {
            // Crews without points in this category are not in the ranking. A player without a
            // crew has number 0, which is not there either, and gets the same refusal.
            var own = ranking.FindIndex(place => place.Crew == turn.Player.CrewLife.Crew);
            Refusal.Unless(own >= 0, Status.CrewUnranked);
            // Near the top there are fewer crews above, so the count shrinks with them. If Around
            // were 5, index 2 would skip nothing and take 2 + 1 + 5 = 8 rows; index 10 would skip
            // 5 and take 11. The rows were numbered before the cut and keep their true places.
            records = records.Skip(own - Ladder.Around).Take(Math.Min(own, Ladder.Around) + 1 + Ladder.Around);
        }
        answer.GuildRankingRecordInfoList = [.. records];
    }

    /// <summary>Who stood on the podium in the last seasons.</summary>
    private static void Answer(GetGuildRankingPastTopRequest request, GetGuildRankingPastTopResponse answer, Turn turn) =>
        answer.GuildRankingPastTopInfoList = [
            .. Past(turn)
                .Take(PastTops)
                .Select(season => new GuildRankingPastTopInfo(
                    season,
                    [.. Records(turn, CrewStore.Ranking(CrewStore.Standings(turn, season), request.RankingCategory)).Take(Podium)],
                    IsCounted
                )),
        ];

    private static void Answer(GetGuildBattleHistoryRequest request, GetGuildBattleHistoryResponse answer, Turn turn)
    {
        var crew = OwnCrew(turn);
        // Newest first, for the crew the player is in now. Weeks that ended before its founding
        // are left out.
        foreach (var season in Past(turn).Where(season => CrewWeek.End(season) > CrewStore.Find(turn, crew)!.FoundedAt))
        {
            var match = MatchOf(turn, crew, season);
            // Without a rival the number is 0, and CardOf would refuse the whole request.
            if (match.Result == NoMatch)
                continue;
            var rival = CrewStore.CardOf(turn, match.Rival);
            answer.GuildBattleHistoryList.Add(
                new GuildBattleHistoryInfo(
                    season,
                    match.Rival,
                    rival.GuildName,
                    rival.IconCategory,
                    rival.IconId,
                    rival.TierId,
                    match.Theirs,
                    match.Own,
                    match.Result
                )
            );
        }
    }

    private static void Answer(GetGuildTierRequest request, GetGuildTierResponse answer, Turn turn)
    {
        var crew = OwnCrew(turn);
        // A week without a place stays in the list as a pair of -1, so both lists keep four
        // entries. In week 12, places 3, none, 7 and 1 give seasons 11, -1, 9, 8 and rankings 3,
        // -1, 7, 1.
        var places = Past(turn)
            .Take(4)
            .Select(season => (Season: season, PlaceOf(CrewStore.Standings(turn, season), crew, 0).Place))
            .Select(static past => past.Place > 0 ? past : (None, None))
            .ToArray();
        answer.AverageRank = CrewStore.CardOf(turn, crew).AverageRank;
        (answer.SeasonIds, answer.Rankings) = (
            [.. places.Select(static past => past.Item1)],
            [.. places.Select(static past => past.Item2)]
        );
    }

    private static void Answer(GetGuildSeasonRewardListRequest request, GetGuildSeasonRewardListResponse answer, Turn turn)
    {
        answer.PageSize = PrizePage;
        answer.GuildSeasonRewardList =
        [
            .. CrewPrizes.All.Select(static prize => new GuildSeasonReward(prize.Type, prize.SubType, prize.Start, prize.End, prize.Item)),
        ];
    }

    private static void Answer(GetGuildSeasonMissionRewardListRequest request, GetGuildSeasonMissionRewardListResponse answer, Turn turn)
    {
        // One row for each item: a mission with two items appears twice, one with none not at all.
        answer.GuildSeasonMissionRewardList =
        [
            .. turn.Master.guild_mission.data.SelectMany(static mission =>
                CrewPrizes.OfMission(mission).Select(item => new GuildSeasonMissionReward(mission.mission_id, item))
            ),
        ];
    }

    /// <summary>Pays the oldest season that the player has not heard of. Others wait for the next visit.</summary>
    private static void Answer(ReceiveGuildRewardRequest request, ReceiveGuildRewardResponse answer, Turn turn)
    {
        var season = Untold(turn) ?? throw new Refusal(Status.NotFound);
        // The crew of that season, which may not be the one the player is in now.
        var own = turn.Player.CrewLife.Seasons[season];
        // Untold passes over marked seasons, so this one is paid once and the next call finds the
        // following one.
        own.HasResult = true;
        var (match, standings) = (MatchOf(turn, own.Crew, season), CrewStore.Standings(turn, season));
        (answer.CompletionAggregateSeasonId, answer.GuildName) = (season, CrewStore.Find(turn, own.Crew)!.Name);
        (answer.RivalGuildName, answer.MatchResult) = (CrewStore.Find(turn, match.Rival)?.Name ?? "", match.Result);
        (answer.GuildPointAll, answer.RivalGuildPointAll, answer.ContributePoint) = (
            match.Own,
            match.Theirs,
            (int)turn.Player.CrewLife.WorkIn(season).Sum(static work => CrewPoints.Of(work).All)
        );

        int Place(int category) => PlaceOf(standings, own.Crew, category).Place;
        // Gives the prizes at once, so each kind must be called only once. What is reached is a
        // place, or -1 for none, except for contributions, where it is points.
        List<RewardResult> Pay(short type, short subType, long reached) => turn.Give(CrewPrizes.For(type, subType, reached));
        (answer.TotalRanking, answer.BattleCategoryRanking) = (Place(0), Place(1));
        (answer.ActiveCategoryRanking, answer.CollectorCategoryRanking) = (Place(2), Place(3));
        answer.TotalRankingRewards.Rewards =
        [
            .. Pay(CrewPrizes.ForPlace, CrewPrizes.Itself, answer.TotalRanking),
            .. Pay(CrewPrizes.ForPlace, CrewPrizes.Extra, answer.TotalRanking),
        ];
        // The numbers 1, 2 and 3 are the categories of CrewPoints.In: battles, activity, finds.
        answer.BattleCategoryRankingRewards.Rewards = Pay(CrewPrizes.ForCategory, 1, answer.BattleCategoryRanking);
        answer.ActiveCategoryRankingRewards.Rewards = Pay(CrewPrizes.ForCategory, 2, answer.ActiveCategoryRanking);
        answer.CollectorCategoryRankingRewards.Rewards = Pay(CrewPrizes.ForCategory, 3, answer.CollectorCategoryRanking);
        // Counts the player's work of that week for all crews, not only for the one whose places
        // are told.
        answer.ContributeRewards.Rewards = Pay(CrewPrizes.ForPoints, CrewPrizes.Itself, answer.ContributePoint);
        if (match.Result is Won or WonByDefault)
            answer.RankingMatchRewards.Rewards.Add(turn.Give(CrewPrizes.Win));
    }

    /// <summary>The oldest finished season whose result the player has not received.</summary>
    public static int? Untold(Turn turn) =>
        turn
            .Player.CrewLife.Seasons.Where(own =>
                own.Key < CrewWeek.Of(turn.Now)
                && own.Value is { HasResult: false, Crew: not 0 }
                && CrewStore.Find(turn, own.Value.Crew) is { } crew
                // Founding a crew and leaving it at once is no race.
                && (!crew.HasEnded || turn.Player.CrewLife.WorkIn(own.Key).Any(static work => CrewPoints.Of(work).All > 0))
            )
            .Select(static own => (int?)own.Key)
            .Min();

    /// <summary>A crew's place and the tenth of all crews to which it belongs; -1 for none.</summary>
    public static (int Place, int Band) PlaceOf(Dictionary<long, CrewPoints> standings, long crew, int category)
    {
        var ranking = CrewStore.Ranking(standings, category);
        // A crew that is not found gives -1 + 1 = 0. The return below then comes before the
        // division, which would fail on an empty ranking.
        var place = ranking.FindIndex(place => place.Crew == crew) + 1;
        // The tenth is rounded up and then reversed, so the best is 10. Of 25 crews, place 1 gives
        // (10 + 24) / 25 = 1 and band 10, place 3 gives band 9, and place 25 gives band 1.
        return place == 0 ? (None, None) : (place, Bands + 1 - Math.Clamp((place * Bands + ranking.Count - 1) / ranking.Count, 1, Bands));
    }

    /// <summary>
    /// Compares a crew with its rival, also while the week is running. If the rival has given up,
    /// its points no longer matter: any points of one's own win by default, and none make a draw.
    /// </summary>
    private static (long Rival, long Own, long Theirs, byte Result) MatchOf(Turn turn, long crew, int season)
    {
        var (rival, totals) = (CrewStore.RivalOf(turn, crew, season), CrewStore.Totals(turn, season));
        var (own, theirs) = (totals.GetValueOrDefault(crew).All, totals.GetValueOrDefault(rival).All);
        return (
            rival,
            own,
            theirs,
            rival == 0 ? NoMatch
            : CrewStore.HasRivalGivenUp(turn, crew, season)
                ? own > 0 ? WonByDefault
                    : Draw
            : own > theirs ? Won
            : own < theirs ? Lost
            : Draw
        );
    }

    /// <summary>
    /// Finished weeks only, newest first: in week 20 these are 19 down to 12. Callers rely on this
    /// order when they take the first few.
    /// </summary>
    private static IEnumerable<int> Past(Turn turn) => Enumerable.Range(1, Remembered).Select(back => CrewWeek.Of(turn.Now) - back);

    private static IEnumerable<GuildRankingRecordInfo> Records(Turn turn, List<(long Crew, long Points)> ranking)
    {
        // Looked up once for all rows. Crews without players get an empty group, not an error.
        var players = CrewStore.Players(turn);
        return ranking.Select(
            (place, index) =>
            {
                // The card shows the crew as it is today, even in a past season's ranking; only
                // place and points belong to that season.
                var card = CrewStore.CardOf(turn, place.Crew, players[place.Crew]);
                return new GuildRankingRecordInfo(
                    card.GuildId,
                    card.GuildName,
                    card.IconCategory,
                    card.IconId,
                    card.TierId,
                    index + 1,
                    place.Points
                );
            }
        );
    }

    /// <summary>
    /// The player's present crew, where 0 means none and refuses the request.
    /// </summary>
    private static long OwnCrew(Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Crew != 0, Status.NoCrew);
        return turn.Player.CrewLife.Crew;
    }
}
