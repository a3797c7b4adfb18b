/*
 * Ends a round and prepares the next. Flow_RoundFinish judges who is wiped out, waits for the
 * falls and for the sequencer, and leads to Finish once there is a result, otherwise to
 * Flow_RoundReset. That state raises fallen fighters in their next form through FormRecovery or
 * brings in replacements, and restarts the sequencer as it ends. The two states communicate
 * through flags in the active fighter's status: the first reads them to time the ending, the
 * second acts on them and clears those it has dealt with. Flow_Reset restarts the whole fight
 * instead.
 */
using System.Collections;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Flow;

/// <summary>Decides the result when a side is wiped out, and lets the last actions end.</summary>
internal sealed class Flow_RoundFinish() : FlowBase(BattleFlow.RoundReset)
{
    private const float ShortestEnding = 2,
        TimeupWaitTime = 2.5f;

    /// <summary>
    /// Set by the sequencer's callback when it has discarded its actions. Ending can't finish
    /// before that.
    /// </summary>
    private bool discardAction;
    /// <summary>
    /// Seconds of slow motion left, 0 when none runs.
    /// </summary>
    private float slowMotion;

    public override FlowRole flowRole => FlowRole.RoundFinish;
    /// <summary>
    /// Flow_Round asks for this state again when another fighter dies during it. OnStart then
    /// judges anew, so a win can still become a draw.
    /// </summary>
    public override bool canTransitionOneself => true;

    public override void OnStart(BattleManager battle)
    {
        foreach (var team in battle.Sides())
        {
            team.arts.CancelReservation();
            team.CancelCharaChangeReservation();
            team.CancelDopActionReservation();
        }
        Judge(battle);
        // An earlier pass may have left Finish here.
        nextFlow = BattleFlow.RoundReset;
        // Cleared before the call, so that a callback that comes at once isn't overwritten.
        discardAction = false;
        battle.sequenceManager.DiscardAction(() => discardAction = true, isSyncInput: battle.battleResult == Result.Undecided);
    }

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        // These checks run when the state asks for its routine, before the routine's first step,
        // so Ending already finds the right nextFlow.
        if (battle.battleResult is Result.PendByTimeup or Result.PendByClear)
            return TimeUp(battle);
        if (battle.battleResult != Result.Undecided)
            nextFlow = BattleFlow.Finish;
        return Ending(battle);
    }

    public override void OnEnd(BattleManager battle)
    {
        // The state can be left while slow motion still runs, and the next one must not inherit
        // it.
        slowMotion = 0;
        SetSpeed(battle, 1);
    }

    /// <summary>
    /// While both sides have someone left, the result stays as it was, undecided or pending. If
    /// only one side is wiped out, the other wins.
    /// </summary>
    private static void Judge(BattleManager battle)
    {
        var playerWiped = battle.AreAllPlayersDown();
        var enemyWiped = battle.enemyTeam.status.health.GetAliveCharacterNum() == 0;
        if (!playerWiped && !enemyWiped)
            return;
        if (playerWiped != enemyWiped)
        {
            battle.battleResult = playerWiped ? Result.Lose : Result.Win;
            return;
        }
        // A fighter who caused a self-destruct loses against one who was only caught in it.
        var playerSelf =
            battle.playerTeam.status.activeCharaVarStatusRef.deathCause == DeathCause.SuicideExplosion
            || battle.playerSubTeam?.status.activeCharaVarStatusRef.deathCause == DeathCause.SuicideExplosion;
        var enemySelf = battle.enemyTeam.status.activeCharaVarStatusRef.deathCause == DeathCause.SuicideExplosion;
        // Reached only when both sides are wiped out. If the player's side alone blew itself up,
        // the result is Lose; if both or neither did, Draw.
        battle.battleResult =
            playerSelf == enemySelf ? Result.Draw
            : playerSelf ? Result.Lose
            : Result.Win;
        // Comes last because it overrides a draw or a defeat from above.
        if (battle.battleSetting.winLossCondition is { conditions: SWinLossCondition.Conditions.AllKill, forceWinWhenDoubleKO: true })
            battle.battleResult = Result.Win;
    }

    private IEnumerator TimeUp(BattleManager battle)
    {
        nextFlow = BattleFlow.Finish;
        // Partners win or lose together.
        var playerSent = 0;
        foreach (var team in battle.Players())
            playerSent += team.statsMgr.GetCount(Stats.Counter.SentDamage);
        var enemySent = battle.enemyTeam.statsMgr.GetCount(Stats.Counter.SentDamage);
        // Read before ModifyResult, which may replace the pending result that tells a time-up from
        // a clear.
        var isTimeUp = battle.battleResult == Result.PendByTimeup;
        battle.ModifyResult(playerSent, enemySent);
        if (isTimeUp)
            battle.presentation.OnTimeUp(playerSent, enemySent, battle.battleResult);
        yield return null;
        yield return TimeupWaitTime;
    }

    private IEnumerator Ending(BattleManager battle)
    {
        TeamManager player = battle.playerTeam,
            enemy = battle.enemyTeam;
        // Held from the start, so that the waits below keep watching the same two fighters.
        IBattleCharacter playerChara = player.activeChara,
            enemyChara = enemy.activeChara;
        VarCharaStatus playerStatus = player.status.activeCharaVarStatusRef,
            enemyStatus = enemy.status.activeCharaVarStatusRef;
        if (player.IsActiveCharaOut || enemy.IsActiveCharaOut || battle.playerSubTeam is { IsActiveCharaOut: true, hasLeft: false })
        {
            // A quarter of the speed, for 1 second if the battle is over and 0.5 if it goes on.
            // OnTick counts it down.
            slowMotion = nextFlow == BattleFlow.Finish ? 1 : 0.5f;
            SetSpeed(battle, 0.25f);
        }

        bool playerOut = IsOut(playerStatus),
            enemyOut = IsOut(enemyStatus);
        if (battle.IsDopMode)
            yield return CoopRounds.Fall(battle);
        else if (!(playerOut && enemyOut))
        {
            // A fighter who hasn't fallen ends this wait at once. It also ends when the opponent's
            // engine stops playing, even if the fall is still in progress.
            yield return While(
                () => HasFallen(playerStatus) && playerChara.isActionInProgress && enemyChara.kelvoEngine.isPlaying,
                "the player's fighter to fall"
            );
            yield return While(
                () => HasFallen(enemyStatus) && enemyChara.isActionInProgress && playerChara.kelvoEngine.isPlaying,
                "the enemy's fighter to fall"
            );
            // Only after both waits, since hiding one fighter may also cut the other's action
            // short.
            Hide(playerStatus, playerChara, enemyChara);
            Hide(enemyStatus, enemyChara, playerChara);
        }
        else
        {
            var elapsed = 0f;
            yield return While(
                () =>
                {
                    // Each fighter vanishes when their own action ends, and the &= keeps them
                    // hidden from then on.
                    playerChara.visible &= playerChara.isActionInProgress;
                    enemyChara.visible &= enemyChara.isActionInProgress;
                    // The time is added first, so it counts on each check. Both actions must be
                    // over and 2 seconds of logic time must have passed.
                    return (elapsed += battle.logicDeltaTime) < ShortestEnding
                        || playerChara.isActionInProgress
                        || enemyChara.isActionInProgress;
                },
                "both fighters to fall"
            );
        }
        // The sequencer's own watchdog ends this wait.
        while (!discardAction || battle.IsContestActive)
            yield return null;
        // Saved only when the discarding is done and the battle goes on. A battle being replayed
        // to its saved point doesn't save again.
        if (battle.battleResult == Result.Undecided && !battle.isRestoring && battle.battleSetting.mode.IsEnableRestore())
            battle.recorder?.SaveRestoreData();
    }

    private static void Hide(VarCharaStatus status, IBattleCharacter character, IBattleCharacter other)
    {
        if (!HasFallen(status))
            return;
        character.visible = false;
        // Someone blown away but not out returns in another form, and here the opponent's action
        // is reset too.
        if (!IsOut(status))
            other.PlayAction(0, 0, isForce: true);
    }

    /// <summary>
    /// Wider than IsOut: a fighter blown away into another form falls as well, but needs no
    /// replacement.
    /// </summary>
    private static bool HasFallen(VarCharaStatus status) => IsOut(status) || status.deadFormChangeType == DeadFormChangeType.BlowAwayAction;

    /// <summary>Runs beside the waits above.</summary>
    public override void OnTick(BattleManager battle)
    {
        // The first test keeps the speed from being set on every tick: once the rest reaches 0 or
        // less, it fails until OnUpdate starts another slow motion.
        if (slowMotion > 0 && (slowMotion -= BattleManager.TickTime) <= 0)
            SetSpeed(battle, 1);
    }

    /// <summary>What stands still stays so.</summary>
    private static void SetSpeed(BattleManager battle, float speed)
    {
        // The speed is set, not multiplied, so 1 restores it fully after 0.25.
        foreach (var team in battle.Sides())
            if (team.deltaTimeMultiplier != 0)
                team.deltaTimeMultiplier = speed;
        if (battle.logicDeltaTimeMultiplier != 0)
            battle.logicDeltaTimeMultiplier = speed;
    }

    /// <summary>
    /// A fighter forced to change counts as out even while alive.
    /// </summary>
    internal static bool IsOut(VarCharaStatus status) => status.isDead || status.isForceChanged;
}

/// <summary>Brings in the next fighter, or a knocked-out fighter's next form, and starts the phases again.</summary>
internal sealed class Flow_RoundReset() : FlowBase(BattleFlow.Round)
{
    public override FlowRole flowRole => FlowRole.RoundReset;

    public override void OnStart(BattleManager battle)
    {
        foreach (var team in battle.Players())
            team.ResetDistance();
    }

    /// <summary>
    /// Phases begin only when the changes in OnUpdate are over.
    /// </summary>
    public override void OnEnd(BattleManager battle) => battle.sequenceManager.Restart();

    public override IEnumerator OnUpdate(BattleManager battle)
    {
        yield return null;
        // A fixed list, because the loops below go on over many ticks.
        var teams = battle.Sides().ToArray();
        // Undoes the hiding in Flow_RoundFinish, so that the fall and rise below can be seen.
        foreach (var team in teams)
            if (team.status.activeCharaVarStatusRef.deadFormChangeType == DeadFormChangeType.BlowAwayAction)
                team.activeChara.visible = true;
        foreach (var team in teams)
        {
            // Teams take turns: the second begins to rise only when the first has finished.
            if (!team.status.activeCharaVarStatusRef.isDeadFormChanged)
                continue;
            yield return While(() => team.activeChara.isActionInProgress, "a fighter to fall");
            battle.field.ResetEnemyPosition();
            FormRecovery.Change(team);
            while (FormRecovery.Heal(team))
                yield return null;
            yield return While(() => team.activeChara.isActionInProgress, "a fighter to rise");
        }
        foreach (var team in teams)
        {
            // Taken before the change, because afterwards the team's active status may be the
            // newcomer's, while the flag to clear belongs to the one who leaves.
            var status = team.status.activeCharaVarStatusRef;
            // With nobody alive there is no one to bring in.
            if (!Flow_RoundFinish.IsOut(status) || team.status.health.GetAliveCharacterNum() == 0)
                continue;
            battle.field.ResetEnemyPosition();
            team.DeadCharaChange(entryAction: true);
            status.isForceChanged = false;
        }
        foreach (var team in teams)
        {
            var status = team.status.activeCharaVarStatusRef;
            if (!status.isRescueChange)
                continue;
            battle.field.ResetEnemyPosition();
            team.PlayChangeInAction();
            // Otherwise the next reset would play the entry again.
            status.isRescueChange = false;
        }
        CoopRounds.LeaveToPartner(battle);
    }
}

/// <summary>Begins the fight again, with both sides at full strength.</summary>
internal sealed class Flow_Reset() : FlowBase(BattleFlow.Fight)
{
    public override FlowRole flowRole => FlowRole.Reset;

    public override void OnStart(BattleManager battle)
    {
        battle.StandReady();
        foreach (var team in battle.Players())
            team.ResetDistance();
        (battle.elapsedBattleTime, battle.battleResult) = (0, Result.Undecided);
    }

    public override void OnEnd(BattleManager battle) => battle.sequenceManager.Restart();
}

/// <summary>A fighter who falls in one form rises in the next.</summary>
internal static class FormRecovery
{
    private const float RecoveryAnimDurationSeconds = 1;

    /// <summary>
    /// Expects that a next form exists, which the caller learns from isDeadFormChanged. Sets the
    /// target that Heal then climbs to.
    /// </summary>
    public static void Change(TeamManager team)
    {
        var character = team.status.activeCharaVarStatusRef;
        // This and the effect are read first, because the change below moves on to another form
        // and the flag is cleared.
        var wasBlownAway = character.deadFormChangeType == DeadFormChangeType.BlowAwayAction;
        var effect = team.status.FormOf(team.activeCharaIndex).formChangeEffectParam;
        team.CharaFormChange(team.charaFormInfo[team.activeCharaIndex].currentForm + 1, isReturn: false, isAction: true);
        team.status.CheckAndMarkVariation();
        team.status.ApplyMarkedVariation();
        team.status.OnAfterApplyVariation();
        // Only now does the maximum include the new form and its variation.
        character.healthMaxCache = team.status.activeCharaStatusRef.status.healthMax;
        character.deadFormChangeType = DeadFormChangeType.NotDeadChange;
        // Being blown away costs no health gauge.
        var isHealed = wasBlownAway || team.status.health.UseHealthStock(team.activeCharaIndex);
        // The effect is a percentage, and anything below 1 means full: with a maximum of 8000, 50
        // gives 4000 and 0 gives 8000. Without a gauge to spend, the target is the present health,
        // so Heal ends on its first call.
        character.recoveryTarget = isHealed ? (effect < 1 ? 1 : effect / 100f) * character.healthMaxCache : character.health;
    }

    /// <summary>One tick of the rising gauge. False when it has arrived.</summary>
    public static bool Heal(TeamManager team)
    {
        var character = team.status.activeCharaVarStatusRef;
        // A gauge that starts at 0 takes about a second, whatever the target. One that starts
        // higher arrives sooner.
        var step = character.recoveryTarget / RecoveryAnimDurationSeconds * BattleManager.TickTime;
        if (character.health + step < character.recoveryTarget)
        {
            // Subtracting a negative amount adds health.
            team.status.health.SubHealth(-step, team.activeCharaIndex);
            return true;
        }
        // Lands exactly on the target instead of overshooting: at 3990 of 4000, it subtracts -10.
        team.status.health.SubHealth(character.health - character.recoveryTarget, team.activeCharaIndex);
        return false;
    }
}
