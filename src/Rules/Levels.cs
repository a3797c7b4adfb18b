using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>The experience that each level takes. The table holds one block of rows for each rarity, in order of level.</summary>
public static class Levels
{
    public const int Most = 9999;

    /// <summary>Kinds of board bonuses.</summary>
    private const int RaisesLevel = 0,
        StrengthensWind = 2;

    /// <summary>The row of a level, or of the nearest one that exists.</summary>
    public static exp_master.Data? RowOf(OriginalMasterData master, int rarity, int level) =>
        CountOf(master, rarity) is > 0 and var levels ? master.exp_master.data[rarity * Most + Math.Clamp(level, 1, levels) - 1] : null;

    public static int LevelOf(OriginalMasterData master, int rarity, long experience)
    {
        var reached = 1;
        var above = CountOf(master, rarity) + 1;
        while (above - reached > 1)
        {
            var middle = (reached + above) / 2;
            if (RowOf(master, rarity, middle)!.exp_num <= experience)
                reached = middle;
            else
                above = middle;
        }
        return reached;
    }

    /// <summary>All boards of a fighter, in the order in which they open.</summary>
    public static List<boost_class_up_master.Table> BoardsOf(OriginalMasterData master, int characterId) =>
        master.character_spec_master.GetData(characterId) is { } spec
            ? master.boost_class_up_master.GetData(spec.boost_class_up_master_id)?.table ?? []
            : [];

    /// <summary>A fighter's wind, which one of the boards strengthens.</summary>
    public static int WindOf(OriginalMasterData master, int characterId, int boards)
    {
        var wind = master.character_property_master.GetData(characterId)?.character_attribute_id ?? -1;
        foreach (var board in BoardsOf(master, characterId))
            if (board.character_class_id <= boards && Array.IndexOf(board.boost_statuses_id, StrengthensWind) is >= 0 and var kind)
                wind = board.boost_statuses_param[kind];
        return wind;
    }

    /// <summary>The highest level that a fighter's boards allow, each board raising it. 0 when the tables set no limit.</summary>
    public static int CapOf(OriginalMasterData master, int characterId, int boards)
    {
        var cap = 0;
        foreach (var board in BoardsOf(master, characterId))
        {
            if (board.character_class_id > boards)
                continue;
            var kind = Array.IndexOf(board.boost_statuses_id, RaisesLevel);
            if (kind >= 0)
                cap = Math.Max(cap, board.boost_statuses_param[kind]);
        }
        return cap;
    }

    /// <summary>The experience of a fighter who has just joined.</summary>
    public static long OfNewcomer(OriginalMasterData master) => master.common_setting.Number("default_chara_exp");

    private static int CountOf(OriginalMasterData master, int rarity) =>
        rarity < 0 ? 0 : Math.Clamp(master.exp_master.data.Count - rarity * Most, 0, Most);
}
