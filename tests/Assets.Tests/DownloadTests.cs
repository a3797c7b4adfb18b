/*
 * Runs downloads through a Harbour against a server that fails by script, and checks what the
 * player is told and what is left on the disk. A test adds files, calls LoadCatalog and then loads
 * by name; answers to expected dialogs must be queued before the load that raises them. Restart
 * stands for a new start of the program: LoadCatalog has to follow it, and Flush has to come
 * before it where the saved index matters.
 */
using System.Net;
using System.Net.Sockets;
using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Data.Save;
using Vortan.Engine;

namespace Vortan.Tests;

public sealed class DownloadTests
{
    /// <summary>
    /// 0200 and 0404 match the status that the server had sent. A file that is too long and one
    /// with a wrong byte share a code.
    /// </summary>
    [Theory]
    [InlineData(Fault.Silent, "9001")]
    [InlineData(Fault.CutOff, "0200")]
    [InlineData(Fault.Longer, "9002")]
    [InlineData(Fault.Damaged, "9002")]
    [InlineData(Fault.Missing, "0404")]
    public void EveryDownloadEndsWithTheFileOrTheDialog(Fault fault, string code)
    {
        // Four silent answers would each last the full patience, so this case cuts it to half a
        // second.
        using var harbour = new Harbour(mostSilence: fault == Fault.Silent ? .5 : Patience.MostSeconds);
        var file = harbour.Add("place", "good");
        harbour.LoadCatalog();

        // Three failures pass unseen; the fourth asks the player, who tries again.
        harbour.Server.Script[file] = new(Enumerable.Repeat(fault, 4));
        // The four faults are used up when this answer is given, so the fifth request gets the
        // good file.
        harbour.Answers.Enqueue(DownloadErrorHandling.Retry);
        Assert.Equal("good", harbour.TextOf("Place"));
        // Assert.Single also proves that the first three failures raised no dialog.
        Assert.Equal($"AB{file[..6].ToUpperInvariant()}-{code}", Assert.Single(harbour.Dialogs).ErrorCode);
        Assert.True(harbour.Manager.IsCachedAssetBundle("place"));
        // Nothing else is left of the failures.
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(harbour.Store.PathOf("place"))!, $"{file}*"));
    }

    /// <summary>Servers that restart, or take no more lines, close a new one at once. That can come as a bare <see cref="SocketException"/>.</summary>
    [Fact]
    public async Task ADownloadEndsWhenItsNewLineIsClosedAtOnce()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var client = new HttpClient(
            new SocketsHttpHandler
            {
                ConnectCallback = async (_, stop) =>
                {
                    var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
                    // This completes before the accept below, because the system queues the
                    // connection for the listener.
                    await socket.ConnectAsync(listener.LocalEndpoint, stop);
                    (await listener.AcceptSocketAsync(stop)).Close(0);
                    // Waits without limit until the close has arrived, so that the HTTP client is
                    // handed a line that is already dead.
                    socket.Poll(-1, SelectMode.SelectRead);
                    return new NetworkStream(socket, ownsSocket: true);
                },
            }
        );
        // The host and port here do not matter, since ConnectCallback goes to the listener. The
        // failure must come back as a result, not as an exception.
        var (result, _) = await new BundleDownloads(client).Get("http://localhost/file");
        Assert.False(result.IsGood);
    }

    /// <summary>The sign keeps touches away, so it must not appear while the player is busy with something else.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void WhatComesAheadOfTimeShowsNoSign(bool isAhead)
    {
        using var harbour = new Harbour();
        harbour.Add("place", "good");
        harbour.LoadCatalog();
        using var _ = harbour.World.Enter();
        var loader = new SceneObject("loader").Add(new AssetLoader(new LocalSaveData.StreamingPath()));
        var (loaded, most) = ((LoadedAsset?)null, 0);
        loader.Run(loader.Loading("place", typeof(TextAsset), "Text", "pool", isLoading: true, asset => loaded = asset, isAhead));
        harbour.Until(() =>
        {
            // The sign may be gone again once the asset is there, so the highest count is kept
            // during the wait.
            most = Math.Max(most, harbour.Shown);
            return loaded != null;
        });
        Assert.Equal(isAhead ? 0 : 1, most);
    }

    [Fact]
    public void AFullDiskIsToldAndLeavesNothingHalfWritten()
    {
        // Every file that the store creates is such a stream, so the first write of the download
        // fails.
        using var harbour = new Harbour(_ => new FullDisk());
        harbour.Add("place", "good");
        harbour.LoadCatalog();
        Assert.Null(harbour.TextOf("place"));
        Assert.True(Assert.Single(harbour.Dialogs).IsDiskFull);
        Assert.False(File.Exists(harbour.Store.PathOf("place")));

        // After the player has made room it works.
        harbour.Create = null;
        harbour.Restart();
        harbour.LoadCatalog();
        Assert.Equal("good", harbour.TextOf("place"));
    }

    [Fact]
    public void AnIndexThatCannotBeWrittenIsToldBeforeMoreIsLost()
    {
        using var harbour = new Harbour();
        foreach (var name in new[] { "one", "two" })
            harbour.Add(name);
        harbour.LoadCatalog();
        var index = Path.Combine(harbour.DataFolder, "streamingassetbundles", "index");
        File.Delete(index);
        // A folder with something in it takes the place of the index, so that no file can be
        // written under that name.
        Directory.CreateDirectory(Path.Combine(index, "in the way"));
        harbour.Load("one");
        // "one" itself loads without a dialog. The failed save just sets this flag, and the next
        // load, "two", tells the player.
        harbour.Until(() => harbour.Store.IsSaveErrorOfCacheInfo);
        harbour.Load("two");
        Assert.True(Assert.Single(harbour.Dialogs).IsDiskFull);

        // As soon as it can be written again, everything counts.
        Directory.Delete(index, recursive: true);
        harbour.Answers.Enqueue(DownloadErrorHandling.Retry);
        harbour.Add("three", "three");
        harbour.LoadCatalog();
        Assert.Equal("three", harbour.TextOf("three"));
        // The index must be on the disk before the restart, or "three" would count as not cached.
        harbour.Flush();
        harbour.Restart();
        harbour.LoadCatalog();
        Assert.True(harbour.Manager.IsCachedAssetBundle("three"));
    }

    [Fact]
    public void RequestsWaitForTheCatalogue()
    {
        using var harbour = new Harbour();
        harbour.Add("place", "one");
        harbour.LoadCatalog();
        using var _ = harbour.World.Enter();
        // The catalogue is on its way again and nobody waits for it here; the load that follows
        // has to do so.
        harbour.Manager.LoadRootManifest();
        Assert.Equal("one", harbour.TextOf("place"));
        Assert.Empty(harbour.Dialogs);
    }

    [Fact]
    public void AReturnToTheTitleEndsAllWaiting()
    {
        using var harbour = new Harbour();
        string[] broken = [harbour.Add("broken"), harbour.Add("as well")];
        harbour.Add("other");
        harbour.LoadCatalog();
        foreach (var file in broken)
        {
            harbour.Server.Script[file] = new(Enumerable.Repeat(Fault.Missing, 4));
            // Both files get an answer, as either may fail first, yet the player must return to
            // the title once.
            harbour.Answers.Enqueue(DownloadErrorHandling.GotoTitle);
        }
        using var _ = harbour.World.Enter();
        var calls = 0;
        foreach (var name in new[] { "broken", "as well", "other", "broken" })
            harbour.Manager.LoadAssetBundle(name, _ => calls++);
        // All four callbacks must come, also for the failed bundles and for "broken", which is
        // asked for twice. A forgotten one would keep this from ending.
        harbour.Until(() => calls == 4);
        Assert.Equal(1, harbour.Returns);
        Assert.NotNull(harbour.TextOf("other"));
    }

    [Fact]
    public void TheIndexSurvivesAKillAndDamage()
    {
        using var harbour = new Harbour();
        var file = harbour.Add("place", "one");
        harbour.LoadCatalog();
        harbour.Load("place");
        harbour.Flush();

        // A program that was killed leaves half of a file behind, and a whole one that it had no time to list.
        harbour.Add("later", "later");
        var half = $"{harbour.Store.PathOf("place")}.0.part";
        File.WriteAllBytes(half, [1, 2, 3]);
        // The bytes lie under the right name but are not in the index, so they must not be taken
        // for the bundle.
        File.WriteAllBytes(harbour.Store.PathOf("later"), [1, 2, 3]);
        harbour.Restart();
        harbour.LoadCatalog();
        Assert.False(File.Exists(half));
        Assert.Equal("later", harbour.TextOf("later"));
        Assert.Equal("one", harbour.TextOf("place"));
        // One request over both runs: after the restart "place" came from the disk.
        Assert.Single(harbour.Server.Requests, file);

        // A file that was damaged on the disk is fetched again, without a word to the player.
        File.WriteAllBytes(harbour.Store.PathOf("place"), [1, 2, 3]);
        harbour.Restart();
        harbour.LoadCatalog();
        Assert.Equal("one", harbour.TextOf("place"));
        Assert.Empty(harbour.Dialogs);

        // So is everything when the index itself is gone.
        harbour.Flush();
        File.WriteAllText(Path.Combine(harbour.DataFolder, "streamingassetbundles", "index"), "nonsense");
        harbour.Restart();
        harbour.LoadCatalog();
        // Asked before TextOf, which fetches the file and so caches it again.
        Assert.False(harbour.Manager.IsCachedAssetBundle("place"));
        Assert.Equal("one", harbour.TextOf("place"));
    }

    [Fact]
    public void OnlyOwnFilesAreDeleted()
    {
        using var harbour = new Harbour();
        var foreign = Path.Combine(harbour.Root, "letter.txt");
        File.WriteAllText(foreign, "dear");
        harbour.Add("old");
        // Used as a path below the bundle folder, this name would climb two folders up to a file
        // that is not the game's.
        harbour.Add("../../letter.txt");
        harbour.LoadCatalog();
        harbour.Load("old");
        harbour.Load("../../letter.txt");
        Assert.Equal("dear", File.ReadAllText(foreign));

        // Files that the next catalogue no longer lists are deleted from the cache, which must not
        // reach the letter.
        harbour.Remove("old");
        harbour.Remove("../../letter.txt");
        harbour.LoadCatalog();
        Assert.False(File.Exists(harbour.Store.PathOf("old")));
        Assert.Equal("dear", File.ReadAllText(foreign));

        // A folder that leads elsewhere is left alone.
        var bundles = Path.Combine(harbour.DataFolder, "streamingassetbundles");
        harbour.Flush();
        Directory.Delete(bundles, recursive: true);
        // The bundle folder is now a link to the folder with the letter, so cleaning through it
        // would delete foreign files.
        Directory.CreateSymbolicLink(bundles, harbour.Root);
        harbour.Restart();
        harbour.LoadCatalog();
        harbour.Manager.CleanCache();
        Assert.Equal("dear", File.ReadAllText(foreign));
        harbour.Flush();
        // Without recursion this removes the link and leaves its target alone.
        Directory.Delete(bundles);
    }

    private sealed class FullDisk : MemoryStream
    {
        /// <summary>
        /// Array, span and asynchronous writes all end here in a type derived from MemoryStream.
        /// The exception carries a message but no system code for a full disk, and IsDiskFull must
        /// be true all the same.
        /// </summary>
        public override void Write(byte[] buffer, int offset, int count) => throw new IOException("No space left on device");
    }
}
