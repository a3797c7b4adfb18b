using System.Globalization;
using Vortan.Api;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Data;
using Vortan.Data.Files;
using Vortan.Data.Save;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Vortan.Net;

namespace Vortan.Game.StartUp;

/// <summary>
/// Brings the client up to date before the title: is the world open, which data is wanted, who plays here. Every return to
/// the title comes through it again.
/// </summary>
public sealed class LocalizeLoad : SceneBase, IStartUp
{
    private const float CACHING_CLEAR_WAIT = .5f;
    private const int ClearingWords = 1203,
        SETTING_INDEX = 18,
        SHOP_INDEX = 15,
        CHARACTER_INDEX = 2;

    private string next = "Attention";
    private Action? nextSceneEvent;
    private bool isCacheClear;

    public required Text cacheClearText { get; init; }

    private static UserDataRoot User => UserDataRoot.Instance;
    private static MasterDataLoader Master => DataBaseRoot.Instance.MasterData.loader;

    [Screen("LocalizeLoad", "Initialize", "InitialLoad")]
    private static SceneObject View(UiKit ui)
    {
        var clearing = ui.Label(Kind.TIT, ClearingWords, Style.OnPicture, width: 900, align: Align.Center);
        clearing.Owner.Active = false;
        return ui.Screen(
            _ => new LocalizeLoad
            {
                sceneType = SceneType.Loading,
                bgmState = (int)MenuSounds.BgmState.Menu,
                cacheClearText = clearing,
            },
            StartPictures.Loading(ui),
            UiKit.At(clearing, .5f, 0, 0, 160)
        );
    }

    public void Setting(string nextSceneTag, bool isCacheClear, Action? nextSceneEvent = null) =>
        (next, this.isCacheClear, this.nextSceneEvent) = (nextSceneTag, isCacheClear, nextSceneEvent);

    public override void DoneStart()
    {
        base.DoneStart();
        Run(Loading());
    }

    private IEnumerator Loading()
    {
        var asksLanguage = false;
        using (General.UILoading.Hold())
        using (General.UILoading.Silence())
        {
            yield return LocalSave();
            asksLanguage = IsLanguageOpen && nextSceneEvent == null;
            General.SetupOption();
            yield return Master.LoadMaintenanceJsonProc();
            if (User.UserData.Maintenance.AndJp)
            {
                Root.ChangeInstantScene("MaintenanceInformation");
                yield break;
            }
            yield return RequiredVersions();
            yield return VersionNotice.Show(Root);
            yield return Account();
            yield return VersionNotice.Show(Root);
            if (isCacheClear)
                yield return ClearCache();

            yield return AssetHolderRoot.Instance.loader.InitializeAssetBundleManager(
                ClientRequest.Instance.Config.AssetBundleURL(User.UserData.Version.AssetBundleRequireVersion),
                User.localSaveData.common
            );
            User.UserData.Version.AssetBundleVersion = static () => AssetBundleManagerVortan.Instance.contentsVersion;
            yield return Words.Load(World);
            // The frame of all screens was built before the language was known.
            General.RefreshWords();
            yield return MenuSounds.Load();

            DataBaseRoot.Instance.MasterData.Initialize();
            Master.Initialize();
            yield return Master.LoadVersion(static () => { });
            yield return Master.LoadMasterData(DataBaseRoot.Original.saveTargetList[SETTING_INDEX]);
            yield return Master.LoadMasterData(DataBaseRoot.Original.saveTargetList[SHOP_INDEX]);
            yield return Master.LoadMasterData(DataBaseRoot.Original.saveTargetList[CHARACTER_INDEX]);
            // After the language everything is loaded once more.
            if (!asksLanguage)
                TitleChoice.GetTitleCharacterId(DataBaseRoot.Original.title_setting.data, User.localSaveData.titleCharacter, World.Random);
        }
        if (asksLanguage)
            Root.ChangeInstantScene("LanguageSelectFlow");
        else
            Root.ChangeScene(next, nextSceneEvent);
    }

    /// <summary>The language of this device hasn't been chosen yet.</summary>
    private static bool IsLanguageOpen => User.localSaveData.userData is { isCreateUser: false, loginLanguage: "" };

    private IEnumerator LocalSave()
    {
        yield return User.localSaveData.userData.LoadProc();
        yield return User.localSaveData.Load();
        // Only developers start on another screen; they read English.
        if (IsLanguageOpen)
            User.localSaveData.common.UpdateViewLanguage(nextSceneEvent == null ? LanguageKind.Japanese : LanguageKind.English);
        Words.UseBuiltIn(World, User.localSaveData.common.other.viewLanguage_);
    }

    /// <summary>Asks the data server until it answers; the player may give up in between.</summary>
    private IEnumerator RequiredVersions()
    {
        var config = ClientRequest.Instance.Config;
        while (true)
        {
            var download = World.Service<IDownloads>().Get(config.DataServer + "index");
            yield return download;
            if (download.Error == null && Net.RequiredVersions.FromIndex(download.Text) is { } versions)
            {
                versions.WriteTo(User.UserData.Version);
                yield break;
            }
            var isRetry = true;
            yield return World.Service<ServerDialogs>().AskRetry(choice => isRetry = choice, download.Status);
            if (!isRetry)
                yield return Root.ForceTitleBack();
        }
    }

    private IEnumerator ClearCache()
    {
        var saved = User.localSaveData;
        cacheClearText.Owner.Active = true;
        yield return Wait.RealSeconds(CACHING_CLEAR_WAIT);
        Master.Delete();
        AssetHolderRoot.Instance.loader.AssetBundleCacingClear();
        saved.message.Delete();
        User.UserData.DeleteLocalSave();
        yield return Wait.RealSeconds(CACHING_CLEAR_WAIT);
        saved.assetVer.UpdateAseetVer();
        yield return saved.assetVer.SaveProc();
        cacheClearText.Owner.Active = false;
    }

    private IEnumerator Account()
    {
        var (account, common, server) = (User.localSaveData.userData, User.localSaveData.common, ClientRequest.Instance);
        if (!account.isCreateUser)
        {
            common.UpdateDrawQuality(ScreenQuarity.High);
            common.UpdatePowerSaving(PowerSaving.Low);
            yield return common.SaveProc();
            yield break;
        }
        yield return server.GetVersion();
        if (account.friendCode != "")
            yield break;
        yield return server.GetUserCode();
        yield return account.SaveProc();
    }
}
