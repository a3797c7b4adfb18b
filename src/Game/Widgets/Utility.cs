using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

public static class Utility
{
    /// <summary>
    /// Waits until the player touches the screen anywhere and lets go, or presses a key for on or back. What begins before the
    /// screen is ready, or while the guide speaks, was meant for something else.
    /// </summary>
    /// <param name="cue">The sound of the tap.</param>
    public static IEnumerator WaitForTap(this SceneBase screen, Action? onFinish = null, SystemCue? cue = null)
    {
        var (input, isDown, isDone) = (InputQueue.Of(screen.World), false, false);
        while (!isDone)
        {
            yield return null;
            if (!screen.isSceneEnable || GeneralRoot.IsExist && GeneralRoot.Instance.uiTutorial.isShow)
            {
                isDown = false;
                continue;
            }
            foreach (var touch in input.Touches)
            {
                isDone |= isDown && touch.Phase == TouchPhase.Ended;
                isDown |= touch.Phase == TouchPhase.Began;
            }
            foreach (var key in (ReadOnlySpan<Key>)[Key.Enter, Key.Space, Key.Back])
                if (input.WasPressed(key) && !(key == Key.Enter && IsAsideChosen(screen.World)))
                {
                    input.Consume(key);
                    isDone = true;
                }
        }
        if (cue is { } heard)
            screen.World.Play(heard);
        onFinish?.Invoke();
    }

    /// <summary>Arrows have chosen the way back, Skip or the like, which Enter then presses instead of going on.</summary>
    private static bool IsAsideChosen(World world) =>
        world.FindService<PointerInput>() is { IsFocusVisible: true, Focus: { } chosen }
        && chosen.Exists()
        && chosen.GetInParents<LastFocus>() != null;
}
