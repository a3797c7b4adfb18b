using Vortan.Api;
using Vortan.Net;

namespace Vortan.Game.Tutorial;

/// <summary>What the player has been shown is kept by the server, so that it holds on every device.</summary>
public static class TutorialExtensions
{
    private sealed class LastWrite
    {
        public ICommand? Command;
    }

    /// <summary>A flag counts as soon as the server has it: what got lost is told again.</summary>
    /// <param name="value">All flags of this kind in one text, so it is made after the write before has ended.</param>
    private static IEnumerator Store(SceneRoot root, string key, Func<string> value, Action onStored)
    {
        // Also when the player leaves the screen meanwhile.
        yield return root.Run(Steps());

        IEnumerator Steps()
        {
            var last = root.State<LastWrite>();
            while (last.Command is { isDone: false })
                yield return null;
            yield return last.Command = Server.Request(new SetValueRequest(0, key, value()), _ => onStored(), isSilent: true);
        }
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
                root,
                UserData.TutorialData.TUTORIAL_END_KEY,
                () => Player.Tutorial.GetUpdateStepId((int)step),
                () => Player.Tutorial.UpdateStepId((int)step)
            );

        /// <summary>Marks a game mode as introduced, which opens it for the player.</summary>
        public IEnumerator UpdateGameModeUnlockProc(int gameModeId)
        {
            if (!Player.Tutorial.isCompleteIntroduction(gameModeId))
                yield return Store(
                    root,
                    UserData.TutorialData.GAMEMODE_INTRODUCTION_END_KEY,
                    () => Player.Tutorial.GetUpdateCompleteIntroductionValue(gameModeId),
                    () => Player.Tutorial.UpdateCompleteIntroduction(gameModeId)
                );
        }
    }
}
