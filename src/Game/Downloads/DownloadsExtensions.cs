/*
 * Adds to SceneRoot the question whether to download everything, and the download itself. The
 * check sums bundle and table sizes, asks only when something is missing, and reports through one
 * of two callbacks. DownloadAll turns that callback into a local flag, and opens the download page
 * over the current one.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.Downloads;

public static class DownloadsExtensions
{
    /// <summary>How long the sign shows when sizes are computed for the first time.</summary>
    private const float SizeSeconds = .5f;

    extension(SceneRoot root)
    {
        /// <summary>Asks before everything is downloaded. Exactly one of the callers is called.</summary>
        public IEnumerator AllAssetBundleLoadCheck(Action? onFinishNo, Action? onFinishYes, bool isTutorial)
        {
            var (assets, loading) = (AssetHolderRoot.Instance.loader, GeneralRoot.Instance.UILoading);
            // Only the first check holds the overlay for half a second. The flag then lets later
            // checks go straight to the sum.
            if (!assets.isDlCheckDone)
                using (loading.Hold(isAtOnce: true))
                {
                    yield return Wait.Seconds(SizeSeconds);
                    assets.isDlCheckDone = true;
                }
            // Stays false when there is nothing to download, so that case ends in onFinishNo just
            // like a refusal.
            var (size, isWilling) = (assets.dlSize + DataBaseRoot.Instance.MasterData.loader.GetDLSize(), false);
            if (size > 0)
            {
                var question = root.Confirm(
                    isTutorial ? Texts.Tit.ConfirmFirstDownload : Texts.Tit.ConfirmDownload,
                    DownloadSize.Of(size).Text(root.World)
                );
                yield return question;
                isWilling = question.IsYes;
            }
            else if (!isTutorial)
                yield return root.Notice(Texts.Tit.NothingToDownload);
            (isWilling ? onFinishYes : onFinishNo)?.Invoke();
        }

        /// <summary>The question, and the download after a yes.</summary>
        public IEnumerator DownloadAll()
        {
            // The lambda runs inside the nested routine, so the flag is settled once the yield
            // returns.
            var isWilling = false;
            yield return root.AllAssetBundleLoadCheck(null, () => isWilling = true, isTutorial: false);
            if (isWilling)
                yield return root.Over<AllAssetBundleDownloader>(type: SceneRoot.SceneChangeProductionType.Fade);
        }
    }
}
