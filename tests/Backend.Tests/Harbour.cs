using System.Security.Cryptography;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Login.Api;

namespace Vortan.Tests;

/// <summary>Servers of their own for one test, with a clock that stands until it is moved.</summary>
public sealed class Harbour(Servers servers, StoppedClock clock, DirectoryInfo folder) : IAsyncDisposable
{
    public ServerAddresses Addresses => servers.Addresses;
    public StoppedClock Clock => clock;

    public static async Task<Harbour> Open(StartProfile start = StartProfile.Ready, DirectoryInfo? folder = null)
    {
        var (clock, place) = (new StoppedClock(), folder ?? Directory.CreateTempSubdirectory("backend"));
        var options = new ServerOptions { Content = SmallWorld.Build(), Folder = place.FullName, Start = start, Clock = clock };
        return new Harbour(await Servers.Start(options), clock, place);
    }

    /// <summary>A client that has logged in; a new account when it brings none.</summary>
    public Client Enter(byte[]? guid = null) => new(Addresses, guid ?? RandomNumberGenerator.GetBytes(16));

    /// <summary>A player who exists.</summary>
    public Client Create()
    {
        var client = Enter();
        client.Ask(new CreateUserRequest());
        return client;
    }

    public async ValueTask DisposeAsync()
    {
        await servers.DisposeAsync();
        folder.Delete(true);
    }
}

public sealed class StoppedClock : TimeProvider
{
    public DateTimeOffset Now { get; set; } = new(2026, 8, 1, 12, 0, 0, TimeSpan.Zero);
    public override DateTimeOffset GetUtcNow() => Now;
}

/// <summary>The game's own client, driven one command at a time.</summary>
public sealed class Client : IDisposable
{
    static readonly TimeSpan longest = TimeSpan.FromSeconds(20);

    readonly API api = new() { UsePolling = true, UseSSL = true };

    public Client(ServerAddresses servers, byte[] guid, byte[]? key = null)
    {
        Guid = guid;
        var login = new LoginAPI { UsePolling = true, UseSSL = true };
        login.CertStore.Add(servers.Authority);
        Connect(login, servers.Host, servers.LoginPort);
        RequestLoginResponse? entry = null;
        short refused = 0;
        login.RequestLogin(guid, key ?? guid, 274, "JP", "ja", answer => entry = answer, error => refused = error.ResultStatus);
        Until(login, () => entry != null || refused != 0);
        login.Disconnect();
        if (entry == null) throw new InvalidOperationException($"Login refused: {refused}");

        api.CertStore.Add(servers.Authority);
        Connect(api, string.Join('.', entry.AgentEndPoint.Address), entry.AgentEndPoint.Port);
        api.Hello(entry.Token, answer => Uid = answer.Uid, error => refused = error.ResultStatus);
        Until(api, () => Uid != 0 || refused != 0);
    }

    public byte[] Guid { get; }
    public long Uid { get; private set; }

    /// <summary>The answer, whatever its status.</summary>
    public TResponse Ask<TResponse>(IRequest<TResponse> request) where TResponse : Response
    {
        TResponse? answer = null;
        api.Send(request, given => answer = given);
        Until(api, () => answer != null);
        return answer!;
    }

    public void Dispose() => api.Disconnect();

    static void Connect(Glyphset.Runtime.ServerCommon.ServerLink link, string host, int port)
    {
        var (isOpen, isLost) = (false, false);
        link.Connect(host, port, () => isOpen = true, () => isLost = true);
        Until(link, () => isOpen || isLost);
        if (isLost) throw new IOException("Not connected");
    }

    static void Until(Glyphset.Runtime.ServerCommon.ServerLink link, Func<bool> condition)
    {
        for (var end = DateTime.UtcNow + longest; !condition(); Thread.Yield())
        {
            if (DateTime.UtcNow > end) throw new TimeoutException("No answer");
            link.Polling();
        }
    }
}
