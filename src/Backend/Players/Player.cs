using System.Text.Json;

namespace Vortan.Backend.Players;

/// <summary>Everything that one player owns, in drawers that are stored one by one. Rules simply change what they open.</summary>
public sealed class Player
{
    private sealed record Drawer(object Content, byte[] Stored);

    private readonly Dictionary<string, Drawer> drawers = [];
    private readonly HashSet<string> touched = [];
    private readonly Func<string, byte[]?> read;

    internal Player(long uid, long version, Func<string, byte[]?> read) => (Uid, Version, this.read) = (uid, version, read);

    public long Uid { get; }

    /// <summary>Rises with every stored change. Clients trust their copy as long as it stays.</summary>
    public long Version { get; private set; }

    public Profile Profile => Open<Profile>();
    public KeyValues Values => Open<KeyValues>();
    public Holdings Holdings => Open<Holdings>();
    public Fighters Fighters => Open<Fighters>();
    public Equipment Equipment => Open<Equipment>();
    public Parties Parties => Open<Parties>();
    public Gifts Gifts => Open<Gifts>();
    public Logins Logins => Open<Logins>();
    public MissionBook Missions => Open<MissionBook>();
    public Stories Stories => Open<Stories>();
    public Draws Draws => Open<Draws>();
    public Yard Yard => Open<Yard>();
    public Deliveries Deliveries => Open<Deliveries>();
    public Purchases Purchases => Open<Purchases>();
    public Tower Tower => Open<Tower>();
    public Friends Friends => Open<Friends>();
    public Versus Versus => Open<Versus>();
    public Crews Crews => Open<Crews>();
    public CrewLife CrewLife => Open<CrewLife>();
    public Tandem Tandem => Open<Tandem>();
    public Wishes Wishes => Open<Wishes>();
    public Invitations Invitations => Open<Invitations>();

    private T Open<T>()
        where T : class, new()
    {
        var name = typeof(T).Name;
        touched.Add(name);
        if (!drawers.TryGetValue(name, out var drawer))
        {
            var stored = read(name);
            drawers[name] = drawer = new Drawer(
                stored == null ? new T() : JsonSerializer.Deserialize<T>(stored, StoredJson.Options)!,
                stored ?? []
            );
        }
        return (T)drawer.Content;
    }

    /// <summary>What differs from the stored state among the drawers opened since the last command.</summary>
    internal List<(string Name, byte[] Body)> Changes()
    {
        var changes = new List<(string, byte[])>();
        foreach (var name in touched)
        {
            var drawer = drawers[name];
            var body = JsonSerializer.SerializeToUtf8Bytes(drawer.Content, drawer.Content.GetType(), StoredJson.Options);
            // An empty drawer that was only looked into is no change.
            if (!body.AsSpan().SequenceEqual(drawer.Stored.Length == 0 ? "{}"u8 : drawer.Stored))
                changes.Add((name, body));
        }
        return changes;
    }

    internal void Keep(List<(string Name, byte[] Body)> changes)
    {
        foreach (var (name, body) in changes)
            drawers[name] = drawers[name] with { Stored = body };
        if (changes.Count > 0)
            Version++;
        touched.Clear();
    }

    /// <summary>Back to the stored state, after a refusal in the middle of a change.</summary>
    internal void Forget()
    {
        foreach (var name in touched)
            drawers.Remove(name);
        touched.Clear();
    }
}
