using Vortan.Data.Player;
using Vortan.Data.Rules;

namespace Vortan.Data.Characters;

public static partial class CharacterParameterGenerator
{
    /// <summary>A fighter with all boards, stars and awakenings.</summary>
    public static CharacterMasterProxy FullyGrown(int id)
    {
        const int LastClass = 7;
        var awakening = PlentyFunction.IsPlentySettingChara(id) ? PlentyFunction.PLENTY_RANK_MAX : 0;
        CharacterMasterProxy At(int level) =>
            new(id, level, PlentyFunction.Z_RANK_MAX, awakening, OriginalMasterCharacter.GetSyncedBoost(id, LastClass, awakening));
        return At(At(1).level_max);
    }
}
