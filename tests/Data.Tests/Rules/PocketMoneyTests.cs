/*
 * Checks what PocketMoney.Left leaves for the month after a single purchase, by age, date and
 * currency.
 */
using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Rules;

namespace Vortan.Tests.Rules;

public sealed class PocketMoneyTests
{
    private const int Grown = 30;

    /// <summary>On the second of May, with 1,000 a month and 700 below sixteen.</summary>
    [Theory]
    [InlineData(Grown, "2026-05-01", 300, PocketMoney.Currency, 700)]
    [InlineData(Grown, "2026-04-30", 300, PocketMoney.Currency, 1000)]
    [InlineData(Grown, "2025-05-02", 300, PocketMoney.Currency, 1000)]
    [InlineData(Grown, "2026-05-01", 300, "XTS", 1000)]
    [InlineData(15, "2026-05-01", 300, PocketMoney.Currency, 400)]
    [InlineData(15, "2026-05-01", 900, PocketMoney.Currency, 0)]
    public void EachMonthBeginsWithAFullPurse(int age, string day, int price, string currency, int left)
    {
        var master = new OriginalMasterData();
        master.common_setting.data.AddRange([new("pocket_money") { value = "1000" }, new("purchasable_amount_under_16") { value = "700" }]);
        var date = new DateTimeOffset(DateTime.Parse(day), TimeSpan.Zero).ToUnixTimeMilliseconds();
        // The price is passed as text, and the date in milliseconds since 1970.
        PurchaseLog[] bought = [new(1, 0, "", 1, 100, $"{price}", currency, date)];
        // The year counts as well as the month, so May 2025 takes nothing away. At 15 the purse
        // holds 700: a price of 300 leaves 400, and one of 900 leaves 0, not -200.
        Assert.Equal(left, PocketMoney.Left(master, age, bought, new DateTime(2026, 5, 2)));
    }
}
