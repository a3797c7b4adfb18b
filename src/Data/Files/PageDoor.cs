using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Vortan.Engine;

namespace Vortan.Data.Files;

/// <summary>
/// Lets the player's browser read pages of servers whose certificate only the game knows. The browser asks this machine, and the game fetches
/// the page.
/// </summary>
public sealed class PageDoor(IDownloads downloads, Uri server) : IDisposable
{
    private const int MostRequestBytes = 64 * 1024;

    /// <summary>
    /// The Content-Security-Policy sent with each page. It blocks scripts, because the server may not be trustworthy and a script on a page
    /// from 127.0.0.1 could send requests to other programs on this machine.
    /// </summary>
    private const string Rules = "sandbox; default-src 'none'; img-src data:; style-src 'unsafe-inline'";

    private readonly TcpListener listener = new(IPAddress.Loopback, 0);

    /// <summary>
    /// The pages that the game has opened, by path. Requests for any other path are refused, because other websites can make the browser
    /// send requests to this listener.
    /// </summary>
    private readonly ConcurrentDictionary<string, Uri> pages = [];
    private bool isOpen;

    /// <summary>The local address under which the browser can read this page. Addresses of other servers are returned unchanged.</summary>
    public Uri AddressOf(Uri page)
    {
        if (page.Scheme != Uri.UriSchemeHttps || page.Authority != server.Authority)
            return page;
        try
        {
            if (!isOpen)
            {
                listener.Start();
                isOpen = true;
                _ = Open();
            }
        }
        catch (SocketException error)
        {
            Log.Warning($"The browser has to fetch pages itself, and warns of their certificate: {error.Message}");
            return page;
        }
        pages[page.PathAndQuery] = page;
        return new Uri($"http://{listener.LocalEndpoint}{page.PathAndQuery}");
    }

    public void Dispose() => listener.Dispose();

    private async Task Open()
    {
        try
        {
            while (true)
                try
                {
                    _ = Answer(await listener.AcceptTcpClientAsync().ConfigureAwait(false));
                }
                catch (SocketException error) when (error.SocketErrorCode == SocketError.ConnectionReset)
                { /* Browsers open lines in advance, and close some before they are accepted. */
                }
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        { /* The game has ended. */
        }
    }

    private async Task Answer(TcpClient browser)
    {
        using var _ = browser;
        try
        {
            var stream = browser.GetStream();
            var (request, length) = (new byte[MostRequestBytes], 0);
            while (!request.AsSpan(0, length).EndsWith("\r\n\r\n"u8))
            {
                var count = await stream.ReadAsync(request.AsMemory(length)).ConfigureAwait(false);
                if (count == 0)
                    return;
                length += count;
            }
            if (
                Encoding.ASCII.GetString(request, 0, length).Split(' ') is not ["GET", var path, ..]
                || !pages.TryGetValue(path, out var address)
            )
                return;
            var page = downloads.Get(address.AbsoluteUri);
            await page.Ended.ConfigureAwait(false);
            var head = $"""
                HTTP/1.1 {(page.Error == null ? "200 OK" : "502 Bad Gateway")}
                Content-Type: text/html; charset=utf-8
                Content-Length: {page.Bytes.Length}
                Content-Security-Policy: {Rules}
                Connection: close


                """;
            await stream.WriteAsync(Encoding.ASCII.GetBytes(head.ReplaceLineEndings("\r\n"))).ConfigureAwait(false);
            await stream.WriteAsync(page.Bytes).ConfigureAwait(false);
        }
        catch (IOException)
        { /* The browser has left. */
        }
    }
}
