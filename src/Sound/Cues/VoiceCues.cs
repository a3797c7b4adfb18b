using Vortan.Sound.Instruments;
using Vortan.Sound.Measure;
using Vortan.Sound.Signal;

namespace Vortan.Sound.Cues;

/// <summary>Six voices times ten calls. A fighter uses one voice, shifted by a few per cent.</summary>
internal static class VoiceCues
{
    public static readonly Timbre[] Voices =
    [
        new("reed", 255, 1.12, .25, .04),
        new("lark", 330, 1.20, .30, .02),
        new("oak", 118, .88, .20, .12),
        new("flint", 160, .97, .25, .34),
        new("cloud", 215, 1.07, .75, .02),
        new("mask", 140, .92, .35, .10, Ring: .35),
    ];

    public static readonly Call[] Calls =
    [
        new("strike", .20, "ea|ia|oa", [1.25, 1.55, 1.2], .8),
        new("strike_heavy", .46, "oaa|eaa|uaa", [1.2, 1.75, 1.6, 1.05], 1),
        new("shot", .30, "eoa|ioa|aoa", [1.35, 1.7, 1.3], .9),
        new("guard", .15, "uo|eo", [1.1, .95], .4),
        new("dash", .14, "he|hi|ha", [1.3, 1.45], .4, .06),
        new("hurt", .24, "au|ou|eu", [1.6, 1.25, 1.0], .7, .015),
        new("fall", .85, "aaou|oaau", [1.5, 1.65, 1.3, .8], .8),
        new("charge", 1.1, "uoaa", [.95, 1.1, 1.35, 1.6], .9),
        new("cheer", .62, "eaia", [1.2, 1.5, 1.35, 1.8, 1.5], .6),
        new("breath", .34, "hoh", [1.0, .95], .1, .2),
    ];

    /// <summary>Longer than a call: what people have to say when they come in.</summary>
    public static readonly Call[] Lines =
    [
        new("intro", 1.05, "eaoeia", [1.05, 1.35, 1.1, 1.25, 1.6, 1.3], .5),
        // To a known opponent: up, and a laugh.
        new("meet", 1.0, "eiaoea", [1.3, 1.7, 1.2, 1.5, 1.35, 1.75], .5),
        new("change", .58, "oaea", [1.15, 1.5, 1.4, 1.7], .6),
        new("greet", .72, "ieaoi", [1.5, 1.2, 1.45, 1.25, 1.65], .45),
        new("cover", .50, "eaa", [1.5, 1.85, 1.45], .9),
        new("rescue", .95, "eaoaa", [1.3, 1.9, 1.6, 2.0, 1.4], .9),
    ];

    /// <summary>The phrases of praise, each with its own melody.</summary>
    public static readonly Call[] Praise =
    [
        new("well", .62, "eaoa", [1.1, 1.3, 1.2, 1.05], .35),
        new("close", .60, "oaou", [1.5, 1.35, 1.15, .95], .35),
        new("again", .66, "aeuu", [1.15, 1.25, 1.4, 1.8], .4),
        new("feet", .70, "aieoa", [1.3, 1.55, 1.3, 1.6, 1.25], .4),
        new("buns", .78, "uaoei", [1.0, 1.25, 1.1, 1.35, 1.6], .45),
        new("run", .80, "ueiua", [1.2, 1.3, 1.45, 1.9, 1.4], .6),
        new("teach", .64, "iiea", [1.6, 1.75, 1.4, 1.7], .45),
        new("air", .86, "iuieaa", [1.1, 1.2, 1.3, 1.45, 1.65, 1.5], .4),
    ];

    /// <summary>
    /// The title, the start of the game, praise after a battle, the sample of the options, beginners' missions, a new level, first login of
    /// a day, first place in a ranking, return after a long time, a new and a full boost board, and ranks 20, 30, 40 and 50.
    /// </summary>
    public static readonly (int Id, string Call)[] Announcements =
    [
        (0, "intro"),
        (1, "cheer"),
        (8, "cheer"),
        (100, "greet"),
        (200, "cover"),
        (201, "intro"),
        (202, "greet"),
        (204, "intro"),
        (205, "greet"),
        (206, "change"),
        (207, "intro"),
        (208, "change"),
        (209, "cover"),
        (210, "greet"),
        (211, "intro"),
    ];

    /// <summary>On the heron's arrival, while it waits, when the player isn't sure, when it grants a wish, leaves, asks again and refuses.</summary>
    public static readonly string[] OfHeron =
    [
        "charge",
        .. "breath cheer guard charge breath guard cheer breath charge guard breath cheer guard".Split(' '),
        .. "dash cheer breath charge guard".Split(' '),
    ];

    /// <summary>A call or a line.</summary>
    public static Call Get(string name) => Calls.Concat(Lines).First(call => call.Name == name);

    public static Stereo Render(Timbre voice, Call call, uint take = 1)
    {
        float[] mono = Throat.Shout(voice, call, take);
        var sound = new Stereo(mono.Length + Tone.Rate / 2);
        var send = new Stereo(sound.Length);
        sound.Add(mono, 0, 1, 0);
        send.Add(mono, 0, .12, 0);
        sound.Scale(.1 / Math.Max(1e-6, Loudness.Peak(sound)));
        send.Scale(.1 / Math.Max(1e-6, Loudness.Peak(send)) * .12);
        new Reverb(.7, 3500).AddTo(sound, send, .5);
        // What is heard with every blow stays behind what is heard once in a while.
        double level =
            call.Effort < .5 ? -21
            : call.Seconds < .3 ? -19
            : -17;
        for (int pass = 0; pass < 2; pass++)
        {
            sound.Scale(Math.Pow(10, (level - Loudness.Punch(sound)) / 20));
            if (!Limiter.Apply(sound, .84))
                break;
        }
        return sound.Trim();
    }
}
