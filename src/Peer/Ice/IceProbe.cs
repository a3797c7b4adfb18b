using System.Net;
using Vortan.Engine;
using Vortan.Peer.Stun;
using Attribute = Vortan.Peer.Stun.Attribute;

namespace Vortan.Peer.Ice;

/// <summary>What becomes of a way under test.</summary>
internal enum IceProbeMessage
{
    Connected,
    Failure,
    Disconnected,
    Selected,
}

/// <summary>
/// Everything that happens at one address of this machine: it finds out under which addresses others can reach it, rents a relay,
/// tests the ways that start here, and carries the data of the chosen one.
/// </summary>
internal sealed partial class IceProbe(IceLink link, IPort port, string password)
{
    private const uint TickTime = 150;
    private const int MostUnknownPeers = 8;

    private readonly Dictionary<IPEndPoint, AgentConnector> connectors = [];
    private readonly HashSet<IPEndPoint> unknownPeers = [];
    private StunRequest? stunServer,
        secondStunServer;
    private AgentConnector? selected;
    private uint lastTick,
        gatheringBegan,
        gatheringLimit;
    private bool isStunDone,
        isSecondStunDone,
        isGathering,
        isHostKnown,
        isEnding;

    public IPAddress Address => port.Address.Address;

    public void BeginGathering(StunRequest primary, StunRequest? second, int limit)
    {
        stunServer = primary;
        secondStunServer = second;
        gatheringBegan = Counter.Delta;
        gatheringLimit = (uint)limit;
        isGathering = true;
        Tick();
    }

    public void Polling()
    {
        while (port.TryReceive(out var from, out var bytes))
            Receive(from, bytes);
        if (unchecked(Counter.Delta - lastTick) >= TickTime)
            Tick();
        if (isGathering && (IsComplete || unchecked(Counter.Delta - gatheringBegan) >= gatheringLimit))
            FinishGathering();
    }

    public void Check(CandidatePair pair)
    {
        if (selected != null || isEnding)
            return;
        pair.State = CandidatePairState.Waiting;
        var connector = new AgentConnector(this, pair);
        if (connector.NeedsChannel)
            AskForChannel(connector);
        else
            connectors[pair.RemoteCandidate.ConnectionAddress] = connector;
    }

    /// <summary>From now on only this way counts. A direct one needs no relay any more.</summary>
    public void Select(CandidatePair pair)
    {
        selected = connectors.Values.Concat(relayed).FirstOrDefault(connector => connector.Pair == pair);
        connectors.Clear();
        relayed.Clear();
        waitingForChannel.Clear();
        StopBinding();
        if (selected == null)
            return;
        selected.Use = true;
        if (selected.NeedsChannel)
            relayed.Add(selected);
        else
        {
            connectors[pair.RemoteCandidate.ConnectionAddress] = selected;
            ReleaseRelay();
        }
    }

    public void SendUserMessage(byte[] bytes) => selected?.SendUserMessage(bytes);

    public void EndSession()
    {
        connectors.Clear();
        relayed.Clear();
        waitingForChannel.Clear();
        selected = null;
        isGathering = false;
        isEnding = true;
        ReleaseRelay();
        if (!IsReleasing)
            Terminate();
    }

    public void Close() => port.Dispose();

    internal void Report(IceProbeMessage what, CandidatePair pair)
    {
        Log.Trace(() => $"{(what == IceProbeMessage.Failure ? "Checking Failure" : what)}:{pair}");
        link.Tell(() => link.OnPair(what, pair));
    }

    internal void Deliver(byte[] bytes) => link.Tell(() => link.OnDataReceived?.Invoke(bytes));

    internal void Send(IPEndPoint to, byte[] bytes) => port.Send(to, bytes);

    internal void SendToServer(byte[] bytes) => port.Send(stunServer!.EndPoint, bytes);

    private bool IsComplete => isStunDone && IsRelayDone && (secondStunServer == null || isSecondStunDone);

    private void Tick()
    {
        lastTick = Counter.Delta;
        if (stunServer != null)
        {
            // Also afterwards: it keeps the way through a router open.
            SendToServer(AskForAddress());
            StepRelay();
            if (secondStunServer != null && !isSecondStunDone)
                port.Send(secondStunServer.EndPoint, AskForAddress());
        }
        foreach (var connector in connectors.Values.Concat(relayed).Concat(waitingForChannel).ToArray())
            connector.Polling();
    }

    private byte[] AskForAddress()
    {
        var request = new Message(MessageType.BindingRequest);
        if (stunServer!.Username is { } username)
            request
                .AddAttribute(Attribute.Username(username))
                .AddAttribute(Attribute.Realm(stunServer.Realm))
                .AddAttribute(Attribute.NewNonce())
                .AddLongTermCredentials(stunServer.Password);
        return request.ToBytes();
    }

    private void Receive(IPEndPoint from, byte[] bytes)
    {
        if (from.Equals(stunServer?.EndPoint))
            ReceiveFromServer(bytes);
        else if (from.Equals(secondStunServer?.EndPoint))
            ReceiveFromSecondServer(bytes);
        else if (connectors.TryGetValue(from, out var connector))
            connector.Receive(bytes);
        else if (selected == null && !isEnding)
            ReceiveFromUnknown(from, bytes);
    }

    private void ReceiveFromServer(byte[] bytes)
    {
        if (ChannelData.TryUnwrap(bytes, out var channel, out var content))
        {
            relayed.Find(connector => connector.TurnChannel == channel)?.Receive(content);
            return;
        }
        if (Message.Decode(bytes) is not { IsResponse: true } answer)
            return;
        if (answer.Type != MessageType.BindingRequest)
            ReceiveFromRelay(answer);
        else if (!isStunDone && FoundAddress(answer) is { } address)
        {
            isStunDone = true;
            Found(address, CandidateType.Srflx);
        }
    }

    private void ReceiveFromSecondServer(byte[] bytes)
    {
        if (
            isSecondStunDone
            || Message.Decode(bytes) is not { IsResponse: true, Type: MessageType.BindingRequest } answer
            || FoundAddress(answer) is not { } address
        )
            return;
        isSecondStunDone = true;
        Found(address, CandidateType.Srflx2);
    }

    /// <summary>A router may give the other player an address that no server knows. Only that player can sign with our password.</summary>
    private void ReceiveFromUnknown(IPEndPoint from, byte[] bytes)
    {
        if (!link.KnowsPeer || unknownPeers.Count >= MostUnknownPeers || unknownPeers.Contains(from))
            return;
        if (
            Message.DecodeMessageWithCheckingLongTermCredentials(bytes, password)
            is not { Type: MessageType.BindingRequest, IsResponse: false }
        )
            return;
        unknownPeers.Add(from);
        link.Tell(() => link.OnUnknownPeer(from));
    }

    private static IPEndPoint? FoundAddress(Message answer) =>
        answer.IsError
            ? null
            : (answer.GetAttribute(AttributeType.XorMappedAddress) ?? answer.GetAttribute(AttributeType.MappedAddress))?.Address(
                answer.GUID
            );

    private void Found(IPEndPoint address, CandidateType type)
    {
        CheckHostAddress();
        link.Tell(() => link.OnCandidate(address, type, port.Address));
    }

    private void CheckHostAddress()
    {
        if (isHostKnown)
            return;
        isHostKnown = true;
        link.Tell(() => link.OnCandidate(port.Address, CandidateType.Host, null));
    }

    private void FinishGathering()
    {
        isGathering = false;
        CheckHostAddress();
        link.Tell(link.OnGathered);
    }

    private void Terminate()
    {
        port.Dispose();
        link.Tell(() => link.OnTerminatedProbe(this));
    }
}
