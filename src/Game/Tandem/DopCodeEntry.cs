using Vortan.Game.Friends;

namespace Vortan.Game.Tandem;

/// <summary>A partner reads his code aloud, or shows it; here it is typed or scanned.</summary>
public sealed class DopCodeEntry(PageFrame frame) : MenuPage(frame)
{
    private const int CodeLength = 16;

    private DopType type;

    public required InputField codeField { get; init; }
    public required TabButtonGroup kinds { get; init; }
    public required ButtonExpansion enterButton { get; init; }

    [Screen("DopCodeEntry")]
    private static SceneObject View(UiKit ui)
    {
        DopCodeEntry page = null!;
        var kinds = ui.TabGroup(1024, 88, Texts.Dop.ForTandem, Texts.Dop.ForGiants);
        var field = ui.Field(Texts.Dop.Code, 1024, 120, mostCharacters: CodeLength);
        var enter = ui.Button(Texts.Dop.EnterRoom, width: 640, height: 124, icon: "party");
        var scan = ui.Button(Texts.Frl.ScanCode, ButtonLook.Light, 360, 124, "search");
        kinds.SetOnTabChangeEvent(chosen => page.type = (DopType)chosen);
        enter.onClick += () =>
        {
            if (page.codeField.Text.Trim() is { Length: > 0 } code)
                page.Run(page.Root.JoinRoom(code, page.type));
        };
        field.Changed += _ => page.Judge();
        scan.onClick += () => page.Root.Open<QRCodeScanTop>();
        return ui.Page(
            Texts.Dop.EnterCode,
            frame =>
                page = new DopCodeEntry(frame)
                {
                    codeField = field,
                    kinds = kinds,
                    enterButton = enter,
                },
            ui.Node("sky", 1024, 360, UiKit.At(ui.FlyingKite(), .5f, .5f)),
            kinds,
            field,
            ui.Row(24, scan, enter),
            ui.Note(Texts.Dop.CodeHint)
        );
    }

    public void Setting(DopType type) => this.type = type;

    protected override void Show()
    {
        kinds.Setup((int)type);
        Judge();
    }

    /// <summary>Whether a code is right is told by whoever opens the doors.</summary>
    private void Judge()
    {
        if (codeField.Text.Trim().Length > 0)
            enterButton.Active(isForce: true);
        else
            enterButton.Disable(isForce: true);
    }
}
