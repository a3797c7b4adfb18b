/*
 * Lists the store's products with their prices, limits and marks, and carries a purchase from the
 * tap on a card to the refreshed list. Load asks the store and keeps its answer in
 * purchaseShopItemResult, Show draws from the store's products, and DoneStart either leaves the
 * page or settles a purchase left incomplete. Buy and that settling both end in Reload, which goes
 * through Load and Show again, so the cards follow the store's new state. Any result but
 * Succeeded, at the start or on a reload, means that the page is left.
 */
using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Vortan.Game.Stories;
using ShopInitializeResult = Vortan.Game.Shop.IAPManager2.ShopInitializeResult;

namespace Vortan.Game.Shop;

/// <summary>Prisms, packs and passes. The store takes pebbles, which never cost real money.</summary>
public sealed class Shop(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Exactly zero is sold out. A negative count passes the filter in Show, and LimitOf writes
    /// nothing for it.
    /// </summary>
    private const int SoldOut = 0;

    /// <summary>
    /// Starts as Failed, so a first load whose callback never runs counts as a failure and the page
    /// is left.
    /// </summary>
    private ShopInitializeResult purchaseShopItemResult = ShopInitializeResult.Failed;
    /// <summary>
    /// The pass to scroll to, or -1 for none. Show uses it once and clears it, so the reload after
    /// a purchase does not jump back there.
    /// </summary>
    private int focusVipItemId = -1;

    public required ThingList<ShopProduct> list { get; init; }
    public required Shopkeeper keeper { get; init; }
    public required Text vipButtonText { get; init; }

    /// <summary>Number of gifts of passes that can be collected.</summary>
    public required Badge vipBadge { get; init; }

    /// <summary>
    /// Made on first use, because an initializer cannot reach World. Loading, the cards and the
    /// purchase share this one instance and so the same products.
    /// </summary>
    private IAPManager2 Store => field ??= new(World);

    [Screen("Shop")]
    private static SceneObject View(UiKit ui)
    {
        // Set only when the stall runs the create function below. The callbacks capture the
        // variable and not its value, so they work once the page exists, but none may run while
        // the view is still being built.
        Shop page = null!;
        var (keeper, list) = (
            Shopkeeper.Make(ui, Shopkeeper.Brill),
            ui.Goods<ShopProduct>((product, card) => page.Fill(product, card), product => page.Run(page.Buy(product)))
        );
        var passes = ui.Button("", out var passWords, ButtonLook.Light, 324, 92);
        passes.onClick += () => page.OnVipButtonPressed();
        // Enter neither buys nor leaves unasked.
        passes.Owner.Add(new LastFocus());
        ButtonExpansion Way(Phrase words, int width, Action go)
        {
            var button = ui.Button(words, ButtonLook.Light, width, 92);
            button.onClick += go;
            button.Owner.Add(new LastFocus());
            return button;
        }
        return ui.Stall(
            Texts.Com.Shop,
            keeper,
            frame =>
                page = new Shop(frame)
                {
                    list = list,
                    keeper = keeper,
                    vipButtonText = passWords,
                    vipBadge = ui.CountBadge(passes.Owner),
                },
            list,
            ui.Row(
                26,
                passes,
                Way(Texts.Com.PinStall, 324, () => page.Root.Open<ExchangeShopTop>(static stalls => stalls.ReturnToOpener())),
                Way(Texts.Shp.History, 324, () => page.Root.Open<ShopHistoryDialog>())
            ),
            ui.Row(
                26,
                Way(Texts.Com.AboutShop, 499, static () => WebViewPopup.OpenCommercialTransaction()),
                Way(Texts.Com.AboutPrisms, 499, static () => WebViewPopup.OpenFundSettlement())
            )
        );
    }

    /// <summary>Opens the list at the product that brings this pass.</summary>
    public void FocusVipItemOnSetup(int vipId) => focusVipItemId = vipId;

    protected override IEnumerator Load()
    {
        // Waits for the store, because the check below reads what this callback has stored. Passes
        // are fetched only when the store has opened.
        yield return Store.ShopInitialize(end => purchaseShopItemResult = end);
        Root.SetReturnPageOnShopMaintenance("");
        if (purchaseShopItemResult == ShopInitializeResult.Succeeded)
            yield return VipRewardData.Fetch();
    }

    protected override void Show()
    {
        ShowContents(purchaseShopItemResult == ShopInitializeResult.Succeeded);
        // Equal DisplayOrder falls back to the later start, then to the higher id: of two products
        // with the same order and start, id 12 stands before id 9.
        var products = Store
            .Products.Where(static product =>
                product is { RemainingCount: not SoldOut, UnlockStatus: not (byte)TypeInfoUnlockStatus.Hidden }
            )
            .OrderByDescending(static product => product.DisplayOrder)
            .ThenByDescending(static product => product.StartDate)
            .ThenByDescending(static product => product.ShopItemId)
            .ToArray();
        list.Show(products, Texts.Exc.NothingHere);
        // Looks only among the products just listed, so a pass that is sold out or hidden leaves
        // the list where it is.
        if (focusVipItemId >= 0 && Array.Find(products, product => product.ProductVipId == focusVipItemId) is { } wanted)
            list.ScrollTo(wanted);
        focusVipItemId = -1;
        var passes = VipRewardData.All;
        vipButtonText.Content = Words.Of(World, passes.Any(static pass => pass.IsRunning) ? Texts.Shp.YourPasses : Texts.Shp.ShowPasses);
        vipBadge.SetNumber(VipRewardData.CountReceivable());
        // The keeper has four places and takes the first pictures in list order. Distinct comes
        // before that cut, so three products that lead with the same picture fill one place
        // instead of three.
        keeper.Show(products.SelectMany(ContentsOf).Select(static thing => PictureBundles.Icon(thing.ItemType, thing.ItemId)).Distinct());
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (purchaseShopItemResult == ShopInitializeResult.Succeeded)
            Run(Steps());
        else
            Leave();

        IEnumerator Steps()
        {
            // Now the player has seen what is on sale.
            var sale = Saved.rectangleBanner;
            if (!sale.IsSaleChecked)
            {
                // The mark is set before the event is raised, so whoever listens already finds the
                // sale as seen; saving comes last.
                sale.SetIsSaleChecked(true);
                PlayerEvents.Current.Raise(new FooterStale());
                yield return sale.SaveProc();
            }
            if (Store.IsIncompletePurchase())
            {
                // The page is loaded anew afterwards, since a purchase finished here can change
                // what is left to buy.
                yield return Store.ResumeIncompletePurchase();
                yield return Reload();
            }
        }
    }

    /// <summary>Without products there is nothing to do here.</summary>
    private void Leave()
    {
        // With an index of zero or more only this scene is closed; below zero the player is sent
        // home.
        if (piledSceneIndex >= 0)
            // Also while the page is still opening.
            Root.CloseScene(closeTargetScene: this);
        else
            Root.GoHome();
    }

    /// <summary>
    /// Repeats Load and Show without opening the page anew. The store can fail this time too, so
    /// the result is checked before anything is drawn.
    /// </summary>
    private IEnumerator Reload()
    {
        yield return Load();
        if (purchaseShopItemResult != ShopInitializeResult.Succeeded)
        {
            Leave();
            yield break;
        }
        list.Stay();
        Show();
    }

    /// <summary>All that a purchase gives at once; passes bring theirs day by day.</summary>
    internal static IReadOnlyList<ItemParamData> ContentsOf(ShopProduct product) =>
        [
            .. product.ProductNum > 0 ? [new(ItemCategory.Type.STONE, 0, product.ProductNum)] : Array.Empty<ItemParamData>(),
            .. product.BonusItemList.Select(static item => new ItemParamData(
                (ItemCategory.Type)item.CategoryId,
                item.ItemId,
                item.ItemCount
            )),
        ];

    /// <summary>
    /// A condition means that the product is locked: the card then loses its mark, its old price
    /// and its sale look, and shows the condition instead.
    /// </summary>
    private void Fill(ShopProduct product, GoodsCard card)
    {
        var (condition, things, price) = (ProductCondition.Of(World, product), ContentsOf(product), Store.PriceOf(product));
        // Both are unix times on the same scale. The rest is shown from the start itself up to,
        // but not at, the end.
        var (now, end) = (TimeFunction.NowUnixTime, ProductCondition.EndOf(product));
        card.Show(
                Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId),
                LimitOf(product),
                product.StartDate <= now && now < end ? StoryWords.RestOf(World, end) : "",
                condition == null ? MarkOf(product, price) : "",
                condition == null ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
            )
            .Costs(
                condition == null && price.Before is { } before ? Words.Of(World, Texts.Shp.PriceBefore, price.Label, before) : price.Label
            );
        if (condition == null && product.SaleId > ProductSale.None)
            card.OnSale(product.SaleId == ProductSale.ForBeginners);
        // Several things show themselves. A pass or a locked product needs words.
        if (condition == null && things.Count > 1)
            card.Contains(things);
        else
            card.Contains(
                PictureBundles.Large(product.Icon.ToString()),
                things is [var only] ? Numbers.Grouped(only.Count) : "",
                condition?.Short ?? (things.Count == 0 ? Words.Of(World, Kind.SHOP_ITEM_DETAIL, product.ProductNameId) : "")
            );
        condition?.Show(card.need);
    }

    /// <summary>
    /// The first matching case wins, so a monthly or one-time sale states its rule even when
    /// RemainingCount is above zero. Without such a sale, 3 left is shown as 3.
    /// </summary>
    private string LimitOf(ShopProduct product) =>
        product switch
        {
            { SaleId: ProductSale.Monthly } => Words.Of(World, Texts.Shp.OnceAMonth),
            { SaleId: ProductSale.Once } => Words.Of(World, Texts.Shp.OnlyDuring, 1),
            { RemainingCount: > 0 } => Words.Of(World, Texts.Shp.NumberLeft, product.RemainingCount),
            _ => "",
        };

    /// <summary>
    /// Puts up to three marks in a fixed order and drops the empty ones. A general sale with status
    /// None and 20 percent off gets two marks with one dot between them. An unlocked product says
    /// that it is open and leaves out the general sale mark, but keeps the one for beginners.
    /// </summary>
    private string MarkOf(ShopProduct product, IAPManager2.Price price)
    {
        string[] marks =
        [
            product.UnlockStatus == (byte)TypeInfoUnlockStatus.Unlocked ? Words.Of(World, Texts.Shp.NowOpen) : "",
            product.SaleId == ProductSale.ForBeginners ? Words.Of(World, Texts.Shp.ForBeginners)
            : product.SaleId > 0 && product.UnlockStatus == (byte)TypeInfoUnlockStatus.None ? Words.Of(World, Texts.Shp.Sale)
            : "",
            price.CutPercent is { } percent ? Words.Of(World, Texts.Shp.PercentOff, percent) : "",
        ];
        return string.Join(" · ", marks.Where(static mark => mark != ""));
    }

    private IEnumerator Buy(ShopProduct product)
    {
        // Set only by the callback of Purchase, so a purchase that ends without it stops below and
        // leaves the page as it was.
        var isPurchased = false;
        yield return Root.Purchase(Store, product, () => isPurchased = true);
        if (!isPurchased)
            yield break;
        yield return Root.ItemGetProc(ItemParameter.TAG_SHOP_PURCHASE, isShown: true);
        // Fetched after the purchase and before Voyage speaks, so that the status is not the one
        // from before buying. The list is reloaded last, when the messages are done.
        yield return Server.GetNotificationStatus();
        if (product.MissionplanPremiumType == Voyage.PremiumProduct)
            yield return Voyage.TellFirstClass(Root, Store.ThanksFor(product));
        else
            yield return Voyage.TellWaitingGifts(Root);
        yield return Reload();
    }

    /// <summary>
    /// Decides by the passes already fetched in Load and asks the server nothing.
    /// </summary>
    private void OnVipButtonPressed()
    {
        if (VipRewardData.All.Count == 0)
            Run(Root.Notice(Texts.Shp.NoPasses));
        else
            Root.Open<VipRewardReceive>(static passes => passes.ReturnToOpener());
    }
}
