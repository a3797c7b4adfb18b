/*
 * Answers the commands of life in a crew and keeps count of what each player does for it. Work is
 * written to the player's own record of the week, which SeasonOf finds, creates or exchanges when
 * the crew has changed; EarnForCrew, GatherForCrew and EarnBattlePoints add to it. Totals of the
 * whole crew are read back through CrewStore and measured against the missions. The home command
 * first settles what has happened meanwhile, then tells it, and marks it as heard.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>News about the crew that a player is told once.</summary>
internal static class CrewNews
{
    /// <summary>
    /// Values are those of JOIN_STATUS, so that stored news can be sent as the entry status without
    /// a table between them. None means that there is nothing to tell.
    /// </summary>
    public const byte None = 0,
        Accepted = (byte)JOIN_STATUS.ENTRY_APPLY,
        Denied = (byte)JOIN_STATUS.ENTRY_DENY,
        CrewEnded = (byte)JOIN_STATUS.DISSSOVE,
        ForgottenCrewEnded = (byte)JOIN_STATUS.FORCE_DISSSOVE,
        Removed = (byte)JOIN_STATUS.REMOVED,
        IsCaptain = (byte)JOIN_STATUS.MASTER_SET,
        LostCaptain = (byte)JOIN_STATUS.MASTER_REMOVED;
}

/// <summary>The days of a crew: where a player stands, its members, their cheers, and what all work for together.</summary>
internal static class CrewLifeRules
{
    /// <summary>
    /// Done and Taken are states of a mission, where 0 stands for one that isn't reached yet. The
    /// other three tell clients how this week's rival stands.
    /// </summary>
    private const byte Done = 1,
        Taken = 2,
        RivalGaveUp = 0,
        RivalIsActive = 1,
        NoRival = 99;
    /// <summary>
    /// Sent in place of an id or a time when there is none. Requests may carry it too, and it is
    /// then treated like 0.
    /// </summary>
    private const int None = -1;

    /// <summary>Missions about an event, and about a thing. The others count points.</summary>
    private const int Stages = 4,
        Things = 5;

    private static void Answer(GetGuildHomeInfoRequest request, GetGuildHomeInfoResponse answer, Turn turn)
    {
        // Both calls can change the crew, the request and the news of the player, so they come
        // before anything is read for the answer.
        turn.HearCaptain();
        turn.LookAfterCrew();
        var (life, week) = (turn.Player.CrewLife, CrewWeek.Of(turn.Now));
        answer.CurrentSeasonId = week;
        // News goes before the lasting state. A player who was just accepted has a crew and news:
        // this answer says ENTRY_APPLY, and the next one says JOINED because the news is cleared
        // below.
        answer.GuildEntryStatus = (byte)(
            life.News != CrewNews.None ? (JOIN_STATUS)life.News
            : life.Crew != 0 ? JOIN_STATUS.JOINED
            : life.Asked != 0 ? JOIN_STATUS.ENTRY_WAIT
            : life.FreeFrom > turn.Now ? JOIN_STATUS.UNJOIN_INTERVAL
            : JOIN_STATUS.UNJOIN
        );
        // Everything here is told once; the mark of the command keeps a repeated question from losing it.
        life.News = CrewNews.None;
        // While a request waits, the id is that of the crew that was asked, although the player
        // isn't a member yet.
        answer.GuildId =
            life.Crew != 0 ? life.Crew
            : life.Asked != 0 ? life.Asked
            : None;
        (answer.EntryIntervalEndTime, answer.SetupIntervalEndTime) = (life.FreeFrom, life.FreeFrom > turn.Now ? life.FreeFrom : None);
        (answer.SubtankCurrent, answer.SupportCount) = (Tank(turn), (short)CheersToday(turn));
        (answer.RecentlyGuildLog, answer.RivalGuildId, answer.RivalGuildStatus) = (new GuildLog { LogId = None }, None, NoRival);
        // Forgets old seasons before the player is told that a result waits.
        if (life.Crew != 0)
            life.SeasonOf(week);
        // Players who have left their crew since still took part in the race.
        answer.SeasonAggregateStatus = (byte)(CrewSeasonRules.Untold(turn) == null ? 0 : 1);
        // Players without a crew stop here, after the fields that matter to them too, such as a
        // waiting result.
        if (life.Crew == 0)
            return;

        answer.MemberAttribute = (byte)(CrewStore.Find(turn, life.Crew)?.Captain == turn.Player.Uid ? 1 : 0);
        // SeasonHeard and RivalHeard still hold what the last visit left. They are overwritten
        // only after both start flags are decided; earlier, neither flag would ever be set.
        if (life.SeasonHeard != week)
            answer.SeasonStartFlag = 1;
        var hasRivalGivenUp = CrewStore.HasRivalGivenUp(turn, life.Crew, week);
        // A race that is over already isn't announced.
        if (!hasRivalGivenUp && (life.SeasonHeard != week || life.RivalHeard != life.Crew))
            answer.GuildMatchStartFlag = 1;
        (life.SeasonHeard, life.RivalHeard) = (week, life.Crew);
        // Set even in a week without a rival; the rival's id then stays at None and its status at
        // NoRival.
        answer.RivalMatchingCompleteFlag = 1;
        if (CrewStore.RivalOf(turn, life.Crew, week) is not 0 and var rival)
            (answer.RivalGuildId, answer.RivalGuildStatus) = (rival, hasRivalGivenUp ? RivalGaveUp : RivalIsActive);
        // Comes after the tank was filled in above, because cheers add to it and the figure is
        // then replaced.
        HearCheers(turn, answer);
        answer.RecentlyGuildLog = CrewTalk.LogOf(turn).FirstOrDefault() ?? answer.RecentlyGuildLog;
    }

    private static void Answer(GetGuildInfoRequest request, GetGuildInfoResponse answer, Turn turn)
    {
        var code = request.GuildCode.ToString();
        // A crew is asked for by id or, with -1 or 0 as the id, by its code. The search yields 0
        // when no crew has that code, which the next line refuses.
        var id = request.GuildId is not (None or 0)
            ? request.GuildId
            : CrewStore.All(turn).FirstOrDefault(crew => CrewStore.Find(turn, crew)?.Code == code);
        Refusal.Unless(id != 0, Status.CrewGone);
        // A negative season asks for the current week.
        var season = request.SeasonId < 0 ? CrewWeek.Of(turn.Now) : request.SeasonId;
        var standings = CrewStore.Standings(turn, season);
        var points = standings.GetValueOrDefault(id);
        (answer.GuildBasicInfo, answer.SeasonId) = (CrewStore.CardOf(turn, id), season);
        (answer.PointOverall, answer.PointBattle, answer.PointActive, answer.PointCollector) = (
            points.All,
            points.Battles,
            points.Activity,
            points.Finds
        );
        (answer.RankingOverall, answer.RankIdOverall) = CrewSeasonRules.PlaceOf(standings, id, 0);
        (answer.RankingBattle, answer.RankIdOBattle) = CrewSeasonRules.PlaceOf(standings, id, 1);
        (answer.RankingActive, answer.RankIdActive) = CrewSeasonRules.PlaceOf(standings, id, 2);
        (answer.RankingCollector, answer.RankIdCollector) = CrewSeasonRules.PlaceOf(standings, id, 3);
    }

    private static void Answer(GetUserGuildPointRequest request, GetUserGuildPointResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Crew != 0, Status.NoCrew);
        // Counts only what was done for the present crew. Work for a crew that was left earlier in
        // the week isn't included.
        var own = CrewStore.PointsOf(turn, turn.Player.Uid, turn.Player.CrewLife.Crew, CrewWeek.Of(turn.Now));
        (answer.PointBattle, answer.PointActive, answer.PointCollector, answer.PointOverall) = (
            (int)own.Battles,
            (int)own.Activity,
            (int)own.Finds,
            (int)own.All
        );
    }

    private static void Answer(GetGuildMemberListRequest request, GetGuildMemberListResponse answer, Turn turn)
    {
        // With -1 or 0 players ask about their own crew. When no crew is found for the id, the
        // next line refuses with NoCrew.
        var id = request.GuildId is None or 0 ? turn.Player.CrewLife.Crew : request.GuildId;
        var (captain, season) = (CrewStore.Find(turn, id)?.Captain ?? throw new Refusal(Status.NoCrew), CrewWeek.Of(turn.Now));
        var stays = CrewStore.StaysOf(turn, id);
        // Players have positive ids and residents negative ones, so both fit in one list and can
        // be told apart later.
        foreach (var uid in (List<long>)[.. CrewStore.PlayersOf(turn, id), .. CrewStore.ResidentsOf(turn, id)])
        {
            // A member without a card is left out of the list.
            if (turn.CardOf(uid) is not { } card)
                continue;
            // Residents were there when they came aboard.
            var cameAt = stays.Find(stay => stay.Who == uid && stay.Until == 0)?.From ?? 0;
            var points = CrewStore.PointsOf(turn, uid, id, season);
            // Last access is never earlier than the start of a resident's present stay. The cheer
            // mark asks CheersToday first, because the list of cheered members keeps yesterday's
            // names until the player cheers again.
            answer.GuildMemberList.Add(
                new GuildMember(
                    uid,
                    card.PlayerName,
                    Math.Max(card.LastAccess, cameAt),
                    card.TitleItemId,
                    card.CharacterId,
                    card.CharaLevel,
                    card.CharaRank,
                    card.CharaAwakenRank,
                    (int)points.All,
                    (int)points.Battles,
                    (int)points.Activity,
                    (int)points.Finds,
                    (byte)(uid == captain ? 1 : 0),
                    (byte)(CheersToday(turn) > 0 && turn.Player.CrewLife.Cheered.Contains(uid) ? 1 : 0)
                )
            );
        }
    }

    private static void Answer(SupportGuildMemberRequest request, SupportGuildMemberResponse answer, Turn turn)
    {
        var life = turn.Player.CrewLife;
        Refusal.Unless(life.Crew != 0, Status.NoCrew);
        // Nobody cheers for themselves, and the other must be in the same crew now.
        Refusal.Unless(request.UserId != turn.Player.Uid && turn.IsAboard(request.UserId, life.Crew), Status.CrewMemberGone);
        // The first cheer of a day empties the list. This has to happen before the limit is
        // checked, or yesterday's cheers would use up today's.
        if (life.CheerDay != turn.Day)
            (life.CheerDay, life.Cheered) = (turn.Day, []);
        Refusal.Unless(
            life.Cheered.Count < turn.Master.guild_common_setting.Number("support_max_num", 3) && !life.Cheered.Contains(request.UserId),
            Status.CheersUsedUp
        );
        life.Cheered.Add(request.UserId);
        // Each cheer is worth 5 points of activity to the crew, so three in a day bring 15.
        life.SeasonOf(CrewWeek.Of(turn.Now)).Activity += 5;
        // Only players keep a counter of cheers received, which HearCheers pays out at their next
        // visit. Residents have negative ids and no such record.
        if (request.UserId > 0)
            turn.Game.Find(request.UserId).CrewLife.CheersReceived++;
        // The player who cheers is paid a tank as well. The flag tells clients that it went to the
        // gifts.
        if (turn.Give(Category.ENERGY_TANK, 0, 1).ResultCode == ThingResult.SentAsGift)
            answer.EnergyPresentFlg = 1;
        (answer.SupportCount, answer.SubtankCurrent) = ((short)life.Cheered.Count, (int)turn.Held(Category.ENERGY_TANK, 0));
    }

    private static void Answer(GetGuildMissionInfoRequest request, GetGuildMissionInfoResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Crew != 0, Status.NoCrew);
        var season = CrewWeek.Of(turn.Now);
        // SeasonOf creates this week's record if there is none and moves it to the present crew,
        // so even this question can change the player.
        var (points, taken) = (PointsOfCrew(turn, season), turn.Player.CrewLife.SeasonOf(season).Missions);
        foreach (var (number, mission) in turn.Master.guild_mission.data.Index())
        {
            // Progress stops at the goal: 130 points towards 100 are shown as 100.
            var count = Math.Min(mission.param1_value, CountOf(points, mission));
            // Taken is tested first, since a mission that was collected still has its goal reached
            // and would otherwise show as Done again. Numbers start at 1.
            answer.GuildMissionList.Add(
                new GuildMissionInfo(
                    (byte)(number + 1),
                    mission.mission_id,
                    taken.Contains(mission.mission_id) ? Taken
                        : count >= mission.param1_value ? Done
                        : (byte)0,
                    count
                )
            );
        }
    }

    /// <summary>The crew has reached a mission for which the player hasn't collected the reward.</summary>
    public static bool HasMissionsToCollect(this Turn turn)
    {
        if (turn.Player.CrewLife.Crew == 0)
            return false;
        var week = CrewWeek.Of(turn.Now);
        // Looks the record up without SeasonOf, so that asking for the mark creates and moves
        // nothing. No record means that nothing was taken yet.
        var (points, taken) = (PointsOfCrew(turn, week), turn.Player.CrewLife.Seasons.GetValueOrDefault(week)?.Missions ?? []);
        return turn.Master.guild_mission.data.Exists(mission =>
            !taken.Contains(mission.mission_id) && CountOf(points, mission) >= mission.param1_value
        );
    }

    /// <summary>Each member collects their own reward for what the crew has reached; the crew gains points each time.</summary>
    private static void Answer(ReceiveGuildMissionRewardRequest request, ReceiveGuildMissionRewardResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.CrewLife.Crew != 0, Status.NoCrew);
        var week = CrewWeek.Of(turn.Now);
        // The crew's points are read once for the whole request, before the loop adds any bonus.
        var (points, season) = (PointsOfCrew(turn, week), turn.Player.CrewLife.SeasonOf(week));
        // An id that is sent twice is paid once. Without Distinct the second one would be refused
        // as already taken.
        foreach (var id in request.MissionIdList.Distinct())
        {
            var mission = turn.Master.guild_mission.data.Find(row => row.mission_id == id) ?? throw new Refusal(Status.NotFound);
            Refusal.Unless(!season.Missions.Contains(id) && CountOf(points, mission) >= mission.param1_value);
            season.Missions.Add(id);
            // The bonus goes into the collecting player's own record, which is how each member who
            // collects adds to the crew's points.
            season.Bonus += mission.reward_guild_point;
            answer.GuildMissionRewards.Rewards.AddRange(turn.Give(CrewPrizes.OfMission(mission)));
        }
    }

    /// <summary>What players do anyway counts for their crew.</summary>
    /// <param name="param">Of a victory the stage.</param>
    public static void EarnForCrew(this Turn turn, MissionCondition condition, int times, long param)
    {
        if (turn.Player.CrewLife.Crew == 0)
            return;
        var season = turn.Player.CrewLife.SeasonOf(CrewWeek.Of(turn.Now));
        // Conditions that aren't listed here bring a crew nothing.
        switch (condition)
        {
            case MissionCondition.StageCleared:
                season.Battles += 10 * times;
                // Each victory gives battle points, but the separate count of stages grows only
                // for stages of an event that a mission names.
                if (
                    turn.Master.guild_mission.data.Exists(mission =>
                        mission.mission_condition_id == Stages && IsAbout(turn, mission, param)
                    )
                )
                    season.Stages += times;
                break;
            case MissionCondition.StaminaSpent:
                // Here times is the amount of stamina, so each point spent is one point of
                // activity.
                season.Activity += times;
                break;
            case MissionCondition.DaysPlayed:
                // A day is worth 20 whatever times says, unlike the other cases.
                season.Activity += 20;
                break;
            case MissionCondition.Drawn:
                // Ten draws bring 50 points.
                season.Finds += 5 * times;
                break;
            case MissionCondition.DeliveryCollected:
                season.Finds += 10 * times;
                break;
        }
    }

    /// <summary>A mission names an event by the text of its name.</summary>
    private static bool IsAbout(Turn turn, guild_mission.Data mission, long stage) =>
        turn.Master.story_event.data.Find(row => row.story_event_group_name_id == mission.param3_value) is { } tale
        && turn.Master.story_event_group.data.Exists(episode =>
            episode.story_event_group_id == tale.story_event_group_id
            && (
                episode.story_event_story_master_normal_id == stage
                || episode.story_event_story_master_hard_id == stage
                || episode.story_event_story_master_vortan_id == stage
                || episode.story_event_story_master_despair_id == stage
            )
        );

    /// <summary>What battles leave behind can be what all gather.</summary>
    public static void GatherForCrew(this Turn turn, IEnumerable<RewardResult> found)
    {
        // The first mission about a thing decides what is gathered, by category in param2 and by
        // id in param3. Without such a mission nothing counts.
        if (
            turn.Player.CrewLife.Crew == 0
            || turn.Master.guild_mission.data.Find(static row => row.mission_condition_id == Things) is not { } mission
        )
            return;
        var count = found
            .Where(reward => (reward.Item.CategoryId, reward.Item.ItemId) == (mission.param2_value, mission.param3_value))
            .Sum(static reward => reward.Item.ItemCount);
        // Asks for the record only when something was found, so that other battles don't create
        // one.
        if (count > 0)
            turn.Player.CrewLife.SeasonOf(CrewWeek.Of(turn.Now)).Things += count;
    }

    /// <summary>Some battles are worth more to a crew than others.</summary>
    public static void EarnBattlePoints(this Turn turn, int points)
    {
        if (turn.Player.CrewLife.Crew != 0)
            turn.Player.CrewLife.SeasonOf(CrewWeek.Of(turn.Now)).Battles += points;
    }

    /// <summary>
    /// Yields the player's record for a season and makes sure that it belongs to the present crew.
    /// Work must be added to what this returns, not to a record kept from before a change of crew.
    /// </summary>
    public static CrewSeason SeasonOf(this CrewLife life, int season)
    {
        if (!life.Seasons.TryGetValue(season, out var own))
            life.Seasons[season] = own = new CrewSeason { Crew = life.Crew };
        // A player without a crew keeps the last record as it is. It is put aside only when
        // another crew takes its place.
        if (life.Crew != 0 && own.Crew != life.Crew)
            own = life.ChangeCrew(season, own);
        // Seasons before the last Kept ones go, unless a prize is still owed. If Kept were 4,
        // season 40 would keep 36 and drop 35. ToArray ends the search before entries are removed.
        foreach (var old in life.Seasons.Keys.Where(old => old < season - CrewSeasonRules.Kept && !life.IsOwed(old)).ToArray())
        {
            life.Seasons.Remove(old);
            life.Earlier.Remove(old);
        }
        return own;
    }

    /// <summary>The player has worked in this season and not received its prize.</summary>
    private static bool IsOwed(this CrewLife life, int season) =>
        !life.Seasons[season].HasResult && life.WorkIn(season).Any(static work => CrewPoints.Of(work).All > 0);

    /// <summary>Work counts for the crew for which it was done. A mission pays once a week, in whatever crew.</summary>
    private static CrewSeason ChangeCrew(this CrewLife life, int season, CrewSeason last)
    {
        if (!life.Earlier.TryGetValue(season, out var earlier))
            life.Earlier[season] = earlier = [];
        // A record made while the player had no crew is dropped, apart from its missions, which
        // are handed on below.
        if (last.Crew != 0)
            earlier.Add(last);
        // Someone who returns finds their old work again: from crew 7 to 9 and back to 7, the
        // record for 9 is put aside and the one for 7 continues.
        var own = earlier.Find(work => work.Crew == life.Crew) ?? new CrewSeason { Crew = life.Crew };
        // The current record must not stay among the earlier ones too, or WorkIn would count it
        // twice.
        earlier.Remove(own);
        own.Missions = last.Missions;
        return life.Seasons[season] = own;
    }

    /// <summary>All work of a player in a season, by crew.</summary>
    public static IEnumerable<CrewSeason> WorkIn(this CrewLife life, int season) =>
        life.Seasons.TryGetValue(season, out var last) ? [last, .. life.Earlier.GetValueOrDefault(season) ?? []] : [];

    private static CrewPoints PointsOfCrew(Turn turn, int season) =>
        CrewStore.Totals(turn, season).GetValueOrDefault(turn.Player.CrewLife.Crew);

    /// <summary>
    /// Picks the number that a mission measures: 0 stands for all that was earned, two kinds have
    /// counters of their own, and other kinds are left to CrewPoints.
    /// </summary>
    private static long CountOf(CrewPoints points, guild_mission.Data mission) =>
        mission.mission_condition_id switch
        {
            0 => points.Earned,
            Stages => points.Stages,
            Things => points.Things,
            var kind => points.In(kind),
        };

    /// <summary>
    /// The list is emptied only by the next cheer, so names from another day count as none.
    /// </summary>
    private static int CheersToday(Turn turn) => turn.Player.CrewLife.CheerDay == turn.Day ? turn.Player.CrewLife.Cheered.Count : 0;

    /// <summary>
    /// The answer has room for a short only: 40,000 tanks are told as 32,767 instead of wrapping
    /// round to a negative number.
    /// </summary>
    private static short Tank(Turn turn) => (short)Math.Min(short.MaxValue, turn.Held(Category.ENERGY_TANK, 0));

    private static void HearCheers(Turn turn, GetGuildHomeInfoResponse answer)
    {
        var life = turn.Player.CrewLife;
        // Cheers from players were counted as they came, while those of residents are worked out
        // since the last visit, or since joining if that was later.
        var cheers = life.CheersReceived + CrewTalk.CheersOfResidents(turn, Math.Max(life.CheersHeardAt, life.JoinedAt));
        (life.CheersReceived, life.CheersHeardAt) = (0, turn.Now);
        // Counter and time are already reset at this point, so a visit without cheers also moves
        // the start for the next one.
        if (cheers == 0)
            return;
        answer.ReceivedSupportCount = answer.SubtankAddCount = (short)cheers;
        turn.Count(MissionCondition.CheerReceived, cheers);
        if (turn.Give(Category.ENERGY_TANK, 0, cheers).ResultCode == ThingResult.SentAsGift)
            answer.EnergyPresentFlg = 1;
        // Read again, as the gift above may have changed what is held.
        answer.SubtankCurrent = Tank(turn);
    }
}
