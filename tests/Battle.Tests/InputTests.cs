/*
 * Checks how inputs are kept and sent. Ring fills an InputHistory whose triggers equal their phase
 * numbers, so a test can tell which phase an entry came from. Messages are compared with fixed
 * bytes through Hex, because both machines must agree on the format.
 */
using ProtoBuf;
using Vortan.Battle.Sequence;
using Vortan.Peer.Messages;

namespace Vortan.Battle.Tests;

public class InputTests
{
    [Fact]
    public void AnInputKeepsItsPlaceInTheRingAndOldNewsChangeNothing()
    {
        // Nine phases go into eight places, so phase 9 has pushed out phase 1 and the phases 2 to
        // 9 remain.
        var history = Ring(9);
        Assert.False(history.InputExist(1));
        for (uint phase = 2; phase <= 9; phase++)
            Assert.Equal(phase, history.GetInput((int)phase).triggers);
        // A missing phase yields an input that asks for no change, with -1 instead of index 0,
        // which would name a fighter.
        Assert.Equal(-1, history.GetInput(1).changeIndex);

        // Refused are an older history, a newer one whose currentIndex is set back to 8, and one
        // with the wrong number of inputs. Phase 9 must come through all three unharmed.
        Assert.False(history.FromMessage(Ring(8).ToMessage()));
        Assert.False(history.FromMessage(Ring(10).ToMessage() with { currentIndex = 8 }));
        Assert.False(history.FromMessage(Ring(10).ToMessage() with { inputs = new PhaseInputMessage[3] }));
        Assert.Equal(9u, history.GetInput(9).triggers);
        Assert.True(history.FromMessage(Ring(11).ToMessage()));
        // Phase 11 is the newest now, so 4 is the oldest of the eight and 3 is gone.
        Assert.Equal((11u, 4u, false), (history.GetInput(11).triggers, history.GetInput(4).triggers, history.InputExist(3)));
    }

    [Fact]
    public void InputsTravelInTheseBytes()
    {
        // These texts fix the wire format: another field number, type or order in the messages
        // breaks them, even if a round trip would still succeed.
        Assert.Equal("0A0010FFFFFFFFFFFFFFFFFF01", Hex(PhaseInput.CreateEmpty().ToMessage()));
        Assert.StartsWith("08FFFFFFFFFFFFFFFFFF01", Hex(Ring(0).ToMessage()));
        var input = new PhaseInput
        {
            reserves = new() { count = 1, reserve0 = new ReservedInfo(3, 1, -2, reservedEnergy: 40) },
            changeIndex = 2,
            triggers = 0x40,
            ability = true,
            dopCheering = true,
            ownHash = 0x0807060504030201,
            opponentHash = 0x1817161514131211,
        };
        Assert.Equal("0A08088382F8FF0F2801100218C0A004221001020304050607081112131415161718", Hex(input.ToMessage()));

        var back = PhaseInput.FromMessage(
            Serializer.Deserialize<PhaseInputMessage>(new MemoryStream(Convert.FromHexString(Hex(input.ToMessage()))))
        );
        // Not all comes back as it went. The reserved energy of 40 is not sent and returns as 0,
        // and the triggers return with the bits 0x11000 added to 0x40.
        Assert.Equal(
            input with
            {
                triggers = 0x11040,
                reserves = new() { count = 1, reserve0 = new ReservedInfo(3, 1, -2, 0) },
            },
            back
        );
        // An ownHash of 0 leaves out the whole hash, although opponentHash is set.
        Assert.Null((input with { ownHash = 0 }).ToMessage().hash);
        // Packing keeps 16 bits of the uid: 70000 - 65536 = 4464.
        Assert.Equal(4464, ReservedInfo.Unpack(new ReservedInfo(7, -1, 70000, 30).Pack()).cardAbilityUid);
    }

    /// <summary>
    /// Starts at phase 0 and adds one input per phase, so Ring(0) is a history that was only reset.
    /// </summary>
    private static InputHistory Ring(uint phases)
    {
        var history = new InputHistory();
        history.Reset(0);
        for (uint phase = 1; phase <= phases; phase++)
            history.AddInput(new PhaseInput { triggers = phase });
        return history;
    }

    private static string Hex<T>(T message)
    {
        var stream = new MemoryStream();
        Serializer.Serialize(stream, message);
        return Convert.ToHexString(stream.ToArray());
    }
}
