using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.StartUp;

/// <summary>Asks a new player for his name. Without one he keeps the name that the server gave him.</summary>
public sealed class NameInputDialog : DialogBase
{
    private const int MostLetters = 10;

    public required InputField inputField { get; init; }
    public required ButtonExpansion okButton { get; init; }

    /// <summary>The name that was agreed to; empty when the dialog was only closed.</summary>
    public string inputName { get; private set; } = "";

    [Screen("NameInputDialog")]
    private static SceneObject View(UiKit ui)
    {
        var field = ui.Field("", 780, 112, mostCharacters: MostLetters);
        var note = ui.Label(Kind.TIT, 1502, Style.Body, Tint.Soft, 780, Align.Center);
        var ok = ui.Button(ui.Of(Kind.COM, CommonDialog.kOkLocalizeId), width: 400, height: 112);
        var (box, title) = ui.DialogBox(940, 620, UiKit.At(field, .5f, 1, 0, -240), UiKit.At(note, .5f, 1, 0, -350), UiKit.At(ok, .5f, 0, 0, 112));
        title.Content = ui.Of(Kind.TIT, 1500);
        return ui.Dialog(box, new NameInputDialog { animationContller = ui.DialogStates(box), dialogTitle = title, buttons = [ok], inputField = field, okButton = ok });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        okButton.onClick += () => inputName = inputField.Text.Trim();
    }
}
