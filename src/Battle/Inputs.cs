using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;
using Vortan.Peer.Messages;

namespace Vortan.Battle;

/// <summary>
/// Decides for a team: a computer opponent, automatic play, a recording or a test. What the player does by hand
/// in the same phase goes first. In a networked battle it is asked when the phase's input is sampled, since that
/// input must travel; otherwise at the end of the phase, when its outcome can be seen.
/// </summary>
public interface IPhaseInputSource
{
    /// <summary>False leaves the phase to the player's own requests.</summary>
    bool TryGet(TeamManager team, int phase, out PhaseInput input);

    /// <summary>The player has made an input in this phase.</summary>
    void OnPlayedByHand() { }

    /// <summary>Which of four cards decides a rising rush.</summary>
    int ChooseCard(TeamManager team) => team.battle.sequenceManager.phaseCounter % 4;

    /// <summary>At which value it stops the gauge of a clash, 0 to 1. -1 leaves it to luck.</summary>
    float StopGaugeAt(TeamManager team) => -1;
}

/// <summary>The way to the other player's machine. Messages may be lost, doubled or overtake each other.</summary>
public interface IBattleLink
{
    bool IsConnected { get; }

    /// <summary>Nothing has been heard of the other machine for a while.</summary>
    bool IsWeak => false;
    void SendInputs(in InputMessage message);

    /// <summary>The own inputs, and in Tandem those of the common opponent.</summary>
    void SendInputs(in MultiPlayerInputMessage message);
    void SendMove(in CharacterMoveMessage message);
    void SendComboMode(in ComboModeMessage message);
    void SendDokabaki(in DokabakiMessage message);
    void SendStart(bool isResponse);
    void SendSurrender(bool isResponse, int key);

    /// <summary>What the peer sends cannot be true. <paramref name="isLocalCause"/>: it is this machine that is wrong.</summary>
    void ForceDisconnect(bool isLocalCause);

    /// <summary>Hands over what has arrived; called once per tick.</summary>
    void Poll(IBattleLinkReceiver receiver);
}

public interface IBattleLinkReceiver
{
    void ReceiveInputs(in InputMessage message);
    void ReceiveInputs(in MultiPlayerInputMessage message);
    void ReceiveMove(in CharacterMoveMessage message);
    void ReceiveComboMode(in ComboModeMessage message);

    /// <summary>False: this machine's clash hasn't begun yet. The value is dropped and must come again.</summary>
    bool ReceiveDokabaki(in DokabakiMessage message);
    void ReceiveDokabakiResponse(int phaseCount);
    void ReceiveStart(bool isResponse);
    void ReceiveSurrender(bool isResponse, int key);
}
