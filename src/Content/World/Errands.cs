/*
 * Fills the master data for two things fighters do outside battles: lessons that give experience,
 * and deliveries that bring goods. AddTo is the way in and runs Yard, then Deliveries; they write
 * to different tables, so neither needs the other's rows. Both describe their content in local
 * arrays and use the position, counted from 1, as the id, so an entry inserted in the middle
 * renumbers those after it. Deliveries hands its jobs to Job, which writes a drop table and a
 * mission under one shared id.
 */
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>What fighters do between battles: lessons in the yard and deliveries.</summary>
internal static class Errands
{
    /// <summary>
    /// Carry to KeepQuiet must stay 1 to 4 without a gap, because Job computes a mission's type as
    /// a remainder of 4 plus 1. Sizes is also part of the job ids: with 9 sizes, the registered job
    /// of the sixth place would be 6 * 10 + 9 + 1 = 70, which is the parade's id.
    /// </summary>
    private const int None = -1,
        Sizes = 5,
        Carry = 1,
        Find = 2,
        Mend = 3,
        KeepQuiet = 4;
    /// <summary>
    /// Positions in the lessons array, counted from 1. Yard compares them with its running number,
    /// so if a lesson moves there, these must move too, or another lesson gets the parade's dates
    /// or the level limit.
    /// </summary>
    private const int ParadeDrill = 6,
        LateBell = 7;
    private const short OrdinaryLesson = 0,
        EventLesson = 3;
    /// <summary>
    /// The first three are kinds of job. The last two are sizes, passed to Job where the everyday
    /// jobs pass the size of the loop.
    /// </summary>
    private const short EverydayPost = 0,
        RegisteredPost = 1,
        ParadePost = 3,
        RegisteredSize = 3,
        ParadeSize = 2;

    public static void AddTo(OriginalMasterData master)
    {
        Yard(master);
        Deliveries(master);
    }

    private static void Yard(OriginalMasterData master)
    {
        // With good helpers, a night in the Yard gives as much experience as an evening of battles at that stage of the game: the first
        // chapter, the second one, and eight fights against equals. Waiting must not pay more than playing.
        var lessons = new (int Minutes, int Cost, int Experience, int FromLevel, Home Home)[]
        {
            // Free, so that the page always offers something.
            (60, 0, 800, None, Home.Meadow),
            (240, 3, 3500, None, Home.Harbour),
            (480, 6, 7500, None, Home.Frost),
            (480, 6, 25_000, 40, Home.Quarry),
            (480, 8, 90_000, 250, Home.Gate),
            (240, 0, 5000, None, Home.Lantern),
            // Takes those along who have fallen behind, but not every night.
            (480, 8, 30_000, None, Home.Lantern),
        };
        for (var spot = 1; spot <= lessons.Length; spot++)
        {
            var (minutes, cost, experience, fromLevel, home) = lessons[spot - 1];
            // The parade lesson changes its end date, type, daily limit and who may join; the late
            // one changes its highest level and total limit. A lesson that is neither gets None
            // for these limits.
            var (isOfParade, isForLate) = (spot == ParadeDrill, spot == LateBell);
            // A free lesson must not name a cost item, so spots 1 and 6 get None there and the
            // others the whistle.
            master.training_master.data.Add(
                new training_master.Data
                {
                    training_spot_id = spot,
                    training_group_id = spot,
                    sort_param = (short)spot,
                    training_begin_date = Dates.Start,
                    training_end_date = isOfParade ? Dates.ParadeEnd : Dates.End,
                    training_type = isOfParade ? EventLesson : OrdinaryLesson,
                    training_max_partner_num = 3,
                    training_spot_name_id = spot,
                    training_time = minutes,
                    training_cost_item_id = cost > 0 ? Items.Whistle : None,
                    training_cost = (short)cost,
                    training_chara_exp = experience,
                    training_bonus_param = 12_000,
                    training_growth_limit_chara = None,
                    training_level_condition_min = fromLevel,
                    training_level_condition_max = isForLate ? 100 : None,
                    training_gender_condition_id = None,
                    training_unlock_id = None,
                    training_play_limit_daily = isOfParade ? 1 : None,
                    training_play_limit_total = isForLate ? 10 : None,
                }
                    // Ordinary lessons suit those who live there; that of the parade is for them alone.
                    .Fill("bonus_character_element#_id", isOfParade ? [] : [(int)home])
                    .Fill("training_race_condition#_id", isOfParade ? [(int)home] : [])
            );
            // The place finds its lesson through training_group_id, which is the spot's number in
            // both tables.
            master.training_place.data.Add(
                new()
                {
                    training_place_id = spot,
                    training_group_id = spot,
                    training_asset_name = $"yard_{spot}",
                    release_flag = 1,
                }
            );
        }
    }

    /// <summary>Every place takes every size, from postcard to convoy. Each place and each kind of job suits certain fighters.</summary>
    private static void Deliveries(OriginalMasterData master)
    {
        var winds = new (int Type, Wind[] Winds)[]
        {
            (Carry, [Wind.Ember, Wind.Leaf]),
            (Find, [Wind.Tide, Wind.Swirl]),
            (Mend, [Wind.Spark, Wind.Dawn]),
            (KeepQuiet, [Wind.Dusk]),
        };
        foreach (var (type, favoured) in winds)
            master.dispatch_mission_type.data.Add(
                new dispatch_mission_type.Data { mission_type = type }.Fill("favorable_attribute#", [.. favoured.Select(wind => (int)wind)])
            );

        var places = new (string Picture, Home Home)[]
        {
            ("OldQuay", Home.Harbour),
            ("MillMeadow", Home.Meadow),
            ("SingingQuarry", Home.Quarry),
            ("LanternPier", Home.Lantern),
            ("FrostStairs", Home.Frost),
            ("GaleGate", Home.Gate),
        };
        // Time and cost grow with the square of the size but capacity only in step with it: size 1
        // has 30 and 200, size 3 has 270 and 1800, size 5 has 750 and 5000. Per helper, the
        // largest therefore costs five times as much as the smallest.
        for (short size = 1; size <= Sizes; size++)
            master.dispatch_rank.data.Add(
                new()
                {
                    dispatch_rank = size,
                    dispatch_capacity = size,
                    term_of_contract = 30 * size * size,
                    cost_quib = 200 * size * size,
                }
            );
        for (short place = 1; place <= places.Length; place++)
        {
            var (picture, home) = places[place - 1];
            Place(place, picture, (int)home);
            for (short size = 1; size <= Sizes; size++)
            {
                // The sum moves on by one with each size, so the five sizes of a place give jars
                // of five different winds, and neighbouring places start one wind apart. Place 6
                // with size 5 takes index 11 % 7 = 4. The 7 is the number of winds.
                var jar = Enum.GetValues<Wind>()[(place + size) % 7];
                // Ids run from 11 to 15 for the first place and from 61 to 65 for the sixth; the
                // registered job follows with 16 to 66. Rewards rise in steps by integer division:
                // sizes 1 to 5 give jars of grade 1, 1, 2, 2, 3 and pieces 1, 2, 2, 3, 3. The draw
                // ticket starts at size 4.
                Job(
                    master,
                    place,
                    size,
                    place * 10 + size,
                    EverydayPost,
                    Goods.Coins(1),
                    new Goods(Category.SOUL, Items.Jar(jar, Math.Min((size + 1) / 2, 3))),
                    new Goods(Category.TRAINING, Items.Whistle),
                    new Goods(Category.PIECE, Math.Min(size / 2 + 1, 3)),
                    size >= 4 ? new Goods(Category.GASHA_TICKET, Items.DrawTicket) : Goods.None
                );
            }
            // Urgent, and well paid.
            Job(
                master,
                place,
                RegisteredSize,
                place * 10 + Sizes + 1,
                RegisteredPost,
                Goods.Coins(1),
                new Goods(Category.PIECE, 3),
                new Goods(Category.GASHA_TICKET, Items.DrawTicket),
                new Goods(Category.ENERGY_TICKET, Items.Bun)
            );
        }
        // The parade takes helpers from anywhere.
        var parade = (short)(places.Length + 1);
        // Without homes the params array is empty, so no home is favoured here.
        Place(parade, "FestivalRing");
        // The parade is place 7 and its job is 70, just above the 66 where the ordinary places
        // end. A seventh ordinary place would move both numbers up.
        Job(
            master,
            parade,
            ParadeSize,
            parade * 10,
            ParadePost,
            new Goods(Category.EXCHANGE, Items.TandemPin),
            Goods.Coins(1),
            new Goods(Category.PIECE, 2)
        );
        var routes = new (Goods Price, int Uses)[]
        {
            (Goods.None, None),
            (Goods.None, None),
            (Goods.Prisms(300), None),
            // Closes after these deliveries, and can be opened again.
            (Goods.Coins(20_000), 10),
        };
        // The index starts at 0 and the ids at 1. A route's name has the same number as the route.
        foreach (var (index, (price, uses)) in routes.Index())
            master.dispatch_line.data.Add(
                new()
                {
                    dl_id = index + 1,
                    dl_name = index + 1,
                    dl_unlock_item_category = (short)price.Category,
                    dl_unlock_item_id = price.Id,
                    dl_unlock_item_num = price.Count,
                    dl_usage_count = (short)uses,
                }
            );

        void Place(short place, string picture, params int[] homes) =>
            master.dispatch_place.data.Add(
                new dispatch_place.Data
                {
                    dispatch_place_id = place,
                    place_group_id = place,
                    place_name = place,
                    place_asset_name = $"place_{picture}",
                    release_flag = 1,
                }.Fill("favorable_race#", homes)
            );
    }

    private static void Job(OriginalMasterData master, short place, short size, int job, short kind, params Goods[] drops)
    {
        // The null stands where other callers name a column for the counts, so the drops are
        // described by category and item alone.
        master.dispatch_drop_table.data.Add(
            new dispatch_drop_table.Data { dispatch_drop_table_id = job }.FillGoods("drop#_item_category", "drop#_item_id", null, drops)
        );
        // Name and type come from the same remainder, so they agree. Place 1 with size 1 gives 2 %
        // 4 + 1 = 3, which is Mend; sizes 1 to 4 of a place cover the four types and size 5
        // repeats the first. The registered job has the type of the everyday job of size 3 in its
        // place, and the parade's gives 9 % 4 + 1 = 2, Find.
        master.dispatch_master.data.Add(
            new()
            {
                dispatch_id = job,
                dispatch_category = kind,
                dispatch_rank = size,
                play_limit = 1,
                mission_name = (place + size) % 4 + 1,
                mission_type = (short)((place + size) % 4 + 1),
                dispatch_place_id = place,
                dispatch_drop_table_id = job,
                icon_asset_name = kind == RegisteredPost ? "slip_special" : $"slip_{size}",
                release_flag = 1,
            }
        );
    }
}
