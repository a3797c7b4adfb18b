using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>What the player can do with a thing, and where.</summary>
public static class ItemUse
{
    private static readonly Dictionary<Category, string> places = new()
    {
        [Category.SOUL] = "SoulBoostCharacterSelect",
        [Category.GASHA_TICKET] = "GachaTop",
        [Category.EXCHANGE] = "ExchangeShopTop",
        [Category.TRAINING] = "TrainingFieldSelect",
        [Category.MULTI_SHARD] = "MultiZPowerUseSelect",
        [Category.STONE] = "GachaTop",
        [Category.SKIP_TICKET] = "StoryList",
    };

    public static bool IsPossible(SceneRoot root, Category type) =>
        type == Category.ENERGY_TICKET || places.TryGetValue(type, out var tag) && root.Screens.Contains(tag);

    public static IEnumerator Begin(SceneRoot root, Category type)
    {
        if (type == Category.ENERGY_TICKET)
            yield return StaminaRecovery.Offer(root);
        else
            yield return root.Go(places[type]);
    }
}
