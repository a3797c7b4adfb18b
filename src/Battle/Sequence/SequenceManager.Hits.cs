using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Sequence;

// What comes of an attack whose target does not attack: hit, guarded, evaded, or somebody steps in.
public sealed partial class SequenceManager
{
    /// <summary>An attack meets a side that does not attack.</summary>
    private void Strike(in Contender attacker, in Contender defender)
    {
        var attack = attacker.attack!;
        ResultAction hit = attacker.result,
            defended = defender.result;
        var defense = defender.Defense;
        // Two players may strike at once. What held against the first has succeeded, whatever becomes of the second.
        var hasSucceeded = defended.isSucceed;
        CheckHitResult(hit, defended, attack, defense, defender.Side, attacker.info, defender.info);
        attacker.CopyGuardRules();
        if (hit.hitResult == HitResult.Type.Hit)
        {
            if (defender.HoldsAgainst(attack))
                defended.receiveArmor = true;
            else
            {
                defended.breakArmor = defender.action is { armor: true };
                if (attack.reaction?.fixedDistance is { } distance)
                    DistanceBetween(attacker, defender) = distance;
            }
        }
        if (defended.isSucceed && defense != null)
            Defend(attacker, defender, defense, isAgain: hasSucceeded);
        if (hit.isSucceed && attack.category == AttackInfo.Category.RisingRush)
            phaseResult.comboModeLaunchTeam = attacker.info.team;
        defended.isSucceed |= hasSucceeded;
    }

    private void Defend(in Contender attacker, in Contender defender, DefenseInfo defense, bool isAgain)
    {
        var result = defender.result;
        var team = defender.info.team;
        if (defense.type == DefenseInfo.Type.Guard)
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.GuardSucceeded, -1, team, team.activeChara);
        if (!isAgain && defender.action is { actionType: PhaseAction.ActionType.Parry } parry)
        {
            result.hitResult = HitResult.Type.Hit;
            result.unableAutoGuard = parry.attackInfo is { unableAutoGuard: true };
            team.OpponentTeam = attacker.info.team;
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.ParrySucceeded, -1, team, team.activeChara);
            if (parry.attackInfo?.reaction?.fixedDistance is { } distance)
                DistanceBetween(attacker, defender) = distance;
        }
        else if (defense.type is DefenseInfo.Type.CoverChange or DefenseInfo.Type.ExtraCover)
        {
            result.changeIndex = defense.defenseParam;
            result.changeType = defense.type == DefenseInfo.Type.CoverChange ? ChangeType.Cover : ChangeType.ExtraCover;
        }
        if (defense.overrideActionName != "")
            result.Play(defense.overrideActionName);
    }

    private ref Distance.State DistanceBetween(in Contender attacker, in Contender defender) =>
        ref DistanceAfter(attacker.info == enemyInfo ? defender.info : attacker.info);

    private void CheckHitResult(
        ResultAction hit,
        ResultAction defended,
        AttackInfo attack,
        DefenseInfo? defense,
        Side.State defenseSide,
        ControlInfo attackCtrl,
        ControlInfo defenseCtrl
    )
    {
        hit.hitResult = HitResult.Type.None;
        hit.isSucceed = defended.isSucceed = false;
        if (isDiscardAction)
        {
            hit.hitResult = HitResult.Type.Miss;
            return;
        }
        if (!Side.CheckFlag(defenseSide, attack.width))
        {
            hit.hitResult = HitResult.Type.Miss;
            defended.isSucceed = defense is { type: DefenseInfo.Type.Dodge or DefenseInfo.Type.Through };
            return;
        }
        if (defense == null)
        {
            Hit();
            BreakAway(hit, attackCtrl, defenseCtrl);
            return;
        }
        if (!attack.IsTargetOf(defense.targetType, defense.targetAttribute, defense.targetCategory))
        {
            Hit();
            return;
        }
        switch (defense.type)
        {
            case DefenseInfo.Type.Dodge when attack.isBreakDodge:
                Hit();
                return;
            case DefenseInfo.Type.CoverChange
            or DefenseInfo.Type.ExtraCover when defenseCtrl.team.status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange):
                Hit();
                return;
            case DefenseInfo.Type.Dodge or DefenseInfo.Type.Through:
                hit.hitResult = HitResult.Type.Miss;
                break;
            case DefenseInfo.Type.Guard:
                hit.hitResult = HitResult.Type.Guard;
                break;
            case DefenseInfo.Type.Flip:
                hit.hitResult = HitResult.Type.Flip;
                break;
            case DefenseInfo.Type.Drain:
                hit.hitResult = HitResult.Type.Drain;
                break;
            case DefenseInfo.Type.Invincible:
                hit.hitResult = HitResult.Type.Clash;
                break;
        }
        defended.isSucceed = true;

        void Hit()
        {
            hit.hitResult = HitResult.Type.Hit;
            hit.isSucceed = true;
        }
    }

    /// <summary>Some fighters can pay to slip out of a hit.</summary>
    private void BreakAway(ResultAction hit, ControlInfo attackCtrl, ControlInfo defenseCtrl)
    {
        var status = defenseCtrl.team.status;
        if (
            status.activeCharaVarStatusRef.uniqueMethod != UniqueMethod.Separate
            || !(defenseCtrl.Has(Condition.General) || defenseCtrl.Has(Condition.Separate))
        )
            return;
        var cost = battle.param.GetSeparateCost(attackCtrl.actionConditionFlag);
        if (cost < 0 || !status.CanSpendActiveCharaUnique(cost) || status.HasActiveCharaUniqueCoolTimePhase)
            return;
        hit.hitResult = HitResult.Type.Separate;
        status.SpendActiveCharaUnique(cost);
        battle.abilityMediator.EmitActivateTrigger(
            AbilityTrigger.Separate_ActionSucceeded,
            -1,
            defenseCtrl.team,
            defenseCtrl.team.activeChara
        );
    }
}
