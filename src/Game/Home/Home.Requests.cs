using Vortan.Api;
using Vortan.Data.Rules;
using Vortan.Game.Missions;
using Vortan.Game.Stories;

namespace Vortan.Game.Home;

// What home asks of the server before it is shown.
public sealed partial class Home
{
    /// <summary>The event with the wish stamps is over, or there is nothing to do in it.</summary>
    private const int FirstAlignError = (short)Status.WishOver,
        LastAlignError = (short)Status.SwapCodeOld;

    /// <summary>Players gather stamps now.</summary>
    private bool isAlignOpen;

    private IEnumerator GetHomeInfo()
    {
        // What waits for the player may have changed a moment ago, and is always asked for.
        yield return Server.GetHomeInfo() ?? Server.GetNotificationStatus();
        if (!Voyage.IsChoiceDue)
            yield return MissionManager.Instance.UpdateMissionData();
        yield return WearBestTitle();
        // Recommendations are about events, too.
        if (IsSettled)
            yield return Root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
        isAlignOpen = Player.Align.InSessionCooperateEventFlg;
        if (isAlignOpen)
            yield return GetCooperateEvent();
    }

    /// <summary>Replaces the worn title by the highest grade of it that the player holds.</summary>
    private IEnumerator WearBestTitle()
    {
        var titles = Master.item_title_param;
        if (titles.GetData(Player.common.titleItemId) is not { } worn)
            yield break;
        var best = TitlePlateUtility
            .UserTitleItemIds.Select(titles.GetData)
            .Where(title => title?.title_group_id == worn.title_group_id)
            .MaxBy(static title => title!.title_status_rank);
        if (best == null || best.title_id == worn.title_id)
            yield break;

        var isListOld = false;
        yield return Server.Request(
            new UpdateUserTitleRequest(0, best.title_id),
            onFailure: answer => !(isListOld = answer.ResultStatus == (short)Status.TitleNotHeld)
        );
        if (!isListOld)
            yield break;
        Things.ClearItem(ItemCategory.Type.TITLE);
        yield return Server.GetUserTitle();
        yield return Player.LocalUser.ForceSaveProc();
    }

    private IEnumerator GetCooperateEvent()
    {
        yield return Server.GetCooperateEvent(answer =>
        {
            if (answer.ResultStatus is < FirstAlignError or > LastAlignError)
                return true;
            isAlignOpen = false;
            // Ask again on the next visit.
            Player.RemoveApiRequest<GetHomeInfoRequest>();
            Player.RemoveApiRequest<GetCooperateEventRequest>();
            return false;
        });
    }
}
