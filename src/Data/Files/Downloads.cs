/*
 * Fetches files and posts forms over HTTP in the background and gives the caller a Download to
 * watch at once. HttpDownloads runs each request on a pool thread, reads the body in parts,
 * reports progress and then ends the Download with bytes or an error. Connect builds the client
 * for it: its handler keeps one set of open connections, remembers the addresses at both ends of
 * the newest one and opens a new set when these show that the network has changed. Requests run in
 * parallel, so a lock guards that shared state.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Glyphset.Runtime.IO;
using Vortan.Engine;

namespace Vortan.Data.Files;

/// <summary>A file on its way. It always ends, with bytes or with an error.</summary>
public sealed class Download : IWait
{
    /// <summary>
    /// Code that awaits the end resumes on its own, not inside End on the thread that is
    /// downloading.
    /// </summary>
    private readonly TaskCompletionSource ended = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>0 to 1.</summary>
    public float Progress { get; private set; }
    public string? Error { get; private set; }

    /// <summary>The server's answer when it was a refusal, 0 when there was none.</summary>
    public int Status { get; private set; }
    public byte[] Bytes { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes);
    public bool IsDone => ended.Task.IsCompleted;
    public Task Ended => ended.Task;

    public void Report(float progress) => Progress = progress;

    /// <summary>
    /// Call it once for each download: a second call throws, because the task is already complete.
    /// Progress becomes 1 after an error too, so only Error tells whether it worked.
    /// </summary>
    public void End(byte[] bytes, string? error = null, int status = 0)
    {
        (Bytes, Error, Status, Progress) = (bytes, error, status, 1);
        // Comes last, so that whoever waited finds the results already set.
        ended.SetResult();
    }
}

/// <summary>
/// A class that only fetches can leave out Post, which then throws when called.
/// </summary>
public interface IDownloads
{
    Download Get(string address);

    /// <summary>Sends a form.</summary>
    /// <param name="authorization">A header of that name.</param>
    Download Post(string address, IReadOnlyDictionary<string, string> fields, string authorization = "") =>
        throw new NotSupportedException();
}

public sealed class HttpDownloads(HttpClient client) : IDownloads
{
    /// <summary>Six players can share an address: servers take only 100 lines from each.</summary>
    private const int MostLines = 16;

    /// <summary>
    /// 64 MiB. A body of exactly this size still passes; one byte more ends the download with an
    /// error.
    /// </summary>
    private const int MostBytes = 64 << 20;

    /// <summary>A server that sends nothing for this long counts as lost. Large files can take as long as they need.</summary>
    public TimeSpan MostSilence { get; init; } = TimeSpan.FromSeconds(15);

    /// <summary>Fetches only from the game's servers, which no proxy reaches on this machine.</summary>
    public static HttpClient Connect(CertStore trusted) => new(new Lines(trusted)) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>They stay open for later requests. After a change of the network no answer would come over them, and requests get new ones.</summary>
    private sealed class Lines(CertStore trusted) : HttpMessageHandler
    {
        private readonly ChainCertificateValidator validator = new(trusted, null);
        private readonly Lock sync = new();
        private HttpMessageInvoker? kept;

        /// <summary>Of the newest line.</summary>
        private (IPAddress Here, IPEndPoint[] There)? ends;

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            HttpMessageInvoker lines;
            lock (sync)
            {
                // Those before close by themselves when nothing uses them any more.
                if (ends is var (here, there) && Tcp.HasMoved(here, there))
                    (kept, ends) = (null, null);
                lines = kept ??= Open();
            }
            // Outside the lock, which covers only the choice of lines, so requests don't wait for
            // each other.
            return lines.SendAsync(request, stop);
        }

        protected override void Dispose(bool disposing)
        {
            kept?.Dispose();
            base.Dispose(disposing);
        }

        /// <summary>
        /// Runs under the lock, at the first request and again after a move.
        /// </summary>
        private HttpMessageInvoker Open() =>
            new(
                new SocketsHttpHandler
                {
                    UseProxy = false,
                    MaxConnectionsPerServer = MostLines,
                    ConnectCallback = Reach,
                    SslOptions =
                    {
                        RemoteCertificateValidationCallback = (_, own, _, _) =>
                            own is X509Certificate2 known && validator.Validate([known]),
                    },
                }
            );

        /// <summary>
        /// Runs for each new connection, not for each request: a request that finds a free line
        /// skips it.
        /// </summary>
        private async ValueTask<Stream> Reach(SocketsHttpConnectionContext way, CancellationToken stop)
        {
            var addresses = await Dns.GetHostAddressesAsync(way.DnsEndPoint.Host, stop);
            var socket = await Tcp.Reach(addresses, way.DnsEndPoint.Port, stop);
            // The address that the system chose for this connection, known only once the socket is
            // connected.
            var here = ((IPEndPoint)socket.LocalEndPoint!).Address;
            lock (sync)
                ends = (here, [.. addresses.Select(address => new IPEndPoint(address, way.DnsEndPoint.Port))]);
            return new NetworkStream(socket, ownsSocket: true);
        }
    }

    public Download Get(string address) => Send(() => new HttpRequestMessage(HttpMethod.Get, address));

    public Download Post(string address, IReadOnlyDictionary<string, string> fields, string authorization = "") =>
        Send(() =>
        {
            var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = new FormUrlEncodedContent(fields) };
            if (authorization != "")
                request.Headers.TryAddWithoutValidation("Authorization", authorization);
            return request;
        });

    /// <summary>
    /// Takes a factory, not a request, so that a malformed address throws inside Run and becomes
    /// the download's error instead of reaching the caller.
    /// </summary>
    private Download Send(Func<HttpRequestMessage> make)
    {
        var download = new Download();
        // Nobody watches this task: Run turns exceptions into the download's error.
        _ = Task.Run(() => Run(make, download));
        return download;
    }

    private async Task Run(Func<HttpRequestMessage> make, Download download)
    {
        using var silence = new CancellationTokenSource(MostSilence);
        try
        {
            using var request = make();
            request.Headers.CacheControl = new CacheControlHeaderValue { NoCache = true };
            // Returns as soon as the headers are there. Otherwise the whole body would have to
            // arrive within the first span of silence, and progress could not be shown.
            using var answer = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token);
            answer.EnsureSuccessStatusCode();
            var length = answer.Content.Headers.ContentLength;
            using var stream = await answer.Content.ReadAsStreamAsync(silence.Token);
            // The announced length only sets the first capacity, at most 16 MiB; the stream grows
            // as needed. Without a length it starts at 0.
            var bytes = new MemoryStream((int)Math.Clamp(length ?? 0, 0, 1 << 24));
            var part = new byte[64 * 1024];
            for (int count; (count = await stream.ReadAsync(part, silence.Token)) > 0; )
            {
                // Each part starts the wait anew. With 15 seconds, a file may take minutes if no
                // gap lasts that long.
                silence.CancelAfter(MostSilence);
                if (bytes.Length + count > MostBytes)
                    throw new InvalidDataException("The server sends too much.");
                bytes.Write(part, 0, count);
                // Without an announced length Progress stays 0 until the end.
                if (length > 0)
                    download.Report((float)bytes.Length / length.Value);
            }
            download.End(bytes.ToArray());
        }
        catch (Exception error)
        {
            // Parts that did arrive are dropped. A 404 gives status 404; a failed connection or a
            // silent server gives 0.
            download.End(
                [],
                error is OperationCanceledException ? "The server stopped sending." : error.Message,
                (int)((error as HttpRequestException)?.StatusCode ?? 0)
            );
        }
    }
}
