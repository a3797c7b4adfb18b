/*
 * Explains screens with a picture and a few words, when a help button is pressed or once by
 * itself. The dialog holds one name, of a screen or of a picture, from which Load takes the sprite
 * and Show the words. The opener tells from the version in tutorial_image_master whether a screen
 * has a picture, and opens the dialog through Ask. TellOnce also checks that version against
 * Saved.tutorialImage and stores it there when the dialog closes.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

/// <summary>One picture that explains a screen, and what it tells.</summary>
public sealed class TutorialImagePopupDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Screen names and picture names share this table. A name without an entry leaves title and
    /// text untouched, and the picture is still loaded.
    /// </summary>
    private static readonly Dictionary<string, (TextId Title, TextId Text)> words = new()
    {
        ["CharacterSelect"] = (Texts.Com.WindCircle, Texts.Com.ArrowsOfWinds),
        ["EnergyRecovery"] = (Texts.Com.PrismsForStamina, Texts.Com.PrismsFillStamina),
        ["TotalBattleListDetail"] = (Texts.Total.TiredTitle, Texts.Total.WhoHasFought),
        ["Tutorial_pop_05_01"] = (Texts.Com.MoreToDo, Texts.Com.MoreToDoAtHome),
    };

    /// <summary>
    /// At most one of the two is filled, because each setup method empties the other. Load and the
    /// key sceneName + assetName in Show rely on that.
    /// </summary>
    private string sceneName = "",
        assetName = "";

    public required ArtView ImageObject { get; init; }
    public required Text text { get; init; }

    [Screen("TutorialImagePopupDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (image, text) = (ui.Art(BoxDialogs.Inner, BoxDialogs.Inner), ui.Paragraph("", BoxDialogs.Inner, align: Align.Center));
        var close = ui.Button(Texts.Com.Close, ButtonLook.Night, 420);
        return ui.Box(
            "",
            frame => new TutorialImagePopupDialog(frame)
            {
                ImageObject = image,
                text = text,
                buttons = [close],
            },
            text,
            image,
            ui.Row(0, close)
        );
    }

    /// <summary>The picture that the tables name for a screen.</summary>
    public void Setup(string sceneName) => (this.sceneName, assetName) = (sceneName, "");

    /// <summary>A picture by its own name.</summary>
    public void SetupAssetName(string assetName) => (sceneName, this.assetName) = ("", assetName);

    protected override IEnumerator Load()
    {
        yield return ImageObject.Show(
            assetName != "" ? TutorialHolder.GetCommonImageSprite(assetName) : TutorialHolder.GetTutorialImageSprite(sceneName)
        );
    }

    protected override void Show()
    {
        if (words.TryGetValue(sceneName + assetName, out var found))
            (Title, text.Content) = (Words.Of(World, found.Title), Words.Of(World, found.Text));
    }
}

/// <summary>The help button of a screen. Screens without a picture have none.</summary>
public sealed class TutorialImagePopupOpener : Component
{
    /// <summary>Its picture shows which wind beats which.</summary>
    public const string Winds = "CharacterSelect";

    public required ButtonExpansion btnObject { get; init; }

    /// <summary>Explains this screen instead of the one that is open.</summary>
    public string sceneName { get; set; } = "";

    private static string CurrentName => SceneRoot.Instance.currentScene?.Owner.Name ?? "";

    /// <summary>
    /// Gives -1 for a screen without a row, so IsShow refuses it just like a version of 0.
    /// </summary>
    public static int GetPopupTutorialImageVersion(string sceneName) =>
        Master.tutorial_image_master.data.Find(row => row.target_scene_name == sceneName)?.image_version ?? -1;

    public static bool IsShow(string sceneName) => DataBaseRoot.IsExist && GetPopupTutorialImageVersion(sceneName) > 0;

    /// <summary>A screen with a picture shows it once by itself, and again after the picture has changed.</summary>
    public static IEnumerator TellOnce(SceneBase screen)
    {
        if (!DataBaseRoot.IsExist || !UserDataRoot.IsExist || !Player.Tutorial.isEndFirstTutorial)
            yield break;
        if (!IsShow(screen.TutorialImageName))
            yield break;
        // The screen may still be opening or lie below another scene, so the picture waits until
        // it is enabled and current.
        yield return Wait.Until(() => screen.isSceneEnable && SceneRoot.Instance.currentScene == screen);
        yield return TellOnce(screen.TutorialImageName);
    }

    public static IEnumerator TellOnce(string name)
    {
        var (shown, version) = (Saved.tutorialImage, GetPopupTutorialImageVersion(name));
        if (!shown.IsShowVersion(name, version))
            yield break;
        // The sprite is taken first, so that the dialog does not open before its picture has been
        // loaded.
        yield return AssetLoader.Take<Sprite>(TutorialHolder.GetTutorialImageSprite(name));
        // The version is stored last, so a showing that is cut short does not count as told.
        yield return Open(name, () => shown.UpdateVersion(name, version));
    }

    public void OpenTutorialimagePopup() => Run(Open(sceneName != "" ? sceneName : CurrentName));

    protected override void OnCreate() => btnObject.onClick += OpenTutorialimagePopup;

    protected override void OnStart()
    {
        // The page may hide its contents meanwhile, which would stop a routine of the button's own.
        if (sceneName == "")
            SceneRoot.Instance.Run(Steps());

        IEnumerator Steps()
        {
            // While scenes change, currentScene may not be the screen this button belongs to, and
            // the wrong name would decide whether it shows. A button with a sceneName of its own
            // skips this and keeps the state it has.
            while (SceneRoot.Instance.isChange)
                yield return null;
            Owner.Active = IsShow(CurrentName);
        }
    }

    public static IEnumerator OpenAsset(string name) =>
        SceneRoot.Instance.Ask<TutorialImagePopupDialog>(dialog => dialog.SetupAssetName(name));

    /// <summary>
    /// Ask gets onShown as its onClose, so it runs when the dialog closes and not when the picture
    /// appears.
    /// </summary>
    public static IEnumerator Open(string name, Action? onShown = null) =>
        SceneRoot.Instance.Ask<TutorialImagePopupDialog>(dialog => dialog.Setup(name), _ => onShown?.Invoke());
}
