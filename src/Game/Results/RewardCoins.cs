using Vortan.Api;

namespace Vortan.Game.Results;

/// <summary>Coins are counted up by themselves, wherever they come from; only the other things lie side by side.</summary>
internal static class RewardCoins
{
    public static bool IsCoins(this RewardResult reward) => reward.Item.CategoryId == (int)ItemCategory.Type.QUIB;

    public static long Coins(this IEnumerable<RewardResult> rewards) =>
        rewards.Where(IsCoins).Sum(static reward => (long)reward.Item.ItemCount);
}
