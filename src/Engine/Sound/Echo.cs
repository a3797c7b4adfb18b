namespace Vortan.Engine.Sound;

/// <summary>What is sent here comes back from two sides of a ring, each time softer and duller.</summary>
internal sealed class Echo
{
    /// <summary>After this long a silence, nothing is heard any more.</summary>
    private const int Tail = Mixer.Rate * 3;

    private readonly Delay near = new(.16f),
        far = new(.29f);
    private int silent = Tail;

    public void Add(ReadOnlySpan<float> input, Span<float> output)
    {
        for (var i = 0; i < input.Length; i += 2)
        {
            silent = input[i] == 0 && input[i + 1] == 0 ? silent + 1 : 0;
            if (silent >= Tail)
                continue;
            near.Pass(input.Slice(i, 2), output.Slice(i, 2));
            far.Pass(input.Slice(i, 2), output.Slice(i, 2));
        }
    }

    private sealed class Delay(float seconds)
    {
        private const float Level = .42f,
            Again = .4f,
            // Of the step from one frame to the next: air takes the high tones away.
            Kept = .4f;

        private readonly float[] heard = new float[(int)(seconds * Mixer.Rate) * 2];
        private float left,
            right;
        private int place;

        public void Pass(ReadOnlySpan<float> input, Span<float> output)
        {
            left += (heard[place] - left) * Kept;
            right += (heard[place + 1] - right) * Kept;
            (heard[place], heard[place + 1]) = (input[0] + left * Again, input[1] + right * Again);
            place = (place + 2) % heard.Length;
            output[0] += left * Level;
            output[1] += right * Level;
        }
    }
}
