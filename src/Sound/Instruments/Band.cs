using Vortan.Sound.Measure;
using Vortan.Sound.Signal;

namespace Vortan.Sound.Instruments;

/// <param name="Seconds">length when a cue names none</param>
/// <param name="Echo">share sent to the open-air echo</param>
/// <param name="IsAround">air and splinters are on both sides at once, each a noise of its own</param>
/// <param name="Level">held tones seem louder than struck ones of the same peak, so they start lower</param>
internal sealed record Instrument(
    Func<Tone, float[]> Play,
    double Hz,
    double Seconds,
    double Echo,
    double Level = 1,
    bool IsAround = false
);

/// <summary>
/// All instruments by name. Every tone leaves here at the same heard loudness, scaled by its
/// force; so a gain means the same for a bass, a bell and a gust, in cues and in music.
/// </summary>
internal static class Band
{
    private const double Reference = -20; // dB, loudest tenth of a second

    public static readonly Dictionary<string, Instrument> All = new()
    {
        ["wood"] = new(Struck.Wood, 587, 1, .25),
        ["bell"] = new(Struck.Bell, 1175, 1.4, .45),
        ["chime"] = new(Struck.Chime, 880, 2.2, .5),
        ["knock"] = new(Struck.Knock, 190, .4, .05),
        ["click"] = new(Struck.Click, 1900, .2, .1),
        ["clang"] = new(Struck.Clang, 900, 1.2, .35),
        ["drum"] = new(Struck.Drum, 95, .9, .15),
        ["lute"] = new(Plucked.Lute, 294, 1.2, .22),
        ["harp"] = new(Plucked.Harp, 440, 1.5, .35),
        ["bass"] = new(Struck.Bass, 73, 1.2, .04),
        ["flute"] = new(Air.Flute, 587, .5, .4, .72),
        ["horn"] = new(Air.Horn, 294, .6, .35, .8),
        ["fiddles"] = new(Air.Fiddles, 220, .6, .35, .75),
        ["pad"] = new(Air.Pad, 294, 1.5, .45, .6),
        ["gust"] = new(Air.Gust, 500, .8, .3, IsAround: true),
        ["swish"] = new(Air.Swish, 1200, .22, .15, IsAround: true),
        ["cloth"] = new(Air.Cloth, 900, .3, .08),
        ["shaker"] = new(Air.Shaker, 6200, .1, .1),
        ["snap"] = new(Air.Snap, 1700, .2, .2),
        ["plate"] = new(Air.Plate, 3400, 1.4, .3),
        ["thump"] = new(Force.Thump, 62, .35, .06),
        ["crack"] = new(Force.Crack, 2200, .16, .2, IsAround: true),
        ["ray"] = new(Force.Ray, 900, .35, .3),
        ["crowd"] = new(Crowd.Cheer, 230, 1.6, .35, IsAround: true),
        ["gather"] = new(Force.Gather, 220, 1.2, .3),
    };

    public static float[] Play(string name, Tone tone)
    {
        Instrument kind = All[name];
        float[] note = kind.Play(tone);
        double gain = Math.Pow(10, (Reference - Loudness.Punch(note.AsSpan())) / 20) * tone.Force * kind.Level;
        int fade = Math.Min(note.Length, Tone.Rate / 100); // nothing may end with a step
        for (int i = 0; i < note.Length; i++)
            note[i] *= (float)gain * Math.Min(1, (note.Length - 1 - i) / (float)fade);
        return note;
    }
}
