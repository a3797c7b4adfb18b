/*
 * Takes a visitor from the kiosk's first page to the fights, by a card held to the camera or by a
 * typed number. Both doors end in the base's LogIn, which greets, runs the coroutine it was given
 * to settle the languages, and opens the fight page. The card brings its languages along, while
 * the other door asks for them in a dialog. Speak applies them without calling the methods by
 * which the staff's menu saves a choice. The class at the end opens the game's language page under
 * a kiosk name and reports the choice as it closes.
 */
using Vortan.Assets.Bundles;
using Vortan.Game.Friends;
using Vortan.Game.Menus;
using Vortan.Game.StartUp;

namespace Vortan.Game.Venue;

/// <summary>What both ways in have in common: the greeting, the languages, and the way to the fights.</summary>
public abstract class VenueDoor(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Raised by the first LogIn and lowered only by Load, so one showing of the page lets in one
    /// visitor.
    /// </summary>
    private bool is_trylogin;

    protected override IEnumerator Load()
    {
        is_trylogin = false;
        yield break;
    }

    protected override void GoBack() => Root.ForceTitleBack();

    /// <param name="languages">Finds out what the visitor reads and hears; the kiosk's own settings stay as they are.</param>
    protected IEnumerator LogIn(Func<IEnumerator> languages)
    {
        if (is_trylogin)
            yield break;
        // Raised before the first wait, so a second press during the greeting or the choice of
        // languages ends at the check above.
        is_trylogin = true;
        yield return Root.Notice(Texts.Com.VenueWelcome);
        // Called only now, after the greeting, and waited for, so the fight page opens when the
        // languages are settled.
        yield return languages();
        Root.Open<ConventionBattleTop>();
    }

    protected void Speak(LanguageKind view, LanguageKind voice)
    {
        AssetBundleManagerVortan.Instance.voiceLanguage = voice;
        General.SetLanguage(view);
    }
}

/// <summary>A visitor signs in with the code on a card.</summary>
public sealed class ConventionReadQRCodeLogin(PageFrame frame) : VenueDoor(frame)
{
    public required CodeCamera codeCamera { get; init; }

    [Screen("ConventionReadQRCodeLogin")]
    private static SceneObject View(UiKit ui)
    {
        ConventionReadQRCodeLogin page = null!;
        var number = ui.Button(Texts.Com.UsePlayerNumber, ButtonLook.Light, 640, 112);
        var camera = CodeCamera.Make(ui, 620, Texts.Com.VenueNoCamera);
        number.onClick += () => page.Root.Open<ConventionInputPlayerID>();
        return ui.Page(
            PageKind.Over,
            Texts.Com.VenueLogin,
            frame => page = new ConventionReadQRCodeLogin(frame) { codeCamera = camera },
            StartPictures.Name(ui),
            camera,
            number
        );
    }

    /// <summary>
    /// Starts the camera's watch with Read as its handler, but only where UserDataRoot exists;
    /// otherwise the page stands without reading.
    /// </summary>
    public override void DoneStart()
    {
        base.DoneStart();
        // A card with another kind of number is no mistake of the visitor's: the right one may come next.
        if (UserDataRoot.IsExist)
            Run(codeCamera.Watch(Read, ignores: VenueCode.IsOfOtherKind));
    }

    public override void Dispose()
    {
        // Ends a watch that may still be running, before the base cleans up.
        codeCamera.Stop();
        base.Dispose();
    }

    /// <summary>
    /// No iterator itself: it parses at once and returns one of two coroutines for the watch to
    /// run.
    /// </summary>
    private IEnumerator Read(string text)
    {
        // A text that can't be parsed only brings a notice. LogIn isn't reached, so its guard
        // stays down and another card can be tried.
        if (VenueCode.Parse(text) is not { } code)
            return Root.Notice(Texts.Com.VenueCodeUnknown);
        return LogIn(Languages);

        // Waits for nothing, but is a coroutine so that LogIn can treat it like the other door's
        // dialog. The card's languages therefore apply after the greeting, not at the reading.
        IEnumerator Languages()
        {
            Speak(code.View, code.Voice);
            yield break;
        }
    }
}

/// <summary>A visitor without a card types a number and chooses languages.</summary>
public sealed class ConventionInputPlayerID(PageFrame frame) : VenueDoor(frame)
{
    private const int IdLength = 10;

    public required InputField TextInputField { get; init; }

    [Screen("ConventionInputPlayerID")]
    private static SceneObject View(UiKit ui)
    {
        ConventionInputPlayerID page = null!;
        var (field, enter) = (
            ui.Field(Texts.Com.PlayerNumber, 1024, 120, mostCharacters: IdLength),
            ui.Button(Texts.Com.ComeIn, width: 640, height: 124)
        );
        var card = ui.Button(Texts.Com.UseCard, ButtonLook.Light, 640, 112);
        // ChooseLanguages is passed, not called; LogIn starts it after the greeting.
        enter.onClick += () => page.Run(page.LogIn(page.ChooseLanguages));
        card.onClick += () => page.Root.Open<ConventionReadQRCodeLogin>();
        return ui.Page(
            PageKind.Over,
            Texts.Com.VenueLogin,
            frame => page = new ConventionInputPlayerID(frame) { TextInputField = field },
            StartPictures.Name(ui),
            ui.Node("sky", 1024, 420, UiKit.At(ui.FlyingKite(), .5f, .5f)),
            ui.Paragraph(Texts.Com.PlayerNumberHint, 1000, color: Tint.Mist, align: Align.Center),
            field,
            enter,
            card
        );
    }

    private IEnumerator ChooseLanguages()
    {
        var saved = Saved.common.other;
        // The saved pair is the starting point, and isOk stays false if the callback never runs.
        var (view, voice, isOk) = (saved.viewLanguage_, saved.voiceLanguage_, false);
        yield return ConventionLanguageSelect.Ask(dialog =>
            (view, voice, isOk) = (dialog.SelectViewLanguage, dialog.SelectVoiceLanguage, dialog.isOk)
        );
        // Nothing is switched after a cancel or when the pair equals the saved one. With English
        // and Japanese saved, choosing English for both differs in the voice alone and still calls
        // Speak.
        if (isOk && (view, voice) != (saved.viewLanguage_, saved.voiceLanguage_))
            Speak(view, voice);
    }
}

/// <summary>The game's own choice of languages, under the name by which the kiosk asks for it.</summary>
public static class ConventionLanguageSelect
{
    /// <summary>
    /// The name must equal the class name, by which Ask opens the scene.
    /// </summary>
    [Screen("ConventionLanguageSelect")]
    private static SceneObject View(UiKit ui) => LanguageSelect.View(ui);

    /// <summary>
    /// Callers yield the returned request to wait until the dialog is done, then use what onClose
    /// has stored.
    /// </summary>
    public static SceneRequest Ask(Action<LanguageSelect> onClose)
    {
        var root = SceneRoot.Instance;
        return root.OpenScene(
            nameof(ConventionLanguageSelect),
            unloadReady: () =>
            {
                // Looked up while the scene is about to unload, when its choices can still be
                // read. If another scene is on top, onClose isn't called and the caller's isOk
                // stays false.
                if (root.piledScene is LanguageSelect dialog)
                    onClose(dialog);
            }
        );
    }
}
