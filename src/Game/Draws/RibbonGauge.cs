using Vortan.Rules;

namespace Vortan.Game.Draws;

/// <summary>How far ribbons have brought a fighter: his rank, or how often he has awakened, and the way to the next.</summary>
/// <param name="Share">Of the way to the next rank; 1 at the last one.</param>
public readonly record struct RibbonGauge(int Rank, float Share)
{
    public static RibbonGauge Of(OriginalMasterData master, int fighter, bool isGold, int ribbons)
    {
        int[] steps = isGold
            ? [0, .. Awakening.CostsOf(master, fighter)]
            :
            [
                .. Ranks
                    .StepsOf(master, master.character_property_master.GetData(fighter)?.character_rarity ?? 0)
                    .Select(static step => step.shard_num),
            ];
        var reached = steps.TakeWhile(step => step <= ribbons).Count();
        if (reached == steps.Length)
            return new(Math.Max(0, reached - 1), 1);
        var from = reached == 0 ? 0 : steps[reached - 1];
        return new(Math.Max(0, reached - 1), reached == 0 ? 0 : (ribbons - from) / (float)Math.Max(1, steps[reached] - from));
    }
}
