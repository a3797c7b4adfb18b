using System.Buffers.Binary;
using Vortan.Battle.Teams;
using Vortan.Peer.Messages;

namespace Vortan.Battle.Sequence;

/// <summary>One card that a team wants to play, and the energy it holds back for it.</summary>
public readonly record struct ReservedInfo(int cardIndexInDeck, int slotIndex, int cardAbilityUid, int reservedEnergy)
{
    /// <summary>In place of a slot: the card comes from the deck and loses the type that it was given in place of its own.</summary>
    public const int AsItself = -2;

    /// <summary>The four bytes that travel to the peer. The energy stays at home.</summary>
    public uint Pack() => (byte)cardIndexInDeck | (uint)(byte)slotIndex << 8 | (uint)(ushort)cardAbilityUid << 16;

    public static ReservedInfo Unpack(uint packed) => new((sbyte)packed, (sbyte)(packed >> 8), (short)(packed >> 16), 0);
}

public struct ArtsReservedInfo
{
    public ReservedInfo reserve0,
        reserve1,
        reserve2,
        reserve3;
    public int count;

    public readonly ReservedInfo this[int index] =>
        index >= count
            ? default
            : index switch
            {
                0 => reserve0,
                1 => reserve1,
                2 => reserve2,
                3 => reserve3,
                _ => default,
            };

    public void SetList(List<ReservedInfo> list)
    {
        count = Math.Min(list.Count, 4);
        if (count > 0)
            reserve0 = list[0];
        if (count > 1)
            reserve1 = list[1];
        if (count > 2)
            reserve2 = list[2];
        if (count > 3)
            reserve3 = list[3];
    }

    internal readonly ArtsReservedMessage ToMessage() =>
        new()
        {
            reserve0 = reserve0.Pack(),
            reserve1 = reserve1.Pack(),
            reserve2 = reserve2.Pack(),
            reserve3 = reserve3.Pack(),
            count = count,
        };

    internal static ArtsReservedInfo FromMessage(in ArtsReservedMessage message) =>
        new()
        {
            reserve0 = ReservedInfo.Unpack(message.reserve0),
            reserve1 = ReservedInfo.Unpack(message.reserve1),
            reserve2 = ReservedInfo.Unpack(message.reserve2),
            reserve3 = ReservedInfo.Unpack(message.reserve3),
            count = Math.Clamp(message.count, 0, 4),
        };
}

/// <summary>All that one side contributes to a phase: the only thing that travels between two players.</summary>
public struct PhaseInput
{
    /// <summary>Requests travel as triggers that no button has.</summary>
    private const uint AbilityBit = 0x1000,
        RisingRushBit = 0x2000,
        DopCoverBit = 0x4000,
        DopProvocationBit = 0x8000,
        DopCheeringBit = 0x10000;

    public ArtsReservedInfo reserves;

    /// <summary>The slot to change to, -1 for none.</summary>
    public int changeIndex;

    /// <summary>Bits of <see cref="Trigger"/> and one of <see cref="SwipeDir"/>.</summary>
    public uint triggers;
    public bool ability,
        risingRush,
        dopCover,
        dopProvocation,
        dopCheering;

    /// <summary>What the sender believed after the previous phase about itself and about the other side; 0 when not stated.</summary>
    public ulong ownHash,
        opponentHash;

    public static PhaseInput CreateEmpty() => new() { changeIndex = -1 };

    public readonly bool Has(Trigger.Type trigger) => (triggers & Trigger.TypeToFlag(trigger)) != 0;

    /// <summary>A mere stick direction does not count as an input.</summary>
    public readonly bool IsEmpty() =>
        reserves.count == 0
        && changeIndex == -1
        && (triggers & ~SwipeDir.FlagMask) == 0
        && !ability
        && !risingRush
        && !dopCover
        && !dopProvocation
        && !dopCheering;

    internal readonly PhaseInputMessage ToMessage()
    {
        var message = new PhaseInputMessage
        {
            reserves = reserves.ToMessage(),
            changeIndex = changeIndex,
            triggers =
                triggers
                | (ability ? AbilityBit : 0)
                | (risingRush ? RisingRushBit : 0)
                | (dopCover ? DopCoverBit : 0)
                | (dopProvocation ? DopProvocationBit : 0)
                | (dopCheering ? DopCheeringBit : 0),
        };
        if (ownHash == 0 || opponentHash == 0)
            return message;
        message.hash = new byte[16];
        BinaryPrimitives.WriteUInt64LittleEndian(message.hash, ownHash);
        BinaryPrimitives.WriteUInt64LittleEndian(message.hash.AsSpan(8), opponentHash);
        return message;
    }

    internal static PhaseInput FromMessage(in PhaseInputMessage message)
    {
        var input = new PhaseInput
        {
            reserves = ArtsReservedInfo.FromMessage(message.reserves),
            changeIndex = message.changeIndex,
            triggers = message.triggers,
            ability = (message.triggers & AbilityBit) != 0,
            risingRush = (message.triggers & RisingRushBit) != 0,
            dopCover = (message.triggers & DopCoverBit) != 0,
            dopProvocation = (message.triggers & DopProvocationBit) != 0,
            dopCheering = (message.triggers & DopCheeringBit) != 0,
        };
        if (message.hash is not { Length: 16 } hash)
            return input;
        input.ownHash = BinaryPrimitives.ReadUInt64LittleEndian(hash);
        input.opponentHash = BinaryPrimitives.ReadUInt64LittleEndian(hash.AsSpan(8));
        return input;
    }
}

/// <summary>The last inputs of one side, a ring indexed by phase number. The first phase is 1.</summary>
public sealed class InputHistory
{
    public const int Window = 8;

    private PhaseInput[] inputs = [];

    public int currentIndex { get; private set; } = -1;
    public int currentPhase { get; private set; }

    /// <summary>How far a side that is busy anyway may lag behind.</summary>
    public int acceptablePhase { get; private set; }

    public void Reset(int phase, int inputCount = Window)
    {
        currentIndex = -1;
        currentPhase = phase;
        acceptablePhase = inputCount / 2;
        if (inputs.Length != inputCount)
            inputs = new PhaseInput[inputCount];
        Array.Fill(inputs, PhaseInput.CreateEmpty());
    }

    /// <summary>Takes over recorded inputs of the phases 1 to their number.</summary>
    public void Reset(PhaseInput[] recorded)
    {
        currentIndex = recorded.Length - 1;
        currentPhase = recorded.Length;
        inputs = recorded;
    }

    public bool InputExist(int phase) => phase >= 1 && currentIndex >= 0 && currentPhase - inputs.Length < phase && phase <= currentPhase;

    public PhaseInput GetInput(int phase) => InputExist(phase) ? inputs[GetIndex(phase)] : PhaseInput.CreateEmpty();

    public void SetInput(in PhaseInput input, int phase)
    {
        if (InputExist(phase))
            inputs[GetIndex(phase)] = input;
    }

    public void AddInput(in PhaseInput input)
    {
        currentIndex = currentIndex + 1 >= inputs.Length ? 0 : currentIndex + 1;
        inputs[currentIndex] = input;
        currentPhase++;
    }

    public InputMessage ToMessage() =>
        new()
        {
            currentIndex = currentIndex,
            currentPhase = currentPhase,
            inputs = Array.ConvertAll(inputs, static i => i.ToMessage()),
        };

    /// <summary>
    /// Takes what a peer sent. Messages may come late or twice, so only news is taken: otherwise an old message
    /// would take back inputs that the next phase needs.
    /// </summary>
    public bool FromMessage(in InputMessage message)
    {
        if (
            message.inputs?.Length != inputs.Length
            || message.currentIndex < 0
            || message.currentIndex >= inputs.Length
            || message.currentPhase <= currentPhase
        )
            return false;
        (currentIndex, currentPhase) = (message.currentIndex, message.currentPhase);
        for (var i = 0; i < inputs.Length; i++)
            inputs[i] = PhaseInput.FromMessage(message.inputs[i]);
        return true;
    }

    private int GetIndex(int phase)
    {
        var index = phase + currentIndex - currentPhase;
        return index < 0 ? index + inputs.Length : index;
    }
}
