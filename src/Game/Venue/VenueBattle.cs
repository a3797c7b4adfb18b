using Vortan.Game.Friends;
using Vortan.Game.Party;
using Vortan.Game.Versus;

namespace Vortan.Game.Venue;

/// <summary>A visitor opens a room, or goes to the one of another kiosk.</summary>
public sealed class ConventionBattleTop(PageFrame frame) : MenuPage(frame)
{
    private const int CodeLength = 16;

    public required InputField lobbyCodeInputField { get; init; }
    public required PartyBase party { get; init; }

    [Screen("ConventionBattleTop", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        ConventionBattleTop page = null!;
        var party = ui.PartyRow(static _ => { }, static _ => { });
        var create = ui.Button(Texts.Onl.OpenRoom, width: 1024, height: 132, icon: "home");
        var field = ui.Field(Texts.Onl.RoomCode, 620, 108, mostCharacters: CodeLength);
        var enter = ui.Button(Texts.Onl.EnterRoom, ButtonLook.Light, 384);
        var leave = ui.Button(Texts.Com.LogOut, ButtonLook.Night, 640, 112);
        create.onClick += () => page.Root.Open<ConventionBattleLobby>(static lobby => lobby.Setting(""));
        enter.onClick += () => { if (page.lobbyCodeInputField.Text.Trim() is { Length: > 0 } code) page.Root.Open<ConventionBattleLobby>(lobby => lobby.Setting(code)); };
        leave.onClick += () => page.GoBack();
        return ui.Page(PageKind.Over, Texts.Com.VenueFight, frame => page = new ConventionBattleTop(frame) { lobbyCodeInputField = field,
            party = party },
            ui.Node("sky", 1024, 360, UiKit.At(ui.FlyingKite(), .5f, .5f)), ui.Paragraph(Texts.Onl.RoomHint, 1000, color: Tint.Mist),
                create, ui.Row(20, field, enter),
            ui.Heading(Texts.Onl.YourTeam, 1024), party, leave);
    }

    protected override void Show()
    {
        var parties = UserDataRoot.Instance.UserData.party;
        party.Show(parties.partyInfo[parties.activePartyIndex]);
    }

    /// <summary>Nobody leaves without the staff.</summary>
    protected override void GoBack() => Root.Open<ConventionLogOutDialog>();
}

/// <summary>The room of two visitors. Its code is seen by the staff only, so that no stranger walks in.</summary>
public sealed class ConventionBattleLobby(PageFrame frame) : RoomPage(frame)
{
    private bool isCodeShow;

    /// <summary>For the camera of the other kiosk.</summary>
    public required CodeView QRCodeImage { get; init; }
    public required Text lobbyCodeText { get; init; }
    public required ButtonExpansion showCodeButton { get; init; }
    public required Text showCodeButtonText { get; init; }

    protected override string DoorTag => "ConventionBattleTop";

    [Screen("ConventionBattleLobby", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        ConventionBattleLobby page = null!;
        var parts = RoomParts.Make(ui, () => page);
        var picture = CodeView.Make(ui, 400);
        var code = ui.Label("", Style.Name, Tint.Lime, 1000, Align.Center);
        var show = ui.Button("", out var words, ButtonLook.Light, 640, 108);
        var leave = ui.Button(Texts.Com.LogOut, ButtonLook.Night, 640, 100);
        show.onClick += () => page.Run(page.ShowCode());
        leave.onClick += () => page.Root.Open<ConventionLogOutDialog>(dialog => dialog.SetLogOutProc(() => page.Run(page.Leave("Title"))));
        return ui.Page(PageKind.Over, Texts.Com.VenueFight, frame => page = new ConventionBattleLobby(frame)
        {
            parts = parts, QRCodeImage = picture, lobbyCodeText = code, showCodeButton = show, showCodeButtonText = words,
        }, parts.State, parts.Friend, picture, code, show, parts.Stage, parts.Ready, leave);
    }

    protected override IEnumerator Load()
    {
        isCodeShow = false;
        yield return base.Load();
        Room?.IsAtVenue = true;
        if (Room is { IsHost: true, Code: not "" }) QRCodeImage.Show(Room.Code);
    }

    protected override void Show()
    {
        showCodeButton.Owner.Active = QRCodeImage.Owner.Active = IsAlone;
        lobbyCodeText.Owner.Active = IsAlone && isCodeShow;
        lobbyCodeText.Content = isCodeShow ? Room?.Code ?? "" : "";
        showCodeButtonText.Content = Words.Of(World, isCodeShow ? Texts.Com.HideCode : Texts.Com.ShowCode);
        base.Show();
    }

    private IEnumerator ShowCode()
    {
        var isStaff = false;
        if (!isCodeShow) yield return ConventionPasswordAuthenticationDialog.Ask(answer => isStaff = answer);
        isCodeShow = isStaff;
        Show();
    }
}
