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

/// <summary>The opponent calls out.</summary>
public sealed class PlayVoiceFromOpponent : SoundScript
{
    public int cueId;

    protected override void Play(KelvoEngine engine)
    {
        if (engine.chara?.GetTargetChara() is { } opponent)
            opponent.field.presentation.PlayVoice(opponent, cueId);
    }
}

/// <summary>The music of a draw, which its scene starts and leads through its sections.</summary>
public interface IGachaMusic
{
    void StartGachaBgm(StartGachaBgm.BgmType bgm);
    void StopGachaBgm();
    void ChangeGachaBgmBlock(int blockIndex);
}

public sealed class StartGachaBgm : SoundScript
{
    public enum BgmType
    {
        Main,
        T,
        W,
        BV,
        GB,
        VW,
    }

    public BgmType bgm;

    protected override void Play(KelvoEngine engine) => World.Current.FindService<IGachaMusic>()?.StartGachaBgm(bgm);
}

public sealed class StopGachaBgm : SoundScript
{
    protected override void Play(KelvoEngine engine) => World.Current.FindService<IGachaMusic>()?.StopGachaBgm();
}

public sealed class ChangeGachaBgmBlock : SoundScript
{
    public int blockIndex;

    protected override void Play(KelvoEngine engine) => World.Current.FindService<IGachaMusic>()?.ChangeGachaBgmBlock(blockIndex);
}
