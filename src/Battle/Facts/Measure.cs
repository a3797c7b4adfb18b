/*
 * Turns the state of a battle into plain floats and compares them with a fixed value.
 * Comparison.Holds picks a team and a fighter index, has Read fetch the number for a Measure, and
 * hands it to Compare together with the tolerance from ToleranceOf. NaN stands for a missing value
 * along this path, so a fact about an absent partner or fighter needs no check of its own.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Facts;

/// <summary>What can be read from a battle as a number. Shares reach from 0 to 1.</summary>
public enum Measure
{
    // Of a fighter
    Health,
    HealthRate,
    HealthStockLeft,
    PooledValue,
    Counter0,
    Counter1,
    ExtraCoverCount,
    Unique,
    Effectiveness,
    IsActive,
    IsAlive,
    CharaIndex,
    Attribute,
    CharaGroup,
    ArtsGroup,

    // Of a team
    HealthLead,
    Energy,
    EnergyRate,
    Vanish,
    VanishRate,
    AliveCharaCount,
    RisingRushBallCount,
    HandCount,

    // Of the battle
    ElapsedTimeCount,
    DistanceState,
}

public enum Sign
{
    LessEqual,
    GreaterEqual,
    Less,
    Greater,
    Equal,
    NotEqual,
}

public static class Reading
{
    /// <summary>Pooled values are sums of shares, which are never exact.</summary>
    private const float PoolTolerance = 0.0001f;

    /// <summary>Not a number where there is nothing to read; such a comparison never holds.</summary>
    public static float Read(this Measure measure, TeamManager? team, int charaIndex)
    {
        // Asking for the Buddy side where one fights alone ends here. Even the measures of the
        // battle read NaN then, as they are reached through the team.
        if (team == null)
            return float.NaN;
        var status = team.status;
        // Measures of a team or the battle return from this switch, before the index is checked,
        // so they also work with -1, as for an effect that sits on a whole team. Measures of a
        // fighter belong in the second switch, behind that check.
        switch (measure)
        {
            // Compares the two fighters in the ring, whatever charaIndex says: a share of 0.8
            // against 0.5 reads 0.3, and a negative number means being behind.
            case Measure.HealthLead:
                return RateOf(team, team.activeCharaIndex) - RateOf(team.OpponentTeam, team.OpponentTeam.activeCharaIndex);
            case Measure.Energy:
                return status.varTeamStatus.energy;
            case Measure.EnergyRate:
                return Math.Clamp(status.varTeamStatus.energy / status.revisedTeamStatus.energyMax, 0, 1);
            case Measure.Vanish:
                return status.varTeamStatus.vanish;
            case Measure.VanishRate:
                return status.varTeamStatus.vanish / status.revisedTeamStatus.vanishMax;
            case Measure.AliveCharaCount:
                return status.health.GetAliveCharacterNum();
            case Measure.RisingRushBallCount:
                return status.hand.CountRisingRushBall();
            case Measure.HandCount:
                return status.hand.GetArtsCardHandCount();
            case Measure.ElapsedTimeCount:
                return team.battle.elapsedBattleTime;
            case Measure.DistanceState:
                return (int)team.distanceState;
        }
        // The lookups below index by fighter and rely on this range.
        if (charaIndex < 0 || charaIndex >= team.charaCount)
            return float.NaN;
        var character = status.varCharaStatus[charaIndex];
        return measure switch
        {
            Measure.Health => character.health,
            Measure.HealthRate => RateOf(team, charaIndex),
            Measure.HealthStockLeft => character.healthStockLeft,
            Measure.PooledValue => character.valuePool,
            Measure.Counter0 => status.RevisedOf(charaIndex).status.counter0,
            Measure.Counter1 => status.RevisedOf(charaIndex).status.counter1,
            Measure.ExtraCoverCount => character.extraCoverCount,
            Measure.Unique => character.unique,
            Measure.Effectiveness => character.effectivenessRisePer,
            Measure.IsActive => charaIndex == team.activeCharaIndex ? 1 : 0,
            Measure.IsAlive => character.isDead ? 0 : 1,
            Measure.CharaIndex => charaIndex,
            Measure.Attribute => team.GetCharacter(charaIndex)!.charaMaster.character_attribute_id,
            Measure.CharaGroup => team.GetCharacter(charaIndex)!.charaMaster.character_group_id,
            Measure.ArtsGroup => status.currentConditionFlag.Has(Condition.Attack)
                ? status.blows.GetAttackArtsStatus(charaIndex, status.currentConditionFlag).artsGroupId
                : float.NaN,
            _ => float.NaN,
        };
    }

    /// <summary>
    /// A missing left value fails with each sign, even NotEqual, although plain floats call NaN
    /// unequal to everything. A Not around such a comparison therefore holds.
    /// </summary>
    public static bool Compare(this Sign sign, float left, float right, float tolerance = 0) =>
        !float.IsNaN(left)
        && sign switch
        {
            Sign.LessEqual => left <= right,
            Sign.GreaterEqual => left >= right,
            Sign.Less => left < right,
            Sign.Greater => left > right,
            Sign.Equal => left == right || Math.Abs(left - right) < tolerance,
            _ => left != right,
        };

    /// <summary>
    /// Only Equal makes use of it: a pool of 0.99995 equals 1, one of 0.9998 does not.
    /// </summary>
    internal static float ToleranceOf(Measure measure) => measure == Measure.PooledValue ? PoolTolerance : 0;

    /// <summary>
    /// Checks no index itself. HealthRate comes here behind the range check in Read, while
    /// HealthLead passes the active indices of both teams.
    /// </summary>
    private static float RateOf(TeamManager team, int charaIndex) =>
        team.status.varCharaStatus[charaIndex].health / team.status.RevisedOf(charaIndex).status.healthMax;
}
