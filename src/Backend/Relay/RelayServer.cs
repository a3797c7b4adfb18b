using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Vortan.Engine;
using Vortan.Peer.Stun;
using Attribute = Vortan.Peer.Stun.Attribute;

namespace Vortan.Backend.Relay;

/// <summary>
/// Tells machines their public address, and passes messages between players who can't reach each other. Only players admitted by the
/// game server can use it.
/// </summary>
sealed class RelayServer : IAsyncDisposable
{
    public const string Realm = "orivane";

    /// <summary>Two for questions, and one for each place.</summary>
    public const int Ports = 90;

    const int MostBytes = 16 * 1024,
        MostPlaces = 512,
        PlacesPerPlayer = 16,
        MostLifetime = 600;
    static readonly TimeSpan longestAdmission = TimeSpan.FromHours(2);

    sealed record Admission(long Uid, string Password, long Since);

    readonly TimeProvider clock;
    readonly CancellationTokenSource end = new();
    readonly IPAddress address;
    readonly int firstPort;
    readonly Socket main,
        second;
    readonly Task[] loops;
    readonly ConcurrentDictionary<string, Admission> admitted = new();
    readonly ConcurrentDictionary<long, string> names = new();
    readonly ConcurrentDictionary<IPEndPoint, Place> places = new();
    readonly byte[] nonceKey = RandomNumberGenerator.GetBytes(32);

    /// <param name="address"><see cref="IPAddress.IPv6Any"/> stands for all addresses of both kinds.</param>
    /// <param name="firstPort">Of <see cref="Ports"/>. 0 takes any free ones.</param>
    public RelayServer(IPAddress address, TimeProvider clock, int firstPort = 0)
    {
        this.clock = clock;
        this.address = address.Equals(IPAddress.IPv6Any) && !Socket.OSSupportsIPv6 ? IPAddress.Any : address;
        this.firstPort = firstPort;
        main = Open(firstPort);
        try
        {
            second = Open(firstPort == 0 ? 0 : firstPort + 1);
        }
        catch
        {
            main.Dispose();
            throw;
        }
        loops = [Listen(main, Answer), Listen(second, AnswerAddress)];
    }

    public IPEndPoint Address => (IPEndPoint)main.LocalEndPoint!;
    public IPEndPoint SecondAddress => (IPEndPoint)second.LocalEndPoint!;

    /// <summary>Name and password for one search. They open nothing else, and end with the player's next search.</summary>
    public (string Username, string Password) Admit(long uid)
    {
        if (names.TryGetValue(uid, out var last))
            admitted.TryRemove(last, out _);
        foreach (var (old, admission) in admitted)
            if (clock.GetElapsedTime(admission.Since) > longestAdmission)
                admitted.TryRemove(old, out _);
        var username = Convert.ToHexString(RandomNumberGenerator.GetBytes(8));
        var password = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        (names[uid], admitted[username]) = (username, new Admission(uid, password, clock.GetTimestamp()));
        return (username, password);
    }

    public async ValueTask DisposeAsync()
    {
        await end.CancelAsync();
        foreach (var place in places.Values)
            place.Dispose();
        main.Dispose();
        second.Dispose();
        await Task.WhenAll(loops);
    }

    Socket Open(int port)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        try
        {
            if (address.Equals(IPAddress.IPv6Any))
                socket.DualMode = true;
            socket.Bind(new IPEndPoint(address, port));
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>Null when all ports are lent.</summary>
    Socket? OpenPlace()
    {
        if (firstPort == 0)
            return Open(0);
        var used = places.Values.Select(static place => place.Address.Port).ToHashSet();
        foreach (var port in Enumerable.Range(firstPort + 2, Ports - 2).Where(port => !used.Contains(port)))
            try
            {
                return Open(port);
            }
            catch (SocketException)
            { /* Another program uses it. */
            }
        return null;
    }

    async Task Listen(Socket socket, Action<IPEndPoint, byte[]> hear)
    {
        var buffer = new byte[MostBytes];
        while (!end.IsCancellationRequested)
        {
            try
            {
                var received = await socket.ReceiveFromAsync(buffer, new IPEndPoint(IPAddress.Any, 0), end.Token);
                hear((IPEndPoint)received.RemoteEndPoint, buffer[..received.ReceivedBytes]);
            }
            catch (Exception) when (end.IsCancellationRequested)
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

    static void Send(Socket socket, IPEndPoint to, byte[] bytes)
    {
        try
        {
            socket.SendTo(bytes, to);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        { /* The receiver is gone. */
        }
    }

    void AnswerAddress(IPEndPoint from, byte[] bytes)
    {
        if (Message.Decode(bytes) is { Type: MessageType.BindingRequest, IsResponse: false } request)
            Send(second, from, AddressOf(request, from).ToBytes());
    }

    static Message AddressOf(Message request, IPEndPoint from)
    {
        var answer = request.Answer();
        return answer
            .AddAttribute(Attribute.MappedAddress(from))
            .AddAttribute(Attribute.XorAddress(AttributeType.XorMappedAddress, from, answer.GUID));
    }

    void Answer(IPEndPoint from, byte[] bytes)
    {
        if (ChannelData.TryUnwrap(bytes, out var channel, out var content))
            PlaceOf(from)?.Forward(channel, content);
        else if (Message.Decode(bytes) is { IsResponse: false } request)
        {
            var answer = request.Type == MessageType.BindingRequest ? AddressOf(request, from) : Serve(from, request, bytes);
            Send(main, from, answer.ToBytes());
        }
    }

    Message Serve(IPEndPoint from, Message request, byte[] bytes)
    {
        var username = request.GetAttribute(AttributeType.Username)?.Text;
        if (username == null || !admitted.TryGetValue(username, out var admission))
            return Challenge(from, request, ErrorType.Unauthorized);
        if (request.GetAttribute(AttributeType.Nonce)?.Text != NonceOf(from))
            return Challenge(from, request, ErrorType.StaleNonce);
        if (Message.DecodeMessageWithCheckingLongTermCredentials(bytes, admission.Password) == null)
            return Challenge(from, request, ErrorType.Unauthorized);
        if (request.Type == MessageType.Allocate)
            return Allocate(from, username, admission.Uid, request);

        if (PlaceOf(from) is not { } place || place.Username != username)
            return request.Refuse(ErrorType.AllocationMismatch);
        var lifetime = request.GetAttribute(AttributeType.Lifetime)?.Seconds ?? MostLifetime;
        var peer = request.GetAttribute(AttributeType.XorPeerAddress)?.Address(request.GUID);
        switch (request.Type)
        {
            case MessageType.Refresh when lifetime == 0:
                places.TryRemove(from, out _);
                place.Dispose();
                return request.Answer().AddAttribute(Attribute.Lifetime(0));
            case MessageType.Refresh:
                place.Refresh(Math.Clamp(lifetime, 1, MostLifetime));
                return request.Answer().AddAttribute(Attribute.Lifetime(Math.Clamp(lifetime, 1, MostLifetime)));
            case MessageType.CreatePermission when peer != null && place.Permit(peer):
                return request.Answer();
            case MessageType.ChannelBind
                when peer != null && request.GetAttribute(AttributeType.ChannelNumber) is { } number && place.Bind(number.Channel, peer):
                return request.Answer();
            default:
                return request.Refuse(ErrorType.BadRequest);
        }
    }

    Message Allocate(IPEndPoint from, string username, long uid, Message request)
    {
        // The port was used before, in another search or by another player.
        if (places.TryGetValue(from, out var last) && last.Username != username && places.TryRemove(from, out _))
            last.Dispose();
        if (PlaceOf(from) is not { } place)
        {
            foreach (var (owner, old) in places)
                if (old.IsOver && places.TryRemove(owner, out _))
                    old.Dispose();
            // Each search has a name of its own, and the places of earlier ones may still be open.
            if (
                places.Count >= MostPlaces
                || places.Values.Count(other => other.Uid == uid) >= PlacesPerPlayer
                || OpenPlace() is not { } socket
            )
                return request.Refuse(ErrorType.AllocationQuotaReached);
            place = new Place(this, from, username, uid, socket);
            places[from] = place;
        }
        var lifetime = Math.Clamp(request.GetAttribute(AttributeType.Lifetime)?.Seconds ?? MostLifetime, 1, MostLifetime);
        place.Refresh(lifetime);
        var answer = request.Answer();
        return answer
            .AddAttribute(Attribute.XorAddress(AttributeType.XorRelayedAddress, place.Address, answer.GUID))
            .AddAttribute(Attribute.Lifetime(lifetime))
            .AddAttribute(Attribute.XorAddress(AttributeType.XorMappedAddress, from, answer.GUID));
    }

    Place? PlaceOf(IPEndPoint owner) => places.TryGetValue(owner, out var place) && !place.IsOver ? place : null;

    Message Challenge(IPEndPoint from, Message request, ErrorType error) =>
        request.Refuse(error).AddAttribute(Attribute.Realm(Realm)).AddAttribute(Attribute.Nonce(NonceOf(from)));

    /// <summary>Each address has its own. Only who receives there can send it back, so nobody can take another player's place.</summary>
    string NonceOf(IPEndPoint from) => Convert.ToHexString(HMACSHA256.HashData(nonceKey, Encoding.UTF8.GetBytes($"{from}")));

    /// <summary>One player's address on this server. It only accepts senders the player has named.</summary>
    sealed class Place : IDisposable
    {
        const int MostPeers = 32;

        readonly RelayServer server;
        readonly IPEndPoint owner;
        readonly Socket socket;
        readonly ConcurrentDictionary<IPEndPoint, int> channels = new();
        readonly ConcurrentDictionary<int, IPEndPoint> peers = new();
        readonly ConcurrentDictionary<IPAddress, bool> permitted = new();
        long since;
        TimeSpan lifetime;

        public Place(RelayServer server, IPEndPoint owner, string username, long uid, Socket socket)
        {
            (this.server, this.owner, this.socket) = (server, owner, socket);
            (Username, Uid) = (username, uid);
            Address = (IPEndPoint)socket.LocalEndPoint!;
            since = server.clock.GetTimestamp();
            _ = Listen();
        }

        public string Username { get; }
        public long Uid { get; }
        public IPEndPoint Address { get; }
        public bool IsOver => server.clock.GetElapsedTime(since) > lifetime;

        public void Refresh(int seconds)
        {
            since = server.clock.GetTimestamp();
            lifetime = TimeSpan.FromSeconds(seconds);
        }

        public bool Permit(IPEndPoint peer) => permitted.Count < MostPeers && (permitted[peer.Address] = true);

        /// <summary>A channel and an address belong to each other for good.</summary>
        public bool Bind(int channel, IPEndPoint peer)
        {
            if (channel is < ChannelData.FirstChannel or > ChannelData.LastChannel || peers.Count >= MostPeers)
                return false;
            return peers.GetOrAdd(channel, peer).Equals(peer) && channels.GetOrAdd(peer, channel) == channel && Permit(peer);
        }

        public void Forward(int channel, byte[] content)
        {
            if (peers.TryGetValue(channel, out var peer))
                Send(socket, peer, content);
        }

        async Task Listen()
        {
            var buffer = new byte[MostBytes];
            while (true)
            {
                try
                {
                    var received = await socket.ReceiveFromAsync(buffer, new IPEndPoint(IPAddress.Any, 0), server.end.Token);
                    var from = (IPEndPoint)received.RemoteEndPoint;
                    if (permitted.ContainsKey(from.Address) && channels.TryGetValue(from, out var channel))
                        Send(server.main, owner, ChannelData.Wrap(channel, buffer.AsSpan(0, received.ReceivedBytes)));
                }
                catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException)
                {
                    return;
                }
                catch (SocketException error)
                    when (error.SocketErrorCode is SocketError.OperationAborted or SocketError.Interrupted or SocketError.NotSocket)
                {
                    return;
                }
                catch (SocketException)
                { /* Too long, or an earlier receiver is gone. */
                }
            }
        }

        public void Dispose() => socket.Dispose();
    }
}
