/*
 * Checks the message classes against the protocol: their ids, their bytes, their JSON and their
 * handling of bad input. s_messages finds the classes by reflection, so a new message is tested
 * without being listed here. Filled and Value build a message with random content, and Empty makes
 * one with its defaults. Whole messages go through encoding and decoding, while tables of fixed
 * hex strings pin down single layouts. The random seeds are fixed, so that a failure can be
 * repeated.
 */
using System.Collections;
using System.Globalization;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Login.Api;

namespace Vortan.Tests;

public sealed class MessageTests
{
    /// <summary>
    /// Responses are included, since they derive from Request, and so are the login messages; tests
    /// that want one kind filter by type or namespace.
    /// </summary>
    private static readonly Type[] s_messages =
    [
        .. typeof(Request).Assembly.GetTypes().Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(Request))),
    ];

    [Fact]
    public void EveryCommandHasItsClassesItsIdAndItsSendMethod()
    {
        using var table = new StreamReader(typeof(MessageTests).Assembly.GetManifestResourceStream("command-table.tsv")!);
        // Each line has the id, then class names, with - where there is none. Lines must end in a
        // bare line feed, or a carriage return would stay on the last name.
        var commands = table.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => line.Split('\t')).ToArray();
        var expected = commands.SelectMany(command => command.Skip(1).Where(name => name != "-").Select(name => $"{command[0]} {name}"));
        // The mask keeps 16 bits: an id that is -28672 as a short would otherwise be written as
        // ffff9000 instead of 9000.
        var declared = s_messages
            .Where(type => type.Namespace == "Vortan.Api")
            .Select(type => $"0x{Empty(type).CmdId & 0xFFFF:x4} {type.Name}");
        Assert.Equal(expected.Order(), declared.Order());

        // GetHomeInfoRequest calls for a method GetHomeInfo. For a command without a request, the
        // response's name gives a Set...Callback method.
        var senders = commands.Select(command =>
            command[1] != "-" ? command[1][..^"Request".Length] : $"Set{command[2][..^"Response".Length]}Callback"
        );
        // GetMethod throws on overloaded names, so each of these methods must be the only public
        // one of its name.
        Assert.All(senders, name => Assert.NotNull(typeof(API).GetMethod(name)));
    }

    [Fact]
    public void EveryMessageSurvivesBothForms()
    {
        var random = new Random(1);
        foreach (var type in s_messages)
        {
            var message = (Request)Filled(type, random);
            var bytes = message.ToByteString();
            // Needs a public static FromJValue on each class. Comparing the bytes of both messages
            // saves comparing them field by field.
            Assert.Equal(bytes, ((Request)type.GetMethod("FromJValue")!.Invoke(null, [message.ToJValue()])!).ToByteString());

            var isRefusal = type.Name.EndsWith("ErrorResponse", StringComparison.Ordinal);
            // Responses with an ErrorResponse partner count. So do requests: Replace leaves their
            // names unchanged, and they find themselves.
            var refusable =
                isRefusal
                || s_messages.Any(other => other.FullName == type.FullName!.Replace("Response", "ErrorResponse", StringComparison.Ordinal));
            var body = bytes.ToArray()!;
            // The status starts at byte 10, after 2 bytes of id and 8 of timestamp. A status other
            // than 0 makes the decoder choose the ErrorResponse class.
            if (isRefusal)
                body[10] = 5;
            Decoder decoder = type.Namespace == "Vortan.Api" ? new ProtocolDecoder() : new LoginProtocolDecoder();
            var reader = new ByteStringReader(new ByteString(body));
            var read = message is Response ? decoder.DecodeResponse(reader) : decoder.DecodeRequest(reader);
            Assert.IsType(type, read);
            Assert.Equal(0, reader.Length);
            Assert.Equal(body, read!.ToByteString().ToArray());
            // Filled sets only what a class declares itself, so an inherited Timestamp is still 0.
            Assert.Equal(0, refusable ? read.Timestamp : 0);
        }
    }

    /// <summary>
    /// Numbers have their low byte first; strings and lists begin with a count. A string's limit is
    /// in characters but its count in bytes: é is one character and gives 82. Limited cuts a
    /// surrogate pair in half, and the lone half becomes the three bytes of the replacement
    /// character. The end point takes four address bytes, so 99 is dropped.
    /// </summary>
    public static TheoryData<string, ByteString> Bytes =>
        new()
        {
            { "900001000000000000000000", new CheckAliveResponse(1, 0).ToByteString() },
            { "09A007000000000000000500000000000000", new AcceptFriendMatchRequest(7, 5).ToByteString() },
            { "010000000000000002000300000081040500000006000000", new ItemIns(1, 2, 3, [4], 5, 6).ToByteString() },
            { "010F000000000000000100000000000000", new CharacterBoostInfo(1, 15, 1).ToByteString() },
            { "C0A8010A50000000", new Vortan.Api.EndPoint([192, 168, 1, 10, 99], 80).ToByteString() },
            { "05000000" + "8201000000FFFFFFFF" + "80", new MissionGainInfo(5, [1, -1], []).ToByteString() },
            { "826162", new Vortan.Api.String2("abc").ToByteString() },
            { "82C3A9", new Vortan.Api.String2("é").ToByteString() },
            { "83EFBFBD", new Limited("\ud83d\ude00").ToByteString() },
            { "80", new String30((string?)null).ToByteString() },
        };

    [Theory]
    [MemberData(nameof(Bytes))]
    public void BytesAreThoseOfTheProtocol(string hex, ByteString bytes) => Assert.Equal(hex, Convert.ToHexString(bytes.ToArray()!));

    /// <summary>
    /// The first byte holds 6 bits of the number and 40 as the sign, later ones 7 bits each, lowest
    /// first; 80 marks the last byte. 2C84 is 44 + 4 * 64 = 300. Negative numbers are stored as -1
    /// - n: 47CE holds 7 + 78 * 64 = 4999 and means -5000.
    /// </summary>
    [Theory]
    [
        InlineData("80", 0),
        InlineData("81", 1),
        InlineData("C0", -1),
        InlineData("BF", 63),
        InlineData("FF", -64),
        InlineData("0081", 64),
        InlineData("4081", -65)
    ]
    [
        InlineData("2C84", 300),
        InlineData("47CE", -5000),
        InlineData("000081", 8192),
        InlineData("3F7F7F7F8F", int.MaxValue),
        InlineData("7F7F7F7F8F", int.MinValue)
    ]
    [InlineData("3F7F7F7F7F7F7F7F7F81", long.MaxValue), InlineData("7F7F7F7F7F7F7F7F7F81", long.MinValue)]
    public void CountsTakeAsManyBytesAsTheyNeed(string hex, long value)
    {
        Assert.Equal(hex, Convert.ToHexString(new VLong(value).ToByteString().ToArray()!));
        Assert.Equal(value, new VLong(Reader(hex)).V);
    }

    [Fact]
    public void WhatIsNotThereIsNotRead()
    {
        Assert.Equal("ab", StringN.Decode(Reader("83616263"), 2));
        // The count here is -1, which is read as no items.
        Assert.Empty(ItemInsListHelper.Decode(Reader("C0")));
        // Any byte but 0 is true, here a 2.
        Assert.Equal([true, false], BooleanListHelper.Decode(Reader("820200")));
        var reader = Reader("010203");
        Assert.Throws<IndexOutOfRangeException>(() => reader.ReadIntLE());
        // The failed read has taken nothing: all three bytes are still there.
        Assert.Equal(3, reader.Length);
        // Two thousand million items in no bytes: refused before there is room for them.
        Assert.Throws<IndexOutOfRangeException>(() => ItemInsListHelper.Decode(Reader("3F7F7F7F8F")));
        // The count promises two numbers, but the bytes are enough for only one.
        Assert.Throws<IndexOutOfRangeException>(() => IntListHelper.Decode(Reader("8201000000")));
        Assert.Throws<ProtocolException>(() => new HelloRequest(1, new byte[15]).ToByteString());
    }

    /// <summary>
    /// The texts are compared word for word. Field names are case-sensitive, so InsId doesn't count
    /// as insId, and a JNull for itemIns is a wrong type, not a missing field.
    /// </summary>
    public static TheoryData<string, Func<JObject, object>, JObject> BadJson =>
        new()
        {
            {
                "parameter resultStatus not found",
                HelloResponse.FromJValue,
                new JObject().Add("timestamp", new JInt(1)).Add("uid", new JInt(1))
            },
            { "Invalid JSON type for timestamp", HelloResponse.FromJValue, new JObject().Add("timestamp", new JString("1")) },
            { "parameter insId not found", ItemIns.FromJValue, new JObject().Add("InsId", new JInt(1)) },
            {
                "Invalid JSON type for itemIns",
                ConsumeResult.FromJValue,
                new JObject().Add("resultCode", new JInt(1)).Add("itemIns", new JNull())
            },
            {
                "Invalid JSON type",
                GetValueRequest.FromJValue,
                new JObject().Add("timestamp", new JInt(1)).Add("keys", new JArray([new JInt(1)]))
            },
        };

    [Theory]
    [MemberData(nameof(BadJson))]
    public void JsonErrorsNameTheField(string error, Func<JObject, object> read, JObject json) =>
        Assert.Equal(error, Assert.Throws<ProtocolException>(() => read(json)).Message);

    /// <summary>
    /// Quotes, backslashes, control characters and the line separator are escaped, while é and /
    /// are printed as they are.
    /// </summary>
    [Fact]
    public void JsonIsPrintedAsPeersExpectIt()
    {
        Assert.Equal("""{"timestamp":1,"cmdid":144,"resultStatus":0}""", new CheckAliveResponse(1, 0).ToJValue().ToJsonString());
        Assert.Equal(
            """{"keyname":"a\tb\"\\\u0085\u2028é/","value":null}""",
            new KvsEntry(new("a\tb\"\\\u0085\u2028é/"), new((string?)null)).ToJValue().ToJsonString()
        );
        // Null becomes 0, 300 keeps only its low byte, 300 - 256 = 44 or 2C, and zeros fill up the
        // length of 4.
        Assert.Equal([1, 0, 0x2C, 0], ByteArrayHelper.FromJValue(new JArray([new JInt(1), new JNull(), new JInt(300)]), 4));
    }

    [Fact]
    public void AnEmptyAnswerRepeatsWhatWasAskedAndEndsTheList()
    {
        var common = new CommonResponse(5, 6);
        foreach (var type in s_messages)
            if (type.GetInterface(typeof(IRequest<>).Name) is { } answered)
                Assert.IsType(answered.GenericTypeArguments[0], Empty(type).EmptyAnswer(common));

        var page = (GetUserCharacterResponse)new GetUserCharacterRequest(9, 3).EmptyAnswer(common)!;
        // Timestamp 9 and page 3 come from the request; LastPage 1 and no items end the list.
        Assert.Equal([9, 0, 3, 1, 0], [page.Timestamp, page.ResultStatus, page.Page, page.LastPage, page.Items.Count]);
        Assert.Same(common, page.CommonBlock);
        // This answer has no common block even when one is given, and a message that expects no
        // answer gives null.
        Assert.Null(new CheckBattleSessionRequest().EmptyAnswer(common)!.CommonBlock);
        Assert.Null(new SendMessageRequest(1, 2, 3).EmptyAnswer(common));
    }

    [Fact]
    public void DamagedBodiesEndInAnErrorAndNothingElse()
    {
        var random = new Random(7);
        var samples = s_messages.Select(type => ((Request)Filled(type, random)).ToByteString().ToArray()!).ToArray();
        for (var i = 0; i < 30_000; i++)
        {
            // A copy, because the flips change bytes in place and each sample is used again.
            var bytes = samples[i % samples.Length].ToArray();
            // Every third body is cut short, possibly to nothing; the others get one to five bit
            // flips.
            if (i % 3 == 0)
                bytes = bytes[..random.Next(bytes.Length)];
            else
                for (var flips = random.Next(1, 6); flips > 0; flips--)
                    bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
            foreach (
                var decode in new Func<ByteStringReader, Request?>[]
                {
                    new ProtocolDecoder().DecodeResponse,
                    new ProtocolDecoder().DecodeRequest,
                    new LoginProtocolDecoder().DecodeResponse,
                }
            )
                try
                {
                    // The result doesn't matter, not even null. An exception other than
                    // IndexOutOfRangeException fails the test.
                    decode(new ByteStringReader(new ByteString(bytes)));
                }
                catch (IndexOutOfRangeException) { }
        }
    }

    private static ByteStringReader Reader(string hex) => new(new ByteString(Convert.FromHexString(hex)));

    private static Request Empty(Type type) => (Request)Activator.CreateInstance(type)!;

    /// <summary>
    /// Inherited properties keep their defaults, and arrays stay as the constructor made them,
    /// which preserves their length.
    /// </summary>
    private static object Filled(Type type, Random random)
    {
        var value = Activator.CreateInstance(type)!;
        foreach (
            var property in type.GetProperties()
                .Where(property => property.CanWrite && property.DeclaringType == type && !property.PropertyType.IsArray)
        )
            property.SetValue(value, Value(property.PropertyType, property.GetValue(value), random));
        return value;
    }

    /// <summary>
    /// The order of the cases counts: bool is a primitive, too, and would nearly always be true if
    /// it were made from a number up to 99. Classes that are not generic are filled in turn;
    /// generic ones are treated as lists of up to two items.
    /// </summary>
    private static object Value(Type type, object? now, Random random)
    {
        // At most two characters, so that even String2 keeps the text whole and it survives the
        // round trip.
        if (type.IsSubclassOf(typeof(StringN)))
            return Activator.CreateInstance(type, "wé"[..random.Next(3)])!;
        if (type == typeof(bool))
            return random.Next(2) == 1;
        // Picks among the first three values, so an enum in a message needs at least three.
        if (type.IsEnum)
            return Enum.GetValues(type).GetValue(random.Next(3))!;
        if (type == typeof(byte[]))
        {
            random.NextBytes((byte[])now!);
            return now!;
        }
        if (type.IsPrimitive)
            return Convert.ChangeType(random.Next(100), type, CultureInfo.InvariantCulture);
        if (!type.IsGenericType)
            return Filled(type, random);
        var list = (IList)Activator.CreateInstance(type)!;
        for (var i = random.Next(3); i > 0; i--)
            list.Add(Value(type.GenericTypeArguments[0], null, random));
        return list;
    }

    /// <summary>
    /// With a limit of one character, a surrogate pair can't fit; the Bytes table uses this.
    /// </summary>
    private sealed class Limited(string text) : StringN
    {
        public override int Limit => 1;
        public override string? Str { get; set; } = text;
    }
}
