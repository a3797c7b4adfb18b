using Vortan.Api;
using Vortan.Net;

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
    private static Net.ClientRequest Server => Net.ClientRequest.Instance;

    extension(SceneRoot root)
    {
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
    }
}
