using Vortan.Api;
using Vortan.Battle;
using Vortan.Data.Characters;
using Vortan.Game.Battle;
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Vortan.Game.Results;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Matches;
using Vortan.Net;
using Vortan.Peer.Link;

namespace Vortan.Game.Tandem;

/// <summary>A battle of two from the room to its rewards. It is reported as soon as it is decided, whatever the player does then.</summary>
public sealed class TandemResult(SceneRoot root, TandemMatch match, long giantHealth)
{
    private const byte Won = 1,
        Lost = 0;
    private const int Tasks = 7;

    private readonly (long Id, bool IsStandIn) partnerPlayer = (match.PartnerId, match.IsStandIn);
    private Routine? reporting;
    private long crewBefore = -1,
        crewAfter = -1;

    public coop_level.Data Level { get; } = DopUserData.Rounds.LevelOf(match.DopId)!;
    public story_master.Data? Giant { get; } = DopUserData.Rounds.RaidStageOf(match.DopId);
    public PeerTeam OwnTeam { get; } = match.Own;
    public PeerTeam PartnerTeam { get; } = match.Partner!;
    public bool IsDone => reporting is { IsDone: true };

    /// <summary>Keeps what a first flight has taught. Nothing after any other.</summary>
    public Routine? Lesson { get; private set; }

    /// <summary>False when the server never heard of the battle.</summary>
    public bool IsTaken { get; private set; }
    public TandemReport Battle { get; private set; }
    public long GiantBefore => giantHealth;
    public long GiantLeft { get; private set; }
    public IReadOnlyList<RewardIconParam> Rewards { get; private set; } = [];
    public IReadOnlyList<RewardResult> PartnerRewards { get; private set; } = [];
    public long Coins { get; private set; }
    public StoryFunction.ChallengeProgress? TasksBefore { get; private set; }
    public StoryFunction.ChallengeProgress? TasksAfter { get; private set; }

    /// <summary>For the win, and whatever else the crew has gained; nothing for who sails alone.</summary>
    public (int Win, int Bonus)? CrewPoints =>
        crewAfter < 0 || crewBefore < 0 ? null
        : (Battle.IsWon ? Level.coop_guild_point : 0) is var win && crewAfter - crewBefore - win is >= 0 and var bonus ? (win, (int)bonus)
        : (0, 0);

    public TextId WhyNoCrewPoints { get; private set; } = Texts.Dop.NoCrew;

    /// <summary>What the player has earned for his crew since the race began.</summary>
    public long CrewTotal => crewAfter;

    /// <summary>The partner as a player whom one can ask to be friends.</summary>
    public UserInfo Partner =>
        new(
            partnerPlayer.Id,
            PartnerTeam.Name,
            (short)PartnerTeam.RatingRank,
            PartnerTeam.TitleItemId,
            (int)PartnerTeam.RatingPoint,
            (short)PartnerTeam.Members[0].character_id,
            PartnerTeam.Members[0].level,
            (byte)PartnerTeam.Members[0].rank,
            (byte)PartnerTeam.Members[0].plentyRank,
            TimeFunction.NowUnixTime,
            []
        );

    public void Fight()
    {
        var order = TandemBattle.Order(match.DopId, match.OwnTeam, match.PartnerTeam, match.Seed, match.Link, match.Leads);
        BattleStart.Run(
            order with
            {
                Way = outcome =>
                    !TandemReport.Of(outcome).IsDecided
                        ? match.Teacher != null
                            ? "DopBattleDetail"
                            : "DopHub"
                        : Giant != null
                            ? "BattleResultRaid"
                            : "DopBattleResult",
                OnBegin = scene =>
                {
                    match.Attach(scene.Ring!.Battle);
                    if (match.Teacher != null)
                        BattleCoach.JoinPair(scene);
                },
                OnLost = (_, _) =>
                {
                    match.End();
                    return "DopHub";
                },
                OnDecided = Report,
                OnEnd = outcome =>
                {
                    Report(outcome);
                    match.End();
                    if (match.Teacher != null)
                        Lesson = root.Run(DopMenuTutorial.Learn());
                    if (root.activeScene is DopBattleResult page)
                        page.Setting(this);
                    if (root.activeScene is DopBattleDetail stage)
                        stage.Setting(match.DopId, Lesson);
                },
            }
        );
    }

    private void Report(BattleOutcome outcome)
    {
        Battle = TandemReport.Of(outcome);
        if (Battle.IsDecided)
            reporting ??= root.Run(Steps(outcome));
    }

    private IEnumerator Steps(BattleOutcome outcome)
    {
        TasksBefore = DopUserData.GetChallengeProgress(Level);
        yield return AskCrewPoints(points => crewBefore = points);
        // The same in every attempt, so that the server knows a result that it has already taken.
        var (session, nonce, result) = (UserDataRoot.Instance.sessionInfo, TimeFunction.NowUnixTime, Battle.IsWon ? Won : Lost);
        int[] met =
        [
            .. StageTask
                .Of(Level.challenge_master_id)
                .Select(task => task.IsReached(outcome) ? 1 : 0)
                .Concat(Enumerable.Repeat(0, Tasks))
                .Take(Tasks),
        ];
        Func<Action<bool, int>, IEnumerator> upload = done => MissionManager.Instance.BattleRequest(outcome.Manager, Level.id, done);
        if (Giant == null)
        {
            var report = new BattleReport<GetResultCooperateBattleResponse>
            {
                Upload = upload,
                Ask = root.AskToSendAgain,
                Send = (pages, taken, refused) =>
                    ClientRequest.Instance.Request(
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
                    ),
            };
            yield return report.Run();
            if (report.Answer is { } answer)
                Take(
                    [
                        .. answer.FirstClearRewards.Rewards.Things(RewardItemType.First),
                        .. answer.DropClearRewards.Rewards.Things(RewardItemType.Normal),
                    ],
                    [.. answer.CooperateRewards.Rewards, .. answer.CooperateBonusRewards.Rewards],
                    answer.QuibGainInfo
                );
        }
        else
        {
            // Two players each tell what they did themselves. A resident has nobody to tell it, and neither has who stood in for a lost one.
            var damage = partnerPlayer.IsStandIn || outcome.Manager.isNetworkDisconnected ? Battle.Damage : Battle.Own;
            var report = new BattleReport<GetResultCoopRaidBattleResponse>
            {
                Upload = upload,
                Ask = root.AskToSendAgain,
                Send = (pages, taken, refused) =>
                    ClientRequest.Instance.Request(
                        new GetResultCoopRaidBattleRequest(
                            0,
                            session,
                            result,
                            new(met[0], met[1], met[2], met[3], met[4], met[5], met[6]),
                            damage,
                            pages,
                            nonce
                        ),
                        taken,
                        refused
                    ),
            };
            yield return report.Run();
            if (report.Answer is { } answer)
            {
                var rewards = answer.Rewards;
                Take(
                    [
                        .. rewards.FirstClearRewards.Rewards.Things(RewardItemType.First),
                        .. rewards.SuppressedReward.Rewards.Things(RewardItemType.Contribution),
                        .. rewards.DropClearRewards.Rewards.Things(RewardItemType.Normal),
                    ],
                    [.. rewards.CooperateRewards.Rewards, .. rewards.CooperateBonusRewards.Rewards],
                    rewards.QuibGainInfo
                );
            }
            // Its week may have ended during the battle: then nobody tells what is left.
            GiantLeft = Math.Max(0, GiantBefore - damage);
            yield return ClientRequest.Instance.Request(
                new GetCoopRaidBossHealthRequest(0, Giant.story_master_id),
                answer => GiantLeft = answer.RaidBossHealth,
                static _ => false
            );
        }
        DopUserData.ClearPlayStatus();
        yield return DopUserData.UpdatePlayStatus([Level.coop_level_id]);
        TasksAfter = DopUserData.GetChallengeProgress(Level);
        yield return AskCrewPoints(points => crewAfter = points);
    }

    private void Take(IReadOnlyList<RewardIconParam> rewards, IReadOnlyList<RewardResult> fromPartner, QuibGainInfo coins) =>
        (IsTaken, Rewards, PartnerRewards, Coins) = (true, rewards.Together(), fromPartner, coins.QuibExpect);

    private IEnumerator AskCrewPoints(Action<long> told)
    {
        const short CrewsClosed = 30008,
            NoRace = 30208;
        yield return ClientRequest.Instance.Request(
            new GetUserGuildPointRequest(0),
            answer => told(answer.PointBattle),
            answer =>
            {
                WhyNoCrewPoints = answer.ResultStatus is CrewsClosed or NoRace ? Texts.Dop.NoRace : Texts.Dop.NoCrew;
                return false;
            }
        );
    }
}
