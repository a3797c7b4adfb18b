using Vortan.Api;
using Vortan.Matches;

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
            yield return root.Notice(reasons(status));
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
