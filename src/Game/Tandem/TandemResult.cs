/*
 * Carries a battle of two from its order to the figures that the result page reads. Fight builds
 * the order, and the overrides below answer the base class about pages, counting and the request
 * to the server. Decide stores the report in Battle, which Request and CrewPoints read later.
 * BeforeReport and AfterReport take the same two readings, task progress and crew points, so that
 * the gain can be told from the difference. A teacher (practice) or a Giant changes the order, the
 * pages and the request.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Game.Battle;
using Vortan.Game.Results;
using Vortan.Game.Stories;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Peer.Link;

namespace Vortan.Game.Tandem;

/// <summary>A battle of two against a stage's opponent or a giant, from the room to its rewards.</summary>
public sealed class TandemResult(SceneRoot root, TandemMatch match) : Sortie<Response>(root)
{
    private const byte Won = 1,
        Lost = 0;
    /// <summary>
    /// Both requests take exactly this many task flags; Request pads or cuts its list to fit.
    /// </summary>
    private const int Tasks = 7;

    private readonly long partnerId = match.PartnerId;
    /// <summary>
    /// Negative means that no reading has arrived, because 0 is a possible total. CrewPoints tests
    /// for this.
    /// </summary>
    private long crewBefore = -1,
        crewAfter = -1;

    public coop_level.Data Level { get; } = DopUserData.Rounds.LevelOf(match.DopId)!;
    /// <summary>
    /// Null on an ordinary stage. This alone chooses the kind of request, the tag of the result
    /// page and whether missions count the battle.
    /// </summary>
    public story_master.Data? Giant { get; } = DopUserData.Rounds.RaidStageOf(match.DopId);
    public PeerTeam OwnTeam { get; } = match.Own;
    /// <summary>
    /// Read once at construction, so the match must know its partner by then.
    /// </summary>
    public PeerTeam PartnerTeam { get; } = match.Partner!;

    /// <summary>Tells the server that a lesson is finished. Null after other battles.</summary>
    public Routine? Lesson { get; private set; }

    /// <summary>
    /// Filled by Decide; its values mean nothing before that.
    /// </summary>
    public TandemReport Battle { get; private set; }
    public StoryFunction.ChallengeProgress? TasksBefore { get; private set; }
    public StoryFunction.ChallengeProgress? TasksAfter { get; private set; }

    /// <summary>Null when the server did not take the result.</summary>
    public Gains? Gains =>
        Report?.Answer switch
        {
            GetResultCooperateBattleResponse answer => Gains.Of(answer),
            GetResultCoopRaidBattleResponse answer => Gains.Of(answer),
            _ => IsCounted ? null : new Gains(null, []),
        };

    /// <summary>Rewards for fighting together.</summary>
    public IReadOnlyList<RewardResult> PartnerRewards =>
        Report?.Answer switch
        {
            GetResultCooperateBattleResponse answer => [.. answer.CooperateRewards.Rewards, .. answer.CooperateBonusRewards.Rewards],
            GetResultCoopRaidBattleResponse { Rewards: var rewards } =>
            [
                .. rewards.CooperateRewards.Rewards,
                .. rewards.CooperateBonusRewards.Rewards,
            ],
            _ => [],
        };

    /// <summary>Crew points for the victory, and the others that the crew has gained; null for players without a crew.</summary>
    public (int Win, int Bonus)? CrewPoints
    {
        get
        {
            // The later reading is indispensable; without it there is no total to split.
            if (crewAfter < 0)
                return null;
            var win = Battle.IsWon ? Level.coop_guild_point : 0;
            // Whatever the total gained beyond the victory's points. With 1000 before, 1300 after
            // and 200 for the win, the bonus is 100. Without an earlier reading the bonus is 0,
            // and the win is still shown.
            var bonus = crewBefore < 0 ? 0 : crewAfter - crewBefore - win;
            // A total that grew by less than the win's points gives a negative bonus, as with 1000
            // before, 1100 after and 200 for the win. Then neither part is claimed.
            return bonus < 0 ? (0, 0) : (win, (int)bonus);
        }
    }

    /// <summary>Null when nobody knows.</summary>
    public TextId? WhyNoCrewPoints { get; private set; } = match.Teacher != null ? Texts.Dop.OnlyPractice : null;

    /// <summary>The points that the player has earned for the crew since the race began.</summary>
    public long CrewTotal => crewAfter;

    /// <summary>The partner, for a friend request.</summary>
    public UserInfo Partner =>
        new(
            partnerId,
            PartnerTeam.Name,
            (short)PartnerTeam.RatingRank,
            PartnerTeam.TitleItemId,
            (int)PartnerTeam.RatingPoint,
            (short)PartnerTeam.Members[0].character_id,
            PartnerTeam.Members[0].level,
            (byte)PartnerTeam.Members[0].rank,
            (byte)PartnerTeam.Members[0].plentyRank,
            TimeFunction.NowUnixTime,
            PartnerTeam.Praise is { } praise ? [praise] : []
        );

    /// <summary>
    /// Starts the battle through the base class. Practice takes its order from the tutorial; other
    /// battles need both teams, the seed, the link and which side leads.
    /// </summary>
    public void Fight()
    {
        var order =
            match.Teacher != null
                ? DopMenuTutorial.Order(match)
                : TandemBattle.Order(match.DopId, match.OwnTeam, match.PartnerTeam, match.Seed, match.Link, match.Leads);
        // The match is tied to the ring's battle only once the scene begins, since the ring must
        // exist by then. A lost link and a failed load both end in CallOff.
        Fight(
            order with
            {
                EndsInTriumph = Giant != null,
                OnBegin = scene => match.Attach(scene.Ring!.Battle),
                OnLost = (_, _) => CallOff(),
                OnNotLoaded = CallOff,
            }
        );
    }

    /// <summary>
    /// Ends the match before naming the page to return to, so that no abandoned match stays open.
    /// </summary>
    private BackSceneInfo CallOff()
    {
        match.End();
        return TandemExtensions.TandemTop(match.DopId);
    }

    protected override BackSceneInfo ResultPage(BattleOutcome outcome)
    {
        var result = BackSceneInfo.To<DopBattleResult>(page =>
        {
            // Runs with the page at hand, not when the result is built. Lesson has to be started
            // before Setting, because the page is given this object there and would otherwise find
            // Lesson null.
            match.End();
            if (match.Teacher != null)
                Lesson = Root.Run(DopMenuTutorial.UpdateStep());
            page.Setting(this);
        });
        // Tables know the page by another name after a giant.
        return Giant == null ? result : result with { sceneTag = "BattleResultRaid" };
    }

    /// <summary>
    /// Both ways end the match too; practice returns to the episode list instead of the hub.
    /// </summary>
    protected override BackSceneInfo WayBack(BattleOutcome outcome) =>
        match.Teacher != null ? BackSceneInfo.To<DopEpisodeList>(_ => match.End()) : BackSceneInfo.To<DopHub>(_ => match.End());

    /// <summary>
    /// Practice is not counted. Gains then gives an empty set, so that null keeps meaning a result
    /// the server did not take.
    /// </summary>
    protected override bool IsCounted => match.Teacher == null;

    /// <summary>Missions don't count giants.</summary>
    protected override bool IsForMissions => Giant == null;
    protected override int MissionStage => Level.id;

    /// <summary>
    /// Works from the outcome and not from Battle, so the answer doesn't depend on Decide having
    /// run.
    /// </summary>
    protected override bool IsDecided(BattleOutcome outcome) => TandemReport.Of(outcome).IsDecided;

    protected override void Decide(BattleOutcome outcome)
    {
        // Set before the base goes on, so that everything it calls from there finds the report.
        Battle = TandemReport.Of(outcome);
        base.Decide(outcome);
    }

    /// <summary>These battles can't be taken up again: there is nothing to delete.</summary>
    protected override void GiveUp(BattleOutcome outcome) { }

    protected override Func<int, Action<Response>, Func<Response, bool>, IWait> Request(BattleOutcome outcome)
    {
        // Taken once, outside the returned function: calling that function again sends the same
        // time and result, and only the page count can differ.
        var (session, nonce, result) = (UserDataRoot.Instance.sessionInfo, TimeFunction.NowUnixTime, Battle.IsWon ? Won : Lost);
        // One flag for each task, 1 when reached. Three tasks with the first and third reached
        // give 1, 0, 1, 0, 0, 0, 0. The added zeros keep met[6] valid on stages with fewer tasks.
        int[] met =
        [
            .. StageTask
                .Of(Level.challenge_master_id)
                .Select(task => task.IsReached(outcome) ? 1 : 0)
                .Concat(Enumerable.Repeat(0, Tasks))
                .Take(Tasks),
        ];
        return Giant == null
            ? (pages, taken, refused) =>
                Server.Request(
                    new GetResultCooperateBattleRequest(
                        0,
                        session,
                        result,
                        met[0],
                        met[1],
                        met[2],
                        met[3],
                        met[4],
                        met[5],
                        met[6],
                        pages,
                        nonce
                    ),
                    taken,
                    refused
                )
            : (pages, taken, refused) =>
                Server.Request(
                    new GetResultCoopRaidBattleRequest(
                        0,
                        session,
                        result,
                        // Here the last task comes first.
                        new(met[6], met[5], met[4], met[3], met[2], met[1], met[0]),
                        Battle.Damage,
                        pages,
                        nonce
                    ),
                    taken,
                    refused
                );
    }

    protected override IEnumerator BeforeReport()
    {
        // These readings must come before the result is sent, or there would be nothing to compare
        // the later ones with.
        TasksBefore = DopUserData.GetChallengeProgress(Level);
        yield return AskCrewPoints(points => crewBefore = points);
    }

    protected override IEnumerator AfterReport()
    {
        // The play status is dropped and loaded again before the progress is read, so that
        // TasksAfter can include this battle.
        DopUserData.ClearPlayStatus();
        yield return DopUserData.UpdatePlayStatus([Level.coop_level_id]);
        TasksAfter = DopUserData.GetChallengeProgress(Level);
        yield return AskCrewPoints(points => crewAfter = points);
    }

    /// <summary>
    /// Calls told only with an accepted answer. After a refusal the caller's field stays at -1, and
    /// the reason goes to WhyNoCrewPoints.
    /// </summary>
    private IEnumerator AskCrewPoints(Action<long> told)
    {
        const short CrewsClosed = ErrorCodes.ERROR_MAINTENANCE_GUILD,
            NoRace = 30208,
            NoCrew = (short)Status.NoCrew,
            LeftCrew = 30211;
        yield return Server.Request(
            new GetUserGuildPointRequest(0),
            answer => told(answer.PointBattle),
            answer =>
            {
                WhyNoCrewPoints = answer.ResultStatus switch
                {
                    CrewsClosed or NoRace => Texts.Dop.NoRace,
                    NoCrew or LeftCrew => Texts.Dop.NoCrew,
                    _ => null,
                };
                // True only for codes without a text above; the known ones are explained to the
                // player through WhyNoCrewPoints.
                return WhyNoCrewPoints == null;
            }
        );
    }
}
