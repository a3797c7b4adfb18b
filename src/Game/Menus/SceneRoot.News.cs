using System.Globalization;
using Vortan.Game.Menus;

namespace Vortan.Game.Shell;

/// <summary>The ways to the news.</summary>
public sealed partial class SceneRoot
{
    /// <summary>Opens the news and follows a link to another screen, if the player chose one.</summary>
    /// <param name="onFinish">Hears whether he did.</param>
    public IEnumerator OpenInfomationList(bool isMission = false, Action<bool>? onFinish = null, bool isChangeSceneEnable = true)
    {
        var path = "";
        yield return this.Ask<InformationList>(list => list.Setting(isMission, chosen => path = chosen));
        if (isChangeSceneEnable && path != "")
            yield return EventActionProc(ActionType.ChangeScene, path);
        onFinish?.Invoke(path != "");
    }

    /// <summary>Opens one notice, and those to which it leads.</summary>
    public IEnumerator OpenInformationDetail(int infoId, Action<bool>? onFinish = null)
    {
        var (next, isClose, path) = (infoId, false, "");
        do
        {
            yield return this.Ask<InformationDetail>(page => page.Setting(next, (close, to) => (isClose, path) = (close, to)));
        } while (!isClose && int.TryParse(path, NumberStyles.Integer, CultureInfo.InvariantCulture, out next));
        var isJump = isClose && path != "";
        if (isJump)
            yield return EventActionProc(ActionType.ChangeScene, path);
        onFinish?.Invoke(isJump);
    }

    /// <summary>Editors write dates in marks; players read them in their own time.</summary>
    public static string GetCustomeMessage(string text) => InformationFunction.WithLocalDates(text);
}
