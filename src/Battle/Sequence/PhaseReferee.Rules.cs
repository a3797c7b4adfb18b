using Vortan.Battle.Actors;
using Vortan.Battle.Coop;

namespace Vortan.Battle.Sequence;

// What attacks and defences do to each other, by their data alone.
internal sealed partial class PhaseReferee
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

    /// <summary>Equals run into each other, and neither comes through.</summary>
    private static bool Collide(AttackInfo own, AttackInfo other) =>
        own.type == other.type
        && own.category == other.category
        && own.type is AttackInfo.Type.Strike or AttackInfo.Type.TapTackle or AttackInfo.Type.TapStrike;

    /// <summary>An attack against a fighter who doesn't attack.</summary>
    /// <param name="defense">Null when there is none, or when it can't be paid.</param>
    /// <param name="side">Where the target steps.</param>
    /// <param name="canChange">Nothing keeps the target's teammates from stepping in.</param>
    private static (HitResult.Type Attack, bool HasDefended) Strike(
        AttackInfo attack,
        DefenseInfo? defense,
        Side.State side,
        bool canChange
    )
    {
        if (!Side.CheckFlag(side, attack.width))
            return (HitResult.Type.Miss, defense is { type: DefenseInfo.Type.Dodge or DefenseInfo.Type.Through });
        if (defense == null || !attack.IsTargetOf(defense.targetType, defense.targetAttribute, defense.targetCategory))
            return (HitResult.Type.Hit, false);
        return defense.type switch
        {
            DefenseInfo.Type.Dodge when attack.isBreakDodge => (HitResult.Type.Hit, false),
            DefenseInfo.Type.CoverChange or DefenseInfo.Type.ExtraCover when !canChange => (HitResult.Type.Hit, false),
            DefenseInfo.Type.Dodge or DefenseInfo.Type.Through => (HitResult.Type.Miss, true),
            DefenseInfo.Type.Guard => (HitResult.Type.Guard, true),
            DefenseInfo.Type.Flip => (HitResult.Type.Flip, true),
            DefenseInfo.Type.Drain => (HitResult.Type.Drain, true),
            DefenseInfo.Type.Invincible => (HitResult.Type.Clash, true),
            _ => (HitResult.Type.None, true),
        };
    }

    /// <summary>One side while the phase is being decided. An attack that comes to nothing is taken away from it.</summary>
    private struct Contender(ControlInfo info, ResultAction result)
    {
        public readonly ControlInfo info = info;
        public readonly ResultAction result = result;
        public AttackInfo? attack =
            info.action is { actionType: PhaseAction.ActionType.Attack } && info.hitResult is HitResult.Type.None or HitResult.Type.Miss
                ? info.action?.attackInfo
                : null;

        /// <summary>The armour has been broken in this phase.</summary>
        public bool isBroken;

        public readonly PhaseAction? action => info.action;

        public readonly Side.State Side => action?.side ?? Actors.Side.State.Center;

        /// <summary>Evading needs a full block of vanish.</summary>
        public readonly DefenseInfo? Defense =>
            action is { actionType: PhaseAction.ActionType.Defense or PhaseAction.ActionType.Parry, defenseInfo: { } defense }
            && (
                defense.type != DefenseInfo.Type.Dodge
                || info.team.status is var status
                    && status.gauges.CanSpendVanish()
                    && (!status.IsDopEnemy() || status.IsDopEnemyHeatState(DopEnemyHeatState.Heated))
            )
                ? defense
                : null;

        public readonly bool HoldsAgainst(AttackInfo? attacked) =>
            !isBroken && action is { armor: true } && (attacked == null || action.armorInfo?.CheckArmor(attacked) == true);

        public void Hits()
        {
            result.hitResult = HitResult.Type.Hit;
            result.isSucceed = true;
            CopyGuardRules();
        }

        public readonly void CopyGuardRules()
        {
            if (attack == null)
                return;
            result.unableAutoGuard = attack.unableAutoGuard;
            result.consecutiveAutoGuard = attack.consecutiveAutoGuard;
            result.consecutiveCritical = attack.consecutiveCritical;
        }

        /// <summary>The own shot is swallowed by the other one. Shots that fly past a fighter don't meet.</summary>
        public readonly bool IsSwallowedBy(in Contender other, Distance.State distance) =>
            attack is { type: AttackInfo.Type.Projectile } own
            && other.attack is { type: AttackInfo.Type.Projectile } theirs
            && !IsEvaded
            && !other.IsEvaded
            && !(
                distance == Distance.State.Far
                && own.hitDistanceFlag == Distance.StateFlag.Close
                && theirs.hitDistanceFlag == Distance.StateFlag.Close
            )
            && !Wins(own, theirs, hasInitiative: false);

        /// <summary>Another shot has swallowed it.</summary>
        public void IsCancelled()
        {
            attack = null;
            result.hitResult = HitResult.Type.Clash;
        }

        public void Reaches(Distance.State distance)
        {
            if (attack?.Reaches(distance) == false || IsEvaded)
                attack = null;
        }

        /// <summary>Armour takes the blow and strikes back; without it the attack is lost.</summary>
        public void Loses(AttackInfo to)
        {
            if (HoldsAgainst(to))
            {
                result.receiveArmor = result.counterArmor = true;
                return;
            }
            result.breakArmor = action is { armor: true };
            result.hitResult = attack!.type == AttackInfo.Type.Projectile ? HitResult.Type.Clash : HitResult.Type.Miss;
            result.isSucceed = false;
            attack = null;
        }

        private readonly bool IsEvaded => info.nearMiss != NearMissMode.None && attack is { isBreakDodge: false };
    }
}
