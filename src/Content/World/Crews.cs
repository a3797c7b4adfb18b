/*
 * Fills the crew tables of the master data it is handed. AddTo writes the settings, tiers and
 * ranking steps itself, then has Races, Missions and Emblems append their own tables. No helper
 * reads another's rows, so what ties the tables together are numbers that must agree, such as tier
 * group 1 in both tiers and races. Rows are only ever appended, so a second run on the same data
 * would double them.
 */
using System.Globalization;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>Crews: their terms, ranks, emblems, races and what all members work for together.</summary>
internal static class Crews
{
    /// <summary>
    /// None and All are the same number in the tables; two names only tell a reader whether a
    /// column is left out or covers everything.
    /// </summary>
    private const int SeasonNames = 12,
        None = -1,
        All = -1;

    public static void AddTo(OriginalMasterData master)
    {
        // Each value is stored as text, so 10_000 becomes "10000". The default tier, 1, has to be
        // a tier_id that the loop below creates.
        foreach (
            var (name, value) in new[]
            {
                ("need_z_level", Unlocks.CrewLevel),
                ("item_type", 2),
                ("item_id", 0),
                ("item_num", 10_000),
                ("entry_interval", 10),
                ("dissolution_days", 30),
                ("support_max_num", 3),
                ("guild_member_max_num", 30),
                ("master_auto_change_hour", 336),
                ("log_message_max_num", 50),
                ("guild_default_tier_id", 1),
                ("guild_medal_group_id", 2),
            }
        )
            master.guild_common_setting.data.Add(new() { keyname = name, value = $"{value}" });
        // Paired by position: each tier takes the captain at the same index, so both lists must
        // grow together or the loop runs out of range. The names become parts of asset names.
        string[] tiers = ["Raft", "Skiff", "Cutter", "Schooner", "Flagship"],
            captains = ["Pim", "Tovi", "Brill", "Ione", "Wren"];
        // Ids count from 1 but the arrays from 0, hence tier - 1. Average ranks run 0, 10, 20, 30,
        // 40.
        for (var tier = 1; tier <= tiers.Length; tier++)
            master.guild_tier.data.Add(
                new()
                {
                    tier_id = tier,
                    tier_group_id = 1,
                    average_rank = (tier - 1) * 10,
                    tier_text_id = tier,
                    bg_asset_name = $"crew_bg_{tier}",
                    asset_name = $"crew_{tiers[tier - 1]}",
                    chara_asset_name = $"face_{captains[tier - 1]}",
                }
            );
        // First place gets 100 percent, second 90, and so on down to 10 for the tenth.
        for (var place = 1; place <= 10; place++)
            master.guild_ranking.data.Add(new() { rank_id = place, average_rank_percentage = 110 - place * 10 });
        Races(master);
        Missions(master);
        Emblems(master);
    }

    /// <summary>A race for every week of ten years.</summary>
    private static void Races(OriginalMasterData master)
    {
        // Both ends are week numbers from CrewWeek, and the loop includes the last, so the week
        // holding 1 January 2035 has a race too.
        var (first, last) = (Week(2025), Week(2035));
        // The id is the week number itself, not a row count, so moving the range leaves other
        // races' ids alone. Names repeat every twelve weeks: week 24 gets name 1, week 35 name 12,
        // week 36 name 1 again.
        for (var week = first; week <= last; week++)
            master.guild_season.data.Add(
                new()
                {
                    id = week,
                    season_name_id = week % SeasonNames + 1,
                    win_reward_point = 500,
                    tier_group_id = 1,
                    begin_date = Date(CrewWeek.Begin(week)),
                    end_date = Date(CrewWeek.End(week)),
                }
            );

        static int Week(int year) => CrewWeek.Of(new DateTimeOffset(year, 1, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds());
        // Tables hold Japan time, so 15:00 UTC is written as 00:00:00 of the next day. The
        // invariant culture keeps the slashes, colons and calendar the same on every machine.
        static string Date(long time) =>
            DateTimeOffset
                .FromUnixTimeMilliseconds(time)
                .ToOffset(TimeSpan.FromHours(9))
                .ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);
    }

    /// <param name="Kind">Of points; 0 counts all of them.</param>
    private sealed record Goal(short Kind, int Points, short Jump, int JumpTo = 0)
    {
        /// <summary>
        /// Goes to param2 of the mission; left out, both its type and value are written as -1.
        /// </summary>
        public (int Type, int Value) About { get; init; } = (None, None);
        public (int Type, int Value) Name { get; init; } = (None, None);
    }

    /// <summary>What all have made together in a week.</summary>
    private static void Missions(OriginalMasterData master)
    {
        // The first five are jump types, the last two are kinds of points. Deliveries and OfEvent
        // are both 4 but land in different columns.
        const short Story = 20,
            Deliveries = 4,
            Draws = 12,
            WhereItDrops = 22,
            Episodes = 28,
            OfEvent = 4,
            OfThing = 5;
        // EventStory is a value, the other two are types. Inside this method ItemCategory means
        // this constant, so the enum is reached through the alias Category.
        const int EventStory = 2,
            ItemCategory = 2,
            ItemId = 3;
        // Position matters: it gives the mission id, and for kinds below OfEvent the reward as
        // well. Inserting a goal in the middle renumbers all that follow.
        Goal[] goals =
        [
            new(0, 500, Story),
            new(1, 500, Story),
            new(2, 500, Story),
            new(3, 500, Draws),
            new(0, 2500, Story),
            new(1, 1500, Story),
            new(2, 1500, Story),
            new(3, 1500, Deliveries),
            new(0, 5000, Story),
            new(0, 8000, Story),
            new(OfEvent, 60, Episodes, Stories.EventStage(Stories.Regatta, 1))
            {
                About = (None, EventStory),
                Name = (None, 3000 + Stories.Regatta),
            },
            new(OfThing, 150, WhereItDrops) { About = (ItemCategory, (int)Category.PIECE), Name = (ItemId, 1) },
        ];
        // Rewards climb from 20 points for the first goal to 110 for the tenth; the last two get
        // 20 + 4 * 10 = 60.
        foreach (var (index, goal) in goals.Index())
            master.guild_mission.data.Add(
                new()
                {
                    mission_id = index + 1,
                    mission_set_id = 1,
                    banner_id = None,
                    mission_detail_id = None,
                    // The last two are for all crews, and as hard as the fifth.
                    reward_guild_point = 20 + (goal.Kind < OfEvent ? index : 4) * 10,
                    mission_condition_id = goal.Kind,
                    mission_condition_text_id = CrewConditions + goal.Kind,
                    param1_value = goal.Points,
                    param2_type = goal.About.Type,
                    param2_value = goal.About.Value,
                    param3_type = goal.Name.Type,
                    param3_value = goal.Name.Value,
                    param4_type = None,
                    param4_value = None,
                    param5_type = None,
                    param5_value = None,
                    param6_type = None,
                    param6_value = None,
                    jump_type = goal.Jump,
                    jump_param = goal.JumpTo,
                }
            );
    }

    /// <summary>The first of the texts that say what a mission asks for.</summary>
    private const int CrewConditions = 9100;

    /// <summary>All fighters, and most things they can hold.</summary>
    private static void Emblems(OriginalMasterData master)
    {
        (Category? Kind, int Id)[][] groups =
        [
            [(null, All)],
            [(Category.EQUIPMENT, All)],
            [(Category.SOUL, All), (Category.TRAINING, All)],
            [
                (Category.WISHORB, All),
                (Category.ENERGY_TICKET, All),
                (Category.EXCHANGE, All),
                (Category.PIECE, All),
                (Category.QUIB, 0),
                (Category.STONE, 0),
                (Category.SKIP_TICKET, Items.Shortcut),
                (Category.GASHA_TICKET, All),
                (Category.MULTI_SHARD, All),
                .. Enumerable.Range(1, Items.Outfits).Select(static outfit => ((Category?)Category.AVATAR_COSTUME, outfit)),
                .. Enumerable.Range(1, Items.Trinkets).Select(static trinket => ((Category?)Category.AVATAR_ACCESSORY, trinket)),
            ],
        ];
        foreach (var (group, kinds) in groups.Index())
        {
            master.guild_icon_category.data.Add(
                new()
                {
                    icon_group_id = group + 1,
                    icon_category_name_id = (short)(group + 1),
                    icon_category_sort_id = (short)(group + 1),
                }
            );
            // Each group starts at its own ten: 1, 11, 21, 31. The last one holds nine fixed
            // entries before the outfits, so the first outfit is 40 and the rest run past the ten.
            // A group added after it would start at 41 and could repeat those ids.
            foreach (var (index, (kind, id)) in kinds.Index())
                master.guild_icon.data.Add(
                    new()
                    {
                        icon_id = (short)(group * 10 + index + 1),
                        icon_group_id = group + 1,
                        icon_category_id = (short)(kind == null ? None : (int)kind),
                        icon_target_id = id,
                        icon_sort_id = (short)index,
                    }
                );
        }
        // A member drew ribbons of one of the best fighters, or a new one.
        foreach (var kind in new[] { 3, 4 })
            master.guild_log_category.data.Add(
                new()
                {
                    log_category_id = kind,
                    log_category_name_id = kind,
                    message_id = kind,
                }
            );
    }
}
