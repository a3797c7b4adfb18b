namespace Vortan.Data.Save;

public sealed partial class LocalSaveData
{
    /// <summary>How the bundles lie on this device. Old ones are deleted once after the way has changed.</summary>
    public sealed class AssetVer : LocalSaveBase
    {
        /// <summary>The last one is the current one.</summary>
        public enum AssetBundleVer
        {
            None,
            First,
            CacheSystem202006,
        }

        private int assetVer_;
        private bool isClearCash_;

        public int assetVer => assetVer_;
        public bool isClearCash
        {
            get => isClearCash_;
            set => Set(ref isClearCash_, value);
        }

        public int GetNewVerNo() => Enum.GetValues<AssetBundleVer>().Length - 1;

        /// <returns>The bundles on this device must be deleted.</returns>
        public bool isCheckClearAsset() => isClearCash = assetVer_ != GetNewVerNo();

        public void UpdateAseetVer() => Set(ref assetVer_, GetNewVerNo());
    }

    /// <summary>Where assets lie that were streamed since the start. Never saved.</summary>
    public sealed class StreamingPath
    {
        private readonly Dictionary<string, string> paths = [];

        public bool IsContain(string path) => paths.ContainsKey(path);

        public string GetFullPath(string path) => paths.GetValueOrDefault(path, "");

        public void AddStreamingData(string path, string fullPath) => paths.TryAdd(path, fullPath);

        public void UpdateFullPath(string path, string fullPath)
        {
            if (paths.ContainsKey(path))
                paths[path] = fullPath;
        }

        public void Clear() => paths.Clear();
    }
}
