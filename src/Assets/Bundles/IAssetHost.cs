using System.Collections;

namespace Vortan.Assets.Bundles;

public enum DownloadErrorHandling
{
    Ignore,
    Retry,
    GotoTitle,
}

/// <summary>A download that failed for good, as the player is told of it.</summary>
public sealed record DownloadErrorHandle(string AssetBundleName, string ErrorCode, string Error, int HttpResponseCode)
{
    public bool IsDiskFull => Error.Contains(BundleErrors.DiskFull, StringComparison.OrdinalIgnoreCase);

    /// <summary>Servers that have been updated keep no older files.</summary>
    public bool IsOutdated => HttpResponseCode == 404;
}

/// <summary>What loading asks of the game around it. The game shows it and answers.</summary>
public interface IAssetHost
{
    /// <summary>Shows that something is loading, until the result is disposed; with a gauge when it comes from the server.</summary>
    IDisposable ShowLoading(bool isDownload);

    /// <summary>0 to 1, over all bundles that were asked for since the last rest.</summary>
    void ShowProgress(float progress);
    IEnumerator ShowDownloadError(DownloadErrorHandle error, Action<DownloadErrorHandling> onChosen);
    void ReturnToTitle();
}
