using System.Globalization;
using System.Runtime.InteropServices;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Content;
using Vortan.Content.Pack;

// dotnet run --project src/Backend -- [--data FOLDER] [--start new|ready] [--login PORT] [--game PORT] [--web PORT]
var settings = new ConfigurationBuilder().AddCommandLine(args).Build();

// Painted outlines are text with numbers: a decimal comma would spoil them.
CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
var content = new ContentPack();
var assets = AssetPack.Open(content, static share => Console.Write($"\rPainting the world: {share:0%}{(share < 1 ? "" : "\n")}"));
await assets.Finished;
await using var servers = await Servers.Start(
    new ServerOptions
    {
        Content = Orivane.Create(content, assets),
        Folder = settings["data"] ?? Path.Combine(home, "Orivane", "servers"),
        Start = Enum.Parse<StartProfile>(settings["start"] ?? "new", true),
        LoginPort = settings.GetValue("login", 34210),
        GamePort = settings.GetValue("game", 34211),
        DataPort = settings.GetValue("web", 34212),
    }
);
Console.WriteLine(
    $"Orivane's servers are open: login on {servers.Addresses.Host}:{servers.Addresses.LoginPort}, data on {servers.Addresses.Web}"
);

var stop = new TaskCompletionSource();
void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    stop.TrySetResult();
}
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var ended = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
await stop.Task;
