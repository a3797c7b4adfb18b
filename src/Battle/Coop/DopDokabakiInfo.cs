using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Coop;

/// <summary>One of two players holds their opponent's attack.</summary>
public sealed class DopDokabakiInfo(ControlInfo holder)
{
    public ControlInfo holder { get; } = holder;

    /// <summary>The next step to make, or the last one made.</summary>
    public Trigger.Type askedStep { get; private set; }
    public bool isAsked { get; private set; }
    public int continueCount { get; set; }

    /// <summary>In lessons: whatever the player does is right.</summary>
    public bool forceSuccessForTutorial { get; set; }

    /// <summary>For the display: a step was asked for, or answered rightly or wrongly.</summary>
    public event Action<bool>? onAnswer;

    internal void Ask(Trigger.Type step) => (askedStep, isAsked) = (step, true);

    internal void Answer(bool isRight)
    {
        isAsked = false;
        onAnswer?.Invoke(isRight);
    }
}
