using Vortan.Data.Device;
using Vortan.Game.Couriers;
using Vortan.Game.Growth;
using Vortan.Game.Shop;

namespace Vortan.Game.Menus;

/// <summary>Reminders of fighters who come back, and of the daily rewards of passes.</summary>
public static class DayNotices
{
    private const long TwoMinutes = 120_000;

    /// <summary>Call it when the player's data has arrived, and when the options for reminders have changed.</summary>
    public static void Renew()
    {
        TrainingFieldSelect.Remind();
        DispatchFunction.ComfirmLocalNotification();
        if (!Saved.common.other.isRoboRewardNotice_)
            return;
        // Also those of passes that are no longer on display.
        foreach (var pass in Master.vip_master.data)
            QUILLocalPushController.UnRegistration_Robo(pass.vip_id);
        var gifts = VipRewardData
            .All.Where(static pass => pass.IsWorthWaiting)
            .Select(static pass => (pass.VipId, pass.UserData!.NextVipRewardDate));
        foreach (var (pass, next) in QUILLocalPushController.FirstOfEachGroup(gifts, TwoMinutes))
            QUILLocalPushController.Registration_Robo(pass, TimeSpan.FromMilliseconds(next - TimeFunction.NowUnixTime));
    }
}
