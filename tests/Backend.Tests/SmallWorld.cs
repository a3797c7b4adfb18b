/*
 * Builds a small set of master tables in memory, from which tests can run the game's rules without
 * real data. Build makes a new OriginalMasterData, fills it table by table, calls AddTandem for
 * the co-op stages and returns it all as WorldContent. The rows find each other by number, so the
 * constants serve both as keys here and as names for the tests. The private factories at the end
 * fill the many columns that would otherwise repeat, mostly with -1 for "none". AddEndlessWork and
 * AddTailwind add rows to a master afterwards; the first needs the boost tables that Build has
 * made.
 */
using Vortan.Backend;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>The fewest rows with which every rule has something to do.</summary>
internal static class SmallWorld
{
    /// <summary>
    /// Ids, with one exception: EndlessPanels is the first panel number that AddEndlessWork adds.
    /// FirstStep, FreeStep and DearStep must stay 21, 22 and 23, because Build subtracts 20 to get
    /// the step numbers 1, 2 and 3. Kite and Parade number events, while Round and Giant number the
    /// stages played in them.
    /// </summary>
    public const int Stage = 10010101,
        NextStage = 10010102,
        TestedStage = 10010103,
        ComingStage = 10010104,
        EndlessStage = 10010105,
        EndlessPanels = 10,
        Pack = 7,
        FirstPack = 8,
        FirstStep = 21,
        FreeStep = 22,
        DearStep = 23,
        LockedPack = 31,
        Jar = 3,
        Spot = 5,
        Job = 4,
        NightBoat = 3,
        Kite = 104,
        Parade = 109,
        Round = 50_000_001,
        Giant = 50_000_002;

    /// <summary>
    /// Each call fills new tables, so a test can change its own master without touching that of
    /// another test.
    /// </summary>
    public static WorldContent Build()
    {
        var master = new OriginalMasterData();
        // Four characters, of which 9000 alone has the event flag. They share friendship table 1
        // and, through their spec rows, the same boost prices and boards, so a price or a board
        // changed below changes for all four.
        foreach (var id in new[] { 9000, 1, 2, 3 })
        {
            master.character_property_master.data.Add(
                new(id)
                {
                    character_release_flag = 1,
                    event_character_flag = (short)(id == 9000 ? 1 : 0),
                    character_attribute_id = id,
                    friendship_table_id = 1,
                }
            );
            master.character_spec_master.data.Add(new(id) { boost_param_master_id = 1, boost_class_up_master_id = 1 });
        }
        // The three rows have the same key 0 and differ in chara_rank: rank 0 has 100 shards, rank
        // 1 has 200 and rank 2 has 300.
        foreach (var rank in new short[] { 0, 1, 2 })
            master.shard_master.data.Add(new(0) { chara_rank = rank, shard_num = 100 * (rank + 1) });
        // A straight line that is easy to check by hand: level 1 has 0, level 2 has 100 and level
        // 50 has 4900.
        foreach (var level in Enumerable.Range(1, 50))
            master.exp_master.data.Add(new(level) { chara_level = level, exp_num = (level - 1) * 100 });
        // Both boards point to panel table 1, so panels added to that table later appear on both
        // of them.
        master.boost_class_up_master.data.Add(new(1) { table = [Board(1, 20), Board(2, 40)] });
        // Panel 0 has 1 as its first unlock condition, and panel 1 has none. Their prices differ,
        // 500 and 100 coins, so a test can tell from the coins spent which one was paid for.
        master.boost_panel_master.data.Add(new(1) { table = [Panel(0, 1), Panel(1, -1)] });
        master.boost_param_master.data.Add(new(1) { table = [Price(0, 500), Price(1, 100)] });

        // Settings are kept as text. This limit is larger than an int can hold, so whoever reads
        // it must parse it as a long.
        master.common_setting.data.Add(new("quib_limit") { value = "99999999999" });
        master.common_setting.data.Add(new("purchasable_stone_limit") { value = "9999999" });
        master.item_soul.data.Add(new(Jar) { num_limit = 999 });
        // The three slots have three different unlock values, 1, 0 and -1, so each case occurs on
        // one item. Slot 3 names no ability table, and the way to open slot 2 is priced by row 1
        // of equipment_unlock.
        master.item_equipment.data.Add(
            new(1)
            {
                exchange_quib = 150,
                slot1_unlock = 1,
                slot1_ability_table_id = 1,
                slot2_unlock = 0,
                slot2_ability_table_id = 1,
                slot3_unlock = -1,
                unlock_cost_id = 1,
                release_flag = 1,
                cond_element_id_a = [-1, -1, -1],
                cond_element_id_b = [-1, -1, -1],
                cond_element_id_c = [-1, -1, -1],
            }
        );
        master.equipment_unlock.data.Add(
            new(1)
            {
                equipment_slot2_cost_quib = 200,
                equipment_slot2_cost_soul1_id = Jar,
                equipment_slot2_cost_soul1_num = 5,
                equipment_slot2_cost_soul2_id = -1,
            }
        );
        // With a single entry, the ability drawn is certain to be 77, and just its strength is
        // left to the range from 5 to 9.
        master.equipment_ability_table.data.Add(
            new(1)
            {
                table =
                [
                    new(1)
                    {
                        equipment_ability_id = 77,
                        equipment_effect1_param_min = 5,
                        equipment_effect1_param_max = 9,
                    },
                ],
            }
        );

        // A stage needs two rows with the same stage number: an Episode, which places it in the
        // story, and a Battle, which holds its rules. NextStage has Stage as its unlock parameter,
        // so the two form a chain.
        master.story_main.data.Add(Episode(1, Stage));
        master.story_main.data.Add(Episode(2, NextStage));
        master.story_master.data.Add(Battle(Stage, -1));
        master.story_master.data.Add(Battle(NextStage, Stage));
        // Needs a task of another stage, and its day.
        master.story_main.data.Add(Episode(3, TestedStage));
        master.story_master.data.Add(Battle(TestedStage, Stage, mustClear: NextStage));
        // The one episode here with a begin date. Its battle names no earlier stage, so the date
        // is what holds it back.
        master.story_main.data.Add(Episode(4, ComingStage, begin: "2026/08/02 00:00:00"));
        master.story_master.data.Add(Battle(ComingStage, -1));
        // Battle gives every stage enemy party 1 and drop tables 1, so the party, the enemy and
        // the drops below hold for all stages, those of AddTandem included. Changing a number here
        // changes what each of them pays.
        master.story_party.data.Add(new(1) { story_party_story_character1_id = 1 });
        master.story_character_master.data.Add(
            new(1)
            {
                exp = 250,
                quib = 40,
                friendship_point = 25,
            }
        );
        master.story_first_drop.data.Add(
            new(1) { story_first_drop_item1_item_category = (short)ItemCategory.Type.STONE, story_first_drop_item1_item_num = 5 }
        );
        master.story_item_drop.data.Add(
            new(1) { story_drop_item1_item_category = (short)ItemCategory.Type.SOUL, story_drop_item1_id = Jar }
        );

        AddTandem(master);
        master.gasha_series.data.Add(new(1));
        // The plain pack: 20 stones a draw, outside of any step-up order and without extra
        // rewards.
        master.gasha_pack.data.Add(
            new(Pack)
            {
                gasha_series_id = 1,
                step_number = -1,
                consume_item_type = (short)ItemCategory.Type.STONE,
                consume_item_num = 20,
                reward_pack_id = -1,
            }
        );
        // Two draws from a table with a single item: both must give 100 shards of character 2,
        // together 200, whatever the random numbers are.
        master.gasha_table.data.Add(new(1) { gasha_pack_id = Pack, lottery_num = 2 });
        master.gasha_table_item.data.Add(
            new(1)
            {
                weight = 10,
                item_type = (short)ItemCategory.Type.SHARD,
                item_id = 2,
                item_num = 100,
            }
        );
        master.gasha_pack.data.Add(
            new(FirstPack)
            {
                gasha_series_id = 1,
                step_number = -1,
                draw_limit = 1,
                reward_pack_id = -1,
            }
        );
        // Two fighters, and one of them is promised.
        foreach (var (table, fighter, weight) in new[] { (2, 2, 1_000_000), (2, 3, 1), (3, 2, 1) })
        {
            // Table 2 occurs twice in the list, since it holds two fighters. Without this check
            // its row would be added twice. In that table fighter 2 outweighs fighter 3 by a
            // million to one, and table 3 holds fighter 2 alone, so the promise is kept there.
            if (master.gasha_table.GetData(table) == null)
                master.gasha_table.data.Add(new(table) { gasha_pack_id = FirstPack, lottery_num = 1 });
            master.gasha_table_item.data.Add(
                new(table)
                {
                    weight = weight,
                    item_type = (short)ItemCategory.Type.SHARD,
                    item_id = fighter,
                    item_num = 100,
                }
            );
        }

        // Three steps and back to the first; the last is too expensive for all.
        master.gasha_series.data.Add(new(2) { stepup_gasha_flag = 1, return_to_head_flag = 1 });
        // The step's number serves as pack id, table id and reward pack id at once, which keeps
        // these rows clear of tables 1 to 3 above. The price of 0 gives a step that costs nothing.
        foreach (var (step, price) in new[] { (FirstStep, 20), (FreeStep, 0), (DearStep, 1_000_000) })
        {
            master.gasha_pack.data.Add(
                new(step)
                {
                    gasha_series_id = 2,
                    step_number = (short)(step - 20),
                    consume_item_type = (short)ItemCategory.Type.STONE,
                    consume_item_num = price,
                    reward_pack_id = step,
                }
            );
            master.gasha_table.data.Add(new(step) { gasha_pack_id = step, lottery_num = 1 });
            master.gasha_table_item.data.Add(
                new(step)
                {
                    weight = 1,
                    item_type = (short)ItemCategory.Type.SHARD,
                    item_id = 3,
                    item_num = 10,
                }
            );
        }
        // The key is made from group and count, which gives 101, 102 and 250, so no two rows
        // collide. Group 1 has two rows and group 2 has one, and all of them belong to the first
        // step.
        foreach (var (group, count) in new[] { (1, 1), (1, 2), (2, 50) })
            master.gasha_reward.data.Add(
                new(group * 100 + count)
                {
                    reward_pack_id = FirstStep,
                    reward_group_id = (short)group,
                    item_type = (short)ItemCategory.Type.SOUL,
                    item_id = Jar,
                    item_num = count,
                }
            );
        // The trigger has the same number as its series, 3, and takes Stage as its parameter. A
        // test can therefore find the series locked, and then meet the condition by way of that
        // stage.
        master.gasha_series.data.Add(new(3));
        master.gasha_open_trigger.data.Add(
            new(3)
            {
                condition_id = 2,
                condition_param1 = Stage,
                lock_show_flag = 1,
            }
        );
        master.gasha_pack.data.Add(
            new(LockedPack)
            {
                gasha_series_id = 3,
                step_number = -1,
                reward_pack_id = -1,
            }
        );

        master.training_master.data.Add(Lesson(Spot));
        master.dispatch_line.data.Add(new(1) { dl_unlock_item_category = -1 });
        master.dispatch_master.data.Add(
            new(Job)
            {
                dispatch_rank = 1,
                dispatch_drop_table_id = 1,
                release_flag = 1,
            }
        );
        foreach (var (name, value) in new[] { ("entry_interval", "10"), ("master_auto_change_hour", "336"), ("dissolution_days", "30") })
            master.guild_common_setting.data.Add(new() { keyname = name, value = value });
        // Found through dispatch_rank = 1 of the job above. The job also names drop table 1, which
        // holds souls of the Jar kind.
        master.dispatch_rank.data.Add(
            new(1)
            {
                dispatch_capacity = 3,
                term_of_contract = 60,
                cost_quib = 100,
            }
        );
        master.dispatch_drop_table.data.Add(new(1) { drop1_item_category = (short)ItemCategory.Type.SOUL, drop1_item_id = Jar });

        master.mission_set_master.data.Add(new(1) { mission_type = 3, release_flag = 1 });
        // One claim brings 100 flarion points, exactly what the row in flarion_point_master asks
        // for. A single cleared stage is therefore enough to reach the 777 coins there; with a
        // lower value here a test would need more missions.
        master.mission_master.data.Add(
            new(1)
            {
                mission_set_id = 1,
                mission_condition_id = (int)MissionCondition.StageCleared,
                param1_value = 1,
                reward_item1_category_id = (short)ItemCategory.Type.STONE,
                reward_item1_count = 3,
                reward_flarion_point = 100,
                reward_mission_point = 10,
            }
        );
        master.flarion_point_master.data.Add(
            new(0)
            {
                need_flarion_point = 100,
                flarion_point_reward_item_category = (short)ItemCategory.Type.QUIB,
                flarion_point_reward_item_num = 777,
            }
        );
        // Keys 11 and 12 are landings 1 and 2 of level 1. Both have the same enemies, challenges
        // and points, so they differ in their place alone.
        foreach (var landing in new[] { 1, 2 })
            master.total_battle_layer.data.Add(
                new(10 + landing)
                {
                    total_battle_level_id = 1,
                    total_battle_layer_id = landing,
                    enemy_total_battle_party_id = 1,
                    challenge_master_id = 1,
                    total_battle_point = 100,
                    total_battle_item_drop_table_lose_id = 1,
                }
            );
        master.story_event.data.Add(
            new(NightBoat)
            {
                story_event_group_id = NightBoat,
                story_event_mode_id = (short)EventStoryModeType.TotalBattle,
                event_display_begin_date = "2026/08/01 20:00:00",
                event_display_end_date = "2036/07/20 00:00:00",
            }
        );
        foreach (var stair in new[] { 1, 2 })
            master.total_battle_level.data.Add(
                new(stair)
                {
                    total_battle_id = NightBoat,
                    total_battle_level_id = stair,
                    total_battle_level = stair,
                    total_battle_point_rate = 100,
                    total_battle_reward_id = 1,
                }
            );
        master.total_battle_party.data.Add(
            new(1)
            {
                total_battle_party_character1_id = 1,
                total_battle_party_character2_id = 2,
                total_battle_party_character3_id = -1,
                total_battle_party_character4_id = -1,
                total_battle_party_character5_id = -1,
                total_battle_party_character6_id = -1,
            }
        );
        // The two challenges and the bonus for completing them make 50 + 30 + 20 = 100, as much as
        // a landing's own total_battle_point. The point reward below lies at 200. Change these
        // numbers together, or sums expected by tests may shift.
        master.total_battle_challenge.data.Add(
            new(1)
            {
                challenge1_id = 0,
                challenge1_point = 50,
                challenge2_id = 1,
                challenge2_point = 30,
                challenge3_id = -1,
                challenge4_id = -1,
                challenge5_id = -1,
                challenge6_id = -1,
                challenge7_id = -1,
                challenge_complete_point = 20,
            }
        );
        master.total_battle_point_reward.data.Add(
            new(1)
            {
                total_battle_level_id = 1,
                total_battle_point = 200,
                total_battle_reward_id = 1,
            }
        );
        // Shared by the levels and by the point reward, which both name reward 1, so either of
        // them pays 9 stones.
        master.total_battle_reward.data.Add(new(1) { table = [new(1) { item_type = (int)ItemCategory.Type.STONE, item_num = 9 }] });
        // Math.Max keeps rank 0 from getting -100. Ranks 0 and 1 have the threshold 0, rank 2 has
        // 100 and rank 20 has 1900, the same number for going up and down.
        for (var rank = 0; rank <= 20; rank++)
            master.rating_battle_rank.data.Add(
                new(rank) { rank_up_point = Math.Max(0, rank - 1) * 100, rank_down_point = Math.Max(0, rank - 1) * 100 }
            );
        // Two seasons of 28 days each. The second begins at the very moment the first ends, so a
        // test that moves its clock over the border finds no gap between them.
        master.rating_battle_season.data.Add(new(1) { begin_date = "2026/07/20 00:00:00", end_date = "2026/08/17 00:00:00" });
        master.rating_battle_season.data.Add(new(2) { begin_date = "2026/08/17 00:00:00", end_date = "2026/09/14 00:00:00" });
        master.tournament_set_master.data.Add(new(1));
        master.item_tournament_ticket.data.Add(new(1) { num_limit = 99 });
        master.vip_master.data.Add(new(1) { vip_duration_time = 2, max_count = 2 });
        master.message_content.data.Add(new(1));
        master.message_category.data.Add(new(1));
        // Products is a function, so each call makes a new list with new rows, and a change to one
        // product does not last until the next call. The second product is tied to row 1 of
        // vip_master through ProductVipId.
        return new WorldContent
        {
            Letters = [new(1, false, "Hello", "やあ"), new(2, true, "Rules", "きまり") { FromDay = 3 }],
            CupLetter = new(1000, false, "Until {0}", "{0}まで") { IsDaily = true, Page = ("/cup", "/cup") },
            Master = master,
            Products = static () =>
                [
                    new()
                    {
                        ShopItemId = 1,
                        SaleId = Vortan.Rules.ProductSale.ForBeginners,
                        PurchasableCount = 1,
                        JpnAndroidProductId = "first",
                    },
                    new()
                    {
                        ShopItemId = 2,
                        ProductVipId = 1,
                        JpnAndroidProductId = "pass",
                    },
                    new()
                    {
                        ShopItemId = 3,
                        MissionplanPremiumType = 1,
                        JpnAndroidProductId = "first class",
                    },
                ],
            DailyOffers = [new((short)ItemCategory.Type.STONE, 0, 5), new((short)ItemCategory.Type.SOUL, Jar, 10)],
        };
    }

    /// <summary>A stage that can be won again and again, and panels for many days.</summary>
    public static void AddEndlessWork(OriginalMasterData master)
    {
        // Of the stages made with Battle, this one alone passes -1 instead of the usual three wins
        // a day.
        master.story_main.data.Add(Episode(5, EndlessStage));
        master.story_master.data.Add(Battle(EndlessStage, -1, clearsADay: -1));
        // Adds panels 10 to 63, which are 54, without conditions and at 1 coin each. Every panel
        // also costs the 10 souls that Price puts on it, so a test needs 540 souls to buy them
        // all. A second call on the same master would add them again.
        for (var panel = EndlessPanels; panel < 64; panel++)
        {
            // Works on the tables with key 1 that Build has added. On a master without them
            // GetData finds nothing to add to, and the ! does not prevent the exception.
            master.boost_panel_master.GetData(1)!.table.Add(Panel(panel, -1));
            master.boost_param_master.GetData(1)!.table.Add(Price((short)panel, 1));
        }
    }

    /// <param name="mode">0: the main story.</param>
    public static void AddTailwind(OriginalMasterData master, EventBuffs.EffectType effect, int param, int mode = 0)
    {
        // One number joins the buff row to its effect row. Adding 1 keeps it above zero for an
        // effect with the value 0. Calling this twice with the same effect gives two pairs with
        // the same number.
        var number = (int)effect + 1;
        master.event_buff_master.data.Add(
            new()
            {
                event_buff_id = number,
                event_buff_effect_id = number,
                event_buff_gamemode_id = (short)mode,
            }
        );
        master.event_buff_effect.data.Add(
            new()
            {
                event_buff_effect_id = number,
                event_buff_effect_type_id = (short)effect,
                event_buff_effect_type_param = param,
            }
        );
    }

    /// <summary>One Tandem stage, and one giant that loses a tenth in a battle.</summary>
    private static void AddTandem(OriginalMasterData master)
    {
        foreach (
            var (group, stage, mode) in new (int, int, short)[]
            {
                (Kite, Round, (short)EventStoryModeType.Dop),
                (Parade, Giant, (short)EventStoryModeType.Original),
            }
        )
        {
            // Splits the two stages: the giant's battle points to its own co-op row and pays its
            // bonus as a raid reward, while Round has no co-op number in its battle and pays an
            // ordinary bonus. The co-op row is keyed by the stage, but its coop_level_id is the
            // event group.
            var isGiant = stage == Giant;
            master.story_event.data.Add(
                new(group)
                {
                    story_event_group_id = group,
                    story_event_mode_id = mode,
                    event_display_begin_date = "2026/08/01 20:00:00",
                    event_display_end_date = "2036/07/20 00:00:00",
                }
            );
            master.story_event_group.data.Add(
                new(group)
                {
                    story_event_group_id = group,
                    story_event_episode_id = 1,
                    story_event_story_master_normal_id = stage,
                    story_event_story_master_hard_id = -1,
                    story_event_story_master_vortan_id = -1,
                    story_event_story_master_despair_id = -1,
                }
            );
            master.story_master.data.Add(Battle(stage, -1, dop: isGiant ? stage : -1));
            master.coop_level.data.Add(
                new(stage)
                {
                    coop_level_id = group,
                    coop_stage_id = 1,
                    coop_room_id = 100,
                    coop_guild_point = 20,
                    coop_reward_table_id = 1,
                    coop_reward_bonus_table_id = isGiant ? -1 : 2,
                    coop_raid_reward_bonus_table_id = isGiant ? 2 : -1,
                    coop_first_drop_table_id = 1,
                    coop_item_drop_table_win_id = 1,
                    coop_item_drop_table_lose_id = isGiant ? -1 : 1,
                    challenge_master_id = -1,
                    enemy_coop_party_id = 1,
                }
            );
        }
        // Table 1 is the basic reward and table 2 the bonus. With 20 and 30 pins, the count shows
        // which was paid, and 50 means both.
        foreach (var (table, pins) in new[] { (1, 20), (2, 30) })
            master.coop_reward.data.Add(
                new(table)
                {
                    table =
                    [
                        new(1)
                        {
                            item_type = (short)ItemCategory.Type.EXCHANGE,
                            item_id = 70001,
                            item_num = pins,
                        },
                    ],
                }
            );
        // Health is text, like the settings. 1000 out of 10000 is the tenth, so ten full battles
        // bring the giant down. event_id holds the number of the stage here, not that of the event
        // Parade.
        master.raid_health.data.Add(
            new(1)
            {
                event_id = Giant,
                raid_boss_battle_health = "1000",
                raid_boss_health = "10000",
            }
        );
    }

    private static boost_class_up_master.Table Board(short number, int levels) =>
        new(number)
        {
            character_class_id = number,
            boost_panel_master_id = 1,
            boost_status1_id = 0,
            boost_status1_param = levels,
            boost_status2_id = -1,
        };

    /// <summary>
    /// need fills the first of six conditions and the others stay at -1, so a need of -1 gives a
    /// panel without any condition.
    /// </summary>
    private static boost_panel_master.Table Panel(int id, int need) =>
        new(id)
        {
            boost_id = id,
            boost_unlock_condition1 = need,
            boost_unlock_condition2 = -1,
            boost_unlock_condition3 = -1,
            boost_unlock_condition4 = -1,
            boost_unlock_condition5 = -1,
            boost_unlock_condition6 = -1,
        };

    /// <summary>
    /// Every price is for class 1 and includes 10 souls of the Jar kind, also where the coins are
    /// few. Tests that buy panels must hand out souls as well.
    /// </summary>
    private static boost_param_master.Table Price(short panel, int coins) =>
        new(1)
        {
            character_class_id = 1,
            boost_id = panel,
            boost_cost_quib = coins,
            boost_cost_soul1_id = Jar,
            boost_cost_soul1_count = 10,
            boost_cost_soul2_id = -1,
            boost_cost_soul3_id = -1,
            boost_cost_soul4_id = -1,
            boost_cost_soul5_id = -1,
        };

    /// <summary>
    /// All episodes lie in the same part and chapter and have the normal difficulty alone. The
    /// episode number is also the key, so it must be unique. An empty begin sets no date.
    /// </summary>
    private static story_main.Data Episode(short number, int stage, string begin = "") =>
        new(number)
        {
            begin_date = begin,
            story_part_id = 1,
            story_chapter_id = 3,
            story_episode_id = number,
            story_master_normal_id = stage,
            story_master_hard_id = -1,
            story_master_vortan_id = -1,
            story_master_despair_id = -1,
        };

    /// <summary>
    /// Negative arguments switch a rule off. mustClear decides two columns: with -1 the condition's
    /// id is -1 too, while Battle(TestedStage, Stage, mustClear: NextStage) gives id 0 with
    /// parameter 10010102. In the same way dop sets special_battle_type to 1 when it is not
    /// negative. Without clearsADay a stage can be won three times a day.
    /// </summary>
    private static story_master.Data Battle(int id, int after, int mustClear = -1, int dop = -1, short clearsADay = 3) =>
        new(id)
        {
            coop_level_id = dop,
            battle_type = 1,
            special_battle_type = (short)(dop < 0 ? 0 : 1),
            consumption_stamina = 2,
            enemy_story_party_id = 1,
            story_first_drop_table_id = 1,
            story_item_drop_table_win_id = 1,
            story_unlock_param1 = after,
            story_unlock_param2 = -1,
            clear_count_max_day = clearsADay,
            story_playable1_id = (short)(mustClear < 0 ? -1 : 0),
            story_playable1_param1 = mustClear,
            story_sorty1_id = -1,
            story_sorty2_id = -1,
            story_sorty3_id = -1,
            party_entry_person_limit = -1,
            battle_entry_person_limit = -1,
            story_challenge_master_id = -1,
        };

    /// <summary>
    /// Public, so that a test can add a lesson of its own, for example one with an end date. One
    /// play a day is allowed without a total limit, and the conditions on level, race and gender
    /// are all off.
    /// </summary>
    public static training_master.Data Lesson(int spot, string end = "") =>
        new(spot)
        {
            training_time = 60,
            training_chara_exp = 1000,
            training_max_partner_num = 5,
            training_play_limit_daily = 1,
            training_play_limit_total = -1,
            training_level_condition_min = -1,
            training_level_condition_max = -1,
            training_race_condition1_id = -1,
            training_race_condition2_id = -1,
            training_race_condition3_id = -1,
            training_gender_condition_id = -1,
            training_end_date = end,
        };
}
