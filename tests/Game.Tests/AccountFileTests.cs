/*
 * Checks that a failed save of the account file asks the player and can be tried again. A
 * directory with the file's name makes the first try fail, and the save finishes once it is gone.
 */
using Vortan.Data.Player;
using Vortan.Game.Accounts;
using Vortan.Game.Shell;

namespace Vortan.Tests;

public class AccountFileTests
{
    [Fact]
    public void NoAccountBeginsWithoutStoredKeys()
    {
        using var stage = new DialogStage();
        var account = UserDataRoot.Instance.localSaveData.userData;
        account.UpdateGuidAndKey("guid", "key");
        // Something else lies where the file has to go.
        var path = Path.Combine(stage.Folder, account.Hash);
        Directory.CreateDirectory(path);
        var saving = stage.Root.Run(AccountFile.Save(stage.Root));
        stage.Answer(static dialog => dialog.Right);
        // The question has to be back before the directory goes, which proves that the first
        // answer met the obstacle.
        stage.Wait(static () => SceneRoot.Instance.currentScene is CommonDialog { isSceneEnable: true });
        Directory.Delete(path);
        stage.Answer(static dialog => dialog.Right);
        stage.Wait(() => saving.IsDone);
        Assert.True(File.Exists(path));
    }
}
