/*
 * Plays a short mark where a new touch lands. Build makes a single mark, and OnUpdate moves it and
 * plays it again for the next touch, so a quick second tap takes it away from the first.
 */
using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Shell;

/// <summary>A small kite frame that opens where the first finger touches.</summary>
public sealed class UITapEffect : Component
{
    /// <summary>
    /// Independent of display: both have to be true for a mark to appear, so turning one on does
    /// not undo the other.
    /// </summary>
    private bool isView = true;

    /// <summary>Fights mark touches in their own way.</summary>
    public bool display { get; set; } = true;

    public required AnimationContller mark { get; init; }

    public static UITapEffect Build(UiKit ui)
    {
        var root = ui.Node("tap effect");
        root.Rect.Stretch();
        var mark = ui.Picture(
            Surfaces.Paint(
                "tap",
                120,
                120,
                default,
                8,
                static (p, box) =>
                {
                    using var shape = Shapes.Kite(box, 34);
                    p.Edge(shape, 8, Tint.LimeHigh);
                }
            )
        ).Owner;
        mark.SetParent(root);
        mark.Active = false;
        // The mark grows from .3 to 1.1 while it fades from .9 to 0, so it ends unseen.
        return root.Add(
            new UITapEffect { mark = ui.States(mark, ("tap", Move.Fade(.9f, 0, .32f).With(Move.Scale(.3f, 1.1f, .32f, Eases.OutCubic)))) }
        );
    }

    public void SetView(bool isOn) => isView = isOn;

    protected override void OnUpdate()
    {
        var input = InputQueue.Of(World);
        // The phase is Began only at the start of a touch, so a resting finger gives no further
        // marks.
        if (!isView || !display || input.Touches is not [{ Phase: TouchPhase.Began } touch, ..])
            return;
        var place = Owner.GetInParents<Canvas>()!.FromScreen(touch.Position, input.ScreenSize);
        mark.Owner.Active = true;
        mark.Owner.Rect.Position = Owner.Rect.InversePoint(new(place, 0));
        mark.Play("tap");
    }
}
