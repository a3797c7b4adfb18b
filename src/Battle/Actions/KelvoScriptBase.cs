using Vortan.Battle.Actors;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Actions;

/// <summary>One call of a script key. A key that is entered gets one call with <see cref="IsEnter"/>, then one for each frame, then one with <see cref="IsEnd"/>.</summary>
public readonly ref struct ScriptCall(KelvoEngine engine, float frame, SIntRange key, KeyHandlingFlag flags, ref int temporaryValue)
{
    public readonly KelvoEngine engine = engine;

    /// <summary>The frame of the action.</summary>
    public readonly float frame = frame;
    public readonly SIntRange key = key;

    /// <summary>The memory of this key alone.</summary>
    public readonly ref int temporaryValue = ref temporaryValue;

    public CharacterBase? chara => engine.chara;
    public TeamManager? team => engine.team;
    public bool IsEnter => (flags & KeyHandlingFlag.OnEnter) != 0;

    /// <summary>Also with the call that enters the key.</summary>
    public bool IsBody => (flags & KeyHandlingFlag.OnBody) != 0;

    /// <summary>One step went over the whole key; no other call comes.</summary>
    public bool IsSkip => (flags & KeyHandlingFlag.OnSkip) != 0;
    public bool IsEnd => (flags & KeyHandlingFlag.OnTerminate) != 0;

    /// <summary>Seconds since the key began.</summary>
    public float Seconds => (frame - key.start) / KelvoEngine.FramesPerSecond;
}

/// <summary>
/// What a script key does. All bodies that play a document share its commands, so a command keeps only its settings.
/// Most commands are one of three kinds: this one acts once, <see cref="HeldScript"/> lasts as long as its key, and the
/// others override <see cref="OnInvoke"/>.
/// </summary>
public abstract class KelvoScriptBase
{
    public virtual void OnInvoke(in ScriptCall call)
    {
        if (call.IsEnter || call.IsSkip)
            OnStart(call.engine);
    }

    /// <summary>Comes once, also for a key that is skipped.</summary>
    protected virtual void OnStart(KelvoEngine engine) { }
}

/// <summary>Changes something when its key begins, and changes it back when the key ends.</summary>
public abstract class HeldScript : KelvoScriptBase
{
    public sealed override void OnInvoke(in ScriptCall call)
    {
        if (call.IsEnter || call.IsEnd)
            Set(call.engine, call.IsEnter);
    }

    protected abstract void Set(KelvoEngine engine, bool isOn);
}
