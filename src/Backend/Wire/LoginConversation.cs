using System.Net;
using Glyphset.Runtime;
using Microsoft.AspNetCore.Connections;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Login.Api;

namespace Vortan.Backend.Wire;

/// <summary>Knows accounts by guid and key, and sends their owners to the game server with a token.</summary>
sealed class LoginConversation(ConnectionContext connection, Accounts accounts, Sessions sessions, int gamePort)
    : Conversation(connection, new LoginProtocolDecoder())
{
    const short KnownVersion = 274;

    protected override Response? Answer(Request request)
    {
        if (request is not RequestLoginRequest login) return Refuse(request, LoginResultStatus.NotFound);
        if (login.ApiVersion != KnownVersion) return Refuse(request, LoginResultStatus.APIVersionUnmatched);
        if (accounts.Enter(login.Guid, login.Key) is not { } uid) return Refuse(request, LoginResultStatus.AuthorizationFailure);
        var address = new Vortan.Api.EndPoint(IPAddress.Loopback.GetAddressBytes(), gamePort);
        return new RequestLoginResponse(login.Timestamp, 0, uid, address, sessions.Expect(uid));
    }

    static Response? Refuse(Request request, LoginResultStatus status) => request.EmptyAnswer(new CommonResponse(), (short)status);
}
