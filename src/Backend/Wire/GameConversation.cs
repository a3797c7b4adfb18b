using Glyphset.Runtime;
using Microsoft.AspNetCore.Connections;
using Vortan.Api;
using Vortan.Backend.Rules;

namespace Vortan.Backend.Wire;

/// <summary>Lets a player in by the login server's token and hands every command to the rules.</summary>
/// <param name="entered">Called once, when a player is in.</param>
internal sealed class GameConversation(ConnectionContext connection, Action entered, Sessions sessions, Game game)
    : Conversation(connection, new ProtocolDecoder())
{
    private long? uid;

    protected override Response? Answer(Request request)
    {
        if (request is CheckAliveRequest)
            return request.EmptyAnswer(new CommonResponse());
        if (request is HelloRequest hello)
        {
            // A second player on this line would leave the first one present for ever.
            if (uid != null)
                return Refuse(request, Status.InvalidRequest);
            uid = sessions.Enter(hello.Guid, this);
            if (uid is not { } guest)
                return Refuse(request, Status.AuthorizationFailure);
            entered();
            return new HelloResponse(hello.Timestamp, 0, guest);
        }
        if (uid is not { } player)
            return Refuse(request, Status.AuthorizationFailure);
        // The same account has come in elsewhere: this client has to go, or both would overwrite each other's view.
        return sessions.IsPresent(player, this) ? game.Answer(player, request) : Refuse(request, Status.PlaysElsewhere);
    }

    protected override void Ended()
    {
        if (uid is { } player && sessions.Leave(player, this))
            game.Leave(player);
    }

    private Response? Refuse(Request request, Status status) => request.EmptyAnswer(new CommonResponse(game.Now, 0), (short)status);
}
