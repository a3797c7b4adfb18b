using Vortan.Data.Master;

namespace Vortan.Data.Characters;

/// <summary>The experience that each level takes. The table holds one block of rows for each rarity, in order of level.</summary>
public static class ExpTable
{
    public const int LevelMax = CharacterParameterGenerator.LevelMax;

    private static List<exp_master.Data> Rows => DataBaseRoot.Original.exp_master.data;

    public static exp_master.Data? RowOf(int rarity, int level) =>
        Exists(rarity) ? Rows[rarity * LevelMax + Math.Clamp(level, 1, LevelMax) - 1] : null;

    public static int LevelOf(int rarity, long exp)
    {
        if (!Exists(rarity)) return 1;
        int reached = 1, above = LevelMax + 1;
        while (above - reached > 1)
        {
            var middle = (reached + above) / 2;
            if (RowOf(rarity, middle)!.exp_num <= exp) reached = middle;
            else above = middle;
        }
        return reached;
    }

    private static bool Exists(int rarity) => rarity >= 0 && Rows.Count >= (rarity + 1) * LevelMax;
}
