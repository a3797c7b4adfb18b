namespace Vortan.Sound.Signal;

/// <summary>Small repeatable random source (xorshift); much faster than System.Random per sample.</summary>
internal struct Noise(uint seed)
{
    private uint state = seed * 2654435761u | 1;

    /// <summary>Uniform in -1..1.</summary>
    public float Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (int)state * (1f / 2147483648f);
    }

    public double Between(double low, double high) => low + (high - low) * (Next() * 0.5 + 0.5);

    public int Below(int count) => Math.Min(count - 1, (int)(Between(0, count)));

    public T Pick<T>(IReadOnlyList<T> items) => items[Below(items.Count)];
}
