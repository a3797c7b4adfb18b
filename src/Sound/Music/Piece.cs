namespace Vortan.Sound.Music;

/// <param name="Steps">sixteenth notes per bar</param>
/// <param name="Groups">how the bar divides; each group begins with a strong note</param>
/// <param name="Beat">sixteenths per counted beat</param>
internal sealed record Meter(int Steps, int[] Groups, int Beat)
{
    public static readonly Meter Four = new(16, [8, 8], 4),
        Three = new(12, [4, 8], 4),
        Six = new(12, [6, 6], 6),
        Five = new(20, [12, 8], 4),
        Seven = new(14, [8, 6], 4);
}

/// <summary>Everything that makes a piece itself; the composer does the rest.</summary>
internal sealed record Piece(string Name, int Theme, double Bpm, Meter Meter, string Key)
{
    /// <summary>Sections of four bars each; a letter that returns brings its melody back, varied.</summary>
    public string Form { get; init; } = "AABA";

    /// <summary>Four chords for each letter, as steps of the major scale; 6 as the centre sounds minor.</summary>
    public required Dictionary<char, string> Chords { get; init; }

    /// <summary>Parts per section: l lead, c counter-line, f figure, b bass, p pad, d drums.</summary>
    public required string Layers { get; init; }

    /// <summary>The same again for its second block, which goes on at the same beat when the scene has come to rest. Without it, that block ends the piece.</summary>
    public string? LayersAtRest { get; init; }

    public string Lead { get; init; } = "flute";
    public string Counter { get; init; } = "bell";
    public string Figure { get; init; } = "lute";
    public string Pad { get; init; } = "pad";
    public string Kit { get; init; } = "soft";

    /// <summary>How the bass moves: long, walk, pulse or gallop.</summary>
    public string Bass { get; init; } = "long";

    /// <summary>Share of quick notes, 0..1.</summary>
    public double Motion { get; init; } = .4;

    /// <summary>Middle of the melody as a MIDI note.</summary>
    public int Height { get; init; } = 76;

    /// <summary>Level of the drums; battles go above 1.</summary>
    public double Beat { get; init; } = 1;

    /// <summary>In LUFS. It leaves room: taps stand 2, blows 8 decibels above it.</summary>
    public double Loudness { get; init; } = -22;
}

/// <summary>One note of one part; Start and Length in sixteenths.</summary>
internal readonly record struct Note(char Part, string Instrument, double Start, double Length, int Pitch, double Force);
