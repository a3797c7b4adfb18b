using System.Collections;
using System.Net;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Peer.Ice;
using Vortan.Peer.Messages;
using Fact = Vortan.Core.CrashReportHelper.Tag;

namespace Vortan.Peer.Link;

/// <summary>
/// The one link to another player's machine. It finds the machine with the game server's help, delivers messages to their receivers,
/// and watches the line: a silent opponent is asked, then a warning appears, and in the end the link is given up. It lives as long as
/// the game runs.
/// </summary>
public sealed partial class PeerNetworkManager : SingletonBehaviour<PeerNetworkManager>
{
    /// <summary>The messages of this class itself.</summary>
    private enum MsgType
    {
        Check,
        Response,
        Ping,
        PingSucceeded,
        PingSucceededResponse,
        Version,
        VersionResult,
        SuspendCheck,
        UnjustCheck,
        UnjustResponse,
    }

    private const float noneResponseLimitTime = 1.5f,
        LongestServerCheck = 60;
    private const int noneResponseLimitCount = 4;

    /// <summary>In seconds. The opponent surely still waits for a machine that has slept for less.</summary>
    private const float ShortSleep = noneResponseLimitTime * (noneResponseLimitCount - 1);

    /// <summary>Links that still give back their relay.</summary>
    private readonly List<IceLink> ending = [];
    private IceLink? iceLink;
    private MachineWatch? machine;
    private uint suspendTotalTime;

    /// <summary>Since the opponent was heard or asked. It counts frames: after a slow one, their messages are still on the way.</summary>
    private float noneResponseTimer;
    private int noneResponseCounter,
        suspendCheckKey;
    private bool suspendCheck,
        connectionWarning_;
    private Routine? causeCheck;

    /// <summary>In milliseconds. A machine that sleeps for longer has left the game.</summary>
    public uint suspendLimitTime { get; init; } = 8_000;

    /// <summary>The same for all sleep during one link.</summary>
    public uint suspendLimitTotalTime { get; init; } = 20_000;

    public ConnectionStatus p2pConnection { get; private set; }
    public ConnectionType connectionType { get; set; }

    /// <summary>The kind of way that was chosen.</summary>
    public Ice.CandidateType connectedType => iceLink?.ConnectionType ?? Ice.CandidateType.Host;
    public long opponentId { get; private set; }

    /// <summary>The opponent has not been heard of for a while.</summary>
    public bool connectionWarning => connectionWarning_ && p2pConnection == ConnectionStatus.Connected;

    /// <summary>0 or more: all searches use this room.</summary>
    public int fixedRoomId { get; set; } = -1;

    /// <summary>Opens the ports of each link; tests put a bad line in between.</summary>
    public Func<IPEndPoint, IPort>? OpenPort { get; set; }

    public event Action<PeerMessageHeader, byte[]>? onReceivedMessage;

    /// <summary>Called once for a lost link, with whether it was this machine's fault. The next user of a link sets its own callback.</summary>
    public Action<bool>? onP2PDisconnected { get; set; }

    /// <summary>What <see cref="SetDafaultP2PDisconnected"/> heard between two screens. Wait for <see cref="CauseCheck"/> first.</summary>
    public bool DefaultLocalCause { get; private set; }

    /// <summary>The link is lost, and the game server is asked whose line broke. Null when it isn't asked.</summary>
    public IWait? CauseCheck => causeCheck is { IsDone: false } ? causeCheck : null;

    public void SetDafaultP2PDisconnected()
    {
        DefaultLocalCause = false;
        onP2PDisconnected = isLocalCause => DefaultLocalCause = isLocalCause;
    }

    /// <summary>Takes over from <see cref="SetDafaultP2PDisconnected"/>, also when the link is lost already.</summary>
    public void TakeOverLink(Action<bool> onLost)
    {
        onP2PDisconnected = onLost;
        if (p2pConnection != ConnectionStatus.Connected && CauseCheck == null)
            Disconnected(DefaultLocalCause);
    }

    public void SendToPeer(PeerMessageHeader header, byte[] body)
    {
        if (p2pConnection is ConnectionStatus.Checking or ConnectionStatus.Connected)
            iceLink?.Send(header.With(body));
    }

    public bool GetRoundTripTime(out int average, out int best, out int worst)
    {
        var metrics = iceLink?.PeerConnectionMetrics;
        (average, best, worst) = metrics is { Count: > 0 } ? (metrics.AverageTime, metrics.BestTime, metrics.WorstTime) : (0, 0, 0);
        return metrics is { Count: > 0 };
    }

    public void EndMatching()
    {
        if (p2pConnection is not (ConnectionStatus.Checking or ConnectionStatus.Connected))
            return;
        Release(ConnectionStatus.Disconnected);
    }

    /// <summary>Gives the opponent up. Whose fault it was, the game server knows: it still hears this machine, or it does not.</summary>
    public void ForceDisconnect(bool isLocalCause)
    {
        if (p2pConnection is not (ConnectionStatus.Checking or ConnectionStatus.Connected))
            return;
        if (isLocalCause || !suspendCheck || !Server.isServerConnected)
            Disconnected(isLocalCause: true);
        else
            causeCheck = Run(CheckServerConnection());
        EndMatching();
    }

    /// <summary>Two programs on one machine reach each other without a network.</summary>
    private bool IsOpponentHere =>
        iceLink?.SelectedPair is { IsDirect: true } way && IPAddress.IsLoopback(way.RemoteCandidate.ConnectionAddress.Address);

    protected override void OnCreate()
    {
        base.OnCreate();
        PlayerEvents.Current.On<RecvPeerInfoResponse>(this, OnRecvPeerInfo);
        ListenForFriends();
    }

    protected override void OnUpdate()
    {
        foreach (var link in ending.ToArray())
            link.Polling();
        if (machine is { HasLostNetwork: true } && !IsOpponentHere)
            ForceDisconnect(isLocalCause: true);
        else if (machine?.TakeSleep() is > 0 and var slept)
            Resume(slept);
        iceLink?.Polling();
        if (p2pConnection == ConnectionStatus.Connected)
            CheckSilence();
        hasLostServers |= !Server.isServerConnected;
    }

    protected override void OnDestroy()
    {
        machine?.Dispose();
        iceLink?.Dispose();
        foreach (var link in ending)
            link.Dispose();
        base.OnDestroy();
    }

    private void Release(ConnectionStatus next)
    {
        p2pConnection = next;
        opponentId = 0;
        connectionWarning_ = false;
        machine?.Dispose();
        machine = null;
        if (iceLink is not { } link)
            return;
        iceLink = null;
        link.OnConnected = link.OnDisconnected = link.OnConnectivityCheckFailure = null;
        link.OnDataReceived = null;
        ending.Add(link);
        link.OnTerminated = () => ending.Remove(link);
        link.Stop();
        if (link.State == IceLink.ObserverState.Initialized)
            ending.Remove(link);
    }

    private void OnConnected()
    {
        if (p2pConnection != ConnectionStatus.Connecting)
            return;
        p2pConnection = ConnectionStatus.Checking;
        suspendCheck = true;
        suspendTotalTime = 0;
        suspendCheckKey = -1;
        machine = new MachineWatch(seesNetwork: true);
        Heard();
        Note(Fact.PrCallBack, "Connect");
    }

    private void Disconnected(bool isLocalCause)
    {
        var handler = onP2PDisconnected;
        onP2PDisconnected = null;
        handler?.Invoke(isLocalCause);
    }

    private void Heard()
    {
        noneResponseTimer = noneResponseCounter = 0;
        connectionWarning_ = false;
    }

    private void CheckSilence()
    {
        if ((noneResponseTimer += World.Clock.Delta) < noneResponseLimitTime)
            return;
        noneResponseTimer = 0;
        connectionWarning_ = noneResponseCounter >= 1;
        if (++noneResponseCounter >= noneResponseLimitCount)
            ForceDisconnect(isLocalCause: false);
        else
            Send(MsgType.Check, []);
    }

    /// <summary>This machine has slept. The opponent may have gone on without it.</summary>
    private void Resume(uint slept)
    {
        suspendTotalTime += slept;
        if (slept > suspendLimitTime || suspendTotalTime > suspendLimitTotalTime)
        {
            ForceDisconnect(isLocalCause: true);
            return;
        }
        Heard();
        // Without a question, an opponent can't blame this machine by leaving it unanswered.
        if (slept < ShortSleep * 1000)
            return;
        suspendCheck = false;
        var key = ++suspendCheckKey;
        // An answer that got lost would make this side responsible for the end of the link.
        Run(
            Repeat(
                () => !suspendCheck && key == suspendCheckKey,
                () => Send(MsgType.SuspendCheck, PeerSerializer.ToByteArray(new SuspendCheckMessage { key = key }))
            )
        );
    }

    private IEnumerator CheckServerConnection()
    {
        var (isDone, isThere) = (false, false);
        Server.Request(
            new CheckAliveRequest(0),
            _ => isDone = isThere = true,
            _ =>
            {
                isDone = true;
                return false;
            },
            isSilent: true
        );
        yield return Wait.ForOthers(() => isDone || !Server.isServerConnected, LongestServerCheck);
        Disconnected(isLocalCause: !isThere);
    }

    private void Send(MsgType type, byte[] body) => SendToPeer(new PeerMessageHeader(TargetClass.PeerNetworkManager, (int)type), body);

    private void OnRecvMessage(byte[] message)
    {
        if (p2pConnection is not (ConnectionStatus.Checking or ConnectionStatus.Connected) || message.Length < PeerMessageHeader.Size)
            return;
        Heard();
        var header = PeerMessageHeader.Read(message);
        var body = message[PeerMessageHeader.Size..];
        if (header.targetClass != TargetClass.PeerNetworkManager)
            onReceivedMessage?.Invoke(header, body);
        else
            OnRecvMessage((MsgType)header.messageType, body);
    }

    private void OnRecvMessage(MsgType type, byte[] body)
    {
        switch (type)
        {
            case MsgType.Check:
                Send(MsgType.Response, []);
                break;
            case MsgType.SuspendCheck when PeerSerializer.FromByteArray<SuspendCheckMessage>(body, out var check):
                if (!check.isResponse)
                    Send(MsgType.SuspendCheck, PeerSerializer.ToByteArray(check with { isResponse = true }));
                else if (check.key == suspendCheckKey)
                    suspendCheck = true;
                break;
            default:
                OnRecvCheck(type, body);
                break;
        }
    }
}
