/*
 * Supplies the conditions of a behaviour tree: each looks at the battle in Holds, whose answer
 * Check turns into Success or Failure within the same tick. What they read comes through ai, team,
 * status and battle, which Node.Tick sets up first, so Holds must not be called on its own.
 * Conditions that compare a number derive from Measurement, where the measured value stands on the
 * left and the threshold from the data on the right. None keeps a result between ticks, so the
 * plain Node.Copy is enough for them.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Facts;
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
    /// <summary>
    /// Both methods include the threshold itself: a measured .3 fits a threshold of .3 either way.
    /// Whole numbers are compared as floats.
    /// </summary>
    protected bool Fits(float measured, float threshold) =>
        (evaluationMethod == Method.LessEqual ? Sign.LessEqual : Sign.GreaterEqual).Compare(measured, threshold);

    /// <param name="of">The own team if null.</param>
    protected bool Fits(Measure measure, float threshold, TeamManager? of = null) => Fits(Read(measure, of ?? team), threshold);

    /// <summary>
    /// The index comes from the same team as the measure, so passing OpponentTeam reads the
    /// opponent's active fighter, not the one in the own slot.
    /// </summary>
    protected static float Read(Measure measure, TeamManager of) => measure.Read(of, of.activeCharaIndex);
}

public sealed record CanUseArts(ArtsType type) : Check
{
    /// <summary>
    /// The search yields a position, negative if there is no such card, so 0 is a hit. Energy equal
    /// to the cost is enough.
    /// </summary>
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
    /// <summary>
    /// The distance is taken from the player's team, whichever side runs the tree. The mask may
    /// join several distances and one match is enough; an empty mask never holds.
    /// </summary>
    protected override bool Holds() => (Distance.StateToFlag(battle.playerTeam.distanceState) & matchingDistance) != 0;
}

/// <param name="timeCount">Seconds of battle time.</param>
public sealed record CheckElapsedBattleTime(int timeCount, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.ElapsedTimeCount, timeCount);
}

public sealed record CheckOwnActiveCharaEffectiveness(int risePer, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.Effectiveness, risePer);
}

public sealed record CheckOwnActiveCharaElement(int elementId) : Check
{
    /// <summary>
    /// A fighter may have several elements, and one match is enough. IndexOf gives -1 if there is
    /// none, while 0 is the first place.
    /// </summary>
    protected override bool Holds() => Array.IndexOf(team.activeChara.charaMaster.elementIds, elementId) >= 0;
}

public sealed record CheckOwnActiveCharaHealthRate(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.HealthRate, rate);
}

public sealed record CheckOwnActiveCharaIndex(int index) : Check
{
    protected override bool Holds() => team.activeCharaIndex == index;
}

public sealed record CheckOwnAliveCharaCount(int count, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.AliveCharaCount, count);
}

public sealed record CheckOwnArtsGroup(CheckOwnArtsGroup.ArtsType type, int artsGroupId) : Check
{
    /// <summary>
    /// The first four values serve as indices 0 to 3 into normalArtsStatus, so their order must
    /// follow that array. Ultimate has a field of its own and must not reach the index.
    /// </summary>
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

    /// <summary>
    /// With flags 0b101, include 0b001 and exclude 0b010 it holds; with include 0b011 it does not,
    /// as one required bit is missing. An empty include demands nothing, so a condition can consist
    /// of exclusions alone.
    /// </summary>
    internal static bool Fits(ulong flags, ulong include, ulong exclude) => (flags & include) == include && (flags & exclude) == 0;
}

public sealed record CheckOwnDopEnemyShieldState(bool isShieldEnable) : Check
{
    /// <summary>
    /// The false form tests two states of its own instead of negating the true form, so a state
    /// outside these four satisfies neither. Wrapping the true form in an Inverter is therefore not
    /// the same.
    /// </summary>
    protected override bool Holds() =>
        isShieldEnable
            ? status.IsDopEnemyHeatState(DopEnemyHeatState.Heated) || status.IsDopEnemyHeatState(DopEnemyHeatState.Inflamed)
            : status.IsDopEnemyHeatState(DopEnemyHeatState.Cooleddown) || status.IsDopEnemyHeatState(DopEnemyHeatState.Heating);
}

public sealed record CheckOwnLifeStockLeft(int value, CheckOwnLifeStockLeft.Sign signType) : Check
{
    /// <summary>In the order of <see cref="Facts.Sign"/>.</summary>
    public enum Sign
    {
        LE,
        GE,
        L,
        G,
        EQ,
    }

    /// <summary>
    /// The cast goes by number, so reordering either enum would silently change the comparison. The
    /// prefix is needed because plain Sign means the nested enum here.
    /// </summary>
    protected override bool Holds() => ((Facts.Sign)signType).Compare(status.activeCharaVarStatusRef.healthStockLeft, value);
}

public sealed record CheckOwnVanishSuccess : Check
{
    /// <summary>
    /// Reads the flags of the current phase, whereas CheckOwnCondition looks at those of the
    /// previous one.
    /// </summary>
    protected override bool Holds() => status.currentConditionFlag.Has(Condition.Dodge);
}

/// <summary>What the player has just chosen. Only opponents ask for it.</summary>
/// <param name="checkFor">Bits of <see cref="AIController.PlayerActionType"/>.</param>
public sealed record CheckPlayerAction(uint checkFor) : Check
{
    /// <summary>
    /// One common bit is enough, unlike the condition checks, which want all of theirs. Any
    /// controller that is not an AIController gets false.
    /// </summary>
    protected override bool Holds() => ai is AIController enemyAi && (enemyAi.GetPlayerActionFlag() & checkFor) != 0;
}

public sealed record CheckPlayerActiveCharaElement(int elementId) : Check
{
    protected override bool Holds() => Array.IndexOf(team.OpponentTeam.activeChara.charaMaster.elementIds, elementId) >= 0;
}

public sealed record CheckPlayerAliveCharaCount(int count, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.AliveCharaCount, count, team.OpponentTeam);
}

public sealed record CheckPlayerCondition(ulong include, ulong exclude = 0) : Check
{
    /// <summary>
    /// RisingRushMode is always excluded, so the condition fails after a phase in which the player
    /// had it, and can never hold if include asks for that bit.
    /// </summary>
    protected override bool Holds() =>
        CheckOwnCondition.Fits(ai.prevPlayerConditionFlag, include, exclude | ConditionFlag.Bit(Condition.RisingRushMode));
}

public sealed record CheckPlayerVanish(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.VanishRate, rate, team.OpponentTeam);
}

public sealed record CheckPlayerVanishSuccess : Check
{
    protected override bool Holds() => team.OpponentTeam.status.currentConditionFlag.Has(Condition.Dodge);
}

public sealed record HasAnyArtsCardHand(int count, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.HandCount, count);
}

public sealed record HasArtsCardHand(ArtsType type) : Check
{
    /// <summary>
    /// Only counts the cards; whether there is energy for one is left to CanUseArts.
    /// </summary>
    protected override bool Holds() => status.hand.GetArtsCardHandCount(type) > 0;
}

public sealed record HasEnergy(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => Fits(Measure.EnergyRate, rate);
}

// Tandem only; false in all other battles.

public sealed record Dop_IsDopMode : Check
{
    protected override bool Holds() => battle.IsDopMode;
}

public sealed record Dop_CheckOwnBuddyCharaHealthRate(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    protected override bool Holds() => team.SubTeam is { } buddy && Fits(Measure.HealthRate, rate, buddy);
}

public sealed record Dop_CheckOwnBuddyCondition(ulong include, ulong exclude = 0) : Check
{
    /// <summary>
    /// Mixes two moments: the own team must not have been in RisingRushMode in the previous phase,
    /// while the partner is judged by its current flags.
    /// </summary>
    protected override bool Holds() =>
        team.SubTeam is { } buddy
        && (ai.prevOwnConditionFlag & ConditionFlag.Bit(Condition.RisingRushMode)) == 0
        && CheckOwnCondition.Fits(buddy.status.currentConditionFlag, include, exclude);
}

/// <summary>The partner's share of health, measured by the own one.</summary>
public sealed record Dop_CompareOwnBuddyCharaHealthRateTo(float rate, Method evaluationMethod) : Measurement(evaluationMethod)
{
    /// <summary>
    /// A partner at .25 against an own .5 gives .5, so LessEqual with rate .5 holds. An own share
    /// of 0 fails before the division.
    /// </summary>
    protected override bool Holds() =>
        team.SubTeam is { } buddy
        && Read(Measure.HealthRate, team) is not 0 and var own
        && Fits(Read(Measure.HealthRate, buddy) / own, rate);
}

public sealed record Dop_IsOppnentTargetBuddy : Check
{
    /// <summary>
    /// The opponent's own target need not lead back to this team; the condition holds when it
    /// points at the partner.
    /// </summary>
    protected override bool Holds() => team.SubTeam is { } buddy && team.OpponentTeam.OpponentTeam == buddy;
}

public sealed record Dop_IsOpponentSieldEnable : Check
{
    protected override bool Holds() => team.OpponentTeam.status.IsDopEnemyHeatState(DopEnemyHeatState.Heated);
}

public sealed record Dop_IsOwnBuddyDopDokabaki : Check
{
    /// <summary>
    /// Without a partner or a current clash the patterns fail, so the holder is looked up only when
    /// both exist.
    /// </summary>
    protected override bool Holds() =>
        team.SubTeam is { } buddy && battle.sequenceManager.currentDopDokabakiInfo is { } clash && clash.holder.team == buddy;
}
