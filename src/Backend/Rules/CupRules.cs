/*
 * Runs the cup from its calendar to its prizes. Week numbers since the Unix epoch decide which set
 * is on, which fighter is barred and which record belongs to the player. A player asks for the top
 * page, which hands out the day's tickets, then for battle info, which checks the opening hours,
 * then plays, which costs a ticket, and at last reports the result, which is scored. All of this
 * shares the CupRecord in Player.Versus, which Record replaces when another cup begins. TakeBack
 * later corrects a win that both sides claimed.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Save;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>
/// The cup: every second week, open but for half an hour at noon and at midnight, with three tickets a day. It has points of its own, and one
/// fighter has to stay at home each time.
/// </summary>
internal static class CupRules
{
    private const int TicketsPerDay = 3,
        WinPoints = 100,
        DrawPoints = 30,
        LossPoints = 10,
        StreakPoints = 20,
        LongestStreak = 5,
        RankPoints = 2;
    private const int None = -1,
        TicketId = 1;
    private const long Week = 7 * 86_400_000L;

    private const string Zone = "UTC";

    /// <summary>
    /// Times of day in Zone; the gaps between them are the half hours of rest.
    /// </summary>
    private static readonly List<TournamentSchedule> windows = [new("00:00", "11:30"), new("12:00", "23:30")];
    private static readonly (short Wins, int Prisms)[] rewards = [(1, 5), (3, 10), (5, 15), (10, 30), (15, 50), (20, 80)];

    private static long WeekOf(Turn turn) => turn.Now / Week;

    public static bool IsOn(Turn turn) => Set(turn) != null;

    /// <summary>
    /// Null in odd weeks or without any sets. The sets take turns: with four of them, week 2900
    /// gives 1450 % 4, so the one at position 2.
    /// </summary>
    private static tournament_set_master.Data? Set(Turn turn)
    {
        var sets = turn.Master.tournament_set_master.data;
        return sets.Count == 0 || WeekOf(turn) % 2 != 0 ? null : sets[(int)(WeekOf(turn) / 2 % sets.Count)];
    }

    /// <summary>
    /// Lays the daily windows over the whole week and asks whether one of them holds the present
    /// moment.
    /// </summary>
    private static bool IsOpen(Turn turn) =>
        IsOn(turn)
        && Vortan
            .Rules.TournamentSchedule.GetTournamentScheduleList(Begin(turn), End(turn), Zone, windows)
            .Exists(window => window.IsOpening(DateTimeOffset.FromUnixTimeMilliseconds(turn.Now)));

    /// <summary>
    /// Weeks are counted from the Unix epoch, so each begins on a Thursday at 00:00 UTC.
    /// </summary>
    private static long Begin(Turn turn) => WeekOf(turn) * Week;

    private static long End(Turn turn) => Begin(turn) + Week;

    /// <summary>Which cup runs and for how long; -1 for none.</summary>
    public static (int Set, long Begin, long End) Current(Turn turn) =>
        Set(turn) is { } set ? (set.tournament_set_id, Begin(turn), End(turn)) : (None, None, None);

    /// <summary>Tells players who have fought others that a cup is on. Each cup has its own letter.</summary>
    public static Letter? Letter(Turn turn)
    {
        if (!IsOn(turn) || turn.Game.Content.CupLetter is not { } letter || turn.Player.Versus.Battles.Count == 0)
            return null;
        // The end is written in Japan time, nine hours ahead: a cup ending at 00:00 UTC reads
        // 09:00.
        var end = DateTimeOffset.FromUnixTimeMilliseconds(End(turn)).ToOffset(TimeSpan.FromHours(9));
        string Fill(string text) => text.Replace("{0}", $"{end:yyyy/MM/dd HH:mm:ss}", StringComparison.Ordinal);
        // Adding the week number gives each cup's letter an id of its own.
        return letter with { Id = letter.Id + WeekOf(turn), English = Fill(letter.English), Japanese = Fill(letter.Japanese) };
    }

    /// <summary>
    /// Holds one fighter, or none if no fighter can be drawn. With 30 fighters, week 2900 gives
    /// 20300 % 30, so position 20. The pick depends on the number and order of the rows, so a
    /// change to them in mid-week bars another fighter.
    /// </summary>
    private static List<int> Barred(Turn turn)
    {
        var fighters = turn.Drawn().Select(row => row.character_id).ToList();
        return fighters.Count == 0 ? [] : [fighters[(int)(WeekOf(turn) * 7 % fighters.Count)]];
    }

    private static CupRecord Record(Turn turn, int set)
    {
        var cup = turn.Player.Versus.Cup;
        // The same set comes again some weeks later, as another cup.
        var number = (int)WeekOf(turn) * 1000 + set;
        // A new cup starts with an empty record, but the ticket day is carried over, or a player
        // could get tickets twice on one day. Week 2900 with set 3 gives the number 2900003.
        return cup.Set == number ? cup : turn.Player.Versus.Cup = new CupRecord { Set = number, TicketDay = cup.TicketDay };
    }

    private static void Answer(GetTournamentTopInfoRequest request, GetTournamentTopInfoResponse answer, Turn turn)
    {
        (answer.TournamentSetId, answer.UnplayableTimeExpireAt, answer.TimeZone) = (
            None,
            turn.RestsUntil(OnlineBattleType.Tournament),
            Zone
        );
        (answer.StartDate, answer.EndDate) = (Begin(turn), End(turn));
        if (Set(turn) is not { } set)
        {
            // Between two cups players may know when the next one comes.
            (answer.StartDate, answer.EndDate) = (answer.StartDate + Week, answer.EndDate + Week);
            return;
        }
        // Has to be read before Record, which replaces the old record and would make every cup
        // look known.
        var isNew = turn.Player.Versus.Cup.Set != (int)WeekOf(turn) * 1000 + set.tournament_set_id;
        var cup = Record(turn, set.tournament_set_id);
        // Tickets come with the first look at this page on a day; a day without one brings none.
        if (cup.TicketDay != turn.Day)
        {
            cup.TicketDay = turn.Day;
            answer.GivenCostItemList = [turn.Give(Category.TOURNAMENT_TICKET, TicketId, TicketsPerDay)];
        }
        (answer.TournamentSetId, answer.NewTournament) = (set.tournament_set_id, VersusRules.Flag(isNew));
        (answer.TotalBattleCount, answer.TotalWinCount, answer.MaxStreakCount, answer.TotalTp) = (
            cup.Battles,
            cup.Wins,
            cup.BestStreak,
            cup.Points
        );
        (answer.CostItemType, answer.CostItemId, answer.CostItemNum) = ((int)Category.TOURNAMENT_TICKET, TicketId, 1);
        // Read after the gift above, so that today's tickets are included.
        answer.CurrentCostItemNum = (int)turn.Held(Category.TOURNAMENT_TICKET, TicketId);
        answer.TournamentScheduleList = windows;
        answer.UnusableCharacterIdList = Barred(turn);
    }

    private static void Answer(GetTournamentRewardListRequest request, GetTournamentRewardListResponse answer, Turn turn) =>
        answer.TournamentRewardList = [.. rewards.Select(step => new TournamentReward(step.Wins, [Prisms(step.Prisms)]))];

    private static void Answer(GetTournamentBattleInfoRequest request, GetTournamentBattleInfoResponse answer, Turn turn)
    {
        // Without a cup the left side is null, which equals no id, so the request is refused as
        // well.
        Refusal.Unless(Set(turn)?.tournament_set_id == request.TournamentSetId, Status.CupEnded);
        Refusal.Unless(IsOpen(turn), Status.CupClosed);
        Refusal.Unless(turn.RestsUntil(OnlineBattleType.Tournament) == None, Status.HasToRest);
        // A single win is not yet shown as a streak.
        var streak = Record(turn, request.TournamentSetId).Streak;
        (answer.StreakStatus, answer.StreakCount) = (VersusRules.Flag(streak > 1), streak);
    }

    private static void Answer(PlayTournamentBattleRequest request, PlayTournamentBattleResponse answer, Turn turn)
    {
        // Asked again, because the first answer got lost: the ticket is paid.
        if (
            turn.Player.Versus.Open is { SharedId: not "", Type: (short)OnlineBattleType.Tournament } open
            && (open.Enemy, open.Seed) == (request.OpponentUid, request.BattleSeed)
        )
        {
            answer.SessionInfo = new SessionInfo(open.Key);
            return;
        }
        // The opening hours counted when the search began.
        Refusal.Unless(Set(turn)?.tournament_set_id == request.TournamentSetId, Status.CupEnded);
        // Barred fighters and missing tickets are checked before anything is paid, so a refusal
        // costs nothing.
        var barred = Barred(turn);
        Refusal.Unless(!request.MyCharacterList.Exists(fighter => barred.Contains(fighter.CharacterId)), Status.CupFighterBarred);
        Refusal.Unless(turn.Held(Category.TOURNAMENT_TICKET, TicketId) > 0, Status.CupNoTicket);
        turn.Pay(Category.TOURNAMENT_TICKET, TicketId, 1);
        // Open makes the session whose key the client needs for its result, and Begin then notes
        // the opponent, seed and fighters. A repeated request is recognised by that opponent and
        // seed.
        answer.SessionInfo = turn.Open(OnlineBattleType.Tournament);
        turn.Begin(
            request.OpponentUid,
            request.OpponentName.ToString(),
            request.BattleSeed,
            request.MyCharacterList,
            request.OpponentCharacterList
        );
    }

    private static void Answer(GetTournamentBattleResultRequest request, GetTournamentBattleResultResponse answer, Turn turn)
    {
        var fought = turn.Judge(
            request.SessionInfo,
            VersusRules.ClaimOf(request.BattleResult, request.Cheat),
            request.KoCharacterIdList,
            [],
            OnlineBattleType.Tournament
        );
        // A battle that never took place gives the ticket back and leaves the cup record as it
        // was.
        if (turn.IsUnfought(fought))
        {
            turn.Closing = Status.CupBattleClosed;
            turn.Give(Category.TOURNAMENT_TICKET, TicketId, 1);
            turn.CountUploaded(request.MissionUploadPageCnt);
            return;
        }
        // Taken directly and not through Record, which would start an empty record once the week
        // has changed.
        var cup = turn.Player.Versus.Cup;
        var isWin = fought.Result == (short)VersusRules.Outcome.Win;
        cup.Battles++;
        cup.Streak = isWin ? cup.Streak + 1 : 0;
        answer.BasePoint =
            isWin ? WinPoints
            : fought.Result == (short)VersusRules.Outcome.Draw ? DrawPoints
            : LossPoints;
        if (isWin)
        {
            cup.Wins++;
            turn.Reach(MissionCondition.CupWins, cup.Wins);
            // The first win in a row pays nothing extra, the third 40, and from the sixth on it
            // stays at 100.
            answer.StreakBonus = StreakPoints * Math.Min(cup.Streak - 1, LongestStreak);
            // Only a higher rank number pays: 20 above the player's own brings 40, a lower one
            // nothing.
            answer.OpponentBonus = RankPoints * Math.Max(0, fought.Battle.EnemyRank - turn.Player.Versus.Rank);
            // A win that was taken back can be won again, but pays once.
            foreach (var step in rewards.Where(step => step.Wins == cup.Wins && step.Wins > cup.PaidWins))
                turn.SendGift(Prisms(step.Prisms), GiftText.CupWins, GiftTitle.CupWins, GiftRules.CupNumber(Current(turn).Set, step.Wins));
            // Remembers the highest number of wins paid. If a fifth win is taken back, the next
            // one makes five again, but the prize for five does not come a second time.
            cup.PaidWins = Math.Max(cup.PaidWins, cup.Wins);
        }
        // Kept with the battle, because TakeBack needs to know how much this win brought.
        fought.Points = answer.BasePoint + answer.StreakBonus + answer.OpponentBonus;
        cup.Points += fought.Points;
        // Must be compared before the next line raises the best streak, or no record would ever
        // show.
        answer.MaxStreakNewRecord = VersusRules.Flag(cup.Streak > cup.BestStreak);
        cup.BestStreak = Math.Max(cup.BestStreak, cup.Streak);
        (answer.TotalTp, answer.TotalWinCount, answer.StreakCount, answer.MaxStreakCount) = (
            cup.Points,
            cup.Wins,
            cup.Streak,
            cup.BestStreak
        );
        answer.StreakStatus = VersusRules.Flag(cup.Streak > 1);
        answer.CompletedMissionIdList = turn.CountUploaded(request.MissionUploadPageCnt);
        answer.UserOnlineBattleId = fought.Id;
    }

    /// <summary>Both claimed to have won: the first one loses the points of the win, but keeps the prizes.</summary>
    public static void TakeBack(CupRecord cup, FoughtVersus fought, bool isLast)
    {
        // Only the latest battle can break the running streak; after an older one, the streak
        // already reflects what came later.
        if (isLast)
            cup.Streak = 0;
        cup.Wins--;
        // The battle ends up worth a draw: a win of 140 lowers the total by 110 and leaves 30.
        // PaidWins stays, so that the prize is not sent again.
        cup.Points -= fought.Points - DrawPoints;
        fought.Points = DrawPoints;
    }

    private static Item Prisms(int count) => new((short)Category.STONE, 0, count);
}
