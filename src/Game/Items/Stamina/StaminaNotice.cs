using Vortan.Data.Device;

namespace Vortan.Game.Items;

/// <summary>Reminds the player when stamina is full, if he wishes it.</summary>
public static class StaminaNotice
{
    private const int Id = 1;

    /// <summary>Call it when stamina or the wish has changed.</summary>
    public static void NotifyStaminaIfNeeded()
    {
        var (player, world) = (UserDataRoot.Instance, World.Current);
        var stamina = player.UserData.common.stamina;
        QUILLocalPushController.UnRegistration(Id);
        // Who still learns the game has other things to think of, and who never runs short does not wait for it.
        var isShort = stamina.tankValue < 1 && stamina.GetCurrentStaminaValue() * 2 < stamina.GetMaxStaminaValue();
        if (isShort && player.localSaveData.common.other.isStaminaNotice_ && player.UserData.Tutorial.isEndFirstTutorial)
            QUILLocalPushController.Registration(
                Id,
                Words.Of(world, Texts.Com.GameName),
                Words.Of(world, Texts.Com.StaminaNotice),
                TimeSpan.FromSeconds(stamina.GetMaxRecoverySec()),
                NotificationKind.ENERGY_RECOVERY
            );
    }
}
