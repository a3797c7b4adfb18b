/*
 * Sweeps a masked strip of light across a field, with its place computed afresh from the clock in
 * each update, so that rows with different turns stay in step.
 */
namespace Vortan.Game.Widgets;

/// <summary>Light that crosses a picture now and then. Those of a list take turns.</summary>
public sealed class PassingLight : Component
{
    private const int Turns = 6;
    private const float Every = 7.2f,
        Passes = .9f;

    private float far;

    public required SceneObject light { get; init; }

    /// <summary>The place in the list.</summary>
    public int Turn { get; set; }

    public static PassingLight Make(UiKit ui, float width, float height)
    {
        var light = ui.Surface(Surfaces.Slat("passing light", (int)height, Tint.White, .42f), height * .7f, height).Owner;
        var field = ui.Node("passing light", width, height, UiKit.At(light, .5f, .5f));
        field.Add(new RectMask());
        return field.Add(new PassingLight { light = light, far = width / 2 + height });
    }

    protected override void OnUpdate()
    {
        // Turn 1 starts 7.2 / 6 = 1.2 seconds after turn 0, and turn 6 shares the start of turn 0.
        // Adding Every keeps the sum positive while the clock is near 0.
        var time = (float)((World.Clock.Time + Every - Turn % Turns * Every / Turns) % Every);
        light.Active = time < Passes;
        // Runs from -far through 0 at .45 seconds to far. With width 200 and height 100, far is
        // 200, well outside the mask's edge at 100.
        light.Rect.AnchoredPosition = new(far * (2 * time / Passes - 1), 0);
    }
}
