using Vortan.Assets.Holders;

namespace Vortan.Game.Downloads;

public static class DownloadsExtensions
{
    /// <summary>How long the sign shows while sizes are computed.</summary>
    private const float SizeSeconds = .5f;

    extension(SceneRoot root)
    {
        /// <summary>Asks before everything is downloaded. Exactly one of the callers is called.</summary>
        public IEnumerator AllAssetBundleLoadCheck(Action? onFinishNo, Action? onFinishYes, bool isTutorial)
        {
            using (GeneralRoot.Instance.UILoading.Hold())
                yield return Wait.RealSeconds(SizeSeconds);
            var (size, isWilling) = (AssetHolderRoot.Instance.loader.dlSize + DataBaseRoot.Instance.MasterData.loader.GetDLSize(), false);
            if (size > 0)
                yield return root.Ask<CommonDialog>(dialog =>
                    dialog.SetupYesNo(
                        Words.Of(root.World, Kind.TIT, isTutorial ? 1405 : 1401, DownloadSize.Of(size).Text(root.World)),
                        () => isWilling = true
                    )
                );
            else if (!isTutorial)
                yield return root.Notice(Words.Of(root.World, Texts.Tit.NothingToDownload));
            (isWilling ? onFinishYes : onFinishNo)?.Invoke();
        }

        /// <summary>The question, and the download after a yes.</summary>
        public IEnumerator DownloadAll()
        {
            var isWilling = false;
            yield return root.AllAssetBundleLoadCheck(null, () => isWilling = true, isTutorial: false);
            if (isWilling)
                yield return root.Over<AllAssetBundleDownloader>(type: SceneRoot.SceneChangeProductionType.Fade);
        }
    }
}
