/*
 * Builds an ordinary proxy at the top level, rank and awakening for the same character, so the
 * computer's own values don't carry over.
 */
using Vortan.Data.Rules;

namespace Vortan.Data.Characters;

public static partial class CharacterParameterGenerator
{
    /// <summary>The same fighter with all boards, stars and awakenings.</summary>
    public static CharacterMasterProxy FullyGrown(CharacterMasterProxy fighter)
    {
        const int LastClass = 7;
        var id = fighter.character_id;
        var awakening = PlentyFunction.IsPlentySettingChara(id) ? PlentyFunction.PLENTY_RANK_MAX : 0;
        CharacterMasterProxy At(int level) =>
            new(
                id,
                level,
                PlentyFunction.Z_RANK_MAX,
                awakening,
                OriginalMasterCharacter.GetSyncedBoost(id, LastClass, awakening),
                equipTitleId: fighter.equipTitleId,
                holdTitleStatus: fighter.holdTitleStatus
            );
        // The top level is known only after a proxy has computed its parameters, so one at level 1
        // is built just to ask.
        var grown = At(At(1).level_max);
        grown.DressLike(fighter);
        return grown;
    }
}
