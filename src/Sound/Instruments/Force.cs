using Vortan.Sound.Signal;

namespace Vortan.Sound.Instruments;

/// <summary>Battle material: weight, cracks and the game's light energy.</summary>
internal static class Force
{
    /// <summary>
    /// The weight of a blow: a sine that drops from four times its pitch within 30 ms. What it strikes answers for a moment two octaves higher:
    /// that much of the weight is left where speakers are small.
    /// </summary>
    public static float[] Thump(Tone t)
    {
        var output = new float[t.Samples];
        double phase = 0;
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate;
            phase += t.Hz * (1 + 3 * Math.Exp(-s / .014)) / Tone.Rate;
            double x = 1.8 * Math.Sin(2 * Math.PI * phase) * Math.Exp(-s / (t.Seconds * .24));
            double body = .7 * Math.Sin(2 * Math.PI * 4.1 * phase) * Math.Exp(-s / (t.Seconds * .11)) * Math.Min(1, s / .003);
            output[i] = (float)((Math.Tanh(x) + body) * Math.Min(1, (t.Seconds - s) / .02));
        }
        return output;
    }

    /// <summary>The surface of a blow: a hard noise front and a few splinters after it.</summary>
    public static float[] Crack(Tone t)
    {
        var noise = new Noise(t.Seed);
        Svf band = new(t.Hz, .9),
            low = new(t.Hz * .4, 1.2);
        var output = new float[t.Samples];
        double splinter = 0;
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate,
                x = s / t.Seconds;
            if (i % 240 == 0 && noise.Next() > .1 + x)
                splinter = .7 * (1 - x) * (1 - x);
            splinter *= .9965;
            double level = Math.Min(1, s / .0006) * (Math.Exp(-s / .016) + .35 * splinter);
            float n = noise.Next();
            output[i] = (float)(level * (band.Band(n) + .8 * low.Band(n)));
        }
        return output;
    }

    /// <summary>Energy in flight: a pair of frequency-modulated tones gliding from Hz to HzEnd, a fifth apart.</summary>
    public static float[] Ray(Tone t)
    {
        var noise = new Noise(t.Seed);
        var air = new Svf(t.Hz * 3, 1);
        var output = new float[t.Samples];
        double a = 0,
            b = 0,
            m = 0;
        for (int i = 0; i < output.Length; i++)
        {
            double x = (double)i / output.Length,
                hz = t.Hz * Math.Pow(t.HzEnd / t.Hz, Math.Sqrt(x));
            m += hz * 2.003 / Tone.Rate; // at a ratio of 1 the pair would drift off zero
            double push = (1.5 - 1.1 * x) * Waves.Sine(m);
            a += hz / Tone.Rate;
            b += hz * 1.5 / Tone.Rate;
            double level = Math.Min(1, x * 40) * (1 - x) * (1 - x);
            output[i] = (float)(
                level * (Math.Sin(2 * Math.PI * a + push) + .4 * Math.Sin(2 * Math.PI * b + push) + .5 * air.Band(noise.Next()))
            );
        }
        return output;
    }

    /// <summary>Energy gathering: the same light, but swelling, trembling faster and faster.</summary>
    public static float[] Gather(Tone t)
    {
        var output = new float[t.Samples];
        double a = 0,
            tremble = 0;
        for (int i = 0; i < output.Length; i++)
        {
            double x = (double)i / output.Length,
                hz = t.Hz * Math.Pow(t.HzEnd / t.Hz, x);
            a += hz / Tone.Rate;
            tremble += (7 + 16 * x) / Tone.Rate;
            double level = Math.Pow(x, .7) * Math.Min(1, (1 - x) * 14) * (.72 + .28 * Waves.Sine(tremble));
            output[i] = (float)(level * (Waves.Soft(a) + .6 * Waves.Soft(a * 1.5) + .35 * Waves.Soft(a * 2.004)));
        }
        return output;
    }
}
