namespace Vortan.Game.Widgets;

/// <summary>Plays the sounds of the interface. The program provides it; without one, buttons are silent.</summary>
public interface ISystemSound
{
    void Play(SystemCue cue);
    void Stop(SystemCue cue);
}

public static class SystemSounds
{
    public static void Play(this World world, SystemCue cue) => world.FindService<ISystemSound>()?.Play(cue);
}

/// <summary>
/// Everything that can be pressed: click, long press, states shown by the animator, and a sound by the button's kind.
/// A press that leaves the button never clicks.
/// </summary>
public class ButtonExpansion : Component, IPressHandler
{
    /// <summary>Which sound a click makes.</summary>
    public enum SeType
    {
        None = -1,
        Deside = 10,
        Cancel = 22,
        Back = 21,
        Close = 20,
        Arrow = 40,
        Tab = 12,
        DesideL = 11,
        DesideXL = 13,
        Check = 15,
        Tap = 14,
        Fighter = 102,
    }

    public const float LongPressTime = .5f;

    /// <summary>Seconds that such a button must have been visible before a press counts, and between two presses.</summary>
    private const float FirstRest = .8f;

    private ScrollView? scrollRect;
    private Routine? buttonAnimationProc;
    private bool isPress,
        isExit,
        isLongPress;
    private double restsUntil;

    /// <summary>The look that the button got while it was hidden.</summary>
    private string? missedState;

    public AnimationContller? animator;

    /// <summary>What catches the touches; switched off with the button.</summary>
    public Graphic? raycastField;
    public SeType seType = SeType.Deside;

    /// <summary>A press counts only after the button has been seen: a double click was meant for what stood there before.</summary>
    public bool restsFirst;

    /// <summary>While pressed, the list around the button stands still.</summary>
    public bool isScrollInvalid;

    public event Action? onClick;
    public event Action? onLongPress;

    /// <summary>A click does this alone, as long as the guide only shows the button.</summary>
    public Action? Instead { get; set; }

    public bool isLock { get; private set; }

    /// <summary>Looks as if it could not be pressed.</summary>
    private bool isDisabled;

    /// <summary>A press does not count yet.</summary>
    public bool isResting => World.Clock.HandTime < restsUntil;
    public bool IsPressed => isPress;
    public bool isAnimationPlaying => animator is { animatorIsPlaying: true };

    public void AddOnClickEvent(Action action, bool clear = false)
    {
        if (clear)
            onClick = null;
        onClick += action;
    }

    public void AddOnLongPressEvent(Action action, bool clear = false)
    {
        if (clear)
            onLongPress = null;
        onLongPress += action;
    }

    public virtual void ClearClickEvent() => onClick = null;

    public virtual void Active(bool isForce = false, bool isRayActive = true)
    {
        SetTouchable(isRayActive);
        isLock = isDisabled = false;
        Show("none", isForce);
    }

    public virtual void Disable(bool isForce = false, bool isRayActive = false, bool isLock = false)
    {
        SetTouchable(isRayActive);
        (this.isLock, isDisabled) = (isLock, true);
        Show(isLock ? "lock" : "inactive", isForce);
    }

    /// <summary>Whether a press can lead to anything now.</summary>
    public void Enable(bool isOn)
    {
        if (isOn)
            Active(isForce: true);
        else
            Disable(isForce: true);
    }

    /// <summary>A press spends something. Neither a double click nor an impatient Enter presses it.</summary>
    public void SetPaying()
    {
        restsFirst = true;
        Owner.GetOrAdd<LastFocus>();
    }

    /// <summary>
    /// A press begins a fight, gives something away or leads far. Keys may begin here, but an impatient Enter doesn't press it.
    /// </summary>
    public void SetStarting(bool isOn = true) => Owner.GetOrAdd<EnterAfterPause>().Enabled = isOn;

    /// <summary>The button has come into sight, or has been pressed.</summary>
    public void Rest() => restsUntil = restsFirst ? World.Clock.HandTime + FirstRest : 0;

    public void ResetAnimation()
    {
        // A kept page shows its locks before it resets its buttons.
        if (isDisabled)
            return;
        StopAll();
        if (animator is { } a && a.HasState("none"))
            a.Play("none");
    }

    /// <summary>Whether the cell of this button leads nowhere. Further listeners lead somewhere by themselves.</summary>
    public Func<bool>? IsIdle { get; set; }

    public bool LeadsNowhere => Instead == null && onLongPress == null && onClick is { HasSingleTarget: true } && IsIdle?.Invoke() == true;

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (isPress)
            return;
        // Pictures and rows that only show something neither click nor move.
        var isIdle = isResting || LeadsNowhere;
        (isPress, isLongPress, isExit) = (!isIdle, false, isIdle);
        if (isIdle)
            return;
        Press();
        if (onLongPress != null)
            Run(LongPressCheckProc());
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        if (!isPress)
            return;
        (isPress, isExit) = (false, true);
        if (!isLongPress)
            Release();
    }

    /// <summary>The finger meant something else.</summary>
    public void CancelPress()
    {
        if (isPress)
            Release();
        (isPress, isExit) = (false, true);
    }

    /// <summary>Two fingers on a page scale something, and press nothing when they are lifted.</summary>
    public static void CancelPresses(World world)
    {
        // The header and the footer are canvases of their own.
        foreach (var canvas in CanvasList.Of(world).InOrder)
        foreach (var button in canvas.Owner.AllInChildren<ButtonExpansion>().Where(static button => button.isPress))
            button.CancelPress();
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        if (!isPress)
            return;
        isPress = false;
        if (!isLongPress)
            Release();
    }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (isLongPress || isExit || (Instead ?? onClick) is not { } click)
            return;
        if (seType != SeType.None)
            World.Play((SystemCue)seType);
        Rest();
        click();
        if (isDisabled || animator is not { } a || !this.Exists() || !Owner.ActiveInHierarchy || !a.HasState("decide"))
            return;
        Stop(buttonAnimationProc);
        a.Play("decide");
    }

    /// <summary>Clicks without a finger on the button. A touch that slid off it earlier doesn't matter.</summary>
    public void Click()
    {
        (isLongPress, isExit) = (false, false);
        OnPointerClick(new PointerEvent());
    }

    protected override void OnCreate() => animator ??= Get<AnimationContller>();

    protected override void OnEnable()
    {
        if (missedState is { } state)
            Show(state, isForce: true);
    }

    protected override void OnDisable()
    {
        isPress = false;
        if (isScrollInvalid && scrollRect != null)
            scrollRect.Enabled = true;
    }

    private void Press()
    {
        if (!isDisabled)
            animator?.Play("in");
        SetScroll(false);
    }

    private void Release()
    {
        if (!isDisabled)
            animator?.Play("out");
        SetScroll(true);
    }

    private void SetScroll(bool isOn)
    {
        if (!isScrollInvalid)
            return;
        scrollRect ??= Owner.GetInParents<ScrollView>();
        if (scrollRect != null)
            scrollRect.Enabled = isOn;
    }

    private IEnumerator LongPressCheckProc()
    {
        for (var pressTime = 0f; isPress; pressTime += World.Clock.Delta)
        {
            if (pressTime > LongPressTime)
            {
                isLongPress = true;
                Release();
                onLongPress?.Invoke();
                yield break;
            }
            yield return null;
        }
    }

    private void SetTouchable(bool isOn)
    {
        if (raycastField != null)
            raycastField.IsTouchTarget = isOn;
    }

    private void Show(string state, bool isForce)
    {
        if (animator == null)
            return;
        if (!IsAttached || !Owner.ActiveInHierarchy)
        {
            missedState = state;
            return;
        }
        missedState = null;
        if (isForce)
        {
            Stop(buttonAnimationProc);
            Change();
        }
        else
            AfterAnimation(Change);

        void Change()
        {
            if (animator!.NowState != state)
                animator.Play(state);
        }
    }

    private void AfterAnimation(Action action)
    {
        Stop(buttonAnimationProc);
        if (!isAnimationPlaying)
        {
            action();
            return;
        }
        buttonAnimationProc = Run(Steps());

        IEnumerator Steps()
        {
            while (isAnimationPlaying)
                yield return null;
            action();
        }
    }
}
