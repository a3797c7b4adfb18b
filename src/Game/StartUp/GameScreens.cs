using Vortan.Assets.Holders;
using Vortan.Game.Missions;
using Vortan.Game.Party;
using Vortan.Game.Scenario;
using Vortan.Game.Tutorial;
using Vortan.Game.Versus;
using Vortan.Peer.Link;

namespace Vortan.Game.StartUp;

/// <summary>What the running game does while screens change.</summary>
public sealed class GameScreens : ScreenHost
{
    private static GeneralRoot General => GeneralRoot.Instance;

    public override bool IsBack =>
        SceneRoot.Instance is { isOpenSceneNow: false } root
        && (root.isCloseSceneNow || root.IsReturning || root.nextSceneTag is "Home" or "Title");

    /// <summary>A menu opens only on the day of the login, and in a program that the servers still accept.</summary>
    public override IEnumerator BeforeShow(SceneBase scene)
    {
        if (!SceneRoot.IsMenu(scene))
            yield break;
        var root = SceneRoot.Instance;
        if (Player.Login.IsCheckDue)
        {
            yield return root.Ask<CommonErrorDialog>(static dialog => dialog.SetupNotice(Texts.Com.NewDay));
            yield return root.ForceTitleBack();
        }
        yield return root.World.Service<ServerDialogs>().StopOldVersion();
    }

    public override void Cancel()
    {
        var world = World.Current;
        // Or it would wait for ever for what the next line stops.
        AssetHolderRoot.Instance.StoryDemoLoader.StopLoadRoutine();
        AssetHolderRoot.Instance.StopLoadRoutine();
        General.Sounds.ResumeBgm();
        General.Sounds.SysSoundPlayer.StopSoundAll();
        if (world.FindService<MissionNotice>() is { } missions && missions.Exists())
            missions.ForceStop();
        if (world.FindService<PvpMessageNotice>() is { } praise && praise.Exists())
            praise.ForceStop();
    }

    public override IEnumerator Save()
    {
        if (UserDataRoot.IsExist)
            yield return Saved.Save();
    }

    public override IEnumerator UnloadAssets() => AssetHolderRoot.Instance.loader.UnloadAsset();

    public override IEnumerator ResetForTitle(string nextSceneTag, bool isCacheClear)
    {
        General.UIHeader.Out();
        General.UIFooter.Hide();
        General.promotingPurchases.Dispose();
        General.Sounds.ResumeReset();
        // What is still under way belongs to the player who leaves.
        PeerNetworkManager.Instance.CancelMatching();
        Server.AbortAll();
        AssetHolderRoot.Instance.StoryDemoLoader.ReleaseStoryDemoAll();
        AssetHolderRoot.Instance.DisposeAllHolder();
        if (nextSceneTag != "Title")
            yield break;
        Server.Disconnect();
        GameServices.ResetPlayer();
    }

    public override IEnumerator AfterEnd(SceneBase scene)
    {
        if (!scene.isDialog && UserDataRoot.IsExist)
            yield return PartySave.KeepChoice();
    }

    public override void FadeinStart(SceneBase scene)
    {
        if (scene.sceneType == SceneType.Menu)
            General.Sounds.Play(scene.sceneTag == "GachaTop" ? SystemCue.sys_window_in_gasha : SystemCue.sys_window_in_cmn);
    }

    /// <summary>Battles bring their own music.</summary>
    public override void ChangeBgmState(SceneBase scene) =>
        General.Sounds.PlayBgm(scene.sceneType == SceneType.Battle ? MenuSounds.BgmState.None : (MenuSounds.BgmState)scene.bgmState);

    /// <summary>Menus and battles may run at different frame rates. The guide comes where something is to be learnt.</summary>
    public override void DoneStart(SceneBase scene)
    {
        if (UserDataRoot.IsExist)
            General.SetPowerSaving(Saved.common.screen.powerSaving_);
        scene.Run(TutorialImagePopupOpener.TellOnce(scene));
        Lessons.Attend(scene);
    }

    public override void SetMenuParts(SceneBase scene, MenuParts parts, bool isAdditube)
    {
        // A page that lies over a dialog has its header there as well.
        var high = parts.Header && scene.defalutCanvas is { Owner.Layer: GeneralRoot.AdditiveLayer } page ? page : null;
        var bars = General.UIHeader.Owner.GetInParents<Canvas>()!;
        bars.Owner.SetLayer(high == null ? GeneralRoot.FrontLayer : GeneralRoot.AdditiveLayer);
        bars.SortingOrder = high == null ? 0 : high.SortingOrder + 1;
        // What lies over a screen keeps that screen's header.
        var root = SceneRoot.Instance;
        if (parts.Header)
            General.UIHeader.In(
                root.Screens.Marks((root.activeScene ?? scene).sceneTag)?.Header ?? Header.Type.Full,
                isHome: scene.sceneType == SceneType.Home
            );
        else
            General.UIHeader.Out();
        General.UITapEffect.display = parts.TapEffect;
        if (parts.Footer && parts.FooterActive != false)
            General.UIFooter.FooterActive(root.Screens.Tag(scene.sceneTag));
        else
            General.UIFooter.Hide();
    }
}
