using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Tuning;
using Vortan.Core;

namespace Vortan.Battle.Teams;

public enum StatusIconKind
{
    Ailment,
    Enhancement,
    Variation,
}

/// <summary>A mark beside a character. Type and rank are those of the condition; a variation's type is a <see cref="StatusIconType"/>.</summary>
public record struct SStatusIcon(StatusIconKind kind, int type, int rank = 0, int uid = -1)
{
    private const int BadIconStart = 10000;

    public readonly bool isGood => kind == StatusIconKind.Enhancement || (kind == StatusIconKind.Variation && type < BadIconStart);
    public bool isNew { get; set; }
    public bool isInactive { get; set; }
    public int count { get; set; }
}

/// <summary>What changes of one team slot.</summary>
public sealed class VarCharaStatus(CharaStatusPack pack, int level, float initialHealthRate)
{
    public float health;

    /// <summary>The maximum that <see cref="health"/> relates to.</summary>
    public float healthMaxCache = pack.status.healthMax;
    public int level { get; } = Math.Max(level, 1);

    /// <summary>In health gauges.</summary>
    public float initialHealthRate { get; } = initialHealthRate;

    public float changeCoolTime,
        changeCoolTimeMaxCache;

    /// <summary>A negative time means that the form does not return.</summary>
    public float formReturnTime,
        formElapsedTime;

    public int uniqueMax,
        unique,
        uniqueActivePhaseRecovery,
        uniqueInactivePhaseRecovery,
        uniqueCoolTimePhase;
    public UniqueMethod uniqueMethod;

    public DeathCause deathCause = DeathCause.Undecided;
    public DeadFormChangeType deadFormChangeType = DeadFormChangeType.NotDeadChange;
    public bool isImmortal,
        isForceChanged,
        isRescueChange;
    public int extraCoverCount;

    /// <summary>Percent of advantage over the opponent's active form.</summary>
    public int effectivenessRisePer;

    /// <summary>Kept for ability effects.</summary>
    public float valuePool;

    public int healthStockUsed,
        healthStockTotal;
    public float storedHealthRateOnLastRoundPhase;

    /// <summary>Where the health of a new form rises to.</summary>
    internal float recoveryTarget;
    public readonly List<SStatusIcon> statusIcons = [];

    public bool isDead => deathCause != DeathCause.Undecided;

    /// <summary>Dead, or blown away to come back in another form: neither acts nor is hit.</summary>
    public bool isOut => isDead || deadFormChangeType == DeadFormChangeType.BlowAwayAction;
    public bool isDeadFormChanged => deadFormChangeType != DeadFormChangeType.NotDeadChange;
    public bool canExtraCover => extraCoverCount > 0;
    public int healthStockLeft => healthStockTotal - healthStockUsed;
    public float healthRate => healthMaxCache == 0 ? 0 : health / healthMaxCache;

    /// <summary>Spare health bars count 10000 each. Who still stands has at least something left of the present one.</summary>
    public int healthRatePermyriad => healthStockLeft * 10000 + (isDead ? 0 : Math.Max(1, (int)(healthRate * 10000)));

    public void UseExtraCoverChange()
    {
        if (extraCoverCount > 0)
            extraCoverCount--;
    }

    /// <summary>A changed maximum keeps the share of health.</summary>
    public void Clamp(CharaStatusPack revised)
    {
        var max = revised.status.healthMax;
        if (max != healthMaxCache)
        {
            health = healthMaxCache == 0 ? 0 : max * health / healthMaxCache;
            healthMaxCache = max;
        }
        health = Math.Clamp(health, 0, healthMaxCache);
        changeCoolTime = Math.Clamp(changeCoolTime, 0, changeCoolTimeMaxCache);
        unique = Math.Clamp(unique, 0, uniqueMax);
    }
}

/// <summary>The button of a form's main ability: it fills with time and can be used once.</summary>
public struct MainAbilityButton
{
    [NotState("travels with the input")]
    public bool isReserved;
    public bool isUsed;
    public float gauge,
        gaugeMax;

    public readonly bool isAchieved => gauge >= gaugeMax;
    public readonly bool isAvailable => !isUsed && isAchieved;
    public readonly float gaugeRate => gaugeMax <= 0 ? 1 : Math.Clamp(gauge / gaugeMax, 0, 1);

    public void Progress(float value)
    {
        if (!isUsed)
            gauge = Math.Clamp(gauge + value, 0, gaugeMax);
    }
}

/// <summary>What changes of one character form.</summary>
public sealed class VarCharaFormStatus(CharaStatusPack pack, int attribute, int formHealthGaugeNum)
{
    public MainAbilityButton mainAbilityButtonStatus = new() { gaugeMax = pack.status.mainAbilityGaugeMax };
    public int attribute { get; } = attribute;
    public FormChangeCondition formChangeCond = FormChangeCondition.None;
    public int formChangeEffectParam;
    public FormReturnCondition formReturnCond;
    public int formReturnCondParam;
    public int formHealthGaugeNum = formHealthGaugeNum;
}

/// <summary>What a team as a whole is worth, and what it holds back during a phase.</summary>
public struct TeamStatusPack
{
    private const float energyMaxLimitMin = 50,
        energyMaxLimitMax = 200,
        vanishMaxLimitMin = 100,
        vanishMaxLimitMax = 300;

    public float energyMax,
        vanishMax;
    public SPermyriad risingRushBallDrawProbRise;
    public int initialArtsCardHandCount;
    public int reservedSendingDamageInPhase,
        sentDamageInPhase,
        reservedSendingExtraDamageInPhase;
    public bool isCriticalMode,
        isGuardMode;
    public SCharacterAilmentValue receivedAilmentCount;
    public bool reservedForceChange;
    public float energyRecoveryInPhase,
        vanishRecoveryInPhase;

    public static TeamStatusPack Create(BattleSystemParam param) =>
        new()
        {
            energyMax = param.initialEnergyMax,
            vanishMax = vanishMaxLimitMin,
            initialArtsCardHandCount = Constants.ArtsCardHandCount,
        };

    public void Clamp()
    {
        energyMax = Math.Clamp(energyMax, energyMaxLimitMin, energyMaxLimitMax);
        vanishMax = Math.Clamp(vanishMax, vanishMaxLimitMin, vanishMaxLimitMax);
    }

    public static TeamStatusPack operator +(TeamStatusPack lhs, in TeamStatusPack rhs)
    {
        lhs.energyMax += rhs.energyMax;
        lhs.vanishMax += rhs.vanishMax;
        lhs.risingRushBallDrawProbRise += rhs.risingRushBallDrawProbRise;
        return lhs;
    }

    /// <summary>Gauges keep whole blocks.</summary>
    public static TeamStatusPack operator *(TeamStatusPack lhs, float factor)
    {
        lhs.energyMax = (int)(lhs.energyMax * factor / 10) * 10;
        lhs.vanishMax = (int)(lhs.vanishMax * factor / 100) * 100;
        lhs.risingRushBallDrawProbRise *= factor;
        return lhs;
    }
}

/// <summary>What changes of a team: its gauges, deck, hand and balls.</summary>
public sealed class VarTeamStatus
{
    public enum NextArtsCardSelectingMethod
    {
        AtRandom,
        Sequentially,
    }

    public enum ForceRisingRushBallDraw
    {
        Off,
        ForceDraw,
        ForceUndraw,
    }

    public const int RisingRushBallNum = 7,
        AllRisingRushBalls = 127;

    public float energy,
        vanish;
    public readonly SArtsCard[] artsCardDeck;

    /// <summary>The deck index in each hand slot, -1 for an empty one.</summary>
    public readonly int[] artsCardHandIndexes = new int[Constants.ArtsCardHandCount];

    /// <summary>The type that a card shows instead of its own.</summary>
    public readonly ArtsType[] artsCardDeckTypeOverridden;
    public readonly Queue<int> nextArtsCardIndexQueue = new();
    public NextArtsCardSelectingMethod nextArtsCardSelectingMethod;
    public ArtsType nextArtsCardFakeType;

    /// <summary>Bit n: the team has ball n.</summary>
    public int risingRushBallFlag;
    public int risingRushActivatedCount,
        currentRisingRushTotalDamage;

    [NotState("travels with the input")]
    public bool isRisingRushReserved;
    public ForceRisingRushBallDraw forceRisingRushBallDraw;
    public float drawCounter;
    public bool disableAutoDraw;
    public bool isPrevPhaseCriticalMode,
        isPrevPhaseGuardMode;
    public Trigger.Flag triggerMaskFlag;
    public float levelSum,
        storedTotalHealth,
        storedTotalHealthMax,
        storedTotalHealthRate;

    /// <summary>The last attack that came within reach; null for none.</summary>
    public AttackInfo? attackReached;

    public VarTeamStatus(SArtsCard[] deck)
    {
        artsCardDeck = deck;
        for (var i = 0; i < deck.Length; i++)
            deck[i].indexInDeck = i;
        artsCardDeckTypeOverridden = new ArtsType[deck.Length];
        Array.Fill(artsCardHandIndexes, -1);
        Array.Fill(artsCardDeckTypeOverridden, ArtsType._Invalid);
        nextArtsCardFakeType = ArtsType._Invalid;
        triggerMaskFlag = Trigger.Flag.All;
    }

    public void Clamp(in TeamStatusPack revised)
    {
        energy = Math.Clamp(energy, 0, revised.energyMax);
        vanish = Math.Clamp(vanish, 0, revised.vanishMax);
    }

    public bool IsInDeck(int index) => index >= 0 && index < artsCardDeck.Length;

    public ArtsType GetCardDeckArtsType(int index, bool useOverride)
    {
        if (!IsInDeck(index))
            return ArtsType._Invalid;
        return useOverride && artsCardDeckTypeOverridden[index] != ArtsType._Invalid
            ? artsCardDeckTypeOverridden[index]
            : artsCardDeck[index].type;
    }
}

/// <summary>The combo that a team is caught in: later hits do less damage, and a team that keeps cancelling recovers less.</summary>
public struct ComboReviseContainer
{
    private static readonly ulong strikeOrShot = ConditionFlag.Bit(Condition.ArtsStrike) | ConditionFlag.Bit(Condition.ArtsShot);

    public int comboAction,
        reviseLevel,
        additionalReviseLevel,
        nonAttackPhaseReviseLevel,
        negativeCancelCount;
    public ulong prevMaskedCondition;
    public float chainDmgRisePer;
    public bool negativeOrNonAttackOnThisStep;

    public void AddCount(int actionCount, ConditionFlag sender)
    {
        if (actionCount == 0)
            return;
        comboAction += actionCount;
        if (!sender.HasAny(Condition.ArtsStrike, Condition.ArtsShot, Condition.ArtsSpecial) && !sender.Has(Condition.NormalAttackTackle))
            return;
        reviseLevel += actionCount + (sender.Has(Condition.NormalAttackTackle) ? 1 : 0);
        var masked = sender & strikeOrShot;
        if (IsSwitch(masked))
            additionalReviseLevel += actionCount;
        prevMaskedCondition = masked;
    }

    public void AddNegativeCancelCount(int count)
    {
        negativeCancelCount += count;
        negativeOrNonAttackOnThisStep = true;
    }

    public void AddNonAttackPhaseReviseLevel(ConditionFlag sender)
    {
        if (sender.HasAny(Condition.Arts, Condition.FrontStep) || sender.HasAny(Condition.NormalAttack, Condition.RisingRushLaunchAttack))
            return;
        negativeOrNonAttackOnThisStep = true;
        chainDmgRisePer = 0;
    }

    /// <summary>Asking counts: a step without an attack lowers this and all later hits.</summary>
    public float GetMultiplier(ConditionFlag sender, BattleSystemParam param)
    {
        if (negativeOrNonAttackOnThisStep)
        {
            negativeOrNonAttackOnThisStep = false;
            nonAttackPhaseReviseLevel++;
        }
        var cross = additionalReviseLevel + (IsSwitch(sender & strikeOrShot) ? 1 : 0);
        var fall = param.GetComboDmgFallPerByNonAttackPhase(nonAttackPhaseReviseLevel, sender);
        return param.GetComboDamageMultiplierPer(reviseLevel) / 100
            - (cross >= 1 ? param.crossComboPenaltyFallPer / 100 : 0)
            - fall / 100
            + chainDmgRisePer / 100;
    }

    private readonly bool IsSwitch(ulong masked) => masked != 0 && prevMaskedCondition != 0 && masked != prevMaskedCondition;
}
