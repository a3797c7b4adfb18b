using Vortan.Sound.Signal;

namespace Vortan.Sound.Instruments;

/// <summary>Breath, cloth and wind: noise in moving bands, and the tones that breath can carry.</summary>
internal static class Air
{
    /// <summary>A wooden flute: its overtones wake as it is blown, audible breath, vibrato that comes late.</summary>
    public static float[] Flute(Tone t)
    {
        var noise = new Noise(t.Seed);
        var breath = new Svf(t.Hz * 2, 1.1);
        var output = new float[(int)((t.Seconds + .14) * Tone.Rate)];
        double phase = 0,
            attack = .030 + .035 * (1 - t.Force);
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate;
            double level = Math.Min(1, s / attack) * Math.Min(1, Math.Max(0, (t.Seconds + .14 - s) / .14));
            level = level * level * (3 - 2 * level);
            double late = Math.Clamp((s - .22) / .35, 0, 1),
                wave = Math.Sin(2 * Math.PI * 5.1 * s);
            double bend = 1 - .016 * Math.Exp(-s / .028) + .0055 * late * wave;
            phase += t.Hz * bend / Tone.Rate;
            if (phase >= 1)
                phase--;
            double strength = t.Force * (1 + .10 * late * wave);
            double tone =
                Waves.Sine(phase)
                + .55 * strength * Waves.Sine(2 * phase)
                + .34 * strength * Waves.Sine(3 * phase)
                + .15 * strength * strength * Waves.Sine(4 * phase)
                + .08 * strength * strength * Waves.Sine(5 * phase);
            double air = breath.Band(noise.Next()) * (.10 + .55 * Math.Exp(-s / .035));
            output[i] = (float)(level * (tone * (.85 + .12 * late * wave) + air));
        }
        return output;
    }

    /// <summary>Two horn players: the harder they blow, the more overtones wake, and each note opens as it begins.</summary>
    public static float[] Horn(Tone t)
    {
        const double release = .11,
            apart = 1.0022;
        var output = new float[(int)((t.Seconds + release) * Tone.Rate)];
        double first = 0,
            second = new Noise(t.Seed).Between(0, 1),
            attack = .028 + .03 * (1 - t.Force),
            edge = (1 + 1.9 * t.Force) * Math.Clamp(Math.Pow(440 / t.Hz, .5), .5, 1.3);
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate;
            double level = Math.Min(1, s / attack) * Math.Min(1, (t.Seconds + release - s) / release) * (.82 + .18 * Math.Exp(-s / .12));
            double late = Math.Clamp((s - .25) / .3, 0, 1);
            double hz = t.Hz * (1 - .012 * Math.Exp(-s / .02) + .004 * late * Waves.Sine(5.4 * s % 1));
            first += hz * apart / Tone.Rate;
            second += hz / apart / Tone.Rate;
            output[i] = (float)(level * (Blown(first, edge * level) + Blown(second, edge * level)));
        }
        return output;

        static double Blown(double phase, double edge) => Math.Sin(2 * Math.PI * phase + edge * Waves.Sine(phase % 1));
    }

    /// <summary>Four fiddles on one note, none quite in tune with the next. Short notes bite, long ones swell.</summary>
    public static float[] Fiddles(Tone t)
    {
        const double release = .16;
        var output = new float[(int)((t.Seconds + release) * Tone.Rate)];
        var noise = new Noise(t.Seed);
        double[] phases = [noise.Between(0, 1), noise.Between(0, 1), noise.Between(0, 1), noise.Between(0, 1)],
            tuning = [.9965, .9989, 1.0012, 1.0034];
        var wood = new Svf(2200 + 2600 * t.Force, .7);
        double attack = Math.Clamp(t.Seconds * .25, .012, .12);
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate,
                sum = 0;
            for (int n = 0; n < phases.Length; n++)
                sum += Waves.Bowed(phases[n] += t.Hz * tuning[n] / Tone.Rate);
            double level = Math.Min(1, s / attack) * Math.Min(1, (t.Seconds + release - s) / release);
            output[i] = wood.Low((float)sum) * (float)(level * level * (3 - 2 * level));
        }
        return output;
    }

    /// <summary>
    /// Soft chord voice: three players who are never quite together. Each wanders a little around the note, and they open as they swell, so
    /// that a long chord lives.
    /// </summary>
    public static float[] Pad(Tone t)
    {
        const double release = .7;
        double swell = Math.Min(.55, t.Seconds * .35);
        var output = new float[(int)((t.Seconds + release) * Tone.Rate)];
        var noise = new Noise(t.Seed);
        double[] apart = [-.0024, .0002, .0022],
            phases = [noise.Between(0, 1), noise.Between(0, 1), noise.Between(0, 1)],
            paces = [noise.Between(.18, .3), noise.Between(.3, .45), noise.Between(.22, .4)],
            steps = new double[3];
        var breath = new Svf(t.Hz * 2, .7);
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate,
                level = Math.Min(1, s / swell) * Math.Min(1, (t.Seconds + release - s) / release);
            level = level * level * (3 - 2 * level);
            if ((i & 63) == 0)
            {
                for (int n = 0; n < 3; n++)
                    steps[n] = t.Hz * (1 + apart[n] + .0012 * Waves.Sine((paces[n] * s + phases[n]) % 1)) / Tone.Rate;
                breath.Set(t.Hz * (1.6 + 4.5 * level + .8 * Waves.Sine(paces[0] * s % 1)), .7);
            }
            double sum = 0;
            for (int n = 0; n < 3; n++)
                sum += Waves.Bowed(phases[n] += steps[n]);
            output[i] = breath.Low((float)sum) * (float)level;
        }
        return output;
    }

    /// <summary>A gust: noise whose band glides from Hz to HzEnd while it swells and falls.</summary>
    public static float[] Gust(Tone t) => Blow(t, peakAt: .55, q: 1.3, flutter: 0);

    /// <summary>A swish: the same, but fastest at the start, as when a limb cuts the air.</summary>
    public static float[] Swish(Tone t) => Blow(t, peakAt: .28, q: 1.7, flutter: 0);

    /// <summary>Sailcloth: dull noise that flaps, quickly at first and then settling.</summary>
    public static float[] Cloth(Tone t) => Blow(t, peakAt: .12, q: .7, flutter: .8);

    private static float[] Blow(Tone t, double peakAt, double q, double flutter)
    {
        var noise = new Noise(t.Seed);
        var output = new float[t.Samples];
        Svf band = new(t.Hz, q),
            upper = new(t.Hz * 2.3, q);
        var soft = new Svf(6000, .6); // air has no edge: without this, gusts hiss
        double beat = 0;
        for (int i = 0; i < output.Length; i++)
        {
            double x = (double)i / output.Length;
            if ((i & 31) == 0)
            {
                double hz = t.Hz * Math.Pow(t.HzEnd / t.Hz, x);
                band.Set(hz, q);
                upper.Set(hz * 2.3, q);
                beat += 32.0 / Tone.Rate * (26 - 14 * x) * (1 + .5 * noise.Next());
            }
            double rise = x < peakAt ? x / peakAt : (1 - x) / (1 - peakAt);
            double level = rise * rise * (3 - 2 * rise) * (1 - flutter * (.5 + .5 * Math.Cos(2 * Math.PI * beat)) * (.4 + .6 * x));
            float n = noise.Next();
            output[i] = soft.Low(band.Band(n) + .35f * upper.Band(n)) * (float)level;
        }
        return output;
    }

    /// <summary>Seeds in a gourd: a short hiss with a soft front.</summary>
    public static float[] Shaker(Tone t)
    {
        var noise = new Noise(t.Seed);
        var band = new Svf(t.Hz, .9);
        var output = new float[(int)(.09 * Tone.Rate)];
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate;
            output[i] = band.Band(noise.Next()) * (float)(Math.Min(1, s / .012) * Math.Exp(-s / (.012 + .014 * t.Force)));
        }
        return output;
    }

    /// <summary>A thin brass plate, struck at its edge: it opens a section and hangs in the air.</summary>
    public static float[] Plate(Tone t)
    {
        var noise = new Noise(t.Seed);
        Svf edge = new(t.Hz, .7),
            soft = new(9500, .7);
        var output = new float[(int)(1.4 * Tone.Rate)];
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate;
            double level = Math.Min(1, s / .002) * (.55 * Math.Exp(-s / .06) + .45 * Math.Exp(-s / (.20 + .25 * t.Force)));
            output[i] = soft.Low(edge.High(noise.Next())) * (float)level;
        }
        return output;
    }

    /// <summary>A cloth pulled tight: the game's snare and clap.</summary>
    public static float[] Snap(Tone t)
    {
        var noise = new Noise(t.Seed);
        Svf band = new(t.Hz, 1.0),
            body = new(t.Hz * .28, 2.5);
        var output = new float[(int)(.22 * Tone.Rate)];
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate,
                n = noise.Next();
            double crack = Math.Exp(-s / .028) + .6 * Math.Exp(-Math.Abs(s - .011) / .004);
            output[i] = (float)(Math.Min(1, s / .0008) * (band.Band((float)n) * crack + 1.2 * body.Band((float)n) * Math.Exp(-s / .05)));
        }
        return output;
    }
}
