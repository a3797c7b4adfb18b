using Vortan.Game.Accounts;
using Vortan.Game.Home;
using Vortan.Game.StartUp;
using Vortan.Game.Stories;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Menus;

/// <summary>Options, help, records, and the way to the title.</summary>
public sealed class OtherMenuScene : PiledPage
{
    /// <summary>The full screen that the player chose. It is shown in place of the one below this menu.</summary>
    public string changeSceneTag { get; private set; } = "";

    [Screen("OtherMenuScene")]
    private static SceneObject View(UiKit ui)
    {
        OtherMenuScene menu = null!;
        return ui.MenuPage(
            20065,
            (animation, back) => menu = new OtherMenuScene { animationContller = animation, backButton = back },
            new("gear", 6014, () => menu.Root.Open<OptionScene>()),
            new("info", 6015, () => menu.Root.Open<HelpListFirst>()),
            new("heart", 6019, () => menu.Root.Open<SuppotMenuScene>()),
            new("lock", 745, () => menu.Run(AccountCooperationDialog.RegistryOpen()), Kind.TIT),
            DataBaseRoot.IsExist && Master.common_setting.Text("tournament_code_show_flag") == "1"
                ? new("search", 6038, () => menu.OpenLater("ShowQRCode"))
                : null,
            new("kite", 6040, () => menu.OpenLater("GashaHistoryDialog")),
            new("play", 20079, () => menu.Root.Over<OpeningMovieScene>(type: SceneRoot.SceneChangeProductionType.Fade)),
            new("film", 20080, () => menu.Leave("MovieList")),
            new(
                "book",
                (int)Unlock.STORY_ARCHIVE,
                () => menu.OnStoryArchives(),
                Kind.GAME_MODE_NAME,
                static () => SceneRoot.Instance.IsShut<ArchiveList>()
            ),
            new("home", 6029, () => menu.Run(menu.ReturnToTitle()))
        );
    }

    private void OpenLater(string sceneTag) => Run(Root.Pile(sceneTag));

    private void Leave(string sceneTag)
    {
        changeSceneTag = sceneTag;
        Root.CloseScene(closeTargetScene: this);
    }

    private void OnStoryArchives()
    {
        if (Root.WhyShut("ArchiveList") is { } shut)
            Run(shut);
        else
            Leave("ArchiveList");
    }

    private IEnumerator ReturnToTitle()
    {
        var question = Root.Confirm(Texts.Com.BackToTitleQuestion);
        yield return question;
        if (question.IsYes)
            Root.ForceTitleBack();
    }
}
