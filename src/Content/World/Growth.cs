/*
 * Fills the master tables by which fighters grow: experience, ranks, friendship, and the boards of
 * panels with their effects and prices. AddTo is the way in; it writes the tables that fighters
 * share, then calls Board for each playable fighter, and ends with the taught abilities and the
 * stamina prices. Panels lays out the shape of a board, while Board gives the same panel numbers a
 * kind, a value and a price per fighter, so both must number alike. Many ids are the row count
 * plus one, so the order of adding decides them.
 */
using Vortan.Content.Battle;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using static Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Class = Vortan.Data.Rules.BoostFunction.ClassupParamtype;
using Panel = Vortan.Data.Rules.BoostFunction.ParamType;

namespace Vortan.Content.World;

/// <summary>Levels, ranks, friendship and boards: the curves by which fighters grow.</summary>
internal static class Growth
{
    /// <summary>
    /// LevelMax is also the distance between the experience ids of two rarities. Boards must not
    /// exceed the length of levelCaps, which is indexed by board - 1.
    /// </summary>
    public const int LevelMax = 9999,
        Boards = 7,
        /// <summary>Gold ribbons that an awakening asks for, times the number of its board.</summary>
        AwakeningRibbons = 100;
    /// <summary>
    /// Panel 0 is the core, and the arms take 1 to 5, 6 to 10, 11 to 15 and 16 to 20, so
    /// TaughtPanel is the tip of the fourth arm. The awakening panels count up from PLENTY_CORE_ID.
    /// </summary>
    private const int Arms = 4,
        ArmLength = 5,
        CorePanel = 0,
        StrongWindBoard = 4,
        TaughtPanel = Arms * ArmLength,
        Awakening = PlentyFunction.PLENTY_CORE_ID;

    /// <summary>
    /// Ribbons in all that each rank takes, for an Aurora fighter; the first make the fighter the player's own. Less rare ones need more,
    /// because they come more often.
    /// </summary>
    private static readonly int[] ribbons = [15, 20, 60, 120, 220, 400, 700, 1200, 1700, 2300, 3000, 3800, 4700, 5700, 6666];

    /// <summary>The highest level that each board allows.</summary>
    private static readonly int[] levelCaps = [100, 200, 300, 450, 600, 800, 1000];

    /// <summary>
    /// The character specs must already be in the master, because Board looks up the spec of each
    /// fighter there.
    /// </summary>
    public static void AddTo(OriginalMasterData master)
    {
        Levels(master);
        Ranks(master);
        Friends(master);
        Panels(master);
        foreach (var member in Cast.Playable)
            Board(master, member);
        foreach (var style in Enum.GetValues<Style>())
        {
            // These groups have a single row with -1, so awakening makes no difference to them:
            // group and ability are the same number.
            for (var step = 1; step <= Abilities.Taughts; step++)
                Teach(step, step, -1);
            // The same panel teaches more once the fighter has awakened.
            Teach(Abilities.AwakenedTaught, 1, 0);
            // Two rows share this group. With 0 it gives ability 1, just what other fighters
            // learn, and with 1 it gives the stronger one. Board puts the group on the panel, not
            // the ability.
            Teach(Abilities.AwakenedTaught, Abilities.AwakenedTaught, 1);
            Teach(Abilities.TaughtByAwakening, Abilities.TaughtByAwakening, -1);

            void Teach(int group, int taught, short awakening) =>
                master.boost_ability_correlation_master.data.Add(
                    new()
                    {
                        id = master.boost_ability_correlation_master.Count + 1,
                        ability_group_id = Abilities.Taught(style, group),
                        plenty_id = awakening,
                        ability_id = Abilities.Taught(style, taught),
                        show_flag = 1,
                        event_group_id = -1,
                    }
                );
        }
        // The whole division comes first, so the price rises by 25 after each three recoveries: 50
        // for counts 0 to 2, 75 for 3 to 5, and 200 for 18 and 19.
        for (var i = 0; i < 20; i++)
            master.stamina_recover.data.Add(new() { healing_count = i, healing_cost = 50 + i / 3 * 25 });
    }

    private static void Levels(OriginalMasterData master)
    {
        var rows = master.exp_master.data;
        rows.EnsureCapacity(3 * LevelMax);
        for (short rarity = 0; rarity < 3; rarity++)
        for (var level = 1; level <= LevelMax; level++)
        {
            // Counting from zero makes level 1 cost nothing. Level 2 takes 5 + 70 = 75 at rarity 0
            // and 79 at rarity 2. The largest value, level 9999 at rarity 2, is 900,339,896, which
            // still fits an int; steeper factors could overflow.
            var steps = level - 1;
            rows.Add(
                new()
                {
                    id = rarity * LevelMax + level,
                    rarity = rarity,
                    chara_level = level,
                    exp_num = steps * steps * (5 + 2 * rarity) + steps * 70,
                }
            );
        }
    }

    /// <summary>Ribbons with which a fighter joins.</summary>
    public static int RibbonsToJoin(CastMember member) => RibbonsFor(0, member.Rarity);

    /// <summary>
    /// Rarity 2 gets the table as it stands (6 - 2 = 4), rarity 1 five quarters and rarity 0 six
    /// quarters, rounded down. Rank 0 thus takes 15, 18 or 22 ribbons, and the last rank 6666, 8332
    /// or 9999. Multiplying before dividing keeps the quarters.
    /// </summary>
    private static int RibbonsFor(int rank, int rarity) => ribbons[rank] * (6 - rarity) / 4;

    private static void Ranks(OriginalMasterData master)
    {
        // Rank 0 is included here, since it holds the price of joining that RibbonsToJoin also
        // gives.
        for (short rarity = 0; rarity < 3; rarity++)
        for (short rank = 0; rank < ribbons.Length; rank++)
            master.shard_master.data.Add(
                new()
                {
                    rarity = rarity,
                    chara_rank = rank,
                    shard_num = RibbonsFor(rank, rarity),
                }
            );

        // The count is read before the row is added, so ids run on without gaps across both kinds
        // of rank.
        void Bonus(eRankType kind, int rank, eBonusType bonus) =>
            master.rankup_master.data.Add(
                new()
                {
                    id = (short)(master.rankup_master.Count + 1),
                    rank_type = (short)kind,
                    chara_rank = (short)rank,
                    bonus_type = (short)bonus,
                }
            );

        // These ranks get a second row from the loop below, so a rank may have several bonuses.
        // Rank 14 is the last index of ribbons.
        foreach (
            var (rank, bonus) in new (int, eBonusType)[]
            {
                (1, eBonusType.ZAbility1),
                (3, eBonusType.ZAbility2),
                (6, eBonusType.ZAbility3),
                (14, eBonusType.ZAbility4),
            }
        )
            Bonus(eRankType.Normal, rank, bonus);
        // Starts at 1 because rank 0 is only the joining, which brings no bonus.
        for (var rank = 1; rank < ribbons.Length; rank++)
            Bonus(eRankType.Normal, rank, eBonusType.StatusUp);
        // The even steps only make stronger; the player is told nothing more about the fourth and the sixth.
        foreach (
            var (rank, bonus) in new (int, eBonusType)[]
            {
                (1, eBonusType.PAbility1),
                (1, eBonusType.CardIllust),
                (1, eBonusType.HomeIllust),
                (1, eBonusType.ChangeCharaSpec),
                (2, eBonusType.PlentySleeve),
                (3, eBonusType.PAbility2),
                (3, eBonusType.PlentyIconEffect1),
                (4, eBonusType.None),
                (5, eBonusType.PAbility3),
                (5, eBonusType.PlentyIconEffect2),
                (6, eBonusType.None),
                (7, eBonusType.PAbility4),
                (7, eBonusType.PlentyIconEffect3),
            }
        )
            Bonus(eRankType.Plenty, rank, bonus);
    }

    private static void Friends(OriginalMasterData master)
    {
        // The number of laps steers both the point table and the gift lists, so the two stay
        // equally long.
        const int laps = 3,
            levels = Friendship.LevelsPerLap;
        // Points start again from 0 in each lap and are multiplied by its number: level 1 takes 1
        // * 11 * 5 = 55 in the first lap and 110 in the second, level 2 takes 120 and 240. Level 0
        // has a row of its own, so a lap has one row more than it has levels.
        var steps = new List<friendship_point_master.Table>();
        for (var lap = 1; lap <= laps; lap++)
        for (var level = 0; level <= levels; level++)
            steps.Add(
                new()
                {
                    id = steps.Count + 1,
                    friendship_laps_num = lap,
                    friendship_level = (short)level,
                    friendship_point = level * (level + 10) * 5 * lap,
                }
            );
        master.friendship_point_master.data.Add(new() { friendship_table_id = 1, table = steps });

        // Each lap has gifts of its own: the way is longer, and so is the list.
        foreach (var home in Enum.GetValues<Home>())
            for (short step = 1; step <= laps * levels; step++)
            {
                // The step runs on through all laps, and this splits it into a lap and a level
                // that both count from 1. Taking 1 off first keeps the last level in its own lap:
                // step == levels is lap 1, and the next step is lap 2, level 1.
                var (lap, level) = ((step - 1) / levels + 1, (step - 1) % levels + 1);
                // Levels 3 and 7 bring the gift of the home, with a worth of lap and 2 * lap,
                // which divides evenly. Other odd levels bring coins, 2000 at level 1 of the first
                // lap, and even ones two pieces, whose item number grows with level and lap but
                // stops at 3. The last level adds prisms in the second slot. Only the step that
                // ends the first lap is marked Teaches.
                master.friendship_item_master.data.Add(
                    new friendship_item_master.Data
                    {
                        id = master.friendship_item_master.Count + 1,
                        friendship_item_group_id = (int)home,
                        friendship_level = step,
                        level_type = (short)(
                            step < levels ? 0
                            : step == levels ? Friendship.Teaches
                            : Friendship.Taught
                        ),
                    }.FillGoods(
                        "friendship_item#_category_id",
                        "friendship_item#_id",
                        "friendship_item#_count",
                        level is 3 or 7 ? FromHome(home, lap * (level + 1) / 4)
                            : level % 2 == 1 ? Goods.Coins(lap * (level + 1) * 1000)
                            : new Goods(Category.PIECE, Math.Min(level / 4 + lap, 3), 2),
                        level == levels ? Goods.Prisms(100) : Goods.None
                    )
                );
            }
    }

    /// <summary>What friends bring from where they live.</summary>
    /// <param name="worth">In thousands of coins, divided by 4.</param>
    private static Goods FromHome(Home home, int worth) =>
        home switch
        {
            Home.Harbour => new(Category.ENERGY_TICKET, Items.Roll, worth),
            Home.Gate => new(Category.TRAINING, Items.Whistle, 2 * worth),
            _ => new(
                Category.SOUL,
                Items.Jar(
                    home switch
                    {
                        Home.Quarry => Wind.Ember,
                        Home.Meadow => Wind.Leaf,
                        Home.Lantern => Wind.Dawn,
                        _ => Wind.Tide,
                    },
                    3
                ),
                2 * worth
            ),
        };

    /// <summary>
    /// A board is a star of four arms around its core, which opens the next board as soon as half of them are open. Awakening
    /// adds a second core with a short arm of its own.
    /// </summary>
    private static void Panels(OriginalMasterData master)
    {
        for (var board = 1; board <= Boards; board++)
        {
            // The core needs no other panel, hence the empty list.
            var panels = new List<boost_panel_master.Table>
            {
                new boost_panel_master.Table { boost_id = CorePanel }.Fill("boost_unlock_condition#", []),
            };
            // The first panel of an arm (1, 6, 11, 16) needs nothing, and the others need the one
            // before. On boards 3, 5 and 7, panel 20 lists 19 and also 15, the tip of the third
            // arm.
            for (var id = 1; id <= Arms * ArmLength; id++)
            {
                // What is taught can be reached from two arms. The last board asks for both.
                int[] needs =
                    id % ArmLength == 1 ? []
                    : id == TaughtPanel && IsTeaching(board) ? [id - 1, id - ArmLength]
                    : [id - 1];
                // Only panel 20 can have two needs, so condition_type is 1 just there on board 7;
                // on boards 3 and 5 it stays 0, and either arm will do.
                panels.Add(
                    new boost_panel_master.Table { boost_id = id, condition_type = needs.Length > 1 && board == Boards ? 1 : 0 }.Fill(
                        "boost_unlock_condition#",
                        needs
                    )
                );
            }
            // A single chain: its core needs nothing and each further panel needs the one before.
            // Board prices the same ids through AwakeningPanels, so a change of length belongs
            // there.
            for (var id = Awakening; id < Awakening + AwakeningPanels(board); id++)
                panels.Add(
                    new boost_panel_master.Table
                    {
                        boost_id = id,
                        show_condition = 1,
                        effect_pattern = board % 4,
                    }.Fill("boost_unlock_condition#", id == Awakening ? [] : [id - 1])
                );
            master.boost_panel_master.data.Add(new() { boost_panel_master_id = board, table = panels });
        }
    }

    /// <summary>The end of the last arm teaches something for life on every second board.</summary>
    private static bool IsTeaching(int board) => board is 3 or 5 or 7;

    /// <summary>The second board teaches something to awakened fighters, behind the panels that others have, too.</summary>
    private static int AwakeningPanels(int board) => board == 2 ? 6 : 5;

    private static void Board(OriginalMasterData master, CastMember member)
    {
        // The mark only quiets the compiler: a fighter without a spec would fail in Value, at the
        // first health panel.
        var spec = master.character_spec_master.GetData(member.Id)!;
        var classes = new List<boost_class_up_master.Table>();
        var panels = new List<boost_param_master.Table>();
        for (short board = 1; board <= Boards; board++)
        {
            // All fighters have one slot. The first board adds one, and the second the last.
            var room = board is 1 or 2 ? 1 : 0;
            // Board 1 gives nothing to all values, board 2 gives 300, and each later one 150 more,
            // up to 1050.
            var all = board == 1 ? 0 : 150 * board;
            var isLast = board == Boards;
            (Class Kind, int Value)[] gains =
            [
                (Class.LevelMax, levelCaps[board - 1]),
                (Class.EquipmentCount, room),
                (Class.AllStatus, all),
                .. board == StrongWindBoard ? [(Class.HighAttribute, FighterTables.Plus(member.Wind))] : Array.Empty<(Class, int)>(),
            ];
            // The next board opens at half the level cap, 50 on board 1, with 10 of the 20 arm
            // panels open. The last board has no successor, so both are -1. Ids and params are
            // drawn from the same gains in the same order, which keeps each pair together.
            classes.Add(
                new boost_class_up_master.Table
                {
                    character_class_id = board,
                    boost_panel_master_id = board,
                    base_unlock_level = (short)(isLast ? -1 : levelCaps[board - 1] / 2),
                    base_unlock_condition = (short)(isLast ? -1 : Arms * ArmLength / 2),
                }
                    .Fill("boost_status#_id", [.. gains.Select(static gain => (int)gain.Kind)])
                    .Fill("boost_status#_param", [.. gains.Select(static gain => gain.Value)], 0)
            );

            // The core is priced as a sixth step, so it costs more than the tip of an arm on the
            // same board.
            panels.Add(Price(board, CorePanel, Panel.Classup, 0, member.Wind, ArmLength + 1));
            for (var arm = 0; arm < Arms; arm++)
            for (var step = 1; step <= ArmLength; step++)
            {
                // Boards 3, 5 and 7 teach abilities 1, 2 and 3; 0 means that the panel teaches
                // nothing and falls back to Kind.
                var taught = arm * ArmLength + step == TaughtPanel && IsTeaching(board) ? (board - 1) / 2 : 0;
                // Only the first ability has a stronger form, so only board 3 changes for fighters
                // who can awaken.
                if (taught == 1 && FighterTables.CanAwaken(member))
                    taught = Abilities.AwakenedTaught;
                var kind = taught > 0 ? Panel.UniqueAbility : Kind(member.Style, arm, step);
                // A level raises only the blow that answers, and this extra card has none.
                if (kind == Panel.ExtraArts && FighterSequences.TakesShotsIn(member.Name))
                    kind = Panel.SpecialArts;
                panels.Add(
                    Price(
                        board,
                        arm * ArmLength + step,
                        kind,
                        taught > 0 ? Abilities.Taught(member.Style, taught) : Value(kind, board, spec),
                        member.Wind,
                        step
                    )
                );
            }
            // The order matters: the index is the place in the chain. The ability comes sixth, so
            // only board 2, with its six panels, reaches it, and a longer chain would run past the
            // array. Kinds numbered below Classup count double here, so renumbering that enum
            // would change the values. Only the first panel costs ribbons, 100 on board 1 and 700
            // on board 7.
            Panel[] awakened = [Panel.ExtraPanel, Panel.Health, Panel.StrikeAtk, Panel.ShotAtk, Panel.UltimateArts, Panel.UniqueAbility];
            for (var i = 0; i < AwakeningPanels(board); i++)
                panels.Add(
                    Price(
                        board,
                        Awakening + i,
                        awakened[i],
                        awakened[i] == Panel.UniqueAbility
                            ? Abilities.Taught(member.Style, Abilities.TaughtByAwakening)
                            : Value(awakened[i], board, spec) * (awakened[i] < Panel.Classup ? 2 : 1),
                        member.Wind,
                        ArmLength,
                        i == 0 ? board * AwakeningRibbons : 0
                    )
                );
        }
        master.boost_class_up_master.data.Add(new() { boost_class_up_master_id = member.Id, table = classes });
        master.boost_param_master.data.Add(new() { boost_param_master_id = member.Id, table = panels });
    }

    /// <summary>Three arms raise health, strikes and shots; the fourth one teaches. Strikers learn more on the arm of strikes.</summary>
    private static Panel Kind(Style style, int arm, int step) =>
        arm switch
        {
            0 => step == 3 ? Panel.GuardStrikeProb
            : step == 5 ? Panel.GuardShotProb
            : Panel.Health,
            1 => step == 3 ? Panel.StrikeArts
            : step % 2 == 0 && style != Style.Strike ? Panel.StrikeDef
            : Panel.StrikeAtk,
            2 => step == 3 ? Panel.ShotArts
            : step % 2 == 0 && style != Style.Shot ? Panel.ShotDef
            : Panel.ShotAtk,
            _ => step switch
            {
                1 => Panel.Critical,
                2 => Panel.ExtraArts,
                3 => Panel.EnergyGaugeRecovery,
                4 => Panel.SpecialArts,
                _ => style == Style.Guard ? Panel.StrikeDef : Panel.UltimateArts,
            },
        };

    /// <summary>
    /// Panels that teach must not come here: their value is an ability group, which the callers put
    /// in themselves. Kinds not named below give 1, a single level of a card.
    /// </summary>
    private static int Value(Panel kind, int board, character_spec_master.Data spec)
    {
        // Each panel adds a twentieth of what the fighter has halfway through the board.
        int Felt(int min, int max) => CharacterParameterGenerator.StatAt(levelCaps[board - 1] / 2, min, max) / 200 * 10;
        // Felt divides by 200 before it multiplies by 10, so gains are whole tens: a stat of 3790
        // gives 180, and one below 200 gives 0. Critical stays at 120 on boards 1 to 3, then grows
        // by 30 a board to 240.
        return kind switch
        {
            Panel.Health => Felt(spec.health_min, spec.health_max),
            Panel.StrikeAtk => Felt(spec.strike_atk_min, spec.strike_atk_max),
            Panel.ShotAtk => Felt(spec.shot_atk_min, spec.shot_atk_max),
            Panel.StrikeDef => Felt(spec.strike_def_min, spec.strike_def_max),
            Panel.ShotDef => Felt(spec.shot_def_min, spec.shot_def_max),
            Panel.Critical => 30 * Math.Max(4, board + 1),
            Panel.EnergyGaugeRecovery => 20,
            Panel.GuardStrikeProb or Panel.GuardShotProb => 20_000,
            Panel.ExtraPanel or Panel.Classup => 0,
            _ => 1,
        };
    }

    /// <summary>
    /// Small jars first; later steps take larger ones. Coins and jars run out together: an hour of stages pays for the first steps of two
    /// fighters with either.
    /// </summary>
    private static boost_param_master.Table Price(int board, int panel, Panel kind, int value, Wind wind, int step, int awakening = 0)
    {
        // Step and board together choose the jar: a sum up to 3 takes size 1, 4 to 7 size 2, and 8
        // or more size 3, the cap.
        var size = Math.Min(1 + (step + board) / 4, 3);
        // The first step of board 1 costs 750 * 2 * 2 = 3000 coins and 3 jars of size 1. The fifth
        // of board 7 costs 36,000 coins, 17 jars of size 3 and 15 of size 2. With size 1 there is
        // no smaller jar, so the second slot is -1 with a count of 0.
        return new boost_param_master.Table
        {
            character_class_id = (short)board,
            boost_id = (short)panel,
            boost_status1_id = (short)kind,
            boost_status1_param = value,
            boost_cost_quib = 750 * (board + 1) * (step + 1),
            boost_cost_soul1_id = Items.Jar(wind, size),
            boost_cost_soul1_count = 2 * step + board,
            boost_cost_soul2_id = size > 1 ? Items.Jar(wind, size - 1) : -1,
            boost_cost_soul2_count = size > 1 ? 3 * step : 0,
            boost_cost_soul3_id = -1,
            boost_cost_soul4_id = -1,
            boost_cost_soul5_id = -1,
            awaken_cost = awakening,
        };
    }
}
