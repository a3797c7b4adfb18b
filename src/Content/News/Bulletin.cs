using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Reflection;
using System.Text;
using System.Text.Json;
using SkiaSharp;
using Vortan.Assets.Bundles;
using Vortan.Content.Pack;
using Vortan.Data.Master;
using Vortan.Engine.Drawing;

namespace Vortan.Content.News;

/// <summary>
/// The notices as the data server publishes them: one list per language, their pictures, and one style for all. To add one,
/// write it in Notices.txt.
/// </summary>
/// <param name="assets">Holds the pictures; without it there are none.</param>
public sealed class Bulletin(AssetPack? assets)
{
    /// <summary>The notice behind the page that says when the servers open again. It hangs on no board.</summary>
    public const int Maintenance = 2;

    private static readonly string[] languages = ["en", "ja", "fr", "ko", "kr", "zh", "de"];

    private static readonly DateTimeOffset firstMonday = DateTimeOffset.UnixEpoch.AddDays(-3);

    /// <param name="Class">Of the style sheet.</param>
    private sealed record Line(string English, string Japanese, string Class)
    {
        public string In(string language) => language == "ja" ? Japanese : English;

        public string Page(string language)
        {
            var words = WebUtility.HtmlEncode(In(language));
            return words.Split(" = ") is [var what, var count]
                    ? $"<tr class=\"{Class}\"><td>{what}</td><td class=\"count\">{count}</td></tr>"
                : Class == "" ? $"<p>{words}</p>"
                : $"<p class=\"{Class}\">{words}</p>";
        }
    }

    /// <param name="Day">The only day of the week on which it hangs there.</param>
    private sealed record Notice(int Id, int Category, int DaysAgo, DayOfWeek? Day, string Picture, string SceneTag, List<Line> Lines);

    private static readonly Lazy<List<Notice>> notices = new(Read);

    /// <summary>Each client asks for all pictures.</summary>
    private readonly ConcurrentDictionary<string, byte[]?> pictures = new();

    /// <summary>A file by its path, for example "en/information_en.json" or "en/img/banner_draw.png"; null when there is none.</summary>
    /// <param name="now">Dates follow it: a board whose newest notice is a year old looks deserted.</param>
    public byte[]? File(string path, DateTimeOffset now)
    {
        var parts = path.Split('/');
        if (path == "css/information.css")
            return Resource("information.css");
        if (!languages.Contains(parts[0]))
            return null;
        if (parts is [var language, var list] && list == $"information_{language}.json")
            return List(language, new DateTimeOffset(now.UtcDateTime.Date, TimeSpan.Zero));
        if (parts is not [_, "img", var image])
            return null;
        var name = Path.GetFileNameWithoutExtension(image);
        return notices.Value.Any(notice => notice.Picture == name) ? pictures.GetOrAdd(name, Picture) : null;
    }

    /// <summary>From the bundle that the game shows as well: painting it again would keep players waiting.</summary>
    private byte[]? Picture(string name)
    {
        if (assets?.File(AssetBundleUtility.FileNameOf(PictureBundles.Creative + name)) is not { } bundle)
            return null;
        var texture = StoredBundle.Open(bundle).Load<Texture>(name)!;
        using var image = SKImage.FromPixelCopy(
            new SKImageInfo(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
            texture.Pixels
        );
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        return png.ToArray();
    }

    private static byte[] List(string language, DateTimeOffset today) =>
        JsonSerializer.SerializeToUtf8Bytes(
            notices
                .Value.Where(notice => notice.Day == null || notice.Day == today.DayOfWeek)
                .Select(notice => new
                {
                    id = notice.Id,
                    platform = 0,
                    category = notice.Category,
                    priorityFlg = 0,
                    displayFlg = notice.Id == Maintenance ? 0 : 1,
                    langId = language,
                    bannerPath = notice.Picture == "" ? "" : $"{notice.Picture}.png",
                    simpleTitle = notice.Lines[0].In(language),
                    simpleText = Fill(notice.Lines[1].In(language), today),
                    detailTitle = notice.Lines[0].In(language),
                    detailText = Fill(string.Concat(notice.Lines.Skip(1).Select(line => line.Page(language))), today)
                        + Button(notice, language),
                    startTime = PinnedUp(notice, today).ToUnixTimeMilliseconds(),
                    endTime = long.MaxValue / 2,
                    displayOrder = 0,
                })
        );

    /// <summary>Writes when the next cup starts: every second Thursday at 0:00 UTC. Clients turn the mark into local time.</summary>
    private static string Fill(string text, DateTimeOffset today)
    {
        const int Cycle = 14;
        var next = today.AddDays(Cycle - (today - DateTimeOffset.UnixEpoch).Days % Cycle).ToOffset(TimeSpan.FromHours(9));
        return text.Replace(
            "{cup}",
            string.Create(CultureInfo.InvariantCulture, $"<conv-date=\"{next:yyyy/MM/dd HH:mm:ss}\">"),
            StringComparison.Ordinal
        );
    }

    /// <summary>A notice keeps its date for nine weeks, so that it doesn't look new again. Then it is published again.</summary>
    private static DateTimeOffset PinnedUp(Notice notice, DateTimeOffset today)
    {
        const int Cycle = 63;
        return notice.Day != null ? today : today.AddDays(-(((today - firstMonday).Days + notice.DaysAgo) % Cycle));
    }

    /// <summary>Leads from the notice to the screen that it is about, or to another notice.</summary>
    private static string Button(Notice notice, string language)
    {
        if (notice.SceneTag == "")
            return "";
        var words =
            notices.Value.Find(other => $"{other.Id}" == notice.SceneTag) is { } next ? next.Lines[0].In(language)
            : language == "ja" ? "見に行く"
            : "Go there";
        return $"<a class=\"button\" href=\"bridge:{notice.SceneTag}\">{WebUtility.HtmlEncode(words)}</a>";
    }

    private static List<Notice> Read()
    {
        var found = new List<Notice>();
        foreach (var text in Encoding.UTF8.GetString(Resource("Notices.txt")).Split('\n').Select(line => line.TrimEnd('\r')))
        {
            if (text is "" or ['#', ..])
                continue;
            var parts = text.Split('\t');
            if (parts[0] == "")
                found[^1].Lines.Add(new Line(parts[1], parts[2], parts.ElementAtOrDefault(3) ?? ""));
            else
            {
                DayOfWeek? day = Enum.TryParse<DayOfWeek>(parts[2], out var named) && !char.IsDigit(parts[2][0]) ? named : null;
                found.Add(
                    new Notice(
                        int.Parse(parts[0], CultureInfo.InvariantCulture),
                        int.Parse(parts[1], CultureInfo.InvariantCulture),
                        day == null ? int.Parse(parts[2], CultureInfo.InvariantCulture) : 0,
                        day,
                        parts[3] == "-" ? "" : parts[3],
                        parts.ElementAtOrDefault(4) ?? "",
                        []
                    )
                );
            }
        }
        return found;
    }

    private static byte[] Resource(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream($"News.{name}")!;
        var bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }
}
