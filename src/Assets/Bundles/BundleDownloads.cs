using System.IO.Hashing;
using System.Net.Sockets;

namespace Vortan.Assets.Bundles;

/// <summary>How a download or the opening of a bundle ended. No error text means success.</summary>
/// <param name="ResponseCode">-1 when no server answered.</param>
/// <param name="Cause">What the system said when a file could not be written.</param>
public sealed record BundleResult(string Error = "", int ResponseCode = -1, Bundle? Bundle = null, string Cause = "")
{
    public bool IsGood => Error == "";
}

/// <summary>Error texts. Codes for the player are derived from them.</summary>
public static class BundleErrors
{
    public const string ManualTimeout = "Manual Timeout",
        CRCMismatch = "CRC Mismatch",
        CacheCRCMismatch = "Cache CRC Mismatch",
        FileNotFound = "File Not Found",
        CacheFileNotFound = "Cache File Not Found",
        DiskFull = "Disk Full",
        AlreadyLoaded = "already loaded";
}

/// <summary>
/// Fetches files from the data server, straight to the disk. Until a file is complete and its check sum is right, it has a temporary
/// name.
/// </summary>
public sealed class BundleDownloads(HttpClient client)
{
    private const int Portion = 64 * 1024,
        Largest = 64 << 20;

    /// <summary>A slow download can take as long as it needs, a silent one is given up.</summary>
    public TimeSpan MostSilence { get; init; } = TimeSpan.FromSeconds(30);

    /// <summary>Opens the file to write to.</summary>
    public Func<string, Stream> Create { get; init; } =
        static path =>
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            return new FileStream(path, FileMode.CreateNew, FileAccess.Write);
        };

    /// <summary>Small files for the memory only.</summary>
    public async Task<(BundleResult Result, byte[] Bytes)> Get(string url)
    {
        var bytes = new MemoryStream();
        var result = await Copy(url, (part, count) => bytes.Write(part, 0, count), Largest, static _ => { }).ConfigureAwait(false);
        return (result, bytes.ToArray());
    }

    /// <param name="crc">0 when the catalogue is older than the file: then any complete file will do.</param>
    public async Task<BundleResult> Save(string url, string path, uint size, uint crc, Action<float> onProgress)
    {
        var part = $"{path}.{Guid.NewGuid():N}.part";
        try
        {
            var sum = new Crc32();
            BundleResult result;
            long length;
            var file = Create(part);
            await using (file.ConfigureAwait(false))
            {
                result = await Copy(
                        url,
                        (portion, count) =>
                        {
                            file.Write(portion, 0, count);
                            sum.Append(portion.AsSpan(0, count));
                        },
                        crc == 0 ? Largest : size,
                        onProgress
                    )
                    .ConfigureAwait(false);
                length = file.Length;
            }
            if (!result.IsGood)
                return result;
            if (crc != 0 && (length != size || sum.GetCurrentHashAsUInt32() != crc))
                return result with { Error = BundleErrors.CRCMismatch };
            File.Move(part, path, overwrite: true);
            return result;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return new BundleResult(BundleErrors.DiskFull, Cause: error.Message);
        }
        finally
        {
            try
            {
                File.Delete(part);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Engine.Log.Warning($"A part of a download stays behind: {error.Message}");
            }
        }
    }

    private async Task<BundleResult> Copy(string url, Action<byte[], int> write, long most, Action<float> onProgress)
    {
        using var silence = new CancellationTokenSource(MostSilence);
        var code = -1;
        try
        {
            using var answer = await client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, silence.Token).ConfigureAwait(false);
            code = (int)answer.StatusCode;
            if (!answer.IsSuccessStatusCode)
                return new BundleResult($"HTTP/1.1 {code} {answer.ReasonPhrase}", code);
            using var source = await answer.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
            var part = new byte[Portion];
            var (done, whole) = (0L, answer.Content.Headers.ContentLength ?? most);
            for (int count; (count = await source.ReadAsync(part, silence.Token).ConfigureAwait(false)) > 0; )
            {
                silence.CancelAfter(MostSilence);
                // More than the catalogue promises is a wrong file, however much of it may follow.
                if ((done += count) > most)
                    return new BundleResult(BundleErrors.CRCMismatch, code);
                try
                {
                    write(part, count);
                }
                catch (IOException error)
                {
                    return new BundleResult(BundleErrors.DiskFull, code, Cause: error.Message);
                }
                onProgress((float)done / whole);
            }
            return new BundleResult(ResponseCode: code);
        }
        catch (OperationCanceledException)
        {
            return new BundleResult(BundleErrors.ManualTimeout, code);
        }
        catch (Exception error)
            when (error is HttpRequestException or SocketException or IOException or InvalidOperationException or UriFormatException)
        {
            return new BundleResult(error.Message, code);
        }
    }
}
