namespace Vortan.Game.Draws;

/// <summary>A fighter's rank or awakening, and the progress to the next one.</summary>
/// <param name="Gained">Ribbons since the last rank; all of them at the highest one.</param>
/// <param name="Needed">Ribbons from the last rank to the next.</param>
public readonly record struct RibbonGauge(int Rank, int Gained, int Needed)
{
    /// <summary>Of the way to the next rank; 1 at the last one.</summary>
    public float Share => Needed > 0 ? Gained / (float)Needed : 0;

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
        if (steps.Length < 2)
            return default;
        var reached = Math.Max(1, steps.TakeWhile(step => step <= ribbons).Count());
        // At the highest rank: the numbers of the last step.
        var next = Math.Min(reached, steps.Length - 1);
        var (from, to) = (steps[next - 1], steps[next]);
        return new(reached - 1, Math.Clamp(ribbons, from, to) - from, to - from);
    }
}
