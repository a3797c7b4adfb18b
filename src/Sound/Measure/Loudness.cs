using Vortan.Sound.Signal;

namespace Vortan.Sound.Measure;

/// <summary>
/// Loudness as heard: the K weighting of ITU-R BS.1770 (coefficients for 48 kHz), once
/// integrated over a whole piece (LUFS) and once as the loudest tenth of a second, which
/// suits cues too short for the standard's 400 ms window.
/// </summary>
internal static class Loudness
{
    private const int Window = Tone.Rate / 10;

    /// <summary>Loudest 100 ms of a mono note, in dB. Shorter sounds count as padded with silence, as the ear does.</summary>
    public static double Punch(ReadOnlySpan<float> mono)
    {
        var weight = new KWeight();
        double sum = 0,
            best = 0;
        // A quarter window at a time is fine enough and needs no memory per sample.
        Span<double> parts = stackalloc double[4];
        int slot = 0,
            inPart = 0;
        double part = 0;
        for (int i = 0; i < mono.Length; i++)
        {
            float y = weight.Next(mono[i]);
            part += y * y;
            if (++inPart < Window / 4 && i < mono.Length - 1)
                continue;
            sum += part - parts[slot];
            parts[slot] = part;
            slot = (slot + 1) & 3;
            best = Math.Max(best, sum);
            part = 0;
            inPart = 0;
        }
        return Db(best / Window);
    }

    public static double Punch(Stereo sound) =>
        10 * Math.Log10(Math.Pow(10, Punch(sound.Left.AsSpan()) / 10) + Math.Pow(10, Punch(sound.Right.AsSpan()) / 10));

    /// <summary>Integrated loudness with the standard's two gates.</summary>
    public static double Lufs(Stereo sound)
    {
        var left = new KWeight();
        var right = new KWeight();
        var blocks = new List<double>();
        var tenths = new List<double>();
        double sum = 0;
        for (int i = 0; i < sound.Length; i++)
        {
            float l = left.Next(sound.Left[i]),
                r = right.Next(sound.Right[i]);
            sum += l * l + r * r;
            if ((i + 1) % Window != 0)
                continue;
            tenths.Add(sum / Window);
            sum = 0;
            if (tenths.Count >= 4)
                blocks.Add(tenths.TakeLast(4).Average());
        }
        blocks.RemoveAll(b => Db(b) < -70);
        if (blocks.Count == 0)
            return -99;
        double gate = Db(blocks.Average()) - 10;
        return Db(blocks.Where(b => Db(b) > gate).Average());
    }

    public static double Peak(Stereo s)
    {
        float peak = 0;
        for (int i = 0; i < s.Length; i++)
            peak = Math.Max(peak, Math.Max(Math.Abs(s.Left[i]), Math.Abs(s.Right[i])));
        return peak;
    }

    private static double Db(double power) => -0.691 + 10 * Math.Log10(power + 1e-12);
}

/// <summary>High shelf (the head) followed by a high-pass (the ear's weakness in the bass).</summary>
internal struct KWeight
{
    private double x1,
        x2,
        y1,
        y2,
        u1,
        u2,
        v1,
        v2;

    public float Next(float x)
    {
        double y =
            1.53512485958697 * x - 2.69169618940638 * x1 + 1.19839281085285 * x2 + 1.69065929318241 * y1 - 0.73248077421585 * y2 + 1e-18;
        x2 = x1;
        x1 = x;
        double v = y - 2 * u1 + u2 + 1.99004745483398 * v1 - 0.99007225036621 * v2 + 1e-18;
        y2 = y1;
        y1 = y;
        u2 = u1;
        u1 = y;
        v2 = v1;
        v1 = v;
        return (float)v;
    }
}
