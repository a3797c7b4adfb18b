/*
 * Checks what a SoundPlayer keeps, pauses, moves and starts, by pulling samples from a real mixer
 * by hand. The constructor enters a world, registers the mixer and a voice sheet, and adds the
 * player last; xUnit does this anew for each test. Sound and world advance only in Pass. Two tests
 * put Heard in the mixer's place, which notes each clip and passes it on, so the sound still
 * plays.
 */
using Vortan.Assets.Sounds;
using Vortan.Engine;
using Vortan.Engine.Sound;
using Vortan.Sound;

namespace Vortan.Tests;

public sealed class SoundPlayerTests : IDisposable
{
    private const int Call = 0,
        OtherCall = 8,
        Shout = 1;

    private readonly World world = new();
    /// <summary>
    /// Kept open for the whole test, because the test bodies also run inside this world.
    /// </summary>
    private readonly World.Scope scope;
    private readonly Mixer mixer = new();
    private readonly SoundPlayer player;

    public SoundPlayerTests()
    {
        scope = world.Enter();
        world.AddService<ISoundMixer>(mixer);
        var sheet = CueSheets.Voice("voice", "reed");
        // Rendered beforehand, so these cues can sound at once. The song further down is
        // registered unrendered, which is why its opening is heard first.
        foreach (var cue in sheet.CueIds)
            sheet.Render(cue);
        CueSheetWrapper.RegisterCueSheet(sheet);
        player = new SceneObject("player").Add(new SoundPlayer());
    }

    [Fact]
    public void OnePlayerHasOneVoiceAndManySounds()
    {
        // The elements run from left to right: a voice, then a plain sound. The second voice ends
        // the first one and leaves the sound alone.
        var (first, sound) = (player.PlaySound("voice", Call, isVoice: true), player.PlaySound("voice", Shout));
        var second = player.PlaySound("voice", OtherCall, isVoice: true);
        Assert.Equal((false, true, true), (player.IsPlaying(first), player.IsPlaying(sound), player.IsPlaying(second)));
        // An unknown sheet gives -1 and no exception.
        Assert.Equal(-1, player.PlaySound("nobody", Call));
    }

    [Fact]
    public void WhatWasPausedGoesOnInItsPlaceOrEndsWhenItIsStopped()
    {
        var (resumed, stopped) = (player.PlaySound("voice", Call), player.PlaySound("voice", Shout, customId: 7));
        player.PauseSoundByPlaybackIndex(resumed);
        player.PauseSoundByPlaybackIndex(stopped);
        Pass(3);
        // Paused sounds keep their voices in the mixer, though the player counts them as not
        // playing.
        Assert.Equal(2, mixer.VoiceCount);
        Assert.False(player.IsPlayingAnything());

        player.StopSoundByCustomId(7);
        player.ResumeSoundByPlaybackIndex(resumed);
        Assert.True(player.IsPlaying(resumed));
        // Three seconds are enough for the resumed cue to reach its end.
        Pass(3);
        Assert.Equal(0, mixer.VoiceCount);
        Assert.False(player.IsPlayingAnything());
    }

    /// <summary>A paused film may be turned back to a part with other music.</summary>
    [Fact]
    public void APausedSoundChangesItsSectionInSilence()
    {
        var heard = new Heard(mixer);
        world.AddService<ISoundMixer>(heard);
        var sound = player.PlaySound("voice", Call);
        player.PauseSoundByPlaybackIndex(sound);
        // Two changes during the pause begin nothing. Resuming begins one clip, not two, hence the
        // count of 2 with the first play.
        player.SetNextBlockIndex(sound, 1);
        player.SetNextBlockIndex(sound, 0);
        Pass(.2f);
        Assert.Single(heard.Begun);
        player.ResumeSoundByPlaybackIndex(sound);
        Pass(.2f);
        Assert.Equal(2, heard.Begun.Count);
    }

    /// <summary>Music starts with its first bars while the rest is being made, and none of them plays twice.</summary>
    [Fact]
    public void MusicBeginsWithItsFirstBarsAndGoesOnInItsPlace()
    {
        const string song = "bgm_title";
        var heard = new Heard(mixer);
        world.AddService<ISoundMixer>(heard);
        CueSheetWrapper.RegisterCueSheet(CueSheets.OfMusic(song));
        player.PlaySound(song, 0);
        Patience.Until(() => heard.Begun.Count == 2, () => "The whole song was never heard.", () => Pass(1 / 60f));
        var ((opening, _), (whole, start)) = (heard.Begun[0], heard.Begun[1]);
        Assert.True(opening.IsOpening && !whole.IsOpening && opening.Frames < whole.Frames);
        // The whole song must start where the opening had got to, within a millisecond. A start
        // above zero proves that it did not simply begin again.
        Assert.InRange(start, heard.Before - .001f, heard.Before + .001f);
        Assert.True(start > 0);
    }

    /// <summary>Each clip with the place at which it began, and where the one before was then.</summary>
    private sealed class Heard(Mixer mixer) : ISoundMixer
    {
        private IVoice? last;

        public List<(SoundClip Clip, float Start)> Begun { get; } = [];
        public float Before { get; private set; }

        public IVoice Play(SoundClip clip, string category, float volume = 1, float startSeconds = 0)
        {
            // Read before the new clip is handed on, while the earlier voice is still the last
            // one.
            Before = last?.Time ?? 0;
            Begun.Add((clip, startSeconds));
            return last = mixer.Play(clip, category, volume, startSeconds);
        }

        public void SetCategoryVolume(string category, float volume) => mixer.SetCategoryVolume(category, volume);

        public float CategoryVolume(string category) => mixer.CategoryVolume(category);
    }

    /// <summary>Seconds of sound, pulled as a device does it.</summary>
    private void Pass(float seconds)
    {
        // One sixtieth of a second for two channels: at a rate of 48000 it would be 800 * 2 = 1600
        // samples.
        var samples = new float[Mixer.Rate / 60 * 2];
        // Pass(3) makes 180 rounds, each with one mix and one step, so sound and world stay
        // together.
        for (var i = 0; i < seconds * 60; i++)
        {
            mixer.Mix(samples);
            world.Step(1 / 60f);
        }
    }

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }
}
