/*
 * Ranks players and residents together by their rating points in a season. Of builds the whole
 * sorted list, and the rest cut their part from it: the top, the places around the player, a
 * single place, or the fighters in the teams of the best residents. Cards of other players are
 * kept for a while in Game.Recent, while the asking player's card is made anew each time. A season
 * without master data gives an empty list.
 */
using Vortan.Api;
using Vortan.Backend.Players;

namespace Vortan.Backend.Rules;

/// <summary>Rankings of this season and earlier ones: all players, with residents in between.</summary>
internal static class Ladder
{
    /// <summary>
    /// PerPage is only told to the client, as the top rankings send the whole list; it also limits
    /// how many residents Favourites looks at.
    /// </summary>
    private const int PerPage = 30,
        TopOfOldSeasons = 3,
        MostFavourites = 3;
    private const short Counted = 1;

    /// <summary>Places that are shown ahead of the player's own, and behind it.</summary>
    public const int Around = 7;

    private static void Answer(GetTopRankingRequest request, GetTopRankingResponse answer, Turn turn)
    {
        answer.RankingUserList = Of(turn, CurrentSeason(turn));
        (answer.PageSize, answer.AggregateStatus) = (PerPage, Counted);
    }

    private static void Answer(GetPrevTopRankingRequest request, GetPrevTopRankingResponse answer, Turn turn)
    {
        // The season before is the one whose id is one lower.
        answer.RankingUserList = Of(turn, CurrentSeason(turn) - 1);
        (answer.PageSize, answer.AggregateStatus) = (PerPage, Counted);
    }

    private static void Answer(GetPlayerRankingRequest request, GetPlayerRankingResponse answer, Turn turn) =>
        answer.RankingUserList = AroundPlayer(turn, CurrentSeason(turn));

    private static void Answer(GetPrevPlayerRankingRequest request, GetPrevPlayerRankingResponse answer, Turn turn) =>
        answer.RankingUserList = AroundPlayer(turn, CurrentSeason(turn) - 1);

    private static void Answer(GetOldRankingRequest request, GetOldRankingResponse answer, Turn turn)
    {
        // The running season and later ones are refused; their standings are not final.
        Refusal.Unless(request.SeasonId < CurrentSeason(turn), Status.NotFound);
        var all = Of(turn, request.SeasonId);
        answer.RankingUserList = [.. all.Take(TopOfOldSeasons)];
        // Who is not in the list still gets their card, with place 0.
        answer.PlayerRankingInfo =
            all.Find(line => line.UserInfo.UserId == turn.Player.Uid) ?? new UserRankingInfo(turn.CardOf(turn.Player.Uid)!, 0);
        answer.AggregateStatus = Counted;
    }

    private static void Answer(GetPrevSeasonRewardRequest request, GetPrevSeasonRewardResponse answer, Turn turn)
    {
        answer.PrevSeasonReward = Seasons.Table(Seasons.RankLadder);
        answer.PrevSeasonRankingReward = Seasons.Table(Seasons.RankingLadder);
        answer.AggregateStatus = Counted;
    }

    /// <returns>0: the player did not take part.</returns>
    public static int PlaceOf(Turn turn, int season) =>
        Of(turn, season).Find(line => line.UserInfo.UserId == turn.Player.Uid)?.Ranking ?? 0;

    /// <summary>The fighters most used by the best players of this season.</summary>
    /// <param name="winds">Only fighters of these; all when there are none.</param>
    public static List<int> Favourites(Turn turn, int[]? winds) =>
        [
            .. Of(turn, CurrentSeason(turn))
                .Select(line => line.UserInfo.UserId)
                .Where(uid => uid < 0)
                .Take(PerPage)
                .SelectMany(uid => Residents.TeamOf(turn, uid))
                .Where(member =>
                    winds is null or []
                    || winds.Contains(turn.Master.character_property_master.GetData((int)member.CharacterId)?.character_attribute_id ?? -1)
                )
                .CountBy(member => (int)member.CharacterId)
                .OrderByDescending(fighter => fighter.Value)
                .ThenBy(fighter => fighter.Key)
                .Take(MostFavourites)
                .Select(fighter => fighter.Key),
        ];

    /// <summary>
    /// 0 when no season is running.
    /// </summary>
    private static int CurrentSeason(Turn turn) => Seasons.Now(turn)?.season_id ?? 0;

    private static List<UserRankingInfo> Of(Turn turn, int season)
    {
        if (turn.Master.rating_battle_season.GetData(season) == null)
            return [];
        // Only the player's own line is always new. The first look after a season's end reads all again, because it decides about prizes.
        var others = turn.Game.Recent.Get(
            (nameof(Ladder), season, CurrentSeason(turn)),
            turn.Now,
            () =>
                turn.Game.Owners(nameof(Versus), nameof(Versus.Points)).Select(uid => Card(turn, uid, season)).OfType<UserInfo>().ToArray()
        );
        // The kept cards may include an older one of this player, which is dropped so that the
        // player does not appear twice. OfType removes the new card if it is null, as it is for
        // who has no points.
        var players = others.Where(card => card.UserId != turn.Player.Uid).Append(Card(turn, turn.Player.Uid, season)).OfType<UserInfo>();
        // Nobody shares a place: equal points are ordered by the higher user id. Players 12 and 9
        // and resident -3, all with 1500 points, get places 1, 2 and 3 if nobody is ahead, so
        // residents stand behind players with the same points.
        return
        [
            .. Residents
                .All(turn)
                .Select(id => Residents.CardOf(turn, id, season, turn.Now))
                .Concat(players)
                .OrderByDescending(card => card.RatingPoint)
                .ThenByDescending(card => card.UserId)
                .Select((card, place) => new UserRankingInfo(card, place + 1)),
        ];
    }

    /// <summary>Null for who has fought nothing in that season.</summary>
    private static UserInfo? Card(Turn turn, long uid, int season)
    {
        // The season a player last fought in lies in Versus itself, earlier ones in Past. A season
        // found in neither gives 0 points and therefore no card.
        var versus = turn.Game.Find(uid).Versus;
        var (points, rank) =
            versus.Season == season ? (versus.RankingPoints, versus.Rank)
            : versus.Past.Find(past => past.Season == season) is { } past ? (past.Points, past.Rank)
            : (0, (short)0);
        if (points == 0 || turn.CardOf(uid) is not { } card)
            return null;
        (card.RatingPoint, card.PlayerRank) = (points, rank);
        // Points and rank on the card are now those of the season asked for, which may differ from
        // the player's present ones.
        return card;
    }

    private static List<UserRankingInfo> AroundPlayer(Turn turn, int season)
    {
        var all = Of(turn, season);
        var own = all.FindIndex(line => line.UserInfo.UserId == turn.Player.Uid);
        // With the player at index 20, 13 lines are skipped and 15 taken: places 14 to 28, seven
        // on either side of place 21. Near the top the start stays at 0, so index 2 gives places 1
        // to 15, with more of them behind the player. Near the end the list is shorter. A player
        // who is not ranked gets an empty list.
        return own < 0 ? [] : [.. all.Skip(Math.Max(0, own - Around)).Take(2 * Around + 1)];
    }
}
