/*
 * Carries battle messages to and from the other player over PeerNetworkManager. Outgoing messages
 * go through Send, which serializes the body and labels it with a target class and a type number.
 * Incoming ones are queued by OnReceivedMessage from construction until Dispose, and reach the
 * battle only when it calls Poll, which hands each to Deliver in order of arrival. Deliver picks
 * the receiver's method by the same two labels and sends some of the replies itself.
 */
using Vortan.Battle;
using Vortan.Peer.Link;
using Vortan.Peer.Messages;

namespace Vortan.Matches;

/// <summary>The battle's way over the peer link. What arrives waits for the battle's next tick.</summary>
public sealed class PeerBattleLink : IBattleLink, IDisposable
{
    /// <summary>
    /// The numeric values travel in the header, so reordering members changes what a peer with the
    /// old order understands. They only need to be unique within one target class: Surrender, Both
    /// and Response are all 1.
    /// </summary>
    private enum BattleMessage
    {
        Start,
        Surrender,
    }

    private enum InputOf
    {
        Player,
        Both,
    }

    private const int Response = 1,
        MostWaiting = 1000,
        MostWaitingBytes = 1 << 20;

    private readonly PeerNetworkManager manager;
    private readonly Queue<(PeerMessageHeader Header, byte[] Body)> received = new();
    /// <summary>
    /// Sum of the body lengths in the queue; it must change with every enqueue and dequeue, or the
    /// size limit drifts.
    /// </summary>
    private int receivedBytes;

    public PeerBattleLink(PeerNetworkManager manager)
    {
        this.manager = manager;
        manager.onReceivedMessage += OnReceivedMessage;
    }

    public bool IsConnected => manager.p2pConnection == ConnectionStatus.Connected;
    public bool IsWeak => manager.connectionWarning || manager.CauseCheck != null;

    public void SendInputs(in InputMessage message) => Send(TargetClass.SequenceManager, (int)InputOf.Player, message);

    public void SendInputs(in MultiPlayerInputMessage message) => Send(TargetClass.SequenceManager, (int)InputOf.Both, message);

    public void SendMove(in CharacterMoveMessage message) => Send(TargetClass.Controller, 0, message);

    public void SendComboMode(in ComboModeMessage message) => Send(TargetClass.ComboModeManager, 0, message);

    public void SendDokabaki(in DokabakiMessage message) => Send(TargetClass.DokabakiManager, 0, message);

    public void SendStart(bool isResponse) => Send(TargetClass.BattleManager, (int)BattleMessage.Start, isResponse);

    public void SendSurrender(bool isResponse, int key) =>
        Send(TargetClass.BattleManager, (int)BattleMessage.Surrender, new SurrenderMessage { isResponse = isResponse, key = key });

    public void ForceDisconnect(bool isLocalCause) => manager.ForceDisconnect(isLocalCause);

    public void Poll(IBattleLinkReceiver receiver)
    {
        // Messages that are queued while one is being delivered are still handled in this same
        // call.
        while (received.TryDequeue(out var message))
        {
            // Counted off before delivery, so the total still matches the queue if the receiver
            // throws.
            receivedBytes -= message.Body.Length;
            Deliver(message.Header, message.Body, receiver);
        }
    }

    /// <summary>
    /// Only unsubscribes: the manager stays connected, and messages already queued can still be
    /// polled.
    /// </summary>
    public void Dispose() => manager.onReceivedMessage -= OnReceivedMessage;

    private void Deliver(PeerMessageHeader header, byte[] body, IBattleLinkReceiver receiver)
    {
        // A pair without a case, or a body that fails to parse, is dropped silently.
        switch (header.targetClass, header.messageType)
        {
            case (TargetClass.SequenceManager, (int)InputOf.Player) when PeerSerializer.FromByteArray<InputMessage>(body, out var inputs):
                receiver.ReceiveInputs(inputs);
                break;
            case (TargetClass.SequenceManager, (int)InputOf.Both)
                when PeerSerializer.FromByteArray<MultiPlayerInputMessage>(body, out var both):
                receiver.ReceiveInputs(both);
                break;
            case (TargetClass.Controller, 0) when PeerSerializer.FromByteArray<CharacterMoveMessage>(body, out var move):
                receiver.ReceiveMove(move);
                break;
            case (TargetClass.ComboModeManager, 0) when PeerSerializer.FromByteArray<ComboModeMessage>(body, out var cards):
                // Answered before the receiver sees it, so each readable copy gets a reply, a
                // repeated one too.
                Send(TargetClass.ComboModeManager, Response, new ComboModeResponseMessage { phaseCount = cards.phaseCount });
                receiver.ReceiveComboMode(cards);
                break;
            case (TargetClass.DokabakiManager, 0) when PeerSerializer.FromByteArray<DokabakiMessage>(body, out var gauge):
                // Here the receiver decides: when it returns false, no response goes out.
                if (receiver.ReceiveDokabaki(gauge))
                    Send(TargetClass.DokabakiManager, Response, new DokabakiResponseMessage { phaseCount = gauge.phaseCount });
                break;
            case (TargetClass.DokabakiManager, Response) when PeerSerializer.FromByteArray<DokabakiResponseMessage>(body, out var known):
                receiver.ReceiveDokabakiResponse(known.phaseCount);
                break;
            case (TargetClass.BattleManager, (int)BattleMessage.Start) when PeerSerializer.FromByteArray<bool>(body, out var isResponse):
                receiver.ReceiveStart(isResponse);
                break;
            case (TargetClass.BattleManager, (int)BattleMessage.Surrender)
                when PeerSerializer.FromByteArray<SurrenderMessage>(body, out var surrender):
                receiver.ReceiveSurrender(surrender.isResponse, surrender.key);
                break;
        }
    }

    private void Send<T>(TargetClass target, int type, T message) =>
        manager.SendToPeer(new PeerMessageHeader(target, type), PeerSerializer.ToByteArray(message));

    /// <summary>While the battle loads, nothing is read. What is too much is dropped; inputs are sent again anyway.</summary>
    private void OnReceivedMessage(PeerMessageHeader header, byte[] body)
    {
        // A body may fill the limit exactly: with 1,048,000 bytes waiting, one of 576 is taken and
        // one of 600 dropped. A smaller message may still get in after a dropped one, so the queue
        // can have gaps.
        if (received.Count >= MostWaiting || receivedBytes + body.Length > MostWaitingBytes)
            return;
        receivedBytes += body.Length;
        received.Enqueue((header, body));
    }
}
