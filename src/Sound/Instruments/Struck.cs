using Vortan.Sound.Signal;

namespace Vortan.Sound.Instruments;

/// <summary>
/// Things that are hit: a sum of decaying sines (modes) plus a few milliseconds of contact
/// noise. Ratios of the modes decide the material, their decay decides the size.
/// </summary>
internal static class Struck
{
    /// <param name="Ratio">frequency relative to the note</param>
    /// <param name="Decay">seconds to fall by 60 dB at 440 Hz; lower notes ring longer</param>
    private readonly record struct Mode(double Ratio, double Gain, double Decay);

    private static readonly Mode[] WoodBar = [new(1, 1, .55), new(2.98, .10, .16), new(3.99, .28, .14), new(9.6, .10, .04)];
    private static readonly Mode[] SmallBell =
    [
        new(1, 1, 1.5),
        new(1.0021, .5, 1.4),
        new(2.0, .30, .9),
        new(3.01, .16, .6),
        new(4.2, .14, .35),
        new(6.8, .07, .16),
    ];
    private static readonly Mode[] Glass =
    [
        new(1, 1, 2.6),
        new(.9984, .7, 2.5),
        new(2.003, .12, 1.6),
        new(4.02, .08, .8),
        new(5.4, .03, .3),
    ];
    private static readonly Mode[] DullWood = [new(1, 1, .11), new(1.52, .5, .08), new(2.7, .2, .04)];
    private static readonly Mode[] Stick = [new(1, 1, .06), new(2.57, .6, .05), new(4.9, .3, .03)];
    private static readonly Mode[] Metal =
    [
        new(1, .8, .8),
        new(1.483, 1, .7),
        new(2.13, .7, .6),
        new(2.76, .6, .5),
        new(3.89, .5, .35),
        new(5.4, .4, .22),
        new(7.7, .25, .12),
    ];
    private static readonly Mode[] Skin =
    [
        new(1, 1, .34),
        new(1.594, .45, .20),
        new(2.136, .30, .14),
        new(2.653, .18, .10),
        new(3.5, .10, .06),
    ];

    // Whole-number ratios: a round string bass whose overtones small speakers can carry.
    private static readonly Mode[] RoundString =
    [
        new(1, 1, 1.1),
        new(2, .50, .85),
        new(3, .22, .42),
        new(4, .12, .30),
        new(5.01, .06, .2),
        new(6.02, .04, .12),
    ];

    /// <summary>A bass string rings into the next note; nothing else carries a thin passage.</summary>
    public static float[] Bass(Tone t) =>
        Strike(t with { Seconds = t.Seconds * 1.5 }, RoundString, contact: .12, contactHz: 700, contactMs: 6);

    public static float[] Wood(Tone t) => Strike(t, WoodBar, contact: 1, contactHz: 2600, contactMs: 3);

    public static float[] Bell(Tone t) => Strike(t, SmallBell, contact: .10, contactHz: 6500, contactMs: 2);

    public static float[] Chime(Tone t) => Strike(t, Glass, contact: .03, contactHz: 5000, contactMs: 3);

    public static float[] Knock(Tone t) => Strike(t, DullWood, contact: .5, contactHz: 900, contactMs: 5);

    public static float[] Click(Tone t) => Strike(t, Stick, contact: .6, contactHz: 3800, contactMs: 2);

    public static float[] Clang(Tone t) => Strike(t, Metal, contact: .5, contactHz: 5000, contactMs: 4);

    /// <summary>Frame drum: the skin tightens under the hand, so its pitch falls back as it rings.</summary>
    public static float[] Drum(Tone t) => Strike(t, Skin, contact: .5, contactHz: 1400, contactMs: 7, bend: .35);

    private static float[] Strike(Tone t, Mode[] modes, double contact, double contactHz, double contactMs, double bend = 0)
    {
        double size = Math.Clamp(Math.Pow(440 / t.Hz, .5), .4, 2.2);
        var output = new float[(int)(Math.Min(t.Seconds, modes.Max(m => m.Decay) * size * 1.05) * Tone.Rate)];
        foreach (Mode mode in modes)
        {
            double hz = t.Hz * mode.Ratio;
            if (hz > Tone.Rate * .42)
                continue;
            // A soft stroke wakes fewer overtones.
            double gain = mode.Gain * Math.Pow(t.Force, mode.Ratio > 1.1 ? 1.3 : .8);
            if (bend > 0)
                AddBent(output, hz, gain, mode.Decay * size, bend * t.Force);
            else
                AddMode(output, hz, gain, mode.Decay * size);
        }
        AddContact(output, t, contact * t.Force, contactHz * (.6 + .6 * t.Force), contactMs);
        // A tone asked to be short is damped by the hand over its second half.
        int half = t.Samples / 2;
        for (int i = half; i < output.Length; i++)
            output[i] *= (float)(.5 + .5 * Math.Cos(Math.PI * (i - half) / half));
        return output;
    }

    /// <summary>One damped sine by its two-term recursion: two multiplications per sample.</summary>
    private static void AddMode(float[] output, double hz, double gain, double decay)
    {
        double w = 2 * Math.PI * hz / Tone.Rate,
            r = Math.Exp(-6.91 / (decay * Tone.Rate));
        double c = 2 * r * Math.Cos(w),
            d = r * r,
            y1 = gain * r * Math.Sin(w),
            y2 = 0;
        int count = Math.Min(output.Length, (int)(decay * 1.1 * Tone.Rate));
        for (int i = 1; i < count; i++)
        {
            output[i] += (float)y1;
            double y = c * y1 - d * y2;
            y2 = y1;
            y1 = y;
        }
    }

    private static void AddBent(float[] output, double hz, double gain, double decay, double bend)
    {
        double phase = 0,
            level = gain,
            fall = Math.Exp(-6.91 / (decay * Tone.Rate));
        double extra = bend,
            settle = Math.Exp(-1 / (.022 * Tone.Rate));
        for (int i = 0; i < output.Length && level > .0005; i++)
        {
            output[i] += (float)(level * Math.Sin(phase));
            phase += 2 * Math.PI * hz * (1 + extra) / Tone.Rate;
            extra *= settle;
            level *= fall;
        }
    }

    private static void AddContact(float[] output, Tone t, double gain, double hz, double ms)
    {
        var noise = new Noise(t.Seed);
        var tone = new Svf(hz, .8);
        double length = ms * Tone.Rate / 1000;
        for (int i = 0; i < output.Length && i < length * 5; i++)
        {
            double shape = Math.Min(1, i / 12.0) * Math.Exp(-i / length);
            output[i] += tone.Band(noise.Next()) * (float)(gain * 2.2 * shape);
        }
    }
}
