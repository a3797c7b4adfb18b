/*
 * Computes the numbers of a fight from statuses, tuning values and, where luck decides, one team's
 * BattleRandom. A hit passes through two steps: CalcBaseDamage weighs attack against defence and
 * spends part of the antiAllFall pool, then CalcFinalDamage takes what is left of that pool and
 * applies the remaining factors. Both steps must therefore get the same pool, in this order. Slip
 * damage and regeneration measure themselves against CalcStandardHealth too. The class keeps no
 * state between calls, but each draw moves the random generator on.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Battle.Tuning;

namespace Vortan.Battle.Formulas;

/// <summary>How strong an attribute is against another, in percent; 100 is neutral.</summary>
public readonly record struct AttributeCorrelation(int atk_attribute_id, int def_attribute_id, int damage_param);

/// <summary>
/// The formulas of a fight. Two machines must get the same numbers, so everything is single precision and the
/// order of operations is part of the formula: do not simplify.
/// </summary>
public sealed class DamageExpressions(BattleSystemParam param, IReadOnlyList<AttributeCorrelation> correlations)
{
    /// <summary>
    /// Floor for the summed rise factors: however large the reductions are, a tenth of the damage
    /// passes that factor.
    /// </summary>
    private const float AtLeast = 0.1f;

    /// <summary>
    /// Rises multiply the base value, not the current one: atk 100, strikeAtk 50, baseStrikeAtk 200
    /// and two rises of 0.25 give 100 + 50 + 100 = 250. Complex takes the mean of both sides and
    /// cuts it to a whole number before atk is added, so sides of 101 and 50 count as 75.
    /// </summary>
    public static float CalcAtk(
        float atk,
        float strikeAtk,
        float baseStrikeAtk,
        float strikeAtkRise,
        float shotAtk,
        float baseShotAtk,
        float shotAtkRise,
        float atkRise,
        AttackParameterType type
    )
    {
        var strikePart = (strikeAtkRise + atkRise) * baseStrikeAtk;
        var shotPart = (shotAtkRise + atkRise) * baseShotAtk;
        return type switch
        {
            AttackParameterType.Strike => atk + strikeAtk + strikePart,
            AttackParameterType.Shot => atk + shotAtk + shotPart,
            AttackParameterType.Complex => (int)((strikePart + strikeAtk + (shotPart + shotAtk)) * 0.5f) + atk,
            _ => 0,
        };
    }

    /// <summary>
    /// The fix coefficients scale both the current and the base value of their side, but not the
    /// common def. The third result is the mean of both sides, cut to a whole number before def is
    /// added.
    /// </summary>
    public static SAttackParameterTypeValue CalcDef(
        float def,
        float strikeDef,
        float baseStrikeDef,
        float strikeDefRise,
        float shotDef,
        float baseShotDef,
        float shotDefRise,
        float defRise,
        float strikeDefFixCoef,
        float shotDefFixCoef
    )
    {
        var strikeFix = strikeDef * strikeDefFixCoef;
        var strikeRise = (strikeDefRise + defRise) * (baseStrikeDef * strikeDefFixCoef);
        var shotFix = shotDef * shotDefFixCoef;
        var shotRise = (shotDefRise + defRise) * (baseShotDef * shotDefFixCoef);
        return SAttackParameterTypeValue.Of(
            strikeFix + def + strikeRise,
            shotFix + def + shotRise,
            (int)((strikeFix + strikeRise + (shotFix + shotRise)) * 0.5f) + def
        );
    }

    /// <summary>The health that a character of this level is expected to have; damage is measured against it.</summary>
    public float CalcStandardHealth(float level) =>
        (param.baseDamageCoef_Lv1Health + (level - 1) * param.baseDamageCoef_HealthAddendPerLevel)
        * (param.baseDamageCoef_100LvBonusRise + 1 + param.baseDamageCoef_SoulBoostRise);

    /// <summary>
    /// <paramref name="antiAllFall"/> is one pool that cancels the receiver's reductions; what this step uses up is gone for the final damage.
    /// </summary>
    public float CalcBaseDamage(
        float senderLevel,
        float atk,
        float artsPower,
        float receiverLevel,
        float receiverDef,
        bool isCritical,
        float criDamageMultiplierAddend,
        float criFinalDamageMultiplierFall,
        float senderBaseDmgRise,
        float receiverBaseDmgFall,
        float senderAntiCoverFall,
        float receiverCoverFall,
        ref float antiAllFall
    )
    {
        // Leaves before the pool is touched, so antiAllFall stays whole for the caller.
        if (atk <= 0)
            return 0;
        var standard = CalcStandardHealth(senderLevel);
        // With positive coefficients a ratio of 1 gives angle 0 and so a factor of 1. The angle
        // stays within a quarter turn, which bounds the factor however far attack and defence lie
        // apart; a defence of 0 gives an infinite ratio and the full quarter turn.
        var ratio = atk / (param.baseDamageCoef_DefToAtk * receiverDef);
        var atkDef = DetMath.Pow(param.atkDefMultiplierCoef, DetMath.Atan2(ratio - 1, param.atanCoef));
        var arts = Math.Max(artsPower, 1);
        // A reduction above 1 would turn the bonus negative; the floor keeps a critical hit from
        // being weaker than a normal one.
        var criBonus = isCritical
            ? Math.Max(0, (1 - criFinalDamageMultiplierFall) * (param.criDamageRiseBase + criDamageMultiplierAddend))
            : 0;
        // Counts a receiver of higher level, from the start level on: a gap of 40 with start 10
        // and maximum 50 gives 0.6. The power below is a percentage to take off, which is 1 at t =
        // 0 and the full parameter at t = 1.
        var t = Math.Clamp((receiverLevel - senderLevel - param.levelAdvantageStartLevel) / param.levelAdvantageMaxLevel, 0, 1);
        var levelFall = DetMath.Pow(param.levelAdvantageDmgFallPerMax, t);

        // A negative reduction is a rise for the sender and cannot be cancelled.
        var coverRise = Math.Max(-receiverCoverFall, 0);
        // The sender's own anti-cover value works first and costs nothing from the pool. Cover
        // then draws on the pool before the base reduction does: pool 0.5, cover 0.25 and base 0.5
        // leave 0 of the cover, 0.25 of the base and an empty pool.
        var coverApplied = Cancel(Math.Max(Math.Max(receiverCoverFall, 0) - senderAntiCoverFall, 0), ref antiAllFall);
        var baseRise = Math.Max(-receiverBaseDmgFall, 0);
        var baseApplied = Cancel(Math.Max(receiverBaseDmgFall, 0), ref antiAllFall);

        var riseFactor = Math.Max(1 + senderBaseDmgRise + (baseRise + coverRise) - (coverApplied + baseApplied), AtLeast);
        // The critical bonus is added to the arts factor, not multiplied with it. The - 1 + 1
        // rounds in single precision, so leaving it out can change the last bits.
        var artsFactor = arts / 100 - 1 + 1 + criBonus;
        return Math.Clamp(
            (1 - levelFall / 100) * (param.baseDamageCoef_DamageRate * standard * atkDef * artsFactor * riseFactor),
            0,
            float.MaxValue
        );
    }

    public static int CalcFinalDamage(
        float baseDamage,
        float effectiveness,
        float sendingFinalRise,
        float receiverFinalFall,
        float sendingSuicideRise,
        float receivingSuicideRise,
        float antiAllFall,
        float attributeTolerance,
        float autoGuard,
        float combo,
        float receivingCoef,
        float systemCoef,
        float randomRise
    )
    {
        // The pool pays for the final reduction first, and the rest goes against a negative
        // receivingSuicideRise: pool 0.5, fall 0.25 and rise -0.5 leave reductions of 0 and 0.25.
        var finalFall = Math.Max(receiverFinalFall - antiAllFall, 0);
        var poolLeft = Math.Max(antiAllFall - receiverFinalFall, 0);
        var suicideFall = Math.Max(Math.Max(-receivingSuicideRise, 0) - poolLeft, 0);
        var finalFactor = Math.Max(sendingFinalRise + 1 - finalFall, AtLeast);
        var suicideFactor = Math.Max(sendingSuicideRise + 1 + Math.Max(receivingSuicideRise, 0) - suicideFall, AtLeast);
        var x = baseDamage * effectiveness * finalFactor * suicideFactor;
        // A tolerance of 100 is neutral; 0 doubles the damage, 125 leaves 0.75 of it, and 200
        // leaves nothing.
        x = (attributeTolerance / -100 + 2) * x;
        x = x * autoGuard * receivingCoef * systemCoef * combo;
        // Takes no draw itself: randomRise comes in ready. Fractions are cut, so less than 1
        // becomes 0.
        return Math.Max((int)((randomRise + 1) * x), 0);
    }

    /// <summary>One draw. The chance stays between 0.01 and 90 percent.</summary>
    public bool IsCritical(
        float senderCri,
        float receiverCri,
        float artsCriticalPoint,
        float probRise,
        int probAddendPermyriad,
        float criFinalProbFall,
        BattleRandom random
    )
    {
        // The logarithm of the ratio to base criticalProbCoef1. Equal values give e = 0 and m = 1.
        var e = (float)(DetMath.Log(senderCri / receiverCri) / DetMath.Log(param.criticalProbCoef1));
        var m = DetMath.Pow(param.criticalProbCoef2, e);
        // Chances here are in ten-thousandths: 500 points with m = 1 and no rise stay 500, which
        // is 5 percent. With an addend of 300 and a fall of 0.25 they become 600.
        var p1 = (int)(artsCriticalPoint / 100 * m * (probRise + 1) * 100);
        var p2 = (int)((1 - criFinalProbFall) * (p1 + probAddendPermyriad));
        return random.Next(0, 10000) < Math.Clamp(p2, 1, 9000);
    }

    /// <summary>
    /// Draws even when the chance is 0, so the number of draws doesn't depend on the statuses.
    /// </summary>
    public static bool IsGuardMode(float guardProbPermyriad, BattleRandom random) => random.Next(0, 10000) < guardProbPermyriad;

    /// <summary>
    /// Takes the receiver before the sender; both are plain numbers, so a swap would compile
    /// unnoticed. The first matching entry counts, and a pair without one is neutral.
    /// </summary>
    public int GetEffectivenessRisePer(
        int receiverAttrId,
        int senderAttrId,
        bool isIgnoreDisadvantageMode,
        bool isOpponentIgnoreDisadvantageMode
    )
    {
        var rise = 0;
        for (var i = 0; i < correlations.Count; i++)
        {
            if (correlations[i].atk_attribute_id != senderAttrId || correlations[i].def_attribute_id != receiverAttrId)
                continue;
            rise = correlations[i].damage_param - 100;
            break;
        }
        // Each flag clears one sign: -20 goes with the first flag, 30 with the second.
        return (rise < 0 && isIgnoreDisadvantageMode) || (rise > 0 && isOpponentIgnoreDisadvantageMode) ? 0 : rise;
    }

    /// <summary>The addend only strengthens an advantage.</summary>
    public static float GetEffectivenessMultiplier(int rise, float addendPermyriad) =>
        rise <= 0 ? rise * 100 / 10000f + 1 : (rise * 100 + addendPermyriad) / 10000 + 1;

    public int CalcSlipReceivingDamage(CharacterAilment ailment, int rank, int slipLevel) =>
        SlipDamage(param.GetAilmentSlipDamageRate(ailment, rank), slipLevel);

    public int CalcSlipReceivingDamage(CharacterExtraAilment ailment, int rank, int slipLevel) =>
        SlipDamage(param.GetAilmentSlipDamageRate(ailment, rank), slipLevel);

    /// <summary>
    /// Depends on the level's standard health, not on the fighter's own, and costs at least 1 even
    /// when the rate rounds to nothing.
    /// </summary>
    private int SlipDamage(float rate, int slipLevel) => Math.Max((int)(rate * CalcStandardHealth(slipLevel)), 1);

    /// <summary>
    /// Has no minimum, unlike slip damage, so a small rate can restore 0.
    /// </summary>
    public int CalcRegenerationRestoration(int rank, int receiverLevel) =>
        (int)(param.GetRegenerationHealthRatePer(rank) * CalcStandardHealth(receiverLevel));

    /// <summary>
    /// Without a base chance the addend doesn't count either. The base is capped at 10000 before
    /// the rises, but the result is not limited.
    /// </summary>
    public static float CalcReceivingAilmentProbPermyriad(
        float baseProb,
        float attachingRise,
        float receivingRise,
        float receivingFall,
        float addend
    ) => baseProb <= 0 ? 0 : (attachingRise + receivingRise - receivingFall + 1) * Math.Min(baseProb, 10000) + addend;

    public static float CalcAttachingAilmentTimeCount(float baseTimeCount, float timeCountRise) => (timeCountRise + 1) * baseTimeCount;

    /// <summary>
    /// Tolerance 100 keeps the time, 50 makes it half as long again, 200 brings it to 0.
    /// </summary>
    public static int CalcReceivingAilmentTimeCount(float attachingTimeCount, float tolerance) =>
        (int)((tolerance / -100 + 1 + 1) * attachingTimeCount);

    public float CalcVanishRecovery(float recovery) =>
        param.vanishRecovery_Base + param.vanishRecovery_Addend * (recovery / param.vanishRecovery_Coef1);

    public float CalcEnergyRecovery(float recovery) =>
        param.energyRecovery_Base + param.energyRecovery_Addend * (recovery / param.energyRecovery_Coef1);

    /// <summary>Distinct hand slots, bit n for slot n. Repeated draws count as draws.</summary>
    public static int GenerateSealedCardFlag(BattleRandom random, int count)
    {
        // The body runs before the test, so a count of 0 still seals one slot. A repeated slot
        // uses a draw without lowering count: count 2 with draws 1, 1, 3 gives mask 10 after three
        // draws. The test for 15 ends the loop when count exceeds the four slots.
        var mask = 0;
        do
        {
            var bit = 1 << random.Next(0, 4);
            if ((mask & bit) != 0)
                continue;
            mask |= bit;
            count--;
        } while (count > 0 && mask != 15);
        return mask;
    }

    /// <summary>
    /// Sets a reduction off against the pool and returns what remains of it. The result must be
    /// taken before the pool is overwritten.
    /// </summary>
    private static float Cancel(float fall, ref float pool)
    {
        var applied = Math.Max(fall - pool, 0);
        pool = Math.Max(pool - fall, 0);
        return applied;
    }
}
