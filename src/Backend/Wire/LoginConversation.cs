using System.Net;
using Glyphset.Runtime;
using Microsoft.AspNetCore.Connections;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Backend.Web;
using Vortan.Login.Api;

namespace Vortan.Backend.Wire;

/// <summary>
/// Knows accounts by guid and key, and sends their owners to the game server with a token. With the token of a person
/// who has one, a client sees whose it is and can take it over with new credentials.
/// </summary>
internal sealed class LoginConversation(
    ConnectionContext connection,
    Accounts accounts,
    Game game,
    Sessions sessions,
    int gamePort,
    Maintenance maintenance
) : Conversation(connection, new LoginProtocolDecoder())
{
    private const short KnownVersion = 274;
    private const byte HomeRegion = 1;
    private const int MostWrongTokens = 5;

    private int wrongTokens;
    private (int Service, string Person)? shown;

    protected override Response? Answer(Request request) =>
        request switch
        {
            RequestLoginRequest login => LogIn(login),
            RequestUserInfoWithSnsIdRequest look => ShowOwner(look),
            RequestLoginIdRequest take => TakeOver(take),
            _ => Refuse(request, LoginResultStatus.NotFound),
        };

    private Response? LogIn(RequestLoginRequest login)
    {
        if (login.ApiVersion != KnownVersion)
            return Refuse(login, LoginResultStatus.APIVersionUnmatched);
        // Players read about it at the start of the game. Those who were already in it come back here.
        if (maintenance.IsOn)
            return Refuse(login, LoginResultStatus.ConnectionRefused);
        if (!accounts.HasRoomFor(login.Guid, Home))
            return Refuse(login, LoginResultStatus.NoRoom);
        if (accounts.Enter(login.Guid, login.Key) is not { } uid)
            return Refuse(login, LoginResultStatus.AuthorizationFailure);
        accounts.SetLocale(uid, login.RegionId.ToString(), login.LanguageId.ToString());
        // Zeros: at the address where the client has reached this server.
        var address = new Vortan.Api.EndPoint(IPAddress.Any.GetAddressBytes(), gamePort);
        return new RequestLoginResponse(login.Timestamp, 0, uid, address, sessions.Expect(uid));
    }

    private Response? ShowOwner(RequestUserInfoWithSnsIdRequest look)
    {
        shown = null;
        var service = (int)look.SnsT;
        if (wrongTokens >= MostWrongTokens)
            return Refuse(look, LoginResultStatus.NotFound);
        if (
            accounts.SignIns.Redeem(service, look.Token.ToString(), look.TokenSecret.ToString()) is not { } person
            || accounts.Links.Find(service, person) is not { } uid
        )
        {
            wrongTokens++;
            return Refuse(look, LoginResultStatus.NotFound);
        }
        shown = (service, person);
        return new RequestUserInfoWithSnsIdResponse(look.Timestamp, 0, HomeRegion, accounts.Find(uid)!.PlayerCode, game.NameOf(uid), 0);
    }

    private Response? TakeOver(RequestLoginIdRequest take)
    {
        if (shown is not { } link)
            return Refuse(take, LoginResultStatus.InvalidRequest);
        shown = null;
        if (accounts.Links.Promise(link.Service, link.Person, take.NewGuid, take.NewKey) is not { } uid)
            return Refuse(take, LoginResultStatus.NotFound);
        var (region, language) = accounts.LocaleOf(uid);
        return new RequestLoginIdResponse(take.Timestamp, 0, uid, region, language);
    }

    private static Response? Refuse(Request request, LoginResultStatus status) => request.EmptyAnswer(new CommonResponse(), (short)status);
}
