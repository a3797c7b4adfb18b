/*
 * Packs what a side does in one phase into a 64-bit mask and tests such masks. ConditionFlag runs
 * the values it is given through its constructor, which settles the derived bits;
 * ConditionFlagContext is a stored test on such a mask, and ConditionStruct turns named bools into
 * a plain one. The order of the enum, the hex masks and the order of the struct's fields depend on
 * one another, so a change to one must be carried through to the others.
 */
namespace Vortan.Battle.Btl;

/// <summary>What a side's active character does in a phase; the value is its bit in a <see cref="ConditionFlag"/>.</summary>
public enum Condition
{
    NormalMode,
    RisingRushMode,
    AttackWarning,
    JustBeforeAttack,
    Attack,
    AttackHit,
    AttackFaild,
    NormalAttack,
    NormalAttackStrike1,
    NormalAttackStrike2,
    NormalAttackStrike3,
    NormalAttackShot,
    NormalAttackTackle,
    Arts,
    ArtsStartUp,
    ArtsStrike,
    ArtsShot,
    ArtsSpecial,
    ArtsExtra,
    ArtsUltimate,
    ArtsAreaAttack,
    ArtsSuicideExplosionAttack,
    ArtsSuicideExplosionMiss,
    DokabakiFinishAttack,
    BeamDokabakiFinishAttack,
    RisingRushLaunchAttack,
    RisingRushSucceeded,
    RisingRushFinishAttack,
    RisingRushFinishAttackFailed,
    RisingRushFinishBonusAttack,
    DoubleRisingRushLaunchAttack,
    RisingRushMainAttack,
    UnableAutoGuard,
    ConsecutiveAutoGuard,
    ConsecutiveCritical,
    StyleAction,
    General,
    BackMove,
    Step,
    FrontStep,
    BackStep,
    Damage,
    Guard,
    Drain,
    Dodge,
    Armor,
    ArmorReceive,
    ArmorBreak,
    ArmorHiddenEffect,
    NegativeCancel,
    ChainCancel,
    BackMovePenalty,
    LockProduction,
    KizunaImpact,
    IgnoreDopEnemyHeatShield,
    UniqueFlag0,
    UniqueFlag1,
    Separate,
    Critical,
    AutoGuard,
}

/// <summary>
/// The set of conditions of one side in one phase. Storing a set derives the general conditions from the special ones:
/// a side that uses shot arts always also uses arts, and a side outside a Finisher is in normal mode.
/// </summary>
public readonly record struct ConditionFlag
{
    /// <summary>
    /// Bits 14 to 19 (ArtsStartUp to ArtsUltimate), 8 to 12 (NormalAttackStrike1 to
    /// NormalAttackTackle), and 5 and 6 (AttackHit, AttackFaild). These literals don't follow the
    /// enum: a member inserted before ArtsUltimate shifts the bits away from them.
    /// </summary>
    private const ulong AnyArts = 0xFC000,
        AnyNormalAttack = 0x1F00,
        AnyAttack = 0x60;

    private readonly ulong _flagValue;

    /// <summary>
    /// With only ArtsStrike set, 0x8000 becomes 0xA000 as Arts joins it, and ends as 0xA001 with
    /// NormalMode. A bare Arts bit is dropped, since no special bit backs it. The default value
    /// skips this constructor and holds no bits.
    /// </summary>
    public ConditionFlag(ulong value)
    {
        value = Derive(value, Condition.Arts, AnyArts);
        value = Derive(value, Condition.NormalAttack, AnyNormalAttack);
        value = Derive(value, Condition.Attack, AnyAttack);
        _flagValue = (value & Bit(Condition.RisingRushMode)) == 0 ? value | Bit(Condition.NormalMode) : value;
    }

    public static implicit operator ConditionFlag(ulong value) => new(value);

    public static implicit operator ulong(ConditionFlag flag) => flag._flagValue;

    public static ulong Bit(Condition condition) => 1UL << (int)condition;

    public bool Has(Condition condition) => (_flagValue & Bit(condition)) != 0;

    public bool HasAny(ulong bits) => (_flagValue & bits) != 0;

    public bool HasAny(Condition a, Condition b) => HasAny(Bit(a) | Bit(b));

    public bool HasAny(Condition a, Condition b, Condition c) => HasAny(Bit(a) | Bit(b) | Bit(c));

    /// <summary>
    /// The ulong result converts back through the constructor, so the general bits are worked out
    /// again; adding Arts without a special art leaves Arts out.
    /// </summary>
    public ConditionFlag With(Condition condition) => _flagValue | Bit(condition);

    public override string ToString()
    {
        var names = new List<Condition>(BitOperations.PopCount(_flagValue));
        // Each turn clears the lowest set bit, so the names come out in enum order: 0b1010 gives
        // bit 1, then bit 3.
        for (var rest = _flagValue; rest != 0; rest &= rest - 1)
            names.Add((Condition)BitOperations.TrailingZeroCount(rest));
        return string.Join(" | ", names);
    }

    private static ulong Derive(ulong value, Condition general, ulong special) =>
        (value & special) != 0 ? value | Bit(general) : value & ~Bit(general);
}

/// <summary>A stored test: all bits of <see cref="and"/> and some bit of <see cref="or"/>.</summary>
public readonly record struct ConditionFlagContext(ulong and, ulong or)
{
    /// <summary>
    /// None is the default value with or at 0, which no flag can meet. Everything needs one bit of
    /// any kind, which a flag from the ConditionFlag constructor has, as NormalMode is set whenever
    /// RisingRushMode is not.
    /// </summary>
    public static readonly ConditionFlagContext None,
        Everything = new(0, ulong.MaxValue);

    public bool isNone => or == 0;

    public static ConditionFlagContext And(ulong bits) => new(bits, ulong.MaxValue);

    public static ConditionFlagContext Or(ulong bits) => new(0, bits);

    public bool Evaluate(ulong flag) => (and == 0 || (flag & and) == and) && (flag & or) != 0;
}

/// <summary>The conditions that authored sequences add or remove, one field each, so that data names them.</summary>
public struct ConditionStruct
{
    /// <summary>
    /// ToFlag reads the fields as one run of bools, so their order must match Condition, with
    /// Separate left out.
    /// </summary>
    public bool normalMode,
        risingRushMode,
        attackWarning,
        justBeforeAttack,
        attack,
        attackHit,
        attackFaild;
    public bool normalAttack,
        normalAttackStrike1,
        normalAttackStrike2,
        normalAttackStrike3,
        normalAttackShot,
        normalAttackTackle;
    public bool arts,
        artsStartUp,
        artsStrike,
        artsShot,
        artsSpecial,
        artsExtra,
        artsUltimate;
    public bool artsAreaAttack,
        artsSuicideExplosionAttack,
        artsSuicideExplosionMiss,
        dokabakiFinishAttack,
        beamDokabakiFinishAttack;
    public bool risingRushLaunchAttack,
        risingRushSucceeded,
        risingRushFinishAttack,
        risingRushFinishAttackFailed,
        risingRushFinishBonusAttack;
    public bool doubleRisingRushLaunchAttack,
        risingRushMainAttack,
        unableAutoGuard,
        consecutiveAutoGaurd,
        consecutiveCritical;
    public bool styleAction,
        general,
        backMove,
        step,
        frontStep,
        backStep,
        damage,
        guard,
        drain,
        dodge,
        armor,
        armorReceive,
        armorBreak,
        armorHiddenEffect;
    public bool negativeCancel,
        chainCancel,
        backMovePenalty,
        lockProduction,
        kizunaImpact,
        ignoreDopEnemyHeatShield,
        uniqueFlag0,
        uniqueFlag1;
    public bool critical,
        autoGuard;

    /// <summary>The plain bits, without the derived ones. There is no field for <see cref="Condition.Separate"/>.</summary>
    public readonly ulong ToFlag()
    {
        // The fields lie side by side, one byte each. There are 59, the value of AutoGuard: 60
        // conditions less Separate. A condition added before AutoGuard without its field would
        // make the span read past the struct.
        var fields = System.Runtime.InteropServices.MemoryMarshal.CreateReadOnlySpan(in normalMode, (int)Condition.AutoGuard);
        ulong flag = 0;
        // Indexes below 57 equal their bit. From there on the missing Separate shifts them by one:
        // critical at 57 sets bit 58, autoGuard at 58 sets bit 59.
        for (var i = 0; i < fields.Length; i++)
            if (fields[i])
                flag |= 1UL << (i < (int)Condition.Separate ? i : i + 1);
        return flag;
    }
}
