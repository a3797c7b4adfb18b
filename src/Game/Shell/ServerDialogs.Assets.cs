/*
 * Puts asset loading on the shared loading display and asks the player about failed downloads. A
 * failure during another open question waits in AskOnce and takes over its answer, unless that is
 * Close. The caller receives the choice and must act on it; nothing here returns to the title.
 */
using Vortan.Assets.Bundles;
using Vortan.Net;

namespace Vortan.Game.Shell;

// What a player sees of pictures, sounds and bodies on their way.
public sealed partial class ServerDialogs : IAssetHost
{
    IDisposable IAssetHost.ShowLoading(bool isDownload)
    {
        var hold = General.UILoading.Hold();
        if (isDownload)
            General.UILoading.GageActive();
        return hold;
    }

    void IAssetHost.ShowProgress(float progress)
    {
        // Progress that arrives while no GeneralRoot exists is dropped.
        if (GeneralRoot.IsExist)
            General.UILoading.UpdateGageView(progress);
    }

    /// <summary>
    /// AskOnce starts from Retry, so the dialog only has to answer when Title is chosen.
    /// </summary>
    IEnumerator IAssetHost.ShowDownloadError(DownloadErrorHandle error, Action<DownloadErrorHandling> onChosen) =>
        AskOnce(
            isRetryable: true,
            answer =>
                Screens.Ask<CommonErrorDialog>(dialog =>
                {
                    if (error.IsOutdated)
                    {
                        dialog.SetupNotice(Texts.Com.ServersHaveNewData, () => answer(ErrorChoice.Title));
                        return;
                    }
                    dialog.Setting("", Words.Of(world, error.IsDiskFull ? Texts.Com.DiskIsFull : NoConnection, error.ErrorCode));
                    // With a full disk the left button quits, and the Title callback goes unused.
                    OfferRetry(dialog, () => answer(ErrorChoice.Title), isTitleShut: error.IsDiskFull);
                }),
            choice => onChosen(choice == ErrorChoice.Title ? DownloadErrorHandling.GotoTitle : DownloadErrorHandling.Retry)
        );
}
