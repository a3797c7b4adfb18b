namespace Vortan.Game.Widgets;

/// <summary>A lime frame around what is chosen among icons. It breathes while it is seen.</summary>
public sealed class CursorAnimationController : Component
{
    public required Image CursorImage { get; init; }
    public required AnimationContller animator { get; init; }
    public bool IsActive => CursorImage.Enabled;

    private Routine? coming;

    /// <param name="isNew">The player has just chosen it: the frame springs in.</param>
    public void SetActive(bool isOn, bool isNew = false)
    {
        // The list is filled again while it comes.
        if (isOn && IsActive && coming is { IsDone: false })
            return;
        coming?.Stop();
        CursorImage.Enabled = isOn;
        if (isOn && isNew)
            coming = Run(Steps());
        else if (isOn)
            animator.Play("on", isLoop: true);

        IEnumerator Steps()
        {
            yield return animator.PlayToEnd("in");
            animator.Play("on", isLoop: true);
        }
    }
}

/// <summary>How much more a training brings than usual.</summary>
public static class RewardRetioRank
{
    public enum Kind
    {
        Standard,
        FewRising,
        Rising,
        ManyRising,
    }

    /// <param name="rewardRatio">Percent, 0 to 100.</param>
    public static Kind GetRank(int rewardRatio) =>
        rewardRatio switch
        {
            < 20 => Kind.FewRising,
            < 40 => Kind.Rising,
            _ => Kind.ManyRising,
        };
}

/// <summary>Now and then light runs over the one action that leads on.</summary>
public sealed class Sheen : Component
{
    private const float Pause = 4,
        Time = .5f,
        Strength = .5f;

    private float passed;

    public required Image Light { get; init; }

    // A screen that opens leads the eye by itself.
    protected override void OnEnable() => Show(passed = 0);

    protected override void OnUpdate()
    {
        passed += World.Clock.Delta;
        // Also a button that was pressed while the light passed over it must not keep it.
        if (Get<AnimationContller>()?.NowState is "inactive" or "lock" or "empty")
            passed = 0;
        if (passed < Pause)
        {
            if (Light.Enabled)
                Show(0);
            return;
        }
        Show((passed - Pause) / Time);
        if (passed > Pause + Time)
            passed = 0;
    }

    /// <summary>It appears and fades inside the button, so that nothing has to cut it off.</summary>
    private void Show(float share)
    {
        Light.Enabled = share is > 0 and < 1;
        if (!Light.Enabled)
            return;
        Light.Alpha = Strength * MathF.Sin(share * MathF.PI);
        Light.Owner.Rect.AnchoredPosition = new((share - .5f) * (Owner.Rect.Width - Light.Owner.Rect.Width - Owner.Rect.Height * .2f), 0);
    }
}
