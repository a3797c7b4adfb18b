using Vortan.Engine.Sound;

namespace Vortan.Tests;

/// <summary>Mixes each category by itself, and keeps what was begun and how loud each frame was.</summary>
internal sealed class SoundRecorder(ISoundMixer usual) : ISoundMixer
{
    private const string Music = "M_BGM",
        Voices = "M_VOICE";

    /// <summary>Above 1 the limiter turns everything down; rarely and briefly nobody notices.</summary>
    private const float HighestPeak = 2,
        MostLimited = .02f,
        Audible = .001f;

    /// <summary>In decibels, at which calls are still understood.</summary>
    private const double MostMusicOverCalls = 3;

    private sealed record Sound(SoundClip Clip, IVoice Voice, int Frame);

    private readonly Dictionary<string, (Mixer Mixer, List<double> Levels)> categories = [];
    private readonly float[] part = new float[Mixer.Rate / 60 * 2],
        sum = new float[Mixer.Rate / 60 * 2];
    private readonly List<Sound> begun = [];
    private readonly List<float> peaks = [];
    private bool hasBegun;
    private int silent;

    public int Begun => begun.Count;

    /// <summary>The longest time in which nothing was heard, once something had been.</summary>
    public int SilentFrames { get; private set; }

    public bool IsHeard(string name) =>
        begun.Exists(sound => sound.Clip.Name == name && sound.Voice is { IsPlaying: true, IsPaused: false });

    public IVoice Play(SoundClip clip, string category, float volume = 1, float startSeconds = 0)
    {
        var voice = Of(category).Play(clip, category, volume, startSeconds);
        begun.Add(new(clip, voice, peaks.Count));
        return voice;
    }

    public void SetCategoryVolume(string category, float volume) => Of(category).SetCategoryVolume(category, volume);

    public float CategoryVolume(string category) => Of(category).CategoryVolume(category);

    public void Listen()
    {
        Array.Clear(sum);
        foreach (var (mixer, levels) in categories.Values)
        {
            mixer.Mix(part);
            double power = 0;
            for (var i = 0; i < part.Length; i++)
            {
                sum[i] += part[i];
                power += part[i] * part[i];
            }
            levels.Add(10 * Math.Log10(power / part.Length + 1e-10));
        }
        peaks.Add(sum.Max(MathF.Abs));
        hasBegun |= peaks[^1] > Audible;
        silent = hasBegun && peaks[^1] <= Audible ? silent + 1 : 0;
        SilentFrames = Math.Max(SilentFrames, silent);
    }

    /// <summary>Of each part of a piece, in order: whether it goes on until it is stopped.</summary>
    public bool[] LoopsOf(string name) => [.. begun.Where(sound => sound.Clip.Name == name).Select(static sound => sound.Clip.LoopEnd > 0)];

    public IEnumerable<string> Faults()
    {
        if (peaks.Max() > HighestPeak)
            yield return $"A peak of {peaks.Max():0.00}.";
        if (peaks.Count(static peak => peak > 1) > peaks.Count * MostLimited)
            yield return "It is too loud for too long.";
        if (Loud(Music) - Loud(Voices) > MostMusicOverCalls)
            yield return $"Music drowns the calls: {Loud(Music):0.0} over {Loud(Voices):0.0} dB.";
        foreach (var same in begun.GroupBy(static sound => sound.Clip.Name))
            if (Longest([.. same]) > 3)
                yield return $"{same.Key} came {Longest([.. same])} times in a row unchanged.";
    }

    public string Report() =>
        $"{peaks.Count / 60} s, peak {peaks.Max():0.00}, {peaks.Count(static peak => peak > 1)} frames limited; "
        + string.Join(", ", categories.Keys.Select(category => $"{category} {Loud(category):0.0} dB"))
        + "; "
        + string.Join(
            ", ",
            begun
                .GroupBy(static sound => sound.Clip.Name)
                .OrderByDescending(static same => same.Count())
                .Select(static same => $"{same.Count()} {same.Key}")
        )
        + "; music: "
        + string.Join(
            ", ",
            begun
                .Where(static sound => sound.Clip.Name.StartsWith("bgm"))
                .Select(static sound => $"{sound.Frame / 60} s {sound.Clip.Name} of {sound.Clip.Seconds:0.0} s")
        );

    private static int Longest(Sound[] same)
    {
        var (most, now) = (1, 1);
        for (var i = 1; i < same.Length; i++)
            most = Math.Max(most, now = same[i].Clip == same[i - 1].Clip && same[i].Voice.Pitch == same[i - 1].Voice.Pitch ? now + 1 : 1);
        return most;
    }

    /// <summary>What the category reaches in a tenth of its audible time; nothing heard is as loud as needed.</summary>
    private double Loud(string category)
    {
        var heard = categories.TryGetValue(category, out var kept) ? kept.Levels.Where(static level => level > -60).Order().ToArray() : [];
        return heard.Length == 0
            ? category == Voices
                ? 0
                : -100
            : heard[heard.Length * 9 / 10];
    }

    private Mixer Of(string category)
    {
        if (categories.TryGetValue(category, out var found))
            return found.Mixer;
        var mixer = new Mixer();
        // As loud as the player has set it.
        mixer.SetCategoryVolume(category, usual.CategoryVolume(category));
        categories[category] = (mixer, []);
        return mixer;
    }
}
