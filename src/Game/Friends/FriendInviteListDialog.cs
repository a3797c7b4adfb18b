/*
 * Lets the player tick friends for a battle and hands the choice back through a list that the
 * opener owns. Load fetches the friends anew, Show fills the rows, and each tap goes through
 * Choose, which changes the list and redraws rows and count. The opener calls Setting beforehand
 * and reads isOk afterwards, since a cancelled dialog leaves its ticks in the list too.
 */
using Vortan.Api;
using Vortan.Game.Profile;

namespace Vortan.Game.Friends;

/// <summary>Invites up to ten friends to a battle.</summary>
public sealed class FriendInviteListDialog(BoxFrame frame) : BoxDialog(frame)
{
    private const int MostFriends = 10;

    /// <summary>
    /// After Setting this is the opener's own list, not a copy.
    /// </summary>
    private List<long> chosen = [];

    public required ThingList<UserInfo> friends { get; init; }
    public required Text count { get; init; }
    public required ButtonExpansion decideButton { get; init; }

    /// <summary>
    /// True only after the send button; Load resets it for the next opening.
    /// </summary>
    public bool isOk { get; private set; }

    [Screen("FriendInviteListDialog")]
    private static SceneObject View(UiKit ui)
    {
        FriendInviteListDialog dialog = null!;
        var list = ui.Rows<UserInfo>(
            (friend, row) => dialog.Fill(friend, row),
            friend => dialog.Choose(friend.UserId),
            height: 156,
            width: BoxDialogs.Inner - 56
        );
        var count = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        var (no, send) = (ui.CancelButton(), ui.Button(Texts.Frl.Call, width: 400, height: 112, icon: "friends"));
        send.onClick += () => dialog.Decide();
        return ui.Box(
            Texts.Onl.AskFriends,
            frame =>
                dialog = new FriendInviteListDialog(frame)
                {
                    friends = list,
                    count = count,
                    decideButton = send,
                    buttons = [no],
                },
            list,
            count,
            ui.Answers(no, send)
        );
    }

    /// <param name="chosen">Holds the players who are chosen, also after the dialog has gone.</param>
    public void Setting(List<long> chosen) => this.chosen = chosen;

    protected override IEnumerator Load()
    {
        isOk = false;
        if (UserDataRoot.IsExist)
            yield return Root.GetFrindList(isForce: true);
    }

    protected override void Show()
    {
        if (!UserDataRoot.IsExist)
            return;
        friends.Show(Player.friend.friendList, Texts.Frl.NobodyYet);
        ShowCount();
    }

    private void ShowCount()
    {
        count.Content = Words.Of(World, Texts.Dop.Chosen, chosen.Count, MostFriends);
        // With nobody chosen there is nothing to send, so the button is off.
        decideButton.Enable(chosen.Count > 0);
    }

    private void Fill(UserInfo friend, RowCell row)
    {
        // At ten chosen, the other rows turn locked and read-only, while chosen ones stay usable
        // so that a place can be freed.
        row.Show(
            friend,
            chosen.Contains(friend.UserId) ? Surfaces.Cell.Selected
                : chosen.Count < MostFriends ? Surfaces.Cell.Normal
                : Surfaces.Cell.Locked
        );
        row.OnlyRead(row.look == Surfaces.Cell.Locked).Mark(row.look == Surfaces.Cell.Selected);
    }

    private void Choose(long friend)
    {
        // Remove returns true for a friend who was chosen, which ends the tap as a removal.
        // Otherwise the friend is added if there is room: with 9 chosen a tap makes 10, and the
        // next new one changes nothing.
        if (!chosen.Remove(friend) && chosen.Count < MostFriends)
            chosen.Add(friend);
        friends.Refresh();
        ShowCount();
    }

    private void Decide()
    {
        isOk = true;
        Close();
    }
}
