using System.Collections;
using Vortan.Engine;
using Vortan.Game.Accounts;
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
        // On the title the player may come to fetch an account, everywhere else to keep the one he plays.
        var isTitle = SceneRoot.Instance.activeScene is StartUp.Title;
        var (options, news, title) = (ui.Entry("gear", Kind.COM, 6014), ui.Entry("info", Kind.COM, 6020), ui.Entry("home", Kind.COM, 6029));
        var account = ui.Entry("lock", Kind.TIT, isTitle ? 746 : 745);
        options.onClick += () => menu.OnOption();
        news.onClick += () => menu.OnInformation();
        title.onClick += () => menu.OnTitle();
        account.onClick += () => { if (isTitle) menu.OnAccountRecapture(); else menu.OnAccountCooperation(); };
        return ui.Page(6013, (animation, back) => menu = new OtherMenuScene { animationContller = animation, backButton = back },
            UiKit.TopLeft(isTitle ? ui.Column(20, options, news, account) : ui.Column(20, options, news, account, title), 28, 200));
    }

    public void OnOption() => Root.OpenScene("OptionScene");
    public void OnInformation() => Root.OpenScene("InformationList");
    public void OnAccountCooperation() => Run(AccountCooperationDialog.RegistryOpen());
    public void OnAccountRecapture() => Run(Recapture());
    public void OnTitle() => Run(ReturnToTitle());

    private IEnumerator Recapture()
    {
        var status = AccountCooperationDialog.STATUS.None;
        yield return AccountCooperationDialog.RecaptureOpen(given => status = given);
        if (status == AccountCooperationDialog.STATUS.SUCCESS) Root.ForceTitleBack(isCacheClear: true);
    }

    private IEnumerator ReturnToTitle()
    {
        var isYes = false;
        yield return Root.Ask<CommonDialog>("CommonDialog", dialog => dialog.SetupYesNo(Kind.COM, 7501, () => isYes = true));
        if (isYes) Root.ForceTitleBack();
    }
}
