/*
 * Shows a name over a held picture until the finger lifts or drifts. Show fills, sizes and places
 * the popup, then starts Watch, which looks at the touches each frame and plays the way out. They
 * share isShow: Show sets it and does nothing while it is set, and Watch clears it.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Shell;

/// <summary>The name of a thing above its picture, as long as the finger rests there.</summary>
public sealed class ItemNamePopup : Component
{
    private const float Offset = 60,
        Height = 76,
        Padding = 44,
        Margin = 24;

    /// <summary>In screen pixels: a finger that has moved so far holds nothing any more.</summary>
    private const float DragThreshold = 20;

    private bool isShow;

    public required Text itemNameText { get; init; }
    public required SceneObject popup { get; init; }
    public required AnimationContller popupImageAnimation { get; init; }

    public static ItemNamePopup Build(UiKit ui)
    {
        var name = ui.Label("", Style.Cell, Tint.White, 900, Align.Center);
        var popup = ui.Surface(
            Surfaces.Slat("item name", (int)Height, (Tint.Night700, Tint.Night900), 1, edge: .28f, shadow: .3f),
            400,
            Height,
            UiKit.At(name, .5f, .5f)
        ).Owner;
        var states = ui.States(popup, ("in", Move.Fade(0, 1, .1f)), ("out", Move.Fade(1, 0, .1f)));
        var root = ui.Node("item name", 0, 0, popup);
        root.Rect.Stretch();
        popup.Active = false;
        return root.Add(
            new ItemNamePopup
            {
                itemNameText = name,
                popup = popup,
                popupImageAnimation = states,
            }
        );
    }

    /// <param name="of">The picture that is held.</param>
    public void Show(string name, SceneObject of)
    {
        if (isShow || InputQueue.Of(World).Touches is not [var finger, ..])
            return;
        isShow = true;
        itemNameText.Content = name;
        var (rect, area) = (popup.Rect, Owner.Rect.Box);
        // The text has to be set first, as the width follows from it: a name 200 wide gives 200 +
        // 2 * 44 = 288.
        rect.Width = itemNameText.PreferredSize.X + 2 * Padding;
        var place = of.Rect.Position;
        // Near an edge it grows to the other side.
        var half = rect.Width / 2 + Margin;
        // In an area from 0 to 1080 a popup 288 wide has half = 168, so its centre stays between
        // 168 and 912. Math.Max keeps the upper bound from falling below the lower one, for which
        // Math.Clamp would throw.
        rect.Position = new(
            Math.Clamp(place.X, area.X + half, Math.Max(area.X + half, area.X + area.Width - half)),
            place.Y + of.Rect.Height / 2 + Offset,
            0
        );
        popup.Active = true;
        popupImageAnimation.Play("in");
        Run(Watch(finger.Position));
    }

    private IEnumerator Watch(Vector2 start)
    {
        // The distance counts from the first position, not from the last frame, so a slow drift
        // ends it too.
        while (InputQueue.Of(World).Touches is [var finger, ..] && Vector2.Distance(finger.Position, start) <= DragThreshold)
            yield return null;
        // Cleared before the fade-out, so that another name can be shown while that still runs.
        isShow = false;
        popupImageAnimation.Play("out");
    }
}
