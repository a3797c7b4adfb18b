using ProtoBuf;

namespace Vortan.Peer.Messages;

// What two players tell each other before their battle.

[ProtoContract]
public struct VersionCheckMessage
{
    [ProtoMember(1)]
    public string? binary;

    [ProtoMember(2)]
    public int assetBundle;

    [ProtoMember(3)]
    public int master;
}

[ProtoContract]
public struct SuspendCheckMessage
{
    [ProtoMember(1)]
    public bool isResponse;

    [ProtoMember(2)]
    public int key;
}

/// <summary>One half of what both need to agree on a battle.</summary>
[ProtoContract]
public struct MatchingSyncMessage
{
    [ProtoMember(1)]
    public TeamInfoMessage teamInfo;

    /// <summary>A random number, never 0. The two decide whose stage it is.</summary>
    [ProtoMember(2)]
    public int bootDate;

    [ProtoMember(3)]
    public long unixTime;

    [ProtoMember(4)]
    public int stageId;

    /// <summary>The other half has arrived; everything else is empty.</summary>
    [ProtoMember(5)]
    public bool isResponse;
}

[ProtoContract]
public struct DopMatchingSyncMessage
{
    [ProtoMember(1)]
    public DopTeamInfoMessage teamInfo;

    [ProtoMember(2)]
    public int bootDate;

    [ProtoMember(3)]
    public long unixTime;

    [ProtoMember(4)]
    public int stageId;

    [ProtoMember(5)]
    public long uid;

    [ProtoMember(6)]
    public bool isResponse;
}

/// <summary>A player's first message in a lobby.</summary>
[ProtoContract]
public struct FriendMatchingSyncMessage
{
    [ProtoMember(1)]
    public string? name;

    [ProtoMember(2)]
    public int ratingRank;

    [ProtoMember(3)]
    public long ratingPoint;

    [ProtoMember(4)]
    public int characterId;

    [ProtoMember(5)]
    public int characterLevel;

    [ProtoMember(6)]
    public int characterRank;

    [ProtoMember(7)]
    public bool isResponse;

    [ProtoMember(8)]
    public bool isTournamentSync;

    [ProtoMember(9)]
    public int plentyRank;
}

[ProtoContract]
public struct LoadSyncMessage
{
    [ProtoMember(1)]
    public bool isReady;

    [ProtoMember(2)]
    public bool isFinish;

    [ProtoMember(3)]
    public float progress;
}

[ProtoContract]
public struct Sync6_3Message
{
    [ProtoMember(1)]
    public bool isReady;

    [ProtoMember(2)]
    public bool isFinish;
}

/// <summary>Who of the sender's party fights, by place.</summary>
[ProtoContract]
public struct SelectCharacterSyncMessage
{
    [ProtoMember(1, IsPacked = false)]
    public List<int>? battleCharacters;

    [ProtoMember(2)]
    public bool isResponse;
}
