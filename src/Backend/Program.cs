using Vortan.Backend;
using Vortan.Backend.Players;

// dotnet run --project src/Backend -- [--data FOLDER] [--start new|ready] [--login PORT] [--game PORT] [--web PORT]
var settings = new ConfigurationBuilder().AddCommandLine(args).Build();
var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create);
await using var servers = await Servers.Start(new ServerOptions
{
    Content = new WorldContent(),
    Folder = settings["data"] ?? Path.Combine(home, "Orivane", "servers"),
    Start = Enum.Parse<StartProfile>(settings["start"] ?? "new", true),
    LoginPort = settings.GetValue("login", 34210),
    GamePort = settings.GetValue("game", 34211),
    DataPort = settings.GetValue("web", 34212),
});
Console.WriteLine($"Orivane's servers are open: login on {servers.Addresses.Host}:{servers.Addresses.LoginPort}, data on {servers.Addresses.Web}");

var stop = new TaskCompletionSource();
Console.CancelKeyPress += (_, press) => { press.Cancel = true; stop.TrySetResult(); };
AppDomain.CurrentDomain.ProcessExit += (_, _) => stop.TrySetResult();
await stop.Task;
