namespace Vortan.Backend;

/// <summary>Counts what happens within some time, for each home for example, and forgets it then.</summary>
internal sealed class Tally<TKey>(TimeProvider clock, TimeSpan time)
    where TKey : notnull
{
    private readonly Dictionary<TKey, (int Count, long Since)> counts = [];

    public int this[TKey key]
    {
        get
        {
            lock (counts)
            {
                foreach (var (old, entry) in counts)
                    if (clock.GetElapsedTime(entry.Since) >= time)
                        counts.Remove(old);
                return counts.GetValueOrDefault(key).Count;
            }
        }
    }

    /// <returns>How often it has happened now.</returns>
    public int Add(TKey key)
    {
        lock (counts)
        {
            var count = this[key] + 1;
            counts[key] = (count, count == 1 ? clock.GetTimestamp() : counts[key].Since);
            return count;
        }
    }
}
