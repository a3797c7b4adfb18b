using Vortan.Engine.Input;

namespace Vortan.Game.Shell;

/// <summary>Turns a press of the back key (Escape) into one step back. Each screen says what that is.</summary>
public sealed class AndroidBackButton : Component
{
    /// <summary>Seconds from a press to its action. Of several presses in this time the last one counts.</summary>
    private const float WAIT_DELAY = .1f;

    /// <summary>Seconds after an action in which presses are ignored.</summary>
    private const float BACK_DELAY = .5f;

    private Routine? backCoroutine;
    private bool isWait;

    private static SceneRoot Root => SceneRoot.Instance;

    protected override void OnUpdate()
    {
        if (InputQueue.Of(World).WasPressed(Key.Back))
            OnKeyBack();
    }

    public void OnKeyBack()
    {
        if (isWait)
            return;
        backCoroutine?.Stop();
        backCoroutine = Run(Steps());

        IEnumerator Steps()
        {
            yield return Wait.Seconds(WAIT_DELAY);
            if (!AndroidBack())
                yield break;
            isWait = true;
            yield return Wait.Seconds(BACK_DELAY);
            isWait = false;
        }
    }

    /// <summary>False when nothing happened.</summary>
    private bool AndroidBack()
    {
        if (
            InputQueue.Of(World).Touches.Any(static touch => touch.Phase is TouchPhase.Stationary or TouchPhase.Moved)
            || Root.currentScene is not { isSceneEnable: true } scene
            || GeneralRoot.Instance.IsHolding(scene)
            || GeneralRoot.Instance.SubCast.display && Root.piledScene == null
            || scene is DialogBase { HasWayOut: false, isTurnedByBackKey: false }
        )
            return false;
        if (scene is DialogBase { isTurnedByBackKey: false } && Root.Piled.Any(static piled => piled.isBackToTitle))
        {
            Root.ForceTitleBack();
            return false;
        }
        scene.SceneCloseAction();
        return true;
    }
}
