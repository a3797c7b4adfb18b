/*
 * Shows one news notice as a header above a web page. The opener calls a Setting overload with
 * either the notice or just its number; Load fetches the notices if it has only a number, then
 * fills the header and hands the web view its HTML and style sheet. Taps inside the web page
 * arrive as text messages in LinkEvent, which picks between the browser, the same web view,
 * another notice and a screen. Leave tells the opener's callback before going back. If a number
 * finds nothing, DoneStart says so and leaves.
 */
using System.Globalization;
using Vortan.Data.Files;
using Vortan.Game.Home;

namespace Vortan.Game.Menus;

/// <summary>One notice in full. Its opener learns how it was left: back, closed, on to another notice, or to a screen.</summary>
public sealed class InformationDetail(PageFrame frame) : OverPage(frame)
{
    private const int NoId = -1;
    private const float PageTop = 224,
        LeastPage = 420,
        MostPage = 1380,
        PicturePatience = .6f;

    private InfomationData? mInfoData;
    /// <summary>
    /// NoId means that the notice itself was handed over, so neither Load nor DoneStart goes by
    /// number.
    /// </summary>
    private int mDirectInfoId = NoId;
    private Action<bool, string>? mCloseEvent;

    public required Image HeaderImage { get; init; }
    public required Text HeaderText { get; init; }
    public required SceneObject NewText { get; init; }
    public required Text TimeText { get; init; }
    public required Text Headline { get; init; }
    public required WebView mWebViewField { get; init; }
    public required SceneObject paper { get; init; }

    /// <summary>Leaves the news; the back button leads back to their list.</summary>
    public required ButtonExpansion closeButton { get; init; }

    [Screen("InformationDetail")]
    private static SceneObject View(UiKit ui)
    {
        var (title, page) = (ui.Label("", new TextStyle(46, 900), Tint.Text, 928, height: 120), ui.WebView(976, MostPage));
        title.Overflow = Overflow.Fit;
        var (header, word, isNew, time) = InfomationListNode.MakeHeader(ui);
        var close = ui.IconButton("close", size: 72);
        close.seType = ButtonExpansion.SeType.Close;
        var paper = ui.Surface(
            Surfaces.Paper(),
            1024,
            PageTop + MostPage + 36,
            UiKit.TopLeft(header, 48, 40),
            UiKit.TopLeft(isNew, 238, 40),
            UiKit.TopLeft(time, 244, 44),
            UiKit.TopLeft(title, 48, 92),
            UiKit.TopLeft(page, 24, PageTop),
            UiKit.TopLeft(close, 928, 20)
        );
        return ui.Page(
            PageKind.Over,
            Texts.Com.News,
            frame => new InformationDetail(frame)
            {
                HeaderImage = header,
                HeaderText = word,
                NewText = isNew,
                TimeText = time,
                Headline = title,
                mWebViewField = page,
                paper = paper.Owner,
                closeButton = close,
            },
            paper
        );
    }

    /// <param name="closeEvent">Whether the news are over for the reader, and where the page led: to a notice's number or a screen's tag.</param>
    public void Setting(InfomationData data, Action<bool, string>? closeEvent = null) =>
        (mInfoData, mDirectInfoId, mCloseEvent) = (data, NoId, closeEvent);

    /// <summary>
    /// Each overload resets what the other one sets, so a second opening can't mix an old notice
    /// with a new number.
    /// </summary>
    public void Setting(int id, Action<bool, string>? closeEvent = null) =>
        (mInfoData, mDirectInfoId, mCloseEvent) = (null, id, closeEvent);

    protected override void OnCreate()
    {
        base.OnCreate();
        mWebViewField.Message += LinkEvent;
        // On the title, the player isn't in the game yet.
        mWebViewField.Hides = message => Root.activeScene?.sceneTag == "Title" && IsScreen(message);
        closeButton.onClick += () => Leave(isClose: true, "");
        mWebViewField.Resized += Fit;
    }

    protected override IEnumerator Load()
    {
        // The wanted number is tried first, then FallbackId, so a notice that has run out can
        // still give a page. With neither, or with an unreadable answer, mInfoData ends up null
        // and the page stays empty.
        if (mDirectInfoId != NoId)
            yield return InformationFunction.GetJson(found =>
                mInfoData =
                    found?.Find(notice => notice.id == mDirectInfoId)
                    ?? found?.Find(static notice => notice.id == InformationFunction.FallbackId)
            );
        if (mInfoData is not { } notice)
            yield break;
        InfomationListNode.ShowHeader(notice, HeaderImage, HeaderText, NewText, TimeText);
        // The mark of a new notice starts at 238, so the date stands beyond it at 354, or moves up
        // to 244 when the mark is hidden.
        UiKit.TopLeft(TimeText, notice.isNew ? 354 : 244, 44);
        Headline.Content = notice.detailTitle;
        yield return GetCSS(css => mWebViewField.LoadHTML(notice.Page, css));
        // A slow picture may hold the page back only for PicturePatience.
        yield return Wait.ForOthers(() => !mWebViewField.isPictureComing, PicturePatience);
    }

    /// <summary>Without an answer the page is plain.</summary>
    private IEnumerator GetCSS(Action<string> onFinish)
    {
        const float Patience = 1;
        // The time in the query makes the address differ from call to call, so a copy cached under
        // an earlier address isn't used.
        var sheet = World
            .Service<IDownloads>()
            .Get($"{Server.Config.InfomationAddress}/css/information.css?t={TimeFunction.NowDateTime.ToFileTimeUtc()}");
        yield return Wait.ForOthers(() => sheet.IsDone, Patience);
        // The wait can end before the sheet has come, so IsDone is checked again. A late or failed
        // sheet gives an empty string, and onFinish is still called, because Load shows the page
        // from there.
        onFinish(sheet is { IsDone: true, Error: null } ? sheet.Text : "");
    }

    /// <summary>Leaves a page without content.</summary>
    public override void DoneStart()
    {
        base.DoneStart();
        if (mInfoData == null && mDirectInfoId != NoId)
            Run(Steps());

        IEnumerator Steps()
        {
            yield return Root.Notice(Texts.Inf.NoticeGone, mDirectInfoId);
            Leave(isClose: false, "");
        }
    }

    /// <summary>A short notice is a short sheet.</summary>
    private void Fit()
    {
        // Content of 600 gives a paper of 600 + 224 + 36 = 860. Content of 2000 is held at 1380,
        // and the paper gets the 1640 it was built with.
        var height = Math.Clamp(mWebViewField.ContentHeight, LeastPage, MostPage);
        mWebViewField.SetHeight(height);
        paper.Rect.Height = height + PageTop + 36;
        Arrange();
        UiKit.TopLeft(mWebViewField, 24, PageTop);
    }

    public override void Dispose()
    {
        mWebViewField.Clear();
        (mInfoData, mCloseEvent) = (null, null);
        base.Dispose();
    }

    /// <summary>What the page wants: "address|" for the browser, an address to show here, another notice, or a screen.</summary>
    private void LinkEvent(string message)
    {
        // "12" leads to notice 12, and a text with one "|" sends the part before it to the
        // browser. The order matters: addresses and numbers must be sorted out before the last
        // case, which takes any other single word as a screen's tag. Two or more "|" match
        // nothing.
        switch (message.Split('|'))
        {
            case [var address, _]:
                Links.Visit(Root, address);
                break;
            case [var address] when IsAddress(address):
                mWebViewField.LoadURL(address);
                break;
            case [var id] when IsNotice(id):
                Leave(isClose: false, id);
                break;
            // WhyShut is asked only when someone listens for the result. If it returns steps, they
            // run and this page stays open.
            case [var sceneTag] when Root.activeScene?.sceneTag != "Title":
                // Before the login nobody follows the link, and the page just closes.
                if (mCloseEvent != null && Root.WhyShut(sceneTag) is { } shut)
                    Run(shut);
                else
                    Leave(isClose: true, sceneTag);
                break;
        }
    }

    private static bool IsAddress(string message) => message.Contains("http", StringComparison.Ordinal);

    private static bool IsNotice(string message) => int.TryParse(message, NumberStyles.Integer, CultureInfo.InvariantCulture, out _);

    /// <summary>
    /// Has to agree with the cases of LinkEvent: on the title it picks out just those messages that
    /// LinkEvent would drop there.
    /// </summary>
    private static bool IsScreen(string message) => !message.Contains('|') && !IsAddress(message) && !IsNotice(message);

    private void Leave(bool isClose, string path)
    {
        // The callback comes first because Dispose clears it, and because the opener must know the
        // path by the time this page is gone.
        mCloseEvent?.Invoke(isClose, path);
        GoBack();
    }
}
