using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

// "Own" is the team whose tree it is, "Player" the team that it fights, "Buddy" its partner.

public enum Method
{
    LessEqual,
    GreaterEqual,
}

/// <summary>A condition that measures something.</summary>
public abstract record Measurement(Method evaluationMethod) : Check
{
    protected bool Fits(float measured, float threshold) =>
        evaluationMethod == Method.LessEqual ? measured <= threshold : measured >= threshold;

    protected static float HealthRateOf(TeamManager team) =>
        Math.Clamp(team.status.activeCharaVarStatusRef.health / team.status.activeCharaStatusRef.status.healthMax, 0, 1);
}

public sealed record CanUseArts(ArtsType type) : Check
{
    protected override bool Holds() =>
        status.varTeamStatus.energy >= status.GetArtsCost(type) && status.hand.FindArtsCardInHand(type, onlyAvailable: true) >= 0;
}

public sealed record CanUseRisingRush : Check
{
    protected override bool Holds() => team.CanUseRisingRush();
}

public sealed record CanUseVanish : Check
{
    protected override bool Holds() => status.gauges.CanSpendVanish();
}

public sealed record CheckAbilityScoreMain(int point, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(ai.ScoreMainAbility(team.activeCharaIndex), point);
}

public sealed record CheckAbilityScoreExtra(int point, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(ai.ScoreExtraAbility(team.activeCharaIndex), point);
}

public sealed record CheckCustomFlag(string flagName) : Check
{
    protected override bool Holds() => ai.IsExistCustomFlag(flagName);
}

public sealed record CheckDistance(Distance.StateFlag matchingDistance) : Check
{
    protected override bool Holds() => (Distance.StateToFlag(battle.playerTeam.distanceState) & matchingDistance) != 0;
}

/// <param name="timeCount">Seconds of battle time.</param>
public sealed record CheckElapsedBattleTime(int timeCount, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(battle.elapsedBattleTime, timeCount);
}

public sealed record CheckOwnActiveCharaEffectiveness(int risePer, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(status.activeCharaVarStatusRef.effectivenessRisePer, risePer);
}

public sealed record CheckOwnActiveCharaElement(int elementId) : Check
{
    protected override bool Holds() => Array.IndexOf(team.activeChara.charaMaster.elementIds, elementId) >= 0;
}

public sealed record CheckOwnActiveCharaHealthRate(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(HealthRateOf(team), rate);
}

public sealed record CheckOwnActiveCharaIndex(int index) : Check
{
    protected override bool Holds() => team.activeCharaIndex == index;
}

public sealed record CheckOwnAliveCharaCount(int count, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(status.health.GetAliveCharacterNum(), count);
}

public sealed record CheckOwnArtsGroup(CheckOwnArtsGroup.ArtsType type, int artsGroupId) : Check
{
    public enum ArtsType
    {
        Strike,
        Shot,
        Special,
        Extra,
        Ultimate,
    }

    protected override bool Holds()
    {
        var pack = status.activeCharaStatusRef;
        return (type == ArtsType.Ultimate ? pack.ultimateArtsStatus : pack.normalArtsStatus[(int)type]).artsGroupId == artsGroupId;
    }
}

/// <summary>What the team did in the last phase: all bits of one set, and none of the other.</summary>
public sealed record CheckOwnCondition(ulong include, ulong exclude = 0) : Check
{
    protected override bool Holds() => Fits(ai.prevOwnConditionFlag, include, exclude);

    internal static bool Fits(ulong flags, ulong include, ulong exclude) => (flags & include) == include && (flags & exclude) == 0;
}

public sealed record CheckOwnDopEnemyShieldState(bool isShieldEnable) : Check
{
    protected override bool Holds() =>
        isShieldEnable
            ? status.IsDopEnemyHeatState(DopEnemyHeatState.Heated) || status.IsDopEnemyHeatState(DopEnemyHeatState.Inflamed)
            : status.IsDopEnemyHeatState(DopEnemyHeatState.Cooleddown) || status.IsDopEnemyHeatState(DopEnemyHeatState.Heating);
}

public sealed record CheckOwnLifeStockLeft(int value, CheckOwnLifeStockLeft.Sign signType) : Check
{
    public enum Sign
    {
        LE,
        GE,
        L,
        G,
        EQ,
    }

    protected override bool Holds()
    {
        var left = status.activeCharaVarStatusRef.healthStockLeft;
        return signType switch
        {
            Sign.LE => left <= value,
            Sign.GE => left >= value,
            Sign.L => left < value,
            Sign.G => left > value,
            _ => left == value,
        };
    }
}

public sealed record CheckOwnVanishSuccess : Check
{
    protected override bool Holds() => status.currentConditionFlag.Has(Condition.Dodge);
}

/// <summary>What the player has just chosen. Only opponents ask for it.</summary>
/// <param name="checkFor">Bits of <see cref="AIController.PlayerActionType"/>.</param>
public sealed record CheckPlayerAction(uint checkFor) : Check
{
    protected override bool Holds() => ai is AIController enemyAi && (enemyAi.GetPlayerActionFlag() & checkFor) != 0;
}

public sealed record CheckPlayerActiveCharaElement(int elementId) : Check
{
    protected override bool Holds() => Array.IndexOf(team.OpponentTeam.activeChara.charaMaster.elementIds, elementId) >= 0;
}

public sealed record CheckPlayerAliveCharaCount(int count, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(team.OpponentTeam.status.health.GetAliveCharacterNum(), count);
}

public sealed record CheckPlayerCondition(ulong include, ulong exclude = 0) : Check
{
    protected override bool Holds() =>
        CheckOwnCondition.Fits(ai.prevPlayerConditionFlag, include, exclude | ConditionFlag.Bit(Condition.RisingRushMode));
}

public sealed record CheckPlayerVanish(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds()
    {
        var opponent = team.OpponentTeam.status;
        return Fits(opponent.varTeamStatus.vanish / opponent.revisedTeamStatus.vanishMax, rate);
    }
}

public sealed record CheckPlayerVanishSuccess : Check
{
    protected override bool Holds() => team.OpponentTeam.status.currentConditionFlag.Has(Condition.Dodge);
}

public sealed record HasAnyArtsCardHand(int count, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(status.hand.GetArtsCardHandCount(), count);
}

public sealed record HasArtsCardHand(ArtsType type) : Check
{
    protected override bool Holds() => status.hand.GetArtsCardHandCount(type) > 0;
}

public sealed record HasEnergy(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Math.Clamp(status.varTeamStatus.energy / status.revisedTeamStatus.energyMax, 0, 1), rate);
}

// Tandem only; false in all other battles.

public sealed record Dop_IsDopMode : Check
{
    protected override bool Holds() => battle.IsDopMode;
}

public sealed record Dop_CheckOwnBuddyCharaHealthRate(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => team.SubTeam is { } buddy && Fits(HealthRateOf(buddy), rate);
}

public sealed record Dop_CheckOwnBuddyCondition(ulong include, ulong exclude = 0) : Check
{
    protected override bool Holds() =>
        team.SubTeam is { } buddy
        && (ai.prevOwnConditionFlag & ConditionFlag.Bit(Condition.RisingRushMode)) == 0
        && CheckOwnCondition.Fits(buddy.status.currentConditionFlag, include, exclude);
}

/// <summary>The partner's share of health, measured by the own one.</summary>
public sealed record Dop_CompareOwnBuddyCharaHealthRateTo(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() =>
        team.SubTeam is { } buddy && HealthRateOf(team) is not 0 and var own && Fits(HealthRateOf(buddy) / own, rate);
}

public sealed record Dop_IsOppnentTargetBuddy : Check
{
    protected override bool Holds() => team.SubTeam is { } buddy && team.OpponentTeam.OpponentTeam == buddy;
}

public sealed record Dop_IsOpponentSieldEnable : Check
{
    protected override bool Holds() => team.OpponentTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Heated);
}

public sealed record Dop_IsOwnBuddyDopDokabaki : Check
{
    protected override bool Holds() =>
        team.SubTeam is { } buddy && battle.sequenceManager.currentDopDokabakiInfo is { } clash && clash.holder.team == buddy;
}
