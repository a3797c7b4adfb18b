/*
 * Fills the master tables of items and gives other code the ids to name them by. AddTo is the way
 * in: it appends table after table, hands the same master to TitlesOf and CardFaces, and ends with
 * the avatar's forms. Rows point to texts, pictures and one another by number alone, so nothing
 * here notices an id without a partner. Jar and RibbonOf work out the ids that depend on a wind,
 * and AddTo uses them for its own rows, so that callers and tables agree.
 */
using Vortan.Data.Characters;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>Everything that lies in the player's chest, except equipment. Names and descriptions have the item's own id.</summary>
internal static class Items
{
    /// <summary>Ribbons beyond a fighter's last rank become ribbon pins.</summary>
    public const int RibbonPin = 1;
    /// <summary>
    /// An id counts only within its own table, so 1 is a whistle, a bun and a draw ticket at once.
    /// Within a table the ids must differ, as those of the four pins do. VeteranRibbon has to stay
    /// the highest fixed ribbon, because RibbonOf counts on from it: the first wind's ribbon is 4 +
    /// 1 + 0 = 5.
    /// </summary>
    public const int BunPin = 3,
        BellPin = 2,
        TandemPin = 70001,
        DrawTicket = 1,
        Whistle = 1,
        Bun = 1,
        Roll = 2,
        Tank = 1,
        Shortcut = 0,
        GateKey = 1,
        CupTicket = 1,
        BlankRibbon = 1,
        StarterRibbon = 2,
        HarbourRibbon = 3,
        VeteranRibbon = 4;
    /// <summary>
    /// The two card numbers are bases: outfit 3 gives face 100,003 and title 14 gives 100,114.
    /// TitlesOf takes FirstLaterGrade and all titles above it for later grades of EarlyBird, so a
    /// title of another kind can't simply follow 23.
    /// </summary>
    public const int CourierCards = 100_000,
        TitleCards = 100_100,
        Titles = 23,
        /// <summary>For days played: three grades with missions, and one that no list names until it comes as a gift.</summary>
        EarlyBird = 2,
        FirstLaterGrade = 21,
        YearTitle = 23,
        SecretTitle = 9,
        CupWinner = 14,
        GiantCatcher = 17,
        /// <summary>Praise that is open to all. The rest has to be won.</summary>
        FreeSignals = 5,
        Signals = 8,
        Outfits = 4,
        RainCoat = 2,
        Trinkets = 5;
    private const int Many = 9_999_999;

    /// <summary>A card face that an awakened fighter gives.</summary>
    public const short OfAwakened = 1;

    /// <summary>
    /// The place in this array, from 0, goes into the ids of jars and wind ribbons. GetValues sorts
    /// by the enum's numbers, so a new wind between two others would shift the ids of those after
    /// it.
    /// </summary>
    private static readonly Wind[] winds = Enum.GetValues<Wind>();

    /// <summary>A jar of wind in one of three sizes.</summary>
    public static int Jar(Wind wind, int size) => (Array.IndexOf(winds, wind) + 1) * 10 + size;

    /// <summary>A blank ribbon for fighters of one wind.</summary>
    public static int RibbonOf(Wind wind) => VeteranRibbon + 1 + Array.IndexOf(winds, wind);

    /// <summary>
    /// Rows are only appended, and nothing looks for one that is already there, so a master should
    /// pass through here once. The ids must be unique within each table before they get here.
    /// </summary>
    public static void AddTo(OriginalMasterData master)
    {
        foreach (var category in Enum.GetValues<Category>())
            master.item_category.data.Add(
                new()
                {
                    item_category_id = (short)category,
                    item_category_name_id = (short)category,
                    visible_exchange_limit_item = (short)(category is Category.STONE or Category.QUIB ? 1 : 0),
                }
            );

        // Here wind is the place in the array, not the enum's value. It becomes color_id as it is,
        // while detail_id adds one; the three sizes of a wind share that description.
        for (var wind = 0; wind < winds.Length; wind++)
        for (short size = 1; size <= 3; size++)
        {
            // First wind, size 2: (0 + 1) * 10 + 2 = 12. Second wind, size 3: 23. Sizes have to
            // stay below 10, or they would run into the next wind's ids.
            var id = Jar(winds[wind], size);
            master.item_soul.data.Add(
                new()
                {
                    item_id = id,
                    color_id = (short)wind,
                    size_id = size,
                    name_id = id,
                    detail_id = wind + 1,
                    num_limit = Many,
                    icon_asset_name = $"jar_{id}",
                    show_flag = 1,
                    release_flag = 1,
                }
            );
        }
        // Keepsakes have no wind, so the size alone is the id. The reward tracks in Missions hold
        // their size to 3 at most, to match this loop.
        for (short size = 1; size <= 3; size++)
            master.item_piece.data.Add(
                new()
                {
                    item_id = size,
                    size_id = size,
                    name_id = size,
                    detail_id = size,
                    num_limit = Many,
                    icon_asset_name = $"keepsake_{size}",
                    show_flag = 1,
                    release_flag = 1,
                }
            );

        // Both ribbons of a fighter have the fighter's own id, and don't clash because each kind
        // has its own table. One description serves all fighters.
        foreach (var member in Cast.Playable)
        {
            // Without a limit of its own, a ribbon's limit follows from the last rank.
            master.item_shard.data.Add(
                new()
                {
                    item_id = member.Id,
                    name_id = member.Id,
                    detail_id = 1,
                    num_limit = -1,
                    icon_asset_name = $"ribbon_{member.Id}",
                    release_flag = 1,
                }
            );
            master.item_awaken_shard.data.Add(
                new()
                {
                    item_id = member.Id,
                    name_id = member.Id,
                    detail_id = 1,
                    num_limit = Growth.AwakeningRibbons * Growth.Boards,
                    icon_asset_name = $"goldribbon_{member.Id}",
                    release_flag = 1,
                }
            );
        }
        // For all fighters, for those with few stars, from the harbour, with many stars, and of one wind.
        foreach (
            var (ribbon, power, fewestStars, mostStars, tag) in new (int, int, int, int, int?)[]
            {
                (BlankRibbon, 10, -1, -1, null),
                (StarterRibbon, 30, -1, 3, null),
                (HarbourRibbon, 20, -1, -1, (int)Home.Harbour),
                (VeteranRibbon, 40, 5, -1, null),
            }.Concat(Enum.GetValues<Wind>().Select(static wind => (RibbonOf(wind), 15, -1, -1, (int?)CharacterInfo.FirstWind + (int)wind)))
        )
            master.item_multi_shard.data.Add(
                new item_multi_shard.Data
                {
                    item_id = ribbon,
                    name_id = ribbon,
                    detail_id = ribbon,
                    num_limit = 9999,
                    power_count = power,
                    need_star_count = fewestStars,
                    limit_star_count = mostStars,
                    // The wind's sign tells the ribbons of winds apart.
                    icon_asset_name = $"blankribbon_{(ribbon > VeteranRibbon ? BlankRibbon : ribbon)}",
                    release_flag = 1,
                }.Fill("target_element_id_#", tag is { } asked ? [asked] : [])
            );

        master.item_training.data.Add(
            new()
            {
                item_id = Whistle,
                name_id = Whistle,
                detail_id = Whistle,
                num_limit = Many,
                icon_asset_name = "whistle",
                show_flag = 1,
                release_flag = 1,
            }
        );
        // A pin needs its place in this list as well as its constant, or it gets no row. Missions
        // pays out bell pins and bun pins by these ids.
        foreach (var pin in new[] { RibbonPin, BellPin, BunPin, TandemPin })
            master.item_medal.data.Add(
                new()
                {
                    item_id = pin,
                    name_id = pin,
                    detail_id = pin,
                    num_limit = Many,
                    icon_asset_name = $"pin_{pin}",
                    show_flag = 1,
                    release_flag = 1,
                    begin_date = Dates.Start,
                    end_date = Dates.End,
                }
            );
        master.item_gasha_ticket.data.Add(
            new()
            {
                item_id = DrawTicket,
                name_id = DrawTicket,
                detail_id = DrawTicket,
                num_limit = 9999,
                icon_asset_name = "drawticket",
                show_flag = 1,
                begin_date = Dates.Start,
                end_date = Dates.End,
                release_flag = 1,
            }
        );
        foreach (var (bun, stamina) in new[] { (Bun, 40), (Roll, 10) })
            master.item_energy.data.Add(
                new()
                {
                    item_id = bun,
                    name_id = bun,
                    detail_id = bun,
                    num_limit = 999,
                    value = stamina,
                    icon_asset_name = "bun",
                    show_flag = 1,
                    release_flag = 1,
                }
            );
        // The row's own id is 0, and Tank, which is 1, only picks the texts. Whoever looks for the
        // row by id therefore needs 0.
        master.item_energytank.data.Add(
            new()
            {
                item_id = 0,
                name_id = Tank,
                detail_id = Tank,
                num_limit = WorldSettings.Tank,
                value = 100,
                icon_asset_name = "tank",
            }
        );
        // Shortcut is 0, a real id in this table, so code that handles this item can't take 0 to
        // mean that there is none.
        master.item_skipticket.data.Add(
            new()
            {
                item_id = Shortcut,
                name_id = Shortcut,
                detail_id = Shortcut,
                num_limit = 999,
                icon_asset_name = "shortcut",
                release_flag = 1,
            }
        );
        master.item_tournament_ticket.data.Add(
            new()
            {
                item_id = CupTicket,
                name_id = CupTicket,
                detail_id = CupTicket,
                num_limit = 99,
                icon_asset_name = "cupentry",
                release_flag = 1,
            }
        );
        master.item_open_trigger.data.Add(
            new()
            {
                item_id = GateKey,
                name_id = GateKey,
                detail_id = GateKey,
                num_limit = 99,
                icon_asset_name = "gatekey",
                release_flag = 1,
                limit_time = 72,
                begin_date = Dates.Start,
                end_date = Dates.End,
            }
        );

        // Room for equipment, room for parties, and what takes equipment apart again.
        for (var general = 1; general <= 3; general++)
            master.item_general.data.Add(
                new()
                {
                    item_id = general,
                    name_id = general,
                    detail_id = general,
                    // The stall sells five more lists in all.
                    num_limit = general switch
                    {
                        2 => 5,
                        3 => 999,
                        _ => 50,
                    },
                    icon_asset_name = $"general_{general}",
                    release_flag = 1,
                }
            );
        // Stamps count from 0 to 6, unlike signals and outfits, which start at 1. Their texts and
        // pictures follow: the first is stamp_0.
        for (var stamp = 0; stamp < 7; stamp++)
            master.item_wishorb.data.Add(
                new()
                {
                    item_id = stamp,
                    name_id = stamp,
                    detail_id = stamp,
                    num_limit = 1,
                    icon_asset_name = $"stamp_{stamp}",
                    release_flag = 1,
                }
            );
        for (var signal = 1; signal <= Signals; signal++)
            master.item_message.data.Add(
                new()
                {
                    item_id = signal,
                    name_id = signal,
                    detail_id = 1,
                    num_limit = 1,
                    message_content_id = signal,
                    icon_asset_name = $"signal_{signal}",
                    release_flag = 1,
                }
            );
        // CardFaces loops up to the same constant, so a higher Outfits adds an outfit here and a
        // card face there, and each needs its own picture.
        for (short outfit = 1; outfit <= Outfits; outfit++)
            master.item_avatar_costume.data.Add(
                new()
                {
                    item_id = outfit,
                    name_id = outfit,
                    detail_id = outfit,
                    num_limit = 1,
                    icon_asset_name = $"outfit_{outfit}",
                    release_flag = 1,
                }
            );
        for (short trinket = 1; trinket <= Trinkets; trinket++)
            master.item_avatar_accessory.data.Add(
                new()
                {
                    item_id = trinket,
                    name_id = trinket,
                    detail_id = trinket,
                    num_limit = 1,
                    icon_asset_name = $"trinket_{trinket}",
                    release_flag = 1,
                }
            );

        TitlesOf(master);
        CardFaces(master);
        // These condition codes are for forms alone. Among the card faces, 1 stands for an
        // awakened fighter instead of a cleared stage.
        const short Everybodys = 0,
            Cleared = 1,
            NewForm = 7017;
        foreach (var (place, wind) in Battle.Windborne.Forms.Index())
        {
            var (form, isFirst) = (place + 1, place == 0);
            // The id counts from 1, the offsets from 0. So the second form has id 2, ability
            // Windborne + 1, next form OtherForm + 1 and text 7018, and opens with
            // Stories.Stage(3, 1). The first form needs neither stage nor text, hence -1. The four
            // reserve abilities don't depend on the form.
            master.avatar_form_change.data.Add(
                new avatar_form_change.Data
                {
                    form_change_id = (short)form,
                    name_id = form,
                    detail_id = form,
                    main_ability_id = Abilities.Windborne + place,
                    next_form_id = (short)(FighterTables.OtherForm + place),
                    icon_asset_name = $"form_{form}",
                    // The effects are drawn by the page on which she changes.
                    effect_asset_name = isFirst ? "FormWind" : "FormStorm",
                    unlock_condition = isFirst ? Everybodys : Cleared,
                    unlock_condition_param = isFirst ? -1 : Stories.Stage(place + 2, 1),
                    // The story already shows her in it.
                    mode_param = isFirst ? 0 : 1,
                    change_text_id = isFirst ? -1 : NewForm + place,
                    release_flag = 1,
                }.Fill("z_ability_id#", [.. Enumerable.Range(1, 4).Select(static step => Abilities.Reserve(Cast.Avatar, step))])
            );
        }
    }

    /// <summary>Two card faces are open to all, an awakened fighter gives their own, and some come with an outfit or a title.</summary>
    private static void CardFaces(OriginalMasterData master)
    {
        const short Everybodys = 0,
            Owned = 2;
        // The number of rows so far becomes sort_num, so the order of the calls below is the order
        // of the faces. The first parameter is narrowed to short and must not exceed 32,767: it
        // takes a category or a fighter's id, while an owned item's id goes into the second. A
        // surprise clears the flag not_have_visible.
        void Add(int id, short condition, int first = -1, int second = -1, bool isSurprise = false) =>
            master.cardsleeve_corellation.data.Add(
                new()
                {
                    id = id,
                    get_condition = condition,
                    get_param_1 = (short)first,
                    get_param_2 = second,
                    sort_num = (short)master.cardsleeve_corellation.Count,
                    not_have_visible = (short)(isSurprise ? 0 : 1),
                    card_asset_name = id < 0 ? "sleeve_0" : $"sleeve_{id}",
                }
            );
        Add(-1, Everybodys);
        Add(CourierCards, Everybodys);
        // Starts at 2, so the first outfit brings no face of its own. The faces here are 100,002
        // to 100,004.
        for (var outfit = 2; outfit <= Outfits; outfit++)
            Add(CourierCards + outfit, Owned, (int)Category.AVATAR_COSTUME, outfit);
        foreach (var member in Cast.Playable.Where(FighterTables.CanAwaken))
            Add(member.Id, OfAwakened, member.Id);
        // Gives 100,114, 100,117 and 100,109, in this order. Only the last is a surprise, since
        // its face would give the secret title away.
        foreach (var title in new[] { CupWinner, GiantCatcher, SecretTitle })
            Add(TitleCards + title, Owned, (int)Category.TITLE, title, isSurprise: title == SecretTitle);
    }

    /// <summary>
    /// Each title gets two rows under one id: the item, and the parameters with its group, grade
    /// and bonus. All of these are worked out from the title's number, so check the ranges below
    /// before a number changes.
    /// </summary>
    private static void TitlesOf(OriginalMasterData master)
    {
        for (var category = 1; category <= 3; category++)
            master.item_title_category.data.Add(new() { title_category_id = category, title_category_name_id = category });
        for (var plate = 1; plate <= 3; plate++)
            master.item_title_plate.data.Add(
                new()
                {
                    title_plate_id = plate,
                    plate_asset_name = $"titleplate_{plate}",
                    release_flag = 1,
                }
            );
        // OpenSky is the second grade of GaleProof.
        const int GaleProof = 12,
            OpenSky = 13,
            OfVersus = 2;
        for (var title = 1; title <= Titles; title++)
        {
            // True for 21, 22 and 23. By number alone they would fall into category 3 and into
            // groups of their own, so the choices below ask for this too.
            var isLaterGrade = title >= FirstLaterGrade;
            // Titles 1 to 9 and 21 to 23 come to category 1, 10 to 15 to category 2, and 16 to 20
            // to category 3.
            var category =
                title <= 9 || isLaterGrade ? 1
                : title <= 15 ? OfVersus
                : 3;
            // A group joins the grades of one title: 12 with 13, and 2 with 21, 22 and 23. Other
            // titles stand alone.
            var group =
                title == OpenSky ? GaleProof
                : isLaterGrade ? EarlyBird
                : title;
            // Titles 21, 22 and 23 get grades 2, 3 and 4. Health then follows as 400 + 100 *
            // grade: 500 for title 2, 600 for 21, 800 for 23. Title 13 keeps the stat of its
            // group, 1 + 12 % 5 = 3, but with 40 points instead of 20.
            var grade =
                title == OpenSky ? 2
                : isLaterGrade ? title - FirstLaterGrade + 2
                : 1;
            // Titles of Versus count while the player has them, each for another stat. The others must be worn, and raise health.
            var (stat, points) =
                category == OfVersus ? (1 + group % 5, title == OpenSky ? 40 : 20)
                : title == GiantCatcher ? (0, 900)
                : (0, 400 + 100 * grade);
            // All players have the first title.
            master.item_title.data.Add(
                new()
                {
                    item_id = title,
                    name_id = title,
                    detail_id = title,
                    num_limit = 1,
                    title_type = (short)(title == 1 ? 0 : 1),
                    flag_use_ghost = (short)(title <= 8 ? 1 : 0),
                }
            );
            // Stats and points are two lists matched by position, so both ask the same questions:
            // title 22 gets stat 0 with 700 and stat 1 with 20, and title 1 gets nothing in
            // either. Rarity and plate come from one remainder, which keeps the plate within the
            // three above: title 14 has rarity 2 and plate 3.
            master.item_title_param.data.Add(
                new item_title_param.Data
                {
                    title_id = title,
                    title_category = category,
                    title_rarity = (short)(title % 3),
                    title_group_id = group,
                    title_status_rank = grade,
                    item_invisible_flag = (short)(title == YearTitle ? 1 : 0),
                    title_status_config_flag = (short)(category == OfVersus ? 0 : 1),
                    // Until the end of the parade, its giants' title gives a bonus.
                    title_status_event_flag = (short)(title == GiantCatcher ? 1 : 0),
                    item_secret_flag = (short)(title == SecretTitle ? 1 : 0),
                    title_status_begin_date = title == GiantCatcher ? Dates.ParadeBegins : Dates.Start,
                    title_status_end_date = title == GiantCatcher ? Dates.ParadeEnd : Dates.End,
                    title_plate_id = 1 + title % 3,
                }
                    // The third grade adds a little attack.
                    .Fill(
                        "title_status#_id",
                        title == 1 ? []
                            : grade > 2 ? [stat, 1]
                            : [stat]
                    )
                    .Fill(
                        "title_status#_param",
                        title == 1 ? []
                            : grade > 2 ? [points, 20]
                            : [points],
                        0
                    )
            );
        }
    }
}
