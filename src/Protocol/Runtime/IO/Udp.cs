using System.Net;
using System.Net.Sockets;
using Glyphset.Runtime.Actors;

namespace Glyphset.Runtime.IO;

/// <summary>Bytes with the address that they come from or go to.</summary>
public sealed record Datagram(IPEndPoint EndPoint, ByteString Bytes);

/// <summary>Sends and receives datagrams. Peers that cannot be reached are nothing unusual here and end nothing.</summary>
public sealed class Udp(ActorRef handler) : SocketActor(handler)
{
    private IPEndPoint? _endPoint;
    private volatile bool _isDeaf;

    /// <summary>How many ports in a row are tried when a local address is given.</summary>
    public int BindTryingRange { get; set; } = 1000;
    public byte Ttl { get; set; } = 32;

    /// <summary>Binds to the address, or to one of the ports after it; to any free port when there is none.</summary>
    public void Begin(IPEndPoint? endPoint = null)
    {
        try
        {
            Socket = Open(SocketType.Dgram, ProtocolType.Udp);
            if (!UseV6)
                Socket.Ttl = Ttl;
            _endPoint = Bind(Socket, endPoint);
            _ = Receive(Socket);
        }
        catch (SocketException e)
        {
            Fail(e);
        }
    }

    private IPEndPoint? Bind(Socket socket, IPEndPoint? wanted)
    {
        if (wanted == null)
        {
            socket.Bind(new IPEndPoint(UseV6 ? IPAddress.IPv6Any : IPAddress.Any, 0));
            return null;
        }
        for (var tries = 1; ; tries++)
            try
            {
                socket.Bind(wanted);
                return wanted;
            }
            catch (SocketException) when (tries < BindTryingRange && wanted.Port < IPEndPoint.MaxPort)
            {
                wanted = new IPEndPoint(wanted.Address, wanted.Port + 1);
            }
    }

    private async Task Receive(Socket socket)
    {
        var buffer = new byte[BUFFER_SIZE];
        var anyone = new IPEndPoint(UseV6 ? IPAddress.IPv6Any : IPAddress.Any, 0);
        try
        {
            while (!IsTerminated && !_isDeaf)
                try
                {
                    var received = await socket.ReceiveFromAsync(buffer, anyone).ConfigureAwait(false);
                    if (received.ReceivedBytes > 0 && !IsTerminated && !_isDeaf)
                        Next.Tell(
                            this,
                            new Datagram((IPEndPoint)received.RemoteEndPoint, new ByteString(buffer[..received.ReceivedBytes]))
                        );
                }
                catch (SocketException e) when (e.SocketErrorCode is SocketError.ConnectionReset or SocketError.ConnectionRefused)
                {
                    // Tells that an earlier datagram found no listener; others may still come in.
                }
        }
        catch (Exception e)
        {
            Fail(e);
        }
    }

    public override void Tell(ActorRef? sender, object message)
    {
        switch (message)
        {
            case ByteString bytes when _endPoint != null:
                Send(_endPoint, bytes);
                break;
            case Datagram datagram:
                Send(datagram.EndPoint, datagram.Bytes);
                break;
            case IPEndPoint endPoint:
                _endPoint = endPoint;
                break;
            case ControlMessage control when control == ActorControlMessage.PoisonPill:
                _isDeaf = true;
                break;
        }
    }

    private void Send(IPEndPoint endPoint, ByteString bytes)
    {
        if (bytes.Length == 0 || IsTerminated)
            return;
        try
        {
            Socket?.SendTo(bytes.ToArray()!, endPoint);
        }
        catch (SocketException e)
            when (e.SocketErrorCode
                    is SocketError.HostUnreachable
                        or SocketError.NetworkUnreachable
                        or SocketError.ConnectionRefused
                        or SocketError.ConnectionReset
            ) { }
        catch (ObjectDisposedException)
        { /* Stopped meanwhile. */
        }
    }
}
