using System.Globalization;

namespace Vortan.Rules;

/// <summary>
/// How far a player has come with the guide: the stage of the first tutorial, which lessons are over, and which game modes are open. Servers
/// keep it as texts by key, and the client has a copy of them.
/// </summary>
/// <param name="read">The text of a key; null when it was never written.</param>
public readonly struct Progress(Func<string, string?> read)
{
    public const string StageKey = "tutorial_first",
        LessonsKey = "tutorial_end_flag",
        ModesKey = "introduction_end_flag";

    /// <summary>Characters of a text of flags.</summary>
    public const int Flags = 100;

    /// <summary>The stage of a player who has finished the first tutorial.</summary>
    public const int Finished = 18;

    /// <summary>The hero's number. From here on, fighters belong to stories.</summary>
    public const int Hero = 9000;
    private const int BoardsLearnt = 32;

    /// <summary>0 for a player who has not begun.</summary>
    public int Stage => StageOf(read(StageKey));

    /// <summary>The first tutorial is over.</summary>
    public bool IsOnOwnFeet => Stage >= Finished;

    /// <summary>The guide pays for the hero's first panels until boards are learnt.</summary>
    public bool IsGuidePaying(int fighter) => fighter == Hero && !IsSet(LessonsKey, BoardsLearnt);

    /// <summary>A text of another length counts as empty.</summary>
    public bool IsSet(string key, int place) => read(key) is { Length: Flags } flags && place is >= 0 and < Flags && flags[place] == '1';

    /// <summary>The text with one more flag.</summary>
    public string With(string key, int place)
    {
        var flags = (read(key) ?? "").PadRight(Flags, '0').ToCharArray(0, Flags);
        flags[place] = '1';
        return new string(flags);
    }

    public static int StageOf(string? text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var stage) ? stage : 0;
}
