/*
 * Writes the same log twice to a temporary folder, checks the second entry, then writes once more
 * with the folder gone.
 */
using Vortan.Battle;

namespace Vortan.Tests;

public sealed class NetworkBattleLogTests
{
    [Fact]
    public void EachFightIsAppendedAndAFailingDiskDisturbsNothing()
    {
        var folder = Directory.CreateTempSubdirectory("log");
        var log = new NetworkBattleLog { opponentUid = 7 };
        log.AddLatency(0);
        log.AddLatency(2);
        log.Serialize(folder.FullName);
        log.Serialize(folder.FullName);
        var lines = File.ReadAllLines(Path.Combine(folder.FullName, "NetworkBattleLog.txt"));
        Assert.Equal(8, lines.Length);
        // Each entry has four lines, so the second starts at index 4.
        Assert.Contains("Opponent = 7, TimeSpan = 00:00:", lines[4]);
        Assert.Equal(["Latency Ave = 1, Max = 2, Count = 1", "Phase 0: 0", "Phase 1: 2"], lines[5..]);
        folder.Delete(recursive: true);
        // Passes by not throwing.
        log.Serialize(folder.FullName);
    }
}
