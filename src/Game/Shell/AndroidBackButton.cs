using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Game.Ui;

namespace Vortan.Game.Shell;

/// <summary>Turns the back key (Escape) into one step back: the top dialog first, then the way home, then out of the game.</summary>
public sealed class AndroidBackButton : Component
{
    private static SceneRoot Root => SceneRoot.Instance;

    protected override void OnUpdate()
    {
        if (InputQueue.Of(World).WasPressed(Key.Back)) OnKeyBack();
    }

    public void OnKeyBack()
    {
        var general = GeneralRoot.Instance;
        if (general.UILoading.display || general.UIRay.display || Root.isOpenSceneNow || Root.isCloseSceneNow) return;
        if (Root.currentScene is not { isSceneEnable: true } scene) return;
        // Battles have a menu of their own for this key, and a loading screen leads nowhere but on.
        if (scene.sceneType is SceneType.Battle or SceneType.Loading) return;
        if (scene is DialogBase { buttons.Length: 0 }) return;
        if (scene.piledSceneIndex >= 0) scene.SceneCloseAction();
        else if (scene.sceneTag is "Home" or "Title") Run(AskToLeave());
        else Root.ChangeScene("Home");
    }

    private System.Collections.IEnumerator AskToLeave() =>
        Root.Ask<CommonDialog>("CommonDialog", dialog => dialog.SetupYesNo(LanguageMasterData.Kind.COM, 7500, World.Quit));
}
