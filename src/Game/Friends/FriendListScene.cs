/*
 * Manages friendships on three tabs: the friends, the requests that wait, and a search by friend
 * code. Ask fetches friends and requests from the server, and Show draws the open tab from what is
 * held. A button in a row asks a question first, then Change and Send pass the request on and
 * Reload fetches and draws again. The friends and search tabs share one list, so its rows and
 * their action depend on the tab that is open. The fields searchFriendData and asked carry the
 * state of the search between draws.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Game.Profile;

namespace Vortan.Game.Friends;

/// <summary>Friends, requests, and a search by code.</summary>
public sealed class FriendListScene(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// The values are the indices of the tabs, so their order has to match the titles given to
    /// TabGroup in View.
    /// </summary>
    private enum Type
    {
        Friends,
        Waiting,
        Search,
    }

    /// <summary>
    /// Limits the field and decides when the search button works.
    /// </summary>
    private const int CodeLength = 8;

    /// <summary>Refusals that are told here, and don't lead to the title.</summary>
    public static readonly IReadOnlySet<int> FRIEND_ERROR_CODE_LIST = new HashSet<int>([
        .. Enumerable.Range(18200, 7),
        .. Enumerable.Range(18210, 9),
        18298,
        18299,
    ]);

    /// <summary>
    /// The last answer of the server. Settle hides a row without changing this list.
    /// </summary>
    private List<UserInfo> requests = [];
    /// <summary>
    /// The player found by the last search; null before a search, after a failed one, and once a
    /// request was sent.
    /// </summary>
    private UserInfo? searchFriendData;

    public required TabButtonGroup tabs { get; init; }

    /// <summary>Friends, or the player that was found.</summary>
    public required ThingList<UserInfo> list { get; init; }
    public required ThingList<UserInfo> requestList { get; init; }

    /// <summary>How many wait for an answer.</summary>
    public required Badge waiting { get; init; }
    public required TextCopyComponent ownCode { get; init; }
    public required InputField codeField { get; init; }
    public required ButtonExpansion searchButton { get; init; }

    /// <summary>Only during a campaign.</summary>
    public required ButtonExpansion inviteButton { get; init; }

    /// <summary>The field for a code and its button.</summary>
    public required SceneObject searchRow { get; init; }

    /// <summary>The player who was asked last on the search tab, or 0.</summary>
    private long asked;

    /// <summary>
    /// An index below 0 counts as the friends tab.
    /// </summary>
    private Type Shown => (Type)Math.Max(0, tabs.currentIndex);

    [Screen("FriendListScene")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below capture this variable, which is filled when the frame is created;
        // they must not run before that.
        FriendListScene page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Frl.Friends, Texts.Frl.Requests, Texts.Frl.Find);
        tabs.Owner.Add(new FirstFocus());
        var waiting = ui.CountBadge(tabs.tabButtons[(int)Type.Waiting].Owner);
        var code = ui.CopyText("", 388, 100, Texts.Frl.YourCode);
        var field = ui.Field(Texts.Frl.TheirCode, 740, 100, mostCharacters: CodeLength);
        var (find, scan) = (
            ui.Button(Texts.Frl.Find, ButtonLook.Primary, 260, 100, "search"),
            ui.Button(Texts.Frl.ScanCode, ButtonLook.Light, 196, 100)
        );
        var search = ui.Row(24, field, find);
        var (show, invite) = (
            ui.Button(Texts.Frl.ShowCode, ButtonLook.Light, 196, 100),
            ui.Button(Texts.Inv.InviteShort, ButtonLook.Light, 196, 100)
        );
        show.onClick += () => page.Root.Open<CommonQRCodeShareDialog>(static dialog => dialog.Setting(CommonQRCodeShareDialog.OwnCode));
        scan.onClick += () => page.Root.Open<QRCodeScanTop>(static scan => scan.ReturnToOpener());
        invite.onClick += () => page.Root.Open<InviteTop>(static campaign => campaign.ReturnToOpener());
        // Serves both friends and search. Answer looks at the open tab to tell whether a press
        // ends a friendship or asks for one.
        var list = ui.Rows<UserInfo>((player, row) => page.Fill(player, row), action: player => page.Run(page.Answer(player)), height: 170);
        var requests = ui.Rows<UserInfo>(
            (player, row) =>
                row.Show(player)
                    .Action(Words.Of(row.World, Texts.Frl.Accept))
                    .Other(Words.Of(row.World, Texts.Frl.TurnDown), () => page.Run(page.Decline(player))),
            action: player => page.Run(page.Accept(player)),
            height: 244
        );
        // Changing tabs only draws again from the data at hand; nothing is fetched.
        tabs.SetOnTabChangeEvent(_ => page.Show());
        field.Accepts = char.IsAsciiLetterOrDigit;
        // Only a complete code can be searched: 7 characters leave the button off, 8 turn it on.
        field.Changed += text => find.Enable(text.Length == CodeLength);
        find.onClick += () => page.Run(page.Find());
        return ui.Page(
            Texts.Frl.Friends,
            frame =>
                page = new FriendListScene(frame)
                {
                    tabs = tabs,
                    list = list,
                    requestList = requests,
                    waiting = waiting,
                    ownCode = code,
                    codeField = field,
                    searchButton = find,
                    searchRow = search,
                    inviteButton = invite,
                },
            ui.Row(16, code, show, scan, invite),
            tabs,
            search,
            list,
            requests
        );
    }

    protected override IEnumerator Load()
    {
        // Only a look through the camera keeps the tab.
        if (Root.beforeSceneTag != "QRCodeScanTop")
            tabs.Setup((int)Type.Friends);
        return Ask();
    }

    /// <summary>
    /// Fetches without drawing, so Show has to follow. The number of requests also goes into the
    /// notification status before the footer is told that it is stale.
    /// </summary>
    private IEnumerator Ask()
    {
        yield return Root.GetFrindList(isForce: true);
        yield return Server.GetRequestList(answer => requests = answer.RequestList);
        Player.Notification.NotificationStatus.FriendCount = (short)requests.Count;
        PlayerEvents.Current.Raise(new FooterStale());
    }

    protected override void Show()
    {
        ownCode.textExpansion.Content = Saved.userData.friendCode;
        // Friends and waiting requests count together against one limit: 12 friends and 3 requests
        // show as 15.
        Count = Words.Of(
            World,
            Texts.Frl.FriendsAndRequests,
            Player.friend.friendList.Count + requests.Count,
            Master.common_setting.Number("max_friend_and_recv_num")
        );
        waiting.SetNumber(requests.Count);
        inviteButton.Owner.Active = InviteFunction.GetActiveInviteEventData() != null;
        searchRow.Active = Shown == Type.Search;
        (list.Owner.Active, requestList.Owner.Active) = (Shown != Type.Waiting, Shown == Type.Waiting);
        Arrange();
        // Leaving the search tab forgets its result, so that it starts empty next time.
        if (Shown != Type.Search)
            (searchFriendData, asked) = (null, 0);
        // A found player keeps the typed code in the field. Without one the field is emptied, and
        // the button goes off with it.
        if (searchFriendData == null)
        {
            codeField.Text = "";
            searchButton.Enable(false);
        }
        switch (Shown)
        {
            case Type.Friends:
                list.Show(Player.friend.friendList, Texts.Frl.NobodyYet);
                break;
            case Type.Waiting:
                requestList.Show(requests, Texts.Frl.NoRequests);
                break;
            default:
                // With no player to show, the empty list explains itself by asked: 0 asks for a
                // code, an id in the fresh friend list says they are friends now, and another id
                // says that the request was sent.
                list.Show(
                    searchFriendData is { } found ? [found] : [],
                    asked == 0 ? Texts.Frl.TypeCode
                        : Player.friend.IsFrined(asked) ? Texts.Frl.FriendsNow
                        : Texts.Frl.RequestSent
                );
                break;
        }
    }

    private void Fill(UserInfo player, RowCell row) =>
        row.Show(player).Action(Words.Of(World, Shown == Type.Friends ? Texts.Com.RemoveFriend : Texts.Com.AddFriend));

    /// <summary>
    /// The question is opened at the call, and the request is built at once but sent only after a
    /// yes.
    /// </summary>
    private IEnumerator Accept(UserInfo player) =>
        Settle(player, Root.Confirm(Texts.Frl.ConfirmAdd), new ApproveFriendRequestRequest(0, player.UserId));

    private IEnumerator Decline(UserInfo player) =>
        Settle(player, Root.Confirm(Texts.Frl.ConfirmDecline), new RejectFriendRequestRequest(0, player.UserId));

    /// <summary>Removes the player's row while the question still covers it. If the servers refuse, the row comes back.</summary>
    private IEnumerator Settle<T>(UserInfo player, Question question, IRequest<T> request)
        where T : Response
    {
        // Goes on as soon as a yes is known, without waiting for the question to be done; Change
        // waits for that afterwards.
        yield return Wait.Until(() => question.IsYes || question.IsDone);
        // Only the shown rows change. Reload later draws from a newly fetched list, which still
        // has the player if the request was refused.
        if (question.IsYes)
            requestList.Update(requests.Where(other => other != player));
        yield return Change(question, request);
    }

    /// <summary>The button in the player's row.</summary>
    private IEnumerator Answer(UserInfo player) =>
        Shown == Type.Friends
            ? Change(Root.ConfirmLoss(Words.Of(World, Texts.Frl.PartWays)), new DissolveFriendRequest(0, player.UserId))
            : Change(
                Root.Confirm(Texts.Frl.AskFriendship),
                new SendFriendRequestRequest(0, player.UserId),
                () => (searchFriendData, asked) = (null, player.UserId)
            );

    /// <summary>
    /// Anything but a yes ends here, with nothing sent and nothing reloaded.
    /// </summary>
    private IEnumerator Change<T>(Question question, IRequest<T> request, Action? onDone = null)
        where T : Response
    {
        yield return question;
        if (question.IsYes)
            yield return Send(request, onDone);
    }

    /// <param name="onDone">Not called after a refusal.</param>
    private IEnumerator Send<T>(IRequest<T> request, Action? onDone = null)
        where T : Response
    {
        yield return Root.ChangeFriends(
            request,
            status =>
            {
                // Runs before the reload below, because Show reads the search state that the
                // callback sets.
                if (status == 0)
                    onDone?.Invoke();
            }
        );
        // The change may have completed a mission, which the menu's badge counts.
        yield return Server.GetNotificationStatus();
        // Also reached after a refusal, so the page shows what the server holds and not what the
        // player tried.
        yield return Reload();
    }

    private IEnumerator Find()
    {
        // The field takes capitals, but codes are compared and searched in small letters: AB12CD34
        // becomes ab12cd34.
        var code = codeField.Text.ToLowerInvariant();
        // Leaves before the reset below, so the player's own code doesn't wipe an earlier result.
        if (code == Saved.userData.friendCode)
        {
            // It only tells the player so.
            yield return Root.FindPlayer(code, static _ => { });
            yield break;
        }
        (searchFriendData, asked) = (null, 0);
        // The result was cleared first, so if nobody is found it stays null, and Show empties the
        // field and asks for a code again.
        yield return Root.FindPlayer(code, found => searchFriendData = found);
        Show();
    }

    private IEnumerator Reload()
    {
        // New data has to be in place before Show draws, or the old friends and requests would
        // appear again.
        yield return Ask();
        (Shown == Type.Waiting ? requestList : list).Stay();
        Show();
    }
}
