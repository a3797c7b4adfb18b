using Vortan.Api;

namespace Vortan.Game.Tutorial;

/// <summary>What the player has been shown is kept by the server, so that it holds on every device.</summary>
public static class TutorialExtensions
{
    /// <summary>A flag counts as soon as the server has it: what got lost is told again.</summary>
    private static IEnumerator Store(string key, string value, Action onStored)
    {
        yield return Server.Request(new SetValueRequest(0, key, value), _ => onStored(), isSilent: true);
    }

    extension(SceneRoot root)
    {
        /// <summary>Stores how far the first tutorial has come. It never goes back.</summary>
        public IEnumerator UpdateTutorialGroupProc(int groupId)
        {
            if (Player.Tutorial.GroupId >= groupId)
            {
                CrashReportHelper.AddExtraData(CrashReportHelper.Tag.FirstTutorial, "1");
                yield break;
            }
            Player.Tutorial.UpdateGroupId(groupId);
            yield return Server.SetValue(new SetValueRequest(0, UserData.TutorialData.TUTORIAL_FIRST_KEY, $"{groupId}"), static _ => { });
        }

        /// <summary>Marks the tutorial of one feature as seen.</summary>
        public IEnumerator UpdateTutorialStepProc(UserData.TutorialData.TUTORIAL_STEP_TYPE step) =>
            Store(
                UserData.TutorialData.TUTORIAL_END_KEY,
                Player.Tutorial.GetUpdateStepId((int)step),
                () => Player.Tutorial.UpdateStepId((int)step)
            );

        /// <summary>Marks a game mode as introduced, which opens it for the player.</summary>
        public IEnumerator UpdateGameModeUnlockProc(int gameModeId)
        {
            if (!Player.Tutorial.isCompleteIntroduction(gameModeId))
                yield return Store(
                    UserData.TutorialData.GAMEMODE_INTRODUCTION_END_KEY,
                    Player.Tutorial.GetUpdateCompleteIntroductionValue(gameModeId),
                    () => Player.Tutorial.UpdateCompleteIntroduction(gameModeId)
                );
        }
    }
}
