using System.Net;
using System.Net.Sockets;
using Glyphset.Runtime.Actors;

namespace Glyphset.Runtime.IO;

/// <summary>The stream to a server. It connects once; every connection gets a new one. The owner stops an attempt that takes too long.</summary>
public sealed class Tcp(ActorRef handler) : SocketActor(handler)
{
    /// <summary>How long an address may take before the next one is tried beside it.</summary>
    private static readonly TimeSpan _headStart = TimeSpan.FromSeconds(1);

    private readonly CancellationTokenSource _stop = new();
    private (IPAddress Here, IPEndPoint[] There)? _ends;

    public bool NoDelay { get; set; } = true;

    /// <summary>
    /// This machine has joined another network: it reaches the server again, but no longer has the address at which this connection ends.
    /// </summary>
    public bool IsLeftBehind => _ends is var (here, there) && HasMoved(here, there);

    /// <param name="here">This machine's end of a connection.</param>
    /// <param name="there">All addresses of the server: a phone's network may lead to its IPv6 address only, a WLAN to the other one.</param>
    public static bool HasMoved(IPAddress here, IEnumerable<IPEndPoint> there)
    {
        return !Works(here.AddressFamily, socket => socket.Bind(new IPEndPoint(here, 0)))
            && there.Any(server => Works(server.AddressFamily, socket => socket.Connect(server)));

        // No packet is sent: the system only says whether it has the address, or the way.
        static bool Works(AddressFamily family, Action<Socket> use)
        {
            try
            {
                using var socket = new Socket(family, SocketType.Dgram, ProtocolType.Udp);
                use(socket);
                return true;
            }
            catch (SocketException)
            {
                return false;
            }
        }
    }

    /// <summary>
    /// Connects to the first address of a host that answers, as many a name also has one that leads nowhere. IPv4 begins: over it, players
    /// find more ways to each other.
    /// </summary>
    public static async Task<Socket> Reach(IEnumerable<IPAddress> addresses, int port, CancellationToken stop = default)
    {
        using var decided = CancellationTokenSource.CreateLinkedTokenSource(stop);
        var attempts = new List<Task<Socket>>();
        foreach (var address in addresses.OrderBy(static address => address.AddressFamily))
            attempts.Add(Connect(new IPEndPoint(address, port), attempts.LastOrDefault(), decided.Token));
        Socket? first = null;
        await foreach (var attempt in Task.WhenEach(attempts).ConfigureAwait(false))
            if (attempt.IsCompletedSuccessfully && first == null)
            {
                first = attempt.Result;
                await decided.CancelAsync().ConfigureAwait(false);
            }
            else if (attempt.IsCompletedSuccessfully)
                attempt.Result.Dispose();
        return first ?? await attempts[0].ConfigureAwait(false);
    }

    /// <param name="before">The attempt with the address before: this one begins when it fails, or takes long.</param>
    private static async Task<Socket> Connect(IPEndPoint address, Task<Socket>? before, CancellationToken stop)
    {
        if (before != null)
            await Task.WhenAny(before, Task.Delay(_headStart, stop)).ConfigureAwait(false);
        if (before is { IsCompletedSuccessfully: true })
            throw new OperationCanceledException("Not needed.");
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(address, stop).ConfigureAwait(false);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    public void Start(string host, int port) => _ = Run(host, port);

    private async Task Run(string host, int port)
    {
        try
        {
            var addresses = await Dns.GetHostAddressesAsync(host, _stop.Token).ConfigureAwait(false);
            var socket = Socket = await Reach(addresses, port, _stop.Token).ConfigureAwait(false);
            // Stopped at this very moment, when there was no socket to close yet.
            if (IsTerminated)
                socket.Dispose();
            UseV6 = socket.AddressFamily == AddressFamily.InterNetworkV6;
            socket.NoDelay = NoDelay;
            socket.SendTimeout = (int)Patience.TotalMilliseconds;
            _ends = (((IPEndPoint)socket.LocalEndPoint!).Address, [.. addresses.Select(address => new IPEndPoint(address, port))]);
            Logger.Info($"TCP connection to {socket.RemoteEndPoint} success");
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

    private void SendAll(ReadOnlySpan<byte> bytes)
    {
        while (!bytes.IsEmpty && Socket is { } socket)
            bytes = bytes[socket.Send(bytes)..];
    }

    protected override void Close()
    {
        _stop.Cancel();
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
