using System.Collections;
using Vortan.Api;
using Vortan.Data.Player;
using Vortan.Net;

namespace Vortan.Peer.Link;

/// <summary>A friend waits for this player.</summary>
/// <param name="dopId">The Tandem stage they want to play, -1 for none.</param>
public readonly record struct FriendMatchInvite(MatchingMode mode, long uid, string token, int dopId = -1);

/// <summary>
/// Raised when a friend's invitation arrives or goes. <see cref="PeerNetworkManager.Invitations"/> holds those that are open.
/// </summary>
public readonly record struct InvitationsChanged(FriendMatchInvite? Arrived);

// Friends find each other by a token: one makes it and passes it on, by voice, as a picture or as an invitation; the other brings it.
public sealed partial class PeerNetworkManager
{
    private const short AlreadyExists = (short)Status.AlreadyExists;
    private const int ModeBits = 4,
        ModeMask = (1 << ModeBits) - 1;

    private readonly List<FriendMatchInvite> invitations = [];
    private Action<MatchedOpponent>? onFriendConnected;
    private Action<short>? onFriendFailure;
    private Action? onRecvFriendMatch;
    private MatchingMode hostedMode;

    /// <summary>Since they gave the token.</summary>
    private bool hasLostServers;

    /// <summary>The oldest first, and of each friend only the last.</summary>
    public IReadOnlyList<FriendMatchInvite> Invitations => invitations;

    /// <summary>A resident is with this player. Other callers with the token are sent away until the resident leaves.</summary>
    public bool isPlaceTaken { get; set; }

    public void RemoveInvitations(Predicate<FriendMatchInvite> match)
    {
        if (invitations.RemoveAll(match) > 0)
            PlayerEvents.Current.Raise(new InvitationsChanged(null));
    }

    /// <summary>Opens this player's room: callers with the token are connected. It stays open until <see cref="InvalidateFriendToken"/>.</summary>
    /// <param name="onFinish">The server's status, and the token when that is 0.</param>
    /// <param name="onFailure">
    /// A player didn't get in. Tells how the versions differ (<see cref="NewerGame"/>, <see cref="OlderGame"/>, <see cref="OtherData"/>), or
    /// 0 for any other reason.
    /// </param>
    /// <param name="onRecvFriendMatch">A player is coming.</param>
    public IEnumerator CreateFriendToken(
        MatchingMode mode,
        Action<short, string> onFinish,
        Action<MatchedOpponent> onConnected,
        Action<short> onFailure,
        Action? onRecvFriendMatch = null
    )
    {
        var (status, token) = ((short)0, "");
        yield return Ask();
        if (status == AlreadyExists)
        {
            yield return InvalidateFriendToken();
            yield return Ask();
        }
        if (status == 0)
        {
            isPlaceTaken = hasLostServers = false;
            hostedMode = mode;
            onFriendConnected = onConnected;
            onFriendFailure = onFailure;
            this.onRecvFriendMatch = onRecvFriendMatch;
        }
        onFinish(status, token);

        ICommand Ask()
        {
            status = 0;
            return Server.CreateFriendMatchToken(
                answer => token = answer.Token.ToString(),
                refusal => status = refusal.ResultStatus,
                static _ => false
            );
        }
    }

    /// <summary>
    /// Call it while a room waits: servers that have restarted don't know the room any more, and friends couldn't enter. All others refuse a
    /// second token, and the first one stays.
    /// </summary>
    public void RenewFriendToken(Action<string> onRenewed)
    {
        if (!hasLostServers || !Server.isServerConnected)
            return;
        hasLostServers = false;
        Server.CreateFriendMatchToken(answer => onRenewed(answer.Token.ToString()), onFailure: static _ => false);
    }

    /// <summary>Forgets the room without a word to the servers. The next caller's request then withdraws the token.</summary>
    public void CloseRoom() => onFriendConnected = null;

    public IEnumerator InvalidateFriendToken()
    {
        onFriendConnected = null;
        yield return Server.InvalidateFriendMatchToken(onFailure: static _ => false);
    }

    /// <summary>Sends the token as an invitation.</summary>
    public IEnumerator DeliverFriendMatchToken(MatchingMode mode, int dopId, List<long> uids, Action<short>? onFinish = null)
    {
        short status = 0;
        var flag = (uint)(dopId << ModeBits | (int)mode & ModeMask);
        yield return Server.DeliverFriendMatchToken(
            new DeliverFriendMatchTokenRequest(0, uids, flag),
            null,
            refusal => status = refusal.ResultStatus,
            static _ => false
        );
        onFinish?.Invoke(status);
    }

    private void ListenForFriends()
    {
        var events = PlayerEvents.Current;
        events.On(this, (FriendMatchRequestResponse request) => Run(ProcFriendMatchRequest(request)));
        events.On(
            this,
            (FriendMatchCanceledResponse canceled) =>
            {
                if (
                    canceled.Uid == opponentId
                    && p2pConnection is ConnectionStatus.Searching or ConnectionStatus.Connecting or ConnectionStatus.Checking
                )
                    CancelMatching();
            }
        );
        events.On<FriendMatchTokenReceivedResponse>(this, OnFriendMatchTokenReceived);
    }

    private IEnumerator ProcFriendMatchRequest(FriendMatchRequestResponse request)
    {
        // The guest before may have gone back in the same frame. That visit ends first.
        yield return null;
        while (p2pConnection is ConnectionStatus.Searching or ConnectionStatus.Connecting or ConnectionStatus.Checking)
            yield return null;
        // The servers keep a room's code when its program ends: nobody waits there any more.
        if (onFriendConnected == null)
        {
            yield return InvalidateFriendToken();
            yield break;
        }
        if (
            p2pConnection == ConnectionStatus.Connected
            || isPlaceTaken
            || onFriendConnected is not { } connected
            || onFriendFailure is not { } failed
            || (int)hostedMode != (request.Flag & ModeMask)
        )
        {
            yield return Server.DenyFriendMatch(new DenyFriendMatchRequest(0, request.Uid), onFailure: static _ => false);
            yield break;
        }
        isTerminateMatching = false;
        opponentId = request.Uid;
        onRecvFriendMatch?.Invoke();
        yield return ProcRequestMatching(MatchingType.FriendHost, -1, "", GhostMatch.Disable, connected, _ => failed(versionFault ?? 0));
    }

    private void OnFriendMatchTokenReceived(FriendMatchTokenReceivedResponse message)
    {
        var mode = (MatchingMode)(message.Flag & ModeMask);
        if (!Enum.IsDefined(mode))
            return;
        var invitation = new FriendMatchInvite(mode, message.From, message.Token.ToString(), (int)(message.Flag >> ModeBits));
        // A friend has one room: earlier invitations are outdated.
        invitations.RemoveAll(older => older.uid == invitation.uid);
        invitations.Add(invitation);
        PlayerEvents.Current.Raise(new InvitationsChanged(invitation));
    }
}
