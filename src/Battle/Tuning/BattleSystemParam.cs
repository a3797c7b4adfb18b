/*
 * Holds the battle's numbers as settable properties with defaults, and the lookups that turn a
 * rank, level, count or set of conditions into one of them. Four private helpers settle what an
 * index outside a table yields: At and ByChain give a default or 0, Clamped takes the nearest end,
 * and ByArts checks the arts type before it clamps the rank. Lookups keep no state, so a result
 * depends on the arguments and on the tables of that moment. Tables indexed by an enumeration or a
 * tap number must keep their order and length.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Tuning;

/// <summary>
/// The battle's tuning values. Tables with three entries go by rank, others by the enumeration that their lookup takes.
/// Nothing changes them during a battle, and two players must have the same.
/// </summary>
public sealed class BattleSystemParam
{
    // Time, space and names
    public int defaultBattleTime { get; set; } = 120;
    public float[] charaDistance { get; set; } = [3, 6, 12];
    public Distance.State resetDistanceState { get; set; } = Distance.State.Middle;

    /// <summary>For a camera that changes sides with each step: shares of its way in a frame. The usual view stays on its side.</summary>
    public float cameraInterpRate { get; set; } = 0.05f;
    public float cameraInterpRateForStep { get; set; } = 0.15f;

    /// <summary>Places of the two fighters beside a boss at the entrance: metres to the boss's left, up and to the front.</summary>
    public Vector3 bossIntroSubCharaOffsetLeft { get; set; } = new(-1, 0, -1.5f);

    /// <summary>Seconds that the entrance of a boss lasts in Tandem, after the announcement.</summary>
    public float waitTimeForDopBossIntro { get; set; } = 3.5f;
    public string leftVanishActionName { get; set; } = "LeftVanish";
    public string rightVanishActionName { get; set; } = "RightVanish";

    // Where fighters are heard, 0 on the left and 1 on the right: both ends of the way that the camera can swing
    public Vector2 playerPanNear { get; set; } = new(.5f, .5f);
    public Vector2 playerPanFar { get; set; } = new(0, 1);
    public Vector2 enemyPanNear { get; set; } = new(.3f, .7f);
    public Vector2 enemyPanFar { get; set; } = new(0, 1);
    public float enemyVolumeNear { get; set; } = .8f;
    public float enemyVolumeFar { get; set; } = .3f;

    // Energy, vanish and movement
    public int singleShotCost { get; set; } = 5;
    public float initialEnergyBlockMax { get; set; } = 10;
    /// <summary>
    /// Energy comes in blocks of ten, so the default 10 blocks give 100. Computed at each read, it
    /// follows a change of initialEnergyBlockMax.
    /// </summary>
    public float initialEnergyMax => initialEnergyBlockMax * 10;
    public float initialEnergy { get; set; } = 50;
    public float chargingEnergyGainInPhase { get; set; } = 10;
    public float energyRecoveryOnDrainNormalAttack { get; set; } = 5;
    public float energyRecoveryOnDrainShotArts { get; set; } = 30;
    public float energyRecoveryOnDrainSpecialArts { get; set; } = 50;
    public float energyRecoveryOnDrainExtraArts { get; set; } = 5;
    public float energyRecovery_Base { get; set; } = 2;
    public float energyRecovery_Addend { get; set; } = 2;
    public float energyRecovery_Coef1 { get; set; } = 5000;
    public float vanishRecovery_Base { get; set; } = 2.5f;
    public float vanishRecovery_Addend { get; set; } = 2.5f;
    public float vanishRecovery_Coef1 { get; set; } = 1000;
    public float vanishGainOnReceiveArtsAttack { get; set; } = 100;
    public int frontMoveRequiredCount { get; set; } = 2;
    public int backMoveRequiredCount { get; set; } = 2;
    public int backPenaltyCount { get; set; } = 4;
    public float penaltyDecreaseVanish { get; set; } = 10;
    public float penaltyDecreaseEnergy { get; set; } = 10;

    // Cards and rising-rush balls
    public int[] drawIntervalMap { get; set; } = [12, 10, 8, 6, 4];
    public int nextArtsCardStockCount { get; set; } = 1;
    /// <summary>
    /// Percent by how often the rush has been activated: 70 at count 0, 40 at count 1. The last
    /// entry also answers counts outside the table.
    /// </summary>
    public int[] risingRushBallDrawProbPer { get; set; } = [70, 40];
    public int[] ballDrawProbPerAddendByCharaCountDisadv { get; set; } = [0, 10];
    public bool useForcedInitialHandBall { get; set; }
    public int forcedInitialHandBallCount { get; set; } = 2;

    // Reactions to contests
    /// <summary>Phases for which AUTO pauses after an input of the player.</summary>
    public int autoModeIgnorePhaseCount { get; set; } = 5;

    /// <summary>Where a team that plays by itself stops the gauge.</summary>
    public float playerAutoModeDokabakiScoreRateMin { get; set; } = .4f;
    public float playerAutoModeDokabakiScoreRateMax { get; set; } = .62f;
    public DamageReaction dokabakiDamageReactionStrike { get; set; } = new(4, 1);
    public DamageReaction dokabakiDamageReactionShot { get; set; } = new(4, 1);
    public DamageReaction risingRushFaildReaction { get; set; } = new(4, 2);

    // Ailments and enhancements: seconds of battle time and strengths by rank
    public float[][] ailmentBaseTimeCount { get; set; } =
        new float[(int)CharacterAilment._Num][] { [15, 20, 25], [20, 20, 20], [25, 20, 15], [30, 25, 20], [2, 3, 5], [2, 3, 5], [5, 5, 5] };

    /// <summary>From rank 0 to 1, from 1 to 2, and from 0 to 2.</summary>
    public float[][] sublimingAilmentProbRise { get; set; } =
        new float[(int)CharacterAilment._Num][]
        {
            [50, 20, 50],
            [50, 20, 50],
            [50, 20, 50],
            [50, 20, 50],
            [50, 20, 10],
            [50, 20, 10],
            [0, 0, 0],
        };
    public float[] poisonSlipDamageRate { get; set; } = [0.005f, 0.01f, 0.03f];
    public float[] bleedingSlipDamageRate { get; set; } = [0.001f, 0.005f, 0.01f];
    public float[] penaltySlipDamageRate { get; set; } = [0.001f, 0.005f, 0.01f];
    public int[] paralyzeEffectProbPer { get; set; } = [15, 20, 30];
    public int paralyzeLotInterval { get; set; } = 8;
    public int[][] energyGain { get; set; } =
    [
        [10, 20, 30],
        [10, 20, 30],
        [30, 40, 50],
    ];
    public float[][] healthGainRatePer { get; set; } =
    [
        [5, 10, 15],
        [5, 10, 15],
        [15, 20, 25],
    ];
    public int[][] energyDeaden { get; set; } =
    [
        [10, 20, 30],
        [10, 20, 30],
        [30, 40, 50],
    ];
    public int[] energyDrain { get; set; } = [10, 30, 50];
    public float[] healthDrainRatePer { get; set; } = [10, 30, 50];
    public int[] energyDrainWithHealthDrain { get; set; } = [10, 20, 30];
    public float[] healthDrainRatePerWithEnergyDrain { get; set; } = [10, 20, 30];
    public float[] regenerationHealthRatePer { get; set; } = [1, 2, 3];

    // Combos
    public float crossComboPenaltyFallPer { get; set; } = 5;
    public float[] comboDamageMultiplierPer { get; set; } = [100, 90, 80, 70];
    public float[] comboDmgFallPerByNonAttackPhase { get; set; } = [0];

    /// <summary>Tables of their own by arts: strike, shot, special, extra, ultimate. Empty ones leave the general table in force.</summary>
    public float[][] artsComboDmgFallPerByNonAttackPhase { get; set; } =
    [
        [],
        [],
        [],
        [],
        [],
    ];
    public float chainStrikeToStrike { get; set; } = 5;
    public float chainShotToShot { get; set; } = 10;
    public float chainStrikeToShot { get; set; } = 7.5f;
    public float chainShotToStrike { get; set; } = 7.5f;
    /// <summary>
    /// Indexed by the cancel count, which is clamped: count 0 takes the first entry and leaves the
    /// first four values at 1, count 1 and higher take the second and halve them.
    /// </summary>
    public NegativeCancelRevise[] negativeCancelReviseMultiplier { get; set; } = [new(1, 1, 1, 1, 0), new(0.5f, 0.5f, 0.5f, 0.5f, 0)];

    // Damage
    public float normalAttack1Power { get; set; } = 2.7f;
    public float normalAttack2Power { get; set; } = 2.7f;
    public float normalAttack3Power { get; set; } = 2.7f;
    public float normalAttackShotPower { get; set; } = 2.7f;
    public float normalAttackTacklePower { get; set; } = 2.7f;
    public float risingRushLaunchAttackPower { get; set; } = 4;
    public float baseDamageCoef_Lv1Health { get; set; } = 15000;
    public float baseDamageCoef_HealthAddendPerLevel { get; set; } = 150;
    public float baseDamageCoef_DefToAtk { get; set; } = 1.2f;
    public float baseDamageCoef_100LvBonusRise { get; set; } = 0.2f;
    public float baseDamageCoef_SoulBoostRise { get; set; }
    public float baseDamageCoef_DamageRate { get; set; } = 0.2f;
    public float atanCoef { get; set; } = 1;
    public float atkDefMultiplierCoef { get; set; } = 2;
    public float levelAdvantageStartLevel { get; set; } = 300;
    public float levelAdvantageMaxLevel { get; set; } = 200;
    public float levelAdvantageDmgFallPerMax { get; set; } = 50;
    public float criDamageRiseBase { get; set; } = 0.125f;
    public float criticalProbCoef1 { get; set; } = 3.5f;
    public float criticalProbCoef2 { get; set; } = 2.2f;
    public float armorReceivingDamageRise { get; set; }
    public int kizunaImpactDamageUpPercent { get; set; } = 100;

    public float risingRushFinishDmgRateAddendPerSubChara { get; set; } = 0.1f;
    public float risingRushBonusDmgRateMax { get; set; } = 4.5f;
    public int typeBSuicideExplosionGroupId { get; set; } = 100;

    /// <summary>By the attacker's remaining health, full health first.</summary>
    public float[] suicideExplosionPowerMultiplierTable { get; set; } = [0.3f, 0.35f, 0.4f, 0.45f, 0.5f, 0.6f, 0.7f, 0.8f, 0.9f, 1];
    public float[] suicideExplosionPowerMultiplierTableB { get; set; } = [1];

    /// <summary>Later rules: fighters that are not of the computer alone defend by the two factors below.</summary>
    public bool ver2 { get; set; }
    public float stdFixCoefX { get; set; } = 1.28f;
    public float shdFixCoefX { get; set; } = 1.28f;

    // Two players side by side
    public int heatGaugeRecoveryPermyriadInPhase { get; set; } = 300;
    public int damageUpPercentForDyingShield { get; set; } = 150;

    /// <summary>How many steps a held attack can last.</summary>
    public int dopDokabakiContinuableCount { get; set; } = 5;

    /// <summary>A rising rush that two begin together.</summary>
    public int ultraRRDamageUpPercent { get; set; } = 200;

    /// <summary>Seconds for which the opponent must attack the player who has covered.</summary>
    public int dopCoverHateGainTime { get; set; } = 5;
    public SHateData hateData { get; set; } = new();
    public int dopChainPointGain_SamePlayer { get; set; } = 5;
    public int dopChainPointGain_AnotherPlayer { get; set; } = 10;
    public int dopChainPointGain_RRSuccess { get; set; } = 25;
    public int dopChainPointGain_RRSuperSuccess { get; set; } = 50;
    public int dopChainPointGain_DopCoverSuccess { get; set; } = 30;
    public int dopChainPointGain_PlayerReceivedDamage { get; set; } = -20;
    public int dopChainTimeLimitPhase { get; set; } = 20;

    /// <summary>From 10 points on by steps of ten, the last for a full chain.</summary>
    public int[] dopChainBonusHeatGaugeDmgRisePermyriad { get; set; } = [1000, 2000, 3000, 4000, 5000, 6000, 7000, 8000, 9000, 10000];
    public int[] dopChainBonusEnergyRecoveryRisePermyriad { get; set; } = [1000, 2000, 3000, 4000, 5000, 6000, 7000, 8000, 9000, 10000];
    /// <summary>
    /// Whole levels, not shares: a chain of 50 to 99 adds 1 level, a full chain of 100 adds 2, and
    /// less than 50 adds none.
    /// </summary>
    public int[] dopChainBonusArtsDrawLevelAddend { get; set; } = [0, 0, 0, 0, 1, 1, 1, 1, 1, 2];
    public int dopCheeringHealthRecoveryPermyriad { get; set; } = 500;
    public int dopCheeringEnergyRecovery { get; set; } = 10;
    public int dopCoverCooltimeMax { get; set; } = 5;
    public int dopProvocationCooltimeMax { get; set; } = 5;
    public int dopCheeringCooltimeMax { get; set; } = 5;
    public int rrGreatSuccessBonusDamageUpPercent { get; set; } = 150;

    // Breaking away from an attack, paid with the unique gauge. Taps: strike 1 to 3, tackle, shot.
    public int[] separateCostTap { get; set; } = [5, 5, 5, 5, 5];
    public int separateCost_NormalArts { get; set; } = 50;
    public int[] separatePhaseTap { get; set; } = [-1, -1, -1, -1, -1];
    public int separatePhase_StrikeArts { get; set; } = 2;
    public int[] separatePhase_ShotArts { get; set; } = [4, 3, 2];
    public bool useCoverCountLimitBreak { get; set; }

    public float GetDistance(Distance.State state) => At(charaDistance, (int)state);

    /// <summary>
    /// Levels 0 to 4 read 12 down to 4 with the default table. A level outside it gives 0 and not
    /// the shortest interval, so the range of the level matters to the caller.
    /// </summary>
    public int GetDrawInterval(int level) => At(drawIntervalMap, level);

    /// <summary>
    /// The percentage adds three parts and is held between 0 and 100. With one activation, two
    /// fighters behind and an addend of 20, it is 20 + 40 + 10 = 70; with no activation, one behind
    /// and an addend of 30, the sum of 110 becomes 100.
    /// </summary>
    public int GetRisingRushBallDrawProbPer(int activatedCount, int aliveCharaCountDisadvantage, int addendPer)
    {
        // An empty table switches the draw off. The test has to come first, because the next
        // branch reads the last entry.
        if (risingRushBallDrawProbPer.Length == 0)
            return 0;
        // Past the end of the table, or below zero, the last entry is returned as it stands:
        // neither the addend nor the disadvantage counts. With the default table, count 2 gives 40
        // whatever the other arguments are.
        if (activatedCount < 0 || activatedCount >= risingRushBallDrawProbPer.Length)
            return risingRushBallDrawProbPer[^1];
        // The disadvantage is clamped to its own table, so a negative one, when the team is ahead,
        // reads entry 0.
        return Math.Clamp(
            addendPer
                + risingRushBallDrawProbPer[activatedCount]
                + Clamped(ballDrawProbPerAddendByCharaCountDisadv, aliveCharaCountDisadvantage),
            0,
            100
        );
    }

    /// <summary>
    /// Only a rise of rank has an entry: 0 to 1, 1 to 2, or straight from 0 to 2. Staying, falling
    /// or an unknown rank gives 0. The ailment is tested before the switch because it indexes the
    /// outer table.
    /// </summary>
    public float GetSublimingAilmentProbRise(CharacterAilment ailment, int rankFrom, int rankTo) =>
        ailment is < 0 or >= CharacterAilment._Num
            ? 0
            : (rankFrom, rankTo) switch
            {
                (0, 1) => sublimingAilmentProbRise[(int)ailment][0],
                (1, 2) => sublimingAilmentProbRise[(int)ailment][1],
                (0, 2) => sublimingAilmentProbRise[(int)ailment][2],
                _ => 0,
            };

    /// <summary>
    /// A rank other than 0 or 1 takes the third entry, a negative one included, whereas Clamped
    /// would give a negative rank the first.
    /// </summary>
    public float GetAilmentBaseTimeCount(CharacterAilment ailment, int rank) =>
        ailment is < 0 or >= CharacterAilment._Num ? 0 : ailmentBaseTimeCount[(int)ailment][rank is 0 or 1 ? rank : 2];

    /// <summary>
    /// Only poison and bleeding have a slip rate here; other ailments give 0. Poison at rank 2
    /// gives 0.03, and so does a higher rank.
    /// </summary>
    public float GetAilmentSlipDamageRate(CharacterAilment ailment, int rank) =>
        ailment switch
        {
            CharacterAilment.Poison => Clamped(poisonSlipDamageRate, rank),
            CharacterAilment.Bleeding => Clamped(bleedingSlipDamageRate, rank),
            _ => 0,
        };

    public float GetAilmentSlipDamageRate(CharacterExtraAilment ailment, int rank) =>
        ailment is CharacterExtraAilment.Penalty_SlipDamage_Normal or CharacterExtraAilment.Penalty_SlipDamage_ActiveUpdateOnly
            ? Clamped(penaltySlipDamageRate, rank)
            : 0;

    public int GetParalyzeEffectProbPer(int rank) => Clamped(paralyzeEffectProbPer, rank);

    /// <summary>
    /// The type selects the row and the rank the column: special arts at rank 1 give 40. Types
    /// outside strike to special give 0, and ranks outside the table take the nearest column.
    /// </summary>
    public int GetEnergyGain(int rank, ArtsType type) => ByArts(energyGain, type, rank);

    public float GetHealthGainRatePer(int rank, ArtsType type) => ByArts(healthGainRatePer, type, rank);

    public int GetEnergyDeaden(int rank, ArtsType type) => ByArts(energyDeaden, type, rank);

    public int GetEnergyDrain(int rank, bool withHealthDrain) => Clamped(withHealthDrain ? energyDrainWithHealthDrain : energyDrain, rank);

    public float GetHealthDrainRatePer(int rank, bool withEnergyDrain) =>
        Clamped(withEnergyDrain ? healthDrainRatePerWithEnergyDrain : healthDrainRatePer, rank);

    public float GetRegenerationHealthRatePer(int rank) => Clamped(regenerationHealthRatePer, rank);

    /// <summary>
    /// Count 0 gives 100 percent, count 2 gives 80, and counts from 3 on give 70.
    /// </summary>
    public float GetComboDamageMultiplierPer(int receivedComboActionCount) => Clamped(comboDamageMultiplierPer, receivedComboActionCount);

    /// <summary>
    /// The general table gives the starting value, and a filled table for the sender's arts
    /// replaces it rather than adding to it.
    /// </summary>
    public float GetComboDmgFallPerByNonAttackPhase(int level, ConditionFlag senderCondition)
    {
        var fall = Clamped(comboDmgFallPerByNonAttackPhase, level);
        // Adding the index to Condition.ArtsStrike relies on the arts conditions being numbered in
        // the order of the tables. Empty tables are skipped, which also keeps them away from
        // Clamped. If the sender has several arts conditions, the last filled table that matches
        // wins.
        for (var arts = 0; arts < artsComboDmgFallPerByNonAttackPhase.Length; arts++)
            if (artsComboDmgFallPerByNonAttackPhase[arts] is { Length: > 0 } table && senderCondition.Has(Condition.ArtsStrike + arts))
                fall = Clamped(table, level);
        return fall;
    }

    /// <summary>
    /// Compares the previous attack with the current one and picks the addend for that pair: shot
    /// then strike gives 7.5. Equal pairs are tested before mixed ones. If either attack is neither
    /// strike nor shot arts, the result is 0.
    /// </summary>
    public float GetChainDmgRisePerAddend(ConditionFlag current, ConditionFlag previous)
    {
        bool strike = current.Has(Condition.ArtsStrike),
            shot = current.Has(Condition.ArtsShot);
        bool wasStrike = previous.Has(Condition.ArtsStrike),
            wasShot = previous.Has(Condition.ArtsShot);
        if (wasStrike && strike)
            return chainStrikeToStrike;
        if (wasShot && shot)
            return chainShotToShot;
        if (wasStrike && shot)
            return chainStrikeToShot;
        return wasShot && strike ? chainShotToStrike : 0;
    }

    public NegativeCancelRevise GetNegativeCancelReviseMultiplier(int count) => Clamped(negativeCancelReviseMultiplier, count);

    /// <summary>
    /// Turns remaining health into an index: the table divides 100 percent into equal bands, with
    /// full health at index 0. With ten entries, 45 percent left means 55 / 10 = 5 and a multiplier
    /// of 0.6.
    /// </summary>
    public float GetSuicideExplosionPowerMultiplier(float healthRatePer, bool isTypeB)
    {
        var table = isTypeB ? suicideExplosionPowerMultiplierTableB : suicideExplosionPowerMultiplierTable;
        // Without this, an empty table would reach Clamped, which cannot clamp to an upper bound
        // of -1 and throws.
        if (table.Length == 0)
            return 0;
        // The cast drops the fraction. At 0 percent the quotient equals the table's length, 10 for
        // ten entries, and Clamped brings it back to the last index, 9.
        return Clamped(table, (int)((100 - Math.Clamp(healthRatePer, 0, 100)) / (100f / table.Length)));
    }

    /// <summary>-1 when there is no breaking away from the attack.</summary>
    public int GetSeparateCost(ConditionFlag attack) =>
        TapOf(attack) is >= 0 and var tap ? separateCostTap[tap]
        : attack.HasAny(Condition.ArtsStrike, Condition.ArtsShot) ? separateCost_NormalArts
        : -1;

    /// <summary>
    /// Taps are tested first, then strike arts, then shot arts, so an attack with several of these
    /// conditions takes the first that fits. Only shot arts depend on the distance: state 0 gives
    /// 4, state 2 gives 2.
    /// </summary>
    public int GetSeparatePhase(ConditionFlag attack, Distance.State distance) =>
        TapOf(attack) is >= 0 and var tap ? separatePhaseTap[tap]
        : attack.Has(Condition.ArtsStrike) ? separatePhase_StrikeArts
        : attack.Has(Condition.ArtsShot) ? separatePhase_ShotArts[(int)distance]
        : -1;

    public int GetDopChainBonusHeatGaugeDmgRisePermyriad(int chainValue) => ByChain(dopChainBonusHeatGaugeDmgRisePermyriad, chainValue);

    public int GetDopChainBonusEnergyRecoveryRisePermyriad(int chainValue) => ByChain(dopChainBonusEnergyRecoveryRisePermyriad, chainValue);

    public int GetDopChainBonusArtsDrawLevelAddend(int chainValue) => ByChain(dopChainBonusArtsDrawLevelAddend, chainValue);

    /// <summary>
    /// Whole tens choose the entry: 57 / 10 - 1 = 4, and 100 reaches index 9, so a table needs ten
    /// entries. Values below 10 or above 100 give 0, not the nearest entry.
    /// </summary>
    private static int ByChain(int[] table, int chainValue) => chainValue is >= 10 and <= 100 ? table[chainValue / 10 - 1] : 0;

    /// <summary>
    /// The numbers are positions in separateCostTap and separatePhaseTap, so both tables and this
    /// order belong together. -1 stands for no tap and lets the callers go on to arts; it must stay
    /// negative, since they test for zero or more.
    /// </summary>
    private static int TapOf(ConditionFlag attack) =>
        attack.Has(Condition.NormalAttackStrike1) ? 0
        : attack.Has(Condition.NormalAttackStrike2) ? 1
        : attack.Has(Condition.NormalAttackStrike3) ? 2
        : attack.Has(Condition.NormalAttackTackle) ? 3
        : attack.Has(Condition.NormalAttackShot) ? 4
        : -1;

    /// <summary>
    /// For tables where an index outside has no meaning: the result is the type's default, 0 for
    /// numbers.
    /// </summary>
    private static T? At<T>(T[] table, int index) => index >= 0 && index < table.Length ? table[index] : default;

    /// <summary>
    /// For tables whose ends extend outward: below 0 reads the first entry, beyond the end the
    /// last. The table must have at least one entry, because Math.Clamp throws when the maximum of
    /// -1 lies below 0.
    /// </summary>
    private static T Clamped<T>(T[] table, int index) => table[Math.Clamp(index, 0, table.Length - 1)];

    /// <summary>
    /// The type check protects the outer index, as only three arts types have rows. The rank goes
    /// through Clamped, so it cannot miss.
    /// </summary>
    private static T? ByArts<T>(T[][] tables, ArtsType type, int rank) =>
        type is >= ArtsType.Strike and <= ArtsType.Special ? Clamped(tables[(int)type], rank) : default;
}

/// <summary>What is left of a team's recoveries while its opponent, caught in a combo, keeps cancelling.</summary>
public readonly record struct NegativeCancelRevise(
    float energy,
    float vanish,
    float changeCoolTime,
    float cardDrawTime,
    float rrBallDrawProb
);
