using Vortan.Data.Device;
using Vortan.Game.Couriers;
using Vortan.Game.Growth;
using Vortan.Game.Shop;
using Vortan.Rules.Stories;

namespace Vortan.Game.Menus;

/// <summary>Reminders of what comes by itself: the next event, what a pass brings every day, and fighters who come back.</summary>
public static class DayNotices
{
    private const int EventId = 4000;

    /// <summary>What lies further away is told by the program that runs then.</summary>
    private const long Soon = 60L * 86_400_000,
        TwoMinutes = 120_000;

    private static UserDataRoot User => UserDataRoot.Instance;

    /// <summary>Call it when the player's data has arrived, and when the options for reminders have changed.</summary>
    public static void Renew()
    {
        TrainingFieldSelect.Remind();
        DispatchFunction.ComfirmLocalNotification();
        var (wishes, now) = (User.localSaveData.common.other, TimeFunction.NowUnixTime);
        var begins = StoryTables
            .Of(DataBaseRoot.Original)
            .Runs.Select(static run => run.Shown.Begin)
            .Where(begin => begin > now && begin < now + Soon);
        QUILLocalPushController.UnRegistration(EventId);
        if (wishes.isEventNotice_ && begins.DefaultIfEmpty().Min() is > 0 and var next)
            QUILLocalPushController.Registration(
                EventId,
                Words.Of(World.Current, Texts.Com.GameName),
                Words.Of(World.Current, Texts.Com.EventNotice),
                TimeSpan.FromMilliseconds(next - now),
                NotificationKind.ENERGY_RECOVERY
            );

        foreach (var pass in VipRewardData.All)
            QUILLocalPushController.UnRegistration_Robo(pass.VipId);
        if (!wishes.isRoboRewardNotice_)
            return;
        var gifts = VipRewardData
            .All.Where(static pass => pass.IsWorthWaiting)
            .Select(static pass => (pass.VipId, pass.UserData!.NextVipRewardDate));
        foreach (var (pass, time) in QUILLocalPushController.FirstOfEach(gifts, TwoMinutes))
            QUILLocalPushController.Registration_Robo(pass, TimeSpan.FromMilliseconds(time - now));
    }
}
