/*
 * Runs the tests, unless the arguments are KillTests.Serve and a folder. Then it serves a small
 * world from there, prints ports and mark on one line, and waits until it is killed.
 */
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Tests;
using Xunit.Runner.InProc.SystemConsole;

if (args is not [KillTests.Serve, var folder])
    return await ConsoleRunner.Run(args);

var content = SmallWorld.Build();
SmallWorld.AddEndlessWork(content.Master);
await using var servers = await Servers.Start(
    new ServerOptions
    {
        Content = content,
        Folder = folder,
        Start = StartProfile.Ready,
    }
);
Console.WriteLine($"{servers.Addresses.LoginPort} {servers.Addresses.GamePort} {servers.Addresses.Mark}");
await Task.Delay(Timeout.Infinite);
return 0;
