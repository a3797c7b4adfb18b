/*
 * Checks the game's pictures against its tables without opening a screen. One test draws each item
 * icon, and Assert.All reports all the failures together. The other collects the picture keys that
 * the holders derive from the rows of many master tables, then asks the content pack whether it
 * has a picture of that bundle and name.
 */
using Vortan.Assets.Holders;
using Vortan.Content;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using static Vortan.Assets.Holders.RecommendPopHolder;

namespace Vortan.Tests;

public sealed class PictureTests
{
    // One thing without a picture would leave the file of all of them unmade.
    [Fact]
    public void EveryItemCanBePainted() =>
        Assert.All(
            new ContentPack().Pictures.All.Where(static picture => picture.Bundle == PictureBundles.ItemIcons),
            static picture => picture.Draw(.1f)
        );

    /// <summary>Names that screens request by the picture tables; a wrong one would only show as a tile when its screen opens.</summary>
    [Fact]
    public void PicturesThatScreensAskForExist()
    {
        using var world = new World();
        using var entered = world.Enter();
        using var _ = world.Enter();
        var pack = new ContentPack();
        var master = pack.Master;
        // Has to come before the array below, whose queries all run while it is built. It wraps
        // the same master tables that those queries read.
        new SceneObject("master").Add(new DataBaseRoot(new MasterFiles(Path.GetTempPath(), "a key for tests."), host: null!, master));
        // The keys come from the holders' own methods wherever a screen has one, so a changed
        // naming rule is tested as well. The hero's part multiplies: with two rows of forms, form
        // 0 in front of them, three costumes and four accessories there are 3 * 3 * 4 = 36 looks,
        // and each asks for a face and a card. The mark of a look goes into the face's key as an
        // argument, and is appended to the bundle name for the card.
        PictureKey[] asked =
        [
            .. master.story_main.data.SelectMany(static row => Both(StoryHolder.Type.Main, row.creative_image_id)),
            .. master.story_event.data.SelectMany(static row => Both(StoryHolder.Type.Event, row.creative_image_id)),
            .. master.stage_master.data.Select(static row => StoryHolder.GetMapSpriteAsset(row.battle_stage_id)),
            .. master.character_property_master.data.SelectMany(static row =>
                new[] { PictureBundles.Face(row.character_id), CharacterDetailedHolder.GetCard(row.character_id) }
            ),
            // The hero in each form and outfit.
            .. from form in master.avatar_form_change.data.Select(static row => row.ID).Prepend(0)
            from costume in master.item_avatar_costume.data
            from accessory in master.item_avatar_accessory.data
            let mark = HeroLook.MarkOf(form, new(costume.item_id, accessory.item_id))
            let card = CharacterDetailedHolder.GetCard(CharacterID.Ondri_01_9000)
            from picture in new[] { PictureBundles.Face(CharacterID.Ondri_01_9000, mark), card with { Bundle = card.Bundle + mark } }
            select picture,
            .. master.title_setting.data.SelectMany(static row => new[] { TitleHolder.GetLeft(row), TitleHolder.GetRight(row) }),
            .. master.gasha_pack.data.Select(static row => GashaBannerHolder.GetAsset(row.creative_image_id)),
            .. master.tutorial_guide_master.data.Select(static row => TutorialHolder.GetTutorialBannerSprite(row.id)),
            .. master.tutorial_image_master.data.Select(static row => TutorialHolder.GetTutorialImageSprite(row.target_scene_name)),
            .. master.rectangle_banner_master.data.Select(static row => PictureBundles.Large(row.banner_resource)),
            .. master.login_bonus_first_master.data.Select(static row => LoginBonusHolder.GetFirstBannerData(row.login_bonus_first_id)),
            .. master.login_bonus_comeback_master.data.Select(static row =>
                LoginBonusHolder.GetComebackBannerData(row.login_bonus_comeback_id)
            ),
            .. master.medal_group_master.data.Select(static row => MedalShopHolder.GetAssetTop(row.creative_id)),
            .. master.invite_event.data.Select(static row => InviteHolder.GetTopBanner(row.creative_image_id)),
            .. master.missionplan_master.data.Select(static row => MissionPlanHolder.GetBannerData(row.icon_name)),
            .. master.dispatch_place.data.Select(static row => DispatchHolder.GetAsset(row.place_group_id)),
            .. master.training_place.data.Select(static row => TrainingHolder.GetAsset(row.training_group_id)),
            .. master.movie_content_master.data.Select(static row => PictureBundles.Large(row.banner_resource)),
            .. master.recommend_notification.data.SelectMany(static row => Enum.GetValues<AssetTags>().Select(tag => GetSprite(tag, row))),
        ];
        // Guards the next check, which would also pass if the tables were empty and nothing was
        // asked for.
        Assert.True(asked.Length > 200);
        // None is the key of a row that has no picture, so it isn't missing. Several rows may
        // share a picture, and Distinct names each missing one once.
        Assert.Empty(asked.Where(picture => picture != PictureKey.None && !pack.Pictures.Has(picture.Bundle, picture.Name)).Distinct());

        // A story has two pictures under one id, one for the top and one for the list.
        static PictureKey[] Both(StoryHolder.Type type, int id) =>
            [StoryHolder.GetTopSpriteAsset(type, id), StoryHolder.GetListSpriteAsset(type, id)];
    }
}
