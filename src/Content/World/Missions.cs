/*
 * Turns one list of missions into the master tables for mission sets, conditions, rewards and
 * banners. AddTo writes the sets first, then walks the list, where a mission's id tells its set,
 * and lets Voyages and SkyPoints add the rewards for the points that missions bring. Texts is
 * called apart from that and makes the words for title missions out of the titles' own texts. Both
 * sides build the same ids from Titles * 100, so they have to change together.
 */
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Jump = Vortan.Rules.Master.MissionJumpScene;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Content.World;

/// <summary>Missions, the Voyage with its miles, and sky points.</summary>
internal static class Missions
{
    /// <summary>
    /// A set's number is also the hundreds of its missions' ids and the id of its name, so a new
    /// number means new ids for its missions.
    /// </summary>
    public const int FirstFlight = 1,
        Daily = 2,
        Weekly = 3,
        Regatta = 4,
        Voyage = 5,
        ClearSkies = 6,
        GoodCompany = 7,
        NightLanterns = 8,
        StormWatch = 9,
        Titles = 10;

    /// <summary>Sets that belong to a voyage bring miles.</summary>
    private static readonly int[] voyages = [Voyage, ClearSkies, NightLanterns];

    /// <summary>
    /// The two codes are equal by chance of their columns: one goes into missionplan_unlock_type,
    /// the other into the condition_id of a trigger.
    /// </summary>
    private const int ChosenByPlayers = 2,
        StoryCleared = 2,
        VoyageLevels = 30;

    /// <summary>The id gives the set, and names the text.</summary>
    private sealed record Mission(int Id, int Condition, int Times, Jump Jump, Goods Reward, int Stage = -1);

    /// <summary>
    /// Static fields are set in the order in which they are written. These have to stand above the
    /// list of missions, which would otherwise take them up before they have a value.
    /// </summary>
    private static readonly Goods prisms = Goods.Prisms(50),
        ticket = new(Category.GASHA_TICKET, Items.DrawTicket),
        // Enough for one more star of a new fighter.
        star = new(Category.MULTI_SHARD, Items.StarterRibbon),
        few = Goods.Prisms(5),
        some = Goods.Prisms(30),
        miles = Goods.Coins(2000);

    /// <summary>
    /// The order here is the order on screen by sort id, so 109 comes between 105 and 106.
    /// Conditions from MissionCondition and BattleFeat end up in one column of numbers, so the two
    /// must not overlap. A stage at the end narrows the condition to that stage and also replaces
    /// the jump: AddTo then leads to the stage itself, whatever jump is written here.
    /// </summary>
    private static readonly Mission[] missions =
    [
        new(101, (int)MissionCondition.StageCleared, 1, Jump.StoryTop, prisms, Stories.Stage(1, 3)),
        new(102, (int)MissionCondition.Drawn, 1, Jump.GachaTop, star),
        new(103, (int)MissionCondition.LevelReached, 10, Jump.StoryTop, star),
        new(104, (int)MissionCondition.StageCleared, 1, Jump.StoryTop, prisms, Stories.Stage(1, 2)),
        new(105, (int)MissionCondition.PanelOpened, 5, Jump.SoulBoostCharacterSelect, ticket),
        // Brings the pins for the stall.
        new(109, (int)MissionCondition.StageCleared, 1, Jump.StoryTop, new(Category.EXCHANGE, Items.BellPin, 20), Stories.Stage(1, 8)),
        new(106, (int)MissionCondition.DeliverySent, 1, Jump.DispatchTop, prisms),
        new(107, (int)MissionCondition.PinsTraded, 1, Jump.ExchangeShop, prisms),
        new(108, (int)MissionCondition.FriendAdded, 1, Jump.FriendListScene, prisms),
        new(201, BattleFeat.Wins, 3, Jump.StoryTop, few),
        new(202, BattleFeat.StrikeArts, 10, Jump.StoryTop, few),
        new(203, BattleFeat.ShotArts, 10, Jump.StoryTop, few),
        new(204, BattleFeat.Dodges, 5, Jump.StoryTop, few),
        new(205, BattleFeat.Switches, 5, Jump.StoryTop, few),
        new(206, (int)MissionCondition.StaminaSpent, 10, Jump.StoryTop, few),
        new(207, (int)MissionCondition.DeliveryCollected, 1, Jump.DispatchTop, few),
        new(301, BattleFeat.Finishers, 3, Jump.StoryTop, some),
        new(302, BattleFeat.SpecialArts, 5, Jump.StoryTop, some),
        new(303, BattleFeat.Unhurt, 1, Jump.StoryTop, some),
        new(304, BattleFeat.Clashes, 3, Jump.StoryTop, some),
        new(305, BattleFeat.Wins, 15, Jump.StoryTop, some),
        new(306, (int)MissionCondition.EquipmentSold, 5, Jump.EquipListAndSale, some),
        new(307, (int)MissionCondition.PieceRank, 3, Jump.EquipPowerup, some),
        new(401, (int)MissionCondition.StageCleared, 5, Jump.StoryTop, prisms, Stories.EventStage(Stories.Regatta, 4)),
        new(402, (int)MissionCondition.StaminaSpent, 100, Jump.StoryTop, new(Category.EXCHANGE, Items.BunPin, 100)),
        new(501, BattleFeat.ExtraArts, 30, Jump.StoryTop, miles),
        new(502, BattleFeat.Dodges, 20, Jump.StoryTop, miles),
        new(503, BattleFeat.Wins, 10, Jump.StoryTop, miles),
        new(504, (int)MissionCondition.PanelOpened, 10, Jump.SoulBoostCharacterSelect, miles),
        new(601, BattleFeat.Dodges, 200, Jump.StoryTop, miles),
        new(602, BattleFeat.Finishers, 25, Jump.StoryTop, miles),
        new(701, (int)MissionCondition.GuestsInvited, 1, Jump.InviteTop, prisms),
        new(702, (int)MissionCondition.GuestsInvited, 3, Jump.InviteTop, ticket),
        new(703, (int)MissionCondition.GuestsInvited, 5, Jump.InviteTop, Goods.Prisms(200)),
        new(801, BattleFeat.SpecialArts, 100, Jump.StoryTop, miles),
        new(802, BattleFeat.Switches, 200, Jump.StoryTop, miles),
        new(803, BattleFeat.Wins, 80, Jump.StoryTop, miles),
        new(901, BattleFeat.Clashes, 10, Jump.StoryTop, prisms),
        new(902, BattleFeat.Unhurt, 3, Jump.StoryTop, new(Category.GASHA_TICKET, Items.DrawTicket, 3)),
        new(903, BattleFeat.Finishers, 15, Jump.StoryTop, new(Category.ENERGY_TICKET, Items.Bun, 3)),
        ForTitle(2, MissionCondition.DaysPlayed, 7, Jump.Home),
        ForTitle(Items.FirstLaterGrade, MissionCondition.DaysPlayed, 30, Jump.Home),
        ForTitle(Items.FirstLaterGrade + 1, MissionCondition.DaysPlayed, 100, Jump.Home),
        ForTitle(3, MissionCondition.BunEaten, 10, Jump.Home),
        ForTitle(4, MissionCondition.StageCleared, 1, Jump.StoryTop, Stories.Stage(2, 8)),
        ForTitle(5, MissionCondition.StageCleared, 1, Jump.StoryTop, Stories.Stage(3, 8)),
        ForTitle(6, MissionCondition.StageCleared, 10, Jump.StoryTop, Stories.Stage(3, 4)),
        ForTitle(7, MissionCondition.Drawn, 50, Jump.GachaTop),
        ForTitle(8, (MissionCondition)BattleFeat.Finishers, 20, Jump.StoryTop),
        ForTitle(Items.SecretTitle, MissionCondition.BattleLost, 10, Jump.StoryTop),
        ForTitle(10, MissionCondition.ShortcutTaken, 50, Jump.StoryTop),
        ForTitle(11, MissionCondition.RankedBattle, 100, Jump.OnlineBattleTop),
        ForTitle(12, MissionCondition.RankReached, 30, Jump.OnlineBattleTop),
        ForTitle(13, MissionCondition.RankReached, Versus.Ranks, Jump.OnlineBattleTop),
        ForTitle(14, MissionCondition.CupWins, 20, Jump.OnlineBattleTop),
        ForTitle(15, MissionCondition.CheerReceived, 50, Jump.CargoTop),
        ForTitle(16, MissionCondition.TandemWon, 50, Jump.StoryList),
        ForTitle(17, MissionCondition.GiantStopped, 1, Jump.StoryList),
        ForTitle(18, MissionCondition.CrewLed, 1, Jump.CargoTop),
        ForTitle(19, MissionCondition.TowerClimbed, 1, Jump.TotalBattleTop),
        ForTitle(20, MissionCondition.WishMade, 1, Jump.Home),
    ];

    /// <summary>
    /// Title 21 becomes mission 1021, and 1021 / 100 leads back to set 10. That works only for
    /// titles below 100. The reward is the title itself, so it can't drift from the id.
    /// </summary>
    private static Mission ForTitle(int title, MissionCondition condition, int times, Jump jump, int stage = -1) =>
        new(Titles * 100 + title, (int)condition, times, jump, new(Category.TITLE, title), stage);

    /// <summary>
    /// The condition of a title is listed once, next to the title. A secret stays hidden in this list too. Players who have the title
    /// see its name.
    /// </summary>
    public static IEnumerable<LanguageInfo> Texts(Kind kind, LanguageMasterData written)
    {
        // Sets the second text of a title apart from the first: title 12 has its condition at 1012
        // and its name at 11,012.
        const int Done = 10_000;
        // Other kinds of text get an empty list. For mission details, each title description gives
        // two entries: the condition, without the full stops at its end, Latin or Japanese, and
        // the title's name. The secret title has its condition replaced, but not its name. The
        // descriptions are turned into entries only as the caller goes through them.
        return kind != Kind.MISSION_DETAIL
            ? []
            : written
                .GetData(Kind.ITEM_TITLE_DETAIL)
                .info.SelectMany(words =>
                    new LanguageInfo[]
                    {
                        new(
                            Titles * 100 + words.id,
                            (words.id == Items.SecretTitle ? written.Text(Rules.Master.Texts.Pls.KeptSecret) : words.text).TrimEnd(
                                '.',
                                '。'
                            )
                        ),
                        new(Done + Titles * 100 + words.id, written.Text(Kind.ITEM_TITLE_NAME, words.id)),
                    }
                );
    }

    /// <summary>An event knows its missions by the picture that they share with it.</summary>
    private static int BannerOf(int set) => set == Regatta ? Stories.Regatta : set;

    public static void AddTo(OriginalMasterData master)
    {
        // A new set needs more than its row here: missions with its hundreds, a place in the list
        // of banners below if it is to have one, and for a voyage also an entry in the voyages
        // field and in Voyages.
        foreach (
            var (id, type) in new[]
            {
                (FirstFlight, MissionType.Beginner),
                (Daily, MissionType.Daily),
                (Weekly, MissionType.Weekly),
                (Regatta, MissionType.Event),
                (Voyage, MissionType.MissionPlan),
                (ClearSkies, MissionType.MissionPlan),
                (StormWatch, MissionType.Event),
                (GoodCompany, MissionType.Event),
                (NightLanterns, MissionType.MissionPlan),
                (Titles, MissionType.Normal),
            }
        )
            master.mission_set_master.data.Add(
                new()
                {
                    mission_set_id = id,
                    mission_name = id,
                    mission_type = (short)type,
                    mission_unlock_id = -1,
                    mission_start_date = Dates.Start,
                    mission_end_date = Dates.End,
                    release_flag = 1,
                }
            );

        // These missions cost an item.
        master.mission_set_unlock_master.data.Add(
            new()
            {
                mission_set_unlock_id = 1,
                mission_set_id = StormWatch,
                unlock_item_type = (short)Category.STONE,
                unlock_item_num = 30,
                begin_date = Dates.Start,
                end_date = Dates.End,
            }
        );

        // And has seen some weather before.
        master.mission_open_trigger.data.Add(
            new()
            {
                banner_id = StormWatch,
                condition_id = StoryCleared,
                condition_param1 = Stories.Stage(1, 6),
                lock_show_flag = 1,
            }
        );

        // Many missions share a condition, such as StageCleared, but the table gets one row for
        // each. Taking them from the list means that a newly used condition can't be forgotten.
        foreach (var condition in missions.Select(mission => mission.Condition).Distinct().Order())
            master.mission_condition.data.Add(new() { mission_condition_id = condition, mission_condition_text_id = 1 });
        foreach (var (place, mission) in missions.Index())
        {
            // Whole division drops the last two digits: 109 gives 1 and 1021 gives 10. A set
            // therefore has room for 99 missions.
            var set = mission.Id / 100;
            // Mission 401 has a stage, so param1 is 5, param2 holds type 8 with the stage, and the
            // jump goes to StoryDetail for that stage. Mission 201 has none, so param2 and
            // jump_param are -1 and its own jump stays. Voyage sets bring 100 miles and no sky
            // points; the others bring 10 sky points, and daily missions 10 miles as well. All
            // three voyage sets share the category of Voyage.
            master.mission_master.data.Add(
                new mission_master.Data
                {
                    mission_id = mission.Id,
                    mission_set_id = set,
                    banner_id = BannerOf(set),
                    // Without one, the list shows the missions' own picture.
                    missionlist_banner_id = set == Regatta ? Stories.Regatta : -1,
                    category_name = voyages.Contains(set) ? Voyage : set,
                    mission_detail_id = mission.Id,
                    mission_sort_id = (short)place,
                    missionlist_sort_id = (short)place,
                    reward_flarion_point = voyages.Contains(set) ? 0 : 10,
                    reward_mission_point =
                        voyages.Contains(set) ? 100
                        : set == Daily ? 10
                        : 0,
                    mission_condition_id = (short)mission.Condition,
                    param1_value = mission.Times,
                    param2_type = mission.Stage < 0 ? -1 : 8,
                    param2_value = mission.Stage,
                    param3_type = -1,
                    param3_value = -1,
                    param4_type = -1,
                    param4_value = -1,
                    jump_type = (short)(mission.Stage < 0 ? mission.Jump : Jump.StoryDetail),
                    jump_param = mission.Stage,
                }.FillGoods("reward_item#_category_id", "reward_item#_id", "reward_item#_count", mission.Reward)
            );
            // Daily missions are listed a second time, in a table of their own that points back to
            // the row above by id.
            if (set == Daily)
                master.mission_daily_master.data.Add(
                    new()
                    {
                        mission_set_id = Daily,
                        mission_daily_id = mission.Id,
                        mission_id = (short)mission.Id,
                    }
                );
        }
        // BannerOf has to be used here as for the missions, or the Regatta's row would not match
        // their banner_id. Titles is left out and gets no row.
        foreach (var banner in new[] { FirstFlight, Daily, Weekly, Regatta, Voyage, ClearSkies, GoodCompany, StormWatch, NightLanterns })
            master.recommend_mission_item.data.Add(
                new()
                {
                    banner_id = BannerOf(banner),
                    item_category_id_1 = (short)Category.STONE,
                    item_category_id_2 = (short)Category.GASHA_TICKET,
                    item_id_2 = Items.DrawTicket,
                    begin_date = Dates.Start,
                }
            );

        Voyages(master);
        SkyPoints(master);
        // The place in this array gives the id and the message, so a new order would put words
        // into another's mouth. The one in the middle has message type 0, the others 1.
        string[] messengers = ["Pim", "Cob", "Hester"];
        for (var i = 0; i < messengers.Length; i++)
            master.mission_complete_setting.data.Add(
                new()
                {
                    id = i + 1,
                    char_asset_name = $"face_{messengers[i]}",
                    voice_id = 100,
                    probability = 100,
                    message_type = (short)(i == 1 ? 0 : 1),
                    message_id = i + 1,
                    begin_date = Dates.Start,
                    end_date = Dates.End,
                    release_flag = 1,
                }
            );
    }

    /// <summary>
    /// Three voyages need four tracks, since each uses its own number and the next: 1 and 2, 2 and
    /// 3, 3 and 4. A level's gift depends on the track: on track 2, level 3 gives two keepsakes of
    /// size 2, level 4 gives 8000 coins, and level 10 gives 40 prisms and two whistles. Track 4
    /// stays at size 3, the largest there is. Level 30 asks for 1500 miles.
    /// </summary>
    private static void Voyages(OriginalMasterData master)
    {
        // The voyage's number and its set differ, as with voyage 3 and set 8: texts and missions
        // go by the set, while order, difficulty and tracks go by the number.
        foreach (var (id, set) in new[] { (1, Voyage), (2, ClearSkies), (3, NightLanterns) })
            master.missionplan_master.data.Add(
                new()
                {
                    missionplan_id = id,
                    order_num = id,
                    icon_name = $"{id}",
                    missionplan_name = set,
                    missionplan_explain_name = set,
                    missionplan_difficulty_level = id,
                    missionplan_reward_level = id,
                    missionplan_unlock_type = ChosenByPlayers,
                    missionplan_limittime = 28 * 24,
                    mission_set_id = set,
                    missionplan_freereward_id = id,
                    missionplan_premiumreward_id = id + 1,
                }
            );
        // The better track of a voyage is the free one of the next harder voyage.
        foreach (var track in Enumerable.Range(1, 4))
            master.missionplan_reward_master.data.Add(
                new()
                {
                    missionplan_reward_id = track,
                    table =
                    [
                        .. Enumerable
                            .Range(1, VoyageLevels)
                            .Select(level =>
                                new missionplan_reward_master.Table { missionplan_level = level, need_missionpoint = level * 50 }.FillGoods(
                                    "reward_item#_category_id",
                                    "reward_item#_id",
                                    "reward_item#_count",
                                    [
                                        level % 5 == 0 ? Goods.Prisms(20 * track)
                                        : level % 5 == 3 ? new Goods(Category.PIECE, Math.Min(track, 3), 2)
                                        : Goods.Coins(1000 * level * track),
                                        .. level % 10 == 0 ? [new Goods(Category.TRAINING, Items.Whistle, 2)] : Array.Empty<Goods>(),
                                    ]
                                )
                            ),
                    ],
                }
            );
    }

    /// <summary>One row for each level of the player. Every tenth level is a goal to look forward to.</summary>
    private static void SkyPoints(OriginalMasterData master)
    {
        for (var step = 1; step <= 200; step++)
        {
            // The first test that fits wins, so the order matters: 20 could be a ticket or a bun,
            // but gives prisms. Step 15 gives a ticket, 12 a bun, and 8 coins, because buns start
            // only after 10. Coins grow with the step: 2100 at step 1, 2800 at step 8.
            var gift =
                step % 10 == 0 ? Goods.Prisms(100)
                : step % 5 == 0 ? new Goods(Category.GASHA_TICKET, Items.DrawTicket)
                // The first levels fill the stamina themselves.
                : step % 2 == 0 && step > 10 ? new Goods(Category.ENERGY_TICKET, Items.Bun)
                : Goods.Coins(2000 + step * 100);
            // The sum grows by a little more each time, and whole division by 10 rounds it down:
            // step 1 needs 20, step 2 has 42 and needs 40, step 3 has 66 and needs 60, and step
            // 200 needs 43,800. Neighbours differ by at least 22 before rounding, so no two steps
            // need the same number.
            master.flarion_point_master.data.Add(
                new()
                {
                    flarion_point_reward_id = step,
                    // Missions give ten each, so steps are multiples of ten.
                    need_flarion_point = (step * 20 + step * (step - 1)) / 10 * 10,
                    flarion_point_reward_item_category = (short)gift.Category,
                    flarion_point_reward_item_id = gift.Id,
                    flarion_point_reward_item_num = gift.Count,
                    flarion_point_reward_item_display = (short)(step % 10 == 0 ? 1 : 0),
                }
            );
        }
    }
}
