using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Shop;

/// <summary>How many of the player's prisms were bought, and how many were given.</summary>
public sealed class ShopBalanceInquiryDialog(BoxFrame frame) : BoxDialog(frame)
{
    private StoneStatus? stones;

    public required Text words { get; init; }

    [Screen("ShopBalanceInquiryDialog")]
    private static SceneObject View(UiKit ui)
    {
        var words = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, align: Align.Center);
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(Texts.Shp.Balance, frame => new ShopBalanceInquiryDialog(frame) { words = words, buttons = [close] }, words, close);
    }

    protected override IEnumerator Load()
    {
        stones = null;
        yield return ClientRequest.Instance.GetBalance(onSucceeded: answer => stones = answer.StoneStatus);
    }

    protected override void Show() =>
        words.Content =
            stones == null
                ? Words.Of(World, Texts.Shp.NotFetched)
                : Words.Of(
                    World,
                    Texts.Shp.BoughtAndGiven,
                    Numbers.Grouped(stones.PaidStone + stones.FreeStone),
                    Numbers.Grouped(stones.PaidStone),
                    Numbers.Grouped(stones.FreeStone)
                );
}
