/*
 * Brings two visitors together in a room, each at a kiosk. The first page opens a room or enters
 * one by a code that is typed or read by the camera, and its input mode decides which groups are
 * visible. The lobby shows the room and, while the visitor is alone, the code in a picture and the
 * means to reveal or copy it. Both pages draw themselves in Show from a few fields, so a handler
 * changes the field first and calls Show afterwards. Logging out from either page goes through the
 * staff's dialog.
 */
using Vortan.Game.Friends;
using Vortan.Game.Party;
using Vortan.Game.StartUp;
using Vortan.Game.Versus;

namespace Vortan.Game.Venue;

/// <summary>A visitor opens a room, or enters the code of another kiosk's room.</summary>
public sealed class ConventionBattleTop(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// NORMAL shows the button for a new room and the typed code; QRCODE shows the camera in their
    /// place.
    /// </summary>
    private enum InputMode
    {
        NORMAL,
        QRCODE,
    }

    private InputMode input_mode;
    /// <summary>
    /// The latest change of mode together with the camera's watch that may follow it. Kept so that
    /// the next change can stop both; null until the first.
    /// </summary>
    private Routine? looking;

    public required SceneObject CreateGroup { get; init; }
    public required SceneObject SearchGroup { get; init; }
    public required SceneObject ReadQRGroup { get; init; }
    public required CodeCamera codeCamera { get; init; }
    public required InputField lobbyCodeInputField { get; init; }
    public required ButtonExpansion lobbyInButton { get; init; }
    public required PartyPages party { get; init; }

    [Screen("ConventionBattleTop")]
    private static SceneObject View(UiKit ui)
    {
        ConventionBattleTop page = null!;
        var party = ui.PartyPages();
        var create = ui.Button(Texts.Onl.OpenRoom, width: 1024, height: 132, icon: "home");
        var field = ui.Field(Texts.Onl.RoomCode, 620, 108, mostCharacters: RoomEntry.CodeLength);
        var enter = ui.Button(Texts.Onl.EnterRoom, ButtonLook.Light, 384);
        var look = ui.Button(Texts.Com.VenueReadCode, ButtonLook.Light, 1024, 108, "search");
        var type = ui.Button(Texts.Com.VenueTypeCode, ButtonLook.Light, 640, 108);
        var leave = ui.Button(Texts.Com.LogOut, ButtonLook.Night, 640, 112);
        var camera = CodeCamera.Make(ui, 700, Texts.Com.VenueNoCamera);
        create.onClick += () => page.Root.Open<ConventionBattleLobby>();
        // The text is read at the press, not when the page is built.
        enter.onClick += () => page.Run(page.Enter(page.lobbyCodeInputField.Text));
        field.Accepts = char.IsAsciiLetterOrDigit;
        field.Changed += _ => page.Judge();
        look.onClick += () => page.ChangeMode(InputMode.QRCODE);
        type.onClick += () => page.ChangeMode(InputMode.NORMAL);
        leave.onClick += () => page.Root.Open<ConventionLogOutDialog>();
        var (making, search, reading) = (
            ui.Column(20, ui.Note(Texts.Onl.RoomHint), create),
            ui.Column(20, ui.Row(20, field, enter), look),
            ui.Column(20, camera, type)
        );
        return ui.Page(
            PageKind.Over,
            Texts.Com.VenueFight,
            frame =>
                page = new ConventionBattleTop(frame)
                {
                    CreateGroup = making,
                    SearchGroup = search,
                    ReadQRGroup = reading,
                    codeCamera = camera,
                    lobbyCodeInputField = field,
                    lobbyInButton = enter,
                    party = party,
                },
            making,
            search,
            reading,
            ui.Heading(Texts.Onl.YourTeam, 1024),
            party,
            leave
        );
    }

    protected override IEnumerator Load()
    {
        // The page starts with typing and an empty field, whatever mode and code it was left with.
        input_mode = InputMode.NORMAL;
        lobbyCodeInputField.Text = "";
        yield break;
    }

    protected override void Show()
    {
        party.Show(BattleMode.Friend);
        // Judged here as well as on each keystroke, so that the button is right before anything is
        // typed.
        Judge();
        // The two sides exclude each other: NORMAL shows two groups, QRCODE only the third.
        CreateGroup.Active = SearchGroup.Active = input_mode == InputMode.NORMAL;
        ReadQRGroup.Active = input_mode == InputMode.QRCODE;
        Arrange();
    }

    /// <summary>
    /// Only a full code can be sent. The field takes no more than the same length, so the button
    /// opens at the last character and shuts again when one is deleted.
    /// </summary>
    private void Judge() => lobbyInButton.Enable(lobbyCodeInputField.Text.Length == RoomEntry.CodeLength);

    public override void Dispose()
    {
        // The page may go while the camera is still watching, so the camera is stopped before the
        // base cleans up.
        codeCamera.Stop();
        base.Dispose();
    }

    /// <summary>Only the staff can leave this page.</summary>
    protected override void GoBack()
    {
        // From the camera, back only returns to typing. Otherwise it opens the log-out dialog
        // without an action of its own, so the right word leads to the title.
        if (input_mode == InputMode.QRCODE)
            ChangeMode(InputMode.NORMAL);
        else
            Root.Open<ConventionLogOutDialog>();
    }

    /// <summary>Typing a code and showing it to the camera change places.</summary>
    private void ChangeMode(InputMode mode)
    {
        // The earlier routine is stopped before a new one starts, or an old watch could enter a
        // room after the visitor has gone back to typing.
        looking?.Stop();
        codeCamera.Stop();
        looking = Run(Steps());

        IEnumerator Steps()
        {
            // The visible parts are given as a function because they differ before and after the
            // change: two groups when leaving NORMAL, one when coming back to it.
            yield return ListChange.Play(
                this,
                () => new[] { CreateGroup, SearchGroup, ReadQRGroup }.Where(static part => part.Active),
                () =>
                {
                    // Set before Show, which picks the groups by it.
                    input_mode = mode;
                    Show();
                },
                isBack: mode == InputMode.NORMAL
            );
            // Watching starts once the change has played. It belongs to the same routine, so
            // looking covers it too.
            if (mode == InputMode.QRCODE)
                yield return codeCamera.Watch(Enter);
        }
    }

    /// <summary>
    /// Shared by the button and the camera. A Denied status has its own words; every other refusal
    /// is reported as a wrong code. The scene name must match the Screen name of the lobby below.
    /// </summary>
    private IEnumerator Enter(string code) =>
        Root.EnterRoom(
            code,
            static status => status == RoomEntry.Denied ? Texts.Onl.RoomFailed : Texts.Onl.WrongCode,
            "ConventionBattleLobby"
        );
}

/// <summary>The room of two visitors. Its code is seen by the staff only, so that no stranger walks in.</summary>
public sealed class ConventionBattleLobby(PageFrame frame) : RoomPage(frame)
{
    /// <summary>
    /// Whether the staff has revealed the code as text. Load lowers it, ShowCode changes it and
    /// Show only reads it.
    /// </summary>
    private bool isCodeShow;

    /// <summary>For the camera of the other kiosk.</summary>
    public required CodeView QRCodeImage { get; init; }
    public required Text lobbyCodeText { get; init; }
    public required SceneObject codeButtons { get; init; }
    public required Text showCodeButtonText { get; init; }
    public required ButtonExpansion logOutButton { get; init; }

    /// <summary>Tells the host what the code is for, until the other visitor comes.</summary>
    public required SceneObject infoObject { get; init; }

    /// <summary>Tells the host who chooses the arena.</summary>
    public required SceneObject info2Object { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<ConventionBattleTop>();

    [Screen("ConventionBattleLobby")]
    private static SceneObject View(UiKit ui)
    {
        ConventionBattleLobby page = null!;
        // Given a function rather than the page, which doesn't exist yet.
        var parts = RoomParts.Make(ui, () => page);
        var picture = CodeView.Make(ui, 400);
        var code = ui.Label("", Style.Name, Tint.Lime, 1000, Align.Center);
        // Built without words, because Show switches its label between showing and hiding; its
        // text element comes out as words.
        var (show, copy) = (
            ui.Button("", out var words, ButtonLook.Light, 400, 108),
            ui.Button(Texts.Onl.CopyCode, ButtonLook.Light, 400, 108, "copy")
        );
        var codes = ui.Row(24, show, copy);
        var leave = ui.Button(Texts.Com.LogOut, ButtonLook.Night, 640, 100);
        show.onClick += () => page.Run(page.ShowCode());
        // It may be copied without being seen.
        copy.onClick += () => page.World.FindService<IPlatform>()?.Clipboard = page.Room?.Code ?? "";
        var (info, info2) = (
            ui.Label(Texts.Com.VenueHoldCode, Style.Cell, Tint.White, 1000, Align.Center).Owner,
            ui.Label(Texts.Com.VenueChooseArena, Style.Cell, Tint.White, 1000, Align.Center).Owner
        );
        // Unlike on the first page, the right word must first lead out of the room, so the dialog
        // gets an action that leaves it and goes on to the title.
        leave.onClick += () =>
            page.Root.Open<ConventionLogOutDialog>(dialog => dialog.SetLogOutProc(() => page.Run(page.Leave(BackSceneInfo.To<Title>()))));
        return ui.Page(
            PageKind.Over,
            Texts.Com.VenueFight,
            frame =>
                page = new ConventionBattleLobby(frame)
                {
                    parts = parts,
                    QRCodeImage = picture,
                    lobbyCodeText = code,
                    codeButtons = codes,
                    showCodeButtonText = words,
                    logOutButton = leave,
                    infoObject = info,
                    info2Object = info2,
                },
            parts.State,
            parts.FriendPlace,
            info,
            picture,
            code,
            codes,
            parts.Invite,
            info2,
            parts.Stage,
            parts.Party,
            parts.Ready,
            leave
        );
    }

    protected override IEnumerator Load()
    {
        // Hidden again at each load, so a code revealed earlier doesn't greet the next visitor.
        isCodeShow = false;
        yield return base.Load();
        // Set after the base has loaded. Without a room it does nothing.
        Room?.IsAtVenue = true;
    }

    protected override void Show()
    {
        infoObject.Active = IsAlone;
        info2Object.Active = Room is { IsHost: true };
        // The code serves only to bring in the second visitor, so the buttons, the picture and the
        // invitation go when that visitor has come.
        codeButtons.Active = QRCodeImage.Owner.Active = parts.Invite.Owner.Active = IsAlone;
        // Only a host whose code isn't empty gets the picture redrawn.
        if (Room is { IsHost: true, Code: not "" })
            QRCodeImage.Show(Room.Code);
        // Needs both: a revealed code disappears when the other visitor arrives, though isCodeShow
        // stays true.
        lobbyCodeText.Owner.Active = IsAlone && isCodeShow;
        // Hidden only while ready. With no room at all the pattern doesn't match, so the button is
        // there.
        logOutButton.Owner.Active = Room is not { IsReady: true };
        // Reads as: if shown, the room's code or an empty text; if not, an empty text. A hidden
        // code is therefore not kept in the label either.
        lobbyCodeText.Content = isCodeShow ? Room?.Code ?? "" : "";
        showCodeButtonText.Content = Words.Of(World, isCodeShow ? Texts.Com.HideCode : Texts.Com.ShowCode);
        base.Show();
    }

    private IEnumerator ShowCode()
    {
        // Hiding needs no word: when the code is shown the question is skipped, isStaff stays
        // false and the code goes. When it is hidden, only the right word makes isStaff true, and
        // cancelling leaves it hidden.
        var isStaff = false;
        if (!isCodeShow)
            yield return ConventionPasswordAuthenticationDialog.Ask(answer => isStaff = answer);
        isCodeShow = isStaff;
        Show();
    }
}
