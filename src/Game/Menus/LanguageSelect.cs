namespace Vortan.Game.Menus;

/// <summary>Asks for the languages of texts and voices, in the one that is being chosen.</summary>
public sealed class LanguageSelect : DialogBase
{
    /// <summary>Languages that the game is written in, in the order of the buttons.</summary>
    private static readonly LanguageKind[] offered = [LanguageKind.Japanese, LanguageKind.English];

    /// <summary>Voices only call, without words. A second language would sound the same, and changing to it loads all files again.</summary>
    private static readonly LanguageKind[] spoken = [LanguageKind.Japanese];

    /// <summary>Each language's place among the texts, by kind.</summary>
    private static readonly byte[] VIEW_LANGUAGE_INDEX = [0, 1, 2, 5, 4, 3];

    public required TabButtonGroup viewLanguageButtons { get; init; }
    public required TabButtonGroup voiceLanguageButtons { get; init; }
    public required Text voiceText { get; init; }
    public required ButtonExpansion cancelButton { get; init; }
    public required ButtonExpansion okButton { get; init; }
    public required Text okText { get; init; }
    public required Text cancelText { get; init; }

    public LanguageKind SelectViewLanguage => offered[viewLanguageButtons.currentIndex];

    /// <summary>Without a choice the saved one stays: older versions offered others.</summary>
    public LanguageKind SelectVoiceLanguage =>
        HasVoiceChoice ? spoken[voiceLanguageButtons.currentIndex] : Saved.common.other.voiceLanguage_;
    public bool isOk { get; private set; }

    /// <summary>Without a choice, all screens hide the language of voices.</summary>
    public static bool HasVoiceChoice => spoken.Length > 1;

    public static byte GetLanguageId(LanguageKind kind) =>
        (int)kind >= 1 && (int)kind <= VIEW_LANGUAGE_INDEX.Length ? VIEW_LANGUAGE_INDEX[(int)kind - 1] : (byte)0;

    public static string NameOf(World world, LanguageKind kind) => Words.Of(world, Kind.TIT, 101 + 10 * GetLanguageId(kind));

    /// <summary>The name of a voice language in a language of texts.</summary>
    public static string VoiceNameOf(World world, LanguageKind view, LanguageKind voice) =>
        Words.Of(world, Kind.TIT, 105 + 10 * GetLanguageId(view) + GetLanguageId(voice));

    /// <summary>Asks whether to take the chosen languages, in the chosen one.</summary>
    public static IEnumerator Confirm(
        SceneRoot root,
        Kind messageKind,
        int messageId,
        LanguageKind view,
        LanguageKind voice,
        Action<bool> onAnswer
    )
    {
        var (world, first, isYes) = (root.World, 10 * GetLanguageId(view), false);
        yield return root.Ask<CommonDialog>(dialog =>
        {
            dialog.Setting("", Words.Of(world, messageKind, messageId, NameOf(world, view), VoiceNameOf(world, view, voice)));
            dialog.Left.Setup(Words.Of(world, Kind.TIT, 109 + first), null);
            dialog.Right.Setup(Words.Of(world, Kind.TIT, 108 + first), () => isYes = true);
        });
        onAnswer(isYes);
    }

    [Screen("LanguageSelect")]
    internal static SceneObject View(UiKit ui)
    {
        var views = ui.TabGroup(820, 108, [.. offered.Select(kind => (Phrase)NameOf(ui.World, kind))]);
        // The player may not be able to read the other buttons yet.
        foreach (var tab in views.tabButtons)
            tab.Owner.Add(new FirstFocus());
        var voices = ui.TabGroup(820, 108, [.. spoken.Select(static _ => (Phrase)"")]);
        var voiceText = ui.Label("", Style.Body, Tint.Text, 820, Align.Center);
        voices.Owner.Active = voiceText.Owner.Active = HasVoiceChoice;
        var message = ui.Label("", Style.Body, Tint.Text, 820, Align.Center);
        var (cancel, ok) = (
            ui.Button("", out var cancelText, ButtonLook.Night, 400, 112),
            ui.Button("", out var okText, ButtonLook.Primary, 400, 112)
        );
        cancel.seType = ButtonExpansion.SeType.Cancel;
        var (box, title) = ui.DialogBox(
            940,
            HasVoiceChoice ? 790 : 580,
            UiKit.At(message, .5f, 1, 0, -196),
            UiKit.At(views, .5f, 1, 0, -310),
            UiKit.At(voiceText, .5f, 1, 0, -406),
            UiKit.At(voices, .5f, 1, 0, -516),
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
                voiceLanguageButtons = voices,
                voiceText = voiceText,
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
        var saved = Saved.common.other;
        viewLanguageButtons.SetOnTabChangeEvent(_ => UpdateViewText());
        viewLanguageButtons.Setup(Math.Max(0, Array.IndexOf(offered, saved.viewLanguage_)));
        voiceLanguageButtons.Setup(Math.Max(0, Array.IndexOf(spoken, saved.voiceLanguage_)));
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
        voiceText.Content = Words.Of(World, Kind.TIT, 110 + first);
        okText.Content = Words.Of(World, Kind.TIT, 104 + first);
        cancelText.Content = Words.Of(World, Kind.TIT, 109 + first);
        foreach (var (button, voice) in voiceLanguageButtons.tabButtons.Zip(spoken))
            button.words.Content = VoiceNameOf(World, SelectViewLanguage, voice);
    }
}
