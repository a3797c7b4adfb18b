using Vortan.Battle.Actors;

namespace Vortan.Battle.Sequence;

/// <summary>What comes of an attack that finds its target, and whether the target's own action has succeeded.</summary>
public readonly record struct Verdict(HitResult.Type Attack, bool HasDefended = false)
{
    public bool HasHit => Attack == HitResult.Type.Hit;
}

/// <summary>
/// What attacks and defences do to each other, by their data alone. No luck is involved, and neither side is treated first: both machines see
/// themselves as the player.
/// </summary>
public static class PhaseJudge
{
    private static readonly AttackInfo.Type[] attackTypePriority =
    [
        AttackInfo.Type.Strike,
        AttackInfo.Type.TapTackle,
        AttackInfo.Type.TapStrike,
        AttackInfo.Type.AreaExtra,
        AttackInfo.Type.Area,
        AttackInfo.Type.Projectile,
    ];
    private static readonly AttackInfo.Category[] attackCategoryPriority =
    [
        AttackInfo.Category.RisingRush,
        AttackInfo.Category.UltimateArts,
        AttackInfo.Category.SpecialArts,
        AttackInfo.Category.NormalArts,
        AttackInfo.Category.TapTackle,
        AttackInfo.Category.TapAction,
    ];

    /// <summary>An attack against a fighter who doesn't attack.</summary>
    /// <param name="defense">Null when there is none, or when it can't be paid.</param>
    /// <param name="side">Where the target steps.</param>
    /// <param name="canChange">Nothing keeps the target's teammates from stepping in.</param>
    public static Verdict Strike(AttackInfo attack, DefenseInfo? defense, Side.State side, bool canChange = true)
    {
        if (!Side.CheckFlag(side, attack.width))
            return new(HitResult.Type.Miss, defense is { type: DefenseInfo.Type.Dodge or DefenseInfo.Type.Through });
        if (defense == null || !attack.IsTargetOf(defense.targetType, defense.targetAttribute, defense.targetCategory))
            return new(HitResult.Type.Hit);
        return defense.type switch
        {
            DefenseInfo.Type.Dodge when attack.isBreakDodge => new(HitResult.Type.Hit),
            DefenseInfo.Type.CoverChange or DefenseInfo.Type.ExtraCover when !canChange => new(HitResult.Type.Hit),
            DefenseInfo.Type.Dodge or DefenseInfo.Type.Through => new(HitResult.Type.Miss, HasDefended: true),
            DefenseInfo.Type.Guard => new(HitResult.Type.Guard, HasDefended: true),
            DefenseInfo.Type.Flip => new(HitResult.Type.Flip, HasDefended: true),
            DefenseInfo.Type.Drain => new(HitResult.Type.Drain, HasDefended: true),
            DefenseInfo.Type.Invincible => new(HitResult.Type.Clash, HasDefended: true),
            _ => new(HitResult.Type.None, HasDefended: true),
        };
    }

    /// <summary>Equals run into each other, and neither comes through.</summary>
    public static bool Collide(AttackInfo own, AttackInfo other) =>
        own.type == other.type
        && own.category == other.category
        && own.type is AttackInfo.Type.Strike or AttackInfo.Type.TapTackle or AttackInfo.Type.TapStrike;

    /// <summary>Both may win, or neither.</summary>
    public static bool Wins(AttackInfo own, AttackInfo other, bool hasInitiative)
    {
        if (own.type != other.type)
            return Array.IndexOf(attackTypePriority, own.type) < Array.IndexOf(attackTypePriority, other.type);
        if (own.category != other.category)
            return Array.IndexOf(attackCategoryPriority, own.category) < Array.IndexOf(attackCategoryPriority, other.category);
        if (own.intensity != other.intensity)
            return own.intensity > other.intensity;
        return own.type == AttackInfo.Type.Area || (own.type == AttackInfo.Type.AreaExtra && hasInitiative);
    }

    /// <summary>The own shot is swallowed by the other one.</summary>
    public static bool IsSwallowed(AttackInfo own, AttackInfo other, Distance.State distance, bool hasInitiative) =>
        own.type == AttackInfo.Type.Projectile
        && other.type == AttackInfo.Type.Projectile
        && !(
            distance == Distance.State.Far
            && own.hitDistanceFlag == Distance.StateFlag.Close
            && other.hitDistanceFlag == Distance.StateFlag.Close
        )
        && !Wins(own, other, hasInitiative);
}
