using Vortan.Engine.Input;
using Vortan.Game.Shell;
using Vortan.Net;

namespace Vortan.Tour;

/// <summary>The frame of all screens: dialogs, pages, menus.</summary>
public static class ShellStops
{
    public static IEnumerable<Stop> All =>
    [
        new("dialog-home", v =>
        {
            StartStops.GoTo(v, "Home");
            v.Wait(3);
            Ask(v, "CommonDialog", "Leave the match?", "The points that you won today stay yours.");
        }),
        new("dialog-stacked", v => Ask(v, "CommonErrorDialog", "", "The line went quiet. Try again?")),
        new("dialog-closed", v => { v.Press(Key.Back); v.Reach("CommonDialog"); v.Press(Key.Back); v.Reach("Home"); }),
        new("page", v => OpenPage(v, "/pages/terms")),
        new("page-verification", v => OpenPage(v, "/login.php?lang=en")),
        new("page-missing", v => OpenPage(v, "/pages/nowhere")),
    ];

    private static void Ask(Visitor v, string sceneTag, string title, string message)
    {
        using var _ = v.Host.World.Enter();
        var root = SceneRoot.Instance;
        root.OpenScene(sceneTag, () => ((CommonDialog)root.piledScene!).SetupYesNo(title, message, null, null));
        v.Reach(sceneTag);
    }

    private static void OpenPage(Visitor v, string path)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        var root = SceneRoot.Instance;
        root.OpenScene("WebViewPopup", () => ((WebViewPopup)root.piledScene!).LoadURL(new Uri(new Uri(ClientRequest.Instance.Config.DataServer), path).AbsoluteUri, "House rules"));
        v.Reach("WebViewPopup");
    }
}
