using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Crews;

/// <summary>What a crew has reached in one category: its place, its tenth of all crews, and its points.</summary>
public sealed record CrewResult(int Category, int Place, int Band, long Points, long Bonus = 0);

/// <summary>Shared by all screens of a crew: requests, messages about refusals, and texts.</summary>
public static class CargoFunction
{
    public const int CurrentSeason = -1,
        OwnCrew = -1,
        Policies = 4,
        Categories = 4;

    /// <summary>Where series of texts begin.</summary>
    public const int FirstPoints = 6100,
        FirstCategory = 6200,
        FirstPolicy = 6402;
    private const int AnyPolicy = 6406;

    public const short RequestGone = (short)Api.Status.CrewRequestGone,
        StillCounting = 30119,
        NotRanked = (short)Api.Status.CrewUnranked;

    /// <summary>Refusals that have words of their own in the crews' texts.</summary>
    private static readonly HashSet<short> known =
    [
        (short)Api.Status.NotEnough,
        30104,
        RequestGone,
        (short)Api.Status.CrewFull,
        (short)Api.Status.CrewMemberGone,
        (short)Api.Status.CrewTextUnusable,
        (short)Api.Status.CrewTextShort,
        (short)Api.Status.CrewTextLong,
        CrewGone,
        (short)Api.Status.CrewLogGone,
        (short)Api.Status.CrewRepliesUsedUp,
        (short)Api.Status.CrewAlready,
        (short)Api.Status.CheersUsedUp,
        30201,
        CannotLead,
    ];

    public const short CrewGone = (short)Api.Status.CrewGone;

    /// <summary>Only another player can be captain.</summary>
    private const short CannotLead = (short)Api.Status.CrewCannotLead;

    /// <summary>The player is no longer in the crew: its pages must close.</summary>
    private const short NotAboard = (short)Api.Status.NoCrew;

    /// <summary>The player may not do this, so what the pages show is old.</summary>
    private const short NotAllowed = (short)Api.Status.CrewNotCaptain;

    /// <summary>Seasonal data is missing. While the season runs, that is no mistake.</summary>
    private static readonly HashSet<short> seasonal = [30118, StillCounting, NotRanked, 30208];

    public static UserData.CargoData.CargoHomeData Home => Player.Cargo.CargoHome;
    public static JOIN_STATUS Status => Home.Status;
    public static bool IsCaptain => Home.isJoined && Home.isCargoMaster;

    /// <summary>The kept answer is old. Players without a crew may be accepted at any time.</summary>
    public static bool IsDue => !Home.isJoined || Home.isUpdateRequestTime();

    /// <summary>The crew has ended, or the player was removed.</summary>
    public static bool HasLostCrew => Status is JOIN_STATUS.DISSSOVE or JOIN_STATUS.FORCE_DISSSOVE or JOIN_STATUS.REMOVED;

    /// <summary>The player is on a page of the crew.</summary>
    public static bool IsInCargoScene(SceneRoot root) => root.activeScene?.sceneTag.Contains("Cargo", StringComparison.Ordinal) == true;

    public static long OwnId => Home.response?.GuildId ?? OwnCrew;

    /// <summary>The player waits for this crew's answer.</summary>
    public static bool IsAsked(GuildBasicInfo crew) => Home.isEntryWait && OwnId == crew.GuildId;

    /// <param name="untold">A refusal that the caller tells the player, if at all.</param>
    /// <param name="onMissing">Gets the answer with that refusal, or one without data of the season. It may still tell other things.</param>
    public static IEnumerator Ask<TResponse>(
        SceneRoot root,
        IRequest<TResponse> request,
        Action<TResponse>? onSucceeded = null,
        short untold = 0,
        Action<TResponse>? onMissing = null
    )
        where TResponse : Response
    {
        TResponse? refused = null;
        short refusal = 0;
        yield return Server.Request(
            request,
            onSucceeded,
            answer =>
            {
                (refused, refusal) = (answer, answer.ResultStatus);
                return !known.Contains(refusal) && !IsSeasonal() && refusal is not (NotAboard or NotAllowed);
            }
        );
        if (refused == null)
            yield break;
        if (IsSeasonal() && HasSeasonChanged)
            yield return CheckSeasonChange(root);
        else if (IsSeasonal() || refusal == untold)
            onMissing?.Invoke(refused);
        else if (refusal == CannotLead)
            yield return root.Alert(WaitForCaptain(root.World, Texts.Cargo.OnlyPlayersLeadDays, Texts.Cargo.OnlyPlayersLeadHours));
        else if (known.Contains(refusal))
            yield return root.Notice(Words.Of(root.World, Kind.CARGO, refusal));
        if (refusal == NotAllowed)
        {
            yield return root.Notice(Texts.Com.NothingSpent, refusal);
            Player.Cargo.Forget();
            root.ForceHomeBack();
        }
        if (refusal != NotAboard)
            yield break;
        Home.Clear();
        yield return Refresh(root);
        yield return LeavePage(root);

        // What the crew did in an ended race can no longer be collected, whatever the servers call that.
        bool IsSeasonal() => seasonal.Contains(refusal) || request is ReceiveGuildMissionRewardRequest && HasSeasonChanged;
    }

    /// <summary>What a crew tells of itself. The server is asked only when the kept answer is old.</summary>
    public static IEnumerator AskInfo(
        SceneRoot root,
        AnswerCash<(int Season, long Guild), GetGuildInfoResponse> kept,
        (int Season, long Guild) crew,
        Action<GetGuildInfoResponse> onEnd
    )
    {
        if (kept.IsDue(crew))
            yield return Ask(root, new GetGuildInfoRequest(0, crew.Guild, "", crew.Season), answer => kept.Set(crew, answer));
        if (kept.Get(crew) is { } info)
            onEnd(info);
    }

    public static IEnumerator AskOwnInfo(SceneRoot root, Action<GetGuildInfoResponse> onEnd) =>
        AskInfo(root, Player.Cargo.CargoInfoList, (Home.response?.CurrentSeasonId ?? CurrentSeason, OwnId), onEnd);

    /// <summary>Asks for a long list page by page. A refused page ends it with what has come so far.</summary>
    /// <param name="page">The request for a page, from 1 on.</param>
    /// <param name="read">The number of the last page, and the things on this one.</param>
    public static IEnumerator AskAll<TResponse, T>(
        SceneRoot root,
        Func<byte, IRequest<TResponse>> page,
        Func<TResponse, (byte Last, List<T> Things)> read,
        Action<List<T>> onEnd
    )
        where TResponse : Response
    {
        List<T> all = [];
        for (int number = 1, last = 1; number <= last; number++)
        {
            last = 0;
            yield return Ask(
                root,
                page((byte)number),
                answer =>
                {
                    (last, var things) = read(answer);
                    all.AddRange(things);
                }
            );
        }
        onEnd(all);
    }

    public static IEnumerator AskMembers(SceneRoot root, long crew, Action<List<GuildMember>> onEnd) =>
        AskAll(
            root,
            page => new GetGuildMemberListRequest(0, crew, page),
            static answer => (answer.LastPage, answer.GuildMemberList),
            onEnd
        );

    /// <summary>Players who want to join the player's crew.</summary>
    public static IEnumerator AskApplicants(SceneRoot root, Action<List<UserInfo>> onEnd) =>
        AskAll(
            root,
            static page => new GetGuildPendingUserListRequest(0, page),
            static answer => (answer.LastPage, answer.PendingUserList),
            onEnd
        );

    /// <summary>Tells the player what has changed, and leads on.</summary>
    public static IEnumerator LeavePage(SceneRoot root)
    {
        yield return root.Alert(NewsOf(root.World) ?? Words.Of(root.World, Texts.Cargo.NotAboard));
        // Another crew may have accepted the player.
        if (Home.isJoined)
            root.ForceCargoTopBack();
        else
            root.ForceHomeBack();
    }

    /// <summary>Asks for the player's crew. News that the server sends only once are kept until shown.</summary>
    public static IEnumerator Refresh(SceneRoot root)
    {
        var isNew = false;
        yield return Ask(
            root,
            new GetGuildHomeInfoRequest(0, TimeFunction.NowUnixTime),
            answer =>
            {
                var earlier = Home.response?.GuildId == answer.GuildId ? Home.response : null;
                if (earlier is { ReceivedSupportCount: > 0 })
                {
                    answer.ReceivedSupportCount += earlier.ReceivedSupportCount;
                    answer.SubtankAddCount += earlier.SubtankAddCount;
                    answer.EnergyPresentFlg |= earlier.EnergyPresentFlg;
                }
                // The crew's page tells this after the results of races, which ask again.
                if (earlier?.GuildEntryStatus == (byte)JOIN_STATUS.MASTER_REMOVED && answer.GuildEntryStatus == (byte)JOIN_STATUS.JOINED)
                    answer.GuildEntryStatus = earlier.GuildEntryStatus;
                Home.UpdateHomeInfo(answer);
                isNew = true;
            }
        );
        if (!isNew || !Home.isJoined)
            yield break;
        var (saved, home) = (Saved.cargoSaveData, Home.response!);
        saved.authNotification.Update(home.GuildId, home.MemberAttribute, isSet: Status == JOIN_STATUS.MASTER_SET);
        var start = saved.startData;
        if ((start.cargoId, start.seasonId) != (home.GuildId, home.CurrentSeasonId))
            (start.cargoId, start.seasonId, start.seasonStartFlag, start.matchStartFlag) = (home.GuildId, home.CurrentSeasonId, 0, 0);
        start.seasonStartFlag |= home.SeasonStartFlag;
        start.matchStartFlag |= home.GuildMatchStartFlag;
        yield return saved.SaveProc();
    }

    /// <summary>Tells and pays each finished race, the oldest first, also to players who have left their crew since.</summary>
    public static IEnumerator TellRaces(SceneRoot root)
    {
        const byte NoMatch = 99;
        while (Home.isSeasonAggregateStatus)
        {
            Home.response!.SeasonAggregateStatus = 0;
            ReceiveGuildRewardResponse? result = null;
            yield return Ask(root, new ReceiveGuildRewardRequest(0, TimeFunction.NowUnixTime), answer => result = answer);
            if (result == null)
                yield break;
            if (result.MatchResult != NoMatch)
                yield return root.Open<CargoRankingMatchingResultDialog>(dialog => dialog.Setting(result));
            yield return root.Open<CargoSeasonResultDialog>(dialog => dialog.Setting(result));
            // The pages of the result have shown the things.
            yield return root.ItemGetProc(ItemParameter.TAG_CARGO_SEASON_REWARD, isShown: true);
            yield return Refresh(root);
        }
    }

    /// <summary>One-time news, by the state in which the server told them.</summary>
    /// <param name="isMenu">The player isn't on a page of the crew, which tells about captains itself.</param>
    public static string? NewsOf(World world, bool isMenu = false) =>
        Status switch
        {
            JOIN_STATUS.UNJOIN_INTERVAL => Rest(world, 9001, Home.response!.EntryIntervalEndTime),
            JOIN_STATUS.ENTRY_APPLY => Words.Of(world, Texts.Cargo.WelcomeAboard),
            JOIN_STATUS.ENTRY_DENY => Words.Of(world, Texts.Cargo.RequestDeclined),
            JOIN_STATUS.DISSSOVE => Words.Of(world, isMenu ? Texts.Cargo.CrewHasEnded : Texts.Cargo.CrewEndedPagesClosed),
            JOIN_STATUS.FORCE_DISSSOVE => Words.Of(world, Texts.Cargo.EndedUnvisited, Setting("dissolution_days")),
            JOIN_STATUS.REMOVED => Words.Of(world, isMenu ? Texts.Cargo.RemovedFromCrew : Texts.Cargo.RemovedPagesClosed),
            JOIN_STATUS.MASTER_SET or JOIN_STATUS.MASTER_REMOVED when !isMenu => Words.Of(world, Texts.Cargo.CaptainIsNew),
            _ => null,
        };

    public static int Setting(string name) => Master.guild_common_setting.Number(name, 0);

    // Words

    /// <summary>The waiting time after leaving a crew, and how much of it is left.</summary>
    /// <param name="first">The text for hours and minutes; those for hours and for minutes follow.</param>
    public static string Rest(World world, int first, long end) =>
        WaitOf(world, first, GetLimitDateText(world, TimeFunction.FromUnixTime(end) - TimeFunction.NowDateTime));

    /// <summary>Days and hours are rounded up, minutes down.</summary>
    public static string GetLimitDateText(World world, TimeSpan span) =>
        span.TotalDays >= 1 ? Words.Of(world, Texts.Com.DaysLeft, (int)Math.Ceiling(span.TotalDays))
        : span.TotalHours >= 1 ? Words.Of(world, Texts.Com.HoursLeft, (int)Math.Ceiling(span.TotalHours))
        : Words.Of(world, Texts.Com.MinutesLeft, Math.Max(0, (int)span.TotalMinutes));

    /// <summary>The time after which another member replaces an absent captain.</summary>
    /// <param name="inDays">The text for whole days.</param>
    /// <param name="inHours">The text for less than a day.</param>
    public static string WaitForCaptain(World world, TextId inDays, TextId inHours, params object[] before)
    {
        var (days, hours) = Math.DivRem(Setting("master_auto_change_hour"), 24);
        return days >= 1 ? Words.Of(world, inDays, [.. before, days]) : Words.Of(world, inHours, [.. before, hours]);
    }

    /// <summary>The time between two crews, in one of three texts: hours and minutes, hours, minutes.</summary>
    public static string WaitOf(World world, int first, params object[] more)
    {
        var (hours, minutes) = Math.DivRem(Setting("entry_interval"), 60);
        return hours < 1 ? Words.Of(world, Kind.CARGO, first + 2, [minutes, .. more])
            : minutes < 1 ? Words.Of(world, Kind.CARGO, first + 1, [hours, .. more])
            : Words.Of(world, Kind.CARGO, first, [hours, minutes, .. more]);
    }

    public static string PolicyOf(World world, int policy) =>
        Words.Of(world, Kind.CARGO, policy is >= 0 and < Policies ? FirstPolicy + policy : AnyPolicy);

    public static string EntryOf(World world, int entry) => Words.Of(world, entry == 0 ? Texts.Cargo.Everyone : Texts.Cargo.OnRequest);

    public static string CategoryOf(World world, int category) => Words.Of(world, Kind.CARGO, FirstCategory + category);

    public static string TierOf(World world, int tier) =>
        Words.Of(world, Kind.CARGO_TIER, Master.guild_tier.data.Find(row => row.tier_id == tier)?.tier_text_id ?? tier);

    /// <summary>The average ranks that belong to a tier. The highest one has no end.</summary>
    public static (int Start, int? End) RanksOf(guild_tier.Data tier)
    {
        var next = Master
            .guild_tier.data.Where(row => row.tier_group_id == tier.tier_group_id && row.average_rank > tier.average_rank)
            .MinBy(static row => row.average_rank);
        return next == null ? (tier.average_rank, null) : (Math.Max(1, tier.average_rank), Math.Max(1, next.average_rank - 1));
    }

    public static string Describe(World world, GuildBasicInfo crew)
    {
        if (crew.GuildStatus != 1 && crew.GuildId != 0)
            return Words.Of(world, Texts.Cargo.Ended);
        return $"{TierOf(world, crew.TierId)}  ·  {MembersOf(world, crew)}\n{PolicyOf(world, crew.PolicyId)}  ·  {EntryOf(world, crew.EntrySetting)}";
    }

    /// <param name="average">The average rank of a crew's members, -1 before it is known.</param>
    public static string RankOf(World world, int average) =>
        average < 0 ? Words.Of(world, Texts.Cargo.NotRanked) : Words.Of(world, Texts.Cargo.AverageRank, Numbers.Grouped(average));

    public static string MembersOf(World world, GuildBasicInfo crew) =>
        Words.Of(world, Texts.Cargo.MembersOf, crew.MemberCount, crew.MemberMax);

    public static guild_season.Data? SeasonData(int season) => Master.guild_season.data.Find(row => row.id == season);

    public static string SeasonName(World world, int season) =>
        SeasonData(season) is { } row ? Words.Of(world, Kind.CARGO_SEASON_NAME, row.season_name_id) : Words.Of(world, Texts.Cargo.CrewRace);

    public static string SeasonDate(World world, int season)
    {
        if (SeasonData(season) is not { } row)
            return "";
        var (begin, end) = Vortan.Rules.Period.Of(row.begin_date, row.end_date);
        return Words.Of(world, Texts.Com.ValueRange, TimeFunction.GetShortString(begin), TimeFunction.GetShortString(end));
    }

    /// <summary>Until the end of the race that the pages show.</summary>
    public static string TimeLeft(World world) =>
        GetLimitDateText(world, TimeSpan.FromMilliseconds(CrewWeek.End(Home.response?.CurrentSeasonId ?? 0) - TimeFunction.NowUnixTime));

    // Results by category

    public static CrewResult[] ResultsOf(GetGuildInfoResponse info) =>
        [
            new(0, info.RankingOverall, info.RankIdOverall, info.PointOverall),
            new(1, info.RankingBattle, info.RankIdOBattle, info.PointBattle),
            new(2, info.RankingActive, info.RankIdActive, info.PointActive),
            new(3, info.RankingCollector, info.RankIdCollector, info.PointCollector),
        ];

    public static CrewResult[] ResultsOf(GetGuildRankingResponse info) =>
        [
            new(0, info.RankingOverall, info.RankIdOverall, info.PointOverall, info.PointBonus),
            new(1, info.RankingBattle, info.RankIdBattle, info.PointBattle),
            new(2, info.RankingActive, info.RankIdActive, info.PointActive),
            new(3, info.RankingCollector, info.RankIdCollector, info.PointCollector),
        ];

    /// <summary>The places of the season are not final yet.</summary>
    public static bool IsCounting(GetGuildInfoResponse info) => info.RankingInfoStatus == 1;

    public static string PlaceOf(World world, CrewResult result)
    {
        if (result.Points <= 0)
            return Words.Of(world, Texts.Cargo.NotRanked);
        var rate = Master.guild_ranking.data.Find(row => row.rank_id == result.Band)?.average_rank_percentage ?? 0;
        return Words.Of(world, Texts.Cargo.PlaceAndShare, Numbers.Grouped(result.Place), rate);
    }

    public static RowCell Show(this RowCell row, World world, CrewResult result)
    {
        row.Show(CategoryOf(world, result.Category), PlaceOf(world, result));
        if (result.Points <= 0)
            return row;
        row.Count(Numbers.Grouped(result.Points));
        return result.Bonus > 0 ? row.Note(Words.Of(world, Texts.Cargo.PointsBonus, Numbers.Grouped(result.Bonus))) : row;
    }

    public static bool HasSeasonChanged =>
        Home is { isJoined: true, response: { } home } && home.CurrentSeasonId != CrewWeek.Of(TimeFunction.NowUnixTime);

    /// <summary>A race has ended while the player was looking: lead back to the crew's home.</summary>
    public static IEnumerator CheckSeasonChange(SceneRoot root)
    {
        if (!HasSeasonChanged)
            yield break;
        yield return root.Alert(Words.Of(root.World, Texts.Cargo.RaceEnded));
        Player.Cargo.Forget();
        root.ForceCargoTopBack();
    }
}
