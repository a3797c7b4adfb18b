using Vortan.Assets.Bundles;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

/// <summary>Where a fighter's body and his way of fighting lie, in each of his forms. Empty for somebody the tables do not know.</summary>
public static class FighterBundles
{
    public static string Body(int charaId, int formId = 0) => Of("Character/Data/ModelOrder/", charaId, formId);
    public static string Fighting(int charaId, int formId = 0) => Of("Character/Data/Battle/", charaId, formId);

    private static string Of(string folder, int charaId, int formId) =>
        DataBaseRoot.IsExist && (formId > 0 ? OriginalMasterCharacter.Get_form_spec_master(charaId, formId)?.asset_name : OriginalMasterCharacter.Get_property_master(charaId)?.character_asset_name) is { Length: > 0 } name
            ? folder + name : "";
}

/// <summary>Holders of what belongs to single fighters.</summary>
public abstract class FighterHolder(AssetLoader loader) : HolderBase(loader)
{
    /// <summary>A fighter in one of his forms.</summary>
    protected static int KeyOf(int charaId, int formId) => formId + charaId * 65536;
}

/// <summary>Bodies and their movements, for battles.</summary>
public sealed class CharacterModelHolder : FighterHolder
{
    private readonly AssetSlot<FigureModel> model;
    private readonly AssetSlot<MotionSet> motions;

    public CharacterModelHolder(AssetLoader loader) : base(loader) => (model, motions) = (Slot<FigureModel>("{0}"), Slot<MotionSet>("{0}"));

    public void AddAsset(int charaId, int formId, Action? onFinish)
    {
        var (key, bundle, done) = (KeyOf(charaId, formId), FighterBundles.Body(charaId, formId), After(2, onFinish));
        model.Load(key, done, bundle);
        motions.Load(key, done, bundle);
    }

    public FigureModel? GetModel(int charaId, int formId = 0) => model.Get(KeyOf(charaId, formId));
    public MotionSet? GetMotions(int charaId, int formId = 0) => motions.Get(KeyOf(charaId, formId));
}
