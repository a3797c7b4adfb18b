using Vortan.Assets.Sounds;
using Vortan.Game.Shell;
using Vortan.Scenario.Commands;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// Plays what the sound sheet lists: "CueSheet", "CueId" and "Type" of a label. Scripts address their sounds by numbers of
/// their own, voices belong to who speaks.
/// </summary>
public sealed class StoryDemoSounds(ScenarioEngine engine, SoundPlayer player) : IScenarioSounds
{
    private readonly Dictionary<uint, int> playbacks = [];
    private readonly Dictionary<string, int> voices = [];

    public SoundPlayer SoundPlayer => player;

    public void PlayVoice(string characterLabel, string soundLabel)
    {
        if (engine.Settings.Sound(soundLabel) is { } sound) voices[characterLabel] = player.PlaySound(sound["CueSheet"], sound.Int("CueId"), isVoice: true);
    }

    public bool IsPlayingVoice(string characterLabel) => voices.TryGetValue(characterLabel, out var voice) && player.IsPlaying(voice);

    public void StopVoices()
    {
        foreach (var voice in voices.Values) player.StopSoundByPlaybackIndex(voice);
        voices.Clear();
    }

    public void PlaySound(string cueSheetName, int cueId, uint customId) => playbacks[customId] = player.PlaySound(cueSheetName, cueId, customId: customId);
    public bool IsPlayingSound(uint customId) => playbacks.TryGetValue(customId, out var sound) && player.IsPlaying(sound);
}

/// <summary>Begins a sound: <c>Arg1</c> its label, <c>Arg2</c> the number by which later rows know it. Music goes on in the menus' own way.</summary>
public sealed class CustomAdvCommandPlaySound : ScenarioCommand
{
    private readonly string cueSheetName, soundType;
    private readonly int cueId;
    private readonly uint customId;

    public CustomAdvCommandPlaySound(ScenarioRow row, ScenarioSettings settings) : base(row)
    {
        var sound = settings.Sound(row.Text("Arg1")) ?? throw new ScenarioException($"{row.Place}: there is no sound {row["Arg1"]}.");
        (cueSheetName, cueId, soundType, customId) = (sound.Text("CueSheet"), sound.Int("CueId"), sound["Type"], (uint)row.Int("Arg2", -1));
    }

    public override void DoCommand(ScenarioEngine engine)
    {
        if (soundType == "Bgm")
        {
            GeneralRoot.Instance.Sounds.PlayBgm(cueSheetName);
            engine.Params.Set("play_bgm", 1);
        }
        else (engine.Sounds as StoryDemoSounds)?.PlaySound(cueSheetName, cueId, customId);
    }

    // Unlike other commands, a sound holds the scene only when its row says something else than "NoWait".
    public override bool Wait(ScenarioEngine engine) => Row["WaitType"] is not ("" or "NoWait") && engine.Sounds is StoryDemoSounds sounds && sounds.IsPlayingSound(customId);
}

/// <summary>A sound that nobody needs to know later: <c>Arg1</c> its label, <c>Arg2</c> the cue.</summary>
public sealed class CustomAdvCommandPlaySoundEffect : ScenarioCommand
{
    private readonly string cueSheetName;
    private readonly int cueId;

    public CustomAdvCommandPlaySoundEffect(ScenarioRow row, ScenarioSettings settings) : base(row)
    {
        cueSheetName = settings.Sound(row.Text("Arg1"))?.Text("CueSheet") ?? throw new ScenarioException($"{row.Place}: there is no sound {row["Arg1"]}.");
        cueId = row.Int("Arg2");
    }

    public override void DoCommand(ScenarioEngine engine) => GeneralRoot.Instance.Sounds.SysSoundPlayer.PlaySound(cueSheetName, cueId);
}

/// <summary>Ends the sound of the number in <c>Arg2</c>; 0, or no number, ends all.</summary>
public sealed class CustomAdvCommandStopSound(ScenarioRow row) : ScenarioCommand(row)
{
    private const uint All = 0, Music = 1;
    private readonly uint customId = (uint)row.Int("Arg2", 0);

    public override void DoCommand(ScenarioEngine engine)
    {
        if (engine.Sounds is not StoryDemoSounds { SoundPlayer: var player }) return;
        if (customId == All) player.StopSoundAll(); else player.StopSoundByCustomId(customId);
        if (customId is not (All or Music)) return;
        GeneralRoot.Instance.Sounds.PlayBgm("");
        engine.Params.Set("play_bgm", 0);
    }
}

/// <summary>The scene goes on when the sound of the number in <c>Arg2</c> is over.</summary>
public sealed class CustomAdvCommandWaitSound(ScenarioRow row) : ScenarioCommand(row)
{
    private readonly uint customId = (uint)row.Int("Arg2", -1);

    public override bool Wait(ScenarioEngine engine) => engine.Sounds is StoryDemoSounds sounds && sounds.IsPlayingSound(customId);
}
