/*
 * Offers the game server's matching commands to callers. Commands whose refusal shares the
 * answer's class go through Request, those with a refusal class of their own through Either; both
 * join the queue that sends requests one after another, and return a handle. The Cancel methods go
 * past that queue: they send at once and then abort the waiting search, found by its answer type.
 * isSilent only hides the connecting sign, so a silent command can still end in an error dialog.
 */
using Glyphset.Runtime;
using Vortan.Api;

namespace Vortan.Net;

/// <summary>
/// How two players find each other. Most of these commands are refused with a class of their own. What the server sends unasked, such
/// as a player who is coming, arrives through <see cref="Data.Player.PlayerEvents"/>.
/// </summary>
public sealed partial class ClientRequest
{
    // By a token that one player makes and passes on.

    public ICommand CreateFriendMatchToken(
        Action<CreateFriendMatchTokenResponse>? onSucceeded = null,
        Action<CreateFriendMatchTokenErrorResponse>? onError = null,
        Func<CreateFriendMatchTokenErrorResponse?, bool>? onFailure = null
    ) => Either(new CreateFriendMatchTokenRequest(0), onSucceeded, onError, onFailure);

    /// <summary>
    /// onFailure gets null when a status other than 0 comes in the ordinary answer class instead of
    /// the error class, so callers must allow for it.
    /// </summary>
    public ICommand GetCurrentFriendMatchToken(
        Action<GetCurrentFriendMatchTokenResponse>? onSucceeded = null,
        Action<GetCurrentFriendMatchTokenErrorResponse>? onError = null,
        Func<GetCurrentFriendMatchTokenErrorResponse?, bool>? onFailure = null
    ) => Either(new GetCurrentFriendMatchTokenRequest(0), onSucceeded, onError, onFailure);

    /// <summary>
    /// A refusal comes in the same class as the answer here, so onFailure isn't given null.
    /// </summary>
    public ICommand InvalidateFriendMatchToken(
        Action<InvalidateFriendMatchTokenResponse>? onSucceeded = null,
        Func<InvalidateFriendMatchTokenResponse, bool>? onFailure = null
    ) => Request(new InvalidateFriendMatchTokenRequest(0), onSucceeded, onFailure);

    /// <summary>
    /// While this waits for its answer it is the head of the queue and holds back later requests,
    /// until it is answered, fails or is aborted by CancelFriendMatch.
    /// </summary>
    public ICommand RequestFriendMatch(
        RequestFriendMatchRequest request,
        Action<RequestFriendMatchResponse>? onSucceeded = null,
        Action<RequestFriendMatchErrorResponse>? onError = null,
        Func<RequestFriendMatchErrorResponse?, bool>? onFailure = null
    ) => Either(request, onSucceeded, onError, onFailure, isSilent: true);

    /// <summary>
    /// Returning false from onFailure keeps the dialog away, except for ERROR_MULTIPULE_LOGIN,
    /// where what it returns is ignored.
    /// </summary>
    public ICommand AcceptFriendMatch(
        AcceptFriendMatchRequest request,
        Action<AcceptFriendMatchResponse>? onSucceeded = null,
        Action<AcceptFriendMatchErrorResponse>? onError = null,
        Func<AcceptFriendMatchErrorResponse?, bool>? onFailure = null
    ) => Either(request, onSucceeded, onError, onFailure);

    public ICommand DenyFriendMatch(
        DenyFriendMatchRequest request,
        Action<DenyFriendMatchResponse>? onSucceeded = null,
        Func<DenyFriendMatchResponse, bool>? onFailure = null
    ) => Request(request, onSucceeded, onFailure, isSilent: true);

    public ICommand DeliverFriendMatchToken(
        DeliverFriendMatchTokenRequest request,
        Action<DeliverFriendMatchTokenResponse>? onSucceeded = null,
        Action<DeliverFriendMatchTokenErrorResponse>? onError = null,
        Func<DeliverFriendMatchTokenErrorResponse?, bool>? onFailure = null
    ) => Either(request, onSucceeded, onError, onFailure);

    /// <summary>Without a token, by the other player's number.</summary>
    public ICommand RequestDirectFriendMatch(
        RequestDirectFriendMatchRequest request,
        Action<RequestDirectFriendMatchResponse>? onSucceeded = null,
        Action<RequestDirectFriendMatchErrorResponse>? onError = null,
        Func<RequestDirectFriendMatchErrorResponse?, bool>? onFailure = null
    ) => Either(request, onSucceeded, onError, onFailure);

    // By rank, or by a room.

    public ICommand RequestRankMatch(
        RequestRankMatchRequest request,
        Action<RequestRankMatchResponse>? onSucceeded = null,
        Func<RequestRankMatchErrorResponse?, bool>? onFailure = null
    ) => Either(request, onSucceeded, null, onFailure, isSilent: true);

    /// <summary>The opponent comes as a message of the server's own, not as an answer.</summary>
    public ICommand RequestMatching(
        RequestMatchingRequest request,
        Action<RequestMatchingResultResponse>? onSucceeded = null,
        Func<RequestMatchingResultResponse, bool>? onFailure = null
    ) =>
        Request(
            request,
            typeof(RequestMatchingResultResponse),
            take =>
            {
                // Set on each attempt and before sending, so that a quick result finds its
                // receiver and a retry doesn't feed the local of an earlier attempt.
                API.SetRequestMatchingResultCallback(take);
                // Sent without a callback: only the result message counts as the answer.
                API.Send(request);
            },
            answer => onSucceeded?.Invoke((RequestMatchingResultResponse)answer),
            onFailure == null ? null : answer => onFailure((RequestMatchingResultResponse)answer),
            isSilent: true
        );

    // To stop searching, don't wait for the server's answer, nor for earlier requests.

    public void CancelFriendMatch(Action<CancelFriendMatchResponse>? onSucceeded = null)
    {
        // Through the queue this would wait behind the very search it has to stop. Sent directly,
        // it gets no connecting, no retry, no dialog and no storing of its answer in the player's
        // data.
        API.Send(new CancelFriendMatchRequest(0), onSucceeded);
        // Exchange looks at the abort mark before the answer, so a search aborted while it waits
        // calls neither onSucceeded nor onFailure, even if its answer has just come in.
        AbortRequest<RequestFriendMatchResponse>();
    }

    public void CancelRankMatch(Action<CancelRankMatchResponse>? onSucceeded = null)
    {
        API.Send(new CancelRankMatchRequest(0), onSucceeded);
        // The type must be the key under which the request was queued; with another one nothing is
        // aborted and the search keeps holding the queue.
        AbortRequest<RequestRankMatchResponse>();
    }

    public void CancelMatching(Action<CancelMatchingResponse>? onSucceeded = null)
    {
        API.Send(new CancelMatchingRequest(0), onSucceeded);
        // The key is the class of the server's result message, because RequestMatching queues
        // itself under that one.
        AbortRequest<RequestMatchingResultResponse>();
    }

    // What the link between the two needs.

    public ICommand SendPeerInfo(
        SendPeerInfoRequest request,
        Action<SendPeerInfoResponse>? onSucceeded = null,
        Func<SendPeerInfoResponse, bool>? onFailure = null
    ) => Request(request, onSucceeded, onFailure, isSilent: true);

    public ICommand RequestTurn(
        Action<RequestTurnResponse>? onSucceeded = null,
        Action<RequestTurnErrorResponse>? onError = null,
        Func<RequestTurnErrorResponse?, bool>? onFailure = null
    ) => Either(new RequestTurnRequest(0), onSucceeded, onError, onFailure, isSilent: true);

    public ICommand RequestTurnEx(
        Action<RequestTurnExResponse>? onSucceeded = null,
        Action<RequestTurnExErrorResponse>? onError = null,
        Func<RequestTurnExErrorResponse?, bool>? onFailure = null
    ) => Either(new RequestTurnExRequest(0), onSucceeded, onError, onFailure, isSilent: true);

    /// <param name="onError">Hears of every refusal, before it is decided who tells the player.</param>
    private ICommand Either<TResponse, TError>(
        IRequest<TResponse, TError> request,
        Action<TResponse>? onSucceeded,
        Action<TError>? onError,
        Func<TError?, bool>? onFailure,
        bool isSilent = false
    )
        where TResponse : Response
        where TError : Response =>
        Request(
            (Request)request,
            typeof(TResponse),
            take =>
                API.Send<TResponse, TError>(
                    request,
                    take,
                    error =>
                    {
                        // This only stores the refusal, which Exchange picks up when its wait
                        // ends. onError runs at once, and so before onFailure and before a dialog.
                        take(error);
                        onError?.Invoke(error);
                    }
                ),
            answer =>
            {
                // Both classes arrive here. An error class with status 0 would count as success in
                // Request, and this test keeps it from onSucceeded.
                if (answer is TResponse good)
                    onSucceeded?.Invoke(good);
            },
            onFailure == null ? null : answer => onFailure(answer as TError),
            isSilent
        );
}
