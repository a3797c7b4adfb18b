using SkiaSharp;
using Vortan.Assets.Holders;
using Vortan.Data.Files;
using Vortan.Engine;

namespace Vortan.Tests;

public sealed class WebPictureTests
{
    /// <summary>Fails so many times, then has the picture.</summary>
    private sealed class SlowPainter(int failures, int status) : IDownloads
    {
        public int Requests { get; private set; }

        public Download Get(string address)
        {
            var download = new Download();
            if (Requests++ < failures)
                download.End([], "not yet", status);
            else
            {
                using var bitmap = new SKBitmap(2, 2);
                using var png = bitmap.Encode(SKEncodedImageFormat.Png, 100);
                download.End(png.ToArray());
            }
            return download;
        }
    }

    [Theory]
    [InlineData(2, 0, true, 3)]
    [InlineData(5, 0, false, 3)]
    // The server has refused: asking again at once would change nothing.
    [InlineData(1, 404, false, 1)]
    public async Task AsksAgainForAPictureThatFailed(int failures, int status, bool isThere, int requests)
    {
        var (world, server) = (new World(), new SlowPainter(failures, status));
        world.AddService<IDownloads>(server);
        using var _ = world.Enter();
        var pictures = WWWTextureHolder.Of(world);
        Assert.Equal(isThere, await pictures.RequestSprite("banner") != null);
        Assert.Equal(requests, server.Requests);
        // Where the first request ended without the picture, the next one fetches it.
        Assert.NotNull(await pictures.RequestSprite("banner"));
    }
}
