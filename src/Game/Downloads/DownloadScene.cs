/*
 * Runs a download page in two phases, bundles first and then tables, and skips a phase whose size
 * is zero. A subclass fills both sizes before BeforeLoad reads them, and supplies the bundle
 * download. DoneStart then runs the steps: each phase is started with a callback and polled once a
 * frame by Watch, which draws through UpdateGage. At the end assets are unloaded, the player is
 * told, and the page closes itself.
 */
using System.Globalization;
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Game.StartUp;

namespace Vortan.Game.Downloads;

/// <summary>Downloads bundles and then tables, each with a gauge of its own, beside a fighter and tips.</summary>
public abstract class DownloadScene : SceneBase
{
    public required Image playerGage { get; init; }
    public required Text progressText { get; init; }
    public required LoadingCompany company { get; init; }

    protected long assetSize { get; set; }
    protected long masterSize { get; set; }

    protected static AssetLoader Loader => AssetHolderRoot.Instance.loader;
    protected static MasterDataLoader TableLoader => DataBaseRoot.Instance.MasterData.loader;

    public override void SetUpScene()
    {
        base.SetUpScene();
        company.Show();
    }

    public override void BeforeLoad(Action loadEvent)
    {
        // Shows the size of the phase that will run first. With no bundles and 3MB of tables the
        // page opens at 0/3MB.
        UpdateGage(assetSize > 0 ? assetSize : masterSize, 0);
        base.BeforeLoad(loadEvent);
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Steps());

        IEnumerator Steps()
        {
            // The gauge here tells more than the overlay's.
            using (General.HoldLowRate())
            using (General.UILoading.Silence())
            {
                if (assetSize > 0)
                    yield return Watch(assetSize, DownloadBundles, static () => Loader.downloadProgress);
                if (masterSize > 0)
                    yield return Watch(
                        masterSize,
                        static done => TableLoader.LoadAllMasterData(null, done, isDLOnly: true),
                        static () => TableLoader.dlProgress
                    );
                // Also when there was nothing to bring.
                UpdateGage(masterSize > 0 ? masterSize : assetSize, 1);
            }
            yield return Loader.UnloadAsset();
            yield return Root.Notice(Texts.Tit.Finished);
            Root.CloseScene(SceneRoot.SceneChangeProductionType.Fade, this);
        }
    }

    /// <summary>Starts everything at once and calls back when the last bundle is here.</summary>
    protected abstract void DownloadBundles(Action onFinish);

    /// <summary>
    /// Draws progress until the callback sets the flag. If the callback comes during start, nothing
    /// is drawn, and the last value drawn may be below 1, which is why Steps sets the full gauge
    /// itself.
    /// </summary>
    private IEnumerator Watch(long size, Action<Action> start, Func<float> progress)
    {
        var isDone = false;
        start(() => isDone = true);
        while (!isDone)
        {
            UpdateGage(size, progress());
            yield return null;
        }
    }

    private void UpdateGage(long size, float rate)
    {
        playerGage.FillAmount = rate;
        // Half of 14MB reads as 50.0%, followed by 7/14MB in brackets.
        progressText.Content = $"{rate.ToString("0.0%", CultureInfo.InvariantCulture)}({DownloadSize.Progress(World, size, rate)})";
    }
}
