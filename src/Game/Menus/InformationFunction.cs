using System.Collections;
using System.Net;
using System.Text.Json;
using System.Text.RegularExpressions;
using Vortan.Data.Files;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Net;

namespace Vortan.Game.Menus;

/// <summary>A notice as the data server publishes it.</summary>
public sealed record InfomationData
{
    public int id { get; init; }
    public int platform { get; init; }
    public int category { get; init; }
    public int priorityFlg { get; init; }
    public int displayFlg { get; init; }
    public string bannerPath { get; init; } = "";
    public string simpleTitle { get; init; } = "";
    public string simpleText { get; init; } = "";
    public string detailTitle { get; init; } = "";
    public string detailText { get; init; } = "";
    public long startTime { get; init; }
    public long endTime { get; init; }
    public int displayOrder { get; init; }

    public string Date => DateTimeOffset.UnixEpoch.AddMilliseconds(Math.Clamp(startTime, 0, 4_000_000_000_000)).ToString("yyyy-MM-dd", System.Globalization.CultureInfo.InvariantCulture);
}

public static partial class InformationFunction
{
    private const int FallbackId = 1, OtherPlatform = 2;

    /// <summary>The text of each category's badge.</summary>
    private static readonly int[] categoryTexts = [8506, 8505, 8502, 8504, 8501, 8500, 8503];

    public static int? GetInfomationType(int category) => category >= 0 && category < categoryTexts.Length ? categoryTexts[category] : null;

    /// <summary>Fetches what is pinned up now, the most important first. Null when the server does not answer or sends nonsense.</summary>
    public static IEnumerator GetJson(World world, Action<List<InfomationData>?> onFinish)
    {
        var language = UserData.languageISO639Codes[(int)UserDataRoot.Instance.localSaveData.common.other.viewLanguage_];
        var download = world.Service<IDownloads>().Get(ClientRequest.Instance.Config.InfomationServer(language));
        yield return download;
        onFinish(download.Error == null ? Parse(download.Text, Core.TimeFunction.NowUnixTime) : null);
    }

    public static List<InfomationData>? Parse(string json, long now)
    {
        try
        {
            return [.. (JsonSerializer.Deserialize<List<InfomationData>>(json) ?? [])
                .Where(notice => notice.id != FallbackId && notice.platform != OtherPlatform && notice.displayFlg != 0 && notice.startTime <= now && now < notice.endTime)
                .OrderByDescending(static notice => notice.priorityFlg).ThenByDescending(static notice => notice.displayOrder).ThenByDescending(static notice => notice.startTime)];
        }
        catch (JsonException) { return null; }
    }

    /// <summary>The words of a page, with an empty line between paragraphs.</summary>
    public static string PlainText(string html) => WebUtility.HtmlDecode(Tags().Replace(ParagraphEnds().Replace(html, "\n\n"), "")).Trim();

    [GeneratedRegex("</p>|<br */?>", RegexOptions.IgnoreCase)] private static partial Regex ParagraphEnds();
    [GeneratedRegex("<[^>]*>")] private static partial Regex Tags();
}
