using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

/// <summary>
/// While a dialog or a menu lies over the screen, everything below it is blurred, stands still and takes no touches. Only the top
/// overlay is seen: one that another covers fades away until it is on top again.
/// </summary>
public sealed class FinalCamera : Component
{
    private const float FadeTime = .2f;
    private const uint Dusk = 0x7A68B2;

    private readonly List<Canvas> overlays = [];
    private readonly Material blur = new Material("GaussianBlur").Set("_resolution", 8),
        tint = new("Color");
    private Routine? fading;
    private float shown;

    /// <summary>Catches touches just below the top overlay.</summary>
    public required Canvas Shield { get; init; }

    private SceneView View => SceneView.Of(World);

    internal static FinalCamera Build(UiKit ui, SceneObject parent)
    {
        var field = ui.Node("shield").Add(new TouchArea());
        field.Owner.Rect.Stretch();
        var canvas = ui.Node("shield canvas", 0, 0, field).Add(new Canvas());
        canvas.Owner.SetParent(parent, keepWorld: false);
        canvas.Owner.Active = false;
        return parent.Add(new FinalCamera { Shield = canvas });
    }

    public void PlayMenuFadein(Canvas overlay, Action? onFinish = null)
    {
        overlays.Remove(overlay);
        overlays.Add(overlay);
        Fade(overlay, 0, 1, onFinish);
    }

    public void PlayMenuFadeOut(Canvas overlay, Action? onFinish = null)
    {
        if (!overlays.Remove(overlay))
        {
            onFinish?.Invoke();
            return;
        }
        // The overlay that comes back still hides what is below it.
        if (overlays.Count > 0)
            Fade(overlays[^1], 1, 1, onFinish);
        else
            Fade(overlay, 1, 0, onFinish);
    }

    /// <summary>A page that lay over an overlay has gone: the picture below the overlay is taken again.</summary>
    public void Refresh()
    {
        if (overlays.Count > 0)
            Fade(overlays[^1], 1, 1, null);
    }

    /// <summary>Everything is live again at once.</summary>
    public void ClearMenuRender()
    {
        Stop(fading);
        overlays.Clear();
        View.Veil = null;
        Shield.Owner.Active = false;
    }

    protected override void OnCreate() => tint.Set("_SrcMode", 2).Set("_DstMode", 0).Set("_BlendOp", 0);

    /// <summary>An overlay that came during a change of screens lies higher until that is over. The shield stays just below it.</summary>
    protected override void OnUpdate()
    {
        if (Shield.Owner.Active && overlays.Count > 0)
            PlaceBelow(overlays[^1]);
    }

    private void PlaceBelow(Canvas overlay)
    {
        if (Shield.SortingOrder != overlay.SortingOrder - 1)
            Shield.SortingOrder = overlay.SortingOrder - 1;
        if (Shield.Owner.Layer != overlay.Owner.Layer)
            Shield.Owner.SetLayer(overlay.Owner.Layer);
    }

    private void Fade(Canvas overlay, float from, float to, Action? onFinish)
    {
        Stop(fading);
        Shield.Owner.Active = to > 0;
        PlaceBelow(overlay);
        // A covered overlay fades away while the new one comes, and is there again at once when that one leaves.
        var covered = from < to && overlays.Count > 1 ? overlays[^2].Get<CanvasGroup>() : null;
        if (from == to && overlay.Get<CanvasGroup>() is { } back)
            back.Alpha = 1;
        // One question after the other: it does not become light in between.
        if (from < to && covered == null && View.Veil != null)
            from = shown;
        var veil = new Veil(overlay) { Filters = { blur, tint } };
        View.Veil = veil;
        fading = Run(Steps());

        IEnumerator Steps()
        {
            for (var time = 0f; from != to && time < FadeTime; time += World.Clock.UnscaledDelta)
            {
                // What the covered one hid stays as dark as it was: in between it would flash.
                Show(covered == null ? float.Lerp(from, to, time / FadeTime) : to);
                covered?.Alpha = 1 - time / FadeTime;
                yield return null;
            }
            Show(to);
            covered?.Alpha = 0;
            if (to > 0)
                veil.IsFrozen = true;
            else
                View.Veil = null;
            onFinish?.Invoke();
        }
    }

    private void Show(float share)
    {
        shown = share;
        // The blur rises faster than the tint, so that the page's words can't be read through those of the dialog.
        blur.Set("_Strength", share * (2 - share));
        tint.Set("_color", Color.Lerp(Color.White, Style.Color(Dusk), share));
    }
}
