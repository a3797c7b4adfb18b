namespace Vortan.Game.Widgets;

/// <summary>An object that is shown and hidden, with "in" and "out" animations when it has a controller.</summary>
public class UIPanel : Component
{
    public enum PanelState
    {
        Wait,
        In,
        Out,
    }

    public SceneObject? panelObject;
    public AnimationContller? animationContller;

    /// <summary>Only the last fade counts.</summary>
    private Routine? fade;

    public PanelState panelState { get; set; }

    public virtual bool display
    {
        get => panelObject is { Active: true };
        set
        {
            if (panelObject != null)
                panelObject.Active = value;
        }
    }

    protected override void OnCreate() => panelObject ??= Owner;

    public virtual void PlayFadeIn() => PlayFade("in", PanelState.In, DoneStart);

    public virtual void PlayFadeOut() => PlayFade("out", PanelState.Out, DoneEnd);

    public virtual void DoneStart() => panelState = PanelState.Wait;

    public virtual void DoneEnd()
    {
        display = false;
        panelState = PanelState.Wait;
    }

    private void PlayFade(string state, PanelState during, Action done)
    {
        display = true;
        animationContller?.Play(state);
        panelState = during;
        Stop(fade);
        // A panel that is switched off with its parents has nothing to play and must not stay busy.
        if (IsActiveAndEnabled)
            fade = Run(Finish());
        else
            done();

        IEnumerator Finish()
        {
            yield return null;
            while (animationContller is { animatorIsPlaying: true })
                yield return null;
            done();
        }
    }
}
