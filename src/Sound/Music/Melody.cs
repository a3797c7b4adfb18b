using Vortan.Sound.Signal;

namespace Vortan.Sound.Music;

/// <summary>
/// Writes four-bar phrases from one motif: bar 1 states it, bar 2 answers, bar 3 repeats the
/// statement over the new chord, bar 4 comes to rest. The motif's rise and fall belongs to
/// the theme alone, its rhythm to the piece; so pieces of one theme are relatives, not copies.
/// </summary>
internal sealed class Melody(Harmony harmony, Piece piece)
{
    /// <param name="Rung">pitch as a rung of the pentatonic ladder</param>
    public readonly record struct Step(int Start, int Length, int Rung, bool Strong);

    // Ways to fill a group of sixteenths, from calm to busy; negative lengths are rests.
    private static readonly Dictionary<int, int[][]> Cells = new()
    {
        [4] =
        [
            [4],
            [2, 2],
            [-2, 2],
        ],
        [6] =
        [
            [6],
            [4, 2],
            [2, 4],
            [3, 3],
            [2, 2, 2],
            [-2, 2, 2],
        ],
        [8] =
        [
            [8],
            [6, 2],
            [4, 4],
            [3, 3, 2],
            [4, 2, 2],
            [2, 2, 4],
            [2, 4, 2],
            [-2, 2, 2, 2],
            [2, 2, 2, 2],
            [3, 1, 2, 2],
        ],
        [12] =
        [
            [8, 4],
            [6, 6],
            [6, 2, 4],
            [4, 4, 4],
            [4, 6, 2],
            [2, 2, 4, 4],
            [-4, 4, 2, 2],
            [3, 3, 2, 2, 2],
        ],
    };

    /// <summary>The phrase of a section letter: the theme's contour in the best of several rhythms.</summary>
    public List<Step> Phrase(char letter, int[] chords)
    {
        uint seed = (uint)(piece.Theme * 10 + letter);
        int[][] contour = [Contour(seed * 2), Contour(seed * 2 + 1)];
        List<Step> best = [];
        double top = double.MinValue;
        for (uint attempt = 0; attempt < 40; attempt++)
        {
            var random = new Noise(seed * 131 + attempt + (uint)piece.Bpm * 977);
            List<Step> phrase = Draft(ref random, contour, chords, letter == 'A' ? 0 : 1);
            double score = Score(phrase);
            if (score <= top)
                continue;
            top = score;
            best = phrase;
        }
        // Its last note is long, and a colour of the chord would leave it hanging in the air.
        best[^1] = best[^1] with
        {
            Rung = harmony.RestRung(best[^1].Rung, chords[3]),
        };
        return best;
    }

    /// <summary>Ends the phrase on the root of its last chord, from the nearest side.</summary>
    public void GoHome(List<Step> phrase, int chord)
    {
        Step last = phrase[^1];
        int home = harmony.Tones(chord)[0];
        foreach (int off in (int[])[0, -1, 1, -2, 2])
            if (harmony.Rung(last.Rung + off) % 12 == home)
            {
                phrase[^1] = last with { Rung = last.Rung + off };
                return;
            }
    }

    /// <summary>The chord that leads the tune home: the fifth step, or the fourth or second where the tune stands better over them.</summary>
    public int Turn(List<Step> phrase) =>
        ((int[])[5, 4, 2]).MaxBy(chord =>
            phrase.Where(s => s.Strong && s.Start / piece.Meter.Steps == 2 && harmony.IsAtRest(s.Rung, chord)).Sum(static s => s.Length)
        );

    /// <summary>
    /// Ten moves along the ladder that make a good line by themselves: a range of three to
    /// five rungs, one summit, one or two leaps, each turned back by a step.
    /// </summary>
    private static int[] Contour(uint seed)
    {
        int[] common = [1, -1, 1, -1, 2, -2, 0, 1, -1],
            best = [];
        double top = double.MinValue;
        var random = new Noise(seed);
        for (int attempt = 0; attempt < 60; attempt++)
        {
            var moves = new int[10];
            int at = 0,
                high = 0,
                low = 0,
                summits = 1;
            for (int n = 1; n < moves.Length; n++)
            {
                moves[n] = Math.Abs(moves[n - 1]) == 2 ? -Math.Sign(moves[n - 1]) : random.Pick(common);
                at += moves[n];
                summits =
                    at > high ? 1
                    : at == high ? summits + 1
                    : summits;
                high = Math.Max(high, at);
                low = Math.Min(low, at);
            }
            int leaps = moves.Count(m => Math.Abs(m) == 2),
                still = moves.Skip(1).Count(m => m == 0);
            double score = -Math.Abs(high - low - 4) - .7 * summits - Math.Abs(leaps - 2) - .8 * still + random.Next() * .5;
            if (score <= top)
                continue;
            top = score;
            best = moves;
        }
        return best;
    }

    private List<Step> Draft(ref Noise random, int[][] contour, int[] chords, int lift)
    {
        int[][] rhythms = [Rhythm(ref random), Rhythm(ref random)];
        int middle = harmony.RungNear(piece.Height) + lift;
        int[] arch = [-1, 1, 2, 0];
        var phrase = new List<Step>();
        for (int bar = 0; bar < 4; bar++)
        {
            int start = bar * piece.Meter.Steps,
                rung = harmony.ChordRung(middle + arch[bar], chords[bar]),
                index = 0;
            int[] rhythm = bar == 3 ? Rest(ref random) : rhythms[bar & 1];
            for (int n = 0, at = 0; n < rhythm.Length; at += Math.Abs(rhythm[n++]))
            {
                if (rhythm[n] < 0)
                    continue;
                int move = contour[bar & 1][index++];
                rung += Math.Abs(rung + move - middle) > 4 ? -move : move; // stay within a comfortable range
                bool strong = Strong(at);
                // A bar begins on the chord itself. Its colours are for the way.
                if (at == 0)
                    rung = harmony.RestRung(rung, chords[bar]);
                else if (strong || rhythm[n] >= 6)
                    rung = harmony.ChordRung(rung, chords[bar], 1);
                phrase.Add(new Step(start + at, rhythm[n], rung, strong));
            }
        }
        phrase[^1] = phrase[^1] with { Rung = harmony.ChordRung(phrase[^1].Rung, chords[3]) };
        return phrase;
    }

    private bool Strong(int at)
    {
        int group = 0;
        foreach (int length in piece.Meter.Groups)
        {
            if (at == group)
                return true;
            group += length;
        }
        return false;
    }

    /// <summary>Fills a bar near the piece's own motion.</summary>
    private int[] Rhythm(ref Noise random)
    {
        var bar = new List<int>();
        foreach (int group in piece.Meter.Groups)
        {
            int[][] cells = Cells[group];
            double aim = (piece.Motion + random.Next() * .35) * (cells.Length - 1);
            bar.AddRange(cells[Math.Clamp((int)Math.Round(aim), 0, cells.Length - 1)]);
        }
        return [.. bar];
    }

    // Ways to a long note, from none to a turn of three.
    private static readonly int[][] Arrivals =
    [
        [],
        [4],
        [2, 2],
        [6],
        [3, 3],
        [2, 2, 2],
        [6, 2],
    ];

    /// <summary>A bar of rest: a few steps to a long note, then breath.</summary>
    private int[] Rest(ref Noise random)
    {
        const int breath = 4,
            shortest = 4;
        int left = piece.Meter.Steps - breath;
        int[] way = random.Pick([.. Arrivals.Where(way => left - way.Sum() >= shortest)]);
        return [.. way, left - way.Sum(), -breath];
    }

    /// <summary>
    /// Prefers about an octave of range, one summit and mixed note lengths; dislikes wide leaps,
    /// hammering one note, and swinging between two.
    /// </summary>
    private double Score(List<Step> phrase)
    {
        int high = phrase.Max(s => s.Rung),
            low = phrase.Min(s => s.Rung);
        double repeats = 0,
            swings = 0,
            wide = 0,
            notes = phrase.Count;
        for (int n = 1; n < phrase.Count; n++)
        {
            int move = Math.Abs(phrase[n].Rung - phrase[n - 1].Rung);
            if (move == 0)
                repeats++;
            if (move > 3)
                wide++;
            if (n > 1 && phrase[n].Rung == phrase[n - 2].Rung)
                swings++;
        }
        int summits = phrase.Count(s => s.Rung == high);
        double lengths = phrase
            .GroupBy(s => s.Start / piece.Meter.Steps)
            .Take(2)
            .Sum(bar => Math.Min(3, bar.Select(s => s.Length).Distinct().Count()));
        return -Math.Abs(high - low - 6)
            - .8 * (summits - 1)
            - 9 * Math.Max(0, repeats / notes - .1)
            - 8 * Math.Max(0, swings / notes - .15)
            - 3 * wide
            + .4 * phrase.Select(s => s.Rung).Distinct().Count()
            + 1.1 * lengths;
    }
}
