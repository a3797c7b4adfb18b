using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Vortan.Engine;

namespace Vortan.Backend.Relay;

/// <summary>
/// One UDP port of this machine. Routers let an answer in only from the address that was asked, and a machine often has several: each
/// address at which a message arrives gets a socket of its own, and the answers leave through it.
/// </summary>
internal sealed class RelayPort : IDisposable
{
    /// <summary>Leads back to a sender.</summary>
    public sealed record Way(Socket Socket, IPEndPoint To)
    {
        public void Send(byte[] bytes)
        {
            try
            {
                Socket.SendTo(bytes, To);
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException)
            { /* The receiver is gone. */
            }
        }
    }

    private const int MostBytes = 16 * 1024,
        MostAddresses = 32;

    private readonly Action<Way, byte[]> hear;
    private readonly Socket all;
    private readonly ConcurrentDictionary<IPAddress, Socket> own = new();
    private volatile bool isClosed;

    /// <param name="address"><see cref="IPAddress.IPv6Any"/> stands for all addresses of both kinds.</param>
    /// <param name="port">0 takes a free one.</param>
    public RelayPort(IPAddress address, int port, Action<Way, byte[]> hear)
    {
        this.hear = hear;
        if (address.Equals(IPAddress.IPv6Any) && !Socket.OSSupportsIPv6)
            address = IPAddress.Any;
        all = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            if (address.Equals(IPAddress.IPv6Any))
                all.DualMode = true;
            all.Bind(new IPEndPoint(address, port));
            // Only now: otherwise two programs could open the same port. Windows refuses this here, and doesn't need it.
            if (!OperatingSystem.IsWindows())
                Share(all);
        }
        catch
        {
            all.Dispose();
            throw;
        }
        Address = (IPEndPoint)all.LocalEndPoint!;
        _ = Listen(all);
    }

    public IPEndPoint Address { get; }

    /// <summary>To an address from which nothing has arrived yet.</summary>
    public Way To(IPEndPoint address) => new(all, address);

    public void Dispose()
    {
        isClosed = true;
        all.Dispose();
        foreach (var socket in own.Values)
            socket.Dispose();
    }

    private static void Share(Socket socket) => socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, true);

    private async Task Listen(Socket socket)
    {
        var buffer = new byte[MostBytes];
        var anybody = new IPEndPoint(socket.AddressFamily == AddressFamily.InterNetwork ? IPAddress.Any : IPAddress.IPv6Any, 0);
        while (true)
        {
            try
            {
                var received = await socket.ReceiveMessageFromAsync(buffer, anybody);
                var from = (IPEndPoint)received.RemoteEndPoint;
                if (from.Address.IsIPv4MappedToIPv6)
                    from = new IPEndPoint(from.Address.MapToIPv4(), from.Port);
                hear(
                    new Way(socket == all ? SocketAt(received.PacketInformation.Address) : socket, from),
                    buffer[..received.ReceivedBytes]
                );
            }
            catch (Exception error)
                when (error
                        is ObjectDisposedException
                            or SocketException
                            {
                                SocketErrorCode: SocketError.OperationAborted or SocketError.Interrupted or SocketError.NotSocket
                            }
                )
            {
                return;
            }
            catch (SocketException)
            { /* Too long for this server, or an earlier receiver is gone. */
            }
            catch (Exception error)
            {
                Log.Error("The relay stumbled over a message", error);
            }
        }
    }

    private Socket SocketAt(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        if (address.Equals(Address.Address))
            return all;
        if (own.TryGetValue(address, out var known))
            return known;
        // Some machines get new addresses each night. Those still in use come back with their next message.
        if (own.Count >= MostAddresses)
            foreach (var old in own.Keys)
                if (own.TryRemove(old, out var closed))
                    closed.Dispose();
        var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            Share(socket);
            socket.Bind(new IPEndPoint(address, Address.Port));
        }
        catch (SocketException)
        {
            // Sent to all machines of the network, for example.
            socket.Dispose();
            return all;
        }
        own[address] = socket;
        // Otherwise a message that arrives while the port is given back would keep it for ever.
        if (isClosed)
            socket.Dispose();
        _ = Listen(socket);
        return socket;
    }
}
