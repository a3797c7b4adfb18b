using Vortan.Api;

namespace Glyphset.Runtime;

/// <summary>A message of the client, and the base of every message.</summary>
public abstract class Request(long timestamp) : IWritable
{
    private long _timestamp = timestamp;

    /// <summary>The number of the request, counted by the sender. It is no clock.</summary>
    public long Timestamp
    {
        get => _timestamp;
        internal set => _timestamp = value;
    }
    public abstract short CmdId { get; }

    public virtual void Write(ByteStringWriter writer)
    {
        writer.WriteShortLE(CmdId);
        writer.WriteLongLE(_timestamp);
    }

    public ByteString ToByteString() => ByteStringWriter.Encode(this);

    /// <summary>What a server answers that has nothing to give: the numbers asked for and no content. With a status it is a refusal. Null when the command has no answer.</summary>
    public virtual Response? EmptyAnswer(CommonResponse common, short resultStatus = 0) => null;

    public virtual JValue ToJValue() => new JObject().Add("timestamp", new JInt(_timestamp)).Add("cmdid", new JInt(CmdId));
}

/// <summary>A message of the server.</summary>
public abstract class Response(long timestamp, short resultStatus) : Request(timestamp)
{
    private readonly short _resultStatus = resultStatus;

    /// <summary>0, or the reason why the server refused.</summary>
    public short ResultStatus => _resultStatus;

    /// <summary>The server's time and data version, for the answers that stamp the player's state with them.</summary>
    public virtual CommonResponse? CommonBlock => null;

    public override void Write(ByteStringWriter writer)
    {
        base.Write(writer);
        writer.WriteShortLE(_resultStatus);
    }

    public override JValue ToJValue() => ((JObject)base.ToJValue()).Add("resultStatus", new JInt(_resultStatus));
}

/// <summary>A request that the server answers with a <typeparamref name="TResponse"/>.</summary>
/// <remarks>Not covariant: with a callback for any <see cref="Response"/>, the sender would wait for an answer of that class.</remarks>
public interface IRequest<TResponse>
    where TResponse : Response;

/// <summary>A request that is refused with a class of its own.</summary>
public interface IRequest<TResponse, TError> : IRequest<TResponse>
    where TResponse : Response
    where TError : Response;

/// <summary>A message that the server sends when it has something to tell, not as an answer.</summary>
public interface IPush;

/// <summary>Turns a received body into the message of its command: answers for a client, requests for a server.</summary>
public interface Decoder
{
    /// <summary>Null for a command that this protocol does not know.</summary>
    Response? DecodeResponse(ByteStringReader reader);
    Request? DecodeRequest(ByteStringReader reader);
}

/// <summary>Declares a message. Its constructor is its layout: the fields after the header, in wire order, under their wire names.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MessageAttribute(int id) : Attribute
{
    public int Id => id;
}

/// <summary>Declares a group of fields that messages carry inline. Its constructor is its layout.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RecordAttribute : Attribute;

/// <summary>Declares a text class with its limit.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LimitAttribute(int characters) : Attribute
{
    public int Characters => characters;
}

/// <summary>The number of bytes of a byte array, which has no count on the wire.</summary>
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class SizeAttribute(int bytes) : Attribute
{
    public int Bytes => bytes;
}
