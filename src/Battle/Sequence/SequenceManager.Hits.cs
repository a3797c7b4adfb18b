/*
 * Settles an attack on a side that doesn't attack back. Strike gets a verdict from PhaseJudge and
 * writes it into the results of both sides, then applies armour and any fixed distance the attack
 * prescribes. BreakAway may turn a hit into a separation before that, and Defend carries out a
 * defence that held. With two players, MakeDopResult may call Strike twice on the opponent in one
 * phase, so the defender's result can already hold the outcome of the first attack.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;

namespace Vortan.Battle.Sequence;

// The result of an attack on a target that doesn't attack: hit, guarded, evaded or covered by a teammate.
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
        // While actions are discarded, the judge isn't asked and the attack misses. The
        // ForbiddenChange ailment tells the judge that the defender can't change fighters.
        var verdict = isDiscardAction
            ? new(HitResult.Type.Miss)
            : PhaseJudge.Strike(
                attack,
                defense,
                defender.Side,
                canChange: !defender.info.team.status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange)
            );
        (hit.hitResult, hit.isSucceed, defended.isSucceed) = (verdict.Attack, verdict.HasHit, verdict.HasDefended);
        // This comes before the check for Hit: a fighter that slips out gets Separate instead, so
        // neither armour nor the fixed distance is applied.
        if (verdict.HasHit && defense == null)
            BreakAway(hit, attacker.info, defender.info);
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
        // Here isSucceed is still the verdict on this attack alone. If the first attack was
        // defended and the second hits, it is false and Defend is skipped; the last line then
        // restores true for the first.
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
        // A parry counts once per phase, so a second attack neither turns the team to another
        // opponent nor triggers the ability again.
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

    /// <summary>
    /// Looks up the player's side, whichever role it has, because each of two players has its own
    /// distance to the opponent. The returned reference lets callers write the new distance
    /// straight into the phase's result.
    /// </summary>
    private ref Distance.State DistanceBetween(in Contender attacker, in Contender defender) =>
        ref DistanceAfter(attacker.info == enemyInfo ? defender.info : attacker.info);

    /// <summary>Some fighters can pay to slip out of a hit.</summary>
    private void BreakAway(ResultAction hit, ControlInfo attackCtrl, ControlInfo defenseCtrl)
    {
        var status = defenseCtrl.team.status;
        if (
            status.activeCharaVarStatusRef.uniqueMethod != UniqueMethod.Separate
            || !(defenseCtrl.Has(Condition.General) || defenseCtrl.Has(Condition.Separate))
        )
            return;
        // The cost depends on the attacker's conditions, and a negative one rules out slipping
        // away. Gauge and cool time are checked before anything is spent, so a refusal leaves the
        // hit as it was.
        var cost = battle.param.GetSeparateCost(attackCtrl.actionConditionFlag);
        if (cost < 0 || !status.gauges.CanSpendActiveCharaUnique(cost) || status.gauges.HasActiveCharaUniqueCoolTimePhase)
            return;
        hit.hitResult = HitResult.Type.Separate;
        status.gauges.SpendActiveCharaUnique(cost);
        battle.abilityMediator.EmitActivateTrigger(
            AbilityTrigger.Separate_ActionSucceeded,
            -1,
            defenseCtrl.team,
            defenseCtrl.team.activeChara
        );
    }
}
