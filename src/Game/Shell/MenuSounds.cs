using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Battle.Actions;
using Vortan.Data.Save;
using Vortan.Engine.Sound;

namespace Vortan.Game.Shell;

/// <summary>Music and sounds of the menus. Before the first sheets have come from the data server, all is silent.</summary>
public sealed class MenuSounds : Component, ISystemSound
{
    public enum BgmState
    {
        Uniqu = -100,
        Skip = -2,
        None,
        Menu,
        Matching,
        CharacterSelect,
        Gacha,
        GachaProduction,
        GachaProductionT,
        GachaProductionW,
        GachaProductionBV,
        GachaProductionGB,
        GachaProductionVW,
        GachaResult,
        BattleResult_Win,
        BattleResult_Lose,
        BattleResult_Draw,
    }

    /// <summary>By state, from <see cref="BgmState.Menu"/> on.</summary>
    public static readonly IReadOnlyList<string> bgmCueNames =
    [
        "bgm_title",
        "bgm_menu_matching",
        "bgm_charasele",
        "bgm_gasha_main",
        "bgm_gacha_movie",
        "bgm_gacha_movie_t",
        "bgm_gacha_movie_w",
        "bgm_gacha_movie_b_v",
        "bgm_gacha_movie_g_b",
        "bgm_gacha_movie_vw",
        "bgm_gasha_card",
        "bgm_result_win",
        "bgm_result_lose",
        "bgm_result_draw",
    ];

    /// <summary>Ten cents: whoever taps often does not hear a stamp, and nobody hears a wrong note.</summary>
    public const float TouchSpread = .006f;

    private const float BGM_CHANGE_WAIT = .35f;
    private const int None = -1;
    private const string System = "sys",
        Voice = "sys_vc";

    private bool isChangeBgm;
    private int playBackBgmId = None,
        resumeBgmId = None;
    private string playingCue = "";

    public required SoundPlayer soundPlayer { get; init; }
    public required SoundPlayer SysSoundPlayer { get; init; }

    /// <summary>What was asked for last.</summary>
    public BgmState bgmState { get; private set; } = BgmState.None;

    /// <summary>Brings what is heard everywhere. The menu's music stays ready for the whole run.</summary>
    public static IEnumerator Load()
    {
        foreach (var name in new[] { System, Voice, bgmCueNames[(int)BgmState.Menu] })
            yield return AssetHolderRoot.Instance.LoadCueSheet(name);
    }

    public void Play(int cueId) => SysSoundPlayer.PlaySystemSound(cueId);

    public int PlaySystemVoice(int cueId) => SysSoundPlayer.PlaySound(Voice, cueId, isVoice: true);

    /// <summary>The same music goes on over several screens.</summary>
    public void PlayBgm(BgmState state)
    {
        if (state == BgmState.Skip || state == bgmState)
            return;
        bgmState = state;
        Run(Change(state, state == BgmState.None ? "" : bgmCueNames[(int)state]));
    }

    /// <summary>A piece that belongs to no kind of screen.</summary>
    public void PlayBgm(string cue)
    {
        if (bgmState == BgmState.Uniqu && cue == playingCue)
            return;
        bgmState = BgmState.Uniqu;
        Run(Change(BgmState.Uniqu, cue));
    }

    /// <summary>Plays a piece in between. What this gives back brings back the music of before.</summary>
    public System.Action PlayBetween(string cue)
    {
        var (state, piece) = (bgmState, playingCue);
        PlayBgm(cue);
        return state == BgmState.Uniqu ? () => PlayBgm(piece) : () => PlayBgm(state);
    }

    public void PauseBgm() => soundPlayer.PauseSoundByPlaybackIndex(playBackBgmId);

    public void ResumeBgm() => soundPlayer.ResumeSoundByPlaybackIndex(playBackBgmId);

    /// <summary>Goes over to another section of the piece that plays.</summary>
    public void SetNextBlock(int nextIndex) => soundPlayer.SetNextBlockIndex(playBackBgmId, nextIndex);

    /// <summary>One change at a time. Short pieces let the menu's music rest, which then goes on where it was.</summary>
    private IEnumerator Change(BgmState state, string cue)
    {
        while (isChangeBgm)
            yield return null;
        // Meanwhile somebody may have asked for another piece, or for the one that plays.
        if (state != bgmState || cue == playingCue)
            yield break;
        isChangeBgm = true;
        try
        {
            var menu = bgmCueNames[(int)BgmState.Menu];
            var before = playingCue;
            if (before == menu && state is BgmState.Matching or BgmState.CharacterSelect or BgmState.Gacha or BgmState.Uniqu)
            {
                soundPlayer.PauseSoundByPlaybackIndex(playBackBgmId);
                resumeBgmId = playBackBgmId;
            }
            else
            {
                soundPlayer.StopSoundByPlaybackIndex(playBackBgmId);
                if (before == menu)
                    resumeBgmId = None;
            }
            (playingCue, playBackBgmId) = (cue, None);
            if (cue != "" && cue != menu)
                yield return AssetHolderRoot.Instance.LoadCueSheet(cue);
            if (cue == menu && resumeBgmId != None)
                soundPlayer.ResumeSoundByPlaybackIndex(playBackBgmId = resumeBgmId);
            else if (cue != "")
                playBackBgmId = soundPlayer.PlaySound(cue, 0);
            if (cue == menu)
                resumeBgmId = None;
            yield return Wait.RealSeconds(BGM_CHANGE_WAIT);
            if (before != "" && before != menu)
                CueSheetWrapper.UnregisterCueSheet(before);
        }
        finally
        {
            isChangeBgm = false;
        }
    }

    /// <summary>Each step of an option is a quarter of the full volume.</summary>
    public void SetVolumes(LocalSaveData.Common.Sound options)
    {
        if (World.FindService<ISoundMixer>() is not { } mixer)
            return;
        foreach (
            var (category, level) in new[]
            {
                ("M_BGM", options.bgmVolume_),
                ("M_SE", options.seVolume_),
                ("M_VOICE", options.voiceVolume_),
                ("M_BGS", options.environmentalSoundVolume_),
            }
        )
            mixer.SetCategoryVolume(category, options.isSilence_ ? 0 : level * .25f);
    }
}
