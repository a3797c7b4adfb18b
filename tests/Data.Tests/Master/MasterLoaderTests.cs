/*
 * Checks MasterDataLoader against a real HTTP server on the same machine. MasterClient serves a
 * dictionary of packed tables, records the requested paths and acts as the loader's host; its
 * folder outlives Restart, so a test can play a later start over the same files. A test offers
 * data, runs loading steps until their routines end, and judges them by the requests made.
 * MasterLoaderTests keeps the offered tables and compares them with the loaded ones.
 */
using System.Collections;
using System.Net;
using System.Net.Sockets;
using Vortan.Data.Files;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Tests.Master;

/// <summary>A data server on the loopback interface, and a client with a folder of its own.</summary>
internal sealed class MasterClient : IMasterHost, IDisposable
{
    private const string Key = "a key for tests.";
    private readonly HttpListener server = new();
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("master");
    /// <summary>
    /// Filled by the server's task and read by the test, so each use holds the lock.
    /// </summary>
    private readonly List<string> requests = [];
    private Dictionary<string, byte[]> files = [];
    private World world = new();

    public MasterClient()
    {
        // Port 0 lets the system pick a free port. The probe closes with this block, so that the
        // server can take the port.
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            DataServer = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }
        server.Prefixes.Add(DataServer);
        server.Start();
        // Must follow server.Start, because Serve returns at once while the server is not
        // listening.
        _ = Task.Run(Serve);
        Restart();
    }

    public IDownloads Downloads { get; } = new HttpDownloads(HttpDownloads.Connect(new()));
    public string DataServer { get; }
    public string MaintenanceServer => DataServer + "maintenance.json";
    public int MasterDataRequireVersion { get; set; } = 1;
    public string Maintenance { get; private set; } = "";
    /// <summary>
    /// Answers for AskRetry in order, true for another round. A question without a prepared answer
    /// throws.
    /// </summary>
    public Queue<bool> Choices { get; } = [];
    public int Titles { get; private set; }

    /// <summary>What the player was told last.</summary>
    public bool IsDiskFull { get; private set; }

    public MasterDataLoader Loader { get; private set; } = null!;
    public OriginalMasterData Master => Loader.Get<DataBaseRoot>()!.MasterData.original;

    public void ShowLoading(bool isShown) { }

    public IEnumerator AskRetry(bool isDiskFull, Action<bool> onChosen)
    {
        yield return null;
        IsDiskFull = isDiskFull;
        onChosen(Choices.Dequeue());
    }

    public void ReturnToTitle() => Titles++;

    public void SetMaintenance(string json) => Maintenance = json;

    public string PathOf(string name) => Path.Combine(folder.FullName, FileCodec.GetHash(name));

    /// <summary>
    /// Replaces everything served, including what Put added. MasterDataRequireVersion must be set
    /// before, as it goes into both the pack and the address.
    /// </summary>
    public void Offer(OriginalMasterData master)
    {
        var pack = MasterPack.Build(master, MasterDataRequireVersion, Key);
        var root = new Uri(MasterFiles.Address(DataServer, MasterDataRequireVersion)).AbsolutePath;
        files = pack.ToDictionary(f => root + f.Key, f => f.Value);
    }

    public void Put(string path, byte[] bytes) => files[path] = bytes;

    /// <summary>
    /// Single throws for a name that is not served, so a misspelt one cannot go unnoticed.
    /// </summary>
    public void Withdraw(string name) => files.Remove(files.Keys.Single(path => path.EndsWith(FileCodec.GetHash(name))));

    /// <summary>A new run of the program over the same files.</summary>
    public void Restart()
    {
        world.Dispose();
        world = new World();
        // The loader's object has to be created inside the new world.
        using var _ = world.Enter();
        Loader = new SceneObject("DataBaseRoot").Add(new DataBaseRoot(new MasterFiles(folder.FullName, Key), this)).MasterData.loader;
        Loader.Initialize();
    }

    /// <summary>
    /// Starts a routine inside the world and steps it by 1/60 s until the routine is done; an error
    /// in the routine fails the test. The list is emptied first, so the result holds the requests
    /// of this run alone.
    /// </summary>
    public List<string> Run(Func<MasterDataLoader, Routine> start)
    {
        lock (requests)
            requests.Clear();
        Routine routine;
        using (world.Enter())
            routine = start(Loader);
        Patience.Until(() => routine.IsDone, static () => "The loader does not end.", () => world.Step(1 / 60f));
        Assert.Null(routine.Error);
        lock (requests)
            return [.. requests];
    }

    /// <summary>
    /// The version comes first, as it tells what is out of date. The second run only downloads, and
    /// the third reads the tables.
    /// </summary>
    public List<string> Load() =>
        [
            .. Run(l => l.LoadVersion(() => { })),
            .. Run(l => l.LoadAllMasterData(null, null, isDLOnly: true)),
            .. Run(l => l.LoadAllMasterData(null, null, isDLOnly: false)),
        ];

    private async Task Serve()
    {
        while (server.IsListening)
        {
            HttpListenerContext call;
            try
            {
                call = await server.GetContextAsync();
            }
            catch (Exception)
            {
                // Closing the server makes the waiting call throw, and that ends the task.
                return;
            }
            var path = call.Request.Url!.AbsolutePath;
            // Recorded before the lookup, so that requests answered with 404 count as tries too.
            lock (requests)
                requests.Add(path);
            if (files.TryGetValue(path, out var bytes))
                call.Response.Close(bytes, willBlock: false);
            else
            {
                call.Response.StatusCode = 404;
                call.Response.Close();
            }
        }
    }

    public void Dispose()
    {
        world.Dispose();
        server.Close();
        folder.Delete(recursive: true);
    }
}

public sealed class MasterLoaderTests : IDisposable
{
    private readonly MasterClient client = new();
    private readonly OriginalMasterData offered = new();

    public MasterLoaderTests()
    {
        // Fills the tables with made-up rows. Later tests rely on boost_param_master having two
        // rows with two entries each.
        foreach (var table in offered.saveTargetList.SelectMany(g => g.Tables.All))
            table.Columns(new Filler(2));
        client.Offer(offered);
    }

    public void Dispose() => client.Dispose();

    [Fact]
    public void AFirstStartDownloadsEverythingAndASecondOneNothing()
    {
        Assert.Equal(1 + 20 + 2, client.Load().Count);
        Assert.Equal(1, client.Loader.dlProgress);
        AssertSame();

        client.Restart();
        Assert.Empty(client.Load());
        AssertSame();
    }

    [Fact]
    public void ANewVersionBringsOnlyWhatChanged()
    {
        client.Load();
        client.MasterDataRequireVersion = 2;
        offered.help_list_master.data.Add(new help_list_master.Data(77));
        client.Offer(offered);
        client.Restart();

        // Run on its own, so that the request for the version is not counted in the single one
        // below.
        client.Run(l => l.LoadVersion(() => { }));
        Assert.True(client.Loader.GetDLSize() > 0);
        Assert.Single(client.Run(l => l.LoadAllMasterData(null, null, isDLOnly: false)));
        Assert.NotNull(client.Master.help_list_master.GetData(77));
    }

    /// <summary>
    /// A part of 0 leaves an empty file, the others a file cut short.
    /// </summary>
    [Theory]
    [InlineData("CharacterGroup", 0.5)]
    [InlineData("BoostGroup", 0)]
    [InlineData("OriginalMasterVersion", 0.3)]
    [InlineData("OriginalLocalVersion", 0.9)]
    public void ADamagedFileIsSetAsideAndFetchedAgain(string name, double part)
    {
        client.Load();
        var path = client.PathOf(name);
        var bytes = File.ReadAllBytes(path);
        File.WriteAllBytes(path, bytes[..(int)(bytes.Length * part)]);

        client.Restart();
        Assert.NotEmpty(client.Load());
        Assert.True(File.Exists(path + ".damaged"));
        AssertSame();
    }

    [Fact]
    public void BoardsAreReadWhenAskedForAndMendedByTheFullLoad()
    {
        client.Load();
        var (first, second) = (offered.boost_param_master.data[0].ID, offered.boost_param_master.data[1].ID);
        // Only the second row's file is damaged. The first row still reads, since each row has its
        // own file; BoostLoadProc then fetches one file, and nothing when run again.
        File.WriteAllBytes(client.PathOf(MasterFiles.RowFile(second)), [1, 2, 3]);
        Assert.Equal(2, client.Master.boost_param_master.GetData(first)!.table.Count);
        Assert.Single(client.Run(l => l.Run(l.BoostLoadProc())));
        Assert.Equal(2, client.Master.boost_param_master.GetData(second)!.table.Count);
        Assert.Empty(client.Run(l => l.Run(l.BoostLoadProc())));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AfterFourFailuresThePlayerDecides(bool isDiskFull)
    {
        // Nothing can be stored where a folder stands.
        if (isDiskFull)
            Directory.CreateDirectory(client.PathOf("ItemGroup"));
        else
            client.Withdraw("ItemGroup");
        // The first answer grants four more tries, which makes 8 requests. The second leads to the
        // title, and the callback is never called. With the folder in the way the downloads
        // succeed but storing fails, and the count is the same.
        client.Choices.Enqueue(true);
        client.Choices.Enqueue(false);
        client.Run(l => l.LoadVersion(() => { }));
        var isDone = false;
        var tries = client.Run(l => l.LoadMasterData(l.Get<DataBaseRoot>()!.MasterData.original.itemgroup, () => isDone = true));
        Assert.Equal((8, 1, false, isDiskFull), (tries.Count, client.Titles, isDone, client.IsDiskFull));
    }

    [Fact]
    public void NoticesArePassedOn()
    {
        client.Put("/maintenance.json", "{}"u8.ToArray());
        client.Run(l => l.Run(l.LoadMaintenanceJsonProc()));
        Assert.Equal("{}", client.Maintenance);
    }

    private void AssertSame()
    {
        // Brings in the rows that are otherwise read on demand, so that the comparison covers
        // them.
        client.Run(l => l.Run(l.BoostLoadProc()));
        foreach (
            var (expected, table) in offered
                .saveTargetList.Zip(client.Master.saveTargetList)
                .SelectMany(g => g.First.Tables.All.Zip(g.Second.Tables.All))
        )
            Assert.Equal(Lister.Of(expected), Lister.Of(table));
    }
}
