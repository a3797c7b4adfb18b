using System.Diagnostics;
using System.Runtime.InteropServices;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;

namespace Vortan.Tests;

/// <summary>Servers that die at any moment, again and again.</summary>
public sealed class KillTests : IDisposable
{
    public const string Serve = "--serve";
    private const int Rounds = 8,
        Moments = 50,
        Price = 20,
        DrawsPerPage = 10;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("backend");
    private readonly byte[] guid = new byte[16];
    private readonly List<Process> started = [];
    private int stones,
        ribbons;

    public void Dispose()
    {
        foreach (var servers in started)
        {
            servers.Kill();
            servers.WaitForExit();
            servers.Dispose();
        }
        folder.Delete(true);
    }

    [Fact]
    public async Task NoAnsweredChangeIsLostAndNoneIsHalf()
    {
        var (random, answered) = (new Random(7), 0);
        // On a busy machine the first rounds may be over before anything was answered.
        for (var round = 0; round < Rounds || answered == 0; round++)
        {
            var servers = Start(out var addresses);
            using var client = round == 0 ? Begin(addresses) : new Client(addresses, guid);
            var drawn = CountDraws(client);
            Assert.InRange(drawn, answered, answered + 1);

            answered = drawn;
            var end = Task.Delay(random.Next(1, 120 + 20 * round)).ContinueWith(_ => servers.Kill());
            try
            {
                while (stones > (answered + 1) * Price && Draw(client))
                    answered++;
            }
            catch (IOException)
            { /* The moment has come. */
            }
            await end;
            await servers.WaitForExitAsync();
        }
    }

    /// <summary>Servers that are held in the middle of a command leave on the disk what killed ones would: others go on from there.</summary>
    [Fact]
    public void WhateverWasAnsweredStandsAfterAnyMoment()
    {
        var (random, cutOff) = (new Random(18), 0);
        var servers = Start(out var addresses);
        using var client = Begin(addresses);
        using var player = new Copy(client);
        player.SetGoing();
        player.Download();
        for (var moment = 0; moment < Moments; moment++)
        {
            var (request, ask) = Next(client, player, moment);
            var before = player.Describe();
            var asked = Task.Run(ask);
            var (clock, instant) = (Stopwatch.StartNew(), random.NextDouble() * 6);
            while (clock.Elapsed.TotalMilliseconds < instant)
                Thread.SpinWait(20);
            Hold(servers);
            var isAnswered = asked.IsCompleted;
            var found = Inherit();
            Signal(servers.Id, Continue);
            player.Take(request, Answer(asked));
            var after = player.Describe();

            Assert.NotEqual(before, after);
            // All of it, or nothing while the player has not been told.
            if (isAnswered || !found.SequenceEqual(before))
                Assert.Equal(after, found);
            cutOff += isAnswered ? 0 : 1;
        }
        Assert.True(cutOff > 0, "No moment fell into a command.");
    }

    /// <summary>Drawing, growing, the result of a battle and buying, in turn.</summary>
    private static (Request Request, Func<Response> Ask) Next(Client client, Copy player, int moment)
    {
        var nonce = DateTime.UtcNow.Ticks;
        switch (moment % 4)
        {
            case 0:
                return Of(new ExecuteGashaRequest(0, SmallWorld.Pack, 0, nonce));
            case 1:
                return Of(new UnlockBoostPanelRequest(0, 1, 1, [SmallWorld.EndlessPanels + moment / 4], 0, nonce));
            case 2:
                var battle = player.Ask(new PlayStoryBattleRequest(0, SmallWorld.EndlessStage, 0, -1, -1, -1, -1, -1, -1, 0, 0, nonce));
                return Of(new GetResultStoryBattleRequest(0, 1, 0, battle.SessionInfo, 0, nonce));
            default:
                return Of(new RecoverStaminaRequest { IsUseStone = 1, Nonce = nonce });
        }

        (Request, Func<Response>) Of<T>(IRequest<T> request)
            where T : Response => ((Request)request, () => client.Ask(request));
    }

    /// <summary>Awaited on this thread, to which the player's world belongs.</summary>
    private static Response Answer(Task<Response> asked) => asked.GetAwaiter().GetResult();

    /// <summary>What other servers find in a copy of the files as they are now.</summary>
    private string[] Inherit()
    {
        var left = Directory.CreateTempSubdirectory("backend");
        foreach (var file in folder.GetFiles())
            file.CopyTo(Path.Combine(left.FullName, file.Name));
        var heirs = Harbour.Open(folder: left, extend: SmallWorld.AddEndlessWork).GetAwaiter().GetResult();
        heirs.Clock.Now = DateTimeOffset.UtcNow;
        try
        {
            using var heir = heirs.Enter(guid);
            using var player = new Copy(heir);
            player.SetGoing();
            player.Download();
            return player.Describe();
        }
        finally
        {
            heirs.DisposeAsync().AsTask().Wait();
            left.Delete(true);
        }
    }

    private Client Begin(ServerAddresses addresses)
    {
        var client = new Client(addresses, guid);
        client.Ask(new CreateUserRequest());
        (stones, ribbons) = (client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone, Ribbons(client));
        return client;
    }

    private static bool Draw(Client client) =>
        client.Ask(new ExecuteGashaRequest(0, SmallWorld.Pack, 0, DateTime.UtcNow.Ticks)).ResultStatus == 0;

    /// <summary>Each draw changes prisms, ribbons, the history and the counter: all of them, or none.</summary>
    private int CountDraws(Client client)
    {
        var drawn = client.Ask(new GetGashaInfoRequest(0, 1)).GashaInfoList[0].CurrentDrawCount;
        Assert.Equal(stones - drawn * Price, client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone);
        Assert.Equal(Math.Min(drawn, DrawsPerPage), client.Ask(new GetGashaItemHistoryRequest(0, 1)).GashaItemHistoryList.Count);
        Assert.Equal(drawn * 200, Ribbons(client) - ribbons);
        return drawn;
    }

    private const int Stop = 19,
        Continue = 18;

    [DllImport("libc", EntryPoint = "kill")]
    private static extern int Signal(int process, int signal);

    /// <summary>Returns when no thread of the process writes any more.</summary>
    private static void Hold(Process process)
    {
        Signal(process.Id, Stop);
        bool IsHeld(string thread) => File.ReadAllText(Path.Combine(thread, "stat")).Split(") ")[^1][0] == 'T';
        Patience.Until(() => Directory.GetDirectories($"/proc/{process.Id}/task").All(IsHeld), static () => "The process goes on.");
    }

    /// <summary>With the medals that come for those beyond the highest rank.</summary>
    private static int Ribbons(Client client) =>
        client.Ask(new GetUserShardRequest(0, 1)).Items.Find(item => item.ItemId == 2)!.ItemNum
        + client.Ask(new GetUserItemAndPointRequest()).Medal.Sum(medal => medal.ItemNum);

    private Process Start(out ServerAddresses addresses)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [typeof(KillTests).Assembly.Location, Serve, folder.FullName])
        {
            RedirectStandardOutput = true,
        };
        if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) != "dotnet")
            start.ArgumentList.RemoveAt(0);
        var servers = Process.Start(start)!;
        started.Add(servers);
        var told = servers.StandardOutput.ReadLine()!.Split(' ');
        addresses = new(Servers.Host, int.Parse(told[0]), int.Parse(told[1]), new Uri("http://localhost/"), told[2]);
        return servers;
    }
}
