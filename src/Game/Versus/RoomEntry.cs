using Vortan.Api;
using Vortan.Matches;
using Vortan.Peer.Link;

namespace Vortan.Game.Versus;

/// <summary>The way into a friend's room, from a typed or scanned code or an invitation.</summary>
public static class RoomEntry
{
    /// <summary>Letters and digits of a room's code.</summary>
    public const int CodeLength = 8;

    public const short Denied = (short)Status.Denied,
        AlreadyExists = (short)Status.AlreadyExists,
        NotFound = (short)Status.NotFound,
        InvalidParameter = (short)Status.InvalidParameter;

    /// <summary>What two players with different versions can do. Null for any other failure.</summary>
    internal static TextId? VersionAdvice(short status) =>
        status switch
        {
            PeerNetworkManager.NewerGame => Texts.Onl.TheirGameIsNewer,
            PeerNetworkManager.OlderGame => Texts.Onl.TheirGameIsOlder,
            PeerNetworkManager.OtherData => Texts.Onl.DataDiffer,
            _ => null,
        };

    extension(SceneRoot root)
    {
        /// <summary>Ends in the lobby, or after the player has read why not.</summary>
        /// <param name="reasons">The text for the server's status.</param>
        /// <param name="onFailed">Hears the status first.</param>
        public IEnumerator EnterRoom(string code, Func<short, TextId> reasons, string lobbyTag, Action<short>? onFailed = null)
        {
            var room = FriendRoom.Enter(code);
            using (GeneralRoot.Instance.UILoading.Hold())
                while (room is { State: not FriendRoom.RoomState.Closed, FriendId: 0 })
                    yield return null;
            if (room.State != FriendRoom.RoomState.Closed)
            {
                root.ChangeScene(lobbyTag);
                yield break;
            }
            var status = room.Failure;
            room.Leave();
            onFailed?.Invoke(status);
            yield return root.Notice(VersionAdvice(status) ?? reasons(status));
        }

        public IEnumerator EnterFriendRoom(string code) =>
            root.EnterRoom(
                code,
                static status =>
                    status switch
                    {
                        NotFound or InvalidParameter => Texts.Onl.WrongCode,
                        Denied => Texts.Onl.RoomBusy,
                        _ => Texts.Onl.RoomFailed,
                    },
                "FriendBattleLobby"
            );
    }
}
