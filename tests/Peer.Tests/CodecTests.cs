/*
 * Holds the codecs to fixed bytes, for peers with another program must read the same ones. The
 * first tests cover signed messages, disguised addresses and damaged input to Message; the others
 * cover the bodies that PeerSerializer writes and reads, and the header before them. Bodies feeds
 * one theory that writes a value, reads the bytes back and writes the result again. An expected
 * string may change only if what is spoken on the wire changes too.
 */
using System.Net;
using Vortan.Peer.Messages;
using Vortan.Peer.Stun;
using Attribute = Vortan.Peer.Stun.Attribute;

namespace Vortan.Tests;

/// <summary>Bytes that others have published, or that peers already speak.</summary>
public sealed class CodecTests
{
    // The published example of a signed request; its name is "マトリックス".
    private const string SignedRequest =
        "000100602112a44278ad3433c6ad72c029da412e00060012e3839ee38388e383aae38383e382afe382b900000015001c662f2f3439396b39353464364f4c33346f4c39465354767936347341"
        + "0014000b6578616d706c652e6f72670000080014f67024656dd64a3e02b8e0712e85c9a28ca89666";

    [Fact]
    public void ASignatureIsTheOneThatOthersCompute()
    {
        var bytes = Convert.FromHexString(SignedRequest);
        // Decoding checks the signature with the password; writing the message again, or signing
        // it anew, must give back each byte.
        var message = Message.DecodeMessageWithCheckingLongTermCredentials(bytes, "TheMatrIX")!;
        Assert.Equal("マトリックス", message.GetAttribute(AttributeType.Username)!.Text);
        Assert.Equal(bytes, message.ToBytes());
        Assert.Equal(bytes, message.AddLongTermCredentials("TheMatrIX").ToBytes());

        Assert.Null(Message.DecodeMessageWithCheckingLongTermCredentials(bytes, "TheMatrix"));
        // Header and field header take 20 + 4 bytes, so byte 30 lies within the name. The message
        // keeps its shape, and only the signature can tell the change.
        bytes[30] ^= 1;
        Assert.Null(Message.DecodeMessageWithCheckingLongTermCredentials(bytes, "TheMatrIX"));
    }

    [Fact]
    public void AnAddressIsDisguisedAsOthersDoIt()
    {
        // Port 32853 is 8055 in hex, and with the first two bytes of the id, 2112, it becomes
        // a147. The address c0000201 with 2112a442 becomes e112a643.
        var id = Convert.FromHexString("2112a442b7e7a701bc34d686fa87dfae");
        var address = new IPEndPoint(IPAddress.Parse("192.0.2.1"), 32853);
        var attribute = Attribute.XorAddress(AttributeType.XorMappedAddress, address, id);
        Assert.Equal("0001a147e112a643", Convert.ToHexStringLower(attribute.Value));
        Assert.Equal(address, attribute.Address(id));
    }

    /// <summary>Each of these must neither throw nor count as a valid message.</summary>
    [Theory]
    [InlineData("00010000", null)]
    [InlineData("400100002112a44278ad3433c6ad72c029da412e", null)]
    [InlineData("000100082112a44278ad3433c6ad72c029da412e", null)]
    [InlineData("000100002112a44278ad3433c6ad72c029da412e", 0)]
    // A name, and a channel of a wrong length after it.
    [InlineData("000100142112a44278ad3433c6ad72c029da412e0006000161000000000c00080000000000000000", 1)]
    // An unknown field that claims to be longer than everything.
    [InlineData("000100102112a44278ad3433c6ad72c029da412e00060001610000007f00fffc00000000", 1)]
    public void DamagedMessagesAreReadAsFarAsTheyAreSound(string bytes, int? fields)
    {
        // Null stands for no message at all, as when the header is cut short or the stated length
        // exceeds what follows. Zero is a sound message without fields. In the last two cases the
        // name before the damage still counts, hence 1.
        var message = Message.Decode(Convert.FromHexString(bytes));
        Assert.Equal(fields, message == null ? null : Enum.GetValues<AttributeType>().Count(type => message.GetAttribute(type) != null));
    }

    /// <summary>
    /// Values left at their default are mostly missing from the bytes, even y = -0f. Exceptions are
    /// pinned here as well: empty fields of length 0, a zero within a list, and a bare false. A
    /// negative whole number takes ten bytes.
    /// </summary>
    public static TheoryData<object, string> Bodies =>
        new()
        {
            { new Sync6_3Message(), "" },
            {
                new Sync6_3Message { isFinish = true },
                "1001"
            },
            {
                new MatchingSyncMessage { isResponse = true },
                "0A002801"
            },
            {
                new PhaseInputMessage { changeIndex = -1 },
                "0A0010FFFFFFFFFFFFFFFFFF01"
            },
            {
                new SelectCharacterSyncMessage { battleCharacters = [0, 2], isResponse = true },
                "080008021001"
            },
            {
                new CharacterMoveMessage { x = 1, y = -0f },
                "0D0000803F"
            },
            {
                new DokabakiMessage
                {
                    // 08 78 is field 1 with 120, 15 announces four bytes with the lowest first,
                    // 0000C03F for 1.5, and 18 07 is field 3 with 7.
                    value = 120,
                    time = 1.5f,
                    phaseCount = 7,
                },
                "0878150000C03F1807"
            },
            {
                new VersionCheckMessage
                {
                    // A text follows its length: 0A, then 05, then the five characters of 1.2.3.
                    binary = "1.2.3",
                    assetBundle = 5,
                    master = 7,
                },
                "0A05312E322E3310051807"
            },
            {
                new LoadSyncMessage { isReady = true, progress = .5f },
                "08011D0000003F"
            },
            { new EquipmentInfoMessage(), "12001A002200" },
            {
                new BoostInfoMessage { boardId = 5, releaseFlags_Hight = 1 },
                "08051801"
            },
            {
                new TeamInfoMessage { cargoId = -1 },
                "8001FFFFFFFFFFFFFFFFFF01"
            },
            { false, "0800" },
            { true, "0801" },
        };

    [Theory, MemberData(nameof(Bodies))]
    public void BodiesAreWhatPeersExpect(object message, string bytes)
    {
        // The type of each body is known only at run time, so the generic methods are called by
        // reflection.
        var write = typeof(PeerSerializer).GetMethod(nameof(PeerSerializer.ToByteArray))!.MakeGenericMethod(message.GetType());
        Assert.Equal(bytes, Convert.ToHexString((byte[])write.Invoke(null, [message])!));
        // Invoke puts the out value into the second place of this array, from which it is written
        // again below. Comparing bytes spares the messages an equality of their own.
        object?[] arguments = [new ReadOnlyMemory<byte>(Convert.FromHexString(bytes)), null];
        Assert.True(
            (bool)
                typeof(PeerSerializer)
                    .GetMethod(nameof(PeerSerializer.FromByteArray))!
                    .MakeGenericMethod(message.GetType())
                    .Invoke(null, arguments)!
        );
        Assert.Equal(bytes, Convert.ToHexString((byte[])write.Invoke(null, [arguments[1]])!));
    }

    [Fact]
    public void ForeignBytesAreRefusedAndNewFieldsPassedOver()
    {
        // A field number without its value.
        Assert.False(PeerSerializer.FromByteArray<SuspendCheckMessage>(Convert.FromHexString("10"), out _));
        // FF01 is a length of 255, with nothing after it.
        Assert.False(PeerSerializer.FromByteArray<MatchingSyncMessage>(Convert.FromHexString("0AFF01"), out _));
        // A001 05 is field 20, which the message does not know. Field 2 after it must still arrive
        // as 7.
        Assert.True(PeerSerializer.FromByteArray<SuspendCheckMessage>(Convert.FromHexString("0801A001051007"), out var check));
        Assert.Equal((true, 7), (check.isResponse, check.key));
        Assert.True(PeerSerializer.FromByteArray<ComboModeMessage>(Convert.FromHexString("0A020304"), out var cards));
        Assert.Equal([3, 4], cards.declares!);
        Assert.Equal([0x08, 0x03, 0x2A], new PeerMessageHeader(TargetClass.SequenceManager, 3).With([0x2A]));
    }
}
