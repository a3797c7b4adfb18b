using Vortan.Engine.Drawing;

namespace Vortan.Game.Shell;

/// <summary>
/// While a dialog or a menu lies over the screen, everything below it is blurred, stands still and takes no touches. Only the top
/// overlay is seen: one that another covers fades away, and comes back when that one leaves.
/// </summary>
public sealed class FinalCamera : Component
{
    private const float FadeTime = .2f,
        ClearTime = .35f;
    private const uint Dusk = 0x7A68B2;

    private readonly List<Canvas> overlays = [];

    /// <summary>Overlays that are not seen because the next one covers them.</summary>
    private readonly HashSet<CanvasGroup> covered = [];
    private readonly Material blur = new Material("GaussianBlur").Set("_resolution", 8),
        tint = new("Color");
    private Routine? fading;

    /// <summary>Overlays below which the screen is grey in place of violet.</summary>
    private readonly HashSet<Canvas> gray = [];
    private float shown,
        grayness;

    /// <summary>Catches touches just below the top overlay.</summary>
    public required Canvas Shield { get; init; }

    private bool IsGray => overlays.Count > 0 && gray.Contains(overlays[^1]);
    private SceneView View => SceneView.Of(World);

    internal static FinalCamera Build(UiKit ui, SceneObject parent)
    {
        var field = ui.Node("shield").Add(new TouchArea());
        field.Owner.Rect.Stretch();
        var canvas = ui.Node("shield canvas", 0, 0, field).Add(new Canvas());
        canvas.Owner.SetParent(parent);
        canvas.Owner.Active = false;
        return parent.Add(new FinalCamera { Shield = canvas });
    }

    public void PlayMenuFadein(Canvas overlay, bool isGray = false)
    {
        if (isGray)
            gray.Add(overlay);
        overlays.Remove(overlay);
        var lower = overlays.LastOrDefault();
        overlays.Add(overlay);
        if (lower?.Get<CanvasGroup>() is { Alpha: > 0 } group)
        {
            covered.Add(group);
            Fade(lower, shown, 1, group);
        }
        else
            // Where another dialog has just left, it is still dark.
            Fade(overlay, lower != null || fading is { IsDone: false } ? shown : 0, 1);
    }

    public void PlayMenuFadeOut(Canvas overlay)
    {
        var isTop = overlays.LastOrDefault() == overlay;
        if (!overlays.Remove(overlay))
            return;
        gray.Remove(overlay);
        if (overlay.Get<CanvasGroup>() is { } own)
            covered.Remove(own);
        if (overlays.Count > 0 && overlays[^1].Get<CanvasGroup>() is { } group && covered.Remove(group))
            Fade(overlays[^1], 1, 1, group, comesBack: true);
        else if (isTop && !GeneralRoot.Instance.UIFade.IsCovered)
            Fade(overlay, 1, 0);
        else
            // Don't fade below a cover: the next page would appear half dark.
            Refresh();
    }

    /// <summary>Takes the picture below the top overlay again, for example when a page that lay over it has gone.</summary>
    public void Refresh()
    {
        Stop(fading);
        Hide();
        grayness = IsGray ? 1 : 0;
        if (overlays.Count > 0)
        {
            // It may still be fading in.
            if (overlays[^1].Get<CanvasGroup>() is { Alpha: > 0 } top)
                top.Alpha = 1;
            Show(1);
            View.Veil = new Veil(overlays[^1]) { Filters = { blur, tint }, IsFrozen = true };
        }
        else
            View.Veil = null;
    }

    /// <summary>Everything is live again at once.</summary>
    public void ClearMenuRender()
    {
        Stop(fading);
        overlays.Clear();
        covered.Clear();
        gray.Clear();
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

    /// <summary>Keeps touches and eyes away from whatever the top overlay covers.</summary>
    private void Hide()
    {
        Shield.Owner.Active = overlays.Count > 0;
        if (overlays.Count > 0)
            PlaceBelow(overlays[^1]);
        foreach (var group in covered)
            group.Alpha = 0;
    }

    /// <param name="above">The overlay directly over what is blurred.</param>
    /// <param name="other">An overlay that goes because another one covers it, or comes back.</param>
    private void Fade(Canvas above, float from, float to, CanvasGroup? other = null, bool comesBack = false)
    {
        Stop(fading);
        var before = other?.Alpha ?? 0;
        Hide();
        // Colours change on the way from one overlay to the next, and stay where the last one leaves.
        var after =
            overlays.Count == 0 ? grayness
            : IsGray ? 1
            : 0;
        var grayBefore = from == 0 ? after : grayness;
        View.Veil = new Veil(above) { Filters = { blur, tint } };
        fading = Run(Steps());

        IEnumerator Steps()
        {
            var length = from > to ? ClearTime : FadeTime;
            for (var time = 0f; time < length; time += World.Clock.Delta)
            {
                var share = time / length;
                // One dialog often follows another. What is below brightens slowly at first, or it would flash up between them.
                var late = share * share * share;
                grayness = float.Lerp(grayBefore, after, share);
                Show(float.Lerp(from, to, from > to ? late : share));
                // Two half-transparent dialogs are too dark together. One that comes back never has alpha 0: if the next dialog opens in this
                // frame, it only notes visible ones as covered.
                other?.Alpha = comesBack ? MathF.Max(.01f, late) : before * (1 - share);
                yield return null;
            }
            other?.Alpha = comesBack ? 1 : 0;
            Refresh();
        }
    }

    private void Show(float share)
    {
        shown = share;
        // The blur rises faster than the tint, so that the page's words can't be read through those of the dialog.
        blur.Set("_Strength", share * (2 - share));
        blur.Set("_Gray", share * grayness);
        tint.Set("_color", Color.Lerp(Color.White, Style.Color(Dusk), share * (1 - grayness)));
    }
}
