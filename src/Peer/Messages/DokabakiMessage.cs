using ProtoBuf;

namespace Vortan.Peer.Messages;

/// <summary>How well the sender has stopped the gauge in a clash.</summary>
[ProtoContract]
public struct DokabakiMessage
{
    [ProtoMember(1)]
    public int value;

    /// <summary>Seconds.</summary>
    [ProtoMember(2)]
    public float time;

    /// <summary>Tells one clash from the next.</summary>
    [ProtoMember(3)]
    public int phaseCount;
}
