using System.Collections;
using Vortan.Data.Player;
using Vortan.Net;

namespace Vortan.Game.Shell;

// What the server tells about stories, for every screen that lists them.
public sealed partial class SceneRoot
{
    /// <summary>Which episodes there are at present. Ends at once while the last answer is fresh.</summary>
    public IEnumerator DownloadStoryInfoList(byte selectStoryType)
    {
        var stories = UserDataRoot.Instance.UserData.Story;
        if (!stories.isStoryInfoRequest(selectStoryType)) yield break;
        stories.ClearStoryInfo(selectStoryType);
        yield return ClientRequest.Instance.GetStoryInfo(selectStoryType, page => stories.AddStoryInfo(selectStoryType, page.StoryInfoList));
    }
}
