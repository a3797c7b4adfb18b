using Glyphset.Runtime;
using Vortan.Net;

namespace Vortan.Game.Stories;

/// <summary>Brings what the servers tell of stories up to date, for the screens that show it.</summary>
public static class StoriesExtensions
{
    extension(MenuSounds sounds)
    {
        /// <summary>The map of an event can have music of its own, which goes on while the player looks at a stage of it.</summary>
        public void PlayStoryMusic(StoryFunction.Number? number)
        {
            var stories = StoryFunction.Mine;
            if (number != null && stories.GetIsSelectionStory(number) && stories.GetMapMusic(number.partId, number.difficulty) is { } tune)
                sounds.PlayBgm(tune);
            else
                sounds.PlayBgm(MenuSounds.BgmState.Menu);
        }
    }

    extension(SceneRoot root)
    {
        /// <summary>Which episodes there are at present.</summary>
        /// <param name="isMaintenanceSkip">Goes on with what is known while stories are closed.</param>
        public IEnumerator DownloadStoryInfoList(
            StoryType selectStoryType,
            bool isForce = false,
            bool isMaintenanceSkip = false,
            Action? connectEvent = null
        )
        {
            if (selectStoryType == StoryType.Main)
                yield return root.AskStories(onFailure => Server.GetStoryTopInfo(isForce, onFailure), isMaintenanceSkip);
            if (!isForce && !Player.Story.isStoryInfoRequest(selectStoryType))
                yield break;
            yield return root.AskStories(
                onFailure =>
                    Server.GetStoryInfo(
                        (byte)selectStoryType,
                        page =>
                        {
                            // What is known stays until there is something newer. Others may read it meanwhile, or ask the same.
                            if (page.Page <= 1)
                                Player.Story.ClearStoryInfo(selectStoryType);
                            Player.Story.AddStoryInfo(selectStoryType, page.StoryInfoList);
                        },
                        onFailure
                    ),
                isMaintenanceSkip
            );
            connectEvent?.Invoke();
        }

        /// <summary>Stories may be closed for a while. That is no failure of the line: the player hears why, and is led home.</summary>
        /// <param name="errorEvent">Hears of every refusal.</param>
        internal IEnumerator AskStories(Func<Func<Response, bool>, object?> ask, bool isMaintenanceSkip, Action? errorEvent = null)
        {
            var closed = 0;
            yield return ask(answer =>
            {
                errorEvent?.Invoke();
                if (!ErrorCodes.ERROR_MAINTENANCE_STORY_LIST.Contains(answer.ResultStatus))
                    return true;
                closed = answer.ResultStatus;
                return false;
            });
            if (closed != 0 && !isMaintenanceSkip)
                root.OpenSceneMaintenanceError(closed);
        }
    }
}
