/*
 * Plays a fixed list of arts from the player's team against a passive enemy, with the flags of the
 * mode parameter choosing which. OnStart prepares both teams and listens for deaths, then OnUpdate
 * launches the chosen arts one after another. When the last is over, the constructor's next flow,
 * Terminate, follows. A death in between leads to RoundFinish instead, where the result is judged.
 */
using System.Collections;
using Vortan.Battle.Actions;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Flow;

/// <summary>
/// Shows a fighter's arts instead of a fight. The target doesn't defend, and the battle ends with the last art. A target who is knocked out falls
/// as in a fight.
/// </summary>
internal sealed class Flow_ArtsPreview() : FlowBase(BattleFlow.Terminate), IEventListener
{
    private const float Breath = .5f,
        Begins = 1,
        LastHealth = 1;

    /// <summary>
    /// Played in this order, whatever the order of the flags. Both special entries launch the same
    /// type; the advanced one differs by the counters that OnStart fills.
    /// </summary>
    private static readonly (ArtsPreviewModeParam Art, ArtsType Type)[] arts =
    [
        (ArtsPreviewModeParam.AdvancedSpecial, ArtsType.Special),
        (ArtsPreviewModeParam.Special, ArtsType.Special),
        (ArtsPreviewModeParam.Extra, ArtsType.Extra),
        (ArtsPreviewModeParam.Ultimate, ArtsType._Ultimate),
    ];

    private BattleManager? battle;

    public override FlowRole flowRole => FlowRole.Round;

    public void OnReceiveEvent(in EventParam param)
    {
        // A death reported after the round was left must not start its ending again.
        if (battle!.currentFlowRole != FlowRole.Round)
            return;
        // The attacker keeps the last pose.
        if (battle.playerTeam.activeChara.kelvoEngine is KelvoEngine engine)
            engine.actionTerminalProcess = KelvoEngine.ActionTerminateProcess.Stop;
        battle.flowMgr.Transition(BattleFlow.RoundFinish);
    }

    public override void OnStart(BattleManager battle)
    {
        this.battle = battle;
        battle.RegisterEventListener(this, EventTypeFlag.CharacterDied, EventPriority.Highest);
        foreach (var team in battle.Sides())
            team.inputSource = null;
        var (own, other) = (battle.playerTeam, battle.enemyTeam);
        var what = (ArtsPreviewModeParam)battle.battleSetting.spec.modeParam;
        var isLastBlow = what.HasFlag(ArtsPreviewModeParam.DeadBranch);
        other.status.health.isImmortal = !isLastBlow;
        other.status.blows.NeverGuards = true;
        // Leaves 1 health: from 5000, 4999 is taken off. Immortality is off in this case, so a hit
        // can knock the target out.
        if (isLastBlow)
            other.status.health.SubHealth(other.status.activeCharaVarStatusRef.health - LastHealth, other.activeCharaIndex);
        if (what.HasFlag(ArtsPreviewModeParam.FormChange) && own.charaFormInfo[own.activeCharaIndex].charaFormIndexes.Length > 1)
            own.CharaFormChange(1, isReturn: false, isAction: false);
        if (what.HasFlag(ArtsPreviewModeParam.AdvancedSpecial))
            own.status.FillCounters();
    }

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        var what = (ArtsPreviewModeParam)battle.battleSetting.spec.modeParam;
        var (own, other) = (battle.playerTeam, battle.enemyTeam);
        yield return null;
        yield return Breath;
        foreach (var (art, type) in arts)
        {
            if (!what.HasFlag(art))
                continue;
            own.LaunchArts(type);
            // Gives the action time to begin. Without it, the wait below could find nobody acting
            // and end at once.
            yield return Begins;
            yield return While(() => own.activeChara.isActionInProgress || other.activeChara.isActionInProgress, "an art that is shown");
        }
        yield return Breath;
    }
}
