using Vortan.Desktop;
using Vortan.Game;
using Vortan.Tour;

// dotnet run -c Release --project tests/Tour -- OUT [--to NAME] [--only NAME]
var folder = args.FirstOrDefault(a => !a.StartsWith("--")) ?? "out/tour";
string? After(string option) => Array.IndexOf(args, option) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

Stop[] stops =
[
    new("components", v => v.Frames(30)),
];

if (After("--only") is { } only) stops = [.. stops.Where(s => s.Name == only)];
if (After("--to") is { } to) stops = [.. stops.Take(Array.FindIndex(stops, s => s.Name == to) + 1)];
if (stops.Length == 0) { Console.Error.WriteLine("There is no such stop."); return 1; }
return Guide.Run(folder, stops, () =>
{
    var host = new GameHost(new Options { Profile = "tour", Size = (1080, 1920) }, isHidden: true);
    GameStart.Run(host.World, "ComponentSheet");
    return host;
});
