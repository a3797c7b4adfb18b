namespace Vortan.Sound.Music;

/// <summary>Drum patterns: one character per sixteenth, 1..9 is the force. Patterns repeat to fill the bar.</summary>
internal static class Kits
{
    /// <param name="Fills">gives way to the fill at the end of a section, and plays it</param>
    public sealed record Line(string Instrument, int Pitch, string Pattern, bool Fills = false);

    public static readonly Dictionary<string, Line[]> All = new()
    {
        // Pitches are MIDI notes: 43 = 98 Hz drum, 113 = 5.6 kHz shaker, 96 = 2.1 kHz snap.
        ["soft"] = [new("drum", 43, "7.....4...5....."), new("drum", 57, "....3.......4.3.", true), new("shaker", 113, "..4...5...4...52")],
        ["stroll"] =
        [
            new("drum", 43, "8......5..6....."),
            new("click", 93, "....5..3....5...", true),
            new("shaker", 113, "4.6.4.6.4.6.4.63"),
        ],
        ["waltz"] = [new("drum", 43, "7..........."), new("drum", 57, "....4...4.3.", true), new("shaker", 113, "..3.4...4.3.")],
        ["lilt"] = [new("drum", 43, "8.....5....."), new("drum", 57, "....4.....43", true), new("shaker", 113, "5.3.4.5.3.4.")],
        ["uneven"] = [new("drum", 43, "8.....5...6..."), new("click", 93, "....5.....5.3.", true), new("shaker", 113, "5.4.5.4.5.4.5.")],
        ["five"] = [new("drum", 43, "8.....5.....6......."), new("drum", 57, "....4.....4.....5.3.", true), new("shaker", 113, "4.5.")],
        ["drive"] =
        [
            new("drum", 38, "9..5..8...7..5.."),
            new("snap", 93, "....8.......8..3", true),
            new("shaker", 113, "5363"),
            new("drum", 55, "..4..4....4..4.4"),
        ],
        ["duel"] =
        [
            new("drum", 38, "9.....8.9..6...."),
            new("snap", 93, "....8.......8.4.", true),
            new("click", 95, "5..5..5.5..5..5."),
            new("shaker", 113, "4262"),
        ],
        ["reel"] =
        [
            new("drum", 38, "9..5..8..5.5"),
            new("snap", 93, "......8....4", true),
            new("shaker", 113, "624524"),
            new("drum", 55, "..4..4..4..4"),
        ],
        ["whirl"] =
        [
            new("drum", 38, "9.....7.5..."),
            new("snap", 93, "....7...8..3", true),
            new("click", 95, "5..5..5..5.5"),
            new("shaker", 113, "5252"),
        ],
        ["storm"] =
        [
            new("drum", 38, "9..9..7.9..9.7.."),
            new("drum", 46, "..6..6..6.6..6.6", true),
            new("snap", 89, "....7.......9..."),
            new("shaker", 113, "6242"),
        ],
        ["rush"] =
        [
            new("drum", 36, "9...9...9...9.7."),
            new("snap", 93, "....7..4....8..4", true),
            new("drum", 53, "..5.5.5...5.5.55"),
            new("shaker", 113, "6464"),
        ],
    };
}
