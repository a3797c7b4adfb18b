/*
 * Wraps a UDP port and silently drops what is too large on the way out, so that a link which sends
 * too much at once fails here too; what comes in passes unchecked.
 */
using System.Net;
using Vortan.Peer.Ice;

namespace Vortan.Tests;

/// <summary>A line that drops datagrams larger than all lines carry whole.</summary>
internal sealed class NarrowLine(IPEndPoint address) : IPort
{
    public const int Largest = 1232;

    private readonly UdpPort port = new(address);

    public IPEndPoint Address => port.Address;

    public void Send(IPEndPoint to, byte[] bytes)
    {
        // 1232 bytes still go out, 1233 vanish without an error.
        if (bytes.Length <= Largest)
            port.Send(to, bytes);
    }

    public bool TryReceive(out IPEndPoint from, out byte[] bytes) => port.TryReceive(out from, out bytes);

    public void Dispose() => port.Dispose();
}
