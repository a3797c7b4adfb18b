using Vortan.Battle.Btl;

namespace Vortan.Battle.Teams;

/// <summary>All that a team has and is worth: health, gauges, cards, conditions and the damage that it deals and takes.</summary>
public sealed partial class TeamStatus
{
    /// <summary>What the active character does in this phase.</summary>
    public ConditionFlag currentConditionFlag { get; private set; }
}
