/*
 * Asks how many times to make one trade, with a row that describes the offer and a slider for the
 * number. The caller passes the offer to Setting before the dialog shows; Show then works out the
 * limits for the slider, and Fill writes the row. Afterwards the caller reads Count, which is the
 * slider's number only if the trade button was pressed.
 */
using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>Asks how often to trade.</summary>
public sealed class ExchangeShopConfirmationDialog(BoxFrame frame) : BoxDialog(frame)
{
    /// <summary>
    /// Null until Setting is called; Show and Fill do nothing in that case.
    /// </summary>
    private ExchangeOffer? offer;
    private bool isWilling;

    public required RowCell thing { get; init; }
    public required ItemChangeSlider slider { get; init; }

    /// <summary>0 if the player cancelled.</summary>
    public int Count => isWilling ? slider.TradeSelectCount : 0;

    public void Setting(ExchangeOffer offer)
    {
        this.offer = offer;
        // Without this, an earlier press on the trade button would still count as consent for the
        // new offer.
        isWilling = false;
    }

    [Screen("ExchangeShopConfirmationDialog")]
    private static SceneObject View(UiKit ui)
    {
        ExchangeShopConfirmationDialog dialog = null!;
        var thing = ui.RowCell(BoxDialogs.Inner, 190, (_, row) => dialog.Fill(row));
        var slider = ui.Exchange(BoxDialogs.Inner, ui.Of(Texts.Exc.YouWillHave), ui.Of(Texts.Exc.PinsLeft));
        var (no, trade) = (ui.CancelButton(), ui.Button(Texts.Exc.Trade, ButtonLook.Primary, 400, 112));
        trade.SetPaying();
        trade.onClick += () => dialog.isWilling = true;
        return ui.Box(
            Texts.Exc.TradeHowOften,
            frame =>
                dialog = new ExchangeShopConfirmationDialog(frame)
                {
                    thing = thing,
                    slider = slider,
                    buttons = [no, trade],
                },
            thing,
            slider,
            ui.Answers(no, trade)
        );
    }

    protected override void Show()
    {
        if (offer == null)
            return;
        var (items, goods, price) = (Things, offer.Goods, offer.Price);
        var isCounted = ItemParameter.IsCounted(goods.ItemType);
        var ribbonsOf = goods.ItemType == ItemCategory.Type.SHARD ? goods.ItemId : 0;
        var owned = isCounted ? items.GetItemNum(goods.ItemType, goods.ItemId) : 0;
        // Pieces of all kinds share one limit, and so do slips.
        var isInstanced = goods.ItemType is ItemCategory.Type.EQUIPMENT or ItemCategory.Type.DISPATCH;
        // What other things of the same kind take up of the shared limit. With a limit of 100, 60
        // slips in all and 10 of this one, others is 50 and the limit below becomes 50, so 40 more
        // fit.
        var others = isInstanced ? items.GetItemNum(goods.ItemType, -1) - owned : 0;
        var limit = isCounted ? items.GetItemCountLimit(goods.ItemType, goods.ItemId) - others : int.MaxValue;
        thing.UpdateItem(0);
        // One trade adds goods.Count times Energy, which is 1 for all but tanks. For tanks the cap
        // is in whole trades: with a limit of 1000, 790 owned, 50 energy a tank and 2 tanks a
        // trade, 210 / 50 / 2 gives 2. Max keeps it at 0 when the player is already over the
        // limit.
        slider.Setup(
            new(
                owned,
                limit,
                goods.Count * offer.Energy,
                offer.Row.tradable_count,
                offer.Info.TradedCount,
                ribbonsOf,
                isInstanced ? Master.common_setting.Number("max_instanced_item_num")
                    // The last tank has to fit.
                    : goods.ItemType == ItemCategory.Type.ENERGY_TANK ? (int)Math.Max(0, (limit - owned) / offer.Energy / goods.Count)
                    : null,
                PictureBundles.Icon(goods.ItemType, goods.ItemId)
            ),
            new(items.GetItemNum(price.ItemType, price.ItemId), price.Count, PictureBundles.Icon(price.ItemType, price.ItemId))
        );
        // Without a slider there is only one trade to ask about.
        Title = Words.Of(World, slider.sliderViewObject.Active ? Texts.Exc.TradeHowOften : Texts.Exc.TradeForThis);
    }

    private void Fill(RowCell row)
    {
        if (offer == null)
            return;
        // Each of these can be an empty text, which is dropped below so that no separator stands
        // alone.
        string[] terms = [offer.MarkWords(World), offer.PriceWords(World), offer.LeftWords(World), offer.RestWords(World)];
        row.Show(offer.NameWords(World), string.Join(" · ", terms.Where(static term => term != "")))
            .Picture(icon => icon.ShowItem(offer.Goods.ItemType, offer.Goods.ItemId));
    }
}
