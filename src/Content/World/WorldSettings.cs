using Vortan.Content.Stages;
using Vortan.Rules.Master;

namespace Vortan.Content.World;

/// <summary>Settings by name, the title, loading pictures, tips and places to fight in.</summary>
internal static class WorldSettings
{
    public const int Tank = 9999;

    /// <summary>While the game starts, so many are shown before all others.</summary>
    private const int FirstTips = 3,
        GameStarts = 2,
        MoreInStories = 20,
        MoreInRanked = 21;
    private const short InItsTime = 2;

    /// <summary>What each kind of loading page tells, the most important first: battles, Versus, the game itself, Tandem.</summary>
    private static readonly (short Page, int[] Tips)[] tips =
    [
        (0, [1, 2, 3, 9, 18, 4, 13, 11, 12, 14]),
        (1, [1, 2, 3, 9, 4, 13, 11, 12, 14]),
        (GameStarts, [19, 15, 8, 16, 5, 17, 6, 7, 10]),
        (4, [1, 2, 3, 4, 13, 11, 12, 14]),
    ];

    private static readonly (string Name, string Value)[] common =
    [
        ("add_skipticket_num", "3"),
        ("casual_sync_class", "7"),
        ("casual_sync_flag", "1"),
        ("casual_sync_level", "1000"),
        ("casual_sync_rank", "7"),
        ("crystal_cost", "50"),
        ("default_chara_exp", "0"),
        ("default_preset_num", "3"),
        ("display_date_limit", "365"),
        ("max_equipment_num", "300"),
        ("max_friend_and_recv_num", "50"),
        ("max_invite_player_num", "10"),
        ("movie_end_time", "5"),
        ("movie_span", "7"),
        // Fighters who can awaken count as new when they come after this day.
        ("break_date", Dates.Start),
        ("max_instanced_item_num", "100"),
        ("official_twitter", "/pages/social"),
        ("official_website", "/pages/website"),
        ("pickchar_view_class", "7"),
        ("pickchar_view_level", "1000"),
        ("pickchar_view_rank", "7"),
        ("player_name_time_limit", "24"),
        ("prb_receive_limit", "50"),
        ("privacy_uri_ja", "/pages/privacy-ja"),
        ("privacy_uri_other", "/pages/privacy"),
        ("privatepolicy_ver", "1"),
        ("purchasable_amount_16_to_19", "10000"),
        ("purchasable_amount_under_16", "3000"),
        ("purchasable_stone_limit", "9999999"),
        ("review_again_days", "30"),
        ("serch_enable_flag", "1"),
        ("serch_save_flag", "1"),
        ("skip_count", "100"),
        ("st_lvup_recovery_num", "50"),
        ("st_recover_count_limit", "20"),
        ("st_recovery_second", "180"),
        ("st_tank_limit", $"{Tank}"),
        ("terms_uri_ja", "/pages/terms-ja"),
        ("terms_uri_other", "/pages/terms"),
        ("termsofservice_ver", "1"),
        ("tournament_code_show_flag", "1"),
        ("quib_exchange_rate", "100"),
        ("temp_cache_version", "2"),
        ("quib_limit", "9999999999"),
        ("dispatch_item_limit", "50"),
        ("support_uri_ja_ios", "/pages/support-ja"),
        ("support_uri_ja_android", "/pages/support-ja"),
        ("support_uri_other_ios", "/pages/support"),
        ("support_uri_other_android", "/pages/support"),
        ("character_popup_num", "12"),
        ("plentychar_view_class", "7"),
        ("plentychar_view_level", "1000"),
        ("plentychar_view_rank", "14"),
        ("plentychar_view_prank", "7"),
        // By these the help desk knows the game and reads who asks. A desk elsewhere has its own.
        ("support_link", string.Concat(Enumerable.Repeat("4f7269766", 15))),
        ("support_common_key", "HarbourOfTheKites"),
        ("support_salt", "LongHeronLanternPier"),
    ];

    public static readonly string[] Places =
    [
        "OldQuay",
        "MillMeadow",
        "FestivalRing",
        "SingingQuarry",
        "LanternPier",
        "FrostStairs",
        "GaleGate",
        "SunkenMill",
    ];

    /// <summary>Who looks down from the title, left and right. Each pair has a sky of its own: dawn, day, night.</summary>
    private static readonly (string Left, string Right)[] titlePairs = [("Kesh", "Maro"), ("Ione", "Bram"), ("Tovi", "Sela")];

    /// <summary>Above all ids that stand for ever.</summary>
    private const int FirstOfWeeks = 1000;

    /// <summary>An event has a host on the loading page, and a friend of theirs beside them on the title.</summary>
    private static (string Host, string Friend, short Sky) HostsOf(int story) =>
        story == Stories.ForkedRoad ? ("Pim", "Joss", (short)1) : ("Rook", "Dax", (short)0);

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var (name, value) in common)
            master.common_setting.data.Add(new() { keyname = name, value = value });

        foreach (var (index, (left, right)) in titlePairs.Index())
            Title(index + 1, (short)index, left, right, Dates.Start, Dates.End);
        foreach (var member in Cast.Playable.Where(member => member.Rarity == 2))
            Loading(member.Id, member.Name, 0, Dates.Start, Dates.End);
        foreach (var week in Stories.AllWeeks)
        {
            const int Wednesday = 2;
            var (host, friend, sky) = HostsOf(week.Event);
            Title(FirstOfWeeks + week.Number, sky, host, friend, week.Day(0), week.Day(7));
            Loading(FirstOfWeeks + week.Number, host, 1, week.Day(0), week.Day(Wednesday));
        }

        void Title(int id, short sky, string left, string right, string begin, string end) =>
            master.title_setting.data.Add(
                new()
                {
                    id = id,
                    type_id = sky,
                    chara_img_left = $"title_{left}",
                    char_img_right = $"title_{right}",
                    titlecall_voice = Voices.Line(left, "intro"),
                    priority = 1,
                    probability = 100,
                    begin_date = begin,
                    end_date = end,
                    release_flag = 1,
                }
            );

        // Those with priority come before all others, once in a run.
        void Loading(int id, string name, short priority, string begin, string end) =>
            master.loading_character.data.Add(
                new()
                {
                    id = id,
                    chara_asset_name = $"loading_{name}",
                    priority = priority,
                    probability = 100,
                    begin_date = begin,
                    end_date = end,
                    release_flag = 1,
                }
            );

        foreach (var (page, told) in tips)
        foreach (var (at, words) in told.Index())
            master.tips_master.data.Add(
                new()
                {
                    id = page * 100 + at + 1,
                    type = page,
                    localize_id = words,
                    // Other pages begin their list from the top each time, and would always show the same tips.
                    priority = (short)(page == GameStarts && at < FirstTips ? 1 : 0),
                    show_flag = 1,
                    begin_date = Dates.Start,
                    end_date = Dates.End,
                }
            );
        // What is special on weekends is one tip among the others.
        foreach (var (page, words) in new[] { (0, MoreInStories), (1, MoreInRanked), (GameStarts, MoreInStories) })
        foreach (var (week, (begin, end)) in Tailwinds.Weekends.Index())
            master.tips_master.data.Add(
                new()
                {
                    id = (page + 1) * FirstOfWeeks + week,
                    type = (short)page,
                    localize_id = words,
                    show_flag = InItsTime,
                    begin_date = begin,
                    end_date = end,
                }
            );
        foreach (var stage in StageDesign.All)
            master.stage_master.data.Add(
                new()
                {
                    battle_stage_id = stage.Id,
                    battle_stage_asset_name = $"Stage_{stage.Name}",
                    battle_stage_name_id = stage.Place,
                    // Only the first of a place's stages is listed.
                    show_flag = (short)(stage.Place == stage.Id ? 1 : 0),
                    release_flag = 1,
                }
            );
    }
}
