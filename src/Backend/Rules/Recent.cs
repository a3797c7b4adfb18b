namespace Vortan.Backend.Rules;

/// <summary>
/// What was read from all players, kept for half a minute. Accounts cost nothing, and while thousands are read, all other players wait.
/// </summary>
internal sealed class Recent
{
    private const long Kept = 30_000;

    private readonly Dictionary<object, (long Time, object Content)> all = [];

    public T Get<T>(object key, long now, Func<T> read)
        where T : class
    {
        // The clock may also go back.
        foreach (var (old, _) in all.Where(entry => Math.Abs(now - entry.Value.Time) >= Kept).ToArray())
            all.Remove(old);
        if (!all.TryGetValue(key, out var known))
            all[key] = known = (now, read());
        return (T)known.Content;
    }
}
