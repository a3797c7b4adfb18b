using System.Text.Json;

namespace Vortan.Game.Menus;

/// <summary>A notice as the data server publishes it.</summary>
public sealed record InfomationData
{
    private const string Hidden = "<!-- IS_NO_INDEX -->";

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

    /// <summary>Other notices can lead to it.</summary>
    public bool isListed => displayFlg != 0 && id != InformationFunction.FallbackId;

    /// <summary>Some of these are only found through others.</summary>
    public bool isVisibleOnList => isListed && !detailText.Contains(Hidden, StringComparison.Ordinal);

    /// <summary>The screen to which its button leads; empty without one.</summary>
    public string Place => detailText.Split("bridge:") is [_, var link, ..] ? link.Split('"')[0] : "";

    /// <summary>Published within the last two days.</summary>
    public bool isNew => TimeFunction.IsInAddHours(startTime, 48);

    /// <summary>The address of its picture; empty without one.</summary>
    public string Banner => bannerPath == "" ? "" : $"{Root}/img/{bannerPath}";

    /// <summary>The whole page: its picture above the text.</summary>
    public string Page => Banner == "" ? detailText : $"<img src=\"{Banner}\">{detailText}";

    /// <summary>Where its pictures lie.</summary>
    internal string Root { get; init; } = "";

    public string Date => TimeFunction.GetString(startTime);
}

/// <summary>The notices that are pinned up now.</summary>
public static partial class InformationFunction
{
    /// <summary>Stands in for a notice that is gone.</summary>
    public const int FallbackId = 1;
    private const int OtherPlatform = 2;

    /// <summary>The text of each category's badge.</summary>
    private static readonly TextId[] categoryTexts =
    [
        Texts.Com.SystemNotice,
        Texts.Com.Notice,
        Texts.Com.Event,
        Texts.Com.Draws,
        Texts.Com.Update,
        Texts.Com.SystemNews,
        Texts.Com.Campaign,
    ];

    public static TextId? GetInfomationType(int category) =>
        category >= 0 && category < categoryTexts.Length ? categoryTexts[category] : null;

    /// <summary>Where pictures and further pages of notices and help lie.</summary>
    internal static string Address => $"{Server.Config.InfomationAddress}/{Language}";

    private static string Language => UserData.languageISO639Codes[(int)Saved.common.other.viewLanguage_];

    /// <summary>Fetches all notices, also those that no list shows. Null when the server sends nonsense.</summary>
    public static IEnumerator GetJson(Action<List<InfomationData>?> onFinish)
    {
        var json = "";
        using (GeneralRoot.Instance.UILoading.Hold())
            yield return DataBaseRoot.Instance.MasterData.loader.LoadInfomationJsonProc(
                Server.Config.InfomationServer(Language),
                text => json = text
            );
        onFinish(Parse(json, Address, TimeFunction.NowUnixTime));
    }

    /// <param name="root">Where pictures and further pages of the notices lie.</param>
    public static List<InfomationData>? Parse(string json, string root, long now)
    {
        try
        {
            return
            [
                .. (JsonSerializer.Deserialize<List<InfomationData>>(json) ?? [])
                    .Where(notice => notice.platform != OtherPlatform && notice.startTime <= now && now < notice.endTime)
                    .Select(notice =>
                        notice with
                        {
                            Root = root,
                            simpleTitle = SceneRoot.GetCustomeMessage(notice.simpleTitle),
                            simpleText = SceneRoot.GetCustomeMessage(notice.simpleText),
                            detailTitle = SceneRoot.GetCustomeMessage(notice.detailTitle),
                            detailText = SceneRoot.GetCustomeMessage(notice.detailText).Replace("{root}", root, StringComparison.Ordinal),
                        }
                    )
                    .OrderByDescending(static notice => notice.priorityFlg)
                    .ThenByDescending(static notice => notice.displayOrder)
                    .ThenByDescending(static notice => notice.startTime),
            ];
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
