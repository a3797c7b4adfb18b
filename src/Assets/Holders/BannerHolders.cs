/*
 * Keeps the banners and other pictures that screens show, each holder with one AssetSlot per sort
 * of picture. A screen first calls an Add or Load method, which turns an id, a table row or a name
 * into a bundle name and starts the slot; after the callback, the matching Get method returns the
 * sprite, or null if it couldn't be had. Separate slots let one id stand for several pictures.
 * Where a name comes from a table or a caller, PictureHolder.Load handles the case of no picture,
 * so that callbacks come even then.
 */
using System.Collections;
using Vortan.Api;
using Vortan.Assets.Bundles;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

/// <summary>A holder of pictures that tables name. A row that is missing loads nothing, and the caller goes on.</summary>
public abstract class PictureHolder(AssetLoader loader) : HolderBase(loader)
{
    /// <summary>
    /// Puts the common prefix before the format. With the plain "{0}" the name given to a request
    /// is the rest of the bundle's name.
    /// </summary>
    protected AssetSlot<Sprite> Pictures(string format = "{0}", bool isLoading = true) => Slot<Sprite>(Creative + format, isLoading);

    /// <summary>
    /// Null, empty and "-1" mean no picture: the callback runs at once, so callers that count
    /// answers don't wait for ever. Otherwise the picture is held under the id while the name only
    /// picks the bundle; an id already held isn't loaded again, even under another name.
    /// </summary>
    protected static void Load(AssetSlot<Sprite> slot, int id, string? name, Action? onFinish)
    {
        if (string.IsNullOrEmpty(name) || name == "-1") onFinish?.Invoke();
        else slot.Load(id, onFinish, name);
    }
}

/// <summary>Pictures that stay over visits to other screens, until their bundles go too.</summary>
public abstract class LastingPictureHolder(AssetLoader loader) : PictureHolder(loader)
{
    /// <summary>
    /// A call with false is skipped entirely, so the slots keep their sprites.
    /// AssetHolderRoot.DisposeAllHolder passes true and does empty them.
    /// </summary>
    public override void DisposeAll(bool isAssetBundleClear) { if (isAssetBundleClear) base.DisposeAll(true); }
}

public sealed class GashaBannerHolder : LastingPictureHolder
{
    /// <summary>
    /// The banner slot is keyed by creative_image_id and the ex slot by gasha_pack_id, so GetAsset
    /// and GetExAsset expect different ids for one pack.
    /// </summary>
    private readonly AssetSlot<Sprite> banner, ex;

    public GashaBannerHolder(AssetLoader loader) : base(loader) => (banner, ex) = (Pictures("gasha_{0}"), Pictures());

    /// <summary>
    /// Only builds the path and loads nothing. It adds no "gasha_", so it matches the bundles of
    /// the ex slot, not those of the banner slot.
    /// </summary>
    public static string GetBannerAsset(string assetName) => Creative + assetName;

    public void AddAsset(int id, Action? onFinish) => banner.Load(id, onFinish);
    public void LoadExAsset(int id, string path, Action? onFinish) => Load(ex, id, path, onFinish);
    public Sprite? GetAsset(int id) => banner.Get(id);
    public Sprite? GetExAsset(int id) => ex.Get(id);

    /// <summary>All pictures of the draws that a list shows.</summary>
    public void AddAsset(IEnumerable<gasha_pack.Data> packs, Action? onFinish)
    {
        // Copied because the number of packs must be known before the first load starts, and the
        // sequence is then gone through again.
        var wanted = packs.ToArray();
        // Without packs no load would ever call done, so the caller is answered here.
        if (wanted.Length == 0) { onFinish?.Invoke(); return; }
        // Two answers per pack: 3 packs wait for 6. A pack without an ex picture still answers,
        // and packs that share a banner each get their own call.
        var done = After(wanted.Length * 2, onFinish);
        foreach (var pack in wanted)
        {
            AddAsset(pack.creative_image_id, done);
            LoadExAsset(pack.gasha_pack_id, pack.gasha_pack_ex, done);
        }
    }
}

public sealed class EventBannerHolder : PictureHolder
{
    private readonly AssetSlot<Sprite> banner, recommended;

    // The home screen is in use while its banners come.
    public EventBannerHolder(AssetLoader loader) : base(loader) => (banner, recommended) = (Pictures(isLoading: false), Pictures(isLoading: false));

    /// <summary>
    /// The resource is turned into text, so null becomes "" and counts as no picture, as does -1.
    /// </summary>
    public void AddBannerAsset(EventBanner banner, Action? onFinish) => Load(this.banner, banner.BannerId, $"{banner.BannerResource}", onFinish);
    public void AddRecomendAsset(int id, string spriteName, Action? onFinish) => Load(recommended, id, spriteName, onFinish);
    public Sprite? GetBanner(int id) => banner.Get(id);
    public Sprite? GetRecomend(int id) => recommended.Get(id);
}

public sealed class RectangleBannerHolder : PictureHolder
{
    private readonly AssetSlot<Sprite> banner;

    public RectangleBannerHolder(AssetLoader loader) : base(loader) => banner = Pictures();

    /// <summary>
    /// A missing row gives a null name, which Load answers at once.
    /// </summary>
    public void AddAsset(int id, Action? onFinish) => Load(banner, id, DataBaseRoot.Original.rectangle_banner_master.GetData(id)?.banner_resource, onFinish);
    public Sprite? GetAsset(int id) => banner.Get(id);
}

public sealed class LoginBonusHolder : PictureHolder
{
    private readonly AssetSlot<Sprite> banner, comebackItem, serial, comebackBanner, firstBanner;

    public LoginBonusHolder(AssetLoader loader) : base(loader) =>
        (banner, comebackItem, serial, comebackBanner, firstBanner) = (Pictures("login_{0}"), Pictures(), Pictures(), Pictures(), Pictures());

    /// <summary>One banner at a time: the first stays.</summary>
    public void AddBannerData(int id, Action? onFinish) => banner.Load(0, onFinish, id);
    /// <summary>
    /// Held by day alone: while day 3 of one bonus is held, a request for day 3 of another is
    /// answered with that picture.
    /// </summary>
    public void AddComebackItemData(int id, int day, Action? onFinish) => Load(comebackItem, day,
        DataBaseRoot.Original.login_bonus_comeback_item.data.Find(row => row.login_bonus_comeback_id == id && row.login_bonus_comeback_days == day)?.icon_asset_name, onFinish);
    public void AddSerialItemData(string assetName, int id, Action? onFinish) => Load(serial, id, assetName, onFinish);
    /// <summary>
    /// Kept under the fixed number 0, since GetComebackBannerData takes no id. While a banner is
    /// held, a request for another id loads nothing.
    /// </summary>
    public void AddComebackBannerData(int id, Action? onFinish) => Load(comebackBanner, 0, DataBaseRoot.Original.login_bonus_comeback_master.GetData(id)?.asset_name, onFinish);
    public void AddFirstBannerData(int id, Action? onFinish) => Load(firstBanner, 0, DataBaseRoot.Original.login_bonus_first_master.GetData(id)?.asset_name, onFinish);

    public Sprite? GetBannerData() => banner.Get(0);
    public Sprite? GetComebackItemData(int day) => comebackItem.Get(day);
    public Sprite? GetSerialData(int id) => serial.Get(id);
    public Sprite? GetComebackBannerData() => comebackBanner.Get(0);
    public Sprite? GetFirstBannerData() => firstBanner.Get(0);
}

public sealed class RecommendPopHolder : PictureHolder
{
    /// <summary>
    /// The values are indexes into slots, so a new tag needs a slot of its own there.
    /// </summary>
    public enum AssetTags { Banner, Pop, Button }

    private readonly AssetSlot<Sprite>[] slots;

    public RecommendPopHolder(AssetLoader loader) : base(loader) => slots = [Pictures(), Pictures(), Pictures()];

    public void LoadAsset(AssetTags tag, int id, Action? onFinish) =>
        Load(slots[(int)tag], id, DataBaseRoot.Original.recommend_notification.GetData(id) is { } row ? NameOf(tag, row) : null, onFinish);

    /// <summary>All that one notification shows.</summary>
    public IEnumerator AddAssetsProc(int id)
    {
        // One answer is expected per tag, and slots has as many entries as there are tags.
        // Pictures already held or without a name answer during the loop; if all do, the routine
        // ends without waiting a frame.
        var left = slots.Length;
        foreach (var tag in Enum.GetValues<AssetTags>()) LoadAsset(tag, id, () => left--);
        while (left > 0) yield return null;
    }

    public Sprite? GetSprite(AssetTags tag, int id) => slots[(int)tag].Get(id);

    /// <summary>The bundles of all notifications that may still come.</summary>
    public static IReadOnlyList<string> GetDLAssets() =>
    [
        .. DataBaseRoot.Original.recommend_notification.data.Where(static row => TimeFunction.GetUnixDateDateTime(row.end_date, false) > TimeFunction.NowDateTime)
            .SelectMany(static row => new[] { AssetTags.Banner, AssetTags.Button, AssetTags.Pop }.Select(tag => NameOf(tag, row))).Where(static name => name != "-1").Distinct().Select(static name => Creative + name),
    ];

    /// <summary>
    /// For a prate_asset of 3, the plate is Recommend_pop_plateM_3 without a banner and
    /// Recommend_pop_plateL_3 with one. GetDLAssets and LoadAsset both take names from here, so
    /// what is fetched ahead is what is loaded later.
    /// </summary>
    private static string NameOf(AssetTags tag, recommend_notification.Data row) => tag switch
    {
        AssetTags.Banner => row.notification_banner_id,
        AssetTags.Button => $"Recommend_pop_button_{row.prate_asset}",
        // A plate without a banner above it is the smaller one.
        _ => $"Recommend_pop_plate{(row.notification_banner_id == "-1" ? 'M' : 'L')}_{row.prate_asset}",
    };
}

public sealed class MissionHolder : PictureHolder
{
    private readonly AssetSlot<Sprite> banner, group;

    public MissionHolder(AssetLoader loader) : base(loader) => (banner, group) = (Pictures("mission_{0}"), Pictures("mission_elist_{0}"));

    public void AddBannerData(int id, Action? onFinish) => banner.Load(id, onFinish);
    public void AddGroupData(int id, Action? onFinish) => group.Load(id, onFinish);
    public Sprite? GetBannerData(int id) => banner.Get(id);
    public Sprite? GetGroupData(int id) => group.Get(id);
    /// <summary>
    /// Group pictures stay. Banners still loading aren't kept, but their callbacks run.
    /// </summary>
    public void DisposeBannerData() => banner.Clear();
}

/// <summary>Found by the name of their bundle: the asset in it is named alike.</summary>
public sealed class MissionPlanHolder : PictureHolder
{
    private readonly AssetSlot<Sprite> banner, icon, character;
    /// <summary>
    /// A name's place in this list is its id in all three slots. Names must not be removed or
    /// reordered, or held pictures would be found under the wrong name.
    /// </summary>
    private readonly List<string> names = [];

    public MissionPlanHolder(AssetLoader loader) : base(loader) => (banner, icon, character) = (Pictures("mission_planlist_{0}"), Pictures("mission_plan_{0}"), Pictures());

    public void AddBannerData(string asset_name, Action? on_finish) => Load(banner, IdOf(asset_name), asset_name, on_finish);
    public void AddIconData(string asset_name, Action? on_finish) => Load(icon, IdOf(asset_name), asset_name, on_finish);
    public void AddCharaIconData(string asset_name, Action? on_finish) => Load(character, IdOf(asset_name), asset_name, on_finish);
    public Sprite? GetBannerData(string asset_name) => banner.Get(IdOf(asset_name));
    public Sprite? GetIconData(string asset_name) => icon.Get(IdOf(asset_name));
    public Sprite? GetCharaIconData(string asset_name) => character.Get(IdOf(asset_name));

    /// <summary>
    /// Gives a new name the next number: "a" gets 0, "b" gets 1, and "a" again 0. The Get methods
    /// come here too, so asking for an unknown name registers it and finds nothing.
    /// </summary>
    private int IdOf(string name)
    {
        if (!names.Contains(name)) names.Add(name);
        return names.IndexOf(name);
    }
}
