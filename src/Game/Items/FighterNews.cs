/*
 * Turns the ribbon totals before and after a server answer into news about each fighter: newly
 * won, risen in rank, or awakened. The public Of goes through the changed fighters, lets the
 * private Of compare old and new totals, and puts new fighters first. It builds an array at once,
 * so later changes to the recorded answer don't alter the news.
 */
using Vortan.Data.Characters;

namespace Vortan.Game.Items;

/// <summary>What ribbons did for a fighter.</summary>
/// <param name="IsNew">The player didn't have the fighter before.</param>
public sealed record FighterNews(bool IsNew, int OldRank, int NewRank, int OldAwakening, int NewAwakening)
{
    /// <summary>Used when no fighter was given.</summary>
    internal const int SomebodyWhoAwakens = 3;

    public bool IsAwakened => NewAwakening > OldAwakening;

    /// <summary>New fighters first, then those who rose.</summary>
    /// <param name="added">A new fighter who was given more than once has also risen.</param>
    public static IEnumerable<(int Fighter, FighterNews News)> Of(ItemInsResult? result, ItemInsAdd? added = null) =>
        (result?.resultCharacterList ?? [])
            .SelectMany(change =>
                Of(change, added?.addCharacterList.Count(given => given.id == change.id) > 1).Select(news => (change.id, News: news))
            )
            .OrderByDescending(static told => told.News.IsNew)
            .ToArray();

    private static IEnumerable<FighterNews> Of(ItemInsResult.ResultCharacter change, bool isRepeated)
    {
        var rarity = Master.character_property_master.GetData(change.id)?.character_rarity ?? 0;
        // Without shard data, or with a number below 1, one ribbon is enough; a fighter with none
        // before can then still count as new.
        var needed = Math.Max(1, UserDataRoot.Instance.characterParameter.GetMinShardMasterData(change.id)?.shard_num ?? 1);
        var (oldRank, newRank) = (
            CharacterParameterGenerator.GetRank(change.oldZpower, rarity),
            CharacterParameterGenerator.GetRank(change.currentZpower, rarity)
        );
        // With 50 needed, going from 20 to 60 makes the fighter new, while going from 50 to 60
        // does not, because 50 was already enough.
        if (change.oldZpower < needed && needed <= change.currentZpower)
        {
            yield return new(true, 0, newRank, 0, 0);
            // A fighter given once ends here; one given repeatedly goes on and may yield a second
            // entry for the rise.
            if (!isRepeated)
                yield break;
        }
        var (oldAwakening, newAwakening) = (
            PlentyAt(change.id, change.oldPlentyZpower, oldRank),
            PlentyAt(change.id, change.currentPlentyZpower, newRank)
        );
        if (newRank > oldRank || newAwakening > oldAwakening)
            yield return new(false, oldRank, newRank, oldAwakening, newAwakening);
    }

    /// <summary>
    /// Ribbons count towards awakening only at a rank that allows it; below that the result is 0,
    /// so reaching such a rank can itself show as an awakening.
    /// </summary>
    private static int PlentyAt(int fighter, int ribbons, int rank) =>
        Data.Rules.PlentyFunction.IsAvailablePlentyRank(rank) ? Data.Rules.PlentyFunction.GetPlentyRank(fighter, ribbons) : 0;
}
