using System.Collections;
using System.Globalization;
using System.Net;
using System.Text.RegularExpressions;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Text;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Look;

namespace Vortan.Game.Menus;

/// <summary>One notice in full. Whoever opened it hears how it was left: back, on to another notice, or to a screen.</summary>
public sealed partial class InformationDetail : PiledPage
{
    private const int NoId = -1;

    private InfomationData? mInfoData;
    private int mDirectInfoId = NoId;
    private Action<bool, string>? mCloseEvent;

    public required ArtView banner { get; init; }
    public required Text Title { get; init; }
    public required Text TimeText { get; init; }
    public required Text detailText { get; init; }

    [Screen("InformationDetail", WithoutHeader = true)]
    private static SceneObject View(UiKit ui)
    {
        var banner = ui.Art(928, 298);
        var (title, date) = (ui.Label("", new TextStyle(46, 900), Tint.Text, 928, height: 130), ui.Label("", Style.Caption, Tint.Soft, 928));
        var text = ui.Label("", Style.Body, Tint.Text, 928, height: 900);
        foreach (var words in new[] { title, text }) words.Overflow = Overflow.Wrap;
        var column = ui.Column(20, banner, date, title, text);
        column.Get<Engine.UI.LayoutGroup>()!.FitsContent = true;
        column.Rect.Pin(new(.5f, 1), new(0, -48), column.Rect.Size);
        var paper = ui.Surface(Surfaces.Paper(), 1024, 1620, column);
        return ui.Page(6020, (animation, back) => new InformationDetail { animationContller = animation, backButton = back, banner = banner, Title = title, TimeText = date, detailText = text },
            UiKit.TopLeft(paper, 28, 200));
    }

    /// <param name="closeEvent">Whether the news are over for the reader, and where the page led: to a notice's number or a screen's tag.</param>
    public void Setting(InfomationData data, Action<bool, string>? closeEvent = null) => (mInfoData, mDirectInfoId, mCloseEvent) = (data, NoId, closeEvent);
    public void Setting(int id, Action<bool, string>? closeEvent = null) => (mInfoData, mDirectInfoId, mCloseEvent) = (null, id, closeEvent);

    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            if (mDirectInfoId != NoId)
                yield return InformationFunction.GetJson(World, found => mInfoData = found?.Find(notice => notice.id == mDirectInfoId) ?? found?.Find(static notice => notice.id == InformationFunction.FallbackId));
            if (mInfoData != null) Show(mInfoData);
            base.BeforeLoad(loadEvent);
        }
    }

    public override void Dispose()
    {
        (mInfoData, mCloseEvent) = (null, null);
        base.Dispose();
    }

    private void Show(InfomationData notice)
    {
        (Title.Content, TimeText.Content, detailText.Content) = (notice.detailTitle, notice.Date, PlainText(notice.detailText));
        foreach (var words in new[] { Title, detailText }) words.Owner.Rect.Height = words.PreferredHeight(words.Owner.Rect.Width) + 24;
        banner.Owner.Active = notice.bannerPath != "";
        var name = Path.GetFileNameWithoutExtension(notice.bannerPath);
        if (name != "") banner.Show(PictureBundles.Creative + name, name);
    }

    /// <summary>The words of a page, with an empty line between paragraphs.</summary>
    private static string PlainText(string html) => WebUtility.HtmlDecode(Tags().Replace(ParagraphEnds().Replace(html, "\n\n"), "")).Trim();

    [GeneratedRegex("</p>|<br */?>", RegexOptions.IgnoreCase)] private static partial Regex ParagraphEnds();
    [GeneratedRegex("<[^>]*>")] private static partial Regex Tags();
}
