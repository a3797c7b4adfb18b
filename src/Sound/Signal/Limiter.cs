namespace Vortan.Sound.Signal;

/// <summary>Level control: a gentle hand for music, a firm one for peaks.</summary>
internal static class Limiter
{
    /// <summary>
    /// Halves, in decibels, what rises above a level. Plucked music needs it: its strokes stand
    /// far above its average and would cover speech and cues at a comfortable volume.
    /// </summary>
    public static void Even(Stereo sound, double decibels)
    {
        float level = (float)Math.Pow(10, decibels / 10),
            rise = 1f / (.006f * Tone.Rate),
            fall = 1f / (.16f * Tone.Rate),
            power = 0;
        for (int i = 0; i < sound.Length; i++)
        {
            float now = sound.Left[i] * sound.Left[i] + sound.Right[i] * sound.Right[i];
            power += (now - power) * (now > power ? rise : fall);
            if (power <= level)
                continue;
            float gain = MathF.Sqrt(MathF.Sqrt(level / power));
            sound.Left[i] *= gain;
            sound.Right[i] *= gain;
        }
    }

    /// <summary>Holds peaks under a ceiling by turning the level down shortly before they arrive; false when there were none.</summary>
    public static bool Apply(Stereo sound, double ceiling, double releaseMs = 60)
    {
        if (Measure.Loudness.Peak(sound) <= ceiling)
            return false;
        const int Ahead = 96; // 2 ms: too short to hear, long enough not to crackle
        float top = (float)ceiling,
            gain = 1;
        float release = (float)(1 - Math.Exp(-1000 / (releaseMs * Tone.Rate)));
        var wanted = new float[sound.Length + Ahead];
        Array.Fill(wanted, 1f);
        for (int i = 0; i < sound.Length; i++)
        {
            float peak = Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i]));
            if (peak <= top)
                continue;
            float need = top / peak;
            for (int j = Math.Max(0, i - Ahead); j <= i; j++) // straight ramp down to the peak
            {
                float ramp = 1 + (need - 1) * (1 - (i - j) / (float)Ahead);
                if (ramp < wanted[j])
                    wanted[j] = ramp;
            }
        }
        for (int i = 0; i < sound.Length; i++)
        {
            gain = Math.Min(wanted[i], gain + release * (1 - gain));
            sound.Left[i] *= gain;
            sound.Right[i] *= gain;
        }
        return true;
    }
}
