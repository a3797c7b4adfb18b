using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Shell;

/// <summary>What the player has been shown is kept by the server, so that it holds on every device.</summary>
public sealed partial class SceneRoot
{
    private static UserData.TutorialData Tutorial => UserDataRoot.Instance.UserData.Tutorial;

    /// <summary>Stores how far the first tutorial has come. It never goes back.</summary>
    public IEnumerator UpdateTutorialGroupProc(int groupId)
    {
        if (Tutorial.GroupId >= groupId)
        {
            CrashReportHelper.AddExtraData(CrashReportHelper.Tag.FirstTutorial, "1");
            yield break;
        }
        Tutorial.UpdateGroupId(groupId);
        yield return Store(UserData.TutorialData.TUTORIAL_FIRST_KEY, $"{groupId}");
    }

    /// <summary>Marks the tutorial of one feature as seen.</summary>
    public IEnumerator UpdateTutorialStepProc(UserData.TutorialData.TUTORIAL_STEP_TYPE step) =>
        Store(UserData.TutorialData.TUTORIAL_END_KEY, Tutorial.GetUpdateStepId((int)step), () => Tutorial.UpdateStepId((int)step));

    /// <summary>Marks a game mode as introduced, which opens it for the player.</summary>
    public IEnumerator UpdateGameModeUnlockProc(int gameModeId)
    {
        if (!Tutorial.isCompleteIntroduction(gameModeId))
            yield return Store(
                UserData.TutorialData.GAMEMODE_INTRODUCTION_END_KEY,
                Tutorial.GetUpdateCompleteIntroductionValue(gameModeId),
                () => Tutorial.UpdateCompleteIntroduction(gameModeId)
            );
    }

    private static IEnumerator Store(string key, string value, Action? onStored = null)
    {
        yield return ClientRequest.Instance.SetValue(new SetValueRequest(0, key, value), _ => onStored?.Invoke());
    }
}
