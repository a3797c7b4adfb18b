namespace Glyphset.Runtime;

/// <summary>Knows the messages of one protocol by their ids.</summary>
public interface IDecoder
{
    Request? ReadRequest(short id, ref ByteReader reader);
    Response? ReadResponse(short id, short status, ref ByteReader reader);
    /// <summary>The command's name, for logs and error codes.</summary>
    string NameOf(short id);
}

public static class DecoderExtensions
{
    public static Request? DecodeRequest(this IDecoder decoder, ReadOnlySpan<byte> body)
    {
        var reader = new ByteReader(body);
        var (id, timestamp) = (reader.Short(), reader.Long());
        var request = decoder.ReadRequest(id, ref reader);
        if (request != null) request.Timestamp = timestamp;
        return request;
    }

    /// <summary>A refusal may end after its status when the command has an error answer of its own.</summary>
    public static Response? DecodeResponse(this IDecoder decoder, ReadOnlySpan<byte> body)
    {
        var reader = new ByteReader(body);
        var (id, timestamp, status) = (reader.Short(), reader.Long(), reader.Short());
        var response = decoder.ReadResponse(id, status, ref reader);
        if (response != null) (response.Timestamp, response.ResultStatus) = (timestamp, status);
        return response;
    }
}
