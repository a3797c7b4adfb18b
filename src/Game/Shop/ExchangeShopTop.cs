using Vortan.Game.Items;
using Vortan.Game.Stories;
using Vortan.Net;

namespace Vortan.Game.Shop;

/// <summary>All stalls that take pins.</summary>
public sealed class ExchangeShopTop(PageFrame frame) : MenuPage(frame)
{
    public required ThingList<medal_group_master.Data> list { get; init; }

    [Screen("ExchangeShopTop")]
    private static SceneObject View(UiKit ui)
    {
        ExchangeShopTop page = null!;
        var list = ui.Rows<medal_group_master.Data>(
            (stall, row) => page.Fill(stall, row),
            stall => page.Root.Open<ExchangeShop>(shop => shop.Setting(stall.medal_group_id)),
            stall => page.Run(page.Root.OpenInformationDetail(stall.info_id)),
            height: 190
        );
        return ui.Page(Texts.Com.PinStall, frame => page = new ExchangeShopTop(frame) { list = list }, list);
    }

    protected override IEnumerator Load() => ClientRequest.Instance.GetMedalShopItemList();

    protected override void Show() =>
        list.Show(
            DataBaseRoot.Original.medal_group_master.data.Where(IsOpen).OrderByDescending(static stall => stall.display_order),
            Texts.Exc.NothingHere
        );

    private static bool IsOpen(medal_group_master.Data stall) =>
        stall.list_show_flag == 1
        && TimeFunction.GetUnixDateDateTime(stall.start_date, true) <= TimeFunction.NowDateTime
        && TimeFunction.NowDateTime < TimeFunction.GetUnixDateDateTime(stall.end_date, true);

    private void Fill(medal_group_master.Data stall, RowCell row)
    {
        var offers = ExchangeOffer.Of(stall.medal_group_id);
        row.Show(
            Words.Of(World, Kind.MEDAL_GROUP_NAME, stall.medal_group_id),
            string.Join("   ", ExchangeOffer.Currencies(offers).Select(static pin => ExchangeOffer.Count(pin)))
        );
        if (offers.Count > 0)
            row.Picture(icon => icon.ShowItem(offers[0].Price.ItemType, offers[0].Price.ItemId));
        if (stall.event_flag == 0)
            return;
        row.Tag(Words.Of(World, Texts.Exc.Event)).Note(StoryWords.RestOf(World, ExchangeOffer.EndOf(stall)));
        if (stall.info_id >= 0)
            row.Action(Words.Of(World, Texts.Hom.News));
    }
}
