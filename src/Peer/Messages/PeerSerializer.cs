using System.Diagnostics.CodeAnalysis;
using ProtoBuf;

namespace Vortan.Peer.Messages;

/// <summary>Turns the records of this folder into bytes and back. What comes from a peer may be anything.</summary>
public static class PeerSerializer
{
    public static byte[] ToByteArray<T>(T message)
    {
        using var stream = new MemoryStream();
        Serializer.Serialize(stream, message);
        return stream.ToArray();
    }

    /// <summary>False for bytes that are no such record.</summary>
    public static bool FromByteArray<T>(ReadOnlyMemory<byte> bytes, [MaybeNullWhen(false)] out T message)
    {
        try
        {
            message = Serializer.Deserialize<T>(bytes);
            return true;
        }
        catch (Exception error)
            when (error is ProtoException or IOException or OverflowException or InvalidOperationException or ArgumentException)
        {
            message = default;
            return false;
        }
    }
}
