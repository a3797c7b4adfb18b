/*
 * Builds the WorldContent that the servers run on, from the content pack, an optional asset pack
 * and the fixed tables of offers, draws and letters. Create is the way in, and the private
 * converters turn rule entries into the API's own types. Most lists are converted once, inside
 * Create, while Products converts its table anew at each call and Texts waits until a language is
 * asked for. MasterVersion comes from the module id of the assembly that holds ContentPack, so it
 * follows that assembly's build and not this one's.
 */
using Vortan.Api;
using Vortan.Content;
using Vortan.Content.News;
using Vortan.Content.Pack;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend;

/// <summary>The game's own world, as the servers need it.</summary>
public static class Orivane
{
    /// <summary>
    /// Each language is loaded at its first use, then shared by all worlds in the process. Callers
    /// that come at the same moment wait for one load, and a load that throws keeps throwing the
    /// same error until a restart.
    /// </summary>
    private static readonly Lazy<LanguageMasterData> english = new(static () => ContentPack.Texts(LanguageKind.English)),
        japanese = new(static () => ContentPack.Texts(LanguageKind.Japanese));

    /// <param name="assets">What clients show and play; without it they can only talk to the servers.</param>
    public static WorldContent Create(ContentPack pack, AssetPack? assets = null) =>
        new()
        {
            AssetVersion = AssetPack.Version,
            Bundle = assets == null ? static _ => null : assets.Open,
            Master = pack.Master,
            MasterVersion = BuildOf(typeof(ContentPack)),
            DailyOffers = [.. Offers.MorningPost.Select(Item)],
            DailyRibbons = [.. Offers.MorningRibbons.Select(Item)],
            Calendar = [.. Offers.Lanterns.Select(static day => day.Select(Item).ToList())],
            MedalGoods = Offers.StallGoods.ToDictionary(offer => offer.Key, offer => Item(offer.Value)),
            NewcomerDraws = Draws.ForNewcomers,
            Products = static () => [.. Offers.Products.Select(Product)],
            ShopBanners = Offers
                .Products.Where(static product => product.Banner > 0)
                .ToDictionary(static product => product.Id, static product => product.Banner),
            ShopNews = Offers
                .Products.Where(static product => product.ToldAfter > 0)
                .ToDictionary(static product => product.Id, static product => product.ToldAfter),
            StorePrices = Offers.StorePrices,
            Letters = [.. HarbourLetters.All.Select(LetterOf)],
            CupLetter = LetterOf(HarbourLetters.Cup) with { Page = ("/pages/cup", "/pages/cup-ja") },
            Texts = static language => (language == LanguageKind.Japanese ? japanese : english).Value,
            Information = new Bulletin(assets).File,
        };

    /// <summary>
    /// Leaves Page unset; Create adds it to the cup's letter alone, through a copy.
    /// </summary>
    private static Letter LetterOf(HarbourLetters.HarbourLetter letter) =>
        new(letter.Id, letter.MustConfirm, letter.English, letter.Japanese) { IsDaily = letter.IsDaily, FromDay = letter.FromDay };

    /// <summary>Players download the tables again only when this number differs; never 0, which means "none".</summary>
    private static int BuildOf(Type type) => type.Module.ModuleVersionId.GetHashCode() & int.MaxValue | 1;

    /// <summary>
    /// The category must fit into 16 bits: in an unchecked context the cast would wrap a larger one
    /// without an error.
    /// </summary>
    private static Item Item(Goods goods) => new((short)goods.Category, goods.Id, goods.Count);

    /// <summary>
    /// The first match decides in both chains below, so their order matters: a monthly product with
    /// a usual price is sold as Monthly, not Reduced. DisplayOrder is the negated id, so product 12
    /// gets -12 and higher ids get lower numbers; ids must stay within the range of a short.
    /// </summary>
    private static ShopProduct Product(Product product) =>
        new()
        {
            ShopItemId = product.Id,
            ProductNameId = product.Id,
            ProductNum = product.Prisms,
            Icon = $"shop_{product.Id}",
            DisplayOrder = (short)-product.Id,
            ProductPrice = product.Price,
            JpnIosProductId = product.StoreId,
            JpnAndroidProductId = product.StoreId,
            OtherIosProductId = product.StoreId,
            OtherAndroidProductId = product.StoreId,
            JpnIosUndiscountProductId = product.UsualStoreId,
            JpnAndroidUndiscountProductId = product.UsualStoreId,
            OtherIosUndiscountProductId = product.UsualStoreId,
            OtherAndroidUndiscountProductId = product.UsualStoreId,
            // Of the three kinds of store goods: passes, first class, and everything else.
            ShopItemCategory =
                product.Pass > 0 ? 1
                : product.IsVoyage ? 2
                : 0,
            ResetMode = product.IsMonthly ? 1 : 0,
            SaleId =
                product.IsMonthly ? ProductSale.Monthly
                : product.IsForBeginners ? ProductSale.ForBeginners
                : product.UsualPrice > 0 ? ProductSale.Reduced
                : ProductSale.None,
            PurchasableCount = product.Times,
            ProductVipId = product.Pass,
            MissionplanPremiumType = product.IsVoyage ? 1 : 0,
            BonusItemList = [.. product.Extras.Select(Item)],
        };
}
