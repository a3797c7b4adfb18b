namespace Vortan.Data.Player;

/// <summary>Answers of one kind, with the time at which they came.</summary>
/// <param name="isOld">Whether an answer of that time has to be asked for again.</param>
/// <param name="most">Beyond that the oldest one goes.</param>
public sealed class AnswerCash<TKey, TResponse>(Func<long, bool> isOld, int most = int.MaxValue)
    where TKey : notnull
    where TResponse : class
{
    private readonly List<(TKey Key, TResponse Response, long TimeStamp)> entries = [];

    public TResponse? Get(TKey key) => entries.Find(entry => entry.Key.Equals(key)).Response;

    public bool IsDue(TKey key) =>
        entries.Find(entry => entry.Key.Equals(key)) is not { Response: not null } entry || isOld(entry.TimeStamp);

    public void Set(TKey key, TResponse response)
    {
        Remove(other => other.Equals(key));
        if (entries.Count >= most)
            entries.RemoveAt(0);
        entries.Add((key, response, Here.Player.Login.LastResponseReceiveTime));
    }

    public void Remove(Predicate<TKey> isMeant) => entries.RemoveAll(entry => isMeant(entry.Key));

    public void Clear() => entries.Clear();
}
