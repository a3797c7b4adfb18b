using Vortan.Data.Save;
using Vortan.Game.StartUp;

namespace Vortan.Game.Menus;

/// <summary>Agreements, notices that the law wants, thanks, and the way to the people who help.</summary>
public sealed class SuppotMenuScene : PiledPage
{
    [Screen("SuppotMenuScene")]
    private static SceneObject View(UiKit ui)
    {
        SuppotMenuScene menu = null!;
        return ui.MenuPage(
            6019,
            (animation, back) => menu = new SuppotMenuScene { animationContller = animation, backButton = back },
            new("heart", 20072, () => menu.Root.Open<InquiryDialog>()),
            new("book", 20075, () => Terms.Read(menu.Root, LocalSaveData.VersionCash.Type.Term)),
            new("lock", 20076, () => Terms.Read(menu.Root, LocalSaveData.VersionCash.Type.Private)),
            new("star", 6016, () => menu.ShowText(6016, 6517)),
            new("info", 6024, () => menu.ShowText(6024, 6516)),
            new("bag", 6022, () => WebViewPopup.OpenCommercialTransaction()),
            new("shield", 6023, () => WebViewPopup.OpenFundSettlement()),
            new("friends", 6035, () => WebViewPopup.OpenNotice(6519, 6035)),
            new("chest", 20077, () => menu.Run(menu.Root.Pile("ShopBalanceInquiryDialog")))
        );
    }

    private void ShowText(int titleId, int textId) =>
        Root.Open<CommonTextScrollDialog>(dialog => dialog.Setting(Kind.COM, titleId, Kind.COM, textId));
}
