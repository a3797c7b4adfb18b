using Vortan.Data.Characters;
using Choice = Vortan.Data.Save.LocalSaveData.Common.Other.SelectFormOnHomeType;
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

    /// <summary>Without a choice the form is random at each arrival.</summary>
    public static bool IsCarried(World world, int leader) =>
        IsChoice(leader)
        && Saved.common.other.selectFormOnHome switch
        {
            Choice.BEFORE_FORM_CHANGED => false,
            Choice.AFTER_FORM_CHANGED => true,
            _ => world.Random.Next(2) == 1,
        };
}
