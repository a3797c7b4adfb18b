/*
 * Two download pages that differ in where their work comes from. The first is given a list of
 * bundles and both sizes through Setting, and counts the bundles down as they arrive. The second
 * reads the sizes from the loaders while it is set up, and lets the asset loader choose the
 * bundles. Gauge, order of phases and closing come from DownloadScene.
 */
using Vortan.Assets.Holders;
using Vortan.Game.StartUp;

namespace Vortan.Game.Downloads;

/// <summary>Brings what the first screens need, so that they never stop to load.</summary>
public sealed class InitialAssetDownload : DownloadScene
{
    private IReadOnlyCollection<string> downloadFileList = [];

    [Screen("InitialAssetDownload")]
    private static SceneObject View(UiKit ui) =>
        LoadingCompany.Page(
            ui,
            static (animation, gauge, progress, company) =>
                new InitialAssetDownload
                {
                    sceneType = SceneType.Loading,
                    animationContller = animation,
                    playerGage = gauge,
                    progressText = progress,
                    company = company,
                }
        );

    /// <summary>
    /// Has to be called before the page loads, because the inherited gauge and steps read these
    /// sizes. InitialAssetDownloadCheck.Pass does so while opening the page.
    /// </summary>
    public void Setting(IReadOnlyCollection<string> downloadFileList, long assetSize, long masterSize) =>
        (this.downloadFileList, this.assetSize, this.masterSize) = (downloadFileList, assetSize, masterSize);

    protected override void DownloadBundles(Action onFinish)
    {
        // Counted before any download starts, so a bundle that finishes at once can't end the
        // phase early. With three names it goes 3, 2, 1, 0, and the last one calls onFinish.
        var left = downloadFileList.Count;
        // Without names no callback would ever come, and the page would wait forever.
        if (left == 0)
        {
            onFinish();
            return;
        }
        foreach (var name in downloadFileList)
            Loader.Run(
                Loader.DownloadAssetBundle(
                    name,
                    () =>
                    {
                        if (--left == 0)
                            onFinish();
                    }
                )
            );
    }
}

/// <summary>Brings everything that this device lacks, so that nothing is left to load during play.</summary>
public sealed class AllAssetBundleDownloader : DownloadScene
{
    [Screen("AllAssetBundleDownloader")]
    private static SceneObject View(UiKit ui) =>
        LoadingCompany.Page(
            ui,
            static (animation, gauge, progress, company) =>
                new AllAssetBundleDownloader
                {
                    sceneType = SceneType.Loading,
                    animationContller = animation,
                    playerGage = gauge,
                    progressText = progress,
                    company = company,
                }
        );

    public override void SetUpScene()
    {
        (assetSize, masterSize) = (Loader.dlSize, TableLoader.GetDLSize());
        // Both sizes are set by now, so the inherited steps know which phases to run.
        base.SetUpScene();
    }

    protected override void DownloadBundles(Action onFinish) => AssetHolderRoot.Instance.loader.LoadAllAssetBundles(onFinish);
}
