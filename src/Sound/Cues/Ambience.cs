using Vortan.Sound.Instruments;
using Vortan.Sound.Measure;
using Vortan.Sound.Signal;

namespace Vortan.Sound.Cues;

/// <param name="Hz">middle of the wind's main band</param>
/// <param name="Moves">whole gusts per loop; whole numbers make the loop close</param>
/// <param name="Blows">how loud the wind is; where it has stopped one hears a breath of air</param>
internal sealed record Place(string Name, double Seconds, double Hz, int Moves, double Leaves, string[] Chimes, double Blows = .3);

/// <summary>Wind over the islands. All movement is built from waves that fit the loop exactly.</summary>
internal static class Ambience
{
    public static readonly Place[] All =
    [
        new("amb_isle_day", 24, 420, 3, .35, ["D6", "A5", "E6"]),
        new("amb_isle_dawn", 24, 330, 2, .20, ["A5", "E5"]),
        new("amb_isle_night", 24, 260, 2, .10, ["D5", "B5"]),
        new("amb_festival", 24, 420, 3, .35, ["D6", "A5", "B5"], Blows: 1),
        new("amb_cave", 20, 170, 2, .05, ["E5"]),
    ];

    /// <summary>What whirls around a fighter in another form.</summary>
    public static readonly Place FormAura = new("form_aura", 5, 900, 6, .15, [], Blows: 1);

    /// <summary>Chimes are distant: they repeat often, and must not be taken for a signal.</summary>
    private const double Far = .03;

    public static Stereo Render(Place place)
    {
        int length = (int)(place.Seconds * Tone.Rate),
            overlap = Tone.Rate * 2;
        var sound = new Stereo(length);
        Blow(place, sound.Left, overlap, 11);
        Blow(place, sound.Right, overlap, 12);
        sound.Scale(.08 * place.Blows);

        // Chimes near the middle end before the seam.
        var send = new Stereo(length);
        var random = new Noise(5);
        for (int n = 0; n < place.Chimes.Length; n++)
        {
            float[] note = Band.Play("chime", new Tone(Tone.Parse(place.Chimes[n]), 0, 3, .5, (uint)n));
            int at = (int)((.1 + .6 * (n + random.Between(.1, .9)) / place.Chimes.Length) * length);
            sound.Add(note, at, Far, random.Next() * .6);
            send.Add(note, at, Far, random.Next() * .6);
        }
        new Reverb(2, 3000).AddTo(sound, send, .4);
        sound.Scale(Math.Pow(10, (-33 - Loudness.Lufs(sound)) / 20));
        return sound;
    }

    /// <summary>Lets the wind rise before its loop begins: it would start with a step, as it is never still.</summary>
    public static (Stereo Sound, int Start) Come(Stereo loop)
    {
        const int rise = Tone.Rate / 2;
        var sound = new Stereo(rise + loop.Length);
        loop.Left.CopyTo(sound.Left, rise);
        loop.Right.CopyTo(sound.Right, rise);
        for (int i = 0; i < rise; i++)
        {
            float part = (float)i / rise;
            sound.Left[i] = part * loop.Left[^(rise - i)];
            sound.Right[i] = part * loop.Right[^(rise - i)];
        }
        return (sound, rise);
    }

    private static void Blow(Place place, float[] output, int overlap, uint seed)
    {
        var noise = new Noise(seed);
        Svf low = new(place.Hz, .8),
            whistle = new(place.Hz * 2, 5),
            leaves = new(4200, .7);
        double shift = noise.Between(0, 1);
        var raw = new float[output.Length + overlap];
        for (int i = 0; i < raw.Length; i++)
        {
            double x = (double)i / output.Length;
            double gust =
                .5
                + .3 * Math.Sin(2 * Math.PI * (place.Moves * x + shift))
                + .2 * Math.Sin(2 * Math.PI * ((place.Moves * 2 + 1) * x + shift * 3));
            if ((i & 63) == 0)
            {
                low.Set(place.Hz * (.7 + .8 * gust), .8);
                whistle.Set(place.Hz * (1.7 + .9 * gust), 5);
            }
            float n = noise.Next();
            raw[i] = (float)(
                (.35 + .65 * gust) * (low.Low(n) + .18 * gust * whistle.Band(n) + place.Leaves * gust * gust * .30 * leaves.Band(n))
            );
        }
        // The end blends into what came before the start; unrelated noises need equal power.
        for (int i = 0; i < output.Length; i++)
            output[i] = raw[i];
        for (int i = 0; i < overlap; i++)
        {
            double mix = (double)i / overlap;
            output[i] = (float)(raw[i] * Math.Sin(mix * Math.PI / 2) + raw[output.Length + i] * Math.Cos(mix * Math.PI / 2));
        }
    }
}
