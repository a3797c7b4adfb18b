using Vortan.Sound.Signal;

namespace Vortan.Sound.Music;

/// <summary>Turns a piece's description into notes, section by section.</summary>
internal sealed class Composer
{
    private const int LowestBass = 38; // D2: small speakers lose what lies below, and heavy blows need the room

    private readonly Piece piece;
    private readonly Harmony harmony;
    private readonly List<Note> notes = [];
    private readonly Dictionary<char, int> sung = [];
    private Dictionary<int, int> held = []; // for how many bars the pad has had a note
    private Noise random;

    private Composer(Piece piece)
    {
        this.piece = piece;
        harmony = new Harmony(piece.Key);
        random = new Noise((uint)piece.Theme + (uint)piece.Name.Length * 7919);
    }

    public static List<Note> Compose(Piece piece)
    {
        var composer = new Composer(piece);
        string[] layers = piece.Layers.Split(' ');
        string Of(int section) => layers[Math.Min(section, layers.Length - 1)];
        for (int n = 0; n < piece.Form.Length; n++)
        {
            composer.Section(n, Of(n));
            // Where the counter-line answers, it leads on already.
            int next = (n + 1) % piece.Form.Length;
            if (!Of(n).Contains('c') && Of(next).Contains('l'))
                composer.PickUp(n, next);
        }
        return composer.notes;
    }

    /// <summary>A close of one bar, for music that has to end on cue (block 1).</summary>
    public static List<Note> Close(Piece piece)
    {
        var composer = new Composer(piece);
        int home = composer.Chords(piece.Form[0])[0],
            length = piece.Meter.Steps;
        int rung = composer.harmony.ChordRung(composer.harmony.RungNear(piece.Height - 14), home);
        composer.Add('b', "bass", 0, length, composer.harmony.Bass(home, LowestBass), .9);
        for (int n = 0; n < 5; n++, rung = composer.harmony.ChordRung(rung + 2, home, 1))
            composer.Add('f', piece.Figure, n * .4, length, composer.harmony.Rung(rung), .8);
        composer.Add('c', "bell", 2, length, composer.harmony.Rung(rung), .6);
        composer.Add('d', "drum", 0, 4, 45, .8);
        return composer.notes;
    }

    /// <summary>The chord that the piece circles: the first one on which it can rest, bright or dark.</summary>
    private int Home => Chords('A').FirstOrDefault(static chord => chord is 1 or 6, 1);

    private int[] Chords(char letter) => [.. piece.Chords[letter].Split(' ').Select(int.Parse)];

    private void Add(char part, string instrument, double start, double length, int pitch, double force) =>
        notes.Add(new Note(part, instrument, start, length, pitch, Math.Clamp(force, .1, 1)));

    private void Section(int index, string layers)
    {
        char letter = piece.Form[index];
        int[] chords = Chords(letter);
        int start = index * 4 * piece.Meter.Steps,
            visit = sung.GetValueOrDefault(letter);
        bool isLast = index == piece.Form.Length - 1;
        // A letter that returns brings the same melody. Every second time another hand plays it, so that a loop
        // does not tire, and answers the open end of the time before: it comes home.
        // The last section leaves its chords open, so that the loop wants to begin again.
        bool isAnswer = visit % 2 == 1 && !isLast;
        var melody = new Melody(harmony, piece);
        List<Melody.Step> phrase = melody.Phrase(letter, chords);
        if (isAnswer)
            chords = [chords[0], chords[1], melody.Turn(phrase), Home];
        if (visit > 0)
            melody.GoHome(phrase, chords[3]);

        if (layers.Contains('l'))
        {
            sung[letter] = visit + 1;
            Lead(phrase, start, isAnswer ? piece.Counter : piece.Lead, ornament: visit > 0 && layers.Length > 4);
            if (isLast && layers.Contains('c'))
                Crown(phrase, start);
        }
        if (layers.Contains('c'))
            CounterLine(phrase, chords, start);
        // The accompaniment leaves out notes that would clash with a long note of the tune.
        int[][] around =
        [
            .. Enumerable
                .Range(0, 4)
                .Select(bar =>
                    harmony.Chord(
                        chords[bar],
                        phrase
                            .Where(s => layers.Contains('l') && s.Start / piece.Meter.Steps == bar && s.Length > 1)
                            .Select(s => harmony.Rung(s.Rung))
                    )
                ),
        ];
        for (int bar = 0; bar < 4; bar++)
        {
            int at = start + bar * piece.Meter.Steps;
            if (layers.Contains('f'))
                Figure(around[bar], at, letter, bar);
            if (layers.Contains('b'))
                BassLine(chords[bar], chords[(bar + 1) & 3], at);
            if (layers.Contains('d'))
                Drums(at, letter, bar);
        }
        if (piece.Beat > 1 && layers.Contains('d'))
            Add('d', "plate", start, 8, 104, .75);
        if (layers.Contains('p'))
        {
            Pad(around, start, letter);
            // A plucked bass has died away when its bar is half over: calm music would stand on nothing.
            if (piece.Bass == "long" && layers.Contains('b'))
                for (int bar = 0; bar < 4; bar++)
                    Add('p', piece.Pad, start + bar * piece.Meter.Steps, piece.Meter.Steps, harmony.Bass(chords[bar], LowestBass + 2), .9);
        }
    }

    /// <summary>
    /// Two short notes lead from the breath at the end of a phrase up to the next one, played by the instrument of the next phrase.
    /// </summary>
    private void PickUp(int section, int next)
    {
        const int length = 2,
            count = 2;
        char letter = piece.Form[next];
        int first = new Melody(harmony, piece).Phrase(letter, Chords(letter))[0].Rung,
            end = (section + 1) * 4 * piece.Meter.Steps;
        bool isAnswer = sung.GetValueOrDefault(letter) % 2 == 1 && next != piece.Form.Length - 1 && next != 0;
        for (int n = count; n > 0; n--)
            Add(
                'l',
                isAnswer ? piece.Counter : piece.Lead,
                end - n * length,
                length * .95,
                harmony.Rung(first - n),
                .4 + .06 * (count - n)
            );
    }

    private void Lead(List<Melody.Step> phrase, int start, string instrument, bool ornament)
    {
        int low = phrase.Min(s => s.Rung),
            high = phrase.Max(s => s.Rung);
        foreach (Melody.Step step in phrase)
        {
            // A singer grows towards the summit of a phrase.
            double force = (step.Strong ? .7 : .58) + .28 * (step.Rung - low) / Math.Max(1, high - low);
            // On its return the melody gains a short neighbour note before some long ones.
            if (ornament && step is { Length: >= 4, Strong: true } && random.Next() > 0)
            {
                Add('l', instrument, start + step.Start, 1, harmony.Rung(step.Rung + 1), force * .8);
                Add('l', instrument, start + step.Start + 1, step.Length - 1, harmony.Rung(step.Rung), force);
            }
            else
                Add('l', instrument, start + step.Start, step.Length * .95, harmony.Rung(step.Rung), force);
        }
    }

    /// <summary>The last time, a second voice joins the tune's strong notes an octave above.</summary>
    private void Crown(List<Melody.Step> phrase, int start)
    {
        foreach (Melody.Step step in phrase.Where(s => s.Strong && harmony.Rung(s.Rung) < 81))
            Add('c', piece.Counter, start + step.Start, step.Length * .9, harmony.Rung(step.Rung) + 12, .5);
    }

    /// <summary>Holds chord notes below the melody, moving against it, and answers where the melody rests.</summary>
    private void CounterLine(List<Melody.Step> phrase, int[] chords, int start)
    {
        int steps = piece.Meter.Steps,
            rung = harmony.RungNear(piece.Height) - 4;
        for (int bar = 0; bar < 4; bar++)
        {
            var above = phrase.Where(s => s.Start / steps == bar).ToList();
            int direction = above.Count > 1 && above[^1].Rung > above[0].Rung ? -1 : 1;
            int lowest = above.Count > 0 ? above.Min(s => s.Rung) : rung + 4;
            int first = piece.Meter.Groups[0];
            rung = Math.Min(harmony.ChordRung(rung + direction, chords[bar], 2), lowest - 2);
            rung = harmony.ChordRung(rung, chords[bar], 2);
            if (bar < 3)
            {
                Add('c', piece.Counter, start + bar * steps + first, steps - first, harmony.Rung(rung), .6);
                continue;
            }
            // The melody rests in bar 4: three rising notes lead back.
            for (int n = 0; n < 3; n++)
                Add(
                    'c',
                    piece.Counter,
                    start + (bar + 1) * steps - 8 + n * 2,
                    2 + n,
                    harmony.Rung(harmony.ChordRung(rung + 3 + n, chords[3], 1)),
                    .5 + .08 * n
                );
        }
    }

    /// <summary>
    /// Broken chords. Their pattern belongs to the theme; each second bar turns it a little, and each tune has its own, or it would be a
    /// musical box. Where the tune takes breath, they answer it, or there would be a hole.
    /// </summary>
    private void Figure(int[] tones, int at, char letter, int bar)
    {
        bool answers = bar == 3;
        var shape = new Noise((uint)(piece.Theme * 17 + 3 + (letter - 'A') * 5));
        var turn = new Noise((uint)(piece.Theme * 29 + letter * 4 + bar));
        int[] ladder = new int[5];
        for (int n = 0, note = Tone.Nearest(piece.Height - 19, tones); n < 5; n++)
        {
            ladder[n] = note;
            // The two lowest keep apart, or they growl.
            note += n == 0 ? 3 : 1;
            while (!tones.Contains(note % 12))
                note++;
        }
        int every = piece.Motion > .35 ? 2 : 4,
            index = 0;
        for (int step = 0; step < piece.Meter.Steps; step += every)
        {
            bool accent = step == 0 || step == piece.Meter.Groups[0],
                isAlone = answers && step >= piece.Meter.Groups[0],
                isTurned = bar % 2 == 1 && step >= piece.Meter.Groups[0];
            index = step == 0 ? 0 : (index + 1 + shape.Below(3) + (isTurned ? turn.Below(2) : 0)) % 5;
            if (!accent && (isTurned ? turn.Next() : shape.Next()) > .55 && !isAlone)
                continue; // gaps let the figure breathe
            double force =
                isAlone ? .95
                : accent ? .75
                : .55 + .05 * random.Next();
            Add('f', piece.Figure, at + step, every * 1.8, ladder[index], force);
            // A calm hand plays a second note on the way now and then.
            if (isTurned && every > 2 && turn.Next() > 0)
                Add('f', piece.Figure, at + step + every / 2, every, ladder[(index + 1 + turn.Below(2)) % 5], force * .8);
        }
    }

    private void BassLine(int chord, int next, int at)
    {
        int steps = piece.Meter.Steps,
            half = piece.Meter.Groups[0];
        int root = harmony.Bass(chord, LowestBass),
            fifth = harmony.Bass((chord + 3) % 7 + 1, Math.Max(LowestBass, root - 5));
        if (chord == 7)
            fifth = root; // the seventh step has no pure fifth
        int step = harmony.Approach(fifth, harmony.Bass(next, LowestBass));
        switch (piece.Bass)
        {
            case "walk":
                Add('b', "bass", at, half, root, .68);
                Add('b', "bass", at + half, steps - half - 2, fifth, .55);
                Add('b', "bass", at + steps - 2, 2, next == chord ? root : step, .5);
                break;
            case "pulse":
                for (int n = 0; n < steps; n += 2)
                {
                    int note =
                        n + 2 >= steps && next != chord ? step
                        : n % 8 == 6 ? root + 12
                        : root;
                    Add('b', "bass", at + n, 1.7, note, n % 4 == 0 ? .56 : .4);
                }
                break;
            case "gallop":
                for (int n = 0; n < steps; n += 4)
                {
                    Add('b', "bass", at + n, 1.8, root, .56);
                    Add('b', "bass", at + n + 2, .9, root, .36);
                    Add(
                        'b',
                        "bass",
                        at + n + 3,
                        .9,
                        n + 4 < steps ? root
                            : next == chord ? fifth
                            : step,
                        .42
                    );
                }
                break;
            default:
                int last = next == chord ? 0 : (steps - half) / 3;
                Add('b', "bass", at, half, root, .8);
                Add('b', "bass", at + half, steps - half - last, fifth, .5);
                if (last > 0)
                    Add('b', "bass", at + steps - last, last, step, .5);
                break;
        }
    }

    /// <summary>
    /// Three held voices with the whole chord between them. They go the shortest way, but not all of them may stay where they are: a
    /// tone that is held for half a minute is a drone.
    /// </summary>
    private void Pad(int[][] chords, int start, char letter)
    {
        const int low = 53,
            high = 74,
            apart = 3;
        int steps = piece.Meter.Steps;
        // Each tune has its own height.
        int[] voices = letter switch
        {
            'B' => [59, 64, 69],
            'C' => [55, 59, 66],
            _ => [57, 62, 66],
        };
        for (int bar = 0; bar < 4; bar++)
        {
            int[] notes = [.. Enumerable.Range(low, high - low + 1).Where(note => chords[bar].Contains(note % 12))],
                best = voices;
            double least = double.MaxValue;
            foreach (int a in notes)
            foreach (int b in notes.Where(b => b >= a + apart))
            foreach (int c in notes.Where(c => c >= b + apart))
            {
                int[] next = [a, b, c];
                double way = 4 * (3 - next.Select(static note => note % 12).Distinct().Count());
                for (int v = 0; v < 3; v++)
                    way += held.GetValueOrDefault(next[v]) is > 0 and var bars ? 2.5 * bars - 1 : Math.Abs(next[v] - voices[v]);
                if (way >= least)
                    continue;
                (least, best) = (way, next);
            }
            foreach (int voice in best)
                Add('p', piece.Pad, start + bar * steps, steps, voice, .6);
            held = best.ToDictionary(static note => note, note => held.GetValueOrDefault(note) + 1);
            voices = best;
        }
    }

    /// <summary>The beat stays, and what lies between its strokes changes from bar to bar, as under hands. The third tune has half as much of it.</summary>
    private void Drums(int at, char letter, int bar)
    {
        const int light = 5;
        bool fill = bar == 3;
        int steps = piece.Meter.Steps,
            half = piece.Meter.Groups[0];
        var hands = new Noise((uint)(piece.Theme * 41 + letter * 4 + bar));
        foreach (Kits.Line line in Kits.All[piece.Kit])
            for (int step = 0; step < steps; step++)
            {
                char mark = line.Pattern[step % line.Pattern.Length];
                if (mark == '.' || fill && step >= steps - 4 && line.Fills)
                    continue;
                int force = mark - '0';
                bool isLeftOut = force <= light && hands.Next() > .5,
                    isWide = letter == 'C' && line.Fills && step < half;
                if (isLeftOut || isWide)
                    continue;
                Add('d', line.Instrument, at + step, 2, line.Pitch, force / 9.0 + .05 * random.Next());
            }
        if (!fill)
            return;
        Kits.Line hand = Kits.All[piece.Kit].First(l => l.Fills);
        int count = letter == 'B' ? 3 : 4;
        for (int n = 0; n < count; n++)
            Add('d', hand.Instrument, at + steps - count + n, 1, hand.Pitch + 5 - n, .45 + .12 * n);
    }
}
