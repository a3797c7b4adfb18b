using Vortan.Rules.Master;

namespace Vortan.Data.Master;

/// <summary>A picture of the world: the bundle that it lies in, and its name there.</summary>
public readonly record struct PictureKey(string Bundle, string Name)
{
    /// <summary>Where the tables name no picture.</summary>
    public static readonly PictureKey None = new("", "");
}

/// <summary>
/// Bundles in which pictures lie. Large ones have a bundle each, named after the picture; icons of a kind share one, and their
/// names are the numbers of what they show.
/// </summary>
public static class PictureBundles
{
    public const string Creative = "ui/texture/creative/",
        MenuIcons = "character/data/menuicon/menuicon",
        CrewFaces = "character/data/crewicon/",
        Cards = "character/data/detailed/",
        RibbonIcons = "character/data/zpowericon/zpowericon",
        GoldRibbonIcons = "character/data/plentyicon/plentyicon",
        EquipmentIcons = "character/data/equipicon/equipicon",
        ItemIcons = "general/data/itemspritedata",
        Titles = "ui/texture/creative/title/",
        TitlePlates = "ui/texture/charaimages/titleplate",
        CardFaces = "ui/texture/artscardsleeve/",
        FormIcons = "character/data/ondriformchangeicon/ondriformchangeicon",
        Parts = "character/data/customizeicon/customizeicon",
        Signals = "ui/texture/charaimages/messagecharaicon",
        Cheers = "ui/texture/charaimages/goodpointicon",
        Slips = "general/data/dispatchspritedata";

    /// <summary>A picture with a bundle of its own, such as "gasha_101" or "story_main_11".</summary>
    public static PictureKey Large(string? name) => name is null or "" or "-1" ? PictureKey.None : new(Creative + name, name);

    /// <summary>The kinds of cards, as their pictures are called.</summary>
    public static readonly IReadOnlyList<string> CardKinds = ["Strike", "Shot", "Special", "Extra", "Ultimate", "Arousal"];

    /// <summary>A picture behind the sign of a card. Each has its own bundle: players see few of them.</summary>
    /// <param name="kind">Its place in <see cref="CardKinds"/>.</param>
    public static PictureKey CardFace(int kind, string face)
    {
        var name = $"HUD_Card{CardKinds[kind]}_{face}";
        return new(CardFaces + name, name);
    }

    /// <summary>A fighter's face.</summary>
    /// <param name="look">The mark of an unusual look. Each has its own bundle, because players have few of them.</param>
    public static PictureKey Face(int characterId, string look = "") => new(MenuIcons + look, $"{characterId}");

    /// <summary>A fighter's face without a ground: a crew's emblem stands on that of its tier.</summary>
    public static PictureKey CrewFace(int characterId) => new($"{CrewFaces}{characterId}", $"{characterId}");

    private static PictureKey Named(string bundle, string? name) => name == null ? PictureKey.None : new(bundle, name);

    /// <summary>The picture of anything that can be owned or won.</summary>
    public static PictureKey Icon(ItemCategory.Type category, int id) =>
        Icon(category, id, static () => DataBaseRoot.IsExist ? Here.Master : null);

    /// <param name="tables">Some things have a name of their own for their picture.</param>
    public static PictureKey Icon(ItemCategory.Type category, int id, Func<OriginalMasterData?> tables) =>
        category switch
        {
            ItemCategory.Type.CREATE_UNIT => new(MenuIcons, $"{id}"),
            ItemCategory.Type.SHARD => new(RibbonIcons, $"{id}"),
            ItemCategory.Type.PLENTY_SHARD => new(GoldRibbonIcons, $"{id}"),
            ItemCategory.Type.EQUIPMENT when id > 0 => new(EquipmentIcons, $"{id}"),
            ItemCategory.Type.DISPATCH when tables()?.dispatch_master.GetData(id) is { } job => new(Slips, job.icon_asset_name),
            ItemCategory.Type.MULTI_SHARD => Named(ItemIcons, tables()?.item_multi_shard.GetData(id)?.icon_asset_name),
            ItemCategory.Type.AVATAR_COSTUME => Named(Parts, tables()?.item_avatar_costume.GetData((short)id)?.icon_asset_name),
            ItemCategory.Type.AVATAR_ACCESSORY => Named(Parts, tables()?.item_avatar_accessory.GetData((short)id)?.icon_asset_name),
            ItemCategory.Type.FORM_CHANGE => Named(FormIcons, tables()?.avatar_form_change.GetData((short)id)?.icon_asset_name),
            // All of a kind share one picture.
            ItemCategory.Type.STONE
            or ItemCategory.Type.QUIB
            or ItemCategory.Type.FLARION_POINT
            or ItemCategory.Type.MISSIONPLAN_POINT
            or ItemCategory.Type.TITLE
            or ItemCategory.Type.PVP_MESSAGE => new(ItemIcons, $"{(int)category}_0"),
            _ => new(ItemIcons, $"{(int)category}_{id}"),
        };
}
