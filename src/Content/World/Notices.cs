/*
 * Fills the master tables for help pages, the guide, banners, advice and reasons for reports, by
 * appending rows to the data it is handed. AddTo is the way in: it writes the help and guide
 * tables itself, passes the large banners to Banner, the turning ones to local functions, and the
 * advice to Advice. Rows of different tables find each other only through equal numbers, and many
 * of those numbers come from a place in an array. So the order of entries here is part of the
 * data. No state is kept between calls.
 */
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>Help pages, the guide, banners, and reasons for reports.</summary>
internal static class Notices
{
    /// <summary>Announces what a stage has put into the shop.</summary>
    public const int OfFrostPack = 4,
        OfFirstPack = 5;
    /// <summary>
    /// Serves as the banner's id, the number of its text and, through Banner, its place in the
    /// order.
    /// </summary>
    private const int OfInvitations = 7;
    /// <summary>
    /// Goes into mode_id. Being other than 0, it also makes Banner pick OpensOnce instead of
    /// OpensUntilTicked.
    /// </summary>
    private const short OfInvitePage = 2;

    /// <summary>What the touch of a banner does.</summary>
    private const int ChangeScene = 1;

    /// <summary>
    /// Built at run time from the numbers of the draw and the stage, so these can't be const. Large
    /// banners and turning ones share both targets, and pieces of advice use the second too: a
    /// change here moves them all.
    /// </summary>
    private static readonly string toHarbourDraw = $"GachaTop_{Draws.Harbour}",
        toRegatta = $"StoryList_20_{Stories.EventStage(Stories.Regatta, 1)}";

    /// <summary>The guide's subjects by their fixed numbers, each with a page of its own.</summary>
    private static readonly short[] guides =
    [
        64, // BattleMember
        26, // EventStoryBonus
        59, // EventStoryChallenge
        75, // EventStoryOriginal
        77, // EventStorySpecial
        5, // RareMedal
        7, // FriendBattle
        22, // Shop
        13, // SpecialArts
        66, // QRCodeScan
        69, // LevelSync
        68, // PlayerTitle
        38, // AlignSearchFake
        25, // PvPReward
        30, // TotalBattle
        3, // PvpBattle
        56, // RatingBattle
        4, // RatingSeason
        76, // EventStoryHowToPlay
        65, // StoryDifficulty
        74, // StoryPartSelect
        2, // LoginBonus
        71, // MutiZPowerUse
        0, // CharaExp
        1, // ZPower
        8, // StoryChallenge
        9, // SoulBoost
        10, // ClassUp
        11, // Training
        12, // TrainingDetail
        15, // Dispatch
        17, // MissionAndZLevel
        18, // EquipmentSet
        19, // EquipmentPowerUp
        21, // Customize
        23, // EnergyTank
        24, // SkipTicket
        29, // CharaStatus
        31, // TotalBattleRetry
        32, // TotalBattleRelease
        33, // SyntheticEquipmentList
        34, // SyntheticEquipment
        35, // SyntheticEquipmentComplete
        39, // AutoSelectAndPartyPreset
        40, // MultiZPower
        41, // Plenty1st
        42, // Plenty2nd
        43, // Plenty3rd
        44, // Cargo
        45, // CargoEntry
        46, // CargoRanking
        47, // CargoBonus
        48, // CargoFunction
        49, // Dop
        50, // DopParty
        52, // DispatchCharacter
        53, // DispatchResult
        54, // DispatchSlot
        55, // TrainingCharacter
        57, // SoulBoostBulkUnlock
        58, // EquipmentSlotErase
        60, // GasyaCharactorRarity
        61, // BattlePowerAndAbilityBonus
        62, // MissionEnergyTank
        63, // StoryReward
        67, // PlayerStatus
        70, // Mission
        72, // MissionPlan
        73, // FriendshipRank
    ];

    /// <summary>
    /// Numbers of help subjects that are written twice: in the rows of their pages and in the row
    /// that lists the subject. Both must agree, which is why they have names.
    /// </summary>
    private const short PlacesHelp = 5,
        TandemHelp = 13;

    /// <summary>How often an announcement opens. Each day is only for those that are over after a few.</summary>
    private const short OpensDaily = 0,
        OpensOnce = 1,
        OpensUntilTicked = 2,
        ForWhomItIsOpen = 1;

    /// <summary>What a piece of advice is about: its colours tell.</summary>
    public const string Growing = "growing",
        Getting = "getting",
        Playing = "playing",
        Together = "together";

    /// <summary>
    /// Only adds and never clears or looks for existing rows, so it should run once for each
    /// master: a second run would add the same ids again.
    /// </summary>
    public static void AddTo(OriginalMasterData master)
    {
        // Nothing is offered while one of these is open.
        foreach (
            var screen in new[]
            {
                "Battle",
                "BattleResultFriend",
                "BattleResultOnline",
                "BattleResultRaid",
                "BattleResultStory",
                "BattleResultTournament",
                "BeforeBattleLoad",
                "DopBattleResult",
                "GachaProduction",
                "HomeDirectionFlow",
                "LoginBonusFlow",
                "StoryDemo",
                "TotalBattleResult",
                "TutorialPopupDialog",
            }
        )
            master.promo_ng_scene.data.Add(new() { scene_name = screen });
        // Two pages of help for each subject.
        for (short page = 1; page <= 8; page++)
            master.help_content_master.data.Add(
                new()
                {
                    id = page,
                    help_type_id = (short)((page + 1) / 2),
                    help_name = page,
                    help_detail = page,
                }
            );
        // These pages need a loop of their own because the halving above would put 9 and 10 under
        // subject 5 and 11 under subject 6. All three belong to subject 13.
        for (short page = 9; page <= 11; page++)
            master.help_content_master.data.Add(
                new()
                {
                    id = page,
                    help_type_id = TandemHelp,
                    help_name = page,
                    help_detail = page,
                }
            );
        // Pages that joined subjects out of step, so each names its own. A subject's pages need
        // not be neighbours: subject 2 has 3 and 4 from the first loop, then 12, 19 and 20. The
        // page number is also the number of its name and text, so a new page takes the next free
        // number, 27. The cast makes both numbers short, as the rows take them without one.
        foreach (
            var (page, subject) in ((short, short)[])
                [
                    (12, 2),
                    (13, 3),
                    (14, 4),
                    (15, PlacesHelp),
                    (16, PlacesHelp),
                    (17, PlacesHelp),
                    (18, PlacesHelp),
                    (19, 2),
                    (20, 2),
                    (21, 3),
                    (22, 3),
                    (23, PlacesHelp),
                    (24, 4),
                    (25, 1),
                    (26, 1),
                ]
        )
            master.help_content_master.data.Add(
                new()
                {
                    id = page,
                    help_type_id = subject,
                    help_name = page,
                    help_detail = page,
                }
            );
        // One row for each subject that the pages above use: 1 to 4, 5 and 13. A page with a new
        // subject needs its number here too.
        foreach (short subject in (short[])[1, 2, 3, 4, PlacesHelp, TandemHelp])
            master.help_list_master.data.Add(
                new()
                {
                    id = subject,
                    help_type_id = subject,
                    help_type_name = subject,
                }
            );

        // Index gives the place from 0 along with the value, so the place of a subject in the
        // array matters as much as its number.
        foreach (var (place, category) in guides.Index())
        {
            // Pages count from 1 in the order of the array: subject 64 gets page 1, subject 26
            // page 2, and subject 0 page 24. An entry put in the middle shifts the title, text and
            // picture of all that follow, so new ones belong at the end.
            var page = (short)(place + 1);
            // This row has the subject's fixed number as its id, while the next one has the page.
            // They meet in category_id.
            master.tutorial_category_master.data.Add(
                new()
                {
                    id = category,
                    category_id = category,
                    title_id = page,
                }
            );
            // The picture's name comes from the page and not from the subject: subject 64 shows
            // guide_1.
            master.tutorial_guide_master.data.Add(
                new()
                {
                    id = page,
                    category_id = category,
                    guide_asset_name = $"guide_{page}",
                    view_type = 1,
                    detail_id = page,
                }
            );
        }
        // These pictures hang on the name of a screen and take no number from the guide's pages,
        // so their order has no effect on those.
        foreach (
            var (screen, picture) in new[]
            {
                // Which wind beats which, shown when choosing fighters.
                ("CharacterSelect", "guide_winds"),
                // What the first refill with prisms brings.
                ("EnergyRecovery", "guide_refill"),
                // Who has fought in the Tower rests.
                ("TotalBattleListDetail", "guide_tired"),
            }
        )
            master.tutorial_image_master.data.Add(
                new()
                {
                    target_scene_name = screen,
                    image_name = picture,
                    image_version = 1,
                }
            );

        // Banners appear one after the other during the first days.
        Banner(master, 1, "banner_draw", 1, toHarbourDraw, Stories.Stage(1, 5));
        // Without a mode or last days, this one opens until it is ticked off, like the one before
        // it.
        Banner(master, 2, "banner_regatta", 2, toRegatta, Stories.Stage(1, 8));
        // Has -1 where others give a stage, and a mode other than 0, so it opens once.
        Banner(master, OfFrostPack, "banner_pack", OfFrostPack, "Shop", afterStage: -1, ForWhomItIsOpen);
        // Has the same mode as the other pack, but names a stage.
        Banner(master, OfFirstPack, "banner_first_pack", OfFirstPack, "Shop", Stories.Stage(1, 4), ForWhomItIsOpen);
        Banner(master, OfInvitations, "banner_invite", OfInvitations, "MissionList_7", afterStage: -1, OfInvitePage);
        // The last days replace the usual dates and make it open daily, although its mode is 0.
        // Its id puts it before the invitations in the order, even though it is added after them.
        Banner(
            master,
            6,
            $"story_event_{Stories.ParadePostman:0000}",
            6,
            "ExchangeShopTop",
            Stories.Stage(1, 8),
            lastDays: (Dates.ParadeLastDays, Dates.ParadeEnd)
        );
        // The first of the turning banners tells what goes on this week.
        foreach (var week in Stories.AllWeeks)
        {
            // Each week takes two ids from 100 on, far from the standing banners' 1 to 5: week
            // number 3 gets 106 and 107. Days count from 0, so with Thursday as 3 a week starts on
            // Monday.
            const int FirstOfWeeks = 100,
                Thursday = 3;
            // Forked Road has words of its own, number 6. Other events share number 7.
            var ofEvent = week.Event == Stories.ForkedRoad ? 6 : 7;
            // Forked Road is opened by its event number, the others by the number of their first
            // stage.
            var screen =
                week.Event == Stories.ForkedRoad ? $"SelectionStory_{week.Event}" : $"StoryList_20_{Stories.EventStage(week.Event, 1)}";
            // The event has the banner until Thursday and the parade from then on. Both use the
            // same moment as end and beginning, so the week has no gap.
            Turning(FirstOfWeeks + 2 * week.Number, week.Event, screen, ofEvent, week.Day(0), week.Day(Thursday));
            // The words follow the parade's place in Stories.Parades: the first gets 8, the second
            // 9. Each week's parade must be in that array, since IndexOf gives -1 for a missing
            // one and the words would be 7, those of an event. Reordering the array changes which
            // words go with which parade.
            Turning(
                FirstOfWeeks + 2 * week.Number + 1,
                week.Parade,
                $"SelectionStory_{week.Parade}",
                8 + Array.IndexOf(Stories.Parades, week.Parade),
                week.Day(Thursday),
                week.Day(7)
            );
        }
        // The place in this list gives both id and words, 1 to 5. The weekly banners' words start
        // at 6, so a sixth entry would share its words with Forked Road unless those numbers move
        // too.
        foreach (
            var (index, (picture, screen)) in new[]
            {
                ("banner_draw", toHarbourDraw),
                ("banner_regatta", toRegatta),
                ("banner_voyage", "MissionList_5"),
                ("banner_postcard", $"QRCodeStoryList_{Stories.GreetingsFromAbove}"),
                ("banner_tandem", "DopHub"),
            }.Index()
        )
            AddTurning(index + 1, picture, screen, index + 1, Dates.Start, Dates.End);
        Advice(master);
        // The order here is the order of display. An entry with -1 for its drops gets display type
        // 1 with stones as the item, the others type 0 with their drop table. Colours go round in
        // threes, so the eight entries get 0, 1, 2, 0, 1, 2, 0, 1. Only the first has no effect
        // flag. The three giants share words 6.
        foreach (
            var (index, (content, type, drops, words)) in new[]
            {
                (Stories.EventStage(Stories.Regatta, 1), 1, 1, 2),
                (Stories.EventStage(Stories.Regatta, 4), 1, 1, 3),
                (Stories.TwoOnOneKite, 4, -1, 4),
                (Stories.ForkedRoad, 5, -1, 5),
                (Stories.LaundryDay, 2, -1, 7),
                (Stories.EventStage(Stories.ParadePostman, Stories.GiantEpisode), 6, -1, 6),
                (Stories.EventStage(Stories.ParadeCook, Stories.GiantEpisode), 6, -1, 6),
                (Stories.EventStage(Stories.ParadeCaptain, Stories.GiantEpisode), 6, -1, 6),
            }.Index()
        )
            master.recommended_content.data.Add(
                new()
                {
                    content_id = content,
                    content_type = (short)type,
                    drop_table_id = (short)drops,
                    display_item_type = drops < 0 ? 1 : 0,
                    display_item_category_id = (short)ItemCategory.Type.STONE,
                    display_item_id = 0,
                    overview_id = words,
                    contents_name_id = -1,
                    sort_no = (short)index,
                    panel_color = (short)(index % 3),
                    effect_flag = index == 0 ? 0 : 1,
                }
            );
        // One number serves as id, name and place in the list, so the reasons appear in the order
        // of their names' numbers.
        for (short reason = 1; reason <= 3; reason++)
            master.alert_reason.data.Add(
                new()
                {
                    alert_reason_id = reason,
                    alert_reason_name_id = reason,
                    sort_param = reason,
                }
            );

        // For banners whose picture follows from the number of a story, filled up to four digits:
        // 12 would become story_event_0012. The standing ones have named pictures and go straight
        // to AddTurning.
        void Turning(int id, int group, string screen, int words, string begin, string end) =>
            AddTurning(id, $"story_event_{group:0000}", screen, words, begin, end);

        // Writes into the master of the surrounding call. The screen is what action_info holds
        // because the action is ChangeScene.
        void AddTurning(int id, string picture, string screen, int words, string begin, string end) =>
            master.event_recommend.data.Add(
                new()
                {
                    event_recommend_id = id,
                    action_type = ChangeScene,
                    action_info = screen,
                    banner_resource = picture,
                    event_recommend_detail_id = words,
                    begin_date = begin,
                    end_date = end,
                }
            );
    }

    /// <summary>What helps after a defeat, and what a victory makes possible.</summary>
    private static void Advice(OriginalMasterData master)
    {
        // Numbers for condition_id. What a parameter means depends on the condition and its place:
        // the minutes are second for JobLeaves but third for DayEnds, and the event is first for
        // EventWon but the story is fifth for FirstSteps.
        const short ThingUsed = 1,
            ThingCame = 2,
            GearCame = 3,
            Drawn = 4,
            EventWon = 5,
            MainWon = 6,
            EventLost = 9,
            MainLost = 10,
            StairLost = 11,
            GiantStood = 12,
            RankedLost = 13,
            NotWithPlayer = 14,
            Rose = 17,
            FullyGrown = 18,
            FirstSteps = 20,
            CameBack = 21,
            WithoutCrew = 22,
            JobLeaves = 23,
            DayEnds = 24,
            OutOfBreath = 25;
        // Not the scale of the large banners: here 0 means once, while there 0 means daily. The
        // two sets must not be mixed.
        const short Once = 0,
            OnceDay = 2;
        // Several of these are the same number under different names, each telling what it means
        // in its place. Any also fills places that are left out.
        const int Any = -1,
            TooLittle = 1,
            Good = 1,
            HalfAnHour = 30,
            AnHour = 60,
            OnePieceEach = 1,
            FewPanels = 20,
            Untrained = 99,
            None = 0,
            Member = 1;
        (short Condition, int[] Params, string Screen, short Times, string About)[] advice =
        [
            (MainLost, [], "SoulBoostCharacterSelect", OnceDay, Growing),
            (MainWon, [Any, Any, Stories.Stage(1, 8)], $"GachaTop_{Draws.Courier}", Once, Getting),
            (EventWon, [Stories.Regatta], "ExchangeShopTop", Once, Getting),
            (WithoutCrew, [], "Guild", Once, Together),
            (Drawn, [Any, Any, TooLittle], "MissionList", OnceDay, Getting),
            (ThingCame, [(int)ItemCategory.Type.EXCHANGE, Items.BellPin], "ExchangeShopTop", Once, Getting),
            (RankedLost, [Any, Any, OnePieceEach], "EquipChangeSelect", OnceDay, Growing),
            (GiantStood, [Any, Any, Any, FewPanels], "SoulBoostCharacterSelect", OnceDay, Growing),
            (Rose, [], "SoulBoostCharacterSelect", Once, Growing),
            (JobLeaves, [Any, HalfAnHour], "DispatchTop", OnceDay, Getting),
            (GearCame, [Any, Good], "EquipChangeSelect", Once, Growing),
            (OutOfBreath, [], "Shop", OnceDay, Getting),
            (StairLost, [Any, Any, Any, Any, Any, OnePieceEach], "EquipChangeSelect", OnceDay, Growing),
            (NotWithPlayer, [Stories.Regatta, Any, Cast.Get("Cob").Id], "GachaTop", Once, Getting),
            (FullyGrown, [], "TrainingCategoryList", Once, Growing),
            (CameBack, [], "MissionList", OnceDay, Getting),
            (DayEnds, [Stories.Regatta, Any, AnHour], toRegatta, Once, Playing),
            (FirstSteps, [Any, Any, Any, Any, Stories.GreetingsFromAbove], $"QRCodeStoryList_{Stories.GreetingsFromAbove}", Once, Playing),
            (EventLost, [Any, Any, Untrained], "TrainingCategoryList", OnceDay, Growing),
            (Rose, [Cast.Get("Cob").Id, Member], toRegatta, Once, Playing),
            (ThingUsed, [(int)ItemCategory.Type.TRAINING, Items.Whistle, None], "DispatchTop", Once, Getting),
            (
                ThingCame,
                [(int)ItemCategory.Type.CONTENTS_TRIGGER_KEY, Items.GateKey],
                $"StoryList_20_{Stories.EventStage(Stories.LostAndFound, 1)}",
                Once,
                Playing
            ),
            (ThingCame, [(int)ItemCategory.Type.DISPATCH], "DispatchTop", Once, Getting),
        ];
        // The order of the list gives ids, words and order of display at once. An entry put in the
        // middle would give all later ones the words of their neighbours, so new ones belong at
        // the end.
        foreach (var (index, (condition, wanted, screen, times, about)) in advice.Index())
        {
            // Starts at 1, so the 23 entries take 1 to 23.
            var id = index + 1;
            // Places count from 1, and those beyond the list become -1. For JobLeaves, Param(2) is
            // 30 and Param(3) is -1; an empty list gives -1 in all eight. Only eight are read, so
            // a ninth value would be dropped.
            int Param(int place) => place <= wanted.Length ? wanted[place - 1] : Any;
            // Holds the condition alone. The notification that Say adds points back to it by this
            // id.
            master.contents_unlock.data.Add(
                new contents_unlock.Data
                {
                    unlock_id = id,
                    condition_id = condition,
                    condition_param1 = Param(1),
                    condition_param2 = Param(2),
                    condition_param3 = Param(3),
                    condition_param4 = Param(4),
                    condition_param5 = Param(5),
                    condition_param6 = Param(6),
                    condition_param7 = Param(7),
                    condition_param8 = Param(8),
                }
            );
            // The same number is passed as the notification's id, as the condition it waits for
            // and as its words. Only the first steps bring a picture; the others pass -1, as Say
            // does by default.
            Say(id, id, id, screen, times, about, condition == FirstSteps ? "banner_postcard" : "-1");
        }
        // On the last two days of each Forked Road. Laundry Day is only open to some players.
        foreach (var week in Stories.AllWeeks.Where(static week => week.Event == Stories.ForkedRoad))
        {
            // Ids start at 100 to stay clear of the advice above. The words, 24, come right after
            // the last advice's 23, so one more piece of advice would need this number to move.
            const int FirstOfWeeks = 100,
                LeavesSoon = 24,
                Saturday = 5;
            // No row of conditions belongs to this one, so it passes Any and is bounded by its
            // dates: from day 5 to day 7, the end of the week. The event's turn goes into
            // label_type_id, which is Any for the rest.
            Say(
                FirstOfWeeks + week.Number,
                Any,
                LeavesSoon,
                // Its kind of events, where it stands in the list.
                $"StoryList_2_{(int)EventCategory.Original + 1}",
                Once,
                Playing,
                time: (week.EventTurn, week.Day(Saturday), week.Day(7))
            );
        }

        // Says how long the event of its time still lasts.
        void Say(
            int id,
            int condition,
            int words,
            string screen,
            short times,
            string about,
            string banner = "-1",
            (int Event, string Begin, string End)? time = null
        ) =>
            master.recommend_notification.data.Add(
                new()
                {
                    recommend_notification_id = id,
                    condition_param = condition,
                    display_order = (short)id,
                    prate_asset = about,
                    notification_title_id = words,
                    notification_text_id = words,
                    notification_banner_id = banner,
                    action_type = ChangeScene,
                    action_info = screen,
                    display_type = times,
                    label_type_id = time?.Event ?? Any,
                    condition_reset_date = "-1",
                    limit_time = -1,
                    begin_date = time?.Begin ?? Dates.Start,
                    end_date = time?.End ?? Dates.End,
                }
            );
    }

    /// <summary>
    /// Adds one large banner. Last days are looked at first, then the mode: with last days it opens
    /// daily whatever the mode, with mode 0 until ticked, with another mode once. Without last days
    /// it runs from Dates.Start to Dates.End. The id is also the place in the order, so it must be
    /// unique and fit into a short.
    /// </summary>
    private static void Banner(
        OriginalMasterData master,
        int id,
        string picture,
        int text,
        string screen,
        int afterStage,
        short mode = 0,
        (string Begin, string End)? lastDays = null
    ) =>
        master.rectangle_banner_master.data.Add(
            new()
            {
                banner_id = id,
                action_type = ChangeScene,
                action_info = screen,
                display_type =
                    lastDays != null ? OpensDaily
                    : mode == 0 ? OpensUntilTicked
                    : OpensOnce,
                mode_id = mode,
                banner_resource = picture,
                banner_detail_id = text,
                display_order = (short)id,
                show_story_id = afterStage,
                hidden_story_id = -1,
                show_flag_jp = 1,
                show_flag_en = 1,
                show_flag_fr = 1,
                show_flag_de = 1,
                show_flag_zh = 1,
                show_flag_ko = 1,
                begin_date = lastDays?.Begin ?? Dates.Start,
                end_date = lastDays?.End ?? Dates.End,
            }
        );
}
