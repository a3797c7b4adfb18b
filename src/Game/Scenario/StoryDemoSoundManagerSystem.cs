using Vortan.Assets.Sounds;
using Vortan.Scenario.Play;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>A row of a scenario's table of sounds.</summary>
/// <param name="miasmaType">Above 0, a second, lower voice goes along.</param>
/// <param name="customId">The number by which later rows stop or await it when a line has started it.</param>
public sealed record ScenarioSound(string cueSheet, int cueId, ScenarioSound.SoundType type, int miasmaType = 0, uint customId = 0)
{
    public enum SoundType
    {
        Bgm,
        Se,
        Ambience,
        Voice,
    }

    /// <exception cref="ScenarioException">The table has no such label.</exception>
    public static ScenarioSound Of(ScenarioRow command, ScenarioSettings settings) =>
        Find(command.Text("Arg1"), settings) ?? throw new ScenarioException($"{command.Place}: there is no sound {command["Arg1"]}.");

    public static ScenarioSound? Find(string label, ScenarioSettings settings) =>
        settings.Sound(label) is { } row
            ? new(
                row.Text("CueSheet"),
                row.Int("CueId"),
                Enum.Parse<SoundType>(row.Text("Type", nameof(SoundType.Se))),
                row.Int("MiasmaType", 0),
                row.IsEmpty("Label") ? SoundPlayer.NoCustomId : (uint)row.Int("CustomId", 0)
            )
            : null;
}

/// <summary>
/// All that is heard in a story's scene, through the scene's own player. The scene itself names sounds by group and label;
/// commands in its script name them by a number of their own, so that later commands can stop, change or await them.
/// </summary>
/// <param name="find">The row of a label, or null.</param>
public sealed class StoryDemoSoundManagerSystem(SoundPlayer soundPlayer, Func<string, ScenarioSound?> find) : IScenarioSounds
{
    private readonly Dictionary<(string Group, string Label), List<int>> groupPlaybackIndexs = [];
    private readonly Dictionary<uint, int> customIdPlaybackIndexs = [];

    public SoundPlayer SoundPlayer => soundPlayer;

    // --- By label ---

    public void Play(string groupName, string label)
    {
        if (find(label) is not { } sound)
            return;
        if (!groupPlaybackIndexs.TryGetValue((groupName, label), out var playing))
            groupPlaybackIndexs[(groupName, label)] = playing = [];
        playing.Add(customIdPlaybackIndexs[sound.customId] = Start(sound, sound.type == ScenarioSound.SoundType.Voice, sound.customId));
    }

    public bool IsPlaying(string groupName, string label) =>
        groupPlaybackIndexs.GetValueOrDefault((groupName, label))?.Exists(soundPlayer.IsPlaying) == true;

    public void Stop(string groupName, string label)
    {
        if (!groupPlaybackIndexs.Remove((groupName, label), out var playing))
            return;
        foreach (var index in playing)
            soundPlayer.StopSoundByPlaybackIndex(index);
    }

    /// <summary>Voices, for example, end when the next page begins.</summary>
    public void StopGroup(string groupName)
    {
        foreach (var (group, label) in groupPlaybackIndexs.Keys.Where(key => key.Group == groupName).ToArray())
            Stop(group, label);
    }

    public void StopAll()
    {
        soundPlayer.StopSoundAll();
        groupPlaybackIndexs.Clear();
    }

    // --- By a number that the script chose ---

    /// <summary>Voices of a script may overlap: several people may speak at once. A number means what was started last under it.</summary>
    public void PlaySound(ScenarioSound sound, uint customId = SoundPlayer.NoCustomId) =>
        customIdPlaybackIndexs[customId] = Start(sound, isVoice: false, customId);

    public bool IsPlayingSound(uint customId) =>
        customIdPlaybackIndexs.TryGetValue(customId, out var index) && soundPlayer.IsPlaying(index);

    public void SetNextBlockIndex(uint customId, int nextBlockIndex)
    {
        if (customIdPlaybackIndexs.TryGetValue(customId, out var index))
            soundPlayer.SetNextBlockIndex(index, nextBlockIndex);
    }

    /// <param name="customId">0 stops everything.</param>
    public void StopSound(uint customId)
    {
        if (customId == 0)
            soundPlayer.StopSoundAll();
        else
            soundPlayer.StopSoundByCustomId(customId);
    }

    private int Start(ScenarioSound sound, bool isVoice, uint customId)
    {
        soundPlayer.Shadow = sound.miasmaType > 0 ? 1 : 0;
        return soundPlayer.PlaySound(sound.cueSheet, sound.cueId, isVoice, customId);
    }
}
