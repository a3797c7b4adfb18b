/*
 * Builds the crew log, the replies under each entry and the count of cheers, mixing what players
 * stored with what made-up members would have done. Players' draws and replies lie in their
 * CrewLife, while residents' entries are worked out anew on each call from Chance, the member and
 * the day. LogOf is the centre: the thread request and the reply request both rebuild it to look
 * up an entry, so an entry's id has to come out the same each time. Anything dated after now is
 * filtered out, which lets a day's events appear one by one.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules.Draws;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>
/// What happened in a crew and what its members say about it. Players keep their own entries and replies; those of made-up mates follow
/// from the time alone.
/// </summary>
internal static class CrewTalk
{
    private const int Page = 30,
        MostEntries = 90,
        RepliesPerDay = 10,
        KeptByPlayer = 50,
        DaysOfFinds = 14,
        DaysOfCheers = 3,
        Best = 2;
    private const int DrewRibbons = 3,
        DrewNewFighter = 4;
    private const long Day = 86_400_000,
        Minute = 60_000;

    /// <summary>
    /// Only the page size is told here; the list itself goes out whole, up to MostEntries.
    /// </summary>
    private static void Answer(GetGuildLogRequest request, GetGuildLogResponse answer, Turn turn) =>
        (answer.PageSize, answer.Logs) = (Page, LogOf(turn));

    private static void Answer(GetGuildLogThreadMessageRequest request, GetGuildLogThreadMessageResponse answer, Turn turn)
    {
        // An entry that newer ones have pushed out of the log counts as gone, even if its player
        // still keeps it.
        answer.Log = LogOf(turn).Find(entry => entry.LogId == request.LogId) ?? throw new Refusal(Status.CrewLogGone);
        answer.ThreadMessageList = RepliesTo(turn, [.. CrewStore.Sailors(turn).Select(turn.Game.Find)], answer.Log);
        // The counter is reset only when a reply is sent, so a count from an earlier day has to be
        // read as zero here.
        answer.SendTodayCountLeft = RepliesPerDay - (turn.Player.CrewLife.ReplyDay == turn.Day ? turn.Player.CrewLife.RepliesToday : 0);
    }

    private static void Answer(SendGuildLogThreadMessageRequest request, SendGuildLogThreadMessageResponse answer, Turn turn)
    {
        var life = turn.Player.CrewLife;
        Refusal.Unless(LogOf(turn).Exists(entry => entry.LogId == request.LogId), Status.CrewLogGone);
        Refusal.Unless(turn.MaySay(request.MessageContentId), Status.InvalidParameter);
        // The reset has to come before the limit is checked, or yesterday's ten replies would
        // block today's first.
        if (life.ReplyDay != turn.Day)
            (life.ReplyDay, life.RepliesToday) = (turn.Day, 0);
        Refusal.Unless(life.RepliesToday < RepliesPerDay, Status.CrewRepliesUsedUp);
        life.RepliesToday++;
        // The last digit tells apart replies sent in the same millisecond: the third of the day at
        // 5000 gets 50003, and the tenth would get 50000.
        life.Replies.Add(new CrewReply(turn.Now * 10 + life.RepliesToday % 10, request.LogId, turn.Now, request.MessageContentId));
        if (life.Replies.Count > KeptByPlayer)
            life.Replies.RemoveAt(0);
    }

    /// <summary>Tells the crew when a member draws one of the best fighters.</summary>
    public static void TellCrewOfDraw(this Turn turn, int series, IEnumerable<RewardResult> rewards)
    {
        var life = turn.Player.CrewLife;
        if (life.Crew == 0)
            return;
        // Grouping by fighter makes one entry out of several rewards for the same one, however
        // many ribbons came.
        foreach (
            var fighter in rewards
                .Where(static reward => (Category)reward.Item.CategoryId is Category.SHARD or Category.CREATE_UNIT)
                .GroupBy(static reward => reward.Item.ItemId)
        )
            if (turn.RarityOf(fighter.Key) >= Best)
            {
                // One draw can bring several of them at the same moment.
                var id = Math.Max(turn.Now * 10, life.Log.Count > 0 ? life.Log[^1].Id + 1 : 0);
                // The fighter counts as new if at least one reward of the group really changed a
                // CREATE_UNIT item; the category of the reward itself does not decide it.
                var isNew = fighter.Any(static reward =>
                    reward.ItemInsList.Exists(static change => change.ItemType == (short)Category.CREATE_UNIT)
                );
                // The crew is stored with the entry, because LogOf shows only entries made in the
                // present crew. Two fighters drawn at 1000 get the ids 10000 and 10001.
                life.Log.Add(new CrewEntry(id, turn.Now, isNew ? DrewNewFighter : DrewRibbons, fighter.Key, life.Crew, series));
                if (life.Log.Count > KeptByPlayer)
                    life.Log.RemoveAt(0);
            }
    }

    /// <summary>The newest first.</summary>
    public static List<GuildLog> LogOf(Turn turn)
    {
        var crew = turn.Player.CrewLife.Crew;
        Refusal.Unless(crew != 0, Status.NoCrew);
        List<Player> sailors = [.. CrewStore.Sailors(turn).Select(turn.Game.Find)];
        var ofPlayers = sailors.SelectMany(player =>
            player
                .CrewLife.Log.Where(entry => entry.Crew == crew && entry.Kind is DrewRibbons or DrewNewFighter)
                .Select(entry => new GuildLog(entry.Id, entry.Time, player.Profile.Name, entry.Kind, entry.Series, entry.Fighter, 0))
        );
        // Worked out once for all stays, as it walks through the draw tables of every series.
        var finds = Finds(turn);
        // EntriesOf also yields entries for later today, so the filter by time must come before
        // the cut to the newest MostEntries.
        List<GuildLog> log =
        [
            .. ofPlayers
                .Concat(CrewStore.StaysOf(turn, crew).SelectMany(stay => EntriesOf(turn, stay, finds)))
                .Where(entry => entry.SendDate <= turn.Now)
                .OrderByDescending(static entry => entry.SendDate)
                .Take(MostEntries),
        ];
        // Counted through RepliesTo, so that the number shown agrees with the thread that opens,
        // limit included.
        foreach (var entry in log)
            entry.ThreadMessageCount = RepliesTo(turn, sailors, entry).Count;
        return log;
    }

    /// <summary>The best fighters that each draw can bring. The first one belongs to the tutorial.</summary>
    private static List<(gasha_series.Data Series, int[] Fighters)> Finds(Turn turn) =>
        [
            .. turn
                .Master.gasha_series.data.Where(static series => series.gasha_series_id != GashaRules.FirstFlight)
                .Select(series =>
                    (
                        series,
                        DrawTerms
                            .StepsOf(turn.Master, series.gasha_series_id)
                            .SelectMany(pack => turn.Master.gasha_table.Rows(static table => table.gasha_pack_id, pack.gasha_pack_id))
                            .SelectMany(table => turn.Master.gasha_table_item.Rows(table.gasha_table_id))
                            .Where(static item => (Category)item.item_type is Category.SHARD or Category.CREATE_UNIT)
                            .Select(static item => item.item_id)
                            .Distinct()
                            .Where(fighter => turn.RarityOf(fighter) >= Best)
                            .ToArray()
                    )
                )
                .Where(static find => find.Item2.Length > 0),
        ];

    /// <summary>The fighters that a made-up member drew lately.</summary>
    private static IEnumerable<GuildLog> EntriesOf(Turn turn, CrewStay stay, List<(gasha_series.Data Series, int[] Fighters)> finds)
    {
        // Nobody draws a fighter for the first time who stands in the log already.
        Dictionary<int, long> known = [];
        // The walk starts twice as far back as it shows, to fill the list of known fighters first.
        // On day 100 it runs from 72, but only days 86 to 100 yield entries.
        for (var day = turn.Now / Day - 2 * DaysOfFinds; day <= turn.Now / Day; day++)
        {
            var time = day * Day + Chance.Of(stay.Who, day) % Day;
            // A member draws on about one day in six, and only while in the crew. An Until of zero
            // means that the stay has not ended.
            if (Chance.Of(stay.Who, day, 1) % 6 != 0 || time < stay.From || stay.Until > 0 && time > stay.Until)
                continue;
            // Only series running at that moment count. The picks below are positions in these
            // lists, so a change to the tables or their order also changes entries of past days.
            var open = finds.FindAll(find => DrawTerms.PeriodOf(find.Series).Contains(time));
            if (open.Count == 0)
                continue;
            var (series, fighters) = open[(int)(Chance.Of(stay.Who, day, 2) % open.Count)];
            var fighter = fighters[(int)(Chance.Of(stay.Who, day, 3) % fighters.Length)];
            // An unknown fighter reads as day 0 and so passes the first test; then one in three is
            // new. A fighter drawn on day 80 and again on day 90 brings ribbons, as only 10 days
            // lie between.
            var isNew = day - known.GetValueOrDefault(fighter) > DaysOfFinds && Chance.Of(stay.Who, day, 4) % 3 == 0;
            // Noted before the check below, so that days too old to be shown still count as known.
            known[fighter] = day;
            if (day < turn.Now / Day - DaysOfFinds)
                continue;
            // The id ends in 5 to 9, depending on the member, while a player's first entry in a
            // millisecond ends in 0.
            yield return new GuildLog(
                time * 10 + 9 - Chance.Of(stay.Who) % 5,
                time,
                Residents.NameOf(stay.Who),
                isNew ? DrewNewFighter : DrewRibbons,
                series.gasha_series_id,
                fighter,
                0
            );
        }
    }

    /// <summary>A few made-up mates answer within half an hour, and more of them when a player has a new fighter.</summary>
    private static List<GuildLogThreadMessage> RepliesTo(Turn turn, List<Player> sailors, GuildLog log)
    {
        const int Rare = 2;
        // The key true holds the rare words and false all others.
        var words = turn.Master.message_content.data.ToLookup(static row => row.message_type == Rare);
        var ofPlayers = sailors.SelectMany(player =>
            player
                .CrewLife.Replies.Where(reply => reply.Log == log.LogId)
                .Select(reply => new GuildLogThreadMessage(reply.Id, reply.Time, player.Profile.Name, reply.Words))
        );
        // One in two answers a new fighter, one in four anything else, after 1 to 30 minutes.
        // Without ordinary words nobody answers, since Say must have something to choose from. The
        // last filter keeps members from answering themselves, and goes by name.
        var ofResidents = CrewStore
            .ResidentsOf(turn, turn.Player.CrewLife.Crew)
            .Where(who => words[false].Any() && Chance.Of(who, log.LogId) % (log.CategoryId == DrewNewFighter ? 2 : 4) == 0)
            .Select(who => new GuildLogThreadMessage(
                log.LogId - who,
                log.SendDate + (1 + Chance.Of(who, log.LogId, 1) % 30) * Minute,
                Residents.NameOf(who),
                Say(who)
            ))
            .Where(reply => reply.PlayerName.ToString() != log.PlayerName.ToString());
        // Sorted oldest first, so that TakeLast drops the oldest replies when there are too many.
        return
        [
            .. ofPlayers
                .Concat(ofResidents)
                .Where(reply => reply.SendDate <= turn.Now)
                .OrderBy(static reply => reply.SendDate)
                .TakeLast(turn.Master.guild_common_setting.Number("log_message_max_num", 50)),
        ];

        int Say(long who)
        {
            // Rare words come only for a new fighter, and then about half the time. Chance gets
            // another last number than for the choice below, to keep the two apart.
            var isGreat = log.CategoryId == DrewNewFighter && words[true].Any() && Chance.Of(who, log.LogId, 3) % 2 == 0;
            message_content.Data[] choices = [.. words[isGreat]];
            return choices[(int)(Chance.Of(who, log.LogId, 2) % choices.Length)].message_content_id;
        }
    }

    /// <summary>Each made-up mate cheers the player about every fourth day.</summary>
    public static int CheersOfResidents(Turn turn, long since)
    {
        // Later than now when the clock was ahead once.
        since = Math.Min(since, turn.Now);
        // Looks back DaysOfCheers days at most: on day 100 with a visit long ago, days 97 to 100
        // count.
        var (uid, first) = (turn.Player.Uid, Math.Max(since / Day, turn.Now / Day - DaysOfCheers));
        var mates = CrewStore.ResidentsOf(turn, turn.Player.CrewLife.Crew);
        // The patterns with var always match and only name the day and the moment. A cheer at
        // exactly the time of since is left out, so passing the last time asked counts none twice.
        return Enumerable
            .Range(0, (int)(turn.Now / Day - first) + 1)
            .Sum(offset =>
                mates.Count(who =>
                    first + offset is var day
                    && Chance.Of(who, uid, day) % 4 == 0
                    && day * Day + Chance.Of(who, uid, day, 1) % Day is var time
                    && time > since
                    && time <= turn.Now
                )
            );
    }
}
