using Vortan.Api;
using Vortan.Data.Master;

namespace Vortan.Rules;

/// <summary>Pebbles, with which players pay in the shop. Each month (UTC) begins with the same sum, whatever was left of the last.</summary>
public static class PocketMoney
{
    /// <summary>Stands on all that was paid with it. Earlier purchases were free and count for nothing.</summary>
    public const string Currency = "XPB";

    private const int Older = 16,
        Grown = 20;

    public static int Left(OriginalMasterData master, int age, IEnumerable<PurchaseLog> purchases, DateTime now)
    {
        var month = new DateTimeOffset(now.Year, now.Month, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        var spent = purchases
            .Where(bought => bought.PurchaseDate >= month && bought.CurrencyCode.ToString() == Currency)
            .Sum(static bought => long.TryParse(bought.Price.ToString(), out var price) ? price : 0);
        return (int)Math.Max(0, OfAMonth(master, age) - spent);
    }

    private static int OfAMonth(OriginalMasterData master, int age) =>
        master.common_setting.Number(
            age switch
            {
                < Older => "purchasable_amount_under_16",
                < Grown => "purchasable_amount_16_to_19",
                _ => "pocket_money",
            },
            0
        );
}
