/*
 * Queues the advice that time alone calls for. OnUpdate counts untilLook down and calls
 * LookAtClock, which hands the facts about jobs and events to Recommend, then goes through the
 * rows whose dates include now, renews those that may be shown again and queues those due by date.
 * The id lists in Saved.recommendPopCache remember what was renewed or shown, and viewParams holds
 * what waits.
 */
namespace Vortan.Game.Home;

// Some advice belongs to a time: something ends, something begins, or what was said once may be said again.
public sealed partial class RecommendPopRoot
{
    private const float LookEvery = 60;
    private const string Never = "-1";

    private float untilLook;

    private void LookAtClock()
    {
        if (!UserDataRoot.IsExist || !DataBaseRoot.IsExist || !Player.Tutorial.isEndFirstTutorial)
            return;
        // Set only once the data is there: until then the count stays at or below zero, and
        // OnUpdate tries again on the next frame.
        untilLook = LookEvery;
        LookAtJobs();
        LookAtEvents();
        var (now, isChanged) = (TimeFunction.NowDateTime, false);
        foreach (var row in Master.recommend_notification.data.Where(static row => TimeFunction.IsNow(row.begin_date, row.end_date)))
        {
            // The two lists are separate, so a row can come back once for its reset date and once
            // more near its end. The |= calls Renew even when isChanged is already true, where ||
            // would skip it.
            isChanged |= Renew(
                row,
                Saved.recommendPopCache.resetDateNotificationIds,
                row.condition_reset_date != Never && Date(row.condition_reset_date) < now
            );
            // A limit_time of 24 renews the row 24 hours before end_date; a negative one turns
            // this off.
            isChanged |= Renew(
                row,
                Saved.recommendPopCache.resetlimitiTimeNotificationIds,
                row.limit_time >= 0 && Date(row.end_date).AddHours(-row.limit_time) < now
            );
            if (IsDueByDate(row) && !IsQueued(row) && !SceneRoot.Instance.IsShut(row.action_info))
                viewParams.Add(new(row, IsByDate: true));
        }
        if (isChanged)
            Run(Saved.recommendPopCache.SaveProc());

        static DateTime Date(string text) => TimeFunction.GetUnixDateDateTime(text, true);
    }

    /// <summary>What has been said once may be said again, once.</summary>
    private static bool Renew(recommend_notification.Data row, List<int> renewed, bool isTime)
    {
        var id = row.recommend_notification_id;
        if (!isTime || renewed.Contains(id))
            return false;
        renewed.Add(id);
        Saved.recommendPopCache.fulfilledShownNotificationIds.Remove(id);
        return true;
    }

    /// <summary>Advice without a condition is given once when its time begins.</summary>
    private static bool IsDueByDate(recommend_notification.Data row) =>
        (row.condition_param == Any || row.lock_show_flag == 1)
        && !Saved.recommendPopCache.beginDateShownNotificationIds.Contains(row.recommend_notification_id);

    /// <summary>A delivery runs out while a route is free.</summary>
    private void LookAtJobs()
    {
        const byte Idle = 1;
        if (Player.Dispatch.DispatchInfo is not { } routes || !routes.DlList.Exists(static line => line.DlStatus == Idle))
            return;
        foreach (var job in routes.DiList.Where(static job => job.IsUsing == 0))
        {
            // The times are in milliseconds: 1,800,000 left gives 30 minutes, which fits a wanted
            // 60 but not 30.
            var minutes = (job.ExpirationTime - TimeFunction.NowUnixTime) / TimeSpan.FromMinutes(1).TotalMilliseconds;
            Recommend(ConditionId.DispatchLimit, Is(job.DiId), wanted => minutes > 1 && minutes < wanted);
        }
    }

    /// <summary>The day ends, and something that is open only now was never played.</summary>
    private void LookAtEvents()
    {
        var known = Saved.newParam.storyIds;
        // Counted from midnight of the current day, so once that hour has passed minutes is
        // negative and the last fact fits no number.
        var change = TimeFunction.NowDateTime.Date.AddHours(TimeFunction.GetNewDayHour(isNextDay: false, isLocalTime: false));
        var minutes = (change - TimeFunction.NowDateTime).TotalMinutes;
        Recommend(
            ConditionId.EventStoryLimit,
            tale => !StagesOf(tale).Any(known.Contains),
            stage => !known.Contains(stage),
            wanted => minutes > 1 && minutes < wanted
        );
    }
}
