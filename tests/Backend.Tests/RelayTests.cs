/*
 * Runs a relay on this machine's own addresses and speaks to it over UDP, as players' machines do.
 * Line plays one such machine: it is admitted by the relay, learns realm and nonce from a first
 * refusal, and then signs its requests to rent a place, refresh it and bind channels to peers. The
 * tests vary the lines, players, addresses and times, and read the error codes, addresses and
 * bytes that come back. Each test makes its own relay, so no admissions or places carry over.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Vortan.Backend;
using Vortan.Backend.Relay;
using Vortan.Peer.Stun;

namespace Vortan.Tests;

/// <summary>What players' machines and strangers get from the relay.</summary>
public sealed class RelayTests
{
    /// <summary>One port of a player's machine, with what it was admitted by.</summary>
    private sealed class Line(RelayServer relay, long uid, IPAddress? server = null) : IDisposable
    {
        private readonly IPAddress server = server ?? IPAddress.Loopback;
        private readonly UdpClient port = new(
            new IPEndPoint(server?.AddressFamily == AddressFamily.InterNetworkV6 ? server : IPAddress.Loopback, 0)
        );
        private (string Name, string Password) admission = relay.Admit(uid);
        /// <summary>
        /// Null until a refusal has told realm and nonce. Search sets it back, since a new name and
        /// password need a new signature.
        /// </summary>
        private Credentials? credentials;

        /// <summary>The same port is used for another search.</summary>
        public void Search(long player) => (admission, credentials) = (relay.Admit(player), null);

        public IPEndPoint Address => (IPEndPoint)port.Client.LocalEndPoint!;

        /// <summary>Asks without a signature first, as players' machines do: the refusal tells with what to sign.</summary>
        public async Task<Message> Ask(Func<Credentials?, Message> request)
        {
            // The request comes as a function because it is built twice, once bare to be refused
            // and once with credentials. Later calls skip the first round.
            if (credentials == null)
            {
                var refusal = await Answer(request(null));
                credentials = new(
                    admission.Name,
                    admission.Password,
                    refusal.GetAttribute(AttributeType.Realm)!,
                    refusal.GetAttribute(AttributeType.Nonce)!
                );
            }
            return await Answer(request(credentials));
        }

        /// <summary>
        /// Takes the next datagram for the answer, so nothing else may be on its way to this port.
        /// </summary>
        private async Task<Message> Answer(Message request)
        {
            await Send(request.ToBytes());
            var answer = await Receive();
            Assert.Equal(server, answer.RemoteEndPoint.Address);
            return Message.Decode(answer.Buffer)!;
        }

        /// <param name="place">The relay's own port if 0.</param>
        public async Task Send(byte[] bytes, int place = 0) =>
            await port.SendAsync(bytes, new IPEndPoint(server, place == 0 ? relay.Address.Port : place));

        public async Task<UdpReceiveResult> Receive() => await port.ReceiveAsync();

        public async Task<IPEndPoint> Rent()
        {
            var answer = await Ask(static credentials => Message.AllocateMessage(credentials, 180));
            // The address travels XORed, for IPv6 with the message's id too, so the answer's own
            // GUID is needed to read it.
            return answer.GetAttribute(AttributeType.XorRelayedAddress)!.Address(answer.GUID);
        }

        public async Task Bind(int channel, IPEndPoint peer)
        {
            // The permission lets the peer's datagrams in, and the channel number then stands for
            // the peer's address in both directions.
            Assert.Equal(0, ErrorOf(await Ask(credentials => Message.CreatePermissionMessage(credentials, peer))));
            Assert.Equal(0, ErrorOf(await Ask(credentials => Message.ChannelBindMessage(credentials, peer, channel))));
        }

        public void Dispose() => port.Dispose();
    }

    /// <summary>
    /// An answer without this attribute is a success, so 0 means that the request was granted.
    /// </summary>
    private static int ErrorOf(Message answer) => answer.GetAttribute(AttributeType.ErrorCode)?.Error ?? 0;

    private static Message Allocate(Credentials? credentials) => Message.AllocateMessage(credentials, 180);

    /// <summary>Each search brings a new name for the relay.</summary>
    [Fact]
    public async Task OnePlayerCannotTakeAllPlaces()
    {
        // Has to match the relay's limit for one player: 16 searches pass and the 17th is refused.
        const int Most = 16;
        await using var relay = new RelayServer(IPAddress.Loopback, TimeProvider.System);
        // Open to the end: a port that is used again gives up its old place.
        var lines = new List<Line>();
        async Task<int> Rent(long uid)
        {
            lines.Add(new Line(relay, uid));
            return ErrorOf(await lines[^1].Ask(Allocate));
        }
        for (var search = 0; search < Most; search++)
            Assert.Equal(0, await Rent(1));
        // The tuple asks in order: player 1 once more, then player 2, who still gets a place
        // because the limit counts each player separately.
        Assert.Equal(((int)ErrorType.AllocationQuotaReached, 0), (await Rent(1), await Rent(2)));
        lines.ForEach(static line => line.Dispose());
    }

    /// <summary>Otherwise the relay would refuse all that follows.</summary>
    [Fact]
    public async Task APortThatIsUsedAgainGetsANewPlace()
    {
        await using var relay = new RelayServer(IPAddress.Loopback, TimeProvider.System);
        using var line = new Line(relay, 1);
        foreach (var player in new[] { 1, 1, 2 })
        {
            line.Search(player);
            Assert.Equal(0, ErrorOf(await line.Ask(Allocate)));
            // The refresh is signed with the new name, so it shows that the place belongs to this
            // search and not to the one before.
            Assert.Equal(0, ErrorOf(await line.Ask(static credentials => Message.RefreshMessage(credentials, 180))));
        }
    }

    /// <summary>The second place would keep its port for ever.</summary>
    [Fact]
    public async Task APortThatAsksAtTwoAddressesAtOnceGetsOnePlace()
    {
        await using var relay = new RelayServer(IPAddress.IPv6Any, TimeProvider.System);
        using var port = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        // Both addresses get the same bytes, and the answers may come in either order.
        async Task<Message[]> AskBoth(Credentials? credentials)
        {
            var request = Allocate(credentials).ToBytes();
            foreach (var server in new[] { "127.0.0.1", "127.0.0.2" })
                await port.SendAsync(request, new IPEndPoint(IPAddress.Parse(server), relay.Address.Port));
            return [Message.Decode((await port.ReceiveAsync()).Buffer)!, Message.Decode((await port.ReceiveAsync()).Buffer)!];
        }
        // The two requests race in the relay, and a single try could miss the moment when they
        // overlap.
        for (var search = 0; search < 50; search++)
        {
            var (name, password) = relay.Admit(1);
            // Either refusal will do: the next two requests are both signed with its realm and
            // nonce.
            var refusal = (await AskBoth(null))[0];
            var answers = await AskBoth(
                new(name, password, refusal.GetAttribute(AttributeType.Realm)!, refusal.GetAttribute(AttributeType.Nonce)!)
            );
            Assert.Single(answers.Select(answer => answer.GetAttribute(AttributeType.XorRelayedAddress)!.Address(answer.GUID)).Distinct());
        }
    }

    [Fact]
    public async Task EachPlayerIsAdmittedOnce()
    {
        await using var relay = new RelayServer(IPAddress.Loopback, TimeProvider.System);
        using var first = new Line(relay, 1);
        using var other = new Line(relay, 2);
        // Admitting player 1 again here ends the first line's admission before it has asked for
        // anything, while player 2 keeps his.
        using var last = new Line(relay, 1);
        Assert.Equal(
            ((int)ErrorType.Unauthorized, 0, 0),
            (ErrorOf(await first.Ask(Allocate)), ErrorOf(await other.Ask(Allocate)), ErrorOf(await last.Ask(Allocate)))
        );
    }

    /// <summary>Their fight would break off as soon as another player searches.</summary>
    [Fact]
    public async Task FriendsKeepTheirLineForAnEvening()
    {
        // The clock moves 500 seconds at a time and each refresh asks for 501, so the place is
        // renewed one second before it would end.
        const int Portion = 500;
        var timer = new HandSetTimer();
        await using var relay = new RelayServer(IPAddress.Loopback, timer);
        using var line = new Line(relay, 1);
        await line.Rent();
        for (; timer.Time < TimeSpan.FromHours(6); timer.Time += TimeSpan.FromSeconds(Portion))
        {
            relay.Admit(2);
            Assert.Equal(0, ErrorOf(await line.Ask(static credentials => Message.RefreshMessage(credentials, Portion + 1))));
        }
    }

    /// <summary>A router lets no other answer in.</summary>
    [Theory, InlineData("127.0.0.1"), InlineData("127.0.0.2"), InlineData("::1")]
    public async Task AnswersComeFromTheAddressThatWasAsked(string address)
    {
        var own = IPGlobalProperties.GetIPGlobalProperties().GetUnicastAddresses().ToArray();
        var server = IPAddress.Parse(address);
        // The IPv4 cases are never skipped; only ::1 has to be among the machine's addresses.
        Assert.SkipUnless(
            server.AddressFamily == AddressFamily.InterNetwork || Array.Exists(own, one => one.Address.Equals(server)),
            "This machine has no IPv6."
        );
        await using var relay = new RelayServer(IPAddress.IPv6Any, TimeProvider.System);
        using var line = new Line(relay, 1, server);
        // The first answer opens a socket for this address, and the others use it.
        var place = await line.Rent();
        using var friend = new Line(relay, 2, server);
        // The friend's place itself isn't used. Renting makes his port known to the relay as a
        // player's.
        await friend.Rent();
        await line.Bind(ChannelData.FirstChannel, friend.Address);
        await friend.Send([1], place.Port);
        // Towards the line the relay adds the channel header. The other way it takes the header
        // off, and the datagram has to leave from the rented port at the address that was asked.
        Assert.Equal(ChannelData.Wrap(ChannelData.FirstChannel, [1]), (await line.Receive()).Buffer);
        await line.Send(ChannelData.Wrap(ChannelData.FirstChannel, [2]));
        Assert.Equal(new IPEndPoint(server, place.Port), (await friend.Receive()).RemoteEndPoint);
    }

    /// <summary>Other devices in the home of the servers would trust what comes from them.</summary>
    [Fact]
    public async Task ThePlacesSendOnlyToPlayersAndToEachOther()
    {
        await using var relay = new RelayServer(IPAddress.Loopback, TimeProvider.System);
        using var line = new Line(relay, 1);
        using var friend = new Line(relay, 2);
        using var device = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var (own, other) = (await line.Rent(), await friend.Rent());
        // The index sets both channel and payload: 0 is the device, 1 the friend's own port, 2 the
        // friend's place.
        IPEndPoint[] targets = [(IPEndPoint)device.Client.LocalEndPoint!, friend.Address, other];
        // Lets what own sends to the friend's place through to him, as data on his first channel.
        await friend.Bind(ChannelData.FirstChannel, own);
        foreach (var (i, target) in targets.Index())
        {
            // Bind asserts success for the device too: the relay grants the channel but must pass
            // nothing on.
            await line.Bind(ChannelData.FirstChannel + i, target);
            await line.Send(ChannelData.Wrap(ChannelData.FirstChannel + i, [(byte)i]));
        }
        Assert.Equal([1], (await friend.Receive()).Buffer);
        Assert.Equal(ChannelData.Wrap(ChannelData.FirstChannel, [2]), (await friend.Receive()).Buffer);
        // Checked last: the device's byte was sent first, so once the other two have arrived it
        // should have come as well.
        Assert.Equal(0, device.Available);
    }

    [Fact]
    public async Task FixedPortsAreLentAndTakenBack()
    {
        var first = FreeRange();
        await using var relay = new RelayServer(IPAddress.Loopback, TimeProvider.System, first);
        // The relay takes its ports when it is made, so a second one on the same range fails at
        // once.
        Assert.Throws<SocketException>(() => new RelayServer(IPAddress.Loopback, TimeProvider.System, first));
        using var line = new Line(relay, 1);
        // Places lie from first + 2 to the end of the range, which makes Ports - 2 of them. With
        // Ports searches at least two must get a port that was lent before.
        for (var search = 0; search < ServerAddresses.Ports; search++)
        {
            line.Search(1);
            Assert.InRange((await line.Rent()).Port, first + 2, first + ServerAddresses.Ports - 1);
        }

        // Only the last two digits of a free port count: 49837 gives 20000 + 37 × 100 = 23700. The
        // starts run from 20000 to 29900.
        static int FreeRange()
        {
            using var any = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
            // Below those that the system gives to others.
            return 20_000 + ((IPEndPoint)any.Client.LocalEndPoint!).Port % 100 * 100;
        }
    }
}
