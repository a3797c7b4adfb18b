using System.Diagnostics;
using System.Security.Cryptography.X509Certificates;
using Vortan.Api;
using Vortan.Backend;

namespace Vortan.Tests;

/// <summary>Servers that die at any moment, again and again.</summary>
public sealed class KillTests : IDisposable
{
    public const string Serve = "--serve";
    const int Rounds = 8, Price = 20, DrawsPerPage = 10;

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("backend");

    public void Dispose() => folder.Delete(true);

    [Fact]
    public async Task NoAnsweredChangeIsLostAndNoneIsHalf()
    {
        var (guid, random, answered, stones, before) = (new byte[16], new Random(7), 0, 0, 0);
        // On a busy machine the first rounds may be over before anything was answered.
        for (var round = 0; round < Rounds || answered == 0; round++)
        {
            using var servers = Start(out var addresses);
            using var client = new Client(addresses, guid);
            if (round == 0)
            {
                client.Ask(new CreateUserRequest());
                (stones, before) = (client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone, Ribbons(client));
            }

            // Each draw changes prisms, ribbons, the history and the counter.
            var drawn = client.Ask(new GetGashaInfoRequest(0, 1)).GashaInfoList[0].CurrentDrawCount;
            Assert.InRange(drawn, answered, answered + 1);
            Assert.Equal(stones - drawn * Price, client.Ask(new GetBalanceRequest()).StoneStatus.FreeStone);
            Assert.Equal(Math.Min(drawn, DrawsPerPage), client.Ask(new GetGashaItemHistoryRequest(0, 1)).GashaItemHistoryList.Count);
            Assert.Equal(drawn * 200, Ribbons(client) - before);

            answered = drawn;
            var end = Task.Delay(random.Next(1, 120)).ContinueWith(_ => servers.Kill());
            try
            {
                while (stones > (answered + 1) * Price && client.Ask(new ExecuteGashaRequest(0, SmallWorld.Pack, 0, DateTime.UtcNow.Ticks)).ResultStatus == 0) answered++;
            }
            catch (IOException) { /* The moment has come. */ }
            await end;
            await servers.WaitForExitAsync();
        }
    }

    /// <summary>With the medals that come for those beyond the highest rank.</summary>
    static int Ribbons(Client client) => client.Ask(new GetUserShardRequest(0, 1)).Items.Find(item => item.ItemId == 2)!.ItemNum
        + client.Ask(new GetUserItemAndPointRequest()).Medal.Sum(medal => medal.ItemNum);

    Process Start(out ServerAddresses addresses)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [typeof(KillTests).Assembly.Location, Serve, folder.FullName]) { RedirectStandardOutput = true };
        if (Path.GetFileNameWithoutExtension(Environment.ProcessPath) != "dotnet") start.ArgumentList.RemoveAt(0);
        var servers = Process.Start(start)!;
        var ports = servers.StandardOutput.ReadLine()!.Split(' ').Select(int.Parse).ToArray();
        addresses = new("localhost", ports[0], ports[1], new Uri("http://localhost/"),
            X509CertificateLoader.LoadCertificateFromFile(Path.Combine(folder.FullName, "authority.crt")));
        return servers;
    }
}
