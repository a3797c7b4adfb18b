using System.Net;

namespace Vortan.Peer.Ice;

/// <summary>How an address was found. The first five travel.</summary>
public enum CandidateType
{
    /// <summary>An address of this machine.</summary>
    Host,

    /// <summary>As the first address server sees this machine.</summary>
    Srflx,

    /// <summary>As the other player sees this machine.</summary>
    Prflx,
    Relay,

    /// <summary>
    /// As the second address server sees this machine. Where it differs, the router gives every listener another address.
    /// </summary>
    Srflx2,

    /// <summary>Of a selected way: both ends use a relay.</summary>
    RelayBridge,
}

public enum CandidatePairState
{
    Frozen,
    Waiting,
    InProgress,
    Failed,
    Succeeded,
    Selected,
}

/// <summary>An address at which a player may be reached.</summary>
/// <param name="RelAddress">The address of the machine itself behind a found one.</param>
public sealed record Candidate(
    int CandidateId,
    int Priority,
    IPEndPoint ConnectionAddress,
    CandidateType Type,
    IPEndPoint? RelAddress = null
)
{
    /// <summary>The address from which this machine sends.</summary>
    public IPAddress Base => (RelAddress ?? ConnectionAddress).Address;

    public override string ToString() => $"{Type} {ConnectionAddress}";
}

/// <summary>One way between two players, under test or in use.</summary>
public sealed class CandidatePair
{
    public required Candidate RemoteCandidate { get; init; }
    public required Candidate LocalCandidate { get; init; }
    public required string RemoteIceUflag { get; init; }
    public required string RemoteIcePassword { get; init; }
    public required string LocalIcePassword { get; init; }
    public long Priority { get; init; }
    public CandidatePairState State { get; set; }
    public SpeedMeter Metrics { get; } = new();

    public bool IsDirect => RemoteCandidate.Type != CandidateType.Relay && LocalCandidate.Type != CandidateType.Relay;
    public bool IsDone => State is CandidatePairState.Failed or CandidatePairState.Succeeded;

    /// <summary>Logs must not tell the passwords.</summary>
    public override string ToString() => $"{RemoteCandidate} <=> {LocalCandidate}";
}

/// <summary>A server that tells addresses, and perhaps relays.</summary>
public sealed record StunRequest(IPEndPoint EndPoint, string? Username = null, string Password = "", string Realm = "")
{
    /// <summary>
    /// Where an address of this machine finds the server. If it runs here, it is at each of them: some systems let nothing pass from the
    /// others to 127.0.0.1.
    /// </summary>
    public StunRequest From(IPAddress own) =>
        IPAddress.IsLoopback(EndPoint.Address) ? this with { EndPoint = new IPEndPoint(own, EndPoint.Port) } : this;

    /// <summary>Logs must not tell the password.</summary>
    public override string ToString() => $"StunRequest({EndPoint},{Username},{Realm},***)";
}
