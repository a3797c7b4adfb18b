using System.Collections;
using System.Text.Json.Serialization;

namespace Vortan.Battle.Opponents;

/// <summary>How a part of a plan stands at the end of a phase.</summary>
public enum Progress
{
    Running,
    Success,
    Failure,
}

/// <summary>
/// A part of a plan. It only describes; what happens in a battle lives in the run, so that all opponents may share a plan.
/// Content writes plans with <see cref="PlanWords"/>.
/// </summary>
[JsonDerivedType(typeof(InTurn), nameof(InTurn)), JsonDerivedType(typeof(FirstOf), nameof(FirstOf))]
[JsonDerivedType(typeof(Inverter), nameof(Inverter)), JsonDerivedType(typeof(Success), nameof(Success))]
[JsonDerivedType(typeof(WeightedRandomBranch), nameof(WeightedRandomBranch))]
[JsonDerivedType(typeof(CheckFact), nameof(CheckFact)), JsonDerivedType(typeof(CheckChance), nameof(CheckChance))]
[JsonDerivedType(typeof(CheckThreat), nameof(CheckThreat)), JsonDerivedType(typeof(CheckOpening), nameof(CheckOpening))]
[JsonDerivedType(typeof(CheckCustomFlag), nameof(CheckCustomFlag)), JsonDerivedType(typeof(CheckPlayerAction), nameof(CheckPlayerAction))]
[JsonDerivedType(typeof(CanUseArts), nameof(CanUseArts)), JsonDerivedType(typeof(HasArtsCardHand), nameof(HasArtsCardHand))]
[JsonDerivedType(typeof(CheckCompany), nameof(CheckCompany)), JsonDerivedType(typeof(CheckLeader), nameof(CheckLeader))]
[JsonDerivedType(typeof(CheckPlainBlow), nameof(CheckPlainBlow))]
[JsonDerivedType(typeof(DecisionState), nameof(DecisionState)), JsonDerivedType(typeof(WaitForPhase), nameof(WaitForPhase))]
[JsonDerivedType(typeof(AddCustomFlag), nameof(AddCustomFlag)), JsonDerivedType(typeof(RemoveCustomFlag), nameof(RemoveCustomFlag))]
[JsonDerivedType(typeof(MoveToDistance), nameof(MoveToDistance)), JsonDerivedType(typeof(StepToDistance), nameof(StepToDistance))]
[JsonDerivedType(typeof(MoveToSide), nameof(MoveToSide)), JsonDerivedType(typeof(UseCharge), nameof(UseCharge))]
[JsonDerivedType(typeof(UseChaseStep), nameof(UseChaseStep)), JsonDerivedType(typeof(UseSideStep), nameof(UseSideStep))]
[JsonDerivedType(typeof(UseNormalAttack), nameof(UseNormalAttack)), JsonDerivedType(typeof(UseArtsAttack), nameof(UseArtsAttack))]
[JsonDerivedType(typeof(UseRisingRush), nameof(UseRisingRush)), JsonDerivedType(typeof(UseMainAbility), nameof(UseMainAbility))]
[JsonDerivedType(typeof(UseCharacterChange), nameof(UseCharacterChange))]
[JsonDerivedType(typeof(UseFilteredCharacterChange), nameof(UseFilteredCharacterChange))]
[JsonDerivedType(typeof(UseHelp), nameof(UseHelp))]
public abstract record Node
{
    /// <summary>One answer a phase, until one that is not <see cref="Progress.Running"/>.</summary>
    public abstract IEnumerator<Progress> Run(AIControllerBase ai);
}

/// <summary>Something that is known at once.</summary>
public abstract record Check : Node
{
    private static readonly Known yes = new(Progress.Success);
    private static readonly Known no = new(Progress.Failure);

    public override IEnumerator<Progress> Run(AIControllerBase ai) => Holds(ai) ? yes : no;

    protected abstract bool Holds(AIControllerBase ai);

    /// <summary>The same answer for everybody who asks, so nothing is made for a question.</summary>
    private sealed class Known(Progress answer) : IEnumerator<Progress>
    {
        public Progress Current => answer;
        object IEnumerator.Current => answer;

        public bool MoveNext() => true;

        public void Reset() { }

        public void Dispose() { }
    }
}

/// <summary>One after the other, until one fails.</summary>
public sealed record InTurn(Node[] nodes) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        foreach (var node in nodes)
        {
            var run = node.Run(ai);
            while (run.MoveNext() && run.Current == Progress.Running)
                yield return Progress.Running;
            if (run.Current != Progress.Failure)
                continue;
            yield return Progress.Failure;
            yield break;
        }
        yield return Progress.Success;
    }
}

/// <summary>The first that succeeds.</summary>
public sealed record FirstOf(Node[] nodes) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        foreach (var node in nodes)
        {
            var run = node.Run(ai);
            while (run.MoveNext() && run.Current == Progress.Running)
                yield return Progress.Running;
            if (run.Current == Progress.Failure)
                continue;
            yield return Progress.Success;
            yield break;
        }
        yield return Progress.Failure;
    }
}

public sealed record Inverter(Node node) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        var run = node.Run(ai);
        while (run.MoveNext() && run.Current == Progress.Running)
            yield return Progress.Running;
        yield return run.Current == Progress.Failure ? Progress.Success : Progress.Failure;
    }
}

public sealed record Success : Check
{
    protected override bool Holds(AIControllerBase ai) => true;
}

/// <summary>One of several, by lot.</summary>
/// <param name="weightOfChildren">One for each; those of weight 0 are never chosen.</param>
public sealed record WeightedRandomBranch(int[] weightOfChildren, Node[] children) : Node
{
    public override IEnumerator<Progress> Run(AIControllerBase ai)
    {
        var lot = ai.Random.Next(weightOfChildren.Sum());
        var chosen = 0;
        while (lot >= weightOfChildren[chosen])
            lot -= weightOfChildren[chosen++];
        return children[chosen].Run(ai);
    }
}
