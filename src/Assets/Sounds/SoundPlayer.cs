using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Sound;

namespace Vortan.Assets.Sounds;

/// <summary>
/// Plays cues of registered sheets. The number that a play returns is the handle for everything else; -1 means that nothing
/// plays. No number comes twice, so that no caller waits for a later sound. A voice stops the player's other voices,
/// other sounds stop nothing. How loud music, calls and effects are is for the options to say: each cue knows what it is.
/// </summary>
public class SoundPlayer : Component
{
    public const int playbackListSize = 256;

    /// <summary>The effect bus with an echo. There is no other.</summary>
    public const int EchoBus = 1;

    /// <summary>For sounds that are never addressed later.</summary>
    public const uint NoCustomId = uint.MaxValue;

    private const float ReleaseSeconds = .35f,
        AtOnce = .01f,
        SameBeatSeconds = .08f,
        DyingSeconds = 2.2f;

    private readonly Playback[] playbacks = [.. Enumerable.Range(0, playbackListSize).Select(static _ => new Playback())];
    private float volume = 1,
        energy,
        send;
    private int played;

    /// <summary>By how much repeated sounds differ in height. Without it many hits sound stamped.</summary>
    public float PitchSpread { get; init; }

    /// <summary>Height of the sounds that begin from now on; 2 is an octave higher.</summary>
    protected float Pitch { get; set; } = 1;

    /// <summary>0 to 1: how much of a second, lower voice goes along with the sounds that begin from now on.</summary>
    public float Shadow { get; set; }

    public string SysCueSheetName { get; init; } = "sys";

    private ISoundMixer? Mixer => World.FindService<ISoundMixer>();

    public int PlaySystemSound(int cueId, uint customId = NoCustomId) => PlaySound(SysCueSheetName, cueId, customId: customId);

    public virtual int PlaySound(string cueSheetName, int cueId, bool isVoice = false, uint customId = NoCustomId)
    {
        var index = Array.FindIndex(playbacks, static p => p.IsBlank);
        if (index < 0 || cueId < 0 || Mixer == null || CueSheetWrapper.Find(cueSheetName) is not { } sheet)
            return -1;
        if (isVoice)
            StopWhere(static p => p.IsVoice, AtOnce);
        var playback = playbacks[index] = new Playback
        {
            Index = played++ * playbackListSize + index,
            Sheet = sheet,
            CueId = cueId,
            IsVoice = isVoice,
            CustomId = customId,
            Shadow = Shadow,
            Pitch = Pitch * (1 + (World.Random.NextSingle() * 2 - 1) * PitchSpread),
        };
        Begin(playback, 0);
        return playback.Index;
    }

    /// <summary>True from the start, also while a long piece is still being made.</summary>
    public bool IsPlaying(int playbackIndex) => Find(playbackIndex) is { IsPaused: false };

    public bool IsSpeaking => playbacks.Any(static p => p is { IsBlank: false, IsPaused: false, IsVoice: true });

    public bool IsPlayingAnything() => playbacks.Any(static p => p is { IsBlank: false, IsPaused: false });

    public void StopSoundByPlaybackIndex(int playbackIndex, bool immediately = false)
    {
        if (Find(playbackIndex) is { } playback)
            Stop(playback, FadeOf(immediately));
    }

    public void StopSoundByCustomId(uint customId, bool immediately = false) => StopWhere(p => p.CustomId == customId, FadeOf(immediately));

    public void StopSoundAll(bool immediately = false) => StopWhere(static _ => true, FadeOf(immediately));

    /// <summary>When it takes a moment until something else is heard: no hole shall be between them.</summary>
    /// <param name="playbackIndex">Only this; otherwise all.</param>
    public void LetDieAway(int? playbackIndex = null) => StopWhere(p => p.Index == (playbackIndex ?? p.Index), DyingSeconds);

    public void PauseSoundByPlaybackIndex(int playbackIndex)
    {
        if (Find(playbackIndex) is not { } playback)
            return;
        playback.IsPaused = true;
        if (playback.Voice != null)
            playback.Voice.IsPaused = true;
    }

    public void ResumeSoundByPlaybackIndex(int playbackIndex)
    {
        if (Find(playbackIndex) is not { IsPaused: true } playback)
            return;
        if (playback.IsVoice)
            StopWhere(p => p.IsVoice && p != playback, AtOnce);
        playback.IsPaused = false;
        if (playback.Voice != null)
            playback.Voice.IsPaused = false;
    }

    /// <summary>Of this player alone; the options set volumes for all.</summary>
    public void SetVolume(float value)
    {
        if (volume == value)
            return;
        volume = value;
        foreach (var playback in playbacks)
            if (playback.Voice != null)
                playback.Voice.Volume = value;
    }

    /// <summary>How much of this player's sounds, of those now heard and later ones, goes to an effect bus. 0 to 1.</summary>
    public void SetSendLevel(int bus, float level)
    {
        if (bus != EchoBus || send == level)
            return;
        send = level;
        foreach (var playback in playbacks)
            if (playback.Voice != null)
                playback.Voice.Send = level;
    }

    /// <summary>Where all sounds of this player come from: -1 left, 1 right.</summary>
    public float Pan
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            foreach (var playback in playbacks)
                if (playback.Voice != null)
                    playback.Voice.Pan = value;
        }
    }

    /// <summary>Raises sounds that follow a fighter's energy, by up to half of their pitch.</summary>
    protected void SetEnergy(float share)
    {
        if (energy == share)
            return;
        energy = share;
        foreach (var playback in playbacks)
            Tune(playback);
    }

    /// <summary>Music that changes with the scene goes over to this section, at the same beat.</summary>
    public void SetNextBlockIndex(int playbackIndex, int nextBlockIndex)
    {
        if (Find(playbackIndex) is { } playback && playback.Block != nextBlockIndex)
            Begin(playback, nextBlockIndex);
    }

    protected override void OnUpdate()
    {
        foreach (var playback in playbacks)
        {
            if (playback.IsBlank || playback.IsPaused)
                continue;
            if (playback.Next is { IsCompleted: true } next)
                Take(playback, next);
            else if (playback is { Next: null, Voice: not { IsPlaying: true } })
                playback.Clear();
        }
    }

    protected override void OnDestroy() => StopSoundAll(immediately: true);

    /// <summary>Sounds that are ready start in this frame; a long piece is made on another thread first.</summary>
    private void Begin(Playback playback, int block)
    {
        var (sheet, cue) = (playback.Sheet!, playback.CueId);
        playback.Block = block;
        if (playback.Cues is { } ready && ready.IsReady(cue, block))
            Take(playback, Task.FromResult<SoundClip?>(ready.Render(cue, block, block == 0 ? ready.NextTake(cue) : 0)));
        else if (block == 0 && playback.Cues?.CanBegin(cue) == true)
            Take(playback, Task.FromResult<SoundClip?>(playback.Cues.RenderFirst(cue)));
        else
            playback.Next = Task.Run(async () => await sheet.ConfigureAwait(false) is { } found ? found.RenderFirst(cue, block) : null);
    }

    private void Take(Playback playback, Task<SoundClip?> made)
    {
        // A paused sound goes over when it is resumed: OnUpdate takes Next then.
        if (playback.IsPaused)
        {
            playback.Next = made;
            return;
        }
        playback.Next = null;
        if (made.IsFaulted)
            Log.Error("A sound could not be made", made.Exception);
        if (!made.IsCompletedSuccessfully || made.Result is not { } clip || Mixer is not { } mixer)
        {
            Stop(playback, ReleaseSeconds);
            return;
        }
        var (cues, cue, block) = (playback.Cues!, playback.CueId, playback.Block);
        // Sections of equal length go over at the same beat, and so does a piece after its opening; any other begins at its beginning.
        var isWhole = playback.IsOpening && block == 0;
        var start = playback.Voice is { } before && clip.LoopEnd > 0 && (isWhole || clip.Frames == playback.Frames) ? before.Time : 0;
        // The same tune twice would be twice as loud for as long as both are heard.
        playback.Voice?.Stop(
            isWhole ? AtOnce
            : start > 0 ? SameBeatSeconds
            : ReleaseSeconds
        );
        playback.Voice = mixer.Play(clip, cues.CategoryOf(cue), volume, start);
        (playback.Frames, playback.Voice.Pan, playback.Voice.Shadow, playback.Voice.Send) = (clip.Frames, Pan, playback.Shadow, send);
        if (playback.IsOpening = clip.IsOpening)
            playback.Next = Task.Run(() => (SoundClip?)cues.Render(cue, block));
        Tune(playback);
    }

    private void Tune(Playback playback)
    {
        if (playback.Voice != null)
            playback.Voice.Pitch = playback.Pitch * (playback.Cues!.FollowsEnergy(playback.CueId) ? 1 + energy * .5f : 1);
    }

    private Playback? Find(int index) =>
        index >= 0 && playbacks[index % playbackListSize] is { IsBlank: false } playback && playback.Index == index ? playback : null;

    private static float FadeOf(bool immediately) => immediately ? AtOnce : ReleaseSeconds;

    private void StopWhere(Func<Playback, bool> test, float seconds)
    {
        foreach (var playback in playbacks)
            if (!playback.IsBlank && test(playback))
                Stop(playback, seconds);
    }

    private static void Stop(Playback playback, float seconds)
    {
        playback.Voice?.Stop(seconds);
        playback.Clear();
    }

    private sealed class Playback
    {
        public Task<CueSheet?>? Sheet;
        public int Index,
            CueId = -1,
            Block,
            Frames;
        public float Pitch = 1,
            Shadow;
        public bool IsVoice,
            IsPaused,
            IsOpening;
        public uint CustomId = NoCustomId;
        public IVoice? Voice;

        /// <summary>The sound that takes over as soon as it is made.</summary>
        public Task<SoundClip?>? Next;

        /// <summary>Null while the sheet is being read.</summary>
        public CueSheet? Cues => Sheet is { IsCompletedSuccessfully: true } ? Sheet.Result : null;
        public bool IsBlank => CueId == -1;

        public void Clear() => (Sheet, CueId, IsVoice, IsPaused, CustomId, Voice, Next) = (null, -1, false, false, NoCustomId, null, null);
    }
}
