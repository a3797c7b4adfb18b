using Vortan.Game.LoginBonus;

namespace Vortan.Game.Shell;

/// <summary>What lies between the title and home on the first visit of a day, and what happens when the day changes during play.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Leads to the next thing that is due: the morning post, news of events, or home.</summary>
    public SceneRequest ChangeNewDayScene(bool isCheckLoginBonus) =>
        isCheckLoginBonus && UserDataRoot.Instance.UserData.Login.IsNewDay
            ? ChangeInstantScene("LoginBonusFlow", () => ((LoginBonusFlow)activeScene!).Setting(isAllreadyCheck: true, isResetting: false))
            : ChangeToHomeOrNews();

    /// <summary>
    /// The game's day may change while somebody plays. The next menu tells so and leads to the title, behind which the morning post waits.
    /// </summary>
    public void CheckLogin(SceneBase scene)
    {
        if (
            !UserDataRoot.IsExist
            || scene.sceneType is not (SceneType.Menu or SceneType.Home or SceneType.MenuOnly) && !scene.isForceCommonCheck
            || !scene.isCheckReturnTitle
        )
            return;
        var data = UserDataRoot.Instance.UserData;
        if (data.Login.IsCheckDue && data.Tutorial.isEndFirstTutorial)
            scene.Run(Steps());

        IEnumerator Steps()
        {
            while (!scene.isSceneEnable)
                yield return null;
            yield return this.Notice(Words.Of(World, Texts.Com.DayChanged));
            ForceTitleBack();
        }
    }
}
