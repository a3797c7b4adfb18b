namespace Vortan.Engine.Sound;

/// <summary>Adds up all playing voices. Knows no device: the program pulls finished samples from it.</summary>
public sealed class Mixer : ISoundMixer
{
    public const int Rate = 48000;
    private const int MostVoices = 96,
        Ahead = 96; // frames by which the limiter sees a peak before it is heard: 2 ms

    /// <summary>Sounds are made with room for many at once; all together may use what the device has.</summary>
    private const float Gain = 1.7f,
        Ceiling = .87f;
    private const float Glide = 1f / (Rate * .005f),
        MusicGlide = 1f / (Rate * .3f);

    private readonly Lock gate = new();
    private readonly List<Voice> voices = [];
    private readonly Dictionary<string, float> categories = [];
    private readonly LowerVoice shadow = new();
    private readonly Echo echo = new();
    private readonly (float Left, float Right)[] delayed = new (float, float)[Ahead];
    private float[] shadowed = [],
        sent = [],
        lasting = [],
        struck = [];
    private float passing,
        telling,
        crowd,
        allowed = 1,
        limit = 1,
        presence = 1;
    private int place,
        held;

    /// <summary>All sounds fade out and pause. They go on where they were. Short ones that begin meanwhile pass unheard.</summary>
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
        var voice = new Voice(clip, category, volume) { Place = startSeconds * clip.Rate, BeganMuted = IsMuted };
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

    /// <summary>What the limiter leaves of the loudest moments just now; 1 is all.</summary>
    public float Limit => limit;

    /// <summary>Fills a stretch of stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        if (IsMuted && presence == 0)
        {
            Skip(output.Length / 2f / Rate, static voice => voice.IsDying || voice is { BeganMuted: true, Loops: false });
            return;
        }
        var low = Cleared(ref shadowed, output.Length);
        var echoed = Cleared(ref sent, output.Length);
        var beds = Cleared(ref lasting, output.Length);
        var blows = Cleared(ref struck, output.Length);
        lock (gate)
        {
            foreach (var voice in voices)
                if (voice is { Loops: true, IsDying: true } && IsFollowed(voice))
                    voice.Hurry();
            foreach (var voice in voices)
                voice.Add(
                    voice.Loops ? beds
                        : voice.IsSign ? output
                        : blows,
                    low,
                    echoed,
                    categories.GetValueOrDefault(voice.Category, 1)
                );
            voices.RemoveAll(static v => !v.IsPlaying);
        }
        shadow.Add(low, blows);
        echo.Add(echoed, blows);
        Order(blows, output);
        GiveWay(beds, output);
        Master(output);
    }

    /// <summary>What dies away in its own time makes room for what comes next.</summary>
    private bool IsFollowed(Voice dying)
    {
        foreach (var voice in voices)
            if (voice is { Loops: true, IsDying: false, IsPaused: false } && voice.Category == dying.Category)
                return true;
        return false;
    }

    private static Span<float> Cleared(ref float[] buffer, int length)
    {
        if (buffer.Length < length)
            buffer = new float[length];
        var span = buffer.AsSpan(0, length);
        span.Clear();
        return span;
    }

    /// <summary>
    /// Blows and calls step back behind what tells the player something, by up to 5 dB. Where they come one upon the other for
    /// seconds, they share the room of a few: a fight is a little louder than the pages around it, not twice as loud.
    /// </summary>
    private void Order(ReadOnlySpan<float> blows, Span<float> output)
    {
        const float most = .45f,
            half = .008f, // the power of a quiet sign
            few = .0006f,
            rise = 1 / (Rate * .008f),
            fall = 1 / (Rate * .15f),
            gather = 1 / (Rate * .9f);
        for (var i = 0; i < output.Length; i += 2)
        {
            var sign = output[i] * output[i] + output[i + 1] * output[i + 1];
            telling += (sign - telling) * (sign > telling ? rise : fall);
            crowd += (blows[i] * blows[i] + blows[i + 1] * blows[i + 1] - crowd) * gather;
            var gain = 1 - most * telling / (telling + half);
            if (crowd > few)
                gain *= MathF.Sqrt(MathF.Sqrt(few / crowd));
            output[i] += Round(blows[i] * gain);
            output[i + 1] += Round(blows[i + 1] * gain);
        }
    }

    /// <summary>
    /// Blows that fall together have a peak of a few milliseconds, which can't be heard. Left to the limiter, it turned down all that
    /// followed, and the greatest blow was the quietest.
    /// </summary>
    private static float Round(float sample)
    {
        const float straight = .28f,
            most = .5f;
        var above = MathF.Abs(sample) - straight;
        return above <= 0 ? sample : MathF.CopySign(straight + above / (1 + above / (most - straight)), sample);
    }

    /// <summary>Music and wind step back behind blows and calls, by some 4 dB behind the heaviest, and return within half a second.</summary>
    private void GiveWay(ReadOnlySpan<float> beds, Span<float> output)
    {
        const float most = .55f,
            half = .025f, // the power of a call
            rise = 1 / (Rate * .012f),
            fall = 1 / (Rate * .25f);
        for (var i = 0; i < output.Length; i += 2)
        {
            var power = output[i] * output[i] + output[i + 1] * output[i + 1];
            passing += (power - passing) * (power > passing ? rise : fall);
            var gain = 1 - most * passing / (passing + half);
            output[i] += beds[i] * gain;
            output[i + 1] += beds[i + 1] * gain;
        }
    }

    /// <summary>Brings all to its final level. Peaks are turned down shortly before they arrive, and let go over a sixth of a second.</summary>
    private void Master(Span<float> output)
    {
        for (var i = 0; i < output.Length; i += 2)
        {
            var peak = Math.Max(MathF.Abs(output[i]), MathF.Abs(output[i + 1])) * Gain;
            var wanted = peak > Ceiling ? Ceiling / peak : 1;
            if (wanted <= allowed)
                (allowed, held) = (wanted, Ahead);
            else if (held > 0)
                held--;
            else
                allowed = Math.Min(1, allowed + 6f / Rate);
            limit += (allowed - limit) * .06f;
            presence = Math.Clamp(presence + (IsMuted ? -1 : 1) * MusicGlide, 0, 1);
            var (left, right) = delayed[place];
            delayed[place] = (output[i], output[i + 1]);
            place = (place + 1) % Ahead;
            output[i] = Math.Clamp(left * Gain * limit, -Ceiling, Ceiling) * presence;
            output[i + 1] = Math.Clamp(right * Gain * limit, -Ceiling, Ceiling) * presence;
        }
    }

    /// <summary>Lets time pass silently, so that code waiting for a sound to end continues without a device too.</summary>
    public void Skip(float seconds) => Skip(seconds, static _ => true);

    private void Skip(float seconds, Predicate<Voice> passes)
    {
        lock (gate)
        {
            foreach (var voice in voices)
                if (passes(voice))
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
        public bool BeganMuted { get; init; }
        public float Volume { get; set; } = volume;
        public float Pitch { get; set; } = 1;
        public float Pan { get; set; }
        public float Shadow { get; set; }
        public float Send { get; set; }
        public bool IsPaused { get; set; }
        public bool IsPlaying => !isOver;
        public float Time => (float)(Place / clip.Rate);

        public bool Loops => clip.LoopEnd > clip.LoopStart;
        public bool IsSign => clip.IsSign;

        public void Stop(float fadeSeconds = .01f) => fadeStep = 1 / Math.Max(1, fadeSeconds * Rate);

        public bool IsDying => fadeStep > 0;

        public void Hurry()
        {
            const float seconds = .35f;
            fadeStep = Math.Max(fadeStep, 1 / (Rate * seconds));
        }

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

        public void Add(Span<float> output, Span<float> shadowed, Span<float> sent, float category)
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
                // Evenly to the ear, which hears shares and not differences.
                var gain = now * fade * fade * awake * SoundClip.Unit;
                (left, right) = (left * gain * Math.Min(1, 1 - pan), right * gain * Math.Min(1, 1 + pan));
                output[i] += left;
                output[i + 1] += right;
                if (Shadow > 0)
                {
                    shadowed[i] += left * Shadow;
                    shadowed[i + 1] += right * Shadow;
                }
                if (Send > 0)
                {
                    sent[i] += left * Send;
                    sent[i + 1] += right * Send;
                }
                Place += step;
            }
        }
    }
}
