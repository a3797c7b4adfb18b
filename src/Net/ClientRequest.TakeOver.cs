/*
 * Moves an account to this device in two calls that share one connection to the login server.
 * PreviewTakeOverUserStatus waits for pending requests, closes both links, opens the login server
 * and asks whose account it is. GetTakeOverUserStatus then sends a new guid and key over the same
 * connection, or CancelPreviewTakeOverUserStatus closes it. The outcome reaches the caller as a
 * result record, whose CmdId tells how to read its ResultStatus.
 */
using System.Collections;
using Glyphset.Runtime.ServerCommon;
using Vortan.Login.Api;

namespace Vortan.Net;

/// <summary>
/// Fetches an account from another device. First a look at whose it is, over the login server; then either this device's new
/// credentials for it, or a polite good-bye. Nothing is retried and no dialog is shown: the caller hears how it went.
/// </summary>
public sealed partial class ClientRequest
{
    private const byte kLoginAPISnsIdLoginRomRegion = 1;

    /// <summary>The player's proof from a sign-in service.</summary>
    public sealed record PreviewTakeOverUserStatusRequest(SnsType SnsT, string Token, string TokenSecret);

    /// <param name="CmdId">The server's own command when it refused, else one of the numbers below.</param>
    public sealed record PreviewTakeOverUserStatusResponse(
        short CmdId,
        short ResultStatus,
        byte RegionID = 0,
        string PlayerID = "",
        string PlayerName = "",
        short RemainingTime = 0
    )
    {
        /// <summary>
        /// With 9901 the status is 0 or one of the two numbers below. With 9902 no answer came, and
        /// the status holds the number of the command that was asked. After a refusal both values
        /// are the server's.
        /// </summary>
        public const short kCmdId = 9901,
            kCmdIdInnerAPINoneResponse = 9902;
        public const short kResultStatusLoginErrorCodePreconditionFailed = 10412,
            kResultStatusLoginErrorCodeGatewayTimeout = 10504;
    }

    /// <summary>
    /// The guid, key and ids are filled only when the server accepts; otherwise they keep their
    /// defaults.
    /// </summary>
    public sealed record GetTakeOverUserStatusResponse(
        short CmdId,
        short ResultStatus,
        Guid LoginGuid = default,
        Guid LoginKey = default,
        long UserId = 0,
        string RegionId = "",
        string LanguageId = ""
    )
    {
        public const short kCmdId = 9903,
            kCmdIdInnerAPINoneResponse = 9904;
        /// <summary>
        /// Given when no login connection is open, so nothing was sent.
        /// </summary>
        public const short kResultStatusLoginErrorCodeServiceUnavailable = 20503;
    }

    /// <summary>On success the connection to the login server stays open for one of the two methods below.</summary>
    public IEnumerator PreviewTakeOverUserStatus(
        PreviewTakeOverUserStatusRequest request,
        Action<PreviewTakeOverUserStatusResponse> onResult
    ) => Connecting(Preview(request, onResult));

    public IEnumerator GetTakeOverUserStatus(Action<GetTakeOverUserStatusResponse> onResult) => Connecting(TakeOver(onResult));

    /// <summary>
    /// A preview that is still waiting for its answer then ends with kCmdIdInnerAPINoneResponse.
    /// </summary>
    public void CancelPreviewTakeOverUserStatus() => loginApi.Disconnect();

    private IEnumerator Connecting(IEnumerator steps)
    {
        host.ShowConnecting(true);
        try
        {
            yield return steps;
        }
        finally
        {
            // In a finally, so that the sign also goes when the coroutine is disposed before its
            // end.
            host.ShowConnecting(false);
        }
    }

    private IEnumerator Preview(PreviewTakeOverUserStatusRequest request, Action<PreviewTakeOverUserStatusResponse> onResult)
    {
        // Disconnect closes both links. A request still under way would take that for a lost
        // connection, and its retry would use loginApi at the same time as this.
        while (IsAsking)
            yield return null;
        Disconnect();
        var code = 0;
        yield return OpenLogin(failure => code = failure);
        if (code != 0)
        {
            // OpenLogin reports just two codes, so what isn't PreconditionFailed is
            // GatewayTimeout.
            onResult(
                new(
                    PreviewTakeOverUserStatusResponse.kCmdId,
                    code == ErrorCodes.PreconditionFailed
                        ? PreviewTakeOverUserStatusResponse.kResultStatusLoginErrorCodePreconditionFailed
                        : PreviewTakeOverUserStatusResponse.kResultStatusLoginErrorCodeGatewayTimeout
                )
            );
            yield break;
        }

        PreviewTakeOverUserStatusResponse? result = null;
        var question = new RequestUserInfoWithSnsIdRequest(
            0,
            kLoginAPISnsIdLoginRomRegion,
            request.SnsT,
            request.Token,
            request.TokenSecret
        );
        loginApi.Send(
            question,
            answer =>
                result = new(
                    PreviewTakeOverUserStatusResponse.kCmdId,
                    0,
                    answer.RegionId,
                    answer.PlayerId.ToString(),
                    answer.PlayerName.ToString(),
                    answer.RemainingTime
                ),
            refusal => result = new(refusal.CmdId, refusal.ResultStatus)
        );
        yield return Until(() => result != null || loginApi.State != SocketState.Connected);
        // A refusal or a missing answer closes the link; status 0 keeps it for TakeOver, which
        // doesn't open one itself.
        if (result is not { ResultStatus: 0 })
            loginApi.Disconnect();
        onResult(result ?? new(PreviewTakeOverUserStatusResponse.kCmdIdInnerAPINoneResponse, question.CmdId));
    }

    private IEnumerator TakeOver(Action<GetTakeOverUserStatusResponse> onResult)
    {
        if (loginApi.State != SocketState.Connected)
        {
            onResult(
                new(GetTakeOverUserStatusResponse.kCmdId, GetTakeOverUserStatusResponse.kResultStatusLoginErrorCodeServiceUnavailable)
            );
            yield break;
        }
        GetTakeOverUserStatusResponse? result = null;
        // The server learns these before the caller does. They are handed over only on acceptance
        // and not saved here, so keeping them is the caller's task.
        var guid = Guid.NewGuid();
        var key = Guid.NewGuid();
        var question = new RequestLoginIdRequest(0, guid.ToByteArray(), key.ToByteArray());
        loginApi.Send(
            question,
            answer =>
                result = new(
                    GetTakeOverUserStatusResponse.kCmdId,
                    0,
                    guid,
                    key,
                    answer.Uid,
                    answer.RegionId.ToString(),
                    answer.LanguageId.ToString()
                ),
            refusal => result = new(refusal.CmdId, refusal.ResultStatus)
        );
        yield return Until(() => result != null || loginApi.State != SocketState.Connected);
        // Closed after every outcome, so another try needs a new preview first.
        loginApi.Disconnect();
        // Without an answer this gives CmdId 9904, with the question's command number as
        // ResultStatus.
        onResult(result ?? new(GetTakeOverUserStatusResponse.kCmdIdInnerAPINoneResponse, question.CmdId));
    }
}
