/*
 * Answers the commands of the store, from the product list through the check and the receipt to
 * the history, and those of the exchange where items are paid for with other items. RuleBook finds
 * the Answer methods by reflection and keys them by request type, so they need no caller here, and
 * a second one for the same request would break its table. List, check and offers share LeftOf and
 * EndOf, so they agree on what can be had. The purchase log is shared state: it feeds the history,
 * the monthly limit and the count of limited products. Exchanges are counted apart, in Traded and
 * BargainDay.
 */
using Vortan.Api;
using Vortan.Rules.Master;
using GameDay = Vortan.Rules.GameDay;
using ProductKey = Vortan.Rules.ProductKey;
using ProductSale = Vortan.Rules.ProductSale;
using PurchaseLimit = Vortan.Rules.PurchaseLimit;

namespace Vortan.Backend.Rules;

/// <summary>Prisms, packs and passes from the store, and items for pins.</summary>
internal static class ShopRules
{
    /// <summary>
    /// Endless replaces the null of LeftOf in answers, and AgeUnknown stands for an age without a
    /// birthday.
    /// </summary>
    private const int AgeUnknown = -1,
        NoBanner = -1,
        Endless = -1,
        ShownOnceOpen = 0,
        CountsForEver = 0,
        MostLogged = 1000;

    /// <summary>How long newcomers can buy products for beginners.</summary>
    private const long BeginnersTime = 7 * 24 * 3_600_000L;

    /// <summary>The end of a Voyage, in which first class is no longer sold.</summary>
    private const long LastHours = 8 * 3_600_000L;

    /// <summary>
    /// Lists every product that has something left, whatever page is asked for; the page number is
    /// only sent back. Locked and hidden products are listed too, with their status.
    /// </summary>
    private static void Answer(GetShopItemListRequest request, GetShopItemListResponse answer, Turn turn)
    {
        foreach (var product in turn.Game.Content.Products())
        {
            var left = turn.LeftOf(product);
            product.RemainingCount = left ?? Endless;
            (product.UnlockStatus, product.EndDate) = ((byte)turn.UnlockOf(product), turn.EndOf(product));
            // Null, which means any number, also passes this test; only an exact 0 drops the
            // product.
            if (left is not 0)
                answer.ShopItemList.Add(product);
        }
        (answer.CurrentPage, answer.Age) = (request.Page, (short)AgeOf(turn));
    }

    /// <summary>What is made for newcomers, and how long they can still have it.</summary>
    public static List<LimitedShopItem> OffersForBeginners(this Turn turn) =>
        [
            .. turn
                .Game.Content.Products()
                .Where(product => product.SaleId == ProductSale.ForBeginners && turn.LeftOf(product) is not 0)
                .Select(turn.AnnouncementOf),
        ];

    /// <summary>What the first victory on a stage puts into the shop, or what players hear of then.</summary>
    public static List<LimitedShopItem> OffersOpenedBy(this Turn turn, int stage) =>
        [
            .. turn
                .Game.Content.Products()
                .Where(product =>
                    (
                        turn.Master.shop_open_trigger.GetData(product.ShopItemId) is { condition_id: (int)ProductKey.Stage } key
                            ? key.condition_param1
                            : turn.Game.Content.ShopNews.GetValueOrDefault(product.ShopItemId)
                    ) == stage
                    && turn.LeftOf(product) is not 0
                )
                .Select(turn.AnnouncementOf),
        ];

    /// <summary>
    /// A product without a banner is still announced, with -1 in its place.
    /// </summary>
    private static LimitedShopItem AnnouncementOf(this Turn turn, ShopProduct product) =>
        new(turn.Game.Content.ShopBanners.GetValueOrDefault(product.ShopItemId, NoBanner), turn.EndOf(product));

    /// <summary>Can be set only once: changing it would change the monthly limit. A client whose answer got lost sends the same again.</summary>
    private static void Answer(RegisterBirthdayRequest request, RegisterBirthdayResponse answer, Turn turn)
    {
        Refusal.Unless(turn.Player.Purchases.Birthday == 0 || turn.Player.Purchases.Birthday == request.Birthday, Status.AlreadyExists);
        // The birthday is a number such as 19990415, read as year, month and day. 19990230 is
        // refused because there is no such day, and so is a day still to come.
        Refusal.Unless(
            DateTime.TryParseExact($"{request.Birthday}", "yyyyMMdd", null, default, out var born) && born < turn.Time,
            Status.InvalidParameter
        );
        turn.Player.Purchases.Birthday = request.Birthday;
    }

    /// <summary>
    /// Changes nothing and only tells whether a purchase may begin. The order of the checks decides
    /// which status the client gets.
    /// </summary>
    private static void Answer(CheckBeforePurchaseRequest request, CheckBeforePurchaseResponse answer, Turn turn)
    {
        // The age decides how much may be spent in a month, so the birthday has to be known first.
        Refusal.Unless(turn.Player.Purchases.Birthday != 0, Status.NoBirthday);
        var product =
            turn.Game.Content.Products().Find(product => product.ShopItemId == request.ShopItemId) ?? throw new Refusal(Status.NotFound);
        // LeftOf also gives 0 after the end, so without this earlier check an ended offer would be
        // reported as sold out.
        Refusal.Unless(turn.Now < turn.EndOf(product), Status.OfferEnded);
        Refusal.Unless(turn.LeftOf(product) is not 0 && !turn.IsClosed(product), Status.SoldOut);
        // Reaching the limit exactly is allowed: 900 held and 100 bought pass a limit of 1000.
        Refusal.Unless(turn.Held(Category.STONE, 0) + product.ProductNum <= turn.LimitOf(Category.STONE, 0), Status.TooManyStones);
        // No value from PurchaseLimit means no monthly limit, and any price passes.
        Refusal.Unless(
            PurchaseLimit.Left(turn.Master, AgeOf(turn), turn.Player.Purchases.Log, turn.Time) is not { } left
                || product.ProductPrice <= left,
            Status.MonthIsSpent
        );
    }

    /// <summary>A receipt pays once, also when the product has left the shop since, but never for more than each player may buy.</summary>
    private static void Answer(PurchaseShopItemRequest request, PurchaseShopItemResponse answer, Turn turn)
    {
        var (purchases, book) = (turn.Player.Purchases, turn.Player.Missions);
        var receipt = turn.Game.Store.Read(request.PurchaseData.ToString(), request.Signature.ToString());
        // The receipt names the buyer, so it counts for no other player.
        Refusal.Unless(receipt != null && receipt.Buyer == turn.Player.Uid, Status.InvalidParameter);
        // The product comes from the receipt and not from the request, so the player gets what was
        // paid for.
        var product =
            turn.Game.Content.Products().Find(product => product.JpnAndroidProductId.ToString() == receipt!.Product)
            ?? throw new Refusal(Status.NotFound);
        // The order number is looked up here and stored only after the last refusal. A refused
        // receipt is therefore not used up and can be sent again.
        Refusal.Unless(!purchases.Receipts.Contains(receipt!.Order), Status.AlreadyCredited);
        // Asks PurchasesLeft and not LeftOf, so a receipt still counts when the offer ended, or
        // the Voyage came near its end, after the check.
        Refusal.Unless(turn.PurchasesLeft(product) is not 0, Status.SoldOut);
        purchases.Receipts.Add(receipt.Order);
        // The prisms of the product count as bought ones and are added without a limit check. The
        // bonus items below go through Give, so those that do not fit become gifts.
        turn.Player.Holdings.PaidStones += product.ProductNum;
        answer.BonusItemList = turn.Give(product.BonusItemList);
        if (product.ProductVipId > 0)
            turn.StartPass(product.ProductVipId);
        if (product.MissionplanPremiumType != 0)
            book.IsPremium = true;
        answer.MissionPlanRewardFlg = (byte)(turn.HasPlanRewards() ? 1 : 0);
        (answer.Addition, answer.TotalStone) = (product.ProductNum, turn.Player.Holdings.Stones);
        // New purchases go to the front. The history shows them in this order, and the trimming
        // below relies on it.
        purchases.Log.Insert(
            0,
            new PurchaseLog(
                product.ShopItemId,
                product.ShopItemCategory,
                product.JpnAndroidProductId.ToString(),
                product.ProductNameId,
                product.ProductNum,
                $"{product.ProductPrice}",
                PurchaseLimit.Currency,
                turn.Now
            )
        );
        // Purchases of limited products are counted here, so they stay. Without an end, the others would slow down every purchase.
        var (limited, others) = (turn.Game.Content.Products().Where(IsLimited).Select(static one => one.ShopItemId).ToHashSet(), 0);
        // RemoveAll walks from the newest to the oldest and counts only purchases of products that
        // are not limited. The first 1000 of them stay and the 1001st goes. Sorting the log the
        // other way would throw away the newest.
        purchases.Log.RemoveAll(bought => !limited.Contains(bought.ShopItemId) && ++others > MostLogged);
    }

    /// <summary>Some products appear only for players who can use them.</summary>
    private static TypeInfoUnlockStatus UnlockOf(this Turn turn, ShopProduct product)
    {
        // Products without a trigger are open to everyone.
        if (turn.Master.shop_open_trigger.GetData(product.ShopItemId) is not { } key)
            return TypeInfoUnlockStatus.None;
        // For a thing, the three parameters are category, id and the amount needed. Any condition
        // other than fighter or thing is read as a stage, met after one clear.
        var isMet = (ProductKey)key.condition_id switch
        {
            ProductKey.Fighter => turn.Player.Fighters.Find(key.condition_param1) != null,
            ProductKey.Thing => turn.Held((Category)key.condition_param1, key.condition_param2) >= key.condition_param3,
            _ => turn.Player.Stories.Records.GetValueOrDefault(key.condition_param1)?.Clears > 0,
        };
        return isMet ? TypeInfoUnlockStatus.Unlocked
            : key.lock_show_flag == ShownOnceOpen ? TypeInfoUnlockStatus.Hidden
            : TypeInfoUnlockStatus.Locked;
    }

    /// <summary>
    /// None counts as open, just like Unlocked.
    /// </summary>
    private static bool IsClosed(this Turn turn, ShopProduct product) =>
        turn.UnlockOf(product) is TypeInfoUnlockStatus.Locked or TypeInfoUnlockStatus.Hidden;

    /// <summary>
    /// Newcomers have seven days from the creation of their profile, so this end differs from
    /// player to player.
    /// </summary>
    private static long EndOf(this Turn turn, ShopProduct product) =>
        product.SaleId == ProductSale.ForBeginners ? turn.Player.Profile.CreatedAt + BeginnersTime : Dates.End("");

    /// <summary>Null for what can be bought again and again.</summary>
    private static int? LeftOf(this Turn turn, ShopProduct product)
    {
        var (book, purchases) = (turn.Player.Missions, turn.Player.Purchases);
        // The end goes before all other rules, so an ended product has 0 left even if it could be
        // bought without limit.
        if (turn.Now >= turn.EndOf(product))
            return 0;
        // There is one to buy while a plan is chosen and more than eight hours remain: with nine
        // hours left the answer is 1, with exactly eight it is 0.
        if (product.MissionplanPremiumType != 0)
            return turn.PlanState() == PlanState.Chosen && book.PlanEnd - turn.Now > LastHours ? 1 : 0;
        // A running pass blocks buying the same one again. Once it is over, or if there never was
        // one, the answer is null, for any number.
        if (product.ProductVipId > 0)
            return purchases.Passes.TryGetValue(product.ProductVipId, out var pass) && !turn.IsOver(product.ProductVipId, pass) ? 0 : null;
        return turn.PurchasesLeft(product);
    }

    /// <summary>How often the player may still buy it; null for any number.</summary>
    private static int? PurchasesLeft(this Turn turn, ShopProduct product)
    {
        if (!IsLimited(product))
            return null;
        // A limit either covers all time or starts anew each month. Of 3 allowed, with 2 bought
        // this month and 1 earlier, the monthly count leaves 1 and the lasting count leaves 0.
        var since = product.ResetMode == CountsForEver ? 0 : GameDay.BeginOf(GameDay.FirstOfMonth(turn.Day));
        // If the allowed count drops below what was already bought, the result is still 0. A
        // negative number would pass the callers' test for 0, and -1 would read as Endless.
        return Math.Max(
            0,
            product.PurchasableCount
                - turn.Player.Purchases.Log.Count(bought => bought.ShopItemId == product.ShopItemId && bought.PurchaseDate >= since)
        );
    }

    /// <summary>
    /// A count of 0 or less in the product means no limit.
    /// </summary>
    private static bool IsLimited(ShopProduct product) => product.PurchasableCount > 0;

    private static void Answer(GetPurchaseHistoryRequest request, GetPurchaseHistoryResponse answer, Turn turn)
    {
        const int perPage = 20;
        var log = turn.Player.Purchases.Log;
        // Pages start at 1. With 41 purchases there are (41 + 19) / 20 = 3 pages, the last with
        // one entry. An empty log still has one page, and a page past the end is empty.
        answer.PurchaseHistory = new PurchaseHistory(
            request.Page,
            Math.Max(1, (log.Count + perPage - 1) / perPage),
            perPage,
            [.. log.Skip((request.Page - 1) * perPage).Take(perPage)]
        );
    }

    /// <summary>
    /// Leaves out offers without goods and those outside their period. Offers whose trades are used
    /// up stay in the list with their count.
    /// </summary>
    private static void Answer(GetMedalShopItemListRequest request, GetMedalShopItemListResponse answer, Turn turn)
    {
        foreach (var offer in turn.Master.medal_shop_master.data)
            if (
                turn.Game.Content.MedalGoods.TryGetValue(offer.medal_shop_item_id, out var item)
                && turn.PeriodOf(offer) is var period
                && period.From <= turn.Now
                && turn.Now < period.To
            )
                answer.MedalShopItemList.Add(
                    new MedalShopItemInfo(
                        offer.medal_shop_item_id,
                        item.CategoryId,
                        item.ItemId,
                        item.ItemCount,
                        period,
                        turn.TradesOf(offer)
                    )
                );
    }

    private static void Answer(TradeMedalItemRequest request, TradeMedalItemResponse answer, Turn turn)
    {
        var (id, purchases) = (request.MedalShopItemId, turn.Player.Purchases);
        var offer = turn.Master.medal_shop_master.GetData(id) ?? throw new Refusal(Status.NotFound);
        var item = turn.Game.Content.MedalGoods.GetValueOrDefault(id) ?? throw new Refusal(Status.NotFound);
        var period = turn.PeriodOf(offer);
        // The same test as in the list: the start belongs to the period, the end does not.
        Refusal.Unless(period.From <= turn.Now && turn.Now < period.To, Status.ExchangeOver);
        Refusal.Unless(request.TradeCount is > 0 and <= 999_999_999, Status.InvalidParameter);
        // A limit below 1 means none. With 5 allowed and 3 made, 2 more pass and 3 are refused;
        // the count is never cut down to what is left.
        Refusal.Unless(offer.tradable_count < 1 || turn.TradesOf(offer) + request.TradeCount <= offer.tradable_count);
        // One factor is widened to long first, so a price of 500 for 10,000,000 trades is
        // 5,000,000,000 and does not wrap round.
        turn.Pay((Category)offer.need_item_type, offer.need_item_id, (long)offer.need_item_num * request.TradeCount);
        // A tank is given as the energy in it.
        var energy = (Category)item.CategoryId == Category.ENERGY_TANK ? turn.Master.item_energytank.GetData(item.ItemId)?.value ?? 1 : 1;
        // Two tanks with 50 energy each, traded 3 times, give 2 * 50 * 3 = 300. The checked block
        // throws when the product exceeds an int, where it would otherwise become a wrong count.
        answer.TradeItem = turn.Give((Category)item.CategoryId, item.ItemId, checked(item.ItemCount * energy * request.TradeCount));
        turn.Count(MissionCondition.PinsTraded);
        // TradesOf still gives the old number here, because the trade is stored only below. After
        // storing, the new trades would be counted twice.
        answer.TradedCount = turn.TradesOf(offer) + request.TradeCount;
        // For a bargain the day is enough: on the next day it no longer matches, and TradesOf is
        // back to 0.
        if (IsBargain(offer))
            purchases.BargainDay = turn.Day;
        else
            purchases.Traded[id] = answer.TradedCount;
        // The amount is negative because it was paid, and the total is the one after Pay.
        answer.ConsumeItemInsVar = turn.Change(
            (Category)offer.need_item_type,
            offer.need_item_id,
            -offer.need_item_num * request.TradeCount
        );
    }

    private static bool IsBargain(medal_shop_master.Data offer) => offer.daily_flg != 0;

    /// <summary>How often the player has made a trade that is limited. A bargain is there once, on its day.</summary>
    private static int TradesOf(this Turn turn, medal_shop_master.Data offer) =>
        !IsBargain(offer) ? turn.Player.Purchases.Traded.GetValueOrDefault(offer.medal_shop_item_id)
        : turn.Player.Purchases.BargainDay == turn.Day ? 1
        : 0;

    /// <summary>
    /// A bargain follows its turn and ignores its group. Other offers take the dates of their
    /// group, and those without a group have been open since time 0.
    /// </summary>
    private static Period PeriodOf(this Turn turn, medal_shop_master.Data offer) =>
        IsBargain(offer) ? turn.LastDayOf(offer)
        : turn.Master.medal_group_master.GetData(offer.medal_group_id) is { } group
            ? new Period(Dates.Begin(group.start_date), Dates.End(group.end_date))
        : new Period(0, Dates.End(""));

    /// <summary>Bargains take turns, day by day.</summary>
    private static Period LastDayOf(this Turn turn, medal_shop_master.Data bargain)
    {
        // PeriodOf calls this only for bargains, so the list holds at least the given one and the
        // remainder below never divides by 0.
        var bargains = turn.Master.medal_shop_master.data.FindAll(IsBargain);
        // Finds the latest day, today included, on which it was this bargain's turn. With three
        // bargains on day 10, index 1 gets day 10, index 0 day 9 and index 2 day 8, so only index
        // 1 is open. Adding the count keeps the remainder from being negative. A new or removed
        // bargain shifts the turns of the others.
        var day = turn.Day - (turn.Day + bargains.Count - bargains.IndexOf(bargain)) % bargains.Count;
        return new(GameDay.BeginOf(day), GameDay.BeginOf(day + 1));
    }

    private static int AgeOf(Turn turn)
    {
        var born = turn.Player.Purchases.Birthday;
        if (born == 0)
            return AgeUnknown;
        // Month and day are compared as one number. Someone born 20000615 is 19 on 14 June 2020,
        // because 614 is less than 615, and 20 a day later.
        return turn.Time.Year - born / 10_000 - (turn.Time.Month * 100 + turn.Time.Day < born % 10_000 ? 1 : 0);
    }
}
