using Vortan.Api;
using Vortan.Game.Stories;
using Vortan.Rules;

namespace Vortan.Game.Shop;

/// <summary>What opens a product that is still locked: words, and the fighter or thing that it takes.</summary>
public sealed record ProductCondition(string Words, ItemCategory.Type? Type = null, int Id = 0)
{
    /// <summary>Null when the player can buy the product.</summary>
    public static ProductCondition? Of(World world, ShopProduct product)
    {
        if (
            product.UnlockStatus != (byte)TypeInfoUnlockStatus.Locked
            || DataBaseRoot.Original.shop_open_trigger.GetData(product.ShopItemId) is not { } key
        )
            return null;
        switch ((ProductKey)key.condition_id)
        {
            case ProductKey.Fighter:
                var number = DataBaseRoot.Original.character_property_master.GetData(key.condition_param1)?.character_card_number ?? "";
                return new(
                    Text(5011, Ui.Words.OfFighter(world, key.condition_param1), number),
                    ItemCategory.Type.SHARD,
                    key.condition_param1
                );
            case ProductKey.Thing:
                var type = (ItemCategory.Type)key.condition_param1;
                var name = UserDataRoot.Instance.ItemParameter.GetItemName(type, key.condition_param2);
                return new(Text(5010, name, Numbers.Grouped(key.condition_param3)), type, key.condition_param2);
            default:
                var stage = StoryFunction.Mine.GetNumber(key.condition_param1);
                return new(Text(5013, stage is { } found ? StoryFunction.Mine.GetStoryTitle(found) : ""));
        }

        string Text(int id, params object[] values) => Ui.Words.Of(world, Kind.SHP, id, values);
    }
}
