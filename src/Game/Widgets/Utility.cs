using Vortan.Engine.Input;

namespace Vortan.Game.Widgets;

public static class Utility
{
    private static readonly Key[] arrows = [Key.Left, Key.Right, Key.Up, Key.Down];

    /// <summary>Something new to press has come into sight, and keys get their mark there.</summary>
    public static void BeginPage(this World world) => world.FindService<PointerInput>()?.BeginPage();

    /// <summary>
    /// Waits until the player touches the screen anywhere and lets go, or presses a key for on or back. What begins before the
    /// screen is ready, or while the guide speaks, was meant for something else.
    /// </summary>
    /// <param name="cue">The sound of the tap.</param>
    /// <param name="except">A button that does something else.</param>
    public static IEnumerator WaitForTap(this SceneBase screen, Action? onFinish = null, SystemCue? cue = null, SceneObject? except = null)
    {
        List<SceneObject> hits = [];
        var (input, keys, isDown, isDone) = (InputQueue.Of(screen.World), screen.World.FindService<PointerInput>(), false, false);
        SceneObject? left = null;
        var ledAside = Key.None;
        while (!isDone)
        {
            yield return null;
            keys?.ShowNone();
            if (!screen.isSceneEnable || GeneralRoot.IsExist && GeneralRoot.Instance.uiTutorial.isShow)
            {
                (isDown, left) = (false, null);
                continue;
            }
            // An arrow that found nothing beyond Skip or the like lets go of it, and Enter goes on again. The one that led there repeats while held.
            if (left != null && left == keys?.Focus)
                keys.Focus = null;
            left = null;
            if (arrows.FirstOrDefault(input.WasPressed) is var arrow and not Key.None)
                if (!IsAsideChosen(keys))
                    ledAside = arrow;
                else if (arrow != ledAside)
                    left = keys!.Focus;
            foreach (var touch in input.Touches)
            {
                isDone |= isDown && touch.Phase == TouchPhase.Ended;
                isDown |= touch.Phase == TouchPhase.Began && !IsExcepted(touch.Position);
            }
            foreach (var key in (ReadOnlySpan<Key>)[Key.Enter, Key.Space, Key.Back])
                if (input.WasPressed(key) && !(key == Key.Enter && IsAsideChosen(keys)))
                {
                    input.Consume(key);
                    isDone = true;
                }
        }
        if (cue is { } heard)
            screen.World.Play(heard);
        onFinish?.Invoke();

        bool IsExcepted(Vector2 place)
        {
            if (except == null)
                return false;
            keys?.HitAll(place, hits);
            return hits is [var top, ..] && PointerInput.HandlerOf<IPressHandler>(top) == except;
        }
    }

    /// <summary>Arrows have chosen the way back, Skip or the like, which Enter then presses instead of going on.</summary>
    private static bool IsAsideChosen(PointerInput? keys) =>
        keys is { IsFocusVisible: true, Focus: { } chosen } && chosen.Exists() && chosen.GetInParents<LastFocus>() != null;
}
