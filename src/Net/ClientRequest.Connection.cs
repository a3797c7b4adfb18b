/*
 * Brings up the connection that requests to the game server need. Connect runs as a coroutine when
 * a request finds isServerConnected false: it trades the saved guid and key at the login server
 * for a token and an address, opens the game server there and greets it with the token. Callbacks
 * put the answers into locals, which the waits watch, so Poll must keep running meanwhile.
 * Failures travel as ErrorCodes numbers through callbacks, as iterators return no value. The
 * account take-over shares loginApi and OpenLogin.
 */
using System.Collections;
using System.Globalization;
using System.Net;
using Glyphset.Runtime.ServerCommon;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Login.Api;

namespace Vortan.Net;

/// <summary>From nothing to a logged-in connection: login server, game server, greeting, account.</summary>
public sealed partial class ClientRequest
{
    private const short ApiVersion = 274;
    public const byte kPlatformCode = 1,
        kRomType = 1;

    private readonly LoginAPI loginApi = new()
    {
        UsePolling = true,
        UseSSL = config.useSSL,
        CertStore = config.CertStore,
        ConnectLimit = TimeSpan.FromSeconds(config.Timeout),
    };
    /// <summary>
    /// True only after all steps of Connect have passed. isServerConnected also asks for an open
    /// socket, so a link that is open but not yet greeted doesn't count.
    /// </summary>
    private bool isLoggedIn;
    /// <summary>
    /// Failures in a row, set back only by a success. Connect compares before it adds one, so
    /// successive failures see 0, 1, 2, 3 and only the third matches.
    /// </summary>
    private int loginFailCount;

    /// <summary>Names this device to the server.</summary>
    public DeviceCodes Device { get; set; } = new("", Region.TwoLetterISORegionName, Region.ISOCurrencySymbol);

    /// <summary>The device's own, as the game itself writes numbers the same way everywhere.</summary>
    private static RegionInfo Region =>
        CultureInfo.InstalledUICulture is { IsNeutralCulture: false, Name: not "" } device
            ? new RegionInfo(device.Name)
            : RegionInfo.CurrentRegion;

    public void Disconnect()
    {
        isLoggedIn = false;
        loginApi.Disconnect();
        API.Disconnect();
    }

    /// <summary>Reports a failure by its number, and nothing on success.</summary>
    private IEnumerator Connect(Action<int> onFailure)
    {
        isLoggedIn = false;
        var code = 0;
        yield return Steps();
        if (code == 0)
        {
            loginFailCount = 0;
            yield break;
        }
        Log.Warning($"Connecting ended with {ErrorCodes.Text(code)}");
        // Two failures in a row are usual where the network is weak. The third is reported, and no later one.
        if (loginFailCount++ == 2)
            ReportFailure(code);
        // A failed step can leave the game server's socket open, for instance after a refused
        // greeting. The next attempt has to start from the beginning.
        Disconnect();
        onFailure(code);

        IEnumerator Steps()
        {
            var account = Saved.userData;
            if (!Guid.TryParse(account.guid, out var guid) || !Guid.TryParse(account.key, out var key))
            {
                code = ErrorCodes.BadRequest;
                yield break;
            }

            yield return OpenLogin(failure => code = failure);
            if (code != 0)
                yield break;

            RequestLoginResponse? login = null;
            var refusal = 0;
            var region = account.region == "" ? "JP" : account.region;
            loginApi.Send(
                new RequestLoginRequest(0, guid.ToByteArray(), key.ToByteArray(), ApiVersion, region, account.loginLanguage),
                answer => login = answer,
                error => refusal = error.ResultStatus
            );
            // Ends on an answer, a refusal, a lost connection or the time limit in Until. The last
            // two leave both locals unset, which gives ServiceUnavailable below; a refusal with
            // status 3 gives LoginErrorResponse + 3.
            yield return Until(() => login != null || refusal != 0 || loginApi.State != SocketState.Connected);
            loginApi.Disconnect();
            if (login == null)
            {
                code = refusal != 0 ? ErrorCodes.LoginErrorResponse + refusal : ErrorCodes.ServiceUnavailable;
                yield break;
            }

            yield return Open(API, config.HostOf(login.AgentEndPoint, loginApi.UseV6), login.AgentEndPoint.Port);
            if (API.State != SocketState.Connected)
            {
                code = ErrorCodes.GatewayTimeoutAtAppServer;
                yield break;
            }

            HelloResponse? hello = null;
            // Here refusal takes a finished code, not a raw status as in the login step: -1
            // becomes HelloNoneResponse, 5 becomes HelloErrorResponse + 5.
            API.Send(
                new HelloRequest(0, login.Token),
                answer => hello = answer,
                error =>
                    refusal = error.ResultStatus < 0 ? ErrorCodes.HelloNoneResponse : ErrorCodes.HelloErrorResponse + error.ResultStatus
            );
            yield return Until(() => hello != null || refusal != 0 || API.State != SocketState.Connected);
            if (hello == null)
            {
                code = refusal != 0 ? refusal : ErrorCodes.HelloNoneResponse;
                yield break;
            }

            if (account.isCreateUser)
            {
                LoginUserResponse? user = null;
                API.Send(
                    new LoginUserRequest(0, kRomType, kPlatformCode, Device.UserId, Device.Country, Device.Currency, ""),
                    answer => user = answer
                );
                yield return Until(() => user != null || API.State != SocketState.Connected);
                // No answer and a status above 0 are failures; 0 and below pass. A status of 7
                // gives LoginUserErrorResponse + 7.
                if (user is not { ResultStatus: <= 0 })
                    code = user == null ? ErrorCodes.LoginUserNoneResponse : ErrorCodes.LoginUserErrorResponse + user.ResultStatus;
                // The sum above can equal PlayerNotFound. The saved player is then dropped, but
                // code stays set, so this attempt still fails.
                if (code == ErrorCodes.PlayerNotFound)
                    yield return ForgetPlayer(account);
                if (code != 0)
                    yield break;
            }
            userId = hello.Uid;
            isLoggedIn = true;
        }
    }

    /// <summary>Reports a failure by its number.</summary>
    private IEnumerator OpenLogin(Action<int> onFailure)
    {
        // The addresses found are not used, as Open gets the name. The look-up tells a name that
        // can't be resolved (PreconditionFailed) from a server that can't be reached
        // (GatewayTimeout). Result is read only after success, so it neither blocks nor throws.
        var lookUp = Dns.GetHostAddressesAsync(config.ApiServer);
        yield return Until(() => lookUp.IsCompleted);
        if (!lookUp.IsCompletedSuccessfully || lookUp.Result.Length == 0)
        {
            onFailure(ErrorCodes.PreconditionFailed);
            yield break;
        }
        yield return Open(loginApi, config.ApiServer, config.ApiPort);
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.IsIPv6, loginApi.UseV6.ToString());
        if (loginApi.State != SocketState.Connected)
            onFailure(ErrorCodes.GatewayTimeout);
    }

    /// <summary>
    /// Codes other than these two leave no report, though they count towards the three.
    /// </summary>
    private void ReportFailure(int code)
    {
        const string failure = "[ClientRequest.Connect] LoginErrorCode";
        if (code == ErrorCodes.PreconditionFailed)
            CrashReportHelper.Report($"{failure} ({nameof(ErrorCodes.PreconditionFailed)})");
        if (code == ErrorCodes.GatewayTimeout)
            CrashReportHelper.Report(
                $"{failure}.{nameof(ErrorCodes.GatewayTimeout)} ({code})"
                    + (host.CurrentSceneTag is "LocalizeLoad" or "Advertising" ? $" on {host.CurrentSceneTag}" : "")
            );
    }

    /// <summary>
    /// The account has moved to another device. The next touch of the title starts a new game with the same keys, or fetches the
    /// account back; otherwise the player would get this refusal for ever.
    /// </summary>
    private static IEnumerator ForgetPlayer(LocalSaveData.UserData account)
    {
        account.UpdateUid(0);
        account.UpdateUserCode("", "");
        Saved.ForgetPlayer();
        yield return account.SaveProc();
    }

    private IEnumerator Open(ServerLink link, string server, int port)
    {
        // The link may still be busy from earlier use, so it gets time to settle. Open reports no
        // result: its callers look at State afterwards.
        yield return Until(() => link.State is SocketState.Disconnected or SocketState.Connected);
        link.Connect(server, port);
        yield return Until(() => link.State != SocketState.Connecting);
    }

    /// <summary>Hears what the servers have answered.</summary>
    public void Poll()
    {
        loginApi.Polling();
        API.Polling();
    }
}

/// <summary>
/// Sent only in LoginUserRequest, when the saved account has isCreateUser set, so a UserId has to
/// be in place before that login.
/// </summary>
public sealed record DeviceCodes(string UserId, string Country, string Currency);
