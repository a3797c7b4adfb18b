/*
 * Takes a room code and passes it on to join that room. Setting chooses between a normal battle
 * and a giant, which changes the texts and what JoinRoom is asked for. Each change of the field
 * runs Judge, which enables the button only for a complete code.
 */
using Vortan.Game.Friends;
using Vortan.Game.Versus;

namespace Vortan.Game.Tandem;

/// <summary>Joins a partner's room by its code, typed or scanned.</summary>
public sealed class DopCodeEntry(PageFrame frame) : MenuPage(frame)
{
    private DopType type;

    public required InputField codeField { get; init; }
    public required ButtonExpansion enterButton { get; init; }
    public required Text hint { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<DopEpisodeList>();

    [Screen("DopCodeEntry")]
    private static SceneObject View(UiKit ui)
    {
        DopCodeEntry page = null!;
        // The field's limit and the test in Judge use the same length, so a typed code is complete
        // exactly when the field is full.
        var field = ui.Field(Texts.Dop.Code, 1024, 120, mostCharacters: RoomEntry.CodeLength);
        var enter = ui.Button(Texts.Dop.EnterRoom, width: 640, height: 124, icon: "party");
        var scan = ui.Button(Texts.Frl.ScanCode, ButtonLook.Light, 360, 124, "search");
        var note = ui.Note(Texts.Dop.CodeHint);
        // Code and type are read at the moment of the click, so the latest input and Setting
        // count.
        enter.onClick += () => page.Run(page.Root.JoinRoom(page.codeField.Text, page.type, isTyped: true));
        // Only ASCII passes; accented letters and full-width digits are turned down.
        field.Accepts = char.IsAsciiLetterOrDigit;
        field.Changed += _ => page.Judge();
        field.Owner.Add(new FirstFocus());
        // Scanning is left to its own page, which is told to return to the page that opened it.
        scan.onClick += () => page.Root.Open<QRCodeScanTop>(static scan => scan.ReturnToOpener());
        return ui.Page(
            Texts.Dop.EnterCode,
            frame =>
                page = new DopCodeEntry(frame)
                {
                    codeField = field,
                    enterButton = enter,
                    hint = note.Owner.GetInChildren<Text>()!,
                },
            ui.Node("sky", 1024, 360, UiKit.At(ui.FlyingKite(), .5f, .5f)),
            field,
            ui.Row(24, scan, enter),
            note
        );
    }

    /// <param name="type">What the code is for.</param>
    public void Setting(DopType type) => this.type = type;

    /// <summary>
    /// Empties the field on each showing, so an old code isn't sent by mistake. Judge is called
    /// directly, so the button is right whether or not the assignment raises Changed.
    /// </summary>
    protected override void Show()
    {
        var isForGiant = type == DopType.Raid;
        Title = Words.Of(World, isForGiant ? Texts.Str.Giants : Texts.GameModeName.Tandem);
        hint.Content = Words.Of(World, isForGiant ? Texts.Dop.GiantCodeHint : Texts.Dop.CodeHint);
        codeField.Text = "";
        Judge();
    }

    /// <summary>The server judges the code; here it only has to be complete.</summary>
    private void Judge() => enterButton.Enable(codeField.Text.Length >= RoomEntry.CodeLength);
}
