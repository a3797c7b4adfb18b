using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>What a piece of equipment strengthens; also the id of the table of abilities that usual pieces draw from.</summary>
public enum EquipmentLine
{
    Blade = 1,
    Ring,
    Cape,
    Pendant,
}

internal static class Equipment
{
    private const int Masterwork = 5,
        // Added to a line's number for another table of abilities. Pieces for one home don't get an ability for another.
        ForMasterworks = 10,
        ForOtherHomes = 20,
        BrakeLever = 101,
        NineWindKite = 102,
        LastBoatsOar = 6,
        SmallBell = 35;

    /// <summary>Raises every fighter's strikes.</summary>
    public const int BreadKnife = 1;

    /// <summary>The first masterwork, which players make early.</summary>
    private const int FirstMasterworkLevel = 30;

    /// <summary>Rarities of the pieces in each line, in the order of their ids: 1 to 8, 11 to 17, 21 to 26 and 31 to 37.</summary>
    private static readonly (EquipmentLine Line, int[] Rarities)[] lines =
    [
        (EquipmentLine.Blade, [0, 0, 1, 1, 2, 2, 3, 4]),
        (EquipmentLine.Ring, [0, 1, 1, 2, 2, 3, 4]),
        (EquipmentLine.Cape, [0, 0, 1, 2, 3, 3]),
        (EquipmentLine.Pendant, [0, 0, 1, 1, 2, 3, 4]),
    ];

    private static readonly (int Id, EquipmentLine Line, int Rarity)[] kinds =
    [
        .. lines.SelectMany(static group => group.Rarities.Select((rarity, i) => (((int)group.Line - 1) * 10 + i + 1, group.Line, rarity))),
    ];

    private const int FinestDrop = 3;

    /// <summary>What a stage drops: plain pieces on the first way through the story, finer ones the harder it is.</summary>
    /// <param name="step">How far into the story; its neighbours drop other kinds.</param>
    public static int DropOf(int step, int difficulty)
    {
        int[] choices = [.. kinds.Where(kind => kind.Rarity == Math.Min(difficulty, FinestDrop)).Select(static kind => kind.Id)];
        return choices[step % choices.Length];
    }

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var (id, line, rarity) in kinds)
            Piece(master, id, line, rarity);
        foreach (var (line, _) in lines)
        {
            // Letters compare a value with the highest of its table, so all abilities of a table share that one.
            const int all = Abilities.PlainPieces + Abilities.OtherPieces;
            AbilityTable(master, (int)line, line, all, Least, most: 100);
            AbilityTable(master, (int)line + ForOtherHomes, line, all - 1, Least, most: 100);
            AbilityTable(master, (int)line + ForMasterworks, line, Abilities.PlainPieces, static _ => 100, most: 120);
        }
        static int Least(int step) => step > Abilities.PlainPieces ? 40 : step * 20;
        Piece(master, BrakeLever, EquipmentLine.Blade, Masterwork);
        Piece(master, NineWindKite, EquipmentLine.Pendant, Masterwork);
        for (var rank = 0; rank < 9; rank++)
            master.equipment_rank.data.Add(
                new()
                {
                    rank_id = rank,
                    score_min = rank * 110,
                    score_max = rank == 8 ? 1000 : rank * 110 + 110,
                }
            );

        for (var rarity = 0; rarity <= Masterwork; rarity++)
        {
            var row = new equipment_unlock.Data
            {
                equipment_unlock_cost_id = rarity,
                equipment_slot1_cost_quib = 500 * (rarity + 1),
                equipment_slot2_cost_quib = 1500 * (rarity + 1),
                equipment_slot3_cost_quib = 4000 * (rarity + 1),
            };
            for (var slot = 1; slot <= 3; slot++)
                row.Fill($"equipment_slot{slot}_cost_soul#_id", [Items.Jar(Wind.Leaf, slot), Items.Jar(Wind.Tide, slot)])
                    .Fill($"equipment_slot{slot}_cost_soul#_num", [3 + rarity, 3 + rarity], 0);
            master.equipment_unlock.data.Add(row);
            // Repeated tries for the same piece cost more.
            for (short slot = 1; slot <= 3; slot++)
            for (short step = 1; step <= 3; step++)
                master.equipment_remove_cost.data.Add(
                    new()
                    {
                        cost_id = rarity,
                        target_slot = slot,
                        step_num = step,
                        step_stone_cost = (short)(5 * step),
                        step_quib_cost = 1000 * (rarity + 1) * step,
                    }
                );
        }
        // Masterworks would decide ranked battles and the cup.
        foreach (var masterwork in new[] { BrakeLever, NineWindKite })
        foreach (var mode in new[] { BattleMode.Rating, BattleMode.Tournament })
            master.super_equipment_unable_mode.data.Add(new() { item_id = masterwork, super_equipment_unable_mode_id = (short)mode });
        Plan(master, 1, BrakeLever, LastBoatsOar, "Gate", leastRank: 0);
        // A well-drawn piece is worth keeping for the second masterwork. Players make the first one early.
        Plan(master, 2, NineWindKite, SmallBell, "Kite", leastRank: 2);
        FirstPlan(master);
    }

    /// <summary>The last ability of a line works only for fighters from there.</summary>
    public static Home HomeOf(EquipmentLine line) =>
        line switch
        {
            EquipmentLine.Blade => Home.Quarry,
            EquipmentLine.Ring => Home.Harbour,
            EquipmentLine.Cape => Home.Gate,
            _ => Home.Meadow,
        };

    private static void AbilityTable(OriginalMasterData master, int id, EquipmentLine line, int abilities, Func<int, int> least, int most)
    {
        master.equipment_ability_table.data.Add(
            new()
            {
                equipment_ability_table_id = id,
                table =
                [
                    .. Enumerable
                        .Range(1, abilities)
                        .Select(step =>
                        {
                            var ability = Abilities.Equipment(line, step);
                            var effects = master.ability_master.GetData(ability)!.ability_effects_id.Count(static effect => effect >= 0);
                            return new equipment_ability_table.Table { equipment_drop_id = step, equipment_ability_id = ability }
                                .Fill("equipment_effect#_param_min", [.. Enumerable.Repeat(least(step), effects)], 0)
                                .Fill("equipment_effect#_param_max", [.. Enumerable.Repeat(most, effects)], 0);
                        }),
                ],
            }
        );
    }

    /// <summary>
    /// What some pieces require: a home and a number of stars. Fighters from elsewhere can wear them if they have all the other tags. Players
    /// wear these pieces, so nothing that is enough today may be taken away.
    /// </summary>
    private static readonly Dictionary<int, (Home? Home, int Stars, int[] OrTags)> wearers = new()
    {
        [5] = (Home.Quarry, 0, [Of(Calling.Maker)]),
        [7] = (Home.Gate, 3, [Of(Calling.Warden)]),
        [22] = (Home.Harbour, 0, [Of(Calling.Courier)]),
        [24] = (Home.Meadow, 0, [FighterTables.WideHatTag]),
        [26] = (Home.Harbour, 2, [(int)Home.Gate, Of(Calling.Warden)]),
        [36] = (null, 1, []),
    };

    private static int Of(Calling calling) => FighterTables.CallingTag + (int)calling;

    /// <summary>After the episode that first drops the piece, and there by difficulty. What no stage drops comes last.</summary>
    private static int StoryPlace(int id, int rarity)
    {
        const int Last = 1000;
        var episode = kinds.Where(kind => kind.Rarity == rarity).TakeWhile(kind => kind.Id != id).Count();
        return rarity > FinestDrop ? Last : episode * 10 + rarity;
    }

    private static void Piece(OriginalMasterData master, int id, EquipmentLine line, int rarity)
    {
        var (home, stars, orTags) = wearers.GetValueOrDefault(id, (null, 0, []));
        var isMasterwork = rarity == Masterwork;
        var table =
            isMasterwork ? ForMasterworks
            : home is { } asked && asked != HomeOf(line) ? ForOtherHomes
            : 0;
        // Iron has one slot, and each better kind is open a little further from the start.
        int[] slots = rarity switch
        {
            0 => [1, -1, -1],
            1 => [1, 0, -1],
            2 => [1, 0, 0],
            3 => [1, 1, 0],
            _ => [1, 1, 1],
        };
        master.item_equipment.data.Add(
            new item_equipment.Data
            {
                item_id = id,
                group_id = id,
                sort_id = StoryPlace(id, rarity),
                name_id = id,
                detail_id = id,
                num_limit = 999,
                super_equipment = (short)(isMasterwork ? 1 : 0),
                category = (short)line,
                rarity = (short)rarity,
                unique_flag = (short)(rarity >= 4 ? 1 : 0),
                unlock_cost_id = rarity,
                remove_cost_id = rarity,
                slot2_remove_enable_flag = 1,
                slot3_remove_enable_flag = 1,
                exchange_quib = (int)(300 * Math.Pow(2, rarity)),
                cond_level = rarity switch
                {
                    3 => 50,
                    4 => 100,
                    Masterwork => id == BrakeLever ? FirstMasterworkLevel : 150,
                    _ => 0,
                },
                cond_limit_break = (short)stars,
                icon_asset_name = $"equipment_{id}",
                release_flag = 1,
                archive_show_flag = 1,
            }
                .Fill("cond_element_id_a#", home is { } of ? [(int)of] : [])
                .Fill("cond_element_id_b#", orTags)
                .Fill("cond_element_id_c#", [])
                .Fill("slot#_unlock", slots)
                .Fill("slot#_ability_table_id", [.. slots.Select(slot => slot < 0 ? -1 : (int)line + table)])
        );
    }

    /// <summary>With this one the guide shows how the workshop works.</summary>
    private static void FirstPlan(OriginalMasterData master) =>
        master.super_equipment_blueprint.data.Add(
            new super_equipment_blueprint.Data
            {
                item_id = Blueprints.FirstPlan,
                story_event_group_id = -1,
                number_id = 0,
                name_id = 1,
                detail_id = 1,
                num_limit = 1,
                super_equipment_item_id = BrakeLever,
                consume_quib = 30_000,
                consume_blueprint = 1,
                material_id = 1,
                icon_asset_name = "plan_Gate",
                show_flag = 0,
                release_flag = 1,
            }
                .Fill("blueprint_item_id_#", [BreadKnife])
                .Fill("blueprint_rarity_id_#", [-1])
                .Fill("blueprint_rank_id_#", [0])
                .Fill("blueprint_num_#", [1], 0)
        );

    /// <param name="heart">The one piece without which it cannot be made; two others must be of silver at least.</param>
    /// <param name="leastRank">The grade of these two, counted from F.</param>
    private static void Plan(OriginalMasterData master, int id, int piece, int heart, string picture, short leastRank)
    {
        master.super_equipment_material.data.Add(
            new super_equipment_material.Data { material_id = id }.FillGoods(
                "material_category_id_#",
                "material_item_id_#",
                "material_num_#",
                new Goods(Category.PIECE, 1, 10),
                new Goods(Category.PIECE, 2, 5),
                new Goods(Category.PIECE, 3, 10),
                new Goods(Category.SOUL, Items.Jar(Wind.Swirl, 3), 30)
            )
        );
        master.super_equipment_blueprint.data.Add(
            new super_equipment_blueprint.Data
            {
                item_id = id,
                story_event_group_id = -1,
                number_id = id,
                name_id = id,
                detail_id = id,
                num_limit = 99,
                super_equipment_item_id = piece,
                consume_quib = 50_000,
                consume_blueprint = 5,
                material_id = id,
                icon_asset_name = $"plan_{picture}",
                show_flag = 1,
                release_flag = 1,
            }
                .Fill("blueprint_item_id_#", [heart])
                .Fill("blueprint_rarity_id_#", [-1, 2])
                .Fill("blueprint_rank_id_#", [0, leastRank])
                .Fill("blueprint_num_#", [1, 2], 0)
        );
    }
}
