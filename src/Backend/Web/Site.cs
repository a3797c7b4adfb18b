using System.Reflection;
using System.Text;
using System.Text.Json;
using Vortan.Backend.Players;
using Vortan.Data.Master;

namespace Vortan.Backend.Web;

/// <summary>Everything that clients fetch over HTTP: versions, tables, bundles, notices and a few pages to read.</summary>
internal sealed class Site
{
    private const string Html = "text/html; charset=utf-8",
        Notices = "/information/";

    private readonly WorldContent content;
    private readonly string masterFolder,
        assetFolder;
    private readonly TimeProvider clock;
    private readonly Maintenance maintenance;
    private readonly HelpDesk helpDesk;
    private readonly PracticeStore store;
    private readonly Lazy<Dictionary<string, byte[]>> master;

    private readonly Accounts accounts;
    private readonly SignInPages signIn;

    /// <summary>
    /// Requests take turns at starting a thread, as the one that starts it waits until it runs. On a busy machine many at once would keep
    /// every player waiting.
    /// </summary>
    private readonly SemaphoreSlim threadStart = new(1);

    public Site(ServerOptions options, Accounts accounts)
    {
        this.accounts = accounts;
        signIn = new(accounts.SignIns, options.SignIn);
        (content, clock, maintenance) = (options.Content, options.Clock, options.Maintenance);
        store = new(options.Folder);
        helpDesk = new(accounts, content.Master.common_setting);
        masterFolder = $"/data/{MasterFiles.DirectoryName(content.MasterVersion, "master")}/m/";
        assetFolder = $"/data/{MasterFiles.DirectoryName(content.AssetVersion, "asset")}/a/";
        master = new(() => MasterPack.Build(content.Master, content.MasterVersion, options.MasterKey));
        // Packing the tables takes a moment: begin before the first request.
        _ = Task.Run(() => master.Value);
    }

    public async Task Answer(HttpContext http)
    {
        var path = http.Request.Path.Value ?? "";
        if (path.StartsWith(SignInPages.Root, StringComparison.Ordinal))
        {
            await signIn.Answer(http);
            return;
        }
        if (!HttpMethods.IsGet(http.Request.Method))
            http.Response.StatusCode = StatusCodes.Status404NotFound;
        else if (path.StartsWith(assetFolder, StringComparison.Ordinal))
            await Send(http.Response, "application/octet-stream", await Apart(() => content.Bundle(path[assetFolder.Length..])));
        else
        {
            var (type, body) = path.StartsWith(Notices, StringComparison.Ordinal) ? await Apart(() => Find(path, http)) : Find(path, http);
            await Send(http.Response, type, body == null ? null : new MemoryStream(body));
        }
    }

    /// <summary>Reads a file no faster than the client does: many slow downloads would fill the memory otherwise.</summary>
    private static async Task Send(HttpResponse response, string type, Stream? body)
    {
        if (body == null)
        {
            response.StatusCode = StatusCodes.Status404NotFound;
            return;
        }
        await using (body)
        {
            (response.ContentType, response.ContentLength) = (type, body.Length);
            await body.CopyToAsync(response.Body);
        }
    }

    /// <summary>
    /// A bundle or a notice's picture may have to be made first. Waiting for that on the threads that all share would keep every
    /// player waiting for every other answer.
    /// </summary>
    private async Task<T> Apart<T>(Func<T> work)
    {
        Task<T> answer;
        await threadStart.WaitAsync();
        try
        {
            answer = Task.Factory.StartNew(work, CancellationToken.None, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        }
        finally
        {
            threadStart.Release();
        }
        return await answer;
    }

    private (string Type, byte[]? Body) Find(string path, HttpContext http)
    {
        var query = http.Request.Query;
        string? Below(string folder) => path.StartsWith(folder, StringComparison.Ordinal) ? path[folder.Length..] : null;
        if (path == "/data/index")
            return ("text/plain", Encoding.ASCII.GetBytes(Index()));
        if (path == "/data/store/prices")
            return ("application/json", JsonSerializer.SerializeToUtf8Bytes(content.StorePrices));
        if (path == "/data/store")
            return ("application/json", Sell(query));
        if (path == "/maintenance.json")
            return ("application/json", maintenance.ToJson());
        if (Below(masterFolder) is { } table)
            return ("application/octet-stream", master.Value.GetValueOrDefault(table));
        if (Below(Notices) is { } notice)
            return (TypeOf(notice), content.Information(notice, clock.GetUtcNow()));
        if (path == "/login.php")
            // New players aren't asked. Others are asked once, to keep programs out of the rankings.
            return (
                Html,
                Resource(
                    accounts.IsNewcomer(query["u"].ToString(), HomeNetwork.Of(http)) ? "login-first.html"
                    : query["lang"] == "ja" ? "login-ja.html"
                    : "login.html"
                )
            );
        if (Below("/pages/") is { } page)
            return (Html, page is "support" or "support-ja" ? helpDesk.Fill(Resource($"{page}.html"), query) : Resource($"{page}.html"));
        return ("", null);
    }

    /// <summary>The store asks for no money, but it sells only what there is.</summary>
    private byte[]? Sell(IQueryCollection query)
    {
        var product = query["product"].ToString();
        if (!Guid.TryParse(query["order"], out var order) || !long.TryParse(query["buyer"], out var buyer))
            return null;
        if (!content.Products().Exists(known => known.JpnAndroidProductId.ToString() == product))
            return null;
        var (json, signature) = store.Sell(new(order.ToString("N"), product, buyer));
        return JsonSerializer.SerializeToUtf8Bytes(new { json, signature });
    }

    private string Index() =>
        string.Concat(
            new[] { content.AssetVersion, content.MasterVersion, content.ProgramVersion }.Select(version =>
                Convert.ToHexString(BitConverter.GetBytes(version))
            )
        );

    private static string TypeOf(string path) =>
        Path.GetExtension(path) switch
        {
            ".json" => "application/json",
            ".css" => "text/css",
            ".png" => "image/png",
            ".jpg" => "image/jpeg",
            ".html" => Html,
            _ => "application/octet-stream",
        };

    private static byte[]? Resource(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name);
        if (stream == null)
            return null;
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
