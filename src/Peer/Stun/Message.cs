using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Vortan.Peer.Ice;

namespace Vortan.Peer.Stun;

/// <summary>
/// A message of the protocol by which a program learns its own outside address, rents a relay, and checks a way to another player.
/// The last part of its number is the sender's clock, so that an answer tells how long the way took.
/// </summary>
public sealed class Message
{
    private const int HeaderSize = 20,
        TypeMask = 0xFEEF,
        ErrorBit = 0x0010,
        ResponseBit = 0x0100,
        MacSize = 20;
    private static readonly byte[] cookie = [0x21, 0x12, 0xA4, 0x42];

    private readonly List<Attribute> attributes = [];

    public Message(MessageType type)
    {
        Type = type;
        GUID = [.. cookie, .. RandomNumberGenerator.GetBytes(8), 0, 0, 0, 0];
        Timestamp = Counter.Delta;
        BinaryPrimitives.WriteUInt32BigEndian(GUID.AsSpan(12), Timestamp);
    }

    private Message(MessageType type, byte[] id)
    {
        Type = type;
        GUID = id;
        Timestamp = BinaryPrimitives.ReadUInt32BigEndian(id.AsSpan(12));
    }

    public MessageType Type { get; }

    /// <summary>The cookie and the number, which an answer repeats.</summary>
    public byte[] GUID { get; }
    public uint Timestamp { get; }
    public bool IsResponse { get; set; }
    public bool IsError { get; private set; }

    /// <summary>The bytes after the header.</summary>
    public int Length => attributes.Sum(static attribute => attribute.RealLength);

    public Attribute? GetAttribute(AttributeType type) => attributes.Find(attribute => attribute.Type == type);

    /// <summary>One that replaces another of its kind takes its place.</summary>
    public Message AddAttribute(Attribute attribute)
    {
        var place = attributes.FindIndex(other => other.Type == attribute.Type);
        if (place < 0)
            attributes.Add(attribute);
        else
            attributes[place] = attribute;
        return this;
    }

    /// <summary>An answer to this request, with its number.</summary>
    public Message Answer() => new(Type, GUID) { IsResponse = true };

    public Message Refuse(ErrorType error) =>
        new Message(Type, GUID) { IsResponse = true, IsError = true }.AddAttribute(Attribute.ErrorCode(error));

    /// <summary>Signs the message with the password. Name, realm and nonce must be in it.</summary>
    public Message AddLongTermCredentials(string password)
    {
        if (GetAttribute(AttributeType.Realm) is not { } realm)
            throw new InvalidOperationException("Realm not set");
        if (GetAttribute(AttributeType.Username) is not { } username)
            throw new InvalidOperationException("Username not set");
        if (GetAttribute(AttributeType.Nonce) == null)
            throw new InvalidOperationException("Nonce not set");
        attributes.RemoveAll(static attribute => attribute.Type == AttributeType.MessageIntegrity);
        // The length in the header counts the signature that follows.
        var signature = Sign(username.Text, realm.Text, password, Encode(4 + MacSize));
        return AddAttribute(new Attribute(AttributeType.MessageIntegrity, signature));
    }

    public byte[] ToBytes() => Encode(0);

    private byte[] Encode(int additionalLength)
    {
        var bytes = new byte[HeaderSize + Length];
        var type = (int)Type | (IsResponse ? ResponseBit : 0) | (IsError ? ErrorBit : 0);
        BinaryPrimitives.WriteUInt16BigEndian(bytes, (ushort)type);
        BinaryPrimitives.WriteUInt16BigEndian(bytes.AsSpan(2), (ushort)(Length + additionalLength));
        GUID.CopyTo(bytes, 4);
        var at = HeaderSize;
        // The signature covers what stands before it, so it comes last.
        foreach (var attribute in attributes.OrderBy(static attribute => attribute.Type == AttributeType.MessageIntegrity))
        {
            BinaryPrimitives.WriteUInt16BigEndian(bytes.AsSpan(at), (ushort)attribute.Type);
            BinaryPrimitives.WriteUInt16BigEndian(bytes.AsSpan(at + 2), (ushort)attribute.Value.Length);
            attribute.Value.CopyTo(bytes, at + 4);
            at += attribute.RealLength;
        }
        return bytes;
    }

    private static byte[] Sign(string username, string realm, string password, ReadOnlySpan<byte> content)
    {
        // The protocol prescribes these two; they only have to hold for the seconds of a search.
#pragma warning disable CA5350, CA5351
        var key = MD5.HashData(Encoding.UTF8.GetBytes($"{username}:{realm}:{password}"));
        return HMACSHA1.HashData(key, content);
#pragma warning restore CA5350, CA5351
    }

    /// <summary>Relayed data and the players' own frames begin with higher bits.</summary>
    public static bool IsStunMessage(ReadOnlySpan<byte> bytes) => bytes.Length >= HeaderSize && bytes[0] < 0x40;

    /// <summary>Null for anything else. A damaged field ends the reading; those before it count.</summary>
    public static Message? Decode(ReadOnlySpan<byte> bytes)
    {
        if (!IsStunMessage(bytes))
            return null;
        var type = BinaryPrimitives.ReadUInt16BigEndian(bytes);
        var length = BinaryPrimitives.ReadUInt16BigEndian(bytes[2..]);
        if (HeaderSize + length > bytes.Length)
            return null;
        var message = new Message((MessageType)(type & TypeMask), bytes[4..HeaderSize].ToArray())
        {
            IsResponse = (type & ResponseBit) != 0,
            IsError = (type & ErrorBit) != 0,
        };
        var rest = bytes.Slice(HeaderSize, length);
        while (ReadOne(ref rest) is { } attribute)
        {
            if (!Enum.IsDefined(attribute.Type))
                continue;
            if (!attribute.IsSound || message.GetAttribute(attribute.Type) != null)
                break;
            message.attributes.Add(attribute);
        }
        return message;
    }

    private static Attribute? ReadOne(ref ReadOnlySpan<byte> rest)
    {
        if (rest.Length < 4)
            return null;
        var length = BinaryPrimitives.ReadUInt16BigEndian(rest[2..]);
        if (4 + length > rest.Length)
            return null;
        var attribute = new Attribute((AttributeType)BinaryPrimitives.ReadUInt16BigEndian(rest), rest.Slice(4, length).ToArray());
        rest = rest[Math.Min(attribute.RealLength, rest.Length)..];
        return attribute;
    }

    /// <summary>Also null for a signature made with another password.</summary>
    public static Message? DecodeMessageWithCheckingLongTermCredentials(ReadOnlySpan<byte> bytes, string password)
    {
        if (Decode(bytes) is not { } message)
            return null;
        if (message.GetAttribute(AttributeType.Username) is not { } username || message.GetAttribute(AttributeType.Realm) is not { } realm)
            return null;
        if (message.GetAttribute(AttributeType.MessageIntegrity) is not { } signature)
            return null;
        var rest = bytes[HeaderSize..];
        var at = HeaderSize;
        while (ReadOne(ref rest) is { } attribute && attribute.Type != AttributeType.MessageIntegrity)
            at += attribute.RealLength;
        var expected = Sign(username.Text, realm.Text, password, bytes[..at]);
        return CryptographicOperations.FixedTimeEquals(expected, signature.Value) ? message : null;
    }

    // What a client asks of a relay. The first request goes without credentials: the refusal brings realm and nonce.

    public static Message AllocateMessage(Credentials? credentials, int lifetime) =>
        new Message(MessageType.Allocate)
            .AddAttribute(Attribute.Lifetime(lifetime))
            .AddAttribute(Attribute.RequestedAddressFamily())
            .AddAttribute(Attribute.RequestedTransport())
            .With(credentials);

    public static Message RefreshMessage(Credentials? credentials, int lifetime) =>
        new Message(MessageType.Refresh).AddAttribute(Attribute.Lifetime(lifetime)).With(credentials);

    public static Message CreatePermissionMessage(Credentials? credentials, IPEndPoint peer)
    {
        var message = new Message(MessageType.CreatePermission);
        return message.AddAttribute(Attribute.XorAddress(AttributeType.XorPeerAddress, peer, message.GUID)).With(credentials);
    }

    public static Message ChannelBindMessage(Credentials? credentials, IPEndPoint peer, int channel)
    {
        var message = new Message(MessageType.ChannelBind);
        return message
            .AddAttribute(Attribute.XorAddress(AttributeType.XorPeerAddress, peer, message.GUID))
            .AddAttribute(Attribute.ChannelNumber(channel))
            .With(credentials);
    }

    private Message With(Credentials? credentials) =>
        credentials == null
            ? this
            : AddAttribute(Attribute.Username(credentials.Username))
                .AddAttribute(credentials.Realm)
                .AddAttribute(credentials.Nonce)
                .AddLongTermCredentials(credentials.Password);
}

/// <summary>With what a client of a relay signs: its own name and password, and what the relay sent last.</summary>
public sealed record Credentials(string Username, string Password, Attribute Realm, Attribute Nonce);
