using Vortan.Game.Shell;
using Vortan.Net;

namespace Vortan.Tour;

/// <summary>The frame of all screens: dialogs, pages, menus.</summary>
public static class ShellStops
{
    public static IEnumerable<Stop> All =>
    [
        new("page", v =>
        {
            v.Open("Home");
            OpenPage(v, "/pages/terms");
        }),
        new("page-verification", v => OpenPage(v, "/login.php?lang=en")),
        new("page-missing", v => OpenPage(v, "/pages/nowhere")),
    ];

    private static void OpenPage(Visitor v, string path)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        var root = SceneRoot.Instance;
        root.OpenScene("WebViewPopup", () => ((WebViewPopup)root.piledScene!).LoadURL(new Uri(new Uri(ClientRequest.Instance.Config.DataServer), path).AbsoluteUri, "House rules"));
        v.Reach("WebViewPopup");
    }
}
