namespace Vortan.Peer.Messages;

/// <summary>Who is to receive a message on the other machine.</summary>
public enum TargetClass : byte
{
    PeerNetworkManager,
    Controller,
    BattleManager,
    DokabakiManager,
    MatchingManager,
    LoadSyncManager,
    Sync6_3Manager,
    CharacterSyncManager,
    SequenceManager,
    ComboModeManager,
    ForceCommandManager,
}

/// <summary>The two bytes before every message: the receiver's class, and the kind of message.</summary>
public readonly record struct PeerMessageHeader(TargetClass targetClass, int messageType = 0)
{
    public const int Size = 2;
    private const int TypeMask = 0x0F;

    public static PeerMessageHeader Read(ReadOnlySpan<byte> message) => new((TargetClass)message[0], message[1] & TypeMask);

    public byte[] With(ReadOnlySpan<byte> body) => [(byte)targetClass, (byte)(messageType & TypeMask), .. body];
}
