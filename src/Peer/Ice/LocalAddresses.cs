using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Vortan.Engine;

namespace Vortan.Peer.Ice;

/// <summary>The addresses of this machine from which others can be reached, with a score: the higher, the worse.</summary>
internal static class LocalAddresses
{
    private const int Unusable = -1,
        Cable = 0,
        Wireless = 50;

    /// <summary>Of one kind only. A machine without any network still reaches itself.</summary>
    public static List<(IPAddress Address, int Score)> All(bool useV6)
    {
        var family = useV6 ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork;
        var found = new List<(IPAddress Address, int Score)>();
        try
        {
            foreach (var card in NetworkInterface.GetAllNetworkInterfaces())
            {
                if (
                    card.OperationalStatus is not (OperationalStatus.Up or OperationalStatus.Unknown)
                    || ScoreOf(card) is var score && score == Unusable
                )
                    continue;
                foreach (var unicast in card.GetIPProperties().UnicastAddresses)
                    if (unicast.Address.AddressFamily == family && !found.Exists(other => other.Address.Equals(unicast.Address)))
                        found.Add((unicast.Address, score));
            }
        }
        catch (NetworkInformationException error)
        {
            Log.Warning($"The network cards cannot be listed: {error.Message}");
        }
        if (found.Count == 0)
            found.AddRange(OfHostName(family).Select(static address => (address, Cable)));
        return found.Count > 0 || useV6 ? found : [(IPAddress.Loopback, Cable)];
    }

    /// <summary>Some machines don't tell of their network cards.</summary>
    private static IEnumerable<IPAddress> OfHostName(AddressFamily family)
    {
        try
        {
            return Dns.GetHostAddresses(Dns.GetHostName(), family).Where(static address => !IPAddress.IsLoopback(address)).Distinct();
        }
        catch (SocketException error)
        {
            Log.Warning($"This machine's name has no address: {error.Message}");
            return [];
        }
    }

    private static int ScoreOf(NetworkInterface card) =>
        card.NetworkInterfaceType switch
        {
            NetworkInterfaceType.Loopback => Unusable,
            NetworkInterfaceType.Wireless80211 => Wireless,
            _ => card.Id.StartsWith("dummy", StringComparison.Ordinal) ? Unusable : Cable,
        };
}
