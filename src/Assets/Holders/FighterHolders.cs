using Vortan.Assets.Bundles;
using Vortan.Data.Characters;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

/// <summary>Holders of what belongs to single fighters.</summary>
public abstract class FighterHolder(AssetLoader loader) : HolderBase(loader)
{
    /// <summary>A fighter in one of his forms.</summary>
    public static int KeyOf(int charaId, int formId) => formId + charaId * 65536;

    /// <summary>Names the bundles of a fighter in a form; empty for somebody the tables do not know.</summary>
    protected static string NameOf(int charaId, int formId = 0) =>
        (formId > 0 ? OriginalMasterCharacter.Get_form_spec_master(charaId, formId)?.asset_name : OriginalMasterCharacter.Get_property_master(charaId)?.character_asset_name) ?? "";
}

/// <summary>Bodies and their movements, for menus and battles.</summary>
public sealed class CharacterModelHolder : FighterHolder
{
    private readonly AssetSlot<FigureModel> model;
    private readonly AssetSlot<MotionSet> motions;

    public CharacterModelHolder(AssetLoader loader) : base(loader) =>
        (model, motions) = (Slot<FigureModel>("Character/Data/ModelOrder/{0}"), Slot<MotionSet>("Character/Data/ModelOrder/{0}"));

    public void AddAsset(int charaId, int formId, Action? onFinish)
    {
        if (NameOf(charaId, formId) is not { Length: > 0 } name) { onFinish?.Invoke(); return; }
        var done = After(2, onFinish);
        model.Load(KeyOf(charaId, formId), done, name);
        motions.Load(KeyOf(charaId, formId), done, name);
    }

    public FigureModel? GetModel(int charaId, int formId = 0) => model.Get(KeyOf(charaId, formId));
    public MotionSet? GetMotions(int charaId, int formId = 0) => motions.Get(KeyOf(charaId, formId));
}

/// <summary>The large pictures of fighters, each fighter's in a set: "card" and "full".</summary>
public abstract class DetailHolder : FighterHolder
{
    protected AssetSlot<SpriteData> Card { get; }

    protected DetailHolder(AssetLoader loader) : base(loader) => Card = Slot<SpriteData>("Character/Data/Detailed/{0}");

    public virtual SpriteData? GetAsset(int charaId) => Card.Get(charaId);
}

/// <summary>The fighter on the home screen. His bundle stays open while the player looks at others.</summary>
public sealed class HomeHolder(AssetLoader loader) : DetailHolder(loader)
{
    private readonly HashSet<string> kept = [];

    public void AddAsset(int charaId, Action? onFinish, bool isCache = true)
    {
        if (NameOf(charaId) is not { Length: > 0 } name) { onFinish?.Invoke(); return; }
        if (isCache && kept.Add(Card.PathOf(name))) Loader.CashBundleList.Add(Card.PathOf(name));
        Card.Load(charaId, onFinish, name);
    }

    public override void DisposeAll(bool isAssetBundleClear)
    {
        Loader.CashBundleList.ExceptWith(kept);
        kept.Clear();
        base.DisposeAll(isAssetBundleClear);
    }
}

public sealed class CharacterDetailedHolder(AssetLoader loader, HomeHolder home) : DetailHolder(loader)
{
    /// <summary>Whom the home screen shows is not loaded twice.</summary>
    public void AddAsset(int charaId, Action? onFinish)
    {
        if (home.GetAsset(charaId) != null || NameOf(charaId) is not { Length: > 0 } name) onFinish?.Invoke();
        else Card.Load(charaId, onFinish, name);
    }

    public override SpriteData? GetAsset(int charaId) => home.GetAsset(charaId) ?? base.GetAsset(charaId);
}
