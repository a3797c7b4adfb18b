/*
 * Fills phaseResult with the outcome of the actions that the sides have taken. MakeResult clears
 * it and hands over to the co-op or the duel variant. The duel wraps each side in a Contender,
 * moves the shared distance, and sets an attack to null as soon as it is swallowed, falls short or
 * loses. An attack left alone on one side goes to Strike; evasion and movement follow, because
 * they depend on the hit results. Nothing is queued here, so the phase can be judged again after a
 * cover.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;

namespace Vortan.Battle.Sequence;

// Applies what PhaseJudge says about two actions to both sides of the phase.
public sealed partial class SequenceManager
{
    /// <summary>
    /// The opponent has one result, the players one each in the order of the phase. With a partner,
    /// the main player has place 0 and the partner place 1 while CheckInitiative is true, and they
    /// swap when it is false. The order depends on phaseResult.phaseCount, which must be set before
    /// this is called.
    /// </summary>
    internal ResultAction ResultOf(ControlInfo info) =>
        info == enemyInfo ? phaseResult.enemyAction : phaseResult.playerActions[PlaceOf(info)];

    /// <summary>A player's place in the order of this phase. For the opponent: the place of the player in front of it.</summary>
    private int PlaceOf(ControlInfo info) =>
        playerSubInfo != null
        && (info == enemyInfo ? info.opponent : info)
            == playerSubInfo
            == BattleManager.CheckInitiative(battle.playerInitiative, phaseResult.phaseCount)
            ? 1
            : 0;

    /// <summary>
    /// Returned by reference, so an assignment writes straight into phaseResult. For the opponent
    /// it is the distance of the player in front of it.
    /// </summary>
    private ref Distance.State DistanceAfter(ControlInfo info) => ref phaseResult.postDistancePlayer[PlaceOf(info)];

    /// <summary>One side while the phase is being decided. An attack that comes to nothing is taken away from it.</summary>
    private struct Contender(ControlInfo info, ResultAction result)
    {
        public readonly ControlInfo info = info;
        /// <summary>
        /// Shared with phaseResult, so writes to it count even through an in parameter. The fields
        /// attack and isBroken belong to the struct itself, and changing them for the caller takes
        /// a ref.
        /// </summary>
        public readonly ResultAction result = result;
        /// <summary>
        /// The attack still in play, or null. Once info.hitResult is something other than None or
        /// Miss, a further attack action of that fighter isn't judged.
        /// </summary>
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

        /// <summary>
        /// Passing null asks only whether unbroken armour is worn. With an attack, the armour must
        /// also pass CheckArmor, and missing armorInfo counts as not holding.
        /// </summary>
        public readonly bool HoldsAgainst(AttackInfo? attacked) =>
            !isBroken && action is { armor: true } && (attacked == null || action.armorInfo?.CheckArmor(attacked) == true);

        public void Hits()
        {
            result.hitResult = HitResult.Type.Hit;
            result.isSucceed = true;
            CopyGuardRules();
        }

        /// <summary>
        /// Reads the live attack, so it has to be called before that is set to null.
        /// </summary>
        public readonly void CopyGuardRules()
        {
            if (attack == null)
                return;
            result.unableAutoGuard = attack.unableAutoGuard;
            result.consecutiveAutoGuard = attack.consecutiveAutoGuard;
            result.consecutiveCritical = attack.consecutiveCritical;
        }

        /// <summary>Another shot has swallowed it.</summary>
        public void IsCancelled()
        {
            attack = null;
            result.hitResult = HitResult.Type.Clash;
        }

        public void Reaches(Distance.State distance)
        {
            // A lost attack keeps the Miss that Swing gave it. info.nearMiss still holds the value
            // of the previous phase here: an attacker evaded earlier goes on missing unless the
            // attack breaks dodges.
            if (attack != null && (!CheckHitDistance(attack, distance) || (info.nearMiss != NearMissMode.None && !attack.isBreakDodge)))
                attack = null;
        }

        /// <summary>Armour takes the blow and strikes back; without it the attack is lost.</summary>
        public void Loses(AttackInfo to)
        {
            // The attack is kept when the armour holds, so both sides can still go on to
            // HitEachOther.
            if (HoldsAgainst(to))
            {
                result.receiveArmor = result.counterArmor = true;
                return;
            }
            result.breakArmor = action is { armor: true };
            // The type must be read before the attack is dropped. A beaten projectile ends as
            // Clash, another attack as Miss.
            result.hitResult = attack!.type == AttackInfo.Type.Projectile ? HitResult.Type.Clash : HitResult.Type.Miss;
            result.isSucceed = false;
            attack = null;
        }
    }

    internal void MakeResult()
    {
        // The phase number goes in right after the reset, because PlaceOf reads it from
        // phaseResult.
        phaseResult.Reset();
        phaseResult.phaseCount = phaseCounter;
        if (playerSubInfo != null)
            MakeDopResult();
        else
            MakeDuelResult();
    }

    private void MakeDuelResult()
    {
        PhaseAction? playerAction = playerInfo.action,
            enemyAction = enemyInfo.action;
        var player = new Contender(playerInfo, phaseResult.playerActions[0]);
        var enemy = new Contender(enemyInfo, phaseResult.enemyAction);
        Begin(player);
        Begin(enemy);
        // The own body has begun this step when the player asked for it.
        if (playerAction?.actionName is { Length: > 0 } name && name == localPlayerPlayedTrigger)
            player.result.Play("");

        phaseResult.postPlayerAngle[0] = DirectionAngle.Move(playerInfo.team.directionAngle, playerAction?.deltaAngle ?? 0);
        // Both movements act on one distance: 1 from each side moves it by 2. A side without an
        // action adds 0. The reach checks below use this new distance, not the old one.
        phaseResult.postDistancePlayer[0] = Distance.Move(
            playerInfo.team.distanceState,
            (playerAction?.moveDelta ?? 0) + (enemyAction?.moveDelta ?? 0)
        );

        // Two jostling shots clash when at least one side is attacking in this phase. The clash
        // replaces the whole exchange, so no hit, evasion or movement is judged.
        if (
            !isDiscardAction
            && playerAction is { shotJostling: true }
            && enemyAction is { shotJostling: true }
            && (player.action!.actionType == PhaseAction.ActionType.Attack || enemy.action!.actionType == PhaseAction.ActionType.Attack)
        )
        {
            StartClash(player, enemy, DokabakiType.Shot, Constants.dokabakiShotActionName, Constants.dokabakiShotActionName);
        }
        else
        {
            Swing(player);
            Swing(enemy);
            CancelOutOfReach(ref player, ref enemy);
            phaseResult.playerActions[0].armor = playerAction is { armor: true };
            phaseResult.enemyAction.armor = enemyAction is { armor: true };
            // Stored crosswise, each team getting the attack that reaches it. This stands before
            // Meet, so an attack that then loses the exchange is still recorded.
            enemyInfo.team.status.varTeamStatus.attackReached = player.attack;
            playerInfo.team.status.varTeamStatus.attackReached = enemy.attack;
            if (player.attack != null && enemy.attack != null)
                Meet(ref player, ref enemy);
            // Only a single remaining attack is struck. If both are left, HitEachOther has already
            // given each side its hit; if neither is, there is nothing to do.
            if (player.attack == null && enemy.attack != null)
                Strike(enemy, player);
            else if (enemy.attack == null && player.attack != null)
                Strike(player, enemy);
            if (phaseResult.dokabakiPlayerInitiativeIndex < 0 && !phaseResult.isNormalCrash)
            {
                // Needs the final hit results, since a landed attack ends the near miss.
                Evade(player, enemy);
                Evade(enemy, player);
                NoteMovement(player, enemy.result);
                NoteMovement(enemy, player.result);
            }
        }
        End(player);
        End(enemy);
    }

    private void Begin(in Contender side)
    {
        var result = side.result;
        result.team = side.info.team;
        // Without an action only the team is set, and the rest stays as the reset left it.
        if (side.action is not { } action)
            return;
        result.Play(action.actionName, action.labelName);
        result.armorHiddenEffect = action.armorInfo is { hiddenEffect: true };
        if (action is not { actionType: PhaseAction.ActionType.Change, changeInfo: { } change })
            return;
        switch (change.changeType)
        {
            case ChangeInfo.ChangeType.Normal:
                (result.changeType, result.changeIndex) = (ChangeType.Normal, side.info.changeIndex);
                break;
            case ChangeInfo.ChangeType.FormChange:
                (result.changeType, result.changeIndex) = (ChangeType.FormChange, change.changeParam);
                break;
            case ChangeInfo.ChangeType.FormReturn:
                (result.changeType, result.changeIndex) = (ChangeType.FormReturn, change.changeParam);
                break;
            // Takes the second entry of the form queue. With fewer than two entries the case
            // doesn't match, and with an unknown or dead fighter it breaks off; either way no
            // change is recorded.
            case ChangeInfo.ChangeType.Extra when side.info.team.teamFormIndexQueue is [_, var next, ..]:
                var slot = side.info.team.GetCharaIndexByFormIndex(next);
                if (slot < 0 || side.info.team.status.varCharaStatus[slot].isDead)
                    break;
                (result.changeType, result.changeIndex) = (ChangeType.Normal, slot);
                (result.customChangeIn, result.customChangeOut) = (change.customChangeIn, change.customChangeOut);
                result.Play("");
                break;
        }
    }

    /// <summary>An attack misses unless something else comes of it.</summary>
    private static void Swing(in Contender side)
    {
        if (side.attack == null)
            return;
        side.result.hitResult = HitResult.Type.Miss;
        side.result.suicideType = side.attack.suicideType;
    }

    private void CancelOutOfReach(ref Contender player, ref Contender enemy)
    {
        var distance = phaseResult.postDistancePlayer[0];
        // Both are judged before either is taken away, so that equal shots cancel each other.
        bool playerCancelled = CheckClash(player, enemy, distance),
            enemyCancelled = CheckClash(enemy, player, distance);
        // CheckClash gives the initiative to exactly one of its two calls: with playerInitiative
        // true, the player's call gets true and the enemy's false.
        if (playerCancelled)
            player.IsCancelled();
        if (enemyCancelled)
            enemy.IsCancelled();
        // Reach comes after the swallowing, so falling short doesn't take a shot out of that
        // comparison.
        player.Reaches(distance);
        enemy.Reaches(distance);
    }

    private void Meet(ref Contender player, ref Contender enemy)
    {
        AttackInfo own = player.attack!,
            other = enemy.attack!;
        if (!isDiscardAction && PhaseJudge.Collide(own, other))
        {
            // With both attacks gone, the caller finds nothing left to strike after the collision.
            player.attack = enemy.attack = null;
            if (!own.IsTap)
            {
                StartClash(player, enemy, DokabakiType.Strike, Constants.dokabakiStrikeActionNameA, Constants.dokabakiStrikeActionNameB);
                return;
            }
            phaseResult.isNormalCrash = true;
            phaseResult.postDistancePlayer[0] = Distance.State.Middle;
            Crash(player, Constants.normalAttackCrashA);
            Crash(enemy, Constants.normalAttackCrashB);
            return;
        }

        // Both verdicts are formed before Loses can drop an attack. The initiative is turned round
        // for the enemy, so each call sees it from its own attacker.
        bool playerWins = PhaseJudge.Wins(own, other, battle.playerInitiative),
            enemyWins = PhaseJudge.Wins(other, own, !battle.playerInitiative);
        if (!playerWins)
            player.Loses(other);
        if (!enemyWins)
            enemy.Loses(own);
        // Both attacks remain when both win or when the loser's armour holds.
        if (player.attack != null && enemy.attack != null)
            HitEachOther(ref player, ref enemy, isPlayerFirst: battle.playerInitiative);
    }

    private static void HitEachOther(ref Contender player, ref Contender enemy, bool isPlayerFirst)
    {
        bool playerRushes = player.attack!.category == AttackInfo.Category.RisingRush,
            enemyRushes = enemy.attack!.category == AttackInfo.Category.RisingRush;
        // A rising rush beats an ordinary attack, and between two the initiative decides. With two
        // rushes and isPlayerFirst false, the enemy hits, the player's attack is dropped, and the
        // caller then strikes with the enemy's. Two ordinary attacks both hit and both stay.
        if (playerRushes && (!enemyRushes || isPlayerFirst))
        {
            player.Hits();
            enemy.attack = null;
        }
        else if (enemyRushes)
        {
            enemy.Hits();
            player.attack = null;
        }
        else
        {
            player.Hits();
            enemy.Hits();
        }
    }

    /// <summary>An evaded attacker keeps missing until the sequence ends. The defender vanishes at the first miss.</summary>
    private bool Evade(in Contender attacker, in Contender defender)
    {
        var result = attacker.result;
        var isFresh = false;
        if (result.hitResult is not (HitResult.Type.None or HitResult.Type.Miss))
            result.nearMiss = NearMissMode.None;
        else if (attacker.info.isAttackSequence && defender.Defense is { type: DefenseInfo.Type.Dodge })
        {
            result.nearMiss = defender.Side == Side.State.Left ? NearMissMode.Right : NearMissMode.Left;
            // Only the first evaded phase is fresh. If a dodge lasts three phases, the vanish
            // action and the gauge cost fall in the first, and the other two merely keep the near
            // miss.
            isFresh = attacker.info.nearMiss == NearMissMode.None;
        }
        else
            result.nearMiss = attacker.info.nearMiss;
        if (!isFresh)
            return false;
        defender.result.Play(defender.Side == Side.State.Left ? battle.param.leftVanishActionName : battle.param.rightVanishActionName);
        defender.result.isConsumeVanishGauge = defender.result.isDodgeSucceeded = true;
        return true;
    }

    private static void NoteMovement(in Contender side, ResultAction other)
    {
        // A hit from the other side interrupts charging, so the strikes must be settled first.
        side.result.isCharging = side.action is { charge: true } && other.hitResult != HitResult.Type.Hit;
        side.result.movePenalty = side.action?.movePenalty ?? 0;
    }

    private static void End(in Contender side)
    {
        var result = side.result;
        result.isContinuedProjectile = side.action is { isContinuedProjectile: true };
        result.cancelReservationArts = side.action is { cancelReservationArts: true };
        result.isInvokeAbility = side.info.isInvokeAbility;
        result.cardAbilityUid = side.info.cardAbilityUid;
        result.isComboReset = side.info.isComboReset;
        result.consumeSpGauge = side.info.consumeSpGauge;
    }

    private void StartClash(in Contender player, in Contender enemy, DokabakiType type, string playerAction, string enemyAction)
    {
        phaseResult.dokabakiPlayerInitiativeIndex = 0;
        phaseResult.dokabakiType = type;
        Crash(player, playerAction);
        Crash(enemy, enemyAction);
    }

    /// <summary>
    /// Replaces what Begin had played and marks the side as clashed, for clashes and normal crashes
    /// alike.
    /// </summary>
    private static void Crash(in Contender side, string actionName)
    {
        side.result.Play(actionName);
        side.result.hitResult = HitResult.Type.Clash;
    }

    /// <summary>The own shot is swallowed by the other one. Shots that fly past a fighter don't meet.</summary>
    private bool CheckClash(in Contender own, in Contender other, Distance.State distance) =>
        own.attack is { } mine
        && other.attack is { } theirs
        && (own.info.nearMiss == NearMissMode.None || mine.isBreakDodge)
        && (other.info.nearMiss == NearMissMode.None || theirs.isBreakDodge)
        && PhaseJudge.IsSwallowed(mine, theirs, distance, own.info == playerInfo == battle.playerInitiative);
}
