using SkiaSharp;

namespace Vortan.Game.Widgets;

/// <summary>
/// What lives on the golden frame of an awakened fighter: a light that runs around it, later sparks, and at last a glow that breathes.
/// </summary>
public sealed class AwakenedLight : Component
{
    private const float Round = 3;

    /// <summary>
    /// Steps of a round. All lights move in the same frames, and only in every second one: without a graphics card a page is then drawn
    /// from what it already knows.
    /// </summary>
    private const int Steps = 90,
        Sparks = 3;

    /// <summary>Around the frame of an icon with the size 1.</summary>
    private static readonly Vector2[] way = Way();

    private RectMask? window;
    private int start,
        shown = -1;

    public required int size { get; init; }
    public required Image light { get; init; }
    public required Image glow { get; init; }
    public required Image[] sparks { get; init; }

    public static AwakenedLight Make(UiKit ui, int size)
    {
        var glow = ui.Picture(Surfaces.FrameGlow(size), size, size, ImageType.Sliced);
        // Nothing of it lies over the face.
        glow.FillCenter = false;
        var light = ui.Picture(Surfaces.Spot(size / 5, Tint.GoldHigh), size * .42f, size * .42f);
        Image[] sparks = [.. Enumerable.Range(0, Sparks).Select(_ => ui.Picture(Surfaces.Sparkle(size / 5)))];
        return ui.Node("awakened", size, size, [glow, light, .. sparks])
            .Add(
                new AwakenedLight
                {
                    size = size,
                    light = light,
                    glow = glow,
                    sparks = sparks,
                }
            );
    }

    public void Show(bool hasSparks, bool hasGlow)
    {
        foreach (var spark in sparks)
            spark.Enabled = hasSparks;
        glow.Enabled = hasGlow;
        shown = -1;
    }

    protected override void OnStart()
    {
        window = Owner.GetInParents<RectMask>();
        start = World.Random.Next(Steps);
    }

    protected override void OnUpdate()
    {
        var now = (int)(World.Clock.Time * Steps / Round);
        if (now == shown || window != null && IsOutside(window.Owner.Rect.Area))
            return;
        shown = now;
        var step = (now + start) % Steps;
        light.Owner.Rect.AnchoredPosition = way[step] * size;
        if (glow.Enabled)
            glow.Alpha = .5f - .5f * MathF.Cos(MathF.Tau * step / Steps);
        for (var i = 0; i < sparks.Length && sparks[i].Enabled; i++)
        {
            // One after the other, each at another place than in the round before.
            const int Life = Steps / Sparks;
            var (round, age) = ((now + start + i * Life) / Steps, (step + i * Life) % Steps);
            var strength = age < Life ? MathF.Sin(MathF.PI * age / Life) : 0;
            sparks[i].Alpha = strength;
            sparks[i].Owner.Rect.AnchoredPosition = way[(round * 37 + i * 31) % Steps] * size;
            sparks[i].Transform.LocalScale = new(strength, strength, 1);
        }
    }

    private bool IsOutside(Box area) => area.Intersect(Owner.Rect.Area) is { Width: <= 0 } or { Height: <= 0 };

    private static Vector2[] Way()
    {
        const float Size = 100,
            Inset = 3;
        using var shape = Shapes.Kite(Shapes.Area(Inset, Inset, Size - 2 * Inset, Size - 2 * Inset), Size * .2f, Size * .06f);
        using var measure = new SKPathMeasure(shape);
        return
        [
            .. Enumerable
                .Range(0, Steps)
                .Select(step => measure.GetPosition(measure.Length * step / Steps))
                .Select(static place => new Vector2(place.X / Size - .5f, .5f - place.Y / Size)),
        ];
    }
}
