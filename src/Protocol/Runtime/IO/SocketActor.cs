using System.Net;
using System.Net.Sockets;
using Glyphset.Runtime.Actors;

namespace Glyphset.Runtime.IO;

/// <summary>What sockets tell their owner.</summary>
public enum SocketMessage
{
    Connected,
    Disconnected,
    Closed,
    Error,
    IsConnected,
}

/// <summary>Bytes of the owner on their way out, for the delegate to transform and send.</summary>
public sealed record ForwardedBytes(ByteString Bytes);

/// <summary>Stands between a socket and its owner.</summary>
public interface ISocketDelegate : ActorRef
{
    ActorRef Handler { set; }
    ActorRef Socket { set; }
}

/// <summary>A platform socket as something that can be told bytes, and that tells its owner what happened.</summary>
public abstract class SocketActor(ActorRef handler) : ActorRef
{
    public const int BUFFER_SIZE = 0xFFFF;

    /// <summary>No wait on the network is longer than this.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromSeconds(15);

    private int _isTerminated;
    private ISocketDelegate? _delegate;

    protected Socket? Socket { get; set; }
    protected bool IsTerminated => Volatile.Read(ref _isTerminated) != 0;

    public ActorRef Handler => handler;
    public Socket? SocketHandle => Socket;
    public bool UseV6 { get; set; }

    public ISocketDelegate? Delegate
    {
        get => _delegate;
        set
        {
            _delegate = value;
            if (value != null)
                (value.Socket, value.Handler) = (this, handler);
        }
    }

    /// <summary>Who hears what the socket has to report.</summary>
    protected ActorRef Next => _delegate ?? handler;

    public abstract void Tell(ActorRef? sender, object message);

    /// <summary>Closes the socket and reports it once, from whichever thread.</summary>
    public void Stop()
    {
        if (Interlocked.Exchange(ref _isTerminated, 1) != 0)
            return;
        Close();
        handler.Tell(this, SocketMessage.Closed);
    }

    protected virtual void Close() => Socket?.Dispose();

    protected void Fail(Exception error)
    {
        // A socket that was closed on purpose ends its pending work with an error as well.
        if (IsTerminated)
            return;
        Logger.Warn(
            error is SocketException e ? $"SocketException on start [{e.ErrorCode}]: {e.Message}" : $"{error.GetType()}: {error.Message}"
        );
        Next.Tell(this, SocketMessage.Error);
        Stop();
    }

    protected Socket Open(SocketType type, ProtocolType protocol)
    {
        var socket = new Socket(UseV6 ? AddressFamily.InterNetworkV6 : AddressFamily.InterNetwork, type, protocol);
        if (UseV6)
            try
            {
                socket.DualMode = true;
            }
            catch (SocketException)
            {
                Logger.Info("Could not create dual mode socket");
            }
        return socket;
    }

    /// <summary>The first address of the wanted family; null when the host has none. An unknown host ends in a <see cref="SocketException"/>.</summary>
    public static async Task<IPEndPoint?> GetHostAddressTypeOf(string host, int port, AddressFamily family)
    {
        try
        {
            var addresses = await Dns.GetHostAddressesAsync(host).WaitAsync(Patience).ConfigureAwait(false);
            return addresses.FirstOrDefault(address => address.AddressFamily == family) is { } found ? new IPEndPoint(found, port) : null;
        }
        catch (TimeoutException)
        {
            throw new SocketException((int)SocketError.TimedOut);
        }
    }

    public static Task<IPEndPoint?> GetHostAddress(string host, int port) => GetHostAddressTypeOf(host, port, AddressFamily.InterNetwork);

    public static Task<IPEndPoint?> GetHostAddressV6(string host, int port) =>
        GetHostAddressTypeOf(host, port, AddressFamily.InterNetworkV6);
}
