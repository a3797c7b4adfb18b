/*
 * Runs the full download from Home in three stops that need their order: the first brings up the
 * dialog, the second agrees and stops on the way, the third waits for the dialog at the end.
 */
using Vortan.Engine.Drawing;
using Vortan.Game.Downloads;
using Vortan.Game.Shell;

namespace Vortan.Tour;

/// <summary>Everything at once, as from the menu.</summary>
public static class DownloadStops
{
    public static IEnumerable<Stop> All =>
        [
            new(
                "download-size",
                v =>
                {
                    Start(v);
                    v.Reach("CommonDialog");
                }
            ),
            new(
                "download",
                v =>
                {
                    using var _ = v.Host.World.Enter();
                    // The cast holds only while the dialog awaited by the stop before is still the
                    // current scene.
                    v.Press(((CommonDialog)SceneRoot.Instance.currentScene!).Right.Button);
                    // Waits for a gauge above .4, so the picture shows a download well under way.
                    v.Until(
                        () => SceneRoot.Instance.piledScene is AllAssetBundleDownloader { playerGage.FillAmount: > .4f },
                        "the download"
                    );
                }
            ),
            new("download-done", v => v.Reach("CommonDialog")),
        ];

    private static void Start(Visitor v)
    {
        v.Open("Home");
        using var _ = v.Host.World.Enter();
        SceneRoot.Instance.Run(SceneRoot.Instance.DownloadAll());
    }
}
