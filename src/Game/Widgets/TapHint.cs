using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>
/// A line that says what a touch does now. It comes, pulses and leaves, and takes no room meanwhile:
/// <c>tap.Come(); yield return this.WaitForTap(); tap.Leave();</c>
/// </summary>
public sealed class TapHint : Component
{
    public required AnimationContller tapAnimation { get; init; }
    public required CanvasGroup group { get; init; }

    private bool isShown;

    /// <summary>A screen can be closed in the middle of a movement and opened again.</summary>
    protected override void OnEnable() => (group.Alpha, isShown) = (0, false);

    public void Come()
    {
        if (isShown)
            return;
        isShown = true;
        StopAll();
        Run(Steps());

        IEnumerator Steps()
        {
            yield return tapAnimation.PlayToEnd("in");
            tapAnimation.Play("wait", isLoop: true);
        }
    }

    public void Leave()
    {
        if (!isShown)
            return;
        isShown = false;
        StopAll();
        tapAnimation.Play("out");
    }
}
