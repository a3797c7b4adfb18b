using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Avatar;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;
using Vortan.Rules;

namespace Vortan.Tests;

/// <summary>The great art that the hero borrows from a friend.</summary>
public sealed class BorrowTests : GameTests
{
    [Fact]
    public void AChosenArtWaitsWhileThePlayerLooksAtAnother()
    {
        game.Enter();
        var bram = UserDataRoot.Instance.UserData.unit.GetUnit(RunningGame.Bram)!;
        while (!Friendship.LendsArts(DataBaseRoot.Original, bram.id, bram.friendshipLap, bram.friendshipLevel))
            bram.friendshipLevel++;
        SceneRoot.Instance.ChangeScene("CustomizeSpecialArtsSetting");
        Look(RunningGame.Bram);
        game.Press<CustomizeSpecialArtsDetailPopup>(static popup => popup.takeButton);

        // Nobody asks whether he wants to leave.
        Look(CharacterID.Ondri_01_9000);
        game.Press<CustomizeSpecialArtsDetailPopup>(static _ => Finger.Find("Try it"));
        game.Wait(static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true }, "the art");
        game.Reach("CustomizeSpecialArtsSetting");
        // What he has not taken yet is still chosen: now he is asked.
        SceneRoot.Instance.Back();
        game.Reach("CommonDialog");
    }

    private void Look(int fighter)
    {
        game.Reach("CustomizeSpecialArtsSetting");
        game.Press<CustomizeSpecialArtsSetting>(page => ((IconSelectableBase)page.choices.CellOf(fighter)).button!);
        game.Reach("CustomizeSpecialArtsDetailPopup");
    }
}
