using System.Security.Cryptography;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Login.Api;
using Vortan.Rules;
using SnsType = Vortan.Login.Api.SnsType;

namespace Vortan.Tests;

/// <summary>An account goes from one device to another by a code.</summary>
public sealed class LinkTests
{
    readonly string code = LinkCode.New();
    readonly byte[] guid = RandomNumberGenerator.GetBytes(16),
        key = RandomNumberGenerator.GetBytes(16);

    [Fact]
    public async Task TheNewDeviceGetsEverythingAndTheOldOneIsTold()
    {
        await using var harbour = await Harbour.Open();
        using var old = harbour.Create();
        old.Ask(new UpdateUserNameRequest(0, "Ada"));
        var stones = old.Ask(new GetBalanceRequest()).StoneStatus.FreeStone;
        Assert.Equal(0, old.Ask(new RegisterHlIdRequest(0, 1, code)).ResultStatus);
        var second = LinkCode.New();
        Assert.Equal(0, old.Ask(new RegisterSnsIdRequest(0, 1, Vortan.Api.SnsType.Google, second, "")).ResultStatus);

        using (var login = new LoginClient(harbour.Addresses))
        {
            var owner = login.Ask<RequestUserInfoWithSnsIdResponse, RequestUserInfoWithSnsIdErrorResponse>(Look(code));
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
        Assert.Equal((short)LoginResultStatus.NotFound, Refusal(harbour, code));
        // The other service's code would lead the old owner back in.
        Assert.Equal((short)LoginResultStatus.NotFound, Refusal(harbour, second, SnsType.Google));
    }

    [Fact]
    public async Task ACodeWorksOnlyAsLongAsItShould()
    {
        await using var harbour = await Harbour.Open();
        using var player = harbour.Create();
        using var other = harbour.Create();
        Assert.Equal((short)Status.InvalidParameter, player.Ask(new RegisterHlIdRequest(0, 1, "1234")).ResultStatus);
        Assert.Equal(0, player.Ask(new RegisterHlIdRequest(0, 1, code)).ResultStatus);
        Assert.Equal((short)Status.AlreadyLinked, other.Ask(new RegisterHlIdRequest(0, 1, code)).ResultStatus);
        Assert.Equal(0, Refusal(harbour, code));

        var newer = LinkCode.New();
        player.Ask(new RegisterHlIdRequest(0, 1, newer));
        Assert.Equal(((short)LoginResultStatus.NotFound, (short)0), (Refusal(harbour, code), Refusal(harbour, newer)));
        harbour.Clock.Now += LinkCode.Lifetime;
        Assert.Equal((short)LoginResultStatus.NotFound, Refusal(harbour, newer));

        player.Ask(new RegisterHlIdRequest(0, 1, code));
        Assert.Equal(0, player.Ask(new UnregisterHlIdRequest(0, 1)).ResultStatus);
        Assert.Equal((short)LoginResultStatus.NotFound, Refusal(harbour, code));
    }

    [Fact]
    public async Task NobodyTakesWhatWasNotShownAndGuessingEnds()
    {
        await using var harbour = await Harbour.Open();
        using var player = harbour.Create();
        player.Ask(new RegisterHlIdRequest(0, 1, code));
        using var login = new LoginClient(harbour.Addresses);
        Assert.Equal(
            (short)LoginResultStatus.InvalidRequest,
            login.Refusal<RequestLoginIdResponse, RequestLoginIdErrorResponse>(new RequestLoginIdRequest(0, guid, key))
        );
        for (var i = 0; i < 5; i++)
            login.Refusal<RequestUserInfoWithSnsIdResponse, RequestUserInfoWithSnsIdErrorResponse>(Look(LinkCode.New()));
        Assert.Equal(
            (short)LoginResultStatus.NotFound,
            login.Refusal<RequestUserInfoWithSnsIdResponse, RequestUserInfoWithSnsIdErrorResponse>(Look(code))
        );
        Assert.Equal(0, Refusal(harbour, code));
    }

    [
        Theory,
        InlineData("k7qd-m2xp-9fta", "K7QDM2XP9FTA"),
        InlineData(" K7QD M2XP 9FTA ", "K7QDM2XP9FTA"),
        InlineData("K7QD-M2XP-9FT", null),
        InlineData("K7QD-M2XP-9FT0", null)
    ]
    public void CodesAreReadAsPeopleTypeThem(string typed, string? code) => Assert.Equal(code, LinkCode.Read(typed));

    /// <summary>Why this code opens nothing; 0 when it does.</summary>
    static short Refusal(Harbour harbour, string code, SnsType service = SnsType.Hl)
    {
        using var login = new LoginClient(harbour.Addresses);
        return login.Refusal<RequestUserInfoWithSnsIdResponse, RequestUserInfoWithSnsIdErrorResponse>(Look(code, service));
    }

    static RequestUserInfoWithSnsIdRequest Look(string code, SnsType service = SnsType.Hl) => new(0, 1, service, code, "");
}

/// <summary>A connection to the login server.</summary>
public sealed class LoginClient : IDisposable
{
    readonly LoginAPI api = new() { UseSSL = true };

    public LoginClient(Vortan.Backend.ServerAddresses servers)
    {
        api.CertStore.Add(servers.Authority);
        using var open = new ManualResetEventSlim();
        api.Connect(servers.Host, servers.LoginPort, open.Set);
        Assert.True(open.Wait(TimeSpan.FromSeconds(Patience.MostSeconds)), "Not connected");
    }

    public T Ask<T, TError>(IRequest<T, TError> request)
        where T : Response
        where TError : Response => Either(request) as T ?? throw new InvalidOperationException("Refused");

    public short Refusal<T, TError>(IRequest<T, TError> request)
        where T : Response
        where TError : Response => Either(request).ResultStatus;

    public void Dispose() => api.Disconnect();

    Response Either<T, TError>(IRequest<T, TError> request)
        where T : Response
        where TError : Response
    {
        var answer = new TaskCompletionSource<Response>();
        api.Send(request, answer.SetResult, answer.SetResult);
        Assert.True(answer.Task.Wait(TimeSpan.FromSeconds(Patience.MostSeconds)), "No answer");
        return answer.Task.Result;
    }
}
