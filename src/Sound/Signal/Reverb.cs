namespace Vortan.Sound.Signal;

/// <summary>
/// Open-air echo: eight delay lines fed back through a Householder matrix, each losing
/// treble on every pass. It is linear and has no moving parts, so a loop that repeats
/// its notes repeats its echo as well.
/// </summary>
internal sealed class Reverb
{
    // Mutually prime lengths between 23 and 71 ms keep the echoes from lining up into a pitch.
    private static readonly int[] Lengths = [1103, 1361, 1627, 1931, 2237, 2557, 2953, 3407];

    // Shorter than the shortest line, so a block never reads what it has just written. Going
    // line by line within a block is three times as fast as going sample by sample.
    private const int Block = 1024;

    private readonly float[][] lines = Array.ConvertAll(Lengths, n => new float[n]),
        read = Array.ConvertAll(Lengths, _ => new float[Block]);
    private readonly float[] gains,
        damped = new float[8];
    private readonly int[] at = new int[8];
    private readonly float damping;

    public Reverb(double decaySeconds, double trebleHz)
    {
        gains = Array.ConvertAll(Lengths, n => (float)Math.Pow(10, -3.0 * n / Tone.Rate / decaySeconds));
        damping = (float)(1 - Math.Exp(-2 * Math.PI * trebleHz / Tone.Rate));
    }

    /// <summary>Adds the echo of <paramref name="send"/> to <paramref name="output"/>.</summary>
    public void AddTo(Stereo output, Stereo send, double gain)
    {
        for (int start = 0; start < output.Length; start += Block)
            AddBlock(output, send, (float)gain, start, Math.Min(Block, output.Length - start));
    }

    private void AddBlock(Stereo output, Stereo send, float wet, int start, int count)
    {
        Span<float> sum = stackalloc float[Block];
        sum.Clear();
        for (int n = 0; n < 8; n++)
        {
            float[] line = lines[n],
                from = read[n];
            float low = damped[n],
                keep = gains[n];
            for (int i = 0, p = at[n]; i < count; i++)
            {
                low += damping * (line[p] - low);
                if (++p == line.Length)
                    p = 0;
                from[i] = low * keep;
                sum[i] += from[i];
            }
            damped[n] = low;
        }
        for (int n = 0; n < 8; n++)
        {
            float[] line = lines[n],
                from = read[n];
            bool left = (n & 1) == 0;
            ReadOnlySpan<float> input = (left ? send.Left : send.Right).AsSpan(start, count);
            Span<float> ear = (left ? output.Left : output.Right).AsSpan(start, count);
            float side = (n & 2) == 0 ? wet : -wet;
            int p = at[n];
            for (int i = 0; i < count; i++)
            {
                line[p] = from[i] - .25f * sum[i] + input[i];
                if (++p == line.Length)
                    p = 0;
                ear[i] += side * from[i];
            }
            at[n] = p;
        }
    }
}
