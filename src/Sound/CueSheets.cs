using Vortan.Sound.Cues;
using Vortan.Sound.Instruments;
using Vortan.Sound.Music;

namespace Vortan.Sound;

/// <summary>What a fighter walks on.</summary>
public enum Tread
{
    Leather,
    Iron,
    Wood,
    Soft,
}

/// <summary>All sheets that the game's world consists of.</summary>
public static class CueSheets
{
    public static IReadOnlyList<string> Music { get; } = [.. Pieces.All.Select(p => p.Name)];
    public static IReadOnlyList<string> Places { get; } = [.. Ambience.All.Select(p => p.Name)];

    /// <summary>The first of the phrases that players praise each other with.</summary>
    public const int FirstPraise = 300;

    /// <summary>Cue ids of a voice sheet, in the order in which the calls are written.</summary>
    public static IReadOnlyList<string> Calls { get; } = [.. VoiceCues.Calls.Select(c => c.Name)];

    public static CueSheet System() => new("sys", SystemCues.All);

    public static CueSheet BattleCommon() => new("btl_cmn", [.. BattleCues.Common, new PlaceCue(26, Ambience.FormAura)]);

    public static CueSheet FighterEffects(string name, Tread tread = Tread.Leather) =>
        new(name, [.. BattleCues.Fighter, .. BattleCues.Soles(tread)]);

    /// <summary>Cue 0 is the piece; a piece with blocks changes with the scene it accompanies.</summary>
    public static CueSheet OfMusic(string name) =>
        new(
            name,
            [
                new MusicCue(
                    0,
                    Pieces.All.First(p => p.Name == name),
                    name.StartsWith("bgm_gacha_movie") || name == "bgm_opening",
                    Pieces.All.FirstOrDefault(p => p.Name == $"{name}_finish")
                ),
            ]
        );

    public static CueSheet OfPlace(string name) => new(name, [new PlaceCue(0, Ambience.All.First(p => p.Name == name))]);

    /// <summary>Calls of one person: a voice, shifted a little so that two fighters never sound the same.</summary>
    public static CueSheet Voice(string name, string voice, double pitch = 1, double size = 1) =>
        new(name, VoiceCues.Calls.Select((call, id) => new CallCue(id, Timbre(voice, pitch, size), call)));

    /// <summary>
    /// What the menus say to greet and congratulate. From 600 on the heron speaks that grants wishes: deeper, and from a larger body.
    /// </summary>
    /// <param name="praise">Who speaks the phrases of praise.</param>
    public static CueSheet SystemVoice(string name, string voice, params IEnumerable<(string Voice, double Pitch, double Size)> praise)
    {
        const int FirstOfHeron = 600;
        var heron = Timbre("cloud", .6, 1.3);
        return new(
            name,
            [
                .. VoiceCues.Announcements.Select(cue => new CallCue(cue.Id, Timbre(voice, 1, 1), VoiceCues.Get(cue.Call))),
                .. praise
                    .Zip(VoiceCues.Praise)
                    .Select(
                        static (phrase, index) =>
                            new CallCue(
                                FirstPraise + index,
                                Timbre(phrase.First.Voice, phrase.First.Pitch, phrase.First.Size),
                                phrase.Second
                            )
                    ),
                .. VoiceCues.OfHeron.Select((call, index) => new CallCue(FirstOfHeron + index, heron, VoiceCues.Get(call))),
            ]
        );
    }

    /// <summary>Cue 0 is one longer line of a person: one of <see cref="VoiceCues.Lines"/>.</summary>
    public static CueSheet Line(string name, string line, string voice, double pitch, double size) =>
        new(name, [new CallCue(0, Timbre(voice, pitch, size), VoiceCues.Get(line))]);

    private static Timbre Timbre(string voice, double pitch, double size)
    {
        var timbre = VoiceCues.Voices.First(v => v.Name == voice);
        return timbre with { Pitch = timbre.Pitch * pitch, Size = timbre.Size * size };
    }
}
