namespace Vortan.Peer.Link;

public enum ConnectionStatus
{
    Disconnected,
    Searching,
    Connecting,
    Checking,
    Connected,
    Failure,
    Terminating,
}

/// <summary>Which ways a link may try.</summary>
public enum ConnectionType
{
    Auto,
    P2P,
    Relay,
    Bridge,
}

public enum MatchingType
{
    Rating,
    Casual,
    FriendHost,
    FriendGuest,
    BattleCheck,
    Elimination,
    DopFree,
}

/// <summary>What two friends want to play.</summary>
public enum MatchingMode
{
    PvP,
    Dop,
    DopRaid,
}

/// <summary>Whether a ghost can replace a missing player.</summary>
public enum GhostMatch
{
    Enable,
    Disable,
    Force,
}
