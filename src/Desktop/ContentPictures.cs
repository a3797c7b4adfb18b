/*
 * Finds a picture in the quickest place that has it: a sprite still in memory, a PNG file, or its
 * recipe. Get decides under a lock and starts at most one Load at a time for a key. Load waits for
 * its turn, reads or paints the texture, and moves the key from running to shown. The lock on
 * shown guards both dictionaries.
 */
using System.Security.Cryptography;
using System.Text;
using Vortan.Content;
using Vortan.Content.Pictures;
using Vortan.Engine;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Game.Ui;

namespace Vortan.Desktop;

/// <summary>Pictures straight from their recipes. Each is painted once and then kept as a file, until the recipes change.</summary>
public sealed class ContentPictures : IPictures
{
    /// <summary>
    /// Stays unmade as long as files can answer every request.
    /// </summary>
    private readonly Lazy<PictureBook> book = new(() => new ContentPack().Pictures);
    /// <summary>
    /// Weak, so that sprites nobody uses can be collected; the file then brings them back.
    /// </summary>
    private readonly Dictionary<string, WeakReference<Sprite>> shown = [];
    private readonly Dictionary<string, Task<Sprite>> running = [];
    /// <summary>
    /// Half the processors, but at least two: 8 give 4 turns, 1 gives 2.
    /// </summary>
    private readonly SemaphoreSlim turns = new(Math.Max(2, Environment.ProcessorCount / 2));
    private readonly string folder;

    public ContentPictures(string folder)
    {
        // Every build of the recipes has a number of its own.
        this.folder = Path.Combine(folder, typeof(PictureBook).Module.ModuleVersionId.ToString("N"));
        // The parameter is the common folder, the field this build's own. A new build deletes the
        // whole common folder, so nothing else may be kept there.
        if (Directory.Exists(folder) && !Directory.Exists(this.folder)) Directory.Delete(folder, recursive: true);
        Directory.CreateDirectory(this.folder);
    }

    public Task<Sprite> Get(string bundle, string name)
    {
        var key = PictureBook.Key(bundle, name);
        lock (shown)
        {
            if (shown.TryGetValue(key, out var place) && place.TryGetTarget(out var sprite)) return Task.FromResult(sprite);
            // Load can't remove its key before it is entered here, as removing needs the same
            // lock.
            return running.TryGetValue(key, out var task) ? task : running[key] = Task.Run(() => Load(key, bundle, name));
        }
    }

    private async Task<Sprite> Load(string key, string bundle, string name)
    {
        // Stands before the try, so that the finally releases only a turn that was taken.
        await turns.WaitAsync().ConfigureAwait(false);
        try
        {
            // A hash gives a valid file name of fixed length whatever characters the key has.
            var file = Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(key)))[..32] + ".png");
            if (PngFiles.ReadPng(file, name) is not { } texture)
            {
                texture = book.Value.Get(bundle, name).Draw();
                Keep(texture, file);
            }
            var sprite = new Sprite(name, texture);
            // Precedes the removal from running, so that a Get in between finds the key. After a
            // failure it is in neither, and the next Get tries again.
            lock (shown) shown[key] = new WeakReference<Sprite>(sprite);
            return sprite;
        }
        finally
        {
            turns.Release();
            lock (shown) running.Remove(key);
        }
    }

    /// <summary>A full disk costs time at the next start, nothing else.</summary>
    private static void Keep(Texture texture, string file)
    {
        // The process id keeps two running games from writing the same unfinished file; the move
        // then puts a complete one in place.
        var half = $"{file}.{Environment.ProcessId}";
        try
        {
            texture.SavePng(half);
            File.Move(half, file, overwrite: true);
        }
        catch (IOException error) { Log.Warning($"The picture {texture.Name} was not kept: {error.Message}"); }
    }
}
