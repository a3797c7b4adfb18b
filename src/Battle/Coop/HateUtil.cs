/*
 * Holds the table of hate that each action earns and uses it to settle whom the common opponent
 * goes for. The Add methods look up an amount by team and action, scale it while the opponent uses
 * arts, and store it in the team's status, partly for the partner too. GetPlayerHatedByEnemy later
 * reads these sums together with locks and deaths, and changes nothing itself.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Coop;

/// <summary>When an attack begins, and when it ends with or without a hit.</summary>
public readonly record struct SAttackHateData(int start, int hit, int miss);

/// <summary>
/// What is not set stays 0 and earns nothing.
/// </summary>
public sealed record SActionHateData
{
    public SAttackHateData normalAttack { get; init; }
    public SAttackHateData artsStrike { get; init; }
    public SAttackHateData artsShot { get; init; }
    public SAttackHateData artsSpecial { get; init; }
    public SAttackHateData artsExtra { get; init; }
    public SAttackHateData artsUltimate { get; init; }
    public SAttackHateData risingRush { get; init; }
    public int frontStep { get; init; }
    public int sideStep { get; init; }
    public int backStep { get; init; }
    public int mainAbility { get; init; }
}

/// <summary>How much hate everything earns.</summary>
public sealed record SHateData
{
    public SActionHateData playerAction { get; init; } = new();

    /// <summary>Counts for the player that the opponent faces.</summary>
    public SActionHateData enemyAction { get; init; } = new();
    public int ownCover { get; init; }
    public int receiveCover { get; init; }
    public int ownProvocation { get; init; }
    public int buddyProvocation { get; init; }

    /// <summary>Factor for hits while the opponent uses arts.</summary>
    public float enemyIsAttacking { get; init; } = 1;

    /// <summary>
    /// Takes the counters for steps, the main ability and the start of attacks. Others, such as
    /// those for a finished attack, give 0.
    /// </summary>
    public int GetActionStartHate(TeamManager team, Counter actionType)
    {
        var side = Of(team);
        return actionType switch
        {
            Counter.SideStep => side.sideStep,
            Counter.FrontStep => side.frontStep,
            Counter.BackStep => side.backStep,
            Counter.MainAbility => side.mainAbility,
            Counter.NormalAttackStart => side.normalAttack.start,
            Counter.StrikeArtsStart => side.artsStrike.start,
            Counter.ShotArtsStart => side.artsShot.start,
            Counter.SpecialArtsStart => side.artsSpecial.start,
            Counter.ExtraArtsStart => side.artsExtra.start,
            Counter.UltimateArtsStart => side.artsUltimate.start,
            Counter.RisingRushStart => side.risingRush.start,
            _ => 0,
        };
    }

    /// <summary>
    /// Expects the counter of the attack itself, not of its start: StrikeArtsAttack finds a value,
    /// StrikeArtsStart gives 0.
    /// </summary>
    public int GetActionHitHate(TeamManager team, Counter actionType) => AttackOf(Of(team), actionType).hit;

    public int GetActionMissHate(TeamManager team, Counter actionType) => AttackOf(Of(team), actionType).miss;

    private SActionHateData Of(TeamManager team) => team.side == TeamSide.Enemy ? enemyAction : playerAction;

    /// <summary>
    /// An unlisted counter gives the default, whose hit and miss are both 0.
    /// </summary>
    private static SAttackHateData AttackOf(SActionHateData side, Counter attack) =>
        attack switch
        {
            Counter.NormalAttack => side.normalAttack,
            Counter.StrikeArtsAttack => side.artsStrike,
            Counter.ShotArtsAttack => side.artsShot,
            Counter.SpecialArtsAttack => side.artsSpecial,
            Counter.ExtraArtsAttack => side.artsExtra,
            Counter.UltimateArtsAttack => side.artsUltimate,
            _ => default,
        };
}

/// <summary>Decides which of two players the opponent attacks.</summary>
public static class HateUtil
{
    /// <summary>The locked target, or else the player with more hate. Equal hate: the player who acts first in the battle.</summary>
    public static TeamManager GetPlayerHatedByEnemy(BattleManager battle)
    {
        // Without a partner there is no choice, and HateOf, which needs the status for two
        // players, is not reached.
        if (battle.playerSubTeam is not { } partner)
            return battle.playerTeam;
        var (own, other) = (HateOf(battle.playerTeam), HateOf(partner));
        // A single lock beats any amount of hate: a locked player with 10 is chosen over one with
        // 500.
        if (own.IsLocked != other.IsLocked)
            return own.IsLocked ? battle.playerTeam : partner;
        // At this point both are locked or neither is. With two locks the hate is not compared;
        // initiative decides, as in a tie.
        if (own.IsLocked || own.Hate == other.Hate)
            return battle.playerInitiative ? battle.playerTeam : partner;
        return own.Hate > other.Hate ? battle.playerTeam : partner;
    }

    public static void AddActionStartHate(TeamManager team, Counter actionType) =>
        Add(team, team.battle.param.hateData.GetActionStartHate(team, actionType));

    public static void AddAttackHate(TeamManager team, Counter attackType, bool attackHit)
    {
        var data = team.battle.param.hateData;
        Add(team, attackHit ? data.GetActionHitHate(team, attackType) : data.GetActionMissHate(team, attackType));
    }

    /// <summary>
    /// The partner's share is a parameter of its own; if it is negative, it draws hate away from
    /// the partner.
    /// </summary>
    public static void AddProvocationHate(TeamManager team) =>
        Add(team, team.battle.param.hateData.ownProvocation, team.battle.param.hateData.buddyProvocation);

    public static void AddCoverHate(TeamManager team) =>
        Add(team, team.battle.param.hateData.ownCover, team.battle.param.hateData.receiveCover);

    /// <summary>
    /// A dead fighter's lock does not count, and -1 loses to a living partner with 0 or more. If
    /// both are dead, they tie.
    /// </summary>
    private static (int Hate, bool IsLocked) HateOf(TeamManager team) =>
        team.status.activeCharaVarStatusRef.isDead
            ? (-1, false)
            : (team.status.GetDopPlayerHate(), team.status.varDopTeamStatus!.targetLock);

    /// <summary>
    /// Without a partner, the second share is dropped.
    /// </summary>
    private static void Add(TeamManager team, int own, int partner = 0)
    {
        // The factor applies to everything added here, to steps and the partner's share as well as
        // to hits.
        var factor = team.OpponentTeam.status.currentConditionFlag.Has(Condition.Arts) ? team.battle.param.hateData.enemyIsAttacking : 1;
        team.status.AddDopPlayerHate(Scale(own));
        team.SubTeam?.status.AddDopPlayerHate(Scale(partner));

        // Just gains are scaled, and fractions are cut off: 5 at a factor of 1.5 gives 7, while -5
        // stays -5.
        int Scale(int hate) => hate > 0 ? (int)(factor * hate) : hate;
    }
}
