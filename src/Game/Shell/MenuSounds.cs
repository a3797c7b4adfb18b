using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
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

    /// <summary>By how much the sounds of repeated taps differ in height: ten cents.</summary>
    public const float TouchSpread = .006f;

    private const float BGM_CHANGE_WAIT = .35f;

    private const int None = -1;
    private const string System = "sys",
        Voice = "sys_vc";

    /// <summary>Pauses while these pieces play, and continues where it was. All others start from the beginning.</summary>
    private static readonly string menu = bgmCueNames[(int)BgmState.Menu];

    private bool IsSidePiece => bgmState is BgmState.Matching or BgmState.CharacterSelect or BgmState.Gacha or BgmState.Uniqu;

    /// <summary>When each sound last began.</summary>
    private readonly Dictionary<SystemCue, double> began = [];

    private Routine? resuming;

    private bool isChangeBgm,
        isHeld;
    private int playBackBgmId = None,
        resumeBgmId = None,
        block;
    private string playingCue = "",
        wantedCue = "",
        fight = "",
        // Only the last piece that was asked for stays ready.
        prepared = "";

    public required SoundPlayer soundPlayer { get; init; }
    public required SoundPlayer SysSoundPlayer { get; init; }

    /// <summary>What was asked for last.</summary>
    public BgmState bgmState { get; private set; } = BgmState.None;

    /// <summary>
    /// The game's own song begins with its first picture, long before there are files from the servers: the program has it already, and makes
    /// its first bars while the window opens.
    /// </summary>
    public static void MakeSong(World world)
    {
        using var _ = world.Enter();
        var song = bgmCueNames[(int)BgmState.Menu];
        CueSheetWrapper.Keep(song);
        CueSheetWrapper.RegisterCueSheet(Vortan.Sound.CueSheets.OfMusic(song));
        CueSheetWrapper.MakeFirstAsync(song);
    }

    /// <param name="options">How loud the player wants it.</param>
    public static void Open(World world, LocalSaveData.Common.Sound options)
    {
        using var _ = world.Enter();
        var sounds = Create();
        sounds.SetVolumes(options);
        sounds.PlayBgm(BgmState.Menu);
    }

    /// <summary>There is one of them in a game.</summary>
    public static MenuSounds Create()
    {
        if (World.Current.FindService<MenuSounds>() is { } open)
            return open;
        var owner = new SceneObject("sounds");
        var sounds = owner.Add(
            new MenuSounds
            {
                soundPlayer = owner.Add(new SoundPlayer()),
                SysSoundPlayer = owner.Add(new SoundPlayer { PitchSpread = TouchSpread }),
            }
        );
        World.Current.AddService(sounds);
        return sounds;
    }

    /// <summary>Brings what is heard everywhere. The menu's music stays ready for the whole run.</summary>
    public static IEnumerator Load()
    {
        yield return Keep(bgmCueNames[(int)BgmState.Menu]);
        yield return Keep(System);
        yield return Keep(Voice);

        static IEnumerator Keep(string sheet)
        {
            CueSheetWrapper.Keep(sheet);
            yield return AssetHolderRoot.Instance.LoadCueSheet(sheet);
        }
    }

    /// <summary>
    /// The same sound begins once in a frame: six fighters who reach a level together would be twice as loud. So would a fighter who
    /// reaches many levels at once; up to three of them on a result page are all heard.
    /// </summary>
    public void Play(SystemCue cue)
    {
        const double levelPause = .18;
        var pause = cue == SystemCue.sys_result_pve_levelup ? levelPause : 0;
        if (began.TryGetValue(cue, out var time) && World.Clock.Time - time <= pause)
            return;
        began[cue] = World.Clock.Time;
        SysSoundPlayer.PlaySystemSound((int)cue, customId: (uint)cue);
    }

    public void Stop(SystemCue cue)
    {
        // A sound that was stopped may begin again in the same frame: several gauges do that with the counting sound.
        began.Remove(cue);
        SysSoundPlayer.StopSoundByCustomId((uint)cue, immediately: true);
    }

    public int PlaySystemVoice(int cueId) => SysSoundPlayer.PlaySound(Voice, cueId, isVoice: true);

    /// <summary>The same music goes on over several screens.</summary>
    /// <param name="after">Seconds for a call with a tune of its own.</param>
    public void PlayBgm(BgmState state, float after = 0)
    {
        if (state != BgmState.Skip && state != bgmState)
            Play(state, state == BgmState.None ? "" : bgmCueNames[(int)state], after);
    }

    /// <summary>Makes a piece that will be wanted in a moment.</summary>
    public void Prepare(BgmState state) => Prepare(bgmCueNames[(int)state]);

    public void Prepare(string cue)
    {
        if (prepared != cue && prepared != playingCue && prepared != wantedCue)
            CueSheetWrapper.UnregisterCueSheet(prepared);
        prepared = cue;
        Run(Steps());

        IEnumerator Steps()
        {
            yield return AssetHolderRoot.Instance.LoadCueSheet(cue, isAhead: true);
            _ = CueSheetWrapper.MakeAsync(cue);
        }
    }

    /// <summary>The music of a fight is made while the scene before it is told, but not before that scene's own.</summary>
    public void PrepareFight(string cue)
    {
        const float pause = 8;
        Run(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(pause);
            if (cue != wantedCue)
                Prepare(cue);
        }
    }

    /// <summary>A piece that belongs to no kind of screen.</summary>
    public void PlayBgm(string cue)
    {
        if (bgmState != BgmState.Uniqu || cue != wantedCue)
            Play(BgmState.Uniqu, cue);
    }

    public void PlayFight(string cue)
    {
        ResumeReset();
        fight = cue;
        Play(BgmState.None, cue);
    }

    /// <summary>Leaves the moment to the word that ends the fight.</summary>
    public void EndFight()
    {
        if (fight == "")
            return;
        if (playingCue == fight)
        {
            soundPlayer.StopSoundByPlaybackIndex(playBackBgmId);
            playingCue = "";
        }
        if (wantedCue == fight)
            wantedCue = "";
        fight = "";
    }

    private void Play(BgmState state, string cue, float after = 0)
    {
        (bgmState, wantedCue, block, isHeld) = (state, cue, 0, false);
        Run(Change(cue, after));
    }

    /// <summary>Plays a piece in between. What this gives back brings back the music of before.</summary>
    public System.Action PlayBetween(string cue)
    {
        var (state, piece) = (bgmState, wantedCue);
        PlayBgm(cue);
        return state == BgmState.Uniqu ? () => PlayBgm(piece) : () => PlayBgm(state);
    }

    /// <summary>What was asked for is not heard yet.</summary>
    public bool IsChanging => isChangeBgm || playingCue != wantedCue;

    public void PauseBgm()
    {
        resuming?.Stop();
        isHeld = true;
        soundPlayer.PauseSoundByPlaybackIndex(playBackBgmId);
    }

    public void ResumeBgm()
    {
        isHeld = false;
        soundPlayer.ResumeSoundByPlaybackIndex(playBackBgmId);
    }

    /// <summary>Next time, the menu's music starts from the beginning.</summary>
    public void ResumeReset()
    {
        if (playingCue != menu)
            soundPlayer.StopSoundByPlaybackIndex(resumeBgmId);
        resumeBgmId = None;
    }

    /// <summary>After a scene the next page may want another piece, so the one before waits a moment.</summary>
    public void ResumeBgmSoon()
    {
        const float pause = .6f;
        resuming?.Stop();
        resuming = Run(Resume(wantedCue));

        IEnumerator Resume(string cue)
        {
            yield return Wait.Seconds(pause);
            if (cue == wantedCue && isHeld)
                ResumeBgm();
        }
    }

    /// <summary>Goes over to another section of the piece that was asked for.</summary>
    public void SetNextBlock(int nextIndex)
    {
        block = nextIndex;
        if (playingCue == wantedCue)
            soundPlayer.SetNextBlockIndex(playBackBgmId, nextIndex);
    }

    /// <summary>One change at a time. A piece plays on until the next one is ready, so that no page is silent.</summary>
    private IEnumerator Change(string cue, float after)
    {
        if (after > 0)
            yield return Wait.Seconds(after);
        while (isChangeBgm)
            yield return null;
        // Another piece may have been asked for meanwhile, or the one that plays.
        if (cue != wantedCue || cue == playingCue)
        {
            // It may rest since a scene that is over.
            if (cue == wantedCue && !isHeld)
                soundPlayer.ResumeSoundByPlaybackIndex(playBackBgmId);
            yield break;
        }
        isChangeBgm = true;
        try
        {
            if (cue != "" && (cue != menu || resumeBgmId == None))
            {
                // The first piece begins before there are files.
                if (CueSheetWrapper.Get(cue) == null)
                    yield return AssetHolderRoot.Instance.LoadCueSheet(cue, isAhead: true);
                var making = CueSheetWrapper.MakeFirstAsync(cue);
                while (!making.IsCompleted && cue == wantedCue)
                    yield return null;
                if (cue != wantedCue)
                {
                    CueSheetWrapper.UnregisterCueSheet(cue);
                    yield break;
                }
                // A forced way home stops downloads. The piece before goes on, and the next page asks again.
                if (CueSheetWrapper.Get(cue) == null)
                {
                    (bgmState, wantedCue) = (BgmState.Skip, playingCue);
                    yield break;
                }
            }
            var before = playingCue;
            if (before == menu && IsSidePiece)
                soundPlayer.PauseSoundByPlaybackIndex(resumeBgmId = playBackBgmId);
            else if (cue == "")
                soundPlayer.LetDieAway(playBackBgmId);
            else
                soundPlayer.StopSoundByPlaybackIndex(playBackBgmId);
            (playingCue, playBackBgmId) = (cue, None);
            if (cue == menu && resumeBgmId != None)
            {
                soundPlayer.ResumeSoundByPlaybackIndex(playBackBgmId = resumeBgmId);
                resumeBgmId = None;
            }
            else if (cue != "")
                playBackBgmId = soundPlayer.PlaySound(cue, 0);
            // What was said about the piece while it was being made.
            if (block > 0)
                soundPlayer.SetNextBlockIndex(playBackBgmId, block);
            if (isHeld)
                soundPlayer.PauseSoundByPlaybackIndex(playBackBgmId);
            yield return Wait.Seconds(BGM_CHANGE_WAIT);
            if (before != menu)
                CueSheetWrapper.UnregisterCueSheet(before);
        }
        finally
        {
            isChangeBgm = false;
        }
    }

    /// <summary>Each step of the options is a quarter of full volume.</summary>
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
