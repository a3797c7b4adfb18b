/*
 * Starts the game's servers from the command line and keeps them running until SIGINT or SIGTERM.
 * Options are parsed first, so a wrong one ends the program before any content is opened. Then the
 * asset pack is opened and handed to the servers, and painting goes on in the background while the
 * main flow waits for a signal. The exit code is 0 after a normal stop or the help text, and 1
 * after the failures that are caught at the end.
 */
using System.Data.Common;
using System.Globalization;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Microsoft.AspNetCore.Connections;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Backend.Web;
using Vortan.Content;
using Vortan.Content.News;
using Vortan.Content.Pack;
using Vortan.Engine;

const string Help = """
    dotnet run -c Release --project src/Backend -- [options]
      --host NAME         open the servers for friends, who reach this machine by this name or address
      --port PORT         the first of 90 ports side by side, 34210 unless told
      --data FOLDER       where players' data and the servers' certificate are kept
      --start new|ready   how players begin: from the prologue, or with a collection and everything open
      --closed [TIME]     keep players out and tell them until when, for example "2027-01-10 20:00"
    """;

// Painted outlines are text with numbers: a decimal comma would spoil them.
CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
// Declared outside the try block because the message about occupied ports needs it.
var port = ServerAddresses.UsualPort;
try
{
    string? host = null,
        folder = null;
    var start = StartProfile.New;
    var maintenance = new Maintenance();
    for (var i = 0; i < args.Length; i++)
    {
        // Moves the loop's own index, so the loop goes on behind the value: with "--port 4000" at
        // 0 and 1, i becomes 1 here and 2 in the loop. After the step, args[i - 1] is the option
        // that the error names. An empty value counts as missing.
        string Next() => ++i < args.Length && args[i] != "" ? args[i] : throw new FormatException($"{args[i - 1]} needs a value.");
        switch (args[i])
        {
            case "--help" or "-h":
                Console.WriteLine(Help);
                return 0;
            case "--host":
                // An IPv6 address may come in brackets: "[::1]" becomes "::1", which CheckHostName
                // recognises.
                host = Next().Trim('[', ']');
                if (Uri.CheckHostName(host) == UriHostNameType.Unknown)
                    throw new FormatException("--host takes a name or an address, for example play.example.org.");
                break;
            case "--port":
                if (!int.TryParse(Next(), out port) || port is < 1 or > ServerAddresses.LastPort)
                    throw new FormatException($"--port takes a number from 1 to {ServerAddresses.LastPort}.");
                break;
            case "--data":
                folder = Path.GetFullPath(Next());
                break;
            case "--start":
                // Next has already moved i, so args[i] is the same value again; a second call
                // would swallow the following argument.
                start =
                    Next() == "new" ? StartProfile.New
                    : args[i] == "ready" ? StartProfile.Ready
                    : throw new FormatException("--start takes new or ready.");
                break;
            case "--closed":
                maintenance = new()
                {
                    IsOn = true,
                    IsSudden = false,
                    Notice = Bulletin.Maintenance,
                    BeginDate = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds(),
                };
                // Looks ahead without moving i: in "--closed --port 4000" the loop must still find
                // --port. Without a time, EndDate keeps its default.
                if (i + 1 == args.Length || args[i + 1].StartsWith('-'))
                    break;
                if (!DateTime.TryParseExact(Next(), "yyyy-MM-dd HH:mm", null, DateTimeStyles.None, out var end) || end <= DateTime.Now)
                    throw new FormatException("--closed takes a time to come, for example \"2027-01-10 20:00\", or nothing.");
                // The parsed time has no zone and is taken as this machine's local time, like
                // DateTime.Now in the check above. At UTC+1, 20:00 is stored as 19:00 UTC.
                maintenance.EndDate = new DateTimeOffset(end).ToUnixTimeMilliseconds();
                break;
            default:
                throw new FormatException($"There is no option {args[i]}. --help lists them.");
        }
    }

    // Without Create, a missing folder would give an empty string, and the default data path would
    // become relative to the working directory.
    var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
    var content = new ContentPack();
    // Each line takes the place of the one before. A log would keep them all.
    static void Tell(float share) => Console.Write($"Painting the world: {share:0%}{(share < 1 ? '\r' : '\n')}");
    FreeMemory.HoardLess();
    var assets = AssetPack.Open(content, Console.IsOutputRedirected ? null : Tell);
    // Disposed when the try block is left, so a normal stop has to return from here instead of
    // ending the process. Login and relay share the first port number: 34210 gives 34210 for both,
    // 34211 for the game and 34212 for data.
    await using var servers = await Servers.Start(
        new ServerOptions
        {
            Content = Orivane.Create(content, assets),
            Folder = folder ?? Path.Combine(home, "Orivane", "servers"),
            Start = start,
            Host = host,
            LoginPort = port,
            GamePort = port + 1,
            DataPort = port + 2,
            RelayPort = port,
            EncryptsPages = true,
            Maintenance = maintenance,
        }
    );
    // While it paints: what is still missing is made as soon as a player needs it.
    Console.WriteLine(maintenance.IsOn ? "Orivane's servers are closed: players read until when." : "Orivane's servers are open.");
    if (host != null)
        Console.WriteLine($"For friends:     ./play --connect {servers.Addresses.Line}");
    Console.WriteLine($"On this machine: ./play --connect {servers.Addresses.LineHere}");

    // Not awaited, so that painting doesn't delay the wait for a signal. Memory is given back only
    // after the awaited painting is done.
    _ = Task.Run(async () =>
    {
        await (host == null ? assets.Finished : assets.PaintRare());
        await FreeMemory.GiveBack();
    });

    var stop = new TaskCompletionSource();
    void Stop(PosixSignalContext signal)
    {
        // Keeps the runtime from ending the process at once; the main flow can then return and
        // dispose the servers.
        signal.Cancel = true;
        // A second signal may arrive before the registrations are gone, and SetResult would throw
        // then.
        stop.TrySetResult();
    }
    using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
    using var ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
    await stop.Task;
    return 0;
}
catch (Exception error)
    when (error is SocketException { SocketErrorCode: SocketError.AddressAlreadyInUse } || error.InnerException is AddressInUseException)
{
    // This catch has to stay before the general one, which would take the same exceptions and
    // print only their message. The first port counts as well, hence the - 1: 90 ports from 34210
    // end at 34299.
    Console.Error.WriteLine(
        $"Another program uses one of the ports {port} to {port + ServerAddresses.Ports - 1}, perhaps servers that you opened before. --port PORT takes others."
    );
    return 1;
}
// A full disk stops the players' database, too.
catch (Exception error) when (error is FormatException or IOException or UnauthorizedAccessException or DbException or SocketException)
{
    // These failures are explained by their message alone. Other exceptions stay unhandled and
    // show their stack trace.
    Console.Error.WriteLine(error.Message);
    return 1;
}
