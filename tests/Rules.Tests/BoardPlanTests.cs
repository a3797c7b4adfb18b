/*
 * Checks in which order BoardPlan opens wanted panels, and the progress it reports. Board turns a
 * short text into table rows and the open panels into a bit mask, in which panel 3 is bit 3. Fixed
 * boards show single rules; random ones check that an order can be carried out step by step and
 * misses nothing.
 */
using Vortan.Rules.Master;

namespace Vortan.Tests.Rules;

public class BoardPlanTests
{
    /// <summary>Panels as "number: needs", joined by | when one is enough and by &amp; when all are.</summary>
    private static BoardPlan Board(string panels, params int[] open) =>
        new(
            [
                .. panels
                    .Split(' ')
                    .Select(static text => text.Split(':'))
                    .Select(static parts =>
                    {
                        // A panel without needs, such as "1:", splits into nothing, so all six
                        // columns become -1. The padding also guarantees six entries for Panel,
                        // which reads them by index.
                        var needs = parts[1]
                            .Split(['|', '&'], StringSplitOptions.RemoveEmptyEntries)
                            .Select(int.Parse)
                            .Concat(Enumerable.Repeat(-1, 6))
                            .ToArray();
                        return Panel(int.Parse(parts[0]), parts[1].Contains('&'), needs);
                    }),
            ],
            open.Aggregate(UInt128.Zero, static (all, panel) => all | UInt128.One << panel)
        );

    private static boost_panel_master.Table Panel(int id, bool needsAll, int[] needs) =>
        new()
        {
            boost_id = id,
            condition_type = needsAll ? 1 : 0,
            boost_unlock_condition1 = needs[0],
            boost_unlock_condition2 = needs[1],
            boost_unlock_condition3 = needs[2],
            boost_unlock_condition4 = needs[3],
            boost_unlock_condition5 = needs[4],
            boost_unlock_condition6 = needs[5],
        };

    /// <summary>
    /// With 1 open and 3, 2 and 4 wanted, 4 is free, 2 stands on 1, and 3 has to wait for 2. A
    /// panel whose need is neither open nor wanted is left out. Open, repeated and unknown panels
    /// are dropped too, so 1, 2, 2, 9 leaves only 2.
    /// </summary>
    [Theory]
    // Free panels first, then those on open ones, then the others.
    [InlineData("1: 2:1 3:2 4:", new[] { 1 }, new[] { 3, 2, 4 }, new[] { 4, 2, 3 })]
    [InlineData("1: 2:1 3:2", new int[0], new[] { 2, 3 }, new int[0])]
    // Two that only hold each other hang in the air; with one open panel below them they stand.
    [InlineData("1: 2:3 3:2", new int[0], new[] { 2, 3 }, new int[0])]
    [InlineData("1: 2:3 3:2|1", new[] { 1 }, new[] { 2, 3 }, new[] { 3, 2 })]
    [InlineData("1: 2: 3:1&2", new[] { 1 }, new[] { 3 }, new int[0])]
    [InlineData("1: 2: 3:1&2", new[] { 1 }, new[] { 3, 2 }, new[] { 2, 3 })]
    [InlineData("1: 2:1", new[] { 1 }, new[] { 1, 2, 2, 9 }, new[] { 2 })]
    public void PanelsOpenInTheirOrder(string panels, int[] open, int[] wanted, int[] order) =>
        Assert.Equal(order, Board(panels, open).Order(wanted));

    /// <summary>A third of the board and two thirds of the awakening make a hundred, not 33 and 66.</summary>
    [Fact]
    public void PartsOfBothProgressesAddUp() => Assert.Equal(100, Board("1: 2: 3: 61: 62: 63:", 1, 61, 62).Progress(isPassed: false));

    [Fact]
    public void OnAnyBoardEachStepOfAnOrderCanBeTakenAndNothingReachableIsLeftOut()
    {
        var random = new Random(7);
        for (var round = 0; round < 1000; round++)
        {
            var count = random.Next(3, 40);
            // Needs are drawn from the whole board, so panels may need themselves or each other in
            // a ring. Order has to cope with both.
            var panels = Enumerable
                .Range(1, count)
                .Select(id =>
                    Panel(
                        id,
                        random.Next(3) == 0,
                        [.. Enumerable.Range(0, 6).Select(_ => random.Next(4) == 0 ? random.Next(1, count + 1) : -1)]
                    )
                )
                .ToArray();
            // Joining two random numbers with & leaves about a quarter of the panels open. The
            // mask keeps bits 1 to count: for 3 panels it is 16 - 2 = 14, binary 1110.
            var open = (UInt128)random.NextInt64() & (UInt128)random.NextInt64() & ((UInt128.One << (count + 1)) - 2);
            int[] wanted = [.. Enumerable.Range(1, count).Where(_ => random.Next(2) == 0)];
            random.Shuffle(wanted);
            var board = new BoardPlan(panels, open);
            // The order is worked out once, on the first board; With returns a new plan, so each
            // step is judged by the panels opened before it.
            foreach (var panel in board.Order(wanted))
            {
                Assert.True(board.CanOpen(panel));
                board = board.With([panel]);
            }
            // A wanted panel that could still be opened now would have been missing from the
            // order.
            Assert.DoesNotContain(wanted, board.CanOpen);
        }
    }
}
