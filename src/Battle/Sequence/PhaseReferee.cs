/*
 * Turns the actions that the sides have chosen into one PhaseResult, which Decide resets and fills
 * anew for a phase. Each side becomes a Contender, whose attack is set to null once it is
 * swallowed, out of reach or beaten; later steps go by what is left. The fighters are moved before
 * the fight, since reach is judged by the distances after the move. Attacks then meet each other,
 * and the survivors strike sides that don't attack. Dodges and charging follow, because they
 * depend on the hit results. Places in the arrays depend on Result.phaseCount, so it must be set
 * before PlaceOf is asked.
 */
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;

namespace Vortan.Battle.Sequence;

/// <summary>
/// Decides what the actions of a phase do to each other, before anything moves: who stands where, which attacks reach, and what they hit. No luck
/// is involved, and both machines come to the same.
/// </summary>
internal sealed partial class PhaseReferee
{
    private readonly BattleManager battle;
    /// <summary>
    /// ResultOf and DistanceAfter recognise the opponent by enemyInfo; whatever else they are given
    /// is looked up as a player.
    /// </summary>
    private readonly ControlInfo own,
        enemyInfo;
    /// <summary>
    /// Null when one player fights alone. Pushing shots and thrown-back taps exist only then, and
    /// ties are settled differently.
    /// </summary>
    private readonly ControlInfo? partner;

    /// <summary>One player, or two partners in the order of the phase.</summary>
    private readonly Contender[] players;
    /// <summary>
    /// Set by Decide for the phase at hand. Contests are then left out, and Strike turns every blow
    /// into a miss.
    /// </summary>
    private bool isResting;

    /// <summary>How the opponent moved in this phase and in the one before: it passes a player in its way only once.</summary>
    private int enemyMove,
        enemyMoveBefore;

    public PhaseReferee(BattleManager battle, ControlInfo own, ControlInfo? partner, ControlInfo enemy)
    {
        (this.battle, this.own, this.partner, enemyInfo) = (battle, own, partner, enemy);
        players = new Contender[partner == null ? 1 : 2];
        // Takes its size from the players, so the array has to exist first.
        Result = new PhaseResult(players.Length);
    }

    /// <summary>
    /// The same object serves phase after phase: whoever keeps a reference sees it overwritten by
    /// the next Decide.
    /// </summary>
    public PhaseResult Result { get; }

    /// <summary>The place of the player that the opponent faces.</summary>
    private int Faced => PlaceOf(enemyInfo.opponent);

    /// <summary>
    /// With a partner, the answer changes with the initiative of Result.phaseCount, so the same
    /// player may be found at another index in another phase.
    /// </summary>
    public ResultAction ResultOf(ControlInfo info) => info == enemyInfo ? Result.enemyAction : Result.playerActions[PlaceOf(info)];

    /// <summary>A player's place in the order of the phase.</summary>
    public int PlaceOf(ControlInfo player) =>
        partner != null && player == partner == BattleManager.CheckInitiative(battle.playerInitiative, Result.phaseCount) ? 1 : 0;

    /// <summary>The distance between a player and the opponent after the phase. For the opponent: to the player that it faces.</summary>
    public ref Distance.State DistanceAfter(ControlInfo info) => ref Result.postDistancePlayer[info == enemyInfo ? Faced : PlaceOf(info)];

    /// <param name="isResting">The fight is running out: nothing hits any more.</param>
    /// <param name="begunStep">An action that the player's own body has begun when it was asked for.</param>
    public void Decide(int phase, bool isResting, string? begunStep)
    {
        // Deciding the same phase again must not shift the moves: if phase 5 is decided twice,
        // enemyMoveBefore still holds the move of phase 4.
        if (phase != Result.phaseCount)
            enemyMoveBefore = enemyMove;
        enemyMove = enemyInfo.action?.moveDelta ?? 0;
        this.isResting = isResting;
        Result.Reset();
        // Has to stand before the first PlaceOf below, which derives the order of two partners
        // from it.
        Result.phaseCount = phase;

        var enemy = new Contender(enemyInfo, Result.enemyAction);
        // Filled by place, not own first: when the initiative check is false, the partner gets 0
        // and the own player 1.
        players[PlaceOf(own)] = new Contender(own, ResultOf(own));
        if (partner != null)
            players[PlaceOf(partner)] = new Contender(partner, ResultOf(partner));
        // The loop variable is a copy of the struct, but its result is a shared object, so what is
        // written there is kept. Changing the attack or isBroken needs a ref instead.
        foreach (var player in players)
        {
            Begin(player);
            CoverPartner(player);
        }
        Begin(enemy);
        // The body is already carrying out this action, so the entry made by Begin is replaced. It
        // comes before the fight, whose own Play calls may still put in a crash, a dodge or a
        // defence.
        if (own.action?.actionName is { Length: > 0 } name && name == begunStep)
            ResultOf(own).Play("");
        Move();

        // Pushing shots replace the whole fight: no reach, armour or defence is looked at.
        if (partner == null && PushEachOther(players[0], enemy))
            StartClash(players[0], enemy, DokabakiType.Shot, Constants.dokabakiShotActionName, Constants.dokabakiShotActionName);
        else
            Fight(ref enemy);
        // A lone player's contest or crash has already settled what both do, so no dodge or
        // movement is noted on top. With a partner this step always runs, since the third fighter
        // still needs it.
        if (partner != null || Result is { dokabakiPlayerInitiativeIndex: < 0, isNormalCrash: false })
        {
            foreach (var player in players)
            {
                // True only at the first miss of a sequence; the opponent then turns to the
                // attacker it has just slipped away from.
                if (Evade(player, enemy))
                    enemyInfo.team.OpponentTeam = player.info.team;
                NoteMovement(player, enemy.result);
            }
            // Read only after the loop, in which the opponent may have been turned to another
            // player.
            var faced = players[Faced];
            Evade(enemy, faced);
            NoteMovement(enemy, faced.result);
        }
        foreach (var player in players)
            End(player);
        End(enemy);
    }

    private static void Begin(in Contender side)
    {
        var result = side.result;
        // Set even for a side without an action, since HandOver reads the team of both players'
        // results without a null check.
        result.team = side.info.team;
        if (side.action is not { } action)
            return;
        result.Play(action.actionName, action.labelName);
        result.armorHiddenEffect = action.armorInfo is { hiddenEffect: true };
        if (action is not { actionType: PhaseAction.ActionType.Change, changeInfo: { } change })
            return;
        switch (change.changeType)
        {
            // The slot comes from the player's input here, but from the action's data for the two
            // form changes below.
            case ChangeInfo.ChangeType.Normal:
                (result.changeType, result.changeIndex) = (ChangeType.Normal, side.info.changeIndex);
                break;
            case ChangeInfo.ChangeType.FormChange:
                (result.changeType, result.changeIndex) = (ChangeType.FormChange, change.changeParam);
                break;
            case ChangeInfo.ChangeType.FormReturn:
                (result.changeType, result.changeIndex) = (ChangeType.FormReturn, change.changeParam);
                break;
            // Needs two entries in the queue and takes the second. With fewer, no case matches and
            // the action is played without a change.
            case ChangeInfo.ChangeType.Extra when side.info.team.teamFormIndexQueue is [_, var next, ..]:
                var slot = side.info.team.GetCharaIndexByFormIndex(next);
                // No slot has that form, or its fighter is dead: the result keeps the action but
                // no change.
                if (slot < 0 || side.info.team.status.varCharaStatus[slot].isDead)
                    break;
                (result.changeType, result.changeIndex) = (ChangeType.Normal, slot);
                (result.customChangeIn, result.customChangeOut) = (change.customChangeIn, change.customChangeOut);
                result.Play("");
                break;
        }
    }

    /// <summary>In Tandem, a player may take the partner's place.</summary>
    private static void CoverPartner(in Contender player)
    {
        var (info, result) = (player.info, player.result);
        // The assignment is part of the condition: the flag is copied in either case, and the rest
        // runs only when a cover is wanted.
        if (!(result.dopCover = info.dopCover))
            return;
        var chara = info.team.activeChara;
        var extra = chara.extraCoverInfo;
        var isExtra =
            !extra.disableDopExtraCover
            && (extra.sequenceId != -1 || extra.isRescueChange)
            && info.team.status.activeCharaVarStatusRef.canExtraCover;
        // A rescue change may qualify with a sequenceId of -1, and then the default sequence is
        // used.
        result.dopCoverSequenceId = isExtra && extra.sequenceId != -1 ? extra.sequenceId : SequenceInfo.DefaultDopCoverSequenceId;
        // Also written back to the ControlInfo, so this outcome outlives the reset of the result.
        result.dopCoverType = info.usedDopCover =
            !isExtra ? ResultAction.DopExtraCoverType.None
            : extra.isRescueChange ? ResultAction.DopExtraCoverType.RescueCover
            : ResultAction.DopExtraCoverType.NormalExtraCover;
        result.Play(isExtra && extra.dopCoverEntryActionName != "" ? extra.dopCoverEntryActionName : $"DopCoverIn{chara.coverChangeType}");
    }

    private void Move()
    {
        if (partner == null)
        {
            // Alone, the opponent's step counts in full towards the only distance there is.
            Place(0, enemyMove, AngleOf(players[0]));
            return;
        }
        // The opponent's steps towards one player are also steps from or to the other.
        var (target, other) = (Faced, 1 - Faced);
        // Gets the angles after the players' own turns but the distances from before the phase;
        // Place adds each player's own step afterwards.
        var move = new EnemyMove(
            enemyMove,
            enemyMoveBefore,
            AngleOf(players[target]),
            AngleOf(players[other]),
            players[target].info.team.distanceState,
            players[other].info.team.distanceState
        );
        Place(target, move.TargetDelta, move.TargetAngle);
        Place(other, move.OtherDelta, move.OtherAngle);

        static int AngleOf(in Contender player) => DirectionAngle.Move(player.info.team.directionAngle, player.action?.deltaAngle ?? 0);
        void Place(int player, int delta, int angle)
        {
            // Both steps are summed before the distance is moved, so a player's 1 and an
            // opponent's -1 leave it as it was.
            Result.postPlayerAngle[player] = angle;
            Result.postDistancePlayer[player] = Distance.Move(
                players[player].info.team.distanceState,
                (players[player].action?.moveDelta ?? 0) + delta
            );
        }
    }

    /// <summary>Two shots that push against each other.</summary>
    private bool PushEachOther(in Contender player, in Contender enemy) =>
        !isResting
        && player.action is { shotJostling: true }
        && enemy.action is { shotJostling: true }
        && (player.action.actionType == PhaseAction.ActionType.Attack || enemy.action.actionType == PhaseAction.ActionType.Attack);

    /// <summary>
    /// The order matters: every attack starts as a miss, then loses what can't arrive, then meets
    /// the other attacks, and only what is left strikes a side without an attack.
    /// </summary>
    private void Fight(ref Contender enemy)
    {
        var target = Faced;
        foreach (var player in players)
            Swing(player);
        Swing(enemy);
        CancelOutOfReach(ref players[target], ref enemy);
        // Comes after the cancelling, so that a shot that was swallowed or fell short, now null,
        // breaks no armour.
        foreach (var player in players)
        {
            player.result.armor = player.action is { armor: true };
            // Armour that one player breaks is broken for both.
            enemy.isBroken |= !enemy.HoldsAgainst(player.attack);
        }
        enemy.result.armor = enemy.action is { armor: true };
        // Noted before the attacks meet: one that arrives but is then beaten still counts as
        // having reached. Null means that none came.
        enemyInfo.team.status.varTeamStatus.attackReached = players[target].attack;
        players[target].info.team.status.varTeamStatus.attackReached = enemy.attack;

        // Asked anew for each player, because the first meeting may take the opponent's attack
        // away. The second player's attack then goes on to Strike below.
        for (var i = 0; i < players.Length; i++)
            if (enemy.attack != null && players[i].attack != null)
                Meet(ref players[i], ref enemy, isTarget: i == target);
        if (partner != null)
            LeaveToRisingRush(ref players[0], ref players[1]);
        // An opponent that acts against one player can't defend against the other.
        if (enemy.attack != null)
        {
            // If the target still attacks as well, Meet has already written both results.
            if (players[target].attack == null)
                Strike(enemy, players[target]);
        }
        else
            foreach (var player in players)
                if (player.attack != null)
                    Strike(player, enemy);
    }

    /// <summary>An attack misses unless something else comes of it.</summary>
    private static void Swing(in Contender side)
    {
        // A side without an attack keeps the hit result that the reset gave it.
        if (side.attack == null)
            return;
        side.result.hitResult = HitResult.Type.Miss;
        side.result.suicideType = side.attack.suicideType;
    }

    private void CancelOutOfReach(ref Contender target, ref Contender enemy)
    {
        // To the faced player, and after the move: a step away in this phase can already put the
        // target out of reach.
        var distance = DistanceAfter(enemyInfo);
        // Both are judged before either is taken away, so that equal shots cancel each other.
        bool targetCancelled = target.IsSwallowedBy(enemy, distance),
            enemyCancelled = enemy.IsSwallowedBy(target, distance);
        // For two projectiles of equal category and intensity, Wins is false both ways, so both
        // end as Clash. Reaches doesn't touch that result, as the attack is already null.
        if (targetCancelled)
            target.IsCancelled();
        if (enemyCancelled)
            enemy.IsCancelled();
        // By ref, since Reaches sets the attack of the struct to null; a copy would lose that.
        foreach (ref var player in players.AsSpan())
            player.Reaches(DistanceAfter(player.info));
        enemy.Reaches(distance);
    }

    /// <summary>
    /// Both attacks must be there. Afterwards each is still set if it won or if its owner's armour
    /// held.
    /// </summary>
    private void Meet(ref Contender player, ref Contender enemy, bool isTarget)
    {
        AttackInfo own = player.attack!,
            other = enemy.attack!;
        var isTogether = partner != null;
        // Collide ignores intensity, so a stronger blow of the same type and category still runs
        // into a weaker one.
        if (isTarget && !isResting && Collide(own, other))
        {
            if (!isTogether)
            {
                Clash(ref player, ref enemy, own.IsTap);
                return;
            }
            // With a partner the contest is only noted, and the blows are still judged below.
            if (!own.IsTap)
                (Result.dokabakiPlayerInitiativeIndex, Result.dokabakiType) = (PlaceOf(player.info), DokabakiType.Strike);
        }
        // Only the player in front of the opponent can break its attack; the other one attacks from behind. Each partner's machine takes itself for
        // the first, so a tie is the opponent's on both.
        bool playerWins = !isTarget || Wins(own, other, !isTogether && battle.playerInitiative),
            enemyWins = !isTarget || Wins(other, own, isTogether || !battle.playerInitiative);
        if (!playerWins)
            player.Loses(other);
        // Equal strikes win for neither side. Alone, both would be lost; with a partner only the
        // player's is, and the opponent comes through.
        if (!enemyWins && (playerWins || !isTogether))
            enemy.Loses(own);
        // Both are left when both win, as with two equal Area attacks, or when armour has held for
        // the loser.
        if (player.attack != null && enemy.attack != null)
            HitEachOther(ref player, ref enemy, isPlayerFirst: isTogether || battle.playerInitiative);
    }

    /// <summary>
    /// A Finisher beats any other attack, and isPlayerFirst matters only when both sides use one.
    /// </summary>
    private static void HitEachOther(ref Contender player, ref Contender enemy, bool isPlayerFirst)
    {
        bool playerRushes = player.attack!.category == AttackInfo.Category.RisingRush,
            enemyRushes = enemy.attack!.category == AttackInfo.Category.RisingRush;
        if (playerRushes && (!enemyRushes || isPlayerFirst))
        {
            player.Hits();
            // With this attack gone, Fight sends the Finisher on to Strike, which notes the team
            // that launches it.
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

    /// <summary>Two great attacks become a contest; two taps only throw both back.</summary>
    private void Clash(ref Contender player, ref Contender enemy, bool isTap)
    {
        // Without attacks, the rest of Fight finds nothing to strike with, and both results stay
        // Clash.
        player.attack = enemy.attack = null;
        if (!isTap)
        {
            StartClash(player, enemy, DokabakiType.Strike, Constants.dokabakiStrikeActionNameA, Constants.dokabakiStrikeActionNameB);
            return;
        }
        Result.isNormalCrash = true;
        // Only a lone player gets here, so index 0 is the one distance.
        Result.postDistancePlayer[0] = Distance.State.Middle;
        Crash(player, Constants.normalAttackCrashA);
        Crash(enemy, Constants.normalAttackCrashB);
    }

    private void StartClash(in Contender player, in Contender enemy, DokabakiType type, string playerAction, string enemyAction)
    {
        // Zero is the lone player's place. An index that isn't negative also makes Decide skip
        // dodges and movement.
        Result.dokabakiPlayerInitiativeIndex = 0;
        Result.dokabakiType = type;
        Crash(player, playerAction);
        Crash(enemy, enemyAction);
    }

    private static void Crash(in Contender side, string actionName)
    {
        side.result.Play(actionName);
        side.result.hitResult = HitResult.Type.Clash;
    }

    /// <summary>A player can't attack during the partner's Finisher.</summary>
    private static void LeaveToRisingRush(ref Contender first, ref Contender second)
    {
        if (first.attack == null || second.attack == null)
            return;
        bool firstRushes = first.attack.category == AttackInfo.Category.RisingRush,
            secondRushes = second.attack.category == AttackInfo.Category.RisingRush;
        // If both use a Finisher, both keep their attack.
        if (firstRushes && !secondRushes)
            second.attack = null;
        else if (secondRushes && !firstRushes)
            first.attack = null;
    }

    /// <summary>An evaded attacker keeps missing until the sequence ends. The defender vanishes at the first miss.</summary>
    private bool Evade(in Contender attacker, in Contender defender)
    {
        var result = attacker.result;
        var isFresh = false;
        // Any real outcome, such as a hit, a guard or a clash, ends the run of misses.
        if (result.hitResult is not (HitResult.Type.None or HitResult.Type.Miss))
            result.nearMiss = NearMissMode.None;
        else if (attacker.info.isAttackSequence && defender.Defense is { type: DefenseInfo.Type.Dodge })
        {
            // Mirrored: a defender who steps to the left makes the attacker miss on the right.
            result.nearMiss = defender.Side == Side.State.Left ? NearMissMode.Right : NearMissMode.Left;
            isFresh = attacker.info.nearMiss == NearMissMode.None;
        }
        else
            result.nearMiss = attacker.info.nearMiss;
        // If the attacker comes into the phase already missing, the state goes on, but the vanish
        // isn't played or paid again.
        if (!isFresh)
            return false;
        defender.result.Play(defender.Side == Side.State.Left ? battle.param.leftVanishActionName : battle.param.rightVanishActionName);
        defender.result.isConsumeVanishGauge = defender.result.isDodgeSucceeded = true;
        return true;
    }

    private static void NoteMovement(in Contender side, ResultAction other)
    {
        // A hit from the other side spoils the charge, so this needs the final hit results.
        side.result.isCharging = side.action is { charge: true } && other.hitResult != HitResult.Type.Hit;
        side.result.movePenalty = side.action?.movePenalty ?? 0;
    }

    private static void End(in Contender side)
    {
        // Runs after a contest too, so abilities, cards and costs are passed on whatever the fight
        // has decided.
        var result = side.result;
        result.isContinuedProjectile = side.action is { isContinuedProjectile: true };
        result.cancelReservationArts = side.action is { cancelReservationArts: true };
        result.isInvokeAbility = side.info.isInvokeAbility;
        result.cardAbilityUid = side.info.cardAbilityUid;
        result.isComboReset = side.info.isComboReset;
        result.consumeSpGauge = side.info.consumeSpGauge;
    }

    /// <summary>An attack meets a side that does not attack.</summary>
    private void Strike(in Contender attacker, in Contender defender)
    {
        var attack = attacker.attack!;
        ResultAction hit = attacker.result,
            defended = defender.result;
        // Null also for a dodge that can't be paid, which makes the blow an open hit.
        var defense = defender.Defense;
        // Two players may strike at once. What held against the first has succeeded, whatever becomes of the second.
        var hasSucceeded = defended.isSucceed;
        (hit.hitResult, defended.isSucceed) = isResting
            ? (HitResult.Type.Miss, false)
            : Strike(
                attack,
                defense,
                defender.Side,
                canChange: !defender.info.team.status.condVariationMgr.HasAilment(TeamAilment.ForbiddenChange)
            );
        hit.isSucceed = hit.hitResult == HitResult.Type.Hit;
        // Only a target without a defence can slip out. isSucceed stays true even if the result
        // becomes Separate.
        if (hit.isSucceed && defense == null)
            BreakAway(hit, attacker.info, defender.info);
        attacker.CopyGuardRules();
        // Asked again because BreakAway may have changed the result; then armour and distance are
        // left alone.
        if (hit.hitResult == HitResult.Type.Hit)
        {
            // Armour doesn't turn the hit into a miss: it only spares the target the break and the
            // fixed distance, which would replace the one from Move.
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
            Result.comboModeLaunchTeam = attacker.info.team;
        // If the first player's blow was guarded and the second's came through, the defence still
        // counts as a success.
        defended.isSucceed |= hasSucceeded;
    }

    private void Defend(in Contender attacker, in Contender defender, DefenseInfo defense, bool isAgain)
    {
        var result = defender.result;
        var team = defender.info.team;
        if (defense.type == DefenseInfo.Type.Guard)
            battle.abilityMediator.EmitActivateTrigger(AbilityTrigger.GuardSucceeded, -1, team, team.activeChara);
        // Once per phase: a second attacker doesn't set off the parry again. The parry counts as a
        // hit by the defender, who turns to the attacker.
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
            // Strike has already turned a cover into a hit if changing is forbidden, so the change
            // can be noted unchecked.
            result.changeIndex = defense.defenseParam;
            result.changeType = defense.type == DefenseInfo.Type.CoverChange ? ChangeType.Cover : ChangeType.ExtraCover;
        }
        // Replaces the action that Begin noted.
        if (defense.overrideActionName != "")
            result.Play(defense.overrideActionName);
    }

    /// <summary>
    /// Distances are kept per player, so the side that isn't the opponent gives the index. The ref
    /// lets the caller write straight into the result.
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
        // Depends on what the attacker is doing; a negative cost means that there is no way out.
        var cost = battle.param.GetSeparateCost(attackCtrl.actionConditionFlag);
        if (cost < 0 || !status.gauges.CanSpendActiveCharaUnique(cost) || status.gauges.HasActiveCharaUniqueCoolTimePhase)
            return;
        hit.hitResult = HitResult.Type.Separate;
        // Paid at once, after all checks, whereas Evade only marks the vanish gauge in the result.
        status.gauges.SpendActiveCharaUnique(cost);
        battle.abilityMediator.EmitActivateTrigger(
            AbilityTrigger.Separate_ActionSucceeded,
            -1,
            defenseCtrl.team,
            defenseCtrl.team.activeChara
        );
    }
}
