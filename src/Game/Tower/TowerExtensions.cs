/*
 * Coroutines that fetch the Tower's levels, their details and the current layer from the server
 * and keep the answers in Player.Total, where the rest of the game reads them. Unless forced, each
 * download asks only when Player.Total says that its data needs an update, and it leaves
 * connectEvent uncalled when it doesn't ask. The level list has to come first, because the layer
 * download and the group download take their ids from it. ResetStair runs the three downloads in
 * that order after a restart, and LeaveClosedTower leads out when the server says that the period
 * is over.
 */
using Vortan.Api;
using Vortan.Game.Stories;

namespace Vortan.Game.Tower;

/// <summary>What the server tells of the Tower. A group of stories has levels; a level has layers, of which one is open.</summary>
public static class TowerExtensions
{
    private static UserData.TotalData Tower => Player.Total;

    /// <summary>
    /// Empty when no list is held for the group, so whoever goes through the levels then simply
    /// does nothing.
    /// </summary>
    private static IEnumerable<TotalBattleLevelInfo> OpenLevels(int storyGroupId) =>
        Tower.GetLevelListResponse(storyGroupId)?.LevelInfoList.Where(static level => level.IsReleased != 0) ?? [];

    /// <summary>One after the other. The caller hears at the end whether anything had to be asked.</summary>
    private static IEnumerator Each<T>(IEnumerable<T> items, Func<T, Action, IEnumerator> download, Action? connectEvent)
    {
        // Set by the callback that each download gets as its connectEvent. A download that ends
        // early doesn't call it, so when all of them do, the flag stays false and the caller hears
        // nothing.
        var isAsked = false;
        // Works on a copy, because the downloads change the Tower's data while this loop waits
        // between items.
        foreach (var item in items.ToArray())
            yield return download(item, () => isAsked = true);
        if (isAsked)
            connectEvent?.Invoke();
    }

    extension(SceneRoot root)
    {
        public IEnumerator DownloadTotalBattleLevelList(
            int storyGroupId,
            bool isForce = false,
            bool isMaintenanceSkip = false,
            Action? connectEvent = null,
            Action? errorEvent = null
        )
        {
            // Ending here skips connectEvent too, which is how Each can tell a real request from
            // none.
            if (!isForce && !Tower.IsUpdateLevelList(storyGroupId))
                yield break;
            Tower.DeleteLevelListResponse(storyGroupId);
            yield return root.AskStories(
                onFailure =>
                    Server.GetTotalBattleLevelList(
                        new GetTotalBattleLevelListRequest(0, storyGroupId),
                        answer => Tower.UpdateLevelListResponse(storyGroupId, answer),
                        onFailure
                    ),
                isMaintenanceSkip,
                errorEvent
            );
            // Has to follow the answer, since it compares the new list with the stairs known for
            // the group. When no list is held it returns and leaves the saved mark as it was.
            TowerMarks.UpdateAllCleared(storyGroupId);
            connectEvent?.Invoke();
        }

        public IEnumerator DownloadTotalBattleLevelInfo(
            int storyGroupId,
            int totalBattleLevelId,
            bool isForce = false,
            bool isMaintenanceSkip = false,
            Action? connectEvent = null,
            Action? errorEvent = null
        )
        {
            // Freshness is judged for each level by itself, so one stair can be asked for while
            // its neighbours are left alone.
            if (!isForce && !Tower.IsUpdateLevelInfoData(storyGroupId, totalBattleLevelId))
                yield break;
            Tower.DeleteLevelInfoResponse(storyGroupId, totalBattleLevelId);
            yield return root.AskStories(
                onFailure =>
                    Server.GetTotalBattleLevelInfo(
                        new GetTotalBattleLevelInfoRequest(0, totalBattleLevelId),
                        answer => Tower.UpdateLevelInfoResponse(storyGroupId, totalBattleLevelId, answer),
                        onFailure
                    ),
                isMaintenanceSkip,
                errorEvent
            );
            connectEvent?.Invoke();
        }

        /// <summary>The layer that the player has to win next. Nothing when the level is closed or done.</summary>
        public IEnumerator DownloadTotalBattleLayerInfo(
            int storyGroupId,
            int totalBattleLevelId,
            bool isForce = false,
            bool isMaintenanceSkip = false,
            Action? connectEvent = null,
            Action? errorEvent = null
        )
        {
            // The layer to ask for comes from the level list, so that must be loaded already.
            // isForce only passes over the check for freshness: a level that is missing, closed or
            // has a negative target, such as -1, is never asked for.
            if (
                Tower.GetLevelListInfo(storyGroupId, totalBattleLevelId)
                    is not { IsReleased: not 0, TargetTotalBattleLayerId: >= 0 and var layer }
                || !isForce && !Tower.IsUpdateLayerInfoData(storyGroupId, totalBattleLevelId)
            )
                yield break;
            yield return root.AskStories(
                onFailure =>
                    Server.GetTotalBattleLayerInfo(
                        new GetTotalBattleLayerInfoRequest(0, totalBattleLevelId, layer),
                        answer => Tower.UpdateLayerInfoResponse(storyGroupId, totalBattleLevelId, answer),
                        onFailure
                    ),
                isMaintenanceSkip,
                errorEvent
            );
            connectEvent?.Invoke();
        }

        /// <summary>Restarts a stair after a confirmation.</summary>
        /// <param name="onDone">Called once the servers have told of the new climb.</param>
        public IEnumerator ResetStair(int stair, Action onDone)
        {
            var question = root.ConfirmLoss(Words.Of(root.World, Texts.Total.ConfirmRestart));
            yield return question;
            if (!question.IsYes)
                yield break;
            // Both are set by the callbacks below and read once the request is over. If neither is
            // set, the request failed for some other reason and the coroutine ends without calling
            // onDone.
            var (isDone, isClosed) = (false, false);
            yield return Server.ResetTotalBattle(
                new ResetTotalBattleRequest(0, stair, TimeFunction.NowUnixTime),
                _ => isDone = true,
                refused => !(isClosed = refused.ResultStatus == StoryFunction.ERROR_STORY_PERIOD_OUTSIDE)
            );
            // isDone is still false in this case, so the next check ends the coroutine after the
            // player has been led out.
            if (isClosed)
                yield return root.LeaveClosedTower();
            if (!isDone)
                yield break;
            // Held through the three downloads and onDone, and released when the coroutine ends.
            using var held = root.General.UIRay.ActiveScope();
            // Takes the landings of this stair out of the set of played cut-ins, so that they
            // count as not played in the new climb. Those of other stairs stay.
            Tower.PlayedCutins.ExceptWith(TotalBattleFunction.GetAllLayerInfo(stair).Select(static landing => landing.id));
            var group = TotalBattleFunction.TowerOf(stair);
            // Forced, because the data held may still describe the climb before the restart. The
            // list goes first, as the layer download reads its target from it.
            yield return root.DownloadTotalBattleLevelList(group, isForce: true);
            yield return root.DownloadTotalBattleLevelInfo(group, stair, isForce: true);
            yield return root.DownloadTotalBattleLayerInfo(group, stair, isForce: true);
            onDone();
        }

        /// <summary>The Tower's time is over: back to the events that are open now.</summary>
        public IEnumerator LeaveClosedTower()
        {
            // Each step waits for the one before, so the events are fetched anew before their list
            // is opened.
            yield return root.Notice(Texts.Total.IsClosed);
            yield return root.DownloadStoryInfoList(StoryType.Event, isForce: true);
            root.Open<StoryList>(static list => list.Setting(StoryType.Event));
        }

        /// <summary>The levels of every group that is open now.</summary>
        public IEnumerator DownloadTotalBattleLevelListAll(
            bool isForce = false,
            bool isMaintenanceSkip = false,
            Action? connectEvent = null,
            Action? errorEvent = null
        ) =>
            Each(
                StoryFunction.TowerGroups,
                (group, onAsked) => root.DownloadTotalBattleLevelList(group, isForce, isMaintenanceSkip, onAsked, errorEvent),
                connectEvent
            );

        // The level list is looked up when this is called, not when the coroutine first runs, so
        // it must have been downloaded before the call.
        public IEnumerator DownloadTotalBattleLevelInfoGroupAll(
            int storyGroupId,
            bool isForce = false,
            bool isMaintenanceSkip = false,
            Action? connectEvent = null,
            Action? errorEvent = null
        ) =>
            Each(
                OpenLevels(storyGroupId),
                (level, onAsked) =>
                    root.DownloadTotalBattleLevelInfo(
                        storyGroupId,
                        level.TotalBattleLevelId,
                        isForce,
                        isMaintenanceSkip,
                        onAsked,
                        errorEvent
                    ),
                connectEvent
            );
    }
}
