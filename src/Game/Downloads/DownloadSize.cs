using System.Globalization;

namespace Vortan.Game.Downloads;

/// <summary>An amount of data as players read it, such as "14MB". A single byte counts as 1KB.</summary>
public readonly record struct DownloadSize(string Number, int UnitWord)
{
    private const long Kilo = 1L << 10,
        Mega = 1L << 20,
        Giga = 1L << 30;
    private const int KiloWord = 5,
        MegaWord = 6,
        GigaWord = 7;

    /// <summary>Gigabytes have one decimal.</summary>
    public static DownloadSize Of(long bytes) =>
        bytes >= Giga ? new((bytes / (double)Giga).ToString("f1", CultureInfo.InvariantCulture), GigaWord) : OfWhole(bytes);

    public static DownloadSize OfWhole(long bytes) =>
        bytes switch
        {
            >= Giga => new(Whole(bytes / Giga), GigaWord),
            >= Mega => new(Whole(bytes / Mega), MegaWord),
            _ => new(Whole(Math.Max(1, bytes / Kilo)), KiloWord),
        };

    /// <summary>How much of a download is done, such as "3/14MB".</summary>
    public static string Progress(World world, long bytes, float rate)
    {
        var (unit, word) = bytes >= Mega ? (Mega, MegaWord) : (Kilo, KiloWord);
        var whole = Math.Max(1, bytes / unit);
        return $"{Whole((long)(whole * rate))}/{Whole(whole)}{Words.Of(world, Kind.COM, word)}";
    }

    public string Text(World world) => Number + Words.Of(world, Kind.COM, UnitWord);

    private static string Whole(long number) => number.ToString(CultureInfo.InvariantCulture);
}
