using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>
/// Plays named states of the animator beside it and tells when they are over. The animator is switched off
/// whenever nothing plays, so idle widgets cost nothing.
/// </summary>
public class AnimationContller : Component
{
    private const float SkipSpeed = 99999;

    private Dictionary<string, Action>? fuctionEventList;
    private Routine? designationEndStateRoutine;
    private bool isBound;

    public Animator? animator;
    public int layerIndex;
    public string endStateName = "",
        designationEndStateName = "";

    /// <summary>In power-saving mode the animations of whole screens run at this speed.</summary>
    public static float PowerSavingSpeed { get; set; } = 1.5f;

    public bool animatorIsPlaying { get; private set; }
    public int animatorFunctionIndex { get; private set; } = -1;
    public string NowState { get; private set; } = "";
    public bool sceneAnimation { get; private set; }
    public float animatorPlayingTime => animator is { Enabled: true } ? Math.Clamp(animator.NormalizedTime(layerIndex), 0, 1) : 1;

    protected override void OnCreate()
    {
        animator ??= Get<Animator>();
        if (animator == null)
            return;
        animator.Enabled = false;
        animator.Event += CallClipEvent;
    }

    protected override void OnEnable()
    {
        if (animator != null)
            animator.Speed = 1;
    }

    protected override void OnDisable()
    {
        animatorIsPlaying = false;
        NowState = "";
        fuctionEventList = null;
    }

    public void SetSceneAnimation(bool flag = true) => sceneAnimation = flag;

    public void Play(string name, float speed = 1, bool isLoop = false)
    {
        if (animator == null)
            return;
        animator.Enabled = true;
        (animatorFunctionIndex, NowState) = (-1, name);
        if (sceneAnimation && World.Clock.TargetFrameRate == 30)
            speed = PowerSavingSpeed;
        StopAll();
        PlayState(name);
        animator.Speed = speed;
        if (!isLoop && Owner.ActiveInHierarchy)
            Run(AnimationWait());
    }

    /// <summary>Plays a state and leaves the animator on when another state than the expected one has taken over by the end.</summary>
    public void PlayDesignation(string name, float speed = 1)
    {
        if (animator == null)
            return;
        (animator.Enabled, NowState) = (true, name);
        PlayState(name);
        animator.Speed = speed;
        if (!Owner.ActiveInHierarchy)
            return;
        Stop(designationEndStateRoutine);
        designationEndStateRoutine = Run(DesignationEndStateWait());
    }

    /// <summary>Shows a state's last picture.</summary>
    public void PlayEndFrame(string stateName)
    {
        if (animator == null || !animator.Owner.ActiveInHierarchy || !HasState(stateName))
            return;
        Run(ShowLastFrame());

        IEnumerator ShowLastFrame()
        {
            animator.Enabled = true;
            animator.Play(stateName, layerIndex, 1);
            yield return null;
            animator.Enabled = false;
        }
    }

    public void PlayEnd() => PlayState(endStateName);

    public void Skip()
    {
        if (animator != null)
            animator.Speed = SkipSpeed;
    }

    public void Freeze()
    {
        if (animator != null)
            animator.Speed = 0;
    }

    public void SetSpeed(float speed)
    {
        if (animator != null)
            animator.Speed = speed;
    }

    public void Rebind() => animator?.Rebind();

    public void Clear() => animatorFunctionIndex = -1;

    public bool HasState(string stateName) => animator != null && animator.Owner.ActiveInHierarchy && animator.Has(stateName, layerIndex);

    /// <summary>The first action of a key stays; they last until the component is switched off.</summary>
    public void AddFunctionEvent(string key, Action action) => (fuctionEventList ??= []).TryAdd(key, action);

    public void CallKeyAnimationFunction(string key)
    {
        if (fuctionEventList?.GetValueOrDefault(key) is { } action)
            action();
    }

    public void CallAnimationFunction(int index) => animatorFunctionIndex = index;

    /// <summary>A clip can ask for it: <c>Move.Scale(0, 1, .2f).Raise(nameof(AnimationContller.PlaySystemSound), argument: cue)</c>.</summary>
    public void PlaySystemSound(int cueId) => World.FindService<ISystemSound>()?.Play(cueId);

    private void CallClipEvent(ClipEvent call)
    {
        if (call.Argument is not int number)
            CallKeyAnimationFunction(call.Name);
        else if (call.Name == nameof(PlaySystemSound))
            PlaySystemSound(number);
        else
            CallAnimationFunction(number);
    }

    private void PlayState(string name)
    {
        if (!HasState(name))
            return;
        // Whatever leaves first must find back.
        if (!isBound)
            animator!.Bind();
        isBound = true;
        animator!.Play(name, layerIndex);
    }

    private IEnumerator AnimationWait()
    {
        animatorIsPlaying = true;
        yield return null;
        while (animatorPlayingTime < 1)
            yield return null;
        animator!.Enabled = false;
        animatorIsPlaying = false;
    }

    private IEnumerator DesignationEndStateWait()
    {
        yield return null;
        while (animatorIsPlaying)
            yield return null;
        if (designationEndStateName == "" || animator!.StateName(layerIndex) == designationEndStateName)
            animator!.Enabled = false;
    }
}
