using Vortan.Sound.Signal;

namespace Vortan.Sound.Instruments;

/// <summary>A fighter's voice: who calls.</summary>
/// <param name="Pitch">resting pitch in Hz</param>
/// <param name="Size">formant scale; above 1 is a smaller head</param>
/// <param name="Breath">share of air in the tone</param>
/// <param name="Rasp">how much every second pulse is weakened, which roughens the tone</param>
/// <param name="Ring">a thin bell-like copy for voices that are not of flesh</param>
internal sealed record Timbre(string Name, double Pitch, double Size, double Breath, double Rasp, double Ring = 0);

/// <summary>A call: vowels passed through in order, and pitch marks relative to the resting pitch.</summary>
/// <param name="Vowels">Several ways of calling have a "|" between them and take turns.</param>
internal sealed record Call(string Name, double Seconds, string Vowels, double[] Pitch, double Effort, double Onset = .035);

/// <summary>
/// Formant voice. Pulses like those of vocal folds, mixed with breath, pass four resonances
/// side by side, which glide between vowels. It calls, it never speaks.
/// </summary>
internal static class Throat
{
    private static readonly Dictionary<char, double[]> Vowels = new()
    {
        ['a'] = [780, 1250, 2650, 3600],
        ['e'] = [520, 1780, 2550, 3550],
        ['i'] = [310, 2200, 2950, 3700],
        ['o'] = [480, 860, 2500, 3400],
        ['u'] = [340, 760, 2350, 3300],
        ['h'] = [640, 1450, 2550, 3500],
    };

    private static readonly double[] Width = [95, 130, 210, 320];

    // Neighbours alternate in sign, otherwise they cancel each other between their peaks.
    private static readonly double[] Calm = [1, -.5, .25, -.14],
        Strained = [1, -1.15, 1.25, -1];

    public static float[] Shout(Timbre who, Call call, uint seed)
    {
        var noise = new Noise(seed);
        var output = new float[(int)((call.Seconds + .05) * Tone.Rate)];
        string[] ways = call.Vowels.Split('|');
        string vowels = ways[seed % ways.Length];
        var tract = new Svf[4];
        var hiss = new Svf(4600, .9);
        var soft = new Svf(6800, .7);
        double phase = 0,
            drift = 0,
            bend = call.Pitch[0],
            last = 0,
            rough = 0,
            full = 1,
            ring = 0;
        bool weak = false;
        double take = 1 + .03 * noise.Next(); // no two calls at the same pitch
        for (int i = 0; i < output.Length; i++)
        {
            double s = (double)i / Tone.Rate,
                x = Math.Min(1, s / call.Seconds);
            if ((i & 31) == 0)
            {
                for (int n = 0; n < 4; n++)
                {
                    double formant = Glide(vowels, x, n) * who.Size;
                    tract[n].Set(formant, formant / (Width[n] * (1 + .6 * who.Breath)));
                }
                drift = .96 * drift + .004 * noise.Next();
            }
            bend += (Along(call.Pitch, x) - bend) * .002; // voices have no corners
            double hz = who.Pitch * take * bend * (1 + drift + rough);
            phase += hz / Tone.Rate;
            if (phase >= 1)
            {
                phase--;
                weak = !weak;
                // Under strain no two pulses are alike; a voice without that is an organ pipe.
                rough = .022 * call.Effort * noise.Next();
                full = 1 - .2 * call.Effort * (.5 + .5 * noise.Next());
            }
            double pulse = Pulse(phase, call.Effort) * (weak ? 1 - who.Rasp : 1) * full;
            double edge = pulse - last * (.90 + .08 * (1 - call.Effort)); // effort brightens the tone
            last = pulse;

            double voiced = Math.Clamp((s - call.Onset) / .025, 0, 1);
            double end = Math.Clamp((x - .4) / .6, 0, 1),
                fall = 1 - end * end * (3 - 2 * end);
            double air = noise.Next() * (.015 + .07 * who.Breath) * (.35 + .65 * pulse + 1.1 * (1 - voiced));
            float source = (float)(voiced * edge + air);
            double y = .07 * hiss.Band((float)(voiced * edge * call.Effort + 2 * air));
            for (int n = 0; n < 4; n++)
                y += tract[n].Band(source) * (Calm[n] + call.Effort * (Strained[n] - Calm[n]));
            if (who.Ring > 0)
            {
                ring += hz * 3.01 / Tone.Rate;
                y += who.Ring * .12 * voiced * Math.Sin(2 * Math.PI * ring) * (.6 + .4 * pulse);
            }
            output[i] = soft.Low((float)(y * fall * Math.Min(1, s / .008)));
        }
        return output;
    }

    /// <summary>Open and close of the vocal folds; strained voices close faster.</summary>
    private static double Pulse(double phase, double effort)
    {
        double open = .46 - .12 * effort,
            shut = open + .20 - .08 * effort;
        if (phase < open)
            return .5 - .5 * Math.Cos(Math.PI * phase / open);
        return phase < shut ? Math.Cos(Math.PI / 2 * (phase - open) / (shut - open)) : 0;
    }

    private static double Glide(string vowels, double x, int formant)
    {
        double at = x * (vowels.Length - 1);
        int n = Math.Min((int)at, Math.Max(0, vowels.Length - 2));
        double from = Vowels[vowels[n]][formant],
            to = Vowels[vowels[Math.Min(n + 1, vowels.Length - 1)]][formant];
        double mix = at - n;
        return from + (to - from) * mix * mix * (3 - 2 * mix);
    }

    private static double Along(double[] marks, double x)
    {
        double at = x * (marks.Length - 1);
        int n = Math.Min((int)at, marks.Length - 2);
        return marks[n] + (marks[n + 1] - marks[n]) * (at - n);
    }
}
