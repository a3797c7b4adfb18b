using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Coop;

/// <summary>One of two players holds their opponent's attack.</summary>
public sealed class DopDokabakiInfo(ControlInfo holder)
{
    public ControlInfo holder { get; } = holder;

    /// <summary>The step that he must make next, or has made last.</summary>
    public Trigger.Type askedStep { get; private set; }
    public bool isAsked { get; private set; }
    public int continueCount { get; set; }

    /// <summary>In lessons: whatever the player does is right.</summary>
    public bool forceSuccessForTutorial { get; set; }

    /// <summary>For those who show it: the step has been asked for, or was right or wrong.</summary>
    public event Action<bool>? onAnswer;

    internal void Ask(Trigger.Type step) => (askedStep, isAsked) = (step, true);

    internal void Answer(bool isRight)
    {
        isAsked = false;
        onAnswer?.Invoke(isRight);
    }
}
