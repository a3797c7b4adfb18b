using Vortan.Battle.Actors;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Master;

namespace Vortan.Content.Battle;

public static class BattlePeople
{
    /// <summary>Height of the breastbone of somebody of average build.</summary>
    private const float Chest = 1.22f;

    public static BattleCharacterData ToBattle(this FighterDesign design) =>
        new(FighterSequences.Of(design), [FighterActions.Of(design)]) { chestHeight = Chest * design.Proportions.Height };

    /// <summary>What stands on the fighter's cards. Simple arts are named after their wind, great ones after their fighter.</summary>
    public static IReadOnlyList<string> ArtsNames(this CastMember member, LanguageMasterData texts)
    {
        var (wind, great) = ((int)member.Wind, 100_000 + Cast.Get(member.Name).Id * 10);
        return [.. new[] { 10_000 + wind, 20_000 + wind, great + 3, great + 4 }.Select(id => texts.Text(LanguageMasterData.Kind.ARTS_NAME, id))];
    }
}
