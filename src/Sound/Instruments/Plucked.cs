using Vortan.Sound.Signal;

namespace Vortan.Sound.Instruments;

/// <summary>
/// A string over a small wooden body: a burst of noise runs round a delay line as long as
/// one period and loses treble on every trip (Karplus-Strong), then passes three body resonances.
/// </summary>
internal static class Plucked
{
    public static float[] Lute(Tone t) => Pluck(t, decay: 2.2, bright: 3200, pick: .17, damping: .32, body: .55);

    public static float[] Harp(Tone t) => Pluck(t, decay: 3.4, bright: 2300, pick: .36, damping: .22, body: .25);

    private static float[] Pluck(Tone t, double decay, double bright, double pick, double damping, double body)
    {
        double size = Math.Clamp(Math.Pow(220 / t.Hz, .45), .35, 1.6);
        double ring = decay * size;
        // Low strings make fewer trips, so each must take more treble, or they buzz like wire.
        damping = Math.Clamp(damping * Math.Pow(330 / t.Hz, .5), .12, .5);
        bright *= Math.Clamp(Math.Pow(t.Hz / 330, .4), .55, 1.3);
        // The whole trip is: line + damping filter + tuning filter = one period.
        double period = Tone.Rate / t.Hz - damping;
        int length = (int)(period - .3);
        double rest = period - length;
        float tune = (float)((1 - rest) / (1 + rest)),
            soft = (float)damping;
        float keep = (float)Math.Pow(10, -3 / (t.Hz * ring));

        var line = new float[length];
        Excite(line, t, bright, pick);

        var output = new float[(int)(Math.Min(t.Seconds + .12, ring * .9) * Tone.Rate)];
        int release = (int)(Math.Min(t.Seconds, ring) * Tone.Rate);
        Svf low = new(205, 3),
            mid = new(430, 3.5),
            high = new(1150, 3);
        float last = 0,
            x1 = 0,
            y1 = 0,
            wood = (float)body;
        // The wave runs already when the finger leaves it: filters that began at rest would tear its first sample out, a tick on each trip.
        foreach (float x in line.AsSpan(Math.Max(0, length - 32)))
            Turn(x);
        for (int i = 0, at = 0; i < output.Length; i++)
        {
            float x = line[at];
            line[at] = Turn(x);
            if (++at == length)
                at = 0;
            if (i == release)
                keep *= .90f; // a finger stops the string
            x *= Math.Min(1, i / 40f); // the finger leaves the string, it does not snap off it
            output[i] = x + wood * (low.Band(x) * 1.2f + mid.Band(x) + high.Band(x) * .7f);
        }
        return output;

        float Turn(float x)
        {
            float dull = ((1 - soft) * x + soft * last) * keep;
            last = x;
            y1 = tune * (dull - y1) + x1;
            x1 = dull;
            return y1;
        }
    }

    /// <summary>One period in which all overtones are equally strong. Plain noise favours some, and such a string whistles.</summary>
    private static float[] Even(ref Noise noise, int length)
    {
        var burst = new float[length];
        for (int overtone = 1; overtone < length / 2; overtone++)
        {
            // One wave by its two-term recursion.
            double turn = 2 * Math.PI * overtone / length,
                start = Math.PI * noise.Next(),
                before = Math.Cos(start - turn),
                now = Math.Cos(start),
                twice = 2 * Math.Cos(turn);
            for (int i = 0; i < length; i++)
            {
                burst[i] += (float)now;
                (before, now) = (now, twice * now - before);
            }
        }
        return burst;
    }

    private static void Excite(float[] line, Tone t, double bright, double pick)
    {
        var noise = new Noise(t.Seed);
        var first = new OnePole(bright * (.45 + .75 * t.Force));
        var second = new OnePole(bright);
        // Two trips through the filters, so the line starts without a step where it closes.
        float[] burst = Even(ref noise, line.Length);
        for (int trip = 0; trip < 2; trip++)
        for (int i = 0; i < burst.Length; i++)
            line[i] = second.Low(first.Low(burst[i]));
        // Plucking at a fraction of the string silences the overtones that rest there.
        int offset = Math.Max(1, (int)(pick * line.Length));
        line.AsSpan().CopyTo(burst);
        float mean = 0;
        for (int i = 0; i < line.Length; i++)
        {
            line[i] = burst[i] - .9f * burst[(i + line.Length - offset) % line.Length];
            mean += line[i];
        }
        for (int i = 0; i < line.Length; i++)
            line[i] -= mean / line.Length;
    }
}
