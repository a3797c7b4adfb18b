using System.Collections.Concurrent;
using System.Net;
using Glyphset.Runtime.Actors;
using Glyphset.Runtime.IO;

namespace Glyphset.Runtime.ServerCommon;

public enum SocketState
{
    Connecting,
    Connected,
    Disconnecting,
    Disconnected,
}

/// <summary>One client's connection to one kind of server: its state, the count of its requests, and the callbacks that wait for answers.</summary>
/// <remarks>An answer belongs to the last sender of its command: the wire has no other link between the two.</remarks>
public abstract class ServerLink(Func<Decoder> decoder, bool checksHostName)
{
    private readonly ConcurrentDictionary<Type, Action<Response>> _handlers = new();
    private long _timestamp = 1;
    private volatile SocketState _state = SocketState.Disconnected;
    private volatile Tcp? _tcp;
    private volatile ActorRef? _handler;
    private ActorRef? _context;
    private Action? _onConnected,
        _onDisconnected;

    /// <summary>The server tells something by itself.</summary>
    public event Action<IPush>? OnTold;

    /// <summary>The number for the next request. Each look takes one.</summary>
    public long Timestamp => Interlocked.Increment(ref _timestamp) - 1;
    public SocketState State => _state;

    public bool UseSSL { get; set; }

    /// <inheritdoc cref="Tcp.IsLeftBehind"/>
    public bool IsLeftBehind => _tcp?.IsLeftBehind == true;

    /// <summary>Whether the server was last reached over IPv6.</summary>
    public bool UseV6 { get; private set; }
    public CertStore CertStore { get; set; } = new();

    /// <summary>How long finding the server, reaching it and the TLS handshake may take together.</summary>
    public TimeSpan ConnectLimit { get; set; } = SocketActor.Patience;

    /// <summary>Takes the place of the check against <see cref="CertStore"/>.</summary>
    public CertificateValidator? Validator { get; set; }

    /// <summary>All callbacks run inside <see cref="Polling"/>, on its caller's thread, instead of on a thread of their own.</summary>
    public bool UsePolling { get; set; }

    public void Connect(IPAddress hostAddr, int port, Action? onConnected = null, Action? onDisconnected = null) =>
        Connect(hostAddr.ToString(), port, onConnected, onDisconnected);

    /// <summary>Does nothing unless disconnected. One of the two callbacks follows within the limit.</summary>
    public void Connect(string hostAddr, int port, Action? onConnected = null, Action? onDisconnected = null)
    {
        if (_state != SocketState.Disconnected)
            return;
        _state = SocketState.Connecting;
        (_onConnected, _onDisconnected) = (onConnected, onDisconnected);

        _context = UsePolling ? new ContextActorRef() : ActorSystem.ActorOf(_messageDispatch);
        var handler = new MessageHandler(_context, decoder());
        _handler = ActorSystem.ActorOf(handler);
        handler.Socket = _tcp = new Tcp(_handler);
        if (UseSSL)
            _tcp.Delegate = new TlsClientAdapter(Validator ?? new ChainCertificateValidator(CertStore, checksHostName ? hostAddr : null));
        _tcp.Start(hostAddr, port);
        _ = Limit(handler, _tcp);
    }

    private async Task Limit(MessageHandler handler, Tcp attempt)
    {
        await Task.Delay(ConnectLimit).ConfigureAwait(false);
        if (!handler.IsConnected)
            attempt.Stop();
    }

    /// <summary>Ends a connection; the callback for its loss follows. An attempt to connect ends by itself.</summary>
    public void Disconnect()
    {
        Polling();
        // The connection may be lost at this very moment. Its report comes only once, so it must not be written over.
        if (Interlocked.CompareExchange(ref _state, SocketState.Disconnecting, SocketState.Connected) != SocketState.Connected)
            return;
        _handler = null;
        _tcp?.Stop();
    }

    /// <summary>Hands over everything that has arrived since the last call.</summary>
    public void Polling()
    {
        if (_context is not ContextActorRef context)
            return;
        while (context.Peek() is { } message)
            _messageDispatch(message.Sender, message.Message);
    }

    /// <summary>Sends a request under the next number. Without a connection nothing happens, and the callback isn't called.</summary>
    public void Send<TResponse>(IRequest<TResponse> request, Action<TResponse>? onSuccess)
        where TResponse : Response => Post((Request)request, () => Listen(onSuccess));

    public void Send<TResponse, TError>(IRequest<TResponse, TError> request, Action<TResponse>? onSuccess, Action<TError>? onError)
        where TResponse : Response
        where TError : Response =>
        Post(
            (Request)request,
            () =>
            {
                Listen(onSuccess);
                Listen(onError);
            }
        );

    /// <summary>For commands without an answer.</summary>
    public void Send(Request request) => Post(request, null);

    protected void Listen<T>(Action<T>? callback)
        where T : Response
    {
        if (callback == null)
            _handlers.TryRemove(typeof(T), out _);
        else
            _handlers[typeof(T)] = response => callback((T)response);
    }

    private void Post(Request request, Action? listen)
    {
        if (_handler is not { } handler)
            return;
        listen?.Invoke();
        request.Timestamp = Timestamp;
        handler.Tell(_context, request);
    }

    private Matched _messageDispatch(ActorRef? sender, object msg)
    {
        switch (msg)
        {
            case SocketMessage.Connected:
                UseV6 = _tcp?.UseV6 == true;
                _state = SocketState.Connected;
                _onConnected?.Invoke();
                return Matched.Success;
            case SocketMessage.Disconnected:
                // Once the state is open again, the owner may reconnect from another thread and replace the callback.
                var onDisconnected = _onDisconnected;
                (_handler, _tcp) = (null, null);
                _state = SocketState.Disconnected;
                onDisconnected?.Invoke();
                return Matched.Success;
            case Response response:
                if (_handlers.TryGetValue(response.GetType(), out var handler))
                    handler(response);
                if (response is IPush push)
                    OnTold?.Invoke(push);
                return Matched.Success;
            default:
                return Matched.Failure;
        }
    }
}
