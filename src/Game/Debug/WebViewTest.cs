/*
 * Loads a typed address into an embedded web view and gathers the view's events and the program's
 * log in one list. OnCreate subscribes to both, Show fills in the starting address, and DoneStart
 * begins a coroutine that reports the layout. Log lines take a detour: Hear puts them in a queue,
 * and SceneUpdate empties it onto the page. OnDestroy ends the subscription to the log.
 */
using System.Collections.Concurrent;
using Vortan.Engine.Input;
using Vortan.Game.Accounts;

namespace Vortan.Game.Debug;

/// <summary>Opens any web page as the game does, at first that of the sign-in. Shows the program's log and the page's messages.</summary>
public sealed class WebViewTest(PageFrame frame, Text log) : LogPage(frame, log)
{
    /// <summary>Lines of the program's log. Other threads add some.</summary>
    private readonly ConcurrentQueue<string> heard = new();

    public required InputField m_UrlText { get; init; }
    public required WebView m_WebView { get; init; }
    public required CheckBoxExpansion isVisible { get; init; }

    [Screen("WebViewTest")]
    private static SceneObject View(UiKit ui)
    {
        WebViewTest page = null!;
        var (address, view) = (ui.Field("Address", 700, 96, mostCharacters: 400), ui.WebView(940, 860));
        var (lines, log) = Log(ui, 380);
        var isVisible = ui.Check("Visible", isOn: true);
        // Also a hidden view loads.
        var sight = view.Owner.Add(new CanvasGroup());
        // Both values change together, so that a view nobody can see doesn't catch touches meant
        // for the page.
        isVisible.CheckBoxChanged += isOn =>
        {
            (sight.Alpha, sight.BlocksTouches) = (isOn ? 1 : 0, isOn);
            page.Write($"Visible {isOn}");
        };
        address.Submitted += _ => page.Go();
        return ui.Page(
            PageKind.Over,
            "Web pages",
            frame =>
                page = new WebViewTest(frame, log)
                {
                    m_UrlText = address,
                    m_WebView = view,
                    isVisible = isVisible,
                },
            ui.Row(20, address, Tool(ui, "Go", () => page.Go(), 300)),
            isVisible,
            ui.Surface(Surfaces.Paper(), 1024, 900, view),
            lines
        );
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The log outlives the page and would go on holding and calling it, so OnDestroy removes
        // this same handler.
        Engine.Log.Written += Hear;
        m_WebView.Loaded += () => Write("Loaded");
        m_WebView.Failed += error => Write($"Failed: {error}");
        m_WebView.Message += message => Write($"Message: {message}");
    }

    protected override void Show()
    {
        // Without user data the address field is left as it is, and one can still be typed.
        if (!UserDataRoot.IsExist)
            return;
        var config = Server.Config;
        var client = config.SignIn.ClientId;
        // Rewrites the id in place, so it has to come before the address is put together.
        SNSUtility.Decrypto(ref client);
        m_UrlText.Text = HLID.PageOf(config.SignInServer + "hlid/", config.SignInServer + "done/", client);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Measure());
    }

    /// <summary>Tells where the web view lies.</summary>
    private IEnumerator Measure()
    {
        var canvas = m_WebView.Owner.GetInParents<Canvas>()!;
        // Its size is known when it has been drawn.
        while (canvas.Size == default)
            yield return null;
        // The margins below are left, top, right and bottom, in canvas units. The sums take the
        // area as measured from the canvas's centre with y upwards: on a canvas 1080 wide, an area
        // from x = -470 to 470 leaves 540 - 470 = 70 on either side.
        var (screen, size, area) = (InputQueue.Of(World).ScreenSize, canvas.Size, m_WebView.Owner.Rect.Area);
        // The scale turns canvas units into pixels.
        var pixels = size * canvas.Scale;
        Write($"Screen size:{screen.X:0}, {screen.Y:0}");
        Write($"CurrentResolution size:{pixels.X:0}, {pixels.Y:0}");
        Write($"BaseScreen size:{size.X:0}, {size.Y:0}");
        Write(
            $"WebView margin:{(int)(size.X / 2 + area.X)}, {(int)(size.Y / 2 - area.Max.Y)}, "
                + $"{(int)(size.X / 2 - area.Max.X)}, {(int)(size.Y / 2 + area.Y)}"
        );
    }

    protected override void OnDestroy()
    {
        Engine.Log.Written -= Hear;
        base.OnDestroy();
    }

    /// <summary>
    /// May run on another thread, so it only queues the line, headed by the first letter of its
    /// level, and leaves the page's text alone.
    /// </summary>
    private void Hear(LogLevel level, string text) => heard.Enqueue($"{level.ToString()[0]}:{text}");

    public override void SceneUpdate()
    {
        // Takes all waiting lines in one update, so that a burst of them doesn't lag behind.
        while (heard.TryDequeue(out var line))
            Write(line);
    }

    /// <summary>Goes back through earlier web pages first, as long as they are seen.</summary>
    protected override void GoBack()
    {
        // The order of the test matters: a hidden view isn't asked, so it doesn't step back
        // unseen. If it is hidden or has no earlier page, the usual way back applies.
        if (isVisible.Checked && m_WebView.GoBack())
            Write("WebView Go Back");
        else
            base.GoBack();
    }

    private void Go()
    {
        Write($"Go {m_UrlText.Text}");
        m_WebView.LoadURL(m_UrlText.Text);
    }
}
