using Vortan.Sound.Signal;

namespace Vortan.Sound.Instruments;

/// <summary>An audience some way off that has seen something great: many throats, and hands that clap.</summary>
internal static class Crowd
{
    private const int People = 14,
        Hands = 34;
    private const double Late = .4, // seconds until the last one reacts
        ClapsFor = .75; // share of the cheer

    private static readonly string[] Shouts = ["eaaa", "oaaa", "aeeaa", "uoaa", "iaaa"];

    public static float[] Cheer(Tone tone)
    {
        var noise = new Noise(tone.Seed);
        var sound = new float[(int)((tone.Seconds + Late) * Tone.Rate)];
        for (int i = 0; i < People; i++)
        {
            // High and low, old and young.
            var who = new Timbre("", tone.Hz * Math.Pow(2, 1.1 * noise.Next()), 1 + .16 * noise.Next(), .4, .1);
            var call = new Call("", tone.Seconds * (.7 + .3 * Part()), Shouts[i % Shouts.Length], [1, 1.4, 1.5, 1.35, 1.1], .75, .06);
            Add(Throat.Shout(who, call, tone.Seed * 31 + (uint)i), Late * Part() * Part(), .5 + .5 * Part());
        }
        for (int i = 0; i < Hands; i++)
        {
            // Each claps at a different pace.
            double pace = .19 + .08 * Part(),
                at = Late * Part();
            float[] clap = Air.Snap(new Tone(1200 + 900 * Part(), 0, .05, .8, tone.Seed * 57 + (uint)i));
            for (; at < tone.Seconds * ClapsFor; at += pace * (.95 + .1 * Part()))
                Add(clap, at, .10 * (1 - at / tone.Seconds));
        }
        // Across the square the bright part of it is lost.
        var air = new Svf(3600, .6);
        for (int i = 0; i < sound.Length; i++)
            sound[i] = air.Low(sound[i]);
        return sound;

        double Part() => .5 + .5 * noise.Next();

        void Add(float[] one, double start, double gain)
        {
            int at = (int)(start * Tone.Rate);
            for (int i = 0; i < one.Length && at + i < sound.Length; i++)
                sound[at + i] += (float)(one[i] * gain);
        }
    }
}
