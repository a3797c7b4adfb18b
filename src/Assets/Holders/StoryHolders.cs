/*
 * Keeps the pictures of stories, the title screen and the tutorial in asset slots, one holder
 * class for each. Constructors create the slots through Slot, which also registers them for
 * clearing in DisposeAll. A screen first calls a Load or Add method, waits for its callback, and
 * then asks the matching Get method with the same key. The callback alone doesn't prove that there
 * is a picture: where a table has no matching row, it runs at once and nothing is loaded.
 */
using Vortan.Assets.Bundles;
using Vortan.Data.Master;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

public sealed class StoryHolder : HolderBase
{
    /// <summary>
    /// The values are indexes into the top and list arrays, so their order must match the order in
    /// which the constructor fills these.
    /// </summary>
    public enum Type { Main, Event }

    private readonly AssetSlot<Sprite>[] top, list;
    /// <summary>
    /// Rising and map share one name pattern but are separate slots, so that the same id can stand
    /// for a different file in each.
    /// </summary>
    private readonly AssetSlot<Sprite> rising, map, listBoss, topBoss;

    public StoryHolder(AssetLoader loader) : base(loader)
    {
        top = [Slot<Sprite>(Creative + "story_main_{0}"), Slot<Sprite>(Creative + "story_event_{0}")];
        list = [Slot<Sprite>(Creative + "story_mlist_{0}"), Slot<Sprite>(Creative + "story_elist_{0}")];
        (rising, map) = (Slot<Sprite>(Creative + "{0}"), Slot<Sprite>(Creative + "{0}"));
        (listBoss, topBoss) = (Slot<Sprite>(Creative + "story_elist_raid_boss_{0}"), Slot<Sprite>(Creative + "story_event_raid_boss_{0}"));
    }

    /// <summary>Both banners of a story.</summary>
    public void LoadSpriteAsset(Type type, int id, Action? onFinish)
    {
        // Counts both requests down, so onFinish runs once, after the second has reported. The
        // number must equal the requests that follow: with a higher one the caller would wait
        // forever.
        var done = After(2, onFinish);
        LoadEventSpriteAsset(type, id, done);
        LoadElistSpriteAsset(type, id, done);
    }

    public void LoadEventSpriteAsset(Type type, int id, Action? onFinish) => top[(int)type].Load(id, onFinish);
    public void LoadElistSpriteAsset(Type type, int id, Action? onFinish) => list[(int)type].Load(id, onFinish);
    /// <summary>
    /// The file name fills the pattern, while the id is the key; GetRisingSpriteAsset therefore
    /// needs only the id.
    /// </summary>
    public void LoadRisingSpriteAsset(int id, string fileName, Action? onFinish) => rising.Load(id, onFinish, fileName);
    public void LoadEventMapSpriteAsset(int id, string fileName, Action? onFinish) => map.Load(id, onFinish, fileName);
    public void LoadStoryListRaidBossSpriteAsset(int id, Action? onFinish) => listBoss.Load(id, onFinish);
    public void LoadTopRaidBossSpriteAsset(int id, Action? onFinish) => topBoss.Load(id, onFinish);

    public Sprite? GetTopSpriteAsset(Type type, int id) => top[(int)type].Get(id);
    public Sprite? GetListSpriteAsset(Type type, int id) => list[(int)type].Get(id);
    public Sprite? GetRisingSpriteAsset(int id) => rising.Get(id);
    public Sprite? GetEventMapSpriteAsset(int id) => map.Get(id);
    public Sprite? GetStoryListRaidBossSpriteAsset(int id) => listBoss.Get(id);
    public Sprite? GetTopRaidBossSpriteAsset(int id) => topBoss.Get(id);

    /// <summary>Pictures stay over a visit to another screen, unless their bundles go too.</summary>
    public override void DisposeAll(bool isAssetBundleClear) { if (isAssetBundleClear) base.DisposeAll(true); }
}

public sealed class TitleHolder : HolderBase
{
    private readonly AssetSlot<SpriteData> logo;
    private readonly AssetSlot<Sprite> character;

    public TitleHolder(AssetLoader loader) : base(loader) => (logo, character) = (Slot<SpriteData>(PictureBundles.Logo), Slot<Sprite>(PictureBundles.Titles + "{0}"));

    public void AddLocalizeData(Action? onFinish) => logo.Load(0, onFinish);
    public SpriteData? GetLocalizeData() => logo.Get(0);

    /// <summary>The two who stand on the title screen: 0 left, 1 right.</summary>
    public void AddCharacterObject(int id, Action? onFinish)
    {
        // Here id chooses a row of title_setting, not a side. The sides are the fixed keys 0 and 1
        // below, which GetCharacter takes.
        if (DataBaseRoot.Original.title_setting.GetData(id) is not { } row) { onFinish?.Invoke(); return; }
        var done = After(2, onFinish);
        character.Load(0, done, row.chara_img_left);
        character.Load(1, done, row.char_img_right);
    }

    public Sprite? GetCharacter(int id) => character.Get(id);
}

public sealed class TutorialHolder : HolderBase
{
    /// <summary>
    /// Guide is keyed by table id, image by row position and common by name. Guide 3 and image row
    /// 3 would collide in a single slot.
    /// </summary>
    private readonly AssetSlot<Sprite> guide, image, common;

    public TutorialHolder(AssetLoader loader) : base(loader) => (guide, image, common) = (Slot<Sprite>(Creative + "{0}"), Slot<Sprite>(Creative + "{0}"), Slot<Sprite>(Creative + "{0}"));

    /// <summary>-1 for screens without a picture.</summary>
    public static int GetTutorialImageId(string sceneName) => DataBaseRoot.Original.tutorial_image_master.data.FindIndex(row => row.target_scene_name == sceneName);

    public void AddTutorialBannerSprite(int id, Action? onFinish)
    {
        if (DataBaseRoot.Original.tutorial_guide_master.GetData(id) is { } row) guide.Load(id, onFinish, row.guide_asset_name);
        else onFinish?.Invoke();
    }

    public void AddTutorialImageSprite(string sceneName, Action? onFinish)
    {
        var id = GetTutorialImageId(sceneName);
        // Nothing is ever stored under -1, the key that GetTutorialImageSprite also arrives at for
        // such a screen.
        if (id < 0) onFinish?.Invoke();
        else image.Load(id, onFinish, DataBaseRoot.Original.tutorial_image_master.data[id].image_name);
    }

    public void AddCommonImageSprite(string imageName, Action? onFinish) => common.Load(imageName, onFinish);

    public Sprite? GetTutorialBannerSprite(int id) => guide.Get(id);
    public Sprite? GetTutorialImageSprite(string sceneName) => image.Get(GetTutorialImageId(sceneName));
    public Sprite? GetCommonImageSprite(string imageName) => common.Get(imageName);
}
