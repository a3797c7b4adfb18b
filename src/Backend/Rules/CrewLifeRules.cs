using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Master;
using Vortan.Data.Rules;

namespace Vortan.Backend.Rules;

/// <summary>What the player is told once about his crew, as clients number it.</summary>
static class CrewNews
{
    public const byte None = 0, Accepted = 3, Denied = 4, CrewEnded = 6, Removed = 8, IsCaptain = 9;
}

/// <summary>Kinds of entries in a crew's log.</summary>
static class CrewLog
{
    public const int CameAboard = 1, Left = 2;
}

/// <summary>The days of a crew: its members, cheers, log, missions and races.</summary>
static class CrewLifeRules
{
    const byte Ashore = 0, Interval = 1, Waiting = 2, Aboard = 5, Done = 1, Taken = 2;
    const int LogPage = 30, RepliesPerDay = 10, RankPage = 20, None = -1;

    static void Answer(GetGuildHomeInfoRequest request, GetGuildHomeInfoResponse answer, Turn turn)
    {
        turn.HearCaptain();
        var (life, week) = (turn.Player.CrewLife, CrewWeek.Of(turn.Now));
        answer.CurrentSeasonId = week;
        answer.GuildEntryStatus = life.News != CrewNews.None ? life.News : life.Crew != 0 ? Aboard : life.Asked != 0 ? Waiting : life.FreeFrom > turn.Now ? Interval : Ashore;
        // Everything here is told once; the mark of the command keeps a repeated question from losing it.
        life.News = CrewNews.None;
        (answer.GuildId, answer.EntryIntervalEndTime, answer.SetupIntervalEndTime) = (life.Crew == 0 ? None : life.Crew, life.FreeFrom, life.FreeFrom > turn.Now ? life.FreeFrom : None);
        (answer.SubtankCurrent, answer.SupportCount) = ((short)turn.Held(Category.ENERGY_TANK, 0), (short)CheersToday(turn));
        answer.RecentlyGuildLog = new GuildLog { LogId = None };
        if (life.Crew == 0) return;
        answer.MemberAttribute = (byte)(CrewStore.Find(turn, life.Crew)?.Captain == turn.Player.Uid ? 1 : 0);
        answer.SeasonAggregateStatus = (byte)(life.Seasons.GetValueOrDefault(week - 1) is { HasResult: false, Crew: not 0 } ? 1 : 0);
        if (!life.Seasons.ContainsKey(week)) answer.SeasonStartFlag = answer.GuildMatchStartFlag = 1;
        life.SeasonOf(week);
        (answer.RivalGuildId, answer.RivalMatchingCompleteFlag, answer.RivalGuildStatus) = (CrewStore.RivalOf(turn, life.Crew, week), 1, 1);
        if (life.CheersReceived > 0)
        {
            answer.ReceivedSupportCount = (short)life.CheersReceived;
            if (turn.Give(Category.ENERGY_TANK, 0, life.CheersReceived).ResultCode == Rewards.SentAsGift) answer.EnergyPresentFlg = 1;
            else answer.SubtankAddCount = (short)life.CheersReceived;
            answer.SubtankCurrent = (short)turn.Held(Category.ENERGY_TANK, 0);
            life.CheersReceived = 0;
        }
        answer.RecentlyGuildLog = LogOf(turn).FirstOrDefault() ?? answer.RecentlyGuildLog;
    }

    static void Answer(GetGuildInfoRequest request, GetGuildInfoResponse answer, Turn turn)
    {
        var code = request.GuildCode.ToString();
        var id = request.GuildId != None && request.GuildId != 0 ? request.GuildId : CrewStore.All(turn).FirstOrDefault(crew => CrewStore.Find(turn, crew)?.Code == code);
        Refusal.Unless(id != 0, Status.CrewGone);
        var season = request.SeasonId < 0 ? CrewWeek.Of(turn.Now) : request.SeasonId;
        var totals = CrewStore.Totals(turn, season);
        var points = totals.GetValueOrDefault(id);
        (answer.GuildBasicInfo, answer.SeasonId) = (CrewStore.CardOf(turn, id), season);
        (answer.PointOverall, answer.PointBattle, answer.PointActive, answer.PointCollector) = (points.All, points.Battles, points.Activity, points.Finds);
        (answer.RankingOverall, answer.RankingBattle) = (PlaceOf(totals, id, 0), PlaceOf(totals, id, 1));
        (answer.RankingActive, answer.RankingCollector) = (PlaceOf(totals, id, 2), PlaceOf(totals, id, 3));
    }

    static void Answer(GetUserGuildPointRequest request, GetUserGuildPointResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Crew != 0, Status.NoCrew);
        var own = CrewStore.PointsOf(turn, turn.Player.Uid, CrewWeek.Of(turn.Now));
        (answer.PointBattle, answer.PointActive, answer.PointCollector, answer.PointOverall) = ((int)own.Battles, (int)own.Activity, (int)own.Finds, (int)own.All);
    }

    static void Answer(GetGuildMemberListRequest request, GetGuildMemberListResponse answer, Turn turn)
    {
        var id = request.GuildId is None or 0 ? turn.Player.CrewLife.Crew : request.GuildId;
        var (captain, season) = (CrewStore.Find(turn, id)?.Captain ?? throw new Refusal(Status.NoCrew), CrewWeek.Of(turn.Now));
        (answer.Page, answer.LastPage) = (1, 1);
        foreach (var uid in (List<long>)[.. CrewStore.PlayersOf(turn, id), .. CrewStore.ResidentsOf(turn, id)])
        {
            if (turn.CardOf(uid) is not { } card) continue;
            var points = CrewStore.PointsOf(turn, uid, season);
            answer.GuildMemberList.Add(new GuildMember(uid, card.PlayerName, card.LastAccess, card.TitleItemId, card.CharacterId, card.CharaLevel, card.CharaRank, card.CharaAwakenRank, (int)points.All,
                (int)points.Battles, (int)points.Activity, (int)points.Finds, (byte)(uid == captain ? 1 : 0), (byte)(CheersToday(turn) > 0 && turn.Player.CrewLife.Cheered.Contains(uid) ? 1 : 0)));
        }
        answer.PageSize = (short)answer.GuildMemberList.Count;
    }

    static void Answer(SupportGuildMemberRequest request, SupportGuildMemberResponse answer, Turn turn)
    {
        var life = turn.Player.CrewLife;
        Refusal.Unless(request.UserId != turn.Player.Uid && turn.IsAboard(request.UserId, life.Crew), Status.CrewMemberGone);
        if (life.CheerDay != turn.Day) (life.CheerDay, life.Cheered) = (turn.Day, []);
        Refusal.Unless(life.Cheered.Count < turn.Master.guild_common_setting.Number("support_max_num", 3) && !life.Cheered.Contains(request.UserId), Status.CheersUsedUp);
        life.Cheered.Add(request.UserId);
        life.SeasonOf(CrewWeek.Of(turn.Now)).Activity += 5;
        if (request.UserId > 0) turn.Game.Find(request.UserId).CrewLife.CheersReceived++;
        if (turn.Give(Category.ENERGY_TANK, 0, 1).ResultCode == Rewards.SentAsGift) answer.EnergyPresentFlg = 1;
        (answer.SupportCount, answer.SubtankCurrent) = ((short)life.Cheered.Count, (int)turn.Held(Category.ENERGY_TANK, 0));
    }

    static void Answer(GetGuildLogRequest request, GetGuildLogResponse answer, Turn turn)
    {
        var (log, page) = (LogOf(turn), Math.Max(1, request.Page));
        (answer.Page, answer.PageSize, answer.ExistNextPage) = (page, LogPage, (byte)(log.Count > page * LogPage ? 1 : 0));
        answer.Logs = [.. log.Skip((page - 1) * LogPage).Take(LogPage)];
    }

    static void Answer(GetGuildLogThreadMessageRequest request, GetGuildLogThreadMessageResponse answer, Turn turn)
    {
        answer.Log = LogOf(turn).Find(entry => entry.LogId == request.LogId) ?? throw new Refusal(Status.CrewLogGone);
        answer.ThreadMessageList = [.. RepliesTo(turn, request.LogId).OrderBy(static reply => reply.Reply.Time)
            .Select(static reply => new GuildLogThreadMessage(reply.Reply.Id, reply.Reply.Time, reply.Name, reply.Reply.Words))];
        answer.SendTodayCountLeft = RepliesPerDay - (turn.Player.CrewLife.ReplyDay == turn.Day ? turn.Player.CrewLife.RepliesToday : 0);
    }

    static void Answer(SendGuildLogThreadMessageRequest request, SendGuildLogThreadMessageResponse answer, Turn turn)
    {
        var life = turn.Player.CrewLife;
        Refusal.Unless(LogOf(turn).Exists(entry => entry.LogId == request.LogId), Status.CrewLogGone);
        Refusal.Unless(turn.Master.message_content.data.Exists(row => row.message_content_id == request.MessageContentId), Status.InvalidParameter);
        if (life.ReplyDay != turn.Day) (life.ReplyDay, life.RepliesToday) = (turn.Day, 0);
        Refusal.Unless(life.RepliesToday < RepliesPerDay, Status.CrewRepliesUsedUp);
        life.RepliesToday++;
        life.Replies.Add(new CrewReply(turn.Now * 10 + life.RepliesToday % 10, request.LogId, turn.Now, request.MessageContentId));
    }

    static void Answer(GetGuildMissionInfoRequest request, GetGuildMissionInfoResponse answer, Turn turn)
    {
        var (season, taken) = (CrewWeek.Of(turn.Now), turn.Player.CrewLife.SeasonOf(CrewWeek.Of(turn.Now)).Missions);
        (answer.Page, answer.LastPage) = (1, 1);
        foreach (var (number, mission) in turn.Master.guild_mission.data.Index())
        {
            var count = Math.Min(mission.param1_value, CountOf(turn, mission, season));
            answer.GuildMissionList.Add(new GuildMissionInfo((byte)(number + 1), mission.mission_id, taken.Contains(mission.mission_id) ? Taken : count >= mission.param1_value ? Done : (byte)0, count));
        }
        answer.PageSize = (short)answer.GuildMissionList.Count;
    }

    static void Answer(ReceiveGuildMissionRewardRequest request, ReceiveGuildMissionRewardResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Crew != 0, Status.NoCrew);
        var (season, taken) = (CrewWeek.Of(turn.Now), turn.Player.CrewLife.SeasonOf(CrewWeek.Of(turn.Now)).Missions);
        foreach (var id in request.MissionIdList.Distinct())
        {
            var mission = turn.Master.guild_mission.data.Find(row => row.mission_id == id) ?? throw new Refusal(Status.NotFound);
            Refusal.Unless(!taken.Contains(id) && CountOf(turn, mission, season) >= mission.param1_value);
            taken.Add(id);
            answer.GuildMissionRewards.Rewards.Add(turn.Give(Category.STONE, 0, mission.reward_guild_point));
        }
    }

    static void Answer(GetGuildCategoryRankingRequest request, GetGuildCategoryRankingResponse answer, Turn turn)
    {
        var (season, page) = (request.SeasonId < 0 ? CrewWeek.Of(turn.Now) : request.SeasonId, Math.Max(1, request.Page));
        var ranking = CrewStore.Ranking(CrewStore.Totals(turn, season), request.RankingCategory);
        (answer.Page, answer.PageSize, answer.IsNextPage, answer.PrevSeasonId) = (page, RankPage, (byte)(ranking.Count > page * RankPage ? 1 : 0), season - 1);
        foreach (var (index, place) in ranking.Index().Skip((page - 1) * RankPage).Take(RankPage))
        {
            var card = CrewStore.CardOf(turn, place.Crew);
            answer.GuildRankingRecordInfoList.Add(new GuildRankingRecordInfo(card.GuildId, card.GuildName, card.IconCategory, card.IconId, card.TierId, index + 1, place.Points));
        }
    }

    static void Answer(ReceiveGuildRewardRequest request, ReceiveGuildRewardResponse answer, Turn turn)
    {
        var season = CrewWeek.Of(turn.Now) - 1;
        var own = turn.Player.CrewLife.Seasons.GetValueOrDefault(season);
        Refusal.Unless(own is { HasResult: false } && CrewStore.Find(turn, own.Crew) != null, Status.NotFound);
        own!.HasResult = true;
        var rival = CrewStore.RivalOf(turn, own.Crew, season);
        var totals = CrewStore.Totals(turn, season);
        (answer.CompletionAggregateSeasonId, answer.GuildName, answer.RivalGuildName) = (season, CrewStore.Find(turn, own.Crew)!.Name, CrewStore.Find(turn, rival)?.Name ?? "");
        (answer.GuildPointAll, answer.RivalGuildPointAll) = (totals.GetValueOrDefault(own.Crew).All, totals.GetValueOrDefault(rival).All);
        answer.MatchResult = (byte)(answer.GuildPointAll >= answer.RivalGuildPointAll ? 1 : 0);
        (answer.TotalRanking, answer.BattleCategoryRanking) = (PlaceOf(totals, own.Crew, 0), PlaceOf(totals, own.Crew, 1));
        (answer.ActiveCategoryRanking, answer.CollectorCategoryRanking) = (PlaceOf(totals, own.Crew, 2), PlaceOf(totals, own.Crew, 3));
        answer.ContributePoint = own.Battles + own.Activity + own.Finds;
        if (answer.MatchResult == 1) answer.RankingMatchRewards.Rewards.Add(turn.Give(Category.STONE, 0, 50));
        if (answer.TotalRanking is > 0 and <= 10) answer.TotalRankingRewards.Rewards.Add(turn.Give(Category.STONE, 0, 110 - answer.TotalRanking * 10));
        if (answer.ContributePoint > 0) answer.ContributeRewards.Rewards.Add(turn.Give(Category.QUIB, 0, answer.ContributePoint * 50));
    }

    /// <summary>What players do anyway counts for their crew.</summary>
    public static void EarnForCrew(this Turn turn, MissionCondition condition, int times)
    {
        if (turn.Player.CrewLife.Crew == 0) return;
        var season = turn.Player.CrewLife.SeasonOf(CrewWeek.Of(turn.Now));
        switch (condition)
        {
            case MissionCondition.StageCleared: season.Battles += 10 * times; break;
            case MissionCondition.StaminaSpent: season.Activity += times; break;
            case MissionCondition.DaysPlayed: season.Activity += 20; break;
            case MissionCondition.Drawn: season.Finds += 5 * times; break;
            case MissionCondition.DeliveryCollected: season.Finds += 10 * times; break;
        }
    }

    /// <summary>Some battles are worth more to a crew than others.</summary>
    public static void EarnBattlePoints(this Turn turn, int points)
    {
        if (turn.Player.CrewLife.Crew != 0) turn.Player.CrewLife.SeasonOf(CrewWeek.Of(turn.Now)).Battles += points;
    }

    static CrewSeason SeasonOf(this CrewLife life, int season)
    {
        if (!life.Seasons.TryGetValue(season, out var own)) life.Seasons[season] = own = new CrewSeason();
        if (life.Crew != 0) own.Crew = life.Crew;
        // Only the last one still has something to tell.
        foreach (var old in life.Seasons.Keys.Where(old => old < season - 1).ToArray()) life.Seasons.Remove(old);
        return own;
    }

    static long CountOf(Turn turn, guild_mission.Data mission, int season) => turn.Player.CrewLife.Crew == 0 ? 0 : CrewStore.TotalOf(turn, turn.Player.CrewLife.Crew, season).Of(mission.mission_condition_id);

    static int PlaceOf(Dictionary<long, CrewPoints> totals, long crew, int category) => CrewStore.Ranking(totals, category).FindIndex(place => place.Crew == crew) + 1;

    static int CheersToday(Turn turn) => turn.Player.CrewLife.CheerDay == turn.Day ? turn.Player.CrewLife.Cheered.Count : 0;

    /// <summary>Every player keeps his own entries; together they are the log of the crew.</summary>
    static List<GuildLog> LogOf(Turn turn)
    {
        var crew = turn.Player.CrewLife.Crew;
        Refusal.Unless(crew != 0, Status.NoCrew);
        var most = turn.Master.guild_common_setting.Number("log_message_max_num", 50);
        return [.. turn.Game.Owners(nameof(CrewLife)).Append(turn.Player.Uid).Distinct().Select(turn.Game.Find).SelectMany(player => player.CrewLife.Log.Where(entry => entry.Crew == crew)
            .Select(entry => new GuildLog(entry.Id, entry.Time, player.Profile.Name, entry.Kind, entry.Fighter, 0, 0))).OrderByDescending(static entry => entry.SendDate).Take(most)
            .Select(entry => { entry.ThreadMessageCount = RepliesTo(turn, entry.LogId).Count(); return entry; })];
    }

    static IEnumerable<(string Name, CrewReply Reply)> RepliesTo(Turn turn, long log) => turn.Game.Owners(nameof(CrewLife)).Append(turn.Player.Uid).Distinct().Select(turn.Game.Find)
        .SelectMany(player => player.CrewLife.Replies.Where(reply => reply.Log == log).Select(reply => (player.Profile.Name, reply)));
}
