using Vortan.Battle;
using Vortan.Battle.Actors;
using CueSheetType = Vortan.Battle.Actions.Keys.Sound.CueSheetType;
using StopTrigger = Vortan.Battle.Actions.Keys.Sound.StopTrigger;

namespace Vortan.Game.Battle.Sounds;

/// <summary>All that one fighter makes heard. He has one voice: a new call ends the one before.</summary>
public sealed class CharacterSoundPlayer(BattleManager battle, BattleCharacterData data) : BattleSoundPlayer(battle)
{
    public enum BodySize { Small = -1, Medium, Large }

    private const int MediumSize = 2;

    public BodySize bodySize { get; private set; }

    public void SetBodySize(int bodySizeIdInMasterData) => bodySize = (BodySize)Math.Sign(bodySizeIdInMasterData - MediumSize);

    /// <summary>The same blow sounds heavier on somebody large.</summary>
    public int PlayCommonSound(int cueId, uint customId = NoCustomId)
    {
        Pitch = bodySize switch { BodySize.Small => 1.12f, BodySize.Large => .88f, _ => 1 };
        var playing = PlaySound(BattleCueSheetManager.commonCueSheetName, cueId, customId: customId);
        Pitch = 1;
        return playing;
    }

    public int PlayUniqueVoice(int cueId) => PlaySound(data.uniqueVoiceCueSheetName, cueId, isVoice: true);

    /// <summary>What an action asks for. Special moments have no sheets of their own: everybody has one of sounds and one of calls.</summary>
    public int Play(CueSheetType sheet, int cueId, StopTrigger stopTrigger) => sheet switch
    {
        CueSheetType.Common => PlayCommonSound(cueId, (uint)stopTrigger),
        CueSheetType.UniqueVoice or CueSheetType.SpecialVoice or CueSheetType.ExtraVoice or CueSheetType.UltimateVoice or CueSheetType.UniqueWinVoice or CueSheetType.UniqueAbilityCutInVoice
            or CueSheetType.UniqueRisingRushCutInVoice or CueSheetType.UniqueAnotherCoverActionVoice or CueSheetType.DopProvocationVoice or CueSheetType.FormChangeVoice
            => PlaySound(data.uniqueVoiceCueSheetName, cueId, isVoice: true, (uint)stopTrigger),
        _ => PlaySound(data.uniqueSoundCueSheetName, cueId, customId: (uint)stopTrigger),
    };
}
