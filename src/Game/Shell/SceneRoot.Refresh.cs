using Glyphset.Runtime;
using Vortan.Net;

namespace Vortan.Game.Shell;

/// <summary>
/// Brings single parts of the player's data up to date for the screens that show them. What is fresh is not asked for again,
/// unless the caller forces it; a connect event tells that something was asked, after its end.
/// </summary>
public sealed partial class SceneRoot
{
    /// <summary>An empty list of friends is an answer, too.</summary>
    private bool isSceneFriendRequest;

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
            yield return Server.GetStoryTopInfo(isForce);
        if (!isForce && !Player.Story.isStoryInfoRequest(selectStoryType))
            yield break;
        yield return AskStories(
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

    /// <summary>Where fighters can train, and until when those train who are there.</summary>
    public IEnumerator DownloadTrainingSpot(byte selectType = 0)
    {
        yield return Server.GetTrainingSpot(selectType);
        PlayerEvents.Current.Raise(new FooterStale());
    }

    public IEnumerator GetFrindList(Action? onFinish = null, bool isForce = false)
    {
        if (isForce || Player.friend.friendList.Count == 0 && !isSceneFriendRequest)
        {
            yield return Server.GetFriendList(_ => isSceneFriendRequest = true);
        }
        onFinish?.Invoke();
    }

    /// <summary>Before a request of friendship: tells the player when there is nothing left to ask.</summary>
    /// <param name="isFriendFinish">Hears whether they are friends already.</param>
    public IEnumerator GetFrindInfo(long friendId, Action<bool>? isFriendFinish = null)
    {
        yield return GetFrindList();
        var isFriend = Player.friend.IsFrined(friendId);
        if (isFriend)
            yield return this.Notice(Words.Of(World, Texts.Frl.FriendsAlready));
        isFriendFinish?.Invoke(isFriend);
    }

    /// <summary>Stories may be closed for a while. That is no failure of the line: the player hears why, and is led home.</summary>
    /// <param name="errorEvent">Hears of every refusal.</param>
    internal IEnumerator AskStories(Func<Func<Response, bool>, object> ask, bool isMaintenanceSkip, Action? errorEvent = null)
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
            OpenSceneMaintenanceError(closed);
    }
}
