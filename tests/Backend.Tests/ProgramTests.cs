/*
 * Tests the servers from outside, over real connections or as a process of their own. Run starts
 * the program with faulty arguments and gathers its exit code and error output. Open starts
 * servers with encrypted pages in this process, which the other two tests reach with the right and
 * with a wrong certificate mark. Both work in the temporary folder, which goes away after each
 * test.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using Glyphset.Runtime.IO;
using Vortan.Backend;
using Vortan.Data.Files;

namespace Vortan.Tests;

/// <summary>The servers in a program of their own.</summary>
public sealed class ProgramTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("backend");

    public void Dispose() => folder.Delete(true);

    [Fact]
    public async Task AMistakeIsToldInOneSentence()
    {
        // Port 0 lets the system pick a free one, which this listener then holds for the whole
        // test.
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        // It is the last of the three that the servers need.
        var port = ((IPEndPoint)other.LocalEndpoint).Port - 2;
        var file = Path.Combine(folder.FullName, "file");
        File.WriteAllText(file, "");
        // Each pair holds the arguments and a piece of the expected sentence. The last two need
        // something real in the way: a file where a folder should be, and the port taken above.
        foreach (
            var (args, told) in new[]
            {
                ("--dta players", "--dta"),
                ("--data", "--data needs a value"),
                ("--port 0", "--port takes"),
                ("--host play.example.org:5000", "--host takes"),
                ("--start old", "--start takes"),
                ("--closed tomorrow", "--closed takes"),
                ($"--data {file}", file),
                ($"--data players --port {port}", "Another program uses"),
            }
        )
        {
            var (code, output) = await Run(args);
            // Assert.Single demands one line, so a stack trace would fail the test even if it held
            // the right words.
            Assert.Equal(1, code);
            Assert.Contains(told, Assert.Single(output.Trim().Split('\n')));
        }
    }

    /// <summary>Sign-in pages ask for passwords.</summary>
    [Fact]
    public async Task PagesAreEncryptedAndTheirServerIsKnown()
    {
        await using var servers = await Open();
        // Reads the index with a client that expects the given mark, and returns the error, or
        // null on success.
        async Task<string?> Get(string mark)
        {
            using var client = HttpDownloads.Connect(new CertStore { Mark = mark });
            var index = new HttpDownloads(client) { MostSilence = Client.Longest }.Get(servers.Addresses.DataServer + "index");
            await index.Ended;
            return index.Error;
        }
        Assert.Equal(Uri.UriSchemeHttps, servers.Addresses.Web.Scheme);
        Assert.Null(await Get(servers.Addresses.Mark));
        // A mark of the right length but with other digits, so that it fails by its value and not
        // by its form.
        Assert.NotNull(await Get(new string('0', CertStore.MarkDigits)));

        // Browsers would prefer the other one. There, one line could ask for many files at once, and fill the memory with them.
        using var line = new TcpClient(servers.Addresses.Host, servers.Addresses.Web.Port);
        // Accepts whatever certificate comes, because this connection is just there to see which
        // protocol is agreed on.
        using var browser = new SslStream(line.GetStream(), false, static (_, _, _, _) => true);
        // Offers HTTP/2 first, as a browser would. The server has to pass over it and choose
        // HTTP/1.1.
        await browser.AuthenticateAsClientAsync(
            new SslClientAuthenticationOptions { ApplicationProtocols = [SslApplicationProtocol.Http2, SslApplicationProtocol.Http11] }
        );
        Assert.Equal(SslApplicationProtocol.Http11, browser.NegotiatedApplicationProtocol);
    }

    /// <summary>It doesn't know the certificate, and would warn the player. It gets no pages but those that the game has opened.</summary>
    [Fact]
    public async Task ABrowserReadsPagesThroughTheGame()
    {
        await using var servers = await Open();
        // Without a proxy, so that settings of the machine do not come between the browser and the
        // door.
        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { Timeout = Client.Longest };
        async Task<HttpResponseMessage> Read(string mark)
        {
            using var client = HttpDownloads.Connect(new CertStore { Mark = mark });
            using var door = new PageDoor(
                new HttpDownloads(client) { MostSilence = Client.Longest },
                new Uri(servers.Addresses.DataServer)
            );
            var elsewhere = new Uri("https://play.example.org/pages/terms");
            // An address outside the server comes back as the very same object.
            Assert.Same(elsewhere, door.AddressOf(elsewhere));
            var page = door.AddressOf(new Uri(servers.Addresses.Web, "/pages/terms"));
            // Uses the door's own host and port with a path it has not opened. The request must
            // fail as such, not come back with an error status.
            await Assert.ThrowsAsync<HttpRequestException>(() => browser.GetAsync(new Uri(page, "/data/index")));
            // GetAsync reads the whole body before it returns, so the caller can still use the
            // answer after door and client are disposed.
            return await browser.GetAsync(page);
        }
        var terms = await Read(servers.Addresses.Mark);
        Assert.Contains("Terms of use", await terms.Content.ReadAsStringAsync());
        Assert.Contains("sandbox", Assert.Single(terms.Headers.GetValues("Content-Security-Policy")));
        // With a wrong mark the door does not trust the server behind it, and the browser gets a
        // gateway error instead of the page.
        Assert.Equal(HttpStatusCode.BadGateway, (await Read(new string('0', CertStore.MarkDigits))).StatusCode);
    }

    private Task<Servers> Open() =>
        Servers.Start(
            new ServerOptions
            {
                Content = SmallWorld.Build(),
                Folder = folder.FullName,
                Host = Servers.Host,
                EncryptsPages = true,
            }
        );

    /// <summary>
    /// Runs the servers' assembly with dotnet and returns its exit code and error output. The
    /// arguments are one string split at spaces, so a path in them must not contain any.
    /// </summary>
    private async Task<(int Code, string Output)> Run(string args)
    {
        // The temporary folder is both the working directory and the data home, which keeps
        // relative paths such as players inside it.
        var program = new ProcessStartInfo("dotnet", $"{typeof(Servers).Assembly.Location} {args}")
        {
            WorkingDirectory = folder.FullName,
            RedirectStandardError = true,
            Environment = { ["XDG_DATA_HOME"] = folder.FullName },
        };
        using var running = Process.Start(program)!;
        // Reads to the end before waiting for the exit. A program that fills the pipe would
        // otherwise stand still, and the wait with it.
        var output = await running.StandardError.ReadToEndAsync();
        await running.WaitForExitAsync();
        return (running.ExitCode, output);
    }
}
