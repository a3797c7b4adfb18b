/*
 * Times the commands that a crowd of players sends while coming home to servers in this same
 * process. Run first registers the players one by one, then gives each a thread and a client,
 * holds them at a barrier until the last is ready, and lets them go together. The clients report
 * into one table by command type, which Slow reduces to percentiles once the crowd has joined.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Security.Cryptography;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Tests;

namespace Vortan.Bench;

/// <summary>Two hundred players come home at once, each over TLS connections of their own. The yardstick is an empty command in the same crowd.</summary>
public static class BackendBench
{
    private const int Empties = 5;

    public static void Run(bool quick)
    {
        var (folder, players) = (Directory.CreateTempSubdirectory("backend"), quick ? 50 : 200);
        var options = new ServerOptions
        {
            Content = SmallWorld.Build(),
            Folder = folder.FullName,
            Start = StartProfile.Ready,
        };
        var servers = Servers.Start(options).GetAwaiter().GetResult();
        // Player threads write here at the same time, hence the concurrent dictionary and bags.
        var times = new ConcurrentDictionary<Type, ConcurrentBag<double>>();
        try
        {
            var guids = Enumerable.Range(0, players).Select(_ => RandomNumberGenerator.GetBytes(16)).ToList();
            foreach (var guid in guids)
            {
                // These clients have no Answered callback, so creating the users leaves no entry
                // in the times.
                using var client = new Client(servers.Addresses, guid);
                client.Ask(new CreateUserRequest());
            }
            // Handshakes would drown everything else: the clients' half of them runs here too.
            var start = 0L;
            // The barrier runs this action once, after the last player arrives and before it frees
            // anyone, so the start is set before the first command.
            using var gate = new Barrier(players, _ => start = Stopwatch.GetTimestamp());
            var crowd = guids.ConvertAll(guid => new Thread(() =>
            {
                using var client = new Client(servers.Addresses, guid)
                {
                    Answered = (command, time) => times.GetOrAdd(command, _ => []).Add(time.TotalMilliseconds),
                };
                gate.SignalAndWait();
                Road.Home(client);
                for (var i = 0; i < Empties; i++)
                    client.Ask(new CheckAliveRequest());
            }));
            crowd.ForEach(player => player.Start());
            crowd.ForEach(player => player.Join());
            Console.WriteLine($"backend.home {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0} ms for {players} players at once");
        }
        finally
        {
            servers.DisposeAsync().AsTask().GetAwaiter().GetResult();
            folder.Delete(true);
        }
        // Needs at least one sample. Of 1000 sorted times Slow takes index 950, which leaves 49
        // slower ones.
        var empty = Slow(times[typeof(CheckAliveRequest)]);
        // Slowest first. The name loses its last seven letters, so CheckAliveRequest prints as
        // CheckAlive.
        foreach (var (command, all) in times.OrderByDescending(entry => Slow(entry.Value)))
            Measure.Line($"backend.{command.Name[..^"Request".Length]}.p95", Slow(all), "ms", empty);
    }

    /// <summary>The 95th percentile.</summary>
    private static double Slow(ConcurrentBag<double> times) => times.Order().ElementAt(times.Count * 95 / 100);
}
