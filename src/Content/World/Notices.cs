using Vortan.Data.Master;

namespace Vortan.Content.World;

/// <summary>Help pages, the guide, banners, and reasons to report somebody.</summary>
internal static class Notices
{
    /// <summary>What the touch of a banner does.</summary>
    private const int ChangeScene = 1;

    /// <summary>
    /// The guide's subjects by their fixed numbers: battle, party, boards, deliveries, yard, equipment, rarity, numbers, missions,
    /// harvests, trials, tales, specials, events, difficulty; crews from 44 on.
    /// </summary>
    private static readonly (short Category, int Pages)[] guides = [(64, 3), (39, 1), (9, 1), (15, 1), (11, 1), (18, 1), (60, 1), (29, 1), (17, 1), (26, 1), (59, 1), (75, 1), (77, 1), (76, 1), (65, 1), (10, 1), (57, 1), (41, 1), (42, 1), (43, 1), (12, 1), (55, 1), (31, 1),
        (3, 1), (4, 1), (5, 1), (56, 1), (7, 1), (44, 1), (45, 1), (46, 1), (47, 1), (48, 1)];

    /// <summary>Once a day, until the player has seen enough of it.</summary>
    private const short OpensUntilTicked = 2;

    public static void AddTo(OriginalMasterData master)
    {
        // Two pages of help for each subject.
        for (short page = 1; page <= 8; page++)
            master.help_content_master.data.Add(new() { id = page, help_type_id = (short)((page + 1) / 2), help_name = page, help_detail = page });
        for (short subject = 1; subject <= 4; subject++) master.help_list_master.data.Add(new() { id = subject, help_type_id = subject, help_type_name = subject });

        short detail = 1;
        foreach (var (title, (category, pages)) in guides.Index())
        {
            master.tutorial_category_master.data.Add(new() { id = category, category_id = category, title_id = (short)(title + 1) });
            for (var page = 0; page < pages; page++, detail++)
                master.tutorial_guide_master.data.Add(new() { id = detail, category_id = category, guide_asset_name = $"guide_{detail}", view_type = 1, detail_id = detail });
        }
        // Whoever chooses fighters should know which wind beats which.
        master.tutorial_image_master.data.Add(new() { target_scene_name = "CharacterSelect", image_name = "guide_winds", image_version = 1 });

        // Nobody hears of everything on the first day.
        Banner(master, 1, "banner_draw", 1, "GachaTop", Stories.Stage(1, 5));
        Banner(master, 2, "banner_regatta", 2, "StoryList_2", Stories.Stage(1, 8));
        Banner(master, 3, "banner_voyage", 3, "MissionList", Stories.Stage(2, 2));
        foreach (var (index, (picture, screen)) in new[] { ("banner_draw", "GachaTop"), ("banner_regatta", "StoryList_2"), ("banner_voyage", "MissionList"), ("banner_postcard", $"QRCodeStoryList_{Stories.GreetingsFromAbove}"),
                     ("banner_tandem", "DopHub") }.Index())
        {
            master.event_recommend.data.Add(new()
            {
                event_recommend_id = index + 1, action_type = ChangeScene, action_info = screen, banner_resource = picture, event_recommend_detail_id = index + 1, begin_date = Dates.Start, end_date = Dates.End,
            });
        }
        for (short reason = 1; reason <= 3; reason++) master.alert_reason.data.Add(new() { alert_reason_id = reason, alert_reason_name_id = reason, sort_param = reason });
    }

    private static void Banner(OriginalMasterData master, int id, string picture, int text, string screen, int afterStage) => master.rectangle_banner_master.data.Add(new()
    {
        banner_id = id, action_type = ChangeScene, action_info = screen, display_type = OpensUntilTicked, banner_resource = picture, banner_detail_id = text, display_order = (short)id, show_story_id = afterStage, hidden_story_id = -1,
        show_flag_jp = 1, show_flag_en = 1, show_flag_fr = 1, show_flag_de = 1, show_flag_zh = 1, show_flag_ko = 1, begin_date = Dates.Start, end_date = Dates.End,
    });
}
