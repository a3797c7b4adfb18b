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
    private readonly World.Scope scope;
    private readonly Mixer mixer = new();
    private readonly SoundPlayer player;

    public SoundPlayerTests()
    {
        scope = world.Enter();
        world.AddService<ISoundMixer>(mixer);
        var sheet = CueSheets.Voice("voice", "reed");
        foreach (var cue in sheet.CueIds)
            sheet.Render(cue);
        CueSheetWrapper.RegisterCueSheet(sheet);
        player = new SceneObject("player").Add(new SoundPlayer());
    }

    [Fact]
    public void OnePlayerHasOneVoiceAndManySounds()
    {
        var (first, sound) = (player.PlaySound("voice", Call, isVoice: true), player.PlaySound("voice", Shout));
        var second = player.PlaySound("voice", OtherCall, isVoice: true);
        Assert.Equal((false, true, true), (player.IsPlaying(first), player.IsPlaying(sound), player.IsPlaying(second)));
        Assert.Equal(-1, player.PlaySound("nobody", Call));
    }

    [Fact]
    public void WhatWasPausedGoesOnInItsPlaceOrEndsWhenItIsStopped()
    {
        var (resumed, stopped) = (player.PlaySound("voice", Call), player.PlaySound("voice", Shout, customId: 7));
        player.PauseSoundByPlaybackIndex(resumed);
        player.PauseSoundByPlaybackIndex(stopped);
        Pass(3);
        Assert.Equal(2, mixer.VoiceCount);
        Assert.False(player.IsPlayingAnything());

        player.StopSoundByCustomId(7);
        player.ResumeSoundByPlaybackIndex(resumed);
        Assert.True(player.IsPlaying(resumed));
        Pass(3);
        Assert.Equal(0, mixer.VoiceCount);
        Assert.False(player.IsPlayingAnything());
    }

    /// <summary>Seconds of sound, pulled as a device does it.</summary>
    private void Pass(float seconds)
    {
        var samples = new float[Mixer.Rate / 60 * 2];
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
