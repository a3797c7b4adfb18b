/*
 * Checks what is on offer by moving the clock of a private world and comparing the lists before
 * and after. The tests read an offer through a request, then buy, draw or trade it, so that list
 * and command have to agree. Where a state would take long to reach, they write purchases or
 * holdings straight into the player. Refusals are expected here, so requests go to world.Ask and
 * their status is compared.
 */
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Content.World;
using Vortan.Rules;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>What the game's own draws, shop and stalls offer at which time.</summary>
public sealed class OfferTests : IDisposable
{
    /// <summary>
    /// Numbers of two shop products, as the shop list and the purchase check know them.
    /// </summary>
    private const int Supplies = 12,
        HatBox = 10;

    private readonly OwnWorld world = new(seed: 3);

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Static, so it runs on from test to test. xUnit runs the tests of one class one after
    /// another, so they do not race for it.
    /// </summary>
    private static long nonce;

    [Fact]
    public void NeighboursComeInTheFirstWeekAndTheLastStepStays()
    {
        var player = world.Create(StartProfile.Ready);
        // Gives null when the series is not on offer, which is what the end of the test looks for.
        GashaInfo? Offered() =>
            world
                .Ask(player, new GetGashaInfoRequest(0, 1))
                .GashaInfoList.Find(static info => info.GashaSeriesId == Content.World.Draws.Neighbours);
        List<int> prices = [];
        // Four looks but three draws. The prices go 200, 300, 500, and the look after the third
        // draw finds 500 again, so the last step stays.
        for (var draw = 0; draw < 4; draw++)
        {
            var info = Offered()!;
            // The clock has not moved since the player was created, so the limit lies exactly
            // seven days after the start, in milliseconds.
            Assert.Equal(
                (1, world.Clock.Now.ToUnixTimeMilliseconds() + 7 * 24 * 3_600_000L),
                ((int)info.StartDashFlag, info.StartDashLimit)
            );
            prices.Add(info.ConsumeItemNum);
            if (draw < 3)
                Assert.Equal(0, world.Ask(player, new ExecuteGashaRequest(0, info.GashaPackId, 0, ++nonce)).ResultStatus);
        }
        Assert.Equal([200, 300, 500, 500], prices);
        var last = Offered()!.GashaPackId;
        // Exactly at the limit the offer is gone. The pack remembered from before must be refused
        // too, not just left out of the list.
        world.Clock.Now += TimeSpan.FromDays(7);
        Assert.Null(Offered());
        Assert.Equal((short)Status.DrawClosed, world.Ask(player, new ExecuteGashaRequest(0, last, 0, ++nonce)).ResultStatus);
    }

    [Fact]
    public void TheMonthsSuppliesAreBackOnTheFirst()
    {
        var player = world.Create(StartProfile.New);
        ShopProduct? Find(int id) =>
            world.Ask(player, new GetShopItemListRequest(0, 1, 0, 0)).ShopItemList.Find(product => product.ShopItemId == id);
        world.Clock.Now = new DateTimeOffset(2027, 1, 31, 12, 0, 0, TimeSpan.Zero);
        Assert.Equal((ProductSale.Monthly, 1), (Find(Supplies)!.SaleId, Find(Supplies)!.RemainingCount));
        var purchases = world.Game.Find(player).Purchases;
        // Puts the purchase straight into the log, without a payment, at the last day of the
        // month.
        purchases.Log.Add(
            new PurchaseLog(Supplies, 0, "", Supplies, 0, "300", PurchaseLimit.Currency, world.Clock.Now.ToUnixTimeMilliseconds())
        );
        Assert.Null(Find(Supplies));
        // The month of the shop turns at 06:00 UTC on the first: at 05:59 the product is still
        // missing, and a minute later it is back.
        world.Clock.Now = new DateTimeOffset(2027, 2, 1, 5, 59, 0, TimeSpan.Zero);
        Assert.Null(Find(Supplies));
        world.Clock.Now += TimeSpan.FromMinutes(1);
        Assert.NotNull(Find(Supplies));
    }

    [Fact]
    public void WhatNobodyCanUseIsNeitherSeenNorSold()
    {
        var player = world.Create(StartProfile.New);
        var box = world
            .Ask(player, new GetShopItemListRequest(0, 1, 0, 0))
            .ShopItemList.Find(static product => product.ShopItemId == HatBox);
        // The product is in the list but marked hidden. A client that asks for it all the same is
        // told that it is sold out.
        Assert.Equal((byte)TypeInfoUnlockStatus.Hidden, box!.UnlockStatus);
        world.Ask(player, new RegisterBirthdayRequest(0, 0, 19900101));
        Assert.Equal((short)Status.SoldOut, world.Ask(player, new CheckBeforePurchaseRequest(0, "", HatBox, 0, 0)).ResultStatus);
    }

    [Fact]
    public void ProductsNameTheirKind()
    {
        var kinds = Orivane.Create(new Vortan.Content.ContentPack()).Products().ToLookup(static one => one.ShopItemCategory);
        Assert.All(kinds[1], static pass => Assert.NotEqual(0, pass.ProductVipId));
        // Assert.All passes on an empty group, so this count also proves that the check above saw
        // two passes.
        Assert.Equal((2, 1), (kinds[1].Count(), kinds[2].Count(static one => one.MissionplanPremiumType != 0)));
        Assert.All(kinds[0], static one => Assert.Equal((0, 0), (one.ProductVipId, one.MissionplanPremiumType)));
    }

    [Fact]
    public void ATankBringsAHundredPoints()
    {
        var player = world.Create(StartProfile.Ready);
        // Single also demands that exactly one of the stall's goods is a tank.
        var tank = Offers.StallGoods.Single(static offer => offer.Value.Category == Category.ENERGY_TANK).Key;
        var pin = world.Game.Content.Master.medal_shop_master.GetData(tank)!.need_item_id;
        var held = world.Game.Find(player).Holdings;
        (held[Category.EXCHANGE, pin], held[Category.ENERGY_TANK, 0]) = (100, 0);
        // Looks at day 0 to day 9. The loop has no end of its own, so the assertion stops it if
        // the tank never shows up.
        for (var day = 0; ; day++)
        {
            Assert.True(day < 10, "The bargain never comes.");
            var offers = world.Ask(player, new GetMedalShopItemListRequest(0, 1)).MedalShopItemList;
            if (offers.Exists(offer => offer.MedalShopItemId == tank))
                break;
            world.Clock.Now += TimeSpan.FromDays(1);
        }
        Assert.Equal(0, world.Ask(player, new TradeMedalItemRequest(0, tank, 0, 1, ++nonce)).ResultStatus);
        // The purse taken before the trade shows its outcome: the tank adds 100 points and costs
        // 20 of the 100 pins.
        Assert.Equal((100, 80), (held[Category.ENERGY_TANK, 0], held[Category.EXCHANGE, pin]));
    }

    /// <summary>New players see six plain wishes. Later one of two gives way each day, and ribbons need their fighter.</summary>
    [Fact]
    public void OneWishChangesEachDay()
    {
        var player = world.Create(StartProfile.New);
        List<LoginBonusItem> Wishes() => world.Ask(player, new CheckNewDayRequest(0, ++nonce)).NextLoginBonusItem.LoginBonusItemList;
        // The wishes of the first day are the measure for all later ones.
        var plain = Wishes();
        var (others, refusals) = (new HashSet<Category>(), 0);
        for (var day = 2; day <= 30; day++)
        {
            world.Clock.Now += TimeSpan.FromDays(1);
            var changed = Wishes().Where(wish => !plain.Exists(usual => usual.CategoryId == wish.CategoryId)).ToArray();
            // Compared by category: nothing new on days 2 to 7, then exactly one from day 8 on.
            Assert.Equal(day <= 7 ? 0 : 1, changed.Length);
            foreach (var wish in changed)
            {
                others.Add((Category)wish.CategoryId);
                var answer = world.Ask(
                    player,
                    new SetNextLoginBonusItemRequest(0, [new Item(wish.CategoryId, wish.ItemId, wish.ItemCount)], ++nonce)
                );
                // A wish of select type 1 is locked while its fighter is missing. The answer must
                // be a refusal in that case and in no other.
                var isLocked = wish.SelectType == 1 && world.Game.Find(player).Fighters.Find(wish.ItemId) == null;
                Assert.Equal(isLocked, answer.ResultStatus != 0);
                refusals += isLocked ? 1 : 0;
            }
        }
        // Both kinds must have turned up within days 8 to 30. Order sorts the set, whose own order
        // is not fixed.
        Assert.Equal([Category.SHARD, Category.EXCHANGE], others.Order());
        // Proves that the locked case really came up, as the comparison in the loop would also
        // hold without it.
        Assert.NotEqual(0, refusals);
    }
}
