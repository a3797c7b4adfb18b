using System.Globalization;

namespace Vortan.Core;

/// <summary>How numbers are written.</summary>
public static class Numbers
{
    public static string Grouped(long number) => number.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Only where room is scarce: 3.28M.</summary>
    public static string Short(long number)
    {
        foreach (var (unit, sign) in new[] { (1_000_000_000L, "B"), (1_000_000L, "M"), (1_000L, "K") })
            // Rounded down, so that it never shows more than the player has.
            if (number >= unit * 100 || number >= unit && unit > 1000)
                return (Math.Floor(number * 100d / unit) / 100).ToString("0.##", CultureInfo.InvariantCulture) + sign;
        return Grouped(number);
    }
}
