namespace Vortan.Game.Results;

/// <summary>What is known about a lost fight. It tells one reason and the steps that follow from it, so that no two of them contradict each other.</summary>
public sealed record Defeat
{
    private const int MostSteps = 2;

    public enum Cause
    {
        /// <summary>How the player has fought.</summary>
        Hand,

        /// <summary>The other side was stronger.</summary>
        Strength,

        /// <summary>Somebody who would have done better stood by.</summary>
        Choice,

        /// <summary>He has given up a fight that he could have won.</summary>
        Left,
        Even,
    }

    public enum Step
    {
        /// <summary>The same fight, with what he has just learnt.</summary>
        TryAgain,

        /// <summary>Into the ring with whoever does better there.</summary>
        TakeAlong,

        /// <summary>Somebody who fights next time gets stronger with what the player has.</summary>
        Grow,

        /// <summary>A stage that he has won before.</summary>
        Train,
    }

    /// <summary>There is something that he can do better himself.</summary>
    public bool HasLesson { get; init; }

    /// <summary>It weighs more than any strength: he has hardly fought, or against shields.</summary>
    public bool IsLessonGrave { get; init; }
    public bool IsWeaker { get; init; }
    public bool IsLeft { get; init; }

    /// <summary>What he can do at this moment, without buying or unlocking anything.</summary>
    public required IReadOnlySet<Step> Possible { get; init; }

    public Cause Why =>
        HasLesson && IsLessonGrave ? Cause.Hand
        : IsWeaker ? Cause.Strength
        : Possible.Contains(Step.TakeAlong) ? Cause.Choice
        : HasLesson ? Cause.Hand
        : IsLeft ? Cause.Left
        : Cause.Even;

    /// <summary>What helps most comes first.</summary>
    public IEnumerable<Step> Steps =>
        (
            Why switch
            {
                Cause.Hand => (Step[])[Step.TryAgain, Step.TakeAlong, Step.Grow, Step.Train],
                _ => [Step.TakeAlong, Step.Grow, Step.TryAgain, Step.Train],
            }
        )
            .Where(Possible.Contains)
            .Take(MostSteps);
}
