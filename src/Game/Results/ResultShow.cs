using Vortan.Engine.Animation;
using Vortan.Game.Tutorial;

namespace Vortan.Game.Results;

/// <summary>Shows what a battle brought, one thing after the other. A tap shows all of it at once.</summary>
/// <param name="tapAfter">Seconds until a tap counts, so that the last one of the fight skips nothing.</param>
public sealed class ResultShow(SceneBase page, float tapAfter = UIMenuMask.TAP_WAIT)
{
    private const float Longest = 8;
    private bool isHurried;

    /// <param name="Play">Begins, and calls back when everything has been seen.</param>
    /// <param name="Skip">Shows the end at once.</param>
    public sealed record Step(Action<Action> Play, Action Skip);

    public IEnumerator Run(params IReadOnlyList<Step> steps)
    {
        var (keys, tap) = (page.World.FindService<PointerInput>(), page.Run(Hurry()));
        foreach (var step in steps)
        {
            var isSeen = false;
            step.Play(() => isSeen = true);
            for (var time = 0f; !isSeen; time += page.World.Clock.Delta)
            {
                keys?.ShowNone();
                if (!isHurried)
                    yield return null;
                if (time < Longest && !isHurried)
                    continue;
                step.Skip();
                break;
            }
        }
        tap.Stop();

        IEnumerator Hurry()
        {
            yield return Wait.Seconds(tapAfter);
            yield return page.WaitForTap(() => isHurried = true, tapAfter > 0 ? SystemCue.sys_tap_xs : null);
        }
    }

    /// <summary>Lets the buttons of a result come in with <see cref="Offer"/> and go with <see cref="Withdraw"/>.</summary>
    public static SceneObject Buttons(UiKit ui, SceneObject buttons)
    {
        buttons.Add(new CanvasGroup());
        ui.States(buttons, ("result_nextbutton", Move.Fade(0, 1, .25f)), ("out", Move.Fade(1, 0, .15f)));
        return buttons;
    }

    /// <summary>Their place on the page. It is free until they come in, so that nothing moves then.</summary>
    public static SceneObject Foot(UiKit ui, SceneObject buttons) => ui.Node("foot", 1024, 112, UiKit.At(buttons, .5f, .5f));

    /// <summary>Lets visible buttons come in. They work after that, and one Enter goes on.</summary>
    public static IEnumerator Offer(SceneObject buttons)
    {
        var (group, animation) = (buttons.Get<CanvasGroup>()!, buttons.Get<AnimationContller>()!);
        group.BlocksTouches = false;
        animation.Play("result_nextbutton");
        while (animation.animatorIsPlaying)
            yield return null;
        group.BlocksTouches = true;
        if (group.World.FindService<PointerInput>() is not { } keys)
            yield break;
        keys.Focus = null;
        keys.ShowFirst();
    }

    /// <summary>The buttons no longer work, and go while the page already goes on.</summary>
    public static void Withdraw(SceneObject buttons)
    {
        buttons.Get<CanvasGroup>()!.BlocksTouches = false;
        buttons.Get<AnimationContller>()!.Play("out");
    }

    public static bool IsOffered(SceneObject buttons) => buttons is { Active: true } && buttons.Get<CanvasGroup>()!.BlocksTouches;
}
