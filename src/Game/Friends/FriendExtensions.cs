using Glyphset.Runtime;
using Vortan.Api;

namespace Vortan.Game.Friends;

/// <summary>Friendship from all pages: finding players, asking them, and what the servers refuse.</summary>
public static class FriendExtensions
{
    public const int FriendsAlready = -1;

    extension(SceneRoot root)
    {
        public IEnumerator GetFrindList(bool isForce = false)
        {
            if (isForce || !Player.friend.IsKnown)
                yield return Server.GetFriendList();
        }

        /// <summary>Before a request of friendship: tells the player when there is nothing left to ask.</summary>
        /// <param name="isFriendFinish">Hears whether they are friends already.</param>
        public IEnumerator GetFrindInfo(long friendId, Action<bool>? isFriendFinish = null)
        {
            yield return root.GetFrindList();
            var isFriend = Player.friend.IsFrined(friendId);
            if (isFriend)
                yield return root.Notice(Texts.Frl.FriendsAlready);
            isFriendFinish?.Invoke(isFriend);
        }

        /// <summary>Sends a request about friends, and tells the refusals that friends know.</summary>
        /// <param name="onEnd">Gets 0 or the refusal. Not called after errors that the player has read elsewhere.</param>
        public IEnumerator ChangeFriends<T>(IRequest<T> request, Action<int>? onEnd = null, Action<T>? onAnswer = null)
            where T : Response
        {
            int? status = null;
            yield return Server.Request(
                request,
                answer =>
                {
                    status = 0;
                    onAnswer?.Invoke(answer);
                },
                answer =>
                {
                    if (!FriendListScene.FRIEND_ERROR_CODE_LIST.Contains(answer.ResultStatus))
                        return true;
                    status = answer.ResultStatus;
                    return false;
                }
            );
            if (status is not { } known)
                yield break;
            if (known != 0)
                yield return root.Notice(Words.Of(root.World, Kind.ERR, known));
            onEnd?.Invoke(known);
        }

        /// <summary>Finds another player by their friend code.</summary>
        /// <param name="onFound">Not called for the player's own code, and for codes that nobody has.</param>
        public IEnumerator FindPlayer(string friendCode, Action<UserInfo> onFound)
        {
            if (friendCode == Saved.userData.friendCode)
                yield return root.Notice(Texts.Frl.ThatIsYou);
            else
                yield return root.ChangeFriends(
                    new SearchUserRequest(0, new String8(friendCode)),
                    onAnswer: answer => onFound(answer.UserInfo)
                );
        }

        /// <summary>Offers friendship with a player, who is shown with it. Ends with the answer.</summary>
        /// <param name="onAsked">Called if a request was sent, or if there is nothing to ask.</param>
        public IEnumerator AskToBeFriends(UserInfo player, Action? onAsked = null)
        {
            var isFriend = false;
            yield return root.GetFrindInfo(player.UserId, known => isFriend = known);
            if (isFriend)
                onAsked?.Invoke();
            else
                yield return root.Over<CommonFriendRequestDialog>(
                    dialog => dialog.Setting(player),
                    dialog =>
                    {
                        if (dialog.IsAsked)
                            onAsked?.Invoke();
                    }
                );
        }

        /// <summary>The same as a short question, where the page shows the player already.</summary>
        /// <param name="onAnswer">Gets the server's status, or <see cref="FriendsAlready"/>. Refusals have been told. Not called after a no.</param>
        public IEnumerator AskToBeFriends(long player, Action<int> onAnswer)
        {
            var isFriend = false;
            yield return root.GetFrindInfo(player, known => isFriend = known);
            if (isFriend)
            {
                onAnswer(FriendsAlready);
                yield break;
            }
            var question = root.Confirm(Texts.Frl.AskFriendship);
            yield return question;
            if (!question.IsYes)
                yield break;
            int? status = null;
            yield return root.ChangeFriends(new SendFriendRequestRequest(0, player), answer => status = answer);
            if (status is not { } known)
                yield break;
            if (known != 0)
                yield return root.GetFrindList(isForce: true);
            onAnswer(known);
        }
    }
}
