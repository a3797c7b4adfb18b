using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Missions;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Net;
using Vortan.Rules;
using PurchaseResult = Vortan.Game.Shop.IAPManager2.PurchaseResult;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Shop;

/// <summary>Prisms, packs and passes. Players pay with their pocket money, never with real money.</summary>
public sealed class Shop(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    private const int VoyageClass = 1,
        Cancelled = 1001,
        LateDelivery = 9007,
        SoldOut = 0;

    private List<ShopProduct> products = [];
    private Func<ShopProduct, bool>? wanted;

    /// <summary>What an announcement has told of: the player came to buy it.</summary>
    private int promoted;

    private ShopProduct? best;

    public required ThingList<ShopProduct> list { get; init; }
    public required Shopkeeper keeper { get; init; }
    public required GoodsCard bestCard { get; init; }

    /// <summary>Gifts of passes that wait for the player.</summary>
    public required Badge passGifts { get; init; }

    private IAPManager2 Store => field ??= new(World);

    [Screen("Shop")]
    private static SceneObject View(UiKit ui)
    {
        Shop page = null!;
        void Choose(ShopProduct product) => page.Run(page.Buy(product));
        var (keeper, list) = (
            Shopkeeper.Make(ui, Shopkeeper.Brill),
            ui.Goods<ShopProduct>((product, card) => page.Fill(product, card), Choose)
        );
        var best = GoodsCard.MakeLarge(ui, card => page.Fill(page.best!, card));
        best.SetOnBuyEvent(_ => Choose(page.best!));
        best.SetOnButtonPressEvent(_ => Choose(page.best!));
        ButtonExpansion Way(TextId words, Action go)
        {
            var button = ui.Button(words, ButtonLook.Light, 324, 92);
            button.onClick += go;
            return button;
        }
        var passes = Way(Texts.Shp.Passes, () => page.Root.Open<VipRewardReceive>());
        var ways = ui.Row(
            26,
            passes,
            Way(Texts.Com.PinStall, () => page.Root.Open<ExchangeShopTop>()),
            Way(Texts.Shp.History, () => page.Root.Open<ShopHistoryDialog>())
        );
        ButtonExpansion Law(int titleId, Action open)
        {
            var button = ui.Button(ui.Of(Kind.COM, titleId), ButtonLook.Light, 499, 84);
            button.onClick += open;
            return button;
        }
        var laws = ui.Row(
            26,
            Law(6022, static () => WebViewPopup.OpenCommercialTransaction()),
            Law(6023, static () => WebViewPopup.OpenFundSettlement())
        );
        return ui.Stall(
            Texts.Com.Shop,
            keeper,
            frame =>
                page = new Shop(frame)
                {
                    list = list,
                    keeper = keeper,
                    bestCard = best,
                    passGifts = ui.CountBadge(passes.Owner),
                },
            best,
            list,
            ways,
            laws
        );
    }

    /// <summary>Begins with the product that brings this pass.</summary>
    public void FocusVipItemOnSetup(int vipId) => wanted = product => product.ProductVipId == vipId;

    /// <summary>Begins with the better class of the voyage under way.</summary>
    public void FocusVoyage() => wanted = IsVoyageClass;

    void IBannerTarget.Setting(string[] place)
    {
        if (place is [var product, ..] && int.TryParse(product, out promoted))
            wanted = known => known.ShopItemId == promoted;
    }

    private static bool IsVoyageClass(ShopProduct product) => product.MissionplanPremiumType == VoyageClass;

    protected override IEnumerator Load()
    {
        yield return Store.LoadPrices();
        var found = new List<ShopProduct>();
        yield return ClientRequest.Instance.GetShopItemList(answer =>
        {
            Store.Age = answer.Age;
            found.AddRange(
                answer.ShopItemList.Where(static product =>
                    product is { RemainingCount: not SoldOut, UnlockStatus: not (byte)TypeInfoUnlockStatus.Hidden }
                )
            );
            Root.SetReturnPageOnShopMaintenance("");
        });
        if (found.Count > 0)
            products =
            [
                .. found
                    .OrderByDescending(static product => product.DisplayOrder)
                    .ThenByDescending(static product => product.StartDate)
                    .ThenByDescending(static product => product.ShopItemId),
            ];
        yield return Store.LoadPebbles();
    }

    protected override void Show()
    {
        Count = Words.Of(World, Texts.Shp.PebblesLeft, Numbers.Grouped(Store.Pebbles));
        passGifts.SetNumber(VipRewardData.CountReceivable());
        // Nobody should pay for a voyage that is nearly over.
        var onSale = products.Where(static product => !IsVoyageClass(product) || Voyage.IsFirstClassOnSale).ToList();
        best = onSale.Find(product => wanted?.Invoke(product) == true) ?? onSale.MaxBy(WorthOf);
        wanted = null;
        bestCard.Owner.Active = best != null;
        if (best != null)
            bestCard.UpdateItem(0);
        Arrange();
        list.Show(onSale.Where(product => product != best), Texts.Exc.NothingHere);
        keeper.Show(onSale.SelectMany(ContentsOf).Select(static thing => PictureBundles.Icon(thing.ItemType, thing.ItemId)).Distinct());
    }

    /// <summary>What is made for this player, and then what costs less than usual.</summary>
    private int WorthOf(ShopProduct product) =>
        ProductCondition.Of(World, product) != null ? -1
        : product.SaleId == ProductSale.ForBeginners ? 100
        : Store.DiscountOf(product)?.CutPercent ?? 0;

    public IReadOnlyList<ShopProduct> Products => products;

    /// <summary>Where it lies now.</summary>
    public GoodsCard CardOf(ShopProduct product) => product == best ? bestCard : (GoodsCard)list.CellOf(product);

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // Whoever is here has seen what is on sale.
            var sale = UserDataRoot.Instance.localSaveData.rectangleBanner;
            if (!sale.IsSaleChecked)
            {
                sale.SetIsSaleChecked(true);
                PlayerEvents.Current.Raise(new FooterStale());
                yield return sale.SaveProc();
            }
            yield return Store.DeliverOpenOrders(Arrived);
            var offer = products.Find(product => product.ShopItemId == promoted);
            var isGone = promoted != 0 && offer == null;
            promoted = 0;
            if (offer != null)
                yield return Buy(offer);
            else if (isGone)
                yield return Root.Notice(Words.Of(World, Texts.Shp.OfferOver));
            else
                yield return TutorialFunction.OpenTutorialDialogOnce(Step.SHOP, TutorialFunction.eTutorialCategory.Shop);
        }

        IEnumerator Arrived(string product) =>
            Tell(products.Find(known => known.JpnAndroidProductId.ToString() == product), Words.Of(World, Kind.SHP, LateDelivery));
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

    private void Fill(ShopProduct product, GoodsCard card)
    {
        var (condition, things) = (ProductCondition.Of(World, product), ContentsOf(product));
        card.Show(
                Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId),
                product.RemainingCount > 0 ? Words.Of(World, Kind.SHP, 103, product.RemainingCount) : "",
                StoryWords.RestOf(World, product.EndDate),
                condition == null ? MarkOf(product) : "",
                condition == null ? Surfaces.Cell.Normal : Surfaces.Cell.Locked
            )
            .Costs(
                condition?.Words ?? Words.Of(World, Texts.Shp.Pebbles, Numbers.Grouped(product.ProductPrice)),
                product.ProductPrice <= Store.Pebbles
            );
        // A heap of prisms says more than one with a number, and a pass is what it is called.
        if (things.Count > 1)
            card.Contains(things);
        else
            card.Contains(
                PictureBundles.Large(product.Icon.ToString()),
                things is [var only] ? Numbers.Grouped(only.Count) : "",
                things.Count == 0 ? Words.Of(World, Kind.SHOP_ITEM_DETAIL, product.ProductNameId) : ""
            );
    }

    private string MarkOf(ShopProduct product) =>
        Store.DiscountOf(product) is { } discount ? Words.Of(World, Kind.SHP, 110, discount.CutPercent)
        : product.SaleId == ProductSale.ForBeginners ? Words.Of(World, Texts.Shp.ForBeginners)
        : product.UnlockStatus == (byte)TypeInfoUnlockStatus.Unlocked ? Words.Of(World, Texts.Shp.NowOpen)
        : "";

    private IEnumerator Buy(ShopProduct product)
    {
        var isWilling = false;
        yield return Root.Ask<ShopPurchaseConfirmationDialog>(
            dialog => dialog.Setting(product, Store.Pebbles, Store.DiscountOf(product)),
            dialog => isWilling = dialog.IsYes
        );
        if (!isWilling)
            yield break;
        var result = PurchaseResult.Failed;
        yield return Store.PurchaseShopItem(product, end => result = end);
        if (result == PurchaseResult.StillNotRegisterBirthday)
        {
            var isKnown = false;
            yield return AskBirthday(() => isKnown = true);
            result = PurchaseResult.UserCancel;
            if (isKnown)
                yield return Store.PurchaseShopItem(product, end => result = end);
        }
        if (result == PurchaseResult.Purchased)
        {
            var thanks = Words.Of(World, Kind.SHP, 1000, Words.Of(World, Kind.SHOP_ITEM_NAME, product.ProductNameId));
            yield return Tell(product, thanks);
        }
        else if (result == PurchaseResult.UserCancel)
            yield return Root.Notice(Words.Of(World, Kind.SHP, Cancelled));
        else if (Store.IsIncompletePurchase())
            yield return Root.Notice(Words.Of(World, Texts.Shp.OnItsWay));
    }

    /// <summary>What came, and the shelves as they are now.</summary>
    /// <param name="product">Null when it has left the shop meanwhile.</param>
    private IEnumerator Tell(ShopProduct? product, string words)
    {
        IReadOnlyList<ItemParamData> things = product == null ? [] : ContentsOf(product);
        if (product != null && IsVoyageClass(product))
            yield return Voyage.TellFirstClass(Root, words);
        else if (product is { ProductVipId: > 0 })
            yield return Root.Ask<PassBoughtDialog>(dialog => dialog.Setting(product, words));
        else if (product == null)
            yield return Root.Notice(words);
        else
            yield return Root.Ask<DialogItemAcquisitionDialog>(dialog =>
                dialog.SetUniquItem(things, words, Words.Of(World, Texts.Hom.ForYou), isGift: true)
            );
        yield return Root.ItemGetProc(ItemParameter.TAG_SHOP_PURCHASE, isShown: true);
        yield return Load();
        list.Stay();
        Show();
        // Its first gift waits there already.
        if (product is not { ProductVipId: > 0 })
            yield break;
        // Whoever came from something that he was about to pay for wants to go back there.
        if (piledSceneIndex >= 0)
            yield return Root.Over<VipRewardReceive>(onFinish: Show);
        else
            Root.Open<VipRewardReceive>();
    }

    /// <summary>Asks until the player is sure, or leaves.</summary>
    private IEnumerator AskBirthday(Action onKnown)
    {
        while (true)
        {
            DateOnly? day = null;
            var isGiven = false;
            yield return Root.Ask<ShopAgeVerificationDialog>(onClose: dialog => (isGiven, day) = (dialog.IsGiven, dialog.Birthday));
            if (!isGiven)
                yield break;
            if (day is not { } born)
            {
                yield return Root.Notice(Words.Of(World, Kind.SHP, 3007));
                continue;
            }
            var sure = Root.Confirm($"{Words.Of(World, Kind.SHP, 3006)}\n\n{born:yyyy-MM-dd}");
            yield return sure;
            if (!sure.IsYes)
                continue;
            yield return ClientRequest.Instance.RegisterBirthday(
                new RegisterBirthdayRequest(0, 0, born.Year * 10_000 + born.Month * 100 + born.Day),
                _ =>
                {
                    Store.UpdateAge(born);
                    onKnown();
                }
            );
            yield break;
        }
    }
}
