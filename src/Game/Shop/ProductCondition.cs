using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Shop;

/// <summary>What opens a product that is still locked. Without words if the tables don't say it.</summary>
/// <param name="Short">For the product's card.</param>
/// <param name="Sentence">For the dialog before a purchase.</param>
/// <param name="Type">The fighter or thing that the player needs; null for a stage.</param>
public sealed record ProductCondition(string Short, string Sentence, ItemCategory.Type? Type = null, int Id = 0)
{
    /// <summary>Shows the needed fighter or thing; hides the icon for a stage.</summary>
    public void Show(FrameIcon icon)
    {
        icon.Owner.Active = Type != null;
        if (Type is ItemCategory.Type.SHARD)
            icon.ShowFace(Id);
        else if (Type is { } type)
            icon.ShowItem(type, Id);
    }

    /// <summary>Null when the player can buy the product.</summary>
    public static ProductCondition? Of(World world, ShopProduct product)
    {
        if (product.UnlockStatus != (byte)TypeInfoUnlockStatus.Locked)
            return null;
        var key = KeyOf(product);
        switch ((ProductKey?)key?.condition_id)
        {
            case ProductKey.Fighter:
                var number = Master.character_property_master.GetData(key!.condition_param1)?.character_card_number ?? "";
                return new(
                    Text(Texts.Shp.NeedsFighter),
                    Text(Texts.Shp.NeedsFighterSentence, Words.OfFighter(world, key.condition_param1), number),
                    ItemCategory.Type.SHARD,
                    key.condition_param1
                );
            case ProductKey.Thing:
                var (type, count) = ((ItemCategory.Type)key!.condition_param1, Numbers.Grouped(key.condition_param3));
                var name = Things.GetItemName(type, key.condition_param2);
                return new(Text(Texts.Shp.NeedsThing, count), Text(Texts.Shp.NeedsNumber, name, count), type, key.condition_param2);
            case ProductKey.Stage:
                var stage = StoryFunction.Mine.GetNumber(key!.condition_param1);
                var title = stage is { } found ? StoryFunction.Mine.GetStoryTitle(found) : "";
                return new(Text(Texts.Shp.ClearFirst, title), Text(Texts.Shp.ClearFirstSentence, title));
            default:
                return new("", "");
        }

        string Text(TextId text, params object[] values) => Words.Of(world, text, values);
    }

    /// <summary>When the player can no longer buy the product: its own end, or that of the key item which has opened it.</summary>
    public static long EndOf(ShopProduct product)
    {
        var end = product.EndDate;
        if (
            product.UnlockStatus != (byte)TypeInfoUnlockStatus.Unlocked
            || KeyOf(product)
                is not { condition_id: (short)ProductKey.Thing, condition_param1: (int)ItemCategory.Type.CONTENTS_TRIGGER_KEY } key
        )
            return end;
        var item = Player.Item.UnlockItems.Find(item => item.ItemId == key.condition_param2);
        return item != null && item.EndDate < end && item.EndDate > TimeFunction.NowUnixTime ? item.EndDate : end;
    }

    private static shop_open_trigger.Data? KeyOf(ShopProduct product) => Master.shop_open_trigger.GetData(product.ShopItemId);
}
