using System.Globalization;
using Vortan.Rules.Master;

namespace Vortan.Rules.Draws;

/// <summary>What comes out of a draw's table. The server draws by the same weights that the player reads as rates.</summary>
public static class DrawOdds
{
    public static long Sum(IEnumerable<gasha_table_item.Data> choices) => choices.Sum(static choice => (long)choice.weight);

    /// <summary>One of them by its weight; null when nothing has any.</summary>
    public static gasha_table_item.Data? Pick(IReadOnlyList<gasha_table_item.Data> choices, Random random)
    {
        if (Sum(choices) is not (> 0 and var all))
            return null;
        var left = random.NextInt64(all);
        foreach (var choice in choices)
            if ((left -= choice.weight) < 0)
                return choice;
        return null;
    }

    /// <summary>In percent.</summary>
    public static float GetRate(float rate, float baseRate) =>
        baseRate > 0 ? (float)Math.Round((double)(rate / baseRate * 100), 4, MidpointRounding.AwayFromZero) : 0;

    public static string GetRateText(float rate) => rate.ToString("#0.000", CultureInfo.InvariantCulture) + "%";
}
