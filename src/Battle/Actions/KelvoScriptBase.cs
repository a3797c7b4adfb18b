using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;

namespace Vortan.Battle.Actions;

/// <summary>
/// What a script key does at its frames. Commands are shared by all bodies that play the document, so they keep nothing
/// but their settings; a key's own memory is the temporary value.
/// </summary>
public abstract class KelvoScriptBase
{
    public virtual void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (IsStart(handlingFlag))
            OnStart(engine);
    }

    /// <summary>All that most commands need: it comes once, also when the action skips over the key, as music must follow in any case.</summary>
    protected virtual void OnStart(KelvoEngine engine) { }

    private static bool IsStart(KeyHandlingFlag flags) => (flags & (KeyHandlingFlag.OnEnter | KeyHandlingFlag.OnSkip)) != 0;

    protected static bool IsEnter(KeyHandlingFlag flags) => (flags & KeyHandlingFlag.OnEnter) != 0;

    protected static bool IsEnd(KeyHandlingFlag flags) => (flags & KeyHandlingFlag.OnTerminate) != 0;
}

/// <summary>The phase lasts at least as long as this key.</summary>
public sealed class BlockTransitionPhase : KelvoScriptBase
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
        if (engine.chara != null && (IsEnter(handlingFlag) || IsEnd(handlingFlag)))
            engine.chara.isBlockTransitionPhase = !IsEnd(handlingFlag);
    }
}

/// <summary>Abilities that wait for the action itself act now.</summary>
public sealed class InvokeAbility : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine)
    {
        if (engine.team is { } team)
            team.battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.KelvoAction, -1, team, team.activeChara);
    }
}

/// <summary>Abilities that have acted quietly may now say so.</summary>
public sealed class FlushPooledAbilityPopup : KelvoScriptBase
{
    protected override void OnStart(KelvoEngine engine) => engine.team?.abilityManager.FlushPooledPopup();
}

/// <summary>A move that deserves to end the battle. If it does, everybody hears so.</summary>
public sealed class SetMytharicFinishSection : KelvoScriptBase
{
    public bool skipWinnerDemo;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine.team is not { } team)
            return;
        if (IsEnter(handlingFlag))
            team.battle.mytharicFinishSection = new(true, skipWinnerDemo, team.side);
        else if (IsEnd(handlingFlag) && team.battle.currentFlowRole == Btl.FlowRole.Round)
            team.battle.mytharicFinishSection = default;
    }
}

/// <summary>Fighters stay where they are, whatever distance the rules want.</summary>
public sealed class DisableAdjustDistance : KelvoScriptBase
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
        if (IsEnter(handlingFlag))
            engine.chara?.field.distances.PauseAdjustDistance(true);
        else if (IsEnd(handlingFlag))
            engine.chara?.field.distances.PauseAdjustDistance(false);
    }
}

/// <summary>
/// Each blow throws the opponent back, and an art that strikes often falls on one place: he would be far away when its last blow comes.
/// </summary>
public sealed class KeepOpponentNear : KelvoScriptBase
{
    public float metres;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        if (engine.chara is not { } chara || chara.GetTargetChara() is not CharacterBase target || target.IsLock())
            return;
        var way = (target.position - chara.position) with { Y = 0 };
        if (way.Length() > metres)
            target.position -= way * (1 - metres / way.Length());
    }
}

/// <summary>The fighter does not turn to his opponent.</summary>
public sealed class HomingCut : KelvoScriptBase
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
        if (IsEnter(handlingFlag))
            engine.chara?.DisableRotate(true);
        else if (IsEnd(handlingFlag))
            engine.chara?.DisableRotate(false);
    }
}

/// <summary>Nobody sees the fighter, or his opponent, while the key lasts.</summary>
public sealed class HideCharacter : KelvoScriptBase
{
    public bool isOpponent;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        var target = isOpponent ? engine.chara?.GetTargetChara() : engine.chara;
        // Who skips the whole key has nothing to hide, and nobody would show the fighter again.
        if (target != null && (handlingFlag & KeyHandlingFlag.OnSkip) == 0)
            target.visible = IsEnd(handlingFlag);
    }
}

/// <summary>Everything runs slower or faster while the key lasts.</summary>
public sealed class ChangePlaybackSpeed : KelvoScriptBase
{
    public float speedMultiplier = 1;

    public override void OnInvoke(
        KelvoEngine engine,
        float frame,
        int keyStartFrame,
        int keyEndFrame,
        KeyHandlingFlag handlingFlag,
        ref int temporaryValue
    )
    {
        // Who stands still stays so, and the rules keep their time.
        foreach (var team in engine.team is { } own ? own.battle.Sides() : [])
            if (team.deltaTimeMultiplier != 0)
                team.deltaTimeMultiplier = IsEnd(handlingFlag) ? 1 : speedMultiplier;
    }
}

/// <summary>Copies of the fighter stay behind him while the key lasts.</summary>
public sealed class GenerateAfterImage : KelvoScriptBase
{
    public int count = 4,
        freqencyFrame = 2;
    public bool destroyAllOnTerminate = true;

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
            engine.chara?.driver.StartGeneratingAfterImage(count, freqencyFrame);
        else if (IsEnd(handlingFlag))
            engine.chara?.driver.EndGeneratingAfterImage(destroyAllOnTerminate);
    }
}

/// <summary>The player's view changes to one side of his fighter, best behind a film that hides the way there.</summary>
public sealed class SetPlayerCameraOffsetSide : KelvoScriptBase
{
    public enum Side
    {
        Left,
        Right,
    }

    public Side side;

    protected override void OnStart(KelvoEngine engine) => engine.chara?.driver.SetPlayerCameraSide(side == Side.Left ? -1 : 1);
}
