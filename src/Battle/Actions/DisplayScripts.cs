using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actions;

// Commands for the display and the camera. None of them changes the battle.

/// <summary>The display leaves while the key lasts.</summary>
public sealed class HideHud : HeldScript
{
    public enum Range
    {
        All,
        ExceptForHealthGauge,
    }

    public Range range;

    /// <summary>It does not come back with the end of this key; a later one brings it.</summary>
    public bool isContined;

    protected override void Set(KelvoEngine engine, bool isOn)
    {
        if (isOn || !isContined)
            engine.driver.HideHud(isOn ? range : null);
    }
}

/// <summary>Calls something out for as long as the key lasts.</summary>
public sealed class PlayAnnounce : KelvoScriptBase
{
    public BattleAnnounce.Type type;

    public override void OnInvoke(in ScriptCall call)
    {
        if (call.IsEnter)
            call.team?.battle.presentation.PlayAnnounce(type, call.key.length / KelvoEngine.FramesPerSecond);
    }
}

/// <summary>Announces the result.</summary>
public sealed class PlayResultAnnounce : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.team?.battle is { } battle)
            battle.presentation.PlayAnnounce(
                battle.battleResult switch
                {
                    Result.Win => BattleAnnounce.Type.Win,
                    Result.Lose or Result.Unjust or Result.Surrendered => BattleAnnounce.Type.Lose,
                    _ => BattleAnnounce.Type.Draw,
                }
            );
    }
}

/// <summary>The cut-in at the start of a Finisher, and the echo of its shouts. No other announcement is shown meanwhile.</summary>
public sealed class RisingRushCutIn : HeldScript
{
    protected override void Set(KelvoEngine engine, bool isOn)
    {
        engine.driver.HideHud(isOn ? HideHud.Range.All : null);
        engine.driver.SetEcho(isOn ? 1 : 0);
        if (isOn && engine.team is { } team)
            team.battle.presentation.PlayRisingRushCutIn(
                team,
                team.status.currentConditionFlag.Has(Condition.DoubleRisingRushLaunchAttack)
            );
    }
}

/// <summary>Says what a rising rush has come to.</summary>
public sealed class RisingRushDamageResult : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.team is not { } team)
            return;
        static int Done(TeamManager? by) => by?.status.varTeamStatus.currentRisingRushTotalDamage ?? 0;
        team.battle.presentation.ShowRisingRushDamage(Done(team) + Done(team.SubTeam));
    }
}

/// <summary>Moves the player's camera to one side of the fighter. A film should hide the way there.</summary>
public sealed class SetPlayerCameraOffsetSide : KelvoScriptBase
{
    public enum Side
    {
        Left,
        Right,
    }

    public Side side;

    protected override void OnStart(KelvoEngine engine) => engine.driver.SetPlayerCameraSide(side == Side.Left ? -1 : 1);
}
