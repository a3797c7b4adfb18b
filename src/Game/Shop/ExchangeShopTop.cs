/*
 * Lists the stalls that are open now and opens an ExchangeShop for the one pressed. Load gets the
 * offers first and refreshes the pin counts if needed; Show then filters the stalls with IsOpen
 * and gives the shopkeeper pictures of their goods.
 */
using Vortan.Api;

namespace Vortan.Game.Shop;

/// <summary>All stalls that take pins.</summary>
public sealed class ExchangeShopTop(PageFrame frame) : MenuPage(frame)
{
    public required Shopkeeper keeper { get; init; }
    public required ThingList<medal_group_master.Data> list { get; init; }

    [Screen("ExchangeShopTop")]
    private static SceneObject View(UiKit ui)
    {
        ExchangeShopTop page = null!;
        // The stall's id is handed to Setting, which chooses what the opened page loads.
        var list = ui.Things<medal_group_master.Data>(
            () => StallItem.Build(ui, i => page.list[i]),
            stall => page.Root.Open<ExchangeShop>(shop => shop.Setting(stall.medal_group_id))
        );
        var keeper = Shopkeeper.Make(ui, Shopkeeper.Okka);
        return ui.Stall(Texts.Com.PinStall, keeper, frame => page = new ExchangeShopTop(frame) { keeper = keeper, list = list }, list);
    }

    protected override IEnumerator Load()
    {
        yield return Server.GetMedalShopItemList();
        yield return RefreshPins();
    }

    /// <summary>Asks for the pins again if some of them were reset since the last request.</summary>
    public static IEnumerator RefreshPins()
    {
        if (IsPinCountOld)
            yield return Server.GetUserItemAndPoint();
    }

    /// <summary>Some pins start again at a certain date. True if that date has passed since the last request.</summary>
    private static bool IsPinCountOld
    {
        get
        {
            const int Renewed = 1;
            // Time of the last pin request, or 0 if none is recorded; then nothing counts as old.
            var counted = Player.ApiRequestList.GetValueOrDefault(new GetUserItemAndPointRequest(0).CmdId);
            // With a reset at 12:00 and now 13:00, a request from 09:00 is old and one from 12:30
            // is not. A reset still to come does not count.
            return counted > 0
                && Master.item_medal.data.Exists(pin =>
                    pin.span_type == Renewed
                    && TimeFunction.GetUnixDateDateTime(pin.begin_date, true) is var begin
                    && TimeFunction.FromUnixTime(counted) < begin
                    && begin < TimeFunction.NowDateTime
                );
        }
    }

    protected override void Show()
    {
        list.Show(
            Master.medal_group_master.data.Where(IsOpen).OrderByDescending(static stall => stall.display_order),
            Texts.Exc.NothingHere
        );
        // Reads the stalls back from the list, so it has to follow list.Show.
        keeper.Show(ExchangeOffer.PicturesOf(list.Model.All.SelectMany(static stall => ExchangeOffer.Of(stall.medal_group_id))));
    }

    /// <summary>
    /// Needs at least one offer from the server, and is false while there is no shop info. The
    /// start belongs to the period, the end does not. Limits are not checked here, so an open stall
    /// can still turn out empty.
    /// </summary>
    private static bool IsOpen(medal_group_master.Data stall) =>
        stall.list_show_flag != 0
        && Player.Exchange.ShopInfo?.MedalShopItemList.Exists(item =>
            Master.medal_shop_master.GetData(item.MedalShopItemId)?.medal_group_id == stall.medal_group_id
        ) == true
        && TimeFunction.GetUnixDateDateTime(stall.start_date, true) <= TimeFunction.NowDateTime
        && TimeFunction.NowDateTime < TimeFunction.GetUnixDateDateTime(stall.end_date, true);
}
