using Glyphset.Runtime.Actors;
using Glyphset.Runtime.IO;

namespace Glyphset.Runtime.ServerCommon;

/// <summary>Turns requests into frames and frames into answers, on a thread of its own. It lives as long as its connection.</summary>
public sealed class MessageHandler(ActorRef dispatcher, Decoder decoder) : Actor
{
    private readonly PacketReader _packetReader = new();
    private volatile bool _isConnected;

    public Tcp? Socket { get; set; }

    /// <summary>Whether the server was ever reached, TLS included.</summary>
    public bool IsConnected => _isConnected;

    public override Matched Receive(ActorRef? sender, object msg)
    {
        switch (msg)
        {
            case ByteString bytes:
                try
                {
                    foreach (var packet in _packetReader.Pickup(bytes))
                        Answer(packet);
                }
                catch (ProtocolException e)
                {
                    Logger.Error($"Connection closed: {e.Message}");
                    Socket?.Stop();
                }
                return Matched.Success;
            case Request request:
                Socket?.Tell(Self, Packet.Frame(request));
                return Matched.Success;
            case SocketMessage message:
                _isConnected |= message == SocketMessage.Connected;
                dispatcher.Tell(Self, message);
                if (message == SocketMessage.Closed)
                {
                    // The socket is closed: no more messages will arrive for these two.
                    dispatcher.Tell(Self, ActorControlMessage.PoisonPill);
                    Stop();
                }
                return Matched.Success;
            default:
                return Matched.Failure;
        }
    }

    /// <summary>An answer that cannot be read is lost, and the wait for it ends by its limit; the frames around it are sound.</summary>
    private void Answer(Packet packet)
    {
        try
        {
            if (packet.Unwrap() is { } body && decoder.DecodeResponse(new ByteStringReader(body)) is { } response)
                dispatcher.Tell(Self, response);
        }
        catch (IndexOutOfRangeException e)
        {
            Logger.Error(e.ToString());
        }
    }
}
