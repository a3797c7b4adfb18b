using System.Collections;

namespace Vortan.Game.Home;

// What a player is told on arrival, one thing after the other.
public sealed partial class Home
{
    /// <summary>The news have been opened in this session.</summary>
    private bool isReadInfo;

    /// <summary>A step that leads to another screen ends it; the rest waits for the next arrival.</summary>
    private IEnumerator HomeDoneProc()
    {
        var isLeaving = false;
        if (!isReadInfo && UserData.Login.IsNewDay)
        {
            isReadInfo = true;
            yield return Root.OpenInfomationList(onFinish: isJump => isLeaving = isJump);
            if (isLeaving) yield break;
        }
        // Between one announcement and the next nothing else can be touched.
        using (General.SubCast.ActiveScope()) yield return Root.OpenRectangleBannerProc(() => isLeaving = true);
        isHomeFirst |= !isLeaving;
    }
}
