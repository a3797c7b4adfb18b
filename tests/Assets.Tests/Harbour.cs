/*
 * Gives asset tests a client whose world, bundle store and manager can be thrown away and built
 * again over the same data folder and server. Tests put bundles on the server with Add, publish
 * the list with LoadCatalog, then read through Load or TextOf. The world moves only when it is
 * stepped, so waiting for the manager goes through Until. What the manager asks of its host ends
 * up, by way of Player, in the lists and counters of the outer object. Dispose comes last, because
 * it deletes the folder.
 */
using System.Collections;
using Vortan.Assets.Bundles;
using Vortan.Data.Files;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Tests;

/// <summary>A client with a data folder of its own, a server that may fail, and a player who answers dialogs.</summary>
public sealed class Harbour : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("harbour").FullName;
    /// <summary>
    /// What the next catalog will say. Changes here reach the client only through LoadCatalog.
    /// </summary>
    private readonly List<ListedBundle> listed = [];
    private readonly TimeSpan mostSilence;

    /// <param name="mostSilence">Seconds. Short ones suit only servers that keep silent: others may be busy.</param>
    public Harbour(Func<string, Stream>? create = null, double mostSilence = Patience.MostSeconds)
    {
        this.mostSilence = TimeSpan.FromSeconds(mostSilence);
        DataFolder = Directory.CreateDirectory(Path.Combine(root, "data")).FullName;
        Create = create;
        // Comes last, because it reads the silence limit and the data folder set above.
        Restart();
    }

    public string Root => root;
    public string DataFolder { get; }
    /// <summary>
    /// Looked up whenever a download opens a file, so a test can swap it without a restart. With no
    /// function, or a null result, a real file is made, which must not exist yet.
    /// </summary>
    public Func<string, Stream>? Create { get; set; }
    public FaultyServer Server { get; } = new();
    public World World { get; private set; } = null!;
    public AssetBundleManagerVortan Manager { get; private set; } = null!;
    public BundleStore Store { get; private set; } = null!;

    /// <summary>
    /// Each dialog takes one answer. Once the queue is empty, the player chooses Ignore.
    /// </summary>
    public Queue<DownloadErrorHandling> Answers { get; } = new();
    public List<DownloadErrorHandle> Dialogs { get; } = [];
    public List<float> Progress { get; } = [];
    public int Returns { get; private set; }
    /// <summary>
    /// Loading signs open now, not in total: back at 0 when each has been disposed of once.
    /// </summary>
    public int Shown { get; private set; }

    /// <summary>The same device, a new program.</summary>
    public void Restart()
    {
        // Null only in the constructor's call. The folder, the server and everything recorded
        // outlive the restart.
        World?.Dispose();
        World = new World();
        World.AddService<IAssetHost>(new Player(this));
        Store = new BundleStore(DataFolder);
        var downloads = new BundleDownloads(HttpDownloads.Connect(new()))
        {
            MostSilence = mostSilence,
            Create = path => Create?.Invoke(path) ?? new FileStream(path, FileMode.CreateNew, FileAccess.Write),
        };
        using var _ = World.Enter();
        Manager = new SceneObject("bundles").Add(
            new AssetBundleManagerVortan(Store, downloads)
            {
                baseURL = Server.Address,
                Placeholder = static name => new PlaceholderBundle(name),
            }
        );
    }

    /// <summary>Puts a bundle with one text and one picture on the server.</summary>
    public string Add(string name, string text = "hello", params string[] needs)
    {
        // Four pixels of four bytes make the 16.
        var bundle = new BundleWriter(name).Text("Text", text).Picture(new Texture("Dot", 2, 2, [.. Enumerable.Repeat((byte)200, 16)]));
        return Add(name, bundle.ToArray(), needs);
    }

    public string Add(string name, byte[] file, params string[] needs)
    {
        // Adding a name again replaces its entry, so the catalog lists it once.
        listed.RemoveAll(b => b.Name == name);
        listed.Add(ListedBundle.Of(name, file, needs));
        Server.Files[AssetBundleUtility.FileNameOf(name)] = file;
        return AssetBundleUtility.FileNameOf(name);
    }

    /// <summary>
    /// The file stays on the server; only the next catalog no longer names it.
    /// </summary>
    public void Remove(string name) => listed.RemoveAll(b => b.Name == name);

    public void LoadCatalog()
    {
        var catalog = new AssetBundleCatalog(7, listed);
        // The catalog is itself a bundle, and must be on the server before the manager asks for
        // it.
        Server.Files[AssetBundleUtility.GetFileNameFromAssetBundleName(AssetBundleUtility.RootName)] = new BundleWriter("android")
            .Data(AssetBundleCatalog.AssetName, catalog)
            .ToArray();
        var isDone = false;
        using (World.Enter())
            Manager.LoadRootManifest(() => isDone = true);
        Until(() => isDone);
    }

    public IAssetBundle Load(string name)
    {
        using var _ = World.Enter();
        var bundle = Manager.LoadAssetBundle(name)!;
        Until(() => bundle.isDone);
        return bundle;
    }

    /// <summary>
    /// Null where the bundle has no text asset.
    /// </summary>
    public string? TextOf(string name) => (Load(name).LoadAsset(typeof(TextAsset))?.Value as TextAsset)?.Text;

    public void Flush() => Store.Flush().Wait();

    public void Until(Func<bool> condition) => Patience.Until(condition, static () => "It never happened.", () => World.Step(1 / 60f));

    public void Dispose()
    {
        World.Dispose();
        Server.Dispose();
        // Waits for the store's writes before their folder is deleted.
        Flush();
        Directory.Delete(root, recursive: true);
    }

    private sealed class Player(Harbour harbour) : IAssetHost
    {
        public IDisposable ShowLoading(bool isDownload)
        {
            harbour.Shown++;
            return new Hold(() => harbour.Shown--);
        }

        public void ShowProgress(float progress) => harbour.Progress.Add(progress);

        public void ReturnToTitle() => harbour.Returns++;

        public IEnumerator ShowDownloadError(DownloadErrorHandle error, Action<DownloadErrorHandling> onChosen)
        {
            harbour.Dialogs.Add(error);
            // The answer comes a step later at the earliest, as from a real dialog.
            yield return null;
            onChosen(harbour.Answers.TryDequeue(out var answer) ? answer : DownloadErrorHandling.Ignore);
        }
    }

    private sealed class Hold(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
