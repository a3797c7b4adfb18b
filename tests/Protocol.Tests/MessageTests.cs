using System.Collections;
using System.Globalization;
using System.Text.Json.Nodes;
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Login.Api;

namespace Vortan.Tests;

public sealed class MessageTests
{
    private static readonly Type[] all = [.. typeof(ProtocolDecoder).Assembly.GetTypes().Where(t => !t.IsAbstract && t.IsSubclassOf(typeof(Message)))];

    public static IEnumerable<string[]> Commands()
    {
        using var reader = new StreamReader(typeof(MessageTests).Assembly.GetManifestResourceStream("command-table.tsv")!);
        while (reader.ReadLine() is { } line) yield return line.Split('\t');
    }

    [Fact]
    public void EveryCommandIsDeclaredWithItsId()
    {
        var expected = Commands().SelectMany(c => c.Skip(1).Where(n => n != "-").Select(n => (n, c[0].ToUpperInvariant()))).Order().ToArray();
        var declared = all.Where(t => t.Namespace == "Vortan.Api").Select(t => (t.Name, $"0X{(ushort)((Message)Activator.CreateInstance(t)!).CmdId:X4}")).Order().ToArray();
        Assert.Equal(expected, declared);
    }

    [Fact]
    public void EveryMessageSurvivesBothForms()
    {
        var random = new Random(1);
        foreach (var type in all)
        {
            var message = (Message)Filled(type, random, 0);
            message.Timestamp = 77;
            if (message is Response response) response.ResultStatus = type.Name.EndsWith("ErrorResponse") ? (short)5 : (short)0;
            var bytes = message.ToBytes();
            IDecoder decoder = type.Namespace == "Vortan.Api" ? ProtocolDecoder.Instance : LoginProtocolDecoder.Instance;
            Message? read = message is Request ? decoder.DecodeRequest(bytes) : decoder.DecodeResponse(bytes);
            Assert.IsType(type, read);
            Assert.Equal(bytes, read.ToBytes());

            var json = (JsonObject)JsonNode.Parse(message.ToJValue().ToJsonString())!;
            var again = (Message)type.GetMethod("FromJValue")!.Invoke(null, [json])!;
            Assert.Equal(bytes, again.ToBytes());
        }
    }

    [Theory]
    [InlineData("80", 0), InlineData("81", 1), InlineData("C0", -1), InlineData("BF", 63), InlineData("FF", -64), InlineData("0081", 64), InlineData("4081", -65)]
    [InlineData("2C84", 300), InlineData("47CE", -5000), InlineData("08CE", 5000), InlineData("000081", 8192), InlineData("3F7F7F7F8F", int.MaxValue), InlineData("7F7F7F7F8F", int.MinValue)]
    [InlineData("3F7F7F7F7F7F7F7F7F81", long.MaxValue), InlineData("7F7F7F7F7F7F7F7F7F81", long.MinValue)]
    public void CountsTakeAsManyBytesAsTheyNeed(string hex, long value)
    {
        var writer = new ByteWriter();
        writer.VLong(value);
        Assert.Equal(hex, Convert.ToHexString(writer.Written));
        Assert.Equal(value, new ByteReader(Convert.FromHexString(hex)).VLong());
    }

    [Fact]
    public void BytesAreThoseOfTheProtocol()
    {
        var writer = new ByteWriter();
        new ItemIns(1, 2, 3, [4], 5, 6).Write(writer);
        Assert.Equal("0100000000000000" + "0200" + "03000000" + "8104" + "05000000" + "06000000", Convert.ToHexString(writer.Written));
        Assert.Equal("09A0" + "0700000000000000" + "0500000000000000", Convert.ToHexString(new AcceptFriendMatchRequest(5) { Timestamp = 7 }.ToBytes()));
        writer.Clear();
        writer.Text("abc", 2);
        writer.Text("é", 2);
        writer.Text(null, 30);
        Assert.Equal("826162" + "82C3A9" + "80", Convert.ToHexString(writer.Written));
    }

    [Theory]
    [InlineData("{}", "parameter insId not found")]
    [InlineData("""{"insId":"x"}""", "Invalid JSON type for insId")]
    [InlineData("""{"insId":1,"itemType":2,"itemId":3,"itemNum":["x"]}""", "Invalid JSON type")]
    public void JsonErrorsNameTheField(string json, string error) =>
        Assert.Equal(error, Assert.Throws<ProtocolException>(() => ItemIns.FromJValue((JsonObject)JsonNode.Parse(json)!)).Message);

    [Fact]
    public void DamagedBytesEndInAnErrorAndNothingElse()
    {
        var random = new Random(7);
        var samples = all.Where(t => t.IsSubclassOf(typeof(Response))).Select(t => ((Message)Filled(t, random, 0)).ToBytes()).ToArray();
        for (var i = 0; i < 30000; i++)
        {
            var bytes = samples[random.Next(samples.Length)].ToArray();
            if (random.Next(3) == 0) bytes = bytes[..random.Next(bytes.Length)];
            else for (var n = random.Next(1, 6); n > 0; n--) bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
            try { ProtocolDecoder.Instance.DecodeResponse(bytes); }
            catch (ProtocolException) { }
        }
    }

    [Fact]
    public void EveryCommandWithAnAnswerHasAnEmptyOne()
    {
        foreach (var type in all.Where(t => t.IsSubclassOf(typeof(Request)) && t.BaseType!.IsGenericType))
        {
            var answer = ((Request)Activator.CreateInstance(type)!).EmptyAnswer()!;
            Assert.Equal(type.BaseType!.GenericTypeArguments[0], answer.GetType());
            if (answer.GetType().GetProperty("LastPage") is { } page) Assert.Equal(1, Convert.ToInt32(page.GetValue(answer), CultureInfo.InvariantCulture));
        }
    }

    private static object Filled(Type type, Random random, int depth)
    {
        var value = Activator.CreateInstance(type)!;
        foreach (var property in type.GetProperties().Where(p => p.CanWrite && p.DeclaringType == type)) property.SetValue(value, Value(property.PropertyType, property.GetValue(value), random, depth));
        return value;
    }

    private static object Value(Type type, object? now, Random random, int depth)
    {
        if (type == typeof(string)) return "wé"[..random.Next(3)];
        if (type == typeof(bool)) return random.Next(2) == 1;
        if (type.IsEnum) return Enum.GetValues(type).GetValue(random.Next(3))!;
        if (type == typeof(byte[])) { random.NextBytes((byte[])now!); return now!; }
        if (type.IsPrimitive) return Convert.ChangeType(random.Next(100), type, CultureInfo.InvariantCulture);
        if (!type.IsGenericType) return Filled(type, random, depth + 1);
        var list = (IList)Activator.CreateInstance(type)!;
        for (var i = random.Next(3); i > 0; i--) list.Add(Value(type.GenericTypeArguments[0], null, random, depth + 1));
        return list;
    }
}
