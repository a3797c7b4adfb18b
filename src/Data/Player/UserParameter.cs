using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

/// <summary>The ranks of rating battles. A rank is reached with more points than it takes to keep it.</summary>
public sealed class UserParameter : Component
{
    private static List<rating_battle_rank.Data> Ranks => Here.Master.rating_battle_rank.data;

    /// <summary>The rank for a number of points, or the next one.</summary>
    /// <param name="isUp">The points rose: count the thresholds to reach a rank, not those to keep it.</param>
    public rating_battle_rank.Data? GetRatingBattleRankData(long ratingPoint, bool isNext, bool isUp)
    {
        var found =
            Ranks.TakeWhile(row => ratingPoint >= (isUp ? row.rank_up_point : row.rank_down_point)).LastOrDefault()?.battle_rank ?? 0;
        return GetMasterRatingBattleRankData(isNext && found < Ranks.Count - 1 ? found + 1 : found);
    }

    public rating_battle_rank.Data? GetMasterRatingBattleRankData(int id) => Here.Master.rating_battle_rank.GetData(id);
}
