using Vortan.Game.Home;

namespace Vortan.Game.Growth;

/// <summary>The one thing to do next, on pages with much to do: what makes stronger at once, and by how much.</summary>
public sealed class StepBar : Component
{
    private const int Height = 108,
        GainWidth = 250;

    private NextStep? step;

    public required Text label { get; init; }
    public required Text gain { get; init; }
    public required Image sign { get; init; }
    public required uint ink { get; init; }

    /// <param name="look">Another one where the page has something else to do first.</param>
    /// <param name="press">Hears the step in place of going there at once.</param>
    public static StepBar Make(UiKit ui, float width = 1024, ButtonLook look = ButtonLook.Primary, Action<NextStep>? press = null)
    {
        StepBar bar = null!;
        var ink = Surfaces.Colors(look).Words;
        var button = ui.Button("", out var face, look, width, Height);
        var (sign, label, gain) = (
            ui.Icon("up", 56, ink, ink),
            ui.Label("", Style.Cell, ink, width - GainWidth - 200),
            ui.Label("", Style.Number, ink, GainWidth, Align.Right)
        );
        label.Overflow = gain.Overflow = Overflow.Fit;
        Put(sign, 84 - width / 2);
        Put(label, 132 - width / 2 + label.Owner.Rect.Width / 2);
        Put(gain, width / 2 - 60 - GainWidth / 2);
        button.onClick += () =>
        {
            if (bar.step is not { } step)
                return;
            if (press == null)
                step.Open();
            else
                press(step);
        };
        return bar = button.Owner.Add(
            new StepBar
            {
                label = label,
                gain = gain,
                sign = sign,
                ink = ink,
            }
        );

        // They go down with the button.
        void Put(Component part, float x) => UiKit.At(part.Owner, .5f, .5f, x).SetParent(face.Owner, keepWorld: false);
    }

    /// <param name="step">Without one the bar is gone.</param>
    public void Show(NextStep? step)
    {
        this.step = step;
        Owner.Active = step != null;
        if (step == null)
            return;
        (label.Content, gain.Content) = (step.Label, step.Gain > 0 ? $"+{Numbers.Grouped(step.Gain)}" : "");
        sign.Sprite = Surfaces.Icon(step.Icon, 56, ink, ink);
    }
}
