/*
 * Loops a fixed set of sparkles over a panel; OnUpdate works out each place and alpha from the
 * world clock alone, so nothing is carried from frame to frame.
 */
namespace Vortan.Game.Growth;

/// <summary>Sparks that rise from a panel, over and over.</summary>
public sealed class PanelSparks : Component
{
    private const int Count = 6;
    private const float Life = 1.5f,
        Way = 92;

    public required int size { get; init; }
    public required Image[] sparks { get; init; }

    public static PanelSparks Make(UiKit ui, int size)
    {
        Image[] sparks = [.. Enumerable.Range(0, Count).Select(_ => ui.Picture(Surfaces.Sparkle(24)))];
        return ui.Node("sparks", size, size, [.. sparks]).Add(new PanelSparks { size = size, sparks = sparks });
    }

    protected override void OnUpdate()
    {
        var now = World.Clock.Time / Life;
        for (var i = 0; i < sparks.Length; i++)
        {
            // Spreads the sparks evenly over one life: of 6, spark 3 is half a life ahead of spark
            // 0.
            var time = now + i / (double)sparks.Length;
            var age = (float)(time % 1);
            // Each rises elsewhere than the time before.
            var side = ((int)time * 5 + i * 7) % 11 / 10f - .5f;
            sparks[i].Owner.Rect.AnchoredPosition = new(side * size, -size * .3f + age * Way);
            // Zero at both ends of a life, which hides the jump back to the start.
            sparks[i].Alpha = MathF.Sin(MathF.PI * age);
        }
    }
}
