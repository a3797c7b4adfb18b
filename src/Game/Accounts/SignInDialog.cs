namespace Vortan.Game.Accounts;

/// <summary>The page of a sign-in service. It closes as soon as the service leads back to the game.</summary>
public sealed class SignInDialog : DialogBase
{
    private const float kNetworkTimeoutSeconds = 120;

    private string address = "";
    private bool turnsBack;
    private float loading;

    public required WebView web { get; init; }

    /// <summary>A page took too long.</summary>
    public bool IsLate { get; private set; }

    [Screen("SignInDialog")]
    private static SceneObject View(UiKit ui)
    {
        var (web, close) = (ui.WebView(904, 900), ui.CloseButton());
        // Keys wait for the page.
        close.Owner.Add(new LastFocus());
        var (box, title) = ui.DialogBox(960, 1240, UiKit.At(web, .5f, .5f, 0, 0), UiKit.At(close, .5f, 0, 0, 100));
        web.Title = title;
        return ui.Dialog(
            box,
            new SignInDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                buttons = [close],
                web = web,
                isUseWebView = true,
            }
        );
    }

    /// <param name="takes">Whether an address is the service's answer to the game.</param>
    /// <param name="turnsBack">On a later page, the back key leads to the one before instead of closing.</param>
    public void Setting(string address, Func<string, bool> takes, bool turnsBack)
    {
        (this.address, this.turnsBack) = (address, turnsBack);
        web.Takes = next =>
        {
            // Asked before each page, and each has its own time.
            loading = 0;
            if (!takes(next))
                return false;
            Root.CloseScene(closeTargetScene: this);
            return true;
        };
    }

    public override void BeforeLoad(Action loadEvent)
    {
        web.LoadURL(address);
        base.BeforeLoad(loadEvent);
    }

    public override void SceneUpdate()
    {
        loading = web.IsLoading ? loading + World.Clock.Delta : 0;
        if (IsLate || loading <= kNetworkTimeoutSeconds)
            return;
        IsLate = true;
        Root.CloseScene(closeTargetScene: this);
    }

    public override bool isTurnedByBackKey => true;

    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) =>
        base.SceneCloseAction(
            type,
            () =>
            {
                if (!turnsBack || !web.GoBack())
                    Root.CloseScene(closeTargetScene: this);
            }
        );
}
