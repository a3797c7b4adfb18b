namespace Vortan.Sound.Signal;

/// <summary>
/// What an instrument is asked to play. Pitched instruments read Hz as their note,
/// noises as the centre of their band. HzEnd differs from Hz only in glides.
/// The seed makes every noise repeatable: the same tone is always the same samples,
/// which is what lets music loops join exactly.
/// </summary>
internal readonly record struct Tone(double Hz, double HzEnd, double Seconds, double Force, uint Seed)
{
    public const int Rate = 48000;

    public int Samples => (int)(Seconds * Rate);

    public static double Midi(double note) => 440 * Math.Pow(2, (note - 69) / 12);

    /// <summary>The note of these pitch classes that is closest to a MIDI note.</summary>
    public static int Nearest(int note, int[] classes) =>
        Enumerable.Range(note - 6, 13).Where(near => classes.Contains(near % 12)).MinBy(near => Math.Abs(near - note));

    /// <summary>Reads "A4", "F#5" or a plain frequency such as "350".</summary>
    public static double Parse(string text)
    {
        if (char.IsDigit(text[0]))
            return double.Parse(text);
        int step = "C D EF G A B".IndexOf(text[0]);
        int sharp = text[1] == '#' ? 1 : 0;
        return Midi(12 * (text[^1] - '0' + 1) + step + sharp);
    }
}
