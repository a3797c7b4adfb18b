/*
 * Takes a battle between players, or against a resident with a negative id, from opening to
 * result, and answers the requests around it. Open stores a fresh session key in the player's
 * Versus state, Begin adds opponent and teams, and Judge closes the battle and puts it into the
 * history; they must run in this order. The two sides report separately: each battle has a shared
 * id, by which ReportOf finds the opponent's entry, and the later report may rewrite the earlier
 * one. For ranked battles, Score then changes points, streak and rank, and RewardRanks pays for
 * ranks newly reached.
 */
using System.Security.Cryptography;
using System.Text;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>
/// Battles between players: opened here, fought elsewhere, judged here. A result counts for an open battle only, brings points by
/// these rules and no others, and is compared with what the opponent tells.
/// </summary>
internal static class VersusRules
{
    /// <summary>
    /// The numbers matter, not just the names: requests carry them as a byte that is cast to this
    /// type, and the history stores them as a short. Inserting or reordering members would change
    /// the meaning of stored battles.
    /// </summary>
    public enum Outcome : short
    {
        Lose,
        Win,
        Draw,
        Unjust,
        Surrendered,
    }

    /// <summary>
    /// Whole stands for 100 percent in rates, so 12,000 is a fifth more. Nobody is a key in
    /// ScarceWins beside the ids of opponents.
    /// </summary>
    private const int WinPoints = 100,
        DrawPoints = 20,
        LossPoints = -60,
        StreakPoints = 10,
        LongestStreak = 5,
        FirstRankThatLoses = 10,
        MostScarceWins = 3,
        Nobody = 0,
        TrendPercent = 20,
        Whole = 10_000;

    /// <summary>What a fighter in fashion brings. Those that bring points once add up to no more than one of them.</summary>
    private const short Points = 0,
        Things = 1,
        PointsOnce = 2;
    /// <summary>
    /// ReportOf searches the same trimmed history, so a report that has dropped out of the
    /// opponent's last 20 battles can no longer be compared. SharedIdLength counts hex digits: ten
    /// of them keep 40 bits of the hash.
    /// </summary>
    private const int MostBattles = 20,
        SharedIdLength = 10;

    /// <summary>Plausible limits of a battle, in milliseconds.</summary>
    private const long ShortestFall = 5_000,
        LongestBattle = 180_000,
        LatestContradiction = 86_400_000;
    private const long NoBan = -1;

    /// <summary>After leaving this many battles against people in a row, a player must rest. Residents don't count.</summary>
    private const int MostLeft = 3;
    /// <summary>
    /// Counted from the start of the latest battle that was left, not from the moment of leaving.
    /// </summary>
    private const long Rest = 30 * 60_000;
    private const short Counted = 1;

    private static void Answer(RatingTopInfoRequest request, RatingTopInfoResponse answer, Turn turn)
    {
        // Comes before the points and rank are read, so the answer shows them as they stand after
        // the turn of the season.
        var isNewSeason = Seasons.Turn(turn);
        var (versus, season) = (turn.Player.Versus, Seasons.Now(turn));
        // Stamped on the first showing and not overwritten later. The news itself is kept, so the
        // rewards below are told again on the next request.
        if (versus.News is { ShownAt: 0 } fresh)
            fresh.ShownAt = turn.Now;
        // CheckCharacterInfo takes the limits of an opponent's team from this remembered rank, not
        // from the present one, since the client builds its team by what it was last told.
        versus.ToldRank = versus.Rank;
        (answer.UnplayableTimeExpireAt, answer.AggregateStatus, answer.PrevAggregateStatus) = (
            turn.RestsUntil(OnlineBattleType.Rating),
            Counted,
            Counted
        );
        (answer.Rp, answer.Rank, answer.BestRp, answer.BestRank) = (versus.Points, versus.Rank, versus.BestPoints, versus.BestRank);
        (answer.SeasonReward, answer.SeasonRankingReward) = (Seasons.Table(Seasons.RankLadder), Seasons.Table(Seasons.RankingLadder));
        answer.GoodFightPointList = versus.PraisePoints;
        answer.BattleMessageFlag = Flag(versus.Messages.Count > 0 && versus.MessagesShownAt == 0);
        answer.TournamentInSessionFlag = Flag(CupRules.IsOn(turn));
        // Without a season the player's own points, rank and reward tables are still answered; the
        // season's fields keep their defaults.
        if (season == null)
            return;
        (answer.SeasonEnableFlag, answer.SeasonStartFlag) = (1, Flag(isNewSeason));
        (answer.SeasonId, answer.SeasonNameId) = ((short)season.season_id, (short)season.season_name_id);
        (answer.BeginDate, answer.EndDate) = (Dates.Begin(season.begin_date), Dates.End(season.end_date));
        answer.SeasonRanking = Ladder.PlaceOf(turn, season.season_id);
        answer.BattleLimit = Seasons.Limits(season);
        answer.TrendCharacter = Trends(turn);
        if (versus.Past.LastOrDefault() is { } last)
            (answer.PrevSeasonId, answer.PrevSeasonRanking, answer.PrevRank) = ((short)last.Season, last.Ranking, last.Rank);
        if (versus.News is { } news)
            (answer.PrevSeasonReward, answer.PrevSeasonRankingReward, answer.ExRankUpNum, answer.ExRankUpReward) = (
                turn.Again(news.RankRewards),
                turn.Again(news.RankingRewards),
                news.HeadStart,
                turn.Again(news.HeadStartRewards)
            );
    }

    private static void Answer(GetRatingBattleInfoRequest request, GetRatingBattleInfoResponse answer, Turn turn)
    {
        // Friend battles are opened by PlayFriendBattle instead, and a tournament battle is
        // refused here.
        Refusal.Unless(
            (OnlineBattleType)request.BattleType is OnlineBattleType.Casual or OnlineBattleType.Rating or OnlineBattleType.Dop,
            Status.InvalidParameter
        );
        Refusal.Unless(
            request.BattleType != (short)OnlineBattleType.Rating || turn.RestsUntil(OnlineBattleType.Rating) == NoBan,
            Status.HasToRest
        );
        Refusal.Unless(request.BattleType != (short)OnlineBattleType.Rating || !Seasons.IsUntold(turn));
        Seasons.Turn(turn);
        // Replaces a battle that is still open. The old session key then matches nothing, and the
        // abandoned battle leaves no entry in the history.
        answer.SessionInfo = turn.Open((OnlineBattleType)request.BattleType);
        (answer.Rp, answer.StreakNum) = (turn.Player.Versus.Points, turn.Player.Versus.Streak);
        // A single win is not yet shown as a streak.
        answer.StreakStatus = Flag(turn.Player.Versus.Streak > 1);
    }

    private static void Answer(PlayRatingBattleRequest request, PlayRatingBattleResponse answer, Turn turn)
    {
        // Also guarantees what Begin relies on: that a battle is open. The key must be that of the
        // latest opening.
        Refusal.Unless(turn.Player.Versus.Open is { } open && open.Key == request.SessionInfo.SessionKey.ToString(), Status.NotFound);
        answer.SharedBattleId = turn.Begin(
            request.EnemyUid,
            request.EnemyName.ToString(),
            request.BattleSeed,
            request.MyCharacterList,
            request.EnemyCharacterList
        );
    }

    private static void Answer(GetResultRatingBattleRequest request, GetResultRatingBattleResponse answer, Turn turn)
    {
        var (versus, claim) = (turn.Player.Versus, ClaimOf(request.BattleResult, request.Cheat));
        // Giving up against the computer that plays on for an opponent who left is like losing to it.
        if (claim == Outcome.Surrendered && request.Shift != 0)
            claim = Outcome.Lose;
        // Judge runs before anything is paid. It closes the battle, so a repeated report is
        // refused with NotFound and cannot be rewarded twice.
        var battle = turn.Judge(
            request.SessionInfo,
            claim,
            request.KoCharacterIdList,
            request.KoMyCharacterIdList,
            OnlineBattleType.Rating,
            OnlineBattleType.Casual,
            OnlineBattleType.Dop
        );
        // Must be set before Score, which reads it to spare a loss. The opponent's Score reads it
        // too, through ReportOf, if they report later.
        battle.IsShifted = request.Shift != 0;
        // The outcome is taken from the judged result, as Judge may have turned a claimed win into
        // a draw or a loss. It is a copy: when SettleLosses changes the stored result below,
        // points and coins still follow the first judgement.
        var (outcome, rankBefore) = ((Outcome)battle.Result, versus.Rank);
        var isRanked = battle.Battle.Type == (short)OnlineBattleType.Rating;
        // A second account could lose again and again.
        var isFullWin = isRanked && outcome == Outcome.Win && (battle.Battle.Enemy < 0 || turn.CountsToday(battle.Battle.Enemy));
        // Only fighters in fashion who were in the player's own team count, and only for a full
        // win: a ranked win against a resident, or one of the first three of the day against the
        // same person.
        TrendCharacter[] trends = isFullWin
            ? [.. Trends(turn).Where(trend => battle.Battle.Own.Exists(own => own.CharacterId == trend.CharacterId))]
            : [];
        if (outcome == Outcome.Win)
        {
            // A fighter of the kind Things adds its value to the two whistles of a win, so with a
            // value of 1 the win brings three.
            var goods = turn.RewardsOfWin(
                trends.Where(static trend => trend.TrendBonusType == Things).Sum(static trend => trend.TrendBonusValue)
            );
            var rate = isRanked ? turn.RankedRate(EventBuffs.EffectType.ITEM) : Whole;
            answer.RatingBattleBasicReward = turn.Give(goods.Select(item => Drops.AddBonus(item, rate, answer.RewardItemBonusInfo)));
        }
        // Leaving or giving up does not count for this mission; a surrender to the computer does,
        // as it was made a loss above.
        if (outcome == Outcome.Lose)
            turn.Count(MissionCondition.BattleLost);
        if (isRanked)
        {
            // The command goes on after this: the closed battle, its history entry and the
            // unchanged streak are stored, although the player gets a refusal.
            if (turn.IsUnfought(battle))
                turn.Closing = Status.BattleClosed;
            // Score must come before SettleLosses. A short loss already rewritten as a draw would
            // look unfought to Score and keep the streak.
            battle.Points = turn.Score(answer, outcome, battle, isFullWin, trends);
            turn.SettleLosses(battle);
            turn.Count(MissionCondition.RankedBattle);
            turn.Reach(MissionCondition.RankReached, versus.Rank);
        }

        (answer.AfterRate, answer.AfterRank, answer.RankDelta) = (versus.Points, versus.Rank, (short)(versus.Rank - rankBefore));
        (answer.TotalGainPoint, answer.StreakNum, answer.StreakStatus) = (battle.Points, versus.Streak, Flag(versus.Streak > 1));
        // Needs the rank that Score has just set. After other battles it pays nothing unless a
        // reached rank is still unrewarded.
        answer.FirstRankUpRewardList = turn.RewardRanks();
        // A result other than a win brings 500 coins only from five seconds after Begin, so that
        // breaking off at once earns nothing.
        var coins =
            outcome == Outcome.Win ? 3_000
            : turn.Now - battle.Battle.Start >= ShortestFall ? 500
            : 0;
        var all = isRanked && outcome == Outcome.Win ? EventBuffs.Apply(turn.RankedRate(EventBuffs.EffectType.QUIB), coins) : coins;
        // Given before the next line reads the holdings, so the client sees the balance with these
        // coins included.
        var code = turn.GiveCoins(all);
        answer.QuibGainInfo = new QuibGainInfo(code, turn.Player.Holdings.Coins, coins, all, 0);
        answer.CompletedMissionIdList = turn.CountUploaded(request.MissionUploadPageCnt);
        answer.UserOnlineBattleId = battle.Id;
    }

    private static void Answer(PlayFriendBattleRequest request, PlayFriendBattleResponse answer, Turn turn)
    {
        // Begin needs an open battle, and friends have no separate request for opening one, so
        // both steps happen in this command.
        answer.SessionInfo = turn.Open(OnlineBattleType.Friend);
        // Evaluated only when the list for Begin is built. An unknown fighter then refuses the
        // command; levels and ranks come from the stored fighters, while the client names just the
        // ids.
        var own = request.MyCharacterIdList.Select(id => turn.Player.Fighters.Find(id) ?? throw new Refusal(Status.InvalidParameter));
        turn.Begin(
            request.EnemyUid,
            turn.CardOf(request.EnemyUid)?.PlayerName.ToString() ?? "",
            request.BattleSeed,
            [
                .. own.Select(fighter => new CharacterInfoMinimum(
                    fighter.CharacterId,
                    0,
                    fighter.CharaLevel,
                    fighter.CharaRank,
                    fighter.CharaAwakenRank
                )),
            ],
            request.EnemyCharacterList
        );
    }

    private static void Answer(GetResultFriendBattleRequest request, GetResultFriendBattleResponse answer, Turn turn)
    {
        // The player's own fallen fighters are not reported for friend battles, so an empty list
        // is passed. Judge checks that the cast number is a defined outcome.
        turn.Judge(request.SessionInfo, (Outcome)request.BattleResult, request.KoCharacterIdList, [], OnlineBattleType.Friend);
        // Friends could fill each other's missions.
        turn.CountUploaded(0);
    }

    private static void Answer(GetFriendBattleInfoRequest request, GetFriendBattleInfoResponse answer, Turn turn)
    {
        var versus = turn.Player.Versus;
        (answer.Rp, answer.Rank, answer.BestRp, answer.BestRank, answer.GoodFightPointList) = (
            versus.Points,
            versus.Rank,
            versus.BestPoints,
            versus.BestRank,
            versus.PraisePoints
        );
    }

    private static void Answer(GetPlayerBattleStatusRequest request, GetPlayerBattleStatusResponse answer, Turn turn)
    {
        // Negative ids belong to residents, who have no stored player; name, rank and team are
        // asked from Residents.
        if (request.UserId < 0)
        {
            Refusal.Unless(Residents.Exists(turn, request.UserId), Status.NotFound);
            (answer.PlayerName, answer.PlayerRank) = (Residents.NameOf(request.UserId), Residents.RankOf(request.UserId));
            var resident = Residents.CardOf(turn, request.UserId, request.SeasonId, turn.Now);
            (answer.RatingPoint, answer.LastAccess) = (resident.RatingPoint, resident.LastAccess);
            answer.BattleCharacterList = Residents.DressedTeamOf(turn, request.UserId);
            return;
        }
        var card = turn.CardOf(request.UserId) ?? throw new Refusal(Status.NotFound);
        var player = turn.Game.Find(request.UserId);
        (answer.PlayerName, answer.PlayerRank, answer.RatingPoint, answer.LastAccess) = (
            card.PlayerName,
            card.PlayerRank,
            card.RatingPoint,
            card.LastAccess
        );
        // If the player has an entry for the requested past season, its rank and points replace
        // those of the card. Otherwise the present ones stay.
        if (player.Versus.Past.Find(past => past.Season == request.SeasonId) is { } season)
            (answer.PlayerRank, answer.RatingPoint) = (season.Rank, season.Points);
        var party = player.Parties.All.Find(party => party.PartyId == player.Parties.Main)?.PartyCharacters ?? [];
        // Places are numbered before missing fighters are dropped, so gaps remain: if the second
        // of three is missing, the others keep 0 and 2, and party[2] still yields the right
        // equipment. A piece that is not found is told as -1.
        answer.BattleCharacterList =
        [
            .. party
                .Select((member, place) => (Fighter: player.Fighters.Find(member.CharacterId), Place: place))
                .Where(member => member.Fighter != null)
                .Select(member => new BattleCharacterInfo(
                    member.Fighter!.CharacterId,
                    0,
                    member.Fighter.CharaLevel,
                    member.Fighter.CharaRank,
                    member.Fighter.CharaAwakenRank,
                    (byte)member.Place,
                    [.. party[member.Place].EquipmentInsIds.Select(piece => player.Equipment.Find(piece)?.EquipmentId ?? -1)]
                )),
        ];
    }

    /// <summary>Checks an opponent's team against what they own.</summary>
    private static void Answer(CheckCharacterInfoRequest request, CheckCharacterInfoResponse answer, Turn turn)
    {
        // Teams can be checked only between two players whom the matchmaker knows as opponents.
        Refusal.Unless(turn.Game.Matches.AreOpponents(turn.Player.Uid, request.OtherUserId), Status.NotFound);
        var other = turn.Game.Find(request.OtherUserId);
        var limit = Seasons.LimitOf(turn, other.Versus.ToldRank);
        // The flag is 1 when something does not fit. If the limit synchronises, level and rank
        // must equal its values exactly; otherwise they may not exceed what the player owns, nor
        // the level limit. With a real level of 80 and a limit of 60, 60 passes and 61 does not.
        // Without a limit only the owned values count.
        answer.CheckResult = Flag(
            !request.CharacterInfoList.TrueForAll(shown =>
                other.Fighters.Find(shown.CharacterId) is { } real
                && shown.CharaAwakenRank <= real.CharaAwakenRank
                && (
                    limit is { Sync_flag: not 0 }
                        ? (shown.CharaLevel, shown.CharaRank) == (limit.Level_limit, limit.Breakthrough_sync)
                        : shown.CharaLevel <= Math.Min(real.CharaLevel, limit?.Level_limit ?? int.MaxValue)
                            && shown.CharaRank <= real.CharaRank
                )
            )
        );
    }

    private static void Answer(AlertUserRequest request, AlertUserResponse answer, Turn turn)
    {
        // Tandem battles have no number; the last one is meant.
        var reported = turn.Player.Tandem.LastPartner;
        // A negative number means the last tandem partner; 0 and above must be found in the
        // player's own history.
        if (request.UserOnlineBattleId >= 0)
        {
            var battle = turn.FindBattle(request.UserOnlineBattleId);
            battle.IsReported = true;
            reported = battle.Battle.Enemy;
        }
        // 0 means that there has been no tandem partner, so there is nobody to report.
        Refusal.Unless(reported != 0, Status.NotFound);
        Log.Warning($"Player {turn.Player.Uid} reports {reported} for {string.Join(", ", request.AlertReasonIds)}");
    }

    private static void Answer(GetOnlineBattleHistoryRequest request, GetOnlineBattleHistoryResponse answer, Turn turn) =>
        answer.OnlineBattleHistoryList = [
            .. turn.Player.Versus.Battles.Select(fought =>
            {
                // Title and name can have different ages: the name was stored at Begin, while a
                // player's title is read from the present card. A resident's title follows from
                // the seed and so stays the same for this battle.
                var battle = fought.Battle;
                return new OnlineBattleHistory(
                    fought.Id,
                    Flag(fought.IsReported),
                    battle.Type,
                    fought.Result,
                    battle.EnemyName,
                    battle.Enemy,
                    battle.EnemyRank,
                    battle.Others.FirstOrDefault()?.CharacterId ?? -1,
                    battle.Enemy < 0 && battle.Type != (short)OnlineBattleType.Friend
                        ? ResidentNumbers.TitleOf(turn.Master, battle.Seed)
                        : turn.CardOf(battle.Enemy)?.TitleItemId ?? 0,
                    fought.Points,
                    battle.Start,
                    battle.SharedId,
                    battle.Own,
                    battle.Others,
                    fought.Message,
                    fought.Praise,
                    Flag(fought.IsMessageSent)
                );
            }),
        ];

    /// <summary>A battle that broke off without a result counts for no one: only the player who left has left.</summary>
    public static Outcome ClaimOf(byte result, byte cheat) =>
        cheat != 0 && (Outcome)result == Outcome.Surrendered ? Outcome.Draw : (Outcome)result;

    public static FoughtVersus FindBattle(this Turn turn, long id) =>
        turn.Player.Versus.Battles.Find(fought => fought.Id == id) ?? throw new Refusal(Status.NotFound);

    /// <returns>-1 when the player can fight.</returns>
    public static long RestsUntil(this Turn turn, OnlineBattleType kind)
    {
        // The history has the newest battle first, so these are the last three of this kind
        // against people. Battles against residents are passed over and do not break the row.
        FoughtVersus[] last =
        [
            .. turn.Player.Versus.Battles.Where(fought => fought.Battle.Type == (short)kind && fought.Battle.Enemy >= 0).Take(MostLeft),
        ];
        // Three left battles, the newest begun at 12:00, give 12:30; at 12:30 sharp the player may
        // fight again. The three stay in the history, so leaving the very next battle brings
        // another rest at once.
        return
            last.Length == MostLeft
            && Array.TrueForAll(last, static fought => fought.Result == (short)Outcome.Unjust)
            && last[0].Battle.Start + Rest is var end
            && end > turn.Now
            ? end
            : NoBan;
    }

    public static SessionInfo Open(this Turn turn, OnlineBattleType kind)
    {
        // The opponent is still unnamed: Begin and Judge recognise this state by an empty
        // SharedId.
        turn.Player.Versus.Open = new OpenVersus
        {
            Key = RandomNumberGenerator.GetHexString(30, true),
            Type = (short)kind,
            Start = turn.Now,
        };
        return new SessionInfo(turn.Player.Versus.Open.Key);
    }

    /// <summary>Names the opponent of the open battle: a resident, or the player found by the matchmaker. The same one can be named again.</summary>
    /// <returns>A name of the battle that is the same for both players.</returns>
    public static string Begin(
        this Turn turn,
        long enemy,
        string name,
        long seed,
        List<CharacterInfoMinimum> own,
        List<CharacterInfoMinimum> others
    )
    {
        var open = turn.Player.Versus.Open!;
        // A repeated request gets the same name and does not restart the clock, on which the
        // shortest durations in Judge depend.
        if (open.SharedId != "" && open.Enemy == enemy && open.Seed == seed)
            return open.SharedId;
        // Once named, the opponent and seed are fixed until the battle is judged or another one is
        // opened.
        Refusal.Unless(open.SharedId == "" && own.Count is > 0 and <= 6 && others.Count is > 0 and <= 6, Status.InvalidParameter);
        Refusal.Unless(own.TrueForAll(fighter => turn.Player.Fighters.Find(fighter.CharacterId) != null), Status.InvalidParameter);
        var isFriend = open.Type == (short)OnlineBattleType.Friend;
        // Null means that the matchmaker knows of no such meeting. Residents need none and get 0.
        var met = enemy < 0 ? 0 : turn.Game.Matches.Begin(turn.Player.Uid, enemy, open.Key, isFriend);
        if (met == null && isFriend && turn.SharesRoomWith(enemy))
            met = turn.Now;
        // From here on met is not null, and the opponent is a resident who exists or a player who
        // was met.
        Refusal.Unless(met != null && (enemy >= 0 || Residents.Exists(turn, enemy)), Status.NotFound);
        Refusal.Unless(enemy >= 0 || Residents.IsTeamOf(turn, enemy, others), Status.InvalidParameter);
        (open.Enemy, open.EnemyRank, open.Seed, open.Start) = (
            enemy,
            enemy >= 0 ? turn.Game.Find(enemy).Versus.Rank
            // In ranked battles and in the Open Ring, clients show stand-ins with the player's own rank.
            : open.Type is (short)OnlineBattleType.Rating or (short)OnlineBattleType.Casual ? turn.Player.Versus.Rank
            : Residents.RankOf(enemy),
            seed,
            turn.Now
        );
        // The name in the opponent's profile wins over the one the client sent, which serves only
        // when the profile has none.
        open.EnemyName =
            enemy < 0 ? Residents.NameOf(enemy)
            : turn.Game.Find(enemy).Profile.Name is { Length: > 0 } known ? known
            : name;
        (open.Own, open.Others) = (own, others);
        if (enemy < 0)
            turn.Player.Friends.Met[enemy] = turn.Now;
        // Set before the shared id, which is made from it in battles against strangers: both sides
        // must hash the same number.
        open.MetAt = met!.Value;
        // Each side tells the seed as it likes. Only friends fight several times in one meeting.
        open.SharedId = SharedId(turn.Player.Uid, enemy, enemy < 0 || isFriend ? seed : open.MetAt);
        // The hash takes the lower id first, so players 7 and 3 both come to a name made from "3
        // 7" and the number.
        return open.SharedId;
    }

    /// <summary>Known also after the servers have restarted, when the matchmaker has forgotten who has met.</summary>
    private static bool SharesRoomWith(this Turn turn, long friend) =>
        turn.Player.Versus.Guest == friend || turn.Game.Exists(friend) && turn.Game.Find(friend).Versus.Guest == turn.Player.Uid;

    /// <summary>A name of a battle on which both players come.</summary>
    public static string SharedId(long one, long other, long seed) =>
        Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{Math.Min(one, other)} {Math.Max(one, other)} {seed}")))[
            ..SharedIdLength
        ];

    /// <summary>Closes the open battle and enters it into the history.</summary>
    public static FoughtVersus Judge(
        this Turn turn,
        SessionInfo session,
        Outcome claimed,
        List<int> beaten,
        List<int> lost,
        params ReadOnlySpan<OnlineBattleType> kinds
    )
    {
        var versus = turn.Player.Versus;
        // Refuses a battle whose opponent was never named, one that was already judged, a foreign
        // key, and a kind that the calling request does not handle.
        Refusal.Unless(
            versus.Open is { SharedId: not "" } open
                && open.Key == session.SessionKey.ToString()
                && kinds.Contains((OnlineBattleType)open.Type),
            Status.NotFound
        );
        // Read again because the compiler does not know that the pattern variable is set after the
        // call; the check above has proved that it is not null.
        var battle = versus.Open!;
        // A cast accepts undefined numbers, hence the test of the outcome. Fallen fighters must
        // belong to the teams named at Begin, as the checks below count them.
        Refusal.Unless(
            Enum.IsDefined(claimed)
                && beaten.TrueForAll(id => battle.Others.Exists(other => other.CharacterId == id))
                && lost.TrueForAll(id => battle.Own.Exists(own => own.CharacterId == id)),
            Status.InvalidParameter
        );
        // Residents have no machine that could contradict, and they do not give up: all of them must have fallen, or the time was up.
        var lasted = turn.Now - battle.Start;
        // A win against three residents' fighters needs all three beaten and at least 15 seconds.
        // After 180 seconds it counts whoever has fallen.
        Refusal.Unless(
            claimed != Outcome.Win
                || battle.Enemy >= 0
                || lasted >= LongestBattle
                || (battle.Others.TrueForAll(other => beaten.Contains(other.CharacterId)) && lasted >= ShortestFall * battle.Others.Count),
            Status.InvalidParameter
        );

        // An opponent may leave at once, but not before the two have chosen.
        if (claimed == Outcome.Win && battle.Enemy >= 0 && (lasted < ShortestFall * beaten.Count || turn.Now - battle.MetAt < ShortestFall))
            claimed = Outcome.Draw;

        // A player who only searches could be named as beaten. An honest winner's opponent may have left while choosing.
        if (claimed == Outcome.Win && battle.Enemy >= 0 && !turn.HasBegun(battle.Enemy, battle.SharedId) && !turn.CountsToday(Nobody))
            claimed = Outcome.Draw;

        // Compare may also change the opponent's stored result, points and wins while this entry
        // is being made. The id counts on even when old battles are dropped.
        var fought = new FoughtVersus
        {
            Id = ++versus.LastBattle,
            Result = (short)turn.Compare(battle, claimed),
            Battle = battle,
        };
        versus.Open = null;
        // Counted by the final result, not the claim. If the opponent contradicts later, Compare
        // takes this win back.
        if (fought.Result == (short)Outcome.Win)
            versus.Wins++;
        // Newest first is a rule others depend on: RestsUntil takes the last battles from the
        // front, and Compare finds the latest of a kind there.
        versus.Battles.Insert(0, fought);
        if (versus.Battles.Count > MostBattles)
            versus.Battles.RemoveRange(MostBattles, versus.Battles.Count - MostBattles);
        if (battle.Enemy < 0 && Residents.WordsOf(turn, battle.Enemy, fought.Id) is { } words)
            turn.Player.Hear(words, fought);
        // The opponent may have reported and praised first.
        if (turn.ReportOf(battle.Enemy, battle.SharedId) is { } theirs)
            (fought.Message, fought.Praise) = (theirs.SentMessage, theirs.SentPraise);
        return fought;
    }

    /// <summary>What the opponent has told of the same battle.</summary>
    private static FoughtVersus? ReportOf(this Turn turn, long enemy, string battle) =>
        enemy < 0 ? null : turn.Game.Find(enemy).Versus.Battles.Find(fought => fought.Battle.SharedId == battle);

    /// <summary>
    /// The opponent either still has the same battle open or has already reported it. Expects a
    /// player, not a resident.
    /// </summary>
    private static bool HasBegun(this Turn turn, long enemy, string battle) =>
        turn.Game.Find(enemy).Versus.Open?.SharedId == battle || turn.ReportOf(enemy, battle) != null;

    /// <summary>Counts a win that could be arranged, and tells whether it is one of the first today.</summary>
    /// <param name="opponent"><see cref="Nobody"/> when the opponent has not begun the battle.</param>
    private static bool CountsToday(this Turn turn, long opponent)
    {
        var versus = turn.Player.Versus;
        // Counts start afresh on the first call of a new game day.
        if (versus.ScarceDay != turn.Day)
            (versus.ScarceDay, versus.ScarceWins) = (turn.Day, []);
        // Every call counts, so ask once per win. The first three calls for an opponent are true,
        // the fourth is false. Opponents who have not begun share the single count of Nobody.
        return (versus.ScarceWins[opponent] = versus.ScarceWins.GetValueOrDefault(opponent) + 1) <= MostScarceWins;
    }

    /// <summary>Two contradicting claims of victory make a draw, in either order.</summary>
    private static Outcome Compare(this Turn turn, OpenVersus battle, Outcome claimed)
    {
        // A player who admits a defeat or has left is believed without comparison, and residents
        // report nothing.
        if (claimed is not (Outcome.Win or Outcome.Draw) || battle.Enemy < 0)
            return claimed;
        var other = turn.Game.Find(battle.Enemy).Versus;
        var theirs = turn.ReportOf(battle.Enemy, battle.SharedId);
        if (theirs?.Result == (short)Outcome.Draw)
            return Outcome.Draw;
        // No report yet, or one in which the opponent did not win: the claim stands. Past this
        // point the opponent has a win on record, and a claimed draw contradicts it just as a
        // claimed win does.
        if (theirs?.Result != (short)Outcome.Win)
            return claimed;
        // Later, the points would be taken from another cup or season.
        if (turn.Now - theirs.Battle.Start > LatestContradiction)
            return Outcome.Lose;
        // From here the opponent's own data is changed, though this command is not theirs.
        theirs.Result = (short)Outcome.Draw;
        other.Wins--;
        // Later battles have a streak of their own.
        var isLast = other.Battles.Find(fought => fought.Battle.Type == theirs.Battle.Type) == theirs;
        // Each side names the kind of battle: what the victory brought is taken back.
        if (theirs.Battle.Type == (short)OnlineBattleType.Rating)
        {
            // theirs.Points holds what the win really brought. With 620 points after a win of 120,
            // the opponent is left with 520: the win goes, the 20 of a draw come. The entry gets
            // its new points only afterwards, as the old ones are needed here.
            other.Points = Math.Max(0, other.Points - theirs.Points + DrawPoints);
            other.Rank = Seasons.RankFor(turn, other.Points, other.Rank);
            theirs.Points = DrawPoints;
            if (isLast)
                other.Streak = 0;
        }
        else if (theirs.Battle.Type == (short)OnlineBattleType.Tournament)
            CupRules.TakeBack(other.Cup, theirs, isLast);
        return Outcome.Draw;
    }

    /// <summary>
    /// One of the two left, and the other one lost to the computer that played on: a draw for the one who stayed, in whatever order they
    /// report. A victory could be arranged.
    /// </summary>
    private static void SettleLosses(this Turn turn, FoughtVersus own)
    {
        // Without a report from the other side nothing happens yet; the later report settles both
        // entries.
        if (turn.ReportOf(own.Battle.Enemy, own.Battle.SharedId) is not { } theirs || !IsLost(own) || !IsLost(theirs))
            return;
        // Only a plain loss becomes a draw. Who left or surrendered keeps that result, which
        // RestsUntil looks for. Points are not changed here.
        foreach (var fought in new[] { own, theirs })
            if (fought.Result == (short)Outcome.Lose)
                fought.Result = (short)Outcome.Draw;

        static bool IsLost(FoughtVersus fought) => (Outcome)fought.Result is Outcome.Lose or Outcome.Unjust or Outcome.Surrendered;
    }

    /// <param name="trends">Fighters in fashion who were in the ring.</param>
    private static int Score(
        this Turn turn,
        GetResultRatingBattleResponse answer,
        Outcome outcome,
        FoughtVersus fought,
        bool isFullWin,
        TrendCharacter[] trends
    )
    {
        var (versus, battle) = (turn.Player.Versus, fought.Battle);
        // If the line between the two broke, both have played against the computer, and the opponent may have won, too.
        var isSpared =
            outcome == Outcome.Lose
            && fought.IsShifted
            && battle.Enemy >= 0
            && turn.ReportOf(battle.Enemy, battle.SharedId) is not { Result: (short)Outcome.Win, IsShifted: false };
        // Each ranked win lengthens the streak, even one that is no longer a full win. A spared
        // loss and an unfought draw leave it alone; a draw that was fought ends it.
        if (outcome == Outcome.Win)
            versus.Streak++;
        else if (!isSpared && !turn.IsUnfought(fought))
            versus.Streak = 0;
        // The last case covers losing, leaving and surrendering: free below rank 10, 60 points
        // from there on.
        answer.BaseResultPoint = outcome switch
        {
            Outcome.Win when isFullWin => WinPoints,
            // Or reports of battles that were never fought would add up.
            Outcome.Win or Outcome.Draw => turn.IsTooShort(battle) ? 0 : DrawPoints,
            _ when isSpared => 0,
            _ => versus.Rank < FirstRankThatLoses ? 0 : LossPoints,
        };
        if (isFullWin)
        {
            // The streak already includes this win: the first brings 0, the third 20, and from the
            // sixth on it stays at 50.
            answer.StreakBonusPoint = StreakPoints * Math.Min(versus.Streak - 1, LongestStreak);
            var shares = trends.ToLookup(static trend => trend.TrendBonusType, static trend => trend.TrendBonusValue - Whole);
            // Shares are what exceeds Whole: 12,000 gives 2,000, or 20 points. One fighter of each
            // point kind gives 40. Several of PointsOnce count as the best one, and DefaultIfEmpty
            // keeps Max from throwing when there is none.
            answer.TrendBonusPoint = WinPoints * (shares[Points].Sum() + shares[PointsOnce].DefaultIfEmpty().Max()) / Whole;
            // Apply gives the raised total, so the win's own points are subtracted to leave the
            // bonus alone.
            answer.BoostBonusPoint = EventBuffs.Apply(turn.RankedRate(EventBuffs.EffectType.RATING), WinPoints) - WinPoints;
        }
        var before = versus.Points;
        versus.IsIdle = false;
        var bonus = answer.StreakBonusPoint + answer.TrendBonusPoint + answer.BoostBonusPoint;
        // Points do not fall below zero: 40 points and a loss of 60 leave 0.
        versus.Points = Math.Max(0, before + answer.BaseResultPoint + bonus);
        versus.Rank = Seasons.RankFor(turn, versus.Points, versus.Rank);
        (versus.BestPoints, versus.BestRank) = (Math.Max(versus.BestPoints, versus.Points), Math.Max(versus.BestRank, versus.Rank));
        // The real change, -40 in that case, and not the sum of the parts. It is stored with the
        // battle, so that Compare can take back exactly this amount.
        return versus.Points - before;
    }

    /// <summary>Nobody could fall in this time.</summary>
    private static bool IsTooShort(this Turn turn, OpenVersus battle) => turn.Now - battle.Start < ShortestFall * battle.Others.Count;

    /// <summary>The battle broke off before it was one.</summary>
    public static bool IsUnfought(this Turn turn, FoughtVersus fought) =>
        fought.Result == (short)Outcome.Draw && turn.IsTooShort(fought.Battle);

    private static int RankedRate(this Turn turn, EventBuffs.EffectType effect) =>
        EventBuffs.RateOf(turn.Master, EventBuffs.Ranked, effect, turn.IsNow);

    /// <summary>Each win gives things for growth, and the first one of a day is worth a draw.</summary>
    /// <param name="more">Whistles that fighters in fashion add.</param>
    private static List<Item> RewardsOfWin(this Turn turn, int more)
    {
        const int whistles = 2,
            prisms = 50;
        var (versus, goods) = (turn.Player.Versus, new List<Item>());
        // Compared before the day is overwritten below. A win in any of the three kinds handled by
        // the result request uses up the day's first.
        if (versus.LastWinDay != turn.Day)
            goods.Add(new Item((short)Category.STONE, 0, prisms));
        versus.LastWinDay = turn.Day;
        // The first row of the table is the whistle; with an empty table the win brings none.
        if (turn.Master.item_training.data is [var whistle, ..])
            goods.Add(new Item((short)Category.TRAINING, whistle.item_id, whistles + more));
        return goods;
    }

    private static List<FirstRankUpReward> RewardRanks(this Turn turn)
    {
        var (versus, rewards) = (turn.Player.Versus, new List<FirstRankUpReward>());
        // Climbs one rank at a time, so a jump over several ranks pays for each. From 8 to 10 it
        // pays 15 stones for rank 9 and 50 for rank 10. RewardedRank does not sink with the rank,
        // so regaining a lost rank pays nothing.
        while (versus.RewardedRank < versus.Rank)
        {
            versus.RewardedRank++;
            // Each rank is won once, so that climbing is worth a draw now and then.
            Item[] items = [new((short)Category.STONE, 0, versus.RewardedRank % 5 == 0 ? 50 : 15), new((short)Category.QUIB, 0, 10_000)];
            rewards.Add(new FirstRankUpReward(versus.RewardedRank, [.. items.Select(item => turn.Give(item))]));
        }
        return rewards;
    }

    /// <summary>Who is in fashion this season, and what each of them brings.</summary>
    private static List<TrendCharacter> Trends(Turn turn)
    {
        // 10,000 + 20 * 100 = 12,000, which still fits into a short.
        const short share = Whole + TrendPercent * 100;
        (short Type, short Value)[] bonuses = [(PointsOnce, share), (Points, share), (Things, 1)];
        var fighters = turn.Drawn().Select(row => (short)row.character_id).ToArray();
        // The season's number is the seed, so the choice need not be stored: the top screen and
        // the scoring come to the same fighters as long as the list above is the same. Without a
        // season the seed is 0.
        new Random(Seasons.Now(turn)?.season_id ?? 0).Shuffle(fighters);
        // Zip ends with the shorter list, so three fighters are chosen, or fewer if there are not
        // enough.
        return [.. fighters.Zip(bonuses, static (fighter, bonus) => new TrendCharacter(fighter, bonus.Type, bonus.Value))];
    }

    public static byte Flag(bool value) => value ? (byte)1 : (byte)0;
}
