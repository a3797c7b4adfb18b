using Vortan.Api;
using Vortan.Game.Equipment;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Menus;
using Vortan.Game.Stories;
using Vortan.Net;

namespace Vortan.Game.Shop;

/// <summary>A stall that gives things for pins.</summary>
public sealed class ExchangeShop(PageFrame frame) : MenuPage(frame)
{
    private const int MostTabs = 3,
        GoodFinds = 1;

    private int medalGroupId = 2;
    private int[] tabs = [];

    /// <summary>The stall goes as a whole, and says so above all that lies there.</summary>
    private bool isLeaving;

    public required Shopkeeper keeper { get; init; }
    public required TabButtonGroup tabGroup { get; init; }
    public required ThingList<ExchangeOffer> list { get; init; }

    /// <summary>What the player has come for.</summary>
    private (ItemCategory.Type, int)? wanted;

    /// <param name="wanted">The stall opens where this thing lies, and marks it.</param>
    public void Setting(int medalGroupId, (ItemCategory.Type Type, int Id)? wanted = null) =>
        (this.medalGroupId, this.wanted) = (medalGroupId, wanted);

    [Screen("ExchangeShop")]
    private static SceneObject View(UiKit ui)
    {
        ExchangeShop page = null!;
        var keeper = Shopkeeper.Make(ui, Shopkeeper.Okka);
        var tabs = ui.TabGroup(1024, 84, "", "", "");
        var list = ui.Goods<ExchangeOffer>(
            (offer, card) => page.Fill(offer, card),
            offer => page.Run(page.Trade(offer)),
            offer => page.Press(offer)
        );
        return ui.Stall(
            "",
            keeper,
            frame =>
                page = new ExchangeShop(frame)
                {
                    keeper = keeper,
                    tabGroup = tabs,
                    list = list,
                },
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
        if (ExchangeOffer.Of(medalGroupId).Find(IsWanted) is { } offer)
            tabGroup.Setup(Array.IndexOf(tabs, offer.TabAmong(tabs)));
        else if (tabGroup.currentIndex >= tabs.Length)
            tabGroup.Setup(0);
        Arrange();
    }

    protected override void Show()
    {
        ShowOffers();
        if (list.Model.Shown.FirstOrDefault(IsWanted) is { } found)
            list.ScrollTo(found);
    }

    private void ShowOffers()
    {
        var offers = ExchangeOffer.Of(medalGroupId);
        Title = Words.Of(World, Kind.MEDAL_GROUP_NAME, medalGroupId);
        var stall = DataBaseRoot.Original.medal_group_master.GetData(medalGroupId);
        keeper.Show(ExchangeOffer.PicturesOf(offers));
        var rest = stall is { event_flag: not 0 } ? StoryWords.RestOf(World, ExchangeOffer.EndOf(stall)) : "";
        isLeaving = rest != "";
        Count = string.Join(
            "   ",
            [.. ExchangeOffer.Currencies(offers).Select(static pin => ExchangeOffer.Count(pin)), .. rest == "" ? [] : new[] { rest }]
        );
        foreach (var (i, tab) in tabs.Take(MostTabs).Index())
            tabGroup.tabButtons[i].words.Content = Words.Of(World, Kind.TAB_NAME, tab);
        list.Show(offers.Where(offer => offer.TabAmong(tabs) == tabs[tabGroup.currentIndex]), Texts.Exc.NothingHere);
    }

    private bool IsWanted(ExchangeOffer offer) => wanted == (offer.Goods.ItemType, offer.Goods.ItemId);

    private void Fill(ExchangeOffer offer, GoodsCard card) =>
        card.Show(
                UserDataRoot.Instance.ItemParameter.GetItemName(offer.Goods.ItemType, offer.Goods.ItemId),
                offer.Left is { } count ? Words.Of(World, Kind.EXC, 2, count) : "",
                isLeaving ? "" : StoryWords.RestOf(World, offer.Info.Period.To),
                offer.IsBargain ? Words.Of(World, Texts.Exc.Bargain)
                    // Their own tab says it of all.
                    : offer.Row.recommend_flg != 0 && tabs[tabGroup.currentIndex] != GoodFinds ? Words.Of(World, Kind.EXC, 5)
                    : "",
                IsWanted(offer) ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
            )
            .Contains(offer.Goods, offer.UseWords(World))
            .Costs(
                offer.IsChestFull ? Words.Of(World, Texts.Exc.ChestFull) : offer.PriceWords(World),
                offer.IsAffordable && !offer.IsChestFull
            );

    /// <summary>Whoever can pay is about to. To the others it tells more.</summary>
    private void Press(ExchangeOffer offer)
    {
        if (offer.IsChestFull)
            Run(Root.AskToClearChest(Texts.Exc.MakeChestRoom));
        else if (offer.IsAffordable)
            Run(Trade(offer));
        else
            Root.Open<ShopItemInfoDialog>(dialog => dialog.Setting(offer));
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
        {
            yield return Root.ItemGetProc(ItemParameter.TAG_EXCHANGE_TRADE);
            yield return ReviewDialog.OpenReview(Root);
            // She has it on there already, and the way back leads here.
            if (offer.Goods.ItemType == ItemCategory.Type.AVATAR_COSTUME)
            {
                yield return Root.Visit("AvatorCustomize");
                yield break;
            }
        }
        else
        {
            // The stall may have closed, or another machine has traded.
            UserDataRoot.Instance.UserData.RemoveApiRequest<GetMedalShopItemListRequest>();
            yield return Load();
        }
        list.Stay();
        ShowOffers();
        yield return Root.AwakeningTutorialProc();
    }
}
