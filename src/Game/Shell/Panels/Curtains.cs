/*
 * Fills the space left and right of a centred column 1080 wide with two images that catch touches.
 * Build paints one sprite for both and mirrors them through their anchors. OnLateUpdate works out
 * the free room again each frame, so a resized window or the start of a battle takes effect
 * without a call from outside.
 */
namespace Vortan.Game.Shell;

/// <summary>Screens are made for an upright window. In a wider one these hang beside them; only battles use the whole width.</summary>
public sealed class Curtains : Component
{
    private const float ScreenWidth = 1080,
        EdgeWidth = 4;

    /// <summary>Left and right, each with its inner edge.</summary>
    public required Image[] Sides { get; init; }

    public static Curtains Build(UiKit ui)
    {
        var cloth = Surfaces.Paint(
            "curtain",
            8,
            960,
            default,
            0,
            static (p, box) => p.Box(box.Left, box.Top, box.Width, box.Height, (Tint.Night700, Tint.Night900))
        );
        // With 0 the side hangs on the left border and its edge on 1 - 0 = 1, its right end; with
        // 1 it is mirrored.
        Image Side(float at)
        {
            var edge = ui.Node("edge", EdgeWidth).Add(new Image { Color = Style.Color(Tint.Lime, .5f) });
            var side = ui.Node("side", 0, 0, edge).Add(new Image { Sprite = cloth, IsTouchTarget = true });
            (side.Owner.Rect.AnchorMin, side.Owner.Rect.AnchorMax) = (new(at, 0), new(at, 1));
            (edge.Owner.Rect.AnchorMin, edge.Owner.Rect.AnchorMax) = (new(1 - at, 0), new(1 - at, 1));
            return side;
        }
        Image[] sides = [Side(0), Side(1)];
        var root = ui.Node("curtains", 0, 0, sides[0], sides[1]);
        root.Rect.Stretch();
        return root.Add(new Curtains { Sides = sides });
    }

    protected override void OnLateUpdate()
    {
        // A width of 1920 leaves (1920 - 1080) / 2 = 420 on each side; at 1080 or less nothing is
        // left and the sides are switched off.
        var room = (Owner.Rect.Width - ScreenWidth) / 2;
        var isDrawn = room > 1 && (!SceneRoot.IsExist || SceneRoot.Instance.activeScene is not { sceneType: SceneType.Battle });
        foreach (var (i, side) in Sides.Index())
        {
            // Only the sides are switched, not this component's own object, so the check goes on
            // while they are hidden.
            side.Owner.Active = isDrawn;
            (side.Owner.Rect.SizeDelta, side.Owner.Rect.AnchoredPosition) = (new(room, 0), new(i == 0 ? room / 2 : -room / 2, 0));
        }
    }
}
