/*
 * Decides which calls a key gets as the action's frame moves. The engine calls TerminateOnTail and
 * then Update for a step, Terminate at a transition, and Reset after a jump back. The two flags
 * handled and terminated carry the state between these calls: neither is set before entry, the
 * first from then on, and both after the end.
 */
namespace Vortan.Battle.Actions;

[Flags]
public enum KeyHandlingFlag
{
    None,
    OnEnter = 1,
    OnBody = 2,
    OnTail = 4,
    OnSkip = 8,
    OnTerminate = 16,
    FrameChanged = 1024,
}

/// <summary>
/// These values share no bit with KeyHandlingFlag.
/// </summary>
[Flags]
public enum KeyInterruptHandlingFlag
{
    OnSuspend = 64,
    OnResume = 128,
}

/// <summary>The course of one key while its action plays: entered, running, ended.</summary>
internal struct TimelineKeyHandler(KelvoEngine engine, TimelineKey key)
{
    public const int NoTemporaryValue = int.MaxValue;

    public readonly TimelineKey key = key;
    private readonly float startFrame = key.frameRange.start,
        endFrame = key.frameRange.end;
    public bool handled,
        terminated;

    /// <summary>Whatever the key's kind must remember between two calls.</summary>
    public int temporaryValue = NoTemporaryValue;

    public void Update(float currentFrame, float handlingFrame)
    {
        // The condition is tested again at each step. A key whose condition turns true in
        // mid-range enters there, and one whose condition turns false gets no body calls but can
        // still be ended.
        if (terminated || !engine.HandleEvaluation(key.evaluationMethod, key.evaluatorId, key.customConditionFlag))
            return;
        KeyHandlingFlag flags;
        // A key from 10 to 11 is entered at 10 and no longer runs at 11. A step from 9.5 to 11.5
        // never lands inside it and reports OnSkip instead.
        if (startFrame <= handlingFrame && handlingFrame < endFrame)
            flags = handled ? KeyHandlingFlag.OnBody : KeyHandlingFlag.OnEnter | KeyHandlingFlag.OnBody;
        else if (currentFrame < startFrame && handlingFrame >= endFrame)
            flags = KeyHandlingFlag.OnSkip;
        else
            return;
        if (currentFrame != handlingFrame)
            flags |= KeyHandlingFlag.FrameChanged;
        engine.HandleKey(key, handlingFrame, flags, ref temporaryValue);
        handled = true;
    }

    public void TerminateOnTail(float currentFrame, float handlingFrame)
    {
        // Keys with terminateOnChangeAction outlive their range and wait for Terminate.
        if (!handled || terminated || currentFrame == handlingFrame || key.terminateOnChangeAction || currentFrame < startFrame)
            return;
        if (currentFrame < endFrame && endFrame <= handlingFrame)
            End(handlingFrame);
    }

    /// <summary>Ends the key early because the action changes or jumps to another frame.</summary>
    public void Terminate(bool actionChanged, bool forceTermnate, float frame)
    {
        if (!handled || terminated)
            return;
        // On a jump forward to 12 a key from 5 to 15 runs on, while a jump to 20 ends it. A jump
        // back ends running keys except those with terminateOnChangeAction.
        if (actionChanged || (forceTermnate ? !key.terminateOnChangeAction : !(startFrame < frame && frame < endFrame)))
            End(frame);
    }

    public readonly bool IsRunning => handled && !terminated;

    public void Reset()
    {
        if (!key.onceOnly)
            handled = terminated = false;
    }

    private void End(float frame)
    {
        engine.HandleKey(key, frame, KeyHandlingFlag.OnTerminate, ref temporaryValue);
        terminated = true;
    }
}
