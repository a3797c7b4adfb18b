namespace Vortan.Engine.Sound;

/// <summary>Adds up all playing voices. Knows no device: the program pulls finished samples from it.</summary>
public sealed class Mixer : ISoundMixer
{
    public const int Rate = 48000;
    private const int MostVoices = 96;
    private const float Glide = 1f / (Rate * .005f),
        MusicGlide = 1f / (Rate * .3f);

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private readonly Dictionary<string, float> categories = [];
    private readonly LowerVoice shadow = new();
    private float[] shadowed = [];
    private float limit = 1,
        presence = 1;

    /// <summary>Nobody listens now. Everything goes on, so that whoever waits for a sound to end is not held up.</summary>
    public bool IsMuted { get; set; }

    public int VoiceCount
    {
        get
        {
            lock (gate)
                return voices.Count;
        }
    }

    public IVoice Play(SoundClip clip, string category, float volume = 1, float startSeconds = 0)
    {
        var voice = new Voice(clip, category, volume) { Place = startSeconds * clip.Rate };
        lock (gate)
        {
            // The oldest passing sound gives way, never the music.
            if (voices.Count >= MostVoices && voices.FindIndex(static v => !v.Loops) is >= 0 and var oldest)
            {
                voices[oldest].End();
                voices.RemoveAt(oldest);
            }
            voices.Add(voice);
        }
        return voice;
    }

    public void SetCategoryVolume(string category, float volume)
    {
        lock (gate)
            categories[category] = volume;
    }

    public float CategoryVolume(string category)
    {
        lock (gate)
            return categories.GetValueOrDefault(category, 1);
    }

    /// <summary>Fills a stretch of stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        if (shadowed.Length < output.Length)
            shadowed = new float[output.Length];
        var low = shadowed.AsSpan(0, output.Length);
        low.Clear();
        lock (gate)
        {
            foreach (var voice in voices)
                voice.Add(output, low, categories.GetValueOrDefault(voice.Category, 1));
            voices.RemoveAll(static v => !v.IsPlaying);
        }
        shadow.Add(low, output);
        // A master limiter: it turns down at once and lets go over a third of a second.
        for (var i = 0; i < output.Length; i += 2)
        {
            var peak = Math.Max(MathF.Abs(output[i]), MathF.Abs(output[i + 1])) * .8f;
            limit = Math.Min(Math.Min(1, limit + 3f / Rate), peak > .95f ? .95f / peak : 1);
            presence = Math.Clamp(presence + (IsMuted ? -1 : 1) * MusicGlide, 0, 1);
            output[i] *= .8f * limit * presence;
            output[i + 1] *= .8f * limit * presence;
        }
    }

    /// <summary>Lets time pass unheard, so that whoever waits for a sound to end goes on without a device too.</summary>
    public void Skip(float seconds)
    {
        lock (gate)
        {
            foreach (var voice in voices)
                voice.Skip(seconds);
            voices.RemoveAll(static v => !v.IsPlaying);
        }
    }

    private sealed class Voice(SoundClip clip, string category, float volume) : IVoice
    {
        private float now,
            pan,
            fade = 1,
            fadeStep,
            awake = 1;
        private volatile bool isOver;

        public readonly string Category = category;
        public double Place;
        public float Volume { get; set; } = volume;
        public float Pitch { get; set; } = 1;
        public float Pan { get; set; }
        public float Shadow { get; set; }
        public bool IsPaused { get; set; }
        public bool IsPlaying => !isOver;
        public float Time => (float)(Place / clip.Rate);

        public bool Loops => clip.LoopEnd > clip.LoopStart;

        public void Stop(float fadeSeconds = .01f) => fadeStep = 1 / Math.Max(1, fadeSeconds * Rate);

        public void End() => isOver = true;

        public void Skip(float seconds)
        {
            if (fadeStep > 0 && (fade -= fadeStep * seconds * Rate) <= 0)
            {
                isOver = true;
                return;
            }
            if (IsPaused)
                return;
            Place += seconds * Pitch * clip.Rate;
            if (Loops)
            {
                if (Place >= clip.LoopEnd)
                    Place = clip.LoopStart + (Place - clip.LoopStart) % (clip.LoopEnd - clip.LoopStart);
            }
            else if (Place >= clip.Frames - 1)
                isOver = true;
        }

        public void Add(Span<float> output, Span<float> shadowed, float category)
        {
            if (IsPaused && awake <= 0)
            {
                isOver = fadeStep > 0;
                return;
            }
            var target = Volume * category;
            // Music rests and wakes like a breath, everything else at once.
            var rest = (IsPaused ? -1 : 1) * (Loops ? MusicGlide : Glide);
            var step = Pitch * clip.Rate / Rate;
            var samples = clip.Samples;
            for (var i = 0; i < output.Length; i += 2)
            {
                var at = (int)Place;
                if (Loops && at >= clip.LoopEnd)
                {
                    Place -= clip.LoopEnd - clip.LoopStart;
                    at = (int)Place;
                }
                // The last frame of a loop leads to its first one: a loop that ends with the clip must not end the voice.
                var next = Loops && at + 1 >= clip.LoopEnd ? clip.LoopStart : at + 1;
                if (next >= clip.Frames)
                {
                    isOver = true;
                    return;
                }
                // Volume and place glide, so that no change clicks. A start is not a change.
                now = Place < 1 ? target : now + Math.Clamp(target - now, -Glide, Glide);
                awake = Math.Clamp(awake + rest, 0, 1);
                pan += Math.Clamp(Pan - pan, -Glide, Glide);
                if (fadeStep > 0 && (fade -= fadeStep) <= 0)
                {
                    isOver = true;
                    return;
                }
                var part = (float)(Place - at);
                var (left, right) =
                    clip.Channels == 2
                        ? (
                            samples[at * 2] * (1 - part) + samples[next * 2] * part,
                            samples[at * 2 + 1] * (1 - part) + samples[next * 2 + 1] * part
                        )
                        : (samples[at] * (1 - part) + samples[next] * part, samples[at] * (1 - part) + samples[next] * part);
                var gain = now * fade * awake * SoundClip.Unit;
                (left, right) = (left * gain * Math.Min(1, 1 - pan), right * gain * Math.Min(1, 1 + pan));
                output[i] += left;
                output[i + 1] += right;
                if (Shadow > 0)
                {
                    shadowed[i] += left * Shadow;
                    shadowed[i + 1] += right * Shadow;
                }
                Place += step;
            }
        }
    }
}
