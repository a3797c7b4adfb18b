/*
 * Keeps the pictures of single features such as dispatch, training, shops and invitations, in the
 * same way throughout: an Add method starts a load in an AssetSlot, and the Get method with the
 * same key returns the sprite once the callback has run. Bundle names come from a table row, from
 * the id itself or straight from the caller. Holders based on LastingPictureHolder ignore
 * DisposeAll(false); the movie and invite holders have no such exception.
 */
using Vortan.Assets.Bundles;
using Vortan.Data.Master;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

public sealed class DispatchHolder : LastingPictureHolder
{
    private readonly AssetSlot<Sprite> place;

    public DispatchHolder(AssetLoader loader) : base(loader) => place = Pictures();

    /// <summary>
    /// The key is the group, not a row: the first row of the group names the picture. A group
    /// without rows answers at once and holds nothing.
    /// </summary>
    public void AddAsset(int groupId, Action? onFinish) => Load(place, groupId, DataBaseRoot.Original.dispatch_place.data.Find(row => row.place_group_id == groupId)?.place_asset_name, onFinish);
    public Sprite? GetAsset(int groupId) => place.Get(groupId);
}

public sealed class TrainingHolder : LastingPictureHolder
{
    private readonly AssetSlot<Sprite> place;

    public TrainingHolder(AssetLoader loader) : base(loader) => place = Pictures();

    public void AddAsset(int groupId, Action? onFinish) => Load(place, groupId, DataBaseRoot.Original.training_place.data.Find(row => row.training_group_id == groupId)?.training_asset_name, onFinish);
    public Sprite? GetAsset(int groupId) => place.Get(groupId);
}

public sealed class MedalShopHolder : LastingPictureHolder
{
    /// <summary>
    /// Two slots, because one id has a picture of each sort: 4 means medal_top_4 in one and
    /// medal_list_4 in the other.
    /// </summary>
    private readonly AssetSlot<Sprite> top, list;

    public MedalShopHolder(AssetLoader loader) : base(loader) => (top, list) = (Pictures("medal_top_{0}"), Pictures("medal_list_{0}"));

    public void AddAssetTop(int id, Action? onFinish) => top.Load(id, onFinish);
    public void AddAssetList(int id, Action? onFinish) => list.Load(id, onFinish);
    public Sprite? GetAssetTop(int id) => top.Get(id);
    public Sprite? GetAssetList(int id) => list.Get(id);
}

/// <summary>Pictures that the server names.</summary>
public class NamedPictureHolder : LastingPictureHolder
{
    private readonly AssetSlot<Sprite> picture;

    protected NamedPictureHolder(AssetLoader loader) : base(loader) => picture = Pictures();

    /// <summary>
    /// The name serves as both the bundle's name and that of the asset in it, and GetAsset finds
    /// the sprite by the asset's name. An empty name is answered at once, but "-1" is no exception
    /// here, since the slot is called directly.
    /// </summary>
    public void AddAsset(string assetName, Action? onFinish) => picture.Load(assetName, onFinish);
    public Sprite? GetAsset(string assetName) => picture.Get(assetName);
}

/// <summary>
/// A type of its own, though it adds nothing: AssetHolderRoot.Get looks holders up by type, so shop
/// and VIP pictures are kept and emptied apart.
/// </summary>
public sealed class ShopHolder(AssetLoader loader) : NamedPictureHolder(loader);
public sealed class VipHolder(AssetLoader loader) : NamedPictureHolder(loader);

public sealed class StreamingMovieHolder : PictureHolder
{
    private readonly AssetSlot<Sprite> banner;

    public StreamingMovieHolder(AssetLoader loader) : base(loader) => banner = Pictures();

    /// <summary>
    /// A movie without a row or a banner_resource answers at once, and GetAsset then gives null.
    /// </summary>
    public void AddAsset(int id, Action? onFinish) => Load(banner, id, DataBaseRoot.Original.movie_content_master.GetData(id)?.banner_resource, onFinish);
    public Sprite? GetAsset(int id) => banner.Get(id);
}

public sealed class InviteHolder : PictureHolder
{
    private readonly AssetSlot<Sprite> menu, top;

    public InviteHolder(AssetLoader loader) : base(loader) => (menu, top) = (Pictures("invite_menu_{0}"), Pictures("invite_top_{0}"));

    public void AddMenuBanner(int id, Action? onFinish) => menu.Load(id, onFinish);
    public void AddTopBanner(int id, Action? onFinish) => top.Load(id, onFinish);
    public Sprite? GetMenuBanner(int id) => menu.Get(id);
    public Sprite? GetTopBanner(int id) => top.Get(id);
    /// <summary>
    /// Empties the menu pictures and leaves the top ones. Requests under way still call back, but
    /// their sprites aren't kept, so GetMenuBanner can give null after the callback.
    /// </summary>
    public void DisposeMenuBannerData() => menu.Clear();
    public void DisposeTopBannerData() => top.Clear();
}
