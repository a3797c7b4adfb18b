using ProtoBuf;

namespace Vortan.Peer.Messages;

/// <summary>One side's latest inputs. Each message holds all of them, so that the next one makes good what a lost one held.</summary>
[ProtoContract]
public struct InputMessage
{
    /// <summary>The slot of the newest input, -1 when there is none yet.</summary>
    [ProtoMember(1)]
    public int currentIndex;

    [ProtoMember(2)]
    public int currentPhase;

    [ProtoMember(3)]
    public PhaseInputMessage[]? inputs;
}

[ProtoContract]
public struct PhaseInputMessage
{
    [ProtoMember(1)]
    public ArtsReservedMessage reserves;

    [ProtoMember(2)]
    public int changeIndex;

    /// <summary>Triggers, stick direction and requests, one bit each.</summary>
    [ProtoMember(3)]
    public uint triggers;

    /// <summary>Eight bytes about the sender's team, eight about the other one.</summary>
    [ProtoMember(4, OverwriteList = true)]
    public byte[]? hash;
}

/// <summary>Up to four cards, each packed into a word.</summary>
[ProtoContract]
public struct ArtsReservedMessage
{
    [ProtoMember(1)]
    public uint reserve0;

    [ProtoMember(2)]
    public uint reserve1;

    [ProtoMember(3)]
    public uint reserve2;

    [ProtoMember(4)]
    public uint reserve3;

    [ProtoMember(5)]
    public int count;
}
