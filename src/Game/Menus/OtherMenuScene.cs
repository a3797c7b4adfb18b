using System.Collections;
using Vortan.Engine;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Kind = Vortan.Data.Master.LanguageMasterData.Kind;

namespace Vortan.Game.Menus;

/// <summary>Everything beside the game itself: options, notices, the way back to the title.</summary>
public sealed class OtherMenuScene : PiledPage
{
    [Screen("OtherMenuScene", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        OtherMenuScene menu = null!;
        var (options, news, title) = (ui.Entry("gear", Kind.COM, 6014), ui.Entry("info", Kind.COM, 6020), ui.Entry("home", Kind.COM, 6029));
        options.onClick += () => menu.OnOption();
        news.onClick += () => menu.OnInformation();
        title.onClick += () => menu.OnTitle();
        return ui.Page(6013, (animation, back) => menu = new OtherMenuScene { animationContller = animation, backButton = back },
            UiKit.TopLeft(ui.Column(20, options, news, title), 28, 200));
    }

    public void OnOption() => Root.OpenScene("OptionScene");
    public void OnInformation() => Root.OpenScene("InformationList");
    public void OnTitle() => Run(ReturnToTitle());

    private IEnumerator ReturnToTitle()
    {
        var isYes = false;
        yield return Root.Ask<CommonDialog>("CommonDialog", dialog => dialog.SetupYesNo(Kind.COM, 7501, () => isYes = true));
        if (isYes) Root.ForceTitleBack();
    }
}
