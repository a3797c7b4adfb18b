/*
 * Adds up what a group of panels costs and checks it against what the player has. Of reads the
 * price from table rows, Plus joins two prices without changing either, and IsPayable compares the
 * result.
 */
using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>What panels take from the player.</summary>
/// <param name="Jars">Kind of wind jar and count.</param>
/// <param name="GoldRibbons">Must be held; they are not used up.</param>
public sealed record BoardPrice(long Coins, IReadOnlyDictionary<int, int> Jars, int GoldRibbons)
{
    public static BoardPrice Of(IEnumerable<boost_param_master.Table> panels)
    {
        var coins = 0L;
        var ribbons = 0;
        var jars = new Dictionary<int, int>();
        foreach (var panel in panels)
        {
            coins += Math.Max(0, panel.boost_cost_quib);
            // Ribbons are only held, so the largest demand counts: panels that ask for 3 and 5
            // need 5, not 8.
            ribbons = Math.Max(ribbons, panel.awaken_cost);
            // Kinds and counts are paired by position, up to the shorter list; pairs with a
            // negative kind or without a positive count are skipped.
            foreach (var (jar, count) in panel.boost_cost_souls_id.Zip(panel.boost_cost_souls_count))
                if (jar >= 0 && count > 0)
                    jars[jar] = jars.GetValueOrDefault(jar) + count;
        }
        return new(coins, jars, ribbons);
    }

    public BoardPrice Plus(BoardPrice other) =>
        new(
            Coins + other.Coins,
            Jars.Concat(other.Jars)
                .GroupBy(static jar => jar.Key)
                .ToDictionary(static jar => jar.Key, static jar => jar.Sum(static count => count.Value)),
            Math.Max(GoldRibbons, other.GoldRibbons)
        );

    public bool IsPayable(long coins, Func<int, long> jars, long goldRibbons) =>
        coins >= Coins && goldRibbons >= GoldRibbons && Jars.All(jar => jars(jar.Key) >= jar.Value);
}
