namespace Vortan.Engine.Sound;

/// <summary>Samples that can be played, interleaved. Whole numbers take half the memory: music lasts for minutes.</summary>
public sealed record SoundClip(string Name, short[] Samples, int Rate, int Channels)
{
    /// <summary>What a sample is worth between -1 and 1.</summary>
    public const float Unit = 1f / short.MaxValue;

    public SoundClip(string name, ReadOnlySpan<float> samples, int rate, int channels)
        : this(name, Whole(samples), rate, channels) { }

    /// <summary>Frames between which the clip repeats; no loop when the end is 0.</summary>
    public int LoopStart { get; init; }
    public int LoopEnd { get; init; }

    /// <summary>Only the beginning of something longer, which takes over at the same place as soon as it has been made.</summary>
    public bool IsOpening { get; init; }

    /// <summary>It tells the player something, so blows and calls step back behind it.</summary>
    public bool IsSign { get; init; }
    public int Frames => Samples.Length / Channels;
    public float Seconds => (float)Frames / Rate;

    private static short[] Whole(ReadOnlySpan<float> samples)
    {
        var whole = new short[samples.Length];
        for (var i = 0; i < whole.Length; i++)
            whole[i] = (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        return whole;
    }
}

/// <summary>A playing clip. All changes glide over a few milliseconds, so that nothing clicks.</summary>
public interface IVoice
{
    float Volume { get; set; }

    /// <summary>Speed of play; 2 is an octave higher.</summary>
    float Pitch { get; set; }

    /// <summary>-1 left, 1 right.</summary>
    float Pan { get; set; }

    /// <summary>0 to 1: how loud a second, lower voice speaks along, for fighters who aren't themselves.</summary>
    float Shadow { get; set; }

    /// <summary>0 to 1: how much of it goes to the effect bus, from which an echo comes.</summary>
    float Send { get; set; }
    bool IsPaused { get; set; }
    bool IsPlaying { get; }
    float Time { get; }
    void Stop(float fadeSeconds = 0.01f);
}

/// <summary>Mixes voices. Volumes of categories ("M_BGM", "M_SE", "M_VOICE", "M_BGS") apply on top of each voice's own.</summary>
public interface ISoundMixer
{
    IVoice Play(SoundClip clip, string category, float volume = 1, float startSeconds = 0);
    void SetCategoryVolume(string category, float volume);
    float CategoryVolume(string category);
}
