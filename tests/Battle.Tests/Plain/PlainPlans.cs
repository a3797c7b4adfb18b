using Vortan.Battle.Opponents;

namespace Vortan.Battle.Tests.Plain;

/// <summary>Plans of opponents that only serve a test.</summary>
internal static class PlainPlans
{
    /// <summary>Only steps aside.</summary>
    public static AiData Walker { get; } =
        new() { decisionTree = new DecisionState(AiData.InitialAction), defaultBehaviorTree = new MoveToSide(timeSeconds: 99) };
}
