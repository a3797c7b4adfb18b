/*
 * Checks how much a player may still spend this month. The limit comes from the settings by age,
 * and purchases of the same month in the counted currency are taken off; from 20 on the answer is
 * null, for no limit. At 15, 300 spent leaves 700 - 300 = 400, and 900 leaves 0 rather than a
 * negative number.
 */
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Tests.Rules;

public sealed class PurchaseLimitTests
{
    /// <summary>On the second of May, with 1,000 a month from 16 and 700 below.</summary>
    [Theory]
    [InlineData(20, "2026-05-01", 300, PurchaseLimit.Currency, null)]
    [InlineData(19, "2026-05-01", 300, PurchaseLimit.Currency, 700L)]
    [InlineData(16, "2026-04-30", 300, PurchaseLimit.Currency, 1000L)]
    [InlineData(16, "2026-05-01", 300, "XTS", 1000L)]
    [InlineData(15, "2026-05-01", 300, PurchaseLimit.Currency, 400L)]
    [InlineData(15, "2026-05-01", 900, PurchaseLimit.Currency, 0L)]
    public void OnlyYoungPlayersHaveAMonthlyLimit(int age, string day, int price, string currency, long? left)
    {
        var master = new OriginalMasterData();
        master.common_setting.data.AddRange([
            new("purchasable_amount_16_to_19") { value = "1000" },
            new("purchasable_amount_under_16") { value = "700" },
        ]);
        // The log keeps time as Unix milliseconds; the zero offset makes the day independent of
        // the computer's time zone.
        var date = new DateTimeOffset(DateTime.Parse(day), TimeSpan.Zero).ToUnixTimeMilliseconds();
        PurchaseLog[] bought = [new(1, 0, "", 1, 100, $"{price}", currency, date)];
        Assert.Equal(left, PurchaseLimit.Left(master, age, bought, new DateTime(2026, 5, 2)));
    }
}
