using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

public static class ItemIcons
{
    /// <summary>Shows a thing with its count. A press says what it is, unless the screen has something else in mind.</summary>
    public static void ShowItem(this FrameIcon icon, ItemParamData item) =>
        icon.ShowItem(item.ItemType, item.ItemId, item.Count > 0 ? $"×{Numbers.Grouped(item.Count)}" : "");

    public static void ShowItem(this FrameIcon icon, Category type, int id, string words = "")
    {
        icon.ShowThing(type, id, RarityOf(type, id), words);
        icon.Explain = () => SceneRoot.Instance.OpenItem(type, id);
    }

    /// <summary>Ribbons have the frame of their fighter's rarity.</summary>
    private static int RarityOf(Category type, int id) =>
        type switch
        {
            Category.SHARD or Category.PLENTY_SHARD or Category.CREATE_UNIT => DataBaseRoot
                .Original.character_property_master.GetData(id)
                ?.character_rarity
                ?? 0,
            Category.STONE => 2,
            _ => 0,
        };
}
