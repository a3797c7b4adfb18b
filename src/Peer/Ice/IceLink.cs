/*
 * Runs the connection to one peer as a state machine. Start opens a probe for each local address,
 * BeginGatheringCandidates lets them collect candidates, and once the peer's are known too, Check
 * pairs both lists and hands each pair to its probe. Probes report through Tell; Polling runs
 * these reports after the probes have had their turn, then looks at the deadline. The controlling
 * side selects a way itself, while the other waits for the peer's choice. Many steps look at State
 * first and do nothing when it doesn't fit.
 */
using System.Net;
using System.Net.Sockets;
using Vortan.Engine;

namespace Vortan.Peer.Ice;

/// <summary>
/// Makes one way between two machines that have found each other through the game server: gathers the addresses under which each
/// can be reached, tests which of them reach each other, chooses one way and keeps it. Everything happens inside
/// <see cref="Polling"/>, on its caller's thread.
/// </summary>
public sealed class IceLink(Func<IPEndPoint, IPort>? openPort = null) : IDisposable
{
    /// <summary>
    /// The usual path leads down to Connected. Failure isn't final: a way that the peer selects
    /// later still leads to Connected.
    /// </summary>
    public enum ObserverState
    {
        Initialized,
        WaitingForGathering,
        Gathering,
        WaitingForChecking,
        Checking,
        Connected,
        Disconnected,
        Failure,
        CleanUp,
    }

    private const int UsernameLength = 4,
        PasswordLength = 22,
        MostRemoteCandidates = 32;

    private readonly Func<IPEndPoint, IPort> openPort = openPort ?? (static address => new UdpPort(address));
    private readonly Queue<Action> mailbox = new();
    private readonly List<IceProbe> probes = [];
    private readonly Dictionary<IPAddress, int> scores = [];
    private readonly List<Candidate> localCandidates = [],
        remoteCandidates = [];
    /// <summary>
    /// Failed pairs stay in the list, because OnPair has to know whether all are done.
    /// </summary>
    private readonly List<CandidatePair> checkList = [];
    private string remoteUser = "",
        remotePassword = "";
    /// <summary>
    /// Set when gathering begins, thus before any pair is made; Located relies on that.
    /// </summary>
    private StunRequest? relay;
    private IceProbe? currentUse;
    private int gatheringProbes;
    /// <summary>
    /// Remembers a BeginCheckConnections that came before gathering ended; OnGathered then starts
    /// the checks.
    /// </summary>
    private bool isBegun;
    private uint checksBegan,
        checkLimit;

    public ObserverState State { get; private set; }
    public string Username { get; private set; } = "";
    public string Password { get; private set; } = "";

    /// <summary>This side chooses the way. The game server decides which one that is.</summary>
    public bool IsControlling { get; set; }
    public bool CheckP2P { get; set; } = true;
    public bool CheckRelay { get; set; } = true;
    public bool CheckBridge { get; set; } = true;

    /// <summary>Uses the machine's IPv6 addresses instead of the others.</summary>
    public bool UseV6 { get; set; }

    /// <summary>Uses only this address of the machine; null uses all that reach others.</summary>
    public IPAddress? LocalAddress { get; set; }
    /// <summary>
    /// In milliseconds. The controlling side tests for this long, the other one for twice as long:
    /// 5 and 10 seconds unless changed.
    /// </summary>
    public int ConnectionCheckingTimeout { get; set; } = 5000;

    public CandidatePair? SelectedPair { get; private set; }
    public CandidateType ConnectionType { get; private set; }
    public SpeedMeter? PeerConnectionMetrics => SelectedPair?.Metrics;

    /// <summary>The other player has to learn these addresses, with name and password.</summary>
    public Action<List<Candidate>>? CandidatesSender { get; set; }
    /// <summary>
    /// Comes with the pair's Selected report. On the controlling side State is Connected earlier,
    /// but the connector drops data until that report.
    /// </summary>
    public Action? OnConnected { get; set; }
    public Action? OnConnectivityCheckFailure { get; set; }

    /// <summary>The way worked, and does not any more.</summary>
    public Action? OnDisconnected { get; set; }
    public Action<byte[]>? OnDataReceived { get; set; }
    public Action? OnTerminated { get; set; }

    public void Start()
    {
        if (State != ObserverState.Initialized)
            throw new InvalidOperationException("Stop IceLink First");
        // Of the 32 hexadecimal digits the first 4 become the name and the next 22 the password.
        var digits = Guid.NewGuid().ToString("N");
        Username = digits[..UsernameLength];
        Password = digits.Substring(UsernameLength, PasswordLength);
        foreach (var (address, score) in LocalAddress is { } only ? [(only, 0)] : LocalAddresses.All(UseV6))
            Open(address, score);
        if (probes.Count == 0)
        {
            Log.Warning("No suitable network interface found");
            Fail();
            return;
        }
        State = ObserverState.WaitingForGathering;
    }

    private void Open(IPAddress address, int score)
    {
        // An address that can't be opened is left out, and Start goes on with the others. Port 0
        // lets the system pick a free one.
        try
        {
            probes.Add(new IceProbe(this, openPort(new IPEndPoint(address, 0)), Password));
        }
        catch (SocketException error)
        {
            Log.Warning($"{address} cannot be used: {error.Message}");
            return;
        }
        scores[address] = score;
    }

    public void BeginGatheringCandidates(StunRequest primary, StunRequest? second, int timeout)
    {
        if (State != ObserverState.WaitingForGathering)
            return;
        State = ObserverState.Gathering;
        relay = primary;
        // Set before the probes begin, because OnGathered counts it down, once for each probe.
        gatheringProbes = probes.Count;
        foreach (var probe in probes)
            probe.BeginGathering(primary.From(probe.Address), second?.From(probe.Address), timeout);
    }

    /// <summary>What the game server brought from the other player. It may come before our own gathering ends.</summary>
    public void SetRemoteCandidates(string user, string password, IEnumerable<Candidate> candidates)
    {
        // Name and password are taken along with the first candidates and stay. An empty list
        // doesn't count as the first.
        var isFirst = remoteCandidates.Count == 0;
        // Skips candidates that equal a known one in all fields, and keeps 32 at most: with 30
        // known, 2 of 5 new ones get in.
        var fresh = candidates
            .Where(candidate => !remoteCandidates.Contains(candidate))
            .Take(MostRemoteCandidates - remoteCandidates.Count)
            .ToList();
        remoteCandidates.AddRange(fresh);
        // While checks run, late candidates are paired at once. Before that they are just kept,
        // and CheckAll pairs them with the rest.
        if (!isFirst)
        {
            if (State == ObserverState.Checking)
                Check(fresh);
            return;
        }
        remoteUser = user;
        remotePassword = password;
        // The side that doesn't choose waits with its own addresses until the other one has sent some.
        if (!IsControlling && State == ObserverState.WaitingForChecking)
            CandidatesSender?.Invoke([.. localCandidates]);
        if (IsControlling)
            CheckAll();
    }

    /// <summary>The other player has our addresses.</summary>
    public void BeginCheckConnections()
    {
        isBegun = true;
        CheckAll();
    }

    public void Polling()
    {
        // Goes through a copy, because OnTerminatedProbe takes probes out of the list.
        foreach (var probe in probes.ToArray())
            probe.Polling();
        // A report that one of these actions adds is still handled in this round.
        while (mailbox.TryDequeue(out var what))
            what();
        // The unsigned difference stays right even if the counter has begun again at zero: from
        // 4294967290 to 10 it gives 16.
        if (State == ObserverState.Checking && unchecked(Counter.Delta - checksBegan) >= checkLimit)
            EndChecks();
    }

    /// <summary>Datagrams may get lost, come twice or overtake each other. Without a way they are lost in any case.</summary>
    public void Send(byte[] bytes)
    {
        if (State == ObserverState.Connected)
            currentUse?.SendUserMessage(bytes);
    }

    /// <summary>Keep polling until <see cref="OnTerminated"/>: the relay has to be given back.</summary>
    public void Stop()
    {
        // The state changes first, so reports that are still waiting find CleanUp and can't select
        // a way any more. Without probes there is nothing to wait for.
        State = probes.Count > 0 ? ObserverState.CleanUp : ObserverState.Initialized;
        SelectedPair = null;
        currentUse = null;
        foreach (var probe in probes.ToArray())
            probe.EndSession();
    }

    /// <summary>At once, without notifying the other side.</summary>
    public void Dispose()
    {
        foreach (var probe in probes)
            probe.Close();
        probes.Clear();
        // Reports still waiting are thrown away, so none of them acts on a closed probe.
        mailbox.Clear();
        State = ObserverState.Initialized;
    }

    // What the probes tell. It waits in the mailbox, so that nothing changes under their hands.

    internal void Tell(Action what) => mailbox.Enqueue(what);

    internal void OnCandidate(IPEndPoint address, CandidateType type, IPEndPoint? own)
    {
        // Without a router in between, the server sees the machine's own address.
        if (State == ObserverState.Connected || address.Equals(own))
            return;
        // A found address belongs to the probe whose own address lies behind it.
        var home = (own ?? address).Address;
        var preference = type switch
        {
            CandidateType.Host => 126,
            CandidateType.Srflx => 64,
            _ => 0,
        };
        var position = probes.FindIndex(probe => probe.Address.Equals(home));
        // The type weighs most, then come the address's score and its place among the probes. A
        // Host candidate of a single probe with score 0 gets 2113929216 + 16776960 + 255 =
        // 2130706431.
        var priority =
            (preference << 24)
            + (ushort.MaxValue / Math.Max(1, probes.Count) << 8)
            + byte.MaxValue
            - scores.GetValueOrDefault(home)
            - position;
        var found = new Candidate(localCandidates.Count + 1, priority, address, type, own);
        Log.Trace(() => $"New Candidate Found:{found}");
        localCandidates.Add(found);
    }

    internal void OnGathered()
    {
        // The count goes down in any state; the step goes on when the last probe is done and
        // nobody has stopped the link.
        if (--gatheringProbes > 0 || State != ObserverState.Gathering)
            return;
        // The best comes first and gets number 1. The earlier numbers merely followed the order of
        // discovery.
        var sorted = localCandidates
            .OrderByDescending(static candidate => candidate.Priority)
            .Select(static (candidate, i) => candidate with { CandidateId = i + 1 })
            .ToList();
        localCandidates.Clear();
        localCandidates.AddRange(sorted);
        State = ObserverState.WaitingForChecking;
        // Together with SetRemoteCandidates this makes the side that doesn't choose send at the
        // later of two events: the end of its own gathering, or the arrival of the peer's
        // candidates.
        if (IsControlling || remoteCandidates.Count > 0)
            CandidatesSender?.Invoke([.. localCandidates]);
        if (IsControlling || isBegun)
            CheckAll();
    }

    internal bool KnowsPeer => remoteCandidates.Count > 0;

    /// <summary>
    /// Needs KnowsPeer to be true. Otherwise this address would count as the first candidate, and
    /// the name and password that the game server brings later would be ignored.
    /// </summary>
    internal void OnUnknownPeer(IPEndPoint address)
    {
        if (remoteCandidates.Exists(known => known.ConnectionAddress.Equals(address)))
            return;
        // Priority 0 ranks its pairs behind those whose two candidates both have a higher one.
        SetRemoteCandidates(remoteUser, remotePassword, [new Candidate(remoteCandidates.Count + 1, 0, address, CandidateType.Prflx)]);
    }

    internal void OnPair(IceProbeMessage what, CandidatePair pair)
    {
        switch (what)
        {
            // The peer may choose when this side has given up or hasn't begun its checks, so those
            // states accept the choice too. On the controlling side the pair is usually selected
            // already, and this confirms it.
            case IceProbeMessage.Selected
                when State
                    is ObserverState.Checking
                        or ObserverState.Connected
                        or ObserverState.Failure
                        or ObserverState.WaitingForChecking:
                if (SelectedPair != pair)
                    Select(pair);
                OnConnected?.Invoke();
                break;
            // The end of any other way doesn't matter once one is in use.
            case IceProbeMessage.Disconnected when State == ObserverState.Connected && pair == SelectedPair:
                State = ObserverState.Disconnected;
                OnDisconnected?.Invoke();
                break;
            // The reported pair is Succeeded and so counts as done; it doesn't hold itself up.
            case IceProbeMessage.Connected when State == ObserverState.Checking && IsControlling:
                // The first direct way wins. One through a relay waits for those that would be better.
                if (pair.IsDirect)
                    Select(pair);
                else if (checkList.TrueForAll(other => other.Priority < pair.Priority || other.IsDone))
                    SelectBest();
                break;
            // This may be the last result that a working relay way was waiting for. If no way
            // works, SelectBest ends in Fail.
            case IceProbeMessage.Failure or IceProbeMessage.Disconnected when State == ObserverState.Checking && IsControlling:
                if (checkList.TrueForAll(static other => other.IsDone))
                    SelectBest();
                break;
            // From here the peer gets one more ConnectionCheckingTimeout to choose, instead of
            // what was left of the doubled one.
            case IceProbeMessage.Connected or IceProbeMessage.Failure or IceProbeMessage.Disconnected when State == ObserverState.Checking:
                // Every way is tested: now the other side has to choose.
                if (checkList.TrueForAll(static other => other.IsDone))
                    (checksBegan, checkLimit) = (Counter.Delta, (uint)ConnectionCheckingTimeout);
                break;
        }
    }

    internal void OnTerminatedProbe(IceProbe probe)
    {
        // The link is free again when its last probe has gone; a probe that isn't in the list
        // changes nothing.
        if (!probes.Remove(probe) || probes.Count > 0)
            return;
        State = ObserverState.Initialized;
        OnTerminated?.Invoke();
    }

    private void CheckAll()
    {
        if (State == ObserverState.WaitingForChecking && remoteCandidates.Count > 0)
            Check(remoteCandidates);
    }

    private void Check(List<Candidate> remote)
    {
        var pairs = localCandidates
            .SelectMany(local => remote.Where(other => IsWay(local, other)).Select(other => Pair(local, other)))
            .OrderByDescending(static pair => pair.Priority)
            .ToList();
        // State and deadline stay as they were when no two candidates fit together.
        if (pairs.Count == 0)
            return;
        checkList.AddRange(pairs);
        // Pairs that join during the checks don't extend the deadline.
        if (State != ObserverState.Checking)
            (checksBegan, checkLimit) = (Counter.Delta, (uint)(IsControlling ? ConnectionCheckingTimeout : 2 * ConnectionCheckingTimeout));
        State = ObserverState.Checking;
        // Base is the local address behind a found or relayed one, so such pairs go to the probe
        // that found the candidate.
        foreach (var pair in pairs)
            probes.Find(probe => probe.Address.Equals(pair.LocalCandidate.Base))?.Check(pair);
    }

    private bool IsWay(Candidate local, Candidate remote)
    {
        var (isOwnRelay, isOtherRelay) = (local.Type == CandidateType.Relay, remote.Type == CandidateType.Relay);
        // Two relays depend on CheckBridge alone, even when CheckRelay is off.
        if (isOwnRelay && isOtherRelay)
            return CheckBridge;
        // A relay can reach only the peer's public address. The whole list is asked, not just the
        // fresh candidates, since a Srflx known from before shows that a Host lies behind a
        // router.
        if (isOwnRelay)
            return CheckRelay && IsOutside(remote, remoteCandidates);
        if (isOtherRelay)
            return CheckRelay && IsOutside(local, localCandidates);
        if (!CheckP2P || local.Type == CandidateType.Srflx2 || remote.Type == CandidateType.Srflx2)
            return false;
        var isOwnHost = local.Type == CandidateType.Host;
        var isOtherHost = remote.Type == CandidateType.Host;
        // Two Host addresses may share a network, and two found ones meet outside. A mixed pair
        // needs a Host without a router: behind one, the player's Srflx candidate takes its place.
        return isOwnHost == isOtherHost || (isOwnHost ? IsOutside(local, localCandidates) : IsOutside(remote, remoteCandidates));
    }

    /// <summary>The public address of a player: the one that a server saw, or their own when there is no router in between.</summary>
    private static bool IsOutside(Candidate candidate, List<Candidate> all) =>
        candidate.Type is CandidateType.Srflx or CandidateType.Prflx
        || candidate.Type == CandidateType.Host && !all.Exists(static other => other.Type == CandidateType.Srflx);

    private CandidatePair Pair(Candidate local, Candidate remote)
    {
        // These must be long: an int shifted by 32 would keep its value instead of moving up.
        long own = local.Priority,
            other = remote.Priority;
        // The lower priority weighs most, so a way is about as good as its weaker end. With own 3
        // and other 2 it is 2 * 4294967296 + 12 + 1 = 8589934605.
        return new CandidatePair
        {
            LocalCandidate = local,
            RemoteCandidate = local.Type == CandidateType.Relay ? remote : Located(remote, local.Base),
            RemoteIceUflag = remoteUser,
            RemoteIcePassword = remotePassword,
            LocalIcePassword = Password,
            Priority = (Math.Min(own, other) << 32) + 4 * Math.Max(own, other) + (own > other ? 1 : 0),
        };
    }

    /// <summary>The relay tells only the port of its places, as players reach it at different addresses. It finds its own by these.</summary>
    private Candidate Located(Candidate remote, IPAddress own) =>
        remote.ConnectionAddress.Address.Equals(IPAddress.Any)
            ? remote with
            {
                ConnectionAddress = new IPEndPoint(relay!.From(own).EndPoint.Address, remote.ConnectionAddress.Port),
            }
            : remote;

    private void EndChecks()
    {
        // At the deadline the controlling side takes what works so far. The other one can't choose
        // and gives up, though a later choice of the peer still counts.
        if (IsControlling)
            SelectBest();
        else
            Fail();
    }

    private void SelectBest()
    {
        // Within this order a way to the peer's own address goes before one to its relay, even if
        // our side uses a relay.
        var working = checkList
            .Where(static pair => pair.State == CandidatePairState.Succeeded)
            .OrderByDescending(static pair => pair.Priority)
            .ToList();
        if (working.Count == 0)
            Fail();
        else
            Select(working.Find(static pair => pair.RemoteCandidate.Type != CandidateType.Relay) ?? working[0]);
    }

    private void Select(CandidatePair pair)
    {
        SelectedPair = pair;
        State = ObserverState.Connected;
        Log.Trace(() => $"Selected Pair Remote:{pair.RemoteCandidate} <=> Local:{pair.LocalCandidate}");
        // Send uses this probe from now on.
        currentUse = probes.Find(probe => probe.Address.Equals(pair.LocalCandidate.Base));
        foreach (var probe in probes)
            probe.Select(pair);
        // The order of the cases matters: a relay at either end outweighs Srflx, so Srflx with
        // Relay gives Relay. Prflx with Host falls through to Host.
        ConnectionType = (pair.LocalCandidate.Type, pair.RemoteCandidate.Type) switch
        {
            (CandidateType.Relay, CandidateType.Relay) => CandidateType.RelayBridge,
            (CandidateType.Relay, _) or (_, CandidateType.Relay) => CandidateType.Relay,
            (CandidateType.Srflx, _) or (_, CandidateType.Srflx) => CandidateType.Srflx,
            _ => CandidateType.Host,
        };
    }

    private void Fail()
    {
        // The probes stay open until Stop or Dispose, which is why a late choice can still arrive.
        State = ObserverState.Failure;
        OnConnectivityCheckFailure?.Invoke();
    }
}
