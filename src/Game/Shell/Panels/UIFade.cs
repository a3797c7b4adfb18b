using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

/// <summary>Covers the screen with a colour, black unless told otherwise.</summary>
public class UIFade : UIPanel
{
    public static readonly Color colorBlack = new(0, 0, 0, 1);
    public const float defaultTime = .15f;
    private const float DissolveTime = .25f;

    public required Graphic image { get; init; }

    public Color targetColor { get; private set; } = colorBlack;
    public float targetTime { get; private set; } = defaultTime;

    /// <summary>Whether nothing of the screens below is seen.</summary>
    public bool IsCovered => display && panelState == PanelState.Wait;

    /// <summary>A picture of the screen that covers it in place of the colour.</summary>
    private Still? still
    {
        get => SceneView.Of(World).Still;
        set => SceneView.Of(World).Still = value;
    }

    public void SetFadeParam(Color color, float time) => (targetColor, targetTime) = (color, time);

    public void SetFadeDefaultParam() => SetFadeParam(colorBlack, defaultTime);

    public override void PlayFadeIn() => Play(PanelState.In, targetTime, share => image.Color = targetColor.WithAlpha(share));

    public override void PlayFadeOut()
    {
        if (still is { } kept)
            Play(PanelState.Out, DissolveTime, share => kept.Strength = 1 - share);
        else if (display)
            Play(PanelState.Out, targetTime, share => image.Color = targetColor.WithAlpha(1 - share));
    }

    /// <summary>Covers the screen at once, so that a fade-out can start.</summary>
    public void ReadyToFadeout()
    {
        ForceHide();
        display = image.IsTouchTarget = true;
        image.Color = targetColor.WithAlpha(1);
    }

    /// <summary>What is seen now stays until the next fade-out, and then dissolves.</summary>
    public void KeepPicture()
    {
        if (IsCovered)
            return;
        ReadyToFadeout();
        image.Color = Color.Clear;
        still = new Still(Owner.GetInParents<Canvas>()!);
    }

    public void ForceHide()
    {
        StopAll();
        still = null;
        display = image.IsTouchTarget = false;
        panelState = PanelState.Wait;
    }

    /// <param name="show">Gets the share of the way, quick at first and gentle at the end. Always reaches 1, also with a time of 0.</param>
    private void Play(PanelState state, float time, Action<float> show)
    {
        StopAll();
        display = image.IsTouchTarget = true;
        panelState = state;
        Run(Steps());

        IEnumerator Steps()
        {
            for (var remaining = time; remaining > 0; remaining -= World.Clock.Delta)
            {
                var t = 1 - remaining / time;
                show(t * (2 - t));
                yield return null;
            }
            show(1);
            // Last, because routines end when their object is switched off.
            if (state == PanelState.Out)
                ForceHide();
            else
                panelState = PanelState.Wait;
        }
    }
}
