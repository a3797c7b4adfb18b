namespace Vortan.Battle.Formulas;

/// <summary>
/// The luck of one team. Both machines of a battle draw the same numbers at the same places, so the number of draws
/// is part of the state. It is a type of its own, so that no picture can take a draw by mistake.
/// </summary>
public sealed class BattleRandom(int seed)
{
    private ulong state = (uint)seed;

    public int draws { get; private set; }
    public ulong snapshot => state;

    /// <summary>A whole number from <paramref name="min"/> up to but not including <paramref name="max"/>. Always one draw.</summary>
    public int Next(int min, int max)
    {
        draws++;
        // SplitMix64: equal quality for neighbouring seeds, which team seeds often are.
        var z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        z ^= z >> 31;
        return (int)(min + (long)((z >> 32) * (ulong)((long)max - min) >> 32));
    }
}
