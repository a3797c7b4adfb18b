using Vortan.Data;
using Vortan.Data.Save;

namespace Vortan.Game.StartUp;

/// <summary>What every player should know before he plays. It goes by itself when it has been read; a touch is faster.</summary>
public sealed class Attention : SceneBase
{
    private const float Reading = 7;

    public required ButtonExpansion screenButton { get; init; }

    private static LocalSaveData.TutorialImage Told => UserDataRoot.Instance.localSaveData.tutorialImage;

    /// <summary>Nobody has to read it twice before another version.</summary>
    public static bool IsDue => Told.IsShowVersion(nameof(Attention), AppVersion.Number);

    [Screen("Attention", "Logo")]
    private static SceneObject View(UiKit ui)
    {
        var touch = ui.TouchAnywhere();
        SceneObject Note(string icon, Phrase words)
        {
            var text = ui.Paragraph(words, 640, new TextStyle(34, 600), Tint.White);
            return ui.Row(36, ui.Surface(Surfaces.IconButton(120), 120, 120, ui.Icon(icon, 68)), text);
        }
        var notes = ui.Column(
            64,
            ui.Label(Texts.Tit.BeforeYouFly, Style.Name, width: 800, align: Align.Center),
            Note("kite", ui.Of(Kind.TIT, 3011)),
            Note("eye", ui.Of(Kind.TIT, 3012)),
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
            UiKit.At(StartPictures.Prompt(ui, 3013), .5f, 0, 0, 300),
            touch
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        screenButton.onClick += Touch;
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            Told.UpdateVersion(nameof(Attention), AppVersion.Number);
            yield return Wait.Seconds(Reading);
            // Somebody may be asked whether he wants to leave.
            yield return Wait.Until(() => Root.currentScene == this);
            Touch();
        }
    }

    public void Touch()
    {
        StopAll();
        Root.ChangeInstantScene("Title");
    }
}
