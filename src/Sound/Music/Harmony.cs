using Vortan.Sound.Signal;

namespace Vortan.Sound.Music;

/// <summary>
/// A key as two sets of notes: the five that melodies use and the seven that basses may use.
/// A chord is a step of the seven-note scale; what sounds above its bass are those of its
/// root, fifth, third, ninth and seventh that belong to the five. So nothing above the bass
/// can ever rub by a semitone, whatever the parts play.
/// </summary>
internal sealed class Harmony(string tonic)
{
    private static readonly int[] Seven = [0, 2, 4, 5, 7, 9, 11],
        Five = [0, 2, 4, 7, 9],
        Signs = [2, 4, 9, 11]; // D, E, A and B, of which all cues are made

    private readonly int root = (int)Math.Round(69 + 12 * Math.Log2(Tone.Parse(tonic + "4") / 440)) % 12;

    /// <summary>The pentatonic ladder from 36 (C2) up; melodies move by its rungs.</summary>
    public int Rung(int index) => root + 36 + 12 * (index / 5) + Five[index % 5];

    public int RungNear(double note)
    {
        int best = 0;
        for (int i = 0; i < 30; i++)
            if (Math.Abs(Rung(i) - note) < Math.Abs(Rung(best) - note))
                best = i;
        return best;
    }

    public int Bass(int chord, int lowest)
    {
        int note = root + Seven[chord - 1];
        while (note < lowest)
            note += 12;
        while (note >= lowest + 12)
            note -= 12;
        return note;
    }

    /// <summary>The neighbour in the scale, on the side of the note before, from which a bass steps into its next one.</summary>
    public int Approach(int from, int to)
    {
        int side = from < to ? -1 : 1,
            note = to + side;
        while (!Seven.Contains((note - root + 12) % 12))
            note += side;
        return note;
    }

    /// <summary>Pitch classes of the chord above its bass, most important first.</summary>
    public int[] Tones(int chord) =>
        [
            .. new[] { 0, 4, 2, 1, 6 }
                .Select(up => Seven[(chord - 1 + up) % 7])
                .Where(step => Five.Contains(step))
                .Select(step => (step + root) % 12)
                .Take(3),
        ];

    /// <summary>
    /// Pitch classes of the accompaniment: the whole chord, where the tune and the game's own signals leave room for it. Root and
    /// third are always there, or the chord leads nowhere.
    /// </summary>
    /// <param name="tune">What the tune holds during the chord.</param>
    public int[] Chord(int chord, IEnumerable<int> tune)
    {
        int[] taken = [.. Signs, .. tune];
        return
        [
            .. new[] { 0, 4, 2, 1, 6 }
                .Select(up => (Seven[(chord - 1 + up) % 7] + root) % 12)
                .Where(note => !taken.Any(other => Math.Abs(note - other % 12) is 1 or 11))
                .Take(3),
        ];
    }

    /// <summary>Whether a note is the chord's root, third or fifth: its other tones colour it, and long notes on them wait for something.</summary>
    public bool IsAtRest(int rung, int chord) => new[] { 0, 2, 4 }.Any(up => (Seven[(chord - 1 + up) % 7] + root) % 12 == Rung(rung) % 12);

    /// <summary>The closest rung on which a tune can rest.</summary>
    public int RestRung(int wanted, int chord) =>
        Enumerable.Range(wanted - 4, 9).Where(rung => rung >= 0 && IsAtRest(rung, chord)).MinBy(rung => Math.Abs(rung - wanted));

    /// <summary>The rung closest to the wanted one that belongs to the chord.</summary>
    public int ChordRung(int wanted, int chord, int spread = 3)
    {
        int[] tones = Tones(chord);
        for (int off = 0; off <= spread; off++)
            foreach (int i in (int[])[wanted - off, wanted + off])
                if (i >= 0 && tones.Contains(Rung(i) % 12))
                    return i;
        return wanted;
    }
}
