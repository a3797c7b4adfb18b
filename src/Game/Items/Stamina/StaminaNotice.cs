using Vortan.Data.Device;

namespace Vortan.Game.Items;

/// <summary>Reminds the player when stamina is full, if the option is on.</summary>
public static class StaminaNotice
{
    private const int Id = 1;

    /// <summary>Call it when stamina or the wish has changed.</summary>
    public static void NotifyStaminaIfNeeded()
    {
        var (player, world) = (UserDataRoot.Instance, World.Current);
        var stamina = player.UserData.common.stamina;
        QUILLocalPushController.UnRegistration(Id);
        if (player.localSaveData.common.other.isStaminaNotice_)
            QUILLocalPushController.Registration(
                Id,
                Words.Of(world, Texts.Com.GameName),
                Words.Of(world, Texts.Com.StaminaNotice),
                TimeSpan.FromSeconds(stamina.GetMaxRecoverySec()),
                NotificationKind.ENERGY_RECOVERY
            );
    }
}
