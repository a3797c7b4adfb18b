using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using Vortan.Peer.Stun;
using Attribute = Vortan.Peer.Stun.Attribute;
using Way = Vortan.Backend.Relay.RelayPort.Way;

namespace Vortan.Backend.Relay;

/// <summary>
/// Tells machines their public address, and passes messages between players who can't reach each other. Only players admitted by the
/// game server can use it, and only to reach each other.
/// </summary>
internal sealed class RelayServer : IAsyncDisposable
{
    public const string Realm = "orivane";

    private const int MostPlaces = 512,
        PlacesPerPlayer = 16,
        PlacesPerHome = 32,
        LinesPerPlayer = 64,
        MostLifetime = 600;
    private static readonly TimeSpan longestAdmission = TimeSpan.FromDays(1);

    private sealed record Admission(long Uid, string Password, long Since);

    private readonly IPAddress address;
    private readonly TimeProvider clock;
    private readonly int firstPort;
    private readonly RelayPort main,
        second;
    private readonly ConcurrentDictionary<string, Admission> admitted = new();
    private readonly ConcurrentDictionary<long, string> names = new();

    /// <summary>The addresses from which admitted players have signed, with the names they were given.</summary>
    private readonly ConcurrentDictionary<IPEndPoint, string> players = new();
    private readonly ConcurrentDictionary<IPEndPoint, Place> places = new();
    private readonly byte[] nonceKey = RandomNumberGenerator.GetBytes(32);

    /// <param name="address"><see cref="IPAddress.IPv6Any"/> stands for all addresses of both kinds.</param>
    /// <param name="firstPort">Of <see cref="ServerAddresses.Ports"/>: two for questions, and one for each place. 0 takes any free ones.</param>
    public RelayServer(IPAddress address, TimeProvider clock, int firstPort = 0)
    {
        (this.address, this.clock, this.firstPort) = (address, clock, firstPort);
        main = new RelayPort(address, firstPort, Answer);
        try
        {
            second = new RelayPort(address, firstPort == 0 ? 0 : firstPort + 1, AnswerAddress);
        }
        catch
        {
            main.Dispose();
            throw;
        }
    }

    public IPEndPoint Address => main.Address;
    public IPEndPoint SecondAddress => second.Address;

    /// <summary>Name and password for one search. They open nothing else, and end with the player's next search.</summary>
    public (string Username, string Password) Admit(long uid)
    {
        if (names.TryGetValue(uid, out var last))
            admitted.TryRemove(last, out _);
        foreach (var (old, admission) in admitted)
            if (clock.GetElapsedTime(admission.Since) > longestAdmission)
                admitted.TryRemove(old, out _);
        foreach (var (line, name) in players)
            if (!admitted.ContainsKey(name))
                players.TryRemove(line, out _);
        var username = Convert.ToHexString(RandomNumberGenerator.GetBytes(8));
        var password = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
        (names[uid], admitted[username]) = (username, new Admission(uid, password, clock.GetTimestamp()));
        return (username, password);
    }

    public ValueTask DisposeAsync()
    {
        main.Dispose();
        second.Dispose();
        foreach (var place in places.Values)
            place.Dispose();
        return ValueTask.CompletedTask;
    }

    private void AnswerAddress(Way from, byte[] bytes)
    {
        if (Message.Decode(bytes) is { Type: MessageType.BindingRequest, IsResponse: false } request)
            from.Send(AddressOf(request, from.To).ToBytes());
    }

    private static Message AddressOf(Message request, IPEndPoint from)
    {
        var answer = request.Answer();
        return answer
            .AddAttribute(Attribute.MappedAddress(from))
            .AddAttribute(Attribute.XorAddress(AttributeType.XorMappedAddress, from, answer.GUID));
    }

    private void Answer(Way from, byte[] bytes)
    {
        if (ChannelData.TryUnwrap(bytes, out var channel, out var content))
            PlaceOf(from)?.Forward(channel, content);
        else if (Message.Decode(bytes) is { IsResponse: false } request)
        {
            Message answer;
            // Each address of this machine has a loop of its own: one player could ask at two of them at once.
            lock (places)
                answer = request.Type == MessageType.BindingRequest ? AddressOf(request, from.To) : Serve(from, request, bytes);
            from.Send(answer.ToBytes());
        }
    }

    private Message Serve(Way from, Message request, byte[] bytes)
    {
        var username = request.GetAttribute(AttributeType.Username)?.Text;
        if (username == null || !admitted.TryGetValue(username, out var admission))
            return Challenge(from.To, request, ErrorType.Unauthorized);
        if (request.GetAttribute(AttributeType.Nonce)?.Text != NonceOf(from.To))
            return Challenge(from.To, request, ErrorType.StaleNonce);
        if (Message.DecodeMessageWithCheckingLongTermCredentials(bytes, admission.Password) == null)
            return Challenge(from.To, request, ErrorType.Unauthorized);
        if (request.Type == MessageType.Allocate)
            return Allocate(from, username, admission.Uid, request);

        if (PlaceOf(from) is not { } place || place.Username != username)
            return request.Refuse(ErrorType.AllocationMismatch);
        var lifetime = request.GetAttribute(AttributeType.Lifetime)?.Seconds ?? MostLifetime;
        var peer = request.GetAttribute(AttributeType.XorPeerAddress)?.Address(request.GUID);
        switch (request.Type)
        {
            case MessageType.Refresh when lifetime == 0:
                places.TryRemove(from.To, out _);
                place.Dispose();
                return request.Answer().AddAttribute(Attribute.Lifetime(0));
            case MessageType.Refresh:
                place.Refresh(Math.Clamp(lifetime, 1, MostLifetime));
                return request.Answer().AddAttribute(Attribute.Lifetime(Math.Clamp(lifetime, 1, MostLifetime)));
            // All are permitted, as the client repeats a refused request for ever. A place sends only to players.
            case MessageType.CreatePermission when peer != null:
                return request.Answer();
            case MessageType.ChannelBind
                when peer != null && request.GetAttribute(AttributeType.ChannelNumber) is { } number && place.Bind(number.Channel, peer):
                return request.Answer();
            default:
                return request.Refuse(ErrorType.BadRequest);
        }
    }

    private Message Allocate(Way from, string username, long uid, Message request)
    {
        if (players.Values.Count(name => name == username) < LinesPerPlayer)
            players[from.To] = username;
        // The port was used before, in another search or by another player.
        if (places.TryGetValue(from.To, out var last) && last.Username != username && places.TryRemove(from.To, out _))
            last.Dispose();
        if (PlaceOf(from) is not { } place)
        {
            foreach (var (owner, old) in places)
                if (old.IsOver && places.TryRemove(owner, out _))
                    old.Dispose();
            // Each search has a name of its own, and the places of earlier ones may still be open.
            var home = HomeNetwork.Of(from.To.Address);
            if (
                places.Count >= MostPlaces
                || places.Values.Count(other => other.Uid == uid) >= PlacesPerPlayer
                || !home.IsHere && places.Keys.Count(other => HomeNetwork.Of(other.Address) == home) >= PlacesPerHome
                || Open(from, username, uid) is not { } free
            )
                return request.Refuse(ErrorType.AllocationQuotaReached);
            places[from.To] = place = free;
        }
        var lifetime = Math.Clamp(request.GetAttribute(AttributeType.Lifetime)?.Seconds ?? MostLifetime, 1, MostLifetime);
        place.Refresh(lifetime);
        var answer = request.Answer();
        return answer
            .AddAttribute(Attribute.XorAddress(AttributeType.XorRelayedAddress, place.Address, answer.GUID))
            .AddAttribute(Attribute.Lifetime(lifetime))
            .AddAttribute(Attribute.XorAddress(AttributeType.XorMappedAddress, from.To, answer.GUID));
    }

    /// <summary>Null when all ports are lent.</summary>
    private Place? Open(Way owner, string username, long uid)
    {
        var used = places.Values.Select(static place => place.Address.Port).ToHashSet();
        foreach (
            var port in firstPort == 0
                ? [0]
                : Enumerable.Range(firstPort + 2, ServerAddresses.Ports - 2).Where(port => !used.Contains(port))
        )
            try
            {
                return new Place(this, owner, username, uid, port);
            }
            catch (SocketException)
            { /* Another program uses this port. */
            }
        return null;
    }

    private Place? PlaceOf(Way owner)
    {
        if (!places.TryGetValue(owner.To, out var place) || place.IsOver)
            return null;
        place.Owner = owner;
        return place;
    }

    private Message Challenge(IPEndPoint from, Message request, ErrorType error) =>
        request.Refuse(error).AddAttribute(Attribute.Realm(Realm)).AddAttribute(Attribute.Nonce(NonceOf(from)));

    /// <summary>Each address has its own. Only who receives there can send it back, so nobody can take another player's place.</summary>
    private string NonceOf(IPEndPoint from) => Convert.ToHexString(HMACSHA256.HashData(nonceKey, Encoding.UTF8.GetBytes($"{from}")));

    /// <summary>One player's address on this server. It only passes on what comes from the addresses that the player has named.</summary>
    private sealed class Place : IDisposable
    {
        private const int MostPeers = 32;

        private readonly RelayServer server;
        private readonly RelayPort port;
        private readonly ConcurrentDictionary<IPEndPoint, int> channels = new();
        private readonly ConcurrentDictionary<int, Way> peers = new();
        private long since;
        private TimeSpan lifetime;

        public Place(RelayServer server, Way owner, string username, long uid, int port)
        {
            (this.server, Owner, Username, Uid) = (server, owner, username, uid);
            since = server.clock.GetTimestamp();
            this.port = new RelayPort(server.address, port, Hear);
        }

        public Way Owner { get; set; }
        public string Username { get; }
        public long Uid { get; }

        /// <summary>Without the machine's own address, as players reach it at different ones. Zeros mean: where you have reached me.</summary>
        public IPEndPoint Address => new(IPAddress.Any, port.Address.Port);
        public bool IsOver => server.clock.GetElapsedTime(since) > lifetime;

        public void Refresh(int seconds)
        {
            since = server.clock.GetTimestamp();
            lifetime = TimeSpan.FromSeconds(seconds);
        }

        /// <summary>A channel and an address belong to each other for good.</summary>
        public bool Bind(int channel, IPEndPoint peer)
        {
            if (
                channel is < ChannelData.FirstChannel or > ChannelData.LastChannel
                || peers.Count >= MostPeers && !peers.ContainsKey(channel)
            )
                return false;
            return peers.GetOrAdd(channel, port.To(peer)).To.Equals(peer) && channels.GetOrAdd(peer, channel) == channel;
        }

        public void Forward(int channel, byte[] content)
        {
            if (!peers.TryGetValue(channel, out var peer))
                return;
            if (peer.To.Address.Equals(IPAddress.Any))
                server.places.Values.FirstOrDefault(place => place.Address.Equals(peer.To))?.Hear(Address, content);
            // A stranger could reach other devices in the home of the servers otherwise.
            else if (server.players.ContainsKey(peer.To))
                peer.Send(content);
        }

        private void Hear(Way from, byte[] content)
        {
            if (channels.TryGetValue(from.To, out var channel))
                peers[channel] = from;
            Hear(from.To, content);
        }

        private void Hear(IPEndPoint from, byte[] content)
        {
            if (channels.TryGetValue(from, out var channel))
                Owner.Send(ChannelData.Wrap(channel, content));
        }

        public void Dispose() => port.Dispose();
    }
}
