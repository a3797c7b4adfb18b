using Vortan.Battle;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;

namespace Vortan.Game.Versus;

/// <summary>A fight with somebody whom the player knows: one opens a room, the other enters by its code or an invitation.</summary>
public sealed class FriendBattleTop(PageFrame frame) : MenuPage(frame)
{
    private const int CodeLength = 16;

    public required InputField codeField { get; init; }
    public required ThingList<FriendMatchInvite> invitations { get; init; }

    private static PeerNetworkManager Network => PeerNetworkManager.Instance;

    [Screen("FriendBattleTop")]
    private static SceneObject View(UiKit ui)
    {
        FriendBattleTop page = null!;
        var open = ui.Button(Texts.Onl.OpenRoom, width: 1024, height: 124, icon: "home");
        var field = ui.Field(Texts.Onl.RoomCode, 620, 108, mostCharacters: CodeLength);
        var enter = ui.Button(Texts.Onl.EnterRoom, ButtonLook.Light, 384);
        var list = ui.Rows<FriendMatchInvite>((_, row) => row.Show(Words.Of(ui.World, Texts.Onl.InvitedBy)).Action(Words.Of(ui.World, Texts.Onl.Accept)), action: invite => page.Enter(invite.token));
        open.onClick += () => page.Root.Open<FriendBattleLobby>(static lobby => lobby.Setting(""));
        enter.onClick += () => { if (page.codeField.Text.Trim() is { Length: > 0 } code) page.Enter(code); };
        return ui.Page(Texts.Onl.Friendly, frame => page = new FriendBattleTop(frame) { codeField = field, invitations = list },
            ui.Paragraph(Texts.Onl.RoomHint, 1000, color: Tint.Mist), open, ui.Row(20, field, enter), list);
    }

    protected override void Show() => invitations.Show(Network.Invitations.Where(static invite => invite.mode == MatchingMode.PvP), "");

    protected override void OnCreate()
    {
        base.OnCreate();
        PlayerEvents.Current.On(this, (InvitationsChanged _) => Show());
    }

    private void Enter(string code)
    {
        Network.RemoveInvitations(invite => invite.token == code);
        Root.Open<FriendBattleLobby>(lobby => lobby.Setting(code));
    }
}

/// <summary>The room where two friends wait for each other.</summary>
public sealed class FriendBattleLobby(PageFrame frame) : MenuPage(frame)
{
    private string code = "";
    private bool isHost = true, isLeaving;

    public required Text stateText { get; init; }
    public required TextCopyComponent codeText { get; init; }
    public required ButtonExpansion inviteButton { get; init; }

    private static PeerNetworkManager Network => PeerNetworkManager.Instance;

    [Screen("FriendBattleLobby", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        FriendBattleLobby page = null!;
        var state = ui.Label("", Style.Name, Tint.White, 1000, Align.Center);
        state.Overflow = Overflow.Fit;
        var code = ui.CopyText("", 820, 120);
        var invite = ui.Button(Texts.Onl.AskFriends, ButtonLook.Light, 640, 112, "friends");
        invite.onClick += () => page.Run(page.Invite());
        return ui.Page(PageKind.Over, Texts.Onl.Friendly, frame => page = new FriendBattleLobby(frame) { stateText = state, codeText = code, inviteButton = invite },
            ui.Node("room", 1024, 420, UiKit.At(ui.FlyingKite(), .5f, .5f)), state, ui.Heading(Texts.Onl.RoomCode, 820), code, invite);
    }

    /// <param name="code">Of the friend's room; empty for a room of one's own.</param>
    public void Setting(string code)
    {
        this.code = code;
        isHost = code == "";
    }

    protected override IEnumerator Load()
    {
        isLeaving = false;
        if (!isHost) yield break;
        yield return Network.CreateFriendToken(MatchingMode.PvP, (_, token) => code = token, Meet, Fail);
    }

    protected override void Show()
    {
        stateText.Content = Words.Of(World, isHost ? Texts.Onl.WaitingForFriend : Texts.Onl.Meeting);
        codeText.textExpansion.Content = code;
        inviteButton.Owner.Active = isHost;
        Arrange();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (!isHost) Run(Network.RequestMatching(MatchingMode.PvP, code, Meet, Fail));
    }

    /// <summary>The door closes behind whoever leaves without his friend.</summary>
    public override void Dispose()
    {
        if (!isLeaving)
        {
            Network.CancelMatching();
            if (isHost) Root.Run(Network.InvalidateFriendToken());
        }
        isLeaving = true;
        base.Dispose();
    }

    private void Meet(MatchedOpponent friend)
    {
        if (isLeaving) return;
        isLeaving = true;
        var match = OnlineMatch.WithFriend(friend, isHost, MatchingParameters.GetRandomStageId());
        Root.Open<MatchingCutin>(page => page.Setting(match));
    }

    private void Fail(short status)
    {
        if (!isLeaving) Run(Steps());

        IEnumerator Steps()
        {
            yield return Root.Notice(Words.Of(World, isHost ? Texts.Onl.FriendLeft : Texts.Onl.WrongCode));
            if (!isHost) Root.Back();
        }
    }

    private IEnumerator Invite()
    {
        yield return Root.GetFrindList();
        List<long> friends = [.. UserDataRoot.Instance.UserData.friend.friendList.Select(static friend => friend.UserId)];
        if (friends.Count == 0)
        {
            yield return Root.Notice(Words.Of(World, Texts.Onl.NoFriendsYet));
            yield break;
        }
        short refusal = 0;
        yield return Network.DeliverFriendMatchToken(MatchingMode.PvP, 0, friends, status => refusal = status);
        if (refusal == 0) yield return Root.Notice(Words.Of(World, Texts.Onl.InvitationSent));
    }
}
