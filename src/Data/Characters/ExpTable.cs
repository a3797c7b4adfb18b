using Vortan.Data.Master;

namespace Vortan.Data.Characters;

/// <summary>The experience that each level takes. The table holds one block of rows for each rarity, in order of level.</summary>
public static class ExpTable
{
    public const int LevelMax = CharacterParameterGenerator.LevelMax;

    private static List<exp_master.Data> Rows => DataBaseRoot.Original.exp_master.data;

    public static exp_master.Data? RowOf(int rarity, int level) =>
        LevelsOf(rarity) is > 0 and var levels ? Rows[rarity * LevelMax + Math.Clamp(level, 1, levels) - 1] : null;

    public static int LevelOf(int rarity, long exp)
    {
        int reached = 1, above = LevelsOf(rarity) + 1;
        while (above - reached > 1)
        {
            var middle = (reached + above) / 2;
            if (RowOf(rarity, middle)!.exp_num <= exp) reached = middle;
            else above = middle;
        }
        return reached;
    }

    private static int LevelsOf(int rarity) => rarity < 0 ? 0 : Math.Clamp(Rows.Count - rarity * LevelMax, 0, LevelMax);
}
