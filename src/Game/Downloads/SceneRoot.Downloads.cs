using Vortan.Assets.Holders;
using Vortan.Game.Downloads;

namespace Vortan.Game.Shell;

public sealed partial class SceneRoot
{
    /// <summary>Whether the rest follows the first files at once; unset while nobody has been asked.</summary>
    public bool? WantsAllFiles { get; set; }

    /// <summary>Asks before everything is downloaded. Exactly one of the callers is called.</summary>
    public IEnumerator AllAssetBundleLoadCheck(Action? onFinishNo, Action? onFinishYes, bool isTutorial)
    {
        var (size, isWilling) = (AssetHolderRoot.Instance.loader.dlSize + DataBaseRoot.Instance.MasterData.loader.GetDLSize(), false);
        if (size > 0)
            yield return this.Ask<CommonDialog>(dialog =>
                dialog.SetupYesNo(
                    Words.Of(World, Kind.TIT, isTutorial ? 1405 : 1401, DownloadSize.Of(size).Text(World)),
                    () => isWilling = true
                )
            );
        else if (!isTutorial)
            yield return this.Notice(Words.Of(World, Texts.Tit.NothingToDownload));
        (isWilling ? onFinishYes : onFinishNo)?.Invoke();
    }

    /// <summary>The question, and the download for those who want it.</summary>
    public IEnumerator DownloadAll()
    {
        var isWilling = false;
        yield return AllAssetBundleLoadCheck(null, () => isWilling = true, isTutorial: false);
        if (isWilling)
            yield return Over<AllAssetBundleDownloader>(type: SceneChangeProductionType.Fade);
    }
}
