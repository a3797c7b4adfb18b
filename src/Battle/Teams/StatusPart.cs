/*
 * Gives the parts of a team's status a common base that reaches managers, parameters and status
 * records through the one TeamStatus passed in. The properties keep no values: each access asks
 * again, so a replaced condition flag is seen at once.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Formulas;
using Vortan.Battle.Tuning;

namespace Vortan.Battle.Teams;

/// <summary>One part of a team's status, with short names for the rest of it.</summary>
public abstract class StatusPart(TeamStatus status)
{
    protected readonly TeamStatus status = status;

    protected TeamManager teamManager => status.teamManager;
    /// <summary>
    /// Goes through the team manager, so it can only be read once the opposing team is in place.
    /// </summary>
    protected TeamStatus Opponent => teamManager.OpponentTeam.status;
    protected BattleManager Battle => teamManager.battle;
    protected BattleSystemParam Param => Battle.param;
    protected DamageExpressions Formulas => Battle.formulas;
    protected BattleRandom Random => teamManager.battleRandomObj;

    protected ConditionFlag currentConditionFlag => status.currentConditionFlag;
    protected ConditionVariationManager condVariationMgr => status.condVariationMgr;
    /// <summary>
    /// Handed out by reference because TeamStatusPack is a struct: writes must reach the team's own
    /// record, not a copy.
    /// </summary>
    protected ref TeamStatusPack revisedTeamStatus => ref status.revisedTeamStatus;
    protected VarTeamStatus varTeamStatus => status.varTeamStatus;
    protected VarCharaStatus[] varCharaStatus => status.varCharaStatus;
    protected VarCharaStatus activeCharaVarStatusRef => status.activeCharaVarStatusRef;
    protected CharaStatusPack activeCharaStatusRef => status.activeCharaStatusRef;

    protected CharaStatusPack RevisedOf(int charaIndex) => status.RevisedOf(charaIndex);

    protected CharaStatusPack BaseOf(int charaIndex) => status.BaseOf(charaIndex);

    protected VarCharaFormStatus FormOf(int charaIndex) => status.FormOf(charaIndex);
}
