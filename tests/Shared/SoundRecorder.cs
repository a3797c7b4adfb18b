using System.Runtime.InteropServices;
using Vortan.Engine.Sound;

namespace Vortan.Tests;

/// <summary>Keeps what a player would hear, what was begun, and how loud each category is by itself.</summary>
internal sealed class SoundRecorder(ISoundMixer usual) : ISoundMixer
{
    private const string Music = "M_BGM",
        Voices = "M_VOICE";

    /// <summary>How far the limiter may turn all down, rarely and briefly.</summary>
    private const float LowestLimit = .3f,
        Limited = .7f,
        MostLimited = .05f;

    private const float Audible = .001f,
        MostOfTheTime = .5f;

    /// <summary>In decibels, at which calls are still understood.</summary>
    private const double MostMusicOverCalls = 3;

    private sealed record Sound(SoundClip Clip, IVoice Voice, string Category, int Frame)
    {
        /// <summary>The frame in which it was over, 0 as long as it is heard.</summary>
        public int End { get; set; }
    }

    private readonly Dictionary<string, (Mixer Mixer, List<double> Levels)> categories = [];
    private readonly Mixer all = new();
    private readonly float[] part = new float[Mixer.Rate / 60 * 2];
    private readonly List<short> heard = [];
    private readonly List<Sound> begun = [];
    private readonly List<float> limits = [];
    private bool hasBegun;
    private int silent;

    public int Begun => begun.Count;

    /// <summary>The longest time in which nothing was heard, once something had been.</summary>
    public int SilentFrames { get; private set; }

    public bool IsHeard(string name) =>
        begun.Exists(sound => sound.Clip.Name == name && sound.Voice is { IsPlaying: true, IsPaused: false });

    public IVoice Play(SoundClip clip, string category, float volume = 1, float startSeconds = 0)
    {
        var alone = Of(category).Play(clip, category, volume, startSeconds);
        var voice = new Pair(all.Play(clip, category, volume, startSeconds), alone);
        begun.Add(new(clip, voice, category, limits.Count));
        return voice;
    }

    public void SetCategoryVolume(string category, float volume)
    {
        Of(category).SetCategoryVolume(category, volume);
        all.SetCategoryVolume(category, volume);
    }

    public float CategoryVolume(string category) => Of(category).CategoryVolume(category);

    public void Listen()
    {
        foreach (var (mixer, levels) in categories.Values)
        {
            mixer.Mix(part);
            levels.Add(10 * Math.Log10(part.Sum(static sample => (double)sample * sample) / part.Length + 1e-10));
        }
        foreach (var sound in begun.Where(static sound => sound is { End: 0, Voice.IsPlaying: false }))
            sound.End = limits.Count;
        all.Mix(part);
        heard.AddRange(part.Select(static sample => (short)(sample * short.MaxValue)));
        limits.Add(all.Limit);
        var isAudible = part.Max(MathF.Abs) > Audible;
        hasBegun |= isAudible;
        silent = hasBegun && !isAudible ? silent + 1 : 0;
        SilentFrames = Math.Max(SilentFrames, silent);
    }

    /// <summary>For a person to listen to.</summary>
    public void SaveWave(string file)
    {
        const int header = 36,
            channels = 2,
            sampleBytes = sizeof(short);
        using var writer = new BinaryWriter(File.Create(file));
        var bytes = heard.Count * sampleBytes;
        writer.Write("RIFF"u8);
        writer.Write(header + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(Mixer.Rate);
        writer.Write(Mixer.Rate * channels * sampleBytes);
        writer.Write((short)(channels * sampleBytes));
        writer.Write((short)(sampleBytes * 8));
        writer.Write("data"u8);
        writer.Write(bytes);
        writer.Write(MemoryMarshal.AsBytes(CollectionsMarshal.AsSpan(heard)));
    }

    /// <summary>Each sound with its seconds, and how loud each category was by itself in each sixtieth of a second.</summary>
    public void SaveNotes(string file)
    {
        File.WriteAllLines(
            Path.ChangeExtension(file, "sounds.tsv"),
            begun.Select(sound =>
                $"{sound.Frame / 60.0:0.000}\t{(sound.End > 0 ? sound.End : limits.Count) / 60.0:0.000}\t{sound.Category}\t{sound.Clip.Name}\t{sound.Clip.GetHashCode():x}\t{sound.Voice.Pitch:0.0000}\t{sound.Voice.Volume:0.00}\t{sound.Clip.LoopEnd}"
            )
        );
        File.WriteAllLines(
            Path.ChangeExtension(file, "levels.tsv"),
            Enumerable
                .Range(0, limits.Count)
                .Select(i => string.Join('\t', categories.Values.Select(part => $"{part.Levels[i]:0.0}")))
                .Prepend(string.Join('\t', categories.Keys))
        );
    }

    /// <summary>Of each part of a piece, in order: whether it goes on until it is stopped.</summary>
    public bool[] LoopsOf(string name) => [.. begun.Where(sound => sound.Clip.Name == name).Select(static sound => sound.Clip.LoopEnd > 0)];

    public IEnumerable<string> Faults()
    {
        if (limits.Min() < LowestLimit)
            yield return $"{Loudest()}.";
        if (limits.Count(static limit => limit < Limited) > limits.Count * MostLimited)
            yield return "It is too loud for too long.";
        if (Loud(Music) - Loud(Voices) > MostMusicOverCalls)
            yield return $"Music drowns the calls: {Loud(Music):0.0} over {Loud(Voices):0.0} dB.";
        foreach (var same in begun.GroupBy(static sound => sound.Clip.Name))
        {
            if (Longest([.. same]) > 3)
                yield return $"{same.Key} came {Longest([.. same])} times in a row unchanged.";
            // What builds up before each shot would become a siren that never ends.
            if (
                same.Where(static sound => sound.Clip.LoopEnd == 0).Sum(sound => (sound.End > 0 ? sound.End : limits.Count) - sound.Frame)
                > limits.Count * MostOfTheTime
            )
                yield return $"{same.Key} is heard all the time.";
        }
    }

    public string Report() =>
        $"{limits.Count / 60} s, {Loudest()}, {limits.Count(static limit => limit < Limited)} frames limited; "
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

    /// <summary>The moment at which most comes together, and what had just begun.</summary>
    private string Loudest()
    {
        var frame = limits.IndexOf(limits.Min());
        var names = begun.Where(sound => frame - sound.Frame is >= 0 and < 8).Select(static sound => sound.Clip.Name);
        return $"turned down to {limits[frame]:0.00} at {frame / 60f:0.0} s by {string.Join(" + ", names)}";
    }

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
        all.SetCategoryVolume(category, usual.CategoryVolume(category));
        categories[category] = (mixer, [.. Enumerable.Repeat(-100.0, limits.Count)]);
        return mixer;
    }

    /// <summary>One sound among all others and in its category alone.</summary>
    private sealed class Pair(IVoice heard, IVoice alone) : IVoice
    {
        public float Volume
        {
            get => heard.Volume;
            set => heard.Volume = alone.Volume = value;
        }
        public float Pitch
        {
            get => heard.Pitch;
            set => heard.Pitch = alone.Pitch = value;
        }
        public float Pan
        {
            get => heard.Pan;
            set => heard.Pan = alone.Pan = value;
        }
        public float Shadow
        {
            get => heard.Shadow;
            set => heard.Shadow = alone.Shadow = value;
        }
        public float Send
        {
            get => heard.Send;
            set => heard.Send = alone.Send = value;
        }
        public bool IsPaused
        {
            get => heard.IsPaused;
            set => heard.IsPaused = alone.IsPaused = value;
        }
        public bool IsPlaying => heard.IsPlaying;
        public float Time => heard.Time;

        public void Stop(float fadeSeconds = .01f)
        {
            heard.Stop(fadeSeconds);
            alone.Stop(fadeSeconds);
        }
    }
}
