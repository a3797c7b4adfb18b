using Vortan.Battle.Opponents;

namespace Vortan.Battle.Tests.Plain;

/// <summary>How an opponent plays who is there for the other one's sake.</summary>
internal static class PlainPlans
{
    /// <summary>He only walks aside.</summary>
    public static AiData Walker { get; } =
        new() { decisionTree = new DecisionState(AiData.InitialAction), defaultBehaviorTree = new MoveToSide(timeSeconds: 99) };
}
