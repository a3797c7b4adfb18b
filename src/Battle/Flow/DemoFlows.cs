using System.Collections;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Data.Player;

namespace Vortan.Battle.Flow;

/// <summary>What is staged may be kept, but never begins from what was kept.</summary>
internal sealed class Flow_Demo0_Preload(BattleFlow next) : Flow_Preload(next)
{
    public override void OnInit(BattleManager battle)
    {
        if (battle.replayMode != ReplayMode.None)
            battle.battleSetting.replayMode = ReplayMode.Record;
    }
}

/// <summary>A scripted step: inputs are ignored, and the clock stands still.</summary>
internal abstract class Flow_Demo0_Base(BattleFlow next) : FlowBase(next)
{
    private IPhaseInputSource? own,
        other;

    public override FlowRole flowRole => FlowRole.Round;

    public override void OnStart(BattleManager battle)
    {
        (own, other) = (battle.playerTeam.inputSource, battle.enemyTeam.inputSource);
        Rest(battle, isResting: true);
    }

    public override void OnEnd(BattleManager battle) => Rest(battle, isResting: false);

    private void Rest(BattleManager battle, bool isResting)
    {
        var player = battle.playerTeam;
        battle.isTimeStop = isResting;
        player.canMove = !isResting;
        player.LimitTo(isResting ? 0 : Trigger.Flag.All);
        (player.inputSource, battle.enemyTeam.inputSource) = isResting ? default : (own, other);
    }
}

/// <summary>The hero replaces the fighter in the ring.</summary>
internal sealed class Flow_Demo0_Change(BattleFlow next) : Flow_Demo0_Base(next)
{
    public override IEnumerator OnUpdate(BattleManager battle)
    {
        yield return null;
        var team = battle.playerTeam;
        var hero = team.teamInfo.battleCharacters.FindIndex(static fighter => fighter.character_id == CharacterID.Ondri_01_9000);
        if (hero <= 0)
            yield break;
        team.ReserveCharaChange(hero, force: true);
        yield return 1f;
        yield return While(() => team.activeChara.isActionInProgress, "the hero to come in");
    }
}

/// <summary>The fighter in the ring uses the main ability, which may change the form.</summary>
internal sealed class Flow_Demo0_FormChange(BattleFlow next) : Flow_Demo0_Base(next)
{
    public override IEnumerator OnUpdate(BattleManager battle)
    {
        yield return null;
        var team = battle.playerTeam;
        team.status.gauges.ProgressMainAbilityGauge(team.activeCharaIndex, float.MaxValue);
        if (!team.status.gauges.ReserveActiveCharaMainAbility())
            yield break;
        yield return While(() => !team.activeChara.isActionInProgress, "an ability to begin", mostSeconds: 3);
        yield return While(() => team.activeChara.isActionInProgress, "an ability to end");
    }
}

/// <summary>Changes the first fighter's form before the fight is shown. That counts as a use of the main ability.</summary>
internal sealed class Flow_Demo1_PreFormChange(BattleFlow next) : FlowBase(next)
{
    public override FlowRole flowRole => FlowRole.Ready;

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        battle.playerTeam.status.varCharaFormStatus[0].mainAbilityButtonStatus.isUsed = true;
        battle.playerTeam.CharaFormChange(1, isReturn: false, isAction: false);
        yield break;
    }
}
