/*
 * Starts and stops the login, game and data servers as three listeners of one Kestrel application,
 * with a relay server and the player database beside them. Start opens the certificate and
 * database, builds the shared services, binds the ports and only then creates the Servers object,
 * since the real ports are unknown before. Login and game connections carry conversations over
 * TLS, while the data port speaks HTTP and passes its requests to Site. DisposeAsync takes it all
 * down again, with the database last.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using Glyphset.Runtime.IO;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Vortan.Backend.Players;
using Vortan.Backend.Relay;
using Vortan.Backend.Rules;
using Vortan.Backend.Web;
using Vortan.Backend.Wire;
using Vortan.Data.Files;

namespace Vortan.Backend;

/// <summary>Login server, game server and data server. Without <see cref="ServerOptions.Host"/> they serve this machine only.</summary>
public sealed class Servers : IAsyncDisposable
{
    /// <summary>Not a name, as some machines can't look up even "localhost".</summary>
    public const string Host = "127.0.0.1";

    /// <summary>For each of the three ports.</summary>
    private const int MostConnections = 1000;

    /// <summary>The largest requests to the data server are sign-in forms, and each is kept whole.</summary>
    private const int MostFormBytes = 16 * 1024;

    private readonly WebApplication app;
    private readonly Database database;
    private readonly RelayServer relay;

    /// <summary>
    /// Private, so that Start is the only way in and an instance stands for servers that already
    /// listen.
    /// </summary>
    private Servers(WebApplication app, Database database, RelayServer relay, Maintenance maintenance, ServerAddresses addresses)
    {
        (this.app, this.database, this.relay) = (app, database, relay);
        (Maintenance, Addresses) = (maintenance, addresses);
    }

    /// <summary>
    /// Holds the ports really bound, which differ from those in the options where these were 0.
    /// </summary>
    public ServerAddresses Addresses { get; }
    public Maintenance Maintenance { get; }

    /// <summary>The first program creates what is missing; a second one started at the same moment waits for it.</summary>
    private static async Task<(X509Certificate2 Certificate, Database Database)> OpenFiles(string folder)
    {
        // Held until the method returns, so both the certificate and the database are opened
        // within the same turn.
        using var turn = await FolderTurn.Take(folder);
        return (Certificates.Open(folder), new Database(Path.Combine(folder, "players.db")));
    }

    /// <summary>
    /// The caller owns the result and must dispose of it. If starting fails, the exception reaches
    /// the caller.
    /// </summary>
    public static async Task<Servers> Start(ServerOptions options)
    {
        // Must come first, as the folder's turn, the certificate and the database all need the
        // folder.
        PrivateFolder.Create(options.Folder);
        var (certificate, database) = await OpenFiles(options.Folder);
        try
        {
            // Without a host only this machine can connect. With one, all its network addresses
            // are served; on IPv6Any, Kestrel accepts IPv4 clients as well.
            var address =
                options.Host == null ? IPAddress.Loopback
                : Socket.OSSupportsIPv6 ? IPAddress.IPv6Any
                : IPAddress.Any;
            var (accounts, sessions) = (new Accounts(database, options.Clock), new Sessions(options.Clock));
            var site = new Site(options, accounts);
            // Keeps real time, whatever clock the options give the world.
            var relay = new RelayServer(address, TimeProvider.System, options.RelayPort);
            // The waiting time is worked out anew at each call: with the usual 8 seconds, 8 while
            // more than one session exists and otherwise 2.
            var matches = new Matchmaker(
                sessions.Tell,
                sessions.IsPresent,
                () => options.SearchTime / (sessions.Count > 1 ? 1 : 4),
                options.Clock
            );
            var game = new Game(database, accounts, options)
            {
                IsPresent = sessions.IsPresent,
                Tell = sessions.Tell,
                Matches = matches,
                Relay = relay,
            };
            // In order game, login, data. Kestrel's setup below fills the places, and the ports
            // are read from them once bound.
            var ends = new ListenOptions[3];
            // For the data port only; Talk makes a separate one for each of its two ports.
            var visitors = new Strangers();

            var builder = WebApplication.CreateSlimBuilder(
                new WebApplicationOptions
                {
                    ContentRootPath = options.Folder,
                    // There is no settings file to watch, and other programs may have used up the user's watchers.
                    Args = ["--hostBuilder:reloadConfigOnChange=false"],
                }
            );
            builder
                .Logging.ClearProviders()
                .AddFilter(level => level >= LogLevel.Warning)
                // The caller reports it.
                .AddFilter("Microsoft.Extensions.Hosting", LogLevel.None)
                .AddProvider(new LogBridge());
            builder.Services.AddSingleton<IHostLifetime, StoppedByOwner>();
            builder
                .WebHost.UseKestrelHttpsConfiguration()
                .ConfigureKestrel(kestrel =>
                {
                    kestrel.Limits.MaxConcurrentConnections = MostConnections;
                    kestrel.Limits.MaxRequestBodySize = MostFormBytes;
                    // A game conversation gets a callback with which it can take its client off
                    // the strangers; a login conversation gets none.
                    kestrel.Listen(
                        address,
                        options.GamePort,
                        end =>
                            Talk(
                                ends[0] = end,
                                (client, strangers) => new GameConversation(client, () => strangers.Remove(client), sessions, game)
                            )
                    );
                    // The game's port is read when a client connects, not during setup. By then
                    // the game's listener, declared before this one, has its real port even if
                    // GamePort is 0.
                    kestrel.Listen(
                        address,
                        options.LoginPort,
                        end =>
                            Talk(
                                ends[1] = end,
                                (client, _) =>
                                    new LoginConversation(client, accounts, game, sessions, ends[0].IPEndPoint!.Port, options.Maintenance)
                            )
                    );
                    kestrel.Listen(
                        address,
                        options.DataPort,
                        end =>
                        {
                            // Over HTTP/2 one line can ask for 100 files at once, and each takes memory until it is read.
                            end.Protocols = HttpProtocols.Http1;
                            // Watching is added before encryption here, too, so it covers the
                            // handshake.
                            Watch(ends[2] = end, visitors);
                            if (options.EncryptsPages)
                                Encrypt(end);
                        }
                    );
                });

            static void Watch(ListenOptions end, Strangers strangers) => end.Use(next => client => strangers.Watch(client, next));

            // Sets up a port that doesn't speak HTTP: Run ends the chain, so Kestrel's own HTTP
            // handling is not reached. Strangers and the tally are made once per port and shared
            // by its conversations, while open makes a new conversation for each client.
            void Talk(ListenOptions end, Func<ConnectionContext, Strangers, Conversation> open)
            {
                var strangers = new Strangers();
                var answers = new Tally<HomeNetwork>(TimeProvider.System, TimeSpan.FromSeconds(1));
                // Connection steps run in the order in which they are added. Encrypting first
                // would leave clients unwatched until their handshake is done.
                Watch(end, strangers);
                Encrypt(end);
                end.Run(client => open(client, strangers).Run(answers));
            }

            // On a busy machine greetings take their time, too.
            void Encrypt(ListenOptions end) => end.UseHttps(certificate, https => https.HandshakeTimeout = TimeSpan.FromMinutes(1));

            var app = builder.Build();
            // Only the data port's requests arrive here. The connection is reported to visitors by
            // its id before the site answers.
            app.Run(http =>
            {
                visitors.Hear(http.Connection.Id);
                return site.Answer(http);
            });
            // Binds the ports; before this, a port given as 0 has no real number to read.
            await app.StartAsync();
            // Same order as ends, game before login, whereas ServerAddresses takes the login port
            // first.
            var ports = ends.Select(end => end.IPEndPoint!.Port).ToArray();
            var host = options.Host ?? Host;
            // The scheme follows the same option that decides whether the data port is encrypted,
            // so the two must change together.
            var web = new UriBuilder(options.EncryptsPages ? "https" : "http", host, ports[2]).Uri;
            return new Servers(
                app,
                database,
                relay,
                options.Maintenance,
                new(host, ports[1], ports[0], web, CertStore.MarkOf(certificate))
            );
        }
        catch
        {
            // The caller gets no Servers object to dispose of in this case, so the database has to
            // be closed here.
            database.Dispose();
            throw;
        }
    }

    public async ValueTask DisposeAsync()
    {
        // Clients never leave by themselves, so there is nothing to wait for.
        using var atOnce = new CancellationTokenSource(TimeSpan.FromMilliseconds(200));
        // When the token runs out after 200 milliseconds, Kestrel stops waiting and cuts the
        // connections that are still open.
        await app.StopAsync(atOnce.Token);
        await app.DisposeAsync();
        await relay.DisposeAsync();
        // Comes last, because conversations and the game use the database until the servers are
        // down.
        database.Dispose();
    }

    /// <summary>The servers live inside another program, which decides about its signals itself.</summary>
    private sealed class StoppedByOwner : IHostLifetime
    {
        /// <summary>
        /// Already complete, so the start isn't held up and no signal handlers are set.
        /// </summary>
        public Task WaitForStartAsync(CancellationToken stop) => Task.CompletedTask;

        public Task StopAsync(CancellationToken stop) => Task.CompletedTask;
    }
}
