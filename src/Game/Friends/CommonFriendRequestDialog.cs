using Vortan.Api;
using Vortan.Game.Profile;

namespace Vortan.Game.Friends;

/// <summary>Shows one player, and sends them a friend request before it closes.</summary>
public sealed class CommonFriendRequestDialog(BoxFrame frame) : BoxDialog(frame)
{
    private UserInfo? player;

    public required RowCell friendItem { get; init; }

    /// <summary>The player has pressed the button, whatever the servers answered.</summary>
    public bool IsAsked { get; private set; }

    [Screen("CommonFriendRequestDialog")]
    private static SceneObject View(UiKit ui)
    {
        CommonFriendRequestDialog dialog = null!;
        var player = ui.RowCell(BoxDialogs.Inner, 180, (_, row) => row.Show(dialog.player!).OnlyRead(true));
        var (close, yes) = (ui.CloseButton(), ui.Button(Texts.Com.AddFriend, width: 400, height: 112, icon: "friends"));
        yes.SetStarting();
        yes.onClick += () => dialog.Run(dialog.Ask(dialog.player!.UserId));
        return ui.Box(
            Texts.Com.AddFriend,
            frame => dialog = new CommonFriendRequestDialog(frame) { friendItem = player, buttons = [close] },
            ui.Paragraph(Texts.Frl.AskFriendship, BoxDialogs.Inner),
            player,
            ui.Answers(close, yes)
        );
    }

    public void Setting(UserInfo player) => (this.player, IsAsked) = (player, false);

    protected override void Show()
    {
        if (player != null)
            friendItem.UpdateItem(0);
    }

    private IEnumerator Ask(long id)
    {
        yield return Root.ChangeFriends(new SendFriendRequestRequest(0, id));
        // Also after a refusal: asking again would change nothing.
        IsAsked = true;
        Close();
    }
}
