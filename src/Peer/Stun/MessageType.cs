namespace Vortan.Peer.Stun;

/// <summary>The subject of a message. Whether it is a request, an answer or a refusal is stored separately.</summary>
public enum MessageType
{
    BindingRequest = 1,
    Allocate = 3,
    Refresh = 4,
    CreatePermission = 8,
    ChannelBind = 9,
}

public enum AttributeType
{
    MappedAddress = 0x0001,
    Username = 0x0006,
    MessageIntegrity = 0x0008,
    ErrorCode = 0x0009,
    ChannelNumber = 0x000C,
    Lifetime = 0x000D,
    XorPeerAddress = 0x0012,
    Realm = 0x0014,
    Nonce = 0x0015,
    XorRelayedAddress = 0x0016,
    RequestedAddressFamily = 0x0017,
    RequestedTransport = 0x0019,
    XorMappedAddress = 0x0020,
    UseCandidate = 0x0025,
}

public enum ErrorType
{
    BadRequest = 400,
    Unauthorized = 401,
    Forbidden = 403,
    AllocationMismatch = 437,
    StaleNonce = 438,
    AllocationQuotaReached = 486,
}
