using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>What the alert mark tells of the next blow.</summary>
public static class Threat
{
    /// <summary>An attack comes at the team. A common opponent strikes only one of two.</summary>
    public static bool IsAnnounced(TeamManager team) =>
        team.OpponentTeam.OpponentTeam == team && team.OpponentTeam.status.currentConditionFlag.Has(Condition.AttackWarning);

    /// <summary>A step aside evades it.</summary>
    public static bool CanBeEvaded(TeamManager team) =>
        IsAnnounced(team)
        && team.status.gauges.CanSpendVanish()
        && team.control.phaseAction.Count == 0
        && !team.OpponentTeam.status.currentConditionFlag.Has(Condition.ArtsAreaAttack);
}
