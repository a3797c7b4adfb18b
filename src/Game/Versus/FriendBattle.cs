/*
 * Takes two friends from the entry page through their shared room and back from the ring.
 * FriendBattleTop opens a room or enters one by code, and FriendBattleLobby shows the room, first
 * with the means to invite and then with the guest. After the fight BattleResultFriend waits for
 * the reward, updates FriendRoom.Current and decides where to go. The lobby and the result page
 * work on the same room, so its state has to be brought up to date before the lobby opens again.
 */
using Vortan.Battle.Btl;
using Vortan.Game.Friends;
using Vortan.Game.Scenario;
using Vortan.Game.Venue;
using Vortan.Matches;

namespace Vortan.Game.Versus;

/// <summary>A fight with a friend: one opens a room, the other enters by its code or an invitation.</summary>
public sealed class FriendBattleTop(PageFrame frame) : MenuPage(frame)
{
    public required InputField lobbyCodeInputField { get; init; }
    public required ButtonExpansion enterButton { get; init; }
    public required Text hintText { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<OnlineBattleTop>();

    [Screen("FriendBattleTop")]
    private static SceneObject View(UiKit ui)
    {
        FriendBattleTop page = null!;
        var open = ui.Button(Texts.Onl.OpenRoom, width: 1024, height: 124, icon: "home");
        open.SetStarting();
        var field = ui.Field(Texts.Onl.RoomCode, 620, 108, mostCharacters: RoomEntry.CodeLength);
        var enter = ui.Button(Texts.Onl.EnterRoom, ButtonLook.Light, 384);
        open.onClick += () => page.Root.Open<FriendBattleLobby>();
        enter.onClick += () => page.Run(page.Root.EnterFriendRoom(page.lobbyCodeInputField.Text));
        // Judge looks only at the length, so this filter is what keeps other characters out of the
        // code.
        field.Accepts = char.IsAsciiLetterOrDigit;
        field.Changed += _ => page.Judge();
        var hint = ui.Note(Texts.Onl.RoomHint);
        return ui.Page(
            Texts.Onl.Friendly,
            frame =>
                page = new FriendBattleTop(frame)
                {
                    lobbyCodeInputField = field,
                    enterButton = enter,
                    hintText = hint.Owner.GetInChildren<Text>()!,
                },
            ui.Node("sky", 1024, 360, UiKit.At(ui.FlyingKite(), .5f, .5f)),
            hint,
            open,
            ui.Row(20, field, enter)
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The hint follows invitations that come in while the page is open. Show asks for the
        // present count itself, as the event tells only of news.
        PlayerEvents.Current.On(this, (BattleInvitations now) => Hint(now));
    }

    protected override void Show()
    {
        lobbyCodeInputField.Text = "";
        Hint(General.UIFooter.invitations);
        // Follows the clearing of the field, so that the button matches the empty text.
        Judge();
    }

    private void Hint(BattleInvitations now) =>
        hintText.Content = Words.Of(World, now.Friendly > 0 ? Texts.Onl.FriendHasInvited : Texts.Onl.RoomHint);

    private void Judge() => enterButton.Enable(lobbyCodeInputField.Text.Length == RoomEntry.CodeLength);
}

/// <summary>The room of two friends.</summary>
public sealed class FriendBattleLobby(PageFrame frame) : RoomPage(frame)
{
    public required SceneObject codeHeading { get; init; }
    public required TextCopyComponent lobbyCodeText { get; init; }

    /// <summary>The host sets this before the guest comes, and both see it then.</summary>
    public required CheckBoxExpansion checkBox { get; init; }
    public required Text rulesText { get; init; }

    /// <summary>Invites friends, for the host.</summary>
    public required SceneObject ways { get; init; }

    /// <summary>Stays in the room once it has been shown. From then on its button shares it.</summary>
    public required CodeView qRCodeImage { get; init; }
    public required Text qrCodeButtonText { get; init; }

    /// <summary>
    /// Decides what the picture button does: the first touch opens the dialog with the code, later
    /// ones share it. Load and the guest's arrival set it back.
    /// </summary>
    private bool isQRCodeIssued;

    protected override BackSceneInfo Behind => BackSceneInfo.To<FriendBattleTop>();

    [Screen("FriendBattleLobby")]
    private static SceneObject View(UiKit ui)
    {
        FriendBattleLobby page = null!;
        // The page doesn't exist yet, so the parts get a function that looks it up later instead
        // of the null of this moment.
        var parts = RoomParts.Make(ui, () => page);
        var (heading, code) = (ui.Heading(Texts.Onl.RoomCode, 820), ui.CopyText("", 820, 120));
        var picture = ui.Button("", out var pictureWords, ButtonLook.Light, 296, 112, "search");
        var ways = ui.Row(24, parts.Invite, picture);
        var (check, rules) = (ui.Check(Texts.Onl.ByCupRules), ui.Label(Texts.Onl.ByCupRules, Style.Cell, Tint.Gold, 1000, Align.Center));
        check.CheckBoxChanged += isOn =>
        {
            // Without a room the choice is stored nowhere. Show runs afterwards in either case.
            page.Room?.IsTournamentSync = isOn;
            page.Show();
        };
        var shown = CodeView.Make(ui, 360);
        picture.onClick += () => page.Run(page.OnQRCode());
        return ui.Page(
            PageKind.Over,
            Texts.Onl.Friendly,
            frame =>
                page = new FriendBattleLobby(frame)
                {
                    parts = parts,
                    codeHeading = heading,
                    lobbyCodeText = code,
                    checkBox = check,
                    rulesText = rules,
                    ways = ways,
                    qRCodeImage = shown,
                    qrCodeButtonText = pictureWords,
                },
            parts.Waiting,
            shown,
            parts.State,
            parts.FriendPlace,
            parts.Series,
            rules,
            heading,
            code,
            ways,
            parts.Stage,
            check,
            parts.Party,
            parts.Ready
        );
    }

    protected override IEnumerator Load()
    {
        isQRCodeIssued = false;
        return base.Load();
    }

    private IEnumerator OnQRCode()
    {
        // Only a missing room ends this, because a var pattern accepts every value of Code.
        if (Room is not { Code: var code })
            yield break;
        if (isQRCodeIssued)
        {
            yield return QRCodeShareDialogBase.Share(Root, FriendQRCodeShareDialog.CodeOf(World, code));
            yield break;
        }
        yield return Root.Open<FriendQRCodeShareDialog>(dialog => dialog.Setting(code));
        // Set after the dialog, so the picture joins the page only when the coroutine goes on.
        // Show has to follow to bring it in and to change the button's words.
        isQRCodeIssued = true;
        Show();
    }

    protected override void Show()
    {
        // Comes first, because the lines below read the flag. If the guest arrives while OnQRCode
        // is still in its dialog, the Show at its end takes the flag back here.
        if (IsMet)
            isQRCodeIssued = false;
        qrCodeButtonText.Content = Words.Of(World, isQRCodeIssued ? Texts.Frl.GiveAway : Texts.Frl.ShowCode);
        qRCodeImage.Owner.Active = isQRCodeIssued && IsAlone;
        if (qRCodeImage.Owner.Active)
            qRCodeImage.Show(QRCodeAnalyzer.CreateQRCodeStr(QRCodeAnalyzer.ContentTypeID.FriendBattle, Room!.Code));
        // Everything that serves to invite disappears together once the host is no longer alone.
        codeHeading.Active = lobbyCodeText.Owner.Active = ways.Active = IsAlone;
        lobbyCodeText.textExpansion.Content = Room?.Code ?? "";
        checkBox.Owner.Active = IsAlone;
        // The box is written only when it differs from the room. After a touch its handler has
        // already stored the choice, so the two agree.
        if (Room is { } room && room.IsTournamentSync != checkBox.Checked)
            checkBox.SetupCheckBox(room.IsTournamentSync);
        // With a guest in the room the box is hidden, and this label tells both that the cup's
        // rules hold.
        rulesText.Owner.Active = !IsAlone && Room is { IsTournamentSync: true };
        base.Show();
        // It takes the place of the kite.
        if (!qRCodeImage.Owner.Active)
            return;
        // Stands after base.Show, so that this setting is the last word on the waiting picture.
        // Arrange then lays the page out with the change.
        parts.Waiting.Active = false;
        Arrange();
    }
}

/// <summary>Leads two friends from the ring back into their room, as soon as the server knows how they fought.</summary>
public sealed class BattleResultFriend : SceneBase, IGoesOn
{
    /// <summary>Visitors of an event see who has won.</summary>
    public required VenueResult venue { get; init; }

    [Screen("BattleResultFriend")]
    private static SceneObject View(UiKit ui)
    {
        var venue = VenueResult.Make(ui);
        return ui.Screen(
            _ => new BattleResultFriend { sceneType = SceneType.Loading, venue = venue },
            ui.Night(),
            venue.Ground,
            venue.Winner,
            venue.End
        );
    }

    public override bool isNight => true;

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());
    }

    private IEnumerator Steps()
    {
        var match = OnlineMatch.Current;
        // The ending is read only after this wait. Without a match the room is still told to
        // return, with null as the ending.
        if (match != null)
            yield return match.WaitForReward();
        var room = FriendRoom.Current;
        room?.Return(match?.Ending);
        // Has to come before the venue's check, which lets the winner's name appear only while
        // LostBySelf is null.
        if (match is { IsLossTold: true })
            room?.LostBySelf = null;
        // The name is shown only for a match that was fought and has an ending, and the coroutine
        // stays here until the button is touched.
        if (match is { Fought: not null, Ending: { } ending } && room is { IsAtVenue: true, LostBySelf: null })
            yield return venue.Show(
                Root,
                ending switch
                {
                    Result.Win => Player.common.name,
                    Result.Draw => Words.Of(World, Texts.Onl.Draw),
                    _ => room.Friend.name ?? "",
                }
            );
        // At an event, the next visitor waits already.
        if (room is { IsAtVenue: false, State: not FriendRoom.RoomState.Closed })
            Root.Open<FriendBattleLobby>();
        else
        {
            // Also reached without a room: the call then does nothing, and the way leads to
            // FriendBattleTop. A closed room is left here as well.
            room?.Leave();
            Root.Go(room is { IsAtVenue: true } ? BackSceneInfo.To<ConventionBattleTop>() : BackSceneInfo.To<FriendBattleTop>());
        }
    }
}
