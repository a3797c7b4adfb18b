using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Vortan.Backend;

/// <summary>
/// Where a line comes from, for limits that nobody passes by changing addresses: an IPv4 address, or the first 48 bits of an IPv6
/// address. A provider gives one home up to 65,536 networks within them.
/// </summary>
internal readonly record struct HomeNetwork(IPAddress Address)
{
    /// <summary>Programs on the servers' own machine, which need no limits.</summary>
    public bool IsHere => IPAddress.IsLoopback(Address);

    public static HomeNetwork Of(ConnectionContext line) => Of((line.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.Loopback);

    public static HomeNetwork Of(HttpContext http) => Of(http.Connection.RemoteIpAddress ?? IPAddress.Loopback);

    public static HomeNetwork Of(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        var bytes = address.GetAddressBytes();
        return new(bytes.Length == 4 || IPAddress.IsLoopback(address) ? address : new IPAddress([.. bytes[..6], .. new byte[10]]));
    }
}
