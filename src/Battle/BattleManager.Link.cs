using Vortan.Battle.Btl;
using Vortan.Battle.Flow;
using Vortan.Peer.Messages;

namespace Vortan.Battle;

public enum EarlyEnd
{
    None,
    OwnLine,
    OpponentLeft,
    OpponentGaveUp,
}

// Two players: they wait for each other at the start, exchange inputs, and one may give up.
public sealed partial class BattleManager : IBattleLinkReceiver
{
    private const int TicksBetweenMessages = 60,
        TicksBetweenLastMessages = 6,
        Repetitions = 4;

    /// <summary>The peer hears at once of a thumb that has gone so far, and of the rest once a second.</summary>
    private const float moveSyncThreshold = .8f;

    private int ticksToNextMessage,
        startResponses;
    private Vector2 toldMove,
        peerMove;
    private bool isOpponentReady,
        isRequestSurrender,
        isSurrenderAnswered;

    /// <summary>The link is lost for good: the computer goes on for the opponent.</summary>
    public bool isOpponentDisconnected { get; set; }

    /// <summary>The opponent was lost before the battle was decided, and the computer has fought on.</summary>
    public bool isOpponentReplaced { get; private set; }

    /// <summary>The peer has reached this battle, too.</summary>
    internal bool isNetworkReady { get; private set; }

    /// <summary>The opponent gives up. The caller ends the battle as won.</summary>
    public event Action? onOpponentSurrendered;

    /// <summary>Why a battle between players was over before its time.</summary>
    public EarlyEnd earlyEnd { get; private set; }

    /// <summary>Both see the same two seeds; a message about another battle does not fit.</summary>
    private int SurrenderKey =>
        unchecked(battleSetting.playerTeam.randomSeed + (IsDopMode ? battleSetting.playerSubTeam : battleSetting.enemyTeam).randomSeed);

    /// <summary>How long each phase waited for the peer, and the round trip.</summary>
    public NetworkBattleLog networkLog { get; } = new();

    /// <summary>
    /// The line is lost for good. If the battle goes on, the computer plays for the lost opponent. Otherwise the player whose line works has
    /// won, and the other has lost; a lost partner means a defeat for both.
    /// </summary>
    public void LoseOpponent(bool isLocalCause, bool goesOn)
    {
        if (currentFlowRole > FlowRole.RoundReset)
            return;
        // What is decided already stays so. It only has to end without the inputs that are still missing.
        if (battleResult != Result.Undecided || IsFinishing || !isLocalCause && goesOn)
        {
            (isOpponentDisconnected, isOpponentReplaced) = (true, battleResult == Result.Undecided);
            return;
        }
        (isAborted, earlyEnd) = (true, isLocalCause ? EarlyEnd.OwnLine : EarlyEnd.OpponentLeft);
        battleResult =
            isLocalCause ? Result.Unjust
            : IsDopMode ? Result.Lose
            : Result.Win;
        flowMgr.TransitionByRole(FlowRole.Result);
    }

    /// <summary>The player is in the middle of a great art that may end the battle.</summary>
    private bool IsFinishing => mytharicFinishSection is { isEnable: true, side: TeamSide.Player };

    public void RequestSurrender()
    {
        if (!isNetwork || isOpponentDisconnected)
            Terminate(Result.Surrendered);
        else
            isRequestSurrender = true;
    }

    void IBattleLinkReceiver.ReceiveInputs(in InputMessage message) => sequenceManager.ReceiveInputs(message);

    void IBattleLinkReceiver.ReceiveInputs(in MultiPlayerInputMessage message) => sequenceManager.ReceiveInputs(message);

    void IBattleLinkReceiver.ReceiveMove(in CharacterMoveMessage message)
    {
        var move = new Vector2(message.x, message.y);
        if (float.IsFinite(move.LengthSquared()))
            peerMove = move.LengthSquared() > 1 ? Vector2.Normalize(move) : move;
    }

    void IBattleLinkReceiver.ReceiveComboMode(in ComboModeMessage message) => comboModeManager.ReceiveDeclares(message);

    bool IBattleLinkReceiver.ReceiveDokabaki(in DokabakiMessage message) => dokabakiManager.Receive(message);

    void IBattleLinkReceiver.ReceiveDokabakiResponse(int phaseCount) => dokabakiManager.ReceiveResponse(phaseCount);

    void IBattleLinkReceiver.ReceiveStart(bool isResponse)
    {
        if (isResponse)
        {
            isOpponentReady = true;
            return;
        }
        isNetworkReady = true;
        startResponses = Repetitions;
    }

    void IBattleLinkReceiver.ReceiveSurrender(bool isResponse, int key)
    {
        if (key != SurrenderKey)
            return;
        // The answer may have been lost: the opponent repeats the question until it arrives.
        if (isSurrenderAnswered && !isResponse)
            link?.SendSurrender(isResponse: true, key);
        if (battleResult != Result.Undecided || isSurrenderAnswered)
            return;
        if (isResponse)
        {
            if (isRequestSurrender)
                Terminate(Result.Surrendered);
            return;
        }
        // The opponent asks again after the art. When both give up at once, the one with the initiative loses.
        if (IsFinishing || isRequestSurrender && playerInitiative)
            return;
        link?.SendSurrender(isResponse: true, key);
        isSurrenderAnswered = true;
        isRequestSurrender = false;
        // When a partner leaves, the computer plays on.
        if (IsDopMode)
        {
            isOpponentDisconnected = true;
            return;
        }
        earlyEnd = EarlyEnd.OpponentGaveUp;
        onOpponentSurrendered?.Invoke();
    }

    /// <summary>Only pictures depend on it: what a walk changes for the fight stands in the inputs.</summary>
    private void TellMove()
    {
        toldMove = playerTeam.requestMove;
        link!.SendMove(new CharacterMoveMessage { x = toldMove.X, y = toldMove.Y });
    }

    private void StepLink()
    {
        if (!isNetwork || link is not { IsConnected: true })
            return;
        link.Poll(this);
        if (startResponses > 0)
        {
            startResponses--;
            link.SendStart(isResponse: true);
        }
        if (isRequestSurrender && battleResult == Result.Undecided)
            link.SendSurrender(isResponse: false, SurrenderKey);
        // By its number: the introductions have no role of their own.
        var hasArrived = flowMgr?.currentFlow > BattleFlow.Preload;
        // Send more often while the peer waits for the arrival or for the last blows.
        if (currentFlowRole >= FlowRole.Finish || (hasArrived && !isOpponentReady))
            ticksToNextMessage = Math.Min(ticksToNextMessage, TicksBetweenLastMessages);
        if (currentFlowRole == FlowRole.Round)
            sequenceManager.PeerInfo.team.MoveChara(peerMove);
        if (Vector2.Distance(playerTeam.requestMove, toldMove) >= moveSyncThreshold)
            TellMove();
        if (--ticksToNextMessage > 0)
            return;
        ticksToNextMessage = TicksBetweenMessages;
        TellMove();
        if (hasArrived && !isOpponentReady)
            link.SendStart(isResponse: false);
        sequenceManager.SendInputs();
    }
}
