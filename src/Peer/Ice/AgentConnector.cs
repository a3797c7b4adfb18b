/*
 * Keeps one candidate pair alive and moves it through its states. Polling sends the requests and
 * counts silence; Receive sorts what arrives into game data, pieces, requests and answers. A
 * tested pair becomes Succeeded once both an answer and a request have come in, and Selected when
 * a message carries the UseCandidate mark. Game data passes in that last state alone. Changes go
 * to the probe through Report. Nothing here locks, so the calls belong on one thread.
 */
using System.Buffers.Binary;
using System.Net;
using Vortan.Peer.Stun;
using Attribute = Vortan.Peer.Stun.Attribute;

namespace Vortan.Peer.Ice;

/// <summary>
/// Tests one way to the other player, and carries the game's data once it is chosen. Both ends ask and answer several times a
/// second for as long as they live, signed with the passwords that the game server passed on.
/// </summary>
internal sealed class AgentConnector(IceProbe probe, CandidatePair pair)
{
    /// <summary>
    /// The first three limits count polls, so their length follows the caller's rhythm: with a poll
    /// each 50 ms, 100 polls are 5 seconds.
    /// </summary>
    private const int PollsToFailure = 100,
        PollsToDisconnection = 41,
        PollsToRelay = 200,
        MostOpenRequests = 64,
        FrameHeader = 4,
        PieceHeader = 5,
        MostUndivided = 1200;

    private readonly Queue<ulong> openRequests = new();
    private int polls,
        pollsWithoutRelay,
        pollsWithoutAnswer;
    /// <summary>
    /// Both stay true once set, so after a failure a single valid message is enough to bring the
    /// way back.
    /// </summary>
    private bool hasAnswer,
        hasRequest;

    /// <summary>Of the last long message sent, and of the one that arrives.</summary>
    private byte sentNumber,
        arrivingNumber;
    /// <summary>
    /// One slot for each piece of the message being put together; null marks a missing piece.
    /// </summary>
    private byte[]?[] arriving = [];
    private byte[]? joined;

    public CandidatePair Pair => pair;

    /// <summary>The way was chosen, here or there: requests say so.</summary>
    public bool Use { get; set; }

    /// <summary>The way begins at our relay, which must first open a channel.</summary>
    public bool NeedsChannel => pair.LocalCandidate.Type == CandidateType.Relay;
    public int? TurnChannel { get; set; }

    private IPEndPoint Peer => pair.RemoteCandidate.ConnectionAddress;

    public void Polling()
    {
        // Without a channel nothing can be sent, so no test begins; the way fails at the 200th
        // such poll.
        if (NeedsChannel && TurnChannel == null)
        {
            if (pair.State is CandidatePairState.Frozen or CandidatePairState.Waiting && ++pollsWithoutRelay >= PollsToRelay)
                SetFailure(IceProbeMessage.Failure);
            return;
        }
        // A failed way stops asking, but Receive still handles its messages and can revive it.
        if (pair.State is CandidatePairState.Frozen or CandidatePairState.Failed)
            return;
        Ask();
        switch (pair.State)
        {
            // This first request isn't counted, so an unanswered way fails with its 101st.
            case CandidatePairState.Waiting:
                pair.State = CandidatePairState.InProgress;
                break;
            case CandidatePairState.InProgress when ++polls >= PollsToFailure:
                SetFailure(IceProbeMessage.Failure);
                break;
            // Each accepted answer sets the count to zero; 41 polls in a row without one end the
            // way.
            case CandidatePairState.Succeeded or CandidatePairState.Selected when ++pollsWithoutAnswer >= PollsToDisconnection:
                SetFailure(IceProbeMessage.Disconnected);
                break;
        }
    }

    public void Receive(byte[] bytes)
    {
        if (IsUserFrame(bytes))
        {
            // The length is big-endian: 0x01 0x2C announces 300 bytes. A frame cut short is
            // dropped, and bytes beyond the length are ignored.
            var length = BinaryPrimitives.ReadUInt16BigEndian(bytes.AsSpan(2));
            if (pair.State == CandidatePairState.Selected && length > 0 && FrameHeader + length <= bytes.Length)
                DeliverUndivided(bytes[FrameHeader..(FrameHeader + length)]);
            return;
        }
        if (IsPiece(bytes))
        {
            if (pair.State == CandidatePairState.Selected)
                Join(bytes);
            return;
        }
        // Each side signs with the receiver's password, so what arrives is checked with our own.
        if (
            Message.DecodeMessageWithCheckingLongTermCredentials(bytes, pair.LocalIcePassword)
            is not { Type: MessageType.BindingRequest, IsError: false } message
        )
            return;
        if (message.IsResponse)
            Answered(message);
        else
            Asked(message);
    }

    public void SendUserMessage(byte[] content)
    {
        // Dropped without notice; a longer message wouldn't fit the two bytes of the length.
        if (pair.State != CandidatePairState.Selected || content.Length > ushort.MaxValue)
            return;
        // Many lines drop datagrams that they can't carry whole. Programs that don't know pieces take the undivided message.
        if (content.Length > MostUndivided)
            SendPieces(content);
        // Of 3000 bytes, pieces of 1200, 1200 and 600 go first, then this whole frame.
        Send([0x80, 0x00, (byte)(content.Length >> 8), (byte)content.Length, .. content]);
    }

    public void SetFailure(IceProbeMessage reason)
    {
        // The state changes before the report, so whoever hears of it already finds the pair done.
        pair.State = CandidatePairState.Failed;
        probe.Report(reason, pair);
    }

    private static bool IsUserFrame(byte[] bytes) => bytes.Length > FrameHeader && bytes[0] == 0x80 && bytes[1] == 0x00;

    /// <summary>0x80, 0x01, the message's number, the piece's place, the number of pieces, and the content.</summary>
    private static bool IsPiece(byte[] bytes) => bytes.Length > PieceHeader && bytes[0] == 0x80 && bytes[1] == 0x01 && bytes[3] < bytes[4];

    private void SendPieces(byte[] content)
    {
        sentNumber++;
        // The longest message, 65535 bytes, makes 55 pieces, so place and number fit into one byte
        // each.
        var pieces = content.Chunk(MostUndivided).ToArray();
        foreach (var (place, piece) in pieces.Index())
            Send([0x80, 0x01, sentNumber, (byte)place, (byte)pieces.Length, .. piece]);
    }

    private void Join(byte[] piece)
    {
        // Only one message is collected at a time: another number or count discards the unfinished
        // one. After a finished message the array is empty, so the next piece starts afresh.
        if (piece[2] != arrivingNumber || piece[4] != arriving.Length)
            (arrivingNumber, arriving) = (piece[2], new byte[]?[piece[4]]);
        arriving[piece[3]] = piece[PieceHeader..];
        if (Array.Exists(arriving, static one => one == null))
            return;
        joined = [.. arriving.SelectMany(static one => one!)];
        arriving = [];
        probe.Deliver(joined);
    }

    /// <summary>Unless the same message has just come in pieces.</summary>
    private void DeliverUndivided(byte[] content)
    {
        // Forgotten after one match, so that the same content sent again later gets through.
        if (joined != null && content.AsSpan().SequenceEqual(joined))
            joined = null;
        else
            probe.Deliver(content);
    }

    private void Ask()
    {
        var request = new Message(MessageType.BindingRequest)
            .AddAttribute(Attribute.Username(pair.RemoteIceUflag))
            .AddAttribute(Attribute.Realm(""))
            .AddAttribute(Attribute.NewNonce());
        if (Use)
            request.AddAttribute(Attribute.UseCandidate());
        openRequests.Enqueue(NumberOf(request));
        if (openRequests.Count > MostOpenRequests)
            openRequests.Dequeue();
        Send(request.AddLongTermCredentials(pair.RemoteIcePassword).ToBytes());
    }

    private void Answered(Message answer)
    {
        // Answers to unknown requests, or to those already pushed out of the queue, prove nothing
        // about the way.
        if (!openRequests.Contains(NumberOf(answer)))
            return;
        pollsWithoutAnswer = 0;
        pair.Metrics.ReportTimestamp(answer.Timestamp);
        hasAnswer = true;
        ConnectWhenBothWaysWork();
        // The peer sends the request back with its marks, so this one confirms that it knows of
        // the choice.
        if (answer.GetAttribute(AttributeType.UseCandidate) != null)
            Select();
    }

    private void Asked(Message request)
    {
        hasRequest = true;
        ConnectWhenBothWaysWork();
        // If Use is set already, the answer to our own marked request selects the way instead.
        if (request.GetAttribute(AttributeType.UseCandidate) != null && !Use)
        {
            Use = true;
            Select();
        }
        // The request itself becomes the answer and so keeps the number by which the asker
        // recognises it.
        request.IsResponse = true;
        request.AddAttribute(Attribute.MappedAddress(Peer));
        Send(request.AddLongTermCredentials(pair.RemoteIcePassword).ToBytes());
    }

    private void ConnectWhenBothWaysWork()
    {
        // A failed way may return here when a message comes late.
        if (!hasAnswer || !hasRequest || pair.State is not (CandidatePairState.InProgress or CandidatePairState.Failed))
            return;
        pair.State = CandidatePairState.Succeeded;
        pollsWithoutAnswer = 0;
        probe.Report(IceProbeMessage.Connected, pair);
    }

    private void Select()
    {
        if (pair.State == CandidatePairState.Selected)
            return;
        pair.State = CandidatePairState.Selected;
        probe.Report(IceProbeMessage.Selected, pair);
    }

    private void Send(byte[] bytes)
    {
        if (!NeedsChannel)
            probe.Send(Peer, bytes);
        else if (TurnChannel is { } channel)
            probe.SendToServer(ChannelData.Wrap(channel, bytes));
    }

    private static ulong NumberOf(Message message) => BinaryPrimitives.ReadUInt64BigEndian(message.GUID.AsSpan(4));
}
