using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine;
using Vortan.Peer.Messages;

namespace Vortan.Battle.Sequence;

// Where inputs come from, and the end of a phase, which turns them into the next one.
public sealed partial class SequenceManager
{
    private string? localPlayerPlayedTrigger;

    /// <summary>Taps during a crash start no attack. The peer's may still be under way then, so they are dropped when they are used.</summary>
    private int crashedPhase;

    /// <summary>
    /// Phases at whose end the common opponent was inflamed, as bits. Inputs of the giant in these phases don't count, also if they arrive late.
    /// </summary>
    private ulong inflamedPhases;

    /// <summary>The side that the other machine plays: the opponent, or in Tandem the partner.</summary>
    internal ControlInfo PeerInfo => playerSubInfo ?? enemyInfo;

    /// <summary>In Tandem one machine runs the computer opponent and sends its inputs to the other.</summary>
    private bool PlaysOpponent => battle is { IsDopMode: true, playerInitiative: true };

    /// <summary>Samples this phase's inputs. In a networked battle only what this machine decides, which is sent at once.</summary>
    private void CheckInput()
    {
        isCheckedInput = true;
        if (battle.replayMode == ReplayMode.Play || battle.isRestoring)
            return;
        AddCurrentInput(playerInfo);
        localPlayerPlayedTrigger = playerInfo.team.TakeLastPlayTriggerAction();
        if (!battle.isNetwork)
            foreach (var info in playerFirst.AsSpan(1))
                AddCurrentInput(info);
        else
        {
            if (PlaysOpponent)
                AddCurrentInput(enemyInfo);
            SendInputs();
        }
    }

    /// <summary>Every message holds the last inputs, so a lost one is made good by the next.</summary>
    internal void SendInputs()
    {
        if (!isSync)
            return;
        if (PlaysOpponent)
            battle.link?.SendInputs(new MultiPlayerInputMessage { players = [playerInfo.input.ToMessage(), enemyInfo.input.ToMessage()] });
        else
            battle.link?.SendInputs(playerInfo.input.ToMessage());
        if (updateType == UpdateType.Sync)
            battle.comboModeManager.TellAgain();
    }

    internal void ReceiveInputs(in InputMessage message)
    {
        if (!battle.isNetworkDisconnected && (!battle.IsDopMode || PlaysOpponent))
            PeerInfo.input.FromMessage(message);
    }

    /// <summary>From a partner whose machine plays the opponent, too.</summary>
    internal void ReceiveInputs(in MultiPlayerInputMessage message)
    {
        if (battle.isNetworkDisconnected || !battle.IsDopMode || PlaysOpponent)
            return;
        if (message.players is not { Count: >= 2 } players)
        {
            Log.Error("[Dop] InputMassage is null");
            return;
        }
        PeerInfo.input.FromMessage(players[0]);
        enemyInfo.input.FromMessage(players[1]);
    }

    private void AddCurrentInput(ControlInfo info)
    {
        info.team.GetSequenceInput(out var input);
        if (battle.isNetwork && input.IsEmpty() && info.team.inputSource is { } source)
        {
            if (source.TryGet(info.team, phaseCounter, out var decided))
                input = decided;
            coop.StepAsAsked(info, ref input);
            info.team.Sign(ref input);
        }
        info.input.AddInput(input);
    }

    /// <summary>
    /// Chooses the next sequence from the input of the present phase. Older inputs, which may come late while a side is busy
    /// anyway, are only kept for its branches.
    /// </summary>
    private void ConvertInput(ControlInfo info)
    {
        for (var phase = info.inputPhase + 1; phase <= phaseCounter; phase++)
        {
            if (phase <= lastSyncedPhase && !info.input.InputExist(phase))
                return;
            var input = phase <= lastSyncedPhase ? info.input.GetInput(phase) : PhaseInput.CreateEmpty();
            if (phase == crashedPhase)
                input.triggers &= ~Trigger.TypeToFlag(Trigger.Type.Attack);
            if (phase == battle.comboModeManager.thrownHandPhase)
                input.reserves = default;
            if (info == enemyInfo && (inflamedPhases >> phase & 1) != 0)
                input = PhaseInput.CreateEmpty();
            if (phase > restorePhaseCount && !battle.IsDopMode && battle.replayMode is ReplayMode.Record or ReplayMode.Restore)
                battle.recorder?.AddInput(input, phase, isPlayer: info == playerInfo);
            info.AddSequenceInput(input, phase);
            if (phase == phaseCounter)
                chooser.Choose(info, input, isResting: isDiscardAction || disableInputPhase > 0);
            info.inputPhase++;
        }
    }

    private void ConvertPeersInput()
    {
        if (!battle.IsDopMode)
        {
            if (enemyInfo.inputPhase < phaseCounter)
                ConvertInput(enemyInfo);
            return;
        }
        // What two players do touches each other at once, so both machines take it together and in the same order.
        foreach (var info in playerFirst)
            if (phaseCounter <= lastSyncedPhase && !info.input.InputExist(phaseCounter))
                return;
        foreach (var info in Infos())
            ConvertInput(info);
    }

    /// <summary>The side's next phase is certain, whatever inputs may still be under way.</summary>
    private bool CheckInputPhase(ControlInfo info)
    {
        if (info.NextAction is not { } next)
            return false;
        if (info.inputPhase >= phaseCounter)
            return true;
        // Branches and the judgement of a hold look at the inputs.
        return next.branchInfo.Count == 0
            && next.actionType != PhaseAction.ActionType.DopDokabakiInputCheck
            && info.inputPhase > phaseCounter - info.input.acceptablePhase;
    }

    private bool CanPlaySequence()
    {
        foreach (var info in playerFirst)
            if (!CheckInputPhase(info))
                return false;
        return true;
    }

    /// <summary>
    /// The other player is gone: the computer takes the side over if it can, otherwise it stands still. It decides in each phase, also while its
    /// fighter acts, or it would never see that a step has begun and ask for one after the other.
    /// </summary>
    private void StandInForPeer()
    {
        foreach (var info in playerFirst.AsSpan(1))
            while (info.input.currentPhase < phaseCounter)
                info.input.AddInput(
                    info.team.inputSource?.TryGet(info.team, info.input.currentPhase + 1, out var input) == true
                        ? input
                        : PhaseInput.CreateEmpty()
                );
    }

    private void EndPhase()
    {
        foreach (var info in Infos())
            if (ResultOf(info).actionTerminateLabel is { Length: > 0 } label)
                info.team.activeChara.kelvoEngine.JumpToLabel(label);
        foreach (var team in battle.Sides())
            team.OnEndPhase();
        onEndPhase?.Invoke();
        if (updateType != UpdateType.Phase)
            return;

        foreach (var team in battle.Sides())
            team.status.OnEndPhase();
        if (battle.IsDopMode)
            coop.Close();
        inflamedPhases &= ~(1UL << phaseCounter);
        if (enemyInfo.team.status.IsDopEnemyHeatState(DopEnemyHeatState.Inflamed))
            inflamedPhases |= 1UL << phaseCounter;
        foreach (var info in Infos())
            if (info.team.IsActiveCharaOut || (battle.IsDopMode && coop.IsOutshone(info)))
                info.phaseAction.Clear();
        foreach (var team in battle.Sides())
            team.CalcStatusHash();
        if (!CheckStatusHash(phaseCounter - 1))
        {
            Log.Error($"[{phaseCounter}][CheckStatusHash] Failed.");
            battle.TerminateBySyncMiss();
            return;
        }

        battle.abilityMediator.SetTriggerable(false);
        foreach (var team in battle.Sides())
        {
            team.statsMgr.ConfirmPhaseLog();
            team.statsMgr.ClearPhaseLog();
        }
        var isLocked = false;
        foreach (var info in playerFirst)
        {
            info.damageSender = info.firstDamageSender = null;
            info.damageSenderAction = null;
            isLocked |= info.team.activeChara.IsLock();
        }
        if (!isLocked)
            battle.field.ResumeDistanceKeeping();
        if (isDiscardActionRequest)
        {
            isDiscardActionRequest = false;
            isDiscardAction = true;
        }
        onClosedPhase?.Invoke(phaseCounter);

        foreach (var info in Infos())
            ApplyFaint(info);
        if (phaseResult.isNormalCrash)
        {
            crashedPhase = phaseCounter;
            foreach (var team in battle.Sides())
                team.OnEndTapClash();
        }
        // The computer's opponents may look at what the player has just chosen. A peer's input is converted when it is there.
        foreach (var info in playerFirst)
        {
            if (battle.isNetwork && (info != playerInfo || battle.IsDopMode))
                break;
            LetSourceDecide(info);
            ConvertInput(info);
        }
        updateType = UpdateType.Sync;
        SyncPhase(0);
    }

    /// <summary>What the player did by hand in this phase goes first.</summary>
    private void LetSourceDecide(ControlInfo info)
    {
        if (battle.isNetwork || battle.isRestoring || battle.replayMode == ReplayMode.Play)
            return;
        if (info.team.inputSource is not { } source)
            return;
        var input = info.input.GetInput(phaseCounter);
        if (!input.IsEmpty())
        {
            source.OnPlayedByHand();
            return;
        }
        if (source.TryGet(info.team, phaseCounter, out var decided))
            input = decided;
        coop.StepAsAsked(info, ref input);
        info.input.SetInput(input, phaseCounter);
    }

    private void ApplyFaint(ControlInfo info)
    {
        ref var received = ref info.team.status.revisedTeamStatus.receivedAilmentCount;
        var type = CandidateType.Invalid;
        // BlowFaint only counts where nothing else holds the fighter.
        foreach (var ailment in AilmentKind.Holding)
            if (received[(int)ailment] > 0 && type != CandidateType.Faint)
                type = ailment == CharacterAilment.BlowFaint ? CandidateType.BlowFaint : CandidateType.Faint;
        if (type != CandidateType.Invalid)
            chooser.Faint(info, type);
    }

    /// <summary>Both machines put into their inputs what they believe about both teams.</summary>
    private bool CheckStatusHash(int phase)
    {
        if (!battle.isNetwork || battle.IsDopMode || !playerInfo.input.InputExist(phase) || !enemyInfo.input.InputExist(phase))
            return true;
        PhaseInput own = playerInfo.input.GetInput(phase),
            opponent = enemyInfo.input.GetInput(phase);
        if (own.ownHash == 0 || own.opponentHash == 0 || opponent.ownHash == 0 || opponent.opponentHash == 0)
            return true;
        return own.opponentHash == opponent.ownHash && own.ownHash == opponent.opponentHash;
    }
}
