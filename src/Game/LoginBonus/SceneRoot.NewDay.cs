using Vortan.Game.LoginBonus;

namespace Vortan.Game.Shell;

/// <summary>What lies between the title and home on the first visit of a day.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Leads to the next thing that is due: the morning post, news of events, or home.</summary>
    public SceneRequest ChangeNewDayScene(bool isCheckLoginBonus) =>
        isCheckLoginBonus && UserDataRoot.Instance.UserData.Login.IsNewDay
            ? ChangeInstantScene("LoginBonusFlow", () => ((LoginBonusFlow)activeScene!).Setting(isAllreadyCheck: true, isResetting: false))
            : ChangeToHomeOrNews();

    /// <summary>The player is between two things: he loses nothing if he has to begin again at the title.</summary>
    public bool CanLeaveForTitle =>
        !isChange && piledScene == null && !isOpenSceneNow && activeScene is { isSceneEnable: true } scene && IsMenu(scene);

    private static bool IsMenu(SceneBase scene) =>
        scene is { sceneType: SceneType.Menu or SceneType.Home or SceneType.MenuOnly, isCheckReturnTitle: true }
        && UserDataRoot.IsExist
        && UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial;
}
