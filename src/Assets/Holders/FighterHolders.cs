using Vortan.Assets.Bundles;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

/// <summary>Bundles of a fighter's body and way of fighting, in each form. Empty for fighters unknown to the tables.</summary>
public static class FighterBundles
{
    /// <summary>An accessory that is part of the fighter's own body.</summary>
    public const int OwnAccessory = 1;

    /// <param name="costume">What the hero wears, also in the forms that her winds give her.</param>
    public static string Body(int charaId, int formId = 0, int costume = HeroLook.Usual) =>
        Of("Character/Data/ModelOrder/", charaId, formId) + (charaId == CharacterID.Ondri_01_9000 ? OutfitMark(costume) : "");

    /// <summary>Suffix of the name of the hero's body.</summary>
    public static string OutfitMark(int costume) => costume > HeroLook.Usual ? $"_outfit{costume}" : "";

    public static string Fighting(int charaId, int formId = 0) => Of("Character/Data/Battle/", charaId, formId);

    /// <summary>A fighter's face, in these clothes.</summary>
    public static string Face(int charaId, int formId, Clothes clothes) => Body(charaId, formId) + clothes.Mark;

    /// <summary>The body shown in menus and stories: the hero appears in her current form.</summary>
    /// <param name="tried">A form she only tries on; 0 for none.</param>
    /// <param name="outfit">An outfit she tries on under it.</param>
    public static string Shown(int charaId, int? tried = null, int? outfit = null)
    {
        if (charaId != CharacterID.Ondri_01_9000 || !DataBaseRoot.IsExist)
            return Body(charaId);
        var form = tried ?? HeroLook.Now.Form;
        return Body(
            charaId,
            form > 0 && DataBaseRoot.Original.avatar_form_change.GetData(form) is { } row ? row.next_form_id : 0,
            outfit ?? HeroLook.Now.Costume
        );
    }

    /// <summary>What the hero wears in place of the usual accessory. Empty for the usual one.</summary>
    public static string Accessory(int accessoryId) =>
        accessoryId > OwnAccessory
        && DataBaseRoot.IsExist
        && DataBaseRoot.Original.item_avatar_accessory.GetData((short)accessoryId) is { } row
            ? "Character/Data/Accessory/" + row.icon_asset_name
            : "";

    /// <summary>An object that any fighter can hold.</summary>
    public static string Thing(string name) => "Character/Data/Thing/" + name;

    private static string Of(string folder, int charaId, int formId) =>
        DataBaseRoot.IsExist
        && (
            formId > 0
                ? OriginalMasterCharacter.Get_form_spec_master(charaId, formId)?.asset_name
                : OriginalMasterCharacter.Get_property_master(charaId)?.character_asset_name
        )
            is { Length: > 0 } name
            ? folder + name
            : "";
}

/// <summary>Holders of what belongs to single fighters.</summary>
public abstract class FighterHolder(AssetLoader loader) : HolderBase(loader)
{
    /// <summary>A fighter in one form and outfit.</summary>
    protected static int KeyOf(int charaId, int formId, Clothes clothes = default) =>
        formId + (clothes.IsOpposite ? 15 : clothes.Costume) * 256 + clothes.Accessory * 4096 + charaId * 65536;
}

/// <summary>Bodies and their movements, and what their arts bring along, for battles.</summary>
public sealed class CharacterModelHolder : FighterHolder
{
    private readonly AssetSlot<FigureModel> model;
    private readonly AssetSlot<MotionSet> motions;
    private readonly AssetSlot<FigureModel> accessory;
    private readonly AssetSlot<FigureModel> thing;

    public CharacterModelHolder(AssetLoader loader)
        : base(loader)
    {
        (model, motions, accessory) = (Slot<FigureModel>("{0}"), Slot<MotionSet>("{0}"), Slot<FigureModel>("{0}"));
        thing = Slot<FigureModel>(FighterBundles.Thing("{0}"));
    }

    public void AddAsset(int charaId, int formId, Clothes clothes, Action? onFinish)
    {
        var (key, bundle, done) = (
            KeyOf(charaId, formId, Outfit(clothes)),
            FighterBundles.Body(charaId, formId, clothes.Costume),
            After(2, onFinish)
        );
        model.Load(key, done, bundle);
        motions.Load(key, done, bundle);
    }

    public void AddAccessory(int accessoryId, Action? onFinish)
    {
        if (FighterBundles.Accessory(accessoryId) is { Length: > 0 } bundle)
            accessory.Load(accessoryId, onFinish, bundle);
        else
            onFinish?.Invoke();
    }

    public void AddThing(string name, Action? onFinish) => thing.Load(name, onFinish);

    public FigureModel? GetThing(string name) => thing.Get(name);

    /// <summary>Null for the usual one.</summary>
    public FigureModel? GetAccessory(int accessoryId) => accessory.Get(accessoryId);

    public FigureModel? GetModel(int charaId, int formId = 0, Clothes clothes = default) =>
        model.Get(KeyOf(charaId, formId, Outfit(clothes)));

    public MotionSet? GetMotions(int charaId, int formId = 0, Clothes clothes = default) =>
        motions.Get(KeyOf(charaId, formId, Outfit(clothes)));

    /// <summary>What can be taken off, and other colours, make no other body.</summary>
    private static Clothes Outfit(Clothes clothes) => new(clothes.Costume, 0);
}
