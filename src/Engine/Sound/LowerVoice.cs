namespace Vortan.Engine.Sound;

/// <summary>
/// Repeats what it hears an octave lower. Two heads read the last moments at half speed, and each is silent while it jumps.
/// </summary>
internal sealed class LowerVoice
{
    private const int Window = Mixer.Rate / 16;
    private const float Gain = .8f;

    /// <summary>After this long a silence, there is nothing left to repeat.</summary>
    private const int Tail = Window * 2;

    private readonly float[] heard = new float[Window * 2];
    private int place,
        silent = Tail;

    public void Add(ReadOnlySpan<float> input, Span<float> output)
    {
        for (var i = 0; i < input.Length; i += 2)
        {
            silent = input[i] == 0 && input[i + 1] == 0 ? silent + 1 : 0;
            if (silent >= Tail)
                continue;
            var frame = place % Window;
            (heard[frame * 2], heard[frame * 2 + 1]) = (input[i], input[i + 1]);
            // Each head falls back by half a frame per frame, and returns when it is a whole window behind.
            for (var head = 0; head < 2; head++)
            {
                var delay = (place * .5f + head * Window * .5f) % Window;
                var at = (frame + Window - (int)delay) % Window * 2;
                var level = Gain * MathF.Sin(MathF.PI * delay / Window);
                output[i] += heard[at] * level;
                output[i + 1] += heard[at + 1] * level;
            }
            place = (place + 1) % (Window * 2);
        }
    }
}
