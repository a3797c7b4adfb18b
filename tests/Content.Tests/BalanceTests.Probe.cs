/*
 * Measures rather than checks: plays the stages 10_010_101 to 10_010_108 with several kinds of
 * hands and writes shares of wins, health left and seconds to a text file, without asserting
 * anything.
 */
using Vortan.Battle.Opponents;
using Vortan.Tests.Player;

namespace Vortan.Tests;

public sealed partial class BalanceTests
{
    [Fact]
    public void Probe()
    {
        const int rounds = 60;
        using var world = new PlayerWorld(master: content.Master);
        var lines = new List<string>();
        var battles = OnTheWay(rounds, 3, 0).Where(static b => b.Stage is > 10_010_100 and < 10_010_109).ToArray();
        foreach (var hands in new[] { Hands.Mashing, Hands.Lazy, Hands.Thumb, Hands.Learning, Hands.Slow })
            foreach (var gentle in new[] { true, false })
            {
                // The gentle pass replaces the plan and covers only the stages up to 10_010_103.
                // Parallel results come in no fixed order, hence the sorting by stage.
                var shares = battles
                    .Where(b => !gentle || b.Stage < 10_010_104)
                    .AsParallel()
                    .Select(b => (b.Stage, Result: Play(gentle ? b with { Plan = AiData.Gentle } : b, hands)))
                    .GroupBy(static r => r.Stage)
                    .OrderBy(static g => g.Key)
                    .Select(static g => $"{g.Key % 100}: {g.Average(static r => r.Result.Share):P0} left {g.Average(static r => r.Result.Left):P0} {g.Average(static r => r.Result.Seconds):0}s");
                lines.Add($"{hands, -10} {(gentle ? "gentle" : "own")} {string.Join(" | ", shares)}");
            }
        File.WriteAllLines("/tmp/lessons-probe.txt", lines);
    }
}
