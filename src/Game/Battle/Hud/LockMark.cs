/*
 * Lays a lock over another element and animates its coming and going. Build hangs it in the middle
 * of that element, invisible, and the owner then sets IsShown as often as it likes.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>A lock on something that an ailment forbids.</summary>
public sealed class LockMark(Animator moving) : Component
{
    private bool isShown;

    public static LockMark Build(UiKit ui, SceneObject on, int size)
    {
        var root = ui.Node("lock", size, size, UiKit.At(ui.Picture(BattleLooks.Lock(size), size, size), .5f, .5f));
        UiKit.At(root, .5f, .5f).SetParent(on);
        root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        var moving = root.Add(new Animator());
        moving.AddState("in", Move.Fade(0, 1, .1f).With(Move.Scale(2, 1, .24f, Eases.OutBack)));
        moving.AddState("out", Move.Fade(1, 0, .2f).With(Move.Scale(1, 1.6f, .2f)));
        return root.Add(new LockMark(moving));
    }

    public bool IsShown
    {
        set
        {
            // A repeated value does nothing, so the owner may set this every frame without
            // restarting the move. The comparison has to come before the new value is stored.
            if (isShown != value)
                moving.Play((isShown = value) ? "in" : "out");
        }
    }
}
