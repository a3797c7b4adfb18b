/*
 * Shows three notes on a full screen and opens the title at a touch anywhere. View builds the
 * notes and the button that covers the screen, and OnCreate connects that button to Touch. Nothing
 * is loaded or stored here, and no timer moves the player on.
 */
namespace Vortan.Game.StartUp;

/// <summary>What every player should know, at every start until a touch.</summary>
public sealed class Attention : SceneBase
{
    public required ButtonExpansion screenButton { get; init; }

    [Screen("Attention", "Logo")]
    private static SceneObject View(UiKit ui)
    {
        var touch = ui.TouchAnywhere();
        // Puts an icon on a round-button surface beside its text. A further note needs just one
        // more call in the column below.
        SceneObject Note(string icon, Phrase words)
        {
            var text = ui.Paragraph(words, 640, new TextStyle(34, 600), Tint.White);
            return ui.Row(36, ui.Surface(Surfaces.IconButton(120), 120, 120, ui.Icon(icon, 68)), text);
        }
        var notes = ui.Column(
            64,
            ui.Label(Texts.Tit.BeforeYouFly, Style.Name, width: 800, align: Align.Center),
            Note("kite", Texts.Tit.SavesAutomatically),
            Note("eye", Texts.Tit.FlashingLights),
            Note("bag", Texts.Tit.NeverRealMoney)
        );
        return ui.Screen(
            animation => new Attention
            {
                sceneType = SceneType.Standalone,
                bgmState = (int)MenuSounds.BgmState.Menu,
                animationContller = animation,
                screenButton = touch,
            },
            StartPictures.Named(ui),
            UiKit.At(notes, .5f, .5f, 0, 420),
            // Where the title asks to start: a touch that comes late means the same there.
            UiKit.At(StartPictures.Prompt(ui, Texts.Tit.TouchToGoOn), .5f, 0, 0, 300),
            touch
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // View has already set the button through the initializer, so it can be connected here.
        screenButton.onClick += Touch;
    }

    /// <summary>
    /// Closing this screen asks whether to quit, as there is nothing behind it to return to. The
    /// question replaces whatever action the caller passes; the type is handed on unchanged.
    /// </summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, () => Title.AskToQuit(Root));

    private void Touch() => Root.Open<Title>();
}
