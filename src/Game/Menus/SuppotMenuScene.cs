/*
 * Builds the support menu: contact, agreements, legal notices, credits and the balance of prisms.
 * The entries go to three kinds of places: dialogs opened through Root, agreements shown by
 * Terms.Read, and pages shown by WebViewPopup.
 */
using Vortan.Data.Save;
using Vortan.Game.Shop;
using Vortan.Game.StartUp;

namespace Vortan.Game.Menus;

/// <summary>Agreements, notices that the law wants, thanks, and the way to the people who help.</summary>
public sealed class SuppotMenuScene(PageFrame frame) : OverPage(frame)
{
    [Screen("SuppotMenuScene")]
    private static SceneObject View(UiKit ui)
    {
        // Set by the callback of ui.Page after the menu is made. The entries look it up only when
        // tapped.
        SuppotMenuScene page = null!;
        // The two agreements share one reader and differ only in the type passed to it.
        var menu = ui.Menu(
            new("heart", Texts.Com.WriteToUs, () => page.Root.Open<InquiryDialog>()),
            new("book", Texts.Com.TermsOfUse, () => Terms.Read(page.Root, LocalSaveData.VersionCash.Type.Term)),
            new("lock", Texts.Com.PrivacyPolicy, () => Terms.Read(page.Root, LocalSaveData.VersionCash.Type.Private)),
            new("star", Texts.Com.Credits, () => page.ShowText(Texts.Com.Credits, Texts.Com.CreditsText)),
            new("info", Texts.Com.Copyright, () => page.ShowText(Texts.Com.Copyright, Texts.Com.CopyrightText)),
            new("bag", Texts.Com.AboutShop, () => WebViewPopup.OpenCommercialTransaction()),
            new("shield", Texts.Com.AboutPrisms, () => WebViewPopup.OpenFundSettlement()),
            new("friends", Texts.Com.ForUnderage, () => WebViewPopup.OpenNotice(Texts.Com.UnderageLaw, Texts.Com.ForUnderage)),
            new("chest", Texts.Com.YourPrisms, () => page.Root.Open<ShopBalanceInquiryDialog>())
        );
        return ui.Page(PageKind.Over, Texts.Com.Support, frame => page = new SuppotMenuScene(frame), menu);
    }

    private void ShowText(TextId title, TextId text) => Root.Open<CommonTextScrollDialog>(dialog => dialog.Setting(title, text));
}
