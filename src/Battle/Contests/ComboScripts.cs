using Vortan.Battle.Actions;

namespace Vortan.Battle.Contests;

/// <summary>The next part of a rising rush begins, although this action goes on.</summary>
public sealed class ComboModePlayNext : KelvoScriptBase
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
        if (IsStart(handlingFlag))
            engine.team?.battle.comboModeManager.RequestPlayNext();
    }
}

/// <summary>The whole team joins in.</summary>
public sealed class ComboModePlayFinish : KelvoScriptBase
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
        if (IsStart(handlingFlag))
            engine.team?.battle.comboModeManager.PlayFinishAction();
    }
}

/// <summary>Both sides' deciding cards are shown.</summary>
public sealed class RisingRushBonusResult : KelvoScriptBase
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
        if (IsStart(handlingFlag))
            engine.team?.battle.comboModeManager.RequestViewBonusResult();
    }
}
