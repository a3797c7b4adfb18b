using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>What young players may spend in the shop in one month (UTC).</summary>
public static class PurchaseLimit
{
    /// <summary>Stands on all purchases that count.</summary>
    public const string Currency = "XPB";

    /// <summary>From this age on there is no limit, and no question about parents.</summary>
    public const int GrownUp = 20;
    private const int Older = 16;

    /// <summary>Null without a limit.</summary>
    public static long? Left(OriginalMasterData master, int age, IEnumerable<PurchaseLog> purchases, DateTime now)
    {
        if (age >= GrownUp)
            return null;
        var month = new DateTimeOffset(now.Year, now.Month, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        var spent = purchases
            .Where(bought => bought.PurchaseDate >= month && bought.CurrencyCode.ToString() == Currency)
            .Sum(static bought => long.TryParse(bought.Price.ToString(), out var price) ? price : 0);
        return Math.Max(
            0,
            master.common_setting.Number(age < Older ? "purchasable_amount_under_16" : "purchasable_amount_16_to_19", 0) - spent
        );
    }
}
