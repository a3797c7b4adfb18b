/*
 * Builds a page of 60 characters and a list of 15 parties, each with a twin record of the same
 * values, and compares encoding, decoding and size. Compare encodes the message with its own
 * format and the twin with MemoryPack and protobuf-net, then hands the calls to Report, which
 * times them and prints the results. The candidates must come in the order ours, MemoryPack,
 * protobuf, because Report names them by position and divides by the second. The records at the
 * end serve the two general serialisers alone.
 */
using System.Diagnostics;
using Glyphset.Runtime;
using MemoryPack;
using ProtoBuf;
using Vortan.Api;

namespace Vortan.Bench;

/// <summary>Our messages against two general serialisers, with the same content in the same run.</summary>
public static class ProtocolBench
{
    public static void Run(bool quick)
    {
        // Ids, experience and times grow with i, so the entries differ: experience runs from 1,000
        // to 60,000.
        var characters = new GetUserCharacterResponse(
            1,
            0,
            new(1, 2),
            1,
            60,
            1,
            [
                .. Enumerable
                    .Range(1, 60)
                    .Select(i => new CharacterInfo(
                        (short)i,
                        i * 1000L,
                        i,
                        1,
                        0,
                        0,
                        0,
                        [new(1, 0xFFFF, 0), new(2, 0xFF, 0)],
                        i,
                        3,
                        0,
                        0,
                        1_700_000_000_000 + i
                    )),
            ],
            [1, 2, 3]
        );
        // The list is copied from the message, so its values can't drift apart. The leading
        // numbers are written out a second time, with the pair new(1, 2) flattened into ServerTime
        // and Version; a change above has to be repeated here.
        var characterTwin = new CharacterPage(
            1,
            0,
            1,
            2,
            1,
            60,
            1,
            [
                .. characters.Items.Select(c => new Character(
                    c.CharacterId,
                    c.CharaExp,
                    c.CharaLevel,
                    c.CharaRank,
                    c.CharaAwakenRank,
                    c.DispatchFlag,
                    c.TrainingFlag,
                    [.. c.BoostList.Select(b => new Board(b.BoostBoardId, b.BoostFlag0, b.BoostFlag1))],
                    c.FriendshipPoint,
                    c.FriendshipLevel,
                    c.FriendshipLapNum,
                    c.InheritFlag,
                    c.CreateTime
                )),
            ],
            characters.AvatarArts
        );
        Compare("user-data-page", characters, characterTwin, quick);

        // 15 parties of six members with three equipment ids each make 270 ids; member 6 carries
        // 6, 7 and 8.
        var parties = new GetPartyResponse(
            1,
            0,
            new(1, 2),
            1,
            [
                .. Enumerable
                    .Range(1, 15)
                    .Select(i => new PartyInfo(
                        (byte)i,
                        new($"Party {i}"),
                        [.. Enumerable.Range(1, 6).Select(m => new PartyCharacterEquipmentInfo((short)m, (byte)m, [m, m + 1, m + 2]))]
                    )),
            ]
        );
        // The party name is a wrapper in the message and a plain string in the twin.
        var partyTwin = new PartyPage(
            1,
            0,
            1,
            2,
            1,
            [
                .. parties.PartyInfos.Select(p => new PartyTwin(
                    p.PartyId,
                    p.PartyName.Str!,
                    [.. p.PartyCharacters.Select(m => new Member(m.CharacterId, m.PartyMemberId, m.EquipmentInsIds))]
                )),
            ]
        );
        Compare("party-list", parties, partyTwin, quick);
    }

    /// <summary>
    /// T has to be known to both general serialisers, so a new twin needs both the MemoryPack and
    /// the protobuf attributes.
    /// </summary>
    private static void Compare<T>(string name, Response message, T twin, bool quick)
    {
        // Encoded once up front, so that the decoding rounds start from finished bytes and the
        // sizes can be compared.
        var (ours, packed) = (message.ToByteString().ToArray()!, MemoryPackSerializer.Serialize(twin));
        var proto = Proto(twin);
        // One decoder serves all rounds, so its construction is not in the decoding time.
        var decoder = new ProtocolDecoder();
        Report(
            $"protocol.{name}.encode",
            quick,
            [() => message.ToByteString(), () => MemoryPackSerializer.Serialize(twin), () => Proto(twin)]
        );
        // Our candidate makes a new ByteString and reader on every call, and both count towards
        // its time and garbage.
        Report(
            $"protocol.{name}.decode",
            quick,
            [
                () => decoder.DecodeResponse(new ByteStringReader(new ByteString(ours))),
                () => MemoryPackSerializer.Deserialize<T>(packed),
                () => Serializer.Deserialize<T>(new ReadOnlySpan<byte>(proto)),
            ]
        );
        // Only the MemoryPack size serves as a yardstick here; the protobuf size is not printed.
        Measure.Line($"protocol.{name}.size", ours.Length, "bytes", packed.Length);
    }

    /// <summary>
    /// The stream's growing buffer and the final copy are part of what is measured for protobuf
    /// encoding.
    /// </summary>
    private static byte[] Proto<T>(T value)
    {
        using var stream = new MemoryStream();
        Serializer.Serialize(stream, value);
        return stream.ToArray();
    }

    /// <summary>The best of several rounds that take turns, so that a busy machine troubles all alike. The ratio is to MemoryPack.</summary>
    private static void Report(string name, bool quick, Func<object?>[] candidates)
    {
        // Matched to the candidates by index. Ours has no suffix, so its lines carry the bare
        // name.
        string[] names = ["", ".memorypack", ".protobuf"];
        // The largest possible time makes the first round win every comparison. A fourth candidate
        // would need another entry here and in the names.
        var best = new (double Time, long Bytes)[] { (double.MaxValue, 0), (double.MaxValue, 0), (double.MaxValue, 0) };
        for (var round = 0; round < (quick ? 8 : 30); round++)
        for (var i = 0; i < candidates.Length; i++)
        {
            // A single call is too short to time well, so each sample is the average of 2000.
            const int calls = 2000;
            // The byte counter is read before the clock starts, so reading it costs no measured
            // time. It sees only what this thread allocates.
            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            for (var n = 0; n < calls; n++)
                candidates[i]();
            // The time is the least of all rounds, while the bytes are simply those of the latest
            // one. The byte division drops the remainder: 4,001,000 bytes in 2000 calls give 2000.
            best[i] = (
                Math.Min(best[i].Time, Stopwatch.GetElapsedTime(start).TotalMicroseconds / calls),
                (GC.GetAllocatedBytesForCurrentThread() - bytes) / calls
            );
        }
        for (var i = 0; i < candidates.Length; i++)
        {
            // A ratio below 1 means less than MemoryPack needs: 0.5 us against 1 us prints 0.50.
            // MemoryPack's own time ratio is 1.00.
            Measure.Line($"{name}{names[i]}", best[i].Time, "us", best[1].Time);
            Measure.Line($"{name}.garbage{names[i]}", best[i].Bytes, "bytes", best[1].Bytes);
        }
    }
}

[MemoryPackable, ProtoContract(SkipConstructor = true, ImplicitFields = ImplicitFields.AllPublic)]
public sealed partial record Board(byte Id, long Flag0, long Flag1);

[MemoryPackable, ProtoContract(SkipConstructor = true, ImplicitFields = ImplicitFields.AllPublic)]
public sealed partial record Character(
    short Id,
    long Exp,
    int Level,
    byte Rank,
    byte AwakenRank,
    byte Dispatch,
    byte Training,
    List<Board> Boards,
    int FriendshipPoint,
    short FriendshipLevel,
    short Lap,
    byte Inherit,
    long CreateTime
);

[MemoryPackable, ProtoContract(SkipConstructor = true, ImplicitFields = ImplicitFields.AllPublic)]
public sealed partial record CharacterPage(
    long Timestamp,
    short Status,
    long ServerTime,
    long Version,
    byte Page,
    short Size,
    byte Last,
    List<Character> Items,
    List<int> Arts
);

[MemoryPackable, ProtoContract(SkipConstructor = true, ImplicitFields = ImplicitFields.AllPublic)]
public sealed partial record Member(short Id, byte Place, List<long> Equipment);

[MemoryPackable, ProtoContract(SkipConstructor = true, ImplicitFields = ImplicitFields.AllPublic)]
public sealed partial record PartyTwin(byte Id, string Name, List<Member> Members);

[MemoryPackable, ProtoContract(SkipConstructor = true, ImplicitFields = ImplicitFields.AllPublic)]
public sealed partial record PartyPage(long Timestamp, short Status, long ServerTime, long Version, byte Main, List<PartyTwin> Parties);
