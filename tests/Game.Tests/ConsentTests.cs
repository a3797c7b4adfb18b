/*
 * Checks on the analytics tab of the consent dialog that its SelectedButton takes touches exactly
 * while the box is ticked.
 */
using Vortan.Game.Menus;

namespace Vortan.Tests;

public class ConsentTests
{
    [Fact]
    public void AsChosenNeedsAChoice()
    {
        using var stage = new DialogStage();
        stage.Root.Open<GDPRDialog>(static dialog => dialog.Setting(new Dictionary<string, int>()));
        stage.Wait(() => stage.Root.currentScene is GDPRDialog { isSceneEnable: true });
        var dialog = (GDPRDialog)stage.Root.currentScene!;
        dialog.TabNode.Setup((int)GDPRDialog.TAB.ANALYTICS);
        // The last false shows that taking the tick away locks the button again.
        foreach (var isChosen in new[] { false, true, false })
        {
            dialog.check_button.Checked = isChosen;
            Assert.Equal(isChosen, dialog.SelectedButton.raycastField!.IsTouchTarget);
        }
    }
}
