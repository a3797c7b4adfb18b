using System.Globalization;

namespace Vortan.Game.Downloads;

/// <summary>An amount of data as players read it, such as "14MB". A single byte counts as 1KB.</summary>
public readonly record struct DownloadSize(string Number, TextId Unit)
{
    private const long Kilo = 1L << 10,
        Mega = 1L << 20,
        Giga = 1L << 30;

    /// <summary>Gigabytes have one decimal.</summary>
    public static DownloadSize Of(long bytes) =>
        bytes >= Giga ? new((bytes / (double)Giga).ToString("f1", CultureInfo.InvariantCulture), Texts.Com.Gigabytes) : OfWhole(bytes);

    public static DownloadSize OfWhole(long bytes) =>
        bytes switch
        {
            >= Giga => new(Whole(bytes / Giga), Texts.Com.Gigabytes),
            >= Mega => new(Whole(bytes / Mega), Texts.Com.Megabytes),
            _ => new(Whole(Math.Max(1, bytes / Kilo)), Texts.Com.Kilobytes),
        };

    /// <summary>How much of a download is done, such as "3/14MB".</summary>
    public static string Progress(World world, long bytes, float rate)
    {
        var (unit, word) = bytes >= Mega ? (Mega, Texts.Com.Megabytes) : (Kilo, Texts.Com.Kilobytes);
        var whole = Math.Max(1, bytes / unit);
        return $"{Whole((long)(whole * rate))}/{Whole(whole)}{Words.Of(world, word)}";
    }

    public string Text(World world) => Number + Words.Of(world, Unit);

    private static string Whole(long number) => number.ToString(CultureInfo.InvariantCulture);
}
