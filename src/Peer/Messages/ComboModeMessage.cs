using ProtoBuf;

namespace Vortan.Peer.Messages;

/// <summary>The cards that one side has chosen in a rising rush.</summary>
[ProtoContract]
public struct ComboModeMessage
{
    [ProtoMember(1, IsPacked = false)]
    public int[]? declares;

    /// <summary>Tells one rush from the next.</summary>
    [ProtoMember(2)]
    public int phaseCount;
}
