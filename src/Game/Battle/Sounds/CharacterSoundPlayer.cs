using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using CueSheetType = Vortan.Battle.Actions.Keys.Sound.CueSheetType;
using StopTrigger = Vortan.Battle.Actions.Keys.Sound.StopTrigger;

namespace Vortan.Game.Battle.Sounds;

/// <summary>All sounds of one fighter. There is one voice: a new call ends the previous one.</summary>
public sealed class CharacterSoundPlayer(BattleManager battle, BattleCharacterData data) : BattleSoundPlayer(battle)
{
    public enum BodySize
    {
        Small = -1,
        Medium,
        Large,
    }

    private const int CharaMoveStart = 0,
        CharaMoveEnd = 1,
        MediumSize = 2,
        CutInCall = 7,
        Footstep = 23;

    public const int FormAura = 26;
    private const float distanceMin = 6,
        distanceMax = 23;

    private float voiceShadow;
    private int aura = -1,
        move = -1;

    public BodySize bodySize { get; private set; }

    public void SetBodySize(int bodySizeIdInMasterData) => bodySize = (BodySize)Math.Sign(bodySizeIdInMasterData - MediumSize);

    /// <summary>Above 0, something else speaks with the fighter's voice.</summary>
    public void SetMiasmaType(int miasmaType) => voiceShadow = miasmaType > 0 ? 1 : 0;

    /// <summary>Places all that is heard of the fighter; called in each frame.</summary>
    /// <param name="distance">From the ears, which are the camera's.</param>
    /// <param name="swing">How far the camera looks past the fighters, -1 to 1.</param>
    /// <param name="filmShare">A film shows both in the middle.</param>
    public void Place(TeamManager team, float distance, float swing, float filmShare)
    {
        var param = Battle.param;
        var isOwn = team.isLocalTeam;
        var share = Math.Clamp((distance - distanceMin) / (distanceMax - distanceMin), 0, 1);
        var range = isOwn
            ? Vector2.Lerp(param.playerPanNear, param.playerPanFar, share)
            : Vector2.Lerp(param.enemyPanNear, param.enemyPanFar, share);
        var side = (swing + 1) * -.5f + 1;
        Pan = 2 * float.Lerp(float.Lerp(range.X, range.Y, isOwn ? side : 1 - side), .5f, filmShare) - 1;
        // The player's fighter is always heard at full volume, and so are fighters who are held by an action.
        SetVolume(
            Battle.IsPaused(PauseFlag.All) ? 0
            : isOwn || team.activeChara.IsLock() ? 1
            : float.Lerp(param.enemyVolumeNear, param.enemyVolumeFar, share)
        );
        SetEnergy(team.status.varTeamStatus.energy / Math.Max(1, team.status.revisedTeamStatus.energyMax));
    }

    /// <summary>Another form has a wind of its own, which is heard as long as it is seen.</summary>
    public void ShowAura(bool isShown)
    {
        // Skipping an entrance stops all sounds, this one too: then it starts again.
        if (isShown == IsPlaying(aura))
            return;
        if (isShown)
            aura = PlayCommonSound(FormAura);
        else
            StopSoundByPlaybackIndex(aura);
    }

    /// <summary>Sounds of clothes and air while the fighter moves.</summary>
    public void PlayMove(bool isMoving, bool isStopHeard)
    {
        if (isMoving)
            move = PlayCommonSound(CharaMoveStart);
        else
            StopSoundByPlaybackIndex(move, immediately: true);
        if (isStopHeard)
            PlayCommonSound(CharaMoveEnd);
    }

    /// <summary>Sounds of this fighter only.</summary>
    public int PlayUniqueSound(int cueId) => PlaySized(data.uniqueSoundCueSheetName, cueId);

    /// <summary>Footsteps depend on the fighter's shoes.</summary>
    public void PlayFootstep() => PlayUniqueSound(Footstep);

    /// <summary>The same blow sounds heavier on a large fighter.</summary>
    public int PlayCommonSound(int cueId, uint customId = NoCustomId) =>
        PlaySized(BattleCueSheetManager.commonCueSheetName, cueId, customId);

    private int PlaySized(string cueSheetName, int cueId, uint customId = NoCustomId)
    {
        Pitch = bodySize switch
        {
            BodySize.Small => 1.12f,
            BodySize.Large => .88f,
            _ => 1,
        };
        var playing = PlaySound(cueSheetName, cueId, customId: customId);
        Pitch = 1;
        return playing;
    }

    public int PlayUniqueVoice(int cueId, uint customId = NoCustomId, bool isVoice = true)
    {
        Shadow = voiceShadow;
        var playing = PlaySound(data.uniqueVoiceCueSheetName, cueId, isVoice, customId);
        Shadow = 0;
        return playing;
    }

    public int PlayMainAbilityCutInVoice() => PlayUniqueVoice(CutInCall);

    /// <summary>
    /// Plays the sounds of actions. Special moments have no sheets of their own: each fighter has one of sounds and one of calls.
    /// </summary>
    public int Play(CueSheetType sheet, int cueId, StopTrigger stopTrigger) =>
        sheet switch
        {
            CueSheetType.Common => PlayCommonSound(cueId, (uint)stopTrigger),
            CueSheetType.UniqueVoice
            or CueSheetType.SpecialVoice
            or CueSheetType.ExtraVoice
            or CueSheetType.UltimateVoice
            or CueSheetType.UniqueWinVoice
            or CueSheetType.UniqueAbilityCutInVoice
            or CueSheetType.UniqueRisingRushCutInVoice
            or CueSheetType.UniqueAnotherCoverActionVoice
            or CueSheetType.DopProvocationVoice
            or CueSheetType.FormChangeVoice => PlayUniqueVoice(cueId, (uint)stopTrigger),
            _ => PlaySound(data.uniqueSoundCueSheetName, cueId, customId: (uint)stopTrigger),
        };
}
