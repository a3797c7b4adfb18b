using Vortan.Battle;
using Vortan.Game.Friends;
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
    /// <summary>Whom the player has called; they stay chosen for the next call.</summary>
    private readonly List<long> friends = [];

    public required Text stateText { get; init; }
    public required TextCopyComponent codeText { get; init; }
    /// <summary>For the one who opened the room.</summary>
    public required SceneObject ways { get; init; }

    private static PeerNetworkManager Network => PeerNetworkManager.Instance;

    [Screen("FriendBattleLobby", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        FriendBattleLobby page = null!;
        var state = ui.Label("", Style.Name, Tint.White, 1000, Align.Center);
        state.Overflow = Overflow.Fit;
        var code = ui.CopyText("", 820, 120);
        var (invite, picture) = (ui.Button(Texts.Onl.AskFriends, ButtonLook.Light, 500, 112, "friends"), ui.Button(Texts.Frl.ShowCode, ButtonLook.Light, 296, 112, "search"));
        var ways = ui.Row(24, invite, picture);
        invite.onClick += () => page.Run(page.Invite());
        picture.onClick += () => page.Root.Open<FriendQRCodeShareDialog>(dialog => dialog.Setting(page.code));
        return ui.Page(PageKind.Over, Texts.Onl.Friendly, frame => page = new FriendBattleLobby(frame) { stateText = state, codeText = code, ways = ways },
            ui.Node("room", 1024, 420, UiKit.At(ui.FlyingKite(), .5f, .5f)), state, ui.Heading(Texts.Onl.RoomCode, 820), code, ways);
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
        ways.Active = isHost;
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
        var isOk = false;
        yield return Root.Ask<FriendInviteListDialog>(dialog => dialog.Setting(friends), dialog => isOk = dialog.isOk);
        if (!isOk || friends.Count == 0) yield break;
        short refusal = 0;
        yield return Network.DeliverFriendMatchToken(MatchingMode.PvP, 0, friends, status => refusal = status);
        if (refusal == 0) yield return Root.Notice(Words.Of(World, Texts.Onl.InvitationSent));
    }
}
