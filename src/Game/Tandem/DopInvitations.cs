/*
 * Covers both ends of an invitation: giving out a room's code, choosing players to invite, and
 * answering the invitations that have come in. The two dialogs get their data through Setting and
 * hand their outcome back to the opener, one by running a callback as it closes, the other by
 * filling a list that the opener owns. The page loads friends and crew mates first, then filters
 * the invitations held by PeerNetworkManager by them, and joins a room when a row is pressed. Its
 * rows are a copy of that shared list, so an invitation is checked again before it is used.
 */
using Vortan.Api;
using Vortan.Game.Friends;
using Vortan.Game.Profile;
using Vortan.Game.Versus;
using Vortan.Matches;
using Vortan.Peer.Link;

namespace Vortan.Game.Tandem;

/// <summary>The room's code, to be told, copied or shown as a picture, and the way to friends.</summary>
public sealed class DopInviteMenuDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until Setting is called; the readers below turn that into an empty code and no stage
    /// title.
    /// </summary>
    private TandemMatch? match;
    private Action? onInvite;

    public required TextCopyComponent CodeText { get; init; }

    [Screen("DopInviteMenuDialog")]
    private static SceneObject View(UiKit ui)
    {
        DopInviteMenuDialog dialog = null!;
        var code = ui.CopyText("", 760, 120);
        var close = ui.CloseButton();
        var ask = ui.Button(Texts.Dop.AskFriends, width: 400, height: 112, icon: "friends");
        var picture = ui.Button(Texts.Dop.AsPicture, ButtonLook.Light, 400, 104, "search");
        // The callback is read when the button is pressed, not when the view is built, because
        // Setting fills it in later.
        ask.onClick += () => dialog.Close(dialog.onInvite);
        picture.onClick += () => dialog.Root.Open<FriendQRCodeShareDialog>(share => share.Setting(dialog.CodeAsPicture()));
        return ui.Box(
            Texts.Dop.Invite,
            frame => dialog = new DopInviteMenuDialog(frame) { buttons = [close], CodeText = code },
            ui.Paragraph(Texts.Dop.CopyCode, BoxDialogs.Inner),
            code,
            picture,
            ui.Answers(close, ask)
        );
    }

    public void Setting(TandemMatch match, Action onInvite) => (this.match, this.onInvite) = (match, onInvite);

    /// <summary>Servers that have restarted give the room another code.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        Show();
    }

    /// <summary>
    /// Runs on each update, so a new code from the match appears without reopening the dialog.
    /// </summary>
    protected override void Show() => CodeText.textExpansion.Content = match?.Token ?? "";

    private SharedCode CodeAsPicture()
    {
        // Token and type are taken once per press, so the QR text, the written code and the
        // caption agree with each other even if the room's code changes afterwards.
        var (token, isRaid) = (match?.Token ?? "", match?.Type == DopType.Raid);
        var text = QRCodeAnalyzer.CreateQRCodeStr(
            isRaid ? QRCodeAnalyzer.ContentTypeID.DopRaidBattle : QRCodeAnalyzer.ContentTypeID.DopBattle,
            token,
            $"{match?.DopId}"
        );
        // With no match, or an id that has no level, the title is empty and the picture is still
        // made.
        var stage = DopUserData.Rounds.LevelOf(match?.DopId ?? -1) is { } level ? DopUserData.TitleOf(World, level) : "";
        return new(
            text,
            token,
            Words.Of(World, isRaid ? Texts.Dop.CatchItWithMe : Texts.Dop.FlyWithMe, token, stage),
            "CoopBattleQRCodeShared.png"
        )
        {
            Sky = isRaid ? (Tint.Night900, Tint.CoralDeep) : (Tint.Night700, Tint.Lime),
        };
    }
}

/// <summary>Invites up to ten friends and crew mates at once.</summary>
public sealed class DopInvitingDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// CrewTab is the position of the crew tab in the TabGroup call in View, where friends come
    /// first at 0. Reordering the tabs means changing this number too.
    /// </summary>
    private const int MostPlayers = 10,
        CrewTab = 1;

    /// <summary>The tab that was seen last, for the whole run.</summary>
    private sealed class LastTab
    {
        /// <summary>
        /// Starts at 0, so the first opening shows the friends tab.
        /// </summary>
        public int Index { get; set; }
    }

    /// <summary>
    /// User ids in the order of choosing, without duplicates and never more than MostPlayers. Both
    /// tabs share it, so a friend who is also a crew mate counts once and shows as chosen on either
    /// tab.
    /// </summary>
    private readonly List<long> selected = [];
    private List<long> result = [];
    /// <summary>
    /// Null and empty differ: null says that crews are closed, empty that the player has no crew
    /// mates. ShowPlayers picks its message by this.
    /// </summary>
    private List<UserInfo>? crewMates = [];

    public required TabButtonGroup tabGroup { get; init; }
    public required Text detailText { get; init; }
    public required Text selectText { get; init; }
    public required ThingList<UserInfo> players { get; init; }
    public required ButtonExpansion DecideButton { get; init; }

    [Screen("DopInvitingDialog")]
    private static SceneObject View(UiKit ui)
    {
        DopInvitingDialog dialog = null!;
        var detail = ui.Paragraph("", BoxDialogs.Inner);
        var tabs = ui.TabGroup(BoxDialogs.Inner, 84, Texts.Dop.FriendsTab, Texts.Dop.CrewTab);
        var players = ui.Rows<UserInfo>(
            (player, row) => dialog.Fill(player, row),
            player => dialog.Choose(player.UserId),
            height: 156,
            width: BoxDialogs.Inner - 56
        );
        var count = ui.Label("", Style.Cell, Tint.Text, BoxDialogs.Inner, Align.Center);
        var close = ui.CloseButton();
        var send = ui.Button(Texts.Dop.Send, width: 400, height: 112, icon: "friends");
        tabs.SetOnTabChangeEvent(tab =>
        {
            dialog.Root.State<LastTab>().Index = tab;
            dialog.ShowPlayers();
        });
        // The opener's list is touched only here. Leaving by the close button keeps it as it was,
        // which tells the opener that nothing was sent.
        send.onClick += () => dialog.Close(() => dialog.result.AddRange(dialog.selected));
        return ui.Box(
            Texts.Dop.AskFriends,
            frame =>
                dialog = new DopInvitingDialog(frame)
                {
                    buttons = [close],
                    tabGroup = tabs,
                    detailText = detail,
                    selectText = count,
                    players = players,
                    DecideButton = send,
                },
            detail,
            tabs,
            players,
            count,
            ui.Answers(close, send)
        );
    }

    /// <param name="result">Gets the chosen players, if the invitation is sent.</param>
    /// <param name="crewMates">Null while crews are closed.</param>
    public void Setting(List<long> result, List<UserInfo>? crewMates, DopType type)
    {
        (this.result, this.crewMates) = (result, crewMates);
        selected.Clear();
        detailText.Content = Words.Of(World, type == DopType.Raid ? Texts.Dop.AskToGiant : Texts.Dop.AskAlong);
    }

    protected override void Show()
    {
        // The tab has to be set first, because ShowPlayers and IsCrewMate read currentIndex.
        tabGroup.Setup(Root.State<LastTab>().Index);
        ShowPlayers();
    }

    private void ShowPlayers()
    {
        var isCrew = tabGroup.currentIndex == CrewTab;
        players.Show(
            isCrew ? crewMates ?? [] : Player.friend.friendList,
            Words.Of(
                World,
                !isCrew ? Texts.Dop.NoFriends
                    : crewMates == null ? Texts.Dop.CrewsClosed
                    : Texts.Dop.NoCrewMates
            )
        );
        ShowCount();
    }

    private void ShowCount()
    {
        selectText.Content = Words.Of(World, Texts.Dop.Chosen, selected.Count, MostPlayers);
        DecideButton.Enable(selected.Count > 0);
    }

    private void Fill(UserInfo player, RowCell row)
    {
        // The chosen look is tested before the limit. With 10 chosen, those rows stay open to be
        // dropped again, while the others are locked.
        row.Show(
            player,
            selected.Contains(player.UserId) ? Surfaces.Cell.Selected
                : selected.Count < MostPlayers ? Surfaces.Cell.Normal
                : Surfaces.Cell.Locked
        );
        row.OnlyRead(row.look == Surfaces.Cell.Locked).Mark(row.look == Surfaces.Cell.Selected);
        if (IsCrewMate(player))
            row.Tag(Words.Of(World, Texts.Dop.CrewMate), isGood: true);
    }

    /// <summary>Friends who are in the player's crew are marked.</summary>
    private bool IsCrewMate(UserInfo player) =>
        tabGroup.currentIndex != CrewTab && crewMates?.Exists(mate => mate.UserId == player.UserId) == true;

    private void Choose(long player)
    {
        // Remove returns true if the player was chosen, so one press toggles. With 9 chosen, a new
        // player becomes the tenth; a press on an eleventh changes nothing; a press on a chosen
        // one goes back to 9.
        if (!selected.Remove(player) && selected.Count < MostPlayers)
            selected.Add(player);
        // All rows are refreshed, not just the pressed one, since reaching or leaving the limit
        // locks or frees the others.
        players.Refresh();
        ShowCount();
    }
}

/// <summary>All players who wait for this one in a room: for Tandem, a friendly fight, or a giant.</summary>
public sealed class FriendBattleInvitation(PageFrame frame) : MenuPage(frame)
{
    private const int MostInvitations = 10;
    /// <summary>
    /// In the order of the tabs in View, so that a tab's index finds its mode and the other way
    /// round. Both must change together.
    /// </summary>
    private static readonly MatchingMode[] modes = [MatchingMode.Dop, MatchingMode.PvP, MatchingMode.DopRaid];

    /// <summary>Friends, and for Tandem also crew mates.</summary>
    private List<UserInfo> people = [],
        crewMates = [];

    public required TabButtonGroup tabButton { get; init; }
    public required ThingList<FriendMatchInvite> invitations { get; init; }

    private static PeerNetworkManager Network => PeerNetworkManager.Instance;

    [Screen("FriendBattleInvitation")]
    private static SceneObject View(UiKit ui)
    {
        FriendBattleInvitation page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Dop.ForTandem, Texts.Dop.ForFriendly, Texts.Dop.ForGiants);
        var list = ui.Rows<FriendMatchInvite>(
            (invite, row) => page.Fill(invite, row),
            press: invite => page.Run(page.Accept(invite)),
            action: invite => page.Run(page.Accept(invite)),
            height: 170
        );
        tabs.SetOnTabChangeEvent(_ => page.ShowInvitations());
        return ui.Page(
            Texts.Dop.Invitations,
            frame => page = new FriendBattleInvitation(frame) { tabButton = tabs, invitations = list },
            tabs,
            list
        );
    }

    protected override IEnumerator Load()
    {
        // Friends must be there before the crew mates are loaded: the callback below judges
        // invitations by IsFriend when crews are closed.
        yield return Root.GetFrindList(isForce: true);
        // A copy, so that adding crew mates does not change the player's own friend list.
        people = [.. Player.friend.friendList];
        yield return CrewMates.Load(found =>
        {
            // Crews are closed: only friends can be told from strangers.
            if (found == null)
                Network.RemoveInvitations(static invite => !IsFriend(invite));
            // A friend in the crew stands in people twice; the lookups stop at the first match.
            // crewMates keeps the crew alone, for the tag.
            people.AddRange(crewMates = found ?? []);
        });
    }

    /// <summary>Opens where most people wait. When the player knows none of them, all invitations go.</summary>
    protected override void Show()
    {
        // MaxBy keeps the first of equals, so friendly battles win a tie. Counts stop at 10: 12
        // known Tandem hosts against 10 friendly ones is a tie and opens the friendly tab.
        var busiest = new[] { MatchingMode.PvP, MatchingMode.Dop, MatchingMode.DopRaid }.MaxBy(mode => Known(mode).Count);
        if (Known(busiest).Count == 0)
            Network.RemoveInvitations(static _ => true);
        // The array above is ordered for ties and modes for tabs, so the index is looked up in
        // modes: PvP gives 1.
        tabButton.Setup(Array.IndexOf(modes, busiest));
        ShowInvitations();
    }

    private static bool IsFriend(FriendMatchInvite invite) => Player.friend.IsFrined(invite.uid);

    private bool IsKnown(FriendMatchInvite invite) => people.Exists(person => person.UserId == invite.uid);

    private void ShowInvitations() => invitations.Show(Known(modes[tabButton.currentIndex]), Words.Of(World, Texts.Dop.NoInvitations));

    /// <summary>Friendly battles show the newest invitations first, Tandem the oldest. Strangers are not shown.</summary>
    private List<FriendMatchInvite> Known(MatchingMode mode)
    {
        var all = Network.Invitations.Where(invite => invite.mode == mode);
        // The steps differ in order. Friendly battles take the newest 10 and then drop strangers,
        // so 3 strangers among them leave 7 rows. The other modes drop strangers first and can
        // still fill 10 rows. Crew mates who are not friends count only for the latter.
        return mode == MatchingMode.PvP
            ? [.. all.Reverse().Take(MostInvitations).Where(IsFriend)]
            : [.. all.Where(IsKnown).Take(MostInvitations)];
    }

    private void Fill(FriendMatchInvite invite, RowCell row)
    {
        // Friendly invitations are filtered by Player.friend, not by people, which was copied in
        // Load. A host missing from that copy leaves the row unfilled.
        if (people.Find(person => person.UserId == invite.uid) is not { } host)
            return;
        var stage = DopUserData.Rounds.LevelOf(invite.dopId) is { } level
            ? DopUserData.TitleOf(World, level)
            : Words.Of(World, Texts.Onl.Friendly);
        row.Show(host).Detail(stage).Action(Words.Of(World, Texts.Dop.Come));
        if (crewMates.Exists(mate => mate.UserId == invite.uid))
            row.Tag(Words.Of(World, Texts.Dop.CrewMate), isGood: true);
    }

    private IEnumerator Accept(FriendMatchInvite invite)
    {
        // The rows may be older than the network's list. If the invitation has gone, the player is
        // told and the page is drawn anew, which may also switch the tab.
        if (!Network.Invitations.Contains(invite))
        {
            yield return Root.Notice(Texts.Dop.InvitationsChanged);
            Show();
            yield break;
        }
        if (invite.mode != MatchingMode.PvP)
        {
            yield return Root.JoinRoom(invite.token, invite.mode == MatchingMode.DopRaid ? DopType.Raid : DopType.Normal, invite.dopId);
            // Joining may have led to another screen; only a page that is still in front is
            // redrawn.
            if (Root.activeScene == this)
                Show();
            yield break;
        }
        // Friends who are busy now may have time later.
        short refusal = 0;
        yield return Root.EnterRoom(
            invite.token,
            static status =>
                status switch
                {
                    RoomEntry.AlreadyExists or RoomEntry.NotFound or RoomEntry.InvalidParameter => Texts.Onl.RoomGone,
                    RoomEntry.Denied => Texts.Onl.RoomBusy,
                    _ => Texts.Onl.RoomFailed,
                },
            "FriendBattleLobby",
            status => refusal = status
        );
        // Only Denied keeps the invitation for another try. Any other outcome removes it, also
        // when the status callback never ran and refusal is still 0.
        if (refusal != RoomEntry.Denied)
            Network.RemoveInvitations(other => other == invite);
        if (Root.activeScene == this)
            Show();
    }
}
