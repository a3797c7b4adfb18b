using Vortan.Content;
using Vortan.Data.Master;
using Vortan.Rules;
using Vortan.Rules.Draws;
using Xunit;

namespace Vortan.Tests;

public class DrawTests
{
    private static readonly OriginalMasterData master = new ContentPack().Master;

    /// <summary>What players read is what comes: the same weights, seen from both sides.</summary>
    [Fact]
    public void EveryTableKeepsItsRates()
    {
        const int Draws = 100_000;
        foreach (var table in master.gasha_table.data)
        {
            var (choices, random, drawn) = (
                master.gasha_table_item.Rows(table.gasha_table_id),
                new Random(table.gasha_table_id),
                new Dictionary<gasha_table_item.Data, int>()
            );
            for (var i = 0; i < Draws; i++)
            {
                var choice = DrawOdds.Pick(choices, random)!;
                drawn[choice] = drawn.GetValueOrDefault(choice) + 1;
            }
            foreach (var choice in choices)
            {
                var rate = DrawOdds.GetRate(choice.weight, DrawOdds.Sum(choices)) / 100;
                Assert.InRange(
                    drawn.GetValueOrDefault(choice) / (double)Draws,
                    rate - 5 * Math.Sqrt(rate / Draws),
                    rate + 5 * Math.Sqrt(rate / Draws)
                );
            }
        }
    }

    [Theory]
    [InlineData(1, 3, "33.333%")]
    [InlineData(2, 3, "66.667%")]
    [InlineData(2, 5, "40.000%")]
    [InlineData(0, 5, "0.000%")]
    [InlineData(0, 0, "0.000%")]
    public void RatesHaveThreeDecimals(int weight, int all, string text) =>
        Assert.Equal(text, DrawOdds.GetRateText(DrawOdds.GetRate(weight, all)));

    [Theory]
    [InlineData(-1, 0, 0, false, 8)]
    [InlineData(3, 0, 0, false, 1)]
    [InlineData(7, 0, 0, false, 8)]
    [InlineData(-1, 3, 1, false, 2)]
    [InlineData(-1, 3, 3, false, 0)]
    [InlineData(-1, 0, 0, true, 0)]
    public void AButtonCountsDrawsThatCanBePaid(int detail, short limit, int drawn, bool isStep, int count) =>
        Assert.Equal(
            count,
            DrawTerms.CountAffordable(
                new()
                {
                    gasha_pack_detail_id = detail,
                    draw_limit = limit,
                    consume_item_num = 300,
                },
                isStep,
                held: 2500,
                drawn
            )
        );

    [Fact]
    public void FeaturedDrawsTakeTurns()
    {
        var featured = master.gasha_series.data.Where(series => series.gasha_type_id == 1).ToArray();
        var seen = new HashSet<gasha_series.Data>();
        for (var (week, day) = (0, GameDay.BeginOf(20_600)); week < featured.Length; week++, day += 7 * 86_400_000L)
        {
            var open = featured.Where(series => DrawTerms.PeriodOf(master, series, day).Contains(day)).ToArray();
            Assert.Equal((featured.Length + 1) / 2, open.Length);
            seen.UnionWith(open);
            // Nobody finds an empty page because he has just begun.
            Assert.Contains(open, series => master.gasha_open_trigger.Rows(series.gasha_series_id).Count == 0);
            // Whoever reads an end date can rely on it.
            foreach (var series in open)
                Assert.False(
                    DrawTerms
                        .PeriodOf(master, series, DrawTerms.PeriodOf(master, series, day).End)
                        .Contains(DrawTerms.PeriodOf(master, series, day).End)
                );
        }
        Assert.Equal(featured.Length, seen.Count);
    }
}
