using System.Net;
using System.Net.NetworkInformation;
using Vortan.Peer.Ice;

namespace Vortan.Tests;

/// <summary>The servers are open to other machines, and don't know under which address players reach them.</summary>
public sealed class OpenServersTests
{
    private sealed class OpenWorld(string host) : MatchWorld(host)
    {
        public IEnumerable<CandidateType> Ways()
        {
            Meet();
            return machines.Select(static machine => machine.Network.connectedType);
        }
    }

    /// <summary>Messages name only IPv4 addresses, so over IPv6 both players use the relay.</summary>
    [Theory, InlineData("127.0.0.1", CandidateType.Host), InlineData("::1", CandidateType.RelayBridge)]
    public void TwoPlayersMeet(string host, CandidateType expected)
    {
        var address = IPAddress.Parse(host);
        var own = IPGlobalProperties.GetIPGlobalProperties().GetUnicastAddresses();
        Assert.SkipUnless(own.Any(one => one.Address.Equals(address)), "This machine has no IPv6.");
        using var world = new OpenWorld(host);
        Assert.All(world.Ways(), way => Assert.Equal(expected, way));
    }
}
