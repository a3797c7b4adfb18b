/*
 * Fills the master tables for the Tower, the monthly stamp events and one invitation, and has
 * Tandem and the crews add their own rows. The Tower builds each stair from a row of names and a
 * row of climbs: first the level row, then five landings with opponents, party, challenges and
 * layer, then the rewards. Nothing here looks rows up again; they refer to each other by numbers
 * computed from stair, landing or step, so a change to one formula must reach every table that
 * uses it. The stamp events differ only in number and dates and share one box and one group of
 * wishes.
 */
using System.Globalization;
using Vortan.Battle.Btl;
using Vortan.Content.Battle;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>What people do together or on the side: the Tower, Tandem, crews, the seven stamps and invitations.</summary>
internal static class Company
{
    /// <summary>
    /// Goes into columns that point at nothing, such as a party's arts cards, the text of the first
    /// three landings and the drops after a defeat.
    /// </summary>
    private const int None = -1;

    /// <summary>
    /// Appends without checking for rows that are already there, so a second call with the same
    /// master data would repeat the numbers of the Tower, the stamps and the invitation.
    /// </summary>
    public static void AddTo(OriginalMasterData master)
    {
        Tower(master);
        Tandem.AddTo(master);
        Crews.AddTo(master);
        Stamps(master);
        master.invite_event.data.Add(
            new()
            {
                invite_event_id = 1,
                creative_image_id = 1,
                special_mission_set_id = Missions.GoodCompany,
                event_begin_date = Dates.Start,
                event_end_date = Dates.End,
            }
        );
    }

    /// <summary>
    /// The level on the first landing of each stair, what every other one adds, and by how many percent opponents exceed their
    /// levels. A stair takes fifteen fighters, and few players have as many strong ones: the last landings are for complete
    /// collections.
    /// </summary>
    private static readonly (int First, int Step, int Might)[] climbs =
    [
        (22, 12, 0),
        (82, 12, 0),
        (182, 12, 0),
        (290, 25, 0),
        (460, 45, 0),
        (720, 85, 15),
    ];

    /// <summary>Texts of landings. Those of bosses are followed by one for each stair.</summary>
    private const int Numbered = 1,
        FourWait = 16,
        BossName = 20,
        BossHint = 30;

    /// <summary>Stairs of five landings.</summary>
    private static void Tower(OriginalMasterData master)
    {
        // One row for each stair, read together with the row of climbs at the same index: a
        // seventh row here without a seventh climb would throw. The order within a row decides who
        // meets whom, and the last name leads the boss landing.
        string[][] stairs =
        [
            ["Pim", "Dax", "Neri", "Rook", "Gorse"],
            ["Tovi", "Sela", "Okka", "Joss", "Brill"],
            ["Sabeth", "Vane", "Ione", "Bram", "Toll"],
            ["Cob", "Tansy", "Lull", "Alder", "Skep"],
            ["Sumac", "Wherry", "Gloam", "Nettle", "Hester"],
            ["Neri", "Dax", "Sabeth", "Maro", "Kesh"],
        ];
        // At the top, players meet their own hero.
        const string Last = "Wren";
        for (var stair = 1; stair <= stairs.Length; stair++)
        {
            // Grows from 0 to 3 over the first four stairs and stays there, so stairs five and six
            // get harder by level and might alone. The opponents' plan depends on it too.
            var difficulty = Math.Min(stair - 1, 3);
            var (first, step, might) = climbs[stair - 1];
            // Runs through 5, 6, 7 and starts again with the fourth stair. It chooses the battle
            // stage and, except on the boss landing, the music.
            var place = 5 + (stair - 1) % 3;
            // The reward number is that of the stair itself and points to the row added after the
            // landings.
            master.total_battle_level.data.Add(
                new()
                {
                    id = stair,
                    total_battle_id = Stories.NightBoat,
                    total_battle_level_id = stair,
                    total_battle_level = stair,
                    total_battle_point_rate = 100,
                    total_battle_level_creative = "",
                    total_battle_reward_id = stair,
                    // Higher stairs open one after the other, and say so themselves.
                    suggestion_begin_date = stair == 1 ? Dates.Start : "1900/01/01 00:00:00",
                }
            );
            for (var landing = 1; landing <= 5; landing++)
            {
                // The fifth landing of the third stair has number 305 and level 182 + 4 * 12 =
                // 230. The number serves as key of the party, the challenges and the layer, and
                // times ten as the base for the opponents.
                var (id, level) = (stair * 100 + landing, first + (landing - 1) * step);
                // Whole-number division makes the order matter: the value loses its last two
                // digits, is raised by the might, then rounded down to a multiple of 500. A party
                // of 123,456 on the third landing of the sixth stair gives 1234 * 130 = 160,420,
                // shown as 160,000. The first landing never gets a surcharge, the fifth of that
                // stair 60 percent.
                var strength = Opponents.PartyOf(master, level) / 100 * (100 + (landing - 1) * might) / 500 * 500;
                // Stairs one to three pass their own number and 0; later ones stay at 3 and pass 1
                // to 3 instead. The first drops below therefore differ only on the first three
                // stairs.
                var drops = Stories.Stage(Math.Min(stair, 3), landing, Math.Max(0, stair - 3));
                // First prizes of Normal include gifts that players already have when the Tower opens.
                var firstDrops = Stories.Stage(Math.Min(stair, 3), landing, Math.Max(1, stair - 3));
                // Landings that follow each other share as few opponents as possible. The fourth has four opponents, and three of them fight.
                var people = stairs[stair - 1];
                // Offsets from the landing's own place in the row, wrapping around at its end. On
                // the first stair, landing four has places 3, 4, 1, 0, which are Rook, Gorse, Dax
                // and Pim, and landing five has Gorse, Pim and Neri.
                int[] apart = landing == 4 ? [0, 1, 3, 2] : [0, 1, 3];
                string[] names = [.. apart.Select(step => people[(landing - 1 + step) % people.Length])];
                // Takes the place of Kesh, who would lead here. This has to happen before the
                // team, the plan and the voice line are chosen, as all three read the names.
                if (landing == 5 && stair == stairs.Length)
                    names[0] = Last;
                // The boss of a stair has a second health bar.
                var rise = landing == 5 ? FormChangeCondition.Dead_Story : FormChangeCondition.None;
                // The result is used twice: its rows become the Tower's characters, and their
                // numbers fill the party's places.
                var team = Opponents.Team(master, id * 10, names, level, strength, difficulty, rise, new(100, 250, 100));
                foreach (var member in team)
                    master.total_battle_character.data.Add(
                        new total_battle_character.Data
                        {
                            total_battle_character_id = member.story_character_id,
                            total_battle_character_name_id = member.story_character_name_id,
                            total_battle_character_level = level,
                            total_battle_character_star = member.story_character_star,
                        }.TakeFrom(member)
                    );
                // Each number takes one place in the party, even if the team has several rows with
                // it.
                master.total_battle_party.data.Add(
                    new total_battle_party.Data
                    {
                        total_battle_party_id = id,
                        total_battle_party_ai_asset_name = Plans.Of(names[0], difficulty),
                        total_battle_party_artscard_id1 = None,
                        total_battle_party_artscard_id2 = None,
                        use_boss_intro = (short)(landing == 5 ? 1 : 0),
                        boss_intro_asset_name = landing == 5 ? BossEntrances.Waits : "",
                        boss_intro_voice_cuesheet = Voices.Line(names[0], "intro"),
                        battle_bgm_asset_name = landing == 5 ? "bgm_btl_npc_boss_a" : Stories.MusicOf(place),
                    }.Fill(
                        "total_battle_party_character#_id",
                        Opponents.InOrder([.. team.Select(member => member.story_character_id).Distinct()], landing == 5)
                    )
                );
                // The last landing requires a Finisher.
                var isQuick = landing % 2 == 0;
                // Moves on by one deed with each landing and each stair, so neighbours get
                // different ones as long as the list has more than one. The boss landing needs at
                // least three entries.
                var deed = landing == 5 ? Stories.deeds[2].Second : Stories.deeds[(landing + stair) % Stories.deeds.Length].First;
                // The lists run in parallel: the same position holds a challenge's task, its
                // parameter and its points. Landings two and four ask for a win within 90, half of
                // the layer's time limit; the others ask that nobody is lost. The points add up to
                // 100.
                master.total_battle_challenge.data.Add(
                    new total_battle_challenge.Data { challenge_master_id = id, challenge_complete_point = 50 }
                        .Fill(
                            "challenge#_id",
                            [(int)TaskKind.BeatEveryOpponent, (int)(isQuick ? TaskKind.WinInTime : TaskKind.LoseNobody), (int)deed.Task]
                        )
                        .Fill("challenge#_param1", [1, isQuick ? 90 : 1, deed.Times], 0)
                        .Fill("challenge#_param2", [])
                        .Fill("challenge#_point", [50, 30, 20], 0)
                );
                // The third stair's boss has name 23 and hint 33. The two ranges are ten apart, so
                // an eleventh stair would run its names into the hints.
                master.total_battle_layer.data.Add(
                    new total_battle_layer.Data
                    {
                        id = id,
                        total_battle_level_id = stair,
                        total_battle_layer_id = landing,
                        total_battle_text_id =
                            landing == 5 ? BossHint + stair
                            : landing == 4 ? FourWait
                            : None,
                        total_battle_layer_name_id = landing == 5 ? BossName + stair : Numbered,
                        display_difficulty_type = strength,
                        battle_stage_id = (short)place,
                        battle_entry_person_limit = 3,
                        enemy_total_battle_party_id = id,
                        battle_limit_time = 180,
                        challenge_master_id = id,
                        total_battle_point = 100,
                        total_battle_first_drop_table_id = firstDrops,
                        total_battle_item_drop_table_win_id = drops,
                        total_battle_item_drop_table_lose_id = None,
                        total_battle_boss_type = (short)(landing == 5 ? 1 : 0),
                        element_boost_table_id = Favours.Table(id),
                    }.Fill("total_battle_sorty#_id", [])
                );
            }
            // These rewards have the numbers 1 to 6 and share their table with those of the point
            // steps, which begin at 11.
            master.total_battle_reward.data.Add(
                new()
                {
                    reward_table_id = stair,
                    table =
                    [
                        new()
                        {
                            reward_id = 1,
                            item_type = (int)Category.EXCHANGE,
                            item_id = Items.BellPin,
                            item_num = 50 * stair,
                        },
                        new()
                        {
                            reward_id = 2,
                            item_type = (int)Category.STONE,
                            item_num = 20 * stair,
                        },
                    ],
                }
            );
            // Each step of points has something else, and the last one the most.
            Goods[][] steps =
            [
                [new(Category.EXCHANGE, Items.BellPin, 50 * stair), Goods.Coins(5000 * stair)],
                [new(Category.ENERGY_TICKET, Items.Bun, stair), Goods.Prisms(20 * stair)],
                [new(Category.EXCHANGE, Items.BellPin, 100 * stair), new(Category.TRAINING, Items.Whistle, 2 * stair)],
                [new(Category.GASHA_TICKET, Items.DrawTicket, stair), Goods.Prisms(20 * stair)],
                [new(Category.EXCHANGE, Items.BellPin, 100 * stair), Goods.Prisms(60 * stair)],
            ];
            foreach (var (index, prizes) in steps.Index())
            {
                // The third step of the second stair has number 23. Ten steps or more would run
                // into the numbers of the next stair.
                var id = stair * 10 + index + 1;
                master.total_battle_reward.data.Add(
                    new()
                    {
                        reward_table_id = id,
                        table =
                        [
                            .. prizes.Select(
                                static (prize, place) =>
                                    new total_battle_reward.Table
                                    {
                                        reward_id = place + 1,
                                        item_type = (short)prize.Category,
                                        item_id = prize.Id,
                                        item_num = prize.Count,
                                    }
                            ),
                        ],
                    }
                );
                // The thresholds are 200, 400, 600, 800 and 1000 on every stair; only the prizes
                // grow with it.
                master.total_battle_point_reward.data.Add(
                    new()
                    {
                        id = id,
                        total_battle_level_id = stair,
                        total_battle_point = 200 * (index + 1),
                        total_battle_reward_id = id,
                        total_battle_point_Asset = $"{index + 1}",
                    }
                );
            }
        }
    }

    /// <summary>Each month has an event of its own, with one wish.</summary>
    private static void Stamps(OriginalMasterData master)
    {
        // Thirty years of events: the first begins in January 2020, and the last ends as 2050
        // begins.
        const int Months = 360;
        // Months past the twelfth carry over into the year, so 12 gives 2021/01/01 00:00:00. The
        // invariant culture keeps slashes and colons, which other cultures may replace with their
        // own separators.
        static string FirstOf(int month) =>
            new DateTime(2020, 1, 1).AddMonths(month).ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);

        // An event ends at the very moment the next one begins, so there is no gap between months.
        for (var month = 0; month < Months; month++)
            master.anniversary_event_master.data.Add(
                new()
                {
                    event_id = month + 1,
                    daily_item_max = 3,
                    box_table_id = 1,
                    wish_group_id = 1,
                    info_id = 1007,
                    begin_date = FirstOf(month),
                    end_date = FirstOf(month + 1),
                }
            );
        (Goods Goods, int Times)[] box =
        [
            (Goods.Prisms(50), 4),
            (new(Category.GASHA_TICKET, Items.DrawTicket), 10),
            (Goods.Coins(5000), 40),
            (new(Category.PIECE, 2), 40),
            (new(Category.ENERGY_TICKET, Items.Bun), 20),
        ];
        // The order matters, as the first prize is the featured one and the position gives the
        // number. The limits add up to 114 prizes.
        foreach (var (index, prize) in box.Index())
            master.anniversary_box_master.data.Add(
                new()
                {
                    box_table_id = 1,
                    box_item_id = index + 1,
                    featured_flag = (short)(index == 0 ? 1 : 0),
                    item_type = (short)prize.Goods.Category,
                    item_id = prize.Goods.Id,
                    item_num = prize.Goods.Count,
                    limit_count = prize.Times,
                }
            );
        // The mixed wish follows from the others by hand: 330 of 1000 prisms, 8 of 25 tickets and
        // 10 of 30 buns. Whoever changes one of those amounts has to adjust it as well.
        Goods[][] wishes =
        [
            [Goods.Prisms(1000)],
            [new(Category.GASHA_TICKET, Items.DrawTicket, 25)],
            [new(Category.SOUL, Items.Jar(Wind.Leaf, 3), 200)],
            [new(Category.ENERGY_TICKET, Items.Bun, 30)],
            // A third of three others.
            [Goods.Prisms(330), new(Category.GASHA_TICKET, Items.DrawTicket, 8), new(Category.ENERGY_TICKET, Items.Bun, 10)],
            // Which the heron refuses.
            [],
        ];
        // The position gives both the wish's number and its picture, so moving a wish changes
        // them. An empty wish is marked as a dummy wherever it stands.
        foreach (var (index, wish) in wishes.Index())
            master.anniversary_wish_master.data.Add(
                new anniversary_wish_master.Data
                {
                    wish_reward_id = index + 1,
                    wish_group_id = 1,
                    creative = index + 1,
                    dummy_flag = (short)(wish.Length == 0 ? 1 : 0),
                }.FillGoods("wish_item_category#", "item_id#", "item_num#", wish)
            );
    }
}
