/*
 * Feeds the Mixer with synthetic clips and judges it by the samples it writes and by whether its
 * voices still play. Output is interleaved stereo, so a buffer holds twice as many floats as
 * frames, and Rate * 2 floats are one second. A voice moves on as Mix or Skip is called, which
 * makes buffer lengths the tests' clock. Constant tones let a sample be read directly as a gain,
 * and tones on one side let one voice be measured while another plays.
 */
using Vortan.Engine.Sound;

namespace Vortan.Tests;

public class MixerTests
{
    /// <summary>
    /// A flat mono signal of .5. LoopEnd counts frames; at the clip's full length the tone goes on
    /// without a seam, and 0 means that it ends.
    /// </summary>
    private static SoundClip Tone(int frames, bool loops = false) =>
        new("tone", [.. Enumerable.Repeat(.5f, frames)], Mixer.Rate, 1) { LoopEnd = loops ? frames : 0 };

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LoopThatEndsWithItsClipGoesOnAndOthersEnd(bool unheard)
    {
        var mixer = new Mixer();
        var (music, hit) = (mixer.Play(Tone(1000, loops: true), "M_BGM"), mixer.Play(Tone(1000), "M_SE"));
        // 8000 floats are 4000 frames, four times the length of either clip. Skip is given the
        // same span in seconds, so both ways must leave the voices in the same state.
        var output = new float[8000];
        if (unheard)
            mixer.Skip(4000f / Mixer.Rate);
        else
            mixer.Mix(output);
        Assert.True(music.IsPlaying);
        Assert.False(hit.IsPlaying);
        // From frame 3000 on the hit is long over and the music is in its fourth round, so a gap
        // at the loop would show as a low sample.
        if (!unheard)
            Assert.All(output[6000..], sample => Assert.InRange(sample, .3f, .9f));
    }

    [Fact]
    public void MusicSurvivesManySoundsAndWhatGivesWayReadsAsOver()
    {
        var mixer = new Mixer();
        var music = mixer.Play(Tone(1000, loops: true), "M_BGM");
        // Nothing is mixed in between, so it is Play itself that must end older hits to make room,
        // and it must not choose the music although that is the oldest.
        var hits = Enumerable.Range(0, 200).Select(_ => mixer.Play(Tone(100_000), "M_SE")).ToArray();
        Assert.True(music.IsPlaying);
        Assert.False(hits[0].IsPlaying);
        Assert.True(hits[^1].IsPlaying);

        var output = new float[4800];
        mixer.Mix(output);
        // Many tones of .5 at once would add up far beyond 1.
        Assert.All(output, sample => Assert.InRange(sample, -1, 1));
    }

    [Fact]
    public void MutedSoundsPauseAndGoOnAndLaterOnesPass()
    {
        var mixer = new Mixer();
        var output = new float[Mixer.Rate * 2];
        // The hit lasts 1000 frames longer than one buffer. Two buffers are mixed in silence, so
        // it would be over by then if it went on unheard instead of pausing.
        var (music, hit) = (mixer.Play(Tone(1000, loops: true), "M_BGM"), mixer.Play(Tone(Mixer.Rate + 1000), "M_SE"));
        mixer.IsMuted = true;
        mixer.Mix(output);
        // This one begins while muted and runs out unheard, unlike the two that were already
        // playing.
        var later = mixer.Play(Tone(1000), "M_SE");
        mixer.Mix(output);
        Assert.Equal(0, output[^1]);
        Assert.True(music.IsPlaying && hit.IsPlaying);
        Assert.False(later.IsPlaying);
        mixer.IsMuted = false;
        mixer.Mix(output);
        Assert.InRange(output[^1], .3f, .9f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MusicThatDiesAwayMakesRoomForTheNextPiece(bool isFollowed)
    {
        var mixer = new Mixer();
        var music = mixer.Play(Tone(1000, loops: true), "M_BGM");
        // The fade takes two seconds and just over one is mixed. Alone, the music is still dying
        // away then; with a piece after it, it must be over sooner.
        music.Stop(fadeSeconds: 2);
        if (isFollowed)
            mixer.Play(Tone(1000, loops: true), "M_BGM");
        mixer.Mix(new float[Mixer.Rate * 2]);
        mixer.Mix(new float[2]);
        Assert.Equal(!isFollowed, music.IsPlaying);
    }

    /// <summary>Voices stay audible however loud the music is.</summary>
    [Fact]
    public void MusicGivesWayToBlowsAndComesBack()
    {
        const int hitFrames = 12_000;
        var mixer = new Mixer();
        // Music is on the left and the hit on the right, so the left channel shows the music's
        // gain without the hit in it.
        mixer.Play(Side(left: .2f, right: 0, loops: true), "M_BGM");
        var alone = LeftAfter(hitFrames);
        mixer.Play(Side(left: 0, right: .5f, loops: false), "M_SE");
        // The first reading is taken in the last frame of the hit, when the music has given way
        // longest. The second comes two seconds later, when it must be almost back.
        Assert.InRange(LeftAfter(hitFrames) / alone, .4f, .7f);
        Assert.InRange(LeftAfter(Mixer.Rate * 2) / alone, .97f, 1);

        // Repeats one frame of two samples and flattens it. The array is twice hitFrames long, yet
        // LoopEnd stays at hitFrames because it counts frames.
        static SoundClip Side(float left, float right, bool loops) =>
            new("side", [.. Enumerable.Repeat(new[] { left, right }, hitFrames).SelectMany(static frame => frame)], Mixer.Rate, 2)
            {
                LoopEnd = loops ? hitFrames : 0,
            };

        float LeftAfter(int frames)
        {
            var output = new float[frames * 2];
            mixer.Mix(output);
            // The last but one float is the left sample of the last frame.
            return output[^2];
        }
    }

    /// <summary>A card that is ready is heard in the middle of a volley, and a long volley does not get louder and louder.</summary>
    [Fact]
    public void BlowsGiveWayToSignsAndShareTheirRoom()
    {
        const int second = Mixer.Rate;
        var mixer = new Mixer();
        mixer.Play(Side(left: .15f, right: 0), "M_SE");
        // The clip lasts four seconds and the readings lie at .05, 2.05 and 2.15 seconds, so a
        // lower level can't come from its end.
        var first = LeftAfter(second / 20);
        var lasting = LeftAfter(second * 2);
        Assert.InRange(lasting / first, .4f, .75f);
        // The sign differs from a plain hit in IsSign. It sounds on the right, and the left shows
        // how far the hit makes way.
        mixer.Play(Side(left: 0, right: .15f) with { IsSign = true }, "M_SE");
        Assert.InRange(LeftAfter(second / 10) / lasting, .5f, .8f);

        static SoundClip Side(float left, float right) =>
            new("side", [.. Enumerable.Repeat(new[] { left, right }, second * 4).SelectMany(static frame => frame)], Mixer.Rate, 2);

        float LeftAfter(int frames)
        {
            var output = new float[frames * 2];
            mixer.Mix(output);
            return output[^2];
        }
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
        // Joined, so that the seam between two buffers is tested as well, which is where a change
        // made between two Mix calls would jump.
        float[] all = [.. output, .. ending];
        // Steps of two stay on the left channel and compare neighbouring frames. A tone of .5 that
        // was cut at once would jump far more than .01.
        for (var i = 2; i < all.Length; i += 2)
            Assert.InRange(all[i] - all[i - 2], -.01f, .01f);
        Assert.False(voice.IsPlaying);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void WhatIsSentToTheEffectBusComesBackTwice(float send)
    {
        var mixer = new Mixer();
        // Ten milliseconds of a quiet sine with a zero at its end, so the knock is long over when
        // the first window opens at .1 seconds.
        float[] knock = [.. Enumerable.Range(0, Mixer.Rate / 100).Select(static i => .2f * MathF.Sin(i * .05f)), 0];
        mixer.Play(new SoundClip("knock", knock, Mixer.Rate, 1), "M_SE").Send = send;
        var output = new float[Mixer.Rate];
        mixer.Mix(output);
        foreach (var (seconds, isHeard) in new[] { (.1f, false), (.165f, true), (.25f, false), (.295f, true) })
        {
            // Rounded to a whole frame before doubling, so the window starts on a left sample. It
            // is 300 frames long.
            var from = (int)(seconds * Mixer.Rate) * 2;
            Assert.Equal(isHeard && send > 0, output.AsSpan(from, 600).ToArray().Max(MathF.Abs) > .005f);
        }
    }

    [Fact]
    public void AShadowedVoiceHasAnotherOneAnOctaveBelow()
    {
        const float Pitch = 440;
        var samples = new float[Mixer.Rate];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = .2f * MathF.Sin(MathF.Tau * Pitch * i / Mixer.Rate);
        // The clip itself has nothing at 220 Hz, so what is found there must come from the shadow.
        Assert.InRange(LevelAt(Pitch / 2, shadow: 0), 0, .002f);
        Assert.InRange(LevelAt(Pitch / 2, shadow: 1), .03f, .3f);

        float LevelAt(float pitch, float shadow)
        {
            var mixer = new Mixer();
            mixer.Play(new SoundClip("call", samples, Mixer.Rate, 1), "M_VOICE").Shadow = shadow;
            var output = new float[samples.Length];
            mixer.Mix(output);
            // Two heads take turns, each with a phase of its own; short stretches keep them from cancelling out.
            return Enumerable
                .Range(2, 8)
                .Max(part =>
                {
                    // Measures the strength of one pitch by turning the signal against a rotating
                    // phase and adding up. A stretch of 1/22 second holds 10 periods of 220 Hz and
                    // 20 of 440, so the clip's own tone cancels out and the shadow remains. The
                    // factor 2 / length turns the sum into an amplitude.
                    var (sum, length) = (Complex.Zero, Mixer.Rate / 22);
                    for (var i = 0; i < length; i++)
                        sum += output[(part * length + i) * 2] * Complex.FromPolarCoordinates(1, -MathF.Tau * pitch * i / Mixer.Rate);
                    return (float)sum.Magnitude * 2 / length;
                });
        }
    }
}
