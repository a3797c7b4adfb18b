using Vortan.Battle.Abilities;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Actions;

// Commands that steer the phase around an action. Both machines play the same documents, so they change the battle alike.

/// <summary>The phase lasts at least as long as this key.</summary>
public sealed class BlockTransitionPhase : HeldScript
{
    protected override void Set(KelvoEngine engine, bool isOn) => engine.chara?.isBlockTransitionPhase = isOn;
}

/// <summary>
/// The opponent and the battle's clock stand still while the key lasts. On the other player's machine the opponent is the local team, so the
/// flag depends on who acts.
/// </summary>
public sealed class PauseEnemyOnly : KelvoScriptBase
{
    public override void OnInvoke(in ScriptCall call)
    {
        if (call.IsBody || call.IsEnd)
            call.team?.battle.SetPause(!call.IsEnd, call.team.OpponentTeam.PauseFlagOfOwn | PauseFlag.Logic, PauseOwner.Battle);
    }
}

/// <summary>Sets off the abilities that wait for <see cref="AbilityTrigger.KelvoAction"/>.</summary>
public sealed class InvokeAbility : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine)
    {
        if (engine is { team: { } team, chara: { } chara })
            team.battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.KelvoAction, -1, team, chara);
    }
}

/// <summary>Shows the pop-ups that abilities have kept back until now.</summary>
public sealed class FlushPooledAbilityPopup : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.team?.abilityManager.FlushPooledPopup();
}

/// <summary>A label that loops or stops lets the action go on.</summary>
public sealed class BreakCurrentActionLabel : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.BreakCurrentLabel();
}

/// <summary>A battle that ends while this key lasts is announced as ended by a great move. A partner who is in the middle of something stops.</summary>
public sealed class SetMytharicFinishSection : KelvoScriptBase
{
    public bool skipWinnerDemo;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.team is not { } team)
            return;
        if (call.IsEnter)
        {
            team.battle.mytharicFinishSection = new(true, skipWinnerDemo, team.side);
            team.battle.sequenceManager.HandOver.OnFinishSection(team);
        }
        else if (call.IsEnd)
            team.battle.mytharicFinishSection = default;
    }
}

/// <summary>The fighters stay where they are, whatever distance the rules want.</summary>
public sealed class DisableAdjustDistance : HeldScript
{
    protected override void Set(KelvoEngine engine, bool isOn) => engine.chara?.field.distances.PauseAdjustDistance(isOn);
}

/// <summary>The fighter doesn't turn to the opponent.</summary>
public sealed class HomingCut : HeldScript
{
    protected override void Set(KelvoEngine engine, bool isOn) => engine.chara?.DisableRotate(isOn);
}

/// <summary>Both sides move slower or faster while the key lasts. Paused bodies stay paused, and the rules keep their time.</summary>
public sealed class ChangePlaybackSpeed : KelvoScriptBase
{
    public float speedMultiplier = 1;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.IsSkip)
            return;
        foreach (var team in call.team is { } own ? own.battle.Sides() : [])
            if (team.deltaTimeMultiplier != 0)
                team.deltaTimeMultiplier = call.IsEnd ? 1 : speedMultiplier;
    }
}

/// <summary>The move costs the fighter's team energy.</summary>
public sealed class ConsumeEnergyGauge : KelvoScriptBase
{
    public int value;

    protected override void OnStart(KelvoEngine engine) => engine.chara?.teamStatus.gauges.AddEnergy(-value);
}
