using System.Collections;
using System.Globalization;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Net;
using Vortan.Peer.Link;
using Vortan.Rules.Master;

namespace Vortan.Matches;

/// <summary>The two players of a duel, as the servers need them. Stored while the player chooses fighters.</summary>
internal sealed class DuelTerms
{
    public long enemy,
        seed;
    public string name = "";
    public short rank;

    /// <summary>The cup in which they met. Another one may run when the battle is reported.</summary>
    public int cup = Player.Rating.TournametSetId;
    public List<CharacterInfoMinimum> own = [],
        others = [];

    public static List<CharacterInfoMinimum> Members(PeerTeam team, List<int> places) =>
        [
            .. places
                .Select(place => team.Members[place])
                .Select(static member => new CharacterInfoMinimum(
                    (short)member.character_id,
                    0,
                    member.level,
                    (byte)member.rank,
                    (byte)member.plentyRank
                )),
        ];
}

/// <summary>How a battle ended, as the servers count it.</summary>
/// <param name="Battle">Null when there was none, or when the program was closed before it could report.</param>
/// <param name="IsShifted">The opponent left, and the computer played on.</param>
internal readonly record struct DuelReport(
    SessionInfo Session,
    byte Result,
    bool IsAborted,
    List<int> Beaten,
    List<int> Lost,
    BattleManager? Battle = null,
    int Pages = 0,
    bool IsShifted = false
)
{
    /// <summary>The result of a battle that the player left.</summary>
    public const byte Abandoned = 3;

    /// <summary>Writes what the messages of all counted battles tell.</summary>
    public TRequest Fill<TRequest>(TRequest request)
        where TRequest : IDuelResult
    {
        var line = Battle?.networkLog ?? new();
        (request.BattleResult, request.KoCharacterIdList, request.SessionInfo) = (Result, Beaten, Session);
        (request.MissionUploadPageCnt, request.Nonce) = (Pages, TimeFunction.NowUnixTime);
        (request.Cheat, request.Shift) = ((byte)(IsAborted ? 1 : 0), IsShifted ? 1 : 0);
        (request.WaitTimeAverage, request.WaitTimeMax) = ((int)(line.GetAverageLatency() * 1000), (int)(line.GetMaxLatency() * 1000));
        request.TimeLagCount = line.GetLatencyCount(SlowPhase);
        (request.P2pWorstTime, request.P2pAverageTime, request.P2pBestTime) = (
            line.roundTripTime.worst,
            line.roundTripTime.average,
            line.roundTripTime.best
        );
        return request;
    }

    /// <summary>Seconds from which on a phase counts as slow.</summary>
    private static float SlowPhase =>
        float.TryParse(Master.matching_setting.Text("hight_latency_border_time"), CultureInfo.InvariantCulture, out var border)
            ? border
            : 0;
}

/// <summary>One kind of battle against another player: how the servers open it and hear of its end.</summary>
internal abstract class Duel
{
    protected static byte Party => (byte)Player.party.activePartyIndex;

    public static Duel Of(OnlineBattleType type) =>
        type switch
        {
            OnlineBattleType.Friend => new FriendlyDuel(),
            OnlineBattleType.Tournament => new CupDuel(),
            _ => new RatedDuel(type),
        };

    /// <summary>The servers' number of a result.</summary>
    public static byte Number(Result result) =>
        result switch
        {
            Result.Lose => 0,
            Result.Win => 1,
            Result.Unjust => DuelReport.Abandoned,
            Result.Surrendered => 4,
            _ => 2,
        };

    public virtual MatchingType Search => MatchingType.Casual;

    /// <summary>The computer goes on for an opponent who leaves.</summary>
    public virtual bool GoesOn => false;

    /// <summary>Before the end of the first ranked battle, leaving costs nothing.</summary>
    public virtual bool IsForgiven => false;

    /// <summary>What the servers want to hear before a search.</summary>
    public virtual IEnumerator Enter(Func<short, bool> onRefused)
    {
        yield break;
    }

    public abstract ICommand Open(DuelTerms terms, Action onOpened, Func<short, bool> onRefused);

    public abstract ICommand Report(DuelReport report, Action<Response> onAccepted, Func<Response, bool> onRefused);

    /// <summary>What this machine keeps in mind for the next search.</summary>
    public virtual IEnumerator Remember(bool isLeft)
    {
        yield break;
    }
}

/// <summary>Friends fight as often as they like, for nothing.</summary>
internal sealed class FriendlyDuel : Duel
{
    public override ICommand Open(DuelTerms terms, Action onOpened, Func<short, bool> onRefused) =>
        Server.PlayFriendBattle(
            new PlayFriendBattleRequest(
                0,
                terms.enemy,
                terms.seed,
                Party,
                [.. terms.own.Select(static member => member.CharacterId)],
                terms.others,
                TimeFunction.NowUnixTime
            ),
            _ => onOpened(),
            answer => onRefused(answer.ResultStatus)
        );

    public override ICommand Report(DuelReport report, Action<Response> onAccepted, Func<Response, bool> onRefused) =>
        Server.GetResultFriendBattle(
            new GetResultFriendBattleRequest(0, report.Result, report.Beaten, report.Session, report.Pages, TimeFunction.NowUnixTime),
            onAccepted,
            onRefused
        );
}

/// <summary>Battles whose result brings a reward.</summary>
internal abstract class CountedDuel<TReward> : Duel
    where TReward : Response
{
    public TReward? Reward { get; private set; }

    public sealed override ICommand Report(DuelReport report, Action<Response> onAccepted, Func<Response, bool> onRefused) =>
        Send(
            report,
            answer =>
            {
                Reward = answer;
                onAccepted(answer);
            },
            onRefused
        );

    protected abstract ICommand Send(DuelReport report, Action<TReward> onAccepted, Func<TReward, bool> onRefused);
}

/// <summary>The cup takes tickets and has points of its own.</summary>
internal sealed class CupDuel : CountedDuel<GetTournamentBattleResultResponse>
{
    public override MatchingType Search => MatchingType.Elimination;

    public override IEnumerator Enter(Func<short, bool> onRefused)
    {
        yield return Server.GetTournamentBattleInfo(
            new GetTournamentBattleInfoRequest(0, Party, Player.Rating.TournametSetId),
            null,
            answer => onRefused(answer.ResultStatus)
        );
    }

    public override ICommand Open(DuelTerms terms, Action onOpened, Func<short, bool> onRefused) =>
        Server.PlayTournamentBattle(
            new PlayTournamentBattleRequest(
                0,
                terms.cup,
                terms.enemy,
                terms.name,
                terms.seed,
                Party,
                terms.own,
                terms.others,
                TimeFunction.NowUnixTime
            ),
            _ => onOpened(),
            answer => onRefused(answer.ResultStatus)
        );

    private const int Fighters = 3;

    /// <summary>A battle that the player left counts as if all three had fallen.</summary>
    protected override ICommand Send(
        DuelReport report,
        Action<GetTournamentBattleResultResponse> onAccepted,
        Func<GetTournamentBattleResultResponse, bool> onRefused
    ) =>
        Server.GetTournamentBattleResult(
            report.Fill(
                new GetTournamentBattleResultRequest
                {
                    KoMyCharacterCount = (byte)(report.Result == DuelReport.Abandoned ? Fighters : report.Lost.Count),
                }
            ),
            onAccepted,
            onRefused
        );

    /// <summary>Two who both leave battles do not meet at the cup.</summary>
    public override IEnumerator Remember(bool isLeft)
    {
        var record = Saved.eliminationCash;
        if (isLeft)
            record.IncrementUnjustCount();
        else
            record.DecrementUnjustCount();
        return record.SaveProc();
    }
}

/// <summary>Battles for points, and free ones by the same rules.</summary>
internal sealed class RatedDuel(OnlineBattleType type) : CountedDuel<GetResultRatingBattleResponse>
{
    /// <summary>The server's name for the number of battles a beginner has fought.</summary>
    private const string CountKey = "pvp_match_count";

    public override MatchingType Search => type == OnlineBattleType.Rating ? MatchingType.Rating : MatchingType.Casual;
    public override bool GoesOn => true;
    public override bool IsForgiven => !Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.RATING1);

    public override IEnumerator Enter(Func<short, bool> onRefused)
    {
        yield return LearnCount();
        yield return Server.GetRatingBattleInfo(
            new GetRatingBattleInfoRequest(0, Party, (short)type, Player.Rating.RatingInfo?.SeasonId ?? 0),
            answer => UserDataRoot.Instance.sessionInfo = answer.SessionInfo,
            answer => onRefused(answer.ResultStatus)
        );
    }

    public override ICommand Open(DuelTerms terms, Action onOpened, Func<short, bool> onRefused) =>
        Server.PlayRatingBattle(
            new PlayRatingBattleRequest(
                0,
                UserDataRoot.Instance.sessionInfo,
                terms.enemy,
                terms.name,
                terms.rank,
                terms.seed,
                Party,
                terms.own,
                terms.others,
                TimeFunction.NowUnixTime
            ),
            _ => onOpened(),
            answer => onRefused(answer.ResultStatus)
        );

    protected override ICommand Send(
        DuelReport report,
        Action<GetResultRatingBattleResponse> onAccepted,
        Func<GetResultRatingBattleResponse, bool> onRefused
    ) =>
        Server.GetResultRatingBattle(
            report.Fill(
                new GetResultRatingBattleRequest
                {
                    KoMyCharacterIdList = report.Lost,
                    GaveDamageTotal = report.Battle?.playerTeam.statsMgr.GetCount(Counter.SentDamage) ?? 0,
                    ReceivedDamageTotal = report.Battle?.enemyTeam.statsMgr.GetCount(Counter.SentDamage) ?? 0,
                }
            ),
            onAccepted,
            onRefused
        );

    /// <summary>The first opponents are ghosts, who are patient.</summary>
    private static IEnumerator LearnCount()
    {
        if (Player.Rating is { PvpMatchCount: 0 } rating)
            yield return Server.GetValue(
                new GetValueRequest(0, [CountKey]),
                answer =>
                {
                    if (
                        answer.EntryList is [var entry, ..]
                        && int.TryParse(entry.Value.ToString(), CultureInfo.InvariantCulture, out var count)
                    )
                        rating.UpdatePvpMatchCount(count);
                }
            );
    }

    public override IEnumerator Remember(bool isLeft)
    {
        var rating = Player.Rating;
        // A battle that is settled after a restart comes before any search.
        yield return LearnCount();
        // The first ranked battle is a lesson.
        if (!rating.isGhostMatching || type == OnlineBattleType.Rating && IsForgiven)
            yield break;
        var count = rating.PvpMatchCount + 1;
        yield return Server.SetValue(
            new SetValueRequest(0, CountKey, count.ToString(CultureInfo.InvariantCulture)),
            null,
            static _ => false
        );
        rating.UpdatePvpMatchCount(count);
    }
}
