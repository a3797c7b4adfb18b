using System.Collections.Concurrent;
using Vortan.Sound.Instruments;
using Vortan.Sound.Measure;
using Vortan.Sound.Signal;

namespace Vortan.Sound.Music;

/// <param name="LoopStart">sample where every repeat begins; the music itself starts at 0</param>
internal sealed record Loop(Stereo Sound, int LoopStart, int LoopEnd);

/// <summary>Plays a piece's notes and cuts the result into a seamless loop.</summary>
internal static class Performance
{
    private const double Bright = 2600; // Hz from which the whole is lifted: wood, gut and felt alone sound like a room with the door shut
    private const double Tail = 3; // seconds the first bars are played again over the echo of the last ones

    // Gain and place of each part. All instruments are equally loud, so these are the whole mix.
    private static readonly Dictionary<char, (double Gain, double Pan)> Desk = new()
    {
        ['l'] = (.70, .08),
        ['c'] = (.50, -.6),
        ['f'] = (.75, 0),
        ['b'] = (.85, 0),
        ['p'] = (.42, 0),
        ['d'] = (1, -.06),
    };

    private static readonly Dictionary<string, (double Gain, double Pan)> Kit = new()
    {
        ["drum"] = (.52, 0),
        ["snap"] = (.36, 0),
        ["click"] = (.20, -.6),
        ["shaker"] = (.30, .6),
        ["plate"] = (.30, .25),
    };

    /// <summary>One note as it is played, however often it comes.</summary>
    private readonly record struct Sample(string Instrument, int Pitch, int Length, int Force, int Take)
    {
        public const int Lengths = 8; // of a second

        public float[] Play()
        {
            double hz = Tone.Midi(Pitch);
            return Band.Play(Instrument, new Tone(hz, hz, (double)Length / Lengths, Force / 5.0, (uint)(Take + 1)));
        }
    }

    public static Loop Play(Piece piece) => Play(piece, piece.Form.Length, piece.Loudness);

    /// <summary>
    /// The first sections alone, which are made in a fraction of the time: they are heard while the rest is being made. They are as
    /// loud as in the whole piece, and loop until then.
    /// </summary>
    public static Loop Open(Piece piece)
    {
        const double shortest = 8,
            behind = 1; // the band is not complete yet
        double section = 4 * piece.Meter.Steps * Seconds(piece);
        return Play(piece, Math.Min(piece.Form.Length, (int)Math.Ceiling(shortest / section)), piece.Loudness - behind);
    }

    private static Loop Play(Piece piece, int sections, double loudness)
    {
        double step = Seconds(piece);
        int end = sections * 4 * piece.Meter.Steps,
            length = (int)Math.Round(end * step * Tone.Rate),
            tail = (int)(Tail * Tone.Rate);
        Stereo sound = Mix(piece, Composer.Compose(piece).FindAll(note => note.Start < end), step, length, length + tail);
        Finish(sound, loudness);
        return new Loop(sound, tail, length + tail);
    }

    public static Stereo Close(Piece piece)
    {
        Stereo sound = Mix(piece, Composer.Close(piece), Seconds(piece), int.MaxValue, 3 * Tone.Rate);
        Finish(sound, piece.Loudness);
        // It has its whole weight at the start, so it is levelled by its stroke: as strong as those of the piece that it ends.
        sound.Scale(Math.Pow(10, (piece.Loudness + 4 - Loudness.Punch(sound)) / 20));
        return sound.Trim(fadeMs: 400);
    }

    private static double Seconds(Piece piece) => 60 / piece.Bpm / piece.Meter.Beat;

    private static Stereo Mix(Piece piece, List<Note> notes, double step, int loop, int samples)
    {
        var dry = new Stereo(samples);
        var send = new Stereo(samples);
        var played = Rehearse(notes.Index());
        var random = new Noise(77);
        double behind = Behind();
        for (int n = 0; n < notes.Count; n++)
        {
            Note note = notes[n];
            (double gain, double pan) = Desk[note.Part];
            if (note.Part == 'd')
            {
                gain = Kit[note.Instrument].Gain * piece.Beat;
                pan += Kit[note.Instrument].Pan;
            }
            // As on a harp, low strings to the left and high ones to the right: broken chords cross the room.
            if (note.Part == 'f')
                (gain, pan) = (gain * behind, Math.Clamp((note.Pitch - 63) / 16.0, -.7, .7));
            double late = note.Part is 'd' or 'b' ? 0 : .004 * (1 + random.Next()); // hands are never quite together
            int at = (int)((note.Start * step + late) * Tone.Rate);
            double echo = Band.All[note.Instrument].Echo,
                fine = gain * Fine(note);
            for (; at < samples; at = loop == int.MaxValue ? samples : at + loop)
            {
                if (note.Part == 'p') // two takes, left and right, make the pad wide
                {
                    Add(Play(note, 0), at, fine, -.8, echo);
                    Add(Play(note, 1), at, fine, .8, echo);
                }
                else
                    Add(Play(note, TakeOf(note, n)), at, fine, pan, echo);
            }
        }
        new Reverb(1.7, 3800).AddTo(dry, send, .36);
        return dry;

        // Notes that differ by less than the ear notices share one rendering. What is struck again and again keeps some, or it sounds stamped.
        static int TakeOf(Note note, int n) =>
            note.Part switch
            {
                'd' => n % 3,
                'f' => n % 2,
                _ => 0,
            };

        static int Force(Note note) => (int)Math.Ceiling(note.Force * 5);

        static double Fine(Note note) => note.Force * 5 / Force(note);

        Sample SampleOf(Note note, int take) =>
            new(note.Instrument, note.Pitch, (int)Math.Ceiling(note.Length * step * Sample.Lengths), Force(note), take);

        float[] Play(Note note, int take) => played.GetOrAdd(SampleOf(note, take), static sample => sample.Play());

        // All notes at once: a page is waiting for its music.
        ConcurrentDictionary<Sample, float[]> Rehearse(IEnumerable<(int Index, Note Item)> all)
        {
            var ready = new ConcurrentDictionary<Sample, float[]>();
            Parallel.ForEach(
                all.SelectMany(note =>
                        note.Item.Part == 'p'
                            ? [SampleOf(note.Item, 0), SampleOf(note.Item, 1)]
                            : new[] { SampleOf(note.Item, TakeOf(note.Item, note.Index)) }
                    )
                    .Distinct(),
                sample => ready[sample] = sample.Play()
            );
            return ready;
        }

        // A harp rings on and fills the room, a short tune on wood doesn't: they would compete.
        double Behind()
        {
            const double most = .5; // of the tune's power
            double tune = Power('l'),
                chords = Power('f');
            return tune == 0 || chords == 0 ? 1 : Math.Min(1, Math.Sqrt(most * tune / chords));
        }

        double Power(char part)
        {
            var own = notes.Where(n => n.Part == part).ToList();
            int bars = own.Select(n => (int)n.Start / piece.Meter.Steps).Distinct().Count();
            return own.Sum(n => Math.Pow(Desk[part].Gain * Fine(n), 2) * Play(n, 0).Sum(static sample => (double)sample * sample))
                / Math.Max(1, bars);
        }

        void Add(float[] sound, int at, double gain, double pan, double echo)
        {
            dry.Add(sound, at, gain, pan);
            send.Add(sound, at, gain * echo, pan);
        }
    }

    /// <summary>How much of the heights is to be added, so that a pad is not muffled and a shaker not sharp.</summary>
    private static float Air(Stereo sound)
    {
        const double wanted = .11; // of the whole power
        Svf filter = new(Bright, .7);
        double all = 1e-9,
            high = 1e-9;
        for (int i = 0; i < sound.Length; i++)
        {
            float middle = sound.Left[i] + sound.Right[i],
                top = filter.High(middle);
            all += middle * middle;
            high += top * top;
        }
        return (float)Math.Clamp(Math.Sqrt(wanted * all / high) - 1, .5, 1.2);
    }

    private static void Finish(Stereo sound, double loudness)
    {
        Svf left = new(32, .7),
            right = new(32, .7); // nothing useful lives below
        Svf leftAir = new(Bright, .7),
            rightAir = new(Bright, .7);
        float air = Air(sound);
        for (int i = 0; i < sound.Length; i++)
        {
            sound.Left[i] = left.High(sound.Left[i]) + air * leftAir.High(sound.Left[i]);
            sound.Right[i] = right.High(sound.Right[i]) + air * rightAir.High(sound.Right[i]);
        }
        Level();
        Limiter.Even(sound, loudness + 2);
        Level();
        Limiter.Apply(sound, .84);

        void Level() => sound.Scale(Math.Pow(10, (loudness - Loudness.Lufs(sound)) / 20));
    }
}
