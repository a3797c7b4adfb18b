using Vortan.Engine.Animation;
using Vortan.Engine.Input;

namespace Vortan.Game.Shell;

/// <summary>A small kite frame that opens wherever a finger touches.</summary>
public sealed class UITapEffect : Component
{
    private const int Most = 4;

    private int next;
    private bool isView = true;

    /// <summary>Fights mark touches in their own way.</summary>
    public bool display { get; set; } = true;

    public required AnimationContller[] marks { get; init; }

    public static UITapEffect Build(UiKit ui)
    {
        var root = ui.Node("tap effect");
        root.Rect.Stretch();
        var marks = new AnimationContller[Most];
        for (var i = 0; i < Most; i++)
        {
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
            mark.SetParent(root, keepWorld: false);
            marks[i] = ui.States(mark, ("tap", Move.Fade(.9f, 0, .32f).With(Move.Scale(.3f, 1.1f, .32f, Eases.OutCubic))));
            mark.Active = false;
        }
        return root.Add(new UITapEffect { marks = marks });
    }

    public void SetView(bool isOn) => isView = isOn;

    protected override void OnUpdate()
    {
        if (!isView || !display)
            return;
        var (input, canvas) = (InputQueue.Of(World), Owner.GetInParents<Canvas>()!);
        foreach (var touch in input.Touches)
        {
            if (touch.Phase != TouchPhase.Began)
                continue;
            var mark = marks[next++ % Most];
            mark.Owner.Active = true;
            mark.Owner.Rect.Position = Owner.Rect.InversePoint(new(canvas.FromScreen(touch.Position, input.ScreenSize), 0));
            mark.Play("tap");
        }
    }
}
