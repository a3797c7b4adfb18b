namespace Glyphset.Runtime;

public interface PacketCipher
{
    ByteString Encrypt(ByteString bytes);
    ByteString Decrypt(ByteString bytes);
}

/// <summary>Frames are marked as enciphered although TLS below them does that work.</summary>
public sealed class DummyPacketCipher : PacketCipher
{
    public ByteString Encrypt(ByteString bytes) => bytes;

    public ByteString Decrypt(ByteString bytes) => bytes;
}

/// <summary>One frame: its length (negative when marked as enciphered), its content and a check sum.</summary>
public sealed class Packet(ByteString bytes, bool encrypted)
{
    private static readonly DummyPacketCipher s_cipher = new();

    private readonly bool _encrypted = encrypted;

    /// <summary>The longest content that a client accepts. Servers keep their pages below this.</summary>
    public static int MAX_PACKET_SIZE => 5000;

    public ByteString Body => bytes;
    public short Crc { get; } = CalcCrc(bytes);

    /// <summary>A message as it travels in both directions: a frame inside a marked frame.</summary>
    public static ByteString Frame(Request message) => new Packet(message.ToByteString(), false).Encode(s_cipher).ToByteString();

    /// <summary>The body of the message in a received frame, or null when the frame inside is damaged.</summary>
    public ByteString? Unwrap() => Decode(s_cipher)?.Body;

    public static short CalcCrc(ByteString bytes)
    {
        var sum = 0;
        foreach (var b in bytes.ToArray() ?? [])
            sum += (sbyte)b;
        return (short)~sum;
    }

    public ByteString ToByteString()
    {
        var check = new[] { (byte)Crc, (byte)(Crc >> 8) };
        return new VLong(_encrypted ? -bytes.Length : bytes.Length).ToByteString().Add(bytes).Add(check);
    }

    public Packet Encode(PacketCipher cipher) => _encrypted ? this : new Packet(cipher.Encrypt(ToByteString()), true);

    public Packet? Decode(PacketCipher cipher)
    {
        if (!_encrypted)
            return this;
        try
        {
            var reader = new ByteStringReader(cipher.Decrypt(bytes));
            var length = (int)VLong._decode(reader);
            var inner = new Packet(new ByteString(reader.ReadBytes(Math.Abs(length))), length < 0);
            return reader.ReadShortLE() == inner.Crc ? inner : null;
        }
        catch (Exception e) when (e is IndexOutOfRangeException or OverflowException)
        {
            return null;
        }
    }
}

/// <summary>Cuts frames out of a stream that arrives in pieces. After an error it stands inside a frame: the connection has to end.</summary>
public sealed class PacketReader(int limit)
{
    private ByteString _previousBytes = new();

    public PacketReader()
        : this(Packet.MAX_PACKET_SIZE) { }

    public List<Packet> Pickup(ByteString bytes)
    {
        var packets = new List<Packet>();
        var reader = new ByteStringReader(_previousBytes.Add(bytes));
        var complete = 0;
        while (VLong.IsComplete(reader.Rest))
        {
            var length = VLong._decode(reader);
            var encrypted = length < 0;
            // The smallest number has no positive twin and stays negative.
            length = encrypted ? -length : length;
            if (length < 0 || length > limit)
                throw new ProtocolException($"Invalid Packet Length:Too Long => {length}");
            if (reader.Length < length + sizeof(short))
                break;

            var packet = new Packet(new ByteString(reader.ReadBytes((int)length)), encrypted);
            var crc = reader.ReadShortLE();
            if (crc != packet.Crc)
                throw new ProtocolException($"Packet CRC unmatched {crc} <=> {packet.Crc}");
            packets.Add(packet);
            complete = reader.Position;
        }
        // One piece from here on: a sender of single bytes would otherwise make this list grow.
        var rest = new ByteStringReader(_previousBytes.Drop(complete)).Rest.ToArray();
        _previousBytes = new ByteString(rest);
        return packets;
    }
}
