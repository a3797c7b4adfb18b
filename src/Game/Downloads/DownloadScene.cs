using System.Globalization;
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Game.StartUp;

namespace Vortan.Game.Downloads;

/// <summary>Downloads bundles and then tables, behind a gauge with a fighter and tips. One count for both.</summary>
public abstract class DownloadScene : SceneBase
{
    public required Image playerGage { get; init; }
    public required Text progressText { get; init; }
    public required LoadingCompany company { get; init; }

    protected long assetSize { get; set; }
    protected long masterSize { get; set; }

    protected static AssetLoader Loader => AssetHolderRoot.Instance.loader;
    protected static MasterDataLoader Master => DataBaseRoot.Instance.MasterData.loader;

    public override void SetUpScene()
    {
        base.SetUpScene();
        UpdateGage(0);
        company.Show();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // The gauge here tells more than the overlay's.
            using (General.UILoading.Silence())
            {
                if (assetSize > 0)
                    yield return Watch(0, assetSize, DownloadBundles, static () => Loader.downloadProgress);
                if (masterSize > 0)
                    yield return Watch(
                        assetSize,
                        masterSize,
                        static done => Master.LoadAllMasterData(null, done, isDLOnly: true),
                        static () => Master.dlProgress
                    );
            }
            yield return Loader.UnloadAsset();
            yield return Root.Notice(Words.Of(World, Texts.Tit.Finished));
            Root.CloseScene(SceneRoot.SceneChangeProductionType.Fade, this);
        }
    }

    /// <summary>Starts everything at once and calls back when the last bundle is here.</summary>
    protected abstract void DownloadBundles(Action onFinish);

    /// <param name="before">What is here already.</param>
    private IEnumerator Watch(long before, long size, Action<Action> start, Func<float> progress)
    {
        var isDone = false;
        start(() => isDone = true);
        while (!isDone)
        {
            UpdateGage(before + (long)(size * progress()));
            yield return null;
        }
        UpdateGage(before + size);
    }

    private void UpdateGage(long done)
    {
        var size = assetSize + masterSize;
        var rate = size == 0 ? 0 : done / (float)size;
        playerGage.FillAmount = rate;
        var share = rate.ToString("0.0%", CultureInfo.InvariantCulture);
        progressText.Content = size == 0 ? "" : $"{share} ({DownloadSize.Progress(World, size, rate)})";
    }
}
