using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Net;

namespace Vortan.Desktop;

/// <summary>Where the servers of this machine leave word for other programs.</summary>
public static class ServerPlace
{
    private const string AddressFile = "open.txt",
        StartFile = "starts.txt";

    /// <summary>Writes down where servers can be found as long as their program runs.</summary>
    public static void Tell(string folder, ServerAddresses addresses) =>
        File.WriteAllLines(Path.Combine(folder, AddressFile), [$"{addresses.LoginPort}", $"{addresses.Web}", addresses.Mark]);

    /// <summary>The previous ports of these servers. Programs that are still open look for them there.</summary>
    /// <returns>0 for a port that is unknown or in use by another program.</returns>
    public static (int Login, int Web) Before(string folder)
    {
        try
        {
            return File.ReadAllLines(Path.Combine(folder, AddressFile)) is [var login, var web, ..]
                ? (FreeOrNone(int.Parse(login, CultureInfo.InvariantCulture)), FreeOrNone(new Uri(web).Port))
                : default;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException or OverflowException)
        {
            return default;
        }

        static int FreeOrNone(int port)
        {
            try
            {
                using var listener = new TcpListener(IPAddress.Loopback, port);
                listener.Start();
                return port;
            }
            catch (Exception error) when (error is SocketException or ArgumentOutOfRangeException)
            {
                return 0;
            }
        }
    }

    /// <summary>The servers of another profile whose program is open on this machine.</summary>
    public static NetworkConfig Neighbour(string profile)
    {
        var folder = Options.ServersOf(profile);
        try
        {
            if (File.ReadAllLines(Path.Combine(folder, AddressFile)) is [var port, var web, var mark])
                return LocalWorld.ConfigFor(
                    new ServerAddresses(Servers.Host, int.Parse(port, CultureInfo.InvariantCulture), 0, new Uri(web), mark)
                );
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException)
        { /* Said below. */
        }
        throw new FormatException($"The profile {profile} is not open. Start it first: ./play --profile {profile}");
    }

    /// <summary>Tells a neighbour's servers how the player of this device begins. Each line of their list names a device and its start.</summary>
    public static void Begin(string profile, string device, string start)
    {
        var file = Path.Combine(Options.ServersOf(profile), StartFile);
        string[] others = File.Exists(file) ? File.ReadAllLines(file) : [];
        File.WriteAllLines(file, [.. others.Where(line => !line.StartsWith(device, StringComparison.Ordinal)), $"{device} {start}"]);
    }

    /// <summary>Null for devices that have not told it.</summary>
    public static StartProfile? StartOn(string folder, string device)
    {
        var file = Path.Combine(folder, StartFile);
        return File.Exists(file) && Array.Find(File.ReadAllLines(file), line => line.Split(' ')[0] == device) is { } found
            ? Enum.Parse<StartProfile>(found.Split(' ')[1], ignoreCase: true)
            : null;
    }
}
