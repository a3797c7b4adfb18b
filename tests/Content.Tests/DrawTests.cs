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

    private static int RarityOf(int fighter) => master.character_property_master.GetData(fighter)!.character_rarity;

    /// <summary>
    /// In his first hour a player draws the gift, a free one, one for a ticket, and ten for prisms; ten more follow in his first days. Each time
    /// some are new, and somebody is left to meet.
    /// </summary>
    [Fact]
    public void TheFirstWeekLeavesWishes()
    {
        const int Players = 2000,
            Rarest = 2;
        int[] packs = [10, 102, 1001, 111, 112];
        var random = new Random(1);
        var (afterAnHour, friends, rarest, newInSecond) = (0, 0, 0, 0);
        var everybody = master.gasha_table_item.Rows(1021).Select(static choice => choice.item_id).ToArray();
        for (var player = 0; player < Players; player++)
        {
            var met = new HashSet<int>();
            foreach (var pack in packs.Select(pack => master.gasha_pack.GetData(pack)!))
            {
                var drawn = new List<gasha_table_item.Data>();
                foreach (var table in master.gasha_table.Rows(static table => table.gasha_pack_id, pack.gasha_pack_id).Reverse())
                    for (var i = 0; i < table.lottery_num; i++)
                        drawn.Add(
                            DrawOdds.Pick(
                                pack,
                                table,
                                master.gasha_table_item.Rows(table.gasha_table_id),
                                drawn,
                                RarityOf,
                                met.Contains,
                                random,
                                isNewcomer: true
                            )!
                        );
                // Nobody comes again while somebody as rare has not come at all.
                foreach (var again in drawn.GroupBy(static choice => choice.item_id).Where(static same => same.Count() > 1))
                    Assert.Superset(
                        everybody.Where(fighter => RarityOf(fighter) == RarityOf(again.Key)).ToHashSet(),
                        drawn.Select(static choice => choice.item_id).ToHashSet()
                    );
                var faces = drawn.Count(choice => !met.Contains(choice.item_id));
                Assert.True(drawn.Count == 1 || faces >= DrawOdds.NewFaces);
                met.UnionWith(drawn.Select(static choice => choice.item_id));
                if (pack.gasha_pack_id == packs[3])
                    (afterAnHour, newInSecond) = (afterAnHour + met.Count, newInSecond + faces);
            }
            friends += met.Count;
            rarest += met.Count(fighter => RarityOf(fighter) == Rarest);
        }
        // The hero is with him from the beginning.
        Assert.InRange((double)afterAnHour / Players, 13, 16);
        Assert.InRange((double)newInSecond / Players, 4, 5);
        Assert.InRange((double)friends / Players, 18, 21);
        Assert.InRange((double)rarest / Players, 1, 3);
    }

    [Theory]
    [InlineData(1, 3, "33.333%")]
    [InlineData(2, 3, "66.667%")]
    [InlineData(2, 5, "40.000%")]
    [InlineData(0, 5, "0.000%")]
    [InlineData(0, 0, "0.000%")]
    public void RatesHaveThreeDecimals(int weight, int all, string text) =>
        Assert.Equal(text, DrawOdds.GetRateText(DrawOdds.GetRate(weight, all)));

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
