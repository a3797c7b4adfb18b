/*
 * Fills every master table with generated rows, writes them as packed files to a temporary folder
 * and times reading them back into a second, empty set. The load steps share that one loaded set,
 * so the board timing relies on the first load having run before it. The JSON step and the look-up
 * work on the generated set instead. The folder is deleted at the end, also when a step throws.
 */
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Rules.Master;

namespace Vortan.Bench;

/// <summary>Reads a full set of master tables from its files, beside the same rows as JSON text.</summary>
public static class MasterBench
{
    /// <summary>
    /// The files are built and read with this one key.
    /// </summary>
    private const string Key = "a key for tests.";

    public static void Run(bool quick)
    {
        var master = FullSize();
        var folder = Directory.CreateTempSubdirectory("master-bench");
        try
        {
            foreach (var (name, bytes) in MasterPack.Build(master, 1, Key))
                File.WriteAllBytes(Path.Combine(folder.FullName, name), bytes);
            var files = new MasterFiles(folder.FullName, Key);
            Console.WriteLine($"master.size {folder.EnumerateFiles().Sum(f => f.Length) / 1e6:0.0} MB");
            var loaded = new OriginalMasterData();
            Console.WriteLine($"master.load.first {Measure.Milliseconds(() => Load(loaded, files)):0} ms");
            // The boards of all fighters are read later, by the first screen that needs them.
            Console.WriteLine(
                $"master.load.boards {Measure.Milliseconds(() => Parallel.ForEach(loaded.boost_param_master.data, row => _ = row.table.Count)):0} ms"
            );
            // The least of five reloads into the set that is already filled, so a single disturbed
            // run doesn't spoil the figure.
            if (!quick)
                Console.WriteLine(
                    $"master.load.again {Enumerable.Range(0, 5).Min(_ => Measure.Milliseconds(() => Load(loaded, files))):0} ms"
                );

            // The texts are made before the clock starts, so only parsing is timed. The boards'
            // table is left out, so its nested entries are not part of the JSON figure.
            var texts = master
                .saveTargetList.SelectMany(g => g.Tables.All)
                .Where(t => t is not boost_param_master)
                .Select(t => (t.GetType(), StoredFields.ToJson(t)))
                .ToArray();
            Console.WriteLine(
                $"master.load.as-json {Measure.Milliseconds(() => Parallel.ForEach(texts, t => StoredFields.FromJson(t.Item2, t.Item1))):0} ms"
            );

            var table = master.exp_master;
            // One look-up goes ahead untimed, so that anything the first call has to set up stays
            // out of the average.
            table.GetData(1);
            var rounds = quick ? 100_000 : 10_000_000;
            // The keys run from 1 to 29,997, the row count FullSize gives this table, and then
            // start over. Milliseconds times 1e6 are nanoseconds: 30 ms for 10,000,000 rounds
            // prints 3 ns, the loop itself included.
            Console.WriteLine(
                $"master.look-up {Measure.Milliseconds(() => { for (var i = 0; i < rounds; i++) table.GetData(i % 29_997 + 1); }) * 1e6 / rounds:0} ns"
            );
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// The groups are read on several threads at once, and each call reads and replaces just its
    /// own group.
    /// </summary>
    private static void Load(OriginalMasterData master, MasterFiles files) =>
        Parallel.ForEach(master.saveTargetList, group => group.Replace(files.ReadGroup(group)!));

    private static OriginalMasterData FullSize()
    {
        var master = new OriginalMasterData();
        // The boards' table gets 100 rows whose nested lists hold 600 entries each; nested lists
        // elsewhere get 10.
        foreach (var table in master.saveTargetList.SelectMany(g => g.Tables.All))
            table.Columns(
                new Filler(
                    table switch
                    {
                        exp_master => 29_997,
                        boost_param_master => 100,
                        _ => 300,
                    },
                    table is boost_param_master ? 600 : 10
                )
            );
        return master;
    }

    /// <summary>
    /// Goes through the same Columns calls as a reader would, but makes up each value from a
    /// running number.
    /// </summary>
    private sealed class Filler(int rows, int entries) : IColumns
    {
        private int next;

        public void Column(string name, ref int value) => value = ++next;

        /// <summary>
        /// The remainder keeps the value between 0 and 999, so the cast can't overflow; the 1000th
        /// number gives 0.
        /// </summary>
        public void Column(string name, ref short value) => value = (short)(++next % 1000);

        public void Column(string name, ref string value) => value = $"{name}_{++next}";

        public void Rows<TRow>(string name, ref List<TRow> list)
            where TRow : MasterRow, new()
        {
            // One inner filler serves all rows of this list, so numbers run on from row to row.
            // Lists inside those rows get `entries` rows, and lists one level deeper get none, as
            // the inner filler's own entry count is 0.
            var inner = new Filler(entries, 0);
            for (var i = 0; i < rows; i++)
            {
                var row = new TRow();
                row.Columns(inner);
                list.Add(row);
            }
        }
    }
}
