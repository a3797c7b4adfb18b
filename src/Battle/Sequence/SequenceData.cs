using Vortan.Battle.Actors;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Sequence;

/// <summary>The kinds of input that can start a sequence, and the index of their candidate table.</summary>
public enum CandidateType
{
    Invalid = -1,
    Idle,
    FrontMove,
    BackMove,
    LeftMove,
    RightMove,
    FrontStep,
    BackStep,
    LeftStep,
    RightStep,
    Charge,
    Attack,
    StrikeArts,
    ShotArts,
    SpecialArts,
    ExtraArts,
    Change,
    CancelChange,
    RisingRush,
    Ultimate,
    Arousal,
    Paralyze,
    Faint,
    MainAbility,
    FormReturn,
    BlowFaint,
    Provocation,
    Num,
}

/// <summary>
/// All that a fighter can do: for each kind of input the sequences it may start, and the sequences, one action per phase.
/// </summary>
public sealed class SequenceInfo
{
    /// <summary>Sequences that situations start rather than inputs.</summary>
    public const int kCoverChangeSequenceId = 400,
        DefaultDopCoverSequenceId = 3400,
        DopCoverOutSequenceId = 3401;

    /// <summary>A attacks, B is the held opponent, C is the partner who ends the clash.</summary>
    public const int DopDokabakiStartSequenceIdA = 3100,
        DopDokabakiLoopSequenceIdA = 3101,
        DopDokabakiEndSequenceId = 3102,
        DopDokabakiStartSequenceIdB = 3110,
        DopDokabakiLoopSequenceIdB = 3111,
        DopDokabakiWinSequenceIdA = 3120,
        DopDokabakiWinSequenceIdB = 3121,
        DopDokabakiWinSequenceIdC = 3122,
        DopDokabakiLoseSequenceIdB = 1001;
    public const int InflameBurstSequenceId = 3000,
        InflameBurstDamageSequenceId = 3001,
        DoubleRisingRushLaunchAttackSequenceId = 73;

    public List<Candidate>[] candidateTable { get; init; } =
    [.. Enumerable.Range(0, (int)CandidateType.Num).Select(_ => new List<Candidate>())];
    public List<Sequence> sequenceList { get; init; } = [];

    /// <summary>Entries of the right side come first, so that later data overrides earlier data.</summary>
    public static SequenceInfo operator +(SequenceInfo lhv, SequenceInfo rhv)
    {
        var sum = new SequenceInfo();
        for (var type = 0; type < sum.candidateTable.Length; type++)
        {
            if (type < rhv.candidateTable.Length)
                sum.candidateTable[type].AddRange(rhv.candidateTable[type]);
            if (type < lhv.candidateTable.Length)
                sum.candidateTable[type].AddRange(lhv.candidateTable[type]);
        }
        sum.sequenceList.AddRange(rhv.sequenceList);
        sum.sequenceList.AddRange(lhv.sequenceList);
        return sum;
    }

    /// <summary>For battles in which two players fight side by side: with the overrides in place of what they override.</summary>
    public SequenceInfo ForCoop() =>
        new()
        {
            candidateTable = [.. candidateTable.Select(Candidate.ForCoop)],
            sequenceList =
            [
                .. sequenceList.Select(static sequence =>
                    sequence with
                    {
                        phaseAction = [.. sequence.phaseAction.Select(static action => action.ForCoop())],
                    }
                ),
            ],
        };
}

public sealed record Candidate
{
    public int sequenceId { get; init; }

    /// <summary>Another sequence in co-op battles.</summary>
    public bool dopOverride { get; init; }
    public int overrideSequenceId { get; init; }
    public PlayCondition playCondition { get; init; } = new();
    public bool negativeCancel { get; init; }
    public bool chainCancel { get; init; }

    internal static List<Candidate> ForCoop(List<Candidate> table) =>
        !table.Exists(static candidate => candidate.dopOverride)
            ? table
            :
            [
                .. table.Select(static candidate =>
                    candidate.dopOverride ? candidate with { sequenceId = candidate.overrideSequenceId } : candidate
                ),
            ];
}

public sealed class PlayCondition
{
    public enum EnergyCostType
    {
        None,
        Combo,
        Vanish,
        CancelChange,
        StrikeArts,
        ShotArts,
        SpecialArts,
        ExtraArts,
        SingleShot,
        UltimateArts,
        ArousalArts,
    }

    public EnergyCostType energyCost { get; init; }

    /// <summary>The cost must be there but is not paid.</summary>
    public bool notConsume { get; init; }
    public Distance.StateFlag distanceFlag { get; init; } = Distance.StateFlag.All;
}

public sealed record Sequence
{
    public int id { get; init; }
    public CandidateType sequenceType { get; init; } = CandidateType.Invalid;
    public ConditionStruct additionalConditionFlag { get; init; }
    public ConditionStruct reducedConditionFlag { get; init; }
    public List<PhaseAction> phaseAction { get; init; } = [];
}

/// <summary>What a fighter does in one phase. An empty action name continues the action that is playing.</summary>
public sealed record PhaseAction
{
    public enum ActionType
    {
        Normal,
        Attack,
        Defense,
        Parry,
        Change,
        DopDokabaki,
        DopDokabakiInputStart,
        DopDokabakiInputCheck,
    }

    /// <summary>Stands in while a fighter recovers or waits for a contest to end.</summary>
    public static readonly PhaseAction Blank = new();

    public string actionName { get; init; } = "";
    public string labelName { get; init; } = "";

    /// <summary>Another action in co-op battles.</summary>
    public bool dopOverride { get; init; }
    public string overrideActionName { get; init; } = "";
    public string overrideLabelName { get; init; } = "";

    /// <summary>Steps on the scale close, middle, far.</summary>
    public int moveDelta { get; init; }
    public Side.State side { get; init; }
    public int deltaAngle { get; init; }
    public ArmorInfo? armorInfo { get; init; }
    public bool armor { get; init; }
    public bool charge { get; init; }
    public ActionType actionType { get; init; }
    public AttackInfo? attackInfo { get; init; }
    public DefenseInfo? defenseInfo { get; init; }
    public ChangeInfo? changeInfo { get; init; }
    public bool isContinuedProjectile { get; init; }
    public bool shotJostling { get; init; }
    public bool cancelReservationArts { get; init; }
    public int movePenalty { get; init; }
    public List<BranchInfo> branchInfo { get; init; } = [];
    public string actionTerminateLabel { get; init; } = "";

    private static readonly List<BranchInfo> damageBranches =
    [
        new BranchInfo { condition = new BranchCondition { branchType = BranchCondition.Type.CoverChange } },
    ];

    /// <summary>Damage phases are the same few over and over, so they are made once.</summary>
    private static readonly PhaseAction[] damagePhases = [.. Enumerable.Range(0, 4).Select(move => Damage("", move))];

    public static PhaseAction CreateDamagePhaseAction(string actionName, int moveDelta) =>
        actionName == "" && moveDelta >= 0 && moveDelta < damagePhases.Length ? damagePhases[moveDelta] : Damage(actionName, moveDelta);

    public PhaseAction AsCover(int changeIndex, bool isExtra) =>
        new()
        {
            actionName = actionName,
            labelName = labelName,
            moveDelta = moveDelta,
            actionType = ActionType.Defense,
            defenseInfo = DefenseInfo.CreateCoverChangeInfo(changeIndex, isExtra),
        };

    /// <summary>Two phases that say the same are still two phases.</summary>
    public bool Equals(PhaseAction? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);

    internal PhaseAction ForCoop()
    {
        var attack = attackInfo is { dopOverride: true }
            ? attackInfo with
            {
                reaction = attackInfo.overrideReaction,
                recoveryInfo = attackInfo.overrideRecoveryInfo,
            }
            : attackInfo;
        var branches = branchInfo.Exists(static branch => branch.candidateTable.Exists(static candidate => candidate.dopOverride))
            ? [.. branchInfo.Select(static branch => branch with { candidateTable = Candidate.ForCoop(branch.candidateTable) })]
            : branchInfo;
        if (!dopOverride && attack == attackInfo && branches == branchInfo)
            return this;
        return this with
        {
            actionName = dopOverride ? overrideActionName : actionName,
            labelName = dopOverride ? overrideLabelName : labelName,
            attackInfo = attack,
            branchInfo = branches,
        };
    }

    private static PhaseAction Damage(string actionName, int moveDelta) =>
        new()
        {
            actionName = actionName,
            moveDelta = moveDelta,
            branchInfo = damageBranches,
        };
}

public sealed class ArmorInfo
{
    public AttackInfo.TypeFlag targetType { get; init; }
    public AttackInfo.AttributeFlag targetAttribute { get; init; }
    public AttackInfo.CategoryFlag targetCategory { get; init; }
    public bool hiddenEffect { get; init; }

    /// <summary>The armour holds against the attack.</summary>
    public bool CheckArmor(AttackInfo attack) => !attack.isBreakArmor && attack.IsTargetOf(targetType, targetAttribute, targetCategory);
}

public sealed record AttackInfo
{
    public enum Type
    {
        Strike,
        Projectile,
        Area,
        AreaExtra,
        TapTackle,
        TapStrike,
    }

    public enum Attribute
    {
        Physical,
        Energy,
    }

    public enum Category
    {
        TapAction,
        TapTackle,
        NormalArts,
        SpecialArts,
        UltimateArts,
        RisingRush,
    }

    public enum SuisideType
    {
        None,
        ToDie,
        MissToDie,
    }

    [Flags]
    public enum TypeFlag
    {
        Strike = 1,
        Projectile = 2,
        Area = 4,
        AreaExtra = 8,
        TapTackle = 16,
        TapStrike = 32,
        All = -1,
    }

    [Flags]
    public enum AttributeFlag
    {
        Physical = 1,
        Energy = 2,
        All = -1,
    }

    [Flags]
    public enum CategoryFlag
    {
        TapAction = 1,
        TapTackle = 2,
        NormalArts = 4,
        SpecialArts = 8,
        UltimateArts = 16,
        RisingRush = 32,
        All = -1,
        AllButTaps = ~3,
    }

    public Type type { get; init; }
    public Attribute attribute { get; init; }
    public Category category { get; init; }

    /// <summary>Decides between attacks of the same type and category.</summary>
    public float intensity { get; init; }
    public Distance.StateFlag hitDistanceFlag { get; init; }

    /// <summary>The sides that the attack covers.</summary>
    public Side.StateFlag width { get; init; }
    public bool isBreakDodge { get; init; }
    public bool isBreakArmor { get; init; }
    public bool unableAutoGuard { get; init; }
    public bool consecutiveAutoGuard { get; init; }
    public bool consecutiveCritical { get; init; }
    public SuisideType suicideType { get; init; }
    public DamageReaction? reaction { get; init; }
    public bool useAutoGuardReaction { get; init; }
    public DamageReaction? autoGuardReaction { get; init; }
    public RecoveryInfo recoveryInfo { get; init; }

    /// <summary>Another outcome in co-op battles.</summary>
    public bool dopOverride { get; init; }
    public DamageReaction? overrideReaction { get; init; }
    public RecoveryInfo overrideRecoveryInfo { get; init; }

    public bool IsTap => category is Category.TapAction or Category.TapTackle;

    public bool Reaches(Distance.State distance) => (hitDistanceFlag & Distance.StateToFlag(distance)) != 0;

    /// <summary>Branches and conditions pack the three sets into one number.</summary>
    public bool IsTargetOf(int packed) =>
        IsTargetOf((TypeFlag)(packed & 0xFFF), (AttributeFlag)(packed >> 12 & 0xFF), (CategoryFlag)(packed >> 20 & 0x7FF));

    public bool IsTargetOf(TypeFlag types, AttributeFlag attributes, CategoryFlag categories) =>
        ((int)types & (1 << (int)type)) != 0
        && ((int)attributes & (1 << (int)attribute)) != 0
        && ((int)categories & (1 << (int)category)) != 0;
}

/// <summary>How long the target is out of action and how far it is blown away.</summary>
public sealed record DamageReaction(int recoveryCount, int blowDistance = 0, Distance.State? fixedDistance = null);

/// <summary>Phases that the attacker needs to recover.</summary>
public readonly record struct RecoveryInfo(int hit, int guard, int miss);

public sealed class DefenseInfo
{
    public enum Type
    {
        Dodge,
        Guard,
        Flip,
        Drain,
        Through,
        Invincible,
        CoverChange,
        ExtraCover,
    }

    public Type type { get; init; }
    public AttackInfo.TypeFlag targetType { get; init; }
    public AttackInfo.AttributeFlag targetAttribute { get; init; }
    public AttackInfo.CategoryFlag targetCategory { get; init; }
    public string overrideActionName { get; init; } = "";

    /// <summary>For cover changes: the slot that steps in.</summary>
    public int defenseParam { get; init; }

    public static DefenseInfo CreateCoverChangeInfo(int changeIndex, bool isExtra) =>
        new()
        {
            type = isExtra ? Type.ExtraCover : Type.CoverChange,
            targetType = AttackInfo.TypeFlag.All,
            targetAttribute = AttackInfo.AttributeFlag.All,
            targetCategory = AttackInfo.CategoryFlag.AllButTaps,
            defenseParam = changeIndex,
        };
}

public sealed class ChangeInfo
{
    public enum ChangeType
    {
        Normal,
        FormChange,
        FormReturn,
        Extra,
    }

    public ChangeType changeType { get; init; }

    /// <summary>For form changes: the position of the new form.</summary>
    public int changeParam { get; init; }
    public string? customChangeIn { get; init; }
    public string? customChangeOut { get; init; }
}

/// <summary>While its action plays, a branch may replace the rest of the sequence.</summary>
public sealed record BranchInfo
{
    public BranchCondition condition { get; init; } = new();
    public List<Candidate> candidateTable { get; init; } = [];
    public bool clearMissFlag { get; init; }
}

public sealed class BranchCondition
{
    public enum Type
    {
        Always,
        Trigger,
        Arts,
        OwnHitResult,
        OpponentHitResult,
        Change,
        Paralyze,
        LeftVanish,
        RightVanish,
        CoverChange,
        StatusCounter0,
        StatusCounter1,
        ValuePool,
        VanishGauge,
        Ailment,
        RisingRush,
        OpponentDamage,
        OpponentAttack,
    }

    [Flags]
    public enum ModeFlag
    {
        SingleMode = 1,
        DopMode = 2,
    }

    public enum ParamOperation
    {
        GreaterThan,
        LessThan,
        Equal,
        NotEqual,
    }

    public Type branchType { get; init; }
    public int branchParam { get; init; }
    public int branchDuration { get; init; }
    public bool isOnlySucceeded { get; init; }
    public ModeFlag mode { get; init; } = ModeFlag.SingleMode | ModeFlag.DopMode;

    public static bool ParamCheck(int operation, int lhs, int rhs) =>
        (ParamOperation)operation switch
        {
            ParamOperation.GreaterThan => lhs > rhs,
            ParamOperation.LessThan => lhs < rhs,
            ParamOperation.Equal => lhs == rhs,
            ParamOperation.NotEqual => lhs != rhs,
            _ => false,
        };
}
