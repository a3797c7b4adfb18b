/*
 * Builds and reads the single fields of a STUN message. The static methods encode a value into
 * network byte order, and the properties decode it again. The readers index into Value without
 * checking, so Message.Decode asks IsSound before it keeps a received field. Disguised addresses
 * also need the GUID of the message they travel in, for writing and for reading.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;

namespace Vortan.Peer.Stun;

/// <summary>One field of a message: its code, and its value as it travels.</summary>
public sealed record Attribute(AttributeType Type, byte[] Value)
{
    /// <summary>
    /// 17 is UDP's protocol number in IP; 1 and 2 are STUN's own codes for the address families.
    /// </summary>
    private const int Udp = 17,
        IPv4 = 1,
        IPv6 = 2,
        NonceBytes = 30;

    /// <summary>With code, length and the zeros that follow the value up to the next word.</summary>
    public int RealLength => 4 + (Value.Length + 3) / 4 * 4;

    public string Text => Encoding.UTF8.GetString(Value);

    /// <summary>The value, where the attribute is a lifetime.</summary>
    public int Seconds => BinaryPrimitives.ReadInt32BigEndian(Value);

    /// <summary>
    /// The number fills the upper half of a four-byte word, which is why ChannelNumber shifts by
    /// 16: 0x4000 travels as 40 00 00 00.
    /// </summary>
    public int Channel => BinaryPrimitives.ReadUInt16BigEndian(Value);

    /// <summary>Of a refusal: 401, for example.</summary>
    public int Error => Value[2] * 100 + Value[3];

    public static Attribute Username(string text) => new(AttributeType.Username, Encoding.UTF8.GetBytes(text));

    public static Attribute Realm(string text) => new(AttributeType.Realm, Encoding.UTF8.GetBytes(text));

    public static Attribute Nonce(string text) => new(AttributeType.Nonce, Encoding.UTF8.GetBytes(text));

    /// <summary>
    /// 30 bytes divide evenly by three, so the text has 40 characters and no padding.
    /// </summary>
    public static Attribute NewNonce() => Nonce(Convert.ToBase64String(RandomNumberGenerator.GetBytes(NonceBytes)));

    public static Attribute Lifetime(int seconds) => new(AttributeType.Lifetime, Word(seconds));

    public static Attribute ChannelNumber(int channel) => new(AttributeType.ChannelNumber, Word(channel << 16));

    public static Attribute RequestedAddressFamily() => new(AttributeType.RequestedAddressFamily, [IPv4, 0, 0, 0]);

    public static Attribute RequestedTransport() => new(AttributeType.RequestedTransport, [Udp, 0, 0, 0]);

    /// <summary>
    /// Its presence alone is the message; with no value it still takes the four bytes of code and
    /// length.
    /// </summary>
    public static Attribute UseCandidate() => new(AttributeType.UseCandidate, []);

    /// <summary>
    /// Hundreds and remainder go into separate bytes, so 401 becomes 0, 0, 4, 1, followed by the
    /// enum's name as text.
    /// </summary>
    public static Attribute ErrorCode(ErrorType error) =>
        new(
            AttributeType.ErrorCode,
            [0, 0, (byte)((int)error / 100), (byte)((int)error % 100), .. Encoding.UTF8.GetBytes(error.ToString())]
        );

    public static Attribute MappedAddress(IPEndPoint address) => new(AttributeType.MappedAddress, Write(address, []));

    /// <param name="id">The message's cookie and number: with them the address is disguised, as some routers rewrite plain ones.</param>
    public static Attribute XorAddress(AttributeType type, IPEndPoint address, byte[] id) => new(type, Write(address, id));

    public IPEndPoint Address(byte[] id)
    {
        // Disguise works in place, hence the copy: without it a second call would get the
        // disguised address back.
        var plain = Type == AttributeType.MappedAddress ? Value : Disguise([.. Value], id);
        return new IPEndPoint(new IPAddress(plain.AsSpan(4)), BinaryPrimitives.ReadUInt16BigEndian(plain.AsSpan(2)));
    }

    /// <summary>Whether a received value has the form that its readers above rely on.</summary>
    internal bool IsSound =>
        Type switch
        {
            AttributeType.MappedAddress => Value.Length > 0 && Value[0] == 0 && IsAddress,
            AttributeType.XorMappedAddress or AttributeType.XorPeerAddress or AttributeType.XorRelayedAddress => IsAddress,
            AttributeType.ChannelNumber or AttributeType.Lifetime => Value.Length == 4,
            AttributeType.ErrorCode => Value.Length >= 4,
            _ => true,
        };

    /// <summary>
    /// Four bytes of family and port come before the address: 4 + 4 for IPv4, 4 + 16 for IPv6. The
    /// length is tested first, so Value[1] exists.
    /// </summary>
    private bool IsAddress => Value.Length == 8 && Value[1] == IPv4 || Value.Length == 20 && Value[1] == IPv6;

    private static byte[] Write(IPEndPoint address, byte[] id)
    {
        var family = address.AddressFamily switch
        {
            AddressFamily.InterNetwork => IPv4,
            AddressFamily.InterNetworkV6 => IPv6,
            _ => throw new ArgumentException("Unknown Address Family Type", nameof(address)),
        };
        byte[] plain = [0, (byte)family, (byte)(address.Port >> 8), (byte)address.Port, .. address.Address.GetAddressBytes()];
        return id.Length == 0 ? plain : Disguise(plain, id);
    }

    /// <summary>
    /// XOR undoes itself, so this both hides and reveals. Port 3478, 0x0D96, becomes 0x2C84 with
    /// the cookie's first bytes 21 12.
    /// </summary>
    private static byte[] Disguise(byte[] value, byte[] id)
    {
        value[2] ^= id[0];
        value[3] ^= id[1];
        // The address starts again at the first byte of id. IPv4 uses only the cookie; IPv6 uses
        // all 16 bytes.
        for (var i = 4; i < value.Length; i++)
            value[i] ^= id[i - 4];
        return value;
    }

    private static byte[] Word(int value)
    {
        var bytes = new byte[4];
        BinaryPrimitives.WriteInt32BigEndian(bytes, value);
        return bytes;
    }
}
