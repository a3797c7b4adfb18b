using Vortan.Engine.Sound;

namespace Vortan.Tests;

public class MixerTests
{
    private static SoundClip Tone(int frames, bool loops = false) =>
        new("tone", [.. Enumerable.Repeat(.5f, frames)], Mixer.Rate, 1) { LoopEnd = loops ? frames : 0 };

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LoopThatEndsWithItsClipGoesOnAndOthersEnd(bool unheard)
    {
        var mixer = new Mixer();
        var (music, hit) = (mixer.Play(Tone(1000, loops: true), "M_BGM"), mixer.Play(Tone(1000), "M_SE"));
        var output = new float[8000];
        if (unheard) mixer.Skip(4000f / Mixer.Rate); else mixer.Mix(output);
        Assert.True(music.IsPlaying);
        Assert.False(hit.IsPlaying);
        if (!unheard) Assert.All(output[6000..], sample => Assert.InRange(sample, .3f, .5f));
    }

    [Fact]
    public void MusicSurvivesManySoundsAndWhatGivesWayReadsAsOver()
    {
        var mixer = new Mixer();
        var music = mixer.Play(Tone(1000, loops: true), "M_BGM");
        var hits = Enumerable.Range(0, 200).Select(_ => mixer.Play(Tone(100_000), "M_SE")).ToArray();
        Assert.True(music.IsPlaying);
        Assert.False(hits[0].IsPlaying);
        Assert.True(hits[^1].IsPlaying);

        var output = new float[4800];
        mixer.Mix(output);
        Assert.All(output, sample => Assert.InRange(sample, -1, 1));
    }

    [Fact]
    public void ChangesOfVolumeAndStopsGlide()
    {
        var mixer = new Mixer();
        var voice = mixer.Play(Tone(100_000), "M_SE");
        mixer.Mix(new float[200]);
        voice.Volume = .2f;
        var output = new float[2000];
        mixer.Mix(output);
        voice.Stop();
        var ending = new float[2000];
        mixer.Mix(ending);
        float[] all = [.. output, .. ending];
        for (var i = 2; i < all.Length; i += 2) Assert.InRange(all[i] - all[i - 2], -.01f, .01f);
        Assert.False(voice.IsPlaying);
    }
}
