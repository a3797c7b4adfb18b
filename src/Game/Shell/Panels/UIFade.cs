using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

/// <summary>
/// Covers a change of screens with what the player has seen last, which then dissolves into the next screen; or with a colour that
/// somebody asked for.
/// </summary>
public class UIFade : UIPanel
{
    public static readonly Color colorBlack = new(0, 0, 0, 1);
    public const float defaultTime = .15f;
    private const float DissolveTime = .25f,
        Opaque = .8f,
        Approach = .06f,
        Unnoticed = .2f;

    private float keptFor;
    private bool isSameNext,
        showsBar;

    public required Graphic image { get; init; }

    public Color targetColor { get; private set; } = colorBlack;
    public float targetTime { get; private set; } = defaultTime;

    public void SetFadeParam(Color color, float time) => (targetColor, targetTime) = (color, time);

    public void SetFadeDefaultParam() => SetFadeParam(colorBlack, defaultTime);

    public override void PlayFadeIn()
    {
        if (IsPicture)
            KeepPicture();
        else
            Play(PanelState.In, eased => eased);
    }

    public override void PlayFadeOut()
    {
        if (display)
            Play(PanelState.Out, eased => 1 - eased);
    }

    private bool IsPicture => targetColor == colorBlack && targetTime == defaultTime;

    /// <summary>Whether nothing of the screens below is seen.</summary>
    public bool IsCovered => display && panelState == PanelState.Wait;

    /// <summary>Through the last picture one sees already what comes.</summary>
    public bool ShowsNext => panelState == PanelState.Out && still is { Strength: < Opaque };

    private Still? still
    {
        get => SceneView.Of(World).Still;
        set => SceneView.Of(World).Still = value;
    }

    /// <summary>In the last picture, too, the bar below leads where its keys say.</summary>
    public bool Shows(SceneObject seen) => showsBar && seen.GetInParents<Footer>() != null;

    /// <summary>What the player sees now stays until the next fade-out, and then dissolves.</summary>
    /// <param name="isSameNext">The same picture goes on after it: coming closer, it would lie beside itself.</param>
    public void KeepPicture(bool isSameNext = false)
    {
        if (IsCovered)
            return;
        ForceHide();
        display = image.IsTouchTarget = true;
        image.Color = targetColor.WithAlpha(0);
        still = new Still(Owner.GetInParents<Canvas>()!);
        (keptFor, this.isSameNext, showsBar) = (0, isSameNext, GeneralRoot.Instance.UIFooter.IsShown);
    }

    /// <summary>The same, and it grows dark over it, as far as <paramref name="share"/> says.</summary>
    public void KeepInDusk(Color color, float share, float time)
    {
        KeepPicture();
        Run(Ramp(time, eased => image.Color = color.WithAlpha(share * eased)));
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (still == null || isSameNext)
            return;
        keptFor += World.Clock.UnscaledDelta;
        // Nobody notices it in a usual change.
        still.Scale = 1 + Approach * (1 - MathF.Exp(-Math.Max(0, keptFor - Unnoticed)));
    }

    /// <summary>Covers the screen at once, so that a fade-out can start.</summary>
    public void ReadyToFadeout()
    {
        KeepPicture();
        if (!IsPicture)
            image.Color = targetColor.WithAlpha(1);
    }

    public void ForceHide()
    {
        StopAll();
        still = null;
        display = image.IsTouchTarget = false;
        panelState = PanelState.Wait;
    }

    private void Play(PanelState state, Func<float, float> alpha)
    {
        StopAll();
        if (state == PanelState.In)
            still = null;
        display = image.IsTouchTarget = true;
        panelState = state;
        Run(Steps());

        IEnumerator Steps()
        {
            if (still is { } kept)
            {
                var dusk = image.Color;
                yield return Ramp(
                    DissolveTime,
                    eased =>
                    {
                        kept.Strength = 1 - eased;
                        image.Color = dusk.WithAlpha(dusk.A * (1 - eased));
                    }
                );
                still = null;
            }
            else
                yield return Ramp(targetTime, eased => image.Color = targetColor.WithAlpha(alpha(eased)));
            panelState = PanelState.Wait;
            // Last, because routines end when their object is switched off.
            if (state == PanelState.Out)
                display = image.IsTouchTarget = false;
        }
    }

    /// <summary>Quick at first and gentle at the end. Always reaches its end, also with a time of 0.</summary>
    private IEnumerator Ramp(float time, Action<float> show)
    {
        for (var remaining = time; remaining > 0; remaining -= World.Clock.Delta)
        {
            var t = 1 - remaining / time;
            show(t * (2 - t));
            yield return null;
        }
        show(1);
    }
}
