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
        var rest = TimeSpan.FromSeconds(player.UserData.common.stamina.GetMaxRecoverySec());
        QUILLocalPushController.UnRegistration(Id);
        // Who still learns the game has other things to think of.
        if (player.localSaveData.common.other.isStaminaNotice_ && player.UserData.Tutorial.isEndFirstTutorial)
            QUILLocalPushController.Registration(
                Id,
                Words.Of(world, Texts.Com.GameName),
                Words.Of(world, Texts.Com.StaminaNotice),
                rest,
                NotificationKind.ENERGY_RECOVERY
            );
    }
}
