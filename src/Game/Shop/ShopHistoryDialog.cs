/*
 * Fetches the purchase history page by page and lists it in the order in which the server gives
 * it. Load collects the entries and notes whether the last page was reached, and Show picks its
 * words by that.
 */
using Vortan.Api;

namespace Vortan.Game.Shop;

/// <summary>What the player has bought, the latest first.</summary>
public sealed class ShopHistoryDialog(BoxFrame frame) : BoxDialog(frame)
{
    private readonly List<PurchaseLog> bought = [];
    /// <summary>
    /// True once the last page has arrived, so that a broken fetch is not reported as nothing
    /// bought.
    /// </summary>
    private bool isWhole;

    public required ThingList<PurchaseLog> list { get; init; }

    [Screen("ShopHistoryDialog")]
    private static SceneObject View(UiKit ui)
    {
        ShopHistoryDialog dialog = null!;
        var list = ui.Rows<PurchaseLog>((entry, row) => dialog.Fill(entry, row), width: BoxDialogs.Inner);
        var close = ui.CancelButton(Texts.Com.Close);
        return ui.Box(Texts.Shp.History, frame => dialog = new ShopHistoryDialog(frame) { list = list, buttons = [close] }, list, close);
    }

    protected override IEnumerator Load()
    {
        bought.Clear();
        isWhole = false;
        for (var (page, pages) = (1, 1); page <= pages; page++)
        {
            // Without an answer this 0 stays and ends the loop. With 3 pages in all, a missing
            // answer to page 2 leaves the entries of page 1 and isWhole false. A total of 0 pages
            // ends after the first request with isWhole true.
            pages = 0;
            yield return Server.GetPurchaseHistory(
                new GetPurchaseHistoryRequest(0, page),
                answer =>
                {
                    pages = answer.PurchaseHistory.TotalPage;
                    isWhole = page >= pages;
                    bought.AddRange(answer.PurchaseHistory.PurchaseLogList);
                }
            );
        }
    }

    protected override void Show() => list.Show(bought, isWhole ? Texts.Shp.NothingBought : Texts.Shp.NotFetched);

    private void Fill(PurchaseLog entry, RowCell row) =>
        row.Show(
            Words.Of(World, Kind.SHOP_ITEM_NAME, entry.ProductNameId),
            (
                entry is { ShopItemCategory: 0, ProductNum: > 0 }
                    ? $"{Words.Of(World, Texts.Shp.PrismsNumber, Numbers.Grouped(entry.ProductNum))} · "
                    : ""
            ) + TimeFunction.GetString(entry.PurchaseDate)
        );
}
