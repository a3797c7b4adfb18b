using Vortan.Data.Characters;

namespace Vortan.Game.Items;

/// <summary>What ribbons did for a fighter.</summary>
/// <param name="IsNew">The player didn't have the fighter before.</param>
public sealed record FighterNews(bool IsNew, int OldRank, int NewRank, int OldAwakening, int NewAwakening)
{
    /// <summary>Used when no fighter was given.</summary>
    internal const int SomebodyWhoAwakens = 3;
    private static readonly FighterNews nothing = new(false, 0, 0, 0, 0);

    public bool IsAwakened => NewAwakening > OldAwakening;

    /// <summary>New fighters first, then those who rose.</summary>
    public static IEnumerable<(int Fighter, FighterNews News)> Of(ItemInsResult? result) =>
        (result?.resultCharacterList ?? [])
            .Select(static change => (change.id, News: Of(change)))
            .Where(static told => told.News != nothing)
            .OrderByDescending(static told => told.News.IsNew)
            .ToArray();

    private static FighterNews Of(ItemInsResult.ResultCharacter change)
    {
        var rarity = DataBaseRoot.Original.character_property_master.GetData(change.id)?.character_rarity ?? 0;
        var needed = Math.Max(1, UserDataRoot.Instance.characterParameter.GetMinShardMasterData(change.id)?.shard_num ?? 1);
        var (oldRank, newRank) = (
            CharacterParameterGenerator.GetRank(change.oldZpower, rarity),
            CharacterParameterGenerator.GetRank(change.currentZpower, rarity)
        );
        if (change.oldZpower < needed && needed <= change.currentZpower)
            return new(true, 0, newRank, 0, 0);
        var (oldAwakening, newAwakening) = (
            PlentyAt(change.id, change.oldPlentyZpower, oldRank),
            PlentyAt(change.id, change.currentPlentyZpower, newRank)
        );
        return newRank > oldRank || newAwakening > oldAwakening ? new(false, oldRank, newRank, oldAwakening, newAwakening) : nothing;
    }

    private static int PlentyAt(int fighter, int ribbons, int rank) =>
        Data.Rules.PlentyFunction.IsAvailablePlentyRank(rank) ? Data.Rules.PlentyFunction.GetPlentyRank(fighter, ribbons) : 0;
}
