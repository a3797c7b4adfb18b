using System.Security.Cryptography;

namespace Vortan.Rules;

/// <summary>Opens an account on another device: too long to guess, short enough to write down.</summary>
public static class LinkCode
{
    /// <summary>Without letters that look like others.</summary>
    private const string Letters = "23456789ABCDEFGHJKMNPQRSTUVWXYZ";
    private const int Length = 12,
        Group = 4;

    /// <summary>Codes unused until then expire.</summary>
    public static readonly TimeSpan Lifetime = TimeSpan.FromDays(30);

    /// <summary>Room for the code as it is shown.</summary>
    public const int MostTyped = Length + Length / Group - 1;

    public static string New() => RandomNumberGenerator.GetString(Letters, Length);

    /// <summary>In groups, as people read it to each other.</summary>
    public static string Show(string code) => string.Join('-', code.Chunk(Group).Select(static group => new string(group)));

    /// <summary>Reads a typed code in any form; null when it can't be one.</summary>
    public static string? Read(string typed)
    {
        var code = string.Concat(typed.ToUpperInvariant().Where(static c => !char.IsWhiteSpace(c) && c != '-'));
        return code.Length == Length && code.All(Letters.Contains) ? code : null;
    }
}
