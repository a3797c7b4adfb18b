using Vortan.Sound.Instruments;
using Vortan.Sound.Measure;
using Vortan.Sound.Music;
using Vortan.Sound.Signal;

namespace Vortan.Sound.Cues;

/// <summary>Loudness classes: what goes along with every move, what builds up, what the player did, what the game answers, what matters, what hits and what must not be missed.</summary>
internal enum Level
{
    Body = -25,
    Swell = -21,
    Touch = -20,
    Answer = -19,
    Notice = -18,
    Hit = -17,
    Fanfare = -16,
    Warning = -15,
    Blow = -14,
}

/// <summary>
/// One sound of a cue sheet, written as a small score:
/// <c>instrument notes @start /step ~length *gain + next instrument …</c>, times in milliseconds.
/// Several notes follow each other by the step (0 = a chord); "400>1600" glides. What comes again and again has several
/// scores with a <c>|</c> between them, which take turns.
/// </summary>
internal sealed record Cue(int Id, string Name, Level Level, string Score) : Recipe(Id)
{
    public bool FollowsEnergy { get; init; }

    /// <summary>Milliseconds after which the sound begins again, over its own end. 0: it is heard once.</summary>
    public int Round { get; init; }

    /// <summary>Heard so often that each time must differ a little, as all blows do. Taps stay the same: they are signs.</summary>
    public bool Varies { get; init; } = Level is Level.Hit or Level.Blow;
    public override int Takes => Varies ? 3 : Scores.Length;
    private string[] Scores => Score.Split('|');

    /// <summary>A blow that all others give way to.</summary>
    public bool LeadsAll { get; init; }
    public override bool IsSign => LeadsAll || Level is not (Level.Body or Level.Swell or Level.Hit or Level.Blow);

    public override Loop Play(int block, uint take)
    {
        Stereo once = Render(take);
        if (Round == 0)
            return new(once, -1, -1);
        // It begins out of silence. From the second time on, its own end lies under it.
        int length = Round * Tone.Rate / 1000;
        Stereo whole = once.Fold(length).After(once.Slice(0, Math.Min(length, once.Length)), length);
        return new(whole, length, length * 2);
    }

    public Stereo Render(uint take = 1)
    {
        // Touches stay dry and narrow: they answer a finger and must be over at once.
        bool isDry = Level <= Level.Touch;
        uint seed = (uint)Id * 97 + take;
        List<Hit> hits = [];
        foreach (string text in Scores[(take - 1) % Scores.Length].Split('+'))
            hits.AddRange(new Layer(text).Play(ref seed, isWide: !isDry));

        int end = hits.Max(h => h.At + h.Sound.Length);
        var dry = new Stereo(end + (isDry ? 0 : Tone.Rate * 9 / 10));
        foreach (Hit hit in hits)
            dry.Add(hit.Sound, hit.At, hit.Gain, hit.Pan);
        if (!isDry)
        {
            var send = new Stereo(dry.Length);
            foreach (Hit hit in hits)
                send.Add(hit.Sound, hit.At, hit.Gain * hit.Echo, hit.Pan);
            new Reverb(1.1, 4200).AddTo(dry, send, .30);
        }
        // Match the level, tame the peaks, match again: what the limiter took comes back.
        for (int pass = 0; pass < 2; pass++)
        {
            dry.Scale(Math.Pow(10, ((int)Level - Loudness.Punch(dry)) / 20));
            if (!Limiter.Apply(dry, .84))
                break;
        }
        return dry.Trim();
    }

    private readonly record struct Hit(float[] Sound, int At, double Gain, double Pan, double Echo);

    private sealed class Layer
    {
        private readonly string instrument;
        private readonly List<(double From, double To)> notes = [];
        private readonly double start,
            step = .07,
            seconds,
            gain = 1;

        public Layer(string text)
        {
            string[] words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            instrument = words[0];
            Instrument kind = Band.All[instrument];
            seconds = kind.Seconds;
            foreach (string word in words.Skip(1))
            {
                switch (word[0])
                {
                    case '@':
                        start = double.Parse(word[1..]) / 1000;
                        break;
                    case '/':
                        step = double.Parse(word[1..]) / 1000;
                        break;
                    case '~':
                        seconds = double.Parse(word[1..]) / 1000;
                        break;
                    case '*':
                        gain = double.Parse(word[1..]);
                        break;
                    default:
                        string[] ends = word.Split('>');
                        notes.Add((Tone.Parse(ends[0]), Tone.Parse(ends[^1])));
                        break;
                }
            }
            if (notes.Count == 0)
                notes.Add((kind.Hz, kind.Hz));
        }

        public List<Hit> Play(ref uint seed, bool isWide)
        {
            const double side = .7;
            var hits = new List<Hit>();
            for (int n = 0; n < notes.Count; n++)
            {
                int at = (int)((start + n * step) * Tone.Rate);
                if (isWide && Band.All[instrument].IsAround)
                {
                    Add(ref seed, notes[n], at, gain * Math.Sqrt(.5), -side);
                    Add(ref seed, notes[n], at, gain * Math.Sqrt(.5), side);
                }
                else
                    // Runs wander with the wind, left to right.
                    Add(ref seed, notes[n], at, gain, notes.Count == 1 ? 0 : .35 * (2.0 * n / (notes.Count - 1) - 1));
            }
            return hits;

            void Add(ref uint seed, (double From, double To) note, int at, double gain, double pan) =>
                hits.Add(
                    new Hit(
                        Band.Play(instrument, new Tone(note.From, note.To, seconds, .8, ++seed)),
                        at,
                        gain,
                        pan,
                        Band.All[instrument].Echo
                    )
                );
        }
    }
}
