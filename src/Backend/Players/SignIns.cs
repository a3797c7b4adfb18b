using System.Security.Cryptography;
using System.Text;

namespace Vortan.Backend.Players;

/// <summary>Plays the sign-in services: people with a name and a password, and the tokens that the services hand out for them.</summary>
internal sealed class SignIns(Database database, TimeProvider clock)
{
    public const int MostLetters = 40,
        ShortestPassword = 8;
    private const int Rounds = 100_000,
        KeyBytes = 32,
        MostTries = 5;

    /// <summary>Lifetime of an unused token.</summary>
    private static readonly TimeSpan lifetime = TimeSpan.FromMinutes(10);

    private sealed record Token(int Service, string Secret, string Person, DateTimeOffset Until);

    /// <summary>Slow on purpose: a stolen file of accounts must not give away passwords.</summary>
    public Func<string, byte[], byte[]> Hash { get; init; } =
        static (password, salt) => Rfc2898DeriveBytes.Pbkdf2(password, salt, Rounds, HashAlgorithmName.SHA256, KeyBytes);

    private readonly Dictionary<string, Token> tokens = [];

    /// <summary>By home: a stranger could lock every name otherwise.</summary>
    private readonly Tally<(HomeNetwork, int, string)> wrongTries = new(clock, lifetime);

    public DailyLimit NewNames { get; } = new(clock);

    /// <summary>
    /// Signs a person in; a new name is registered. Null for a wrong password, for a while after too many of them, and when a home has
    /// registered too many names.
    /// </summary>
    public string? Enter(int service, string name, string password, HomeNetwork home)
    {
        var person = name.Trim().ToLowerInvariant();
        if (person.Length is 0 or > MostLetters || password.Length is < ShortestPassword or > 100)
            return null;
        byte[]? known;
        lock (database.Sync)
            known = database.Find<byte[]>("SELECT salt FROM person WHERE service = $0 AND name = $1", service, person);
        if (known == null && !NewNames.Take(home))
            return null;
        // This takes long, and every command of every player needs the database.
        var salt = known ?? RandomNumberGenerator.GetBytes(16);
        var hash = Hash(password, salt);
        lock (database.Sync)
        {
            if (known != null)
                return IsRight(service, person, hash, home) ? person : null;
            if (database.Run("INSERT INTO person VALUES ($0, $1, $2, $3) ON CONFLICT DO NOTHING", service, person, salt, hash) > 0)
                return person;
        }
        // The same name was registered meanwhile, with another salt.
        return Enter(service, name, password, home);
    }

    private bool IsRight(int service, string person, byte[] hash, HomeNetwork home)
    {
        if (wrongTries[(home, service, person)] >= MostTries)
            return false;
        if (
            CryptographicOperations.FixedTimeEquals(
                database.Find<byte[]>("SELECT password FROM person WHERE service = $0 AND name = $1", service, person),
                hash
            )
        )
            return true;
        wrongTries.Add((home, service, person));
        return false;
    }

    /// <summary>A token with which the game can fetch this person once.</summary>
    public (string Token, string Secret) Issue(int service, string person, bool hasSecret = false)
    {
        var (token, secret) = (NewToken(), hasSecret ? NewToken() : "");
        lock (tokens)
        {
            foreach (var (old, _) in tokens.Where(pair => pair.Value.Until < clock.GetUtcNow()).ToArray())
                tokens.Remove(old);
            tokens[token] = new(service, secret, person, clock.GetUtcNow() + lifetime);
        }
        return (token, secret);
    }

    /// <summary>The person behind a token; null if it isn't valid. A token works once.</summary>
    public string? Redeem(int service, string token, string secret)
    {
        lock (tokens)
            return
                tokens.Remove(token, out var found)
                && found.Service == service
                && found.Until >= clock.GetUtcNow()
                && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(found.Secret), Encoding.UTF8.GetBytes(secret))
                ? found.Person
                : null;
    }

    public static string NewToken() => RandomNumberGenerator.GetHexString(32, lowercase: true);
}
