using Vortan.Api;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using static Vortan.Data.Master.PictureBundles;

namespace Vortan.Assets.Holders;

// Which picture belongs to what, by the part of the game that shows it. Screens hand the answer to a picture view, which
// loads it and lets go of it; the world's painters use the same names.

public static class StoryHolder
{
    public enum Type
    {
        Main,
        Event,
    }

    public static PictureKey GetTopSpriteAsset(Type type, int id) => Large($"story_{(type == Type.Main ? "main" : "event")}_{id}");

    public static PictureKey GetListSpriteAsset(Type type, int id) => Large($"story_{(type == Type.Main ? "mlist" : "elist")}_{id}");

    /// <summary>The giant of an event while it stands, in the list and above its map.</summary>
    public static PictureKey GetStoryListRaidBossSpriteAsset(int storyMasterId) => Large($"story_elist_raid_boss_{storyMasterId}");

    public static PictureKey GetTopRaidBossSpriteAsset(int storyMasterId) => Large($"story_event_raid_boss_{storyMasterId}");

    /// <summary>The place where a battle happens, as the ground of a map.</summary>
    public static PictureKey GetMapSpriteAsset(int stageId) => Large($"story_event_map_bg_{stageId:00}");
}

/// <summary>What lies behind pages that have no picture of their own.</summary>
public static class PageHolder
{
    /// <param name="place">As stages are called: OldQuay.</param>
    public static PictureKey GetGround(string place) => Large($"page_{place}");

    /// <summary>Where a chapter of the main story happens.</summary>
    public static PictureKey GetChapter(int creativeId) => Large($"page_story_{creativeId}");
}

/// <summary>A fighter's large pictures. The hero appears in the clothes chosen for her.</summary>
public static class CharacterDetailedHolder
{
    /// <summary>Fills a card, with scenery behind the fighter.</summary>
    /// <param name="isAwakened">Awakened fighters have another picture.</param>
    public static PictureKey GetCard(int charaId, bool isAwakened = false) =>
        Of(charaId, isAwakened && DataBaseRoot.IsExist && Rules.Awakening.IsPossible(DataBaseRoot.Original, charaId) ? "awakened" : "card");

    private static PictureKey Of(int charaId, string name) =>
        DataBaseRoot.IsExist && DataBaseRoot.Original.character_property_master.GetData(charaId) is { } row
            ? new(Cards + row.character_asset_name + HeroLook.Of(charaId).Mark, name)
            : PictureKey.None;
}

/// <summary>The two who stand on the title screen.</summary>
public static class TitleHolder
{
    public static PictureKey GetLeft(title_setting.Data row) => new(Titles + row.chara_img_left, row.chara_img_left);

    public static PictureKey GetRight(title_setting.Data row) => new(Titles + row.char_img_right, row.char_img_right);
}

public static class TutorialHolder
{
    public static PictureKey GetTutorialBannerSprite(int id) =>
        Large(DataBaseRoot.Original.tutorial_guide_master.GetData(id)?.guide_asset_name);

    public static PictureKey GetTutorialImageSprite(string sceneName) =>
        Large(DataBaseRoot.Original.tutorial_image_master.data.Find(row => row.target_scene_name == sceneName)?.image_name);

    public static PictureKey GetCommonImageSprite(string name) => Large(name);
}

public static class GashaBannerHolder
{
    public static PictureKey GetAsset(int creativeId) => Large($"gasha_{creativeId}");

    /// <summary>The banner on the button of a single pack.</summary>
    public static PictureKey GetExAsset(gasha_pack.Data pack) => Large(pack.gasha_pack_ex);
}

public static class EventBannerHolder
{
    public static PictureKey GetBanner(EventBanner banner) => Large(banner.BannerResource.ToString());
}

public static class LoginBonusHolder
{
    public static PictureKey GetBannerData(int id) => Large($"login_{id}");

    public static PictureKey GetFirstBannerData(int id) => Large(DataBaseRoot.Original.login_bonus_first_master.GetData(id)?.asset_name);

    public static PictureKey GetComebackBannerData(int id) =>
        Large(DataBaseRoot.Original.login_bonus_comeback_master.GetData(id)?.asset_name);

    public static PictureKey GetComebackItemData(int id, int day) =>
        Large(
            DataBaseRoot
                .Original.login_bonus_comeback_item.Rows(id)
                .FirstOrDefault(row => row.login_bonus_comeback_days == day)
                ?.icon_asset_name
        );
}

public static class RecommendPopHolder
{
    public enum AssetTags
    {
        Banner,
        Pop,
        Button,
    }

    public static PictureKey GetSprite(AssetTags tag, recommend_notification.Data row) =>
        Large(
            tag switch
            {
                AssetTags.Banner => row.notification_banner_id,
                AssetTags.Button => $"Recommend_pop_button_{row.prate_asset}",
                // A plate without a banner above it is the smaller one.
                _ => $"Recommend_pop_plate{(row.notification_banner_id == "-1" ? 'M' : 'L')}_{row.prate_asset}",
            }
        );
}

public static class MissionHolder
{
    public static PictureKey GetBannerData(int id) => Large($"mission_{id}");

    public static PictureKey GetGroupData(int id) => Large($"mission_elist_{id}");

    /// <summary>The picture of an event's missions: that of a story event, where the tables name one.</summary>
    public static PictureKey GetListData(mission_master.Data mission) =>
        mission.missionlist_banner_id < 0
            ? GetGroupData(mission.banner_id)
            : StoryHolder.GetListSpriteAsset(StoryHolder.Type.Event, mission.missionlist_banner_id);
}

public static class MissionPlanHolder
{
    public static PictureKey GetBannerData(string asset_name) => Large($"mission_planlist_{asset_name}");

    public static PictureKey GetIconData(string asset_name) => Large($"mission_plan_{asset_name}");
}

public static class MedalShopHolder
{
    public static PictureKey GetAssetTop(int id) => Large($"medal_top_{id}");

    public static PictureKey GetAssetList(int id) => Large($"medal_list_{id}");
}

public static class InviteHolder
{
    public static PictureKey GetTopBanner(int id) => Large($"invite_top_{id}");

    /// <summary>A small one, for the menu of all places.</summary>
    public static PictureKey GetMenuBanner(int id) => Large($"invite_menu_{id}");
}

public static class DispatchHolder
{
    public static PictureKey GetAsset(int groupId) =>
        Large(DataBaseRoot.Original.dispatch_place.data.Find(row => row.place_group_id == groupId)?.place_asset_name);
}

public static class TrainingHolder
{
    public static PictureKey GetAsset(int groupId) =>
        Large(DataBaseRoot.Original.training_place.data.Find(row => row.training_group_id == groupId)?.training_asset_name);
}
