using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Game.Items;
using Vortan.Game.Stories;
using Vortan.Net;

namespace Vortan.Game.Shop;

/// <summary>A stall that gives things for pins.</summary>
public sealed class ExchangeShop(PageFrame frame) : MenuPage(frame)
{
    private const int MostTabs = 3;

    private int medalGroupId = 2;
    private int[] tabs = [];

    public required ArtView eventMedalCreativeImage { get; init; }
    public required TabButtonGroup tabGroup { get; init; }
    public required ThingList<ExchangeOffer> list { get; init; }

    public void Setting(int medalGroupId) => this.medalGroupId = medalGroupId;

    [Screen("ExchangeShop")]
    private static SceneObject View(UiKit ui)
    {
        ExchangeShop page = null!;
        var picture = ui.Art(1024, 200, 40);
        var tabs = ui.TabGroup(1024, 84, "", "", "");
        var list = ui.Rows<ExchangeOffer>(
            (offer, row) => page.Fill(offer, row),
            offer => page.Press(offer),
            offer => page.Run(page.Trade(offer)),
            height: 190
        );
        return ui.Page(
            "",
            frame =>
                page = new ExchangeShop(frame)
                {
                    eventMedalCreativeImage = picture,
                    tabGroup = tabs,
                    list = list,
                },
            picture,
            tabs,
            list
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabGroup.SetOnTabChangeEvent(_ => Show());
    }

    protected override IEnumerator Load()
    {
        yield return ClientRequest.Instance.GetMedalShopItemList();
        tabs = ExchangeOffer.TabsOf(DataBaseRoot.Original.medal_group_master.GetData(medalGroupId));
        tabGroup.SetupActiveTabButton([.. Enumerable.Range(0, Math.Min(MostTabs, tabs.Length))]);
        tabGroup.SetVisible(tabs.Length > 1);
        if (tabGroup.currentIndex >= tabs.Length)
            tabGroup.Setup(0);
        Arrange();
    }

    protected override void Show()
    {
        var offers = ExchangeOffer.Of(medalGroupId);
        Title = Words.Of(World, Kind.MEDAL_GROUP_NAME, medalGroupId);
        var stall = DataBaseRoot.Original.medal_group_master.GetData(medalGroupId);
        if (stall != null)
            eventMedalCreativeImage.Show(MedalShopHolder.GetAssetList(stall.creative_id));
        var rest = stall is { event_flag: not 0 } ? StoryWords.RestOf(World, ExchangeOffer.EndOf(stall)) : "";
        Count = string.Join(
            "   ",
            [.. ExchangeOffer.Currencies(offers).Select(static pin => ExchangeOffer.Count(pin)), .. rest == "" ? [] : new[] { rest }]
        );
        foreach (var (i, tab) in tabs.Take(MostTabs).Index())
            tabGroup.tabButtons[i].words.Content = Words.Of(World, Kind.TAB_NAME, tab);
        list.Show(offers.Where(offer => offer.TabAmong(tabs) == tabs[tabGroup.currentIndex]), Texts.Exc.NothingHere);
    }

    private void Fill(ExchangeOffer offer, RowCell row)
    {
        var items = UserDataRoot.Instance.ItemParameter;
        var price = offer.PriceWords(World);
        var left =
            offer.IsBargain ? Words.Of(World, Kind.EXC, 6)
            : offer.Left is { } count ? Words.Of(World, Kind.EXC, 2, count)
            : StoryWords.RestOf(World, offer.Info.Period.To);
        row.Show(
                $"{items.GetItemName(offer.Goods.ItemType, offer.Goods.ItemId)} ×{offer.Goods.Count}",
                offer.IsAffordable ? price : $"<color=#C22F5B>{price}</color>"
            )
            .Picture(icon => icon.ShowItem(offer.Goods.ItemType, offer.Goods.ItemId))
            .Note(left)
            .Action(Words.Of(World, Texts.Exc.Trade), offer.IsAffordable);
        if (offer.IsBargain)
            row.Tag(Words.Of(World, Texts.Exc.Bargain));
        else if (offer.Row.recommend_flg != 0)
            row.Tag(Words.Of(World, Kind.EXC, 5));
    }

    /// <summary>Whoever can pay is about to. To the others it tells more.</summary>
    private void Press(ExchangeOffer offer)
    {
        if (offer.IsAffordable)
            Run(Trade(offer));
        else
            Root.Open<ShopItemInfoDialog>(dialog => dialog.Setting(offer.Goods, offer.Price));
    }

    private IEnumerator Trade(ExchangeOffer offer)
    {
        var count = 0;
        yield return Root.Ask<ExchangeShopConfirmationDialog>(dialog => dialog.Setting(offer), dialog => count = dialog.Count);
        if (count == 0)
            yield break;
        var isDone = false;
        yield return ClientRequest.Instance.TradeMedalItem(
            new TradeMedalItemRequest(0, offer.Info.MedalShopItemId, offer.Row.sale_id, count, TimeFunction.NowUnixTime),
            _ => isDone = true
        );
        if (isDone)
            yield return Root.ItemGetProc(ItemParameter.TAG_EXCHANGE_TRADE);
        else
        {
            // The stall may have closed, or another machine has traded.
            UserDataRoot.Instance.UserData.RemoveApiRequest<GetMedalShopItemListRequest>();
            yield return Load();
        }
        Show();
    }
}
