using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Save;

namespace Vortan.Battle.Record;

/// <summary>The interrupted battle that this device has stored, ready to be resumed.</summary>
public static class InterruptedBattle
{
    /// <summary>It goes on after its last finished round, or begins again when there was none. Null when nothing of use is left.</summary>
    public static BattleSetting? GetMainBattleSetting(this LocalSaveData.StoryBattleCash cash)
    {
        if (cash.battleSetting.Get<BattleSetting>() is not { } setting)
            return null;
        if (cash.isRestore && cash.restoreData.Get<BattleRecordData>() is { } record)
        {
            setting.replayMode = ReplayMode.Restore;
            record.ApplySetting(setting);
        }
        return setting.playerTeam.battleCharacters.Count > 0 && setting.enemyTeam.battleCharacters.Count > 0 ? setting : null;
    }
}
