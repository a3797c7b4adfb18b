using Vortan.Data.Device;
using Vortan.Game.Couriers;
using Vortan.Game.Growth;
using Vortan.Game.Shop;

namespace Vortan.Game.Menus;

/// <summary>Reminders of fighters who come back, and of the daily rewards of passes.</summary>
public static class DayNotices
{
    private static UserDataRoot User => UserDataRoot.Instance;

    /// <summary>Call it when the player's data has arrived, and when the options for reminders have changed.</summary>
    public static void Renew()
    {
        TrainingFieldSelect.Remind();
        DispatchFunction.ComfirmLocalNotification();
        foreach (var pass in VipRewardData.All)
        {
            QUILLocalPushController.UnRegistration_Robo(pass.VipId);
            if (User.localSaveData.common.other.isRoboRewardNotice_ && pass.IsWorthWaiting)
                QUILLocalPushController.Registration_Robo(
                    pass.VipId,
                    TimeSpan.FromMilliseconds(pass.UserData!.NextVipRewardDate - TimeFunction.NowUnixTime)
                );
        }
    }
}
