using Vortan.Engine;

namespace Vortan.Battle.Actions;

/// <summary>A command that does one thing when its key begins, also when the action skips over it: music must follow in any case.</summary>
public abstract class SoundScript : KelvoScriptBase
{
    public sealed override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (IsStart(handlingFlag))
            Play(engine);
    }

    protected abstract void Play(KelvoEngine engine);
}

/// <summary>The boss says a line of his entrance.</summary>
public sealed class PlayBossIntroVoice : SoundScript
{
    public int cueId;

    protected override void Play(KelvoEngine engine)
    {
        if (engine.chara is { } chara && chara.field.battle.battleSetting.spec.bossIntroVoiceCueSheetName is { Length: > 0 } sheet)
            chara.field.presentation.PlayLine(chara, sheet, cueId);
    }
}
