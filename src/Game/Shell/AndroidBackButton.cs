using Vortan.Engine.Input;

namespace Vortan.Game.Shell;

/// <summary>
/// Turns the back key (Escape) into one step back: the top dialog first, then the screen's own way back, then home and out of the game.
/// </summary>
public sealed class AndroidBackButton : Component
{
    /// <summary>A nervous finger takes one step back, not three.</summary>
    private const double BACK_DELAY = .5;

    private double waitsUntil;

    private static SceneRoot Root => SceneRoot.Instance;

    protected override void OnUpdate()
    {
        if (InputQueue.Of(World).WasPressed(Key.Back))
            OnKeyBack();
    }

    public void OnKeyBack()
    {
        var general = GeneralRoot.Instance;
        if (World.Clock.HandTime < waitsUntil)
            return;
        if (general.UILoading.display || general.UIRay.display || Root.isOpenSceneNow || Root.isCloseSceneNow)
            return;
        if (Root.currentScene is not { isSceneEnable: true } scene)
            return;
        if (general.SubCast.display && Root.piledScene == null)
            return;
        // Battles have a menu of their own for this key, and what loads or leads by itself leads nowhere but on.
        if (scene.sceneType is SceneType.Battle or SceneType.Loading or SceneType.Flow)
            return;
        if (general.uiTutorial.isShow)
            return;
        // Before there is an account, one step back from the first dialog is the title.
        if (scene is DialogBase && Root.Piled.Any(static piled => piled.isBackToTitle) && Root.Piled.OfType<DialogBase>().Count() == 1)
        {
            Root.ForceTitleBack();
            return;
        }
        if (scene is DialogBase { buttons.Length: 0, isTurnedByBackKey: false })
            return;
        waitsUntil = World.Clock.HandTime + BACK_DELAY;
        if (scene.piledSceneIndex >= 0)
            scene.SceneCloseAction();
        else if (scene.sceneTag is "Home" or "Title" or "Attention")
            Run(AskToLeave());
        else if (!UserDataRoot.IsExist || UserDataRoot.Instance.UserData.Tutorial.isEndFirstTutorial)
        {
            // A screen's own way back may lead to another place, or ask first.
            if (
                scene
                    .Owner.AllInChildren<ButtonExpansion>()
                    .FirstOrDefault(static button => button is { seType: ButtonExpansion.SeType.Back, isLock: false }) is
                { } button
            )
                button.OnPointerClick(new PointerEvent(0));
            // Its button may be hidden, as behind a fighter's portrait.
            else if (scene is MenuPage page)
                page.StepBack();
            else
                Root.ChangeScene("Home");
        }
    }

    private System.Collections.IEnumerator AskToLeave() =>
        Root.Ask<CommonDialog>(dialog => dialog.SetupYesNo(Texts.Com.LeaveGameQuestion, World.Quit));
}
