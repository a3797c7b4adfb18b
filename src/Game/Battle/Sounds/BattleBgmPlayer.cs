using Vortan.Assets.Sounds;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;

namespace Vortan.Game.Battle.Sounds;

/// <summary>The air of a battle's place, and the music of a rising rush, for which that of the battle rests.</summary>
public sealed class BattleBgmPlayer : SoundPlayer, IEventListener
{
    private const string bgmCueSheetName = "bgm_btl_npc_norm",
        pvpBgmCueSheetName = "bgm_btl_pvp",
        risingRushBgmCueSheetName = "bgm_btl_rising_rush";
    private const int FinishBlock = 2,
        CloseBlock = 3;

    private readonly BattleManager battle;
    private readonly string ambientSoundCueSheetName;
    private Routine? risingRush;
    private bool isLaunched;

    public BattleBgmPlayer(BattleManager battle, string ambientSoundCueSheetName)
    {
        (this.battle, this.ambientSoundCueSheetName) = (battle, ambientSoundCueSheetName);
        battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.Middle);
    }

    private static MenuSounds? Music => GeneralRoot.IsExist ? GeneralRoot.Instance.Sounds : null;

    /// <summary>Fights between players have a piece of their own, whatever the setting says.</summary>
    public static string BgmOf(BattleSetting setting) =>
        setting.mode == Mode.Online ? pvpBgmCueSheetName
        : setting.bgmCueSheetName is "" or "null" ? bgmCueSheetName
        : setting.bgmCueSheetName;

    /// <summary>Tells which sheets a battle's music needs.</summary>
    public static void Setup(BattleSetting setting, BattleCueSheetManager sheets)
    {
        sheets.Register(BgmOf(setting));
        sheets.Register(risingRushBgmCueSheetName);
    }

    public void OnReceiveEvent(in EventParam param)
    {
        switch (param.flow)
        {
            case FlowRole.Fadein:
                Music?.PlayFight(BgmOf(battle.battleSetting));
                PlaySound(ambientSoundCueSheetName, 0);
                // A rush lasts a few seconds, so its music must be there when it begins.
                if (CueSheetWrapper.Get(risingRushBgmCueSheetName) is { } rush)
                    Task.Run(() =>
                    {
                        rush.Render(0);
                        rush.Render(0, FinishBlock);
                        rush.Render(0, CloseBlock);
                    });
                break;
            case FlowRole.Result or FlowRole.Terminate:
                Stop();
                break;
        }
    }

    public void Stop()
    {
        risingRush?.Stop();
        StopSoundAll();
        Music?.EndFight();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // The team keeps the mark of its attack for a moment after the rush.
        var wasLaunched = isLaunched;
        isLaunched = !battle.isRestoring && AnyTeamIs(Condition.RisingRushLaunchAttack);
        if (isLaunched && !wasLaunched && risingRush is not { IsDone: false })
            risingRush = Run(HandleRisingRushBgm());
    }

    private IEnumerator HandleRisingRushBgm()
    {
        var rush = PlaySound(risingRushBgmCueSheetName, 0);
        Music?.PauseBgm();
        while (isLaunched && !battle.comboModeManager.isActive)
            yield return null;
        // The end is heard as it is seen: with the last attack, not while cards are still chosen.
        while (battle.comboModeManager.isActive)
        {
            if (AnyTeamIs(Condition.RisingRushFinishAttack))
                SetNextBlockIndex(rush, FinishBlock);
            else if (AnyTeamIs(Condition.RisingRushFinishAttackFailed))
                SetNextBlockIndex(rush, CloseBlock);
            yield return null;
        }
        StopSoundByPlaybackIndex(rush);
        Music?.ResumeBgm();
    }

    private bool AnyTeamIs(Condition condition)
    {
        foreach (var team in battle.Sides())
            if (team.status.currentConditionFlag.Has(condition))
                return true;
        return false;
    }
}
