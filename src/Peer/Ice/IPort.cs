using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Vortan.Peer.Ice;

/// <summary>Sends and receives datagrams at one address of this machine.</summary>
public interface IPort : IDisposable
{
    IPEndPoint Address { get; }
    void Send(IPEndPoint to, byte[] bytes);
    bool TryReceive(out IPEndPoint from, out byte[] bytes);
}

/// <summary>A socket that collects what arrives until it is read.</summary>
public sealed class UdpPort : IPort
{
    // A sender who floods this machine loses their own messages.
    private const int MostWaiting = 4096,
        LargestDatagram = 65507;

    private readonly Socket socket;
    private readonly ConcurrentQueue<(IPEndPoint From, byte[] Bytes)> arrived = new();
    private readonly CancellationTokenSource end = new();

    public UdpPort(IPEndPoint address)
    {
        socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            socket.Bind(address);
            Address = (IPEndPoint)socket.LocalEndPoint!;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
        _ = Listen();
    }

    public IPEndPoint Address { get; }

    /// <summary>Lost datagrams are everyday; one that cannot even leave is lost, too.</summary>
    public void Send(IPEndPoint to, byte[] bytes)
    {
        try
        {
            socket.SendTo(bytes, to);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { }
    }

    public bool TryReceive(out IPEndPoint from, out byte[] bytes)
    {
        var isThere = arrived.TryDequeue(out var datagram);
        from = datagram.From;
        bytes = datagram.Bytes;
        return isThere;
    }

    private async Task Listen()
    {
        var buffer = new byte[LargestDatagram];
        var anybody = new IPEndPoint(Address.AddressFamily == AddressFamily.InterNetwork ? IPAddress.Any : IPAddress.IPv6Any, 0);
        while (!end.IsCancellationRequested)
        {
            try
            {
                var received = await socket.ReceiveFromAsync(buffer, anybody, end.Token).ConfigureAwait(false);
                if (arrived.Count < MostWaiting)
                    arrived.Enqueue(((IPEndPoint)received.RemoteEndPoint, buffer[..received.ReceivedBytes]));
            }
            catch (SocketException) when (!end.IsCancellationRequested)
            { /* Some systems report here that an earlier receiver is gone. */
            }
            catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException or SocketException)
            {
                return;
            }
        }
    }

    public void Dispose()
    {
        end.Cancel();
        socket.Dispose();
    }
}
