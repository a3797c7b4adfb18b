/*
 * Checks draw odds against the game's own tables and fixed cases. Each table is sampled with a
 * generator seeded by its id, so a run repeats, and the shares are held against the rates computed
 * from the same weights. The theories then pin the rate text and the number of draws a button may
 * offer.
 */
using Vortan.Content;
using Vortan.Rules.Draws;
using Vortan.Rules.Master;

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
                // GetRate answers in percent, so it is divided by 100 to match the share. The band
                // is five times the root of rate / Draws: 0.01 allows about 0.0016 either way, and
                // a rate of zero allows no draw.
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

    /// <summary>
    /// With 2500 held at 300 each, 8 draws can be paid. Detail 3 caps that at 1, a limit of 3 with
    /// 1 drawn leaves 2, a limit of 0 caps nothing, and a step yields 0.
    /// </summary>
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
}
