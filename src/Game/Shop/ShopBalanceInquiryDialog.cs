namespace Vortan.Game.Shop;

/// <summary>How many of the player's prisms were bought, and how many were given.</summary>
public sealed class ShopBalanceInquiryDialog(BoxFrame frame) : BoxDialog(frame)
{
    public required Text words { get; init; }

    [Screen("ShopBalanceInquiryDialog")]
    private static SceneObject View(UiKit ui)
    {
        var words = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, align: Align.Center);
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(Texts.Shp.Balance, frame => new ShopBalanceInquiryDialog(frame) { words = words, buttons = [close] }, words, close);
    }

    /// <summary>Without an answer the last known balance is shown.</summary>
    protected override IEnumerator Load()
    {
        yield return Server.GetBalance();
    }

    protected override void Show()
    {
        var held = Player.Item;
        words.Content = Words.Of(
            World,
            Texts.Shp.BoughtAndGiven,
            Numbers.Grouped(held.Stones),
            Numbers.Grouped(held.stoneStatus.PaidStone),
            Numbers.Grouped(held.stoneStatus.FreeStone)
        );
    }
}
