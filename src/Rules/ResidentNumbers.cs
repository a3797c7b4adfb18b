using System.Globalization;

namespace Vortan.Rules;

/// <summary>
/// Made-up players have negative numbers, ordered by rank. Clients choose one from a range in the matching table; the server builds
/// the same player from the number.
/// </summary>
public static class ResidentNumbers
{
    public const int PerRank = 6;

    public static long First(int lowestRank) => -(lowestRank * PerRank + 1);

    public static long Last(int highestRank) => -(highestRank * PerRank + PerRank);

    public static short RankOf(long id) => (short)((-id - 1) / PerRank);

    /// <summary>Their friend codes hold a zero, which no player's code does.</summary>
    public static string CodeOf(long id) => $"0{-id:D7}";

    public static long? OfCode(string code) =>
        code is ['0', .. { Length: 7 } digits] && digits.All(char.IsAsciiDigit) ? -long.Parse(digits, CultureInfo.InvariantCulture) : null;
}
