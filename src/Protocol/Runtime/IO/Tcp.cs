using System.Net;
using System.Net.Sockets;
using Glyphset.Runtime.Actors;

namespace Glyphset.Runtime.IO;

/// <summary>The stream to a server. It connects once; every connection gets a new one. The owner stops an attempt that takes too long.</summary>
public sealed class Tcp(ActorRef handler) : SocketActor(handler)
{
    public bool NoDelay { get; set; } = true;

    public void Start(string host, int port) =>
        Start(new DnsEndPoint(host, port, UseV6 ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork));

    public void Start(EndPoint endPoint) => _ = Run(endPoint);

    async Task Run(EndPoint endPoint)
    {
        try
        {
            var socket = Socket = Open(SocketType.Stream, ProtocolType.Tcp);
            socket.NoDelay = NoDelay;
            socket.SendTimeout = (int)Patience.TotalMilliseconds;
            await socket.ConnectAsync(endPoint).ConfigureAwait(false);
            Logger.Info($"TCP connection to {endPoint} success");
            Next.Tell(this, SocketMessage.Connected);

            var buffer = new byte[BUFFER_SIZE];
            while (!IsTerminated)
            {
                var count = await socket.ReceiveAsync(buffer).ConfigureAwait(false);
                if (IsTerminated)
                    return;
                if (count == 0)
                {
                    Logger.Info("Socket was closed...");
                    Stop();
                    return;
                }
                Next.Tell(this, new ByteString(buffer[..count]));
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
            case ByteString bytes when Delegate != null && sender != null && sender != Delegate:
                Delegate.Tell(this, new ForwardedBytes(bytes));
                break;
            case ByteString { Length: > 0 } bytes:
                try
                {
                    SendAll(bytes.ToArray());
                }
                catch (Exception e) when (e is SocketException or ObjectDisposedException)
                {
                    Fail(e);
                }
                break;
            case SocketMessage.IsConnected:
                sender?.Tell(this, SocketMessage.Connected);
                break;
        }
    }

    void SendAll(ReadOnlySpan<byte> bytes)
    {
        while (!bytes.IsEmpty && Socket is { } socket)
            bytes = bytes[socket.Send(bytes)..];
    }

    protected override void Close()
    {
        try
        {
            Socket?.Shutdown(SocketShutdown.Both);
        }
        catch (SocketException)
        { /* The other side was faster. */
        }
        base.Close();
        Next.Tell(this, SocketMessage.Disconnected);
    }
}
