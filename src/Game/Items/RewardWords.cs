namespace Vortan.Game.Items;

/// <summary>What is given, where there is no room for a picture of each thing.</summary>
public static class RewardWords
{
    public static string Of(ItemCategory.Type category, int id, long count) =>
        $"{Things.GetItemName(category, id)} ×{Numbers.Grouped((int)count)}";
}
