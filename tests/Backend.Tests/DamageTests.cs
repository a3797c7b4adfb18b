/*
 * Damages files in the data folder between two starts and checks that the player written before is
 * still found under the same name. Each test instance makes its own temporary folder, hands it to
 * the harbours it opens and deletes it at the end, so they have to be closed by then.
 */
using Vortan.Api;

namespace Vortan.Tests;

/// <summary>Files that a disk has damaged between two starts.</summary>
public sealed class DamageTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("backend");

    public void Dispose() => folder.Delete(true);

    /// <summary>
    /// The number is the share of the file that is kept: 1.0 leaves its length, 0.5 cuts it in
    /// half, 0.0 leaves it empty and null deletes it.
    /// </summary>
    [Theory]
    [InlineData("players.db", 1.0, true)]
    [InlineData("players.db", 0.5, false)]
    [InlineData("players.db", 0.0, false)]
    [InlineData("players.db", null, false)]
    [InlineData("players.db.copy", 0.5, false)]
    [InlineData("server.p12", 0.5, false)]
    public async Task ThePlayerFindsEverythingAsItWas(string file, double? part, bool isScrambled)
    {
        byte[] guid;
        // The block closes the harbour before the files are touched.
        await using (var harbour = await Harbour.Open(folder: folder))
        {
            using var client = harbour.Create();
            client.Ask(new UpdateUserNameRequest(0, "Ada"));
            guid = client.Guid;
        }
        var path = Path.Combine(folder.FullName, file);
        var bytes = File.ReadAllBytes(path);
        if (isScrambled)
            Array.Fill(bytes, (byte)7, 0, bytes.Length / 2);
        if (part is { } share)
            File.WriteAllBytes(path, bytes[..(int)(bytes.Length * share)]);
        else
            File.Delete(path);

        // The second start shows that what the first one left behind can be opened too.
        for (var start = 0; start < 2; start++)
        {
            await using var harbour = await Harbour.Open(folder: folder);
            using var client = harbour.Enter(guid);
            Assert.Equal("Ada", client.Ask(new GetHomeInfoRequest()).UserStatus.PlayerName.Str);
        }
    }

    /// <summary>Two programs that begin at once in a new folder share what the first one makes.</summary>
    [Fact]
    public async Task TwoMayBeginAtOnce()
    {
        var starts = await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Task.Run(() => Harbour.Open(folder: folder))));
        foreach (var harbour in starts)
        {
            using var client = harbour.Create();
            Assert.Equal(0, client.Ask(new GetHomeInfoRequest()).ResultStatus);
        }
        foreach (var harbour in starts)
            await harbour.DisposeAsync();
    }
}
