using Vortan.Data.Characters;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Home;

/// <summary>In which form the party's leader stands at home, as the player wishes.</summary>
public static class FormOnHome
{
    private const int OtherForm = 1;

    /// <summary>The leader has a second form, and the player has unlocked forms.</summary>
    public static bool IsChoice(int leader) =>
        Player.Tutorial.isGameModeUnlockClear(Unlock.AVATOR_FORMSELECT)
        && OriginalMasterCharacter.Get_form_spec_master(leader, OtherForm) is { change_condition: >= 0 };
}
