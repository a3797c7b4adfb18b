namespace Vortan.Game.Friends;

/// <summary>A code to be shown to others.</summary>
/// <param name="Text">What its picture says.</param>
/// <param name="Token">What can be read aloud or copied in its place.</param>
/// <param name="Invitation">The words that go with the picture when it is sent; empty for codes that are only shown.</param>
public sealed record SharedCode(string Text, string Token, string Invitation = "", string FileName = "")
{
    /// <summary>Behind the picture: in the evening, if nothing else is said.</summary>
    public Blend2 Sky { get; init; } = (Tint.Night700, Tint.Coral);
}

/// <summary>Shows a code large enough for another player's camera, and gives it away as a picture.</summary>
public abstract class QRCodeShareDialogBase(BoxFrame frame) : BoxDialog(frame)
{
    protected const int CodeSize = 620;

    private SharedCode? shown;

    public required Text message { get; init; }
    public required CodeView DisplayQRCodeImage { get; init; }
    public required TextCopyComponent CodeText { get; init; }
    public required ButtonExpansion shareButton { get; init; }

    /// <summary>The parts that all these dialogs have.</summary>
    protected static SceneObject Build(
        UiKit ui,
        Phrase title,
        Phrase words,
        Func<BoxFrame, CodeView, Text, TextCopyComponent, ButtonExpansion, ButtonExpansion, QRCodeShareDialogBase> create
    )
    {
        QRCodeShareDialogBase dialog = null!;
        var (code, message, text) = (
            CodeView.Make(ui, CodeSize),
            ui.Paragraph(words, BoxDialogs.Inner, align: Align.Center),
            ui.CopyText("", 560, 100)
        );
        var (close, share) = (ui.CloseButton(), ui.Button(Texts.Frl.GiveAway, width: 400, height: 112, icon: "copy"));
        share.SetStarting();
        share.onClick += () => dialog.Run(dialog.ShareAndClose());
        return ui.Box(
            title,
            frame => dialog = create(frame, code, message, text, close, share),
            message,
            code,
            text,
            ui.Answers(close, share)
        );
    }

    public void Setting(SharedCode code) => shown = code;

    protected override void Show()
    {
        shareButton.Owner.Active = shown is { FileName: not "" };
        if (shown == null)
            return;
        DisplayQRCodeImage.Show(shown.Text);
        CodeText.textExpansion.Content = shown.Token;
        CodeText.Owner.Active = shown.Token != "";
    }

    /// <summary>The words end with the whole code: the scan page reads the last word of what is pasted there.</summary>
    public static string WordsOf(SharedCode code) =>
        code.Text == code.Token ? $"{code.Invitation} {code.Text}"
        : code.Invitation.Contains(code.Token, StringComparison.Ordinal) ? $"{code.Invitation}\n{code.Text}"
        : $"{code.Invitation} {code.Token}\n{code.Text}";

    /// <summary>Computers have no sheet for sharing: the picture lies ready in its folder, and the words wait to be pasted.</summary>
    public static IEnumerator Share(SceneRoot root, SharedCode code)
    {
        var world = root.World;
        if (world.FindService<IAlbum>() is not { } album)
            yield break;
        var isKept = album.Keep(CodeView.Card(code), code.FileName) != null;
        if (isKept && world.FindService<IPlatform>() is { } platform)
            platform.Clipboard = WordsOf(code);
        yield return root.Notice(isKept ? Texts.Frl.PictureReady : Texts.Frl.PictureNotKept);
        if (isKept)
            album.Open();
    }

    private IEnumerator ShareAndClose()
    {
        if (shown == null)
            yield break;
        yield return Share(Root, shown);
        Close();
    }
}

/// <summary>The player's own code, or that of a room for two.</summary>
public sealed class CommonQRCodeShareDialog(BoxFrame frame) : QRCodeShareDialogBase(frame)
{
    [Screen("CommonQRCodeShareDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Frl.YourCode,
            Texts.Frl.ShowThis,
            static (frame, code, message, text, close, share) =>
                new CommonQRCodeShareDialog(frame)
                {
                    DisplayQRCodeImage = code,
                    message = message,
                    CodeText = text,
                    buttons = [close],
                    shareButton = share,
                }
        );

    public static SharedCode OwnCode =>
        new(QRCodeAnalyzer.CreateQRCodeStr(QRCodeAnalyzer.ContentTypeID.FriendRequest, FriendCode), FriendCode);
    internal static string FriendCode => Saved.userData.friendCode;
}

/// <summary>The way into a friendly fight.</summary>
public sealed class FriendQRCodeShareDialog(BoxFrame frame) : QRCodeShareDialogBase(frame)
{
    [Screen("FriendQRCodeShareDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Onl.RoomCode,
            Texts.Frl.ShowRoom,
            static (frame, code, message, text, close, share) =>
                new FriendQRCodeShareDialog(frame)
                {
                    DisplayQRCodeImage = code,
                    message = message,
                    CodeText = text,
                    buttons = [close],
                    shareButton = share,
                }
        );

    public static SharedCode CodeOf(World world, string token) =>
        new(
            QRCodeAnalyzer.CreateQRCodeStr(QRCodeAnalyzer.ContentTypeID.FriendBattle, token),
            token,
            Words.Of(world, Texts.Frl.ComeAndFight),
            "FriendBattleQRCodeShared.png"
        );

    public void Setting(string token) => Setting(CodeOf(World, token));
}

/// <summary>Invites a new player.</summary>
public sealed class InviteQRCodeShareDialog(BoxFrame frame) : QRCodeShareDialogBase(frame)
{
    [Screen("InviteQRCodeShareDialog")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Inv.Invite,
            Texts.Inv.ShowNewcomer,
            static (frame, code, message, text, close, share) =>
                new InviteQRCodeShareDialog(frame)
                {
                    DisplayQRCodeImage = code,
                    message = message,
                    CodeText = text,
                    buttons = [close],
                    shareButton = share,
                }
        );

    protected override void Show()
    {
        if (UserDataRoot.IsExist)
        {
            // The new player pastes it as it is: the friend code alone wouldn't be an invitation.
            var invitation = QRCodeAnalyzer.CreateQRCodeStr(QRCodeAnalyzer.ContentTypeID.Invite, CommonQRCodeShareDialog.FriendCode);
            Setting(new SharedCode(invitation, invitation, Words.Of(World, Texts.Inv.ComeAndFly), "InviteCodeShared.png"));
        }
        base.Show();
    }
}

/// <summary>Shows helpers at an event the player's number and languages.</summary>
public sealed class ShowQRCode(BoxFrame frame) : QRCodeShareDialogBase(frame)
{
    [Screen("ShowQRCode")]
    private static SceneObject View(UiKit ui) =>
        Build(
            ui,
            Texts.Frl.PlayerCode,
            Texts.Frl.ShowHelpers,
            static (frame, code, message, text, close, share) =>
                new ShowQRCode(frame)
                {
                    DisplayQRCodeImage = code,
                    message = message,
                    CodeText = text,
                    buttons = [close],
                    shareButton = share,
                }
        );

    protected override void Show()
    {
        if (UserDataRoot.IsExist)
        {
            var (id, languages) = (Saved.userData.GetAddedRegionCodePlayerId(), Saved.common.other);
            Setting(new SharedCode($"{id},{languages.viewLanguage_},{languages.voiceLanguage_}", id));
        }
        base.Show();
    }
}
