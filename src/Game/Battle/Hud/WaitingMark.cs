/*
 * Plays queued marks one at a time. Add only stores a kind; OnUpdate takes the next one once the
 * animator has finished, picks its picture and starts the rise or the fall. Two nested canvas
 * groups keep the fading of a mark apart from the switch in IsVisible, so hiding the marks does
 * not hold up the queue.
 */
using Vortan.Engine.Animation;

namespace Vortan.Game.Battle;

/// <summary>Shows on the small face of a fighter that an effect has touched it. Several marks come one after the other.</summary>
public sealed class WaitingMark : Component
{
    public enum Kind
    {
        Buff,
        UnBuff,

        /// <summary>The player has cheered.</summary>
        SupportBuff,
    }

    private readonly Image sign;
    private readonly Animator rising;
    private readonly CanvasGroup visibility;
    private readonly Queue<Kind> queue = [];

    private WaitingMark(Image sign, Animator rising, CanvasGroup visibility) =>
        (this.sign, this.rising, this.visibility) = (sign, rising, visibility);

    public static WaitingMark Build(UiKit ui, SceneObject on)
    {
        var sign = ui.Picture(BattleLooks.Wind(1), 58, 58);
        var root = ui.Node("mark", 58, 58, UiKit.At(sign, .5f, .5f));
        // Starts at 0 so that no sign is seen before the first mark fades in.
        root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        var visibility = ui.Node("marks", 58, 58, UiKit.At(root, .5f, .5f));
        UiKit.At(visibility, .5f, .5f).SetParent(on);
        var rising = root.Add(new Animator());
        // The sign of way mirrors the slide: 1 leads from -24 to 10, -1 from 24 to -10.
        Move Rise(float way) =>
            Move.Fade(0, 1, .08f)
                .With(Move.Slide(new(0, -24 * way), new(0, 10 * way), .5f))
                .With(Move.Scale(1.5f, 1, .2f))
                .Then(Move.Fade(1, 0, .12f));
        rising.AddState("up", Rise(1));
        rising.AddState("down", Rise(-1));
        return root.Add(new WaitingMark(sign, rising, visibility.Add(new CanvasGroup { BlocksTouches = false })));
    }

    public bool IsVisible
    {
        set => visibility.Alpha = value ? 1 : 0;
    }

    public void Add(Kind kind) => queue.Enqueue(kind);

    protected override void OnUpdate()
    {
        if (queue.Count == 0 || !rising.IsOver())
            return;
        var kind = queue.Dequeue();
        sign.Sprite =
            kind == Kind.SupportBuff ? Surfaces.Icon("heart", 58, Tint.White, Tint.Coral) : BattleLooks.Wind(kind == Kind.Buff ? 1 : -1);
        // Only UnBuff sinks: a cheer has its own picture but rises like Buff.
        rising.Play(kind == Kind.UnBuff ? "down" : "up");
    }
}
