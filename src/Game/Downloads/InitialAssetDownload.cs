using Vortan.Assets.Holders;
using Vortan.Game.StartUp;

namespace Vortan.Game.Downloads;

/// <summary>Brings what the first screens need, so that they never stop to load.</summary>
public sealed class InitialAssetDownload : DownloadScene
{
    private IReadOnlyCollection<string> downloadFileList = [];
    private float share = 1;

    [Screen("InitialAssetDownload")]
    private static SceneObject View(UiKit ui) =>
        LoadingCompany.Page(
            ui,
            isOverTitle: true,
            static (animation, gauge, progress, company) =>
                new InitialAssetDownload
                {
                    sceneType = SceneType.Flow,
                    animationContller = animation,
                    playerGage = gauge,
                    progressText = progress,
                    company = company,
                }
        );

    /// <param name="share">Of the gauge, if another page fills the rest.</param>
    public void Setting(IReadOnlyCollection<string> downloadFileList, long assetSize, long masterSize, float share = 1) =>
        (this.downloadFileList, this.assetSize, this.masterSize, this.share) = (downloadFileList, assetSize, masterSize, share);

    protected override float GageShare => share;

    protected override SceneRoot.SceneChangeProductionType Leaving => SceneRoot.SceneChangeProductionType.None;

    protected override void DownloadBundles(Action onFinish)
    {
        var left = downloadFileList.Count;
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
            isOverTitle: false,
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
        (assetSize, masterSize) = (Loader.dlSize, Master.GetDLSize());
        base.SetUpScene();
    }

    protected override void DownloadBundles(Action onFinish) => AssetHolderRoot.Instance.loader.LoadAllAssetBundles(onFinish);

    /// <summary>Who asked for everything hears that it is there.</summary>
    protected override IEnumerator AfterDownload() => Root.Notice(Words.Of(World, Texts.Tit.Finished));
}
