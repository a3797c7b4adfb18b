namespace Vortan.Game.Widgets;

/// <summary>
/// What is shown slides out the way of the arrow or flick, and what comes next slides in. Nothing waits for it: a step taken meanwhile
/// follows at once.
/// </summary>
public sealed class PageTurn(params SceneObject[] parts) : Component
{
    private const float WayTime = .1f,
        // An invisible arrow could not be pressed.
        HiddenArrows = .01f;

    private Action? next;
    private int step;
    private Routine? movement;

    /// <summary>What moves.</summary>
    public List<SceneObject> Parts { get; } = [.. parts];

    /// <summary>How far they go. In a dialog they stay inside the box.</summary>
    public float Distance { get; init; } = 160;

    /// <summary>Arrows beside the parts, which are out of sight during the movement.</summary>
    public CanvasGroup? Arrows { get; init; }

    /// <param name="step">1 for the next party, member or page, -1 for the one before.</param>
    /// <param name="show">Shows it. Called between both ways.</param>
    public void Play(int step, Action show)
    {
        (this.step, next) = (step, show);
        if (movement is not { IsDone: false })
            movement = Run(Steps());
    }

    protected override void OnEnable() => Arrows?.Alpha = 1;

    private IEnumerator Steps()
    {
        Arrows?.Alpha = HiddenArrows;
        while (next != null)
            yield return ListChange.Slide(this, () => Parts, ShowNext, isBack: step < 0, WayTime, Distance);
        Arrows?.Alpha = 1;
    }

    private void ShowNext()
    {
        var show = next;
        next = null;
        show?.Invoke();
    }
}
