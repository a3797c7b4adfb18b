using Vortan.Scenario.Commands;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>Begins a sound: <c>Arg1</c> its label, <c>Arg2</c> the number by which later rows know it. Only a row that says so waits for its end.</summary>
public sealed class CustomAdvCommandPlaySound(ScenarioRow row, ScenarioSettings settings) : ScenarioCommand(row)
{
    private readonly ScenarioSound sound = ScenarioSound.Of(row, settings);
    private readonly uint customId = (uint)row.Int("Arg2", -1);

    public override void DoCommand(ScenarioEngine engine)
    {
        engine.SoundSystem?.PlaySound(sound, customId);
        if (sound.type == ScenarioSound.SoundType.Bgm)
            engine.Params.Set("play_bgm", 1);
    }

    public override bool Wait(ScenarioEngine engine) =>
        Row.Text("WaitType", CustomCommandManager.NoWait) != CustomCommandManager.NoWait
        && engine.SoundSystem?.IsPlayingSound(customId) == true;
}

/// <summary>Changes music that has sections: <c>Arg2</c> its number, <c>Arg3</c> the section.</summary>
public sealed class CustomAdvCommandPlaySoundBlock(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly (uint CustomId, int Next) block = ((uint)row.Int("Arg2", -1), row.Int("Arg3", 1));

    public override void DoCommand(ScenarioEngine engine) => engine.SoundSystem?.SetNextBlockIndex(block.CustomId, block.Next);
}

/// <summary>A sound that no later command refers to: <c>Arg1</c> its label, <c>Arg2</c> the cue.</summary>
public sealed class CustomAdvCommandPlaySoundEffect(ScenarioRow row, ScenarioSettings settings) : ScenarioCommand(row)
{
    private readonly ScenarioSound sound = ScenarioSound.Of(row, settings);
    private readonly int cueId = row.Int("Arg2");

    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.SoundSystem?.SoundPlayer is not { } player)
            return;
        // A ghost may have spoken before.
        player.Shadow = 0;
        player.PlaySound(sound.cueSheet, cueId, sound.type == ScenarioSound.SoundType.Voice);
    }
}

/// <summary>Ends the sounds of the number in <c>Arg2</c>; 0, or no number, ends all.</summary>
public sealed class CustomAdvCommandStopSound(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly uint customId = (uint)row.Int("Arg2", 0);

    public override void DoCommand(ScenarioEngine engine)
    {
        engine.SoundSystem?.StopSound(customId);
        if (customId <= 1)
            engine.Params.Set("play_bgm", 0);
    }
}

/// <summary>The scene goes on when the sound of the number in <c>Arg2</c> is over.</summary>
public sealed class CustomAdvCommandWaitSound(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly uint customId = (uint)row.Int("Arg2", -1);

    public override bool Wait(ScenarioEngine engine) => engine.SoundSystem?.IsPlayingSound(customId) == true;
}

/// <summary>With <c>Arg1</c> true, the menus' music pauses until the scenes are over.</summary>
public sealed class CustomAdvCommandPauseSoundPlayer(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly bool pauseFlag = row.Flag("Arg1");

    public override void DoCommand(ScenarioEngine engine)
    {
        if (!pauseFlag || engine.Params.Get<bool>("pause_soundplayer"))
            return;
        GeneralRoot.Instance.Sounds.PauseBgm();
        engine.Params.Set("pause_soundplayer", true);
    }
}
