using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Game.Widgets;
using Vortan.Sound;

namespace Vortan.Game.Shell;

/// <summary>Music and sounds of the menus. A sound that is not made yet is left out rather than late.</summary>
public sealed class MenuSounds(World world) : ISystemSound
{
    public enum BgmState
    {
        Skip = -2, None, Menu, Matching, CharacterSelect, Gacha, GachaProduction, GachaProductionT, GachaProductionW, GachaProductionBV, GachaProductionGB, GachaProductionVW, GachaResult,
    }

    private const float FadeSeconds = .35f;
    private static readonly string[] bgmCueNames =
    [
        "bgm_title", "bgm_menu_matching", "bgm_charasele", "bgm_gasha_main", "bgm_gacha_movie", "bgm_gacha_movie_t", "bgm_gacha_movie_w", "bgm_gacha_movie_b_v", "bgm_gacha_movie_g_b",
        "bgm_gacha_movie_vw", "bgm_gasha_card",
    ];

    private readonly CueSheet system = CueSheets.System();
    private BgmState playing = BgmState.None;
    private IVoice? music;

    public void Prepare() => system.PrepareAsync();

    public void Play(int cueId)
    {
        if (system.IsReady(cueId)) world.FindService<ISoundMixer>()?.Play(system.Render(cueId), "M_SE");
    }

    /// <summary>The same music goes on over several screens.</summary>
    public void PlayBgm(BgmState state)
    {
        if (state == BgmState.Skip || state == playing) return;
        music?.Stop(FadeSeconds);
        (playing, music) = (state, null);
        if (state == BgmState.None || world.FindService<ISoundMixer>() is not { } mixer) return;
        Task.Run(() => CueSheets.OfMusic(bgmCueNames[(int)state]).Render(0)).ContinueWith(made => world.MainThread.Post(() =>
        {
            // Meanwhile another screen may have asked for another piece.
            if (made.IsCompletedSuccessfully && playing == state && music == null) music = mixer.Play(made.Result, "M_BGM");
        }));
    }

    /// <summary>Each step of an option is a quarter of the full volume.</summary>
    public void SetVolumes(LocalSaveData.Common.Sound options)
    {
        if (world.FindService<ISoundMixer>() is not { } mixer) return;
        foreach (var (category, level) in new[] { ("M_BGM", options.bgmVolume_), ("M_SE", options.seVolume_), ("M_VOICE", options.voiceVolume_), ("M_BGS", options.environmentalSoundVolume_) })
            mixer.SetCategoryVolume(category, options.isSilence_ ? 0 : level * .25f);
    }
}
