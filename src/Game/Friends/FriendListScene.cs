using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Game.Party;
using Vortan.Game.Profile;
using Vortan.Net;

namespace Vortan.Game.Friends;

/// <summary>Friends, requests, and a search by code.</summary>
public sealed class FriendListScene(PageFrame frame) : MenuPage(frame)
{
    private enum Type
    {
        Friends,
        Waiting,
        Search,
    }

    private const int CodeLength = 8;

    /// <summary>Refusals that are told here, and don't lead to the title.</summary>
    public static readonly IReadOnlySet<int> FRIEND_ERROR_CODE_LIST = new HashSet<int>([
        .. Enumerable.Range(18200, 7),
        .. Enumerable.Range(18210, 9),
        18298,
        18299,
    ]);

    private List<UserInfo> requests = [];
    private UserInfo? searchFriendData;

    public required TabButtonGroup tabs { get; init; }

    public required ThingList<UserInfo> list { get; init; }

    /// <summary>How many wait for an answer.</summary>
    public required Badge waiting { get; init; }
    public required TextCopyComponent ownCode { get; init; }
    public required InputField codeField { get; init; }
    public required ButtonExpansion searchButton { get; init; }

    /// <summary>Only during a campaign.</summary>
    public required ButtonExpansion inviteButton { get; init; }

    /// <summary>The field for a code and its button.</summary>
    public required SceneObject searchRow { get; init; }

    private Type Shown => (Type)Math.Max(0, tabs.currentIndex);

    [Screen("FriendListScene")]
    private static SceneObject View(UiKit ui)
    {
        FriendListScene page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Frl.Friends, Texts.Frl.Requests, Texts.Frl.Find);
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
        var list = ui.Rows<UserInfo>(
            (player, row) => page.Fill(player, row),
            player => page.Run(page.Press(player)),
            player => page.Run(page.Answer(player)),
            height: 166
        );
        tabs.SetOnTabChangeEvent(_ => page.Show());
        field.Changed += text => find.Enable(text.Length == CodeLength);
        find.onClick += () => page.Run(page.Find());
        return ui.Page(
            Texts.Frl.Friends,
            frame =>
                page = new FriendListScene(frame)
                {
                    tabs = tabs,
                    list = list,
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
            list
        );
    }

    protected override IEnumerator Load()
    {
        yield return Root.GetFrindList(isForce: true);
        yield return Server.GetRequestList(answer => requests = answer.RequestList);
        Player.Notification.NotificationStatus.FriendCount = (short)requests.Count;
        PlayerEvents.Current.Raise(new FooterStale());
    }

    protected override void Show()
    {
        ownCode.textExpansion.Content = Saved.userData.friendCode;
        Count = Words.Of(
            World,
            Texts.Frl.FriendsAndRequests,
            Player.friend.friendList.Count + requests.Count,
            Master.common_setting.Number("max_friend_and_recv_num")
        );
        waiting.SetNumber(requests.Count);
        inviteButton.Owner.Active = InviteFunction.GetActiveInviteEventData() != null;
        searchRow.Active = Shown == Type.Search;
        Arrange();
        if (Shown != Type.Search)
            searchFriendData = null;
        codeField.Text = "";
        searchButton.Enable(false);
        switch (Shown)
        {
            case Type.Friends:
                list.Show(Player.friend.friendList, Texts.Frl.NobodyYet);
                break;
            case Type.Waiting:
                list.Show(requests, Texts.Frl.NoRequests);
                break;
            default:
                list.Show(searchFriendData is { } found ? [found] : [], Texts.Frl.TypeCode);
                break;
        }
    }

    private void Fill(UserInfo player, RowCell row)
    {
        row.Show(
                $"{player.PlayerName}",
                $"{Words.Of(World, Texts.Onl.RankN, player.PlayerRank)}  {TitleWords.NameOf(player.TitleItemId)}".TrimEnd()
            )
            .Picture(icon => icon.ShowFighter(player.CharacterId, player.CharaLevel, player.CharaRank))
            .Note(GeneralFunction.LastLoginStr(World, TimeFunction.NowDateTime - TimeFunction.FromUnixTime(player.LastAccess)));
        if (Shown == Type.Waiting)
            row.Action(Words.Of(World, Texts.Frl.Accept));
        else if (Shown == Type.Search)
            row.Action(Words.Of(World, Texts.Frl.AskFriend));
    }

    private IEnumerator Press(UserInfo player)
    {
        if (Shown != Type.Waiting)
        {
            yield return Root.Open<FriendConfirmationDialog>(dialog => dialog.Setting(player, Player.friend.IsFrined(player.UserId)));
            yield return Reload();
            yield break;
        }
        var answer = Root.Choose($"{player.PlayerName}", [Words.Of(World, Texts.Frl.Accept), Words.Of(World, Texts.Frl.TurnDown)]);
        yield return answer;
        if (answer.Index == 0)
            yield return Accept(player);
        else if (answer.Index == 1)
            yield return Confirm(3001, tell => Server.RejectFriendRequest(new RejectFriendRequestRequest(0, player.UserId), null, tell));
    }

    /// <summary>The button in the player's row.</summary>
    private IEnumerator Answer(UserInfo player) => Shown == Type.Waiting ? Accept(player) : Request(player);

    private IEnumerator Accept(UserInfo player) =>
        Confirm(3000, tell => Server.ApproveFriendRequest(new ApproveFriendRequestRequest(0, player.UserId), null, tell));

    private IEnumerator Request(UserInfo player) =>
        Confirm(2000, tell => Server.SendFriendRequest(new SendFriendRequestRequest(0, player.UserId), _ => searchFriendData = null, tell));

    /// <param name="send">Takes what hears of a refusal.</param>
    private IEnumerator Confirm(int question, Func<Func<Response, bool>, ICommand> send)
    {
        var answer = Root.Confirm(Words.Of(World, Kind.FRL, question));
        yield return answer;
        if (!answer.IsYes)
            yield break;
        var refusal = 0;
        yield return send(response => !IsToldHere(response, out refusal));
        yield return Tell(refusal);
        yield return Reload();
    }

    private IEnumerator Find()
    {
        var code = codeField.Text.Trim().ToLowerInvariant();
        if (code == Saved.userData.friendCode)
        {
            yield return Root.Notice(Words.Of(World, Texts.Frl.ThatIsYou));
            yield break;
        }
        var refusal = 0;
        searchFriendData = null;
        yield return Server.SearchUser(
            new SearchUserRequest(0, new String8(code)),
            answer => searchFriendData = answer.UserInfo,
            answer => !IsToldHere(answer, out refusal)
        );
        Show();
        yield return Tell(refusal);
    }

    /// <summary>For requests whose refusals belong on the page that asked.</summary>
    public static bool IsToldHere(Response answer, out int status)
    {
        var isHere = FRIEND_ERROR_CODE_LIST.Contains(answer.ResultStatus);
        status = isHere ? answer.ResultStatus : 0;
        return isHere;
    }

    private IEnumerator Tell(int refusal)
    {
        if (refusal != 0)
            yield return Root.Notice(Words.Of(World, Kind.ERR, refusal));
    }

    private IEnumerator Reload()
    {
        yield return Load();
        list.Stay();
        Show();
    }
}

/// <summary>A player's card, before a friend request or before removing a friend.</summary>
public class FriendConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    private UserInfo? player;
    private bool isFriend;

    public required MemberListItem card { get; init; }
    public required PartyBase team { get; init; }

    /// <summary>Praise from opponents.</summary>
    public required Text praise { get; init; }
    public required ButtonExpansion askButton { get; init; }

    /// <summary>Replaces the other button for friends.</summary>
    public required ButtonExpansion partButton { get; init; }

    /// <summary>The player has pressed the button, whatever the servers answered.</summary>
    public bool IsAsked { get; private set; }

    [Screen("FriendConfirmationDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            static (frame, card, praise, team, close, ask, part) =>
                new FriendConfirmationDialog(frame)
                {
                    card = card,
                    praise = praise,
                    team = team,
                    askButton = ask,
                    partButton = part,
                    buttons = [close],
                }
        );

    protected static SceneObject Build(
        UiKit ui,
        Func<BoxFrame, MemberListItem, Text, PartyBase, ButtonExpansion, ButtonExpansion, ButtonExpansion, FriendConfirmationDialog> create
    )
    {
        FriendConfirmationDialog dialog = null!;
        var (card, praise) = (ui.MemberCell(BoxDialogs.Inner, 170), ui.Paragraph("", BoxDialogs.Inner, align: Align.Center));
        var team = ui.TeamRow(width: BoxDialogs.Inner);
        var close = ui.CloseButton();
        var (ask, part) = (
            ui.Button(Texts.Frl.AskFriend, width: 400, height: 112, icon: "friends"),
            ui.Button(Texts.Frl.Part, ButtonLook.Light, 400, 112)
        );
        foreach (var button in new[] { ask, part })
            button.onClick += () => dialog.Run(dialog.Ask());
        return ui.Box(
            "",
            frame => dialog = create(frame, card, praise, team, close, ask, part),
            card,
            praise,
            team,
            // One of the two, in the same place.
            ui.Row(36, close, ui.Node("answer", 400, 112, ask, part))
        );
    }

    public void Setting(UserInfo player, bool isFriend)
    {
        this.player = player;
        this.isFriend = isFriend;
        IsAsked = false;
    }

    protected override IEnumerator Load()
    {
        if (player == null)
            yield break;
        Title = $"{player.PlayerName}";
        ShowCard(player.CharaLevel, player.CharaRank);
        var given = string.Join(
            " · ",
            Master.message_category.data.Select(category =>
                $"{Words.Of(World, Kind.MESSAGE_CATEGORY, category.message_category_name_id)} {player.GoodFightPointList.Find(praise => praise.PraiseCategoryId == category.message_category_id)?.Point ?? 0}"
            )
        );
        praise.Content =
            Words.Of(World, Texts.Frl.PraiseOfOthers, given) + (isFriend ? $"\n\n{Words.Of(World, Texts.Frl.WhatFriendsDo)}" : "");
        var isOther = player.UserId != Server.userId;
        (askButton.Owner.Active, partButton.Owner.Active) = (isOther && !isFriend, isOther && isFriend);
        yield return Server.GetPlayerBattleStatus(
            new GetPlayerBattleStatusRequest(0, player.UserId, 0, (short)Data.Save.OnlineBattleType.Rating),
            answer =>
            {
                team.Show(answer.BattleCharacterList);
                // The opener may only know the level from a battle.
                if (answer.BattleCharacterList.Find(member => member.CharacterId == player.CharacterId) is { } leader)
                    ShowCard(leader.CharaLevel, leader.CharaRank);
            },
            static _ => false
        );

        void ShowCard(int level, byte rank) =>
            card.Show(new(player.CharacterId, level, rank), new($"{player.PlayerName}", player.PlayerRank, player.LastAccess));
    }

    private IEnumerator Ask()
    {
        if (isFriend)
        {
            var question = Root.ConfirmLoss(Words.Of(World, Texts.Frl.PartWays));
            yield return question;
            if (!question.IsYes)
                yield break;
        }
        var refusal = 0;
        if (isFriend)
            yield return Server.DissolveFriend(
                new DissolveFriendRequest(0, player!.UserId),
                null,
                answer => !FriendListScene.IsToldHere(answer, out refusal)
            );
        else
            yield return Server.SendFriendRequest(
                new SendFriendRequestRequest(0, player!.UserId),
                null,
                answer => !FriendListScene.IsToldHere(answer, out refusal)
            );
        if (refusal != 0)
            yield return Root.Notice(Words.Of(World, Kind.ERR, refusal));
        // Also after a refusal: asking again would change nothing.
        IsAsked = true;
        Close();
    }
}
