using Vortan.Rules.Master;

namespace Vortan.Data.Characters;

/// <summary>The experience that each level takes, by the client's own tables.</summary>
public static class ExpTable
{
    public const int LevelMax = Levels.Most;

    public static exp_master.Data? RowOf(int rarity, int level) => Levels.RowOf(Here.Master, rarity, level);

    public static int LevelOf(int rarity, long exp) => Levels.LevelOf(Here.Master, rarity, exp);
}
