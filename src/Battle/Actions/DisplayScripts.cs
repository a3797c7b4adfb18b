using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actions;

// Commands that change what the player reads. The battle knows nothing of it.

/// <summary>The display leaves while the key lasts.</summary>
public sealed class HideHud : KelvoScriptBase
{
    public enum Range
    {
        All,
        ExceptForHealthGauge,
    }

    public Range range;

    /// <summary>It does not come back with the end of this key; a later one brings it.</summary>
    public bool isContined;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (IsEnter(handlingFlag))
            engine.chara?.driver.HideHud(range);
        else if (IsEnd(handlingFlag) && !isContined)
            engine.chara?.driver.HideHud(null);
    }
}

/// <summary>Calls something out for as long as the key lasts.</summary>
public sealed class PlayAnnounce : KelvoScriptBase
{
    public BattleAnnounce.Type type;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (IsEnter(handlingFlag))
            engine.team?.battle.presentation.PlayAnnounce(type, (keyEndFrame - keyStartFrame) / 60f);
    }
}

/// <summary>The face of whoever begins a rising rush. Nothing else is to be read meanwhile.</summary>
public sealed class RisingRushCutIn : KelvoScriptBase
{
    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine is not { team: { } team, chara: { } chara })
            return;
        if (IsEnter(handlingFlag))
        {
            team.battle.presentation.PlayRisingRushCutIn(
                team,
                team.status.currentConditionFlag.Has(Condition.DoubleRisingRushLaunchAttack)
            );
            chara.driver.HideHud(HideHud.Range.All);
        }
        else if (IsEnd(handlingFlag))
            chara.driver.HideHud(null);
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
