using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Battle;

/// <summary>The pennant that a card brings. It flies off when the team gets the same one from elsewhere.</summary>
public sealed class PennantSign(Text number, Animator moving) : Component
{
    private int shown = -1;

    public static PennantSign Build(UiKit ui, int size, TextStyle style)
    {
        var number = ui.Label("", style, width: size, align: Align.Center);
        var root = ui.Node(
            "pennant",
            size,
            size,
            UiKit.At(ui.Picture(BattleLooks.CardSign, size, size), .5f, .5f),
            UiKit.At(number, .5f, .5f, size * .24f, size * -.21f)
        );
        root.Add(new CanvasGroup { Alpha = 0, BlocksTouches = false });
        var moving = root.Add(new Animator());
        moving.AddState("there", Move.Fade(1, 1, 0).With(Move.Scale(1, 1, 0)));
        moving.AddState("lost", Move.Fade(1, 0, .35f, Eases.InCubic).With(Move.Scale(1, 2.2f, .35f)));
        return root.Add(new PennantSign(number, moving));
    }

    /// <summary>Several cards may bring one, so nothing but the number's tint changes, and slowly.</summary>
    protected override void OnUpdate()
    {
        if (shown >= 0)
            number.Color = Color.Lerp(Color.White, Color.Hex(Tint.Lime), .5f + .5f * MathF.Sin((float)(World.Clock.Time % 100) * 3));
    }

    /// <param name="ball">-1 for none.</param>
    /// <param name="isNew">Another card lies there.</param>
    public void Show(int ball, bool isNew)
    {
        if (ball == shown && !isNew)
            return;
        if (ball >= 0)
            number.Content = Counts.Of(ball + 1);
        moving.Play(ball >= 0 ? "there" : "lost", normalizedTime: isNew ? 1 : 0);
        shown = ball;
    }
}
