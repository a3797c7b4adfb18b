using ProtoBuf;

namespace Vortan.Peer.Messages;

// Messages during a battle, other than inputs, rush and clash.

/// <summary>Both players' inputs from the host, who also plays the giant: the host's own first.</summary>
[ProtoContract]
public struct MultiPlayerInputMessage
{
    [ProtoMember(1)]
    public List<InputMessage>? players;
}

[ProtoContract]
public struct CharacterMoveMessage
{
    [ProtoMember(1)]
    public float x;

    [ProtoMember(2)]
    public float y;
}

/// <summary>The cards of this rush have arrived.</summary>
[ProtoContract]
public struct ComboModeResponseMessage
{
    [ProtoMember(1)]
    public int phaseCount;
}

/// <summary>The gauge of this clash has arrived.</summary>
[ProtoContract]
public struct DokabakiResponseMessage
{
    [ProtoMember(1)]
    public int phaseCount;
}

[ProtoContract]
public struct SurrenderMessage
{
    [ProtoMember(1)]
    public bool isResponse;

    /// <summary>Both seeds together: a message about another battle does not fit.</summary>
    [ProtoMember(2)]
    public int key;
}
