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

    /// <summary>SHA-256 of the salt and the cards. It is sent first; the cards follow when the other side's seal is there.</summary>
    [ProtoMember(3, OverwriteList = true)]
    public byte[]? seal;

    /// <summary>Random bytes, sent with the cards. Without them the cards could be found from the seal by trying all.</summary>
    [ProtoMember(4, OverwriteList = true)]
    public byte[]? salt;
}
