using Vortan.Engine;

namespace Vortan.Battle.Actions;

/// <summary>The boss says a line of his entrance.</summary>
public sealed class PlayBossIntroVoice : KelvoScriptBase
{
    public int cueId;

    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.chara is { } chara && chara.field.battle.battleSetting.spec.bossIntroVoiceCueSheetName is { Length: > 0 } sheet)
            chara.field.presentation.PlayLine(chara, sheet, cueId);
    }
}
