namespace Vortan.Battle.Opponents;

/// <summary>How a team plays that no person plays. A team names one in <see cref="Setting.TeamInfo.aiDataAssetName"/>.</summary>
public sealed record AiData
{
    /// <summary>The state in which every round begins.</summary>
    public const string InitialAction = nameof(InitialAction);

    /// <summary>The plan for AUTO.</summary>
    public const string AutoMode = "AutoModeAiData";

    /// <summary>The same beside a partner.</summary>
    public const string Partner = "PartnerAiData";

    /// <summary>For the very first fights.</summary>
    public const string Gentle = "Novice0";

    /// <summary>For fights without a plan of their own.</summary>
    public const string Sparring = "Duellist0";

    /// <summary>Names the state.</summary>
    public required Node decisionTree { get; init; }

    /// <summary>For states without a tree of their own.</summary>
    public required Node defaultBehaviorTree { get; init; }

    /// <summary>What the team does in each state.</summary>
    public Dictionary<string, Node> behaviorTreeMap { get; init; } = [];

    /// <summary>The percentages below decide rising rushes, and not the computer's luck.</summary>
    public bool useRisingRushResultControl { get; init; }

    /// <summary>The chance, in percent, that the player's rising rush succeeds, by the card that ends it.</summary>
    public int[] playerOffenseRRWinPercentage { get; init; } = [100, 100, 100, 100];

    /// <summary>The player's chance to escape a Finisher, by the chosen card. Percent.</summary>
    public int[] playerDefenseRRWinPercentage { get; init; } = [100, 100, 100, 100];

    /// <summary>Where the computer stops the gauge of a clash, from 0 to 1, and how far it may be off.</summary>
    public float dokabakiScoreRate { get; init; } = .5f;
    public float dokabakiScoreVariabilityRate { get; init; } = .05f;

    /// <summary>Cards with a ball of the rising rush or an ability go first.</summary>
    public bool enablePrioritizingBallAndAbility { get; init; }

    /// <summary>The trees are ticked once in a phase, and not in every frame.</summary>
    public bool disableFrameTreeUpdate { get; init; }
    public UseArtsAttack.Version useArtsAttackVersion { get; init; }
}

/// <summary>All of them by name.</summary>
public sealed class AiPlans
{
    public Dictionary<string, AiData> plans { get; init; } = [];

    public AiData? Find(string name) => plans.GetValueOrDefault(name);
}
