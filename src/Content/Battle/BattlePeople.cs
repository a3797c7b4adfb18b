using Vortan.Battle.Actors;
using Vortan.Content.Fighters;
using Vortan.Content.World;

namespace Vortan.Content.Battle;

public static class BattlePeople
{
    /// <summary>Height of the breastbone of somebody of average build.</summary>
    private const float Chest = 1.22f;

    public static BattleCharacterData ToBattle(this FighterDesign design) =>
        new(FighterSequences.Of(design), [FighterActions.Of(design)])
        {
            specialArtsFinishDieReactionStartOnBlowOff = true,
            chestHeight = Chest * design.Proportions.Height, uniqueSoundCueSheetName = Voices.Effects(design.Tread), uniqueVoiceCueSheetName = Voices.Calls(design.Name),
        };
}
