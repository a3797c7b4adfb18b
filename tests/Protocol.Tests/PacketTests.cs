/*
 * Checks how packets are framed, found again in a byte stream and unwrapped, and how the byte
 * strings beneath them behave. A PacketReader keeps an unfinished frame between calls of Pickup,
 * so the pieces of a stream go through one reader, in order. Damage to the outer frame throws a
 * ProtocolException in Pickup, while damage to the inner one only makes Unwrap return null.
 */
using Glyphset.Runtime;

namespace Vortan.Tests;

public sealed class PacketTests
{
    private static readonly byte[] s_frame = Convert.FromHexString("CC8A900001000000000000006E007600");

    [Fact]
    public void AMessageTravelsInAFrameWithinAFrame() => Assert.Equal(s_frame, Packet.Frame(new Vortan.Api.CheckAliveRequest(1)).ToArray());

    /// <summary>
    /// Size 16 ends exactly with the first frame, 17 takes one byte of the next along, and 1000
    /// holds the whole stream.
    /// </summary>
    [Theory]
    [InlineData(1), InlineData(5), InlineData(16), InlineData(17), InlineData(1000)]
    public void FramesAreFoundInPiecesOfAnySize(int size)
    {
        byte[] long_ = [.. new Packet(new ByteString(new byte[300]), false).ToByteString().ToArray()!];
        byte[] stream = [.. s_frame, .. long_, .. s_frame];
        var reader = new PacketReader();
        var packets = stream.Chunk(size).SelectMany(piece => reader.Pickup(new ByteString(piece))).ToList();
        Assert.Equal([10, 300, 10], packets.Select(packet => packet.Unwrap()!.Length));
    }

    /// <summary>
    /// The third length has run over into the negative and must still be refused, so a check
    /// against the upper limit alone isn't enough.
    /// </summary>
    [Theory]
    [InlineData("09CE", "Invalid Packet Length:Too Long => 5001")]
    [InlineData("48CE", "Invalid Packet Length:Too Long => 5001")]
    [InlineData("7F7F7F7F7F7F7F7F7F81", "Invalid Packet Length:Too Long => -9223372036854775808")]
    [InlineData("81807E00", "Packet CRC unmatched 126 <=> 127")]
    public void ABrokenFrameIsAnError(string hex, string error) =>
        Assert.Equal(
            error,
            Assert.Throws<ProtocolException>(() => new PacketReader().Pickup(new ByteString(Convert.FromHexString(hex)))).Message
        );

    [Fact]
    public void OnlyTheDamagedOneOfTwoMessagesIsLost()
    {
        // Without one byte in front and two behind, the 13 bytes of the inner frame are left, as a
        // copy. The outer frame is built anew around the damage below, so its own checksum fits.
        var inner = s_frame[1..^2];
        inner[^1] ^= 1;
        var packets = new PacketReader().Pickup(new Packet(new ByteString(inner), true).ToByteString() + new ByteString(s_frame));
        Assert.Equal([null, 10], packets.Select(packet => packet.Unwrap()?.Length));
        Assert.Null(new Packet(new ByteString(Convert.FromHexString("7F7F7F7F8F")), true).Unwrap());
    }

    [Fact]
    public void RandomStreamsEndInAnErrorAndNothingElse()
    {
        var random = new Random(3);
        for (var i = 0; i < 20_000; i++)
        {
            var bytes = s_frame.ToArray();
            // Even rounds are pure noise, odd ones a good frame with one byte changed; the XOR
            // value starts at 1, so that byte really differs.
            if (i % 2 == 0)
                random.NextBytes(bytes);
            else
                bytes[random.Next(bytes.Length)] ^= (byte)random.Next(1, 256);
            try
            {
                new PacketReader().Pickup(new ByteString(bytes)).ForEach(packet => packet.Unwrap());
            }
            catch (ProtocolException) { }
        }
    }

    [Fact]
    public void JoiningAndDroppingKeepTheBytes()
    {
        var joined = new ByteString([1, 2, 3]) + new ByteString([4, 5]);
        Assert.Equal("ByteString(3, 4, 5)", joined.Drop(2).ToString());
        Assert.Equal([2, 3, 4], joined.GetBytes(1, 4));
        // Dropping more than there is leaves nothing, while reading past the end throws.
        Assert.Equal((4, 0), (joined[3], joined.Drop(9).Length));
        Assert.True(joined == new ByteString([1, 2, 3, 4, 5]));
        Assert.Throws<IndexOutOfRangeException>(() => joined[5]);
        Assert.Throws<IndexOutOfRangeException>(() => joined.GetBytes(4, 6));
    }
}
