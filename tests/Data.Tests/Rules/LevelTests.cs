/*
 * Checks the experience that Levels.OfNewcomer gives a new character, with small tables in which
 * level n starts at (n - 1) * 100.
 */
using Vortan.Data.Master;
using Vortan.Rules;

namespace Vortan.Tests.Rules;

public sealed class LevelTests
{
    private const int Fighter = 7,
        FirstCap = 5;

    /// <summary>With half of the best one's experience, and a first board that ends at level 5, which takes 400.</summary>
    [Theory]
    [InlineData(new long[0], 10)]
    [InlineData(new long[] { 12 }, 10)]
    [InlineData(new long[] { 40, 300 }, 100)]
    [InlineData(new long[] { 40, 90_000 }, 400)]
    public void NewcomersStartBehindTheBest(long[] others, long learnt)
    {
        var master = new OriginalMasterData();
        master.common_setting.data.AddRange([new("default_chara_exp") { value = "10" }, new("newcomer_exp_percent") { value = "50" }]);
        // The levels go on to 9, so that the board's cap and not the end of the table sets the
        // limit.
        for (var level = 1; level <= 9; level++)
            master.exp_master.data.Add(new() { chara_level = level, exp_num = (level - 1) * 100 });
        master.character_property_master.data.Add(new() { character_id = Fighter });
        master.character_spec_master.data.Add(new() { character_id = Fighter, boost_class_up_master_id = Fighter });
        var board = new boost_class_up_master.Table
        {
            character_class_id = 1,
            boost_statuses_id = [0, 1, 1],
            boost_statuses_param = [FirstCap, 0, 0],
        };
        master.boost_class_up_master.data.Add(new() { boost_class_up_master_id = Fighter, table = [board] });
        // Half of 300 is 150, which drops to the 100 where level 2 starts. Half of 12 is less than
        // the default of 10, so the 10 holds. Half of 90,000 is far above the cap, which leaves
        // 400.
        Assert.Equal(learnt, Levels.OfNewcomer(master, Fighter, others));
    }
}
