/*
 * Shows one stall where the player trades pins for goods, as a page with tabs, a banner for events
 * and a list of cards. Setting picks the stall, then Load asks the server for the offers and works
 * out tabs and banner, and ShowOffers fills the list from medalGroupId, tabs and the selected tab.
 * A press on a card's button runs Trade, which asks for a count, sends the request, tells the
 * result through Tell and fills the list again.
 */
using Vortan.Api;
using Vortan.Assets.Holders;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Menus;

namespace Vortan.Game.Shop;

/// <summary>A stall that gives things for pins.</summary>
public sealed class ExchangeShop(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// MostTabs equals the number of blank labels given to TabGroup in View, so raising it needs
    /// more buttons there too. ReviewedFighter is compared with the item id of shards only.
    /// </summary>
    private const int MostTabs = 3,
        ExchangeOver = (short)Status.ExchangeOver,
        BannerHeight = 190,
        ReviewedFighter = 15;

    private int medalGroupId = 2;
    /// <summary>
    /// Tab ids in the order of the buttons: the button at index i stands for tabs[i]. Empty only
    /// until Load has run, since TabsOf gives at least one id, and ShowOffers indexes into it.
    /// </summary>
    private int[] tabs = [];

    public required Shopkeeper keeper { get; init; }

    /// <summary>The picture of an event, with its end.</summary>
    public required ArtView eventCreativeImage { get; init; }
    public required Text eventDateText { get; init; }
    public required TabButtonGroup tabGroup { get; init; }
    public required ExchangeMedalCount[] medalCountList { get; init; }
    public required ThingList<ExchangeOffer> list { get; init; }

    /// <summary>
    /// Looked up anew on each use, so it follows medalGroupId; null if the table has no such row.
    /// </summary>
    private medal_group_master.Data? Group => Master.medal_group_master.GetData(medalGroupId);

    public void Setting(int medalGroupId)
    {
        this.medalGroupId = medalGroupId;
        ReturnToOpener();
    }

    [Screen("ExchangeShop")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned only when the frame callback below runs. The card lambdas capture the variable,
        // not its value, so they may be built first but must not be called before that.
        ExchangeShop page = null!;
        var keeper = Shopkeeper.Make(ui, Shopkeeper.Okka);
        var (pinRow, pins) = ExchangeMedalCount.Row(ui);
        var tabs = ui.TabGroup(1024, 84, "", "", "");
        var (banner, date) = (ui.Art(1024, BannerHeight, 40), ui.Label("", Style.BannerNote, Tint.Gold, 960));
        UiKit.At(date, .5f, 0, 0, 36).Owner.SetParent(banner.Owner);
        var list = ui.Goods<ExchangeOffer>(
            (offer, card) => page.Fill(offer, card),
            offer => page.Run(page.Trade(offer)),
            offer => page.Root.OpenItem(offer.Goods.ItemType, offer.Goods.ItemId)
        );
        return ui.Stall(
            "",
            keeper,
            frame =>
            {
                page = new ExchangeShop(frame)
                {
                    medalCountList = pins,
                    keeper = keeper,
                    eventCreativeImage = banner,
                    eventDateText = date,
                    tabGroup = tabs,
                    list = list,
                };
                page.StandBelowTitle(pinRow);
                return page;
            },
            banner,
            tabs,
            list
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The new index is ignored here because ShowOffers reads currentIndex itself.
        tabGroup.SetOnTabChangeEvent(_ => ShowOffers());
    }

    protected override IEnumerator Load()
    {
        yield return Server.GetMedalShopItemList();
        tabs = ExchangeOffer.TabsOf(Group);
        // Takes button indexes, not tab ids: tabs [4, 7] give [0, 1], and five tabs give [0, 1,
        // 2].
        tabGroup.SetupActiveTabButton([.. Enumerable.Range(0, Math.Min(MostTabs, tabs.Length))]);
        tabGroup.SetVisible(tabs.Length > 1);
        // The index can be left from an earlier load with more tabs. With two tabs now, an index
        // of 2 would run past the end of the array in ShowOffers.
        if (tabGroup.currentIndex >= tabs.Length)
            tabGroup.Setup(0);
        // The pattern is false for a missing row too, so Group is not null inside the block below.
        var isEvent = Group is { event_flag: not 0 };
        eventCreativeImage.Owner.Active = isEvent;
        if (isEvent)
        {
            eventCreativeImage.Show(MedalShopHolder.GetAssetList(Group!.creative_id));
            eventDateText.Content = GeneralFunction.Until(
                World,
                TimeFunction.GetUnixDateDateTime(Group.end_date, isJSTString: true),
                TimeFunction.GetString(Group.end_date, isJSTString: true)
            );
        }
        Arrange();
    }

    protected override void Show() => ShowOffers();

    private void ShowOffers()
    {
        var offers = ExchangeOffer.Of(medalGroupId);
        Title = Words.Of(World, Kind.MEDAL_GROUP_NAME, medalGroupId);
        keeper.Show(ExchangeOffer.PicturesOf(offers));
        // Without the flag the array is empty and the loop below hides every counter. Currencies
        // beyond the number of counters are not shown.
        ItemParamData[] pins = Group is { change_item_flag: 1 } ? [.. ExchangeOffer.Currencies(offers)] : [];
        foreach (var (i, count) in medalCountList.Index())
        {
            count.Owner.Active = i < pins.Length;
            if (i < pins.Length)
                count.Setup(pins[i].ItemType, pins[i].ItemId);
        }
        foreach (var (i, tab) in tabs.Take(MostTabs).Index())
            tabGroup.tabButtons[i].words.Content = Words.Of(World, Kind.TAB_NAME, tab);
        // TabAmong returns an element of tabs, so each offer belongs to one tab. With tabs [1, 99]
        // an offer of tab 7 lands in 99; with [1, 2] it lands in 1.
        list.Show(offers.Where(offer => offer.TabAmong(tabs) == tabs[tabGroup.currentIndex]), Texts.Exc.NothingHere);
    }

    private void Fill(ExchangeOffer offer, GoodsCard card)
    {
        // Lack of room is named before lack of pins, and an empty text means that the trade is
        // allowed. The price is marked as short by its own test below, so that also shows when the
        // refusal is about room.
        var refusal =
            offer.IsOverLimit ? Words.Of(World, Texts.Exc.NoRoom)
            : offer.IsAffordable ? ""
            : Words.Of(World, Texts.Exc.NotEnough, Things.GetItemName(offer.Price.ItemType, offer.Price.ItemId));
        card.Show(offer.NameWords(World), offer.LeftWords(World), offer.RestWords(World), offer.MarkWords(World))
            .Contains(offer.Goods, refusal)
            .Costs(
                offer.Row.undiscounted_price > 0
                    ? Words.Of(
                        World,
                        Texts.Exc.NumberForLess,
                        Numbers.Grouped(offer.Price.Count),
                        Numbers.Grouped(offer.Row.undiscounted_price)
                    )
                    : Numbers.Grouped(offer.Price.Count),
                isEnabled: refusal == "",
                isShort: !offer.IsAffordable,
                PictureBundles.Icon(offer.Price.ItemType, offer.Price.ItemId)
            );
    }

    private IEnumerator Trade(ExchangeOffer offer)
    {
        // Stays 0 if the dialog is cancelled, and then nothing is sent.
        var count = 0;
        yield return Root.Ask<ExchangeShopConfirmationDialog>(dialog => dialog.Setting(offer), dialog => count = dialog.Count);
        if (count == 0)
            yield break;
        var (isDone, isDateOver, boards) = (false, false, 0);
        // The last callback notes whether the offer has ended and returns false for that status
        // alone, true for others. At most one of the two flags leads to a branch below; if neither
        // is set, the list is just shown again.
        yield return Server.TradeMedalItem(
            new TradeMedalItemRequest(0, offer.Info.MedalShopItemId, offer.Row.sale_id, count, TimeFunction.NowUnixTime),
            _ => isDone = true,
            answer => !(isDateOver = answer.ResultStatus == ExchangeOver)
        );
        if (isDateOver)
        {
            yield return Root.Notice(Texts.Exc.OfferEnded);
            // Load sends this same request again, so its record is removed first. Load also sets
            // up tabs and banner anew, but only ShowOffers below refills the list.
            Player.RemoveApiRequest<GetMedalShopItemListRequest>();
            yield return Load();
        }
        else if (isDone)
            yield return Tell(offer, count, fighter => boards = fighter);
        list.Stay();
        ShowOffers();
        // boards is still 0 here unless Tell has reported a number through its callback.
        yield return Root.AwakeningTutorialProc(boards);
    }

    private IEnumerator Tell(ExchangeOffer offer, int count, Action<int> onBoards)
    {
        var (names, goods, price) = (Things, offer.Goods, offer.Price);
        if (goods.ItemType == ItemCategory.Type.DISPATCH)
            yield return Server.GetDispatchInfo(isForce: true, isRecommendable: true);
        // Price and goods are those of one trade, hence the products: 3 trades of 10 things for 50
        // pins read as 150 pins and 30 things.
        yield return Root.Notice(
            Texts.Exc.Traded,
            names.GetItemName(price.ItemType, price.ItemId),
            Numbers.Grouped(price.Count * count),
            names.GetItemName(goods.ItemType, goods.ItemId),
            Numbers.Grouped(goods.Count * count)
        );
        yield return Root.ItemGetProc(ItemParameter.TAG_EXCHANGE_TRADE, isShown: true, onBoards: onBoards);
        if (goods is { ItemType: ItemCategory.Type.SHARD, ItemId: ReviewedFighter })
            yield return ReviewDialog.OpenReview(Root);
    }
}
