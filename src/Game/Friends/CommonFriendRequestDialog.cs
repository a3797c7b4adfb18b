using Vortan.Api;
using Vortan.Game.Profile;

namespace Vortan.Game.Friends;

/// <summary>Shows one player, and asks a question about them.</summary>
public class FriendConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private UserInfo? player;
    private Action? onYes;

    public required RowCell friendItem { get; init; }

    [Screen("FriendConfirmationDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, static (frame, player, close) => new FriendConfirmationDialog(frame) { friendItem = player, buttons = [close] });

    protected static SceneObject Build(UiKit ui, Func<BoxFrame, RowCell, ButtonExpansion, FriendConfirmationDialog> create)
    {
        FriendConfirmationDialog dialog = null!;
        var player = ui.RowCell(BoxDialogs.Inner, 180, (_, row) => row.Show(dialog.player!).OnlyRead(true));
        var (close, yes) = (ui.CloseButton(), ui.Button(Texts.Com.AddFriend, width: 400, height: 112, icon: "friends"));
        yes.onClick += () => dialog.Decide();
        return ui.Box(
            Texts.Com.AddFriend,
            frame => dialog = create(frame, player, close),
            ui.Paragraph(Texts.Frl.AskFriendship, BoxDialogs.Inner),
            player,
            ui.Answers(close, yes)
        );
    }

    public void Setting(UserInfo player, Action? onYes = null) => (this.player, this.onYes) = (player, onYes);

    protected override void Show()
    {
        if (player != null)
            friendItem.UpdateItem(0);
    }

    protected virtual void Decide() => Close(onYes);
}

/// <summary>The same with the request itself, before the dialog closes.</summary>
public sealed class CommonFriendRequestDialog(BoxFrame frame) : FriendConfirmationDialog(frame)
{
    private long player;

    /// <summary>The player has pressed the button, whatever the servers answered.</summary>
    public bool IsAsked { get; private set; }

    [Screen("CommonFriendRequestDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(ui, static (frame, player, close) => new CommonFriendRequestDialog(frame) { friendItem = player, buttons = [close] });

    public void Setting(UserInfo player)
    {
        base.Setting(player);
        (this.player, IsAsked) = (player.UserId, false);
    }

    protected override void Decide()
    {
        Run(Ask());

        IEnumerator Ask()
        {
            yield return Root.ChangeFriends(new SendFriendRequestRequest(0, player));
            // Also after a refusal: asking again would change nothing.
            IsAsked = true;
            Close();
        }
    }
}
