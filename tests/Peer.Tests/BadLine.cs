using System.Collections.Concurrent;
using System.Net;
using Vortan.Peer.Ice;

namespace Vortan.Tests;

/// <summary>
/// A bad line: datagrams get lost, come twice, take their time and overtake each other. Between two of them time counts in polls and
/// not in seconds, so that a busy machine changes nothing. Only the servers are reached through a real socket.
/// </summary>
internal sealed class BadLine : IPort
{
    private const int DoublePercent = 5;

    private static readonly ConcurrentDictionary<IPEndPoint, BadLine> lines = new();

    private readonly UdpPort port;
    private readonly Random random;
    private readonly int lossPercent,
        longestDelay;
    private readonly List<(int Due, IPEndPoint From, byte[] Bytes)> underWay = [];
    private int polls;

    /// <param name="longestDelay">Polls of the receiver.</param>
    public BadLine(IPEndPoint address, int seed, int lossPercent, int longestDelay)
    {
        (port, random, this.lossPercent, this.longestDelay) = (new UdpPort(address), new Random(seed), lossPercent, longestDelay);
        lines[Address] = this;
    }

    public IPEndPoint Address => port.Address;

    public void Send(IPEndPoint to, byte[] bytes)
    {
        if (bytes.Length > NarrowLine.Largest)
            return;
        if (!lines.TryGetValue(to, out var other))
        {
            port.Send(to, bytes);
            return;
        }
        for (
            var copies =
                random.Next(100) < lossPercent ? 0
                : random.Next(100) < DoublePercent ? 2
                : 1;
            copies > 0;
            copies--
        )
            other.underWay.Add((other.polls + random.Next(longestDelay + 1), Address, bytes));
    }

    public bool TryReceive(out IPEndPoint from, out byte[] bytes)
    {
        var next = underWay.FindIndex(datagram => datagram.Due <= polls);
        if (next >= 0)
        {
            (_, from, bytes) = underWay[next];
            underWay.RemoveAt(next);
            return true;
        }
        if (port.TryReceive(out from, out bytes))
            return true;
        polls++;
        return false;
    }

    public void Dispose()
    {
        lines.TryRemove(Address, out _);
        port.Dispose();
    }
}
