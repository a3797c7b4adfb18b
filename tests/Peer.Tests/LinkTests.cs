/*
 * Connects two IceLink objects over loopback with a RelayServer beside them, and checks which way
 * they choose, that data crosses whole, and that a vanished peer or a wrong password has its
 * effect. Pair hands each link's name, password and candidates straight to the other and notes
 * every callback in arrays indexed by side. A test asks for something, then calls Until, which
 * polls both links while it waits for those arrays to change.
 */
using System.Net;
using Vortan.Backend.Relay;
using Vortan.Peer.Ice;

namespace Vortan.Tests;

public sealed class LinkTests
{
    /// <summary>Milliseconds for what comes at once unless the machine is busy.</summary>
    private const int LongEnough = 60_000;

    /// <summary>Two links that learn of each other as the game server would tell them.</summary>
    private sealed class Pair : IDisposable
    {
        public IceLink[] Links { get; } = [Link(isControlling: true), Link(isControlling: false)];
        /// <summary>
        /// Indexed by who received: what Links[0] sends ends up in Received[1].
        /// </summary>
        public List<byte[]>[] Received { get; } =
        [
            [],
            [],
        ];
        public bool[] IsConnected { get; } = new bool[2];
        public bool[] IsLost { get; } = new bool[2];
        public bool[] IsEnded { get; } = new bool[2];

        /// <summary>
        /// Both links get ports that drop large datagrams, so a test also fails if a link relies on
        /// a datagram of more than NarrowLine.Largest bytes.
        /// </summary>
        private static IceLink Link(bool isControlling) =>
            new(static address => new NarrowLine(address))
            {
                IsControlling = isControlling,
                LocalAddress = IPAddress.Loopback,
                ConnectionCheckingTimeout = LongEnough,
            };

        public Pair(RelayServer server, Action<IceLink> set)
        {
            for (var i = 0; i < 2; i++)
            {
                // The callbacks run after the loop has moved on, and they would all share the
                // loop's i, which is 2 by then. These copies are new in each turn, so each
                // callback keeps its own side.
                var (own, link, other) = (i, Links[i], Links[1 - i]);
                set(link);
                link.OnConnected = () => IsConnected[own] = true;
                link.OnDisconnected = () => IsLost[own] = true;
                link.OnTerminated = () => IsEnded[own] = true;
                link.OnDataReceived = Received[own].Add;
                // Whichever link comes first here starts its checks before it has heard the
                // other's candidates, so checking must bear a late answer.
                link.CandidatesSender = candidates =>
                {
                    other.SetRemoteCandidates(link.Username, link.Password, candidates);
                    link.BeginCheckConnections();
                };
                link.Start();
                // Each link gets a place of its own at the relay. The first request carries its
                // name and password, the second asks another address without any.
                var (username, password) = server.Admit(uid: i);
                link.BeginGatheringCandidates(
                    new StunRequest(server.Address, username, password, RelayServer.Realm),
                    new StunRequest(server.SecondAddress),
                    LongEnough
                );
            }
        }

        public void Until(Func<bool> condition) =>
            Patience.Until(
                condition,
                () => $"Still {Links[0].State} and {Links[1].State}",
                () =>
                {
                    foreach (var link in Links)
                        link.Polling();
                }
            );

        public void Dispose()
        {
            foreach (var link in Links)
                link.Dispose();
        }
    }

    [Theory]
    [InlineData(true, false, false, CandidateType.Host)]
    [InlineData(false, true, false, CandidateType.Relay)]
    [InlineData(false, false, true, CandidateType.RelayBridge)]
    public async Task TwoMachinesReachEachOther(bool direct, bool relay, bool bridge, CandidateType expected)
    {
        await using var server = new RelayServer(IPAddress.Loopback, TimeProvider.System);
        // The switches are set before Start and gathering. Just one of the three is on in each
        // case, so the expected type can come from no other way.
        using var pair = new Pair(server, link => (link.CheckP2P, link.CheckRelay, link.CheckBridge) = (direct, relay, bridge));
        pair.Until(() => pair.IsConnected[0] && pair.IsConnected[1]);
        Assert.All(pair.Links, link => Assert.Equal(expected, link.ConnectionType));

        // At 1232 bytes a datagram, 4000 bytes need at least four, yet Single below demands that
        // they arrive as one message.
        var long_ = new byte[4000];
        Random.Shared.NextBytes(long_);
        pair.Links[0].Send([1, 2, 3]);
        pair.Links[1].Send(long_);
        pair.Until(() => pair.Received[0].Count > 0 && pair.Received[1].Count > 0);
        Assert.Equal([1, 2, 3], pair.Received[1].Single());
        Assert.Equal(long_, pair.Received[0].Single());

        foreach (var link in pair.Links)
            link.Stop();
        pair.Until(() => pair.IsEnded[0] && pair.IsEnded[1]);
    }

    [Fact]
    public async Task ALostPlayerIsNoticed()
    {
        await using var server = new RelayServer(IPAddress.Loopback, TimeProvider.System);
        using var pair = new Pair(server, static _ => { });
        pair.Until(() => pair.IsConnected[0] && pair.IsConnected[1]);
        // Disposed without Stop, so the other side gets no orderly end and must report
        // OnDisconnected. Until goes on polling this link and Pair disposes it again, so IceLink
        // has to bear both.
        pair.Links[1].Dispose();
        pair.Until(() => pair.IsLost[0]);
    }

    /// <summary>A player who wasn't admitted gets no place, and can't use another's.</summary>
    [Fact]
    public async Task TheRelayServesOnlyWhomTheGameServerAdmitted()
    {
        await using var server = new RelayServer(IPAddress.Loopback, TimeProvider.System);
        using var pair = new Pair(server, static link => link.CheckP2P = false);
        using var stranger = new IceLink { IsControlling = true, LocalAddress = IPAddress.Loopback };
        List<Candidate>? found = null;
        stranger.CandidatesSender = candidates => found = candidates;
        stranger.Start();
        // The name is a real one, for the uid that the pair's second link has too, and just the
        // password is wrong. A missing relay candidate is therefore due to the password.
        stranger.BeginGatheringCandidates(
            new StunRequest(server.Address, server.Admit(uid: 1).Username, "guessed", RelayServer.Realm),
            null,
            1500
        );
        // The pair polls its own two links and knows nothing of the stranger, so the condition has
        // to poll it.
        pair.Until(() =>
        {
            stranger.Polling();
            return found != null;
        });
        Assert.Equal([CandidateType.Host], found!.Select(candidate => candidate.Type));
    }
}
