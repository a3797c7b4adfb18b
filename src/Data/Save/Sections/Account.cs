using System.Text.Json;
using Vortan.Core;
using Vortan.Data.Device;
using Vortan.Engine;

namespace Vortan.Data.Save;

public sealed partial class LocalSaveData
{
    /// <summary>The account on this device. It is loaded and saved on its own. The login key never gets into its file.</summary>
    public sealed class UserData : LocalSaveBase
    {
        private string guid_ = "",
            key_ = "",
            region_ = "",
            loginLanguage_ = "";
        private long uid_;
        private string playerId_ = "",
            friendCode_ = "";

        public string guid
        {
            get => guid_;
            set => guid_ = value;
        }
        public string key
        {
            get => key_;
            set => key_ = value;
        }
        public string region
        {
            get => region_;
            set => region_ = value;
        }
        public string loginLanguage
        {
            get => loginLanguage_;
            set => loginLanguage_ = value;
        }
        public long uid
        {
            get => uid_;
            set => uid_ = value;
        }
        public string friendCode
        {
            get => friendCode_;
            set => friendCode_ = value;
        }

        /// <summary>An account exists on this device.</summary>
        public bool isCreateUser => uid_ != 0;

        public void UpdateGuidAndKey(string guid, string key) => (guid_, key_) = (guid, key);

        public void UpdateRegion(string region) => region_ = region;

        public void UpdateLoginLanguage(string loginLanguage) => loginLanguage_ = loginLanguage;

        public void UpdateUid(long uid) => uid_ = uid;

        public void UpdateUserCode(string playerId, string friendCode) => (playerId_, friendCode_) = (playerId, friendCode);

        /// <summary>The player id as players see it: ids are unique only within a region.</summary>
        public string GetAddedRegionCodePlayerId() =>
            playerId_ == ""
                ? ""
                : region_ switch
                {
                    "US" => "0",
                    "EU" => "2",
                    _ => "1",
                } + playerId_;

        public override Task<bool> Write() => isDirty && !Keep() ? Task.FromResult(false) : base.Write();

        public override void Delete()
        {
            base.Delete();
            foreach (var name in KeptNames)
                Credentials.Delete(name);
        }

        protected override string ToText()
        {
            var key = key_;
            key_ = "";
            try
            {
                return base.ToText();
            }
            finally
            {
                key_ = key;
            }
        }

        protected internal override void Take(object? stored)
        {
            var kept = Kept().ToArray();
            if (stored is UserData { key_: "" } named && named.guid_ != "" && !kept.Any(account => account.guid_ == named.guid_))
            {
                LocalSave.Current.SetAside(this, new InvalidDataException("The key of this account is not on this device."));
                stored = null;
            }
            // Losing this file would lose the account: use the copy next to the key.
            base.Take(stored ?? kept.FirstOrDefault());
            if (key_ == "")
                key_ = kept.FirstOrDefault(account => account.guid_ == guid_)?.key_ ?? "";
            else
            {
                // The file is missing, or holds a readable key: replace it at once.
                SetDirty();
                Write();
            }
        }

        private static CredentialStore Credentials => World.Current.Service<CredentialStore>();

        /// <summary>Two, because one may be damaged.</summary>
        private string[] KeptNames => [LogicalName, LogicalName + " copy"];

        /// <summary>
        /// The account is stored with its key before its file names it, next to the previous account: a kill in between leaves the
        /// old file with the old key.
        /// </summary>
        private bool Keep()
        {
            try
            {
                var before = Kept().Where(account => account.guid_ != guid_).Take(1);
                var text = string.Join('\n', before.Prepend(this).Select(static account => StoredFields.ToJson(account)));
                foreach (var name in KeptNames)
                    Credentials.Set(name, text);
                return true;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error($"save failed:{LogicalName}", error);
                return false;
            }
        }

        private IEnumerable<UserData> Kept() =>
            KeptNames
                .SelectMany(static name => (Credentials.Get(name) ?? "").Split('\n', StringSplitOptions.RemoveEmptyEntries))
                .Select(Read)
                .OfType<UserData>();

        private static UserData? Read(string line)
        {
            // Lines once held the name and the key alone.
            if (line.Split('\t') is [var guid, var key])
                return new UserData { guid_ = guid, key_ = key };
            try
            {
                return StoredFields.FromJson<UserData>(line);
            }
            catch (JsonException)
            {
                // Without the reason, which may quote the key.
                Log.Error("A kept account cannot be read.");
                return null;
            }
        }
    }

    /// <summary>Versions of the documents that the player accepted last.</summary>
    public sealed class VersionCash : LocalSaveBase
    {
        public enum Type
        {
            Term,
            Private,
        }

        private int termsofservice_,
            privatepolicy_;

        public int termsofservice => termsofservice_;
        public int privatepolicy => privatepolicy_;

        public void UpdateVersion(int version, Type type)
        {
            if (type == Type.Term)
                termsofservice_ = version;
            if (type == Type.Private)
                privatepolicy_ = version;
            SetDirty();
        }
    }

    /// <summary>Sign-in services that are linked to the account.</summary>
    public sealed class SNSCach : LocalSaveBase
    {
        [Flags]
        public enum TYPE : byte
        {
            GoogleSignIn = 1,
            GameCenter = 2,
            Facebook = 4,
            Twitter = 8,

            /// <summary>The link was made while the account was taken over.</summary>
            Recapture = 16,
            SignInWithApple = 32,
            HLID = 64,
        }

        private byte sns_flg_;

        public byte sms_flg => sns_flg_;

        public bool IsFlg(TYPE type) => (sns_flg_ & (byte)type) != 0;

        public void AddFlg(TYPE type, bool isRecapture) =>
            Set(ref sns_flg_, (byte)(sns_flg_ | (byte)type | (isRecapture ? (byte)TYPE.Recapture : 0)));

        public void RemoveFlg(TYPE type) => Set(ref sns_flg_, (byte)(sns_flg_ & ~(byte)type));
    }

    /// <summary>When and how the player was asked for a review. The server keeps a copy under the same names.</summary>
    public sealed class ReviewCash : LocalSaveBase
    {
        private int choice_,
            count_;
        private long date_;
        private int major_ver_;

        public int Choice => choice_;
        public int Count => count_;
        public long Date => date_;
        public int MajorVer => major_ver_;

        public void UpdateCount() => Set(ref count_, count_ + 1);

        public void UpdateVer() => Set(ref major_ver_, Here.Player.Version.RomRequireMajorVersion);

        public void UpdateDate() => Set(ref date_, TimeFunction.NowUnixTime);

        public void UpdateChoice(int choice) => Set(ref choice_, choice);

        public void Restore(int choice, int count, long date, int version)
        {
            (choice_, count_, date_, major_ver_) = (choice, count, date, version);
            SetDirty();
        }
    }

    public sealed class OtherCash : LocalSaveBase
    {
        private bool isCameraPermissionNoticed;

        public bool IsCameraPermissionNoticed => isCameraPermissionNoticed;

        public void SetCameraPermissionNoticed(bool isNoticed) => Set(ref isCameraPermissionNoticed, isNoticed);
    }
}
