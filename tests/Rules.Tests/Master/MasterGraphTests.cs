/*
 * Checks that master tables survive being written as a binary object graph and read back, and that
 * damaged graphs are refused. Filler fills the tables, MasterGraphWriter writes a group, and the
 * group's Read and Replace bring it into a second set, where Lister compares both. The platform's
 * NrbfDecoder reads the same bytes, so a mistake shared by writer and reader can't hide. The last
 * test covers look-ups by key.
 */
using System.Formats.Nrbf;
using Vortan.Rules.Master;

namespace Vortan.Tests.Master;

public class MasterGraphTests
{
    [Fact]
    public void EveryTableIsReadAsItWasWritten()
    {
        var (written, read) = (new OriginalMasterData(), new OriginalMasterData());
        // Zip stops at the shorter list and a forgotten table would simply not be compared, so the
        // counts are fixed here and must change with the tables.
        Assert.Equal(20, written.saveTargetList.Length);
        Assert.Equal(190, written.saveTargetList.Sum(g => g.Tables.All.Count));
        foreach (var (from, to) in written.saveTargetList.Zip(read.saveTargetList))
        {
            foreach (var table in from.Tables.All)
                table.Columns(new Filler(3));
            var graph = MasterGraphWriter.Group(from.Name, from.Tables);
            AssertStandard(graph, from);
            to.Replace(to.Read(graph));
            foreach (var (expected, table) in from.Tables.All.Zip(to.Tables.All))
            {
                Assert.Equal(3, table.Count);
                Assert.Equal(Lister.Of(expected), Lister.Of(table));
            }
        }
    }

    /// <summary>The platform's own decoder is the judge of the format.</summary>
    private static void AssertStandard(byte[] graph, MasterGroupBase group)
    {
        var root = NrbfDecoder.DecodeClassRecord(new MemoryStream(graph));
        Assert.Equal(group.Name, root.TypeName.FullName);
        foreach (var table in group.Tables.All)
        {
            // The path follows field names: group, table, then the list of rows, whose _size and
            // _items are the private fields of the platform's List.
            var rows = root.GetClassRecord("data_")!.GetClassRecord(table.Name + "_")!.GetClassRecord("data_")!;
            Assert.Equal(table.Count, rows.GetInt32("_size"));
            var items = (SZArrayRecord<SerializationRecord>)rows.GetArrayRecord("_items")!;
            // A null among the items would fail here, so the array may have no spare places behind
            // the rows.
            Assert.All(items.GetArray(), row => Assert.Equal(table.Name + "+Data", row!.TypeName.FullName));
        }
    }

    [Fact]
    public void DamagedAndForeignGraphsAreRefusedWhole()
    {
        var group = new HelpGroup();
        foreach (var table in group.Tables.All)
            table.Columns(new Filler(2));
        var good = MasterGraphWriter.Group(group.Name, group.Tables);
        Assert.Throws<InvalidDataException>(() => new SettingGroup().Read(good));
        // Length 0 is included, so an empty graph must be refused as well.
        for (var length = 0; length < good.Length; length += 7)
            Assert.Throws<InvalidDataException>(() => new HelpGroup().Read(good[..length]));

        var random = new Random(1);
        for (var i = 0; i < 2000; i++)
        {
            var bad = good.ToArray();
            for (var n = 0; n < 3; n++)
                bad[random.Next(bad.Length)] = (byte)random.Next(256);
            // Three random bytes may hit values that don't matter or stay the same, so a
            // successful read is allowed too.
            try
            {
                new HelpGroup().Read(bad);
            }
            catch (InvalidDataException) { } // anything else would end the loader
        }
    }

    [Fact]
    public void LookUpsFindTheFirstRowAndAllRows()
    {
        var misses = 0;
        void Count(Vortan.Engine.LogLevel _, string text)
        {
            // The log is shared by the whole program, so only messages with this table's prefix
            // are counted.
            if (text.StartsWith("shard_master_存在しない要素:"))
                misses++;
        }
        Vortan.Engine.Log.Written += Count;
        var table = new shard_master();
        table.Setting("""{"data_":[{"rarity_":5,"shard_num_":1},{"rarity_":5,"shard_num_":2},{"rarity_":6,"shard_num_":2}]}""");
        Assert.Same(table.data[0], table.GetData(5));
        Assert.Equal(2, table.Rows(5).Count);
        // A key of -1 means no row and is not logged, while each search for the unknown 7 is,
        // which makes two.
        Assert.Null(table.GetData(-1));
        Assert.Equal(0, misses);
        Assert.Null(table.GetData(7));
        Assert.Null(table.GetData(7));
        Vortan.Engine.Log.Written -= Count;
        Assert.Equal(2, misses);
        // The row is added after searches for 7 have failed, so neither an index nor a remembered
        // miss may outlive a change of the list.
        table.data.Add(new shard_master.Data(7));
        Assert.NotNull(table.GetData(7));
    }
}
