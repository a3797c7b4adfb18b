using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>The modes of the game, as the tables of masterworks number them.</summary>
public enum BattleMode
{
    None = -1,
    Rating,
    Casual,
    Friend,
    Tournament,
    Convention,
    MaineStory = 10,
    SubStory,
    OriginalStory = 20,
    Scout,
    Bonus,
    Rising,
    Mythara,
    Total,
    SubEvent,
    Dop = 50,
}

/// <summary>Where equipment does nothing.</summary>
public static class EquipmentModes
{
    public static bool CheckNoEffectEquip(OriginalMasterData master, int equipId, BattleMode mode) =>
        master.super_equipment_unable_mode.data.Exists(row => row.item_id == equipId && row.super_equipment_unable_mode_id == (int)mode);

    /// <summary>Where a kind does nothing, as far as players know these modes by name.</summary>
    public static IEnumerable<BattleMode> DisabledModes(OriginalMasterData master, int equipId) =>
        master
            .super_equipment_unable_mode.data.Where(row => row.item_id == equipId)
            .Select(static row => (BattleMode)row.super_equipment_unable_mode_id)
            .Where(IsViewMode);

    public static bool IsViewMode(BattleMode mode) => mode is >= 0 and not BattleMode.Convention;
}
