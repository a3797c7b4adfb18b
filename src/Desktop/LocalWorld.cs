/*
 * Starts the local servers and turns server addresses into the network settings of a game client.
 * Start asks ServerPlace for the ports of the last run, starts the servers, and has ServerPlace
 * write down the addresses they got. ConfigFor is static because ServerPlace.Neighbour needs the
 * same settings for servers that another program started.
 */
using Glyphset.Runtime.IO;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Content;
using Vortan.Content.Pack;
using Vortan.Net;

namespace Vortan.Desktop;

/// <summary>The servers of this machine, and how the game reaches them: through the same sockets as any others.</summary>
public sealed class LocalWorld : IDisposable
{
    private readonly Servers servers;

    private LocalWorld(Servers servers, ServerOptions options) => (this.servers, MasterKey) = (servers, options.MasterKey);

    public string MasterKey { get; }

    public NetworkConfig Config => ConfigFor(servers.Addresses);

    /// <summary>How a game reaches servers, here or elsewhere.</summary>
    public static NetworkConfig ConfigFor(ServerAddresses addresses)
    {
        // The leading slash replaces the whole path of DataServer, so only its scheme, host and
        // port carry over.
        var website = new Uri(new Uri(addresses.DataServer), "/pages/website").AbsoluteUri;
        return new NetworkConfig
        {
            ApiServer = addresses.Host,
            ApiPort = addresses.LoginPort,
            CertStore = new CertStore { Mark = addresses.Mark },
            DataServer = addresses.DataServer,
            MaintenanceServer = addresses.Maintenance,
            InfomationAddress = addresses.Information,
            CapyURL = addresses.Verification,
            SignInServer = addresses.SignIn,
            StoreURL = website,
            ReviewURL = website,
        };
    }

    public static async Task<LocalWorld> Start(Options options)
    {
        var content = new ContentPack();
        // For a plain profile this equals Options.ServersOf, through which ServerPlace.Neighbour
        // looks for the address file. Change both together.
        var folder = Path.Combine(options.DataFolder, "servers");
        var (login, web) = ServerPlace.Before(folder);
        var settings = new ServerOptions
        {
            Content = Orivane.Create(content, AssetPack.Open(content)),
            Folder = folder,
            LoginPort = login,
            DataPort = web,
            Start = Enum.Parse<StartProfile>(options.Start, ignoreCase: true),
            StartOn = device => ServerPlace.StartOn(folder, device),
            StartsInCrews = true,
            Clock = options.Clock,
        };
        var servers = await Servers.Start(settings).ConfigureAwait(false);
        ServerPlace.Tell(settings.Folder, servers.Addresses);
        return new LocalWorld(servers, settings);
    }

    /// <summary>
    /// Blocks until the servers have stopped, but for two seconds at most, so that a slow shutdown
    /// cannot hold up closing the game.
    /// </summary>
    public void Dispose() => servers.DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(2));
}
