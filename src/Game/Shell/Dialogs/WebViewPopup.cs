/*
 * Shows a web page or an HTML text in a dialog, with the request stored first and carried out
 * later. LoadURL and LoadHTML go through Request, which only keeps the load action and the
 * callbacks; BeforeLoad then sets the size and runs the load. OnCreate ties the web view's events
 * to the kept callbacks. OpenNotice takes the same path with a text, and lets FollowNotice answer
 * the messages of its page.
 */
namespace Vortan.Game.Shell;

/// <summary>
/// Shows a page of the web or a text: <c>root.Ask&lt;WebViewPopup&gt;(popup => popup.LoadURL(address, title))</c>.
/// </summary>
public sealed class WebViewPopup : DialogBase
{
    /// <summary>
    /// Frame is the part of the sheet's height that the page doesn't get: 1640 - 328 leaves at most
    /// 1312 for the page.
    /// </summary>
    private const float Width = 1000,
        Height = 1640,
        Frame = 132 + 196,
        LeastText = 260;

    private bool isText;
    private Action? load,
        mSuccess;
    private Action<string>? mJSEvent,
        mFailed;

    public required WebView mWebViewField { get; init; }
    public required SceneObject box { get; init; }

    [Screen("WebViewPopup")]
    private static SceneObject View(UiKit ui)
    {
        var web = ui.WebView(Width - 72, Height - Frame);
        var close = ui.CloseButton();
        var (box, title) = ui.DialogBox(Width, Height, UiKit.At(web, .5f, .5f, 0, 24), UiKit.At(close, .5f, 0, 0, 100));
        web.Title = title;
        return ui.Dialog(
            box,
            new WebViewPopup
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [close],
                mWebViewField = web,
                box = box,
                isUseWebView = true,
            }
        );
    }

    /// <param name="jsEvent">Gets each message that the page sends to the game.</param>
    public void LoadURL(string url, string title, Action? success = null, Action<string>? jsEvent = null, Action<string>? failed = null) =>
        Request(false, () => mWebViewField.LoadURL(url), title, success, jsEvent, failed);

    public void LoadHTML(
        string html,
        string title,
        Action? success = null,
        Action<string>? jsEvent = null,
        Action<string>? failed = null
    ) => Request(true, () => mWebViewField.LoadHTML(html), title, success, jsEvent, failed);

    /// <summary>
    /// Changes the page in place; title, callbacks and the height from BeforeLoad stay as they are.
    /// </summary>
    public void DirectLoadURL(string url) => mWebViewField.LoadURL(url);

    public override void BeforeLoad(Action loadEvent)
    {
        // The page may come later than the dialog.
        Fit(Height - Frame);
        // Must come before the measuring below, which needs the height of the new text. A text 500
        // high gets a page of 500, one of 100 gets 260, and one of 3000 gets 1312.
        load?.Invoke();
        // A short text needs no large sheet.
        if (isText)
            Fit(Math.Clamp(mWebViewField.ContentHeight, LeastText, Height - Frame));
        base.BeforeLoad(loadEvent);
    }

    public override void Dispose()
    {
        mWebViewField.Clear();
        base.Dispose();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The handlers read the fields when an event comes, so they serve the latest request and
        // skip a callback that is null.
        mWebViewField.Loaded += () => mSuccess?.Invoke();
        mWebViewField.Message += message => mJSEvent?.Invoke(message);
        mWebViewField.Failed += error => mFailed?.Invoke(error);
    }

    /// <summary>
    /// Page and box change together: a page of 500 makes a box of 828.
    /// </summary>
    private void Fit(float height)
    {
        mWebViewField.SetHeight(height);
        box.Rect.Height = height + Frame;
    }

    /// <summary>
    /// Replaces all five fields at once, so a callback that is left out also clears the one of an
    /// earlier request.
    /// </summary>
    private void Request(bool isText, Action load, string title, Action? success, Action<string>? jsEvent, Action<string>? failed)
    {
        (this.isText, this.load, mSuccess, mJSEvent, mFailed) = (isText, load, success, jsEvent, failed);
        Setting(title, "");
    }

    // Notices that the law wants

    public static SceneRequest OpenFundSettlement() => OpenNotice(Texts.Com.PrismLaw, Texts.Com.AboutPrisms);

    public static SceneRequest OpenCommercialTransaction(Action? closeFinish = null) =>
        OpenNotice(Texts.Com.ShopLaw, Texts.Com.AboutShop, closeFinish);

    public static SceneRequest OpenNotice(TextId text, TextId title, Action? closeFinish = null)
    {
        var root = SceneRoot.Instance;
        return root.Over<WebViewPopup>(
            onFinish: closeFinish,
            setup: popup => popup.LoadHTML(Words.Of(popup.World, text), Words.Of(popup.World, title), jsEvent: popup.FollowNotice)
        );
    }

    /// <summary>An address alone is shown here; one that is followed by "|" belongs into the player's browser.</summary>
    private void FollowNotice(string message)
    {
        // "a|b" gives two parts, of which only a is used; with two bars or more, nothing happens.
        var parts = message.Split('|');
        if (parts.Length == 1)
            DirectLoadURL(parts[0]);
        else if (parts.Length == 2)
            Links.Visit(Root, parts[0]);
    }
}
