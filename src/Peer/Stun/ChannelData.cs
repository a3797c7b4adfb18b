/*
 * Puts a four-byte header, channel and content length, before relayed data and takes it off again;
 * the channel range keeps the first byte at 0x40 or above, where Message.IsStunMessage says no.
 */
using System.Buffers.Binary;

namespace Vortan.Peer.Stun;

/// <summary>Data sent through a relay: the channel number replaces the other player's address.</summary>
public static class ChannelData
{
    public const int FirstChannel = 0x4000,
        LastChannel = 0x7FFF;
    private const int HeaderSize = 4;

    public static byte[] Wrap(int channel, ReadOnlySpan<byte> content)
    {
        var bytes = new byte[HeaderSize + content.Length];
        BinaryPrimitives.WriteUInt16BigEndian(bytes, (ushort)channel);
        BinaryPrimitives.WriteUInt16BigEndian(bytes.AsSpan(2), (ushort)content.Length);
        content.CopyTo(bytes.AsSpan(HeaderSize));
        return bytes;
    }

    public static bool TryUnwrap(ReadOnlySpan<byte> bytes, out int channel, out byte[] content)
    {
        channel = 0;
        content = [];
        // The length must match exactly: three bytes of content need seven in all. A header
        // without content is refused too.
        if (bytes.Length <= HeaderSize || BinaryPrimitives.ReadUInt16BigEndian(bytes[2..]) != bytes.Length - HeaderSize)
            return false;
        channel = BinaryPrimitives.ReadUInt16BigEndian(bytes);
        // After this refusal channel still holds the number read, so only the result counts.
        if (channel is < FirstChannel or > LastChannel)
            return false;
        content = bytes[HeaderSize..].ToArray();
        return true;
    }
}
