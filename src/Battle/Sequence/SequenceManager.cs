using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Teams;
using Vortan.Engine;

namespace Vortan.Battle.Sequence;

/// <summary>
/// The heart of a battle: keeps the time of the phases, and samples and exchanges the inputs. In each phase <see cref="SequenceChooser"/> chooses
/// what the sides do, <see cref="PhaseReferee"/> decides what their actions do to each other, and <see cref="SequencePlayer"/> lets the bodies play
/// it. A phase is only played when both machines have what they need for it, so both play the same.
/// </summary>
public sealed partial class SequenceManager : IEventListener
{
    private enum UpdateType
    {
        None,
        Start,
        Init,
        Phase,
        Sync,
    }

    private const float ShortestPhase = 0.016f,
        LongestPhase = 60;

    private readonly BattleManager battle;
    private readonly SequencePlayer sequencePlayer;
    private readonly PhaseReferee referee;
    private readonly SequenceChooser chooser;
    private readonly CoopPhase coop;

    /// <summary>All sides, for phases in which the player acts first and for the others.</summary>
    private readonly ControlInfo[] playerFirst,
        playerLater;
    private UpdateType updateType;
    private float watchdogTimer;
    private bool isWatching,
        isCheckedInput,
        isUpdatedFlowFight,
        isSync;

    /// <summary>An interrupted battle goes on in the middle of a round.</summary>
    internal bool isRestoredInPhase { get; private set; }
    private int restorePhaseCount,
        disableInputPhase;
    private bool isDiscardActionRequest,
        isDiscardAction;

    /// <summary>Later phases take no inputs. Up to it both machines must use the same ones, also those that are still under way.</summary>
    private int lastSyncedPhase = int.MaxValue;
    private Action? onDiscardAction;

    public SequenceManager(BattleManager battle)
    {
        this.battle = battle;
        sequencePlayer = new SequencePlayer(battle);
        playerInfo = battle.playerTeam.control = new ControlInfo(battle.playerTeam);
        enemyInfo = battle.enemyTeam.control = new ControlInfo(battle.enemyTeam);
        if (battle.playerSubTeam is { } partner)
            playerSubInfo = partner.control = new ControlInfo(partner);
        playerFirst = playerSubInfo == null ? [playerInfo, enemyInfo] : [playerInfo, playerSubInfo, enemyInfo];
        playerLater = playerSubInfo == null ? [enemyInfo, playerInfo] : [playerSubInfo, playerInfo, enemyInfo];
        referee = new PhaseReferee(battle, playerInfo, playerSubInfo, enemyInfo);
        chooser = new SequenceChooser(battle, referee);
        coop = new CoopPhase(battle, referee, chooser);
        foreach (var info in playerFirst)
            info.input.Reset(0);
        battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.Middle);
    }

    public float phaseTime { get; init; } = Constants.TimeSecondsPerPhase;

    /// <summary>The input of a phase is sampled this long before its end, so that it can reach the other player in time.</summary>
    public float inputDelayTime { get; init; } = 0.1f;
    public float phaseTimer { get; private set; }

    /// <summary>The first phase is 1.</summary>
    public int phaseCounter { get; private set; }

    /// <summary>Seconds that this phase has waited for the peer.</summary>
    public float latency { get; private set; }
    public ControlInfo playerInfo { get; }

    /// <summary>The partner's side, where two players fight side by side.</summary>
    public ControlInfo? playerSubInfo { get; }
    public ControlInfo enemyInfo { get; }
    internal PhaseResult phaseResult => referee.Result;

    /// <summary>In Tandem: null while no player holds the opponent.</summary>
    public DopDokabakiInfo? currentDopDokabakiInfo => coop.CurrentHold;
    public bool IsDamageStart => playerInfo.isDamageStart;

    public event Action<int>? onBeginPhase;

    /// <summary>The phase has been played to its end; the teams have not closed it yet.</summary>
    public event Action? onEndPhase;

    /// <summary>The teams have closed the phase and agree on it.</summary>
    public event Action<int>? onClosedPhase;

    /// <summary>An interrupted battle has come to where it was saved.</summary>
    public event Action? onRestoreComplete;

    /// <summary>Several great attacks play one after the other. Bodies aren't moved meanwhile.</summary>
    public bool IsHandOverPending => HandOver.IsPending;

    internal HandOver HandOver => sequencePlayer.HandOver;

    public bool HasReservedAction(TeamManager team) => team.control.phaseAction.Count > 0;

    public int GetResevedActionCount(TeamManager team) => team.control.phaseAction.Count;

    public void OnReceiveEvent(in EventParam param)
    {
        switch (param.flow)
        {
            case FlowRole.Round when !isUpdatedFlowFight:
                updateType = isRestoredInPhase ? UpdateType.Phase : UpdateType.Start;
                isRestoredInPhase = false;
                isUpdatedFlowFight = isWatching = isSync = true;
                break;
            case FlowRole.Finish:
                isWatching = false;
                break;
            case FlowRole.Result or FlowRole.Terminate:
                // The peer may still need the last inputs to come to the same end.
                isSync = param.flow == FlowRole.Result;
                isWatching = false;
                updateType = UpdateType.None;
                break;
        }
    }

    public void Restart()
    {
        disableInputPhase = 1;
        updateType = UpdateType.Init;
    }

    /// <summary>Lets queued actions run out and then rests. A decided battle need not wait for the peer's inputs any more.</summary>
    public void DiscardAction(Action onFinish, bool isSyncInput)
    {
        if (updateType == UpdateType.None)
        {
            onFinish();
            return;
        }
        lastSyncedPhase = isSyncInput ? int.MaxValue : Math.Min(lastSyncedPhase, phaseCounter);
        isDiscardActionRequest = true;
        onDiscardAction += onFinish;
    }

    internal void Update(float deltaTime)
    {
        PlaceAfterClash();
        sequencePlayer.Step();
        // A phase that ends leads straight into the next step; only a phase that has begun takes time.
        switch (updateType)
        {
            case UpdateType.Start:
                StartBattle();
                break;
            case UpdateType.Init:
                StartPhase(deltaTime);
                break;
            case UpdateType.Phase:
                RunPhase(deltaTime);
                break;
            case UpdateType.Sync:
                SyncPhase(deltaTime);
                break;
        }
        if (!isWatching || updateType == UpdateType.None)
            return;
        watchdogTimer -= deltaTime;
        if (watchdogTimer > 0)
            return;
        isWatching = false;
        Log.Warning(
            $"Phase {phaseCounter} did not end within {LongestPhase} s ({updateType}): {sequencePlayer.WaitsFor() ?? string.Join(", ", playerFirst.Select(info => $"{info.team.side} ready: {CheckInputPhase(info)}"))}"
        );
        battle.TerminateByAbort();
    }

    internal ResultAction ResultOf(ControlInfo info) => referee.ResultOf(info);

    internal void MakeResult() => referee.Decide(phaseCounter, isDiscardAction, localPlayerPlayedTrigger);

    /// <summary>All sides in the order that is the same on both machines.</summary>
    private ReadOnlySpan<ControlInfo> Infos() => battle.IsPlayerFirst ? playerFirst : playerLater;

    private void StartBattle()
    {
        if (battle.replayMode == ReplayMode.Play || battle.isRestoring)
        {
            playerInfo.input.Reset(battle.recorder?.GetPhaseInputs(isPlayer: true) ?? []);
            enemyInfo.input.Reset(battle.recorder?.GetPhaseInputs(isPlayer: false) ?? []);
            restorePhaseCount = Math.Min(playerInfo.input.currentPhase, enemyInfo.input.currentPhase);
        }
        disableInputPhase = 1;
        phaseTimer = 0;
        StartPhase(0);
    }

    private void StartPhase(float deltaTime)
    {
        // Between two rounds.
        if (battle.isRestoring && phaseCounter >= restorePhaseCount && disableInputPhase > 0)
        {
            FinishRestore();
            return;
        }
        // What the last phase took too long is taken off this one.
        phaseTimer = disableInputPhase > 0 ? ShortestPhase : Math.Max(phaseTimer + phaseTime, ShortestPhase);
        isCheckedInput = false;
        phaseCounter++;
        foreach (var info in Infos())
        {
            if (info.usedDopCover != ResultAction.DopExtraCoverType.None)
                info.team.status.activeCharaVarStatusRef.UseExtraCoverChange();
            info.OnBeginPhase();
        }
        latency = 0;
        watchdogTimer = LongestPhase;
        battle.field.OnBeginPhase(phaseCounter);
        onBeginPhase?.Invoke(phaseCounter);
        updateType = UpdateType.Phase;
        RunPhase(deltaTime);
    }

    private void RunPhase(float deltaTime)
    {
        if (phaseTimer > 0)
        {
            phaseTimer -= deltaTime;
            if (!isCheckedInput && phaseTimer <= inputDelayTime)
                CheckInput();
            if (phaseTimer > 0)
                return;
        }
        else
            phaseTimer = 0;
        if (sequencePlayer.IsPlaying)
            return;
        if (battle.isRestoring && phaseCounter > restorePhaseCount)
        {
            if (battle.currentFlowRole == FlowRole.Round)
            {
                // In the middle of a round: the phase has been played, and from its input on players decide.
                (isRestoredInPhase, isCheckedInput, phaseTimer) = (true, false, inputDelayTime);
                FinishRestore();
                return;
            }
            // The round is ending, and inputs have no effect until the next one begins.
            foreach (var info in playerFirst)
                info.input.AddInput(PhaseInput.CreateEmpty());
        }
        EndPhase();
    }

    private void SyncPhase(float deltaTime)
    {
        if (battle.isNetworkDisconnected)
            StandInForPeer();
        if (battle.isNetwork)
            ConvertPeersInput();
        if (!CanPlaySequence())
        {
            phaseTimer = 0;
            latency += deltaTime;
            return;
        }

        if (battle.isNetwork && !battle.isNetworkDisconnected)
            battle.networkLog.AddLatency(latency);
        battle.field.OnSync();
        // Only now, because a branch may look at what the other side is about to do.
        foreach (var info in Infos())
            chooser.HandlePreBranch(info);
        if (disableInputPhase > 0)
            disableInputPhase--;
        PlaySequence();
        updateType = UpdateType.Init;
        if (!isDiscardAction || Array.Exists(playerFirst, static info => info.phaseAction.Count > 0))
            return;
        updateType = UpdateType.None;
        FinishDiscard();
    }

    private void FinishDiscard()
    {
        isDiscardAction = false;
        lastSyncedPhase = int.MaxValue;
        var finished = onDiscardAction;
        onDiscardAction = null;
        finished?.Invoke();
    }

    /// <summary>The sequencer rests until the round begins, or goes on.</summary>
    private void FinishRestore()
    {
        foreach (var info in playerFirst)
            info.input.Reset(isRestoredInPhase ? phaseCounter - 1 : phaseCounter);
        updateType = UpdateType.None;
        isUpdatedFlowFight = false;
        onRestoreComplete?.Invoke();
    }
}
