using Vortan.Battle.Actions;

namespace Vortan.Battle.Contests;

/// <summary>The next part of a rising rush begins, although this action goes on.</summary>
public sealed class ComboModePlayNext : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.team?.battle.comboModeManager.RequestPlayNext();
}

/// <summary>The whole team joins in.</summary>
public sealed class ComboModePlayFinish : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.team?.battle.comboModeManager.PlayFinishAction();
}

/// <summary>Both sides' deciding cards are shown.</summary>
public sealed class RisingRushBonusResult : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.team?.battle.comboModeManager.RequestViewBonusResult();
}
