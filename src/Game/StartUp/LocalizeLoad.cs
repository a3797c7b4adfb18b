/*
 * Runs the start-up in one routine, Loading, from the local save to the next scene. It leaves for
 * MaintenanceInformation when the game is closed, asks for the required versions, sees to the
 * account and only then sets up bundles, words, sounds and tables. A device without account or
 * language goes on to LanguageSelectFlow, which opens this scene again; otherwise the scene given
 * to Setting follows. Setting must come before DoneStart, which starts the routine.
 */
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Data.Files;
using Vortan.Data.Save;

namespace Vortan.Game.StartUp;

/// <summary>
/// Brings the client up to date before the title: is the world open, which data is wanted, who plays here. Every return to
/// the title comes through it again.
/// </summary>
public sealed class LocalizeLoad : SceneBase, IStartUp
{
    private const float CACHING_CLEAR_WAIT = .5f;
    /// <summary>
    /// Positions in Master.saveTargetList, so they must change with its order. Loading fetches
    /// these three tables before it goes on to the next scene.
    /// </summary>
    private const int SETTING_INDEX = 18,
        SHOP_INDEX = 15,
        CHARACTER_INDEX = 2;

    private string next = "Attention";
    /// <summary>
    /// Besides going along to the next scene, an event here turns off the language question and
    /// gives a device without a language English instead of Japanese.
    /// </summary>
    private Action? nextSceneEvent;
    private bool isCacheClear;

    public required Text cacheClearText { get; init; }

    private ServerDialogs dialogs => World.Service<ServerDialogs>();
    private static MasterDataLoader TableLoader => DataBaseRoot.Instance.MasterData.loader;

    [Screen("LocalizeLoad", "Initialize", "InitialLoad")]
    private static SceneObject View(UiKit ui)
    {
        var clearing = ui.Label(Texts.Tit.ClearingWords, Style.OnPicture, width: 900, align: Align.Center);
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
        // Leaving the block lets go of both, also by the yield break for maintenance. The change
        // to the next scene stands after it.
        using (General.UILoading.Hold())
        using (General.UILoading.Silence())
        {
            yield return LocalSave();
            asksLanguage = IsLanguageOpen && nextSceneEvent == null;
            General.SetupOption();
            yield return TableLoader.LoadMaintenanceJsonProc();
            if (Player.Maintenance.AndJp)
            {
                Root.Open<MaintenanceInformation>();
                yield break;
            }
            yield return RequiredVersions();
            yield return dialogs.StopOldVersion();
            // Account may ask the server for its version, so the old-version check is made again
            // after it.
            yield return Account();
            yield return dialogs.StopOldVersion();
            // This comes before the bundle manager and the tables are set up, so that nothing
            // loaded below is deleted again.
            if (isCacheClear)
                yield return ClearCache();

            yield return AssetHolderRoot.Instance.loader.InitializeAssetBundleManager(
                Server.Config.AssetBundleURL(Player.Version.AssetBundleRequireVersion),
                Saved.common
            );
            // A function and not a value: each reader gets the manager's version of that moment.
            Player.Version.AssetBundleVersion = static () => AssetBundleManagerVortan.Instance.contentsVersion;
            yield return Words.Load(World);
            // The frame of all screens was built before the language was known.
            General.RefreshWords();
            yield return MenuSounds.Load();

            DataBaseRoot.Instance.MasterData.Initialize();
            TableLoader.Initialize();
            yield return TableLoader.LoadVersion(static () => { });
            yield return TableLoader.LoadMasterData(Master.saveTargetList[SETTING_INDEX]);
            yield return TableLoader.LoadMasterData(Master.saveTargetList[SHOP_INDEX]);
            yield return TableLoader.LoadMasterData(Master.saveTargetList[CHARACTER_INDEX]);
            // After the language everything is loaded once more.
            if (!asksLanguage)
                TitleChoice.GetTitleCharacterId(Master.title_setting.data, Saved.titleCharacter, World.Random);
        }
        if (asksLanguage)
            Root.Open<LanguageSelectFlow>();
        else
            Root.ChangeScene(next, nextSceneEvent);
    }

    /// <summary>The language of this device hasn't been chosen yet.</summary>
    private static bool IsLanguageOpen => Saved.userData is { isCreateUser: false, loginLanguage: "" };

    private IEnumerator LocalSave()
    {
        yield return Saved.userData.LoadProc();
        yield return Saved.Load();
        // Only developers start on another screen; they read English.
        if (IsLanguageOpen)
        {
            // Only a start value: the question stays open, since IsLanguageOpen looks at the login
            // language and not at this one.
            Saved.common.UpdateViewLanguage(nextSceneEvent == null ? LanguageKind.Japanese : LanguageKind.English);
            Words.UseBuiltIn(World);
        }
        else
            Words.UseBuiltIn(World, Saved.common.other.viewLanguage_);
    }

    /// <summary>Asks the data server until it answers.</summary>
    private IEnumerator RequiredVersions()
    {
        var config = Server.Config;
        while (true)
        {
            var download = World.Service<IDownloads>().Get(config.DataServer + "index");
            yield return download;
            // A failed download and an index that yields no versions end alike: the dialog tells
            // of it, and the loop asks again, without a limit on the tries.
            if (download.Error == null && Net.RequiredVersions.FromIndex(download.Text) is { } versions)
            {
                versions.WriteTo(Player.Version);
                yield break;
            }
            yield return dialogs.TellNoVersions(download.Status);
        }
    }

    private IEnumerator ClearCache()
    {
        cacheClearText.Owner.Active = true;
        // The deletions run without a pause, so the text gets half a second before them and
        // another after, at least one second in all.
        yield return Wait.Seconds(CACHING_CLEAR_WAIT);
        TableLoader.Delete();
        AssetHolderRoot.Instance.loader.AssetBundleCacingClear();
        Saved.message.Delete();
        Player.DeleteLocalSave();
        yield return Wait.Seconds(CACHING_CLEAR_WAIT);
        Saved.assetVer.UpdateAseetVer();
        yield return Saved.assetVer.SaveProc();
        cacheClearText.Owner.Active = false;
    }

    private IEnumerator Account()
    {
        var (account, common, server) = (Saved.userData, Saved.common, Server);
        // Without an account the picture options are reset at every start, saved, and set up again
        // because Loading has already applied the old ones.
        if (!account.isCreateUser)
        {
            common.UpdateDrawQuality(ScreenQuarity.High);
            common.UpdatePowerSaving(PowerSaving.Low);
            yield return common.SaveProc();
            General.SetupOption();
            yield break;
        }
        yield return server.GetVersion();
        // A known friend code spares the second request.
        if (account.friendCode != "")
            yield break;
        yield return server.GetUserCode();
        yield return account.SaveProc();
    }
}
