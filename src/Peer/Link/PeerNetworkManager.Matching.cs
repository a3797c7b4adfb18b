/*
 * Finds an opponent through the game server and turns the answer into a tested link, or into a
 * ghost where the rules allow one. The three RequestMatching routines all end in
 * ProcRequestMatching, which asks the server and then waits frame by frame while p2pConnection
 * goes from Searching over Connecting and Checking to Connected. Callbacks drive it:
 * OnRecvMatchingResult creates the link, Gather, SendCandidates and TakeCandidates feed it
 * addresses, and CheckLink judges the line. Release can end the link during a wait, so code that
 * resumes compares the state or iceLink before it goes on.
 */
using System.Collections;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Glyphset.Runtime.IO;
using Glyphset.Runtime.ServerCommon;
using Vortan.Api;
using Vortan.Core;
using Vortan.Engine;
using Vortan.Net;
using Vortan.Peer.Ice;
using Vortan.Rules.Master;
using ApiCandidate = Vortan.Api.Candidate;
using ApiEndPoint = Vortan.Api.EndPoint;
using Candidate = Vortan.Peer.Ice.Candidate;
using Fact = Vortan.Core.CrashReportHelper.Tag;

namespace Vortan.Peer.Link;

/// <summary>The result of a search. A ghost has a negative number and no link: the computer plays it.</summary>
public readonly record struct MatchedOpponent(long Id, int RoomId)
{
    /// <summary>
    /// A resident host's number is negative too, so an opponent the server names that way also
    /// counts as a ghost here.
    /// </summary>
    public bool IsGhost => Id < 0;
}

// From the wish to play to a tested way. The game server names the opponent and carries the addresses of both to each other.
public sealed partial class PeerNetworkManager
{
    /// <summary>The server has found no opponent: a ghost can play.</summary>
    public const short NobodyThere = (short)Status.NobodyThere;

    private const short UnknownToken = (short)Status.NotFound;

    /// <summary>There is a link already, or the search was given up here.</summary>
    public const short NotSearching = -1;

    /// <summary>The other player has a newer or an older program, or the same one with other data.</summary>
    public const short NewerGame = -2,
        OlderGame = -3,
        OtherData = -4;

    /// <summary>The server's word for the side that chooses the way.</summary>
    private const byte Controls = 1;

    /// <summary>
    /// retryCount has two uses: DopFree gives up after 3 tries, while ordinary types meet a forced
    /// ghost from the fourth try on. eliminationRetryCount does the same for the cup, depending on
    /// a master setting. MostNamedCandidates only shortens the crash report; it does not limit what
    /// is sent.
    /// </summary>
    private const int gatheringTime = 5000,
        retryCount = 3,
        eliminationRetryCount = 6,
        MostFailures = 5,
        MostNamedCandidates = 11;
    /// <summary>
    /// Compared with differences of Counter.Delta. It limits connecting and checking together,
    /// counted from the moment the opponent is named. The wait for the server's answer before that
    /// has no limit here.
    /// </summary>
    private const uint connectionTimeOut = 25_000;
    private const float matchingDelay = 1.5f,
        ghostDelay = 1.5f;

    /// <summary>
    /// CancelMatching sets the first, and the public requests here clear it when they begin; it
    /// lets a running search tell a cancel from a failure. The second is chosen anew for each try
    /// before the server is asked, because CreateLink reads it when the answer comes.
    /// </summary>
    private bool isTerminateMatching,
        useV6;

    /// <summary>A resident host, who has no machine to connect to.</summary>
    private long residentHost;

    /// <summary>On a slow machine the opponent's addresses arrive in the same frame as the name.</summary>
    private RecvPeerInfoResponse? earlyInfo;
    /// <summary>
    /// Release leaves this as it is. CancelMatching needs it to pick the right cancel request, and
    /// CreateLink needs it for the cup's relay rule.
    /// </summary>
    private MatchingType matchingType;
    private uint connectionBegan;

    /// <summary>Consecutive searches in which no opponent could be reached.</summary>
    private int failures;

    /// <summary>Looks for an opponent in a rated or free battle or in the cup, repeatedly where the rules say so, until a ghost steps in.</summary>
    /// <param name="onFailure">Only the cup, and searches for a partner, can end without a result.</param>
    /// <param name="onRecvMatchingResult">An opponent is found, and the line opens.</param>
    /// <param name="onResearch">The search starts again.</param>
    public IEnumerator RequestMatching(
        MatchingType type,
        Action<MatchedOpponent> onConnected,
        Action<short>? onFailure = null,
        Action? onRecvMatchingResult = null,
        Action? onResearch = null,
        int roomId = -1
    )
    {
        isTerminateMatching = false;
        // A cancel ends the delay early. The loop below is then skipped, and the last statement
        // reports NotSearching.
        for (var waited = 0f; type != MatchingType.DopFree && waited < matchingDelay && !isTerminateMatching; waited += World.Clock.Delta)
            yield return null;
        var rules = GhostRules.For(type);
        for (var tries = 0; !isTerminateMatching; tries++)
        {
            var (isFound, status) = (false, (short)0);
            var room = type == MatchingType.DopFree ? roomId : MatchingParameters.GetRoomId(type, tries);
            // The last try before a ghost comes does without IPv6, unless that has not helped either.
            var isLastTry = type != MatchingType.Elimination && tries + 1 == retryCount && failures + 1 != MostFailures;
            // An iterator can't return a value, so the result comes back through the callbacks
            // into isFound and status. A ghost arrives through onConnected as well and so ends the
            // loop like a person.
            yield return ProcRequestMatching(
                type,
                room,
                "",
                rules.Of(tries),
                opponent =>
                {
                    isFound = true;
                    onConnected(opponent);
                },
                code => status = code,
                onRecvMatchingResult,
                isLastTry
            );
            if (isFound)
                yield break;
            // Counts one failure for a round of three tries, not for each try. With failures at 4,
            // isLastTry is false and the third try may keep IPv6; if it fails too, the count
            // reaches 5, is reported and starts again from 0.
            if (type != MatchingType.Elimination && tries + 1 == retryCount && ++failures >= MostFailures)
            {
                CrashReportHelper.Report("[PeerNetworkManager.RequestMatching] matchingFailCount >= 5");
                failures = 0;
            }
            // NotSearching ends the search whatever the rules say. Otherwise the limit decides:
            // with MostTries at 6, the try with index 5 gives 6 >= 6 and is the last. With
            // int.MaxValue the search goes on until something is found or it is cancelled.
            if (status == NotSearching || tries + 1 >= rules.MostTries)
            {
                onFailure?.Invoke(status);
                yield break;
            }
            if (!isTerminateMatching)
                onResearch?.Invoke();
        }
        // Reached when the flag was set outside a try, as during the delay. A cancel inside a try
        // has already returned above with the same code, so the caller hears of it once.
        onFailure?.Invoke(NotSearching);
    }

    /// <summary>Goes to the friend who made this token. <see cref="CreateFriendToken"/> is the other side.</summary>
    public IEnumerator RequestMatching(MatchingMode mode, string token, Action<MatchedOpponent> onConnected, Action<short> onFailure)
    {
        // This method is no iterator, so the flag is cleared at the call itself and not at the
        // routine's first step. The mode travels as the room number, of which Ask sends the lowest
        // four bits.
        isTerminateMatching = false;
        return ProcRequestMatching(MatchingType.FriendGuest, (int)mode, token, GhostMatch.Disable, onConnected, onFailure);
    }

    /// <summary>Tries the line to another machine that does the same, after a new login. One try, and a slow line is good enough.</summary>
    /// <param name="roomOffset">Only machines with the same one meet.</param>
    public IEnumerator RequestMatching(Action<MatchedOpponent> onConnected, Action<short> onFailure, int roomOffset)
    {
        isTerminateMatching = false;
        yield return LeaveServers();
        var room = MatchingParameters.GetRoomId(MatchingType.BattleCheck, 0) + roomOffset;
        // With GhostMatch.Enable, the server's NobodyThere becomes a ghost instead of a failure.
        // onConnected alone therefore doesn't prove that a line was tried; IsGhost tells.
        yield return ProcRequestMatching(MatchingType.BattleCheck, room, "", GhostMatch.Enable, onConnected, onFailure);
    }

    /// <summary>The next request connects again. Nothing that still waits for an answer loses it.</summary>
    private static IEnumerator LeaveServers()
    {
        while (Server.IsAsking)
            yield return null;
        Server.Disconnect();
        // Disconnect only begins the closing. Without this wait, the next request could still meet
        // the old connection.
        while (Server.API.State is SocketState.Connected or SocketState.Disconnecting)
            yield return null;
    }

    /// <summary>Ends a search or a link. The running search hears of it as a failure.</summary>
    public void CancelMatching()
    {
        isTerminateMatching = true;
        // The server is told only while a search or check is under way; a link that is Connected
        // is just released. The waiting routine sees the changed state at its next step and,
        // because of the flag, reports NotSearching.
        if (p2pConnection is ConnectionStatus.Searching or ConnectionStatus.Connecting or ConnectionStatus.Checking)
        {
            if (matchingType is MatchingType.FriendGuest or MatchingType.FriendHost)
                Server.CancelFriendMatch();
            else
                Server.CancelRankMatch();
        }
        Release(ConnectionStatus.Disconnected);
    }

    /// <summary>The numbers of tries, and from which one on a ghost may or must play.</summary>
    private readonly record struct GhostRules(GhostMatch First, int ForcedFrom, int MostTries)
    {
        /// <summary>
        /// tries counts from 0. With ForcedFrom at 3, tries 0 to 2 use First, and the fourth plays
        /// a ghost without asking the server. A value of int.MaxValue means that no ghost is forced
        /// in practice.
        /// </summary>
        public GhostMatch Of(int tries) => tries >= ForcedFrom ? GhostMatch.Force : First;

        /// <summary>
        /// The order of the cases matters. The cup and DopFree are settled before the ghost
        /// settings of the type are read, and a disabled ghost wins over a forced one. A type that
        /// is forced but not enabled gets its ghost on the first try. In the cup, elimination_ghost
        /// chooses between a ghost from the seventh try on and a failure after six.
        /// </summary>
        public static GhostRules For(MatchingType type) =>
            type switch
            {
                MatchingType.Elimination when Master.matching_setting.Number("elimination_ghost") != 0 => new(
                    GhostMatch.Disable,
                    eliminationRetryCount,
                    int.MaxValue
                ),
                MatchingType.Elimination => new(GhostMatch.Disable, int.MaxValue, eliminationRetryCount),
                MatchingType.DopFree => new(GhostMatch.Disable, int.MaxValue, retryCount),
                _ when MatchingParameters.IsDisableGhostMatch(type) => new(GhostMatch.Disable, int.MaxValue, int.MaxValue),
                _ when !MatchingParameters.IsEnableGhostMatch(type) && MatchingParameters.IsForceGhostMatch(type) => new(
                    GhostMatch.Force,
                    0,
                    int.MaxValue
                ),
                _ => new(GhostMatch.Enable, retryCount, int.MaxValue),
            };
    }

    private IEnumerator ProcRequestMatching(
        MatchingType type,
        int roomId,
        string token,
        GhostMatch ghostMatch,
        Action<MatchedOpponent> onConnected,
        Action<short> onFailure,
        Action? onRecvMatchingResult = null,
        bool isLastTry = false
    )
    {
        // A new search must not drop a link that is being checked or used, so it is refused before
        // any state changes.
        if (p2pConnection is ConnectionStatus.Checking or ConnectionStatus.Connected)
        {
            onFailure(NotSearching);
            yield break;
        }
        // A forced ghost needs neither server nor link: p2pConnection stays as it was, and the
        // ghost's number comes from the room.
        if (ghostMatch == GhostMatch.Force)
        {
            onRecvMatchingResult?.Invoke();
            // An opponent who is there at once would be no person.
            for (var waited = 0f; waited < ghostDelay && !isTerminateMatching; waited += World.Clock.Delta)
                yield return null;
            if (isTerminateMatching)
                onFailure(NotSearching);
            else
                onConnected(new MatchedOpponent(MatchingParameters.GetGhostId(roomId), roomId));
            yield break;
        }

        // Release sets opponentId to 0, but the request of a friend host names the player in it,
        // so the number is carried over.
        var host = opponentId;
        Release(ConnectionStatus.Searching);
        opponentId = host;
        matchingType = type;
        ResetChecks();
        connectionBegan = Counter.Delta;
        residentHost = 0;
        earlyInfo = null;
        short errorCode = 0;
        Note(Fact.RatMtcProc, "Request");
        foreach (var fact in new[] { Fact.PrStun, Fact.PrSendCand, Fact.PrCallBack })
            Note(fact, "Initial");
        useV6 = !isLastTry && Server.API.UseV6;
        var answer = Ask(type, roomId, token, status => errorCode = status);
        // Ends when OnRecvMatchingResult changes the state, when a cancel does, or when the
        // command is done with the state still Searching. In the last case errorCode holds the
        // status of the refusal, if there was one.
        while (p2pConnection == ConnectionStatus.Searching && !answer.isDone)
            yield return null;
        // OnRecvMatchingResult has released the link and left the number here. The search succeeds
        // at once, without connecting or checks.
        if (residentHost < 0)
        {
            var resident = residentHost;
            residentHost = 0;
            onConnected(new MatchedOpponent(resident, roomId));
            yield break;
        }
        // Fail moves the state to Failure, so the waits and checks below fall through to the
        // release and the choice of the error code.
        if (p2pConnection == ConnectionStatus.Searching)
            Fail(Fact.RatMtcProc, $"onFailure {errorCode}");
        if (p2pConnection == ConnectionStatus.Connecting)
            onRecvMatchingResult?.Invoke();
        while (p2pConnection == ConnectionStatus.Connecting)
        {
            // The unsigned difference stays right when the counter wraps: begun at 4,294,967,000
            // and read at 500, it gives 796. In a checked context the subtraction would throw
            // there without the keyword.
            if (unchecked(Counter.Delta - connectionBegan) >= connectionTimeOut)
            {
                if (Server.API.UseV6)
                    CrashReportHelper.Report("[PeerNetworkManager] V6 Connection Timeout");
                Fail(Fact.PrCallBack, "TimeOut");
            }
            yield return null;
        }
        yield return CheckLink(type);

        if (p2pConnection == ConnectionStatus.Connected)
        {
            failures = 0;
            onConnected(new MatchedOpponent(opponentId, roomId));
            if (isLastTry)
                CrashReportHelper.Report("[PeerNetworkManager.ProcRequestMatching] succeed in the last try");
            yield break;
        }
        Release(ConnectionStatus.Disconnected);
        if (type == MatchingType.FriendGuest && errorCode == UnknownToken)
        {
            yield return LeaveServers();
            // Friends' invitations come over this line.
            Server.Request(new CheckAliveRequest(0), isSilent: true);
        }
        // The order decides what the caller hears. A cancel goes before a refusal, NobodyThere
        // becomes a ghost only if this search allows one, and a server status goes before a
        // version fault. With neither of the two, onFailure gets 0.
        if (isTerminateMatching)
            onFailure(NotSearching);
        else if (errorCode == NobodyThere && ghostMatch == GhostMatch.Enable)
        {
            Note(Fact.RatMtcProc, "onFailure GhostMatch");
            onConnected(new MatchedOpponent(MatchingParameters.GetGhostId(roomId), roomId));
        }
        else
            onFailure(errorCode != 0 ? errorCode : versionFault ?? 0);
    }

    /// <summary>
    /// The returned command only shows when the request is done. The outcome itself comes through
    /// OnRecvMatchingResult or onRefused.
    /// </summary>
    private ICommand Ask(MatchingType type, int roomId, string token, Action<short> onRefused)
    {
        return type switch
        {
            MatchingType.FriendHost => Server.AcceptFriendMatch(
                new AcceptFriendMatchRequest(0, opponentId),
                answer => OnRecvMatchingResult(answer.Uid, answer.Controling == Controls),
                null,
                Refused
            ),
            MatchingType.FriendGuest => Server.RequestFriendMatch(
                new RequestFriendMatchRequest(0, token, roomId & 0xF),
                answer => OnRecvMatchingResult(answer.Uid, answer.Controlling == Controls),
                null,
                Refused
            ),
            _ => Server.RequestRankMatch(
                new RequestRankMatchRequest(0, (byte)roomId),
                answer => OnRecvMatchingResult(answer.Uid, answer.Controlling == Controls),
                Refused
            ),
        };

        // Generic, so that one handler fits the refusal type of each request. Without a refusal
        // object the status is 0.
        bool Refused<T>(T? refusal)
            where T : Glyphset.Runtime.Response
        {
            onRefused(refusal?.ResultStatus ?? 0);
            return false;
        }
    }

    /// <summary>
    /// Each step needs the state to be Checking still: EndMatching or a lost link takes it away,
    /// and the remaining steps then do nothing. The time limit is not restarted here, so a
    /// connection that took 20,000 leaves 5,000 for all checks together.
    /// </summary>
    private IEnumerator CheckLink(MatchingType type)
    {
        // Friends may play over any line.
        if (p2pConnection == ConnectionStatus.Checking && type is not (MatchingType.FriendHost or MatchingType.FriendGuest))
        {
            Note(Fact.RatMtcProc, "Checking");
            yield return WithinTime(CheckPing());
            // A battle check goes on with a bad ping; the other measured types end here.
            if (!pingResult && type != MatchingType.BattleCheck)
            {
                Note(Fact.RatMtcProc, "Checking Failure");
                EndMatching();
            }
        }
        if (p2pConnection == ConnectionStatus.Checking && type == MatchingType.Elimination)
        {
            yield return WithinTime(CheckUnjust());
            if (ownUnjustResult != true || opponentUnjustResult != true)
                EndMatching();
        }
        if (p2pConnection != ConnectionStatus.Checking)
            yield break;
        yield return WithinTime(CheckVersion());
        if (p2pConnection != ConnectionStatus.Checking)
            yield break;
        // Both sides must agree. A result that has not arrived is neither 0 nor true, so it ends
        // the link like a bad one.
        if (versionFault == 0 && opponentVersionMatch == true)
            p2pConnection = ConnectionStatus.Connected;
        else
            EndMatching();
    }

    /// <summary>
    /// The steps run as a routine of their own, so this one can return as soon as the state leaves
    /// Checking, even while they still wait for an answer. On a timeout EndMatching changes the
    /// state, and that ends the loop.
    /// </summary>
    private IEnumerator WithinTime(IEnumerator steps)
    {
        var check = Run(steps);
        while (!check.IsDone && p2pConnection == ConnectionStatus.Checking)
        {
            if (unchecked(Counter.Delta - connectionBegan) >= connectionTimeOut)
                EndMatching();
            yield return null;
        }
    }

    /// <param name="step">The step that failed.</param>
    private void Fail(Fact step, string reason)
    {
        // Logged first, because Release sets opponentId to 0.
        Log.Warning($"No link to player {opponentId}: {step} {reason}");
        Release(ConnectionStatus.Failure);
        Note(step, reason);
    }

    private static void Note(Fact fact, string value) => CrashReportHelper.AddExtraData(fact, value);

    private void OnRecvMatchingResult(long uid, bool isControlling)
    {
        // An answer that comes after a cancel or failure finds another state and is dropped, so it
        // can't revive the search.
        if (p2pConnection != ConnectionStatus.Searching)
            return;
        if (uid < 0)
        {
            Release(ConnectionStatus.Disconnected);
            residentHost = uid;
            return;
        }
        if (uid == Server.userId)
        {
            Fail(Fact.RatMtcProc, "onSucceeded Failure");
            return;
        }
        Note(Fact.RatMtcProc, "onSucceeded RecvResult");
        // opponentId and iceLink must be set before the early info is handed on, since
        // OnRecvPeerInfo drops a message without a link or from anyone else. The clock starts
        // anew, so a long search takes no time from connecting.
        opponentId = uid;
        p2pConnection = ConnectionStatus.Connecting;
        connectionBegan = Counter.Delta;
        iceLink = CreateLink(isControlling);
        // The callbacks compare this local with iceLink. After a release the two differ, and a
        // late answer must not touch the search that follows.
        var link = iceLink;
        if (earlyInfo != null)
            OnRecvPeerInfo(earlyInfo);
        Note(Fact.PrStun, "Request");
        Server.RequestTurnEx(
            answer =>
            {
                if (iceLink == link)
                    Run(Gather(link, answer));
            },
            null,
            refusal =>
            {
                if (iceLink == link)
                    Fail(Fact.PrStun, $"Error {refusal?.ResultStatus}");
                return false;
            }
        );
    }

    private IceLink CreateLink(bool isControlling)
    {
        var isRelayOnly = matchingType == MatchingType.Elimination && Master.matching_setting.Text("connection_type") == "1";
        // Each "is A or B" pattern is one operand of its && chain. With connectionType Auto and
        // IPv6, the direct way is off while relay and bridge stay on; a relay-only cup match turns
        // off both direct way and bridge.
        var link = new IceLink(OpenPort)
        {
            IsControlling = isControlling,
            UseV6 = useV6,
            CheckP2P = !isRelayOnly && !useV6 && connectionType is ConnectionType.Auto or ConnectionType.P2P,
            CheckRelay = connectionType is ConnectionType.Auto or ConnectionType.Relay,
            CheckBridge = !isRelayOnly && connectionType is ConnectionType.Auto or ConnectionType.Bridge,
            OnConnected = OnConnected,
            OnDataReceived = OnRecvMessage,
            OnConnectivityCheckFailure = () => Fail(Fact.PrCallBack, "Fail"),
            OnDisconnected = () =>
            {
                Note(Fact.PrCallBack, "TimeOut");
                ForceDisconnect(isLocalCause: false);
            },
        };
        // The sender needs the finished link as an argument, so it can't stand in the initializer
        // above.
        link.CandidatesSender = candidates => SendCandidates(link, candidates);
        return link;
    }

    /// <summary>
    /// Both lookups start together and are polled, so no frame blocks. Only the first address is
    /// required; without the second, gathering goes on with one server.
    /// </summary>
    private IEnumerator Gather(IceLink link, RequestTurnExResponse servers)
    {
        var turn = servers.TurnServer;
        var (first, second) = (Locate(link, turn.TurnEndpoint), Locate(link, servers.SecondStun.TurnEndpoint));
        while (!first.IsCompleted || !second.IsCompleted)
            yield return null;
        if (iceLink != link)
            yield break;
        if (first.Result is not { } address)
        {
            Fail(Fact.PrStun, "Failure: no address");
            yield break;
        }
        // The relay serves this machine only, so the opponent is here, too.
        if (ConvertEndPoint(turn.TurnEndpoint) is { Address: var told } && IPAddress.IsLoopback(told))
            link.LocalAddress = told;
        link.Start();
        link.BeginGatheringCandidates(
            new StunRequest(address, turn.Username.ToString(), turn.Password.ToString(), turn.Realm.ToString()),
            second.Result == null ? null : new StunRequest(second.Result),
            gatheringTime
        );
        Note(Fact.PrStun, "Succeeded");
    }

    private void SendCandidates(IceLink link, List<Candidate> candidates)
    {
        Candidate[] reachable = [.. candidates.Where(candidate => IsReachable(link, candidate.Type))];
        Note(Fact.PrCandT, TypesOf(candidates));
        Note(Fact.PrRltCandT, TypesOf(reachable));
        Note(Fact.PrSendCand, "Request");
        List<ApiCandidate> own =
        [
            .. reachable.Select(static candidate => new ApiCandidate(
                candidate.CandidateId,
                candidate.Priority,
                ConvertToApiEndPoint(candidate.ConnectionAddress),
                (Api.CandidateType)candidate.Type,
                ConvertToApiEndPoint(candidate.RelAddress)
            )),
        ];
        var info = new PeerInfo(Encoding.UTF8.GetBytes(link.Username), Encoding.UTF8.GetBytes(link.Password), own, 0);
        // Connection checks begin only after the server has taken the addresses. A refusal fails
        // the search, because the opponent would not learn where this machine can be reached.
        Server.SendPeerInfo(
            new SendPeerInfoRequest(0, opponentId, info),
            _ =>
            {
                if (iceLink != link)
                    return;
                Note(Fact.PrSendCand, "Succeeded");
                link.BeginCheckConnections();
            },
            refusal =>
            {
                if (iceLink == link)
                    Fail(Fact.PrSendCand, $"Failure {refusal.ResultStatus}");
                return false;
            }
        );

        static string TypesOf(IEnumerable<Candidate> candidates) =>
            string.Concat(candidates.Take(MostNamedCandidates).Select(static candidate => $"{candidate.Type} "));
    }

    private void OnRecvPeerInfo(RecvPeerInfoResponse message)
    {
        // There is no link while searching, so the message is only kept, and a later one replaces
        // it. OnRecvMatchingResult passes it in again once the opponent is named.
        if (p2pConnection == ConnectionStatus.Searching)
            earlyInfo = message;
        if (iceLink is not { } link || message.From != opponentId)
            return;
        Run(TakeCandidates(link, message.OpponentPeerInfo));
    }

    private IEnumerator TakeCandidates(IceLink link, PeerInfo info)
    {
        var candidates = new List<Candidate>();
        // A relay can also be reached under the opponent's own address.
        var relays = new List<Candidate>();
        foreach (var candidate in info.Candidates)
        {
            var type = (Ice.CandidateType)candidate.CandType;
            // Skips a candidate whose port is out of range, whose type lies beyond Srflx2, or
            // which IPv6 can't reach. The others are still used.
            if (
                ConvertEndPoint(candidate.ConnectionAddress) is not { } address
                || candidate.CandType > Api.CandidateType.Srflx2
                || !IsReachable(link, type)
            )
                continue;
            var own = ConvertEndPoint(candidate.RelAddress);
            // Under IPv6 a relay yields up to two candidates: the sent address as Srflx, and the
            // address Locate finds as Relay. If the lookup fails, only the first remains.
            if (link.UseV6 && type == Ice.CandidateType.Relay && !address.Address.Equals(IPAddress.Any))
            {
                relays.Add(new Candidate(0, candidate.Priority, address, Ice.CandidateType.Srflx, own));
                var found = Locate(link, candidate.ConnectionAddress);
                while (!found.IsCompleted)
                    yield return null;
                if (found.Result == null)
                    continue;
                address = found.Result;
            }
            candidates.Add(new Candidate(candidate.CandidateId, candidate.Priority, address, type, own));
        }
        foreach (var relay in relays)
        {
            var id = 0;
            // The extra candidates come last, so that they take only free numbers. With 0, 1 and 3
            // in use, the first gets 2 and the next 4.
            while (candidates.Exists(known => known.CandidateId == id))
                id++;
            candidates.Add(relay with { CandidateId = id });
        }
        // The lookups above can take several frames, in which the link may have been released.
        if (iceLink == link)
            link.SetRemoteCandidates(Encoding.UTF8.GetString(info.IceUflag), Encoding.UTF8.GetString(info.IcePwd), candidates);
    }

    /// <summary>Over IPv6 only what a server has seen or lent leads to the other side.</summary>
    private static bool IsReachable(IceLink link, Ice.CandidateType type) =>
        !link.UseV6 || type is Ice.CandidateType.Relay or Ice.CandidateType.Srflx;

    /// <summary>
    /// Gives null for a port out of range and for a failed lookup, so callers treat both as no
    /// address. The callers poll the task, so its continuation needs no particular thread.
    /// </summary>
    private static async Task<IPEndPoint?> Locate(IceLink link, ApiEndPoint address)
    {
        if (ConvertEndPoint(address) == null)
            return null;
        try
        {
            var host = Server.Config.HostOf(address, link.UseV6);
            var found = link.UseV6 ? Udp.GetHostAddressV6(host, address.Port) : Udp.GetHostAddress(host, address.Port);
            return await found.ConfigureAwait(false);
        }
        catch (SocketException)
        {
            return null;
        }
    }

    /// <summary>
    /// Port 0 is the mark for no address: ports 1 to 65535 are converted, while 0 and 65536 give
    /// null.
    /// </summary>
    private static IPEndPoint? ConvertEndPoint(ApiEndPoint address) =>
        address.Port is > 0 and <= ushort.MaxValue ? new IPEndPoint(new IPAddress(address.Address), address.Port) : null;

    /// <summary>
    /// The counterpart of ConvertEndPoint: null becomes port 0, which the other side turns back
    /// into null.
    /// </summary>
    private static ApiEndPoint ConvertToApiEndPoint(IPEndPoint? address) =>
        address == null ? new ApiEndPoint(new byte[4], 0) : new ApiEndPoint(address.Address.GetAddressBytes(), address.Port);
}
