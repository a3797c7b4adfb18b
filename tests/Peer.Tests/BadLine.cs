using System.Diagnostics;
using System.Net;
using Vortan.Peer.Ice;

namespace Vortan.Tests;

/// <summary>A real socket on a bad line: datagrams get lost, come twice, take their time and overtake each other.</summary>
internal sealed class BadLine(IPEndPoint address, int seed, int lossPercent, int longestDelay) : IPort
{
    private const int DoublePercent = 5;

    private readonly UdpPort port = new(address);
    private readonly Random random = new(seed);
    private readonly List<(long Due, IPEndPoint To, byte[] Bytes)> underWay = [];

    public IPEndPoint Address => port.Address;

    public void Send(IPEndPoint to, byte[] bytes)
    {
        for (
            var copies =
                random.Next(100) < lossPercent ? 0
                : random.Next(100) < DoublePercent ? 2
                : 1;
            copies > 0;
            copies--
        )
            underWay.Add((Stopwatch.GetTimestamp() + random.Next(longestDelay + 1) * Stopwatch.Frequency / 1000, to, bytes));
    }

    public bool TryReceive(out IPEndPoint from, out byte[] bytes)
    {
        foreach (var datagram in underWay.FindAll(static datagram => datagram.Due <= Stopwatch.GetTimestamp()))
        {
            underWay.Remove(datagram);
            port.Send(datagram.To, datagram.Bytes);
        }
        return port.TryReceive(out from, out bytes);
    }

    public void Dispose() => port.Dispose();
}
