namespace Vortan.Sound.Instruments;

/// <summary>Single cycles read by phase (0..1 repeats); faster than computing sines per sample.</summary>
internal static class Waves
{
    private const int Size = 4096;
    private static readonly float[] sine = Build([1]);

    // Overtones fall quickly and the third is lifted a little: warm, like a bowed bowl.
    private static readonly float[] soft = Build([1, .34, .22, .08, .06, .03, .02]);

    // As a string leaves the bow: all overtones, each as much weaker as it is higher.
    private static readonly float[] bowed = Build([.. Enumerable.Range(1, 14).Select(n => 1.0 / n)]);

    public static double Sine(double phase) => sine[(int)(phase * Size) & (Size - 1)];

    public static float Soft(double phase) => soft[(int)(phase * Size) & (Size - 1)];

    public static double Bowed(double phase) => bowed[(int)(phase * Size) & (Size - 1)];

    private static float[] Build(double[] overtones)
    {
        var wave = new float[Size];
        for (int i = 0; i < Size; i++)
        for (int n = 0; n < overtones.Length; n++)
            wave[i] += (float)(overtones[n] * Math.Sin(2 * Math.PI * (n + 1) * i / Size));
        return wave;
    }
}
