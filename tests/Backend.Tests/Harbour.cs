/*
 * Runs login and game servers for a single test and hands out clients that talk to them over TLS.
 * A Client logs in first, then uses the port and token from that answer to greet the game server,
 * and from then on turns the callbacks of the API into blocking calls. Harbour owns the servers
 * and stops them on disposal. Its clock is the one the servers were started with, so moving it in
 * a test moves their time.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using Glyphset.Runtime;
using Glyphset.Runtime.ServerCommon;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Login.Api;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>Servers of their own for one test, with a clock that stands until it is moved.</summary>
public sealed class Harbour(Servers servers, WorldContent content, StoppedClock clock, DirectoryInfo folder, bool isGuest)
    : IAsyncDisposable
{
    public WorldContent Content => content;
    public ServerAddresses Addresses => servers.Addresses;
    public StoppedClock Clock => clock;
    public DirectoryInfo Folder => folder;

    /// <param name="extend">Adds rows to the small world before its first use.</param>
    public static async Task<Harbour> Open(
        StartProfile start = StartProfile.Ready,
        DirectoryInfo? folder = null,
        Action<OriginalMasterData>? extend = null
    )
    {
        var (clock, place) = (new StoppedClock(), folder ?? Directory.CreateTempSubdirectory("backend"));
        var options = new ServerOptions
        {
            Content = SmallWorld.Build(),
            Folder = place.FullName,
            Start = start,
            Clock = clock,
        };
        extend?.Invoke(options.Content.Master);
        // A folder brought by the caller makes the harbour a guest there: disposal leaves it in
        // place, so another harbour can open the same data later.
        return new Harbour(await Servers.Start(options), options.Content, clock, place, folder != null);
    }

    /// <summary>A client that has logged in; a new account when it brings none.</summary>
    public Client Enter(byte[]? guid = null) => new(Addresses, guid ?? RandomNumberGenerator.GetBytes(16));

    /// <summary>A player who exists.</summary>
    public Client Create()
    {
        // Enter only logs in. The player comes from the request after it, and Ask blocks until
        // that is answered.
        var client = Enter();
        client.Ask(new CreateUserRequest());
        return client;
    }

    public async ValueTask DisposeAsync()
    {
        // The servers stop before the folder goes, so that they no longer hold files in it.
        await servers.DisposeAsync();
        if (!isGuest)
            folder.Delete(true);
    }
}

/// <summary>The game's own client, driven one command at a time.</summary>
public sealed class Client : IDisposable
{
    /// <summary>
    /// Bounds both the connecting and each wait for an answer, in real time and not by the test's
    /// clock.
    /// </summary>
    internal static readonly TimeSpan Longest = TimeSpan.FromSeconds(Patience.MostSeconds);

    // The game's own limit would end an attempt when the machine stands still.
    private readonly API api = new() { UseSSL = true, ConnectLimit = Longest };
    /// <summary>
    /// Completed when the game connection drops. Await watches it next to the answer, so a waiting
    /// command fails at once and not only after Longest.
    /// </summary>
    private readonly TaskCompletionSource lost = new();

    public Client(ServerAddresses servers, byte[] guid, byte[]? key = null)
    {
        Guid = guid;
        var login = new LoginAPI { UseSSL = true, ConnectLimit = Longest };
        // Both links share one store with the servers' mark, and it has to be in place before
        // either connects.
        login.CertStore = api.CertStore = new() { Mark = servers.Mark };
        // The login link gets a source of its own, because it is closed on purpose a few lines
        // below; sharing the field would mark the whole client as lost.
        Connect(login, servers.Host, servers.LoginPort, new TaskCompletionSource());
        var entry = Await<RequestLoginResponse>(
            (done, refused) => login.RequestLogin(guid, key ?? guid, 274, "JP", "ja", done, error => refused(error.ResultStatus))
        );
        login.Disconnect();

        Connect(api, servers.Host, entry.AgentEndPoint.Port, lost);
        Uid = Await<HelloResponse>((done, refused) => api.Hello(entry.Token, done, error => refused(error.ResultStatus))).Uid;
    }

    public byte[] Guid { get; }
    public long Uid { get; }

    /// <summary>Told how long each command took.</summary>
    public Action<Type, TimeSpan>? Answered { get; init; }

    /// <summary>The answer, whatever its status.</summary>
    public TResponse Ask<TResponse>(IRequest<TResponse> request)
        where TResponse : Response
    {
        var start = Stopwatch.GetTimestamp();
        // The refusal callback stays unused, since Send reports through one callback and the
        // status is inside the answer.
        var answer = Await<TResponse>((done, _) => api.Send(request, done));
        Answered?.Invoke(request.GetType(), Stopwatch.GetElapsedTime(start));
        return answer;
    }

    /// <summary>Another greeting on the same connection.</summary>
    public short Greet(byte[] token) => Await<short>((done, _) => api.Hello(token, static _ => { }, error => done(error.ResultStatus)));

    public void Dispose() => api.Disconnect();

    private static void Connect(ServerLink link, string host, int port, TaskCompletionSource lost)
    {
        // WaitAny gives the index of the finished task, or -1 when time runs out. Only 0 means
        // open; 1, a link lost while connecting, and -1 both end in the exception.
        var open = new TaskCompletionSource();
        link.Connect(host, port, open.SetResult, () => lost.TrySetResult());
        if (Task.WaitAny([open.Task, lost.Task], Longest) != 0)
            throw new IOException("Not connected");
    }

    /// <summary>
    /// Waits for whichever comes first: index 0 is an answer or a refusal, 1 a lost connection, and
    /// -1 falls to the last arm as a timeout. GetResult throws a refusal as the
    /// InvalidOperationException itself, where Result would wrap it in an AggregateException.
    /// </summary>
    private T Await<T>(Action<Action<T>, Action<short>> ask)
    {
        var answer = new TaskCompletionSource<T>();
        ask(given => answer.TrySetResult(given), status => answer.TrySetException(new InvalidOperationException($"Refused: {status}")));
        return Task.WaitAny([answer.Task, lost.Task], Longest) switch
        {
            0 => answer.Task.GetAwaiter().GetResult(),
            1 => throw new IOException("The connection is gone"),
            _ => throw new TimeoutException("No answer"),
        };
    }
}
