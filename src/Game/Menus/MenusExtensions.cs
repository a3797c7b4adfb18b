using System.Globalization;
using Vortan.Game.Home;

namespace Vortan.Game.Menus;

/// <summary>The ways to the news.</summary>
public static class MenusExtensions
{
    extension(SceneRoot root)
    {
        /// <summary>Opens the news and follows a link to another screen, if the player chose one.</summary>
        /// <param name="onFinish">Called with true if the player followed a link and left the screen.</param>
        public IEnumerator OpenInfomationList(bool isMission = false, Action<bool>? onFinish = null, bool isChangeSceneEnable = true)
        {
            var path = "";
            yield return root.Ask<InformationList>(list => list.Setting(isMission, chosen => path = chosen));
            var hasLeft = false;
            if (isChangeSceneEnable && path != "")
                yield return root.EventActionProc(SceneRoot.ActionType.ChangeScene, path, () => hasLeft = true);
            // The last notice closes after the list, so that the list isn't seen between it and the next page.
            while (root.piledScene is InformationDetail notice)
            {
                root.CloseScene(closeTargetScene: notice);
                yield return null;
            }
            onFinish?.Invoke(hasLeft);
        }

        /// <summary>Opens one notice, and those to which it leads.</summary>
        public IEnumerator OpenInformationDetail(int infoId, Action<bool>? onFinish = null)
        {
            var (next, isClose, path) = (infoId, false, "");
            do
            {
                // The page may close without an answer.
                (isClose, path) = (false, "");
                yield return root.Ask<InformationDetail>(page => page.Setting(next, (close, to) => (isClose, path) = (close, to)));
            } while (!isClose && int.TryParse(path, NumberStyles.Integer, CultureInfo.InvariantCulture, out next));
            var hasLeft = false;
            if (isClose && path != "")
                yield return root.EventActionProc(SceneRoot.ActionType.ChangeScene, path, () => hasLeft = true);
            onFinish?.Invoke(hasLeft);
        }
    }
}
