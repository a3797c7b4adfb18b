using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend;
using Vortan.Backend.Players;
using Vortan.Data.Files;
using Vortan.Login.Api;
using SnsType = Vortan.Login.Api.SnsType;

namespace Vortan.Tests;

/// <summary>An account goes from one device to another with a sign-in.</summary>
public sealed class LinkTests
{
    private const string Password = "nine winds";

    private readonly byte[] guid = RandomNumberGenerator.GetBytes(16),
        key = RandomNumberGenerator.GetBytes(16);

    /// <summary>Checking a password takes long, and every command needs the database.</summary>
    [Fact]
    public void CommandsGoOnWhileAPasswordIsChecked()
    {
        var (folder, checks) = (Directory.CreateTempSubdirectory("people"), 0);
        try
        {
            using var database = new Database(Path.Combine(folder.FullName, "players.db"));
            var people = new SignIns(database, TimeProvider.System)
            {
                Hash = (password, _) =>
                {
                    Assert.False(database.Sync.IsHeldByCurrentThread);
                    checks++;
                    return Encoding.UTF8.GetBytes(password);
                },
            };
            // A new name, the right password and a wrong one.
            Assert.Equal(
                ["ada", "ada", null],
                new[] { Password, Password, "another one" }.Select(word =>
                    people.Enter((int)SnsType.Hl, "ada", word, HomeNetwork.Of(IPAddress.Loopback))
                )
            );
            Assert.Equal(3, checks);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task TheNewDeviceGetsEverythingAndTheOldOneIsTold()
    {
        await using var harbour = await Harbour.Open();
        using var old = harbour.Create();
        old.Ask(new UpdateUserNameRequest(0, "Ada"));
        var stones = old.Ask(new GetBalanceRequest()).StoneStatus.FreeStone;
        Assert.Equal(0, old.Ask(new RegisterHlIdRequest(0, 1, await Code(harbour, "ada"))).ResultStatus);

        using (var login = new LoginClient(harbour.Addresses))
        {
            var owner = login.Ask<RequestUserInfoWithSnsIdResponse, RequestUserInfoWithSnsIdErrorResponse>(
                Look(await Code(harbour, "Ada"))
            );
            Assert.Equal((old.Ask(new GetUserCodeRequest()).PlayerId.Str, "Ada"), (owner.PlayerId.Str, owner.PlayerName.Str));
            var taken = login.Ask<RequestLoginIdResponse, RequestLoginIdErrorResponse>(new RequestLoginIdRequest(0, guid, key));
            Assert.Equal((old.Uid, "JP", "ja"), (taken.Uid, taken.RegionId.Str, taken.LanguageId.Str));
        }
        // Until the new device has really come, the old one goes on.
        Assert.Equal(0, old.Ask(new GetBalanceRequest()).ResultStatus);

        using var now = new Client(harbour.Addresses, guid, key);
        Assert.Equal((old.Uid, stones), (now.Uid, now.Ask(new GetBalanceRequest()).StoneStatus.FreeStone));
        Assert.Equal((short)Status.PlaysElsewhere, old.Ask(new GetBalanceRequest()).ResultStatus);
        using var again = harbour.Enter(old.Guid);
        Assert.Equal((short)Status.NotFound, again.Ask(new LoginUserRequest()).ResultStatus);
    }

    /// <summary>The owner before could fetch the account back through another service.</summary>
    [Fact]
    public void ATakeOverEndsAllOtherTies()
    {
        var folder = Directory.CreateTempSubdirectory("ties");
        try
        {
            using var database = new Database(Path.Combine(folder.FullName, "players.db"));
            var links = new AccountLinks(database, TimeProvider.System);
            Assert.True(links.Bind(7, (int)SnsType.Hl, "ada") && links.Bind(7, (int)SnsType.Twitter, "ada"));
            Assert.Equal(7, links.Promise((int)SnsType.Hl, "ada", guid, key));
            Assert.True(links.Redeem(guid, SHA256.HashData(key)));
            Assert.Equal((7L, null), (links.Find((int)SnsType.Hl, "ada"), links.Find((int)SnsType.Twitter, "ada")));
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public async Task ASignInBelongsToOneAccountAndItsCodeWorksOnce()
    {
        await using var harbour = await Harbour.Open();
        using var player = harbour.Create();
        using var other = harbour.Create();
        Assert.Equal((short)Status.InvalidParameter, player.Ask(new RegisterHlIdRequest(0, 1, "1234")).ResultStatus);
        var code = await Code(harbour, "ada");
        // The second time after a lost answer.
        for (var ask = 0; ask < 2; ask++)
            Assert.Equal(0, player.Ask(new RegisterHlIdRequest(0, 1, code)).ResultStatus);
        Assert.Equal((short)Status.InvalidParameter, other.Ask(new RegisterHlIdRequest(0, 1, code)).ResultStatus);
        Assert.Equal((short)Status.AlreadyLinked, other.Ask(new RegisterHlIdRequest(0, 1, await Code(harbour, "ada"))).ResultStatus);
        Assert.Equal("", await Code(harbour, "ada", "another one"));
        var late = await Code(harbour, "ada");
        harbour.Clock.Now += TimeSpan.FromHours(1);
        Assert.Equal((short)LoginResultStatus.NotFound, Refusal(harbour, late));
        Assert.Equal(0, Refusal(harbour, await Code(harbour, "ada")));

        Assert.Equal(0, player.Ask(new UnregisterHlIdRequest(0, 1)).ResultStatus);
        Assert.Equal((short)LoginResultStatus.NotFound, Refusal(harbour, await Code(harbour, "ada")));
    }

    [Fact]
    public async Task OnlyShownRewardsCanBeTaken()
    {
        await using var harbour = await Harbour.Open();
        using var login = new LoginClient(harbour.Addresses);
        Assert.Equal(
            (short)LoginResultStatus.InvalidRequest,
            login.Refusal<RequestLoginIdResponse, RequestLoginIdErrorResponse>(new RequestLoginIdRequest(0, guid, key))
        );
    }

    [Fact]
    public async Task OnlyTheGameGetsTokensOfASignedRequest()
    {
        await using var harbour = await Harbour.Open();
        using var player = harbour.Create();
        var (host, settings) = (harbour.Addresses.SignIn + "twitter/oauth/", new SignInSettings());
        Assert.Equal("", await Ask("request_token", [], "", "another secret"));
        var request = OAuth.ReadForm(await Ask("request_token", [], "", settings.ConsumerSecret));
        var (token, secret) = (request["oauth_token"], request["oauth_token_secret"]);
        var page = await Post(
            host + "authorize",
            new()
            {
                ["oauth_token"] = token,
                ["name"] = "ada",
                ["password"] = Password,
            }
        );
        var verifier = Regex.Match(page, "oauth_verifier=([0-9a-f]+)").Groups[1].Value;
        var access = OAuth.ReadForm(
            await Ask("access_token", new() { ["oauth_token"] = token, ["oauth_verifier"] = verifier }, secret, settings.ConsumerSecret)
        );
        short Register(string given) =>
            player.Ask(new RegisterSnsIdRequest(0, 1, Vortan.Api.SnsType.Twitter, access["oauth_token"], given)).ResultStatus;
        Assert.Equal((0, 0), (Register(access["oauth_token_secret"]), Register(access["oauth_token_secret"])));

        Task<string> Ask(string step, Dictionary<string, string> more, string tokenSecret, string consumerSecret)
        {
            var parameters = new Dictionary<string, string>(more)
            {
                ["oauth_consumer_key"] = settings.ConsumerKey,
                ["oauth_callback"] = harbour.Addresses.SignIn + "done/",
            };
            return Post(host + step, [], OAuth.Header(host + step, parameters, consumerSecret, tokenSecret));
        }
    }

    /// <summary>Another program has computed the signature.</summary>
    [Fact]
    public void RequestsAreSignedAsOthersDoIt() =>
        Assert.Equal(
            "88uvWXnhXPJwHIyV2XXfGFImUg8=",
            OAuth.Sign(
                "http://example.com/request",
                new Dictionary<string, string>
                {
                    ["b5"] = "=%3D",
                    ["a3"] = "2 q",
                    ["c@"] = "",
                    ["a2"] = "r b",
                    ["oauth_consumer_key"] = "9djdj82h48djs9d2",
                    ["oauth_token"] = "kkk9d7dh3k39sjv7",
                    ["oauth_signature_method"] = "HMAC-SHA1",
                    ["oauth_timestamp"] = "137131201",
                    ["oauth_nonce"] = "7d8f3e4a",
                },
                "j49sk3j29djd",
                "dh893hdasih9"
            )
        );

    /// <summary>What the service answers to a sign-in; nothing for a wrong password.</summary>
    private static async Task<string> Code(Harbour harbour, string name, string password = Password)
    {
        var page = await Post(
            harbour.Addresses.SignIn + "hlid/login.html",
            new()
            {
                ["client_id"] = new SignInSettings().ClientId,
                ["redirect_uri"] = harbour.Addresses.SignIn + "done/",
                ["name"] = name,
                ["password"] = password,
            }
        );
        return Regex.Match(page, "code=([0-9a-f]+)").Groups[1].Value;
    }

    private static async Task<string> Post(string address, Dictionary<string, string> fields, string authorization = "")
    {
        var download = new HttpDownloads(HttpDownloads.Connect(new())) { MostSilence = Client.Longest }.Post(
            address,
            fields,
            authorization
        );
        await download.Ended;
        return download.Text;
    }

    /// <summary>Why this code opens nothing; 0 when it does.</summary>
    private static short Refusal(Harbour harbour, string code)
    {
        using var login = new LoginClient(harbour.Addresses);
        return login.Refusal<RequestUserInfoWithSnsIdResponse, RequestUserInfoWithSnsIdErrorResponse>(Look(code));
    }

    private static RequestUserInfoWithSnsIdRequest Look(string code) => new(0, 1, SnsType.Hl, code, "");
}

/// <summary>A connection to the login server.</summary>
public sealed class LoginClient : IDisposable
{
    private readonly LoginAPI api = new() { UseSSL = true, ConnectLimit = Client.Longest };

    public LoginClient(Vortan.Backend.ServerAddresses servers)
    {
        api.CertStore = new() { Mark = servers.Mark };
        using var open = new ManualResetEventSlim();
        api.Connect(servers.Host, servers.LoginPort, open.Set);
        Assert.True(open.Wait(Client.Longest), "Not connected");
    }

    public T Ask<T, TError>(IRequest<T, TError> request)
        where T : Response
        where TError : Response => Either(request) as T ?? throw new InvalidOperationException("Refused");

    public short Refusal<T, TError>(IRequest<T, TError> request)
        where T : Response
        where TError : Response => Either(request).ResultStatus;

    public void Dispose() => api.Disconnect();

    private Response Either<T, TError>(IRequest<T, TError> request)
        where T : Response
        where TError : Response
    {
        var answer = new TaskCompletionSource<Response>();
        api.Send(request, answer.SetResult, answer.SetResult);
        Assert.True(answer.Task.Wait(Client.Longest), "No answer");
        return answer.Task.Result;
    }
}
