using Vortan.Engine.Animation;

namespace Vortan.Game.Widgets;

/// <summary>
/// Plays named states of the animator on the same object and tells when they have ended. The animator is switched off while nothing
/// plays, so idle widgets cost nothing.
/// </summary>
public class AnimationContller : Component
{
    private const int NoFunction = -1;

    private bool isBound;
    private Dictionary<string, Action>? functionEvents;

    public Animator? animator;
    public int layerIndex;

    /// <summary>In power-saving mode the animations of whole screens run at this speed.</summary>
    public const float PowerSavingSpeed = 1.5f;

    public bool animatorIsPlaying { get; private set; }
    public string NowState { get; private set; } = "";
    public bool sceneAnimation { get; private set; }

    /// <summary>The last number that a clip has told since it began; -1 for none.</summary>
    public int animatorFunctionIndex { get; private set; } = NoFunction;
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
        functionEvents = null;
    }

    public void SetSceneAnimation(bool flag = true) => sceneAnimation = flag;

    public void Play(string name, float speed = 1, bool isLoop = false)
    {
        if (animator == null)
            return;
        animator.Enabled = true;
        NowState = name;
        Clear();
        if (sceneAnimation && World.Clock.TargetFrameRate == 30)
            speed = PowerSavingSpeed;
        StopAll();
        PlayState(name);
        animator.Speed = speed;
        if (!isLoop && Owner.ActiveInHierarchy)
            Run(AnimationWait());
    }

    public IEnumerator PlayToEnd(string name)
    {
        Play(name);
        while (animatorIsPlaying)
            yield return null;
    }

    /// <summary>Ends what plays now.</summary>
    public void Skip()
    {
        if (animatorIsPlaying)
            animator!.Speed = 99999;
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

    public bool HasState(string stateName) => animator != null && animator.Owner.ActiveInHierarchy && animator.Has(stateName, layerIndex);

    /// <summary>A clip can ask for it: <c>Move.Scale(0, 1, .2f).Raise(nameof(AnimationContller.PlaySystemSound), argument: cue)</c>.</summary>
    public void PlaySystemSound(SystemCue cue) => World.Play(cue);

    /// <summary>
    /// What happens when a clip raises this key, until the component is disabled. The first action of a key stays:
    /// <c>Move.Scale(2, 1, .2f).Raise(nameof(AnimationContller.CallKeyAnimationFunction), .2f, "stamp")</c>.
    /// </summary>
    public void AddFunctionEvent(string key, Action action) => (functionEvents ??= []).TryAdd(key, action);

    public void CallKeyAnimationFunction(string key) => functionEvents?.GetValueOrDefault(key)?.Invoke();

    public void CallAnimationFunction(int index) => animatorFunctionIndex = index;

    /// <summary>Forgets the number that a clip has told.</summary>
    public void Clear() => animatorFunctionIndex = NoFunction;

    private void CallClipEvent(ClipEvent call)
    {
        switch (call)
        {
            case { Name: nameof(PlaySystemSound), Argument: SystemCue cue }:
                PlaySystemSound(cue);
                break;
            case { Name: nameof(CallKeyAnimationFunction), Argument: string key }:
                CallKeyAnimationFunction(key);
                break;
            case { Name: nameof(CallAnimationFunction), Argument: int index }:
                CallAnimationFunction(index);
                break;
        }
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
}
