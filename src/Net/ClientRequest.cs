using System.Collections;
using System.Diagnostics;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Engine;

namespace Vortan.Net;

/// <summary>The handle of a request. It always ends: with an answer, a refusal, or the player's way to the title.</summary>
public interface ICommand : IWait
{
    bool isDone { get; }
}

/// <summary>
/// The one road to the game server. Requests go out one after another; connecting, logging in, time-outs, retries and error
/// dialogs happen on the way. When a caller hears of an answer, the player's data already holds it.
/// </summary>
public sealed partial class ClientRequest(NetworkConfig config, IRequestHost host) : SingletonBehaviour<ClientRequest>
{
    public const float kNetworkTimeout = 15;
    public const int kRetryLimit = 5;

    private sealed class Command(Type answer) : ICommand
    {
        public Type Answer => answer;
        public bool IsAborted;
        public bool isDone { get; set; }
        public bool IsDone => isDone;
    }

    private readonly List<Command> queue = [];

    public NetworkConfig Config => config;
    public API API { get; } =
        new()
        {
            UsePolling = true,
            UseSSL = config.useSSL,
            CertStore = config.CertStore,
            ConnectLimit = TimeSpan.FromSeconds(config.Timeout),
        };
    public bool isServerConnected => isLoggedIn && API.State == Glyphset.Runtime.ServerCommon.SocketState.Connected;
    public long userId { get; private set; }

    /// <summary>A request is waiting for its answer, whether the player sees it or not.</summary>
    public bool IsAsking => queue.Count > 0;

    /// <summary>Sends a request and stores its answer in the player's data before callbacks run.</summary>
    /// <param name="onFailure">
    /// Called after a refusal. Return true to show the usual error dialog as well; it also appears without a callback.
    /// </param>
    public ICommand Request<TResponse>(
        IRequest<TResponse> request,
        Action<TResponse>? onSucceeded = null,
        Func<TResponse, bool>? onFailure = null,
        bool isSilent = false
    )
        where TResponse : Response =>
        Request(
            (Request)request,
            typeof(TResponse),
            take => API.Send<TResponse>(request, take),
            answer => onSucceeded?.Invoke((TResponse)answer),
            onFailure == null ? null : answer => onFailure((TResponse)answer),
            isSilent
        );

    /// <param name="key">The answer under which this request can be given up.</param>
    /// <param name="send">Called for each try, with what takes the answer.</param>
    private ICommand Request(
        Request request,
        Type key,
        Action<Action<Response>> send,
        Action<Response> onSucceeded,
        Func<Response, bool>? onFailure,
        bool isSilent
    )
    {
        var command = new Command(key);
        queue.Add(command);
        Run(Steps());
        return command;

        IEnumerator Steps()
        {
            if (!isSilent)
                host.ShowConnecting(true);
            Response? answer = null;
            try
            {
                try
                {
                    yield return Exchange(command, request, send, isSilent, onFailure, response => answer = response);
                }
                finally
                {
                    queue.Remove(command);
                }
                if (answer == null)
                    yield break;
                if (answer.ResultStatus == 0)
                {
                    Answers.Take(request, answer);
                    onSucceeded(answer);
                }
                if (rescanning.Contains(key))
                    yield return RescanVersion();
                yield return Player.LocalUser.SaveProc();
            }
            finally
            {
                command.isDone = true;
                // Not before: a second press would come before the page that the first one opens.
                if (!isSilent)
                    host.ShowConnecting(false);
            }
        }
    }

    /// <summary>Stops waiting for an answer. True if a request was waiting.</summary>
    public bool AbortRequest<TResponse>()
        where TResponse : Response
    {
        var waiting = queue.FindAll(static c => c.Answer == typeof(TResponse));
        foreach (var command in waiting)
            command.IsAborted = true;
        return waiting.Count > 0;
    }

    public void AbortAll()
    {
        foreach (var command in queue)
            command.IsAborted = true;
    }

    /// <summary>Tries until the server accepts or refuses, or the request is no longer wanted.</summary>
    /// <param name="onAnswer">Hears also of a refusal that leads to no dialog.</param>
    private IEnumerator Exchange(
        Command command,
        Request request,
        Action<Action<Response>> send,
        bool isSilent,
        Func<Response, bool>? onFailure,
        Action<Response> onAnswer
    )
    {
        while (queue[0] != command && !command.IsAborted)
            yield return null;
        var cmdId = request.CmdId;
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.LatestRequestAPI, $"{cmdId} : {request.GetType().FullName}");
        if (request is PlayStoryBattleRequest story)
            CrashReportHelper.AddExtraData(CrashReportHelper.Tag.StoryStart, $"{story.StoryId}");
        for (var attempt = 0; !command.IsAborted; attempt++)
        {
            RequestError? error = null;
            var mayTryAgain = attempt < kRetryLimit;
            // No answer would come, and the player would wait for it until the limit.
            if (isServerConnected && API.IsLeftBehind)
                Disconnect();
            if (!isServerConnected)
                yield return Connect(code =>
                    error = new RequestError(ErrorCodes.Text(code), null, mayTryAgain && !ErrorCodes.IsFinal(code))
                );
            if (error == null)
            {
                Response? answer = null;
                Log.Trace(() => $"[Request] cmd: {cmdId} {MessageText.Of(request)}");
                var sent = Stopwatch.GetTimestamp();
                // The same record again, so that a number against repetition holds over all attempts.
                send(response => answer = response);
                yield return Until(() =>
                    answer != null || command.IsAborted || API.State != Glyphset.Runtime.ServerCommon.SocketState.Connected
                );
                if (command.IsAborted)
                    yield break;
                if (answer != null)
                    Log.Trace(() =>
                        $"[Response] cmd: {answer.CmdId} ResponseTime: {Stopwatch.GetElapsedTime(sent).TotalMilliseconds:0}ms {MessageText.Of(answer)}"
                    );
                if (answer is { ResultStatus: 0 })
                {
                    onAnswer(answer);
                    yield break;
                }
                if (answer != null)
                {
                    var isClosed = LeadsOut(command.Answer, answer.ResultStatus);
                    var isAsked = !isClosed || IsSendersChoice(command.Answer, answer.ResultStatus);
                    // Any request can report that the account is now used elsewhere, also those that usually fail silently.
                    var isMoved = answer.ResultStatus == ErrorCodes.ERROR_MULTIPULE_LOGIN;
                    if (isAsked && onFailure?.Invoke(answer) == false && !isMoved)
                    {
                        onAnswer(answer);
                        yield break;
                    }
                    if (isClosed)
                    {
                        host.OpenMaintenance(answer.ResultStatus);
                        yield break;
                    }
                    error = new RequestError(
                        ErrorCodes.Text(answer.ResultStatus, cmdId),
                        answer.ResultStatus,
                        IsRetryable: false,
                        IsResult: results.Contains(command.Answer)
                    );
                }
                else
                {
                    // A late answer must not meet the next attempt.
                    Disconnect();
                    error = new RequestError(ErrorCodes.Text(ErrorCodes.NoneResponse, cmdId), null, mayTryAgain);
                }
            }

            var choice = ErrorChoice.Close;
            if (!isSilent)
                host.ShowConnecting(false);
            // After this error the game returns to the title, where all player data is fetched again.
            if (error is { IsRetryable: false, Kind: RequestError.ErrorKind.General })
                Player.DeleteLocalSave();
            yield return host.ShowError(error, chosen => choice = chosen);
            if (!isSilent)
                host.ShowConnecting(true);
            if (choice == ErrorChoice.Title)
                AbortAll();
            if (choice != ErrorChoice.Retry)
                yield break;
        }
    }

    /// <summary>Asks what data the servers want now, and again after a refusal if the player wants. When ours is older, the screen is told.</summary>
    public IEnumerator RescanVersion()
    {
        for (var choice = ErrorChoice.Retry; choice == ErrorChoice.Retry; )
        {
            choice = ErrorChoice.Close;
            var refusal = 0;
            yield return GetVersion(onFailure: answer =>
            {
                refusal = answer.ResultStatus;
                return false;
            });
            // The usual dialog has already told that the account is used elsewhere.
            if (refusal is 0 or ErrorCodes.ERROR_MULTIPULE_LOGIN)
                break;
            yield return host.ShowError(
                new RequestError(ErrorCodes.Text(refusal, new GetVersionRequest(0).CmdId), null, IsRetryable: true),
                chosen => choice = chosen
            );
            if (choice == ErrorChoice.Title)
                AbortAll();
        }
        if (Player.Version.IsDataUpdateRequired)
            host.VersionsChanged();
    }

    /// <summary>Waits for something that the network brings, but not for ever.</summary>
    private object Until(Func<bool> condition) => Wait.ForOthers(condition, config.Timeout);

    protected override void OnCreate()
    {
        base.OnCreate();
        API.OnTold += PlayerEvents.Current.Raise;
    }

    protected override void OnUpdate() => Poll();

    protected override void OnDestroy()
    {
        Disconnect();
        base.OnDestroy();
    }
}
