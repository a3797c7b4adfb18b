using System.Collections;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Data.Player;

public sealed partial class UserData
{
    /// <summary>
    /// The part of the player's data that stays on the device between two starts, with the versions that tell whether it still
    /// equals what the server has.
    /// </summary>
    public sealed class LocalUserData : PlayerSave
    {
        public static readonly string TMP_CACHE_KEY = "temp_cache_version";
        private const int MostEquipmentAtOnce = 25;

        public OwnItemInfo item = new();
        public UserUnit unit = new();
        public Party party = new();
        public TutorialData tutorial = new();
        private Capy capy;
        private Gdpr gdpr = new() { lastVersion = "" };
        private long version = -1;
        private string romVersion = "",
            tmpCacheVersion = "";

        [NonSerialized]
        private long cashVersion,
            missedVersions;

        [NonSerialized]
        private bool isLoaded,
            isSetup,
            isWhole;

        /// <summary>How far the check of a new account's player has come.</summary>
        public struct Capy
        {
            public int version;
        }

        /// <summary>The last consent to the use of data.</summary>
        public struct Gdpr
        {
            public long lastDate;
            public string lastVersion;
        }

        public override string LogicalName => "data.UserData+LocalUserData";

        /// <summary>The server's version of this player's data when the copy was saved.</summary>
        public long Version => version;
        public int CapyVersion => capy.version;

        /// <summary>Operators change this setting to make every client fetch its player's data again.</summary>
        public string masterCacheVersion => Here.Master.common_setting.Text(TMP_CACHE_KEY, missing: tmpCacheVersion);

        /// <summary>The copy equals what the server has. Ask after the first answer that carries a version.</summary>
        public bool isLateset =>
            isLoaded
            && romVersion == AppVersion.Text
            && tmpCacheVersion == masterCacheVersion
            && cashVersion == version
            && cashVersion != -1;

        public bool isAutoSaveEnable =>
            isSetup && (romVersion != AppVersion.Text || tmpCacheVersion != masterCacheVersion || version != cashVersion);

        public void UpdateCapyVersion(int version) => capy.version = version;

        public void UpdateGdprVersion(long date, string version) => gdpr = new Gdpr { lastDate = date, lastVersion = version };

        /// <summary>
        /// Most answers name the server's version. If it has risen by more than this program can have caused, another one has changed
        /// the data: this copy is incomplete, and the next start fetches everything.
        /// </summary>
        public void UpdateCashVersion(long version)
        {
            if (cashVersion > 0 && version > cashVersion + 1 + missedVersions)
                isWhole = false;
            (cashVersion, missedVersions) = (version, 0);
        }

        /// <summary>An answer named none, such as those of the Tower, but its command may have changed the data.</summary>
        public void MissVersion() => missedVersions++;

        /// <summary>The download at the start is complete: from now on the copy is worth saving.</summary>
        public void SetUp() => isSetup = isWhole = true;

        public void UpdateVersion(long version)
        {
            cashVersion = version;
            StampVersions();
        }

        public override void Setting(object stored)
        {
            base.Setting(stored);
            isLoaded = true;
        }

        /// <summary>Saves when the copy has fallen behind the server.</summary>
        public override IEnumerator SaveProc()
        {
            if (!isAutoSaveEnable)
                yield break;
            yield return CheckEquipNewItem();
            // A copy that lacks something must not count as the latest.
            if (!isWhole || item.unknownEquipItemIds.Count > 0)
                yield break;
            StampVersions();
            yield return base.SaveProc();
        }

        public IEnumerator ForceSaveProc() => base.SaveProc();

        /// <summary>No copy exists until everything has been fetched again.</summary>
        public override void Delete()
        {
            base.Delete();
            isLoaded = isWhole = false;
            cashVersion = -1;
            StampVersions();
        }

        /// <summary>Fetches the details of equipment that the player just got, and marks it as new.</summary>
        private IEnumerator CheckEquipNewItem()
        {
            if (item.unknownEquipItemIds.Count == 0 || World.Current.FindService<IPlayerDownloads>() is not { } server)
                yield break;
            var ids = item.unknownEquipItemIds.ToArray();
            // They are asked for again when the servers did not answer.
            item.newEquipoItemIds.AddRange(ids.Except(item.newEquipoItemIds).ToArray());
            foreach (var batch in ids.Chunk(MostEquipmentAtOnce))
            {
                // Each answer saves the copy, which fetches the rest.
                List<long> missing = [.. batch.Where(item.unknownEquipItemIds.Contains)];
                if (missing.Count > 0)
                    yield return server.GetUserEquipmentById(missing);
            }
        }

        private void StampVersions() => (version, romVersion, tmpCacheVersion) = (cashVersion, AppVersion.Text, masterCacheVersion);
    }

    /// <summary>Versions that the server demands.</summary>
    public sealed class VersionData
    {
        public int MasterDataRequireVersion { get; private set; }
        public int AssetBundleRequireVersion { get; private set; }
        public int RomRequireMajorVersion { get; private set; }
        public int RomRequireMinorVersion { get; private set; }

        /// <summary>The version of the bundles that this client uses, 0 when there are none yet. The owner of the bundles provides it.</summary>
        public Func<int> AssetBundleVersion { get; set; } = static () => 0;

        public void UpdateMasterDataRequireVersion(int version) => MasterDataRequireVersion = version;

        public void UpdateAssetBundleRequireVersion(int version) => AssetBundleRequireVersion = version;

        public void UpdateRomRequireVersion(int major, int minor) => (RomRequireMajorVersion, RomRequireMinorVersion) = (major, minor);

        public void Update(Api.GetVersionResponse response)
        {
            UpdateMasterDataRequireVersion(response.MasterCdnVersion);
            UpdateAssetBundleRequireVersion(response.AssetVersion);
            var (major, minor) = AppVersion.Read(response.AndroidRomVersion);
            UpdateRomRequireVersion(major, minor);
        }

        /// <summary>The client works with data that the server no longer accepts.</summary>
        public bool IsDataUpdateRequired =>
            Differs(MasterDataRequireVersion, MasterVersion) || Differs(AssetBundleRequireVersion, AssetBundleVersion());

        public static int MasterVersion =>
            DataBaseRoot.IsExist ? DataBaseRoot.Instance.MasterData.loader.localVersion[OriginalMasterVersion.Whole].version_ : 0;

        private static bool Differs(int required, int loaded) => required > 0 && loaded > 0 && loaded != required;
    }
}
