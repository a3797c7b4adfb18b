/*
 * Checks how many ribbons a fighter can use before the next one is refused. The tables give rank r
 * at 100 times r shards, and each ribbon adds 30.
 */
using Vortan.Rules.Master;

namespace Vortan.Tests.Rules;

public sealed class RibbonTests
{
    private const int Fighter = 7,
        Anybody = -1;

    /// <summary>The servers take ribbons one by one. The last one that is offered is the last one that they take.</summary>
    [Theory]
    [InlineData(-1, 0, 17)]
    [InlineData(-1, 490, 1)]
    [InlineData(-1, 500, 0)]
    [InlineData(3, 150, 9)]
    [InlineData(3, 399, 1)]
    [InlineData(3, 400, 0)]
    public void AsManyAreOfferedAsAreTaken(int mostStars, int held, int most)
    {
        var master = new OriginalMasterData();
        master.character_property_master.data.Add(new(Fighter));
        for (short rank = 0; rank <= 5; rank++)
            master.shard_master.data.Add(new() { chara_rank = rank, shard_num = rank * 100 });
        var ribbon = new item_multi_shard.Data
        {
            power_count = 30,
            need_star_count = -1,
            limit_star_count = mostStars,
            target_element_id_1 = Anybody,
            target_element_id_2 = Anybody,
            target_element_id_3 = Anybody,
            target_element_id_4 = Anybody,
            target_element_id_5 = Anybody,
        };

        var taken = 0;
        // The rank is worked out again before each ribbon. From 0 shards the seventeenth is still
        // allowed at 480 and leads to 510, past rank 5. With a limit of 3 stars, rank 3 still
        // qualifies, so 150 shards take nine ribbons, the last at 390.
        for (var shards = held; MultiZPowerFunction.IsTargetCharacter(master, ribbon, Fighter, Ranks.RankOf(master, 0, shards)); taken++)
            shards += ribbon.power_count;

        Assert.Equal(most, taken);
    }
}
