/*
 * Turns players' commands about finding each other into calls on the matchmaker at
 * turn.Game.Matches, and gives two players what they need to link up. Searches and knocks set
 * IsAnsweredLater and leave callbacks, which send the real response through Tell once the other
 * side acts or the time runs out; other commands fill the given answer at once or throw a Refusal.
 * A search or an accepted knock must first make two players opponents, because SendPeerInfo passes
 * addresses only between those.
 */
using System.Net;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Relay;

namespace Vortan.Backend.Rules;

/// <summary>How players find each other, and what they need for a line of their own.</summary>
internal static class MatchingRules
{
    /// <summary>
    /// Goes to one side of a pair: the player who waited in a room, or the host of a friend match.
    /// The other side gets 0.
    /// </summary>
    private const byte IsControlling = 1;

    /// <summary>Clients try no more addresses, and close the line when a message is too long.</summary>
    private const int MostAddresses = 32;

    /// <summary>Players who don't fight ranked battles would always meet the same few partners.</summary>
    private const short LeastPartnerRank = 9;

    /// <summary>Free rooms have their own numbers, above those of the ranks.</summary>
    private const int FreeRooms = 1 << 16;

    private static void Answer(RequestRankMatchRequest request, RequestRankMatchResponse answer, Turn turn)
    {
        // A room that occurs among the co-op levels is a search for a partner; any other room
        // means a duel.
        var isTandem = turn.Master.coop_level.data.Exists(level => level.coop_room_id == request.RoomId);
        // Chosen before the search, so that the callback only carries the result. Rank 3 asks for
        // residents up to 9, rank 12 up to 12.
        var resident = isTandem ? Residents.AnyUpTo(turn, Math.Max(turn.Player.Versus.Rank, LeastPartnerRank)) : 0;
        turn.FindOpponent(
            request.RoomId,
            (uid, controls) => new RequestRankMatchResponse(request.Timestamp, 0, uid, controls),
            // Where no other player searches, a resident is the partner. For a duel, the player's own program chooses a ghost.
            () =>
                isTandem
                    ? new RequestRankMatchResponse(request.Timestamp, 0, resident, 0)
                    : new RequestRankMatchErrorResponse(request.Timestamp, (short)Status.NobodyThere)
        );
    }

    /// <summary>
    /// Keeps the low 16 bits and adds 65536, so room 5 becomes 65541 and can't meet a rank room
    /// numbered below 65536.
    /// </summary>
    private static void Hear(RequestMatchingRequest request, Turn turn) =>
        turn.FindOpponent(
            FreeRooms + (request.RoomId & 0xFFFF),
            (uid, controls) => new RequestMatchingResultResponse(request.Timestamp, 0, uid, controls),
            () => new RequestMatchingResultResponse(request.Timestamp, (short)Status.NobodyThere, 0, 0)
        );

    private static void FindOpponent(this Turn turn, int room, Func<long, byte, Response> found, Func<Response> nobody)
    {
        // Copied out of the turn, because the callbacks may run long after it, when the search
        // runs out.
        var (uid, tell) = (turn.Player.Uid, turn.Game.Tell);
        turn.IsAnsweredLater = true;
        turn.Game.Matches.Find(
            uid,
            room,
            (opponent, controls) => tell(uid, found(opponent, controls ? IsControlling : (byte)0)),
            () => tell(uid, nobody())
        );
    }

    /// <summary>
    /// Withdraws a waiting knock as well as a search. The search's timer then finds nothing to
    /// remove, so no late answer follows.
    /// </summary>
    private static void Answer(CancelRankMatchRequest request, CancelRankMatchResponse answer, Turn turn) =>
        turn.Game.Matches.Cancel(turn.Player.Uid);

    private static void Answer(CancelMatchingRequest request, CancelMatchingResponse answer, Turn turn) =>
        turn.Game.Matches.Cancel(turn.Player.Uid);

    private static void Answer(CancelFriendMatchRequest request, CancelFriendMatchResponse answer, Turn turn) =>
        turn.Game.Matches.CancelVisit(turn.Player.Uid);

    // Friends.

    private static void Answer(CreateFriendMatchTokenRequest request, CreateFriendMatchTokenResponse answer, Turn turn)
    {
        // CreateToken overwrites, so without this check a second request would make a token
        // useless that friends may already hold.
        Refusal.Unless(turn.Game.Matches.TokenOf(turn.Player.Uid) == null, Status.AlreadyExists);
        answer.Token = turn.Game.Matches.CreateToken(turn.Player.Uid);
    }

    private static void Answer(InvalidateFriendMatchTokenRequest request, InvalidateFriendMatchTokenResponse answer, Turn turn)
    {
        // Guests still waiting at the door are refused with NotFound; players who have already met
        // stay opponents.
        turn.Game.Matches.DropToken(turn.Player.Uid);
        turn.Player.Versus.Guest = null;
    }

    private static void Answer(RequestFriendMatchRequest request, RequestFriendMatchResponse answer, Turn turn)
    {
        // A resident needs no line: the guest's own program plays them.
        if (ResidentDoors.HostOf(turn, request.Token.ToString(), request.Flag) is { } resident)
        {
            answer.Uid = resident;
            return;
        }
        // Finds connected hosts only, and ignores case and surrounding blanks in the token.
        var host = turn.Game.Matches.HostOf(request.Token.ToString()) ?? throw new Refusal(Status.NotFound);
        Refusal.Unless(host != turn.Player.Uid, Status.NotFound);
        var (uid, tell) = (turn.Player.Uid, turn.Game.Tell);
        turn.IsAnsweredLater = true;
        // The status is Denied when the host declines, NotFound when the host drops the token, and
        // NobodyThere for hasty knocks, a full queue or 13 seconds of silence. A guest who cancels
        // gets neither callback.
        turn.Game.Matches.Knock(
            uid,
            host,
            request.Flag,
            () => tell(uid, new RequestFriendMatchResponse(request.Timestamp, 0, host, 0)),
            status => tell(uid, new RequestFriendMatchErrorResponse(request.Timestamp, (short)status))
        );
    }

    private static void Answer(AcceptFriendMatchRequest request, AcceptFriendMatchResponse answer, Turn turn)
    {
        // False once the guest has cancelled or timed out, which leaves Guest as it was. On
        // success the guest's response is sent inside this call.
        Refusal.Unless(turn.Game.Matches.Accept(turn.Player.Uid, request.Uid), Status.NotFound);
        turn.Player.Versus.Guest = request.Uid;
        answer.Uid = request.Uid;
        answer.Controling = IsControlling;
    }

    private static void Answer(DenyFriendMatchRequest request, DenyFriendMatchResponse answer, Turn turn) =>
        turn.Game.Matches.Decline(turn.Player.Uid, request.Uid);

    private static void Answer(DeliverFriendMatchTokenRequest request, DeliverFriendMatchTokenResponse answer, Turn turn)
    {
        var token = turn.Game.Matches.TokenOf(turn.Player.Uid) ?? throw new Refusal(Status.NotFound);
        // Only friends and members of one crew may call each other.
        bool IsKnown(long uid) => turn.Player.Friends.All.Contains(uid) || turn.IsAboard(uid, turn.Player.CrewLife.Crew);
        // One result for each requested uid, in the same order and with duplicates, while the
        // messages below go to each friend once.
        answer.Results = [.. request.Uids.Select(IsKnown)];
        foreach (var friend in request.Uids.Where(IsKnown).Distinct())
            turn.Tell(friend, new FriendMatchTokenReceivedResponse(0, 0, turn.Player.Uid, token, request.Flag));
    }

    // The line between two.

    private static void Answer(RequestTurnRequest request, RequestTurnResponse answer, Turn turn) =>
        answer.TurnServer = turn.Relay().Admission(turn.Player.Uid);

    private static void Answer(RequestTurnExRequest request, RequestTurnExResponse answer, Turn turn)
    {
        answer.TurnServer = turn.Relay().Admission(turn.Player.Uid);
        answer.SecondStun = new TurnSrvInfo(Address(turn.Relay().SecondAddress), "", "", "");
    }

    /// <summary>
    /// Without a relay the request is refused here, so callers need no null check.
    /// </summary>
    private static RelayServer Relay(this Turn turn) => turn.Game.Relay ?? throw new Refusal(Status.NotFound);

    private static TurnSrvInfo Admission(this RelayServer relay, long uid)
    {
        var (username, password) = relay.Admit(uid);
        return new TurnSrvInfo(Address(relay.Address), username, RelayServer.Realm, password);
    }

    /// <summary>Zeros stand for the address where the client has reached the servers.</summary>
    private static Vortan.Api.EndPoint Address(IPEndPoint address) => new(address.Address.GetAddressBytes()[..4], address.Port);

    private static void Answer(SendPeerInfoRequest request, SendPeerInfoResponse answer, Turn turn)
    {
        // Each call for two opponents uses up one of the sender's 8 messages, so ask once per
        // message. A new meeting starts again at zero.
        Refusal.Unless(turn.Game.Matches.MayWrite(turn.Player.Uid, request.Uid), Status.NotFound);
        request.MyPeerInfo.Candidates = [.. request.MyPeerInfo.Candidates.Take(MostAddresses)];
        turn.Tell(request.Uid, new RecvPeerInfoResponse(0, 0, turn.Player.Uid, request.MyPeerInfo));
    }
}
