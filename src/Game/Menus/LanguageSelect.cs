namespace Vortan.Game.Menus;

/// <summary>Asks for the language, in the one that is being chosen. Voices speak none.</summary>
public sealed class LanguageSelect : DialogBase
{
    /// <summary>Languages that the game is written in, in the order of the buttons.</summary>
    private static readonly LanguageKind[] offered = [LanguageKind.Japanese, LanguageKind.English];

    /// <summary>Each language's place among the texts, by kind.</summary>
    private static readonly byte[] VIEW_LANGUAGE_INDEX = [0, 1, 2, 5, 4, 3];

    public required TabButtonGroup viewLanguageButtons { get; init; }
    public required ButtonExpansion cancelButton { get; init; }
    public required ButtonExpansion okButton { get; init; }
    public required Text okText { get; init; }
    public required Text cancelText { get; init; }

    public LanguageKind SelectViewLanguage => offered[viewLanguageButtons.currentIndex];
    public bool isOk { get; private set; }

    public static byte GetLanguageId(LanguageKind kind) =>
        (int)kind >= 1 && (int)kind <= VIEW_LANGUAGE_INDEX.Length ? VIEW_LANGUAGE_INDEX[(int)kind - 1] : (byte)0;

    public static string NameOf(World world, LanguageKind kind) => Words.Of(world, Kind.TIT, 101 + 10 * GetLanguageId(kind));

    [Screen("LanguageSelect")]
    internal static SceneObject View(UiKit ui)
    {
        var views = ui.TabGroup(820, 108, [.. offered.Select(kind => (Phrase)NameOf(ui.World, kind))]);
        var message = ui.Label("", Style.Body, Tint.Text, 820, Align.Center);
        var (cancel, ok) = (
            ui.Button("", out var cancelText, ButtonLook.Night, 400, 112),
            ui.Button("", out var okText, ButtonLook.Primary, 400, 112)
        );
        cancel.seType = ButtonExpansion.SeType.Cancel;
        var (box, title) = ui.DialogBox(
            940,
            580,
            UiKit.At(message, .5f, 1, 0, -196),
            UiKit.At(views, .5f, 1, 0, -310),
            UiKit.At(ui.Row(36, cancel, ok), .5f, 0, 0, 112)
        );
        return ui.Dialog(
            box,
            new LanguageSelect
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                dialogText = message,
                buttons = [cancel, ok],
                viewLanguageButtons = views,
                cancelButton = cancel,
                okButton = ok,
                okText = okText,
                cancelText = cancelText,
            }
        );
    }

    /// <summary>A first player has to choose; there is nothing to go back to.</summary>
    public void Setting(bool isAdvertising) => cancelButton.Owner.Active = !isAdvertising;

    public override void BeforeLoad(Action loadEvent)
    {
        var saved = UserDataRoot.Instance.localSaveData.common.other;
        viewLanguageButtons.SetOnTabChangeEvent(_ => UpdateViewText());
        viewLanguageButtons.Setup(Math.Max(0, Array.IndexOf(offered, saved.viewLanguage_)));
        UpdateViewText();
        base.BeforeLoad(loadEvent);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        okButton.onClick += () => isOk = true;
    }

    private void UpdateViewText()
    {
        var first = 10 * GetLanguageId(SelectViewLanguage);
        Setting(Words.Of(World, Kind.TIT, 102 + first), Words.Of(World, Kind.TIT, 103 + first));
        okText.Content = Words.Of(World, Kind.TIT, 104 + first);
        cancelText.Content = Words.Of(World, Kind.TIT, 109 + first);
    }
}
