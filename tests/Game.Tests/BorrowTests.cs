using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Game.Avatar;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Widgets;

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
        // Only the way back to there asks.
        SceneRoot.Instance.ChangeScene("AvatorCustomizeTop");
        game.Reach("AvatorCustomizeTop");
        SceneRoot.Instance.ChangeScene("CustomizeSpecialArtsSetting");
        game.Reach("CustomizeSpecialArtsSetting");
        game.Press<CustomizeSpecialArtsSetting>(static page =>
        {
            page.choices.ScrollTo(RunningGame.Bram);
            return ((RowCell)page.choices.CellOf(RunningGame.Bram)).button!;
        });

        // A preview is no reason to ask whether the player wants to leave.
        game.Press<CustomizeSpecialArtsSetting>(static page =>
        {
            page.choices.ScrollTo(CharacterID.Ondri_01_9000);
            return ((RowCell)page.choices.CellOf(CharacterID.Ondri_01_9000)).action;
        });
        game.Reach("CustomizeSpecialArtsDetailPopup");
        game.Press<CustomizeSpecialArtsDetailPopup>(static _ => Finger.Find("Try it"));
        game.Wait(static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true }, "the art");
        game.Reach("CustomizeSpecialArtsSetting");
        // The choice is still there and not saved: leaving asks.
        SceneRoot.Instance.Back();
        game.Reach("CommonDialog");
    }
}
