using Vortan.Api;

namespace Vortan.Game.Friends;

/// <summary>Asks whether two players want to be friends.</summary>
public sealed class CommonFriendRequestDialog(BoxFrame frame) : FriendConfirmationDialog(frame)
{
    [Screen("CommonFriendRequestDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            static (frame, card, praise, team, close, ask, part) =>
                new CommonFriendRequestDialog(frame)
                {
                    card = card,
                    praise = praise,
                    team = team,
                    askButton = ask,
                    partButton = part,
                    buttons = [close],
                }
        );
}

public static class FriendRequestExtensions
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
                yield return root.Notice(Words.Of(root.World, Texts.Frl.FriendsAlready));
            isFriendFinish?.Invoke(isFriend);
        }

        /// <summary>Offers friendship with a player from the last battle. Ends with the answer.</summary>
        /// <param name="onAsked">Called only if a request was sent.</param>
        public IEnumerator AskToBeFriends(UserInfo player, Action? onAsked = null)
        {
            if (player.UserId == Server.userId)
            {
                yield return root.Notice(Words.Of(root.World, Texts.Frl.ThatIsYou));
                yield break;
            }
            var isFriend = false;
            yield return root.GetFrindInfo(player.UserId, known => isFriend = known);
            if (!isFriend)
                yield return root.Over<CommonFriendRequestDialog>(
                    dialog => dialog.Setting(player, isFriend: false),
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
            yield return Server.SendFriendRequest(
                new SendFriendRequestRequest(0, player),
                _ => status = 0,
                answer =>
                {
                    var isHere = FriendListScene.IsToldHere(answer, out var refusal);
                    status = isHere ? refusal : null;
                    return !isHere;
                }
            );
            if (status is not { } known)
                yield break;
            if (known != 0)
            {
                yield return root.GetFrindList(isForce: true);
                yield return root.Notice(Words.Of(root.World, Kind.ERR, known));
            }
            onAnswer(known);
        }
    }
}
