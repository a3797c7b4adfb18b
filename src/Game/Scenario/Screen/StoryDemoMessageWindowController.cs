/*
 * Animates the entrance of the message window through the position, scale and opacity of its own
 * node. PlayMove and PlayScale also fade the window in, while PlayShake leaves the opacity as it
 * is. Stop has to come before Reset, since a tween still running would overwrite the values that
 * Reset restores.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Scenario;

/// <summary>How the message window comes in: it slides, pops up or shakes. A new entrance needs <see cref="Stop"/> and <see cref="Reset"/> first.</summary>
public sealed class StoryDemoMessageWindowController : Component
{
    private CanvasGroup canvasGroup => field ??= GetOrAdd<CanvasGroup>();
    /// <summary>
    /// Holds the end of a running shake and is null otherwise.
    /// </summary>
    private Action? onStopShake;

    public void Stop()
    {
        Tween.Stop(Owner);
        // Waiting for the shake must end.
        var stopped = onStopShake;
        // Emptied before the call, so a callback that starts another shake does not lose the new
        // entry.
        onStopShake = null;
        stopped?.Invoke();
    }

    /// <summary>
    /// The position is not restored here; a shake puts it back itself.
    /// </summary>
    public void Reset() => (Transform.LocalScale, canvasGroup.Alpha) = (Vector3.One, 1);

    public void PlayMove(Vector2 from, Vector2 to, float time, Ease easeType, Action? onComplete = null)
    {
        FadeIn(time);
        Tween.Between(this, from, to, time, OnUpdateMoveTo, easeType, name: "move0", done: onComplete);
    }

    public void PlayScale(float from, float to, float time, Ease easeType, Action? onComplete = null)
    {
        FadeIn(time);
        Tween.Between(this, from, to, time, OnUpdateScale, easeType, name: "scale0", done: onComplete);
    }

    /// <param name="onComplete">Also called when the shake is stopped.</param>
    public void PlayShake(float value, float time, Action? onComplete = null)
    {
        // The place to return to is read at the start, so a shake begun during another would take
        // a displaced spot for home.
        var home = Owner.Rect.AnchoredPosition;
        onStopShake = () =>
        {
            OnUpdateMoveTo(home);
            onComplete?.Invoke();
        };
        // The swing fades with time: a value of 20 is down to 10 at half time. The unequal factors
        // 61 and 47 keep the path from being a plain circle.
        Tween.Run(
            this,
            time,
            t => OnUpdateMoveTo(home + value * (1 - t) * new Vector2(MathF.Sin(t * 61), MathF.Cos(t * 47))),
            Eases.Linear,
            name: "shake0",
            done: () =>
            {
                // Takes the same way out as Stop, so the window lands exactly at home and
                // onComplete is called once.
                var finished = onStopShake;
                onStopShake = null;
                finished?.Invoke();
            }
        );
    }

    public void OnUpdateMoveTo(Vector2 place) => Owner.Rect.AnchoredPosition = place;

    public void OnUpdateScale(float value) => Transform.LocalScale = new(value);

    public void OnUpdateAlpha(float value) => canvasGroup.Alpha = value;

    private void FadeIn(float time) => Tween.Between(this, 0, 1, time, OnUpdateAlpha, Eases.OutCubic, name: "fade");
}
