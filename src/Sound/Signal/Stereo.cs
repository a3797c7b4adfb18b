namespace Vortan.Sound.Signal;

/// <summary>A stereo stretch of sound that notes are mixed into.</summary>
internal sealed class Stereo(int samples)
{
    public readonly float[] Left = new float[samples],
        Right = new float[samples];

    public int Length => Left.Length;

    /// <summary>Adds a mono note; pan -1..1 keeps equal power. What runs past the end is cut.</summary>
    public void Add(float[] note, int at, double gain, double pan)
    {
        double angle = (pan + 1) * Math.PI / 4;
        float l = (float)(gain * Math.Cos(angle) * Math.Sqrt(2)),
            r = (float)(gain * Math.Sin(angle) * Math.Sqrt(2));
        int count = Math.Min(note.Length, Length - at);
        var left = Left.AsSpan(at, Math.Max(0, count));
        var right = Right.AsSpan(at, Math.Max(0, count));
        for (int i = 0; i < left.Length; i++)
        {
            left[i] += l * note[i];
            right[i] += r * note[i];
        }
    }

    public void Scale(double gain)
    {
        for (int i = 0; i < Length; i++)
        {
            Left[i] *= (float)gain;
            Right[i] *= (float)gain;
        }
    }

    public Stereo Slice(int start, int count)
    {
        var part = new Stereo(count);
        Left.AsSpan(start, count).CopyTo(part.Left);
        Right.AsSpan(start, count).CopyTo(part.Right);
        return part;
    }

    /// <summary>Lays what runs on beyond the length over the beginning: a ring without a seam.</summary>
    public Stereo Fold(int length)
    {
        var ring = new Stereo(length);
        for (int i = 0; i < Length; i++)
        {
            ring.Left[i % length] += Left[i];
            ring.Right[i % length] += Right[i];
        }
        return ring;
    }

    /// <summary>The same after a beginning of its own, which has so much room.</summary>
    public Stereo After(Stereo beginning, int room)
    {
        var whole = new Stereo(room + Length);
        beginning.Left.CopyTo(whole.Left, 0);
        beginning.Right.CopyTo(whole.Right, 0);
        Left.CopyTo(whole.Left, room);
        Right.CopyTo(whole.Right, room);
        return whole;
    }

    /// <summary>Cuts the silent end and fades the last milliseconds so that nothing clicks.</summary>
    public Stereo Trim(double floor = 0.0006, double fadeMs = 8)
    {
        int end = Length;
        while (end > 1 && Math.Abs(Left[end - 1]) < floor && Math.Abs(Right[end - 1]) < floor)
            end--;
        var part = Slice(0, end);
        int fade = Math.Min(end, (int)(fadeMs * Tone.Rate / 1000));
        for (int i = 0; i < fade; i++)
        {
            float g = (float)i / fade;
            part.Left[end - 1 - i] *= g;
            part.Right[end - 1 - i] *= g;
        }
        return part;
    }
}
